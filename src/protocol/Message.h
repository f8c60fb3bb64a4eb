#pragma once
#include <concepts>
#include <stdexcept>
#include <type_traits>

#include "engine/OrderedMap.h"

// The messages of the game's protocol: plain structs, generated from protocol/*.proto into "msg/NAME.h".
//
// An empty Ref to a message means that the message is absent, which differs from a message without content. Copies of a
// struct share the messages inside it; Clone() copies these, too.
namespace Msg {

using engine::OrderedMap;
using engine::Ref;

class MessageType;

template <class T>
concept Message = std::same_as<decltype(T::Descriptor), const MessageType>;

// Thrown when received bytes are cut short or malformed.
class ParseError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A read-only view of any message, for functions that accept every type.
class MessageView {
public:
    template <Message T>
    MessageView(const T& message) : MessageView(T::Descriptor, &message) {}
    MessageView(const MessageType& type, const void* record) : type_(&type), record_(record) {}

    const MessageType& Type() const { return *type_; }
    const void* Record() const { return record_; }

private:
    const MessageType* type_;
    const void* record_;
};

// A message whose type is known only at run time, such as the content of a push.
class AnyMessage {
public:
    explicit AnyMessage(const MessageType& type);
    template <Message T>
    AnyMessage(const Ref<T>& message) : type_(&T::Descriptor), record_(message) {}

    const MessageType& Type() const { return *type_; }
    // Returns the message, or null if it has another type.
    template <Message T>
    Ref<T> As() const {
        return type_ == &T::Descriptor ? Ref<T>(record_, static_cast<T*>(record_.Get())) : nullptr;
    }
    operator MessageView() const { return {*type_, record_.Get()}; }
    void* Record() { return record_.Get(); }

private:
    const MessageType* type_;
    engine::Ref<void> record_;
};

// Returns the number of bytes that WriteTo appends.
size_t CalculateSize(MessageView message);
void WriteTo(std::string& bytes, MessageView message);
std::string ToBytes(MessageView message);

size_t GetHashCode(MessageView message);
// Returns the message as JSON text, for logs.
std::string ToString(MessageView message);

// Reads a message. Throws ParseError if the bytes are malformed.
AnyMessage ParseFrom(const MessageType& type, std::string_view bytes);

namespace codec {
void Read(const MessageType& type, void* message, std::string_view bytes);
void Merge(const MessageType& type, void* into, const void* from);
bool Equal(const MessageType& type, const void* a, const void* b);
}  // namespace codec

// Reads a message of type T. Throws ParseError if the bytes are malformed.
template <Message T>
Ref<T> ParseFrom(std::string_view bytes) {
    auto message = engine::MakeRef<T>();
    codec::Read(T::Descriptor, message.Get(), bytes);
    return message;
}

// Copies every field that is set in `from`. Messages inside are merged, lists are joined, and no field is cleared.
template <Message T>
void MergeFrom(T& into, const std::type_identity_t<T>& from) {
    codec::Merge(T::Descriptor, &into, &from);
}

template <Message T>
Ref<T> Clone(const T& message) {
    auto copy = engine::MakeRef<T>();
    codec::Merge(T::Descriptor, copy.Get(), &message);
    return copy;
}

// Returns whether both messages are equal in every field. The order of a map's entries doesn't count.
template <Message T>
bool operator==(const T& a, const T& b) {
    return codec::Equal(T::Descriptor, &a, &b);
}

template <Message T>
bool Contains(const std::vector<Ref<T>>& list, const std::type_identity_t<T>& message) {
    for (const Ref<T>& element : list)
        if (*element == message) return true;
    return false;
}

// Removes the first element that equals `message`. Returns false if there is none.
template <Message T>
bool Remove(std::vector<Ref<T>>& list, const std::type_identity_t<T>& message) {
    for (auto element = list.begin(); element != list.end(); ++element) {
        if (!(**element == message)) continue;
        list.erase(element);
        return true;
    }
    return false;
}

}  // namespace Msg
