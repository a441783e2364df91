#include "game/features/collections/pages/CollectionsDialog.h"
#include "game/features/giftboxes/MainMenuGiftboxTicketHandler.h"
#include "game/features/giftboxes/offers/CardRevealDialogs.h"
#include "game/foundation/helpers/Caches.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/menu/opening/steps/Steps.h"

namespace kivo {

// The extra rewards of a giftbox, if their advert was watched.
void opening::ExtraGiftboxRewards(MenuOpening& o) {
    auto* tickets = o.Get<TicketCache>();
    if (!tickets->Has(GiftboxManager::EXTRA_REWARDS_TICKET))
        return;
    LogUtil::Log("StartSequence handled extra rewards ticket. Tickets: {0}",
                 tickets->Count(GiftboxManager::EXTRA_REWARDS_TICKET));
    o.queue->AddDialog(o.Dialog<GiftboxExtraRewardsDialog>(GiftboxExtraRewardsDialog::resource, [&o](auto& dialog) {
        dialog.TryClaimRewards(o.Get<RectTransform>("DiceButton"));
    }));
}

// A giftbox, unless the pass has just claimed them all.
void opening::Giftbox(MenuOpening& o) {
    if (!o.hasUncollectedPassRewards)
        o.Get<MainMenuGiftboxTicketHandler>()->ShowGiftboxOpeningForTicket(!o.hadDiceReceived, false);
}

// Those that come later join the queue.
void opening::ListenForGiftboxes(MenuOpening& o) {
    o.Get<GiftboxManager>()->AddHandler(o.Get<MainMenuGiftboxTicketHandler>(), 1);
}

// Introduces the collections.
void opening::CollectionsPopupDialog(MenuOpening& o) {
    if (o.level > 4 && !CollectionsPromoDialog::WasSeenBefore())
        o.Limiter().AddDialog(o.FlyingDialog(CollectionsPromoDialog::resource, o.Get<RectTransform>("DiceButton")),
                              {WhenToShow::OnEveryMenuEntry, "CollectionsPopupDialog"});
}

}
