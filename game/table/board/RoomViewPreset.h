#pragma once
#include "engine/draw/Mesh.h"
#include "game/foundation/content/DelayedAssets.h"

namespace kivo {

// On the root of a table's template.
class TableRefs : public Component {
public:
    void Describe(Fields& f) override { f("TableMesh", TableMesh).Required(); }
    Ref<MeshRenderer> TableMesh;
};

// How a room looks: its table and its floor. The files stand below "Views/Rooms/".
class RoomViewPreset : public LoadableAsset {
public:
    virtual Ref<TableRefs> GetTableTemplate() const = 0; // a sleeping original, to be copied
    virtual std::shared_ptr<Material> GetFloorMaterial() const = 0;
    virtual std::shared_ptr<Material> GetMainTableMaterial() const = 0;

    // None, and a warning, where there is no such preset. Ids of tables come from outside: they name files in this one
    // folder and nothing else.
    static std::shared_ptr<RoomViewPreset> Load(const std::string& path);
};

class RoomViewPresetFreeform : public RoomViewPreset {
public:
    void Describe(Fields& f) override;
    bool NeedsPreload() const override { return false; }
    void PerformAsyncPreload(Callback<AssetLoadingResult>) override {}
    Ref<TableRefs> GetTableTemplate() const override;
    std::shared_ptr<Material> GetFloorMaterial() const override { return _floorMaterial; }
    std::shared_ptr<Material> GetMainTableMaterial() const override { return _mainTableMaterial; }

private:
    std::shared_ptr<Material> _floorMaterial, _mainTableMaterial;
    TemplatePath _tableTemplate;
};

// Reserved for tables that come from elsewhere.
class RoomViewPresetSimpleRemote : public RoomViewPreset {
public:
    void Describe(Fields&) override {}
    bool NeedsPreload() const override { return false; }
    void PerformAsyncPreload(Callback<AssetLoadingResult>) override {}
    Ref<TableRefs> GetTableTemplate() const override { NotImplemented(); }
    std::shared_ptr<Material> GetFloorMaterial() const override { NotImplemented(); }
    std::shared_ptr<Material> GetMainTableMaterial() const override { NotImplemented(); }

private:
    [[noreturn]] static void NotImplemented() { throw std::logic_error("there are no remote tables"); }
};

}
