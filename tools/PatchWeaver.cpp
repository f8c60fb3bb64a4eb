// Gives every operation of the game a slot, through which a patch can replace it:
//
//     patch_weaver SOURCES COPIES FILE…
//
// writes a copy of each source for the compiler, with a PATCH_SLOT at the head of its member functions. Errors and
// debuggers still lead to the source. The FILEs are named below the folder SOURCES; the headers among them tell which
// functions are static.
//
// This is no parser. The code has the layout of .clang-format, which tells where functions and classes begin, and a
// function that can't be read gets no slot.
#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <sstream>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace fs = std::filesystem;
using std::string;
using std::string_view;

namespace {

constexpr size_t kIndent = 4;

bool IsInName(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

string_view Trim(string_view text) {
    const size_t first = text.find_first_not_of(" \n");
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \n") - first + 1);
}

string_view LastWord(string_view text) {
    size_t start = text.size();
    while (start > 0 && IsInName(text[start - 1])) --start;
    return text.substr(start);
}

bool HasAny(string_view text, std::initializer_list<string_view> words) {
    return std::ranges::any_of(words, [&](string_view word) { return text.find(word) != text.npos; });
}

// The first such character that does not stand in brackets.
size_t FindOutside(string_view text, char wanted, size_t start = 0) {
    int depth = 0;
    for (size_t at = start; at < text.size(); ++at) {
        if (depth == 0 && text[at] == wanted) return at;
        if (string_view("(<[{").find(text[at]) != string_view::npos) ++depth;
        if (string_view(")>]}").find(text[at]) != string_view::npos) --depth;
    }
    return text.npos;
}

// Calls `visit(start, indentation)` for every line that is not empty.
template <class Visit>
void ForEachLine(string_view text, const Visit& visit) {
    for (size_t line = 0; line < text.size(); line = std::min(text.find('\n', line), text.size()) + 1) {
        const size_t start = text.find_first_not_of(' ', line);
        if (start < text.size() && text[start] != '\n') visit(start, start - line);
    }
}

// ---- Headers ----

struct Declared {
    bool asStatic = false, asMember = false;
};
using Declarations = std::map<string, Declared, std::less<>>;  // by "City::Refresh", without namespaces

void ReadHeader(string_view text, Declarations& known) {
    struct Class {
        string_view name;
        size_t indentation;
    };
    std::vector<Class> open;
    ForEachLine(text, [&](size_t start, size_t indentation) {
        const string_view rest = text.substr(start), head = rest.substr(0, rest.find_first_of(";{"));
        if (!open.empty() && rest[0] == '}' && indentation == open.back().indentation) return open.pop_back();
        if (head.starts_with("class ") || head.starts_with("struct ")) {
            if (rest.substr(head.size()).starts_with('{'))
                open.push_back({LastWord(Trim(head.substr(0, FindOutside(head, ':')))), indentation});
            return;
        }
        if (open.empty() || indentation != open.back().indentation + kIndent || rest[0] == '/') return;
        const size_t parameters = FindOutside(head, '(');
        if (parameters == head.npos) return;
        if (HasAny(head, {"[[noreturn]]"})) return;
        Declared& function = known[fmt::format("{}::{}", open.back().name, LastWord(head.substr(0, parameters)))];
        (HasAny(head.substr(0, parameters), {"static "}) ? function.asStatic : function.asMember) = true;
    });
}

// ---- Sources ----

// The head of a member function: "void City::Open(int speed) const".
struct Head {
    string_view result, name, parameters, suffix;
};

std::optional<Head> ReadHead(string_view text) {
    const size_t opening = FindOutside(text, '(');
    const size_t closing = opening == text.npos ? opening : FindOutside(text, ')', opening + 1);
    if (closing == text.npos ||
        HasAny(text, {"//", "operator", "template", "constexpr", "inline", "[", "...", "(*", "::*"}))
        return {};
    size_t name = opening;
    while (name > 0 && (IsInName(text[name - 1]) || text[name - 1] == ':')) --name;
    const Head head{Trim(text.substr(0, name)), text.substr(name, opening - name),
                    text.substr(opening + 1, closing - opening - 1), Trim(text.substr(closing + 1))};
    const bool isMember = head.name.find("::") != string_view::npos;
    const bool givesValue = !head.result.empty() && head.result.find_first_of("&*") == string_view::npos;
    const bool isUsual = head.suffix.empty() || head.suffix == "const";
    return isMember && givesValue && isUsual ? std::optional(head) : std::nullopt;
}

struct Parameters {
    string declared;  // "int speed, const Values& unnamed2"
    string passed;    // ", speed, unnamed2"
};

string_view NameOfParameter(string_view parameter) {
    const string_view name = LastWord(parameter), type = Trim(parameter.substr(0, parameter.size() - name.size()));
    return type.empty() || type == "const" || type == "unsigned" || type.ends_with(':') ? "" : name;
}

// Gives a name to those that the function does not use.
Parameters ReadParameters(string_view text) {
    Parameters parameters;
    for (size_t at = 0, end; at < text.size(); at = end + 1) {
        end = std::min(FindOutside(text, ',', at), text.size());
        string parameter(text.substr(at, end - at));
        if (const size_t comment = parameter.find("/*"); comment != string::npos) parameter.resize(comment);
        string name(NameOfParameter(Trim(parameter)));
        if (name.empty()) parameter += " " + (name = fmt::format("unnamed{}", at));
        parameters.declared += (at > 0 ? "," : "") + parameter;
        parameters.passed += ", " + name;
    }
    return parameters;
}

// Nothing when the headers don't tell.
std::optional<bool> IsStatic(string_view function, const Declarations& known) {
    const size_t scope = function.rfind("::"), outer = scope == 0 ? 0 : function.rfind("::", scope - 1);
    const auto found = known.find(outer == function.npos ? function : function.substr(outer + 2));
    if (found == known.end() || found->second.asStatic == found->second.asMember) return {};
    return found->second.asStatic;
}

// A routine can't return to its caller as others do.
bool IsRoutine(string_view body) {
    body = body.substr(0, body.find(body.substr(0, body.find('\n')).ends_with('}') ? "\n" : "\n}"));
    return HasAny(body, {"co_await", "co_return", "co_yield"});
}

// The same head with a slot behind it: "void City::Open(int speed) const { PATCH_SLOT(…)".
string AddSlot(const Head& head, bool isStatic, bool isRoutine) {
    const auto& [declared, passed] = ReadParameters(head.parameters);
    const string_view type = head.name.substr(0, head.name.rfind("::"));
    string pointer =
        fmt::format("{} ({}*)({}) {}", head.result, isStatic ? "" : fmt::format("{}::", type), declared, head.suffix);
    std::ranges::replace(pointer, '\n', ' ');
    return fmt::format("{} {}({}){}{} {{ {}(({}), &{}{}{})", head.result, head.name, declared,
                       head.suffix.empty() ? "" : " ", head.suffix, isRoutine ? "PATCH_ROUTINE_SLOT" : "PATCH_SLOT",
                       pointer, head.name, isStatic ? "" : ", *this", passed);
}

string Weave(string_view text, const string& path, const Declarations& known) {
    string woven = fmt::format("#include \"patches/PatchSlot.h\"\n#line 1 \"{}\"\n", path);
    size_t done = 0;
    bool isTemplate = false;  // by the line before
    ForEachLine(text, [&](size_t start, size_t indentation) {
        if (indentation > 0) return;
        const bool wasTemplate = std::exchange(isTemplate, text.substr(start).starts_with("template"));
        const size_t brace = text.find_first_of(";{", start);
        if (wasTemplate || !IsInName(text[start]) || brace == text.npos || text[brace] == ';') return;
        const auto head = ReadHead(text.substr(start, brace - start));
        const auto isStatic = head ? IsStatic(head->name, known) : std::nullopt;
        const bool isRoutine = IsRoutine(text.substr(brace));
        if (!isStatic || (isRoutine && head->result != "Routine")) return;
        const string slot = AddSlot(*head, *isStatic, isRoutine);
        // What follows keeps its line and column.
        const auto line = 1 + std::count(text.begin(), text.begin() + static_cast<long>(brace), '\n');
        const string indent(brace - text.rfind('\n', brace), ' ');
        woven += fmt::format("{}{}\n#line {}\n{}", text.substr(done, start - done), slot, line, indent);
        done = brace + 1;
    });
    return woven.append(text.substr(done));
}

// ---- Files ----

string Read(const fs::path& file) {
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

void WriteIfChanged(const fs::path& file, const string& text) {
    if (fs::exists(file) && Read(file) == text) return;
    fs::create_directories(file.parent_path());
    std::ofstream(file) << text;
}

}  // namespace

int main(int argc, char** argv) {
    const fs::path sources = argv[1], copies = argv[2];
    const std::vector<string> files(argv + 3, argv + argc);
    Declarations known;
    for (const string& file : files)
        if (file.ends_with(".h")) ReadHeader(Read(sources / file), known);
    for (const string& file : files)
        if (file.ends_with(".cpp"))
            WriteIfChanged(copies / file, Weave(Read(sources / file), fs::relative(sources / file, copies), known));
}
