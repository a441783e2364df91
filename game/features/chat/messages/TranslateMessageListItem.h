/*
 * Declares the row part that offers a translation for a price in charges. Set must come before the
 * other calls, since they read the entry it stores.
 */
#pragma once
#include "engine/ui/Button.h"
#include "game/features/chat/messages/MessageContent.h"

namespace kivo {

class ChargesManager;
class ChargesOfferShower;
class ITranslator;

// Beside a bubble: turns its words into the player's language and back. What was translated once is free.
class TranslateMessageListItem : public KivoBehaviour {
public:
    // Used where the remote configuration gives no price of its own.
    static constexpr int DEFAULT_TRANSLATION_COST_CHARGES = 1;

    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    void Set(const std::shared_ptr<ChatEntry>& message);
    void TryTranslate();
    void RevertToOriginal();

private:
    int CostCharges() const;
    void Refresh();

    Ref<MessageContent> content;
    Ref<SceneObject> translateButton, oryginalButton, progress, costPanel;
    Ref<Text> costText;
    // Shared with the list, and holds the waiting and translation flags, so they outlast this
    // row's turn at showing the message.
    std::shared_ptr<ChatEntry> entry;
    int translationBaseCostCharges = DEFAULT_TRANSLATION_COST_CHARGES;

    ChargesManager* charges = nullptr;
    ChargesOfferShower* chargesOffer = nullptr;
    ITranslator* translator = nullptr;
};

}
