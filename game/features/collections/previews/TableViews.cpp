/*
 * Shows tables, as a still picture or as a slowly swinging live view. The still view keeps the
 * preset and passes it to the render manager once its size is known; the live view puts the table
 * into its own studio straight away and moves the camera there.
 */
#include "game/features/collections/previews/TableViews.h"

#include "game/player/inventory/items/CollectableList.h"

namespace kivo {

KIVO_COMPONENT(TableRenderSingleFrameUI)
KIVO_COMPONENT(TableRenderUI)

void TableRenderSingleFrameUI::Describe(Fields& f) {
    StillView::Describe(f);
    f("_renderTemplate", _renderTemplate);
}

void TableRenderSingleFrameUI::Inject(Container& c) {
    c(tableRenderManager, provider);
}

void TableRenderSingleFrameUI::Set(std::shared_ptr<RoomViewPreset> preset) {
    shownPreset = std::move(preset);
    Renew();
}

bool TableRenderSingleFrameUI::ShowReward(const DataMainServer::ClaimableReward::Reward& reward) {
    const auto table =
        ItemAs<SelectableTable>(provider->Get(reward.CollectableReward->ItemIdToGive, CollectionIds::Tables));
    // An item that is not a table leaves the picture as it was, and the caller learns it from the
    // false.
    if (table)
        Set(table->LoadMaterialsSource());
    return table != nullptr;
}

void TableRenderSingleFrameUI::Order(int width, int height, StillRenderer::OnRenderDoneHandler onDone) {
    if (shownPreset)
        tableRenderManager->Render(_renderTemplate, shownPreset, width, height, std::move(onDone));
}

void TableRenderUI::Set(const std::shared_ptr<RoomViewPreset>& preset) {
    if (!preset)
        return;
    auto& studio = dynamic_cast<TableRenderRoot&>(Studio(TableRenderManager::RenderRootTemplate(_renderTemplate)));
    studio.SetTable(*preset);
    camera = studio.GetComponentInChildren<Camera>(true);
}

void TableRenderUI::Move() {
    Transform* crane = camera->GetTransform().Parent()->Parent(); // its arm keeps the camera's height
    // The angle swings between -9 and 9, and one full swing takes 2 pi / 0.6, about 10.5 on the
    // clock of Time::Now().
    crane->SetLocalEuler({0, 9 * static_cast<float>(std::sin(0.6 * Time::Now())), 0});
}

}
