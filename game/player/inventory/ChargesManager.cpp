#include "game/player/inventory/ChargesManager.h"

#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/items/SelectableManager.h"
#include "game/services/analytics/Analytics.h"
#include "protocol/clients/ChargesService.h"

namespace kivo {

namespace {

const std::string unreportedKey = "UNREPORTED_CONSUMED_CHARGES_KEY", ownerKey = "UNREPORTED_CONSUMED_CHARGES_OWNER";
// Of the report that has had no answer yet: what it carries, and the balance that it leaves.
const std::string sentKey = "REPORTED_CHARGES_SENT", balanceAfterKey = "REPORTED_CHARGES_BALANCE_AFTER";
constexpr int reportFrom = 10;

void StoreUnreported(int count) {
    KivoPlayerPrefs::SetInt(unreportedKey, std::max(0, count));
    KivoPlayerPrefs::Save();
}

}

void ChargesManager::Inject(Container& c) {
    c(mainServer);
}

void ChargesManager::Initialize() {
    mainServer->ChargesService->OnChargesIncreased.Subscribe(
        this, [this](const DataMainServer::Charges::ChargesIncreasedEvt& event) {
            serverBalance = event.CurrentChargeAmount;
            OnChargesChange.RaiseGuarded("change of the charges");
        });
}

int ChargesManager::UnreportedConsumedCharges() const {
    return KivoPlayerPrefs::GetInt(unreportedKey);
}

void ChargesManager::SetInfo(const Shared<DataMainServer::Charges::ChargesAuthInfo>& info, const std::string& userId) {
    if (!info)
        return;
    ChangeOwner(userId);
    freeChargeLimit = info->FreeChargeLimit;
    serverBalance = info->CurrentChargeAmount;
    // The report has arrived, and only its answer was lost: sent again, it would be paid twice.
    if (const int sent = KivoPlayerPrefs::GetInt(sentKey);
        sent > 0 && serverBalance == KivoPlayerPrefs::GetInt(balanceAfterKey)) {
        if (cancelReport)
            cancelReport();
        Reported(sent, serverBalance);
    }
    OnChargesChange.RaiseGuarded("change of the charges");
}

// What another account has spent is put aside until it comes back.
void ChargesManager::ChangeOwner(const std::string& userId) {
    const std::string before = KivoPlayerPrefs::GetString(ownerKey);
    KivoPlayerPrefs::SetString(ownerKey, userId);
    if (before.empty() || before == userId)
        return;
    if (UnreportedConsumedCharges() > 0)
        KivoPlayerPrefs::SetInt(unreportedKey + "_" + before, UnreportedConsumedCharges());
    const int own = KivoPlayerPrefs::GetInt(unreportedKey + "_" + userId);
    KivoPlayerPrefs::DeleteKey(unreportedKey + "_" + userId);
    KivoPlayerPrefs::DeleteKey(sentKey);
    StoreUnreported(own);
    if (cancelReport) {
        cancelReport();
        ReportFailed();
    }
}

bool ChargesManager::ConsumeCharges(int count) {
    if (count < 1 || TotalCharges() < 1)
        return false;
    StoreUnreported(UnreportedConsumedCharges() + count);
    if (UnreportedConsumedCharges() >= reportFrom || TotalCharges() < 1)
        ReportConsumedCharges();
    if (TotalCharges() < 1)
        Analytics::Event("DiceManager_OutOfCharges");
    OnChargesChange.RaiseGuarded("change of the charges");
    return true;
}

void ChargesManager::ReportConsumedCharges(Callback<> onComplete, Callback<> onFail) {
    forNextReport.push_back({std::move(onComplete), std::move(onFail)});
    if (!cancelReport)
        SendReport();
}

void ChargesManager::SendReport() {
    const int count = UnreportedConsumedCharges();
    if (count < 1) {
        for (const Waiting& waiting : std::exchange(forNextReport, {}))
            waiting.onComplete.Run("reported charges");
        return;
    }
    forThisReport = std::exchange(forNextReport, {});
    KivoPlayerPrefs::SetInt(sentKey, count);
    KivoPlayerPrefs::SetInt(balanceAfterKey, std::max(0, serverBalance - count));
    KivoPlayerPrefs::Save();
    DataMainServer::Charges::ConsumeChargeReq request;
    request.ConsumedChargeCount = count;
    const auto call = mainServer->ChargesService->ConsumeCharge(request);
    call.NotSettingTargetOnPurpose()
        .DelayUntilAuthenticated()
        .RetryUponFailure(1)
        .OnComplete(this,
                    [this, count](const DataMainServer::Charges::ConsumeChargeRes& answer) {
                        Reported(count, answer.CurrentChargeCount);
                    })
        .OnFailed(this, &ChargesManager::ReportFailed);
    cancelReport = [call] { call.Cancel(); };
}

void ChargesManager::Reported(int count, int balance) {
    const int shown = TotalCharges();
    serverBalance = balance;
    KivoPlayerPrefs::DeleteKey(sentKey);
    StoreUnreported(UnreportedConsumedCharges() - count);
    const std::vector<Waiting> done = std::exchange(forThisReport, {});
    cancelReport = nullptr;
    if (!forNextReport.empty())
        SendReport();
    for (const Waiting& waiting : done)
        waiting.onComplete.Run("reported charges");
    OnChargesReported.RaiseGuarded("reported charges");
    if (TotalCharges() != shown)
        OnChargesChange.RaiseGuarded("change of the charges");
}

void ChargesManager::ReportFailed() {
    cancelReport = nullptr;
    for (const auto& list : {std::exchange(forThisReport, {}), std::exchange(forNextReport, {})})
        for (const Waiting& waiting : list)
            waiting.onFail.Run("unreported charges");
}

void ActiveDiceResetter::Inject(Container& c) {
    c(chargesManager).WithId(dice, CollectionIds::Dice);
}

void ActiveDiceResetter::Initialize() {
    chargesManager->OnChargesChange.Subscribe(this, [this] {
        if (chargesManager->TotalCharges() == 0 && !dice->IsActiveSelectableDefault())
            dice->ChangeActiveSelectable(CollectableManager::DEFAULT_COLLECTABLE_ID);
    });
}

}
