#pragma once
#include "engine/core/Fields.h"

namespace kivo {

// A text of a content file that is the key of what players read:  LocalizationKeyAttribute name;
// Used like any text; where the file names a key that doesn't exist, --check-content tells its line.
class LocalizationKeyAttribute : public std::string {
public:
    using std::string::string;
};

void ReadField(LocalizationKeyAttribute& field, const FieldSource& source);

}
