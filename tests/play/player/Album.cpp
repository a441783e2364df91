/*
 * Records the screens of a journey in the folder that KIVO_ALBUM names: pictures, a list of their
 * names, the buttons seen and pressed, and remarks about layout. Without that variable nothing is
 * written, while RawTextKeys and Blemishes can still be asked for their findings. NotePlayer and
 * NoteTouch keep the state from which each picture's moment is told. Shoot joins the parts: it
 * notes the reachable buttons, looks for blemishes and saves a picture when one is due or
 * something new was found. With KIVO_SURVEY set, ordinary pictures are left out, and unless its
 * value begins with 0, new screens are also examined in two other window shapes.
 */
#include "tests/play/player/Album.h"

#include "engine/core/World.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "game/services/banners/InGameNotification.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "tests/play/player/Sight.h"

#include <fstream>
#include <regex>

namespace kivo::play::album {

namespace {

// Null when the variable is not set. AddLine builds a path from it unchecked, so whoever leads
// there has to ask IsWanted or TakesPictures first.
const char* Folder() {
    return std::getenv("KIVO_ALBUM");
}

// The other players of a journey are processes that it started, and find its name there.
std::string Journey() {
    const char* name = std::getenv("KIVO_JOURNEY");
    return name ? name : "table";
}

// Counted in NoteTouch even when no album is wanted, and never reset, so the number runs through
// the whole process.
int touches = 0;
bool isNewcomer = false;

// After which touch a screen stands there. Newcomers' and other players' don't count: they have nobody in a hurry.
std::string Moment() {
    return isNewcomer || std::getenv("KIVO_OTHER_PLAYER") ? "-" : std::to_string(touches);
}

// Opens, appends and closes for each line, because the other players' processes may write to the
// same files.
void AddLine(const char* file, const std::string& line) {
    std::ofstream(std::filesystem::path(Folder()) / file, std::ios::app) << line + "\n";
}

// The nearest dialog above the object gives the name; what belongs to no dialog is filed under the
// active scene.
std::string ScreenOf(const SceneObject& object) {
    const Ref<IDialog> dialog = object.GetComponentInParent<IDialog>();
    return dialog ? dialog->Name() : Scenes::ActiveName();
}

// "SettingsDialog/LanguageButton seen". One number stands for all: of what lists repeat, one has to be pressed.
void NoteButton(const SceneObject& button, const char* what) {
    static std::set<std::string> noted;
    const std::string parent = button.Parent() ? button.Parent()->Name() + "/" : "";
    std::string line = ScreenOf(button) + ": " + parent + button.Name() + " " + what;
    // Replaced before the comparison, so "Item_4" and "Item_7" both become "Item_#" and give one
    // line. The word at the end is part of it, so a button can be noted once as seen and once as
    // pressed.
    line = std::regex_replace(line, std::regex("[0-9]+"), "#");
    if (noted.insert(line).second)
        AddLine("buttons.txt", line);
}

bool IsForTesters(const std::string& path) {
    return path.find("Debug") != path.npos;
}

// The canvases are updated at once, so that what is measured next already has the new size.
void Reshape(int width, int height) {
    Screen::SetSize(width, height);
    Canvas::UpdateAll();
}

// Best fit shrinks what is too high, and a line needs a little more than its letters do.
bool LeavesItsBox(Text& text) {
    const TextLayout& layout = text.GetLayout();
    const Vec2 beyond = layout.Size() - text.GetRect().GetRect().size;
    // A shortened text always fits its box, so it is asked how high it would be in full at this
    // width. Otherwise 4 units too wide are forgiven, and 0.6 of the letter size in height: 18 for
    // letters of 30.
    const bool isCut = text.GetStyle().shorten && !text.GetStyle().bestFit &&
        text.PreferredSize(text.GetRect().GetRect().size.x).y > layout.Size().y + 1;
    return isCut || beyond.x > 4 || beyond.y > 0.6f * layout.ChosenSize();
}

// In a window of 1920 x 1080, whichever way it is turned.
float PixelsHigh(Text& text) {
    // Measures the box's side on the screen as a distance, so turning doesn't matter, scales it to
    // a height of 1080 and divides by the box's own height. A box 50 high that covers 25 pixels of
    // a 540 window counts as 50, so letters of 30 stay 30. The lower bound of 1 avoids dividing by
    // zero for flat boxes.
    const RectTransform& place = text.GetRect();
    const Vec2 low = RectTransformUtils::GetRectScreenPosition(place, {0, 0});
    const Vec2 high = RectTransformUtils::GetRectScreenPosition(place, {0, 1});
    const float shown = glm::distance(low, high) * 1080 / static_cast<float>(Screen::Height());
    return text.GetLayout().ChosenSize() * shown / std::max(place.GetRect().size.y, 1.0f);
}

// Texts that are hard to read. What grows or flies is small for a while: one counts when it was as high at the last
// look.
std::vector<std::string> SmallTexts() {
    // Remembers each path's height between calls. A path met for the first time yields 0, which
    // never equals a height above 1, so a text can be reported at its second look at the earliest.
    // A steady 18 is reported then, while 19.5 still passes.
    static std::map<std::string, float> before;
    constexpr float readable = 20;
    std::vector<std::string> found;
    for (const Ref<Text>& text : sight::Texts()) {
        const std::string path = text->Owner().Path();
        const float height = PixelsHigh(*text);
        if (height > 1 && height < readable - 0.5f && before[path] == height && !IsForTesters(path))
            found.push_back(Format("{0} is only {1:0} pixels high", path, height));
        // Stored for every text, reported or not; otherwise one that has stopped growing would
        // never match its last height.
        before[path] = height;
    }
    return found;
}

// What of a text has letters, if they stand in its middle.
Rect Letters(Text& text) {
    // Shrinks the box around its centre to the share that the layout fills: a text 100 wide in a
    // box of 200 gives the middle half. The share is capped at 1, so the result never exceeds the
    // box.
    const Rect place = sight::OnScreen(text.Owner());
    const Vec2 share = glm::min(text.GetLayout().Size() / glm::max(text.GetRect().GetRect().size, Vec2(1)), Vec2(1));
    return {place.Center() - place.size * share / 2.0f, place.size * share};
}

const SceneObject* RootOf(const SceneObject& object) {
    const SceneObject* root = &object;
    while (root->Parent())
        root = root->Parent();
    return root;
}

// What slides in or out is beyond an edge for a while.
bool IsOnSomethingMoving(const SceneObject& object) {
    for (const SceneObject* above = object.Parent(); above; above = above->Parent())
        if (Tween::IsActive(above->GetTransform()))
            return true;
    return false;
}

// Rectangles that merely share an edge do not overlap, as the comparisons are strict.
bool Overlap(const Rect& a, const Rect& b) {
    return a.min.x < b.Max().x && b.min.x < a.Max().x && a.min.y < b.Max().y && b.min.y < a.Max().y;
}

// The foremost dialog's title, if it can't be read because of a notice.
std::vector<std::string> CoveredTitles() {
    std::vector<std::string> found;
    const Ref<IDialog> foremost = sight::Foremost();
    for (const Ref<SceneObject>& notice : sight::FindAll("Banner"))
        for (const char* name : {"barTitle", "frameTitle"})
            for (const Ref<SceneObject>& title : sight::FindAll(name))
                if (const Ref<Text> text = title->GetComponent<Text>(); text &&
                    Overlap(Letters(*text), sight::OnScreen(*notice)) &&
                    title->GetComponentInParent<IDialog>() == foremost)
                    found.push_back(ScreenOf(*title) + " has a notice over its title");
    return found;
}

}

bool IsWanted() {
    return Folder();
}

// Any value of KIVO_SURVEY turns ordinary pictures off, even "0". Shoot still saves one for a new
// blemish.
bool TakesPictures() {
    return IsWanted() && !std::getenv("KIVO_SURVEY");
}

void NotePlayer(bool isNew) {
    isNewcomer = isNew;
}

void NoteTouch(Vec2 at) {
    ++touches;
    if (!IsWanted())
        return;
    // The hit may be a label or picture inside a button, so the nearest object above that handles
    // the press is looked up, and noted only if it is selectable.
    if (const SceneObject* taker = Events::FindHandler<PointerDownHandler>(EventSystem::HitAt(at).object))
        if (taker->GetComponent<Selectable>())
            NoteButton(*taker, "pressed");
}

std::vector<std::string> RawTextKeys() {
    std::vector<std::string> keys;
    for (const Ref<Text>& text : sight::Texts()) {
        // Finds keys that were shown untranslated: "YES_BUTTON" matches, "Buy" or "60,000" do not.
        // Looking for an underscore first spares most texts the slower expression.
        static const std::regex key("[A-Z0-9]+(_[A-Z0-9]+)+");
        const std::string& shown = text->GetText();
        if (shown.find('_') != shown.npos && !IsForTesters(text->Owner().Path()) && std::regex_match(shown, key))
            keys.push_back(shown + " in " + text->Owner().Path());
    }
    return keys;
}

std::vector<std::string> Blemishes() {
    std::vector<std::string> found;
    for (const Ref<Text>& text : sight::Texts())
        if (!text->GetComponentInParent<InputField>() && LeavesItsBox(*text))
            found.push_back(text->Owner().Path() + " has no room for \"" + text->GetText().substr(0, 60) + "\"");
    // Multiplied crosswise to stay in whole numbers: 1920 x 9 and 1080 x 16 are both 17280. Other
    // shapes are left out, since the readable height is meant for a 16:9 window.
    if (Screen::Width() * 9 == Screen::Height() * 16)
        std::ranges::copy(SmallTexts(), std::back_inserter(found));
    std::ranges::copy(CoveredTitles(), std::back_inserter(found));
    const Rect window{{0, 0}, {Screen::Width(), Screen::Height()}};
    for (const Ref<Selectable>& button : World::Current().FindAll<Selectable>()) {
        const SceneObject& object = button->Owner();
        // What is scrolled or masked may rightly lie outside the window or under something, so it
        // is exempt from both checks below.
        const bool isClipped = object.GetComponentInParent<ScrollView>() || object.GetComponentInParent<RectMask>();
        const Ref<Canvas> canvas =
            object.GetComponentInParent<Canvas>(); // switched off behind a dialog that covers all
        const Ref<IDialog> dialog = object.GetComponentInParent<IDialog>();
        // Notices, dialogs that are still opening or closing, and anything below a moving object
        // are only passing through; their position says nothing yet.
        const bool slides = object.GetComponentInParent<InGameNotificationBase>() ||
            (dialog && dialog->CurrentState() != DialogState::SHOWN) || IsOnSomethingMoving(object);
        if (!isClipped && !slides && (!canvas || canvas->IsActiveAndEnabled()) && button->IsInteractable() &&
            sight::IsShown(object) && !window.Contains(sight::OnScreen(object).Center()))
            found.push_back(object.Path() + " stands outside the window");
        // Points near the edges, as shares of the button. Only one that can be reached at an edge
        // but not in its middle is reported; a button covered at all of these points is taken as
        // hidden on purpose.
        constexpr Vec2 edges[] = {{0.5f, 0.15f}, {0.1f, 0.5f}, {0.97f, 0.95f}};
        const bool isInFront = dialog == sight::Foremost() && !sight::OnScreen(object).Contains({1, 1}); // no backdrop
        const Ref<SceneObject> cover = EventSystem::HitAt(sight::OnScreen(object).Center()).object;
        // Notices and a lesson's hostess may stand before anything.
        const bool isOwnFault = cover && RootOf(*cover) == RootOf(object);
        if (isInFront && isOwnFault && !isClipped && !slides && button->IsInteractable() && sight::IsShown(object) &&
            !sight::Reach(object) &&
            std::ranges::any_of(edges, [&](Vec2 edge) { return sight::Reach(object, edge).has_value(); }))
            found.push_back(object.Path() + " is covered in its middle");
    }
    return found;
}

void Remark(const std::string& line) {
    if (IsWanted())
        AddLine("report.txt", line);
}

// Unlike Shoot it has no memory: a repeated name overwrites the picture and adds another line to
// the contents.
void KeepPicture(const std::string& name) {
    if (!TakesPictures())
        return;
    AddLine("contents.txt", name + ": " + Journey() + " " + Moment());
    WritePng(Screen::Capture(), std::filesystem::path(Folder()) / (name + ".png"));
}

void Shoot(const std::string& name, bool again) {
    // These last as long as the process: names shot so far, names whose picture belongs to this
    // process, and blemishes already reported.
    static std::set<std::string> taken, pictured, remarked;
    if (!IsWanted())
        return;
    const std::filesystem::path folder = Folder();
    std::filesystem::create_directories(folder);
    const bool isNew = taken.insert(name).second;
    if (isNew)
        AddLine("contents.txt", name + ": " + Journey() + " " + Moment());
    for (const Ref<Selectable>& button : World::Current().FindAll<Selectable>())
        if (button->IsInteractable() && sight::IsShown(button->Owner()) && sight::Reach(button->Owner()))
            NoteButton(button->Owner(), "seen");
    // A survey value beginning with 0 stops here: names and buttons are recorded, but the slower
    // search for blemishes is skipped.
    if (const char* survey = std::getenv("KIVO_SURVEY"); survey && *survey == '0')
        return;

    const auto examine = [&](const std::string& view, bool isWorthAPicture) {
        for (std::string blemish : Blemishes()) {
            std::replace(blemish.begin(), blemish.end(), '\n', ' ');
            // Compared without the view's name, so a blemish that shows on several screens or
            // shapes is reported once, under the first of them.
            if (!remarked.insert(blemish).second)
                continue;
            Remark(view + ": " + blemish);
            // A new blemish earns a picture even where none was asked for, so that each remark has
            // its view beside it.
            isWorthAPicture = true;
        }
        if (isWorthAPicture)
            WritePng(Screen::Capture(), folder / (view + ".png"));
    };
    // A picture that already lies in the folder is not claimed. Only a name claimed here may be
    // written again later, when the caller asks for it with again.
    if (isNew && TakesPictures() && !std::filesystem::exists(folder / (name + ".png")))
        pictured.insert(name);
    examine(name, (isNew || again) && pictured.contains(name));
    // Only a survey gets further, and only at a name's first shot.
    if (!isNew || TakesPictures())
        return;
    const int width = Screen::Width(), height = Screen::Height();
    // Multiplied before dividing to keep whole pixels: a height of 1080 gives widths of 1440 and
    // 2520.
    for (const auto& [shape, wide] : {std::pair("4x3", height * 4 / 3), {"21x9", height * 21 / 9}}) {
        Reshape(wide, height);
        examine(name + "_at_" + shape, false);
    }
    // The journey goes on afterwards, so the window must get its former size back.
    Reshape(width, height);
}

}
