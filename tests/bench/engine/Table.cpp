// A table with sixty cards, drawn by the engine and by a few lines of plain OpenGL.
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/draw/Gl.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Window.h"
#include "tests/bench/engine/Measure.h"

#include <cstdio>

namespace kivo {

namespace {

constexpr int cards = 60;
constexpr Vec2 cardSize(1.3f, 1.8f);

Mat4 PlaceOfCard(int i) {
    const Vec3 place(static_cast<float>(i % 12) * 0.62f - 3.4f, 0.02f + static_cast<float>(i) * 0.001f,
                     static_cast<float>(i / 12) * 0.8f - 1.6f);
    return glm::translate(Mat4(1), place) * glm::mat4_cast(FromEuler({90, 0, 0}));
}

void LayTable() {
    const auto camera = SceneObject::Create("Camera");
    camera->GetTransform().SetPosition({0, 5.2f, -6.6f});
    camera->GetTransform().SetLocalEuler({38, 0, 0});
    camera->AddComponent<Camera>()->fieldOfView = 45;
    const auto sprite = Sprite::Load("Tour/Card");
    for (int i = 0; i < cards; ++i) {
        const auto card = SceneObject::Create("Card");
        const Mat4 place = PlaceOfCard(i);
        card->GetTransform().SetPosition(Vec3(place[3]));
        card->GetTransform().SetLocalEuler({90, 0, 0});
        const auto picture = card->AddComponent<SpriteRenderer>();
        picture->sprite = sprite;
        picture->size = cardSize;
        picture->sortingOrder = i;
    }
}

// The same quads with the same picture, as somebody would write them who needs nothing else.
class BareTable {
public:
    BareTable(const Mat4& view, const PixelImage& picture)
        : target(Texture::CreateTarget(1280, 720, true))
        , texture(Texture::FromImage(picture)) {
        const char* vertex =
            "#version 330 core\nlayout(location=0) in vec3 p; layout(location=1) in vec2 t; out vec2 uv;"
            "uniform mat4 m; void main() { uv = t; gl_Position = m * vec4(p, 1); }";
        const char* fragment = "#version 330 core\nin vec2 uv; out vec4 c; uniform sampler2D s;"
                               "void main() { c = texture(s, uv); }";
        glBindTexture(GL_TEXTURE_2D, texture->Handle());
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        program = glCreateProgram();
        for (const auto& [kind, source] : {std::pair(GL_VERTEX_SHADER, vertex), {GL_FRAGMENT_SHADER, fragment}}) {
            const unsigned shader = glCreateShader(static_cast<unsigned>(kind));
            glShaderSource(shader, 1, &source, nullptr);
            glCompileShader(shader);
            glAttachShader(program, shader);
        }
        glLinkProgram(program);
        glUseProgram(program);
        glUniformMatrix4fv(glGetUniformLocation(program, "m"), 1, false, &view[0].x);

        struct Corner {
            Vec3 place;
            Vec2 uv;
        };
        std::vector<Corner> corners;
        for (int i = 0; i < cards; ++i)
            for (const Vec2 uv : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 1), Vec2(1, 0), Vec2(0, 0)})
                corners.push_back({Vec3(PlaceOfCard(i) * Vec4((uv - 0.5f) * cardSize, 0, 1)), uv});
        glGenVertexArrays(1, &array);
        glBindVertexArray(array);
        unsigned buffer = 0;
        glGenBuffers(1, &buffer);
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof(Corner)), corners.data(),
                     GL_STATIC_DRAW);
        glEnableVertexAttribArray(0);
        glVertexAttribPointer(0, 3, GL_FLOAT, false, sizeof(Corner), nullptr);
        glEnableVertexAttribArray(1);
        glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Corner), reinterpret_cast<const void*>(sizeof(Vec3)));

        unsigned frame = 0;
        glGenFramebuffers(1, &frame);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target->Handle(), 0);
        frameBuffer = frame;
    }

    void Draw() const {
        glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
        glViewport(0, 0, 1280, 720);
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        glEnable(GL_BLEND);
        glDisable(GL_DEPTH_TEST);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glUseProgram(program);
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, texture->Handle());
        glBindVertexArray(array);
        glDrawArrays(GL_TRIANGLES, 0, cards * 6);
        glFinish();
    }
    PixelImage Picture() const { return target->ReadBack(); }

private:
    std::shared_ptr<Texture> target, texture;
    unsigned program = 0, array = 0, frameBuffer = 0;
};

void MeasureTable() {
    World world;
    Window window({"", 1280, 720, true});
    LayTable();
    const auto engineFrame = [&] {
        world.Step(1.0f / 60);
        glFinish();
    };
    engineFrame();
    const int height = 320; // about what a card near the viewer takes up
    const auto drawing = VectorPicture::Parse(Content::ReadText(PictureFile("Tour/Card")));
    const BareTable bare(Camera::All().front()->MakeView().viewProjection, drawing->Render(height * 130 / 180, height));
    bare.Draw();

    double engine = 1e9, plain = 1e9;
    for (int round = 0; round < 12; ++round) { // in turns, so that both meet the same disturbances
        engine = std::min(engine, BestMilliseconds(15, engineFrame));
        plain = std::min(plain, BestMilliseconds(15, [&] { bare.Draw(); }));
    }
    if (const char* folder = std::getenv("BENCH_PICTURES")) {
        WritePng(Renderer::Current().Capture(), std::string(folder) + "/engine.png");
        WritePng(bare.Picture(), std::string(folder) + "/bare.png");
    }
    Report("table_frame_ms", engine);
    Report("table_frame_bare_opengl_ms", plain);
    Report("table_frame_ratio", engine / plain);
    Report("table_draw_calls", Renderer::Current().LastFrame().drawCalls);

    constexpr int frames = 100;
    const std::int64_t before = Allocations();
    for (int i = 0; i < frames; ++i)
        engineFrame();
    Report("idle_frame_allocations", static_cast<double>(Allocations() - before) / frames);
}

const Measurement table(MeasureTable);

}

}
