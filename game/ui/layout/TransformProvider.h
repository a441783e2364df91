#pragma once
#include "engine/core/Scenes.h"

namespace kivo {

KIVO_ENUM(TransformTag, ADVENT_CALENDAR_MENU, MAIN_MENU_FROM_UNDER_SCREEN)

// Marks a place of a scene to or from which things fly.
class TransformTagMono : public Component {
public:
    void Describe(Fields& f) override;
    TransformTag Tag = TransformTag::ADVENT_CALENDAR_MENU;
};

// Finds such places in the scene that is open.
class TransformProvider {
public:
    Ref<Transform> Get(TransformTag tag) const; // the first active one, or none
};
using ITransformProvider = TransformProvider;

// Offers the object on which it stands to its scene under an id: as SceneObject, Transform, RectTransform and, where it
// is one, as Button. It works from any template that the scene's file uses.
//
//   <KnownAs ids="CollectBonusButton"/>        c.WithId(button, "CollectBonusButton");
class KnownAs : public Installer {
public:
    void Describe(Fields& f) override;
    void InstallBindings(Container& scene) override;

private:
    std::vector<std::string> ids;
};

}
