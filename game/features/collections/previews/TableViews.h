/*
 * Declares the two ways to show a table: a still picture that is ordered from the shared manager,
 * and a live view with a studio of its own. Both start with Set and pick their studio by
 * _renderTemplate.
 */
#pragma once
#include "game/features/collections/previews/RenderedViews.h"

namespace kivo {

class CollectableProvider;

// The part "TableStill".
class TableRenderSingleFrameUI : public StillView {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Set(std::shared_ptr<RoomViewPreset> preset);
    bool ShowReward(const DataMainServer::ClaimableReward::Reward& reward) override;

private:
    void Order(int width, int height, StillRenderer::OnRenderDoneHandler onDone) override;

    Ref<TableRenderManager> tableRenderManager;
    CollectableProvider* provider = nullptr;
    TableRenderTemplate _renderTemplate = TableRenderTemplate::SmallSquare;
    // Kept because the order goes out only in a later LateUpdate; while it is empty, nothing is
    // ordered.
    std::shared_ptr<RoomViewPreset> shownPreset;
};

// The part "TableLive": the table turns a little to and fro.
class TableRenderUI : public LiveView {
public:
    void Describe(Fields& f) override { f("_renderTemplate", _renderTemplate); }
    void Set(const std::shared_ptr<RoomViewPreset>& preset);

private:
    void Move() override;

    TableRenderTemplate _renderTemplate = TableRenderTemplate::BigTable;
    // Belongs to the studio and is found in Set, which also creates that studio, so Move has it
    // when it is called.
    Ref<Camera> camera;
};

}
