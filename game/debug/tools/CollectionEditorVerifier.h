/*
 * Declares the verifier and the record into which server and client items are both converted, so
 * that they can be compared field by field. The container must be injected before Initialize,
 * which looks up the connection in it.
 */
#pragma once
#include "engine/core/Container.h"

namespace kivo {

struct CollectableItemVerifierData {
    int Id, Tier;
    bool CanDropFromGiftbox, IsUnlockedByDefault;
    int SetId, BoundSeasonPassNumber;
    // Compares all fields, including the Id by which the items were paired.
    friend bool operator==(const CollectableItemVerifierData&, const CollectableItemVerifierData&) = default;
};

// For those who author items (--editor): logs whether client and server mean the same by a collection.
class CollectionEditorVerifier : public Initializable, public Mortal {
public:
    using Items = std::vector<CollectableItemVerifierData>;
    explicit CollectionEditorVerifier(std::string collectionId)
        : _collectionId(std::move(collectionId)) {}
    void Inject(Container& c) { _diContainer = &c; }
    void Initialize() override;

    // Empty if both sides agree. It touches neither container nor connection, so it can be called
    // with hand-made lists.
    static std::optional<std::string> Differences(const std::string& id, const Items& server, const Items& local);

private:
    void CompareClientAndServerCollection(const Items& server) const;

    std::string _collectionId;
    Container* _diContainer = nullptr;
};

}
