/*
 * Declares the calendar dialog of the key event, the item that draws one door, and the helper that
 * flies won pieces to their counters. The dialog keeps references to its door items and to the
 * helper, next to pointers to KeyGameEvent and the notifications manager. Those pointers are raw
 * and start as null, so they own nothing and cannot be used until they have been filled.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/events/key_event/KeyGameEvent.h"
#include "game/foundation/audio/AudioUnit.h"
#include "game/services/calendar/IGameEventOfferDialog.h"
#include "game/services/notifications/PersistentNotificationsManager.h"
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

// Forward declarations are enough because this header only holds Ref handles to these types; code
// that uses their members needs the full headers.
class DateTimeTimer_Above1dayDH_Under1dayHMS;
class DiceEarnedAnimation;
class DiceImage;
class KivoScrollSnapBase;
class TutorialHandController;

// Draws one door from the arguments of Show. It keeps no pointer to the event, so Show has to be
// called again when the door's state changes.
class KeyEventDoorItem : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Show(int number, int cost, bool isOpen);

    Ref<Button> DoorButton;

private:
    Ref<SceneObject> lockedRoot, unlockedRoot;
    Ref<Text> numberText;
    std::vector<Ref<SceneObject>> keys; // as many are shown as it costs
};

// Flies the pieces that a door held to their counters.
class EarningAnimatorDiceGiftboxParts : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    void EarnedDiceParts(Vec2 sourceScreenPosition, int diceId, Callback<> onDone = {});
    void EarnedGiftboxParts(int tierFromOne, Vec2 sourceScreenPosition, Callback<> onDone = {});
    void EarnedDicePartsInstant();
    void EarnedGiftboxPartsInstant();

private:
    // The rewrite parameter takes a member function without arguments, a shape that both Instant
    // methods have, so one flight routine can serve either counter.
    void Fly(std::shared_ptr<Sprite> picture, Vec2 from, const Ref<Text>& counter,
             void (EarningAnimatorDiceGiftboxParts::*rewrite)(), Callback<> onDone);

    Container* scene = nullptr;
    KeyGameEvent* event = nullptr;
    Ref<Text> dicePartsText, giftboxPartsText;
    TemplatePath flight;
    std::vector<std::shared_ptr<Sprite>> giftboxPictures; // by tier
    AssetRef<AudioUnit> arrivalSound;
    Color restingColor;
};

// The calendar with its doors.
class KeyEventDialog : public KivoBehaviour, public IGameEventOfferDialog {
public:
    static constexpr char resource[] = "UI/SpecialOffers/Dialogs/AdventCalendarEventDialog";
    // As the origin given to AdventSpecialOfferDialog::Set, this yields
    // "KeyEventDialog/AdventSpecialOfferDialog".
    static constexpr const char* ANALYTICS_ORIGIN = "KeyEventDialog";
    // Presents the dice that a door has unlocked, once.
    static Ref<IDialog> ShowUnlockedDice(DialogManager& dialogs, int diceId);

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

private:
    void RefreshUI();
    void RefreshDoors();
    void RefreshHandIndicator(int page);
    void DoorClicked(int door);
    // The piece counts from before are passed in because OpenLock replaces the event's user state
    // with the server's answer, after which the old counts can no longer be read there.
    void DoorOpened(int door, int dicePiecesBefore, int giftboxPiecesBefore);
    void DiceOfferButtonClick();
    void ShowSpecialOffer();
    void SetDialogButtons(bool interactable);
    void ClaimDelivery(const Shared<PersistentNotification>& notification, Callback<> onFail);

    Container* scene = nullptr;
    Ref<IDialog> dialog;
    Ref<DialogManager> dialogManager;
    KeyGameEvent* event = nullptr;
    PersistentNotificationsManager* notifications = nullptr;
    Ref<TutorialHandController> hand;

    Ref<KivoScrollSnapBase> pages;
    std::vector<Ref<SceneObject>> callsToCollect;
    Ref<Text> diceInfoText, keysTodayText, keysOwnedText, diceOfferPriceText;
    Ref<SceneObject> collectingSection, deliverySection, diceCollectedSection, lastDaysPanel, diceOfferPanel,
        nextYearPanel;
    Ref<DateTimeTimer_Above1dayDH_Under1dayHMS> arrivesIn;
    Ref<Button> upgradeButton, closeButton, clickOutsideButton, diceOfferButton;
    std::vector<Ref<DiceImage>> diceImages;
    Ref<DiceEarnedAnimation> diceEarnedAnimation;
    Ref<EarningAnimatorDiceGiftboxParts> parts;

    std::vector<Ref<KeyEventDoorItem>> doors;
    DelayedCall pointing;
    bool showsDelivery = false, showsLastDays = false, isOver = false;
};

}
