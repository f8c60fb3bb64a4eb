/*
 * Turns the texts of XML attributes into typed settings, lengths and plain numbers. AddSetting
 * finds the field by its name, lets ReadCalls, ReadList or ReadSetting convert the text as the
 * field's type demands, and stores the results with the field's offset. FillField takes the same
 * path for one object and writes the value into it at once. Placement attributes go another way:
 * IsPlacement recognises them and ReadPlacement puts them into the spans of the two axes. A text
 * that cannot be read as its type raises a Mistake.
 */
#include "engine/content/TemplateValue.h"

#include <charconv>

#include "engine/content/Assets.h"
#include "engine/content/BoundCall.h"
#include "engine/content/Theme.h"
#include "engine/text/Unicode.h"

namespace engine {

namespace {

constexpr std::string_view kSpaces = " \t\r\n";

// Succeeds only if the number takes up the whole text: "12px" fails because from_chars stops at
// the "p". An empty text and a number too large for T fail too.
template <class T>
bool ReadWhole(std::string_view text, T& number) {
    // from_chars accepts a minus sign but no plus. ReadLength relies on this line for the "+10" of
    // "50%+10".
    if (text.starts_with('+')) text.remove_prefix(1);
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

// Accepts a number as the value itself, or else a name in upper or lower case. A name's index is
// its value: with the names "Low", "" and "High", the text "high" gives 2.
int ReadWordOf(const FieldType& enumeration, std::string_view text) {
    int number = 0;
    if (ReadWhole(text, number)) return number;
    std::string known;
    for (size_t i = 0; i < enumeration.names.size(); ++i) {
        // An empty name marks a value without a word. It is skipped, so that an empty text doesn't
        // match it and the message doesn't list it.
        if (enumeration.names[i].empty()) continue;
        if (EqualsIgnoringCase(enumeration.names[i], text)) return static_cast<int>(i);
        known.append(known.empty() ? "" : ", ").append(enumeration.names[i]);
    }
    throw Mistake(fmt::format("\"{}\" is none of {}", text, known));
}

// Replaces a backslash followed by "n", as typed in the XML, by a real line break. The search goes
// on behind the inserted character.
std::string WithLineBreaks(std::string_view text) {
    std::string result(text);
    for (size_t at = 0; (at = result.find("\\n", at)) != std::string::npos; ++at) result.replace(at, 2, "\n");
    return result;
}

// Handles the types for which ReadSetting has no case of its own. A parser that comes with the
// type goes first; rotations are given as angles, and the rest needs four numbers.
Value ReadOther(const FieldType& type, std::string_view text) {
    if (type.parse) return type.parse(text);
    if (*type.type == typeid(Quaternion)) return FromAngles(ReadVector3(text));
    std::vector<float> numbers = ReadNumbers(text);
    // One number stands for all four: "8" becomes 8, 8, 8, 8.
    if (numbers.size() == 1) numbers.resize(4, numbers[0]);
    // If there are two numbers, the first is for left and right, the second for bottom and top.
    if (numbers.size() == 2) numbers = {numbers[0], numbers[1], numbers[0], numbers[1]};
    if (numbers.size() != 4) throw Mistake(fmt::format("\"{}\" should be four numbers", text));
    if (*type.type == typeid(Vector4)) return Vector4(numbers[0], numbers[1], numbers[2], numbers[3]);
    if (*type.type == typeid(Rect)) return Rect{numbers[0], numbers[1], numbers[2], numbers[3]};
    throw Mistake("a template cannot fill a field of type " + ReadableName(*type.type));
}

// The order of the tests decides the type. "2" becomes a whole number; "2.5" fails as one and
// becomes a double, as does a number beyond 32 bits. Whatever is left, such as a bare word, is
// kept as the name of a part.
TemplateSetting ReadArgument(std::string_view text) {
    TemplateSetting argument;
    int32_t whole = 0;
    double number = 0;
    // Quotes force a text, so '2' isn't a number. The test of the size keeps a single quote
    // character from counting as both the opening and the closing one.
    if (text.size() >= 2 && (text.front() == '\'' || text.front() == '"') && text.back() == text.front())
        argument.value = Value(text.substr(1, text.size() - 2));
    else if (text == "true" || text == "false")
        argument.value = Value(text == "true");
    else if (ReadWhole(text, whole))
        argument.value = Value(whole);
    else if (ReadWhole(text, number))
        argument.value = Value(number);
    else {
        argument.kind = TemplateSetting::Kind::Part;
        argument.name = text;
    }
    return argument;
}

}  // namespace

// With number 0, "slot{n}" becomes "slot0" and "slot{n+1}" becomes "slot1".
std::string WithNumber(std::string_view text, int number) {
    std::string numbered(text);
    for (size_t at = 0; (at = numbered.find("{n", at)) != std::string::npos; ++at) {
        const size_t end = numbered.find('}', at);
        // Only "{n}" and "{n+...}" are replaced. Other texts in braces, such as "{name}", stay as
        // they are, and the search continues behind their first brace.
        if (end == std::string::npos || (end > at + 2 && numbered[at + 2] != '+')) continue;
        // atoi stops at the closing brace: it reads 1 from "+1}" and 0 from "}".
        const int more = std::atoi(numbered.c_str() + at + 2);
        numbered.replace(at, end + 1 - at, std::to_string(number + more));
    }
    return numbered;
}

// The result is a view into `text`, so it is valid only as long as the characters of `text` are.
std::string_view Trim(std::string_view text) {
    const size_t start = text.find_first_not_of(kSpaces);
    return start == std::string_view::npos ? "" : text.substr(start, text.find_last_not_of(kSpaces) - start + 1);
}

// Trims the pieces and drops empty ones, so "a, ,b" gives just "a" and "b", and an empty text
// gives nothing. The pieces are views into `text`.
std::vector<std::string_view> Split(std::string_view text, std::string_view separators) {
    std::vector<std::string_view> pieces;
    while (!text.empty()) {
        const size_t end = std::min(text.find_first_of(separators), text.size());
        if (const std::string_view piece = Trim(text.substr(0, end)); !piece.empty()) pieces.push_back(piece);
        // Removes the piece together with its separator. The last piece has no separator, hence
        // the limit to the size.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return pieces;
}

float ReadNumber(std::string_view text) {
    float number = 0;
    if (!ReadWhole(Trim(text), number)) throw Mistake(fmt::format("\"{}\" is no number", text));
    return number;
}

std::vector<float> ReadNumbers(std::string_view text) {
    std::vector<float> numbers;
    for (const std::string_view piece : Split(text, " ,\t\r\n")) numbers.push_back(ReadNumber(piece));
    return numbers;
}

bool ReadBool(std::string_view text) {
    if (text == "true" || text == "yes" || text == "1") return true;
    if (text == "false" || text == "no" || text == "0") return false;
    throw Mistake(fmt::format("\"{}\" is neither true nor false", text));
}

Vector2 ReadVector2(std::string_view text) {
    const std::vector<float> numbers = ReadNumbers(text);
    if (numbers.empty() || numbers.size() > 2) throw Mistake(fmt::format("\"{}\" should be two numbers", text));
    // With a single number, front and back are the same element, so it fills both coordinates.
    return {numbers.front(), numbers.back()};
}

// "2" gives (2, 2, 2), but "1 2" gives (1, 2, 0): a missing third number is 0, not a copy.
Vector3 ReadVector3(std::string_view text) {
    const std::vector<float> numbers = ReadNumbers(text);
    if (numbers.size() == 1) return Vector3(numbers[0]);
    if (numbers.size() != 2 && numbers.size() != 3) throw Mistake(fmt::format("\"{}\" should be three numbers", text));
    return {numbers[0], numbers[1], numbers.size() == 3 ? numbers[2] : 0};
}

// The first member is a share, the second a fixed amount: "50%+10" gives 0.5 and 10, "50%-10"
// gives 0.5 and -10, and "24" gives 0 and 24.
TemplateSpan::Length ReadLength(std::string_view text) {
    const size_t percent = text.find('%');
    if (percent != std::string_view::npos) {
        const std::string_view rest = Trim(text.substr(percent + 1));
        return {ReadNumber(text.substr(0, percent)) / 100, rest.empty() ? 0 : ReadNumber(rest)};
    }
    const bool isLeast = text.ends_with('+');
    // A plus at the end, as in "240+", sets the third member. `isLeast` counts as 1 in the
    // subtraction, which cuts the plus off before the number is read.
    return {0, ReadNumber(text.substr(0, text.size() - isLeast)), isLeast};
}

// The setting keeps a pointer to `type`, so the field type must outlive it.
TemplateSetting ReadSetting(const FieldType& type, std::string_view text) {
    TemplateSetting setting;
    setting.type = &type;
    switch (type.kind) {
        case FieldType::Kind::Bool: setting.value = Value(ReadBool(text)); break;
        case FieldType::Kind::Integer: {
            int64_t number = 0;
            if (!ReadWhole(text, number)) throw Mistake(fmt::format("\"{}\" is no whole number", text));
            setting.value = Value(number);
            break;
        }
        case FieldType::Kind::Number: setting.value = Value(ReadNumber(text)); break;
        case FieldType::Kind::Text: {
            // "@title" becomes the key "title". A doubled sign gives an ordinary text that begins
            // with one: "@@home" becomes "@home".
            const bool isKey = text.starts_with('@') && !text.starts_with("@@");
            if (isKey) setting.kind = TemplateSetting::Kind::Key;
            setting.value = Value(WithLineBreaks(text.substr(text.starts_with('@') ? 1 : 0)));
            break;
        }
        case FieldType::Kind::Vector:
            setting.value = *type.type == typeid(Vector2) ? Value(ReadVector2(text)) : Value(ReadVector3(text));
            break;
        case FieldType::Kind::Color: setting.value = Value(Theme::Current().ReadColor(text)); break;
        case FieldType::Kind::Enumeration: setting.value = Value(ReadWordOf(type, text)); break;
        case FieldType::Kind::Asset:
            // An empty text is allowed here: the setting is still returned, with its value left
            // unset and no asset requested.
            if (!text.empty()) setting.value = type.fromAsset(Assets::Current().Get(*type.type, text));
            break;
        case FieldType::Kind::Object:
        case FieldType::Kind::Component:
            setting.kind = TemplateSetting::Kind::Part;
            setting.name = text;
            break;
        case FieldType::Kind::Record: throw Mistake("its fields are set one by one, in an element of its name");
        default: setting.value = ReadOther(type, text);
    }
    return setting;
}

// Gives one setting per entry. An empty text gives none, which lets AddSetting clear a list that
// was filled earlier.
std::vector<TemplateSetting> ReadList(const FieldType& list, std::string_view text) {
    if (!list.append) throw Mistake("a template cannot fill this kind of list");
    std::vector<TemplateSetting> settings;
    const FieldType::Kind kind = list.element->kind;
    // The separator must not occur inside an entry. Texts may hold spaces and commas, and the
    // numbers of a vector are separated by spaces: "1 2, 3 4" is two vectors.
    const char* gaps = kind == FieldType::Kind::Text ? "|" : kind == FieldType::Kind::Vector ? "," : " ,\t\r\n";
    for (const std::string_view piece : Split(text, gaps)) {
        settings.push_back(ReadSetting(*list.element, piece));
        // ReadSetting has stored the type of the entry. The list's own type is needed as well,
        // because AddSetting recognises the old entries of the list by it.
        settings.back().list = &list;
    }
    return settings;
}

// The text is converted before the component is touched, so a Mistake leaves the earlier settings
// as they were.
bool AddSetting(TemplateComponent& component, std::string_view name, std::string_view value, std::ptrdiff_t source) {
    const FieldPlace place = FindField(*component.info, name);
    if (!place.type) return false;
    std::vector<TemplateSetting> settings;
    if (*place.type->type == typeid(BoundCalls)) {
        settings = ReadCalls(value);
        for (TemplateSetting& call : settings) call.type = place.type;
    } else if (place.type->kind == FieldType::Kind::List) {
        settings = ReadList(*place.type, value);
    } else {
        settings.push_back(ReadSetting(*place.type, value));
    }
    // All entries of a list share its offset and go together. The type is compared too, since an
    // offset alone need not identify a field: a struct begins at the same place as its first
    // member.
    std::erase_if(component.settings, [&](const TemplateSetting& old) {
        return old.offset == place.offset && (old.list ? old.list : old.type) == place.type;
    });
    for (TemplateSetting& setting : settings) {
        setting.offset = place.offset;
        setting.source = source;
        component.settings.push_back(std::move(setting));
    }
    return true;
}

// The names must match those in ReadPlacement, which silently ignores a name it doesn't know.
bool IsPlacement(std::string_view attribute) {
    static const std::set<std::string_view> known = {"left", "right", "bottom", "top",  "width", "height",
                                                     "x",    "y",     "pivot",  "size", "fill"};
    return known.contains(attribute);
}

// Changes only what the attribute names, so several attributes can build up one pair of spans.
// Where they overlap, as "size" and "width" do, the one read last wins.
void ReadPlacement(std::string_view name, std::string_view value, TemplateSpan& x, TemplateSpan& y) {
    if (name == "left") {
        x.near = ReadLength(value);
    } else if (name == "right") {
        x.far = ReadLength(value);
    } else if (name == "bottom") {
        y.near = ReadLength(value);
    } else if (name == "top") {
        y.far = ReadLength(value);
    } else if (name == "width") {
        x.size = ReadLength(value);
    } else if (name == "height") {
        y.size = ReadLength(value);
    } else if (name == "x") {
        x.shift = ReadNumber(value);
    } else if (name == "y") {
        y.shift = ReadNumber(value);
    } else if (name == "pivot") {
        const Vector2 pivot = ReadVector2(value);
        x.pivot = pivot.x;
        y.pivot = pivot.y;
    } else if (name == "size") {
        // One length serves for both axes. Spaces separate the lengths, so a length itself must be
        // written without them: "50%+10 24" is 50%+10 wide and 24 high.
        const auto lengths = Split(value, " ,");
        if (lengths.empty()) throw Mistake("size=\"\" says nothing");
        x.size = ReadLength(lengths.front());
        y.size = ReadLength(lengths.back());
    } else if (name == "fill") {
        // `fill` gives one margin for all sides, or two: one for left and right, one for bottom and top.
        const std::vector<float> margins = ReadNumbers(value);
        if (margins.empty()) throw Mistake("fill=\"\" says no margin");
        x.near = x.far = TemplateSpan::Length{0, margins.front()};
        y.near = y.far = TemplateSpan::Length{0, margins.back()};
    }
}

// Calls keep the order of the text. The names are not looked up here, and the arguments become the
// inner settings of their call.
std::vector<TemplateSetting> ReadCalls(std::string_view text) {
    std::vector<TemplateSetting> calls;
    for (const std::string_view piece : Split(text, ";")) {
        TemplateSetting& call = calls.emplace_back();
        call.kind = TemplateSetting::Kind::Call;
        const size_t open = piece.find('(');
        call.name = Trim(piece.substr(0, open));
        // A name without brackets is a call without arguments.
        if (open == std::string_view::npos) continue;
        if (!piece.ends_with(')')) throw Mistake(fmt::format("\"{}\" lacks its closing bracket", piece));
        // The length leaves out both brackets: "OnChoose(2)" has 11 characters and its bracket at
        // 8, so 11 - 8 - 2 = 1 character remains.
        for (const std::string_view argument : Split(piece.substr(open + 1, piece.size() - open - 2), ","))
            call.inner.push_back(ReadArgument(argument));
    }
    return calls;
}

// Uses a temporary component as a container for the settings of this one field. `object` must be
// of the class that `info` describes, because the values are written by offset.
void FillField(void* object, const ClassInfo& info, std::string_view field, std::string_view text) {
    TemplateComponent record{.info = &info};
    if (!AddSetting(record, field, text)) throw Mistake(fmt::format("{} has no field {}", info.Name(), field));
    FillRecord(object, record.settings);
}

}  // namespace engine
