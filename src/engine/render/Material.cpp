/*
 * Stores shader values by name and packs each texture's scale and offset into one `Vector4`. The
 * setter of either half reads the other half back first, so that changing one preserves the other.
 * Global values live in a module of the engine, while keywords are one set that all materials
 * share.
 */
#include "engine/render/Material.h"

namespace engine {

namespace {
std::set<std::string, std::less<>> keywords;

// Returns the name of the value from which shaders read where a texture lies on the surface: scale x, y, offset x, y.
std::string PlacementName(std::string_view texture) { return std::string(texture) + "_ST"; }
}  // namespace

void ShaderValues::Set(const std::string& name, ShaderValue value) {
    values_[name] = std::move(value);
    // The version also rises when the new value equals the old one.
    ++version_;
}

// The pointer survives setting other names, since a map's entries don't move. Setting the same
// name changes the value behind it.
const ShaderValue* ShaderValues::Find(std::string_view name) const {
    const auto found = values_.find(name);
    return found == values_.end() ? nullptr : &found->second;
}

Ref<Material> Material::Copy() const { return MakeRef<Material>(*this); }

Vector2 Material::TextureScale(std::string_view texture) const {
    // Without a placement, or with one that isn't a `Vector4`, the scale is 1 and the offset 0.
    return Vector2(values.Get(PlacementName(texture), Vector4(1, 1, 0, 0)));
}

void Material::SetTextureScale(Vector2 scale, const std::string& texture) {
    values.Set(PlacementName(texture), Vector4(scale, TextureOffset(texture)));
}

Vector2 Material::TextureOffset(std::string_view texture) const {
    const auto placement = values.Get(PlacementName(texture), Vector4(1, 1, 0, 0));
    return {placement.z, placement.w};
}

void Material::SetTextureOffset(Vector2 offset, const std::string& texture) {
    values.Set(PlacementName(texture), Vector4(TextureScale(texture), offset));
}

ShaderValues& Material::Globals() {
    struct GlobalValues : Module {
        ShaderValues values;
    };
    return Engine::Get<GlobalValues>().values;
}

void Material::SetKeyword(const std::string& keyword, bool on) {
    if (on == HasKeyword(keyword)) return;
    if (on)
        keywords.insert(keyword);
    else
        keywords.erase(keyword);
}

bool Material::HasKeyword(std::string_view keyword) { return keywords.contains(keyword); }

}  // namespace engine
