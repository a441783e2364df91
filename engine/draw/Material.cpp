/*
 * Reads materials from their xml files, keeps one shared copy of each and answers for the values,
 * pictures and keywords that a surface is drawn with. Load goes through ReadFile, which makes the
 * material with its shader and passes the attributes to ReadAttribute one at a time. Pictures
 * named in a file are held as tokens of MaterialPictures until GetTexture asks for them. Program
 * fetches shader programs on demand, and they are dropped when the keywords or the graphics
 * context change.
 */
#include "engine/draw/Material.h"
#include "engine/core/Log.h"
#include "engine/core/Templates.h"
#include "engine/draw/Gl.h"
#include "engine/draw/MaterialPictures.h"
#include "engine/draw/Shaders.h"

#include <pugixml.hpp>

namespace kivo {

std::shared_ptr<Material> Material::Create(std::string_view shader) {
    auto material = std::make_shared<Material>();
    material->shader = std::string(shader);
    return material;
}

bool Material::HasShader(std::string_view name) {
    return Content::Exists("Shaders/" + std::string(name), ".glsl");
}

const std::shared_ptr<Material>& Material::UI() {
    static const std::shared_ptr<Material> standard = Create("UI/Default");
    return standard;
}

// <Material shader="UI/Highlight" blend="Additive" keywords="ENABLE_HIGHLIGHT" _Color="#FFEEAA" _Width="0.2"
//           _MaskTex="Masks/Round"/>
static void ReadAttribute(Material& material, const pugi::xml_attribute& attribute) {
    const std::string_view name = attribute.name(), text = attribute.value();
    static const std::map<std::string_view, Blend> blends = {{"Opaque", Blend::Opaque},
                                                             {"Alpha", Blend::Alpha},
                                                             {"Additive", Blend::Additive},
                                                             {"Multiply", Blend::Multiply}};
    // ReadFile has used it already to make the material. It is passed over here, since a name
    // without an underscore would otherwise end in the error below.
    if (name == "shader")
        return;
    if (name == "blend") {
        const auto found = blends.find(text);
        if (found == blends.end())
            throw ContentError("there is no blend " + std::string(text));
        material.blend = found->second;
    } else if (name == "queue")
        material.queue = attribute.as_int();
    else if (name == "depthTest")
        material.depthTest = attribute.as_bool();
    else if (name == "depthWrite")
        material.depthWrite = attribute.as_bool();
    else if (name == "bothSides")
        material.bothSides = attribute.as_bool();
    else if (name == "keywords") {
        for (const auto& word : TextSource(text)->Items())
            material.SetKeyword(word->Text(), true);
    } else if (!name.starts_with("_"))
        throw ContentError("a material has no " + std::string(name));
    else if (text.starts_with("#"))
        material.SetColor(name, Color::FromHex(text));
    else if (!text.empty() && (std::isdigit(static_cast<unsigned char>(text[0])) || text[0] == '-' || text[0] == '.')) {
        // Up to four numbers fill the vector from x on and the rest stay 0, so "0.2" becomes (0.2,
        // 0, 0, 0), which GetFloat reads back from x. Further numbers are ignored.
        const auto numbers = TextSource(text)->Items();
        Vec4 value(0);
        for (std::size_t i = 0; i < std::min<std::size_t>(numbers.size(), 4); ++i)
            ReadField(value[i], *numbers[i]);
        material.SetVector(name, value);
    } else
        material.SetTexture(name, MaterialPictures::Name(text));
}

static std::shared_ptr<Material> ReadFile(const std::string& file) {
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_file(file.c_str());
    if (!result)
        throw ContentError(file + ": " + result.description());
    const pugi::xml_node root = document.document_element();
    const std::string shader = root.attribute("shader").as_string("UI/Default");
    if (!Material::HasShader(shader))
        throw ContentError(file + ": there is no shader " + shader);
    auto material = Material::Create(shader);
    for (const pugi::xml_attribute& attribute : root.attributes())
        ReadAttribute(*material, attribute);
    return material;
}

// Hands over a way to try a material's file without keeping the result. It calls ReadFile and not
// Load, whose Guard would hold back the errors and whose map would keep the material.
[[maybe_unused]] static const bool checked =
    Templates::RegisterOther("Material", [](const std::string& file) { ReadFile(file); });

std::shared_ptr<Material> Material::Load(std::string_view resource) {
    static std::map<std::string, std::shared_ptr<Material>, std::less<>> known;
    const auto found = known.find(resource);
    if (found != known.end())
        return found->second;
    if (!Content::Exists(resource, ".xml"))
        return nullptr;
    std::shared_ptr<Material> material;
    if (!Guard("loading a material", [&] { material = ReadFile(Content::FileOf(resource, ".xml")); }))
        material = Create("broken material " + std::string(resource)); // glaring, as a broken shader is
    known.emplace(resource, material);
    return material;
}

void Material::Set(std::string_view name, Vec4 value) {
    const auto found = values.find(name);
    if (found == values.end())
        values.emplace(name, value);
    else
        found->second = value;
}

// A value that was set wins, then the shader's own standard, then zero. The standard is known from
// the program, so without a graphics context it is passed over.
Vec4 Material::GetVector(std::string_view name) const {
    const auto found = values.find(name);
    if (found != values.end())
        return found->second;
    if (GraphicsContext())
        for (const ShaderProgram::Property& property : Program(false).properties)
            if (property.name == name)
                return property.standard;
    return Vec4(0);
}

Color Material::GetColor(std::string_view name) const {
    const Vec4 value = GetVector(name);
    return {value.x, value.y, value.z, value.w};
}

void Material::SetTexture(std::string_view name, std::shared_ptr<Texture> texture) {
    textures.insert_or_assign(std::string(name), std::move(texture));
}
std::shared_ptr<Texture> Material::GetTexture(std::string_view name) const {
    const auto found = textures.find(name);
    return found == textures.end() ? nullptr : MaterialPictures::Read(found->second);
}

void Material::SetKeyword(std::string_view keyword, bool on) {
    // Without a change the programs found so far still fit and needn't be fetched again.
    if (on == keywords.contains(keyword))
        return;
    if (on)
        keywords.emplace(keyword);
    else
        keywords.erase(keywords.find(keyword));
    // They were fetched for the former set of keywords.
    programs = {};
}

ShaderProgram& Material::Program(bool ownTexture) const {
    // Programs belong to the context they were made in, so both slots are emptied when it has
    // changed.
    if (context != GraphicsContext()) {
        programs = {};
        context = GraphicsContext();
    }
    std::shared_ptr<ShaderProgram>& program = programs[ownTexture ? 1 : 0];
    if (!program)
        program = ShaderProgram::Get(shader, keywords, ownTexture);
    return *program;
}

void ReadField(std::shared_ptr<Material>& field, const FieldSource& source) {
    const std::string_view resource = source.Text();
    field = resource.empty() ? nullptr : Material::Load(resource);
    if (!field && !resource.empty())
        source.LogMissing("there is no material " + std::string(resource));
}

}
