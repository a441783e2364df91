/*
 * Declares the gate that matchmaking goes through and the two dialogs that can offer dice or
 * charges. The gate keeps cooldown counts in the player's preferences and hands control straight
 * on to the match. The dialogs derive from one base, which gets the services for the dice
 * collection in Inject, so these are ready when Start of a derived dialog calls Begin. The outcome
 * leaves through the two events.
 */
#pragma once
#include "engine/ui/Layout.h"
#include "game/features/collections/tiles/CollectableMenuItem.h"
#include "game/player/inventory/items/SelectableManager.h"
#include "game/player/inventory/items/UsageStatistics.h"

// What may be offered on the way into a match.
namespace kivo {

class DialogManager;
class DiceImage;
class IAPStore;
class IDialog;
class TutorialHandController;

// Every way into matchmaking passes here. At present it offers nothing.
class MatchMakingDiceOffers : public Initializable {
public:
    void Initialize() override;
    // The continuation runs before this method returns, and the dialog manager isn't touched.
    void TryShowOffer(const Ref<DialogManager>&, Callback<> onMatchMakingContinue) { onMatchMakingContinue(); }

    int CurrentCooldown() const;
    void SetCurrentCooldown(int games);
    int BuyChargesCooldown() const;
    void SetBuyChargesCooldown(int games);

private:
    // Used until Initialize has read the remote value.
    int offerCooldown = 3;
};

// An offer about dice. Leaving it without taking it is a rejection.
class MatchMakingOfferDialog : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    // Raised when the dialog fades out without CloseAccepted having been called.
    Event<> OnRejectOffer;

protected:
    // To be called once from Start, since each call subscribes another handler to the fade-out.
    void Begin(const char* shownEvent);
    void CloseAccepted();
    std::vector<CollectablePtr> SpecialDiceByPreference() const; // the most used first, then the more common

    Container* container = nullptr;
    ICollectableList* list = nullptr;
    ICollectableManager* owned = nullptr;
    ISelectableManager* active = nullptr;
    ICollectableUsageTracker* usage = nullptr;

private:
    Ref<IDialog> dialog;
    bool accepted = false;
};

class MatchMakingChargesOfferDialog : public MatchMakingOfferDialog {
public:
    static constexpr char resource[] = "UI/DiceDialogs/MatchMakingChargesOfferDialog";
    void Describe(Fields& f) override;
    void Start() override;

private:
    void Purchased(const std::string& productId);

    std::vector<Ref<DiceImage>> diceImages; // the large one first
};

class MatchMakingSelectDiceOfferDialog : public MatchMakingOfferDialog {
public:
    static constexpr char resource[] = "UI/DiceDialogs/MatchMakingSelectDiceOfferDialog";
    void Describe(Fields& f) override;
    void Start() override;
    void OnDestroy() override;
    std::vector<CollectablePtr> GetCandidatesList() const;

    // Raised after a die was clicked, even if the change of dice failed.
    Event<> OnAcceptOffer;

private:
    void Choose(const Ref<CollectableMenuItem>& tile);
    Routine HandRoutine();

    Ref<DiceMenuItem> diceItemTemplate;
    Ref<HorizontalLayout> horizontalLayoutGroup;
    float handInitialDelay = 1, handShowTime = 1, handDelay = 4;
    Ref<TutorialHandController> hand;
    // In the order of the candidates, which is also the order in which the hand visits them.
    std::vector<Ref<DiceMenuItem>> offerDiceItemsList;
};

}
