#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class Button;
class IAPStore;
class IDialog;
class Image;
class Text;
class WinOnGroupToUnlockBoardUi;

// A room is still locked: says until when, and offers to open them all.
class NotEnoughLevelDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

    void SetDialog(int minLevel, std::string origin);
    void BuyClick();
    void CloseDialog();

private:
    Ref<Text> messageText, costText;
    Ref<Button> okButton;
    Ref<IDialog> dialog;
    IAPStore* store = nullptr;
    std::string analyticOrigin;
};

// A level has opened a feature.
class ModeUnlockedDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void SetDialog(const std::string& title, const std::string& description, const std::string& picture = {});

private:
    Ref<Text> titleText, descriptionText;
    Ref<Image> icon;
};

// A group of rooms with its table, how far the player is in winning it, and where to play for it next.
class RoomGroupUnlockedDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void SetBetRoomGroup(int groupId);

private:
    void ShowOnly(const Ref<Button>& button);
    void OfferBetRoom(int betId);
    void OfferArena();
    void PlayNext(const Ref<Button>& button, const char* logLine, Callback<> play);

    Ref<Text> groupNameText, playBetRoomText;
    Ref<Image> boardImage;
    Ref<WinOnGroupToUnlockBoardUi> progress;
    Ref<Button> continueButton, playBetRoomButton, playArenaButton;
    Container* container = nullptr;
    Ref<IDialog> dialog;
    int betRoomGroup = 0;
};

}
