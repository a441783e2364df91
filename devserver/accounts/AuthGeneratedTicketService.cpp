/*
 * Lets a player log in on a second device by typing a numeric code that expires after ten minutes.
 * GenerateTicket puts a code for the asking player into the world's LoginTickets; FindTicket,
 * called from the other device's session, looks it up there and answers with a fresh log-in token
 * from AddToken. Tickets are shared by the whole world, while guesses are counted for each asking
 * player.
 */
#include "protocol/server/AuthGeneratedTicketService.h"

#include "devserver/Client.h"
#include "devserver/accounts/AuthService.h"

namespace kivo::devserver {

namespace {

namespace ticket = DataMainServer::AuthGeneratedTicket;

constexpr double ticketValidSeconds = 10 * 60, guessesForgottenSeconds = 60;
constexpr std::size_t ticketGuesses = 5;

struct LoginTickets {
    struct Issued {
        std::string userId;
        std::int64_t validUntil;
        std::string finderId; // of the one player it has let in
        KIVO_KEPT(Issued, userId, validUntil, finderId)
    };
    std::map<std::int64_t, Issued> byCode;
    KIVO_KEPT(LoginTickets, byCode)
};

struct TicketGuesses {
    std::vector<std::int64_t> times;
};

class AuthTickets : public Service<DevServer::MainServer::AuthGeneratedTicketServiceHandler> {
    ticket::GenerateTicketRes GenerateTicket(const ticket::GenerateTicketReq&) override {
        auto& tickets = GetWorld().Get<LoginTickets>().byCode;
        // A player has one ticket at a time: asking again makes the earlier code useless.
        std::erase_if(tickets, [id = GetPlayer().Id()](const auto& entry) { return entry.second.userId == id; });
        std::random_device secret; // the world's own chance can be repeated
        ticket::GenerateTicketRes answer;
        answer.ValidUntilUTCTimestamp = World::UtcTicks(ticketValidSeconds);
        // insert refuses a code that is already there, so the draw repeats until it is new. The
        // range gives ten digits without a leading zero.
        do
            answer.Code = std::uniform_int_distribution<std::int64_t>(1'000'000'000, 9'999'999'999)(secret);
        while (!tickets.insert({answer.Code, {GetPlayer().Id(), answer.ValidUntilUTCTimestamp, ""}}).second);
        return answer;
    }

    ticket::FindTicketRes FindTicket(const ticket::FindTicketReq& request) override {
        auto& guesses = GetPlayer().Get<TicketGuesses>().times;
        for (std::int64_t& time : guesses)
            World::BringWithin(0, time);
        std::erase_if(guesses, [](std::int64_t time) { return time < World::UtcTicks(-guessesForgottenSeconds); });
        ticket::FindTicketRes answer;
        // The sixth guess within 60 seconds is refused before it is recorded, so refused guesses
        // don't lengthen the wait. Right guesses count too.
        if (guesses.size() >= ticketGuesses) {
            answer.Result = ticket::FindTicketResult::RATE_LIMITED;
            return answer;
        }
        guesses.push_back(World::UtcTicks());
        auto& tickets = GetWorld().Get<LoginTickets>().byCode;
        for (auto& [code, issued] : tickets)
            World::BringWithin(ticketValidSeconds, issued.validUntil);
        // Expired tickets go before the lookup, so a code found below is still valid.
        std::erase_if(tickets, [](const auto& entry) { return entry.second.validUntil < World::UtcTicks(); });
        const auto found = tickets.find(request.Code);
        Player* owner = found == tickets.end() ? nullptr : GetWorld().FindPlayer(found->second.userId);
        if (!owner || IsDeleted(*owner))
            return answer;
        // A code serves one device, which may ask again: its player has closed the dialog, or the answer was lost.
        std::string& finder = found->second.finderId;
        if (!finder.empty() && finder != GetPlayer().Id())
            return answer;
        finder = GetPlayer().Id();
        answer.Result = ticket::FindTicketResult::FOUND;
        answer.FoundUserRep = owner->rep;
        // Each successful call, a repeated one too, adds another token.
        answer.AuthToken = AddToken(GetWorld(), *owner);
        return answer;
    }
};

const MainService<AuthTickets> authTickets;

}

}
