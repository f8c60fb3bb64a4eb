/*
 * Reads and changes message fields that are chosen at run time. A field's description is looked up
 * by the C++ type of the struct and the field's name; its offset then gives the address in a
 * message, and its kind and shape decide how the bytes there are treated. Nothing checks that a
 * field and a message belong together, so both must come from the same type.
 */
#include "protocol/LooseFields.h"

#include <typeindex>

#include "protocol/MessageType.h"

namespace Msg {

using engine::Value;
using engine::Values;

static Value GetPlain(Kind kind, const void* place) {
    switch (kind) {
        case Kind::Int32: return *static_cast<const int32_t*>(place);
        case Kind::Int64: return *static_cast<const int64_t*>(place);
        case Kind::Bool: return *static_cast<const bool*>(place);
        case Kind::Float: return *static_cast<const float*>(place);
        default: return *static_cast<const std::string*>(place);
    }
}

const Field* FindField(const Value::Record& message, std::string_view name) {
    // The table is built once, on the first call, because a record knows only its C++ type and not
    // its description.
    static const auto types = [] {
        std::unordered_map<std::type_index, const MessageType*> byStruct;
        for (const MessageType* type : AllTypes()) byStruct.emplace(*type->type, type);
        return byStruct;
    }();
    const auto type = message.type ? types.find(*message.type) : types.end();
    if (type == types.end()) return nullptr;
    const auto field = std::ranges::find(type->second->fields, name, &Field::name);
    return field == type->second->fields.end() ? nullptr : &*field;
}

// Numbers and texts are copied, but a message is returned as a record that shares it with its
// owner. An absent message gives an empty value, whereas an empty list or map gives an empty list.
Value GetField(const Field& field, const void* message) {
    const void* place = field.In(message);
    const FieldType& type = field.type;
    if (type.shape == Shape::Plain) return GetPlain(type.kind, place);
    const auto element = [&](size_t index) -> Value {
        // An entry is itself a struct with two fields, so the same function reads both: a map with
        // 7 => "a" becomes [[7, "a"]].
        if (type.shape == Shape::Map) {
            const void* entry = type.at(place, index);
            return Values{GetField(type.message->fields[0], entry), GetField(type.message->fields[1], entry)};
        }
        if (type.kind != Kind::Message) return GetPlain(type.kind, type.at(place, index));
        return Value::Record{type.share(place, index), type.message->type};
    };
    const size_t count = type.count(place);
    if (type.shape == Shape::Single) return count ? element(0) : Value();
    Values list;
    for (size_t index = 0; index < count; ++index) list.push_back(element(index));
    return list;
}

void SetField(const Field& field, void* message, const Value& value) {
    void* place = field.In(message);
    if (!field.isPlain) throw WrongValue(fmt::format("{} can't be replaced as a whole", field.name));
    switch (field.kind) {
        case Kind::Int32: *static_cast<int32_t*>(place) = value.As<int32_t>(); break;
        case Kind::Int64: *static_cast<int64_t*>(place) = value.As<int64_t>(); break;
        case Kind::Bool: *static_cast<bool*>(place) = value.As<bool>(); break;
        case Kind::Float: *static_cast<float*>(place) = value.As<float>(); break;
        default: *static_cast<std::string*>(place) = value.As<std::string>();
    }
}

static void ForEachText(const MessageType& type, void* message, const TextChange& change) {
    for (const Field& field : type.fields) {
        // Maps pass this check as well, since their kind is Message: their entries are visited as
        // messages with the fields "key" and "value".
        if (field.kind != Kind::Text && field.kind != Kind::Message) continue;
        void* place = field.In(message);
        if (field.isPlain) {
            change(type, field.name, *static_cast<std::string*>(place));
            continue;
        }
        // A single message counts as a list of one or, if absent, of none, which also ends the
        // recursion.
        for (size_t index = 0, count = field.type.count(place); index < count; ++index) {
            // The cast is safe: `message` isn't constant, only the function `at` returns constant elements.
            void* element = const_cast<void*>(field.type.at(place, index));
            if (field.kind == Kind::Text)
                change(type, field.name, *static_cast<std::string*>(element));
            else
                ForEachText(*field.type.message, element, change);
        }
    }
}

void ForEachText(AnyMessage message, const TextChange& change) {
    ForEachText(message.Type(), message.Record(), change);
}

}  // namespace Msg
