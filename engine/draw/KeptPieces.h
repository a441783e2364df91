#pragma once
#include "engine/draw/Atlas.h"

#include <map>

namespace kivo {

// One picture in the sizes in which it was shown, each known by the pixels of its longer side. They leave the atlas
// with this object, and when it gets crowded after they have long been out of sight.
class KeptPieces {
public:
    KeptPieces();
    ~KeptPieces();
    KeptPieces(const KeptPieces&) = delete;

    const AtlasPiece* Find(int least, int most);
    const AtlasPiece* Nearest(int side); // none only if there is none at all
    const AtlasPiece& Keep(int side, AtlasPiece piece);
    void ForgetOwnTextures();

    // Changes when all who keep corners must build them anew: by asking again they show what is still in sight.
    static std::uint32_t Round();
    static void EndFrame();

private:
    struct Kept {
        AtlasPiece piece;
        std::int64_t askedAt; // frame
    };
    std::map<int, Kept>& Current();
    void ForgetAskedBefore(std::int64_t frame);

    std::map<int, Kept> sizes;
    std::uint32_t generation = 0;
};

}
