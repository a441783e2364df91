/*
 * Draws frames with OpenGL: the drawables of a view are gathered, sorted and asked to fill one
 * shared list, which is then issued to the graphics card. DrawFrame does this for the cameras and
 * last for the overlay, which has none. Issue streams corners and indices into two ring buffers
 * and remembers the program and material set last, to send only what changes. With smooth edges,
 * or without a window, the frame goes into a texture first, and ShowInWindow copies it if there is
 * a window.
 */
#include "engine/draw/Renderer.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/DrawCommands.h"
#include "engine/draw/Gl.h"
#include "engine/draw/KeptPieces.h"
#include "engine/draw/LatePictures.h"
#include "engine/draw/Light.h"
#include "engine/draw/MaterialPictures.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Shaders.h"

#include <cstring>

namespace kivo {

namespace {

Renderer* current = nullptr;

// A part of graphics memory that is written round and round, so that no frame waits for the one before it. Each half is
// written anew once all that was drawn from it is done, which it is since long: new memory would cost a slow frame.
class StreamBuffer {
public:
    // Only the name is made here; the memory comes with the first Write that has data.
    StreamBuffer(unsigned target, std::size_t capacity)
        : target(target)
        , capacity(capacity) {
        glGenBuffers(1, &handle);
    }
    ~StreamBuffer() {
        ForgetFences();
        glDeleteBuffers(1, &handle);
    }
    void Bind() const { glBindBuffer(target, handle); }

    // Answers where the data begins, a multiple of the item's size.
    template <class T> std::size_t Write(const std::vector<T>& items) {
        const std::size_t size = items.size() * sizeof(T);
        if (size == 0)
            return 0;
        Bind();
        // Rounds up to a whole item: with items of 12 bytes, 100 becomes 108. Issue names the
        // first corner by its number, so data must not begin between two.
        const auto aligned = [](std::size_t place) { return (place + sizeof(T) - 1) / sizeof(T) * sizeof(T); };
        // Room for one item more than the data, as rounding up at the start of a half may skip
        // almost that much. Data of 3 MiB does not fit into half of 4 MiB, so the buffer grows to
        // 8 MiB.
        if (!allocated || size + sizeof(T) > capacity / 2)
            Allocate(size + sizeof(T));
        else if (aligned(at) + size > (half + 1) * capacity / 2)
            EnterOtherHalf();
        at = aligned(at);
        // The driver neither waits for earlier draws nor keeps what the range held. This is right
        // only because a half is entered again after its fence has passed, and writing moves only
        // forward within it.
        constexpr unsigned how = GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_RANGE_BIT | GL_MAP_UNSYNCHRONIZED_BIT;
        void* memory = glMapBufferRange(target, static_cast<GLintptr>(at), static_cast<GLsizeiptr>(size), how);
        if (memory) {
            std::memcpy(memory, items.data(), size);
            glUnmapBuffer(target);
        }
        return std::exchange(at, at + size);
    }

private:
    // New storage under the same name leaves the draws already issued with the old one, so the
    // fences have nothing more to guard. The vertex array refers to the name and stays valid.
    void Allocate(std::size_t largest) {
        while (largest > capacity / 2)
            capacity *= 2;
        const std::vector<char> zeros(capacity); // memory that was never touched costs the frame that does
        glBufferData(target, static_cast<GLsizeiptr>(capacity), zeros.data(), GL_STREAM_DRAW);
        ForgetFences();
        allocated = true;
        at = half = 0;
    }
    // The fence covers only draws issued so far, so what was written to a half must have been
    // drawn before the next Write. Issue keeps to this: it writes once to each buffer and then
    // draws.
    void EnterOtherHalf() {
        drawn[half] = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
        half = 1 - half;
        at = half * capacity / 2;
        // There is no fence on the first visit to a half. The flush bit makes sure that the fence
        // reaches the card, as the wait might otherwise never end.
        if (drawn[half])
            glClientWaitSync(drawn[half], GL_SYNC_FLUSH_COMMANDS_BIT, GL_TIMEOUT_IGNORED);
        glDeleteSync(std::exchange(drawn[half], nullptr));
    }
    void ForgetFences() {
        for (GLsync& fence : drawn)
            glDeleteSync(std::exchange(fence, nullptr));
    }

    unsigned target, handle = 0;
    std::size_t capacity, at = 0, half = 0;
    std::array<GLsync, 2> drawn{}; // of each half: all that used it when it was left
    bool allocated = false;
};

// Needs the vertex array and the buffer of corners bound, since OpenGL stores the bound buffer
// with each attribute. The bytes of the color reach the shader as fractions, 255 as 1.
void DescribeVertices() {
    const auto attribute = [](unsigned place, int count, unsigned type, bool fraction, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, fraction, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, false, offsetof(Vertex, position));
    attribute(1, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));
    attribute(2, 2, GL_FLOAT, false, offsetof(Vertex, uv));
    attribute(3, 1, GL_FLOAT, false, offsetof(Vertex, page));
    attribute(4, 4, GL_FLOAT, false, offsetof(Vertex, extra));
}

// Colors are expected to be multiplied by their alpha already, hence GL_ONE for the source.
// Additive leaves the alpha beneath as it is. Multiply with 0.5 at full alpha turns 0.8 into 0.4,
// while an empty source leaves the 0.8.
void SetBlend(Blend blend) {
    if (blend == Blend::Opaque)
        return glDisable(GL_BLEND);
    glEnable(GL_BLEND);
    if (blend == Blend::Additive)
        glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
    else
        glBlendFunc(blend == Blend::Multiply ? GL_DST_COLOR : GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void Switch(unsigned capability, bool on) {
    if (on)
        glEnable(capability);
    else
        glDisable(capability);
}

void SetProperty(const ShaderProgram::Property& property, const Vec4& value) {
    switch (property.components) {
    case 1:
        return glUniform1f(property.location, value.x);
    case 2:
        return glUniform2f(property.location, value.x, value.y);
    case 3:
        return glUniform3f(property.location, value.x, value.y, value.z);
    default:
        return glUniform4f(property.location, value.x, value.y, value.z, value.w);
    }
}

// A place below 0 means that the shader has no such color.
void SetColor(int place, const Color& color) {
    if (place >= 0)
        glUniform3f(place, color.r, color.g, color.b);
}

// Where a view's picture goes.
struct Target {
    unsigned frameBuffer;
    Vec2 size;
};

// Smaller ones are drawn first. The index in the list of drawables settles what is otherwise
// equal, as std::sort promises no order among equals and they could change places from frame to
// frame.
struct Sorted {
    Drawable* drawable;
    int queue, order;
    float distance;
    std::uint32_t joined;
    bool isCanvas;
    bool operator<(const Sorted& other) const {
        return std::tie(queue, order, distance, joined) <
            std::tie(other.queue, other.order, other.distance, other.joined);
    }
};

}

struct Renderer::Impl {
    StreamBuffer vertices{GL_ARRAY_BUFFER, 4 << 20};
    StreamBuffer indices{GL_ELEMENT_ARRAY_BUFFER, 1 << 20};
    unsigned streamArray = 0;
    bool hasWindow;
    int samples = 0;                                 // a pixel, for smooth edges
    std::shared_ptr<Texture> memory, white, grabbed; // the frame; for missing pictures; for camera effects
    int view = 0;
    bool isSceneNew = true; // its first frame shows all of it

    std::vector<const SceneObject*> canvases;
    std::vector<char> free; // of the drawables: not below a canvas
    std::vector<const Camera*> cameras;
    std::vector<Sorted> sorted;
    DrawList list;

    const Material* material = nullptr; // as set last in this view
    const ShaderProgram* program = nullptr;

    explicit Impl(bool hasWindow)
        : hasWindow(hasWindow) {
        samples = DrawsOnProcessor() ? 0 : 4;
        glGenVertexArrays(1, &streamArray);
        // Bound before the buffers, because a vertex array remembers its index buffer and its
        // attributes. Binding the array alone then brings both back.
        glBindVertexArray(streamArray);
        vertices.Bind();
        indices.Bind();
        DescribeVertices();
        glDepthFunc(GL_LEQUAL);
        glFrontFace(GL_CW); // as seen from the front
        glCullFace(GL_BACK);
        white = Texture::FromImage({1, 1, {255, 255, 255, 255}}, false);
    }
    ~Impl() { glDeleteVertexArrays(1, &streamArray); }

    // With a window and no extra samples, drawing goes straight to frame buffer 0. Otherwise it
    // goes into memory, made anew when the size changes or more samples are wanted. Fewer are not
    // noticed here, so whoever lowers samples must drop memory, as SetSamples and Capture do.
    Target WindowTarget() {
        const int width = Screen::Width(), height = Screen::Height();
        if (hasWindow && samples == 0)
            return {0, Vec2(width, height)};
        if (!memory || memory->Width() != width || memory->Height() != height || memory->samples < samples)
            memory = Texture::CreateTarget(width, height, true, samples);
        return TargetOf(*memory);
    }
    // Without samples there is nothing to do: either the window was drawn to directly, or there is
    // none and memory is plain already. Otherwise the samples are merged first, because the blit
    // reads the plain frame buffer.
    void ShowInWindow() const {
        if (!memory || samples == 0)
            return;
        memory->Resolve();
        if (!hasWindow)
            return;
        const int width = memory->Width(), height = memory->Height();
        glBindFramebuffer(GL_READ_FRAMEBUFFER, memory->frameBuffer);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    }
    static Target TargetOf(const Texture& texture) {
        return {texture.samples > 0 ? texture.sampledFrameBuffer : texture.frameBuffer,
                Vec2(texture.width, texture.height)};
    }

    // Fills free in step with Drawables, so that both share an index; that list must stay the same
    // until Collect has gone through it. The search begins at the drawable's own object, so one on
    // the same object as a canvas is not free either. A canvas itself is always free, even below
    // another one.
    void FindFree() {
        canvases.clear();
        for (const DrawableEntry& entry : Drawables())
            if (entry.isCanvas)
                canvases.push_back(entry.at);
        free.clear();
        for (const DrawableEntry& entry : Drawables()) {
            bool below = false;
            for (const SceneObject* at = entry.at; at && !below && !entry.isCanvas && !canvases.empty();
                 at = at->Parent())
                below = std::find(canvases.begin(), canvases.end(), at) != canvases.end();
            free.push_back(!below);
        }
    }

    void Collect(const Camera* camera, const View& view) {
        constexpr int lastOpaque = 2499;
        FindFree();
        sorted.clear();
        const auto& all = Drawables();
        for (std::uint32_t i = 0; i < all.size(); ++i) {
            Drawable& drawable = *all[i].drawable;
            if (!free[i] || !drawable.IsSeenBy(camera))
                continue;
            const int queue = drawable.DrawQueue();
            const bool fromFront = camera && camera->opaqueSorting == OpaqueSorting::FrontToBack;
            // Beyond the opaque queues the sign turns the order round: distances 10 and 3 become
            // -10 and -3, so the far one is drawn first and the near one blends over it. Opaque
            // things are sorted by distance only if the camera wants it, the near ones first.
            const float sign = queue > lastOpaque ? -1.0f : fromFront ? 1.0f : 0.0f;
            const float distance =
                camera && sign != 0 ? sign * glm::dot(drawable.DrawCenter() - view.eye, view.forward) : 0;
            sorted.push_back({&drawable, queue, drawable.SortingOrder(), distance, i, all[i].isCanvas});
        }
        std::sort(sorted.begin(), sorted.end());
    }

    void UseProgram(const ShaderProgram& next, const View& about);
    void UseMaterial(const Material& next, const ShaderProgram& program);
    void Issue(const DrawList& from, const View& about, const Target& target, Statistics& counting);
    void Upload(const Mesh& mesh);
};

// Uniforms stay with their program, so those of the view are sent once for each view, known by its
// number. The material is forgotten at every change, because its properties are uniforms of the
// program too.
void Renderer::Impl::UseProgram(const ShaderProgram& next, const View& about) {
    if (program == &next)
        return;
    program = &next;
    material = nullptr;
    glUseProgram(next.handle);
    if (next.view == view)
        return;
    const_cast<ShaderProgram&>(next).view = view;
    glUniformMatrix4fv(next.viewProjection, 1, false, &about.viewProjection[0].x);
    glUniform3f(next.eye, about.eye.x, about.eye.y, about.eye.z);
    // Just below 3600 a float has steps of about 0.0002 seconds; after a whole day they would be
    // about 0.008. Once an hour the time jumps back to 0.
    glUniform1f(next.time, static_cast<float>(std::fmod(Time::Now(), 3600.0))); // keeps its small steps
    glUniform2f(next.screen, about.pixels.x, about.pixels.y);
    const Ambient& ambient = Ambient::Current();
    SetColor(next.sky, ambient.sky);
    SetColor(next.equator, ambient.equator);
    SetColor(next.ground, ambient.ground);
    if (next.lightColor < 0)
        return;
    const Ref<DirectionalLight> light = DirectionalLight::Current();
    const Vec3 direction = light ? light->GetTransform().Forward() : Vec3(0, -1, 0);
    // Without a light the strength of 0 makes its color black, so the direction above does not
    // matter.
    const float strength = light ? light->intensity : 0;
    const Color color = light ? light->color : Color();
    glUniform3f(next.lightDirection, direction.x, direction.y, direction.z);
    glUniform3f(next.lightColor, color.r * strength, color.g * strength, color.b * strength);
}

// Must follow UseProgram, which clears the material when the program changes. Properties with
// components are numbers, the others textures. A number the material lacks comes from the shader's
// standard, and white stands in where there is no picture.
void Renderer::Impl::UseMaterial(const Material& next, const ShaderProgram& with) {
    if (material == &next)
        return;
    material = &next;
    for (const ShaderProgram::Property& property : with.properties) {
        if (property.components > 0) {
            const auto found = next.values.find(property.name);
            SetProperty(property, found == next.values.end() ? property.standard : found->second);
            continue;
        }
        const auto found = next.textures.find(property.name);
        const Texture* texture = found == next.textures.end() ? nullptr : MaterialPictures::Read(found->second).get();
        glActiveTexture(GL_TEXTURE0 + static_cast<unsigned>(property.unit));
        glBindTexture(GL_TEXTURE_2D, texture ? texture->Handle() : white->Handle());
    }
    SetBlend(next.blend);
    // OpenGL writes no depth while the test is off. A material that writes without testing
    // therefore keeps the test on and lets everything pass.
    Switch(GL_DEPTH_TEST, next.depthTest || next.depthWrite);
    glDepthFunc(next.depthTest ? GL_LEQUAL : GL_ALWAYS);
    glDepthMask(next.depthWrite);
    Switch(GL_CULL_FACE, !next.bothSides);
}

// The three buffers are the vertex array, the corners and the indices. The context is noted so
// that Issue uploads the mesh again once another one has begun. The mesh's vertex array stays
// bound afterwards.
void Renderer::Impl::Upload(const Mesh& mesh) {
    glGenVertexArrays(1, &mesh.buffers[0]);
    glGenBuffers(2, &mesh.buffers[1]);
    glBindVertexArray(mesh.buffers[0]);
    glBindBuffer(GL_ARRAY_BUFFER, mesh.buffers[1]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh.buffers[2]);
    const MeshData& data = mesh.data;
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(data.vertices.size() * sizeof(Vertex)), data.vertices.data(),
                 GL_STATIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(data.indices.size() * sizeof(std::uint32_t)),
                 data.indices.data(), GL_STATIC_DRAW);
    DescribeVertices();
    mesh.context = GraphicsContext();
}

void Renderer::Impl::Issue(const DrawList& from, const View& about, const Target& target, Statistics& counting) {
    ++counting.views;
    if (from.commands.empty())
        return;
    // The new number makes each program take this view's values, and nothing bound before this
    // list is relied on.
    ++view;
    program = nullptr;
    material = nullptr;
    glBindFramebuffer(GL_FRAMEBUFFER, target.frameBuffer);
    glViewport(static_cast<int>(about.corner.x), static_cast<int>(about.corner.y), static_cast<int>(about.pixels.x),
               static_cast<int>(about.pixels.y));
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D_ARRAY, Atlas::Handle());

    // Must come before the indices are written: binding an index buffer changes whichever vertex
    // array is bound, and that could be a mesh's. Write answers in bytes, which are divided for
    // the corners because they are counted whole.
    glBindVertexArray(streamArray);
    const std::size_t firstVertex = vertices.Write(from.vertices) / sizeof(Vertex);
    const std::size_t firstIndex = indices.Write(from.indices);
    for (const DrawList::Command& command : from.commands) {
        if (command.count == 0)
            continue;
        const Material& look = command.material ? *command.material : *Material::UI();
        // Corners of a list are on a page of the atlas wherever they have no other picture; a mesh's own may not be.
        const Texture* texture = command.texture ? command.texture.get() : command.mesh ? white.get() : nullptr;
        // The program differs by where the picture comes from: the atlas on unit 0, or a texture
        // of its own on unit 1.
        const ShaderProgram& whole = look.Program(texture != nullptr);
        const ShaderProgram& variant = command.cutout ? whole.Cutting() : whole;
        UseProgram(variant, about);
        UseMaterial(look, variant);
        // UseMaterial may have turned the test on again, so this is repeated for each command.
        if (about.overlay)
            glDisable(GL_DEPTH_TEST);
        if (texture) {
            glActiveTexture(GL_TEXTURE1);
            glBindTexture(GL_TEXTURE_2D, texture->Handle());
        }
        Switch(GL_SCISSOR_TEST, command.clipped);
        if (command.clipped) {
            // Both edges are rounded, not the size: with the corner at 0, clips from 0 to 10.5 and
            // from 10.5 to 20 meet at 11 without a gap. OpenGL refuses a negative size, so it is
            // held at 0.
            const Vec2 min = glm::round(command.clip.min + about.corner),
                       max = glm::round(command.clip.Max() + about.corner);
            glScissor(static_cast<int>(min.x), static_cast<int>(min.y), std::max(0, static_cast<int>(max.x - min.x)),
                      std::max(0, static_cast<int>(max.y - min.y)));
        }
        // The cutout is sent as one array of six vectors starting at x, so it must hold nothing
        // else.
        static_assert(sizeof(Cutout) == 6 * sizeof(Vec4));
        if (command.cutout)
            glUniform4fv(variant.cut, 6, &command.cutout->x.x);
        ++counting.drawCalls;
        if (command.mesh) {
            if (command.mesh->context != GraphicsContext())
                Upload(*command.mesh);
            glUniformMatrix4fv(variant.toWorld, 1, false, &command.toWorld[0].x);
            glUniform4f(variant.tint, command.tint.r, command.tint.g, command.tint.b, command.tint.a);
            glBindVertexArray(command.mesh->buffers[0]);
            glDrawElements(GL_TRIANGLES, static_cast<int>(command.count), GL_UNSIGNED_INT, nullptr);
            glBindVertexArray(streamArray);
            // Set back because streamed corners are in the world already: a later command with the
            // same program would be moved and tinted like this mesh.
            glUniformMatrix4fv(variant.toWorld, 1, false, &Mat4(1)[0].x);
            glUniform4f(variant.tint, 1, 1, 1, 1);
            counting.vertices += static_cast<int>(command.mesh->data.vertices.size());
            continue;
        }
        // With the data at byte 1200 and first at 30, the offset is 1200 + 30 * 4 = 1320. The
        // indices count from the list's own first corner, and firstVertex shifts them to where it
        // stands in the buffer.
        const std::size_t offset = firstIndex + command.first * sizeof(std::uint32_t);
        glDrawElementsBaseVertex(GL_TRIANGLES, static_cast<int>(command.count), GL_UNSIGNED_INT,
                                 reinterpret_cast<const void*>(offset), static_cast<int>(firstVertex));
    }
    // Left on, the scissor would also cut blits, such as the one that shows the frame in the
    // window.
    glDisable(GL_SCISSOR_TEST);
    counting.vertices += static_cast<int>(from.vertices.size());
}

// The context comes before Impl, which makes OpenGL objects at once. Without a world there is no
// phase to hook into, and the renderer draws only when asked.
Renderer::Renderer(bool intoMemory) {
    BeginGraphicsContext();
    impl = std::make_unique<Impl>(!intoMemory);
    current = this;
    if (!World::Exists())
        return;
    Scenes::Changed().Subscribe(this, [this] { impl->isSceneNew = true; });
    World::Current().Hook(Phase::Draw, Callback<>(this, [this] {
                              if (!drawsEveryFrame)
                                  return;
                              // The flag is cleared only by a frame that is really drawn, so a
                              // change of scene while drawing is off still counts later. The first
                              // frame passes false, those after it true.
                              const LatePictures late(!std::exchange(impl->isSceneNew, false));
                              DrawFrame();
                          }));
}

// What was made in the context must go before the context does, so the order here matters.
Renderer::~Renderer() {
    LatePictures::EndThreads();
    impl.reset();
    ShaderProgram::ForgetAll();
    EndGraphicsContext();
    current = nullptr;
}

Renderer& Renderer::Current() {
    if (!current)
        throw std::logic_error("nothing can be drawn without a window");
    return *current;
}
bool Renderer::Exists() {
    return current != nullptr;
}

static void Clear(const Target& target, bool color, const Color& background, const std::optional<Rect>& part = {}) {
    glBindFramebuffer(GL_FRAMEBUFFER, target.frameBuffer);
    Switch(GL_SCISSOR_TEST, part.has_value());
    if (part)
        glScissor(static_cast<int>(part->min.x), static_cast<int>(part->min.y),
                  std::max(0, static_cast<int>(part->size.x)), std::max(0, static_cast<int>(part->size.y)));
    // glClear obeys the depth mask, which the last material may have turned off.
    glDepthMask(true);
    // Multiplied by its alpha, as SetBlend expects: red at half alpha, (1, 0, 0, 0.5), becomes
    // (0.5, 0, 0, 0.5).
    glClearColor(background.r * background.a, background.g * background.a, background.b * background.a, background.a);
    glClear(GL_DEPTH_BUFFER_BIT | (color ? GL_COLOR_BUFFER_BIT : 0u));
}

void Renderer::DrawCamera(const Camera& camera) {
    const Target target = camera.target ? Impl::TargetOf(*camera.target) : impl->WindowTarget();
    if (camera.clear != ClearMode::Nothing)
        Clear(target, camera.clear == ClearMode::SolidColor, camera.background, camera.viewport);
    const View view = camera.MakeView();
    DrawThings(&camera, view);
    const LatePictures late(LatePictures::AreAllowed() && camera.target);
    impl->Issue(impl->list, view, target, counting);
    // A texture cannot be read while it is drawn to, so the effect reads a copy and is drawn over
    // the original. If the target has several samples a pixel, the blit merges them too, for which
    // OpenGL demands rectangles of equal size.
    if (camera.effect) {
        const int width = static_cast<int>(target.size.x), height = static_cast<int>(target.size.y);
        if (!impl->grabbed || impl->grabbed->Width() != width || impl->grabbed->Height() != height)
            impl->grabbed = Texture::CreateTarget(width, height);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, target.frameBuffer);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, impl->grabbed->frameBuffer);
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        Fill(camera.target.get(), *camera.effect, impl->grabbed.get());
    }
    if (camera.target)
        camera.target->Resolve();
}

// Runs Draw on all that the camera sees but issues nothing; the list is cleared by the next view.
// What remains is whatever the drawables prepared on the way.
void Renderer::MakePictures(const Camera& camera) {
    if (drawsEveryFrame)
        DrawThings(&camera, camera.MakeView());
}

// The list only points to the view, which must therefore outlive the drawing. Clearing keeps the
// vectors' memory, so later views seldom have to allocate.
void Renderer::DrawThings(const Camera* camera, const View& view) {
    DrawList& list = impl->list;
    list.view = &view;
    list.commands.clear();
    list.vertices.clear();
    list.indices.clear();
    impl->Collect(camera, view);
    for (std::size_t i = 0; i < impl->sorted.size(); ++i) {
        // A screen may fill while it arrives; a card that is turned has its face at once.
        const LatePictures late(LatePictures::AreAllowed() && (impl->sorted[i].isCanvas || (camera && camera->target)));
        Guard("drawing", [&] { impl->sorted[i].drawable->Draw(list); });
    }
}

void Renderer::DrawFrame() {
    counting = {};
    const Target window = impl->WindowTarget();
    Clear(window, true, {0, 0, 0, 1});

    impl->cameras.clear();
    for (const Ref<Camera>& camera : Camera::All())
        if (camera)
            impl->cameras.push_back(camera.Raw());
    // Pictures for the screen first, as the screen shows them.
    std::sort(impl->cameras.begin(), impl->cameras.end(), [](const Camera* a, const Camera* b) {
        // False sorts before true, which puts cameras with a target first. Among the others, one
        // of greater depth is drawn later and so lies on top.
        return std::tuple(!a->target, a->depth, a->Order()) < std::tuple(!b->target, b->depth, b->Order());
    });
    for (std::size_t i = 0; i < impl->cameras.size(); ++i)
        DrawCamera(*impl->cameras[i]);

    View overlay;
    overlay.pixels = window.size;
    overlay.overlay = true;
    // One unit is one pixel, with the origin at the lower left: in a window 1920 wide, x 960 lands
    // in the middle.
    overlay.viewProjection = glm::orthoLH_NO(0.0f, window.size.x, 0.0f, window.size.y, -10000.0f, 10000.0f);
    DrawThings(nullptr, overlay);
    impl->Issue(impl->list, overlay, window, counting);
    impl->ShowInWindow();
    // Handed over only when the frame is complete, so that last holds no half counted frame.
    last = counting;
    KeptPieces::EndFrame();
    Atlas::EndFrame();
    LatePictures::EndFrame();
}

// Works with a list and a view of its own, which leaves the shared list untouched. No target means
// the window's frame, and no source means white. Nothing is cleared first, so the material's blend
// decides what still shows through.
void Renderer::Fill(Texture* target, const Material& material, const Texture* source) {
    static const std::array<Vertex, 4> corners = {Vertex{{-1, -1, 0}, 0xFFFFFFFF, {0, 0}},
                                                  {{-1, 1, 0}, 0xFFFFFFFF, {0, 1}},
                                                  {{1, 1, 0}, 0xFFFFFFFF, {1, 1}},
                                                  {{1, -1, 0}, 0xFFFFFFFF, {1, 0}}};
    // Both triangles run clockwise, which counts as the front here; turned round, they would be
    // culled for materials that do not show both sides.
    static const std::array<std::uint32_t, 6> triangles = {0, 1, 2, 2, 3, 0};
    DrawList list;
    View view;
    const Target place = target ? Impl::TargetOf(*target) : impl->WindowTarget();
    view.pixels = place.size;
    view.overlay = true;
    list.view = &view;
    DrawList::State state;
    state.material = &material;
    // The list shares ownership of its textures; this one is the caller's for longer than the call.
    state.texture =
        std::shared_ptr<Texture>(std::shared_ptr<void>(), const_cast<Texture*>(source ? source : impl->white.get()));
    list.Draw(corners, triangles, state);
    impl->Issue(list, view, place, counting);
    if (target)
        target->Resolve();
}

// Dropping memory makes WindowTarget create it anew with the wanted samples, also when they are
// fewer. Where the processor draws, the wish is ignored and stays 0.
void Renderer::SetSamples(int perPixel) {
    const int wanted = DrawsOnProcessor() ? 0 : perPixel;
    if (std::exchange(impl->samples, wanted) != wanted)
        impl->memory.reset();
}

PixelImage Renderer::Capture() {
    // Drawn once more, with smooth edges wherever the frames come from.
    const int samples = std::exchange(impl->samples, 4);
    // While there seems to be no window, WindowTarget gives memory, and ShowInWindow merges its
    // samples but copies nothing to the screen.
    const bool hasWindow = std::exchange(impl->hasWindow, false);
    DrawFrame();
    PixelImage image = impl->memory->ReadBack();
    // It has 4 samples a pixel. A renderer without a window whose samples are 0 would go on
    // drawing into it, and ShowInWindow would no longer merge them.
    impl->memory.reset();
    impl->samples = samples;
    impl->hasWindow = hasWindow;
    // Each fourth byte is alpha, made solid because a camera may have cleared to a background that
    // is partly transparent.
    for (std::size_t i = 3; i < image.pixels.size(); i += 4)
        image.pixels[i] = 255;
    return image;
}

}
