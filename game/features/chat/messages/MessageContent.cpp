/*
 * Fills a message bubble with text or with a media view made from the JSON in the entry's body.
 * Show sets the text on every call but builds media only for a new entry. ShowMedia picks the view
 * by type, and pictures and recordings go through Fetch, whose answer lands in ShowPicture or
 * ShowVoice. One media view is held at a time, and Replace is where it changes. A body that can't
 * be used ends in ShowUnknown, while a failed load sets isMissing for FetchAgain.
 */
#include "game/features/chat/messages/MessageContent.h"

#include "engine/draw/Pictures.h"
#include "engine/ui/Image.h"
#include "game/features/chat/composing/UploadDataHelper.h"
#include "game/features/chat/messages/AnimatedEmoteDisplay.h"
#include "game/features/chat/messages/ClubInvitationItem.h"
#include "game/features/chat/voice/AudioEncodingUtils.h"
#include "game/features/chat/voice/VoicePlayerUI.h"
#include "game/foundation/content/WebContentLoaderDisk.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/ui/text/KivoEmojiText.h"

namespace kivo {

KIVO_COMPONENT(MessageContent)

void MessageContent::Describe(Fields& f) {
    f("messageText", messageText).Required()("mediaRoot", mediaRoot).Required()("textColor", textColor);
}

void MessageContent::Inject(Container& c) {
    container = &c;
    c.WithId(loader, "ChatMessagesContentLoaderDiskWebOffers");
    c.Get<MainServerConnection>()->OnAuthenticated.Subscribe(this, &MessageContent::FetchAgain);
}

void MessageContent::Show(const std::shared_ptr<ChatEntry>& entry) {
    const bool isDeleted = entry->clubMessage && entry->clubMessage->MessageDeleted;
    const bool hasMedia = !isDeleted && !entry->body.empty();
    messageText->SetActive(!hasMedia);
    mediaRoot->SetActive(hasMedia);
    messageText->SetFontStyle(isDeleted ? FontStyle::Italic : FontStyle::Normal);
    messageText->SetColor(isDeleted ? Color{0.5597f, 0.5597f, 0.5597f, 1} : textColor);
    // translationShown has to wait until translation holds a value, as the text is taken from it
    // here.
    if (isDeleted)
        messageText->SetText(LocText::MESSAGE_DELETED_BY_ADMIN_TEXT());
    else if (!hasMedia)
        ShowWritten(*messageText, entry->translationShown ? *entry->translation : entry->text);

    // The same entry shown again keeps its media view, so a change of its text or translation
    // doesn't start a load over.
    if (std::exchange(shown, entry) == entry)
        return;
    isUnknown = isMissing = false;
    Replace(nullptr);
    if (hasMedia && !ShowMedia())
        ShowUnknown();
}

Ref<SceneObject> MessageContent::Replace(const char* view) {
    if (media)
        media->Destroy();
    return media = view ? container->Instantiate(std::string("UI/Chat/Media/") + view, mediaRoot.Get()) : nullptr;
}

bool MessageContent::ShowMedia() {
    const auto kind = ChatMessageJson::FromText(shown->body);
    if (!kind)
        return false;
    switch (kind->Type) {
    case CustomJsonType::DEPRECATED_IMAGE:
    case CustomJsonType::IMAGE:
        // The view comes before the request, because Fetch ties the answer to the current media.
        Replace("Picture");
        return Fetch(&MessageContent::ShowPicture);
    case CustomJsonType::VOICE:
        Replace("Waiting");
        return Fetch(&MessageContent::ShowVoice);
    case CustomJsonType::CLUB_JOIN_SUGGESTION: {
        const auto invitation = ChatMessageJsonWithData<ClubJoinSuggestionData>::FromText(shown->body);
        // ClubInvitationItem reads the sender's fields straight away, so a message without an
        // author can't have this view.
        if (!invitation || !shown->author || shown->clubMessage)
            return false;
        Replace("Invitation")->GetComponent<ClubInvitationItem>()->Set(shown->author, invitation->DataT);
        return true;
    }
    case CustomJsonType::ANIMATED_EMOTE: {
        const auto emote = ChatMessageJsonWithData<AnimatedEmoteData>::FromText(shown->body);
        // An emote that Set doesn't find makes it return false, and ShowUnknown then replaces the
        // view just made.
        return emote && Replace("Emote")->GetComponent<AnimatedEmoteDisplay>()->Set(emote->DataT);
    }
    }
    return false;
}

// Any other address, and a way out of the uploads' folder, would be asked in the reader's name.
static bool IsUpload(std::string_view url) {
    const std::string folder = UploadDataHelper::Folder();
    // Each address begins with an empty folder, so without this check an empty one would let them
    // all through.
    if (folder.empty() || !url.starts_with(folder))
        return false;
    // The folder's last character stays in: with a folder ending in "up/", an address that goes on
    // with "../x" leaves "/../x", where "/." is found.
    url.remove_prefix(folder.size() - 1);
    return url.find("/.") == url.npos && url.find("/%") == url.npos && url.find('\\') == url.npos;
}

// The answer belongs to the view that waits for it, and is dropped with that.
bool MessageContent::Fetch(void (MessageContent::*show)(const std::string& bytes)) {
    const auto body = ChatMessageJsonWithUrl::FromText(shown->body);
    if (!body || !IsUpload(body->Url))
        return false;
    const auto arrived = [this, show](const ContentBytes& bytes) {
        if (bytes)
            std::invoke(show, this, *bytes);
        else
            isMissing = true;
    };
    loader->LoadContent(body->Url, {media.Get(), arrived}, WebContentLoader::DEFAULT_TIMEOUT_SECS, true);
    return true;
}

void MessageContent::FetchAgain() {
    // Cleared before asking, so that another failure can set it again. ShowMedia's result can be
    // ignored, as the body has passed its checks before.
    if (std::exchange(isMissing, false))
        ShowMedia();
}

void MessageContent::ShowPicture(const std::string& bytes) {
    const bool isPhotograph = bytes.starts_with("\xFF\xD8") || bytes.starts_with("\x89PNG"); // drawings can be endless
    const PixelImage pixels = isPhotograph ? DecodePicture(bytes) : PixelImage();
    if (pixels.IsEmpty())
        return ShowUnknown();
    const std::shared_ptr<Texture> texture = Texture::FromImage(UploadDataHelper::Shrink(pixels));
    const Ref<LayoutElement> frame = media->GetComponent<LayoutElement>();
    const float aspect = static_cast<float>(texture->Width()) / static_cast<float>(texture->Height());
    // A texture of 400 by 100 has an aspect of 4, which is held at 1.8: at a height of 200 the
    // frame becomes 360 wide.
    frame->preferredWidth = frame->preferredHeight * std::clamp(aspect, 0.5f, 1.8f); // its height stays: nothing jumps
    Layout::Mark(media->GetRect());
    const Ref<Image> picture = media->GetComponent<Image>();
    picture->SetSprite(Sprite::FromTexture(texture));
    // The first child of the Picture template has to be the part that goes once the picture is
    // there.
    media->GetTransform().Child(0).SetActive(false);
}

void MessageContent::ShowVoice(const std::string& bytes) {
    if (!AudioEncodingUtils::HasPlayableLength(bytes))
        return ShowUnknown();
    // The player takes the place of the Waiting view made in ShowMedia.
    Replace("Voice")->GetComponent<VoicePlayerUI>()->Set(bytes);
}

void MessageContent::ShowUnknown() {
    if (shown->clubMessage)
        LogUtil::LogError("Message {0} was passed as media attachment but could not be parsed correctly.", shown->id);
    else
        LogUtil::LogWarning("Message {0} has kivo prefix but could not be parsed correctly.", shown->id);
    isUnknown = true;
    Replace("Unknown");
}

}
