/*
 * Fills in the numbers of a round's points display, shows the objects that fit the outcome, then
 * starts one of two clips. PlayAnimation also stores two flags for AnimationAudio_TryPlayUndercut,
 * which runs later, out of the clip, and has no arguments of its own. Describe ties the fields and
 * the operations to their names.
 */
#include "game/table/rounds/SummaryPointsController.h"

namespace kivo {

KIVO_COMPONENT(SummaryPointsController)

using S = SummaryPointsController;

void SummaryPointsController::Describe(Fields& f) {
    f("simpleAnimationController", _simpleAnimationController).Required();
    f("playerSummaryObjects", _playerSummaryObjects)("opponentSummaryObjects", _opponentSummaryObjects);
    f("ginSummaryObjects", _ginSummaryObjects)("underknockSummaryObjects", _underknockSummaryObjects);
    f("playerPointsText", _playerPointsText).Required()("opponentPointsText", _opponentPointsText).Required();
    f("mergedPointsTexts", _mergedPointsTexts)("finalPointsTexts", _finalPointsTexts);
    f("ginPointsTexts", _ginPointsTexts)("underknockPointsTexts", _underknockPointsTexts);
    f("audioPointsPop1", _audioPointsPop1)("audioPointsPop2", _audioPointsPop2)("audioPointsSmash", _audioPointsSmash);
    f("audioPointsGinAdd", _audioPointsGinAdd)("audioPointsGinFadeIn", _audioPointsGinFadeIn);
    f("audioPointsAddToAvatar", _audioPointsAddToAvatar);
    f("audioPointsUndercutToPlayer", _audioPointsUndercutToPlayer);
    f("audioPointsUndercutToOpponent", _audioPointsUndercutToOpponent);

    // The clips reach these operations through the quoted names, so a method can be renamed freely
    // while its string has to stay in step with the clips.
    f("RequestUpdatePoints", &S::RequestUpdatePoints);
    f("AnimationAudio_TryPlayUndercut", &S::AnimationAudio_TryPlayUndercut);
    // Each instantiation of PlaySound fixes one sound field, which gives every name a function
    // without arguments.
    f("AnimationAudio_PointsPop1", &S::PlaySound<&S::_audioPointsPop1>);
    f("AnimationAudio_PointsPop2", &S::PlaySound<&S::_audioPointsPop2>);
    f("AnimationAudio_PointsGinAdd", &S::PlaySound<&S::_audioPointsGinAdd>);
    f("AnimationAudio_PointsGinFadeIn", &S::PlaySound<&S::_audioPointsGinFadeIn>);
    f("AnimationAudio_PointsAddToAvatar", &S::PlaySound<&S::_audioPointsAddToAvatar>);
    f("AnimationAudio_PointsSmash", &S::PlaySound<&S::_audioPointsSmash>);
}

// Stays silent unless the last PlayAnimation had underknock points; the side that was given as the
// round's winner picks the sound.
void SummaryPointsController::AnimationAudio_TryPlayUndercut() {
    if (isUnderknock)
        SoundManager2D::playOneShotSound(isPlayerEndedRound ? _audioPointsUndercutToPlayer
                                                            : _audioPointsUndercutToOpponent);
}

void SummaryPointsController::PlayAnimation(int playerPoints, int opponentPoints, int ginPoints, int underknockPoints,
                                            bool playerEndedRound, Callback<> onDone) {
    const auto show = [](const std::vector<Ref<SceneObject>>& objects, bool visible) {
        for (const Ref<SceneObject>& object : objects)
            object->SetActive(visible);
    };
    const auto write = [](const std::vector<Ref<Text>>& texts, const std::string& text) {
        for (const Ref<Text>& line : texts)
            line->SetText(text);
    };
    // One flag drives both calls, so the objects of exactly one side are switched on, and whatever
    // the last round left visible is switched off.
    show(_playerSummaryObjects, playerEndedRound);
    show(_opponentSummaryObjects, !playerEndedRound);
    show(_ginSummaryObjects, ginPoints > 0);
    show(_underknockSummaryObjects, underknockPoints > 0);
    isPlayerEndedRound = playerEndedRound;
    isUnderknock = underknockPoints > 0;

    // The winner's count is taken from the loser's. If the player wins with 3 against 25, merged
    // is 22; with 10 underknock points the final texts show 32. The result is negative if the
    // winner's count is the larger one.
    const int merged = playerEndedRound ? opponentPoints - playerPoints : playerPoints - opponentPoints;
    write(_ginPointsTexts, "+" + std::to_string(ginPoints));
    write(_underknockPointsTexts, "+" + std::to_string(underknockPoints));
    write(_mergedPointsTexts, std::to_string(merged));
    write(_finalPointsTexts, std::to_string(merged + ginPoints + underknockPoints));
    _playerPointsText->SetText(std::to_string(playerPoints));
    _opponentPointsText->SetText(std::to_string(opponentPoints));

    // One clip serves both kinds of bonus, and the objects shown above tell them apart. All texts
    // are written before the clip starts, so it opens with this round's numbers.
    const bool bonus = ginPoints != 0 || underknockPoints != 0;
    _simpleAnimationController->PlayAnimation(bonus ? GIN_UNDERKNOCK_SUMMARY_CLIP : NORMAL_SUMMARY_CLIP,
                                              std::move(onDone));
}

}
