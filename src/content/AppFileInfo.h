#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "content/AppPath.h"
#include "engine/data/Bytes.h"

// A file of the game. What fails is logged, and answered with nothing or false.
class AppFileInfo {
public:
    explicit AppFileInfo(std::string_view path, AppPath::Type folder = AppPath::Type::Private)
        : fullName_(AppPath::GetPath(path, folder)) {}
    static AppFileInfo Of(std::string fullName);

    const std::string& FullName() const { return fullName_; }
    std::string Name() const;
    bool Exists() const;
    int64_t Length() const;  // 0 when there is none

    std::optional<Bytes> Read() const;
    std::optional<Bytes> ReadMD5(std::string& hash) const;  // as 32 hexadecimal digits; empty when it fails
    // Replaces the whole file. The old one stays until the new one is complete.
    bool Write(std::span<const uint8_t> content) const;
    bool Delete() const;                          // a folder with everything in it
    bool MoveTo(const std::string& destination);  // replaces what is there
    std::optional<AppFileInfo> CopyTo(const std::string& destination, bool overwrite = false) const;

private:
    AppFileInfo() = default;
    std::string fullName_;
};
