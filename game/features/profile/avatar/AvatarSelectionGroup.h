#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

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

// A row of faces, glasses or frames, of which one is marked. Items that its template holds already have their number
// there.
class AvatarSelectionGroup : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Awake() override;

    void Add(int elementName, std::shared_ptr<Sprite> sprite);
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
