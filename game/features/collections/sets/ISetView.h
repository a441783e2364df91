#pragma once
#include "engine/core/SceneObject.h"

namespace kivo {

// One set on a collection's page; a component implements it.
class ISetView {
public:
    virtual ~ISetView() = default;
    kivo::SceneObject& ViewObject() { return dynamic_cast<Component&>(*this).Owner(); }

    virtual void Set(const std::string& collectionId, int setId) = 0; // once, before the others
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual void Ping() = 0; // it was chosen again while it is shown

    Event<int> OnUnlockedItemClicked, OnItemVisuallySelected; // with the item's id
};

}
