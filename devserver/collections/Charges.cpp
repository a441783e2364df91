/*
 * Keeps the number of charges of each player. Gifts, rewards and payments go through GiveCharges,
 * which limits the balance and tells a player who is online; ConsumeCharge writes the balance
 * itself, because its answer already carries the new count. ChargesDesk serves the game's
 * requests, and the functions at the end serve the other parts of the server.
 */
#include "devserver/collections/Charges.h"

#include "devserver/Client.h"
#include "devserver/Kept.h"
#include "devserver/Rewards.h"
#include "devserver/collections/Items.h"
#include "protocol/server/ChargesService.h"

namespace kivo::devserver {

using namespace DataMainServer::Charges;

namespace {

struct ChargeBalance {
    // What a new player starts with.
    int count = 50;
    KIVO_KEPT(ChargeBalance, count)
};

class ChargesDesk : public Service<DevServer::MainServer::ChargesServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        ChargesAuthInfo& info = answer.ChargesInfo.Edit();
        info.CurrentChargeAmount = ChargesOf(GetPlayer());
        info.FreeChargeLimit = freeChargeLimit;
        info.ActiveDiceId = GetPlayer().rep.ActiveDiceId;
    }

    ChangeActiveDiceRes ChangeActiveDice(const ChangeActiveDiceReq& request) override {
        // Tested before anything changes, so a refusal leaves the active dice as they were.
        if (!Owns(GetPlayer(), "Dice", request.Dice))
            throw std::runtime_error("these dice aren't the player's");
        GetPlayer().rep.ActiveDiceId = request.Dice;
        return {};
    }

    // The last thing bought may have cost more than was left.
    ConsumeChargeRes ConsumeCharge(const ConsumeChargeReq& request) override {
        // A negative count would raise the balance in the subtraction below.
        if (request.ConsumedChargeCount < 0)
            throw std::runtime_error("no count of charges");
        int& count = GetPlayer().Get<ChargeBalance>().count;
        // With 10 left and 30 consumed, the balance becomes 0 and the request still succeeds.
        count = std::max(0, count - request.ConsumedChargeCount);
        ConsumeChargeRes answer;
        answer.CurrentChargeCount = count;
        return answer;
    }

    GetChargeInfoRes GetChargeInfo(const GetChargeInfoReq&) override {
        GetChargeInfoRes answer;
        answer.CurrentChargeAmount = ChargesOf(GetPlayer());
        return answer;
    }

    AddChargeRes DEBUG_AddCharge(const AddChargeReq& request) override {
        GiveCharges(GetPlayer(), request.ChargeCount);
        return {};
    }
};
const MainService<ChargesDesk> chargesService;

const Payer chargesPayer([](Player& player, const Reward& reward, ClaimRewardRes&) {
    if (reward.Charges > 0)
        GiveCharges(player, reward.Charges);
});

}

int ChargesOf(Player& player) {
    return player.Get<ChargeBalance>().count;
}

// A negative count takes charges. The sum is made in 64 bits, because a billion and another two
// billion would overflow an int before clamp could cut them back.
void GiveCharges(Player& player, int count) {
    int& balance = player.Get<ChargeBalance>().count;
    balance = static_cast<int>(std::clamp<std::int64_t>(std::int64_t(balance) + count, 0, 1'000'000'000));
    // Sent after a decrease too, with the new balance and not the difference.
    ChargesIncreasedEvt event;
    event.CurrentChargeAmount = balance;
    if (auto* service = Online<ChargesDesk>(&player))
        service->PushChargesIncreased(event);
}

int GiveFreeCharges(Player& player, int count) {
    // From 195, a gift of 15 adds 5. A balance already above 200 makes the difference negative,
    // and the outer max turns that into 0, so nothing is taken away.
    const int fitting = std::max(0, std::min(count, freeChargeLimit - ChargesOf(player)));
    if (fitting > 0)
        GiveCharges(player, fitting);
    return fitting;
}

void TakeCharges(Player& player, int count) {
    // Throws before the balance is touched. Without the test for negative counts, the sign change
    // below would turn a payment into a gift.
    if (count < 0 || count > ChargesOf(player))
        throw std::runtime_error("not enough charges");
    GiveCharges(player, -count);
}

}
