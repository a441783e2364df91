/*
 * Turns what the player does at the lower edge of a conversation into messages. Start wires the
 * buttons, and SendTo has to give it a sender before anything can go out. Words go straight to
 * that sender, while pictures and emotes pass CanPay here and go on through MediaSender, which
 * takes the charges. Words that fail come back through GiveBack, and pictures and recordings share
 * one count of running uploads.
 */
#include "game/features/chat/composing/MessageComposer.h"

#include "engine/phone/Device.h"
#include "game/features/chat/composing/EmoteSelectionUI.h"
#include "game/features/chat/composing/MessageSender.h"
#include "game/features/chat/voice/VoiceRecordUI.h"
#include "game/features/collections/charges/ChargesOffer.h"
#include "game/features/table_extras/chat/CollectableEmoteChatHelper.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/player/contacts/ChargesCostProvider.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/device/system/KivoCamera.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(MessageComposer)

void MessageComposer::Describe(Fields& f) {
    f("inputField", inputField).Required()("placeholder", placeholder).Required()("sendButton", sendButton).Required();
    f("galleryButton", galleryButton).Required()("cameraButton", cameraButton).Required();
    f("emoteButton", emoteButton).Required()("mediaCostText", mediaCostText).Required();
    f("controls", controls).Required()("blockedNotice", blockedNotice).Required();
    f("uploadingSign", uploadingSign).Required()("voiceRecordUI", voiceRecordUI).Required();
    f("emoteSelection", emoteSelection).Required();
    f("offersChargesAtTheTable", offersChargesAtTheTable);
    f("AllowSendingMessages", &MessageComposer::AllowSendingMessages);
    f("BlockSendingMessages", &MessageComposer::BlockSendingMessages);
}

void MessageComposer::Inject(Container& c) {
    c(charges, costs, chargesOffer, dialogManager, media);
}

void MessageComposer::Start() {
    sendButton->OnClick(this, &MessageComposer::SendWhatWaits);
    inputField->submitted.Subscribe(this, &MessageComposer::SendWhatWaits);
    for (const auto& [button, pick] : {std::pair(galleryButton, &KivoCamera::PickFromGallery),
                                       std::pair(cameraButton, &KivoCamera::TakePictureWithCamera)})
        button->OnClick(this, [this, pick = pick] {
            // Affordability is settled before the gallery or camera opens, but nothing is taken
            // yet: MediaSender::Send consumes the charges. The inner callback holds its own copy
            // of sender, so the picture goes to the conversation for which it was picked.
            if (CanPay(offersChargesAtTheTable))
                pick([media = media, to = sender, uploads = Callback<int>(this, &MessageComposer::CountUploads)](
                         const PixelImage& picture) { media->SendImage(picture, to, uploads); });
        });
    cameraButton->SetActive(Device::Current().platform != Platform::Android);
    emoteButton->OnClick(this, [this] { emoteSelection->Open(); });
    emoteSelection->OnEmoteSelected.Subscribe(this, &MessageComposer::TrySendEmote);
    mediaCostText->SetText(std::to_string(costs->MediaChargesCost()));
}

void MessageComposer::SendTo(const std::shared_ptr<MessageSender>& addressee) {
    sender = addressee;
    sender->OnFailed.Subscribe(this, &MessageComposer::GiveBack);
    // Recordings pass true whatever offersChargesAtTheTable says. giveBack is bound to the
    // recorder, so a recording that can't be uploaded returns there and not to the input line.
    voiceRecordUI->Set([this] { return CanPay(true); },
                       [media = media, to = sender, uploads = Callback<int>(this, &MessageComposer::CountUploads),
                        giveBack = Callback<const std::string&>(voiceRecordUI.Get(), &VoiceRecordUI::GiveBack)](
                           const std::string& recording) { media->SendVoice(recording, to, uploads, giveBack); });
}

void MessageComposer::OnDisable() {
    if (emoteSelection)
        emoteSelection->Close();
}

void MessageComposer::SetSendingMessages(bool allowed) {
    controls->SetActive(allowed);
    blockedNotice->SetActive(!allowed);
    // TrySendEmote doesn't ask whether sending is allowed, so a sheet left open would still send.
    if (!allowed)
        emoteSelection->Close();
}

// --- words

// A button took the keyboard with its click. After the return key the field lets go of it only when this has run.
void MessageComposer::Focus() {
    inputField->Activate();
    RunNextFrame([this] { inputField->Activate(); });
}

// A recorded clip goes before typed words. When one was sent, the words stay in the line for the
// next press.
void MessageComposer::SendWhatWaits() {
    if (!voiceRecordUI->TrySendRecordedClip())
        SendText();
    Focus();
}

void MessageComposer::SendText() {
    const std::string text = inputField->GetText();
    if (text.empty())
        return;
    // Media messages travel as text with this prefix, so typed words that begin with it are
    // refused. They stay in the line, as it hasn't been cleared yet.
    if (ChatMessageJsonBase::StartsWithPrefix(text))
        return LogUtil::LogWarning("Attempt to send msg {0} manually.", text);
    // Cleared before sending, because Send may fail at once and call GiveBack. In the other order
    // this line would wipe the words just given back.
    inputField->SetText({});
    sender->Send({text, {}});
}

// Media messages have an empty text and leave the line alone. If "hello" fails after "you" was
// typed, the line becomes "hello you" with the caret at its end.
void MessageComposer::GiveBack(const OutgoingMessage& message) {
    if (message.text.empty())
        return;
    const std::string typedSince = inputField->GetText();
    inputField->SetText(typedSince.empty() ? message.text : message.text + " " + typedSince);
    inputField->SetCaretPosition(inputField->GetText().size());
}

// --- media

bool MessageComposer::CanPay(bool offersAtTheTable) {
    // Only compares: at a cost of 3, a total of 3 passes and a total of 2 brings up an offer.
    if (charges->TotalCharges() >= costs->MediaChargesCost())
        return true;
    if (offersAtTheTable)
        dialogManager->CreateDialog<ChargesOfferDialog>();
    else
        chargesOffer->Show();
    return false;
}

// A count and not a flag, since uploads can overlap: with two running it goes 1, 2, 1, 0, and the
// sign stays until the last has ended.
void MessageComposer::CountUploads(int difference) {
    uploads += difference;
    uploadingSign->SetActive(uploads > 0);
}

void MessageComposer::TrySendEmote(const CollectableEmote& emote) {
    // Without enough charges the sheet stays open beneath the offer, so the player can pick again.
    if (!CanPay(offersChargesAtTheTable))
        return;
    AnimatedEmoteData data;
    data.EmoteName = CollectableEmoteChatHelper::GetPrivateChatEmoteStringData(emote);
    media->Send(ChatMessageJsonWithData(CustomJsonType::ANIMATED_EMOTE, data), "ChatMessageSent_AnimEmote", *sender);
    emoteSelection->Close();
    Focus();
}

}
