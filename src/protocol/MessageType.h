#pragma once
#include <cstddef>

#include "protocol/Message.h"

// Descriptions of the generated structs, for code that handles messages of any type, such as the codec.
namespace Msg {

enum class Kind : uint8_t { Int32, Int64, Bool, Float, Text, Message };
// The shape of a field: a plain number or text, one message that may be absent, a list or a map.
enum class Shape : uint8_t { Plain, Single, List, Map };

// The C++ type of a message's field, with functions that access the field's values.
struct FieldType {
    Kind kind;
    Shape shape = Shape::Plain;
    // Type of the messages in the field. A map's entry is a message with a key and a value.
    const MessageType* message = nullptr;
    std::string_view (*nameOf)(int32_t value) = nullptr;  // returns the name of an enumeration's value

    // These functions exist for all fields except plain ones. A single message counts as a list with at most one
    // element.
    size_t (*count)(const void* field) = nullptr;
    const void* (*at)(const void* field, size_t index) = nullptr;
    void* (*add)(void* field) = nullptr;  // appends a new value; for a single message, creates it if it is absent
    // Returns a shared reference to a message; not available for maps.
    Ref<void> (*share)(const void* field, size_t index) = nullptr;

    // These functions exist only for maps. `find` returns the entry of the map that has the same key as `entry`.
    const void* (*find)(const void* field, const void* entry) = nullptr;
    void (*readEntry)(void* field, std::string_view bytes, int depth) = nullptr;
    void (*mergeEntry)(void* field, const void* entry) = nullptr;

    constexpr bool IsPlain() const { return shape == Shape::Plain; }
};

enum class WireType : uint8_t { Number = 0, EightBytes = 1, Bytes = 2, GroupStart = 3, GroupEnd = 4, FourBytes = 5 };

constexpr WireType WireTypeOf(Kind kind) {
    switch (kind) {
        case Kind::Float: return WireType::FourBytes;
        case Kind::Text:
        case Kind::Message: return WireType::Bytes;
        default: return WireType::Number;
    }
}

struct Field {
    constexpr Field(uint32_t number, const char* name, size_t offset, const FieldType& type)
        : type(type), name(name), number(number), offset(offset), kind(type.kind), isPlain(type.IsPlain()) {}

    const void* In(const void* message) const { return static_cast<const char*>(message) + offset; }
    void* In(void* message) const { return static_cast<char*>(message) + offset; }

    const FieldType& type;
    const char* name;
    uint16_t number;
    uint16_t offset;
    Kind kind;
    bool isPlain;
};

class MessageType {
public:
    std::string_view name;
    std::span<const Field> fields;  // the message's fields, sorted by number
    Ref<void> (*make)() = nullptr;
    const std::type_info* type = nullptr;  // C++ type of the generated struct
    // Whether this is the type of a map's entries. All fields of an entry are written; other messages leave out fields
    // that are 0, false or empty.
    bool isEntry = false;

    const Field* Find(uint32_t number) const {
        if (number - 1 < fields.size() && fields[number - 1].number == number) return &fields[number - 1];
        for (const Field& field : fields)
            if (field.number == number) return &field;
        return nullptr;
    }
};

std::span<const MessageType* const> AllTypes();

// Reads a message that lies inside `depth` other messages.
void ReadMessage(const MessageType& type, void* message, std::string_view bytes, int depth);

template <Message T>
Ref<void> MakeMessage() {
    return engine::MakeRef<T>();
}

template <class T>
struct FieldTypeOf;  // specialised for each type that a field can have
template <class T>
inline constexpr FieldType kFieldType = FieldTypeOf<T>::Make();

template <>
struct FieldTypeOf<int32_t> {
    static constexpr FieldType Make() { return {.kind = Kind::Int32}; }
};
template <>
struct FieldTypeOf<int64_t> {
    static constexpr FieldType Make() { return {.kind = Kind::Int64}; }
};
template <>
struct FieldTypeOf<bool> {
    static constexpr FieldType Make() { return {.kind = Kind::Bool}; }
};
template <>
struct FieldTypeOf<float> {
    static constexpr FieldType Make() { return {.kind = Kind::Float}; }
};
template <>
struct FieldTypeOf<std::string> {
    static constexpr FieldType Make() { return {.kind = Kind::Text}; }
};
template <class T>
requires std::is_enum_v<T>
struct FieldTypeOf<T> {
    static constexpr FieldType Make() {
        return {.kind = Kind::Int32, .nameOf = [](int32_t value) { return NameOf(static_cast<T>(value)); }};
    }
};

template <Message T>
struct FieldTypeOf<Ref<T>> {
    using Single = Ref<T>;
    static constexpr FieldType Make() {
        return {.kind = Kind::Message,
                .shape = Shape::Single,
                .message = &T::Descriptor,
                .count = [](const void* field) -> size_t { return *static_cast<const Single*>(field) ? 1 : 0; },
                .at = [](const void* field, size_t) -> const void* { return static_cast<const Single*>(field)->Get(); },
                .add = [](void* field) -> void* {
                    auto& message = *static_cast<Single*>(field);
                    if (!message) message = engine::MakeRef<T>();
                    return message.Get();
                },
                .share = [](const void* field, size_t) -> Ref<void> { return *static_cast<const Single*>(field); }};
    }
};

template <class T>
struct FieldTypeOf<std::vector<T>> {
    using List = std::vector<T>;
    static constexpr FieldType Make() {
        return {.kind = kFieldType<T>.kind,
                .shape = Shape::List,
                .message = kFieldType<T>.message,
                .count = [](const void* field) { return static_cast<const List*>(field)->size(); },
                .at = [](const void* field, size_t index) -> const void* {
                    const T& element = (*static_cast<const List*>(field))[index];
                    if constexpr (requires { *element; })
                        return &*element;  // throws if the list contains an empty Ref, because that can't be sent
                    else
                        return &element;
                },
                .add = [](void* field) -> void* {
                    T& element = static_cast<List*>(field)->emplace_back();
                    if constexpr (requires { *element; })
                        return kFieldType<T>.add(&element);
                    else
                        return &element;
                },
                .share = [](const void* field, size_t index) -> Ref<void> {
                    if constexpr (requires(T element) { *element; })
                        return (*static_cast<const List*>(field))[index];
                    else
                        return nullptr;
                }};
    }
};

// An entry of a map travels as a message with two fields.
template <class Entry>
inline constexpr Field kEntryFields[] = {
    {1, "key", offsetof(Entry, first), kFieldType<typename Entry::first_type>},
    {2, "value", offsetof(Entry, second), kFieldType<typename Entry::second_type>}};
template <class Entry>
inline constexpr MessageType kEntryType{"entry", kEntryFields<Entry>, nullptr, nullptr, true};

template <class Key, class Mapped>
struct FieldTypeOf<OrderedMap<Key, Mapped>> {
    using Map = OrderedMap<Key, Mapped>;
    using Entry = typename Map::value_type;

    static void Put(void* field, Entry entry) {
        // If the entry has no value, it gets an empty message.
        if constexpr (requires { *entry.second; }) kFieldType<Mapped>.add(&entry.second);
        static_cast<Map*>(field)->Set(std::move(entry.first), std::move(entry.second));
    }
    static constexpr FieldType Make() {
        return {.kind = Kind::Message,
                .shape = Shape::Map,
                .message = &kEntryType<Entry>,
                .count = [](const void* field) { return static_cast<const Map*>(field)->size(); },
                .at = [](const void* field, size_t index) -> const void* {
                    return &static_cast<const Map*>(field)->begin()[index];
                },
                .find = [](const void* field, const void* entry) -> const void* {
                    const auto* value = static_cast<const Map*>(field)->Find(static_cast<const Entry*>(entry)->first);
                    return value ? reinterpret_cast<const char*>(value) - offsetof(Entry, second) : nullptr;
                },
                .readEntry =
                    [](void* field, std::string_view bytes, int depth) {
                        Entry entry{};
                        ReadMessage(kEntryType<Entry>, &entry, bytes, depth);
                        Put(field, std::move(entry));
                    },
                .mergeEntry =
                    [](void* field, const void* from) {
                        Entry entry{};
                        codec::Merge(kEntryType<Entry>, &entry, from);
                        Put(field, std::move(entry));
                    }};
    }
};

}  // namespace Msg
