#pragma once
#include "engine/core/Input.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class DialogManager;

class IKeyInputHandler {
public:
    virtual ~IKeyInputHandler() = default;
    virtual bool KeyDown(Key keycode) = 0; // true: the key is used, and nobody else sees it
};

// Gives the phone's back key to whoever wants it first: the highest priority, and among equals the latest. Dialogs
// listen at 10, panels at 9. One in every scene.
class KeyInputHandler : public KivoBehaviour {
public:
    void AddListener(int priority, IKeyInputHandler* handler); // again: moves to its new place
    void RemoveListener(IKeyInputHandler* handler);
    void Update() override;

private:
    struct HandlerItem {
        IKeyInputHandler* handler;
        int priority;
        std::weak_ptr<void> life; // of handlers that can die without saying so
        bool mortal;
        bool IsSet() const { return !mortal || !life.expired(); }
    };
    void HandleKey(Key keycode);
    bool IsListed(const IKeyInputHandler* handler) const;

    std::vector<HandlerItem> items; // the first to be asked stands last
};

// On something that goes by itself: while nothing lies above it, the back key does nothing.
class BackKeyStopper : public KivoBehaviour, public IKeyInputHandler {
public:
    void Inject(Container& c) override;
    void OnEnable() override { keys->AddListener(10, this); }
    bool KeyDown(Key keycode) override;

private:
    Ref<KeyInputHandler> keys;
    Ref<DialogManager> dialogs;
};

}
