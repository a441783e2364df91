/*
 * Declares the ways to hand an invitation to another app behind one interface. Callers give
 * ShareLink the full text, the bare url and a target, and the class behind it decides how, or
 * whether, it gets there. The Android class extends the standalone one and falls back on it, and
 * the iOS class takes over all that Android's does.
 */
#pragma once
#include "engine/core/Enum.h"

#include <string>

namespace kivo {

// A target added here does nothing until a ShareLink handles it: Android's switch passes unknown
// ones to the standalone version, which ignores them.
KIVO_ENUM(InvitationLinkShareAppTarget, ANY, SMS, EMAIL, WHATSAPP, MESSENGER, FACEBOOK, CLIPBOARD)

// Hands an invitation to another program, as far as the platform can. The text holds the address already.
class IInvitationLinkSharer {
public:
    virtual ~IInvitationLinkSharer() = default;
    virtual void ShareLink(const std::string& chooserTitle, const std::string& subject, const std::string& text,
                           const std::string& url, InvitationLinkShareAppTarget target) = 0;
};

// Mail and the clipboard.
class InvitationLinkSharerStandalone : public IInvitationLinkSharer {
public:
    void ShareLink(const std::string& chooserTitle, const std::string& subject, const std::string& text,
                   const std::string& url, InvitationLinkShareAppTarget target) override;
};

// Those, short messages and the share sheet.
class InvitationLinkSharerAndroid : public InvitationLinkSharerStandalone {
public:
    void ShareLink(const std::string& chooserTitle, const std::string& subject, const std::string& text,
                   const std::string& url, InvitationLinkShareAppTarget target) override;
};
class InvitationLinkSharerIOS : public InvitationLinkSharerAndroid {};

// Writes the subject, text and target to the log and opens nothing.
class InvitationLinkSharerDummy : public IInvitationLinkSharer {
public:
    void ShareLink(const std::string& chooserTitle, const std::string& subject, const std::string& text,
                   const std::string& url, InvitationLinkShareAppTarget target) override;
};

class LinkSharerUtils {
public:
    static void ShareViaSmsUrl(std::string_view phoneNumber, std::string_view message);
    static void ShareViaEmailUrl(std::string_view address, std::string_view subject, std::string_view body);
    static void CopyToClipboard(const std::string& text); // and says so
};

}
