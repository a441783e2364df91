#pragma once
#include "engine/core/Math.h"

#include <functional>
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
    int view = 0; // for which view its common values were set last

    struct Property { // what materials set
        std::string name;
        int location, components; // no components: a texture
        int unit;
        Vec4 standard; // as the shader's file says
    };
    std::vector<Property> properties;

    // The same for what a mask cuts to its shape: a program of its own, so that no other pixel pays for it.
    const ShaderProgram& Cutting() const;
    std::function<std::shared_ptr<ShaderProgram>()> makeCutting;
    mutable std::shared_ptr<ShaderProgram> cutting; // made when first needed

    // Never none: a broken shader is a line in the log and is drawn in a glaring colour.
    static std::shared_ptr<ShaderProgram> Get(const std::string& shader,
                                              const std::set<std::string, std::less<>>& keywords, bool ownTexture);
    static void ForgetAll(); // with the window they were made for
};

}
