/*
 * Keeps the tree of objects and works out their world matrices when asked. Setters change the
 * local pose and call MarkChanged, which drops the stored matrices from here down; ToWorld builds
 * them again through the parents. A known matrix therefore means that the parents' are known too,
 * and MarkChanged relies on this to stop early. Whatever changes a pose or a parent must go
 * through MarkChanged.
 */
#include "engine/core/World.h"

#include <glm/gtx/matrix_decompose.hpp>

namespace kivo {

KIVO_COMPONENT(Transform)

void Transform::Describe(Fields& f) {
    f("position", localPosition)("rotation", localRotation)("scale", localScale);
    f("SetActive", &Transform::SetActive);
}

Transform& Transform::Child(int index) const {
    return *children.at(static_cast<std::size_t>(index));
}

bool Transform::IsBelow(const Transform& other) const {
    for (const Transform* t = this; t; t = t->parent)
        if (t == &other)
            return true;
    return false;
}

void Transform::SetParent(Transform* newParent, bool keepWorld) {
    if (newParent == parent)
        return;
    // IsBelow also counts the object itself, so standing below itself directly is refused too.
    // Thrown before anything has changed, so the tree stays whole.
    if (newParent && newParent->IsBelow(*this))
        throw std::invalid_argument("an object can't stand below itself");
    SceneObject& object = Owner();
    // A copy, since ToWorld answers a reference to the stored matrix, which is rebuilt after the
    // move.
    const Mat4 before = ToWorld();
    // The old parent's list may hold the last reference; without this one the object could die
    // halfway through the move.
    const Ref<SceneObject> hold(&object);

    if (parent) {
        std::erase_if(parent->children, [&](const Ref<Transform>& t) { return t.Raw() == this; });
        parent->ChildrenChanged();
    } else if (object.inScene)
        World::Current().RemoveRoot(object);
    parent = newParent;
    if (parent) {
        parent->children.push_back(Ref<Transform>::PartOf(&object, this));
        parent->ChildrenChanged();
    } else if (object.inScene)
        World::Current().AddRoot(&object);

    MarkChanged();
    if (keepWorld) {
        Vec3 scale, position, skew;
        Vec4 perspective;
        Quat rotation;
        // With the new parent at x = 10 and the object at x = 12, both unturned and unscaled, the
        // local x becomes 2.
        const Mat4 local = parent ? parent->FromWorld() * before : before;
        // Fails for a matrix that can't be taken apart, as with a scale of 0; the old local pose
        // then stays. Skew is dropped, for a pose has no place for it.
        if (glm::decompose(local, scale, rotation, position, skew, perspective)) {
            localScale = scale;
            localRotation = rotation;
            SetLocalPosition(position);
        }
    }
    // Without a parent the object stays in or out of the scene as it was.
    const bool parentInScene = parent ? parent->Owner().inScene : object.inScene;
    if (parentInScene != object.inScene)
        object.SetInScene(parentInScene);
    object.UpdateActive(parent ? parent->Owner().IsActive() : object.inScene);
}

int Transform::SiblingIndex() const {
    if (!parent) {
        const auto& roots = World::Current().Roots();
        for (std::size_t i = 0; i < roots.size(); ++i)
            if (&roots[i]->GetTransform() == this)
                return static_cast<int>(i);
        // A root that isn't in the scene is not among the roots and counts as the first.
        return 0;
    }
    for (std::size_t i = 0; i < parent->children.size(); ++i)
        if (parent->children[i].Raw() == this)
            return static_cast<int>(i);
    return 0;
}

// Orders children only; roots keep their places. The index is clamped, which is why
// SetAsLastSibling can pass a huge one.
void Transform::SetSiblingIndex(int index) {
    if (!parent)
        return;
    auto& list = parent->children;
    const int last = static_cast<int>(list.size()) - 1, from = SiblingIndex(), to = std::clamp(index, 0, last);
    if (from == to)
        return;
    const auto begin = list.begin();
    // Those between move up by one: in A B C D, moving 0 to 2 gives B C A D, and moving 3 to 1
    // gives A D B C.
    if (from < to)
        std::rotate(begin + from, begin + from + 1, begin + to + 1);
    else
        std::rotate(begin + to, begin + from, begin + from + 1);
    parent->ChildrenChanged();
}

void Transform::ChildrenChanged() {
    ++treeVersion;
    MarkChanged();
    if (!IsAlive() || !Owner().IsActive())
        return;
    // Counts by index, asks for the size anew and holds a reference of its own, because a
    // component may add or remove others while it is being told.
    for (std::size_t i = 0; i < Owner().Components().size(); ++i) {
        const Ref<Component> component = Owner().Components()[i];
        if (component && component->IsActiveAndEnabled())
            Guard("children changed", [&] { component->OnChildrenChanged(); });
    }
}

Transform* Transform::FindChild(std::string_view path) const {
    const auto slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    // The first child of that name decides; if the rest of the path isn't below it, later children
    // of the same name are not tried.
    for (const Ref<Transform>& child : children)
        if (child && child->Name() == name)
            return slash == std::string_view::npos ? child.Raw() : child->FindChild(path.substr(slash + 1));
    return nullptr;
}

void Transform::SetLocalPosition(Vec3 position) {
    if (position == localPosition)
        return;
    localPosition = position;
    MarkChanged();
}
void Transform::SetLocalRotation(const Quat& rotation) {
    if (rotation == localRotation)
        return;
    localRotation = rotation;
    MarkChanged();
}
void Transform::SetLocalScale(Vec3 scale) {
    if (scale == localScale)
        return;
    localScale = scale;
    MarkChanged();
}

void Transform::SetPosition(Vec3 position) {
    SetLocalPosition(parent ? parent->InverseTransformPoint(position) : position);
}

Quat Transform::Rotation() const {
    return parent ? parent->Rotation() * localRotation : localRotation;
}
void Transform::SetRotation(const Quat& rotation) {
    // Takes the parent's turn off: 120 degrees wanted below a parent at 90 about the same axis
    // leaves 30.
    SetLocalRotation(parent ? glm::inverse(parent->Rotation()) * rotation : rotation);
}

Vec3 Transform::LossyScale() const {
    const Mat4& m = ToWorld();
    // Lengths of the matrix's axes, so the sign is lost: a scale of -2 answers 2.
    return {glm::length(Vec3(m[0])), glm::length(Vec3(m[1])), glm::length(Vec3(m[2]))};
}

const Mat4& Transform::ToWorld() const {
    if (!worldKnown) {
        Mat4 local = glm::mat4_cast(localRotation);
        // Scaling the columns of the rotation applies the scale first, then the turn, and the
        // position last.
        local[0] *= localScale.x;
        local[1] *= localScale.y;
        local[2] *= localScale.z;
        local[3] = Vec4(LocalPosition(), 1);
        world = parent ? parent->ToWorld() * local : local;
        worldKnown = true;
    }
    return world;
}

// Nothing leads back from a scale of 0. It counts as 1 there, so that what is placed below stands right once this
// grows.
Mat4 Transform::FromWorld() const {
    const Mat4 back = glm::inverse(ToWorld());
    // A scale of 0 makes the determinant 0, and dividing by it leaves no finite number here.
    if (std::isfinite(back[3][3]))
        return back;
    Mat4 local = glm::translate(Mat4(1), LocalPosition()) * glm::mat4_cast(localRotation);
    for (int axis = 0; axis < 3; ++axis)
        local[axis] *= localScale[axis] == 0 ? 1 : localScale[axis];
    // The parent goes through the same test, so a 0 further up is replaced there as well.
    return glm::inverse(local) * (parent ? parent->FromWorld() : Mat4(1));
}

void Transform::MarkChanged() {
    if (!worldKnown && !IsRectKnown())
        return; // then nobody below was asked since, either
    worldKnown = false;
    // Changes that nobody asked about in between count once, which is why Version() calls ToWorld
    // first.
    ++version;
    for (const Ref<Transform>& child : children)
        child->MarkChanged();
}

}
