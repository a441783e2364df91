/*
 * Lets a player log in with a mail address or link one to the account. SendEmailLoginLink lays a
 * mail with a secret code into the Outbox, and the debug page shows its link. ProcessLoginLinkCode
 * uses the code up: if the address has an owner, it hands out a token for that account, otherwise
 * it notes the address as proven. Only then can LinkAccountWithEmail make the player its owner.
 */
#include "protocol/server/AuthEmailService.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "devserver/accounts/AuthService.h"
#include "devserver/accounts/UserService.h"

namespace kivo::devserver {

namespace {

namespace mail = DataMainServer::AuthEmail;

constexpr double mailValidSeconds = 15 * 60;
constexpr int mailsAtOnce = 3;
constexpr std::int64_t firstLinkingCoins = 500;

// Mails go nowhere: they lie here until their link is used or too old.
struct Outbox {
    struct Mail {
        std::string address, code, senderId;
        std::int64_t validUntil;
        KIVO_KEPT(Mail, address, code, senderId, validUntil)
    };
    std::vector<Mail> mails;
    KIVO_KEPT(Outbox, mails)

    static std::vector<Mail>& Of(World& world) {
        // All access to the mails goes through here, so nobody meets one that is too old. Moments
        // too far ahead are brought back before the old mails are removed, or a mail from a time
        // when the clock was ahead would stay too long.
        auto& mails = world.Get<Outbox>().mails;
        for (Mail& mail : mails)
            World::BringWithin(mailValidSeconds, mail.validUntil);
        std::erase_if(mails, [](const Mail& mail) { return mail.validUntil < World::UtcTicks(); });
        return mails;
    }
};

// Filled by ProcessLoginLinkCode and used up by LinkAccountWithEmail; it is kept, so the two calls
// may lie on either side of a restart.
struct ProvenAddresses { // whose links this player has opened
    std::set<std::string> addresses;
    KIVO_KEPT(ProvenAddresses, addresses)
};

// A rough look at the form only: "a@b" passes, "a b@c" doesn't. The bytes are compared as
// unsigned, so letters outside ASCII aren't taken for control characters.
bool IsMailAddress(const std::string& text) {
    return text.size() <= 254 && std::ranges::count(text, '@') == 1 &&
        std::ranges::none_of(text, [](unsigned char c) { return c <= ' '; });
}

class AuthEmail : public Service<DevServer::MainServer::AuthEmailServiceHandler> {
    void AddToLogin(DataMainServer::Auth::AuthenticateRes& answer) override {
        const std::string address = IdentityOf(GetPlayer(), "mail:");
        answer.EmailLoginInfoForAuth.Edit().UserAlreadyLoggedInWithEmail = !address.empty();
        answer.EmailLoginInfoForAuth->LinkedEmail = address;
    }

    mail::SendEmailLoginLinkRes SendEmailLoginLink(const mail::SendEmailLoginLinkReq& request) override {
        auto& mails = Outbox::Of(GetWorld());
        mail::SendEmailLoginLinkRes answer;
        // The limit counts the player's mails that still wait. With three of them a fourth is
        // refused until a code is used or 15 minutes have passed; a malformed address doesn't
        // count.
        if (!IsMailAddress(request.Email))
            answer.Status = mail::SendEmailLoginLinkStatus::FAILED;
        else if (std::ranges::count(mails, GetPlayer().Id(), &Outbox::Mail::senderId) >= mailsAtOnce)
            answer.Status = mail::SendEmailLoginLinkStatus::RATE_LIMITED;
        else {
            mails.push_back({request.Email, World::NewSecret(), GetPlayer().Id(), World::UtcTicks(mailValidSeconds)});
            // A linked address gets its mail all the same, since that is how its owner logs in;
            // the flag only tells the game which case it is.
            answer.IsProvidedEmailAlreadyLinkedToGameAccount = OwnerOf(GetWorld(), "mail:" + request.Email) != nullptr;
            World::Log("A mail waits at " + GetWorld().WebAddress("/debug/mail"));
        }
        return answer;
    }

    mail::ProcessLoginLinkCodeRes ProcessLoginLinkCode(const mail::ProcessLoginLinkCodeReq& request) override {
        Player& player = GetPlayer();
        auto& mails = Outbox::Of(GetWorld());
        const auto sent = std::ranges::find(mails, std::string(request.LoginCode), &Outbox::Mail::code);
        mail::ProcessLoginLinkCodeRes answer;
        // A code that is unknown, already used or too old gets the answer's default values, not an
        // error.
        if (sent == mails.end())
            return answer;
        // Copied before erase, which destroys the mail and makes sent invalid. The code works
        // once, whichever branch follows.
        answer.Email = sent->address;
        mails.erase(sent);
        if (Player* owner = OwnerOf(GetWorld(), "mail:" + answer.Email)) {
            answer.Status = mail::ProcessLoginLinkCodeStatus::FOUND_EXISTING_ACCOUNT;
            answer.FoundUserRep = owner->rep;
            answer.AuthToken = AddToken(GetWorld(), *owner);
        } else {
            answer.Status = mail::ProcessLoginLinkCodeStatus::REQUIRES_ACCOUNT_LINKING;
            // The proof goes to the player who opens the link, whoever asked for the mail.
            player.Get<ProvenAddresses>().addresses.insert(answer.Email);
        }
        return answer;
    }

    mail::LinkAccountWithEmailRes LinkAccountWithEmail(const mail::LinkAccountWithEmailReq& request) override {
        Player& player = GetPlayer();
        // erase returns 0 for an address that was never proven. The owner is looked up again
        // because somebody else may have linked the address since the link was opened; the proof
        // is used up in that case, too.
        if (!player.Get<ProvenAddresses>().addresses.erase(request.Email) ||
            OwnerOf(GetWorld(), "mail:" + request.Email))
            throw std::runtime_error("the address is not proven to be this player's");
        // Must be asked before SetOwner, which gives the player such an identity. A second address
        // therefore brings no coins.
        const bool isFirst = IdentityOf(player, "mail:").empty();
        SetOwner("mail:" + request.Email, player);
        if (isFirst)
            ChangeCoins(player, firstLinkingCoins, DataMainServer::CoinChangeReason::FIRST_TIME_LINKING_EMAIL);
        return {};
    }
};

const MainService<AuthEmail> authEmail;

const Page mailPage("/debug/mail", "the log-in mails that wait, each with its link for kivo --link",
                    [](World& world, const HttpRequest&) {
                        HttpReply reply;
                        for (const Outbox::Mail& mail : Outbox::Of(world))
                            reply.body += mail.address + " kivo://login?logincode=" + mail.code + "\n";
                        return reply;
                    });

}

}
