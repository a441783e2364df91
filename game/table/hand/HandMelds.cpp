// What the hand knows of its melds, shows of them, and how it sorts them.
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/motion/Tween.h"
#include "game/cards/GameCardGroupHelper.h"
#include "game/cards/HandArrangement.h"
#include "game/foundation/behaviours/Run.h"
#include "game/table/game/JustGinHelper.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/picking/GameHeldCardController.h"

namespace kivo {

// Compares references to the card objects, not their values.
static bool Contains(const std::vector<GameCards>& groups, const GameCardRef& card) {
    return std::any_of(groups.begin(), groups.end(), [&](const GameCards& group) {
        return std::find(group.begin(), group.end(), card) != group.end();
    });
}

void HandCardsController::UpdateCardsHighlights() {
    constexpr Color broken{1, 0, 0, 0.7f};
    // A held card doesn't count towards a meld, so it is taken out of this copy. Its index fits
    // both lists only until then.
    GameCards lying = _cards;
    if (_pickedCardIndex >= 0 && _pickedCardIndex < Count()) {
        _cards[static_cast<std::size_t>(_pickedCardIndex)]->CardView->ClearCardHighlight(false, 0);
        lying.erase(lying.begin() + _pickedCardIndex);
    }
    const std::vector<GameCards> groups = GameCardGroupHelper::GetValidGroups(lying);

    // A meld that fell apart flashes as a whole, also those of its cards that have found another one.
    std::vector<Color> brokenColors;
    for (const GameCardRef& card : _cards) {
        if (Contains(groups, card) || !card->CardView->HasActiveHighlight())
            continue;
        // Read before the highlight is cleared below, since this colour is the only trace of the
        // meld the card belonged to.
        const Color color = card->CardView->GetHighlightColor();
        if (std::find(brokenColors.begin(), brokenColors.end(), color) == brokenColors.end())
            brokenColors.push_back(color);
        if (card->Dragged)
            continue;
        card->CardView->ClearCardHighlight(false, 0);
        card->CardView->FlashCardHighlight(broken);
    }
    // Limits the sound to one per cooldown: breaks at 5.0 and 5.8 seconds are heard once, and one
    // at 6.1 is heard again. The cards flash each time.
    if (!brokenColors.empty() && Time::Now() > _groupBreakSoundTimer + GROUP_BREAK_SOUND_COOLDOWN) {
        PlaySound(&IInGameAudioPlayer::GroupBreak);
        _groupBreakSoundTimer = Time::Now();
    }
    for (const GameCardRef& card : lying)
        if (!card->Dragged &&
            std::find(brokenColors.begin(), brokenColors.end(), card->CardView->GetHighlightColor()) !=
                brokenColors.end())
            card->CardView->FlashCardHighlight(broken);

    // The new colours come last, because the flashing above recognises a fallen meld by the old
    // ones. The number of the group picks the colour.
    for (std::size_t i = 0; i < groups.size(); ++i)
        for (const GameCardRef& card : groups[i])
            card->CardView->SetCardHighlight(colors->GetColor(static_cast<int>(i)), CardHighlightType::EDGE, false);
}

void HandCardsController::SortCards(bool instant, bool initialSort, bool playSounds) {
    const GameCards before = _cards;
    // Sorts a copy, because CanGin below still has to judge the order in which the cards lie now.
    // The result is taken if that order is no gin or if the sorted one is a gin as well.
    const GameCards sorted = SortBoardCheckersAccordingToReferenceUID(before, ArrangeHand(ToCardArray(before)));
    // A few gins are known only to the player who has laid them.
    if (!CanGin() || GameCardGroupHelper::CanGin(GameCardGroupHelper::CalculateMinimumValuePoints(sorted)))
        _cards = sorted;
    // Sorting has changed the indices, so the held card is looked up again before the layout,
    // which must skip it.
    _pickedCardIndex = FindIndex(heldCards->HeldCard()); // another finger may hold one of them
    UpdateCardsPositions(nullptr, instant);
    UpdateCardsHighlights();
    if (!instant && playSounds) {
        // The first sort of a hand sounds like a shuffle even if the order was already right;
        // later ones that change nothing get the shaking and its own sound.
        if (_cards != before || initialSort) {
            PlaySound(&IInGameAudioPlayer::CardSortShuffle);
            // Just short of the 0.3 seconds that the cards need to reach their slots.
            Run::After(0.28f, Callback<>(this, &HandCardsController::PlaySoundIfGotLessDeadwoodCards));
        } else {
            PlayRejectWave();
            PlaySound(&IInGameAudioPlayer::CardSortNoOp);
        }
    }
    OnCardsUpdated.RaiseGuarded("hand sorted");
}

bool HandCardsController::WillSortLowerDeadwood() const {
    // The namespace is needed: inside the class the plain name finds this method, which takes no
    // cards.
    return kivo::WillSortLowerDeadwood(ToCardArray(_cards));
}

int HandCardsController::CalculateDeadwoodPoints() const {
    return GameCardGroupHelper::CalculateMinimumValuePoints(_cards);
}
bool HandCardsController::CanGin() const {
    return GameCardGroupHelper::CanGin(CalculateDeadwoodPoints());
}
bool HandCardsController::CanKnockOrGin() const {
    // The points alone don't decide, as the just-gin rooms have their own rule.
    return GameCardGroupHelper::CanKnockOrGin(CalculateDeadwoodPoints(), justGin->IsPlayingJustGinGameNow());
}
GameCards HandCardsController::GetDeadwood() const {
    return GameCardGroupHelper::GetDeadwood(_cards);
}
std::vector<GameCards> HandCardsController::GetGroups() const {
    return GameCardGroupHelper::GetValidGroups(_cards);
}

// Null if the hand can't knock or no card is found, so callers have to check.
GameCardRef HandCardsController::GetCardToKnock() const {
    if (CanKnockOrGin())
        return GameCardGroupHelper::FindWorstCardToKnock(_cards).value_or(nullptr);
    Log::Warning("Requested a card to knock when we can't knock - it likely indicates a bug.");
    return nullptr;
}

// The card goes to the end of the order and so into the last slot. Without such a card nothing
// moves, but the callback still runs, so a waiting caller goes on.
void HandCardsController::MoveCardToKnockToLeft(Callback<> onDone) {
    const GameCardRef card = GetCardToKnock();
    if (!card)
        return static_cast<void>(onDone.Run("card to knock"));
    std::erase(_cards, card);
    _cards.push_back(card);
    UpdateCardsPositions(nullptr, false, std::move(onDone));
}

// --- what the player feels

void HandCardsController::PlaySoundIfGotLessDeadwoodCards() {
    int count = static_cast<int>(GetDeadwood().size());
    // One card will be thrown away, so three loose cards out of eleven count as two.
    if (HoldsDrawnCard())
        --count;
    if (audio && _lastValidDeadwoodCards && count < *_lastValidDeadwoodCards) {
        // Fewer loose cards give a higher value: 7 give 0.9, 2 give about 1.08 and 0 give 1.15.
        // The clamp also covers a count of -1, which arises when all eleven cards are in melds.
        const float share = std::clamp(static_cast<float>(7 - count) / 7, 0.0f, 1.0f);
        audio->CardSortPositive()->Play({}, 0.9f + 0.25f * share);
    }
    // Stored even when no sound was played, so after a worse hand the next improvement is heard
    // again.
    _lastValidDeadwoodCards = count;
}

// Nothing to sort: the cards shake their heads.
void HandCardsController::PlayRejectWave() {
    for (int i = 0; i < Count(); ++i) {
        const GameCard& card = *_cards[static_cast<std::size_t>(i)];
        // Finished and put back into its slot first, so that repeated waves don't add up and push
        // the card away.
        Tween::Complete(card.transform);
        PlaceAt(card, GetPosForCard(i), GetRotationForCard(i));
        // The random delay keeps the cards from shaking in step. The tag lets GetCardToPick
        // complete this movement when a card is pressed.
        Tween::PunchPosition(card.transform, card.transform->Rotation() * Vec3(0.02f, 0, 0), 0.5f)
            .Delay(Random::Shared().Range(0.0f, 0.3f))
            .Tag(*this);
    }
}

void HandCardsController::PlayDeadwoodWave() {
    const GameCards deadwood = GetDeadwood();
    float delay = 0;
    // Runs from the last loose card to the first, 0.1 seconds apart: three cards start at 0, 0.1
    // and 0.2 seconds.
    for (auto card = deadwood.rbegin(); card != deadwood.rend(); ++card, delay += 0.1f)
        Tween::PunchPosition((*card)->transform, (*card)->transform->Rotation() * Vec3(0, 0, 0.03f), 0.5f, 0, 0)
            .Delay(delay)
            .Tag(*this);
}

}
