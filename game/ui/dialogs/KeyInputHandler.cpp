/*
 * Offers the back key to the listeners one after another until one of them uses it. The list is
 * sorted by rising priority and asked from its end. Since an answer may open, close or destroy
 * things, the handler walks a copy and checks each entry against the live list.
 */
#include "game/ui/dialogs/KeyInputHandler.h"
#include "engine/core/Container.h"
#include "game/ui/dialogs/DialogManager.h"

#include <algorithm>

namespace kivo {

KIVO_COMPONENT(KeyInputHandler)
KIVO_COMPONENT(BackKeyStopper)

void BackKeyStopper::Inject(Container& c) {
    c(keys, dialogs);
}

bool BackKeyStopper::KeyDown(Key keycode) {
    // Saying yes without doing anything is what stops the key from reaching those below.
    return keycode == Key::Escape && IsActiveAndEnabled() && !dialogs->Covers(*this);
}

void KeyInputHandler::AddListener(int priority, IKeyInputHandler* handler) {
    // A handler stands in the list only once, so adding it again gives it the latest place among
    // its equals.
    RemoveListener(handler);
    // Finds the place behind all equals. With 9, 10, 10 in the list, a new 10 goes last and is
    // asked first, while a new 9 goes before both tens.
    const auto place = std::upper_bound(items.begin(), items.end(), priority,
                                        [](int wanted, const HandlerItem& item) { return wanted < item.priority; });
    items.insert(place, {handler, priority, LifeOf(handler), IsMortal(handler)});
}

void KeyInputHandler::RemoveListener(IKeyInputHandler* handler) {
    std::erase_if(items, [handler](const HandlerItem& item) { return item.handler == handler; });
}

void KeyInputHandler::Update() {
    if (Input::WasKeyPressed(Key::Escape))
        HandleKey(Key::Escape);
}

bool KeyInputHandler::IsListed(const IKeyInputHandler* handler) const {
    return std::any_of(items.begin(), items.end(), [handler](const HandlerItem& i) { return i.handler == handler; });
}

void KeyInputHandler::HandleKey(Key keycode) {
    std::erase_if(items, [](const HandlerItem& item) { return !item.IsSet(); });
    // Whoever is asked may open or close something and so change the list.
    const std::vector<HandlerItem> asked = items;
    // An earlier listener may have removed or destroyed this one, so both checks must come before
    // the handler is called.
    for (auto item = asked.rbegin(); item != asked.rend(); ++item)
        if (item->IsSet() && IsListed(item->handler) && item->handler->KeyDown(keycode))
            return;
}

// On a sheet that lies over the table, a panel or a dialog: the back key closes it, and nothing below.
class BackKeyCloser : public KivoBehaviour, public IKeyInputHandler {
public:
    void Describe(Fields& f) override { f("close", close).Required(); }
    void Inject(Container& c) override { c(keys, dialogs); }
    void OnEnable() override { keys->AddListener(10, this); } // later than the dialog on which it lies
    bool KeyDown(Key keycode) override {
        // Kept before close is raised, because that may switch this object off. Asked afterwards,
        // it could say no, and the same press would also close what lies below.
        const bool isMine = keycode == Key::Escape && IsActiveAndEnabled() && !dialogs->Covers(*this);
        if (isMine)
            close.Raise();
        return isMine;
    }

private:
    WidgetEvent<> close;
    Ref<KeyInputHandler> keys;
    Ref<DialogManager> dialogs;
};

KIVO_COMPONENT(BackKeyCloser)

}
