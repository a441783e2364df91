/*
 * Looks into the running scene as a player would: it finds objects by what they are called or
 * show, and tells whether a press would get through to them. FindAll puts the visited objects to a
 * Name and to IsShown, and takes a path apart when the whole finds nothing. Reach asks the event
 * system what is hit at a point, and Describe builds its message with the help of IsShown, Reach
 * and Texts. Nothing is kept between calls.
 */
#include "tests/play/player/Sight.h"

#include "engine/core/World.h"
#include "engine/draw/Screen.h"
#include "engine/ui/EventSystem.h"
#include "game/localization/Translator.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo::play::sight {

namespace {

// A banner breaks its lines by itself.
std::string InOneLine(std::string text) {
    // One character stands for one, so the length stays the same; Fits relies on that when it
    // compares sizes before it copies a text.
    std::ranges::replace(text, '\n', ' ');
    return text;
}

struct Name {
    explicit Name(std::string_view name)
        : name(name)
        , translated(Translator::Instance().HasKey(name) ? Translator::Instance().GetText(name) : std::string(name))
        , capitals(Translator::LocalizedToUpper(translated))
        , type(ComponentType::Find(name)) {}

    bool Fits(const SceneObject& object) const {
        if (object.Id() == name || object.Name() == name)
            return true;
        for (const Ref<Component>& component : object.Components()) {
            if (component && &component->Type() == type)
                return true;
            const auto* text = component ? dynamic_cast<const Text*>(component.Raw()) : nullptr;
            if (text && (text->GetText() == translated || text->GetText() == capitals))
                return true;
            if (text && text->GetText().size() == translated.size() && InOneLine(text->GetText()) == translated)
                return true;
        }
        return false;
    }

    // Members are initialised in the order they have here, and capitals is made from translated,
    // so translated must stay in front of it.
    std::string name, translated, capitals;
    const ComponentType* type;
};

// An object counts as within itself. A null object or a null branch gives false, because the climb
// then ends at null.
bool IsWithin(const SceneObject* object, const SceneObject* branch) {
    while (object && object != branch)
        object = object->Parent();
    return object;
}

}

bool IsShown(const SceneObject& object) {
    float alpha = 1;
    // Alphas multiply on the way up: 0.5 inside 0.1 gives 0.05, which is hidden. A group that
    // ignores its parents still counts itself, then ends the climb.
    for (const SceneObject* above = &object; above; above = above->Parent())
        if (const Ref<CanvasGroup> group = above->GetComponent<CanvasGroup>(); group && group->IsActiveAndEnabled()) {
            alpha *= group->alpha;
            if (group->ignoreParentGroups)
                break;
        }
    return object.IsActive() && alpha > 0.1f;
}

std::vector<Ref<SceneObject>> FindAll(std::string_view path, const SceneObject* below) {
    std::vector<Ref<SceneObject>> found;
    const Name name(path);
    const auto visit = [&](const SceneObject& object) {
        if (&object != below && name.Fits(object) && IsShown(object))
            found.push_back(const_cast<SceneObject*>(&object));
        return true;
    };
    below ? below->Visit(false, visit) : World::Current().VisitAll(false, visit);
    // A name that holds a slash itself is already found above. "a/b/c" is split at the first
    // slash, and "b/c" is searched below each a. Where one a lies inside another, the same inner
    // object turns up twice, hence the look into found.
    if (const std::size_t slash = path.find('/'); found.empty() && slash != path.npos)
        for (const Ref<SceneObject>& outer : FindAll(path.substr(0, slash), below))
            for (const Ref<SceneObject>& inner : FindAll(path.substr(slash + 1), outer.Get()))
                if (std::find(found.begin(), found.end(), inner) == found.end())
                    found.push_back(inner);
    return found;
}

std::vector<Ref<Text>> Texts() {
    std::vector<Ref<Text>> texts = World::Current().FindAll<Text>();
    // The colour's alpha and that of the groups are tested apart, not multiplied: 0.3 in both
    // passes, though the product is 0.09.
    std::erase_if(texts, [](const Ref<Text>& text) {
        return text->GetText().empty() || !text->IsActiveAndEnabled() || text->GetColor().a < 0.1f ||
            !IsShown(text->Owner());
    });
    return texts;
}

Rect OnScreen(const SceneObject& object) {
    const Vec2 a = RectTransformUtils::GetRectScreenPosition(object.GetRect(), Vec2(0, 0));
    const Vec2 b = RectTransformUtils::GetRectScreenPosition(object.GetRect(), Vec2(1, 1));
    return {glm::min(a, b), glm::abs(b - a)};
}

std::optional<Vec2> Reach(const SceneObject& object, Vec2 share) {
    if (!object.GetComponent<RectTransform>())
        return {};
    const Vec2 at = RectTransformUtils::GetRectScreenPosition(object.GetRect(), share);
    if (!Rect{{0, 0}, {Screen::Width(), Screen::Height()}}.Contains(at))
        return {};
    const Ref<SceneObject> hit = EventSystem::HitAt(at).object;
    const SceneObject* taker = Events::FindHandler<PointerDownHandler>(hit);
    if (!taker)
        taker = Events::FindHandler<PointerClickHandler>(hit);
    // Two cases pass: the hit lies inside the object, as with the face of a button, or the object
    // is a part of whatever takes the press, as with a label on a button. Otherwise something else
    // lies in the way.
    if (!taker || !(IsWithin(hit.Raw(), &object) || IsWithin(&object, taker)))
        return {};
    const Ref<Selectable> selectable = taker->GetComponent<Selectable>();
    return !selectable || selectable->IsInteractable() ? std::optional(at) : std::nullopt;
}

Ref<IDialog> Foremost() {
    const Ref<DialogManager> manager = World::Current().Find<DialogManager>();
    const std::vector<Ref<IDialog>> dialogs = manager ? manager->ActiveDialogs() : std::vector<Ref<IDialog>>();
    for (auto dialog = dialogs.rbegin(); dialog != dialogs.rend(); ++dialog)
        if (*dialog && (*dialog)->CurrentState() != DialogState::HIDDEN)
            return *dialog;
    return {};
}

std::string Describe() {
    std::string text = "scene " + Scenes::ActiveName() + "\n  dialogs:";
    for (const Ref<IDialog>& dialog : World::Current().FindAll<IDialog>())
        text += " " + dialog->Name();
    text += "\n  within reach:";
    for (const Ref<Selectable>& button : World::Current().FindAll<Selectable>())
        if (const SceneObject& object = button->Owner(); IsShown(object) && Reach(object))
            text += " " + (object.Parent() ? object.Parent()->Name() + "/" : "") + object.Name();
    std::string said;
    for (const Ref<Text>& shown : Texts())
        said += " \"" + shown->GetText().substr(0, 50) + "\"";
    // Keeps the last 900 characters of the texts: of 2000 it starts at 1100, and of fewer than 900
    // it starts at 0.
    return text + "\n  texts:" + said.substr(said.size() - std::min<std::size_t>(said.size(), 900));
}

}
