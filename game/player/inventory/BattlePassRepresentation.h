#pragma once
#include "engine/core/Container.h"
#include "protocol/records/shared/BattlePass.h"

namespace kivo {

class MainServerConnection;

// The season's pass, and how far the player has come in it.
class BattlePassRepresentation : public Initializable, public Mortal {
public:
    enum class ChangeReason { Authentication, Other };
    void Inject(Container& c);
    void Initialize() override;

    void SetFullInto(const Shared<DataMainServer::BattlePassService::BattlePassFullInfo>& fullInfo,
                     int highestPlayedSeasonPassNumber);
    void Set(const Shared<DataMainServer::BattlePassService::BattlePassUserInfo>& userInfo);
    int CurrentSeasonNumber() const;                                  // -1 while there is no pass
    int NotYetReportedPoints() const { return notYetReportedPoints; } // of the running game
    void SetNotYetReportedPoints(int points);

    Shared<DataMainServer::BattlePassService::BattlePassFullInfo> FullInfo;
    int HighestPlayedSeasonPassNumber = -1;
    Event<bool, ChangeReason> OnChanged; // only here, not on the server?

private:
    MainServerConnection* mainServer = nullptr;
    int notYetReportedPoints = 0;
};

}
