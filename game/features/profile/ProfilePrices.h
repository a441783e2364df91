#pragma once

namespace kivo {

class Container;

// What changes of the profile cost in charges. They grow with the changes that were made on this device.
class ProfilePrices {
public:
    static constexpr char UploadsKey[] = "UploadPhotoAvatarDialogpk";

    static int OfName();
    static int OfPhoto();

    // Where the charges don't suffice, the player is told and led to the store.
    static bool CanPay(Container& scene, int price);
    static void Pay(Container& project, int price, const char* countKey); // once the server has agreed
};

}
