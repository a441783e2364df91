/*
 * Registers the note and marker components and describes the fields of those that carry any.
 */
#include "game/debug/tools/AuthorsNotes.h"

namespace kivo {

KIVO_COMPONENT(HierarchyComment)
KIVO_COMPONENT(TodoHierarchyComment)
KIVO_COMPONENT(RequireHighFpsInEditModeWhenSelected)
KIVO_COMPONENT(AssignReferencesEditor)
KIVO_COMPONENT(UIShiftClickDiagnosis)

void HierarchyComment::Describe(Fields& f) {
    f("comment", comment);
}

void TodoHierarchyComment::Describe(Fields& f) {
    // The comment is private to the base, so only the base's own Describe can pass it on.
    HierarchyComment::Describe(f);
    f("taggedPerson", taggedPerson)("IsCritial", IsCritial);
}

}
