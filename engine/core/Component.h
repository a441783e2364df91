#pragma once
#include "engine/core/Fields.h"
#include "engine/core/Scheduler.h"

namespace kivo {

class Container;
class SceneObject;
class Transform;
class RectTransform;
struct ComponentType;

// Behaviour of a scene object. Derive, register with KIVO_COMPONENT in the source file, and override what is needed.
//
// Birth: constructed → fields filled → Inject → Awake → OnEnable → (the opener's own calls) → Start before the first
// frame → Update and LateUpdate every frame → OnDisable → OnDestroy. Awake waits for the first activation.
// Whatever a hook throws is logged and ends only that hook.
class Component : public Object {
public:
    // Names the fields and operations that templates, clips and copies use.
    virtual void Describe(Fields&) {}
    virtual void Inject(Container&) {}

    // A template, a copy, a clip or the console wrote described fields directly.
    virtual void OnFieldsChanged() {}

    // What is wrong with a template beyond its single fields, once the whole file was read; nothing if all is well.
    virtual std::string FindFault() const { return {}; }

    virtual void Awake() {}
    virtual void OnEnable() {}
    virtual void Start() {}
    virtual void Update();     // an override never calls these two: the originals take the
    virtual void LateUpdate(); // component off the frame's list
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnApplicationPause(bool /*paused*/) {}
    virtual void OnApplicationFocus(bool /*focused*/) {}
    virtual void OnApplicationQuit() {}
    virtual void OnRectChanged() {}     // the own rectangle got another size
    virtual void OnChildrenChanged() {} // a child came, went or moved
    virtual void OnChildRectChanged(RectTransform& /*child*/) {}

    SceneObject& Owner() const; // throws once the component has been taken apart
    Transform& GetTransform() const;
    RectTransform& GetRect() const; // throws for objects that stand in the 3D world

    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool value);
    bool IsActiveAndEnabled() const;

    // Shorthands for the owner's operations of the same names.
    void SetActive(bool active) const;
    const std::string& Name() const;
    template <class T> Ref<T> GetComponent() const;
    template <class T> Ref<T> GetComponentInChildren(bool includeInactive = false) const;
    template <class T> std::vector<Ref<T>> GetComponentsInChildren(bool includeInactive = false) const;
    template <class T> Ref<T> GetComponentInParent() const;

    // Delayed calls and routines end when the component is destroyed or its object is deactivated.
    DelayedCall RunAfter(float seconds, Callback<> action);
    DelayedCall RunAfterRealTime(float seconds, Callback<> action);
    DelayedCall RunNextFrame(Callback<> action) { return RunAfterFrames(1, std::move(action)); }
    DelayedCall RunAfterFrames(int frames, Callback<> action);
    DelayedCall RunAtEndOfFrame(Callback<> action);
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines(); // all of this component, delayed calls included

    const ComponentType& Type() const { return *type; }
    const FieldTable& Table() const;

protected:
    Component() = default;

private:
    friend class SceneObject;
    friend class World;
    friend struct ComponentType;
    friend class TemplateReader;

    SceneObject* owner = nullptr;
    const ComponentType* type = nullptr;
    bool enabled = true;
    bool helpless = false;   // something that it needs isn't bound: it sleeps on
    bool awake = false;      // Awake has run
    bool running = false;    // between OnEnable and OnDisable
    bool started = false;    // Start has run
    bool wantsUpdate = true; // until the empty original has been called once
    bool wantsLateUpdate = true;
    int updateSlot = -1, lateSlot = -1;
};

// What the engine knows of a kind of component.
struct ComponentType {
    std::string name;
    Ref<Component> (*create)();
    const FieldTable& Fields() const;

    static const ComponentType* Find(std::string_view name);
    static std::vector<const ComponentType*> All();
    static void Register(const char* name, const ComponentType& type);

    template <class T> static ComponentType& Of() {
        static ComponentType type{TypeNameOf(typeid(T)), [] {
                                      auto component = Ref<T>::Adopt(new T);
                                      component->Component::type = &Of<T>(); // T may have a field of that name
                                      return Ref<Component>(component);
                                  }};
        return type;
    }

private:
    static std::string TypeNameOf(const std::type_info& type);
    mutable std::unique_ptr<FieldTable> table;

public:
    ComponentType(std::string name, Ref<Component> (*create)())
        : name(std::move(name))
        , create(create) {}
};

}

// Makes a component known to templates by its class name. Stands in the source file, inside the class's namespace.
#define KIVO_COMPONENT(Class)                                                                                          \
    [[maybe_unused]] static const bool registered##Class =                                                             \
        (::kivo::ComponentType::Register(#Class, ::kivo::ComponentType::Of<Class>()), true);
