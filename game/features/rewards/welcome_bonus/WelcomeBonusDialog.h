/*
 * Declares the dialog of daily gifts with its slots, the menu button that opens it, and a
 * countdown for a text. They read the bonus from WelcomeBonusManager and remember what they last
 * drew, so that they know when to redraw. The dialog runs one claim at a time, through ClaimBonus,
 * Pick, Send, ShowReward and Finish.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/rewards/welcome_bonus/WelcomeBonusManager.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/earning/RewardFlights.h"

namespace kivo {

class DateTimeTimer;
class EarningKinds;
class GameEventsManager;

// One day of the week.
class WelcomeBonusSlot : public KivoBehaviour {
public:
    // NEXT and CLAIMABLE both stand for the day that is next in line: NEXT until its time has
    // come, CLAIMABLE from then on.
    enum class WelcomeBonusState { CLAIMED, NEXT, CLAIMABLE, LOCKED };
    static WelcomeBonusState CalculateSlotState(int slotNum, int nextNum, bool claimable);

    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    void Set(WelcomeBonusState state, int slotNum);
    // Keeps the button from being pressed again during a claim.
    void DisableButtonUntilNextSet() { _claimButton->SetInteractable(false); }
    const Ref<Button>& ClaimButton() const { return _claimButton; }

    // A day may set several of these; the dialog then asks for one item of each kind.
    bool HasNormalDice = false, HasNormalBoard = false, HasNormalFrame = false; // the player picks one

private:
    GiftboxChancesCache* _giftboxChancesCache = nullptr;
    Ref<Button> _claimButton;
    Ref<Text> _dayText, _coinsText;
    Ref<SceneObject> _claimedSection, _lockedSection, _claimableSection, _nextSection;
    bool _hasGiftbox = false;
    int coins = 0; // of a day without a giftbox
    GiftboxType _giftboxType{};
};

// The seven days. Who leaves on a day that can be claimed takes its gift along.
class WelcomeBonusDialog : public KivoBehaviour, public IGiftboxTicketHandler {
public:
    static constexpr char resource[] = "UI/WelcomeBonusDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

    void UpdateWelcomeBonusState();
    bool OnTicketReceived() override { return true; } // a giftbox waits until the coins have flown

private:
    void ClaimBonus(bool thenClose);
    // Takes an index into welcomePicks; once no offered kind is left, it sends the claim.
    void Pick(std::size_t kind);
    void Send();
    void ShowCounter(EarningKind& kind, std::int64_t earned, Callback<> shown = {});
    void ShowReward(const WelcomeBonusReward& reward);
    void Finish();

    Ref<IDialog> _dialog;
    Ref<DialogManager> _dialogManager;
    WelcomeBonusManager* _welcomeBonusManager = nullptr;
    GiftboxManager* _giftboxManager = nullptr;
    EarningAnimatorManager* earnings = nullptr;
    EarningKinds* kinds = nullptr;
    RewardFlights flights;

    Ref<Button> _closeButton;
    Ref<Text> _dayText;
    std::vector<Ref<WelcomeBonusSlot>> _bonusSlots;

    // Serves as the lock too: while it is set, ClaimBonus starts nothing new.
    Ref<WelcomeBonusSlot> claimed; // while a claim is under way
    // Turns empty when the picker is gone, which is how Update notices that no choice was made.
    Ref<IDialog> picker;
    WelcomeBonusManager::Picks picks;
    // The first is the answer last drawn, the second stays set once closing was asked for, and the
    // third is true while a picker waits for its answer.
    bool _canClaimNext = false, closesAfterClaim = false, isPicking = false;
};

// Hidden while no bonus runs and during one particular game event.
class WelcomeBonusMainMenuButton : public KivoBehaviour {
public:
    static constexpr const char* id = "WelcomeBonusButton";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;

private:
    void UpdateState();
    void UpdateTimer();

    WelcomeBonusManager* _welcomeBonusManager = nullptr;
    Ref<DialogManager> _dialogManager;
    GameEventsManager* _gameEventsManager = nullptr;
    Ref<Button> _button;
    Ref<DateTimeTimer> _timerText;
    std::vector<Ref<SceneObject>> _rewardAvailableSections;
    Ref<SceneObject> _rewardWaitSection;
    bool _isClaimable = false;
};

// On a text: the time until the next day's gift.
class WelcomeBonusTimer : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(_welcomeBonusManager); }
    void Update() override;

private:
    WelcomeBonusManager* _welcomeBonusManager = nullptr;
    // The time left is at least zero, so -1 makes the first Update write the text in any case.
    std::int64_t shownSeconds = -1;
};

}
