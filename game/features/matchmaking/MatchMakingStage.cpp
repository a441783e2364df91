/*
 * Animates the search and its end. Begin fills the reel with random faces and starts the
 * lightning, and Update turns the reel until ShowOpponent puts the real picture on a face a few
 * steps ahead and lets a tween roll to it. Both movements write reelPosition through TurnReel, and
 * isSpinning says whose turn it is. isFound sets the rhythm of the lightning, which is restarted
 * whenever the effects change.
 */
#include "game/features/matchmaking/MatchMakingStage.h"
#include "engine/core/Random.h"
#include "engine/motion/Tween.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/player/portraits/avatars/AvatarPictureRenderManager.h"

namespace kivo {

KIVO_COMPONENT(MatchMakingStage)

template <class T> static T TakeAny(std::vector<T>& pool) {
    // Moving the pick to the end makes removing it cheap but changes the order of the pool. The
    // pool must not be empty; both callers test that first.
    std::swap(pool[Random::Shared().Below(static_cast<int>(pool.size()))], pool.back());
    T taken = pool.back();
    pool.pop_back();
    return taken;
}

void MatchMakingStage::Describe(Fields& f) {
    f("me", me)
        .Required()("opponent", opponent)
        .Required()("reelWindow", reelWindow)
        .Required()("reel", reel)
        .Required();
    f("matchMakingAvatarSprites", matchMakingAvatarSprites)
        .Required()("lightningEffectImages", lightningEffectImages)
        .Required();
    f("matchFoundEffects", matchFoundEffects)("betText", betText)
        .Required()("scrollStepSound", scrollStepSound)
        .Required();
    f("matchFoundSound", matchFoundSound).Required()("matchAcceptSound", matchAcceptSound).Required();
    // These go without Required because the header gives each a default.
    f("avatarScrollSpeed", avatarScrollSpeed)("lightningAnimFrameTime", lightningAnimFrameTime);
    f("lightningAnimWaitTime", lightningAnimWaitTime)("lightningAnimInitialWaitTime", lightningAnimInitialWaitTime);
}

void MatchMakingStage::Inject(Container& c) {
    c(avatars, dialog);
}

void MatchMakingStage::Begin(const Shared<DataMainServer::UserRep>& player, std::int64_t betCoins) {
    me->Set(player);
    betText->SetText(GameUtil::FormatChips(betCoins));
    // A copy, because TakeAny uses the pool up. With 3 sprites and 5 faces, the last two faces
    // keep the picture they had.
    auto pool = matchMakingAvatarSprites;
    for (const Ref<Image>& face : reel)
        if (!pool.empty())
            face->SetSprite(TakeAny(pool));
    // Puts the faces in their places before the first frame. Going from the initial 0 to 0 passes
    // no face, so it makes no sound.
    TurnReel(0);
    lightning = StartRoutine(Lightning());
}

void MatchMakingStage::SetSearching(bool searching) {
    // Ending a search after a find also takes back the scaling and particles. Lightning then
    // restarts, flashes one pass and waits for the next search.
    isSearching = searching;
    if (!searching && isFound)
        ShowEffects(false);
}

void MatchMakingStage::Update() {
    if (isSpinning)
        TurnReel(reelPosition + Time::Delta() * avatarScrollSpeed);
}

void MatchMakingStage::TurnReel(float to) {
    // The exchange must stay left of the &&, so that the position is stored even while the dialog
    // isn't shown. Going from 2.9 to 3.1 plays the step sound, from 3.1 to 3.4 doesn't.
    if (static_cast<int>(to) != static_cast<int>(std::exchange(reelPosition, to)) &&
        dialog->CurrentState() == DialogState::SHOWN)
        scrollStepSound->Play();
    const float count = static_cast<float>(reel.size()), height = reelWindow->GetRect().GetRect().Height();
    // The remainder wraps each face to the nearer side of the window. With 5 faces and to at 4,
    // face 4 sits at 0 and face 0 at remainder(-4, 5) = 1, one window height away.
    for (int i = 0; i < std::ssize(reel); ++i)
        reel[i]->GetRect().SetAnchoredPosition({0, height * std::remainder(static_cast<float>(i) - to, count)});
}

void MatchMakingStage::ShowOpponent(const Shared<DataMainServer::UserRep>& user) {
    opponent->Set(user);
    matchFoundSound->Play();
    ShowEffects(true);
    StopReel(user);
}

void MatchMakingStage::StopReel(const Shared<DataMainServer::UserRep>& user) {
    constexpr int facesToGo = 4;
    // Stops Update from moving the reel, or it would fight the tween over reelPosition.
    isSpinning = false;
    // A whole number, so a face comes to rest exactly in the window. From 7.6 it is 7 + 4 = 11,
    // which on 5 faces is face 1. The reel must hold at least one face for the modulo.
    const int last = static_cast<int>(reelPosition) + facesToGo;
    avatars->SetAvatarImage(reel[static_cast<std::size_t>(last) % reel.size()], user);
    // Running through TurnReel keeps the wrapping and the step sounds while the reel slows down.
    Tween::To([this] { return reelPosition; }, [this](float to) { TurnReel(to); }, static_cast<float>(last), 2, this)
        .Ease(Ease::OutCubic)
        .OnComplete(this, [this] { matchAcceptSound->Play(); });
}

void MatchMakingStage::ShowEffects(bool found) {
    isFound = found;
    for (const Ref<UserView>& side : {me, opponent})
        Tween::Scale(side->GetTransform(), found ? 1.14f : 1, 0.15f);
    for (const Ref<ParticleSystem>& effect : matchFoundEffects)
        effect->SetActive(found);
    // Restarted rather than left to notice isFound, as the old routine may be in the middle of a
    // long wait. isFound is set above so that the new one starts with the right rhythm.
    lightning.Stop();
    lightning = StartRoutine(Lightning());
}

// It flashes now and then while the search lasts, and without a pause once the opponent is there.
Routine MatchMakingStage::Lightning() {
    const auto hideAll = [this] {
        for (const Ref<Image>& image : lightningEffectImages)
            image->SetActive(false);
    };
    // A routine stopped halfway leaves its images lit, so the next one begins by clearing them.
    hideAll();
    if (!isFound)
        co_await Seconds(lightningAnimInitialWaitTime);
    for (;;) {
        std::vector<Ref<Image>> pass;
        // The bound is drawn again on each turn. The first copy always goes in, a second needs a
        // draw above 1 and a third a draw above 2.
        for (int times = 0; times < Random::Shared().Range(1, 4); ++times)
            pass.insert(pass.end(), lightningEffectImages.begin(), lightningEffectImages.end());
        Ref<Image> before; // the first one stays lit until the pass ends
        for (int shown = 0; !pass.empty(); ++shown) {
            // At 0 there is no earlier image and at 1 it is the first, which is left lit. From 2
            // on, the image lit one step before goes dark.
            if (shown > 1)
                before->SetActive(false);
            before = TakeAny(pass);
            before->SetActive(true);
            co_await Seconds(lightningAnimFrameTime);
        }
        // On this path the wait per image is the only one, so lightningEffectImages must not be
        // empty.
        if (isFound)
            continue;
        hideAll();
        co_await Seconds(lightningAnimWaitTime);
        co_await Until([this] { return isSearching; });
    }
}

}
