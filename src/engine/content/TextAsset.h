#pragma once

namespace engine {

// A file whose content is used unchanged: texts, tables, data packages.
class TextAsset : public Asset {
public:
    explicit TextAsset(std::string text) : text(std::move(text)) {}
    std::string text;  // content of the file; may hold any bytes
};

}  // namespace engine
