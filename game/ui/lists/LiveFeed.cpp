/*
 * Shows rows for the channel followed last, subscribing only while the view is active, and copies
 * each row from the template.
 */
#include "game/ui/lists/LiveFeed.h"
#include "engine/core/Container.h"

namespace kivo {

KIVO_COMPONENT(LiveFeedView)

void LiveFeedView::Describe(Fields& f) {
    f("rows", rows).Required()("templates", templates).Required();
}

void LiveFeedView::Inject(Container& c) {
    container = &c;
    c(subscriber);
}

void LiveFeedView::Awake() {
    templates->SetActive(false);
}

void LiveFeedView::Subscribe() {
    // Follow and OnEnable both come here; whichever finds the other's condition met starts the
    // subscription.
    if (!watch || !IsActiveAndEnabled())
        return;
    std::exchange(subscription, {}).Unsubscribe();
    subscription = watch();
}

void LiveFeedView::AddRow(const std::function<void(SceneObject&)>& fill, bool live) {
    const Ref<SceneObject> row = container->Instantiate(&templates->Child(0).Owner(), rows->Content().Get());
    row->SetActive(true);
    fill(*row);
    rows->AddItem(&row->GetRect(), !live);
}

}
