#include "engine/render/Shader.h"

#include "engine/render/gl/GraphicsDevice.h"
#include "engine/render/gl/Program.h"

namespace engine {

namespace {

int maximumDetail = 300;

// Cuts the first line off `text` and returns it without its line break. The last line needs no
// break: "a\nb" gives "a", then "b", and leaves `text` empty, which ends the callers' loops.
std::string_view TakeLine(std::string_view& text) {
    const size_t end = std::min(text.find('\n'), text.size());
    const std::string_view line = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return line;
}

// Returns the part of a line between the first and the last quotation mark.
std::string_view Quoted(std::string_view line) {
    // Without a quotation mark both searches give npos, and with a single one the same index, so
    // either case returns an empty text.
    const size_t start = line.find('"'), end = line.rfind('"');
    return end > start ? line.substr(start + 1, end - start - 1) : std::string_view();
}

std::string_view FileText(std::string_view name) {
    for (const ShaderFile& file : ShaderFiles())
        if (file.name == name) return file.text;
    throw std::runtime_error(fmt::format("no shader file is named {}.glsl", name));
}

// Replaces each #include line by the file's text; a file is included only once. Each file keeps its own line numbers
// for the compiler's messages.
std::string Include(std::string_view text, std::set<std::string_view>& included) {
    std::string result;
    for (int line = 1; !text.empty(); ++line) {
        const std::string_view words = TakeLine(text);
        if (!words.starts_with("#include")) {
            result.append(words).append("\n");
            continue;
        }
        // The name ends at the first dot, so "Fog.glsl" is looked up as "Fog", the form in which
        // ShaderFile keeps names.
        const std::string_view name = Quoted(words).substr(0, Quoted(words).find('.'));
        // The name is entered before the file is read, so files that include each other don't
        // recurse forever. A repeated include leaves an empty line, which keeps the count of the
        // following lines right.
        if (!included.insert(name).second) {
            result += '\n';
            continue;
        }
        result +=
            fmt::format("#line 1 {}\n{}#line {} 0\n", included.size(), Include(FileText(name), included), line + 1);
    }
    return result;
}

// Built once, at the first call. `std::less<>` lets Find search with a string_view without making
// a string.
const std::map<std::string, Ref<Shader>, std::less<>>& AllShaders() {
    static const auto all = [] {
        std::map<std::string, Ref<Shader>, std::less<>> shaders;
        for (const ShaderFile& file : ShaderFiles())
            Guarded(std::string(file.name).c_str(), [&] {
                // A file without `main` is only included by others, so it is no shader.
                if (file.text.find("void main() {") == std::string_view::npos) return;
                const auto shader = MakeRef<Shader>(file.name, file.text);
                shaders[shader->Name()] = shader;
            });
        return shaders;
    }();
    return all;
}

}  // namespace

Ref<Shader> Shader::Find(std::string_view name) {
    const auto found = AllShaders().find(name);
    return found == AllShaders().end() ? nullptr : found->second;
}

// Program::Runs is only asked once the graphics device is ready.
bool Shader::IsSupported() const { return !GraphicsDevice::IsReady() || Program::Runs(*this); }

int Shader::MaximumDetail() { return maximumDetail; }
void Shader::SetMaximumDetail(int detail) { maximumDetail = std::clamp(detail, 0, 300); }

Shader::Shader(std::string_view file, std::string_view text) {
    std::set<std::string_view> included;
    source_ = Include(text, included);
    // Searches the file's own text instead of `source_`. While a canvas of the screen uses a
    // moving shader, ScreenChanges has the screen drawn in every frame.
    isMoving = text.find("_Time.") != std::string_view::npos;  // the included cloth is never part of a window
    SetName(std::string(file));
    ReadPragmas();
    FindKeywords();
}

// Lines must match exactly, even to a trailing space. An unknown blend word throws too, from `at`.
// If an option is given twice, the later line wins.
void Shader::ReadPragmas() {
    static const std::map<std::string_view, Blend> blends = {
        {"solid", Blend::Solid}, {"mix", Blend::Mix}, {"add", Blend::Add}, {"multiply", Blend::Multiply}};
    for (std::string_view text = source_; !text.empty();) {
        std::string_view line = TakeLine(text);
        if (!line.starts_with("#pragma ")) continue;
        line.remove_prefix(8);
        if (line.starts_with("name "))
            SetName(std::string(Quoted(line)));
        else if (line.starts_with("blend "))
            blend = blends.at(line.substr(6));
        else if (line == "two_sided")
            isTwoSided = true;
        else if (line == "no_depth")
            writesDepth = false;
        else
            throw std::runtime_error(fmt::format("{}: #pragma {} means nothing", Name(), line));
    }
}

// Collects the words in capitals after #if, #ifdef and #elif, except those that the renderer defines.
void Shader::FindKeywords() {
    static const std::set<std::string_view> own = {"VERTEX", "FRAGMENT",  "DETAIL",  "TEXTURED", "FOG",    "SHADOWS",
                                                   "LIGHTS", "LIGHTMAP",  "CLIPPED", "MASK",     "SMOOTH", "GRADED",
                                                   "SOFT",   "DISTANCES", "FADED",   "PATTERNED"};
    for (std::string_view text = source_; !text.empty();) {
        std::string_view line = TakeLine(text);
        // "#if" also covers #ifdef and #ifndef. An indented directive is passed over.
        if (!line.starts_with("#if") && !line.starts_with("#elif")) continue;
        while (!line.empty()) {
            // In `#if defined(TILE_OFF) && DETAIL > 100`, the small letters of "defined" are
            // skipped, TILE_OFF is kept, DETAIL is dropped as one of `own`, and the rest has no
            // capital, which ends the line.
            const size_t start = line.find_first_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ_");
            if (start == std::string_view::npos) break;
            line.remove_prefix(start);
            const size_t end = std::min(line.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ_0123456789"), line.size());
            const std::string word(line.substr(0, end));
            if (!own.contains(word) && std::find(keywords_.begin(), keywords_.end(), word) == keywords_.end())
                keywords_.push_back(word);
            line.remove_prefix(end);
        }
    }
}

}  // namespace engine
