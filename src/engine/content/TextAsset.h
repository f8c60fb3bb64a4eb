#pragma once
#include <string>

#include "engine/content/Asset.h"

namespace engine {

// A file that is handed on as it is: texts, tables, packages of data.
class TextAsset : public Asset {
public:
    explicit TextAsset(std::string text) : text(std::move(text)) {}
    std::string text;  // may hold any bytes
};

}  // namespace engine
