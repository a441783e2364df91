#pragma once
#include "engine/phone/PhonePanel.h"

#include <filesystem>

namespace kivo {

// Camera and gallery. Both answer the path of a picture file, an empty one when the player gives up.
class PhonePictures : public AskingService {
public:
    void TakePicture(Callback<const std::string&> onDone); // the camera sees a painted landscape
    void PickFromGallery(Callback<const std::string&> onDone);

    // Steering. The camera is answered "Take the picture" or "Cancel", the gallery a file's name or "Cancel". The
    // gallery shows what the camera took and the newest files of the user's own picture folder.
    static std::filesystem::path Folder();       // what the camera took
    static std::string Paint();                  // one more picture there; empty where the disk refuses
    static std::string View(std::size_t number); // a PNG; equal numbers show the same view
};

}
