/*
 * Swaps the table of the room while keeping its place. Awake remembers where the first table
 * stands, and SetTable puts each later one there, so Awake has to run first.
 */
#include "game/table/game/TableSpawnRoot.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Particles.h"

namespace kivo {

KIVO_COMPONENT(TableSpawnRoot)

void TableSpawnRoot::Awake() {
    _spawnedTable = Root->Owner().GetComponentInChildren<TableRefs>(true);
    if (!_spawnedTable)
        return;
    const Transform& placed = _spawnedTable->GetTransform();
    // Position and rotation are kept apart from the local scale; SetTable restores them with the
    // matching setters.
    _spawnPos = placed.Position();
    _spawnRot = placed.Rotation();
    _spawnScale = placed.LocalScale();
}

// The templates carry their own materials.
void TableSpawnRoot::SetTable(const Ref<TableRefs>& tableTemplate, const std::shared_ptr<Material>&) {
    if (!tableTemplate)
        return; // the old table is better than none
    if (_spawnedTable)
        _spawnedTable->Owner().Destroy();
    const Ref<SceneObject> table = Scenes::Project().Instantiate(Ref<SceneObject>(&tableTemplate->Owner()), Root.Get());
    _spawnedTable = table->GetComponentInChildren<TableRefs>(true);
    Transform& place = _spawnedTable->GetTransform();
    place.SetPosition(_spawnPos);
    place.SetRotation(_spawnRot);
    place.SetLocalScale(_spawnScale);
    // The new table takes over the layer of the root, children included.
    table->SetLayer(Root->Owner().Layer(), true);
}

void TableSpawnRoot::PlayTableSwitchAnimation() {
    // The particles are optional, so a scene without them just skips the effect.
    if (!_tableSwitchParticles)
        return;
    for (const Ref<ParticleSystem>& particles : _tableSwitchParticles->GetComponentsInChildren<ParticleSystem>(true))
        particles->Play();
}

}
