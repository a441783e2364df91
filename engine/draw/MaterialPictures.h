#pragma once
#include "engine/draw/Texture.h"

namespace kivo {

// The pictures that materials' files name are large, and many materials are loaded that are never drawn. A material
// holds a token for each, and the picture is read when it is first needed.
struct MaterialPictures {
    static std::shared_ptr<Texture> Name(std::string_view resource); // the token; throws if there is no such picture
    // The picture of a token, and any other texture itself. A late picture is its token, of which nothing is seen.
    static std::shared_ptr<Texture> Read(const std::shared_ptr<Texture>& texture);
};

}
