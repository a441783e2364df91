/*
 * Puts a stream of its own in the place of stderr, which copies what passes through it into
 * serverLog, and searches the logs and stored files for values that must not be there. The object
 * has to stand, and Watch has to be called, before the traffic that is to be searched.
 * HandOutEveryKind then makes the player receive three values and keeps them in known;
 * ExpectNoneInTheClear looks for these, for the player's log-in tokens and for whatever has the
 * shape of a server secret.
 */
#include "tests/play/journeys/monkey/Secrets.h"

#include "engine/phone/Phone.h"
#include "engine/phone/Records.h"
#include "engine/storage/DataFolder.h"
#include "game/net/GameServerConnection.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/AuthTokenStorage.h"
#include "game/services/device/gates/DebugSwitches.h"
#include "game/services/purchases/IAPStore.h"
#include "protocol/clients/AuthEmailService.h"
#include "protocol/clients/AuthGeneratedTicketService.h"

namespace kivo::play {

namespace {

// All that the server makes to admit somebody (to an account, to a table, by a mailed link) is forty hex digits.
std::size_t FindServerSecret(std::string_view text) {
    constexpr char digits[] = "0123456789abcdef";
    // Takes whole runs of digits, so a longer one, such as a hash of 64, is passed over and not
    // cut down to its first 40. A run that ends the text gives npos, which min turns into the
    // text's size.
    for (std::size_t from = text.find_first_of(digits); from != text.npos;) {
        const std::size_t end = std::min(text.find_first_not_of(digits, from), text.size());
        if (end - from == 40)
            return from;
        from = text.find_first_of(digits, end);
    }
    return text.npos;
}

void ExpectNotFound(std::size_t at, const std::string& text, const std::string& complaint) {
    // The excerpt begins up to 200 characters before the find: at 500 it covers 300 to 499. For a
    // find at 50 it begins at 0, as the unsigned subtraction would otherwise wrap round and substr
    // would throw.
    if (at != text.npos)
        ADD_FAILURE() << complaint << ", behind: " << text.substr(at - std::min<std::size_t>(at, 200), 200);
}

}

// Only the stream is replaced: what the sanitizers write still reaches the terminal.
Secrets::Secrets() {
    const auto write = [](void* self, const char* bytes, std::size_t count) -> ssize_t {
        auto& secrets = *static_cast<Secrets*>(self);
        secrets.serverLog.append(bytes, count);
        return static_cast<ssize_t>(std::fwrite(bytes, 1, count, secrets.terminal));
    };
    stderr = fopencookie(this, "w", {nullptr, write, nullptr, nullptr});
    // Without a buffer a write is in serverLog at once, so a search needs no flush.
    std::setvbuf(stderr, nullptr, _IONBF, 0);
}

Secrets::~Secrets() {
    // stderr points at the terminal again before the stream is closed.
    std::fclose(std::exchange(stderr, terminal));
}

void Secrets::Watch(Player& player) {
    player.Get<MainServerConnection>().SetLogMode(player.Get<GameServerConnectionManager>().LogMode =
                                                      RpcLogMode::LOG_RPC_AND_EVENTS);
}

void Secrets::HandOutEveryKind(Player& player, Venue& venue) {
    player.Pass(3);
    Purchases& store = Phone::Current().purchases;
    const auto deliver = store.OnDelivered;
    store.OnDelivered = [&](const Purchases::Purchase& purchase) {
        // The receipt is JSON whose Payload is again JSON inside a string, hence the two parses.
        known["the receipt's signature"] = FromJson(FromJson(purchase.receipt).at("Payload")).at("signature");
        deliver(purchase);
    };
    store.Script({"Buy"});
    player.Get<DebugPrefsOptions>().SetUseDebugIAPs(false);
    player.Get<IAPStore>().PurchaseProduct("pelrando.coinpack1", "Journey");
    player.Pass(3);
    // The handler above refers to locals of this method and must be gone before it returns.
    store.OnDelivered = deliver;

    auto& server = player.Get<MainServerConnection>();
    namespace Ticket = DataMainServer::AuthGeneratedTicket;
    server.AuthGeneratedTicketService->GenerateTicket(Ticket::GenerateTicketReq())
        .NotSettingTargetOnPurpose()
        .OnComplete(
            [this](const Ticket::GenerateTicketRes& ticket) { known["the ticket"] = std::to_string(ticket.Code); });
    DataMainServer::AuthEmail::SendEmailLoginLinkReq request;
    request.Email = "anna@example.org";
    server.AuthEmailService->SendEmailLoginLink(request).NotSettingTargetOnPurpose();
    player.Pass(2);
    const std::string mails = venue.Page("/debug/mail");
    known["the mailed code"] = mails.substr(FindServerSecret(mails), 40);
    Phone::Current().links.Activate("kivo://login?logincode=" + known["the mailed code"]);
    player.Pass(3);
    EXPECT_EQ(known.size(), 3u);
}

void Secrets::ExpectNoneInTheClear(Player& player) const {
    std::map<std::string, std::string> logs = {{"the game's log", player.WholeLog()}, {"the server's log", serverLog}};
    for (const auto& file : std::filesystem::recursive_directory_iterator(DataFolder::Persistent())) {
        if (!file.is_regular_file())
            continue;
        const std::string name = file.path().lexically_relative(DataFolder::Persistent());
        const std::string bytes = Content::ReadText(file.path());
        for (const AuthTokenData& token : player.Get<AuthTokenStorage>().Tokens().AuthTokens)
            ExpectNotFound(bytes.find(token.AuthToken), bytes, "A log-in token stands in " + name);
        // The path below the data folder counts, not just the file's own name. Other files are
        // searched for log-in tokens alone.
        if (name.find("log") != name.npos || name.find("Log") != name.npos)
            logs[name] = bytes;
    }
    for (const auto& [name, log] : logs) {
        ExpectNotFound(FindServerSecret(log), log, "A token stands in " + name);
        for (const auto& [what, secret] : known)
            ExpectNotFound(log.find(secret), log, what + " stands in " + name);
    }
}

}
