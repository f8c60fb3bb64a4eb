#pragma once
#include "engine/data/Json.h"
#include "protocol/MessageType.h"

namespace server {

class World;

// How the world stores the records of one class: their name, how to read and write them, how new ones begin.
struct RecordKind {
    std::string name;
    std::shared_ptr<void> (*make)() = nullptr;
    // Reads the stored content into the record, and replaces all its fields. Any thread can call it.
    void (*read)(std::string_view content, void* record) = nullptr;
    std::string (*write)(const void* record) = nullptr;

    std::function<void(World& world, int64_t id, void* record)> begin;
    bool isMirrored = false;  // whether the player's client holds a copy
};

template <class T>
RecordKind DescribeRecord() {
    RecordKind kind;
    kind.make = []() -> std::shared_ptr<void> { return std::make_shared<T>(); };
    if constexpr (Msg::Message<T>) {
        kind.name = T::Descriptor.name;
        kind.read = [](std::string_view content, void* record) {
            *static_cast<T*>(record) = *Msg::ParseFrom<T>(content);
        };
        kind.write = [](const void* record) { return Msg::ToBytes(*static_cast<const T*>(record)); };
    } else {
        kind.name = T::StaticClass().Name();
        kind.read = [](std::string_view content, void* record) {
            *static_cast<T*>(record) = FromJson<T>(Json::Parse(content));
        };
        kind.write = [](const void* record) { return ToJson(record, engine::FieldTypeOf<T>()).ToText(); };
    }
    return kind;
}

// Returns all classes of which the world can contain records.
std::vector<const RecordKind*>& AllKinds();

template <class T>
RecordKind& KindOf();

// Adds T to AllKinds when the program starts, if any function uses KindOf<T>.
template <class T>
inline const bool isListed = (AllKinds().push_back(&KindOf<T>()), true);

template <class T>
RecordKind& KindOf() {
    static RecordKind kind = DescribeRecord<T>();
    static_cast<void>(&isListed<T>);
    return kind;
}

// Returns the classes of which clients hold copies, in the order in which the records are sent when the player enters.
std::vector<const RecordKind*>& MirroredKinds();

}  // namespace server
