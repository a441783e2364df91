#pragma once

namespace kivo {

class Container;
class OpenChange;

// What changes of the profile cost in charges. They grow with the changes that were made on this device.
class ProfilePrices {
public:
    static constexpr char UploadsKey[] = "UploadPhotoAvatarDialogpk";

    static int OfName();
    static int OfPhoto();

    // Where the charges don't suffice, the player is told and led to the store. While the last change is under way
    // none is sent: its answer may be late, and whoever tries again would pay for both.
    static bool CanPay(Container& scene, int price);
    static void Sent(const std::shared_ptr<OpenChange>& change);
    static void Pay(Container& project, int price, const char* countKey); // once the server has agreed
};

}
