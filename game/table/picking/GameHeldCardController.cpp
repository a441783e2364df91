/*
 * Runs the life of a held card from press to release. Update turns a press into a pick from the
 * hand, stock or discard pile, and a release into a drop on the first stack that accepts the card,
 * or else into a revert. LateUpdate moves the card with the pointer and tells the stacks what
 * hovers over them. The held card carries its own callbacks for leaving its source and for going
 * back, so the release code needs no knowledge of where it came from.
 */
#include "game/table/picking/GameHeldCardController.h"
#include "engine/ui/EventSystem.h"
#include "game/foundation/device/Haptics.h"
#include "game/foundation/device/KivoInput.h"
#include "game/foundation/storage/SettingsService.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/moves/CardMover.h"
#include "game/table/picking/GameHeldCardPositionController.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(GameHeldCardController)

std::optional<Vec3> CardPlane::Hit(const Ray& ray) const {
    return HitPlane(ray, point, normal);
}

void GameHeldCardController::Describe(Fields& f) {
    f("checkerMovePlaneNormal", checkerMovePlaneNormal)("checkerMovePlanePoint", checkerMovePlanePoint);
}

void GameHeldCardController::Inject(Container& c) {
    container = &c;
    c(positionController, hand, cardMover, stockPile, discardPile, audio, settings, haptics, options);
    c.WithId(mainCamera, "MainCamera").Optional(dialogs);
}

void GameHeldCardController::Start() {
    _tapReleaseTime = Time::LocalTicks();
    // The order decides who is asked first on a release: where drop areas overlap, the hand wins
    // over the stock and the stock over the discard pile.
    _allStacks = {hand, stockPile, discardPile};
    game = container->Get<IGameStages>(); // only now: the game itself wants the table
    game->ControllerWon().Subscribe(this, [this](int, WinType) {
        for (IGameCardStack* stack : _allStacks) {
            stack->SetAllowDrop(false);
            stack->SetAllowPick(false);
        }
    });
}

// The game is null until Start has run, and presses and releases are ignored until then.
bool GameHeldCardController::IsRoundRunning() const {
    return game && game->CurrentRoundStage() == RoundStage::RUNNING;
}

CardPlane GameHeldCardController::MovePlane() const {
    const float length = glm::length(checkerMovePlaneNormal);
    // A normal of almost no length is answered as zero, because dividing by it would give infinite
    // or undefined components.
    return {checkerMovePlanePoint, length < 1e-5f ? Vec3(0) : checkerMovePlaneNormal / length};
}

// --- input

void GameHeldCardController::Update() {
    if (KivoInput::GetMouseButtonDown(0))
        TouchPressed(KivoInput::mousePosition());
    // This comes before the release is handled, so a drag that passes the threshold in the very
    // frame it ends is no longer taken for a double tap.
    ForgetTapOnceDragged();
    if (KivoInput::GetMouseButtonUp(0))
        TouchReleased();
    if (cardBeingHeld && (Input::IsKeyDown(Key::Escape) || Input::IsKeyDown(Key::Backspace)))
        RevertHeldCardInternal();
}

void GameHeldCardController::LateUpdate() {
    // The card is moved first, because the drop ray below depends on its position on the screen.
    UpdateHeldCardPosition();
    if (!cardBeingHeld)
        return;
    const GameCardRef card = cardBeingHeld->Card;
    const Ray dropRay = GetHeldCardDropRay();
    for (IGameCardStack* stack : _allStacks)
        stack->HoveringCard(dropRay, card, cardBeingHeld->HoldSeconds(), cardBeingHeld->HoldStartPosition);
    card->CardView->SetLayer(CardLayer::RAISED);
}

void GameHeldCardController::OnApplicationPause(bool paused) {
    // The release may never arrive once the app is in the background, so the card is put back now.
    if (paused && cardBeingHeld)
        RevertHeldCardInternal();
}

void GameHeldCardController::UpdateHeldCardPosition() {
    if (!cardBeingHeld)
        return;
    cardBeingHeld->Card->Dragged = true;
    positionController->UpdateHeldCardPosition(*cardBeingHeld);
}

bool GameHeldCardController::CheckDoubleTap(Vec2 screenPos) {
    if (!settings->DoubleTapToUseCard())
        return _doubleTappedThisTick = false;
    const std::int64_t now = Time::LocalTicks();
    const auto limit = static_cast<std::int64_t>(DOUBLE_TAP_TIME_LIMIT * static_cast<float>(Time::ticksPerSecond));
    const bool withinReach = _tapReleaseTime + limit > now &&
        glm::distance(_lastTapScreenPos, screenPos) < MAX_DIST_BETWEEN_TAP_TO_COUNT_AS_DOUBLE_TAP;
    _doubleTappedThisTick = withinReach && !_doubleTappedThisTick; // a third tap is a first one again
    _tapReleaseTime = now;
    _lastTapScreenPos = screenPos;
    return _doubleTappedThisTick;
}

void GameHeldCardController::ForgetTapOnceDragged() {
    const Ref<EventSystem> events = EventSystem::Current();
    if (!cardBeingHeld || !events ||
        glm::distance(_lastTapScreenPos, Vec2(KivoInput::mousePosition())) < events->DragThreshold())
        return;
    // A time of zero lies far outside the limit, so the next press starts a new sequence, and
    // clearing the flag makes the coming release an ordinary drop.
    _tapReleaseTime = 0;
    _doubleTappedThisTick = false;
}

// --- picking

void GameHeldCardController::TouchPressed(Vec2 screenPos) {
    if (!IsRoundRunning())
        return;
    const bool doubleTap = CheckDoubleTap(screenPos);
    // Cleared on each press in a running round, so a press that picks nothing breaks the sequence.
    // The old value is kept for the comparison at the end.
    const GameCardRef cardBefore = std::exchange(_lastCardSelected, nullptr);
    // A card can still be held here, for example after a stack answered IGNORE. This press then
    // only puts it back and picks nothing new.
    if (cardBeingHeld)
        return RevertHeldCardInternal();
    if (EventSystem::IsPointerOverUI() || (dialogs && dialogs->HasOneJustGone()))
        return;
    _heldCardSourceStack = nullptr;
    const Ray ray = positionController->GetCardPickRay(screenPos);
    // A source that yields no card lets the press fall through to the next one. The stack
    // remembered here is where the card really came from; for a stock card PickupSource says hand
    // instead.
    if (hand->IsHittingPickArea(ray) && TryPickFromHand(ray))
        _heldCardSourceStack = hand;
    else if (stockPile->IsHittingPickArea(ray) && TryPickFromStock(ray))
        _heldCardSourceStack = stockPile;
    else if (discardPile->IsHittingPickArea(ray) && TryPickFromDiscardPile(ray))
        _heldCardSourceStack = discardPile;
    // Two quick presses aren't enough: both must have picked the same card. Two taps on the stock
    // that bring two different cards stay single taps.
    _doubleTappedThisTick = doubleTap && _lastCardSelected && _lastCardSelected == cardBefore;
}

bool GameHeldCardController::TryPickFromHand(const Ray& ray) {
    if (!hand->AllowPick())
        return false;
    const GameCardRef card = hand->GetCardToPick(ray);
    if (!card || card->Dragged)
        return false;
    hand->PickedCard(card);
    CardBeingHeld& held = Hold(card, *hand);
    // The card still belongs to the hand while it is held and leaves it only once another stack
    // has accepted it.
    held.OnRemoveFromSource = [this, card] { hand->RemovedPickedCard(card); };
    held.OnRevert = [this, card] { return RevertToHand(card); };
    CardPickedUp(false);
    return true;
}

void GameHeldCardController::Deny(CardPile& pile) {
    audio->PlayActionDeniedSubtle();
    pile.ShowInvalidHighlight();
}

bool GameHeldCardController::TryPickFromStock(const Ray& ray) {
    // Piles show and sound a refusal, while the hand refuses silently.
    if (!stockPile->AllowPick())
        return Deny(*stockPile), false;
    const GameCardRef card = stockPile->GetCardToPick(ray);
    if (!card || card->Dragged)
        return false;
    stockPile->PickedCard(card);
    HoldForHand(card);
    return true;
}

bool GameHeldCardController::TryPickFromDiscardPile(const Ray& ray) {
    if (!discardPile->AllowPick())
        return Deny(*discardPile), false;
    const GameCardRef card = discardPile->GetCardToPick(ray);
    if (!card || card->Dragged)
        return false;
    card->ToggleShadow(CardViewShadow::FULL);
    CardBeingHeld& held = Hold(card, *discardPile);
    // The card stays in the pile while held, so the revert below can fly it to the pile's last
    // counted place, which is its own.
    held.OnRemoveFromSource = [this, card] { discardPile->RemovedPickedCard(card); };
    held.OnRevert = [this, card] {
        cardMover->MoveCardToDiscardPile(card, PlaceCardAnimation::REVERT, 0, {}, true);
        card->Dragged = false;
        card->ToggleShadow(CardViewShadow::SLIGHT);
        discardPile->ToggleShadow(true, false);
        return true;
    };
    CardPickedUp(true);
    return true;
}

CardBeingHeld& GameHeldCardController::Hold(const GameCardRef& card, const IGameCardStack& source) {
    _lastCardSelected = card;
    // This replaces an earlier hold and restarts the hold time. The returned reference is valid
    // only until the next hold or reset, so callers fill in the callbacks right away.
    cardBeingHeld.emplace(card).PickupSource = &source;
    return *cardBeingHeld;
}

void GameHeldCardController::HoldForHand(const GameCardRef& card) {
    // The card joins the hand as soon as it is picked, so the hand counts as its source and a
    // revert flies it there and not back to the stock.
    hand->AddHeldCardToHand(card);
    Hold(card, *hand).OnRevert = [this, card] { return RevertToHand(card); };
    CardPickedUp(true);
}

void GameHeldCardController::CardPickedUp(bool fromPile) {
    const GameCardRef card = cardBeingHeld->Card;
    fromPile ? audio->CardPickedFromPile(card->transform->Position())
             : audio->CardPickedFromHand(card->transform->Position());
    card->CardView->SetLayer(CardLayer::RAISED);
    // The order matters: the position controller first notes the pointer and rotation that the
    // following update needs, and the start position is read before that update moves the card.
    // Listeners hear of the pick last. Callers must have set OnRevert by then, or a listener that
    // reverts at once would find none.
    positionController->CardPickedUp(*cardBeingHeld);
    cardBeingHeld->HoldStartPosition = card->transform->Position();
    UpdateHeldCardPosition();
    OnCardPicked.RaiseGuarded("card picked", card);
    if (CardHandlingOptions::HapticPick)
        haptics->SelectionChanged();
}

// --- dropping

Ray GameHeldCardController::GetHeldCardDropRay() const {
    Vec2 pointer = KivoInput::mousePosition();
    if (cardBeingHeld) {
        const Vec2 card = mainCamera->WorldToScreen(cardBeingHeld->Card->transform->Position());
        // The value 0.6 leans towards the card: with the pointer at x 100 and the card at x 200
        // the ray goes through x 160.
        pointer = glm::mix(pointer, card, MOUSEPOS_CARDPOS_LERP_VALUE);
    }
    return mainCamera->ScreenToRay(pointer);
}

// A card drawn from the stock isn't thrown by a slip of the finger: it has to be looked at first.
bool GameHeldCardController::CanDropCardTo(const CardBeingHeld& held, const IGameCardStack& target) const {
    constexpr float lookSeconds = 1.5f;
    // A stock card released over the discard pile after 1 second is refused there and, if no other
    // stack takes it, goes to the hand. After 1.5 seconds only the filter can object.
    if (_heldCardSourceStack == stockPile && &target == discardPile && held.HoldSeconds() < lookSeconds)
        return false;
    return !Filter || Filter->CanDropCardTo(held, target);
}

const IGameCardStack* GameHeldCardController::DoubleTapTarget() const {
    if (!_doubleTappedThisTick)
        return nullptr;
    // A discard pile card goes to the hand. Any other goes to the discard pile if the option is
    // on; otherwise null leaves the choice to the drop areas.
    if (cardBeingHeld->PickupSource == discardPile)
        return hand;
    return Options().DoubleTapToDiscard ? discardPile : nullptr;
}

void GameHeldCardController::TouchReleased() {
    if (!IsRoundRunning() || !cardBeingHeld)
        return;
    GameHeldCardDropResult accepted = GameHeldCardDropResult::NOT_ACCEPT;
    const IGameCardStack* acceptedTo = nullptr;
    // When the filter answers true nothing is cleaned up here, so the card stays held unless the
    // filter ends the hold.
    if (Filter && Filter->TryDropCard(*cardBeingHeld, accepted, acceptedTo))
        return;
    if (CardHandlingOptions::HapticRelease)
        haptics->SelectionChanged();

    const GameCardRef card = cardBeingHeld->Card;
    const Ray dropRay = GetHeldCardDropRay();
    const IGameCardStack* sentTo = DoubleTapTarget();
    for (IGameCardStack* stack : _allStacks) {
        // With a double tap target the pointer's place no longer matters and the other stacks
        // aren't asked.
        const bool isMeant = sentTo ? stack == sentTo : stack->IsHittingDropArea(dropRay);
        if (!isMeant || !CanDropCardTo(*cardBeingHeld, *stack) || !stack->AllowDrop())
            continue;
        accepted = stack->DropCard(card, PlaceCardAnimation::CARD_MOVE);
        if (accepted == GameHeldCardDropResult::ACCEPT) {
            acceptedTo = stack;
            break;
        }
    }
    if (accepted == GameHeldCardDropResult::NOT_ACCEPT)
        return RevertHeldCardInternal();
    // IGNORE neither finishes nor reverts: the card stays held and no event is raised.
    if (accepted == GameHeldCardDropResult::IGNORE)
        return;
    card->Dragged = false;
    // Dropping a card back on its own source, as when sorting the hand, must not remove it from
    // there.
    if (acceptedTo != cardBeingHeld->PickupSource && cardBeingHeld->OnRemoveFromSource)
        cardBeingHeld->OnRemoveFromSource();
    // Raised before the reset, so listeners can still ask for the held card and its source.
    OnCardDropped.RaiseGuarded("card dropped", card, sentTo != nullptr);
    cardBeingHeld.reset();
    positionController->CardLetGo();
}

bool GameHeldCardController::RevertToHand(const GameCardRef& card) {
    cardMover->RevertCardToHand(card, PlaceCardAnimation::PLAYER_DROP_TO_BOARD, 0);
    card->Dragged = false;
    hand->CardReturned();
    return true;
}

void GameHeldCardController::RevertHeldCard() {
    if (cardBeingHeld)
        RevertHeldCardInternal();
}

void GameHeldCardController::RevertHeldCardInternal() {
    if (!cardBeingHeld->OnRevert)
        return Log::Error("Had to revert the card, but OnRevert is not set.");
    // A copy, because the callback and the card must outlive the reset below. If there is no
    // callback or it fails, the card stays held.
    const CardBeingHeld held = *cardBeingHeld;
    if (!held.OnRevert())
        return Log::Error("Had to revert the card, but OnRevert implementation failed.");
    cardBeingHeld.reset();
    positionController->CardLetGo();
    held.Card->Dragged = false;
    // Raised after the reset, unlike the drop event, so listeners find no card held and may start
    // something new.
    OnCardReverted.RaiseGuarded("card reverted", held.Card);
}

}
