/*
 * Plays the camera and the gallery with files on disk. The camera paints a landscape from a drawn
 * number, encodes it as PNG and stores it in the phone's folder. The gallery collects the newest
 * pictures from that folder and from the user's own, offers their names through Ask and turns the
 * chosen position back into a path.
 */
#include "engine/phone/PhonePictures.h"
#include "engine/core/Repeatable.h"
#include "engine/draw/Pictures.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Files.h"

#include <cstdlib>
#include <glib.h>

namespace kivo {

namespace fs = std::filesystem;

fs::path PhonePictures::Folder() {
    return DataFolder::Persistent() / "phone" / "pictures";
}

// Hills under a sun, in colours of their own, so that two pictures can be told apart.
std::string PhonePictures::View(std::size_t number) {
    constexpr int width = 640, height = 480;
    // Only the last three decimal digits count: 250 and 1250 both give a mood of 0.25, which puts
    // the sun at 640 * (0.2 + 0.15) = 224 pixels from the left.
    const float mood = static_cast<float>(number % 1000) / 1000;
    const float sunX = width * (0.2f + 0.6f * mood), sunY = height * 0.3f;
    PixelImage image{width, height, {}};
    image.pixels.reserve(width * height * 4);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const float depth = static_cast<float>(y) / height;
            // Rows count from the top. The ridge swings between 0.54 and 0.70 of the height, about
            // rows 259 to 336, while the sun ends at 144 + 46 = 190 and so stays clear of it.
            const float hill = height * (0.62f + 0.08f * std::sin(static_cast<float>(x) * 0.011f + mood * 9));
            const bool isSun = std::hypot(static_cast<float>(x) - sunX, static_cast<float>(y) - sunY) < 46;
            float red = 90 + 120 * mood + 60 * depth, green = 150 + 60 * depth, blue = 235 - 90 * mood;
            if (isSun)
                red = 255, green = 235, blue = 150;
            else if (static_cast<float>(y) > hill)
                red = 60 + 40 * mood, green = 150 - 70 * (depth - 0.6f), blue = 70;
            for (const float part : {red, green, blue, 255.0f})
                image.pixels.push_back(static_cast<std::uint8_t>(std::clamp(part, 0.0f, 255.0f)));
        }
    return EncodePng(image);
}

std::string PhonePictures::Paint() {
    // The first draw chooses the view; the second only names the file.
    const std::string picture = View(Repeatable::Draw());
    const fs::path file = Folder() / ("picture-" + std::to_string(Repeatable::Draw()) + ".png");
    return WriteFile(file, picture) ? file.string() : std::string();
}

void PhonePictures::TakePicture(Callback<const std::string&> onDone) {
    Ask({"Camera", "A fine view.", {"Take the picture", "Cancel"}},
        [onDone](int choice) { onDone(choice == 0 ? Paint() : std::string()); });
}

static void AddNewest(std::vector<fs::path>& files, const fs::path& folder, std::size_t most) {
    std::vector<std::pair<fs::file_time_type, fs::path>> found;
    std::error_code problem;
    // Errors land in problem instead of being thrown: a missing folder gives no files, and a
    // failure halfway keeps what was found before it.
    for (fs::directory_iterator entry(folder, problem), end; !problem && entry != end; entry.increment(problem)) {
        std::string kind = entry->path().extension().string();
        std::transform(kind.begin(), kind.end(), kind.begin(), [](unsigned char c) { return std::tolower(c); });
        std::error_code unreadable;
        // A file whose time can't be read gets the earliest possible time and so sorts behind the
        // others.
        if (kind == ".png" || kind == ".jpg" || kind == ".jpeg")
            found.emplace_back(entry->last_write_time(unreadable), entry->path());
    }
    // Sorting through reverse iterators puts the newest first; equal times are decided by path.
    std::sort(found.rbegin(), found.rend());
    for (std::size_t i = 0; i < std::min(most, found.size()); ++i)
        files.push_back(found[i].second);
}

void PhonePictures::PickFromGallery(Callback<const std::string&> onDone) {
    std::vector<fs::path> files;
    AddNewest(files, Folder(), 4);
    // GLib returns null where the user has no such directory configured; only then is the folder
    // below HOME tried.
    if (const char* theirs = g_get_user_special_dir(G_USER_DIRECTORY_PICTURES)) // "Bilder", "Images" …
        AddNewest(files, theirs, 8);
    else if (const char* home = std::getenv("HOME"))
        AddNewest(files, fs::path(home) / "Pictures", 8);
    // With no picture anywhere one is painted, so that there is something to choose. If that fails
    // too, "Cancel" is the only choice.
    if (files.empty())
        if (const std::string painted = Paint(); !painted.empty())
            files.push_back(painted);

    PhoneQuestion question{"Gallery", "Choose a picture.", {}};
    for (const fs::path& file : files)
        question.choices.push_back(file.filename().string());
    // Being last, this is also what the back key chooses, since refusal is left unset.
    question.choices.push_back("Cancel");
    // The list is captured by value because the answer comes after this function has returned.
    Ask(question, [files, onDone](int choice) {
        // With three files "Cancel" is choice 3, which fails the bound and gives the empty path. A
        // negative choice would turn into a huge number and end the same way.
        const auto index = static_cast<std::size_t>(choice);
        onDone(index < files.size() ? files[index].string() : std::string());
    });
}

}
