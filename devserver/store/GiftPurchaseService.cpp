/*
 * Handles gifts of one player to another in two stages. Before the purchase the game declares
 * recipient, message and wrapping, which are checked and stored with the buyer. When a sale with a
 * gift arrives, the seller takes out the matching declaration and sends the contents as a
 * notification. The two stages meet only in the buyer's DeclaredGifts, and days may lie between
 * them.
 */
#include "protocol/server/GiftPurchaseService.h"

#include "devserver/Service.h"
#include "devserver/Texts.h"
#include "devserver/accounts/AuthService.h"
#include "devserver/friends/FriendsService.h"
#include "devserver/services/PersistentNotificationsService.h"
#include "devserver/store/Declarations.h"
#include "devserver/store/Products.h"

namespace kivo::devserver {

namespace {

namespace gifts = DataMainServer::GiftPurchase;

struct DeclaredGift {
    std::string recipientId, message;
    int wrapping = 0;
    KIVO_KEPT(DeclaredGift, recipientId, message, wrapping)
};

struct DeclaredGifts {
    Declarations<DeclaredGift> all;
    KIVO_KEPT(DeclaredGifts, all)
};

class GiftPurchases : public Service<DevServer::MainServer::GiftPurchaseServiceHandler> {
    gifts::DeclareGiftRes DeclareGift(const gifts::DeclareGiftReq& request) override {
        constexpr int wrappings = 4, longestMessage = 100;
        // The recipient must exist, be somebody else, not be deleted and not have blocked the
        // sender. Throwing here means that nothing is declared.
        Player* recipient = GetWorld().FindPlayer(request.RecipientUserId);
        if (!recipient || recipient == &GetPlayer() || IsDeleted(*recipient) ||
            HasBlocked(*recipient, GetPlayer().Id()))
            throw std::invalid_argument("this player can't be sent a gift");
        // PackageId picks one of four wrappings, 0 to 3.
        if (request.PackageId < 0 || request.PackageId >= wrappings || !IsText(request.Message, longestMessage))
            throw std::invalid_argument("no gift looks like this");
        // Stored with the present time, by which the sale finds it again.
        Declare(GetPlayer().Get<DeclaredGifts>().all, {request.RecipientUserId, request.Message, request.PackageId});
        return {};
    }
};

const MainService<GiftPurchases> giftPurchases;

// A gift for somebody who has gone meanwhile comes back to its buyer.
const Seller giftSeller([](Sale& sale) {
    namespace news = DataMainServer::PersistentNotifications;
    if (!sale.item.Gift)
        return;
    // With declarations at times 10, 20 and 30, a payment at 25 takes out the one of 20. If there
    // is none at all, a default gift with wrapping 0 takes its place, so the sale still goes on.
    const DeclaredGift declared =
        TakeDeclaration(sale.buyer.Get<DeclaredGifts>().all, sale.paidAt).value_or(DeclaredGift());
    Player* recipient = sale.world.FindPlayer(declared.recipientId);
    news::NotificationGiftReceived card;
    // Looked up anew, because the recipient may have been deleted since the declaration. The
    // sender is named only on a gift that reaches somebody else.
    if (recipient && !IsDeleted(*recipient))
        card.SenderUserRep = sale.buyer.rep;
    else
        recipient = &sale.player; // whom nobody asks to thank himself
    card.SenderMessage = declared.message;
    card.PackageId = declared.wrapping;
    news::PersistentNotificationReward contents;
    // The contents come from the item sold, not from the declaration, so the game can't choose
    // them.
    contents.Coins = sale.item.Gift->Coins;
    contents.GiftboxTier2Tickets = sale.item.Gift->GiftboxTier2Tickets;
    contents.GiftboxTier3Tickets = sale.item.Gift->GiftboxTier3Tickets;
    Notify(*recipient, news::PersistentNotificationType::GiftReceived, card, contents);
    // The buyer's answer shows what was bought, whoever received it.
    sale.answer.Gift = sale.item.Gift;
});

}

}
