#pragma once
#include "engine/core/Math.h"

#include <memory>
#include <set>
#include <string>
#include <vector>

namespace kivo {

// A shader in one of its variants, on the graphics card.
struct ShaderProgram {
    unsigned handle = 0;
    int viewProjection = -1, toWorld = -1, tint = -1, eye = -1, time = -1, screen = -1;
    int lightDirection = -1, lightColor = -1, sky = -1, equator = -1, ground = -1;
    int cut = -1;
    bool cuts = false; // a cutout is set
    void SetCutout(const struct Cutout* cutout);
    int view = 0; // for which view its common values were set last

    struct Property { // what materials set
        std::string name;
        int location, components; // no components: a texture
        int unit;
        Vec4 standard; // as the shader's file says
    };
    std::vector<Property> properties;

    // Never none: a broken shader is a line in the log and is drawn in a glaring colour.
    static std::shared_ptr<ShaderProgram> Get(const std::string& shader,
                                              const std::set<std::string, std::less<>>& keywords, bool ownTexture);
    static void ForgetAll(); // with the window they were made for
};

}
