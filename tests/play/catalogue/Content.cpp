#include "engine/core/Content.h"

// Whoever links the catalogue's pages finds their scenes, too.
[[maybe_unused]] static const bool offered = (kivo::Content::LookAlsoIn("../tests/play/catalogue/content"), true);
