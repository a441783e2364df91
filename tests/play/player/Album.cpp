#include "tests/play/player/Album.h"

#include "engine/core/World.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "game/localization/Translator.h"
#include "game/services/banners/InGameNotification.h"
#include "game/ui/dialogs/DialogManager.h"
#include "tests/play/player/Sight.h"

#include <fstream>

namespace kivo::play::album {

namespace {

const char* Folder() {
    return std::getenv("KIVO_ALBUM");
}

// The other players of a journey are processes that it started, and find its name there.
std::string Journey() {
    const char* name = std::getenv("KIVO_JOURNEY");
    return name ? name : "table";
}

void Reshape(int width, int height) {
    Screen::SetSize(width, height);
    Canvas::UpdateAll();
}

// Best fit shrinks what is too high, and a line needs a little more than its letters do.
bool LeavesItsBox(Text& text) {
    const TextLayout& layout = text.GetLayout();
    const Vec2 beyond = layout.Size() - text.GetRect().GetRect().size;
    const bool isCut = text.GetStyle().clipHeight && !text.GetStyle().bestFit &&
        text.PreferredSize(text.GetRect().GetRect().size.x).y > layout.Size().y + 1;
    return isCut || beyond.x > 4 || beyond.y > 0.6f * layout.ChosenSize();
}

}

bool IsWanted() {
    return Folder();
}

bool TakesPictures() {
    return IsWanted() && !std::getenv("KIVO_SURVEY");
}

std::vector<std::string> RawTextKeys() {
    std::vector<std::string> keys;
    for (const Ref<Text>& text : sight::Texts()) {
        const std::string& shown = text->GetText();
        if (shown.find('_') != shown.npos && Translator::Instance().HasKey(shown))
            keys.push_back(shown + " in " + text->Owner().Path());
    }
    return keys;
}

std::vector<std::string> Blemishes() {
    std::vector<std::string> found;
    for (const Ref<Text>& text : sight::Texts())
        if (!text->GetComponentInParent<InputField>() && LeavesItsBox(*text))
            found.push_back(text->Owner().Path() + " has no room for \"" + text->GetText().substr(0, 60) + "\"");
    const Rect window{{0, 0}, {Screen::Width(), Screen::Height()}};
    for (const Ref<Selectable>& button : World::Current().FindAll<Selectable>()) {
        const SceneObject& object = button->Owner();
        const bool isClipped = object.GetComponentInParent<ScrollView>() || object.GetComponentInParent<RectMask>();
        const Ref<Canvas> canvas =
            object.GetComponentInParent<Canvas>(); // switched off behind a dialog that covers all
        const Ref<IDialog> dialog = object.GetComponentInParent<IDialog>();
        const bool slides = object.GetComponentInParent<InGameNotificationBase>() ||
            (dialog && dialog->CurrentState() != DialogState::SHOWN);
        if (!isClipped && !slides && (!canvas || canvas->IsActiveAndEnabled()) && button->IsInteractable() &&
            sight::IsShown(object) && !window.Contains(sight::OnScreen(object).Center()))
            found.push_back(object.Path() + " stands outside the window");
    }
    return found;
}

void Remark(const std::string& line) {
    if (IsWanted())
        std::ofstream(std::filesystem::path(Folder()) / "report.txt", std::ios::app) << line + "\n";
}

void Shoot(const std::string& name, bool again) {
    static std::set<std::string> taken, pictured, remarked;
    if (!IsWanted())
        return;
    const std::filesystem::path folder = Folder();
    std::filesystem::create_directories(folder);
    const bool isNew = taken.insert(name).second;
    if (isNew)
        std::ofstream(folder / "contents.txt", std::ios::app) << name + ": " + Journey() + "\n";

    const auto examine = [&](const std::string& view, bool isWorthAPicture) {
        for (std::string blemish : Blemishes()) {
            std::replace(blemish.begin(), blemish.end(), '\n', ' ');
            if (!remarked.insert(blemish).second)
                continue;
            Remark(view + ": " + blemish);
            isWorthAPicture = true;
        }
        if (isWorthAPicture)
            WritePng(Screen::Capture(), folder / (view + ".png"));
    };
    if (isNew && TakesPictures() && !std::filesystem::exists(folder / (name + ".png")))
        pictured.insert(name);
    examine(name, (isNew || again) && pictured.contains(name));
    if (!isNew || TakesPictures())
        return;
    const int width = Screen::Width(), height = Screen::Height();
    for (const auto& [shape, wide] : {std::pair("4x3", height * 4 / 3), {"21x9", height * 21 / 9}}) {
        Reshape(wide, height);
        examine(name + "_at_" + shape, false);
    }
    Reshape(width, height);
}

}
