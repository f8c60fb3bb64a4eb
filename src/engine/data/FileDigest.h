#pragma once
#include <string>

#include "engine/data/Bytes.h"

namespace engine {

// Reads the file piece by piece. Throws a FileError when it cannot.
Bytes Md5OfFile(const std::string& path);

}  // namespace engine
