/*
 * Ties the fields of three sound banks to named content entries, all marked Required, and turns a
 * point in the world into a stereo pan. The pan needs nothing from the banks, only the main
 * camera.
 */
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "engine/draw/Camera.h"

namespace kivo {

KIVO_ASSET(InGameAudioPlayer)
KIVO_ASSET(CoinAudioResources)
KIVO_ASSET(EarningSounds)

void InGameAudioPlayer::Describe(Fields& f) {
    f("cardPickedFromHand", cardPickedFromHand).Required()("cardPickedFromPile", cardPickedFromPile).Required();
    f("cardPlacedToHand", cardPlacedToHand).Required()("cardThrownToPile", cardThrownToPile).Required();
    f("turnPlayer", turnPlayer).Required()("turnAI", turnAI).Required();
    f("dialogFadeIn", dialogFadeIn).Required()("dialogFadeOut", dialogFadeOut).Required();
    f("actionDenied", actionDenied).Required()("actionDeniedSubtle", actionDeniedSubtle).Required();
    f("startGame", startGame).Required()("opponentStartGame", opponentStartGame).Required();
    // From here on the keys start with a capital although the members do not; the quoted spelling
    // is the one that counts for the content.
    f("RoundStartStackDrop", roundStartStackDrop).Required();
    f("RoundStartStackMoveToStock", roundStartStackMoveToStock).Required();
    f("RoundStartStackShuffle", roundStartStackShuffle).Required();
    f("CollectCardsFromTable", collectCardsFromTable).Required()("CardSortShuffle", cardSortShuffle).Required();
    f("CardSortNoOp", cardSortNoOp).Required()("CardSortPositive", cardSortPositive).Required();
    f("GroupBreak", groupBreak).Required();
}

float InGameAudioPlayer::GetStereoPanning(Vec3 worldPosition) {
    // The limit to either side, so that no sound sits wholly in one speaker.
    constexpr float widest = 0.65f;
    const Ref<Camera> camera = Camera::Main();
    // Without a main camera x is 0.5, which gives a pan of 0, the centre.
    const float x = camera ? camera->WorldToViewport(worldPosition).x : 0.5f;
    // The left edge gives -0.65, the right edge 0.65, and x = 0.75 gives 0.325. The clamp holds a
    // point outside the view at the value of the nearer edge.
    return -widest + 2 * widest * std::clamp(x, 0.0f, 1.0f);
}

void CoinAudioResources::Describe(Fields& f) {
    f("AudioCoinSpawn", AudioCoinSpawn).Required()("AudioCoinHitBar", AudioCoinHitBar).Required();
    f("AudioCoinPop", AudioCoinPop).Required()("AudioXPPop", AudioXPPop).Required();
}

void EarningSounds::Describe(Fields& f) {
    f("_audioCoinSpawn", _audioCoinSpawn).Required()("_audioCoinHitBar", _audioCoinHitBar).Required();
    f("_audioChargeEarned", _audioChargeEarned).Required()("_audioChargeRejected", _audioChargeRejected).Required();
}

}
