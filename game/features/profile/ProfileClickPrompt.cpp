/*
 * Points the player at the profile button with a hand and a speech bubble, and decides when to do
 * so. The view part animates the bubble in and out and uses one flag to ignore repeated calls. The
 * deciding part reads the player's level, name and stored flags, and clears the matching flag as
 * it shows a hint, so that hint isn't offered again.
 */
#include "game/features/profile/ProfileClickPrompt.h"
#include "engine/core/Utf.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/LocText.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "game/services/account/UserRepStorage.h"

namespace kivo {

KIVO_COMPONENT(ProfileClickPromptView)

void ProfileClickPromptView::Describe(Fields& f) {
    f("tutorialHand", _tutorialHand)("speechBubbleFade", _speechBubbleFade)("text", _text);
    f("profileButton", profileButton);
}

void ProfileClickPromptView::Start() {
    profileButton->OnClick(this, &ProfileClickPromptView::Hide);
}

void ProfileClickPromptView::Show(const std::string& translatedText) {
    _text->SetText(translatedText);
    // The text is set before this check, so a second Show while the bubble is up swaps the words
    // without restarting the animation.
    if (std::exchange(_shown, true))
        return;
    _tutorialHand->SetActive(true);
    _speechBubbleFade->SetActive(true);
    Transform& bubble = _speechBubbleFade->GetTransform();
    Tween::Kill(&bubble);
    // A fade-out started by Hide may still be running. If it finished, its completion would switch
    // off the bubble that is just appearing.
    Tween::Kill(_speechBubbleFade);
    Tween::Fade(_speechBubbleFade, 1, 0.15f).From(0.0f).Ease(Ease::OutSine);
    Tween::Scale(&bubble, 1, 0.35f).From(Vec3(0)).Ease(Ease::OutBack);
}

void ProfileClickPromptView::Hide() {
    if (!std::exchange(_shown, false))
        return;
    _tutorialHand->SetActive(false);
    Tween::Kill(_speechBubbleFade);
    // The bubble stays active until the fade ends, or it would vanish at once.
    Tween::Fade(_speechBubbleFade, 0, 0.25f).Ease(Ease::OutSine).OnComplete(this, [this] {
        _speechBubbleFade->SetActive(false);
    });
}

bool ProfileClickPrompt::ShouldShowProfileTutorial() {
    const UserRepRef& user = _container->Get<UserRepStorage>()->UserRepData();
    // Level 3 is the first that passes. Below it the flag is left alone, so the hint can still
    // come later.
    if (!KivoPlayerPrefs::GetBool(SHOW_PROFILE_TUTORIAL_KEY) || user->Level <= 2)
        return false;
    if (ToLower(user->Name, "en").find("guest") != std::string::npos)
        return true;
    // Asking has a side effect here: a player with a name of his own loses the flag for good.
    MarkProfileTutorialAsShown();
    return false;
}

void ProfileClickPrompt::ShowProfileTutorial() {
    ShouldDisplayPartTwoFrameTutorial = true;
    MarkProfileTutorialAsShown();
    _container->Get<ProfileClickPromptView>()->Show(LocText::YOU_CAN_CHANGE_YOUR_AVATAR_FRAME_HERE());
}

void ProfileClickPrompt::MarkProfileTutorialAsShown() {
    KivoPlayerPrefs::SetBool(SHOW_PROFILE_TUTORIAL_KEY, false);
}

bool ProfileClickPrompt::ShouldShowAvatarFrameTutorial() const {
    return KivoPlayerPrefs::GetBool(SHOW_AVATAR_FRAME_TUTORIAL_KEY) &&
        _container->Get<UserRepStorage>()->UserRepData()->Level >= 2 &&
        _container->Get<ICollectableManager>(CollectionIds::AvatarFrames)->IsFeatureActive();
}

void ProfileClickPrompt::ShowAvatarFrameTutorial() {
    KivoPlayerPrefs::SetBool(SHOW_AVATAR_FRAME_TUTORIAL_KEY, false);
    _container->Get<ProfileClickPromptView>()->Show(LocText::PROFILE_PROMPT_TEXT());
}

}
