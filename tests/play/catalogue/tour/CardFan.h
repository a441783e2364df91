#pragma once
#include "engine/core/Templates.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Raycast.h"
#include "engine/sound/AudioSource.h"

namespace kivo {

// One card, lying flat. It glides to wherever it is told.
class FanCard : public Component {
public:
    void Describe(Fields& f) override { f("face", face)("shadow", shadow)("collider", collider); }
    void Show(const std::string& picture);

    // On the table, the turn in degrees; raised above it when it is held.
    struct Pose {
        Vec2 place{0, 0};
        float turn = 0, height = 0;
        friend bool operator==(const Pose&, const Pose&) = default;
    };
    void GlideTo(const Pose& pose) { goal = pose; }
    void PutAt(const Pose& pose);
    const Pose& Goal() const { return goal; }
    void SetOrder(int order); // among the cards, the lowest first
    void Glide(float seconds);

private:
    void Stand() const;
    Ref<MeshRenderer> face, shadow;
    Ref<Collider> collider;
    Pose now, goal;
    int order = 0;
};

// Sixty cards in a half circle. Each can be picked up, laid down anywhere on the table, and pushed back between others.
class CardFan : public Component {
public:
    void Describe(Fields& f) override;
    void Start() override;
    void Update() override;
    void Gather(); // all back into the fan

private:
    using Card = Ref<FanCard>;
    FanCard::Pose PoseInFan(float place) const;
    int PlaceAt(Vec2 point) const; // in the fan; below zero beside it
    std::optional<Vec2> PointerOnTable() const;
    Card CardAtPointer() const;
    void PickUp(const Card& card);
    void Carry();
    void LayDown();
    void Arrange();

    TemplatePath cardView;
    Vec2 middle{0, 0}, table{1, 1}; // of the half circle; half the size of the area for loose cards
    float radius = 1, angle = 90;   // from the middle card to the last
    Ref<AudioSource> pickUp, layDown;

    std::vector<Card> fan, loose; // loose ones in the order of their laying down
    Card hovered, held;
    Vec2 grip{0, 0}; // from the pointer to the held card's middle
    int gap = -1;    // where the held card would go into the fan
    float opened = 0;
};

}
