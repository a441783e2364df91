/*
 * Loads presets by path, checking the path's form before any content is touched, and describes the
 * freeform kind.
 */
#include "game/table/board/RoomViewPreset.h"

namespace kivo {

KIVO_COMPONENT(TableRefs)
KIVO_ASSET(RoomViewPresetFreeform)
KIVO_ASSET(RoomViewPresetSimpleRemote)

std::shared_ptr<RoomViewPreset> RoomViewPreset::Load(const std::string& path) {
    static constexpr std::string_view folder = "Views/Rooms/";
    // No dot or further slash passes, so Views/Rooms/RoomA is accepted and Views/Rooms/../RoomA
    // isn't. The character is unsigned because isalnum is undefined for negative values.
    const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; };
    const bool wellFormed = path.size() > folder.size() && path.starts_with(folder) &&
        std::all_of(path.begin() + folder.size(), path.end(), isPlain);
    std::shared_ptr<RoomViewPreset> preset;
    if (wellFormed && Content::Exists(path, ".xml"))
        preset = Asset::Load<RoomViewPreset>(path);
    if (!preset)
        Log::Warning("RoomViewPreset was not found in: " + path);
    return preset;
}

void RoomViewPresetFreeform::Describe(Fields& f) {
    // The main table's material is optional, so GetMainTableMaterial may return null.
    f("floorMaterial", _floorMaterial).Required()("mainTableMaterial", _mainTableMaterial);
    f("tableTemplate", _tableTemplate).Required();
}

Ref<TableRefs> RoomViewPresetFreeform::GetTableTemplate() const {
    const Ref<SceneObject> table = _tableTemplate.Load();
    return table ? table->GetComponent<TableRefs>() : nullptr;
}

}
