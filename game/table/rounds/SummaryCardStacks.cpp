/*
 * Lays both hands open on their stacks and later slides laid-off cards into the melds. The
 * animations are scheduled ahead by delays and the methods answer seconds, which the caller has to
 * wait before the next step. Cards must have reached their stacks before the melding begins,
 * because each ghost copies the place its card has at that moment. Ghosts gather in
 * _temporaryCards until DestroyTemporaryCards.
 */
#include "game/table/rounds/SummaryCardStacks.h"
#include "engine/core/RectTransform.h"
#include "engine/motion/Tween.h"
#include "game/table/moves/CardMover.h"

namespace kivo {

KIVO_COMPONENT(SummaryCardStacks)

static constexpr float moveSeconds = 0.3f, laidOffEvery = 0.3f;

void SummaryCardStacks::Describe(Fields& f) {
    f("playerGroups", sides[0].groups).Required()("playerDeadwood", sides[0].deadwood).Required();
    f("opponentGroups", sides[1].groups).Required()("opponentDeadwood", sides[1].deadwood).Required();
    f("playerDeadwoodCanvas", sides[0].deadwoodCanvas).Required();
    f("opponentDeadwoodCanvas", sides[1].deadwoodCanvas).Required();
    f("deadwoodTextCanvas", _deadwoodTextCanvas).Required();
    f("delayBetweenGroups", _delayBetweenGroups)("delayBetweenCards", _delayBetweenCards);
    f("summaryColor", _summaryColor)("deadwoodReplacementCardColor", _deadwoodReplacementCardColor);
}

void SummaryCardStacks::Inject(Container& c) {
    c(cardFactory, cardMover);
}

// The areas stay invisible until MoveDeadwood has deadwood to show and fades them in.
void SummaryCardStacks::Start() {
    for (const Ref<CanvasGroup>& area : {sides[0].deadwoodCanvas, sides[1].deadwoodCanvas, _deadwoodTextCanvas})
        area->alpha = 0;
}

// --- where a meld's cards lie

namespace {

struct Place {
    float x, y; // in cards: to the side, and down the table
};

// Long melds begin with a part of a row, so that the last row is full.
int StartIndex(std::size_t cards) {
    // From 9 to 12 cards the last index is 7: 9 cards start at -1, 12 at -4. Above 12 the start
    // stays at -4 and the end grows, so 13 cards end at 8.
    return cards < 9 ? 0 : cards <= 12 ? 8 - static_cast<int>(cards) : -4;
}

Place PlaceInGroup(int index) {
    constexpr int width = SummaryCardStacks::GROUP_WIDTH;
    // In C++ the remainder of a negative index is not positive, so the width is added and the
    // remainder taken again. Index -1 gets the last column of row -1. The division for the row is
    // then exact, also below zero. Each row is shifted sideways by 0.2 of a card.
    const int column = (index % width + width) % width;
    const int row = (index - column) / width;
    return {static_cast<float>(column) + 0.2f * static_cast<float>(row), -static_cast<float>(row)};
}

Vec3 PositionInGroup(const VisualCardStack& stack, int index, int groupNo) {
    const Place place = PlaceInGroup(index);
    return stack.GetCardPosition(place.x, place.y, groupNo, SummaryCardStacks::GROUP_WIDTH);
}

}

// --- laying out

float SummaryCardStacks::AnimateMovingCards(const std::vector<GameCards>& groups, const GameCards& deadwood,
                                            SummaryStackPlayer player) {
    const Side& side = Of(player);
    const float seconds = MoveGroups(groups, *side.groups);
    // The deadwood starts when the groups' delays have run out. The sum covers the delays between
    // starts, not the flight of the last card.
    return seconds + MoveDeadwood(deadwood, side, seconds);
}

float SummaryCardStacks::MoveGroups(const std::vector<GameCards>& groups, const VisualCardStack& stack) {
    float startDelay = 0;
    for (std::size_t i = 0; i < groups.size(); ++i) {
        MoveGroup(groups[i], static_cast<int>(i), stack, startDelay);
        // Groups of 3 and 4 cards start at 0 and at one group delay plus three card delays. The
        // answer is two group delays plus seven card delays.
        startDelay += _delayBetweenGroups + _delayBetweenCards * static_cast<float>(groups[i].size());
    }
    return startDelay;
}

void SummaryCardStacks::MoveGroup(const GameCards& group, int groupNo, const VisualCardStack& stack, float startDelay) {
    int index = StartIndex(group.size());
    for (const GameCardRef& card : group) {
        const float seconds = cardMover->MoveCardToPosition(card, PositionInGroup(stack, index++, groupNo),
                                                            stack.GetTransform().Rotation(),
                                                            PlaceCardAnimation::CARD_SUMMARY_MOVE, startDelay);
        Tween::Scale(card->transform, stack.GetTransform().LocalScale(), seconds).Delay(startDelay);
        startDelay += _delayBetweenCards;
    }
}

float SummaryCardStacks::MoveDeadwood(const GameCards& deadwood, const Side& side, float startDelay) {
    constexpr float fadeSeconds = 0.5f;
    const VisualCardStack& stack = *side.deadwood;
    const Transform& place = stack.GetTransform();
    const int count = static_cast<int>(deadwood.size());
    // Without deadwood this side's area stays hidden. The text canvas is shared, so deadwood on
    // either side brings it up.
    if (count > 0) {
        constexpr Vec2 card = ICardView::SIZE, margin{0.06f, 0.07f};
        const Vec2 size = stack.GetAreaSizeOnTable(card, count);
        RectTransform& area = side.deadwoodCanvas->GetRect();
        const float unit = area.LocalScale().x;
        // The size is measured on the table, but the canvas is scaled, so it is divided by that
        // scale. At a scale of 0.01, a width of 0.5 plus the margin of 0.06 becomes 56.
        area.SetSize((size + margin) / unit);
        Vec3 middle = area.LocalPosition();
        // The row counts from the middle of its first card, so the area's middle lies half the
        // remaining width further on. With cards 0.6 wide and a row of 1.8 it is at 0.6.
        middle.x = (size.x - card.x) / 2;
        area.SetLocalPosition(middle);
        Tween::Fade(side.deadwoodCanvas, 1, fadeSeconds).Delay(startDelay);
        Tween::Fade(_deadwoodTextCanvas, 1, fadeSeconds).Delay(startDelay);
    }
    // The last card leaves first, yet each goes to the place of its own index.
    for (int i = count - 1; i >= 0; --i) {
        const GameCardRef& card = deadwood[static_cast<std::size_t>(i)];
        const float seconds =
            cardMover->MoveCardToPosition(card, stack.GetCardPosition(static_cast<float>(i), 0, 0, 1), place.Rotation(),
                                          PlaceCardAnimation::CARD_SUMMARY_MOVE, startDelay);
        Tween::Scale(card->transform, place.LocalScale(), seconds).Delay(startDelay);
        startDelay += _delayBetweenCards;
    }
    return static_cast<float>(count) * _delayBetweenCards;
}

void SummaryCardStacks::SetCards(const std::vector<GameCards>& playerGroups, const GameCards& playerDeadwood,
                                 const std::vector<GameCards>& opponentGroups, const GameCards& opponentDeadwood) {
    const auto set = [this](SummaryStackPlayer player, const auto& groups, const GameCards& deadwood) {
        Of(player).groups->ArrangeGroups(groups);
        Of(player).deadwood->ArrangeCards(deadwood);
    };
    set(SummaryStackPlayer::PLAYER, playerGroups, playerDeadwood);
    set(SummaryStackPlayer::OPPONENT, opponentGroups, opponentDeadwood);
}

void SummaryCardStacks::HideDeadwoodAreas() {
    for (const Ref<CanvasGroup>& area : {sides[0].deadwoodCanvas, sides[1].deadwoodCanvas, _deadwoodTextCanvas}) {
        // A fade-in still running or waiting for its delay would work against the fade-out.
        Tween::Kill(area);
        Tween::Fade(area, 0, 0.5f);
    }
}

// --- laying off

float SummaryCardStacks::AnimateMeldingCards(const std::vector<GameCards>& before, const std::vector<GameCards>& after,
                                             SummaryStackPlayer player) {
    const VisualCardStack& stack = *Of(player).groups;
    float delay = 0;
    // Groups that did not grow are skipped and cost no time. An empty one must be skipped as well,
    // because MeldGroup reads its lowest and highest card. Two sets that each gain a card start at
    // 0 and 0.6, and the answer is 1.2.
    for (std::size_t i = 0; i < std::min(before.size(), after.size()); ++i)
        if (!before[i].empty() && before[i].size() != after[i].size())
            delay += MeldGroup(before[i], after[i], static_cast<int>(i), stack, delay) + laidOffEvery;
    return delay;
}

float SummaryCardStacks::MeldGroup(const GameCards& before, const GameCards& after, int groupNo,
                                   const VisualCardStack& stack, float delay) {
    const auto [low, high] = std::minmax_element(
        before.begin(), before.end(), [](const auto& a, const auto& b) { return a->Number() < b->Number(); });
    const int lowest = (*low)->Number(), highest = (*high)->Number();
    const bool isSet = lowest == highest;
    const Quat rotation = stack.GetTransform().Rotation();
    const int start = StartIndex(after.size());
    // Places are taken from the finished meld, for the cards already lying there as well as for
    // the new ones.
    const auto indexOf = [&](const GameCardRef& card) {
        return static_cast<int>(std::find(after.begin(), after.end(), card) - after.begin()) + start;
    };

    // A run 5-6-7 that gains 4 and 8 has the 4 in lower and the 8 in higher. A card laid off onto
    // a set has the set's own number and so counts as higher.
    GameCards lower, higher;
    for (const GameCardRef& card : after)
        if (std::find(before.begin(), before.end(), card) == before.end())
            (card->Number() < lowest ? lower : higher).push_back(card);

    float t = 0;
    // The lying cards must move if a card comes in front of them or the start index changes. A run
    // growing from 8 to 9 cards starts at -1 instead of 0, so it moves even if the new card goes
    // to its end.
    if (StartIndex(before.size()) != start || !lower.empty()) {
        const Vec3 raise = rotation * Vec3(0, 0.041f, 0);
        const auto moveAll = [&](Vec3 above, float when) {
            for (const GameCardRef& card : before)
                Tween::Move(card->transform, PositionInGroup(stack, indexOf(card), groupNo) + above, moveSeconds)
                    .Delay(when);
        };
        moveAll(raise, delay);
        t = 0.1f;
        for (const GameCardRef& card : lower) {
            Slide(card, PositionInGroup(stack, indexOf(card), groupNo), rotation, delay + t);
            t += laidOffEvery;
        }
        // Lowering may begin only after the raising, which takes 0.3 seconds. Without lower cards
        // that is just met by 0.1 + 0.2; with one, the lowering begins at 0.6.
        t += 0.2f;
        moveAll(Vec3(0), delay + t);
    }
    for (const GameCardRef& card : higher) {
        // The three cards of a set stay at indexes 0 to 2, so the fourth takes the free place 3
        // wherever it stands in the finished list.
        Slide(card, PositionInGroup(stack, isSet ? 3 : indexOf(card), groupNo), rotation, delay + t);
        t += laidOffEvery;
    }
    return t;
}

void SummaryCardStacks::Slide(const GameCardRef& card, Vec3 position, const Quat& rotation, float delay) {
    // The ghost is made now, while the card still lies in the deadwood, but stays hidden until the
    // card leaves. Shown at once, it would lie in the same place as the card.
    const GameCardRef ghost = CreateShadowCard(*card);
    ghost->cardSceneObject->SetActive(false);
    cardMover->MoveCardToPosition(card, position, rotation, PlaceCardAnimation::CARD_SUMMARY_SLIDE, delay);
    RunAfter(delay, Callback<>(this, [this, ghost, card] {
                 ghost->cardSceneObject->SetActive(true);
                 card->CardView->SetCardHighlight(_summaryColor, CardHighlightType::BORDER, false);
             }));
}

GameCardRef SummaryCardStacks::CreateShadowCard(const GameCard& card) {
    const GameCardRef ghost = cardFactory->Create(card.card);
    PlaceAt(*ghost, card.transform->Position(), card.transform->Rotation());
    // PlaceAt is given only position and rotation, so the scale the card got in the deadwood is
    // copied separately.
    ghost->transform->SetLocalScale(card.transform->LocalScale());
    ghost->CardView->SetCardHighlight(_deadwoodReplacementCardColor, CardHighlightType::SOLID, true);
    _temporaryCards.push_back(ghost);
    return ghost;
}

void SummaryCardStacks::DestroyTemporaryCards() {
    for (const GameCardRef& card : _temporaryCards)
        cardFactory->Despawn(card);
    _temporaryCards.clear();
}

}
