#pragma once
#include "engine/core/Fields.h"

// What authors put on objects for each other and for their tools. In the game none of it does anything.

namespace kivo {

class HierarchyComment : public Component {
public:
    void Describe(Fields& f) override;
    void OverrideComment(std::string text) { comment = std::move(text); }

private:
    std::string comment;
};

KIVO_ENUM(TaggedPerson, NoneTagged, Lead, Designer, Artist, Animator, ClientProgrammer, ServerProgrammer, Tester)

class TodoHierarchyComment : public HierarchyComment {
public:
    void Describe(Fields& f) override;
    TaggedPerson GetTaggedPerson() const { return taggedPerson; }
    bool IsCritial = false;

private:
    TaggedPerson taggedPerson = TaggedPerson::NoneTagged;
};

class RequireHighFpsInEditModeWhenSelected : public Component {};
class AssignReferencesEditor : public Component {};
class UIShiftClickDiagnosis : public Component {};

}
