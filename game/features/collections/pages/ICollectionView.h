#pragma once
#include "engine/core/Ref.h"

#include <string>

namespace kivo {

class CollectionsDialogSidePanel;

// A page of the collections dialog.
class ICollectionView {
public:
    enum class Direction { None, ToRight, ToLeft }; // where the player goes: ToRight brings the page in from the right

    virtual ~ICollectionView() = default;
    virtual void Set(const std::string& collectionId,
                     const Ref<CollectionsDialogSidePanel>& sidePanel) = 0; // once, first
    virtual void Show(Direction direction, float duration) = 0;
    virtual void Hide(Direction direction, float duration) = 0;
};

}
