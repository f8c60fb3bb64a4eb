/*
 * Builds shader programs in the variants that drawing asks for and feeds them their values. Of
 * looks up the shader by name, combines features, detail and keywords into a key, and compiles a
 * variant when its key first appears. The constructor turns the same settings into #define lines,
 * links both stages and lists the uniforms with their defaults. Use then makes the program current
 * and sets each listed uniform from the given sources.
 */
#include "engine/render/gl/Program.h"

#include <epoxy/gl.h>

#include <charconv>
#include <glm/gtc/type_ptr.hpp>

#include "engine/render/gl/DeviceTexture.h"
#include "engine/render/gl/PatternSheet.h"

namespace engine {

namespace {

// The position of a word is the number of its feature bit: bit 0 defines TEXTURED, bit 1 FOG. The
// feature constants must follow the same order.
constexpr const char* kFeatureWords[] = {"TEXTURED", "FOG",    "SHADOWS", "LIGHTS",    "LIGHTMAP",  "CLIPPED", "MASK",
                                         "SMOOTH",   "GRADED", "SOFT",    "DISTANCES", "PATTERNED", "FADED"};
// The lowest 16 bits of a key hold the features, so the list above can grow to 16 words before it
// runs into the detail.
constexpr uint32_t kFeatureBits = 16;

// Paints everything in plain magenta, in place of a shader that is missing or broken.
constexpr const char* kStandIn = R"(
#pragma two_sided
#include "Common.glsl"
#ifdef VERTEX
void main() { gl_Position = _ViewProjection * vec4(WorldPoint(), 1.0); }
#else
void main() { pixel = vec4(1.0, 0.0, 1.0, 1.0); }
#endif
)";

const Shader& StandIn() {
    static const auto* shader = new Shader("stand-in", kStandIn);
    return *shader;
}

GLuint Compile(const Shader& shader, GLenum stage, const std::string& words) {
    // The version must be the first line of the source. The #line makes the device's messages
    // count from the start of the shader's own text instead of the added lines. Each word must end
    // with a line break, or the #line wouldn't start its own line.
    const std::string source = fmt::format("#version 300 es\n#define {}\n{}#line 1 0\n{}",
                                           stage == GL_VERTEX_SHADER ? "VERTEX" : "FRAGMENT", words, shader.Source());
    const char* text = source.c_str();
    const GLuint id = glCreateShader(stage);
    glShaderSource(id, 1, &text, nullptr);
    glCompileShader(id);
    GLint isFine = 0;
    glGetShaderiv(id, GL_COMPILE_STATUS, &isFine);
    if (isFine) return id;
    char reason[2000] = "";
    glGetShaderInfoLog(id, sizeof(reason), nullptr, reason);
    glDeleteShader(id);
    throw std::runtime_error(reason);
}

GLuint Link(const Shader& shader, const std::string& words) {
    const GLuint id = glCreateProgram();
    for (const GLenum stage : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
        const GLuint part = Compile(shader, stage, words);
        glAttachShader(id, part);
        glDeleteShader(part);  // the device deletes it together with the program
    }
    glLinkProgram(id);
    GLint isFine = 0;
    glGetProgramiv(id, GL_LINK_STATUS, &isFine);
    if (isFine) return id;
    char reason[2000] = "";
    glGetProgramInfoLog(id, sizeof(reason), nullptr, reason);
    throw std::runtime_error(reason);
}

// Returns the default value that follows "// =" in the declaration of a uniform; zeros if there is none.
Vector4 DeclaredValue(const std::string& source, const std::string& name) {
    Vector4 value(0);
    // Finds the name only directly before a semicolon, so arrays such as `name[4];` get zeros.
    const size_t declared = source.find(" " + name + ";");
    if (declared == std::string::npos) return value;
    const size_t end = source.find('\n', declared), mark = source.find("// =", declared);
    // A mark beyond the end of the line belongs to a later declaration. If neither is found, both
    // are npos and this returns too.
    if (mark >= end) return value;
    const char* text = source.c_str() + mark + 4;
    // Reads up to four numbers separated by spaces and stops at the first thing that isn't one:
    // `// = 2 0.5` gives (2, 0.5, 0, 0).
    for (int i = 0; i < 4; ++i) {
        while (*text == ' ') ++text;
        const auto read = std::from_chars(text, source.c_str() + end, value[i]);
        if (read.ec != std::errc()) break;
        text = read.ptr;
    }
    return value;
}

// Single numbers go into x and leave the rest 0. Kinds without a case here, such as a matrix, give
// zeros.
Vector4 ToVector(const ShaderValue& value) {
    if (const auto* number = std::get_if<float>(&value)) return Vector4(*number, 0, 0, 0);
    if (const auto* number = std::get_if<int>(&value)) return Vector4(static_cast<float>(*number), 0, 0, 0);
    if (const auto* color = std::get_if<Color>(&value)) return {color->r, color->g, color->b, color->a};
    if (const auto* vector = std::get_if<Vector4>(&value)) return *vector;
    return Vector4(0);
}

}  // namespace

// The compiled variants of one shader by key, kept in the shader's own slot.
struct Program::Variants : DeviceCopy {
    std::unordered_map<uint64_t, std::unique_ptr<Program>> programs;
};

const Shader& Program::ShaderOf(const std::string& name) {
    static std::unordered_map<std::string, const Shader*> known;
    const Shader*& shader = known[name];
    if (!shader) {
        const auto found = Shader::Find(name);
        if (!found) LogError("there is no shader \"{}\"", name);
        shader = found ? found.Get() : &StandIn();
    }
    return *shader;
}

Program& Program::Of(const std::string& name, uint32_t features) {
    const Shader& shader = ShaderOf(name);
    if (!shader.programs_.Get()) shader.programs_.Set(std::make_unique<Variants>());
    // Features take bits 0 to 15, the detail starts at bit 16 and the keywords at bit 32, which
    // leaves room for 32 keywords. Features 3, detail 2 and the second keyword give 3 + 2 * 65536
    // + 2^33.
    uint64_t key = features | static_cast<uint64_t>(Shader::MaximumDetail()) << kFeatureBits;
    for (size_t i = 0; i < shader.Keywords().size(); ++i)
        if (Material::HasKeyword(shader.Keywords()[i])) key |= uint64_t{1} << (i + 32);

    auto& program = static_cast<Variants&>(*shader.programs_.Get()).programs[key];
    if (!program) {
        try {
            program.reset(new Program(shader, features));
        } catch (const std::exception& failure) {
            LogError("the shader \"{}\" is broken: {}", shader.Name(), failure.what());
            program.reset(new Program(StandIn(), 0));
        }
    }
    return *program;
}

// Compiles and links the shader without features, with the keywords set at the moment, and drops
// the result. Variants with features can still fail.
bool Program::Runs(const Shader& shader) {
    try {
        Program(shader, 0);
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

// Whatever changes the words here must also be part of the key in Of, or two different variants
// would share one program.
Program::Program(const Shader& shader, uint32_t features) {
    std::string words = fmt::format("#define DETAIL {}\n", Shader::MaximumDetail());
    for (size_t i = 0; i < std::size(kFeatureWords); ++i)
        if (features >> i & 1) words += fmt::format("#define {}\n", kFeatureWords[i]);
    for (const std::string& keyword : shader.Keywords())
        if (Material::HasKeyword(keyword)) words += fmt::format("#define {}\n", keyword);
    id_ = Link(shader, words);
    ReadUniforms(shader);
}

Program::~Program() {
    if (IsOnDevice()) glDeleteProgram(id_);
}

void Program::ReadUniforms(const Shader& shader) {
    // The program must be current, because glUniform1i below acts on the current one.
    glUseProgram(id_);
    GLint count = 0;
    glGetProgramiv(id_, GL_ACTIVE_UNIFORMS, &count);
    int units = 0;
    for (GLint i = 0; i < count; ++i) {
        char name[200] = "";
        Uniform uniform;
        glGetActiveUniform(id_, static_cast<GLuint>(i), sizeof(name), nullptr, &uniform.size, &uniform.type, name);
        uniform.place = glGetUniformLocation(id_, name);
        // The device reports an array as `name[0]`, but values are looked up under the plain name.
        uniform.name = std::string_view(name).substr(0, std::string_view(name).find('['));
        uniform.otherwise = DeclaredValue(shader.Source(), uniform.name);
        const bool isTexture = uniform.type == GL_SAMPLER_2D || uniform.type == GL_SAMPLER_2D_SHADOW ||
                               uniform.type == GL_SAMPLER_2D_ARRAY;
        if (isTexture) {
            // An empty texture as the default makes Set bind the white one.
            uniform.otherwise = Ref<Texture>();
            // Units are handed out from 0 in the order of the uniforms. The program keeps them, so
            // they are set just once.
            uniform.unit = units++;
            glUniform1i(uniform.place, uniform.unit);
        }
        uniforms_.push_back(std::move(uniform));
    }
}

// The device lists the uniforms that the linked program really uses, so a declared but unused one
// gives false.
bool Program::Reads(std::string_view name) const {
    return std::ranges::any_of(uniforms_, [&](const Uniform& uniform) { return uniform.name == name; });
}

void Program::Use(std::span<const ShaderValues* const> sources) {
    glUseProgram(id_);
    for (const Uniform& uniform : uniforms_) {
        const ShaderValue* value = nullptr;
        // The first source that has the name wins, so the more specific values belong in front.
        // Null sources are skipped.
        for (const ShaderValues* source : sources)
            if (source && (value = source->Find(uniform.name))) break;
        Set(uniform, value ? *value : uniform.otherwise);
    }
}

void Program::Set(const Uniform& uniform, const ShaderValue& value) {
    // Arrays of pictures get the pattern sheet, whatever the value is.
    if (uniform.type == GL_SAMPLER_2D_ARRAY) return PatternSheet::Bind(uniform.unit);
    if (uniform.unit >= 0) {
        // A value of another kind or an empty reference gives the white texture. Of may upload at
        // its own unit first, so Bind has to come after it.
        const auto* texture = std::get_if<Ref<Texture>>(&value);
        (texture && *texture ? DeviceTexture::Of(**texture) : DeviceTexture::White()).Bind(uniform.unit);
        return;
    }
    if (const auto* list = std::get_if<std::vector<Vector4>>(&value)) {
        // Sets as many elements as both sides have: a list of 3 for an array of 8 leaves the last
        // 5 as they were.
        if (uniform.type == GL_FLOAT_VEC4 && !list->empty())
            glUniform4fv(uniform.place, std::min(uniform.size, static_cast<GLint>(list->size())),
                         glm::value_ptr(list->front()));
        return;
    }
    if (uniform.type == GL_FLOAT_MAT4) {
        // Without a matrix, as with the default from DeclaredValue, the uniform keeps its previous
        // content.
        if (const auto* matrix = std::get_if<Matrix>(&value))
            glUniformMatrix4fv(uniform.place, 1, GL_FALSE, glm::value_ptr(*matrix));
        return;
    }
    const Vector4 numbers = ToVector(value);
    switch (uniform.type) {
        case GL_FLOAT: glUniform1f(uniform.place, numbers.x); break;
        case GL_FLOAT_VEC2: glUniform2f(uniform.place, numbers.x, numbers.y); break;
        case GL_FLOAT_VEC3: glUniform3f(uniform.place, numbers.x, numbers.y, numbers.z); break;
        case GL_FLOAT_VEC4:
            // An array is filled from a list alone, so a single vector leaves it unchanged.
            if (uniform.size == 1) glUniform4f(uniform.place, numbers.x, numbers.y, numbers.z, numbers.w);
            break;
        case GL_INT:
        // Whole numbers pass through a float on the way, which is exact up to 16777216.
        case GL_BOOL: glUniform1i(uniform.place, static_cast<GLint>(numbers.x)); break;
        default: break;
    }
}

}  // namespace engine
