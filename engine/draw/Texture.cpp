/*
 * Makes, fills, reads and frees GL textures, both from images and as render targets. Each notes
 * the graphics context it was made in; Update, ReadBack and the destructor touch GL only while
 * that context is the present one, and without any a texture has a size but no handle. A target
 * with several samples is drawn in a buffer of its own, so Resolve has to bring the result into
 * the texture before it is read. Uploads bind on unit 1, which leaves the atlas on unit 0 alone.
 */
#include "engine/draw/Texture.h"
#include "engine/core/Log.h"
#include "engine/draw/Gl.h"
#include "engine/draw/GraphicsMemory.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Renderer.h"

namespace kivo {

// The smaller copies of the bound texture, each pixel the mean of four. A software driver takes ten times as long.
static void HalveByHand(int width, int height, const std::uint8_t* pixels) {
    static std::vector<std::uint8_t> buffer; // each copy is written over the one before, from its beginning
    buffer.resize(static_cast<std::size_t>(std::max(width / 2, 1) * std::max(height / 2, 1)) * 4);
    for (int level = 1; width > 1 || height > 1; ++level) {
        // At a width or height of 1 the offset is 0, so the same pixel counts twice and the mean
        // stays right. 8 by 2 becomes 4 by 1, 2 by 1 and 1 by 1; of 5 columns the last is left
        // out, as they become 2.
        const int right = width > 1 ? 4 : 0, above = height > 1 ? width * 4 : 0;
        width = std::max(width / 2, 1);
        height = std::max(height / 2, 1);
        // From the second copy on, this writes into the buffer it reads from. Writing never
        // overtakes reading, since four pixels are used up for each one written.
        std::uint8_t* to = buffer.data();
        // The 2 added to the sum rounds to the nearest: 10, 11, 11 and 11 give 45 / 4 = 11 and not
        // 10.
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                for (const std::uint8_t *from = pixels + 2 * (y * above + x * right), *end = from + 4; from < end;
                     ++from)
                    *to++ =
                        static_cast<std::uint8_t>((from[0] + from[right] + from[above] + from[above + right] + 2) / 4);
        pixels = buffer.data();
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    }
}

static unsigned MakeTexture(int width, int height, const std::uint8_t* pixels, bool smooth, bool smaller) {
    unsigned handle = 0;
    glGenTextures(1, &handle);
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, handle);
    // Counts the full size without its smaller copies; the destructor takes off the same amount.
    GraphicsMemory::textureBytes += std::int64_t{4} * width * height;
    const int filter = smooth ? GL_LINEAR : GL_NEAREST;
    const int between = DrawsOnProcessor() ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR; // a sixth of a frame
    // GL treats a texture as incomplete if its filter wants smaller copies that aren't there, so
    // the plain filter is used without them.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smaller ? between : filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    // HalveByHand reads the pixels, so smaller copies must not be asked for together with null, as
    // targets pass it.
    if (smaller && DrawsOnProcessor())
        HalveByHand(width, height, pixels);
    else if (smaller)
        glGenerateMipmap(GL_TEXTURE_2D);
    return handle;
}

std::shared_ptr<Texture> Texture::FromImage(const PixelImage& image, bool smooth) {
    if (image.IsEmpty())
        return nullptr;
    const std::shared_ptr<Texture> texture(new Texture);
    texture->width = image.width;
    texture->height = image.height;
    texture->mipmaps = smooth;
    texture->context = GraphicsContext();
    if (texture->context)
        texture->handle = MakeTexture(image.width, image.height, UploadOrder(image), smooth, smooth);
    return texture;
}

std::shared_ptr<Texture> Texture::FromFileBytes(std::string_view bytes) {
    return FromImage(DecodePicture(bytes));
}

static unsigned MakeFrameBuffer() {
    unsigned handle = 0;
    glGenFramebuffers(1, &handle);
    glBindFramebuffer(GL_FRAMEBUFFER, handle);
    return handle;
}

// Attaches the buffer to whichever framebuffer is bound, so the right one has to be bound before
// the call. With 0 samples GL makes an ordinary buffer.
static unsigned MakeRenderBuffer(unsigned format, unsigned place, int width, int height, int samples) {
    unsigned handle = 0;
    glGenRenderbuffers(1, &handle);
    glBindRenderbuffer(GL_RENDERBUFFER, handle);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, handle);
    return handle;
}

std::shared_ptr<Texture> Texture::CreateTarget(int width, int height, bool depth, int samples) {
    const std::shared_ptr<Texture> texture(new Texture);
    texture->width = std::max(width, 1);
    texture->height = std::max(height, 1);
    texture->context = GraphicsContext();
    // Even without graphics the caller gets an object of the right size, not null.
    if (!texture->context)
        return texture;
    int most = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    texture->samples = std::min(samples, most);

    texture->handle = MakeTexture(texture->width, texture->height, nullptr, true, false);
    texture->frameBuffer = MakeFrameBuffer();
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture->handle, 0);
    // This leaves the sampled framebuffer bound, so the depth buffer below joins it; without
    // samples it joins the first one. It has the same number of samples, as GL demands of all that
    // is attached to one framebuffer.
    if (texture->samples > 0) {
        texture->sampledFrameBuffer = MakeFrameBuffer();
        texture->sampledBuffer =
            MakeRenderBuffer(GL_RGBA8, GL_COLOR_ATTACHMENT0, texture->width, texture->height, texture->samples);
    }
    if (depth)
        texture->depthBuffer = MakeRenderBuffer(GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT, texture->width,
                                                texture->height, texture->samples);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        Log::Error("a render target of " + std::to_string(width) + "x" + std::to_string(height) + " can't be made");
    // New storage holds undefined pixels. With samples the clearing reaches only the sampled
    // buffer, and Resolve then carries it into the texture.
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    texture->Resolve();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    return texture;
}

Texture::~Texture() {
    // Comes before the look at the context: the bytes were counted when the handle was made and
    // have to be taken off even if the context is gone.
    if (handle)
        GraphicsMemory::textureBytes -= std::int64_t{4} * width * height;
    // In another context the same numbers may name other objects, which must not be deleted.
    if (!context || context != GraphicsContext())
        return;
    glDeleteTextures(1, &handle);
    const unsigned frameBuffers[] = {frameBuffer, sampledFrameBuffer}, buffers[] = {depthBuffer, sampledBuffer};
    glDeleteFramebuffers(2, frameBuffers); // 0 is ignored
    glDeleteRenderbuffers(2, buffers);
}

void Texture::Update(int x, int y, const PixelImage& part) {
    // Checked before the context, so a wrong place throws without a window as well.
    if (part.IsEmpty() || x < 0 || y < 0 || x + part.width > width || y + part.height > height)
        throw std::out_of_range("a texture is updated beyond its edge");
    if (!context || context != GraphicsContext())
        return;
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, handle);
    // y counts from the top, GL from the bottom: a part 32 high at y 0 of a texture 256 high
    // starts at row 224.
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, height - y - part.height, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    UploadOrder(part));
    if (mipmaps)
        glGenerateMipmap(GL_TEXTURE_2D);
}

// Leaves its two framebuffers bound, so the caller binds what it needs next. Without samples the
// bindings stay as they were.
void Texture::Resolve() const {
    if (samples == 0)
        return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, sampledFrameBuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frameBuffer);
    // GL resolves samples only between rectangles of equal size. Depth is not copied.
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

// Rows from the top again, and colours without their alpha.
static void FromReadBack(PixelImage& image) {
    const std::size_t row = static_cast<std::size_t>(image.width) * 4;
    // Half the height is enough, as each step swaps two rows; the middle one of an odd number
    // stays.
    for (int y = 0; y < image.height / 2; ++y)
        std::swap_ranges(image.pixels.begin() + static_cast<std::ptrdiff_t>(row * static_cast<std::size_t>(y)),
                         image.pixels.begin() + static_cast<std::ptrdiff_t>(row * static_cast<std::size_t>(y + 1)),
                         image.pixels.begin() +
                             static_cast<std::ptrdiff_t>(row * static_cast<std::size_t>(image.height - 1 - y)));
    for (std::size_t i = 0; i < image.pixels.size(); i += 4) {
        const unsigned alpha = image.pixels[i + 3];
        // An alpha of 0 can't be divided by, and one of 255 would change nothing.
        if (alpha == 0 || alpha == 255)
            continue;
        // A stored 64 with an alpha of 128 becomes (16320 + 64) / 128 = 128. A channel above its
        // alpha would pass 255, hence the limit.
        for (std::size_t channel = 0; channel < 3; ++channel)
            image.pixels[i + channel] =
                static_cast<std::uint8_t>(std::min(255u, (image.pixels[i + channel] * 255u + alpha / 2) / alpha));
    }
}

PixelImage Texture::ReadBack() const {
    // Where the context is missing or has changed, the answer is this image of zeros in full size.
    PixelImage image{width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width) * height * 4)};
    if (!context || context != GraphicsContext())
        return image;
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, handle);
    // Reads the texture itself, so a target with samples shows what the last Resolve brought over.
    glGetTexImage(GL_TEXTURE_2D, 0, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    FromReadBack(image);
    return image;
}

void Texture::CopyTo(Texture& target, const Material* through) const {
    // Opaque, so a copy replaces what the target held instead of mixing with it.
    static const std::shared_ptr<Material> plain = [] {
        auto material = Material::Create("Screen/Copy");
        material->blend = Blend::Opaque;
        return material;
    }();
    // Where nobody looks nothing is drawn, and the target keeps its pixels.
    if (Renderer::Exists() && Renderer::Current().IsLookedAt())
        Renderer::Current().Fill(&target, through ? *through : *plain, this);
}

}
