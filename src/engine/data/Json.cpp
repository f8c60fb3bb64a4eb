#include "engine/data/Json.h"

#include "engine/text/Unicode.h"

#include <charconv>
#include <nlohmann/json.hpp>

namespace engine {

// Writes a Json as text. For that, it converts the value to the JSON library's own type.
struct JsonWriter {
    using Output = nlohmann::ordered_json;

    static Output Convert(const Json& json) {
        return std::visit([](const auto& value) { return Convert(value); }, json.data_);
    }
    static Output Convert(std::monostate) { return nullptr; }
    static Output Convert(const Json::List& elements) {
        Output::array_t result;
        for (const Json& element : elements) result.push_back(Convert(element));
        return result;
    }
    static Output Convert(const Json::Members& members) {
        Output::object_t result;
        for (const auto& [name, value] : members) result.emplace_back(name, Convert(value));
        return result;
    }
    template <class T>
    static Output Convert(const T& value) {
        return value;
    }
    static std::string Write(const Json& json, int indent) {
        // Text that is no UTF-8 gets replacement characters.
        return Convert(json).dump(indent, ' ', false, Output::error_handler_t::replace);
    }
};

namespace {

constexpr size_t kDeepest = 200;  // maximum number of lists and objects inside each other

// Builds the value while the library parses the text.
class Builder : public nlohmann::json_sax<nlohmann::json> {
public:
    bool null() override { return Put({}); }
    bool boolean(bool value) override { return Put(value); }
    bool number_integer(number_integer_t value) override { return Put(value); }
    bool number_unsigned(number_unsigned_t value) override { return Put(value); }
    bool number_float(number_float_t value, const string_t&) override { return Put(value); }
    bool string(string_t& value) override { return Put(std::move(value)); }
    bool binary(binary_t&) override { return false; }
    bool start_object(size_t) override { return Open(true); }
    bool start_array(size_t) override { return Open(false); }
    bool key(string_t& name) override {
        open_.back().name = std::move(name);
        return true;
    }
    bool end_object() override { return Close(); }
    bool end_array() override { return Close(); }
    bool parse_error(size_t position, const std::string&, const nlohmann::json::exception&) override {
        throw WrongJson(fmt::format("no JSON from byte {} on", position));
    }
    Json result;

private:
    struct Level {  // an object or list that has not ended yet
        bool isObject;
        Json::Members members;
        Json::List elements;
        std::string name;  // name of the member whose value comes next
    };
    bool Put(Json value) {
        if (open_.empty())
            result = std::move(value);
        else if (Level& level = open_.back(); level.isObject)
            level.members.emplace_back(std::move(level.name), std::move(value));
        else
            level.elements.push_back(std::move(value));
        return true;
    }
    bool Open(bool isObject) {
        if (open_.size() == kDeepest) throw WrongJson("JSON of too many levels");
        open_.push_back({isObject, {}, {}, {}});
        return true;
    }
    bool Close() {
        Level level = std::move(open_.back());
        open_.pop_back();
        return Put(level.isObject ? Json(std::move(level.members)) : Json(std::move(level.elements)));
    }
    std::vector<Level> open_;
};

[[noreturn]] void Refuse(const Json& json, const char* wanted) {
    throw WrongJson(fmt::format("{} is not {}", json.ToText(), wanted));
}

template <class Number>
Number ParseNumber(const Json& json, std::string_view text, const char* wanted) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) Refuse(json, wanted);
    return number;
}

}  // namespace

Json Json::Parse(std::string_view text) {
    Builder builder;
    nlohmann::json::sax_parse(text, &builder);
    return std::move(builder.result);
}

std::string Json::ToText() const { return JsonWriter::Write(*this, -1); }
std::string Json::ToIndentedText() const { return JsonWriter::Write(*this, 2); }

// ---- Reading ----

bool Json::AsBool() const {
    if (const bool* value = std::get_if<bool>(&data_)) return *value;
    if (const auto* text = std::get_if<std::string>(&data_)) {
        const std::string lower = ToLower(*text);
        if (lower == "true") return true;
        if (lower == "false") return false;
    }
    Refuse(*this, "true or false");
}

int64_t Json::AsInteger() const { return ParseNumber<int64_t>(*this, AsText(), "a whole number"); }
uint64_t Json::AsUnsigned() const { return ParseNumber<uint64_t>(*this, AsText(), "a whole number above zero"); }
double Json::AsNumber() const { return ParseNumber<double>(*this, AsText(), "a number"); }

std::string Json::AsText() const {
    return std::visit(
        [this]<class T>(const T& value) -> std::string {
            if constexpr (std::is_same_v<T, std::monostate>)
                return "";
            else if constexpr (std::is_same_v<T, std::string>)
                return value;
            else if constexpr (std::is_arithmetic_v<T>)
                return fmt::format("{}", value);
            else
                return ToText();
        },
        data_);
}

const Json::List& Json::Elements() const {
    static const List none;
    const List* elements = std::get_if<List>(&data_);
    return elements ? *elements : none;
}

const Json::Members& Json::GetMembers() const {
    static const Members none;
    const Members* members = std::get_if<Members>(&data_);
    return members ? *members : none;
}

const Json* Json::Find(std::string_view member) const {
    const Members& members = GetMembers();
    // If several members have this name, the last one counts.
    const auto found =
        std::find_if(members.rbegin(), members.rend(), [&](const auto& pair) { return pair.first == member; });
    return found == members.rend() ? nullptr : &found->second;
}

const Json& Json::operator[](std::string_view member) const {
    if (const Json* found = Find(member)) return *found;
    throw WrongJson(fmt::format("there is no \"{}\"", member));
}

const Json& Json::operator[](size_t index) const {
    if (index < Elements().size()) return Elements()[index];
    throw WrongJson(fmt::format("there is no element {}", index));
}

// ---- Writing ----

void Json::Set(std::string_view member, Json value) {
    if (IsNull()) data_ = Members();
    if (!IsObject()) Refuse(*this, "an object");
    if (const Json* found = Find(member))
        *const_cast<Json*>(found) = std::move(value);
    else
        std::get<Members>(data_).emplace_back(member, std::move(value));
}

void Json::Add(Json element) {
    if (IsNull()) data_ = List();
    if (!IsArray()) Refuse(*this, "a list");
    std::get<List>(data_).push_back(std::move(element));
}

// ---- Records ----

namespace {

// Calls `visit` for each field; the fields of the base classes come first.
template <class Visit>
void ForEachField(const ClassInfo& info, const Visit& visit) {
    if (const ClassInfo* base = info.Base()) ForEachField(*base, visit);
    for (const Member& member : info.Members())
        if (member.IsField()) visit(member);
}

// Converts a float, so that it is written with as few digits as it needs.
Json FromFloat(float value) { return std::stod(fmt::format("{}", value)); }

template <class Part>
Json WriteParts(std::string_view names, const Part* parts) {
    Json json = Json::Object();
    for (size_t i = 0; i < names.size(); ++i) json.Set(names.substr(i, 1), FromFloat(parts[i]));
    return json;
}

void ReadParts(const Json& json, std::string_view names, float* parts) {
    for (size_t i = 0; i < names.size(); ++i)
        if (const Json* part = json.Find(names.substr(i, 1))) parts[i] = static_cast<float>(part->AsNumber());
}

// Returns the names of the parts of a vector or colour, which is written as an object such as {"x": 1, "y": 2}.
std::string_view PartNames(const FieldType& type) {
    if (type.kind == FieldType::Kind::Color) return "rgba";
    return *type.type == typeid(Vector2) ? "xy" : "xyz";
}

}  // namespace

Json ToJson(const void* value, const FieldType& type) {
    using Kind = FieldType::Kind;
    switch (type.kind) {
        case Kind::Bool: return *static_cast<const bool*>(value);
        case Kind::Text: return *static_cast<const std::string*>(value);
        case Kind::Enumeration:
        case Kind::Integer:
            if (*type.type == typeid(uint64_t)) return *static_cast<const uint64_t*>(value);
            return type.get(value).As<int64_t>();
        case Kind::Number:
            if (*type.type == typeid(float)) return FromFloat(*static_cast<const float*>(value));
            return type.get(value).As<double>();
        case Kind::Vector:
        case Kind::Color: return WriteParts(PartNames(type), static_cast<const float*>(value));
        case Kind::Record: {
            Json json = Json::Object();
            ForEachField(type.boundClass(), [&](const Member& member) {
                json.Set(member.name, ToJson(static_cast<const char*>(value) + member.offset, *member.field));
            });
            return json;
        }
        case Kind::List:
            if (type.at) {
                Json json = Json::Array();
                for (size_t i = 0; i < type.count(value); ++i)
                    json.Add(ToJson(type.at(const_cast<void*>(value), i), *type.element));
                return json;
            }
            [[fallthrough]];
        default: throw WrongJson(fmt::format("{} cannot be written as JSON", ReadableName(*type.type)));
    }
}

void ReadJson(const Json& json, void* value, const FieldType& type) {
    using Kind = FieldType::Kind;
    if (json.IsNull()) return;
    switch (type.kind) {
        case Kind::Bool: *static_cast<bool*>(value) = json.AsBool(); return;
        case Kind::Text: *static_cast<std::string*>(value) = json.AsText(); return;
        case Kind::Enumeration:
        case Kind::Integer:
            if (*type.type == typeid(uint64_t))
                *static_cast<uint64_t*>(value) = json.AsUnsigned();
            else
                type.set(value, json.AsInteger());
            return;
        case Kind::Number: type.set(value, json.AsNumber()); return;
        case Kind::Vector:
        case Kind::Color: ReadParts(json, PartNames(type), static_cast<float*>(value)); return;
        case Kind::Record:
            ForEachField(type.boundClass(), [&](const Member& member) {
                if (const Json* found = json.Find(member.name))
                    ReadJson(*found, static_cast<char*>(value) + member.offset, *member.field);
            });
            return;
        case Kind::List:
            if (type.append) {
                for (const Json& element : json.Elements()) ReadJson(element, type.append(value), *type.element);
                return;
            }
            [[fallthrough]];
        default: throw WrongJson(fmt::format("{} cannot be read from JSON", ReadableName(*type.type)));
    }
}

}  // namespace engine
