#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/table/board/RoomViewPreset.h"

namespace kivo {

// Where the table of the room stands. A table that the scene already has fixes the place of all later ones.
class TableSpawnRoot : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("Root", Root).Required()("tableSwitchParticles", _tableSwitchParticles); }
    void Awake() override;

    void SetTable(const Ref<TableRefs>& tableTemplate, const std::shared_ptr<Material>& tableMaterial);
    void PlayTableSwitchAnimation();

private:
    Ref<Transform> Root;
    Ref<SceneObject> _tableSwitchParticles;
    Ref<TableRefs> _spawnedTable;
    Vec3 _spawnPos{0, 0, 0}, _spawnScale{1, 1, 1};
    Quat _spawnRot{1, 0, 0, 0};
};

}
