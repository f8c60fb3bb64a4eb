#pragma once
#include "engine/render/Material.h"
#include "engine/render/Shader.h"

namespace engine {

// Features that a shader gets in addition to its own code. Each combination is compiled as a separate program.
enum Feature : uint32_t {
    kNothing = 0,
    kTextured = 1 << 0,
    kFog = 1 << 1,
    kShadows = 1 << 2,
    kLights = 1 << 3,
    kLightmap = 1 << 4,
    kClipped = 1 << 5,
    kMask = 1 << 6,
    kSmooth = 1 << 7,
    kGraded = 1 << 8,
    kSoft = 1 << 9,
    kDistances = 1 << 10,
    kPatterned = 1 << 11,
    kFaded = 1 << 12,
};

// A shader that is compiled for the device, with certain features and the game's current keywords.
class Program : public DeviceCopy {
public:
    // Returns the compiled shader with this name. If it is missing or broken, that is logged once, and a shader that
    // paints everything magenta replaces it.
    static Program& Of(const std::string& shader, uint32_t features);
    static const Shader& ShaderOf(const std::string& name);
    static bool Runs(const Shader& shader);
    ~Program() override;

    // Activates the program and sets its uniforms. Each one gets its value from the first of the `sources` that
    // contains it; if none does, the shader's default value.
    void Use(std::span<const ShaderValues* const> sources);
    bool Reads(std::string_view name) const;

private:
    struct Uniform {
        std::string name;
        int place, size;
        unsigned type;
        int unit = -1;  // texture unit if the value is a texture, otherwise -1
        ShaderValue otherwise;
    };
    struct Variants;

    Program(const Shader& shader, uint32_t features);
    void ReadUniforms(const Shader& shader);
    static void Set(const Uniform& uniform, const ShaderValue& value);

    unsigned id_ = 0;
    std::vector<Uniform> uniforms_;
};

}  // namespace engine
