#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class Button;
class DialogManager;
class FadeInOutBase;
class SequenceRunner;
class UserRepStorage;

// The page before the rooms: games with friends, by code, the rules, and our other card game.
class ExtraModesPage : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    Ref<Button> playWithFriendsButton, customGameButton, tutorialButton, tollanderButton;
    std::string tollanderStorePage;
    Ref<DialogManager> dialogManager;
};

// On a button: the rules, as long as the player is a beginner.
class HowToPlayMiniButton : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Start() override;

private:
    UserRepStorage* userRepStorage = nullptr;
    Ref<DialogManager> dialogManager;
};

// A hint that shows for some seconds, once nothing else asks for the player's attention.
class PopupSpeechCloud : public KivoBehaviour {
public:
    enum class Id { BoardForWins };
    enum class Behaviour { ShowOnce, ShowEachTime };

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override { TryShow(_initialDelay); }

    void TryShow(float delay);
    void HideAndUnsub();
    static bool WasShown(Id id);
    static std::string GetPrefsKey(Id id);

private:
    void Show();

    Id _id = Id::BoardForWins;
    Behaviour _behaviour = Behaviour::ShowOnce;
    Ref<FadeInOutBase> _cloud;
    std::vector<Ref<Button>> _hideButtons;
    float _initialDelay = 0, _hideAfterSecs = 5;
    int _requiredLvlToShow = 0;

    UserRepStorage* userRepStorage = nullptr;
    Ref<DialogManager> dialogManager;
    Ref<SequenceRunner> sequenceRunner;
};
KIVO_ENUM_TABLE(PopupSpeechCloud::Id, BoardForWins)
KIVO_ENUM_TABLE(PopupSpeechCloud::Behaviour, ShowOnce, ShowEachTime)

}
