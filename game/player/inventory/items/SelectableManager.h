#pragma once
#include "game/player/inventory/items/CollectableManager.h"
#include "protocol/records/shared/ActiveItems.h"
#include "protocol/records/shared/Charges.h"

namespace kivo {

class ICollectableUsageTracker;
class UserRepStorage;

// Which item of a collection is in use. A change shows at once and is taken back if the server doesn't accept it.
class ISelectableManager {
public:
    enum class ChangeReason {
        ClientRequestedChangeToSameItemHeHadBefore,
        ClientRequestedChangeToDifferentItemThanWhatHeHasBefore,
        AuthenticationResponse,
        SetCallFailed_ResettingToDefault,
        ResetToDefaultWithoutReportingToServer
    };

    virtual ~ISelectableManager() = default;
    virtual int ActiveSelectableId() const = 0;
    // One that the player has earned; none if no such item passes.
    virtual CollectablePtr TryGetRandomCollected(const std::function<bool(const Collectable&)>& predicate) const = 0;
    // Exactly one of the two runs, unless its owner is gone.
    virtual void ChangeActiveSelectable(int selectableId, Callback<> onComplete = {}, Callback<> onFail = {}) = 0;
    virtual void ResetActiveSelectableWithoutReportingToServer(ChangeReason reason) = 0;
    bool IsActiveSelectableDefault() const { return ActiveSelectableId() == 0; }
    virtual bool IsNewForClient(int selectableId) const = 0;
    virtual bool HasNewKnownSelectable() const = 0;
    virtual const SelectableConfigData* SelectableConfig() const = 0;

    Event<int, ChangeReason> OnActiveSelectableChange;
};

// What all collections share, wherever their choice is kept.
class SelectableManagerBase : public CollectableManager, public ISelectableManager {
public:
    using Implements = Interfaces<ICollectableManager, ISelectableManager>;
    using CollectableManager::CollectableManager;
    void Inject(Container& c) override;

    int ActiveSelectableId() const override { return activeId; }
    CollectablePtr TryGetRandomCollected(const std::function<bool(const Collectable&)>& predicate) const override;
    void ChangeActiveSelectable(int selectableId, Callback<> onComplete = {}, Callback<> onFail = {}) override;
    void ResetActiveSelectableWithoutReportingToServer(ChangeReason reason) override { Activate(0, reason); }
    bool IsNewForClient(int selectableId) const override;
    bool HasNewKnownSelectable() const override { return FindFirstNewKnownSelectable() != nullptr; }
    CollectablePtr FindFirstNewKnownSelectable() const;
    const SelectableConfigData* SelectableConfig() const override;

protected:
    virtual bool RepeatsSameItem() const { return false; } // as a change like any other
    virtual void Change(int selectableId, Callback<> onComplete, Callback<> onFail) = 0;
    virtual void LogLocked(int selectableId) const;
    void Activate(int selectableId, ChangeReason reason);

    ICollectableUsageTracker* usage = nullptr;
    int activeId = 0;
};

// Boards and tables.
class SelectableManager : public SelectableManagerBase {
public:
    using SelectableManagerBase::SelectableManagerBase;
    void Inject(Container& c) override;
    void SetActivatableCollectablesInfo(
        const Shared<DataMainServer::ActivatableCollectablesService::AllUserActivatableCollectionsState>& state);
    void Forget(); // whose choice it was

protected:
    void Change(int selectableId, Callback<> onComplete, Callback<> onFail) override;
    virtual void Send(int selectableId, Callback<> accepted, Callback<> failed);
    virtual void LogFallback(int previousId) const;
    void SetFromServer(int selectableId);

    MainServerConnection* mainServer = nullptr;
    int requests = 0; // only the answer to the newest one changes what is shown

private:
    int acceptedId = 0; // as the server has it
};

class DiceSelectableManager : public SelectableManager {
public:
    using SelectableManager::SelectableManager;
    int ActiveDiceId() const { return activeId; }
    void SetDiceAuthInfo(const Shared<DataMainServer::Charges::ChargesAuthInfo>& info);

protected:
    bool RepeatsSameItem() const override { return true; }
    void LogLocked(int selectableId) const override;
    void LogFallback(int previousId) const override;
    void Send(int selectableId, Callback<> accepted, Callback<> failed) override;
};

// The frame stands in the player's own record; listeners hear of a change once the server has accepted it.
class SelectableManagerAvatarFrames : public SelectableManager {
public:
    using SelectableManager::SelectableManager;
    void Inject(Container& c) override;
    int ActiveSelectableId() const override;

protected:
    void Change(int selectableId, Callback<> onComplete, Callback<> onFail) override;

private:
    UserRepStorage* userRepStorage = nullptr;
    std::optional<int> pending;
};

// Emotes: the choice ends with the program.
class SelectableManager_ClientOnlyServer : public SelectableManagerBase {
public:
    using SelectableManagerBase::SelectableManagerBase;
    void Inject(Container& c) override;

protected:
    void Change(int selectableId, Callback<> onComplete, Callback<> onFail) override;
};

class SelectableManagerAuthInfoProvider {
public:
    void Inject(Container& c) { container = &c; }
    void Set(const Shared<DataMainServer::ActivatableCollectablesService::AllUserActivatableCollectionsState>& state);

private:
    Container* container = nullptr;
};

}
