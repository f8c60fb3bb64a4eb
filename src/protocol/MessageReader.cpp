/*
 * Decodes the wire format of Protocol Buffers into the generated structs. ReadMessage takes one
 * tag after the other, finds the field and passes it to ReadField, which stores values through
 * ReadValue; a message inside leads back to ReadMessage with a cursor that covers only its own
 * bytes. Fields may come in any order and more than once. Malformed input ends in a ParseError,
 * and what was read until then stays in the message.
 */
#include <unicode/unistr.h>
#include <unicode/utf8.h>

#include <cstring>

#include "protocol/MessageType.h"

namespace Msg {

namespace {

// Limits the recursion through messages and skipped groups, so that deeply nested input can't
// exhaust the stack.
constexpr int kDeepest = 100;

[[noreturn]] void Refuse() { throw ParseError("received bytes are cut short or malformed"); }

// Reads received bytes without ever passing their end.
class Cursor {
public:
    explicit Cursor(std::string_view bytes) : position_(bytes.data()), end_(position_ + bytes.size()) {}

    bool IsAtEnd() const { return position_ == end_; }

    // Each byte holds seven bits, the lowest first, and its top bit says that more follow: AC 02
    // is 0x2C + (2 << 7) = 300. Input that ends early, or a tenth byte that still announces
    // another, is refused.
    uint64_t TakeNumber() {
        uint64_t number = 0;
        for (int shift = 0; shift < 70 && position_ != end_; shift += 7) {
            const auto part = static_cast<uint8_t>(*position_++);
            number |= static_cast<uint64_t>(part & 0x7F) << shift;
            if (part < 0x80) return number;
        }
        Refuse();
    }
    // The low three bits are the wire type, the rest is the field number: 0x12 is field 2 with
    // type Bytes. Field number 0 is invalid.
    uint32_t TakeTag() {
        const auto tag = static_cast<uint32_t>(TakeNumber());
        if (tag >> 3 == 0) Refuse();
        return tag;
    }
    std::string_view Take(uint64_t size) {
        // Compares with the remaining length, because adding a huge received size to the pointer
        // first could overflow.
        if (size > static_cast<uint64_t>(end_ - position_)) Refuse();
        position_ += size;
        return {position_ - size, size};
    }
    std::string_view TakeBytes() { return Take(TakeNumber()); }

    // Skips the value of a field whose tag has been read. The tag says how the value is encoded.
    void Skip(uint32_t tag, int depth) {
        switch (static_cast<WireType>(tag & 7)) {
            case WireType::Number: TakeNumber(); break;
            case WireType::EightBytes: Take(8); break;
            case WireType::Bytes: TakeBytes(); break;
            case WireType::FourBytes: Take(4); break;
            case WireType::GroupStart: SkipGroup(tag, depth + 1); break;
            // An end of a group that doesn't match the open one also lands here.
            default: Refuse();
        }
    }

private:
    void SkipGroup(uint32_t start, int depth) {
        if (depth > kDeepest) Refuse();
        while (true) {
            const uint32_t tag = TakeTag();
            // The end tag has the same field number and the next wire type, 4 instead of 3, so
            // 0x0B is closed by 0x0C.
            if (tag == start + 1) return;
            Skip(tag, depth);
        }
    }

    const char* position_;
    const char* end_;
};

// Collects the bits of eight bytes at a time; a set top bit in any byte means that the text isn't
// ASCII.
bool IsAscii(std::string_view text) {
    uint64_t bits = 0;
    for (; text.size() >= sizeof bits; text.remove_prefix(sizeof bits)) {
        uint64_t part;
        std::memcpy(&part, text.data(), sizeof part);
        bits |= part;
    }
    for (char character : text) bits |= static_cast<unsigned char>(character);
    return !(bits & 0x8080808080808080u);
}

bool IsUtf8(std::string_view text) {
    for (size_t position = 0; position < text.size();) {
        UChar32 character;
        U8_NEXT(text.data(), position, text.size(), character);
        if (character < 0) return false;
    }
    return true;
}

// Stores a received text. Some names are cut in the middle of a character. Their invalid bytes become U+FFFD, so that
// the rest of the message can be read.
void AssignText(std::string& text, std::string_view bytes) {
    if (IsAscii(bytes) || IsUtf8(bytes)) {
        text = bytes;
    } else {
        text.clear();
        icu::UnicodeString::fromUTF8(bytes).toUTF8String(text);
    }
}

void ReadValue(const FieldType& type, void* value, Cursor& cursor, int depth) {
    switch (type.kind) {
        // Negative numbers are sent with 64 bits; the cast keeps the lower 32, so that -1 stays
        // -1.
        case Kind::Int32: *static_cast<int32_t*>(value) = static_cast<int32_t>(cursor.TakeNumber()); break;
        case Kind::Int64: *static_cast<int64_t*>(value) = static_cast<int64_t>(cursor.TakeNumber()); break;
        case Kind::Bool: *static_cast<bool*>(value) = cursor.TakeNumber() != 0; break;
        case Kind::Float: std::memcpy(value, cursor.Take(sizeof(float)).data(), sizeof(float)); break;
        case Kind::Text: AssignText(*static_cast<std::string*>(value), cursor.TakeBytes()); break;
        case Kind::Message: ReadMessage(*type.message, value, cursor.TakeBytes(), depth + 1); break;
    }
}

// Reads a field. If the received wire type doesn't fit the field's type, reads nothing and returns false.
bool ReadField(const Field& field, void* data, WireType wireType, Cursor& cursor, int depth) {
    const FieldType& type = field.type;
    if (wireType != WireTypeOf(field.kind)) {
        // Lists of numbers may come packed, as one block of values without tags: 0A 03 01 02 03
        // appends 1, 2 and 3 to field 1. In all other cases nothing may be consumed before
        // returning false, since the caller then skips the value from its start.
        if (type.shape != Shape::List || wireType != WireType::Bytes) return false;
        for (Cursor packed(cursor.TakeBytes()); !packed.IsAtEnd();) ReadValue(type, type.add(data), packed, depth);
    } else if (field.isPlain) {
        ReadValue(type, data, cursor, depth);
    } else if (type.shape == Shape::Map) {
        type.readEntry(data, cursor.TakeBytes(), depth + 1);
    } else {
        // A single message that occurs twice is merged, because `add` returns the existing one; in
        // a list each occurrence appends an element.
        ReadValue(type, type.add(data), cursor, depth);
    }
    return true;
}

}  // namespace

void ReadMessage(const MessageType& type, void* message, std::string_view bytes, int depth) {
    if (depth > kDeepest) Refuse();
    Cursor cursor(bytes);
    while (!cursor.IsAtEnd()) {
        const uint32_t tag = cursor.TakeTag();
        const Field* field = type.Find(tag >> 3);
        // Unknown fields, and fields of another type, are skipped.
        if (!field || !ReadField(*field, field->In(message), static_cast<WireType>(tag & 7), cursor, depth))
            cursor.Skip(tag, depth);
    }
}

// The message isn't cleared first, so fields that the bytes lack keep their values and lists grow.
void codec::Read(const MessageType& type, void* message, std::string_view bytes) {
    ReadMessage(type, message, bytes, 0);
}

}  // namespace Msg
