// Gives every function of the game a slot, through which a patch can replace it:
//
//     patch_weaver SOURCES COPIES FILE…
//
// writes a copy of each file for the compiler, with a PATCH_SLOT at the head of its member functions and a WithSlot
// around the callbacks that they pass on. Functions that are defined inside a class move from the header into a source,
// because a slot must exist only once. #line makes the compiler and debuggers show the original files. The paths of the
// FILEs are relative to the folder SOURCES.
//
// This is no full parser: it finds functions and classes by the layout of .clang-format. A function that it can't read
// gets no slot.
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

// Returns whether the text contains `word` as a whole word.
bool Has(string_view text, string_view word) {
    for (size_t at = text.find(word); at != text.npos; at = text.find(word, at + 1)) {
        const string_view before = text.substr(0, at), behind = text.substr(at + word.size());
        const bool begins = before.empty() || !IsInName(before.back()) || !IsInName(word.front());
        const bool ends = behind.empty() || !IsInName(behind.front()) || !IsInName(word.back());
        if (begins && ends) return true;
    }
    return false;
}

bool HasAny(string_view text, std::initializer_list<string_view> words) {
    return std::ranges::any_of(words, [&](string_view word) { return Has(text, word); });
}

// Returns the position of the first `wanted` that isn't inside brackets.
size_t FindOutside(string_view text, char wanted, size_t start = 0) {
    int depth = 0;
    for (size_t at = start; at < text.size(); ++at) {
        if (depth == 0 && text[at] == wanted) return at;
        if (string_view("(<[{").find(text[at]) != string_view::npos) ++depth;
        if (string_view(")>]}").find(text[at]) != string_view::npos) --depth;
    }
    return text.npos;
}

// Returns the position behind the string, comment or single character that begins at `at`.
size_t Next(string_view text, size_t at) {
    const auto behind = [&](string_view end) {
        return std::min(text.find(end, at), text.size() - end.size()) + end.size();
    };
    const string_view rest = text.substr(at);
    if (rest.starts_with("//")) return behind("\n");
    if (rest.starts_with("/*")) return behind("*/");
    if (rest.starts_with("R\"(")) return behind(")\"");
    const bool isLetter = rest[0] == '\'' && (at == 0 || !std::isdigit(static_cast<unsigned char>(text[at - 1])));
    if (rest[0] != '"' && !isLetter) return at + 1;
    size_t end = at + 1;
    while (end < text.size() && text[end] != rest[0]) end += text[end] == '\\' ? 2 : 1;
    return std::min(end + 1, text.size());
}

// Returns the position behind the bracket that closes the one at `at`.
size_t EndOfBrackets(string_view text, size_t at) {
    for (int depth = 0; at < text.size(); at = Next(text, at)) {
        if (string_view("([{").find(text[at]) != string_view::npos) ++depth;
        if (string_view(")]}").find(text[at]) != string_view::npos && --depth == 0) return at + 1;
    }
    return at;
}

// Calls `visit(start, indentation)` for every line that is not empty.
template <class Visit>
void ForEachLine(string_view text, const Visit& visit) {
    for (size_t line = 0; line < text.size(); line = std::min(text.find('\n', line), text.size()) + 1) {
        const size_t start = text.find_first_not_of(' ', line);
        if (start < text.size() && text[start] != '\n') visit(start, start - line);
    }
}

// Returns whether a function with this body is a coroutine, which can't return to its caller as other functions do.
bool IsRoutine(string_view body) { return HasAny(body, {"co_await", "co_return", "co_yield"}); }

// ---- Callbacks ----

using Counts = std::map<string, int>;  // number of callbacks by the function that passes them on

struct Callback {
    size_t body, end;
    bool hasSlot;
    bool isOpen;  // true: callbacks inside this one may have slots
};

// Reads the lambda that begins at `start`. Returns nothing if the bracket there begins something else.
std::optional<Callback> ReadCallback(string_view text, size_t start) {
    const string_view before = Trim(text.substr(0, start)), word = LastWord(before);
    if (word.empty() ? before.ends_with(')') || before.ends_with(']') : word != "return") return {};
    const size_t opening = text.find_first_not_of(' ', EndOfBrackets(text, start));
    const size_t closing = text[opening] == '(' ? EndOfBrackets(text, opening) : opening;
    const size_t body = text.find_first_of(";{", closing);
    if (body == text.npos || text[body] == ';') return {};
    const string_view parameters = text.substr(opening, closing - opening);
    const string_view result = Trim(text.substr(closing, body - closing));
    const bool isTemplate = result.starts_with('<') || HasAny(parameters, {"auto", "..."});
    if (!isTemplate && !result.empty() && result != "mutable" && !result.starts_with("->")) return {};

    const size_t end = EndOfBrackets(text, body), next = text.find_first_not_of(" \n", end);
    const bool isConstant =
        HasAny(text.substr(text.rfind('\n', start) + 1, start - text.rfind('\n', start)), {"constexpr"});
    const bool isOpen = !isTemplate && !isConstant;
    const bool isCalledAtOnce = next < text.size() && text[next] == '(';
    const bool isUsual = !HasAny(result, {"&"}) && !HasAny(parameters, {" = "});
    const bool hasSlot = isOpen && !isCalledAtOnce && isUsual && !IsRoutine(text.substr(body, end - body));
    return Callback{body, end, hasSlot, isOpen};
}

// Gives slots to the callbacks in the function's body. They are named after the function: "City::Open_1".
string WeaveCallbacks(string_view body, const string& function, int& count) {
    string woven;
    size_t done = 0;
    for (size_t at = 0; at < body.size();) {
        const auto callback = body[at] == '[' ? ReadCallback(body, at) : std::nullopt;
        if (!callback) {
            at = Next(body, at);
            continue;
        }
        woven += body.substr(done, at - done);
        if (callback->hasSlot) woven += fmt::format("WithSlot<\"{}_{}()\">(", function, ++count);
        woven += body.substr(at, callback->body - at);
        const string_view inside = body.substr(callback->body, callback->end - callback->body);
        woven += callback->isOpen ? WeaveCallbacks(inside, function, count) : string(inside);
        if (callback->hasSlot) woven += ')';
        at = done = callback->end;
    }
    return woven.append(body.substr(done));
}

// ---- Member functions ----

struct Parameter {
    string type, name;
};
using Parameters = std::vector<Parameter>;

// Writes each parameter by the pattern, with {0} for its type, {1} for its name and {2} for its index.
string Write(const Parameters& parameters, const char* pattern) {
    string written;
    for (size_t i = 0; i < parameters.size(); ++i)
        written += fmt::format(fmt::runtime(pattern), parameters[i].type, parameters[i].name, i);
    return written;
}

string_view WithoutComma(string_view list) { return list.substr(0, list.rfind(',')); }

string_view NameOfParameter(string_view parameter) {
    const string_view name = LastWord(parameter), type = Trim(parameter.substr(0, parameter.size() - name.size()));
    return type.empty() || type == "const" || type == "unsigned" || type.ends_with(':') ? "" : name;
}

// Reads a list of parameters. Unnamed parameters get a name, because the slot has to pass them on.
Parameters ReadParameters(string_view text) {
    Parameters parameters;
    for (size_t at = 0, end; at < text.size(); at = end + 1) {
        end = std::min(FindOutside(text, ',', at), text.size());
        const string_view whole = text.substr(at, end - at);
        const string_view parameter = Trim(whole.substr(0, std::min(whole.find("/*"), FindOutside(whole, '='))));
        const string_view name = NameOfParameter(parameter);
        const string_view type = Trim(parameter.substr(0, parameter.size() - name.size()));
        parameters.push_back({string(type), name.empty() ? fmt::format("unnamed{}", at) : string(name)});
    }
    return parameters;
}

// The definition of a function, such as "void City::Open(int speed) const {".
struct Function {
    string name;
    string_view result, suffix;
    Parameters parameters;
    size_t body;
    bool isStatic;
};

// Returns the function defined here, or nothing if there is none or it can't have a slot.
std::optional<Function> ReadFunction(string_view text, size_t start) {
    const size_t opening = FindOutside(text, '(', start);
    if (opening == text.npos) return {};
    const size_t closing = EndOfBrackets(text, opening), body = text.find_first_of(";:={", closing);
    const string_view parameters = text.substr(opening + 1, closing - opening - 2);
    if (body == text.npos || text[body] != '{' || HasAny(parameters, {"auto", "...", "(*", "::*", "//", "["}))
        return {};

    size_t name = opening;
    while (name > start && (IsInName(text[name - 1]) || text[name - 1] == ':')) --name;
    string_view result = text.substr(start, name - start), suffix = Trim(text.substr(closing, body - closing));
    if (result.find_first_of(";{}=/~[") != result.npos ||
        HasAny(result, {"constexpr", "explicit", "friend", "auto", "operator", "template"}))
        return {};
    const bool isStatic = result.starts_with("static ");
    for (const string_view word : {"static ", "inline ", "virtual "})
        if (result.starts_with(word)) result.remove_prefix(word.size());
    for (const string_view word : {"final", "override"})
        if (suffix.ends_with(word)) suffix = Trim(suffix.substr(0, suffix.size() - word.size()));
    result = Trim(result);
    if (result.empty() || !(suffix.empty() || suffix == "const")) return {};
    if (result != "Routine" && IsRoutine(text.substr(body, EndOfBrackets(text, body) - body))) return {};
    return Function{
        string(text.substr(name, opening - name)), result, suffix, ReadParameters(parameters), body, isStatic};
}

// Returns the code that is put at the head of the function; src/patches/PatchSlot.h explains it.
string SlotOf(const Function& function, bool isRoutine) {
    const auto& [name, result, suffix, parameters, body, isStatic] = function;
    string types = Write(parameters, "PatchType<{0}>, "), given = Write(parameters, "PatchGiven({1}), ");
    string call = name, owner;
    const char* taken = "PatchTaken<{0}>(given[{2}]),";
    if (!isStatic) {  // the function's object is the first argument
        const size_t scope = name.rfind("::");
        const string object = fmt::format("PatchTaken<{} {}&>(given[0])", suffix, name.substr(0, scope));
        types.insert(0, fmt::format("PatchOwner<{}>, ", name.substr(0, scope)));
        given.insert(0, "PatchGiven(*this), ");
        call = object + "." + name.substr(scope + 2);
        taken = "PatchTaken<{0}>(given[{2} + 1]),";
        if (result == "Routine") owner = "&" + object;
    }
    return fmt::format("{}(({}), ({}), ({}), {}({}), PatchReturn({}))", isRoutine ? "PATCH_ROUTINE_SLOT" : "PATCH_SLOT",
                       result, types, given, call, WithoutComma(Write(parameters, taken)), owner);
}

// Returns the function's definition with its slot. `text` is the content of the file `path`. The result type stands
// behind the name, because only there the compiler knows types of the class by their short names.
string Weave(const Function& function, string_view text, const string& path, Counts& callbacks) {
    const auto& [name, result, suffix, parameters, body, isStatic] = function;
    const string_view inside = text.substr(body, EndOfBrackets(text, body) - body);
    // The function's own code keeps its line and column for the compiler's messages.
    const auto line = 1 + std::count(text.begin(), text.begin() + static_cast<long>(body), '\n');
    const string indent(body - text.rfind('\n', body), ' ');
    return fmt::format("auto {}({}) {} -> {} {{ {}\n#line {} \"{}\"\n{}{}", name,
                       WithoutComma(Write(parameters, "{0} {1},")), suffix, result, SlotOf(function, IsRoutine(inside)),
                       line, path, indent, WeaveCallbacks(inside, name, callbacks[name]).substr(1));
}

// ---- Headers ----

struct Class {
    string name;  // name with the enclosing classes: "City::Plot"
    size_t indentation;
    bool isTemplate;
};

// Calls `visit(start, owner, isTemplate)` for each line on which a member of a class begins.
template <class Visit>
void ForEachMember(string_view text, const Visit& visit) {
    std::vector<Class> open;
    bool isTemplate = false;  // the previous line begins with "template"
    ForEachLine(text, [&](size_t start, size_t indentation) {
        const string_view rest = text.substr(start), head = rest.substr(0, rest.find_first_of(";{"));
        if (rest.starts_with("public:") || rest.starts_with("protected:") || rest.starts_with("private:")) return;
        while (!open.empty() && indentation <= open.back().indentation) open.pop_back();
        const bool wasTemplate = isTemplate;
        isTemplate = rest.starts_with("template") || (wasTemplate && rest.starts_with("requires"));
        if (head.starts_with("class ") || head.starts_with("struct ")) {
            if (!rest.substr(head.size()).starts_with('{')) return;
            const string name(LastWord(Trim(head.substr(0, FindOutside(head, ':')))));
            const bool isInTemplate = !open.empty() && open.back().isTemplate;
            open.push_back(
                {(open.empty() ? "" : open.back().name + "::") + name, indentation, wasTemplate || isInTemplate});
        } else if (!open.empty() && indentation == open.back().indentation + kIndent && IsInName(rest[0])) {
            visit(start, open.back(), wasTemplate || isTemplate);
        }
    });
}

// Whether functions are static. The keys are the name without namespaces, such as "City::Refresh", and the types of the
// parameters.
using Declarations = std::map<string, std::map<string, bool>, std::less<>>;

void ReadHeader(string_view text, Declarations& known) {
    ForEachMember(text, [&](size_t start, const Class& owner, bool) {
        const size_t opening = FindOutside(text, '(', start);
        if (opening > text.find_first_of(";{", start)) return;
        const string_view before = text.substr(start, opening - start);
        const string_view parameters = text.substr(opening + 1, EndOfBrackets(text, opening) - opening - 2);
        known[fmt::format("{}::{}", owner.name, LastWord(before))][Write(ReadParameters(parameters), "{0},")] =
            Has(before, "static");
    });
}

// Returns the beginning of the namespace around this position, such as "namespace RTS {"; empty if there is none.
string_view NamespaceAt(string_view text, size_t at) {
    const size_t start = text.rfind("\nnamespace ", at);
    if (start == text.npos || HasAny(text.substr(start, at - start), {"\n}\n", "\n}  //"})) return "";
    return text.substr(start + 1, text.find('{', start) - start);
}

// Returns the header with only the declarations of the functions that get slots. Their definitions are added to
// `moved`.
string WeaveHeader(string_view text, const string& path, Counts& callbacks, string& moved) {
    string woven = fmt::format("#line 1 \"{}\"\n", path);
    size_t done = 0;
    ForEachMember(text, [&](size_t start, const Class& owner, bool isTemplate) {
        if (start < done || isTemplate || owner.isTemplate) return;
        auto function = ReadFunction(text, start);
        if (!function) return;
        function->name = fmt::format("{}::{}", owner.name, function->name);
        const string_view space = NamespaceAt(text, start);
        moved += fmt::format("{}\n{}\n{}\n", space, Weave(*function, text, path, callbacks), space.empty() ? "" : "}");
        woven.append(text.substr(done, function->body - done - 1)).append(";");
        done = EndOfBrackets(text, function->body);
        woven.append(static_cast<size_t>(std::count(&text[function->body], &text[done], '\n')), '\n');
    });
    return woven.append(text.substr(done));
}

// ---- Sources ----

// Returns whether the function is static, or nothing if the headers don't tell. They may write the types of the
// parameters differently. Then the answer is known only if all functions of this name are alike.
std::optional<bool> IsStatic(string_view name, const string& types, const Declarations& known) {
    const auto found = known.find(name);
    if (found == known.end()) {  // the name may begin with a namespace that the headers leave out
        const size_t scope = name.find("::");
        return scope == name.npos ? std::nullopt : IsStatic(name.substr(scope + 2), types, known);
    }
    const auto& kinds = found->second;
    if (const auto same = kinds.find(types); same != kinds.end()) return same->second;
    const auto isStatic = [](const auto& kind) { return kind.second; };
    if (std::ranges::all_of(kinds, isStatic)) return true;
    return std::ranges::none_of(kinds, isStatic) ? std::optional(false) : std::nullopt;
}

string WeaveSource(string_view text, const string& path, const Declarations& known, Counts& callbacks) {
    string woven = fmt::format("#include \"patches/PatchSlot.h\"\n#line 1 \"{}\"\n", path);
    size_t done = 0;
    bool isTemplate = false;  // the previous line begins with "template"
    ForEachLine(text, [&](size_t start, size_t indentation) {
        if (indentation > 0 || start < done) return;
        const bool wasTemplate = std::exchange(isTemplate, text.substr(start).starts_with("template"));
        auto function = wasTemplate || !IsInName(text[start]) ? std::nullopt : ReadFunction(text, start);
        const auto isStatic =
            function ? IsStatic(function->name, Write(function->parameters, "{0},"), known) : std::nullopt;
        if (!isStatic) return;
        function->isStatic = *isStatic;
        woven.append(text.substr(done, start - done)).append(Weave(*function, text, path, callbacks));
        done = EndOfBrackets(text, function->body);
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

// Returns the source that takes the functions of a header: the source of the same name, or else the first one of its
// folder.
string SourceFor(const fs::path& header, const std::vector<string>& files) {
    const string own = fs::path(header).replace_extension(".cpp");
    if (std::ranges::count(files, own) > 0) return own;
    const auto neighbour = std::ranges::find_if(files, [&](const fs::path& file) {
        return file.extension() == ".cpp" && file.parent_path() == header.parent_path();
    });
    return neighbour == files.end() ? "" : *neighbour;
}

}  // namespace

int main(int argc, char** argv) {
    const fs::path sources = argv[1], copies = argv[2];
    const std::vector<string> files(argv + 3, argv + argc);
    const auto pathOf = [&](const string& file) { return fs::relative(sources / file, copies).string(); };
    Declarations known;
    Counts callbacks;
    std::map<string, string> moved;  // functions of headers, by the source that takes them
    for (const string& file : files) {
        if (!file.ends_with(".h")) continue;
        const string text = Read(sources / file), source = SourceFor(file, files);
        ReadHeader(text, known);
        string functions;
        WriteIfChanged(copies / file, source.empty() ? text : WeaveHeader(text, pathOf(file), callbacks, functions));
        if (!functions.empty())
            moved[source] += fmt::format("\n#include \"{}\"\n{}", file.substr(file.find('/') + 1), functions);
    }
    for (const string& file : files)
        if (file.ends_with(".cpp"))
            WriteIfChanged(copies / file,
                           WeaveSource(Read(sources / file), pathOf(file), known, callbacks) + moved[file]);
}
