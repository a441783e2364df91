#pragma once
#include "engine/core/Container.h"
#include "protocol/records/GiftboxesService.h"

namespace kivo {

class MainServerConnection;

// Wins earn points, and ten of them a giftbox.
class WinPointManager : public Initializable, public Mortal {
public:
    static constexpr int MaxWinPoints = 10;
    void Inject(Container& c);
    void Initialize() override;

    void SetWinPoints(const Shared<DataMainServer::Giftboxes::GiftboxAuthInfo>& info);
    bool CanClaim() const { return WinPoints >= MaxWinPoints; }
    // Every answer completes, also a refusal. The ticket comes through the GiftboxManager.
    void ClaimGiftbox(Callback<const DataMainServer::Giftboxes::ClaimWinPointBoxRes&> onComplete, Callback<> onFail);

    int WinPoints = 0;
    Event<int> OnWinPointsChange;

private:
    void Change(int points);

    MainServerConnection* mainServer = nullptr;
};

}
