/*
 * Presents the points of a finished round through an animation clip that calls back into this
 * class. Two public entry points forward to one private PlayAnimation and differ only in the
 * winner flag. While the clip runs, it triggers the sounds and RequestUpdatePoints, so the timing
 * of both lies in the clip and not in the code.
 */
#pragma once
#include "engine/motion/SimpleAnimationController.h"
#include "engine/ui/Text.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Counts a round's points up: the loser's deadwood less the winner's, and the bonus. The clips call its operations.
class SummaryPointsController : public KivoBehaviour {
public:
    // These names must match clips that the SimpleAnimationController can play.
    static constexpr char NORMAL_SUMMARY_CLIP[] = "RoundEndPointsSummary";
    static constexpr char GIN_UNDERKNOCK_SUMMARY_CLIP[] = "RoundEndPointsSummary2";

    void Describe(Fields& f) override;

    // The points go to the player, or to the opponent.
    void PlayPlayerRoundEndAnimation(int playerPoints, int opponentPoints, int ginPoints, int underknockPoints,
                                     Callback<> onDone) {
        PlayAnimation(playerPoints, opponentPoints, ginPoints, underknockPoints, true, std::move(onDone));
    }
    // The arguments keep the order player, opponent here too; they are not winner first, as
    // PlayAnimation does the swap when it subtracts.
    void PlayOpponentRoundEndAnimation(int playerPoints, int opponentPoints, int ginPoints, int underknockPoints,
                                       Callback<> onDone) {
        PlayAnimation(playerPoints, opponentPoints, ginPoints, underknockPoints, false, std::move(onDone));
    }
    Event<> PointsUpdateRequested; // the moment at which the seats show their new score

    void RequestUpdatePoints() { PointsUpdateRequested.RaiseGuarded("points"); }
    void AnimationAudio_TryPlayUndercut();
    // Clip is a pointer to a member, resolved on each call, so the sound that the field holds at
    // that moment is played.
    template <auto Clip> void PlaySound() { SoundManager2D::playOneShotSound(this->*Clip); }

private:
    void PlayAnimation(int playerPoints, int opponentPoints, int ginPoints, int underknockPoints, bool playerEndedRound,
                       Callback<> onDone);

    Ref<SimpleAnimationController> _simpleAnimationController;
    std::vector<Ref<SceneObject>> _playerSummaryObjects, _opponentSummaryObjects, _ginSummaryObjects,
        _underknockSummaryObjects;
    Ref<Text> _playerPointsText, _opponentPointsText;
    std::vector<Ref<Text>> _mergedPointsTexts, _finalPointsTexts, _ginPointsTexts, _underknockPointsTexts;
    std::shared_ptr<AudioClip> _audioPointsPop1, _audioPointsPop2, _audioPointsSmash, _audioPointsGinAdd,
        _audioPointsGinFadeIn, _audioPointsAddToAvatar, _audioPointsUndercutToPlayer, _audioPointsUndercutToOpponent;
    // Both are set by PlayAnimation before the clip starts and keep their values until the next
    // call.
    bool isUnderknock = false, isPlayerEndedRound = false;
};

}
