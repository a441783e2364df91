/*
 * Runs the translate button of a message: it works out the price, asks the translator, and
 * switches between the original and the translated words. What happens is written into the
 * ChatEntry and not into the row, because rows are reused for other messages while an answer is
 * under way. Set takes an entry and Refresh draws the controls from its flags; the answer goes
 * back through MessageList, which finds the row that shows the entry by then.
 */
#include "game/features/chat/messages/TranslateMessageListItem.h"

#include "game/features/chat/messages/MessageList.h"
#include "game/features/chat/messages/MessageTranslator.h"
#include "game/features/collections/charges/ChargesOffer.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/localization/Translator.h"
#include "game/player/inventory/ChargesManager.h"

namespace kivo {

KIVO_COMPONENT(TranslateMessageListItem)

void TranslateMessageListItem::Describe(Fields& f) {
    f("content", content)("translateButton", translateButton).Required()("oryginalButton", oryginalButton).Required();
    f("progress", progress).Required()("costPanel", costPanel).Required()("costText", costText).Required();
    f("TryTranslate", &TranslateMessageListItem::TryTranslate);
    f("RevertToOriginal", &TranslateMessageListItem::RevertToOriginal);
}

void TranslateMessageListItem::Inject(Container& c) {
    c(charges, chargesOffer, translator);
    translationBaseCostCharges =
        FirebaseRemote::Int(FirebaseRemoteKeys::ChargesCostChatTranslation, DEFAULT_TRANSLATION_COST_CHARGES);
}

void TranslateMessageListItem::Set(const std::shared_ptr<ChatEntry>& message) {
    entry = message;
    const bool isDeleted = entry->clubMessage && entry->clubMessage->MessageDeleted;
    // Offered just for plain words with an author: a message with a body, an empty text or a
    // deletion mark hides the whole component.
    SetActive(entry->author && !entry->text.empty() && entry->body.empty() && !isDeleted);
    Refresh();
}

// With a base cost of 1, a new text costs 1, while one already translated in the entry or held by
// the translator costs 0.
int TranslateMessageListItem::CostCharges() const {
    if (entry->translation || translator->IsCached({}, Translator::Instance().CurrentLanguage(), entry->text))
        return 0;
    return translationBaseCostCharges;
}

// While waiting, the progress sign replaces the translate button; once the translation is shown,
// the button back to the original does. The price is hidden at 0.
void TranslateMessageListItem::Refresh() {
    const int cost = CostCharges();
    progress->SetActive(entry->isWaiting);
    translateButton->SetActive(!entry->isWaiting && !entry->translationShown);
    oryginalButton->SetActive(entry->translationShown);
    costPanel->SetActive(cost > 0);
    costText->SetText(std::to_string(cost));
    content->Show(entry);
}

// By the time of the answer this row may show another message.
void TranslateMessageListItem::TryTranslate() {
    // The entry still has its translation after a revert, so it is shown again with no request and
    // no charge.
    if (entry->translation) {
        entry->translationShown = true;
        return Refresh();
    }
    // The price is fixed before asking. By the time the answer arrives the translator has stored
    // it, and CostCharges would give 0.
    const int cost = CostCharges();
    if (charges->TotalCharges() < cost)
        return chargesOffer->Show();

    const auto finish = [this, asked = entry] {
        asked->isWaiting = false;
        GetComponentInParent<MessageList>()->ShowChanged(asked);
    };
    const auto translated = [this, asked = entry, cost, finish](const std::string& text) {
        // Both fields must be set before finish, which has the row drawn from them.
        asked->translation = text;
        asked->translationShown = true;
        finish();
        // Paid on success alone: a failure runs finish by itself, which ends the waiting and takes
        // nothing.
        if (cost > 0)
            charges->ConsumeCharges(cost);
    };
    // Set before the request goes out, so that Refresh hides the button and a second tap cannot
    // order and pay for the same text again.
    entry->isWaiting = true;
    Refresh();
    translator->Translate({}, Translator::Instance().CurrentLanguage(), entry->text, {this, translated},
                          {this, finish});
}

void TranslateMessageListItem::RevertToOriginal() {
    entry->translationShown = false;
    Refresh();
}

}
