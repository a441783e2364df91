/*
 * Copies a template row into a list and remembers the copies, so that Clear can remove them
 * together before the list is filled again.
 */
#pragma once
#include "engine/core/Container.h"
#include "engine/core/Transform.h"

namespace kivo {

// The copies of a row that sleeps in its list.
class CopiedRows {
public:
    template <class Row> Ref<Row> Add(Container& container, const Ref<Row>& original, Transform* parent = nullptr) {
        const Ref<SceneObject> copy = container.Instantiate(Ref<SceneObject>(&original->Owner()),
                                                            parent ? parent : original->GetTransform().Parent());
        // The template is inactive, and so would its copy be.
        copy->SetActive(true);
        rows.push_back(copy);
        return copy->template GetComponent<Row>();
    }
    void Clear() {
        // Emptied first, so the member holds no row that is being destroyed. Rows already gone are
        // skipped.
        for (const Ref<SceneObject>& row : std::exchange(rows, {}))
            if (row) {
                row->SetActive(false);
                row->Destroy();
            }
    }

private:
    std::vector<Ref<SceneObject>> rows;
};

}
