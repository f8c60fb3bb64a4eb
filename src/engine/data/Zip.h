#pragma once
#include <stdexcept>

#include "engine/data/Bytes.h"

namespace engine {

// Thrown when an archive is damaged or too large.
class ZipError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A file in an archive.
struct ZipEntry {
    std::string name;  // as written in the archive; Files::Inside turns it into a safe path
    Bytes content;
};

// Returns the files of an archive in their order. Throws if they have more than `largest` bytes when unpacked.
std::vector<ZipEntry> Unzip(std::span<const uint8_t> archive, uint64_t largest = 256 << 20);
Bytes Zip(const std::vector<ZipEntry>& entries);

}  // namespace engine
