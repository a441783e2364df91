/*
 * Numbers the drawing contexts, notes whether the current one draws on the processor, and prepares
 * pictures for upload.
 */
#include "engine/draw/Gl.h"
#include "engine/draw/Texture.h"

#include <cstring>

namespace kivo {

static int context = 0, contexts = 0;
static bool onProcessor = false;

int GraphicsContext() {
    return context;
}
void BeginGraphicsContext() {
    // Numbers are not used again after a context ends, so a kept number tells whether a name still
    // belongs to the current one.
    context = ++contexts;
    // The context must be current by now, or OpenGL has no name to give.
    const std::string_view card = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    // These are Mesa's software renderers.
    onProcessor = card.find("llvmpipe") != std::string_view::npos || card.find("softpipe") != std::string_view::npos;
}
bool DrawsOnProcessor() {
    return onProcessor;
}
void EndGraphicsContext() {
    context = 0;
}

const std::uint8_t* UploadOrder(const PixelImage& image) {
    static std::vector<std::uint8_t> buffer;
    const std::size_t row = static_cast<std::size_t>(image.width) * 4;
    buffer.resize(row * static_cast<std::size_t>(image.height));
    for (int y = 0; y < image.height; ++y) {
        const std::uint8_t* from = image.pixels.data() + row * static_cast<std::size_t>(y);
        std::uint8_t* to = buffer.data() + row * static_cast<std::size_t>(image.height - 1 - y);
        if (image.multiplied) {
            std::memcpy(to, from, row);
            continue;
        }
        for (std::size_t x = 0; x < row; x += 4) {
            const unsigned alpha = from[x + 3];
            // Adding 127 rounds to the nearest value: 3 at alpha 128 becomes 2, where plain
            // division would give 1.
            for (std::size_t channel = 0; channel < 3; ++channel)
                to[x + channel] = static_cast<std::uint8_t>((from[x + channel] * alpha + 127) / 255);
            to[x + 3] = static_cast<std::uint8_t>(alpha);
        }
    }
    return buffer.data();
}

}
