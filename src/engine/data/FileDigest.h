#pragma once
#include "engine/data/Bytes.h"

namespace engine {

// Returns the MD5 digest of a file, which is read piece by piece. Throws a FileError if it can't be read.
Bytes Md5OfFile(const std::string& path);

}  // namespace engine
