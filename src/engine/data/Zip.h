#pragma once
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/data/Bytes.h"

namespace engine {

// An archive is damaged, or larger than it may be.
class ZipError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A file in an archive.
struct ZipEntry {
    std::string name;  // as the archive says; Files::Inside makes a safe path of it
    Bytes content;
};

// The files of an archive, in its order. It may hold no more than `largest` bytes when unpacked.
std::vector<ZipEntry> Unzip(std::span<const uint8_t> archive, uint64_t largest = 256 << 20);
Bytes Zip(const std::vector<ZipEntry>& entries);

}  // namespace engine
