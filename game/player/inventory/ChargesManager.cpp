/*
 * Lets charges be spent at once on the device and reports them to the server in batches.
 * ConsumeCharges adds to a stored count, and what is left is the server's balance less that count.
 * At 10 unreported charges, or when none are left, a report goes out. What it carries and the
 * balance it should leave are stored too, so that its fate can be read from a later balance, even
 * after a restart. Reported lowers the count; ReportFailed leaves it for a later report.
 */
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
    // A count below 0 would lift TotalCharges above the server's balance.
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
            const int more = event.CurrentChargeAmount - serverBalance;
            serverBalance = event.CurrentChargeAmount;
            // An increase during a report also moves the balance that the report should leave.
            // With 30 charges and 10 sent, 20 are expected; an event that says 35 brings 5 more,
            // so 25 are expected.
            if (KivoPlayerPrefs::GetInt(sentKey) > 0)
                KivoPlayerPrefs::SetInt(balanceAfterKey, KivoPlayerPrefs::GetInt(balanceAfterKey) + more);
            OnChargesChange.RaiseGuarded("change of the charges");
        });
}

int ChargesManager::UnreportedConsumedCharges() const {
    return KivoPlayerPrefs::GetInt(unreportedKey);
}

void ChargesManager::SetInfo(const Shared<DataMainServer::Charges::ChargesAuthInfo>& info, const std::string& userId) {
    if (!info)
        return;
    // Has to come first: the stored counts must be this user's before the new balance is compared
    // with them.
    ChangeOwner(userId);
    freeChargeLimit = info->FreeChargeLimit;
    serverBalance = info->CurrentChargeAmount;
    // Before anybody counts on what is left. The report may have been sent before the game's last end.
    if (IsReporting())
        report->Settle();
    else if (const auto answer = LostAnswer())
        Reported(*answer);
    OnChargesChange.RaiseGuarded("change of the charges");
}

Shared<ChargesManager::ConsumeChargeRes> ChargesManager::LostAnswer() const {
    // The balance tells whether the report was heard. If 10 of 30 were sent, a balance of 20
    // yields an answer; at 30 there is none, and the 10 stay unreported.
    if (KivoPlayerPrefs::GetInt(sentKey) < 1 || serverBalance != KivoPlayerPrefs::GetInt(balanceAfterKey))
        return nullptr;
    ConsumeChargeRes answer;
    answer.CurrentChargeCount = serverBalance;
    return answer;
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
    // The mark belongs to the other account's report; kept, it would have LostAnswer compare that
    // report with this user's balance.
    KivoPlayerPrefs::DeleteKey(sentKey);
    StoreUnreported(own);
}

bool ChargesManager::ConsumeCharges(int count) {
    // One charge is enough to spend more: with 3 left, a count of 5 is accepted, and TotalCharges
    // stops at 0.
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
    // A report under way carries a fixed count, so a new caller waits for the next one. Since a
    // report starts with at least one caller waiting, an empty forThisReport means that its
    // callers have been answered already.
    if (!IsReporting())
        SendReport();
    else if (forThisReport.empty()) // its time is up, and nobody knows yet what the server has heard
        ReportFailed();
}

void ChargesManager::SendReport() {
    const int count = UnreportedConsumedCharges();
    if (count < 1) {
        // Nothing to report counts as success. The list is emptied before the callbacks run, so
        // one that asks again joins a fresh list.
        for (const Waiting& waiting : std::exchange(forNextReport, {}))
            waiting.onComplete.Run("reported charges");
        return;
    }
    forThisReport = std::exchange(forNextReport, {});
    // Stored and saved before sending, so that the next log-in can settle the report if the game
    // ends before the answer.
    KivoPlayerPrefs::SetInt(sentKey, count);
    KivoPlayerPrefs::SetInt(balanceAfterKey, std::max(0, serverBalance - count));
    KivoPlayerPrefs::Save();
    DataMainServer::Charges::ConsumeChargeReq request;
    request.ConsumedChargeCount = count;
    report = mainServer->SendChange(mainServer->ChargesService->ConsumeCharge(request).RetryUponFailure(1),
                                    {.take = {this, &ChargesManager::Reported},
                                     .recall = [this] { return LostAnswer(); },
                                     .onFail = {this, &ChargesManager::ReportFailed}});
}

void ChargesManager::Reported(const ConsumeChargeRes& answer) {
    // Usually the player sees no difference. Of 30 charges 12 are spent and 10 of these sent,
    // which shows 18; afterwards 20 less the 2 unreported is 18 again, and no change is raised.
    const int shown = TotalCharges();
    serverBalance = answer.CurrentChargeCount;
    // Takes off what the report carried and no more, as charges may have been spent since. The
    // stored amount is read here, so it is deleted afterwards.
    StoreUnreported(UnreportedConsumedCharges() - KivoPlayerPrefs::GetInt(sentKey));
    KivoPlayerPrefs::DeleteKey(sentKey);
    // Taken out before SendReport, which fills forThisReport with the next callers.
    const std::vector<Waiting> done = std::exchange(forThisReport, {});
    if (!forNextReport.empty())
        SendReport();
    for (const Waiting& waiting : done)
        waiting.onComplete.Run("reported charges");
    OnChargesReported.RaiseGuarded("reported charges");
    if (TotalCharges() != shown)
        OnChargesChange.RaiseGuarded("change of the charges");
}

void ChargesManager::ReportFailed() {
    if (!IsReporting()) // else it may still have been heard
        KivoPlayerPrefs::DeleteKey(sentKey);
    // Those waiting for the next report fail as well. The stored count is untouched, so their
    // charges go out with a later report.
    for (const auto& list : {std::exchange(forThisReport, {}), std::exchange(forNextReport, {})})
        for (const Waiting& waiting : list)
            waiting.onFail.Run("unreported charges");
}

void ActiveDiceResetter::Inject(Container& c) {
    c(chargesManager).WithId(dice, CollectionIds::Dice);
}

void ActiveDiceResetter::Initialize() {
    chargesManager->OnChargesChange.Subscribe(this, [this] {
        // The second test keeps further changes at 0 from choosing the default dice again.
        if (chargesManager->TotalCharges() == 0 && !dice->IsActiveSelectableDefault())
            dice->ChangeActiveSelectable(CollectableManager::DEFAULT_COLLECTABLE_ID);
    });
}

}
