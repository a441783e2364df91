#pragma once
#include <string>
#include <vector>

namespace kivo {

// A graphics driver translates a shader when it is first drawn with, anew for each way of using it, and that frame
// jerks. A rehearsal draws nothing in all those ways, one in each of the next frames, while nobody minds yet. After
// that it reads screens, so that none has to be read when it opens.
struct Rehearsal {
    std::vector<std::string> onScreens; // materials of graphics; the standard one needs no mention
    std::vector<std::string> inStudios; // materials of which smooth pictures are taken
    std::vector<std::string> screens;   // folders of templates, with all below them

    void Begin() const;
};

// While one of these exists, rehearsals wait: something moves that must run smoothly.
class RehearsalBreak {
public:
    RehearsalBreak() { ++breaks; }
    ~RehearsalBreak() { --breaks; }
    RehearsalBreak(const RehearsalBreak&) = delete;
    static bool IsOn() { return breaks > 0; }

private:
    static inline int breaks = 0;
};

}
