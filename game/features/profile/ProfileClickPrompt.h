#pragma once
#include "engine/core/Container.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class Button;
class CanvasGroup;
class Text;

// A bubble and a hand at the menu's profile button; a tap on that button takes them away.
class ProfileClickPromptView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void Show(const std::string& translatedText);
    void Hide();

private:
    Ref<SceneObject> _tutorialHand;
    Ref<CanvasGroup> _speechBubbleFade;
    Ref<Button> profileButton;
    Ref<Text> _text;
    bool _shown = false;
};

// Knows when the menu should point at the profile. The profile and its editor carry the hint on.
class ProfileClickPrompt {
public:
    static constexpr char SHOW_PROFILE_TUTORIAL_KEY[] = "SHOW_PROFILE_TUTORIAL_KEY",
                          SHOW_AVATAR_FRAME_TUTORIAL_KEY[] = "SHOW_AVATAR_FRAME_TUTORIAL_KEY";

    void Inject(Container& c) { _container = &c; }

    bool ShouldShowProfileTutorial(); // for who is still called a guest after two levels
    void ShowProfileTutorial();
    void MarkProfileTutorialAsShown();
    bool ShouldShowAvatarFrameTutorial() const;
    void ShowAvatarFrameTutorial();

    bool ShouldDisplayPartTwoFrameTutorial = false;

private:
    Container* _container = nullptr;
};

}
