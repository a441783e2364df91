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
    f("delayBetweenGroups", _delayBetweenGroups)("delayBetweenCards", _delayBetweenCards);
    f("summaryColor", _summaryColor)("deadwoodReplacementCardColor", _deadwoodReplacementCardColor);
}

void SummaryCardStacks::Inject(Container& c) {
    c(cardFactory, cardMover);
}

void SummaryCardStacks::Start() {
    for (const Side& side : sides)
        side.deadwoodCanvas->alpha = 0;
}

// Where a meld's card lies: its row begins where the one before ends, and over it. Two more cards can be laid off onto
// it; from then on they lie closer together, so that the next meld hides none.
static Vec3 PositionInGroup(const VisualCardStack& stack, const std::vector<GameCards>& groups, int groupNo, int index,
                            std::size_t cards) {
    constexpr int laidOff = 2;
    constexpr float lift = 0.015f;
    const auto room = [&](int group) {
        return std::max(SummaryCardStacks::GROUP_WIDTH,
                        static_cast<int>(groups[static_cast<std::size_t>(group)].size()));
    };
    int start = 0;
    for (int group = 0; group < groupNo; ++group)
        start += room(group);
    const float step = std::min(
        1.0f, static_cast<float>(room(groupNo) + laidOff) / static_cast<float>(std::max<std::size_t>(cards, 2) - 1));
    return stack.GetCardPosition(static_cast<float>(start) + step * static_cast<float>(index), 0, groupNo, 0) +
        Vec3(0, lift * static_cast<float>(groupNo), 0);
}

// --- laying out

float SummaryCardStacks::AnimateMovingCards(const std::vector<GameCards>& groups, const GameCards& deadwood,
                                            SummaryStackPlayer player) {
    const Side& side = Of(player);
    const float seconds = MoveGroups(groups, *side.groups);
    return seconds + MoveDeadwood(deadwood, side, seconds);
}

float SummaryCardStacks::MoveGroups(const std::vector<GameCards>& groups, const VisualCardStack& stack) {
    float startDelay = 0;
    for (int groupNo = 0; groupNo < std::ssize(groups); ++groupNo) {
        const GameCards& group = groups[static_cast<std::size_t>(groupNo)];
        int index = 0;
        for (const GameCardRef& card : group) {
            const float seconds = cardMover->MoveCardToPosition(
                card, PositionInGroup(stack, groups, groupNo, index++, group.size()), stack.GetTransform().Rotation(),
                PlaceCardAnimation::CARD_SUMMARY_MOVE, startDelay);
            Tween::Scale(card->transform, stack.GetTransform().LocalScale(), seconds).Delay(startDelay);
            startDelay += _delayBetweenCards;
        }
        startDelay += _delayBetweenGroups;
    }
    return startDelay;
}

float SummaryCardStacks::MoveDeadwood(const GameCards& deadwood, const Side& side, float startDelay) {
    constexpr float fadeSeconds = 0.5f;
    const VisualCardStack& stack = *side.deadwood;
    const Transform& place = stack.GetTransform();
    const int count = static_cast<int>(deadwood.size());
    if (count > 0) {
        constexpr Vec2 card = ICardView::SIZE, margin{0.06f, 0.07f};
        const Vec2 size = stack.GetAreaSizeOnTable(card, count);
        RectTransform& area = side.deadwoodCanvas->GetRect();
        const float unit = area.LocalScale().x;
        area.SetSize((size + margin) / unit);
        Vec3 middle = area.LocalPosition();
        middle.x = (size.x - card.x) / 2;
        area.SetLocalPosition(middle);
        Tween::Fade(side.deadwoodCanvas, 1, fadeSeconds).Delay(startDelay);
    }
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
    for (const Side& side : sides) {
        Tween::Kill(side.deadwoodCanvas);
        Tween::Fade(side.deadwoodCanvas, 0, 0.5f);
    }
}

// --- laying off

float SummaryCardStacks::AnimateMeldingCards(const std::vector<GameCards>& before, const std::vector<GameCards>& after,
                                             SummaryStackPlayer player) {
    const VisualCardStack& stack = *Of(player).groups;
    float delay = 0;
    for (std::size_t i = 0; i < std::min(before.size(), after.size()); ++i)
        if (!before[i].empty() && before[i].size() != after[i].size())
            delay += MeldGroup(before, static_cast<int>(i), after[i], stack, delay) + laidOffEvery;
    return delay;
}

float SummaryCardStacks::MeldGroup(const std::vector<GameCards>& groups, int groupNo, const GameCards& after,
                                   const VisualCardStack& stack, float delay) {
    const GameCards& before = groups[static_cast<std::size_t>(groupNo)];
    const auto [low, high] = std::minmax_element(
        before.begin(), before.end(), [](const auto& a, const auto& b) { return a->Number() < b->Number(); });
    const int lowest = (*low)->Number(), highest = (*high)->Number();
    const bool isSet = lowest == highest;
    const Quat rotation = stack.GetTransform().Rotation();
    const auto placeAt = [&](int index) { return PositionInGroup(stack, groups, groupNo, index, after.size()); };
    const auto placeOf = [&](const GameCardRef& card) {
        return placeAt(static_cast<int>(std::find(after.begin(), after.end(), card) - after.begin()));
    };
    const bool moveCloser = placeAt(1) != PositionInGroup(stack, groups, groupNo, 1, before.size());

    GameCards lower, higher;
    for (const GameCardRef& card : after)
        if (std::find(before.begin(), before.end(), card) == before.end())
            (card->Number() < lowest ? lower : higher).push_back(card);

    float t = 0;
    if (moveCloser || !lower.empty()) {
        const Vec3 raise = rotation * Vec3(0, 0.041f, 0);
        const auto moveAll = [&](Vec3 above, float when) {
            for (const GameCardRef& card : before)
                Tween::Move(card->transform, placeOf(card) + above, moveSeconds).Delay(when);
        };
        moveAll(raise, delay);
        t = 0.1f;
        for (const GameCardRef& card : lower) {
            Slide(card, placeOf(card), rotation, delay + t);
            t += laidOffEvery;
        }
        t += 0.2f;
        moveAll(Vec3(0), delay + t);
    }
    for (const GameCardRef& card : higher) {
        Slide(card, isSet ? placeAt(3) : placeOf(card), rotation, delay + t);
        t += laidOffEvery;
    }
    return t;
}

void SummaryCardStacks::Slide(const GameCardRef& card, Vec3 position, const Quat& rotation, float delay) {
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
