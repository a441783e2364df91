#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/player/contacts/ChatMessageJson.h"

namespace kivo {

class ChargesCostProvider;
class ChargesManager;
class ChargesOfferShower;
class CollectableEmote;
class EmoteSelectionUI;
class IUploadDataHelper;
class VoiceRecordUI;
struct PixelImage;

// The lower edge of every conversation: the line to write on, and photographs, recordings and emotes for charges.
class MessageComposer : public KivoBehaviour {
public:
    struct Outgoing {
        std::string text, body; // one of them
    };

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnEnable() override { Focus(); }
    void OnDisable() override;

    void SetSendingMessages(bool allowed);
    void Focus();
    void SetHint(const std::string& hint) { placeholder->SetText(hint); }
    void GiveBack(const Outgoing& message); // it didn't arrive: what was typed returns to the line

    Event<const Outgoing&> OnSend;

private:
    void SendWhatWaits();
    bool CanPay(); // offers charges to who can't
    void SendImage(const PixelImage& picture);
    void SendVoice(const std::string& recording);
    void TrySendEmote(const CollectableEmote& emote);
    void SendMedia(const ChatMessageJson& body, const char* analyticsEvent);
    Callback<const std::string&> SendingWhenUploaded(CustomJsonType type, const char* analyticsEvent);
    Callback<> UploadFailing(const char* problem);
    void CountUpload(int difference);

    Ref<InputField> inputField;
    Ref<Text> placeholder, mediaCostText;
    Ref<Button> sendButton, galleryButton, cameraButton, emoteButton;
    Ref<SceneObject> controls, blockedNotice, uploadingSign;
    Ref<VoiceRecordUI> voiceRecordUI;
    Ref<EmoteSelectionUI> emoteSelection;
    int uploads = 0;

    ChargesManager* charges = nullptr;
    ChargesCostProvider* costs = nullptr;
    ChargesOfferShower* chargesOffer = nullptr;
    IUploadDataHelper* uploader = nullptr;
};

}
