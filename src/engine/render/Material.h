#pragma once
#include <variant>

#include "engine/render/Texture.h"

namespace engine {

using ShaderValue = std::variant<int, float, Color, Vector4, Matrix, Ref<Texture>, std::vector<Vector4>>;

// Values that shaders read by name, such as "_Color".
class ShaderValues {
public:
    void Set(const std::string& name, ShaderValue value);
    const ShaderValue* Find(std::string_view name) const;
    template <class T>
    T Get(std::string_view name, T otherwise = {}) const {
        const ShaderValue* value = Find(name);
        const T* held = value ? std::get_if<T>(value) : nullptr;
        return held ? *held : otherwise;
    }
    const std::map<std::string, ShaderValue, std::less<>>& All() const { return values_; }
    uint32_t Version() const { return version_; }  // increases each time a value is set

private:
    std::map<std::string, ShaderValue, std::less<>> values_;
    uint32_t version_ = 0;
};

// How a surface is drawn: a shader with its values.
class Material : public Asset {
public:
    explicit Material(std::string shader = "Standard") : shader(std::move(shader)) {}
    Ref<Material> Copy() const;

    // Scale: how often a texture repeats on the surface. Offset: how far it is shifted, in textures.
    Vector2 TextureScale(std::string_view texture = "_MainTex") const;
    void SetTextureScale(Vector2 scale, const std::string& texture = "_MainTex");
    Vector2 TextureOffset(std::string_view texture = "_MainTex") const;
    void SetTextureOffset(Vector2 offset, const std::string& texture = "_MainTex");

    std::string shader;
    ShaderValues values;
    int queue = 2000;  // materials with a lower number are drawn first; from 3000 on they can be transparent

    // Values that every shader can read, and keywords that switch on parts of the shaders' code.
    static ShaderValues& Globals();
    static void SetKeyword(const std::string& keyword, bool on);
    static bool HasKeyword(std::string_view keyword);
};

}  // namespace engine
