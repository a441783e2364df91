#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class Collectable;
class Image;
class ScrollView;
class Sprite;

// One thing to choose in the editor.
class AvatarElementSelector : public Component {
public:
    void Describe(Fields& f) override;

    Ref<Image> itemImage;
    Ref<SceneObject> selectionDot;
    int elementName = 0;
};

// A frame that the player doesn't own wears a lock if a gift box can bring it, and is hidden otherwise.
class AvatarFrameElementSelector : public AvatarElementSelector {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void SetCollectable(const Collectable& frame);

private:
    Container* container = nullptr;
    Ref<SceneObject> _lockObj;
};

// A row of faces, glasses or frames, of which one is marked. Items that its template holds already have their number
// there.
class AvatarSelectionGroup : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Awake() override;

    Ref<AvatarElementSelector> Add(int elementName, std::shared_ptr<Sprite> sprite);
    void FindElementOfTypeAndMoveDot(int elementName);
    void ScrollToDot();

    Event<int> OnElementSelected;

private:
    void Enter(const Ref<AvatarElementSelector>& item);

    Container* container = nullptr;
    Ref<SceneObject> itemTemplate;
    Ref<AvatarElementSelector> fixedItem, marked;
    Ref<ScrollView> scrollRect;
    std::vector<Ref<AvatarElementSelector>> items;
};

}
