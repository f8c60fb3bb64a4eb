/*
 * Turns a store of values into the bytes of a save file and back. GetMemory builds the body first,
 * because the header in front of it carries the body's hash. SetMemory runs a Reader over the
 * bytes in the order in which Writer put them down. The two classes mirror each other: a change to
 * the order, width or masking of a field in one needs the same change in the other.
 */
#include "content/AppSaveData.h"

#include <bit>

#include "content/AppSaveDataManager.h"
#include "content/AppUtils.h"
#include "engine/data/Crypto.h"

namespace {

// Read skips as many bytes as this name has, so a name of another length would shift all that
// follows in existing files.
constexpr std::string_view kCodeName = "Qeld";
constexpr size_t kHashSize = 32;

// Undoes itself, so Writer and Reader share it: 01 02 becomes FD FE, and FD FE becomes 01 02
// again.
Bytes Mask(std::span<const uint8_t> bytes) {
    Bytes masked(bytes.rbegin(), bytes.rend());
    for (uint8_t& byte : masked) byte = ~byte;
    return masked;
}

class Writer {
public:
    Bytes bytes;

    void Add(std::span<const uint8_t> more) { bytes.insert(bytes.end(), more.begin(), more.end()); }
    // The argument's type sets the width of the field in the file. That is why callers cast sizes
    // before they pass them.
    template <std::unsigned_integral T>
    void Number(T number) {
        Add(ToBytes(number));
    }
    // Keys and texts that are too long for the length field in front of them are cut. Otherwise the save file could not
    // be read.
    void Key(std::string_view key) {
        // Without the cut, a key of 256 bytes would get the length 0, and its bytes would be read
        // as the value.
        key = key.substr(0, AppSaveData::kLongestKey);
        Number(static_cast<uint8_t>(key.size()));
        Add(Mask(AsBytes(key)));
    }
    void Value(int32_t value) { Add(Mask(ToBytes(std::bit_cast<uint32_t>(value)))); }
    void Value(float value) { Add(Mask(ToBytes(std::bit_cast<uint32_t>(value)))); }
    void Value(std::string_view text) {
        text = text.substr(0, AppSaveData::kLongestText);
        Number(static_cast<uint16_t>(text.size()));
        Add(Mask(AsBytes(text)));
    }
    template <class T>
    void Entries(const std::map<std::string, T>& values) {
        // The cast loses nothing, because AppValue holds at most 65,535 values of each type.
        Number(static_cast<uint16_t>(values.size()));
        for (const auto& [key, value] : values) {
            Key(key);
            Value(value);
        }
    }

private:
    template <class T>
    static Bytes ToBytes(T number) {
        Bytes bytes;
        for (size_t i = 0; i < sizeof(T); ++i) bytes.push_back(static_cast<uint8_t>(number >> 8 * i));
        return bytes;
    }
};

}  // namespace

// Reads a save file piece by piece. Throws an Error if the file is damaged.
class AppSaveData::Reader {
public:
    explicit Reader(std::span<const uint8_t> file) : rest_(file) {}

    std::span<const uint8_t> Take(size_t size) {
        // Has to come before first(), whose behaviour is undefined if fewer bytes are left than it
        // is asked for.
        if (rest_.size() < size) throw Error::Size;
        const auto taken = rest_.first(size);
        rest_ = rest_.subspan(size);
        return taken;
    }
    template <std::unsigned_integral T>
    T Number() {
        return FromBytes<T>(Take(sizeof(T)));
    }
    // Must run when the hash's length is next in the file. Once the hash is taken, the rest is the
    // body that GetMemory hashed, so surplus bytes at the end fail the check too.
    void CheckHash() {
        const size_t size = Number<uint16_t>();
        const auto hash = Take(size);
        if (size != kHashSize) throw Error::HashSize;
        if (!std::ranges::equal(hash, Sha256(rest_))) throw Error::Hash;
    }

    std::string Text(size_t size) { return std::string(AsText(Mask(Take(size)))); }
    void Value(int32_t& value) { value = std::bit_cast<int32_t>(FromBytes<uint32_t>(Mask(Take(4)))); }
    void Value(float& value) { value = std::bit_cast<float>(FromBytes<uint32_t>(Mask(Take(4)))); }
    void Value(std::string& value) { value = Text(Number<uint16_t>()); }
    template <class T>
    void Entries(std::map<std::string, T>& values) {
        values.clear();
        for (size_t left = Number<uint16_t>(); left > 0; --left) {
            const std::string key = Text(Number<uint8_t>());
            T value{};
            Value(value);
            values[key] = value;
        }
    }

private:
    template <class T>
    static T FromBytes(std::span<const uint8_t> bytes) {
        T number = 0;
        // Widening the byte to T first keeps the 32-bit shifts unsigned. The bytes 34 12 give
        // 0x1234.
        for (size_t i = 0; i < sizeof(T); ++i) number |= static_cast<T>(T{bytes[i]} << 8 * i);
        return number;
    }

    std::span<const uint8_t> rest_;
};

Bytes AppSaveData::GetMemory() const {
    Writer body;
    body.Number(saveCount);
    body.Entries(m_ints);
    body.Entries(m_floats);
    body.Entries(m_strings);

    Writer file;
    file.Add(AsBytes(kCodeName));
    file.Number(AppUtils::SavedataVersion());
    file.Number(static_cast<uint16_t>(kHashSize));
    file.Add(Sha256(body.bytes));
    file.Add(body.bytes);
    // Without the move, the bytes would be copied, because a member of a local object isn't moved
    // implicitly.
    return std::move(file.bytes);
}

bool AppSaveData::SetMemory(std::span<const uint8_t> file) {
    try {
        Reader reader(file);
        Read(reader);
        return true;
    } catch (const Error error) {
        // Indexed by the values of Error, so the gap at 2 has to stay.
        static constexpr const char* names[] = {"None", "Size", "", "HashSize", "Hash"};
        AppSaveDataManager::LogBase(fmt::format("保存数据错误:{}", names[static_cast<int>(error)]));
        return false;
    }
}

void AppSaveData::Read(Reader& reader) {
    reader.Take(kCodeName.size());
    reader.Number<uint16_t>();  // skips the file's version, because all versions have the same format so far
    // Comes before the first assignment, so a file with a wrong hash leaves the present values
    // untouched.
    reader.CheckHash();
    saveCount = reader.Number<uint32_t>();
    reader.Entries(m_ints);
    reader.Entries(m_floats);
    reader.Entries(m_strings);
}
