#pragma once
#include "engine/core/Container.h"
#include "engine/draw/Mesh.h"
#include "game/cards/Card.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/foundation/storage/SettingsService.h"

namespace kivo {

// Knows what each card looks like.
class ICardMeshGenerator {
public:
    virtual ~ICardMeshGenerator() = default;
    virtual std::shared_ptr<Mesh> GetMeshForCard(const Card& card) = 0; // throws for a number that no card has
    virtual std::shared_ptr<Material> GetMaterialForCard(const Card& card) = 0;
};

// The deck: one mesh a card, all with the pictures of one atlas.
//
// The player's colour setting chooses between the classic deck (on, as it is at first) and the one with four colours,
// in which diamonds are blue and clubs green.
class CardMeshGenerator : public KivoBehaviour, public ICardMeshGenerator {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(settings); }

    std::shared_ptr<Mesh> GetMeshForCard(const Card& card) override;
    std::shared_ptr<Material> GetMaterialForCard(const Card&) override { return materialDefault; }

private:
    using Meshes = std::vector<std::shared_ptr<Mesh>>; // ace first
    Meshes MakeSuit(std::string_view suit) const;

    std::shared_ptr<Material> materialDefault;
    std::shared_ptr<Sprite> blank;
    std::string pictures = "Cards/", fourColorPictures = "Cards/Four/";
    SettingsService* settings = nullptr;
    Meshes clubsMeshes, diamondsMeshes, heartsMeshes, spadesMeshes;
    std::shared_ptr<Mesh> blankMesh;
};

class CardMeshGeneratorDummy : public ICardMeshGenerator {
public:
    std::shared_ptr<Mesh> GetMeshForCard(const Card&) override { return std::make_shared<Mesh>(MeshData()); }
    std::shared_ptr<Material> GetMaterialForCard(const Card&) override { return nullptr; }
};

}
