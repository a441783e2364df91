/*
 * Passes an invitation on to another app, by opening an sms: or mailto: address, through the share
 * sheet, or over the clipboard. The target picks the way: the Android version handles short
 * messages and the share sheet itself and leaves the rest to the standalone one, which knows mail
 * and the clipboard. LinkSharerUtils builds the addresses and escapes what goes into them.
 */
#include "game/player/contacts/invitations/InvitationLinkSharer.h"

#include "engine/core/Input.h"
#include "engine/phone/Phone.h"
#include "game/foundation/helpers/UrlEscape.h"
#include "game/localization/LocText.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/device/system/KivoUrlOpener.h"

namespace kivo {

using ShareTarget = InvitationLinkShareAppTarget;

// Escaping keeps an & in the text from ending the body: a&b becomes a%26b. An empty number, as
// ShareLink passes, leaves the address without a recipient.
void LinkSharerUtils::ShareViaSmsUrl(std::string_view phoneNumber, std::string_view message) {
    KivoUrlOpener::Open(Format("sms:{0}?body={1}", EscapeAsUriData(phoneNumber), EscapeAsUriData(message)));
}

void LinkSharerUtils::ShareViaEmailUrl(std::string_view address, std::string_view subject, std::string_view body) {
    KivoUrlOpener::Open(Format("mailto:{0}?subject={1}&body={2}", EscapeAsUriData(address), EscapeAsUriData(subject),
                               EscapeAsUriData(body)));
}

void LinkSharerUtils::CopyToClipboard(const std::string& text) {
    Input::SetClipboard(text);
    Banners::DisplayNotification(LocText::INVITATION_LINK_COPIED_NOTIFICATION());
}

// Mail gets the text, the clipboard the bare url. Other targets do nothing, and the caller isn't
// told.
void InvitationLinkSharerStandalone::ShareLink(const std::string&, const std::string& subject, const std::string& text,
                                               const std::string& url, ShareTarget target) {
    if (target == ShareTarget::EMAIL)
        LinkSharerUtils::ShareViaEmailUrl({}, subject, text);
    else if (target == ShareTarget::CLIPBOARD)
        LinkSharerUtils::CopyToClipboard(url);
}

void InvitationLinkSharerAndroid::ShareLink(const std::string& chooserTitle, const std::string& subject,
                                            const std::string& text, const std::string& url, ShareTarget target) {
    const auto shareSheet = [&](const char* package) {
        Phone::Current().otherApps.Share({{}, subject, text, package});
    };
    switch (target) {
    case ShareTarget::SMS:
        return LinkSharerUtils::ShareViaSmsUrl({}, text);
    case ShareTarget::WHATSAPP:
        return shareSheet("com.whatsapp");
    case ShareTarget::MESSENGER:
    // FACEBOOK goes to Messenger as well: com.facebook.orca is the package of that app.
    case ShareTarget::FACEBOOK:
        return shareSheet("com.facebook.orca");
    case ShareTarget::ANY:
        return shareSheet("");
    // EMAIL and CLIPBOARD come here.
    default:
        return InvitationLinkSharerStandalone::ShareLink(chooserTitle, subject, text, url, target);
    }
}

void InvitationLinkSharerDummy::ShareLink(const std::string&, const std::string& subject, const std::string& text,
                                          const std::string&, ShareTarget target) {
    Log::Info(Format("ShareLink {0} - {1} - {2}", subject, text, target));
}

}
