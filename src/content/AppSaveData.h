#pragma once
#include "content/AppValue.h"
#include "engine/data/Bytes.h"

// Values that are kept in a file:
//
//     "Qeld", version (2 bytes), 32 (2 bytes), SHA-256 of all that follows
//     how often it was saved (4 bytes)
//     for whole numbers, floats and texts each: their count (2 bytes), and all of them with their keys
//
// All numbers have their lowest byte first. Keys, values and texts are masked: backwards, with every bit inverted. A
// key has its length before it in 1 byte, a text in 2.
class AppSaveData : public AppValue {
public:
    uint32_t saveCount = 0;

    Bytes GetMemory() const;
    // Reads the values of a file. Returns false if it is damaged; values that were read before the damage are kept.
    bool SetMemory(std::span<const uint8_t> file);

    static constexpr size_t kLongestKey = 255, kLongestText = 65'535;  // maximum lengths in bytes

    enum class Error { None = 0, Size = 1, HashSize = 3, Hash = 4 };
    class Reader;

private:
    void Read(Reader& reader);
};
