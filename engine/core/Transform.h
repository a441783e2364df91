#pragma once
#include "engine/core/Component.h"

namespace kivo {

// Where an object stands, and its place in the tree. Every object has exactly one, as its first component.
class Transform : public Component {
public:
    void Describe(Fields& f) override;
    void OnFieldsChanged() override { MarkChanged(); }
    void SetActive(bool active) { Component::SetActive(active); } // for templates: click="#panel.SetActive(true)"

    // --- the tree
    Transform* Parent() const { return parent; }
    int ChildCount() const { return static_cast<int>(children.size()); }
    Transform& Child(int index) const; // throws for a bad index
    const std::vector<Ref<Transform>>& Children() const { return children; }
    // With keepWorld the object stays where it is on screen and in the world.
    void SetParent(Transform* newParent, bool keepWorld = true);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
    bool IsBelow(const Transform& other) const; // or the same
    // Grows whenever any object or component comes or goes, and any object moves in its tree or is switched on or off.
    static std::uint32_t TreeVersion() { return treeVersion; }
    Transform* FindChild(std::string_view path) const; // "CameraMarkers/markerLeft"; nothing if absent

    // --- the pose
    virtual Vec3 LocalPosition() const { return localPosition; }
    virtual void SetLocalPosition(Vec3 position);
    const Quat& LocalRotation() const { return localRotation; }
    void SetLocalRotation(const Quat& rotation);
    Vec3 LocalEuler() const { return ToEuler(localRotation); }
    void SetLocalEuler(Vec3 degrees) { SetLocalRotation(FromEuler(degrees)); }
    Vec3 LocalScale() const { return localScale; }
    void SetLocalScale(Vec3 scale);

    Vec3 Position() const { return Vec3(ToWorld()[3]); }
    void SetPosition(Vec3 world);
    Quat Rotation() const;
    void SetRotation(const Quat& world);
    Vec3 LossyScale() const;
    Vec3 Right() const { return Rotation() * Vec3(1, 0, 0); }
    Vec3 Up() const { return Rotation() * Vec3(0, 1, 0); }
    Vec3 Forward() const { return Rotation() * Vec3(0, 0, 1); }

    const Mat4& ToWorld() const;
    Mat4 FromWorld() const;
    Vec3 TransformPoint(Vec3 local) const { return Vec3(ToWorld() * Vec4(local, 1)); }
    Vec3 InverseTransformPoint(Vec3 world) const { return Vec3(FromWorld() * Vec4(world, 1)); }

    // Grows with every change of this pose, the parents' included; compare it to notice movement.
    std::uint32_t Version() const {
        ToWorld();
        return version;
    }

protected:
    friend class SceneObject;
    friend class World;

    virtual void MarkChanged(); // this and everything below stands elsewhere now
    virtual bool IsRectKnown() const { return false; }

    Vec3 localPosition{0, 0, 0}, localScale{1, 1, 1};
    Quat localRotation{1, 0, 0, 0};

private:
    void ChildrenChanged();

    Transform* parent = nullptr;
    std::vector<Ref<Transform>> children;
    mutable Mat4 world{1};
    mutable bool worldKnown = false;
    std::uint32_t version = 1;
    static inline std::uint32_t treeVersion = 1;
};

}
