#include "content/AppFileInfo.h"

#include "core/OvrenDebug.h"
#include "engine/data/Crypto.h"
#include "engine/device/Files.h"

namespace {

template <class Step>
bool Try(const char* what, const Step& step) {
    try {
        step();
        return true;
    } catch (const FileError& fault) {
        OvrenDebug::Log(fmt::format("{}: {}", what, fault.what()));
        return false;
    }
}

}  // namespace

AppFileInfo AppFileInfo::Of(std::string fullName) {
    AppFileInfo file;
    file.fullName_ = std::move(fullName);
    return file;
}

std::string AppFileInfo::Name() const { return fullName_.substr(fullName_.rfind('/') + 1); }
bool AppFileInfo::Exists() const { return Files::Exists(fullName_); }
int64_t AppFileInfo::Length() const { return Exists() ? Files::Size(fullName_) : 0; }

std::optional<Bytes> AppFileInfo::Read() const {
    Bytes content;
    if (!Try("Read Error", [&] { content = Files::Read(fullName_); })) return std::nullopt;
    return content;
}

std::optional<Bytes> AppFileInfo::ReadMD5(std::string& hash) const {
    auto content = Read();
    hash = content ? ToHex(Md5(*content)) : "";
    return content;
}

bool AppFileInfo::Write(std::span<const uint8_t> content) const {
    return Try("Save Error", [&] { Files::Write(fullName_, content); });
}
bool AppFileInfo::Delete() const {
    return Try("Delete", [&] { Files::Delete(fullName_); });
}
bool AppFileInfo::MoveTo(const std::string& destination) {
    if (!Try("MoveTo", [&] { Files::Move(fullName_, destination); })) return false;
    fullName_ = destination;
    return true;
}

std::optional<AppFileInfo> AppFileInfo::CopyTo(const std::string& destination, bool overwrite) const {
    if (!Exists() || (!overwrite && Files::Exists(destination))) return std::nullopt;
    if (!Try("CopyTo", [&] { Files::Copy(fullName_, destination); })) return std::nullopt;
    return Of(destination);
}
