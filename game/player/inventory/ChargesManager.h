#pragma once
#include "engine/core/Container.h"
#include "game/net/ServerChange.h"
#include "game/ui/earning/EarningKind.h"
#include "protocol/records/ChargesService.h"
#include "protocol/records/shared/Charges.h"

namespace kivo {

class ISelectableManager;
class MainServerConnection;

// The player's second currency. What is spent is gone at once; the server hears of it in batches.
//
//   if (charges->TotalCharges() >= cost) { …; charges->ConsumeCharges(cost); }
class ChargesManager : public IFreeChargeLimit, public Initializable, public Mortal {
public:
    using Implements = Interfaces<IFreeChargeLimit>;
    void Inject(Container& c);
    void Initialize() override;

    int TotalCharges() const { return std::max(0, serverBalance - UnreportedConsumedCharges()); }
    int UnreportedConsumedCharges() const;
    int FreeChargeLimit() const override { return freeChargeLimit; }

    bool ConsumeCharges(int count); // refused only when none are left
    void ReportConsumedCharges(Callback<> onComplete = {}, Callback<> onFail = {});
    // For claims whose result depends on the balance.
    void RunAfterReportingConsumedCharges(Callback<> onSuccess, Callback<> onFail = {}) {
        ReportConsumedCharges(std::move(onSuccess), std::move(onFail));
    }
    void SetInfo(const Shared<DataMainServer::Charges::ChargesAuthInfo>& info, const std::string& userId);

    Event<> OnChargesChange, OnChargesReported;

private:
    struct Waiting {
        Callback<> onComplete, onFail;
    };
    void SendReport();
    using ConsumeChargeRes = DataMainServer::Charges::ConsumeChargeRes;
    bool IsReporting() const { return report && report->IsOpen(); }
    Shared<ConsumeChargeRes> LostAnswer() const;
    void Reported(const ConsumeChargeRes& answer);
    void ReportFailed();
    void ChangeOwner(const std::string& userId);

    MainServerConnection* mainServer = nullptr;
    int freeChargeLimit = 0, serverBalance = 0;
    std::shared_ptr<OpenChange> report; // there is never a second
    std::vector<Waiting> forThisReport, forNextReport;
};

// Special dice need charges: without any, the standard ones are back.
class ActiveDiceResetter : public Initializable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() override;

private:
    ChargesManager* chargesManager = nullptr;
    ISelectableManager* dice = nullptr;
};

}
