/*
 * Asks the server for a ticket as soon as the dialog wakes, and fills the dialog from the answer.
 * Until Show runs, the spinner stands in for the content; a failed request closes the dialog
 * instead.
 */
#include "engine/ui/Text.h"
#include "game/features/login/ticket/TicketCode.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/AuthGeneratedTicketService.h"

namespace kivo {

// Shows a code with which another device gets into this account.
class TicketAuthGeneratorDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("loadingSpinner", loadingSpinner)("content", content);
        f("generatedCodeText", generatedCodeText)("validTimeText", validTimeText);
    }
    void Inject(Container& c) override { c(mainServer, dialog); }
    void Awake() override {
        // The request has this dialog as its target, since both handlers use its members.
        mainServer->AuthGeneratedTicketService->GenerateTicket(DataMainServer::AuthGeneratedTicket::GenerateTicketReq())
            .SetTarget(this)
            .OnComplete(this, &TicketAuthGeneratorDialog::Show)
            .OnFailed([this] {
                dialog->CloseDialog();
                LogUtil::Log("Failed to generate the code.");
            });
    }

private:
    void Show(const DataMainServer::AuthGeneratedTicket::GenerateTicketRes& ticket) {
        loadingSpinner->FadeOut(0.3f);
        content->SetActive(true);
        generatedCodeText->SetText(TicketCode::ToText(ticket.Code));
        // The server's value is forced into the range a date can hold before it is converted: -5
        // becomes 0, and anything above the maximum becomes the maximum.
        const auto until = std::clamp<std::int64_t>(ticket.ValidUntilUTCTimestamp, 0, DateTime::Max().Ticks());
        // The timestamp is in UTC, so it is turned into local time for the player to compare with
        // the clock.
        validTimeText->SetText(Translator::T("VALUD_UNTIL", GameUtil::ToLocalTime(until, DateKind::Utc)));
    }

    MainServerConnection* mainServer = nullptr;
    Ref<IDialog> dialog;
    Ref<FadeInOut> loadingSpinner;
    Ref<SceneObject> content;
    Ref<Text> generatedCodeText, validTimeText;
};
KIVO_COMPONENT(TicketAuthGeneratorDialog)

}
