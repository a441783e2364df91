/*
 * Turns shader files into linked GL programs and keeps one for each pair of a shader's name and
 * its defines. A request finds its program in the map or builds it: the text is put together,
 * compiled and linked, then the program is made current and its uniforms are looked up, the common
 * ones by name and the materials' own by listing them. Text that fails gives way to a built-in
 * fallback. Building and forgetting both need the GL context of the programs to be current.
 */
#include "engine/draw/Shaders.h"
#include "engine/core/Log.h"
#include "engine/core/Templates.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Gl.h"

namespace kivo {

namespace {

// The key is the name, a line break and the lines of defines. Keywords come from a sorted set, so
// the same ones give the same key in whatever order they were added.
std::map<std::string, std::shared_ptr<ShaderProgram>> programs;

constexpr char glaringVertex[] = R"(#version 330 core
layout(location = 0) in vec3 position;
uniform mat4 kViewProjection, kToWorld;
void main() { gl_Position = kViewProjection * kToWorld * vec4(position, 1.0); }
)";
constexpr char glaringFragment[] = R"(#version 330 core
out vec4 result;
void main() { result = vec4(1.0, 0.0, 1.0, 1.0); }
)";

// Throws with the driver's message after deleting the shader, so the caller gets either a usable
// handle or nothing to release.
unsigned Compile(unsigned kind, const std::string& text, const std::string& name) {
    const unsigned shader = glCreateShader(kind);
    const char* source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    int good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good)
        return shader;
    char message[1024] = "";
    glGetShaderInfoLog(shader, sizeof(message), nullptr, message);
    glDeleteShader(shader);
    throw ContentError("shader " + name + ": " + message);
}

unsigned Link(const std::string& vertex, const std::string& fragment, const std::string& name) {
    const unsigned first = Compile(GL_VERTEX_SHADER, vertex, name);
    const unsigned second = Compile(GL_FRAGMENT_SHADER, fragment, name);
    const unsigned program = glCreateProgram();
    glAttachShader(program, first);
    glAttachShader(program, second);
    glLinkProgram(program);
    // GL only marks attached shaders for deletion here and frees them together with the program.
    glDeleteShader(first);
    glDeleteShader(second);
    int good = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &good);
    if (good)
        return program;
    char message[1024] = "";
    glGetProgramInfoLog(program, sizeof(message), nullptr, message);
    glDeleteProgram(program);
    throw ContentError("shader " + name + ": " + message);
}

int Components(unsigned type) {
    switch (type) {
    case GL_FLOAT:
        return 1;
    case GL_FLOAT_VEC2:
        return 2;
    case GL_FLOAT_VEC3:
        return 3;
    case GL_FLOAT_VEC4:
        return 4;
    // Other types, such as int or mat4, give 0, and FindProperties passes over them; it knows
    // textures by their type.
    default:
        return 0;
    }
}

// Everything whose name starts with an underscore belongs to the materials.
void FindProperties(ShaderProgram& program) {
    int count = 0, unit = 2; // after the atlas and the draw call's own texture
    glGetProgramiv(program.handle, GL_ACTIVE_UNIFORMS, &count);
    for (int i = 0; i < count; ++i) {
        char name[128] = "";
        int size = 0;
        unsigned type = 0;
        glGetActiveUniform(program.handle, static_cast<unsigned>(i), sizeof(name), nullptr, &size, &type, name);
        if (name[0] != '_')
            continue;
        // The standard starts as zeros. For floats and vectors it is then read from the fresh
        // program, where the initial values of the GLSL text still stand.
        ShaderProgram::Property property{name, glGetUniformLocation(program.handle, name), Components(type), 0,
                                         Vec4(0)};
        if (type == GL_SAMPLER_2D) {
            // The first texture listed gets unit 2, the second 3. glUniform1i writes to the
            // program in use, so glUseProgram has to come before this.
            property.unit = unit++;
            glUniform1i(property.location, property.unit);
        } else if (property.components > 0)
            glGetUniformfv(program.handle, property.location, &property.standard.x);
        else
            continue;
        program.properties.push_back(std::move(property));
    }
}

void FindCommonValues(ShaderProgram& program) {
    const std::pair<const char*, int*> common[] = {
        {"kViewProjection", &program.viewProjection},
        {"kToWorld", &program.toWorld},
        {"kTint", &program.tint},
        {"kEye", &program.eye},
        {"kTime", &program.time},
        {"kScreen", &program.screen},
        {"kLightDirection", &program.lightDirection},
        {"kLightColor", &program.lightColor},
        {"kSky", &program.sky},
        {"kEquator", &program.equator},
        {"kGround", &program.ground},
        {"kCut", &program.cut},
    };
    // A uniform that the shader lacks or doesn't use gives -1, and GL ignores values set at -1, so
    // nobody has to check.
    for (const auto& [name, place] : common)
        *place = glGetUniformLocation(program.handle, name);
    const Mat4 identity(1);
    // Uniforms start at zero unless the shader says otherwise: a zero matrix would collapse all
    // points into one, and a zero tint would leave nothing to see.
    glUniformMatrix4fv(program.toWorld, 1, false, &identity[0].x);
    glUniform4f(program.tint, 1, 1, 1, 1);
    glUniform1i(glGetUniformLocation(program.handle, "kAtlas"), 0);
    glUniform1i(glGetUniformLocation(program.handle, "kTexture"), 1);
}

unsigned Build(const std::string& shader, const std::string& defines) {
    const std::string prelude = Content::ReadText(Content::FileOf("Shaders/Prelude", ".glsl"));
    const std::string own = Content::ReadText(Content::FileOf("Shaders/" + shader, ".glsl"));
    const std::string main = Content::ReadText(Content::FileOf("Shaders/Main", ".glsl"));
    // Most files speak of pixels only.
    const bool hasVertexPart = own.find("#ifdef VERTEX") != std::string::npos;
    // GLSL wants the version before all else, so the defines follow it. The line directive after
    // the prelude makes error messages count from the top of the shader's own file.
    const std::string start = "#version 330 core\n" + defines;
    return Link(start + "#define VERTEX\n" + prelude + "#line 1\n" + (hasVertexPart ? own : "") + main,
                start + "#define FRAGMENT\n" + prelude + "#line 1\n" + own + main, shader);
}

}

static std::shared_ptr<ShaderProgram> Get(const std::string& shader, const std::string& defines) {
    // A reference into the map, so filling it below also stores the program.
    std::shared_ptr<ShaderProgram>& program = programs[shader + "\n" + defines];
    if (program)
        return program;

    program = std::make_shared<ShaderProgram>();
    // The fallback stays under the same key, so a broken shader is not compiled again at each
    // request, only after ForgetAll.
    if (!Guard("building a shader", [&] { program->handle = Build(shader, defines); }))
        program->handle = Link(glaringVertex, glaringFragment, "fallback");
    glUseProgram(program->handle);
    FindCommonValues(*program);
    FindProperties(*program);
    return program;
}

std::shared_ptr<ShaderProgram> ShaderProgram::Get(const std::string& shader,
                                                  const std::set<std::string, std::less<>>& keywords, bool ownTexture) {
    std::string defines = ownTexture ? "#define OWN_TEXTURE\n" : "";
    for (const std::string& keyword : keywords)
        defines += "#define " + keyword + "\n";
    const auto program = kivo::Get(shader, defines);
    // The strings are captured by copy, since the variant may be built long after this call. It
    // gets no makeCutting of its own here, so Cutting must not be asked of it.
    program->makeCutting = [=] { return kivo::Get(shader, defines + "#define CUT\n"); };
    return program;
}

const ShaderProgram& ShaderProgram::Cutting() const {
    if (!cutting)
        cutting = makeCutting();
    return *cutting;
}

void ShaderProgram::ForgetAll() {
    for (const auto& [name, program] : programs)
        glDeleteProgram(program->handle);
    // Whoever still holds one of these programs has to get it anew, as its handle is deleted.
    programs.clear();
}

}
