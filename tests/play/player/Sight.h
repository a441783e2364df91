#pragma once
#include "engine/core/SceneObject.h"

namespace kivo {
class IDialog;
class Text;
}

// What a person finds on the screen.
//
// A name is an object's id or name, the file of a dialog, the type of a component, a text key, or a text as it is
// shown. "SettingsDialog/frameClose" is the one somewhere below the other. A key is found only where its text has no
// values in it. The mark of a switch counts as shown also while it is off: ask Toggle::IsOn.
namespace kivo::play::sight {

std::vector<Ref<SceneObject>> FindAll(std::string_view name, const SceneObject* below = nullptr); // those shown
bool IsShown(const SceneObject& object); // active and not faded out; it may be covered
std::vector<Ref<Text>> Texts();          // shown and not empty

Rect OnScreen(const SceneObject& object);
// Its middle, if a press there reaches the object or the button that it is a part of. People aim at nothing else.
std::optional<Vec2> Reach(const SceneObject& object, Vec2 share = {0.5f, 0.5f});

Ref<IDialog> Foremost();  // none without a dialog
std::string Describe(); // scene, dialogs, buttons and texts, for the message of a failure

}
