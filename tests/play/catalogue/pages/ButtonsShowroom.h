#pragma once
#include "game/ui/dialogs/PagedPanels.h"
#include "game/ui/effects/ButtonLooks.h"
#include "game/ui/rewards/ClaimableView.h"
#include "game/ui/rewards/DefaultEventBroadcasterItemView.h"
#include "game/ui/tooltips/TooltipTriggers.h"

namespace kivo {

// Gives the page "--scene Buttons" what code gives in the game: options, prizes, players who won something.
class ButtonsShowroom : public KivoBehaviour, public ITooltipOptionProvider {
public:
    void Describe(Fields& f) override;
    void Start() override;
    TooltipWithOptions::Options GetOptions() override;

    void Allow(bool allowed) { dimmed->SetInteractable(allowed); }
    void StartCountdown() { countdown->StartCountdown(3); }
    void CountPress();

private:
    Ref<DisplayTooltipWithOptionsOnTouch> player;
    Ref<Button> dimmed;
    Ref<ButtonCountdownClick> countdown;
    UiText presses;
    int pressCount = 0;
    std::vector<Ref<DefaultEventBroadcasterItemView>> winners;
    Ref<DynamicPageFiller> prizes;
    Ref<SceneObject> prize;
};

// A player's name and face, as far as the page needs them.
class ShowroomPlayer : public Component, public IUserView {
public:
    void Describe(Fields& f) override { f("playerName", playerName)("picture", picture); }
    void Set(const Shared<DataMainServer::UserRep>& user, bool delayOneFrame, bool ignoreSamePicture) override;

private:
    Ref<Text> playerName;
    Ref<Image> picture;
};

}
