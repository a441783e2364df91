#pragma once
#include <string>
#include <vector>

namespace kivo {

// A graphics driver translates a shader when it is first drawn with, anew for each way of using it, and that frame
// jerks. A rehearsal draws nothing in all those ways, one in each of the next frames, while nobody minds yet.
struct Rehearsal {
    std::vector<std::string> onScreens; // materials of graphics; the standard one needs no mention
    std::vector<std::string> inStudios; // materials of which smooth pictures are taken

    void Begin() const;
};

}
