#pragma once
#include "engine/core/Component.h"
#include "engine/core/RectTransform.h"

namespace kivo {

class Container;
class World;
struct PartInterface;

// A thing in a scene: a name, a place, and components that make it something.
class SceneObject : public Object {
public:
    // Awake at once when the parent is active. Without a parent it stands in the current scene.
    static Ref<SceneObject> Create(std::string name, Transform* parent = nullptr);
    static Ref<SceneObject> CreateRect(std::string name, Transform* parent = nullptr);
    // Asleep and in no scene: a template, or something to fill before it is shown.
    static Ref<SceneObject> CreateDetached(std::string name, bool rect);

    const std::string& Name() const { return name; }
    void SetName(std::string value) { name = std::move(value); }
    std::string Path() const;                    // "Canvas/Panel/Button"
    const std::string& Id() const { return id; } // the id in its template
    const std::string& Tag() const { return tag; }
    void SetTag(std::string value) { tag = std::move(value); }
    const std::string& Layer() const { return layer; }
    void SetLayer(std::string value, bool wholeBranch = false);

    bool IsActiveSelf() const { return activeSelf; }
    bool IsActive() const { return active; } // itself and everything above it
    void SetActive(bool value);

    Transform& GetTransform() const { // throws once the object has been taken apart
        if (!transform)
            throw NullReference(typeid(Transform));
        return *transform;
    }
    RectTransform& GetRect() const;
    SceneObject* Parent() const;

    const std::vector<Ref<Component>>& Components() const { return components; }
    template <class T> Ref<T> AddComponent() { return Ref<T>(static_cast<T*>(Add(ComponentType::Of<T>()).Raw())); }
    Ref<Component> Add(const ComponentType& type);
    template <class T> Ref<T> GetOrAddComponent() {
        Ref<T> found = GetComponent<T>();
        return found ? found : AddComponent<T>();
    }

    // T may be an interface. None if there is no such component.
    template <class T> Ref<T> GetComponent() const {
        for (const Ref<Component>& component : components)
            if (T* fitting = component ? dynamic_cast<T*>(component.Raw()) : nullptr)
                return fitting;
        return {};
    }
    // This object's first, then the children's in their order.
    template <class T> Ref<T> GetComponentInChildren(bool includeInactive = false) const {
        Ref<T> found;
        Visit(includeInactive, [&](const SceneObject& object) { return !(found = object.GetComponent<T>()); });
        return found;
    }
    template <class T> std::vector<Ref<T>> GetComponentsInChildren(bool includeInactive = false) const {
        std::vector<Ref<T>> found;
        Visit(includeInactive, [&](const SceneObject& object) {
            for (const Ref<Component>& component : object.components)
                if (T* fitting = component ? dynamic_cast<T*>(component.Raw()) : nullptr)
                    found.push_back(fitting);
            return true;
        });
        return found;
    }
    template <class T> Ref<T> GetComponentInParent() const {
        for (const SceneObject* object = this; object; object = object->Parent())
            if (Ref<T> found = object->GetComponent<T>())
                return found;
        return {};
    }

    // Walks the branch, parents first, until the visitor answers false.
    bool Visit(bool includeInactive, const std::function<bool(const SceneObject&)>& visitor) const;

    // A deep copy: references inside the branch point into the copy, others stay. It is asleep until a parent takes it
    // in and, as a copy of a template, until it was injected: see Container::Instantiate.
    Ref<SceneObject> Clone() const;
    void InjectAll(Container& container); // every component, inactive ones too
    // Puts a sleeping branch into the scene and wakes what is active.
    void Enter(Transform* parent);

    // Every reference reads as nothing from now on; the hooks run at the frame's end.
    void Destroy();
    void DestroyAfter(float seconds);
    void DestroyNow();
    void KeepAcrossScenes();
    static void DestroyComponent(Component& component);

private:
    friend class Component;
    friend class Transform;
    friend class World;
    friend class TemplateReader;

    void UpdateActive(bool parentActive);
    static void Wake(Component& component);
    static void Stop(Component& component); // OnDisable, and off the frame's lists
    void SetInScene(bool value);            // the whole branch
    void MarkBranchDead();
    void RunDestruction(); // hooks, then lets go of everything
    Ref<SceneObject> CloneInto(CopyMap& map) const;

    std::string name, id, tag, layer = "Default";
    std::shared_ptr<const PartInterface> part; // for the files that use this object's template as a part
    bool activeSelf = true, active = false, inScene = false;
    std::vector<Ref<Component>> components;
    Transform* transform = nullptr;
};

template <class T> Ref<T> Component::GetComponent() const {
    return Owner().GetComponent<T>();
}
template <class T> Ref<T> Component::GetComponentInChildren(bool includeInactive) const {
    return Owner().GetComponentInChildren<T>(includeInactive);
}
template <class T> std::vector<Ref<T>> Component::GetComponentsInChildren(bool includeInactive) const {
    return Owner().GetComponentsInChildren<T>(includeInactive);
}
template <class T> Ref<T> Component::GetComponentInParent() const {
    return Owner().GetComponentInParent<T>();
}

}
