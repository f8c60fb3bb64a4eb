#include "server/host/MessageFromJson.h"

#include <bit>

#include "protocol/MessageType.h"

namespace server {

namespace {

constexpr int kMaxEnumerators = 1000;

void AddNumber(std::string& bytes, uint64_t number) {
    for (; number >= 0x80; number >>= 7) bytes += static_cast<char>(number | 0x80);
    bytes += static_cast<char>(number);
}

void AddText(std::string& bytes, std::string_view text) {
    AddNumber(bytes, text.size());
    bytes += text;
}

std::string ToWire(const Msg::MessageType& type, const Json& json);

int64_t ToInteger(const Msg::FieldType& type, const Json& json) {
    if (!json.IsText() || !type.nameOf) return json.AsInteger();
    for (int value = 0; value < kMaxEnumerators; ++value)
        if (type.nameOf(value) == json.AsText()) return value;
    throw std::invalid_argument("there is no " + json.AsText());
}

void AddValue(std::string& bytes, const Msg::Field& field, const Json& json) {
    AddNumber(bytes, field.number << 3 | static_cast<int>(Msg::WireTypeOf(field.kind)));
    switch (field.kind) {
        case Msg::Kind::Text: return AddText(bytes, json.AsText());
        case Msg::Kind::Message: return AddText(bytes, ToWire(*field.type.message, json));
        case Msg::Kind::Bool: return AddNumber(bytes, json.AsBool());
        case Msg::Kind::Float: {
            const auto bits = std::bit_cast<uint32_t>(static_cast<float>(json.AsNumber()));
            for (const int shift : {0, 8, 16, 24}) bytes += static_cast<char>(bits >> shift);
            return;
        }
        default: return AddNumber(bytes, static_cast<uint64_t>(ToInteger(field.type, json)));
    }
}

// Returns the message with these fields as the protocol encodes it. Lists are written value by value, maps as entries
// with a key and a value.
std::string ToWire(const Msg::MessageType& type, const Json& json) {
    std::string bytes;
    for (const auto& [name, value] : json.GetMembers()) {
        const auto field = std::find_if(type.fields.begin(), type.fields.end(),
                                        [&](const Msg::Field& known) { return name == known.name; });
        if (field == type.fields.end()) throw std::invalid_argument(fmt::format("{} has no {}", type.name, name));
        if (field->type.shape == Msg::Shape::List) {
            if (!value.IsArray()) throw std::invalid_argument(fmt::format("{} is a list", name));
            for (const Json& element : value.Elements()) AddValue(bytes, *field, element);
        } else if (field->type.shape == Msg::Shape::Map) {
            if (!value.IsObject()) throw std::invalid_argument(fmt::format("{} is an object", name));
            for (const auto& [key, mapped] : value.GetMembers())
                AddValue(bytes, *field, Json::Members{{"key", key}, {"value", mapped}});
        } else {
            AddValue(bytes, *field, value);
        }
    }
    return bytes;
}

}  // namespace

const Msg::MessageType& FindMessageType(std::string_view name) {
    for (const Msg::MessageType* type : Msg::AllTypes())
        if (type->name == name) return *type;
    throw std::invalid_argument(fmt::format("there is no message {}", name));
}

Msg::AnyMessage MessageFromJson(const Msg::MessageType& type, const Json& json) {
    return Msg::ParseFrom(type, ToWire(type, json));
}

}  // namespace server
