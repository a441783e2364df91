/*
 * Spreads a pack of cards in an arc and lets the pointer lift, carry and lay them down. A card is
 * in exactly one place: in fan, in loose or in held. Arrange works out goals for the fan and the
 * stacking order for all; Update then lets each FanCard glide towards its goal. While a card is
 * carried, gap is the index in the fan kept free for it, or -1 if it would land loose on the
 * table.
 */
#include "tests/play/catalogue/tour/CardFan.h"
#include "engine/core/Container.h"
#include "engine/core/Input.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/ui/EventSystem.h"

namespace kivo {

KIVO_COMPONENT(FanCard)
KIVO_COMPONENT(CardFan)

namespace {

constexpr float thickness = 0.0006f, heldHeight = 0.12f, hoverHeight = 0.02f, hoverStep = 0.07f;

// Four backs at either end, the suits between them.
std::vector<std::string> Pictures() {
    // 4 backs, 4 times 13 ranks and 4 more backs make 60 cards.
    std::vector<std::string> pictures;
    const auto addBacks = [&] {
        for (const char* colour : {"Red", "Blue", "Green", "Violet"})
            pictures.push_back(std::string("Cards/Back_") + colour);
    };
    addBacks();
    for (const char* suit : {"Spades", "Hearts", "Clubs", "Diamonds"})
        for (int rank = 1; rank <= 13; ++rank)
            pictures.push_back(std::string("Cards/") + suit + "_" + std::to_string(rank));
    addBacks();
    return pictures;
}

}

// --- one card

void FanCard::Show(const std::string& picture) {
    face->sprite = Sprite::Load(picture);
    if (!face->sprite)
        Log::Error("there is no picture " + picture);
}

void FanCard::PutAt(const Pose& pose) {
    // With the goal equal to the present pose, Glide has nothing to do and the card stays put.
    now = goal = pose;
    Stand();
}

void FanCard::SetOrder(int value) {
    if (std::exchange(order, value) == value)
        return;
    // Two numbers per card: order 3 gives its shadow 6 and its face 7. The shadow thus lies over
    // the face of the card below, which has 5, and under its own.
    shadow->sortingOrder = 2 * order;
    face->sortingOrder = 2 * order + 1;
    Stand();
}

void FanCard::Glide(float seconds) {
    if (now == goal)
        return;
    // The share of the remaining way depends on the time passed, so the motion looks alike at any
    // frame rate: 1/60 second covers about 23 percent, and two such steps come to the same as one
    // of 1/30.
    const float part = 1 - std::exp(-16 * seconds);
    now.place += (goal.place - now.place) * part;
    now.turn += (goal.turn - now.turn) * part;
    now.height += (goal.height - now.height) * part;
    // Such an approach would never quite arrive; close to the goal the card snaps to it, and the
    // early return above saves the work from then on.
    constexpr float near = 1e-4f;
    if (glm::distance(now.place, goal.place) < near && std::abs(now.turn - goal.turn) < 0.01f &&
        std::abs(now.height - goal.height) < near)
        now = goal;
    Stand();
}

void FanCard::Stand() const {
    Transform& transform = GetTransform();
    // Each card lies one thickness above the one before it in the order; its own height comes on
    // top.
    transform.SetLocalPosition({now.place.x, static_cast<float>(order) * thickness + now.height, now.place.y});
    transform.SetLocalEuler({90, now.turn, 0});
    // The lamp stands to the left, behind the player: the higher the card, the further away its shadow falls.
    const float turn = glm::radians(now.turn);
    const Vec2 away = Vec2(0.35f, 0.25f) * now.height;
    // The shadow moves in the card's turned space, so the offset is rotated to keep one direction
    // on the table. At 0.98 of the height it ends just above the level from which the card was
    // lifted.
    shadow->GetTransform().SetLocalPosition({away.x * std::cos(turn) - away.y * std::sin(turn),
                                             away.x * std::sin(turn) + away.y * std::cos(turn), now.height * 0.98f});
}

// --- all of them

void CardFan::Describe(Fields& f) {
    f("card", cardView).Required()("middle", middle)("table", table)("radius", radius)("angle", angle);
    f("pickUp", pickUp)("layDown", layDown)("Gather", &CardFan::Gather);
}

void CardFan::Start() {
    Container& container = Scenes::Current() ? *Scenes::Current() : Scenes::Project();
    const Ref<SceneObject> original = cardView.Load();
    for (const std::string& picture : Pictures()) {
        const Ref<SceneObject> copy = container.Instantiate(original, &GetTransform());
        fan.push_back(copy->GetComponent<FanCard>());
        fan.back()->Show(picture);
    }
    // Gives every card its order. The poses are then overwritten: while opened is 0, all cards
    // share the first place, and the pack starts as a pile.
    Arrange();
    for (const Card& each : fan)
        each->PutAt(PoseInFan(0));
}

void CardFan::Update() {
    if (opened < 1) { // the pack is drawn out into its half circle
        // Reaches 1 after 1.2 seconds; until then the goals shift every frame and have to be set
        // anew.
        opened = std::min(1.0f, opened + Time::Delta() / 1.2f);
        Arrange();
    }
    if (held && Input::IsButtonDown())
        Carry();
    else if (held)
        LayDown();
    else {
        const Card under = CardAtPointer();
        // Rearranges when the card under the pointer changes, not in every frame.
        if (std::exchange(hovered, under) != under)
            Arrange();
        if (hovered && Input::WasButtonPressed())
            PickUp(hovered);
    }
    for (const std::vector<Card>* all : {&fan, &loose})
        for (const Card& each : *all)
            each->Glide(Time::Delta());
    // A held card is in neither list, so it needs its own call.
    if (held)
        held->Glide(Time::Delta());
}

FanCard::Pose CardFan::PoseInFan(float place) const {
    // Counts the loose and the held cards too, so the spacing stays the same when cards leave the
    // fan. With 60 cards the step is 2 * angle / 59.
    const float step = 2 * angle / static_cast<float>(fan.size() + loose.size() + (held ? 1 : 0) - 1);
    const float count = static_cast<float>(fan.size()) + (gap >= 0 ? 1 : 0);
    // Eases the opening out: at half time 0.75 of the way is open, place 44.25 of 59, and cards
    // further along wait there.
    const float last = (count - 1) * (1 - (1 - opened) * (1 - opened));
    // Centred on the middle: place 0 of 60 lies 29.5 steps to the left, which is exactly -angle.
    const float turn = (std::min(place, last) - (count - 1) / 2) * step;
    const float radians = glm::radians(turn);
    return {middle + Vec2(std::sin(radians), std::cos(radians)) * radius, turn, 0};
}

void CardFan::Arrange() {
    int order = 0;
    for (std::size_t i = 0; i < fan.size(); ++i) {
        // With a gap at 3, cards 0 to 2 keep their places and card 3 moves on to place 4.
        const bool afterGap = gap >= 0 && static_cast<int>(i) >= gap;
        FanCard::Pose pose = PoseInFan(static_cast<float>(i) + (afterGap ? 1 : 0));
        if (fan[i] == hovered) {
            pose.place += glm::normalize(pose.place - middle) * hoverStep;
            pose.height = hoverHeight;
        }
        fan[i]->GlideTo(pose);
        fan[i]->SetOrder(order++);
    }
    // Loose cards are stacked above the whole fan, and the held one above everything.
    for (const Card& each : loose)
        each->SetOrder(order++);
    if (held)
        held->SetOrder(order);
}

// Where the pointer's ray meets the horizontal plane through this object, in local coordinates;
// empty without a camera or a hit.
std::optional<Vec2> CardFan::PointerOnTable() const {
    const Ref<Camera> camera = Camera::Main();
    const auto hit = camera
        ? HitPlane(camera->ScreenToRay(Input::PointerPosition()), GetTransform().Position(), {0, 1, 0})
        : std::nullopt;
    if (!hit)
        return std::nullopt;
    const Vec3 local = GetTransform().InverseTransformPoint(*hit);
    return Vec2(local.x, local.z);
}

int CardFan::PlaceAt(Vec2 point) const {
    const Vec2 from = point - middle;
    constexpr float reach = 0.24f;
    // Too far from the arc, or behind its middle: the card would be laid down loose.
    if (std::abs(glm::length(from) - radius) > reach || from.y < -reach)
        return -1;
    const float turn = glm::degrees(std::atan2(from.x, from.y));
    // Counts on being called while a card is held: that card is missing from both lists, which
    // stands for the -1 in PoseInFan and gives the same step.
    const float step = 2 * angle / static_cast<float>(fan.size() + loose.size());
    // Reverses PoseInFan for a fan with a gap: with 59 cards left, a turn of -29.5 steps gives
    // place 0 and +29.5 gives 59, behind the last card.
    const int place = static_cast<int>(std::lround(turn / step + static_cast<float>(fan.size()) / 2));
    return std::clamp(place, 0, static_cast<int>(fan.size()));
}

CardFan::Card CardFan::CardAtPointer() const {
    const Ref<Camera> camera = Camera::Main();
    if (!camera || opened < 1 || EventSystem::IsPointerOverUI())
        return {};
    const RayHit hit = Raycast(camera->ScreenToRay(Input::PointerPosition()));
    return hit.collider ? hit.collider->GetComponent<FanCard>() : Card();
}

void CardFan::PickUp(const Card& picked) {
    // Update passes hovered itself by reference, so picked becomes null with the next line; from
    // here on held is the one to use.
    held = picked;
    hovered = nullptr;
    const auto inFan = std::find(fan.begin(), fan.end(), held);
    // Found before the card is erased. The gap opens at its old index, so the neighbours stay
    // where they are; a loose card has none.
    gap = inFan == fan.end() ? -1 : static_cast<int>(inFan - fan.begin());
    std::erase(fan, held);
    std::erase(loose, held);
    // Keeps the distance between card and pointer, so the card doesn't jump to the pointer when
    // gripped. If the pointer misses the table, the distance is zero.
    grip = held->Goal().place - PointerOnTable().value_or(held->Goal().place);
    Arrange();
    if (pickUp)
        pickUp->Play();
}

void CardFan::Carry() {
    const auto pointer = PointerOnTable();
    if (!pointer)
        return;
    const int place = PlaceAt(*pointer);
    if (std::exchange(gap, place) != place)
        Arrange();
    // Over the fan the card already takes the turn of the place it would get; elsewhere it lies
    // straight.
    const float turn = gap >= 0 ? PoseInFan(static_cast<float>(gap)).turn : 0;
    held->GlideTo({glm::clamp(*pointer + grip, -table * 1.2f, table * 1.2f), turn, heldHeight});
}

void CardFan::LayDown() {
    const Card card = std::exchange(held, nullptr);
    if (gap >= 0)
        fan.insert(fan.begin() + gap, card);
    else {
        FanCard::Pose pose = card->Goal();
        // Carry allows a fifth beyond the table's limits; a card that is laid down glides back
        // within them.
        pose.place = glm::clamp(pose.place, -table, table);
        pose.height = 0;
        card->GlideTo(pose);
        loose.push_back(card);
    }
    // Closed before Arrange, which would otherwise leave an empty place beside the inserted card.
    gap = -1;
    Arrange();
    if (layDown)
        layDown->Play();
}

void CardFan::Gather() {
    // Loose cards join at the end in the order they were laid down, not at their former places.
    fan.insert(fan.end(), loose.begin(), loose.end());
    loose.clear();
    Arrange();
}

}
