#include <google/protobuf/io/coded_stream.h>

#include <cstring>
#include <ranges>

#include "protocol/MessageType.h"

namespace Msg {

using google::protobuf::io::CodedOutputStream;

namespace {

bool IsPackable(Kind kind) { return kind != Kind::Text && kind != Kind::Message; }

// Returns the number as it is sent: sign-extended, so that -1 is the same for int32 and int64.
uint64_t AsNumber(Kind kind, const void* value) {
    if (kind == Kind::Int32) return static_cast<int64_t>(*static_cast<const int32_t*>(value));
    if (kind == Kind::Int64) return *static_cast<const int64_t*>(value);
    return *static_cast<const bool*>(value);
}

// Writes a message from the last byte to the first. So the length in front of each inner message is known when it is
// written, and one pass is enough.
class Writer {
public:
    // Returns this thread's writer, emptied for a new message. All messages use the same one, so that its buffer rarely
    // has to grow.
    static Writer& Start() {
        thread_local Writer writer;
        writer.position_ = writer.end_;
        return writer;
    }

    void WriteMessage(const MessageType& type, const void* message) {
        for (const Field& field : std::views::reverse(type.fields)) {
            if (field.isPlain)
                WritePlain(field, field.In(message), type.isEntry);
            else
                WriteElements(field, field.In(message));
        }
    }
    std::string_view Written() const { return {reinterpret_cast<const char*>(position_), Size()}; }

private:
    void WritePlain(const Field& field, const void* value, bool isAlwaysWritten) {
        if (field.kind < Kind::Float) {
            const uint64_t number = AsNumber(field.kind, value);
            if (number == 0 && !isAlwaysWritten) return;
            if (number < 0x80 && field.number < 16) {  // the most frequent case, in a single step
                uint8_t* place = Take(2);
                place[0] = static_cast<uint8_t>(field.number << 3);
                place[1] = static_cast<uint8_t>(number);
            } else {
                WriteNumber(number);
                WriteTag(field, WireType::Number);
            }
        } else if (field.kind == Kind::Text) {
            const auto& text = *static_cast<const std::string*>(value);
            if (text.empty() && !isAlwaysWritten) return;
            WriteBytes(text);
            WriteTag(field, WireType::Bytes);
        } else {
            if (*static_cast<const float*>(value) == 0 && !isAlwaysWritten) return;
            WriteFloat(value);
            WriteTag(field, WireType::FourBytes);
        }
    }

    // Writes the elements of a list, the entries of a map, or the message of a field that may be absent.
    void WriteElements(const Field& field, const void* data) {
        const FieldType& type = field.type;
        const size_t count = type.count(data);
        const size_t before = Size();
        for (size_t index = count; index-- > 0;) {
            WriteValue(type, type.at(data, index));
            if (!IsPackable(type.kind)) WriteTag(field, WireType::Bytes);
        }
        if (!IsPackable(type.kind) || count == 0) return;
        WriteNumber(Size() - before);
        WriteTag(field, WireType::Bytes);
    }

    void WriteValue(const FieldType& type, const void* value) {
        if (type.kind == Kind::Message) {
            const size_t before = Size();
            WriteMessage(*type.message, value);
            WriteNumber(Size() - before);
        } else if (type.kind == Kind::Text) {
            WriteBytes(*static_cast<const std::string*>(value));
        } else if (type.kind == Kind::Float) {
            WriteFloat(value);
        } else {
            WriteNumber(AsNumber(type.kind, value));
        }
    }

    void WriteTag(const Field& field, WireType type) { WriteNumber(field.number << 3 | static_cast<int>(type)); }

    void WriteBytes(std::string_view bytes) {
        std::memcpy(Take(bytes.size()), bytes.data(), bytes.size());
        WriteNumber(bytes.size());
    }

    void WriteFloat(const void* value) { std::memcpy(Take(sizeof(float)), value, sizeof(float)); }

    void WriteNumber(uint64_t number) {
        if (number < 0x80)
            *Take(1) = static_cast<uint8_t>(number);
        else
            CodedOutputStream::WriteVarint64ToArray(number, Take(CodedOutputStream::VarintSize64(number)));
    }

    // Reserves this number of bytes in front of everything that has been written.
    uint8_t* Take(size_t size) {
        if (static_cast<size_t>(position_ - buffer_.get()) < size) Grow(size);
        return position_ -= size;
    }

    [[gnu::cold]] void Grow(size_t needed) {
        const size_t written = Size(), capacity = (end_ - buffer_.get() + needed) * 2;
        auto larger = std::make_unique_for_overwrite<uint8_t[]>(capacity);
        end_ = larger.get() + capacity;
        std::copy(position_, position_ + written, end_ - written);
        position_ = end_ - written;
        buffer_ = std::move(larger);
    }

    size_t Size() const { return end_ - position_; }

    static constexpr size_t kFirstSize = 4096;
    std::unique_ptr<uint8_t[]> buffer_ = std::make_unique_for_overwrite<uint8_t[]>(kFirstSize);
    uint8_t* end_ = buffer_.get() + kFirstSize;
    uint8_t* position_ = end_;
};

}  // namespace

size_t CalculateSize(MessageView message) {
    Writer& writer = Writer::Start();
    writer.WriteMessage(message.Type(), message.Record());
    return writer.Written().size();
}

void WriteTo(std::string& bytes, MessageView message) {
    Writer& writer = Writer::Start();
    writer.WriteMessage(message.Type(), message.Record());
    bytes += writer.Written();
}

std::string ToBytes(MessageView message) {
    std::string bytes;
    WriteTo(bytes, message);
    return bytes;
}

}  // namespace Msg
