/*
 * Runs a calendar of doors that are opened with keys and pay rewards, dice parts and giftbox
 * parts. RefreshUI redraws the sections from the event's state whenever that state or the owned
 * dice change, and Update catches the changes that come from time passing. A click on a door leads
 * through DoorClicked and the advert dialog to the server, and the answer comes back to
 * DoorOpened, which lets the won parts fly to their counters. The counters are written by the
 * animator and not by RefreshUI, so a number changes when its part lands. Doors are indexed from 0
 * here but numbered from 1 for the player and the server.
 */
#include "game/features/events/key_event/KeyEventDialog.h"
#include "engine/motion/Tween.h"
#include "game/features/adverts/rewarded/WatchAdToDoubleDialog.h"
#include "game/features/collections/charges/ChargesOffer.h"
#include "game/features/collections/tiles/DiceImage.h"
#include "game/features/collections/unlocked/DiceEarnedAnimation.h"
#include "game/features/collections/unlocked/NewCollectableUnlockedDialog.h"
#include "game/features/events/key_event/KeyEventViews.h"
#include "game/features/store/dice/DicePurchaseReceived.h"
#include "game/localization/Translator.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/player/inventory/items/CollectableList.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/dialogs/LaterDialog.h"
#include "game/ui/earning/ImageBasedEarning.h"
#include "game/ui/guidance/TutorialHandController.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "game/ui/layout/TransformProvider.h"
#include "game/ui/lists/KivoScrollSnap.h"
#include "game/ui/text/Countdowns.h"

namespace kivo {

KIVO_COMPONENT(KeyEventDoorItem)
KIVO_COMPONENT(EarningAnimatorDiceGiftboxParts)
KIVO_COMPONENT(KeyEventDialog)

namespace {

// Puts the pair into the translated text as one argument: 3 and 10 become 3/10.
std::string HaveOfNeed(const char* key, int have, int need) {
    return Translator::T(key, Format("{0}/{1}", have, need));
}

}

void KeyEventDoorItem::Describe(Fields& f) {
    f("button", DoorButton)("lockedRoot", lockedRoot)("unlockedRoot", unlockedRoot)("numberText", numberText);
    f("keys", keys);
}

void KeyEventDoorItem::Show(int number, int cost, bool isOpen) {
    numberText->SetText(std::to_string(number));
    lockedRoot->SetActive(!isOpen);
    unlockedRoot->SetActive(isOpen);
    // Lights as many key pictures as the door costs, from the first. A cost of 2 with 5 pictures
    // shows two; a cost above the number of pictures shows them all.
    for (int i = 0; i < std::ssize(keys); ++i)
        keys[i]->SetActive(i < cost);
}

void EarningAnimatorDiceGiftboxParts::Describe(Fields& f) {
    f("dicePartsText", dicePartsText)("giftboxPartsText", giftboxPartsText)("flight", flight);
    f("giftboxPictures", giftboxPictures)("arrivalSound", arrivalSound);
}

void EarningAnimatorDiceGiftboxParts::Inject(Container& c) {
    scene = &c;
    c(event);
}

void EarningAnimatorDiceGiftboxParts::Start() {
    // Taken before any flash has coloured the text, so a flash that interrupts another still ends
    // in the true colour. Both counters return to this colour, which is the dice counter's.
    restingColor = dicePartsText->GetColor();
}

void EarningAnimatorDiceGiftboxParts::EarnedDiceParts(Vec2 sourceScreenPosition, int diceId, Callback<> onDone) {
    // A negative id stands for no known dice: the flying piece then keeps the picture it was built
    // with.
    Fly(diceId < 0 ? nullptr : scene->Get<ICollectableList>(CollectionIds::Dice)->GetItemById(diceId)->Icon(),
        sourceScreenPosition, dicePartsText, &EarningAnimatorDiceGiftboxParts::EarnedDicePartsInstant,
        std::move(onDone));
}

void EarningAnimatorDiceGiftboxParts::EarnedGiftboxParts(int tierFromOne, Vec2 sourceScreenPosition,
                                                         Callback<> onDone) {
    // Tiers count from 1, pictures from 0: tier 1 takes picture 0, and tiers above 3 take picture
    // 2. Three pictures have to be assigned, as at() throws for a missing one.
    Fly(giftboxPictures.at(std::clamp(tierFromOne, 1, 3) - 1), sourceScreenPosition, giftboxPartsText,
        &EarningAnimatorDiceGiftboxParts::EarnedGiftboxPartsInstant, std::move(onDone));
}

// Shared by both kinds of parts. rewrite is the method that writes the matching counter; it runs
// on arrival, so the text keeps the old number during the flight. onDone is handed to the piece
// separately.
void EarningAnimatorDiceGiftboxParts::Fly(std::shared_ptr<Sprite> picture, Vec2 from, const Ref<Text>& counter,
                                          void (EarningAnimatorDiceGiftboxParts::*rewrite)(), Callback<> onDone) {
    const auto piece = scene->Instantiate<ImageBasedEarning>(flight.Path());
    if (picture)
        piece->SetImgSprite(std::move(picture));
    const auto arrived = [this, counter, rewrite] {
        arrivalSound->Play();
        std::invoke(rewrite, this);
        // Finishes an earlier animation of the counter first. Otherwise a second part landing soon
        // after would punch from a half-grown scale.
        Tween::Complete(&counter->GetTransform());
        Tween::PunchScale(&counter->GetTransform(), Vec3(0.15f), 0.15f, 1, 1);
        Tween::Color(counter, restingColor, 0.6f).From(Color{0, 1, 0, 1}).Ease(Ease::InSine);
    };
    piece->Show(Vec3(from, 0), Vec3(RectTransformUtils::GetRectCenterScreenPosition(counter->GetRect()), 0),
                {this, arrived}, std::move(onDone));
}

void EarningAnimatorDiceGiftboxParts::EarnedDicePartsInstant() {
    // Without an earnable dice there is no required number to show, so the text is left as it is.
    if (event->IsSet() && event->Rules().EarnableDice)
        dicePartsText->SetText(HaveOfNeed("DICE_PARTS_TEXT", event->State().DicePiecesCount,
                                          event->Rules().EarnableDice->RequiredDiceParts));
}

void EarningAnimatorDiceGiftboxParts::EarnedGiftboxPartsInstant() {
    if (event->IsSet())
        giftboxPartsText->SetText(HaveOfNeed("BOX_PARTS_TEXT", event->State().GiftboxPiecesCount,
                                             event->Rules().GiftboxPiecesRequiredToGetGiftbox));
}

Ref<IDialog> KeyEventDialog::ShowUnlockedDice(DialogManager& dialogs, int diceId) {
    const Ref<IDialog> shown = dialogs.CreateDialog("UI/DiceDialogs/DiceReceivedDialog");
    shown->GetComponent<DicePurchaseReceivedDialog>()->Set(diceId, Translator::T("WINTER_CALENDAR_DICE_EARNED"), {},
                                                           true);
    return shown;
}

void KeyEventDialog::Describe(Fields& f) {
    f("pages", pages)("diceInfoText", diceInfoText)("keysTodayText", keysTodayText)("keysOwnedText", keysOwnedText);
    f("diceOfferPriceText", diceOfferPriceText)("collectingSection", collectingSection)("deliverySection",
                                                                                        deliverySection);
    f("diceCollectedSection", diceCollectedSection)("lastDaysPanel", lastDaysPanel)("diceOfferPanel", diceOfferPanel);
    f("nextYearPanel", nextYearPanel)("arrivesIn", arrivesIn)("upgradeButton", upgradeButton)("closeButton",
                                                                                              closeButton);
    f("clickOutsideButton", clickOutsideButton)("diceOfferButton", diceOfferButton)("diceImages", diceImages);
    f("diceEarnedAnimation", diceEarnedAnimation)("parts", parts)("callsToCollect", callsToCollect);
}

void KeyEventDialog::Inject(Container& c) {
    scene = &c;
    c(dialog, dialogManager, event, notifications, hand);
}

void KeyEventDialog::Start() {
    // Without event data there is nothing to draw, and the methods called below read the rules and
    // the state.
    if (!event->IsSet())
        return dialog->CloseDialog();
    // The order found here is the door order used everywhere else: the index serves for the cost,
    // the reward and the opened state alike.
    doors = pages->GetComponentsInChildren<KeyEventDoorItem>(true);
    // A mismatch is logged but does not stop the dialog. RefreshDoors hides surplus doors, and
    // event doors without a counterpart are not shown.
    if (std::ssize(doors) != event->DoorCount())
        Log::Error(std::ssize(doors) < event->DoorCount() ? "Not enough doors in dialog."
                                                          : "Too many doors in dialog.");
    for (int door = 0; door < std::ssize(doors); ++door)
        doors[door]->DoorButton->OnClick(this, [this, door] { DoorClicked(door); });
    upgradeButton->OnClick(this, &KeyEventDialog::ShowSpecialOffer);
    diceOfferButton->OnClick(this, &KeyEventDialog::DiceOfferButtonClick);
    pages->m_OnSelectionPageChangedEvent.Subscribe(this, &KeyEventDialog::RefreshHandIndicator);
    event->OnInfoChanged.Subscribe(this, &KeyEventDialog::RefreshUI);
    scene->Get<ICollectableManager>(CollectionIds::Dice)
        ->OnOwnedCollectableInfoChange.Subscribe(this, &KeyEventDialog::RefreshUI);
    // Closes after any successful purchase, whatever the product.
    scene->Get<IAPStore>()->OnPurchaseSuccess.Subscribe(this, [this] { dialog->CloseDialog(); });
    // A delivery that arrives while the dialog is open closes it if the claim fails, unlike the
    // claim at the end of Start, which passes no failure action.
    notifications->OnNotificationReceived.Subscribe(this, [this](const Shared<PersistentNotification>& news) {
        ClaimDelivery(news, {dialog.Get(), &IDialog::CloseDialog});
    });
    RefreshUI();
    // RefreshUI leaves the two part counters alone, so they get their first values here, without a
    // flight.
    parts->EarnedDicePartsInstant();
    parts->EarnedGiftboxPartsInstant();
    ClaimDelivery(notifications->FindFirst(PersistentNotificationType::KeyEventReward), {}); // the doors stay in reach
}

void KeyEventDialog::Update() {
    // The delivery, the end of the event and the last days come with the clock, so they are polled
    // every 30th frame. Each is compared with what was last drawn, and an unchanged state costs no
    // redraw. showsLastDays means that no unlocking time is left, so it is out of date exactly
    // when it equals has_value().
    if (Time::Frame() % 30 == 0 && event->IsSet() &&
        (showsDelivery != event->IsDeliveryPending() || isOver != !event->TryGetEvent() ||
         showsLastDays == event->TryGetTimeTillLastMomentWhenCanUnlock().has_value()))
        RefreshUI();
}

void KeyEventDialog::OnDestroy() {
    // The hand is injected and not part of this dialog, so it could go on pointing at a door that
    // is gone.
    hand->Stop();
}

void KeyEventDialog::RefreshUI() {
    // The data can disappear while the dialog is open; RefreshUI is also the handler for that
    // change.
    if (!event->IsSet())
        return dialog->CloseDialog();
    const KeyGameEventUserState& state = event->State();
    // Kept as a member, like showsLastDays and isOver below, so that Update can tell when the
    // drawing is out of date.
    showsDelivery = event->IsDeliveryPending();
    collectingSection->SetActive(!showsDelivery);
    deliverySection->SetActive(showsDelivery);
    arrivesIn->SetTimestampUTC(state.NextGiftboxDeliveryTimeTicks);
    keysTodayText->SetText(
        HaveOfNeed("TODAY_COLLECTED_X_TEXT", event->GetKeysEarnedToday(), event->Rules().MaxKeysEarnablePerDay));
    keysOwnedText->SetText(Translator::T("YOU_HAVE_X_TEXT", static_cast<int>(state.KeysCount)));

    const bool owned = event->OwnsDice();
    for (const Ref<DiceImage>& image : diceImages)
        image->Set(event->DiceId());
    diceInfoText->SetText(Translator::T("DICE_COLLECTABLE_INFO_TEXT", event->DoorCount()));
    diceInfoText->SetActive(!owned);
    diceCollectedSection->SetActive(owned);

    showsLastDays = !event->TryGetTimeTillLastMomentWhenCanUnlock();
    lastDaysPanel->SetActive(showsLastDays);
    for (const Ref<SceneObject>& call : callsToCollect)
        call->SetActive(!showsLastDays);
    isOver = !event->TryGetEvent();
    // The offer and the panel for next year exclude each other, and one of them is always active:
    // the offer needs a dice not yet owned and an event still running.
    diceOfferPanel->SetActive(!owned && !isOver);
    nextYearPanel->SetActive(owned || isOver);
    diceOfferPriceText->SetText(std::to_string(KeyGameEvent::CHARGES_COST_LAST_DAY_DICE));
    if (showsLastDays && !owned && !isOver)
        Analytics::Event("KeyGameEvent_DiceForChargesOfferShown");
    RefreshDoors();
    // Comes last, because the hand depends on showsLastDays, which has just been set.
    RefreshHandIndicator(pages->CurrentPage());
}

void KeyEventDialog::RefreshDoors() {
    for (int door = 0; door < std::ssize(doors); ++door) {
        doors[door]->SetActive(door < event->DoorCount());
        // Doors beyond the event's count are hidden above and skipped here, as the event has no
        // cost or state for them.
        if (door < event->DoorCount())
            doors[door]->Show(door + 1, event->CostOf(door), event->IsOpen(door));
    }
}

// Until the player has opened a door, a hand shows the first that he can.
void KeyEventDialog::RefreshHandIndicator(int page) {
    // Drops a hand still waiting for its delay, so that turning pages quickly does not leave one
    // pointing at a door of an earlier page.
    pointing.Stop();
    if (!event->IsSet())
        return;
    hand->Stop();
    const std::optional<int> door = event->FirstUnlockableDoor();
    // Assumes the doors are spread evenly over the pages. With 24 doors on 4 pages, page 1 holds
    // the indexes 6 to 11, and a first unlockable door at index 12 shows no hand there. The max
    // avoids a division by zero when there are no pages.
    const int perPage = static_cast<int>(doors.size()) / std::max(1, pages->PageCount());
    if (showsLastDays || !door || !event->State().UnlockedItemNumbers.empty() || *door < page * perPage ||
        *door >= (page + 1) * perPage)
        return;
    // The timer is kept in pointing, so that a refresh or a click can still call the hand off
    // within the half second. The door's place on the screen is measured when the hand appears,
    // not when it is scheduled.
    pointing = RunAfter(0.5f, [this, target = doors.at(*door)] {
        hand->PlayClick(RectTransformUtils::GetRectCenterScreenPosition(target->GetRect()), 0.5f,
                        dialog->DialogCamera().Get());
    });
}

void KeyEventDialog::DoorClicked(int door) {
    // The order decides which reason the player reads: an open door is reported as open even when
    // time is over or keys are short, and a lack of keys is named last.
    const char* refusal = event->IsOpen(door)             ? "ADVENT_CALENDAR_DOOR_ALREADY_UNLOCKED"
        : !event->TryGetTimeTillLastMomentWhenCanUnlock() ? "ADVENT_CALENDAR_TIME_OVER"
        : event->State().KeysCount < event->CostOf(door)  ? "ADVENT_CALENDAR_NOT_ENOUGH_KEYS"
                                                          : nullptr;
    if (refusal)
        return Banners::DisplayNotification(Translator::T(refusal));
    // Stops both the hand that is waiting and the one already showing, so neither stays over the
    // dialog that opens next.
    pointing.Stop();
    hand->Stop();

    // A door may hold no coins or charges, only parts; the advert dialog then gets an empty
    // reward.
    const auto& held = event->State().RewardsInEachItem[door]->Reward;
    const AdReward reward = held ? AdReward{held->Coins, held->Charges} : AdReward();
    // The part counts are copied now, before the request, because DoorOpened compares them with
    // the new state to see what was won.
    const Callback<const OpenLockRes&> opened(
        this,
        [this, door, dice = static_cast<int>(event->State().DicePiecesCount),
         box = static_cast<int>(event->State().GiftboxPiecesCount)] { DoorOpened(door, dice, box); });
    // A doubled claim may be sent when this dialog and its scene are gone.
    const auto open = [event = event, door, opened](bool doubled) {
        // Captures by value what the request needs, and not this, so it can still be sent later.
        // The callback into the dialog is carried along as a separate object.
        return [=] {
            // The server counts locks from 1: the door at index 0 is lock 1.
            const RpcEventDistributor<OpenLockRes> outcome = event->OpenLock(door + 1, doubled);
            outcome.OnSuccess->Add(opened);
            return outcome;
        };
    };
    // Looks the place up when it is asked for, so the rewards fly to where the target is at that
    // moment.
    const auto place = [](TransformTag tag) { return [tag] { return TransformProvider().Get(tag); }; };
    // The dialog gets both outcomes, plain and doubled, each with its own request: 100 coins and 2
    // charges become 200 and 4. The door is therefore opened by one of these requests and not by
    // the click itself.
    dialogManager->CreateDialog<WatchAdToDoubleDialog>()->Set<OpenLockRes>(
        ANALYTICS_ORIGIN, reward, {2 * reward.Coins, 2 * reward.Charges},
        {[source = Ref<Transform>(&doors[door]->GetTransform())] { return source; }},
        {place(TransformTag::ADVENT_CALENDAR_MENU), place(TransformTag::MAIN_MENU_FROM_UNDER_SCREEN)}, open(false),
        open(true), true);
}

void KeyEventDialog::DoorOpened(int door, int dicePiecesBefore, int giftboxPiecesBefore) {
    Log::Info("KeyEventDialog - Lock unlocked! not destroyed");
    // Taking the id also clears it, so the same dice is not presented twice. This stands before
    // the check below, so a dice won is shown even if the event's data is already gone.
    if (const std::optional<int> won = std::exchange(event->UnlockedDiceId, std::nullopt))
        ShowUnlockedDice(*dialogManager, *won);
    if (!event->IsSet()) // a log-in after the event's end has closed this
        return;
    Tween::PunchScale(&doors[door]->GetTransform(), Vec3(0.2f), 0.4f, 5, 0.4f);
    const Vec2 from = RectTransformUtils::GetRectCenterScreenPosition(doors[door]->GetRect());
    // Parts fly only if the count has risen; otherwise the counter is just rewritten. Going from 4
    // to 6 sends a flight, staying at 4 does not.
    if (event->State().DicePiecesCount > dicePiecesBefore)
        parts->EarnedDiceParts(from, event->DiceId());
    else
        parts->EarnedDicePartsInstant();
    // Here any change sends a flight, a drop included: a count that goes from 9 to 1 is animated
    // as well. The picture is always that of tier 1.
    if (event->State().GiftboxPiecesCount != giftboxPiecesBefore)
        parts->EarnedGiftboxParts(1, from);
    else
        parts->EarnedGiftboxPartsInstant();
}

// Covers the ways out and the offer itself, so the dialog can't be closed or the dice bought twice
// while a purchase is pending.
void KeyEventDialog::SetDialogButtons(bool interactable) {
    for (const Ref<Button>& button : {closeButton, clickOutsideButton, diceOfferButton})
        button->SetInteractable(interactable);
}

void KeyEventDialog::DiceOfferButtonClick() {
    // Unlocked again only in the failure branch. After a success the buttons stay locked through
    // the animation, as the dialog then closes itself.
    SetDialogButtons(false);
    // The last step of a success: queues the unlocked dialog at the front of the sequence and
    // closes this one. The id is copied at the click, so presenting the dice no longer needs the
    // event.
    const auto present = [this, id = event->DiceId()] {
        scene->Get<StartSequence>()->InsertDialog(
            0, LaterDialog<NewCollectableUnlockedDialog>(*scene, [id](auto& unlocked) {
                unlocked.Set(CollectionIds::Dice, id);
            }));
        dialog->CloseDialog();
    };
    // Runs as soon as the purchase has succeeded, and passes present on as the step after the
    // animation.
    const auto bought = [this, present] {
        diceEarnedAnimation->SetDiceSprite(event->DiceId());
        diceEarnedAnimation->AnimateEarnedDice(1.2f, {this, present});
    };
    const auto failed = [this] {
        // The charges are counted after the failure to choose the message. Too few lead on to the
        // charges offer; with enough, the cause lies elsewhere and a general error is shown.
        const bool isPoor = scene->Get<ChargesManager>()->TotalCharges() < KeyGameEvent::CHARGES_COST_LAST_DAY_DICE;
        Banners::DisplayNotification(
            Translator::T(isPoor ? "DICE_GAME_PANEL_NOT_ENOUGH_CHARGES_TEXT" : "NOTIFICATION_ERROR_COMMON"));
        if (isPoor)
            scene->Get<ChargesOfferShower>()->Show(ANALYTICS_ORIGIN);
        SetDialogButtons(true);
    };
    event->SpendChargesAndEarnDice({this, bought}, {this, failed});
}

void KeyEventDialog::ShowSpecialOffer() {
    dialogManager->CreateDialog<AdventSpecialOfferDialog>("UI/GiftboxAdventSpecialOffer")->Set(ANALYTICS_ORIGIN);
    Analytics::Event("KeyGameEvent_GiftboxUpgradeOfferShown");
}

// The calendar makes room for the giftbox that opens.
void KeyEventDialog::ClaimDelivery(const Shared<PersistentNotification>& notification, Callback<> onFail) {
    // A missing notification or one of another type is ignored. Callers can therefore pass on the
    // result of a search, or any news that arrives, without checking it first.
    if (notification && notification->Type == PersistentNotificationType::KeyEventReward)
        RewardGiftboxDialog::Claim(*notifications, *notification, {dialog.Get(), &IDialog::CloseDialog},
                                   std::move(onFail));
}

}
