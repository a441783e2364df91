#include "engine/core/MoreContent.h"

// Whoever links the catalogue's pages finds their scenes, too.
[[maybe_unused]] static const bool offered = (kivo::LookForContentIn("../tests/play/catalogue/content"), true);
