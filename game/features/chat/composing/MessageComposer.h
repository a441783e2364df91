#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class ChargesCostProvider;
class ChargesManager;
class ChargesOfferShower;
class CollectableEmote;
class DialogManager;
class EmoteSelectionUI;
class MediaSender;
class MessageSender;
class VoiceRecordUI;
struct OutgoingMessage;

// The lower edge of every conversation: the line to write on, and photographs, recordings and emotes for charges.
class MessageComposer : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnEnable() override { Focus(); }
    void OnDisable() override;

    void SendTo(const std::shared_ptr<MessageSender>& addressee); // once, as the conversation opens
    void SetSendingMessages(bool allowed);
    void AllowSendingMessages() { SetSendingMessages(true); }
    void BlockSendingMessages() { SetSendingMessages(false); }
    void Focus();
    void SetHint(const std::string& hint) { placeholder->SetText(hint); }

private:
    void SendWhatWaits();
    void SendText();
    void GiveBack(const OutgoingMessage& message); // it didn't arrive: what was typed returns to the line
    bool CanPay(bool offersAtTheTable);            // offers charges to who can't; at a table there may be only a banner
    void TrySendEmote(const CollectableEmote& emote);
    void CountUploads(int difference);

    Ref<InputField> inputField;
    Ref<Text> placeholder, mediaCostText;
    Ref<Button> sendButton, galleryButton, cameraButton, emoteButton;
    Ref<SceneObject> controls, blockedNotice, uploadingSign;
    Ref<VoiceRecordUI> voiceRecordUI;
    Ref<EmoteSelectionUI> emoteSelection;
    int uploads = 0;
    bool offersChargesAtTheTable = true; // for recordings always

    ChargesManager* charges = nullptr;
    ChargesCostProvider* costs = nullptr;
    ChargesOfferShower* chargesOffer = nullptr;
    DialogManager* dialogManager = nullptr;
    MediaSender* media = nullptr;
    std::shared_ptr<MessageSender> sender;
};

}
