/*
 * Merges, compares, hashes and prints messages of any type by walking the field descriptions
 * instead of using code for each struct. Each operation goes from message to field to value, and
 * back to message where a value is itself a message. Plain fields are accessed directly; all
 * others go through the functions of their FieldType. A plain field has no mark for being present,
 * so 0, false and empty text count as not set throughout.
 */
#include "protocol/Message.h"

#include <nlohmann/json.hpp>

#include "protocol/MessageType.h"

namespace Msg {

using Json = nlohmann::ordered_json;

namespace {

template <class T>
const T& As(const void* value) {
    return *static_cast<const T*>(value);
}

// Calls `visit` with the value at this address, as the C++ type of `kind`. The caller has to handle messages itself.
template <class Visit>
auto WithValue(Kind kind, const void* value, Visit&& visit) {
    // Enumerations arrive here as Int32. A message would also end in the default branch and be
    // misread as a number, so callers branch off Kind::Message first.
    switch (kind) {
        case Kind::Int64: return visit(As<int64_t>(value));
        case Kind::Bool: return visit(As<bool>(value));
        case Kind::Float: return visit(As<float>(value));
        case Kind::Text: return visit(As<std::string>(value));
        default: return visit(As<int32_t>(value));
    }
}

bool IsSet(const FieldType& type, const void* data) {
    return WithValue(type.kind, data, []<class T>(const T& value) { return value != T{}; });
}

// A message is merged into what `to` already holds; it becomes an exact copy only if `to` is new.
void CopyValue(const FieldType& type, void* to, const void* from) {
    if (type.kind == Kind::Message) return codec::Merge(*type.message, to, from);
    WithValue(type.kind, from, [to]<class T>(const T& value) { *static_cast<T*>(to) = value; });
}

bool AreValuesEqual(const FieldType& type, const void* a, const void* b) {
    if (type.kind == Kind::Message) return codec::Equal(*type.message, a, b);
    return WithValue(type.kind, a, [b]<class T>(const T& value) { return value == As<T>(b); });
}

// Lists must agree in order. Maps are compared by key: as the counts are equal and keys are
// unique, finding each entry of `a` in `b` is enough. An absent message differs from an empty one,
// because their counts are 0 and 1.
bool AreFieldsEqual(const FieldType& type, const void* a, const void* b) {
    if (type.IsPlain()) return AreValuesEqual(type, a, b);
    const size_t count = type.count(a);
    if (count != type.count(b)) return false;
    for (size_t index = 0; index < count; ++index) {
        const void* value = type.at(a, index);
        const void* other = type.shape == Shape::Map ? type.find(b, value) : type.at(b, index);
        if (!other || !AreValuesEqual(type, value, other)) return false;
    }
    return true;
}

size_t HashOfMessage(const MessageType& type, const void* message);

size_t HashOfValue(const FieldType& type, const void* value) {
    if (type.kind == Kind::Message) return HashOfMessage(*type.message, value);
    return WithValue(type.kind, value, []<class T>(const T& plain) { return std::hash<T>()(plain); });
}

// Must stay in step with AreFieldsEqual, so that equal messages have equal hashes. A list depends
// on its order: the value hashes 2 and 3 give 2 * 31 + 3 = 65, but swapped 3 * 31 + 2 = 95.
size_t HashOfField(const FieldType& type, const void* data) {
    if (type.IsPlain()) return IsSet(type, data) ? HashOfValue(type, data) : 0;
    size_t hash = 0;
    for (size_t index = 0, count = type.count(data); index < count; ++index) {
        const size_t value = HashOfValue(type, type.at(data, index));
        // The hashes of a map's entries are added, so that the order of the entries doesn't matter.
        hash = type.shape == Shape::Map ? hash + value : hash * 31 + value;
    }
    return hash;
}

size_t HashOfMessage(const MessageType& type, const void* message) {
    // Starting with 1 lets an empty message inside differ from an absent one, which adds 0. The
    // factor `number` makes the same value count differently in different fields.
    size_t hash = 1;
    for (const Field& field : type.fields) hash ^= HashOfField(field.type, field.In(message)) * field.number;
    return hash;
}

Json JsonOfMessage(const MessageType& type, const void* message);

Json JsonOfValue(const FieldType& type, const void* value) {
    if (type.kind == Kind::Message) return JsonOfMessage(*type.message, value);
    // As text, because JSON's numbers have too few digits.
    if (type.kind == Kind::Int64) return fmt::to_string(As<int64_t>(value));
    // A value without a name falls through and is written as a number.
    if (type.nameOf) {
        const std::string_view name = type.nameOf(As<int32_t>(value));
        if (!name.empty()) return name;
    }
    return WithValue(type.kind, value, [](const auto& plain) { return Json(plain); });
}

// JSON allows only text as a key, so the key 7 becomes "7". Unlike the fields of a message, an
// entry's value is written even if it is 0 or empty.
Json JsonOfMap(const FieldType& type, const void* map) {
    const auto [key, value] = std::pair(type.message->fields[0], type.message->fields[1]);
    Json object = Json::object();
    for (size_t index = 0, count = type.count(map); index < count; ++index) {
        const void* entry = type.at(map, index);
        const std::string name =
            WithValue(key.type.kind, key.In(entry), [](const auto& plain) { return fmt::format("{}", plain); });
        const void* data = value.In(entry);
        // A message value lies behind a Ref, so `at` has to fetch the address of the struct
        // itself.
        object[name] = JsonOfValue(value.type, value.type.IsPlain() ? data : value.type.at(data, 0));
    }
    return object;
}

Json JsonOfField(const FieldType& type, const void* data) {
    if (type.shape == Shape::Map) return JsonOfMap(type, data);
    if (type.IsPlain()) return JsonOfValue(type, data);
    // Element 0 exists here, because JsonOfMessage leaves out fields whose count is 0.
    if (type.shape == Shape::Single) return JsonOfValue(type, type.at(data, 0));
    Json list = Json::array();
    for (size_t index = 0, count = type.count(data); index < count; ++index)
        list.push_back(JsonOfValue(type, type.at(data, index)));
    return list;
}

Json JsonOfMessage(const MessageType& type, const void* message) {
    Json object = Json::object();
    for (const Field& field : type.fields) {
        const void* data = field.In(message);
        if (field.type.IsPlain() ? IsSet(field.type, data) : field.type.count(data) > 0)
            object[field.name] = JsonOfField(field.type, data);
    }
    return object;
}

}  // namespace

void codec::Merge(const MessageType& type, void* into, const void* from) {
    for (const Field& field : type.fields) {
        void* to = field.In(into);
        const void* data = field.In(from);
        if (field.type.IsPlain()) {
            // A value that isn't set never overwrites: merging 0 into 5 leaves 5.
            if (IsSet(field.type, data)) CopyValue(field.type, to, data);
            continue;
        }
        // The count is taken before anything is added, so merging a message into itself doubles
        // its lists instead of running on without end.
        for (size_t index = 0, count = field.type.count(data); index < count; ++index) {
            if (field.type.shape == Shape::Map) {
                field.type.mergeEntry(to, field.type.at(data, index));
            } else {
                // For a list this appends an element, so [1, 2] and [3] give [1, 2, 3]. For a
                // single message it returns the existing one, which is then merged field by field.
                void* value = field.type.add(to);
                CopyValue(field.type, value, field.type.at(data, index));
            }
        }
    }
}

bool codec::Equal(const MessageType& type, const void* a, const void* b) {
    return std::ranges::all_of(
        type.fields, [a, b](const Field& field) { return AreFieldsEqual(field.type, field.In(a), field.In(b)); });
}

// Needs a type that has `make`; the type of a map's entries has none.
AnyMessage::AnyMessage(const MessageType& type) : type_(&type), record_(type.make()) {}

AnyMessage ParseFrom(const MessageType& type, std::string_view bytes) {
    AnyMessage message(type);
    codec::Read(type, message.Record(), bytes);
    return message;
}

size_t GetHashCode(MessageView message) { return HashOfMessage(message.Type(), message.Record()); }

std::string ToString(MessageView message) {
    // Writes a single line. Invalid UTF-8 is replaced, because dump would otherwise throw on it.
    return JsonOfMessage(message.Type(), message.Record()).dump(-1, ' ', false, Json::error_handler_t::replace);
}

}  // namespace Msg
