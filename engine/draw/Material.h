#pragma once
#include "engine/core/Fields.h"
#include "engine/draw/Texture.h"

#include <array>
#include <map>
#include <set>

namespace kivo {

struct ShaderProgram;

enum class Blend { Opaque, Alpha, Additive, Multiply };

// How a surface is drawn: a shader of content/shaders by its name, and the values it reads.
// Whoever changes a shared material changes it for all; take a Clone for one's own.
class Material {
public:
    static std::shared_ptr<Material> Create(std::string_view shader); // "UI/Default", "Custom/BendMesh"
    static std::shared_ptr<Material> Load(std::string_view resource); // content/materials/….xml
    static bool HasShader(std::string_view name);
    static const std::shared_ptr<Material>& UI(); // what graphics without a material use
    std::shared_ptr<Material> Clone() const { return std::make_shared<Material>(*this); }

    const std::string& Shader() const { return shader; }
    void SetFloat(std::string_view name, float value) { Set(name, Vec4(value, 0, 0, 0)); }
    void SetVector(std::string_view name, Vec4 value) { Set(name, value); }
    void SetColor(std::string_view name, Color value) { Set(name, Vec4(value.r, value.g, value.b, value.a)); }
    void SetTexture(std::string_view name, std::shared_ptr<Texture> texture);
    void SetKeyword(std::string_view keyword, bool on);
    float GetFloat(std::string_view name) const { return GetVector(name).x; }
    Vec4 GetVector(std::string_view name) const;
    Color GetColor(std::string_view name) const;
    std::shared_ptr<Texture> GetTexture(std::string_view name) const;
    bool HasKeyword(std::string_view keyword) const { return keywords.contains(keyword); }

    Blend blend = Blend::Alpha;
    int queue = 3000; // below 2500: opaque things, drawn first
    bool depthTest = true, depthWrite = false, bothSides = true;

private:
    friend class Renderer;
    void Set(std::string_view name, Vec4 value);
    std::string shader;
    std::map<std::string, Vec4, std::less<>> values;
    std::map<std::string, std::shared_ptr<Texture>, std::less<>> textures;
    std::set<std::string, std::less<>> keywords;

    ShaderProgram& Program(bool ownTexture) const;
    mutable std::array<std::shared_ptr<ShaderProgram>, 2> programs; // found once
    mutable int context = 0;
};

void ReadField(std::shared_ptr<Material>& field, const FieldSource& source);

}
