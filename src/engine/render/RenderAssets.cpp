#include <pugixml.hpp>

#include "engine/content/Assets.h"
#include "engine/content/Theme.h"
#include "engine/content/XmlFile.h"
#include "engine/render/Material.h"
#include "engine/render/Shader.h"
#include "engine/render/Solid.h"

// Makes materials, textures to draw into, shaders and meshes available as assets.
namespace engine {

namespace {

// Reads the value of an attribute: "#FF0000" is a colour, "0.5" a number, "1 1 0 0" a vector, and anything else the
// name of a picture.
ShaderValue ReadValue(std::string_view text) {
    if (text.starts_with('#')) return Theme::Current().ReadColor(text);
    std::vector<float> numbers;
    const std::string copy(text);
    for (const char* next = copy.c_str(); *next != 0;) {
        char* end = nullptr;
        numbers.push_back(std::strtof(next, &end));
        if (end == next) return Assets::Current().Get<Texture>(text);
        next = end + std::strspn(end, " ,");
    }
    numbers.resize(4);
    if (text.find_first_of(" ,") == std::string_view::npos) return numbers[0];
    return Vector4(numbers[0], numbers[1], numbers[2], numbers[3]);
}

// Reads a file such as <material shader="Glow" queue="3000" _TintColor="#FFAA00" _MainTex="Effects/Spark"/>.
Ref<Asset> ReadMaterial(const AssetFile& file) {
    const XmlFile source(file.name, file.Text());
    const auto material = MakeRef<Material>();
    for (const pugi::xml_attribute attribute : source.Root().attributes()) {
        const std::string name = attribute.name();
        if (name == "shader")
            material->shader = attribute.value();
        else if (name == "queue")
            material->queue = attribute.as_int(material->queue);
        else
            material->values.Set(name, ReadValue(attribute.value()));
    }
    if (!Shader::Find(material->shader))
        source.Report(source.Root(), "there is no shader \"" + material->shader + "\"");
    return material;
}

// Reads a file such as <renderTexture width="512" height="512"/>.
Ref<Asset> ReadRenderTexture(const AssetFile& file) {
    const XmlFile source(file.name, file.Text());
    return MakeRef<RenderTexture>(source.Root().attribute("width").as_int(512),
                                  source.Root().attribute("height").as_int(512));
}

// Returns a simple shape by its name, such as "Cube".
Ref<Asset> MakeShape(const std::string& name) {
    if (!Solid::IsShape(name)) return nullptr;
    Solid solid;
    solid.shape = name;
    solid.color = Color();
    return BuildMesh({&solid, 1});
}

const bool knowsMaterials = Assets::Teach<Material>({
    .word = "material",
    .suffixes = {".mat"},
    .read = ReadMaterial,
    .standIn = [](const std::string&) -> Ref<Asset> { return MakeRef<Material>(); },
});

const bool knowsRenderTextures = Assets::Teach<RenderTexture>({
    .word = "texture to draw into",
    .suffixes = {".renderTexture"},
    .read = ReadRenderTexture,
});

const bool knowsShaders = Assets::Teach<Shader>({
    .word = "shader",
    .make = [](const std::string& name) -> Ref<Asset> { return Shader::Find(name.substr(name.rfind('/') + 1)); },
});

const bool knowsMeshes = Assets::Teach<Mesh>({
    .word = "shape",
    .make = MakeShape,
    .standIn = [](const std::string&) -> Ref<Asset> { return Mesh::Cube(); },
});

}  // namespace

}  // namespace engine
