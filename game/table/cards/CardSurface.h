#pragma once
#include "engine/draw/Mesh.h"

namespace kivo {

// A picture lying in the plane of its object, face up along the y axis: the face of a card, its shadow, the light on
// it.
//
// Of things that lie on each other the higher one is drawn later, whatever the camera: the order follows from how far
// the surface stands out along its own normal. So the cards of a pile, of a fanned hand and of a deal in flight cover
// each other rightly without anybody counting them, and all are one draw call.
class CardSurface : public MeshRenderer {
public:
    void Describe(Fields& f) override;
    void Awake() override;

    Vec2 size{1, 1};              // in world units
    std::shared_ptr<Sprite> back; // seen from below; none: the same picture

    void Draw(DrawList& list) override;
    int SortingOrder() const override; // the own order decides between surfaces in one plane

    static std::shared_ptr<Mesh> Flat(std::shared_ptr<Sprite> sprite); // one unit long and wide
};

}
