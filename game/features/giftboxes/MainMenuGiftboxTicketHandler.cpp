/*
 * Turns giftbox tickets into opening dialogs by way of the StartSequence queue. Each finished
 * opening asks again, so tickets are worked off one by one until none is left.
 */
#include "game/features/giftboxes/MainMenuGiftboxTicketHandler.h"

#include "game/features/giftboxes/opening/GiftboxOpeningDialog.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

void MainMenuGiftboxTicketHandler::Inject(Container& c) {
    scene = &c;
    c(giftboxManager);
}

void MainMenuGiftboxTicketHandler::Initialize() {
    scene->Get<GiftboxOpeningObserver>()->OnPostGiftboxOpening.Subscribe(this,
                                                                         [this] { ShowGiftboxOpeningForTicket(); });
}

bool MainMenuGiftboxTicketHandler::ShowGiftboxOpeningForTicket(bool allowPostOpeningDialogs, bool atHead) {
    if (!giftboxManager->HasTicket())
        return false;
    // An opening that still waits in the queue will take a ticket itself, so the request counts as
    // met.
    if (const auto other = waiting.lock(); other && *other)
        return true;
    // Only the queued callback owns this flag; the member merely watches it, so a dropped callback
    // doesn't block later requests.
    const auto waits = std::make_shared<bool>(true);
    waiting = waits;
    const BehaviourDialog::Create open = [this, waits, allowPostOpeningDialogs, atHead]() -> Ref<IDialog> {
        *waits = false;
        auto* dialogs = scene->Get<DialogManager>();
        const std::optional<GiftboxType> ticket = giftboxManager->GetAnyTicket();
        const auto running = dialogs->GetDialog<GiftboxOpeningDialog>();
        if (!ticket || (running && !running->IsClosed())) // that one's end asks again
            return nullptr;
        const auto opening = dialogs->CreateDialog<GiftboxOpeningDialog>();
        // At the head, 2 tickets left means no offers after this opening; with 1 left they are
        // allowed.
        opening->Set(*ticket, allowPostOpeningDialogs && (!atHead || giftboxManager->GetSummedTicketCount() < 2));
        return opening->GetComponent<IDialog>();
    };
    auto* queue = scene->Get<StartSequence>();
    atHead ? queue->InsertDialog(0, open) : queue->AddDialog(open);
    return true;
}

}
