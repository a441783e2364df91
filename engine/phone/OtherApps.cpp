/*
 * Leads the player out of the program, or shows what would have happened. Launch and LaunchMail go
 * through OpenAddress, which picks the desktop or a notice on the panel. Share and AskForReview
 * put a question on the panel instead.
 */
#include "engine/phone/OtherApps.h"
#include "engine/core/Input.h"
#include "engine/draw/Window.h"

#include <SDL.h>
#include <filesystem>
#include <sstream>

namespace kivo {

// Links are handed to this program, and SDL doesn't tell when it is missing.
static bool DesktopOpensLinks() {
    const char* path = SDL_getenv("PATH");
    std::istringstream folders(path ? path : "");
    // With an error code, a folder that can't be read counts as one without the program and throws
    // nothing.
    std::error_code unreadable;
    for (std::string folder; std::getline(folders, folder, ':');)
        if (std::filesystem::exists(std::filesystem::path(folder) / "xdg-open", unreadable))
            return true;
    return false;
}

// An empty address means that there is nothing to open instead, so Launch shows only a notice with
// the package's name.
OtherApps::OtherApps()
    : installed{
          {"com.google.android.gm", "https://mail.google.com/"}, {"com.whatsapp", ""}, {"com.facebook.orca", ""}} {}

void OtherApps::OpenAddress(const std::string& address) {
    // Kept whole and before any choice, whichever way the address goes afterwards.
    lastAddress = address;
    const bool isForDesktop =
        address.starts_with("https://") || address.starts_with("http://") || address.starts_with("mailto:");
    const bool wantsDesktop = isForDesktop && Window::IsOnDisplay();
    // The folders are searched only when the desktop is wanted at all. Once SDL has been asked, a
    // failure is logged and no notice follows.
    if (wantsDesktop && DesktopOpensLinks()) {
        if (SDL_OpenURL(address.c_str()) != 0)
            Log::Warning(std::string("The desktop didn't open a link: ") + SDL_GetError());
        return;
    }
    // Its query may hold a code, and a notice can end in the log.
    PhonePanel::Show(wantsDesktop ? "This desktop opens no links" : "Opens another app",
                     address.substr(0, address.find('?')));
}

void OtherApps::Launch(const std::string& package) {
    const auto found = installed.find(package);
    if (found == installed.end())
        return;
    if (found->second.empty())
        PhonePanel::Show("Opens another app", package);
    else
        OpenAddress(found->second);
}

void OtherApps::LaunchMail() {
    // A bare "mailto:" names no receiver but still counts as an address for the desktop.
    OpenAddress("mailto:");
}

void OtherApps::Share(const Shared& what) {
    const std::string to = what.package.empty() ? std::string() : "\n→ " + what.package;
    Ask({what.title.empty() ? "Share" : what.title, what.subject + "\n" + what.text + to, {"Copy the text", "Close"}},
        [text = what.text](int choice) {
            if (choice == 0)
                Input::SetClipboard(text);
        });
}

void OtherApps::AskForReview() {
    // The answer changes nothing here.
    Ask({"Store", "How do you like this game?", {"★★★★★", "★★★", "★", "Not now"}}, [](int) {});
}

}
