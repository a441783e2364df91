// The tour's table with its sixty cards, drawn by the engine and by a few lines of plain OpenGL.
#include "engine/core/Container.h"
#include "engine/core/Scenes.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/draw/Gl.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Window.h"
#include "engine/ui/Canvas.h"
#include "tests/bench/engine/Measure.h"

#include <cstdio>

namespace kivo {

namespace {

// Shared by the window and the bare table's target, so both sides fill the same number of pixels.
constexpr int width = 1280, height = 720;

// The same quads with the same pictures, as somebody would write them who needs nothing else.
class BareTable {
public:
    // Needs a current OpenGL context and a loaded scene with a main camera. Places are copied as
    // they are at this moment: what moves afterwards stays where it was here, so the cards have to
    // be at rest.
    BareTable()
        : target(Texture::CreateTarget(width, height, true)) {
        glGenFramebuffers(1, &frame);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target->Handle(), 0);
        // Set once into both programs, as the camera is taken to stand still.
        const Mat4 view = Camera::Main()->MakeView().viewProjection;
        whole = Program("sampler2D", "t.xy", view);
        layered = Program("sampler2DArray", "t", view);

        std::vector<Ref<MeshRenderer>> things = World::Current().FindAll<MeshRenderer>();
        // Draw goes without a depth test, so later things cover earlier ones. Queue goes before
        // sorting order, so (1, 5) is drawn before (2, 0), and equals keep the order in which they
        // were found.
        std::stable_sort(things.begin(), things.end(), [](const Ref<MeshRenderer>& a, const Ref<MeshRenderer>& b) {
            return std::pair(a->DrawQueue(), a->sortingOrder) < std::pair(b->DrawQueue(), b->sortingOrder);
        });
        for (const Ref<MeshRenderer>& thing : things)
            if (!thing->sprite) // the floor: a tile that repeats every two units
                Add(*thing, "Table/RoomA_Floor", thing->GetTransform().LossyScale() * 0.5f);
            else
                Add(*thing, thing->sprite->Name(), Vec3(1));
        Upload();
    }

    // Sets all its state again, because an engine frame may have changed it since the last call.
    void Draw() const {
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glViewport(0, 0, width, height);
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        glEnable(GL_BLEND);
        glDisable(GL_DEPTH_TEST);
        // For pictures whose colours are already multiplied by their alpha.
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glActiveTexture(GL_TEXTURE0);
        glBindVertexArray(array);
        int first = 0;
        glUseProgram(whole);
        // Relies on the order of the corners: first six for each large picture, two triangles, and
        // then all layered ones. A large picture sorted behind a card, or with another mesh than a
        // quad, would shift everything after it.
        for (const auto& picture : large) {
            glBindTexture(GL_TEXTURE_2D, picture->Handle());
            glDrawArrays(GL_TRIANGLES, first, 6);
            first += 6;
        }
        glUseProgram(layered);
        glBindTexture(GL_TEXTURE_2D_ARRAY, layers);
        // The rest in a single call: with two large pictures it starts at corner 12, and sixty
        // quads make 360 corners.
        glDrawArrays(GL_TRIANGLES, first, static_cast<int>(corners.size()) - first);
        glFinish();
    }
    PixelImage Picture() const { return target->ReadBack(); }

private:
    static constexpr int cardWidth = 150, cardHeight = 210; // about what a card near the viewer takes up

    struct Corner {
        Vec3 place, uv;
    };

    static PixelImage Render(const std::string& picture, int w, int h) {
        return VectorPicture::Parse(Content::ReadText(PictureFile(picture)))->Render(w, h);
    }

    // Adds one thing's corners and sees to its picture. Table pictures get a texture of their own,
    // as they differ in size and may repeat; all others become layers of one array, whose layers
    // must be of equal size.
    void Add(const MeshRenderer& thing, const std::string& picture, Vec3 repeats) {
        float layer = 0;
        if (picture.starts_with("Table/")) {
            const bool tile = repeats != Vec3(1);
            large.push_back(Texture::FromImage(Render(picture, tile ? 512 : 1920, tile ? 512 : 1200)));
            glBindTexture(GL_TEXTURE_2D, large.back()->Handle());
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_REPEAT);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_REPEAT);
        } else {
            const auto known = std::find(names.begin(), names.end(), picture);
            // For a new name the distance to the end is the very index that it is about to get:
            // with two names known, the third gets 2. Worked out before push_back, which may
            // invalidate the iterator.
            layer = static_cast<float>(known - names.begin());
            if (known == names.end())
                names.push_back(picture);
        }
        const MeshData& mesh = thing.mesh->Data();
        // The indices are resolved here, since Draw uses plain arrays of triangles. Corners shared
        // by two triangles are stored twice.
        for (const std::uint32_t index : mesh.indices) {
            const Vertex& vertex = mesh.vertices[index];
            // Places go in world space, so no matrix per thing is needed. The third texture
            // coordinate is the layer, which the program for large pictures ignores.
            corners.push_back({thing.GetTransform().TransformPoint(vertex.position),
                               Vec3(vertex.uv.x * repeats.x, vertex.uv.y * repeats.y, layer)});
        }
    }

    void Upload() {
        glGenTextures(1, &layers);
        glBindTexture(GL_TEXTURE_2D_ARRAY, layers);
        // Reserves all layers without content; the loop fills them one at a time.
        glTexImage3D(GL_TEXTURE_2D_ARRAY, 0, GL_RGBA8, cardWidth, cardHeight, static_cast<int>(names.size()), 0,
                     GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        // The default filter expects smaller levels of the picture. None are made here, so without
        // this line the texture would be incomplete and the cards black.
        glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        for (std::size_t i = 0; i < names.size(); ++i) {
            PixelImage picture = Render(names[i], cardWidth, cardHeight);
            const std::size_t row = static_cast<std::size_t>(cardWidth) * 4;
            // Swaps row 0 with row 209 and so on up to 104 with 105. A row has 150 times 4, or
            // 600, bytes.
            for (std::size_t y = 0; y < cardHeight / 2; ++y) // lowest row first
                std::swap_ranges(&picture.pixels[y * row], &picture.pixels[(y + 1) * row - 1] + 1,
                                 &picture.pixels[(cardHeight - 1 - y) * row]);
            glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, static_cast<int>(i), cardWidth, cardHeight, 1, GL_RGBA,
                            GL_UNSIGNED_BYTE, picture.pixels.data());
        }
        glGenVertexArrays(1, &array);
        glBindVertexArray(array);
        // The name needn't be kept: the vertex array refers to the buffer from here on.
        unsigned buffer = 0;
        glGenBuffers(1, &buffer);
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof(Corner)), corners.data(),
                     GL_STATIC_DRAW);
        // Place 0 is the position at the start of a Corner, place 1 the texture coordinate one
        // Vec3 further.
        for (const unsigned place : {0u, 1u}) {
            glEnableVertexAttribArray(place);
            glVertexAttribPointer(place, 3, GL_FLOAT, false, sizeof(Corner),
                                  reinterpret_cast<const void*>(place * sizeof(Vec3)));
        }
    }

    // Builds one of two programs that differ only in the kind of sampler and in how much of t it
    // takes: xy for a picture, all three for a layer.
    static unsigned Program(const std::string& sampler, const std::string& place, const Mat4& view) {
        const std::string vertex =
            "#version 330 core\nlayout(location=0) in vec3 p; layout(location=1) in vec3 uv; out vec3 t;"
            "uniform mat4 m; void main() { t = uv; gl_Position = m * vec4(p, 1); }";
        const std::string fragment = "#version 330 core\nin vec3 t; out vec4 c; uniform " + sampler +
            " s; void main() { c = texture(s, " + place + "); }";
        const unsigned program = glCreateProgram();
        for (const auto& [kind, source] : {std::pair(GL_VERTEX_SHADER, &vertex), {GL_FRAGMENT_SHADER, &fragment}}) {
            const unsigned shader = glCreateShader(static_cast<unsigned>(kind));
            const char* text = source->c_str();
            glShaderSource(shader, 1, &text, nullptr);
            glCompileShader(shader);
            glAttachShader(program, shader);
        }
        glLinkProgram(program);
        // Has to come before the uniform is set, which goes to the program in use.
        glUseProgram(program);
        glUniformMatrix4fv(glGetUniformLocation(program, "m"), 1, false, &view[0].x);
        return program;
    }

    std::shared_ptr<Texture> target;
    std::vector<std::shared_ptr<Texture>> large;
    std::vector<std::string> names; // of the layers
    std::vector<Corner> corners;
    unsigned frame = 0, whole = 0, layered = 0, layers = 0, array = 0;
};

void MeasureTable() {
    World world;
    Window window({"", width, height, true});
    Scenes::SetProject(std::make_unique<Container>());
    Scenes::Load("Tour");
    const auto engineFrame = [&] {
        world.Step(1.0f / 60);
        glFinish();
    };
    // 180 steps of a sixtieth are three seconds.
    for (int i = 0; i < 180; ++i) // until the cards lie in their fan
        world.Step(1.0f / 60);
    constexpr int frames = 100;
    // Counted while the canvases are still shown, so this figure covers the whole tour and not
    // only the table.
    const std::int64_t before = Allocations();
    for (int i = 0; i < frames; ++i)
        engineFrame();
    Report("idle_frame_allocations", static_cast<double>(Allocations() - before) / frames);

    // The bare table draws no canvas, so the engine mustn't either, or the two times couldn't be
    // compared.
    for (const Ref<Canvas>& canvas : world.FindAll<Canvas>())
        canvas->SetActive(false);
    const BareTable bare;
    // Once outside the clock, so that the costs of a first use don't count.
    bare.Draw();
    double engine = 1e9, plain = 1e9;
    // Twelve rounds of fifteen: each side reports its best of 180 frames.
    for (int round = 0; round < 12; ++round) { // in turns, so that both meet the same disturbances
        engine = std::min(engine, BestMilliseconds(15, engineFrame));
        plain = std::min(plain, BestMilliseconds(15, [&] { bare.Draw(); }));
    }
    // The two pictures show whether both sides really draw the same.
    if (const char* folder = std::getenv("BENCH_PICTURES")) {
        WritePng(Renderer::Current().Capture(), std::string(folder) + "/engine.png");
        WritePng(bare.Picture(), std::string(folder) + "/bare.png");
    }
    Report("table_frame_ms", engine);
    Report("table_frame_bare_opengl_ms", plain);
    // 3 ms against 2 ms gives 1.5, a figure that depends less on the machine than the times do.
    Report("table_frame_ratio", engine / plain);
    // Called while world and window still exist; they go when the function ends.
    Scenes::Shutdown();
}

const Measurement table("table", MeasureTable);

}

}
