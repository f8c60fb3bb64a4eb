#pragma once
#include "engine/render/DeviceCopy.h"

namespace engine {

// A program that draws surfaces. Its source stands in a .glsl file of the engine or the game, where lines
// that begin with #pragma say how it is used; docs/drawing.md shows how to write one.
class Shader : public Asset {
public:
    // Returns the shader with this name; nothing if there is none.
    static Ref<Shader> Find(std::string_view name);
    // Returns whether this device can run the shader; true as long as there is no graphics device.
    bool IsSupported() const;

    // Returns the highest detail that shaders may use, from 0 to 300. They leave out effects that require a higher
    // number.
    static int MaximumDetail();
    static void SetMaximumDetail(int detail);

    enum class Blend {
        ByQueue,  // Mix for materials whose `queue` is 3000 or higher, otherwise Solid
        Solid,
        Mix,       // covers what is behind the surface, as far as the surface is opaque
        Add,       // adds its light to what is behind it
        Multiply,  // darkens what is behind it
    };
    Blend blend = Blend::ByQueue;
    bool isTwoSided = false;
    bool writesDepth = true;
    bool isMoving = false;  // whether the shader reads the time, so that its picture changes by itself

    const std::string& Source() const { return source_; }
    // The keywords that change the shader, such as "TILE_OFF".
    const std::vector<std::string>& Keywords() const { return keywords_; }

    explicit Shader(std::string_view file, std::string_view text);

private:
    friend class Program;

    void ReadPragmas();
    void FindKeywords();

    std::string source_;
    std::vector<std::string> keywords_;
    DeviceCopySlot programs_;
};

// A shader file that was built into the program: its name without ".glsl", and its text. Some of these files are only
// included by others.
struct ShaderFile {
    std::string_view name, text;
};
std::span<const ShaderFile> ShaderFiles();

}  // namespace engine
