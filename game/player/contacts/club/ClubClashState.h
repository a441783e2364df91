#pragma once
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "game/foundation/audio/FeatureMusic.h"
#include "protocol/records/shared/ClubClash.h"

namespace kivo {

class ClubInfoRepresentation;
class MainServerConnection;

// What holds for the whole season of the clash, as the log-in told.
class ClubClashGeneralFeatureInfoRepStorage {
public:
    using Info = Shared<DataMainServer::ClubClashService::ClubClashGeneralFeatureInfo>;

    const Info& ClubClashGeneralFeatureInfo() const { return info; } // may be none
    void Set(const Info& newInfo) { info = newInfo; }

private:
    Info info;
};

// Where the player's club stands in the clash. It asks the server again when the club changes and when a battle should
// have begun or ended, at most every ten seconds.
class ClubClashMediumInfoRepStorage : public IClubClashFeature, public Initializable, public Tickable {
public:
    using State = Shared<DataMainServer::ClubClashService::ClubClashStateOfClub_MediumInfo>;

    void Inject(Container& c);
    void Initialize() override;
    void Tick() override;

    const State& ClubClashStateOfClub_MediumInfo() const { return state; } // may be none
    void Set(const State& newState);
    void RequestUpdateInfo(); // too soon after the last one, it waits its turn

    // After a battle the screens show the waiting at once; the server goes on settling battles for a while.
    bool ClashFeatureEnabledServerSide() const override;
    bool IsClientSideBattlePhaseNow() const;
    bool IsClientSideWaitingPhaseNow() const {
        return ClashFeatureEnabledServerSide() && !IsClientSideBattlePhaseNow();
    }
    bool IsServerSideWaitingPhaseNow() const;
    bool IsServerSideBattlePhaseNow() const {
        return ClashFeatureEnabledServerSide() && !IsServerSideWaitingPhaseNow();
    }

    Event<> OnChanged;

private:
    bool IsOverdue() const;

    MainServerConnection* _mainServer = nullptr;
    ClubInfoRepresentation* _clubInfoRepresentation = nullptr;
    ClubClashGeneralFeatureInfoRepStorage* _general = nullptr;
    DateTime _lastRpcUpdateTime, _lastRpcCheckTime;
    bool requestHeldBack = false;
    State state;
};

// Its object is there during a battle.
class EnabledIfClubClashBattlePhaseNow : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(clash); }
    void Start() override;

private:
    void Refresh() { SetActive(clash->IsClientSideBattlePhaseNow()); }
    ClubClashMediumInfoRepStorage* clash = nullptr;
};

// Its object is there between battles, once the server has settled the last one.
class EnabledIfClubClashServerSideWaitingPhaseNow : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(clash); }
    void Start() override;

private:
    void Refresh();
    bool _alsoAcceptClashFeatureDisabled = false;
    ClubClashMediumInfoRepStorage* clash = nullptr;
};

}
