/*
 * Wraps the calls of Files so that a FileError becomes a log entry and an empty or false result.
 * Files and folders are both held as plain path strings, and nothing is kept open or cached, so
 * each question asks the disk again. Successful writes, moves and copies then mark the new entry
 * so that backups skip it. Folder operations such as Delete and MoveTo go through AppFileInfo on
 * the same path.
 */
#include "content/AppFileInfo.h"

#include <fnmatch.h>

#include <fstream>

#include "core/OvrenDebug.h"
#include "engine/data/Crypto.h"
#include "engine/device/Files.h"

namespace {

// Runs `step` and returns whether it got through. Just FileError is caught; other exceptions pass
// on to the caller.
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

// Matches the pattern against the bare name, then builds the full path: "*.json" accepts "a.json"
// in folder "x" and gives "x/a.json". With flags 0, "*" also matches names that begin with a dot.
template <class Entry>
std::vector<Entry> EntriesLike(const std::string& pattern, const std::string& folder,
                               const std::vector<std::string>& names) {
    std::vector<Entry> entries;
    for (const std::string& name : names)
        if (fnmatch(pattern.c_str(), name.c_str(), 0) == 0) entries.push_back(Entry::Of(folder + "/" + name));
    return entries;
}

}  // namespace

AppFileInfo AppFileInfo::Of(std::string fullName) {
    AppFileInfo file;
    file.fullName_ = std::move(fullName);
    return file;
}

std::string AppFileInfo::Name() const { return fullName_.substr(fullName_.rfind('/') + 1); }
std::string AppFileInfo::DirectoryName() const { return fullName_.substr(0, fullName_.rfind('/')); }
AppDirectoryInfo AppFileInfo::Directory() const { return AppDirectoryInfo::Of(DirectoryName()); }
bool AppFileInfo::Exists() const { return Files::Exists(fullName_); }
int64_t AppFileInfo::Length() const { return Exists() ? Files::Size(fullName_) : 0; }

std::optional<Bytes> AppFileInfo::Read() const {
    Bytes content;
    if (!Try("Read Error", [&] { content = Files::Read(fullName_); })) return std::nullopt;
    return content;
}

std::optional<Bytes> AppFileInfo::ReadMD5(std::string& hash) const {
    auto content = Read();
    // The test is whether the read succeeded, not whether bytes came: an empty file still gets a
    // digest.
    hash = content ? ToHex(Md5(*content)) : "";
    return content;
}

bool AppFileInfo::Write(std::span<const uint8_t> content) const {
    if (!Try("Save Error", [&] { Files::Write(fullName_, content); })) return false;
    // The mark belongs to the file on disk, not to its path, so it is set after the write has put
    // the new file in place.
    AppPath::SetNoBackupFlag(fullName_);
    return true;
}
bool AppFileInfo::Delete() const {
    return Try("Delete", [&] { Files::Delete(fullName_); });
}
bool AppFileInfo::MoveTo(const std::string& destination) {
    if (!Try("MoveTo", [&] { Files::Move(fullName_, destination); })) return false;
    // The path changes after a successful move, so after a failure this object still names the old
    // place.
    fullName_ = destination;
    AppPath::SetNoBackupFlag(fullName_);
    return true;
}

std::optional<AppFileInfo> AppFileInfo::CopyTo(const std::string& destination, bool overwrite) const {
    if (!Exists() || (!overwrite && Files::Exists(destination))) return std::nullopt;
    if (!Try("CopyTo", [&] { Files::Copy(fullName_, destination); })) return std::nullopt;
    AppPath::SetNoBackupFlag(destination);
    return Of(destination);
}

std::ifstream AppFileInfo::OpenRead() const { return std::ifstream(Files::Resolve(fullName_), std::ios::binary); }

std::fstream AppFileInfo::OpenWrite() const {
    // The result isn't needed: if the folder can't be made, Create returns a stream that failed to
    // open.
    Directory().Create();
    return Create();
}

std::fstream AppFileInfo::Create() const {
    // `out` alone creates a missing file but empties an existing one. `in | out` keeps the content
    // but fails if the file is missing. Hence the choice by Exists.
    const auto mode = std::ios::binary | std::ios::out;
    std::fstream file(fullName_, Exists() ? mode | std::ios::in : mode);
    AppPath::SetNoBackupFlag(fullName_);
    return file;
}

// ---- Folders ----

AppDirectoryInfo::AppDirectoryInfo(std::string_view path, AppPath::Type folder)
    : AppDirectoryInfo(Of(AppPath::GetPath(path, folder))) {}

// Cuts slashes from the end, because Name and Parent split at the last "/": "a/b/" would otherwise
// have an empty name, and "a/b" as its parent.
AppDirectoryInfo AppDirectoryInfo::Of(std::string fullName) {
    while (fullName.ends_with('/')) fullName.pop_back();
    AppDirectoryInfo folder;
    folder.fullName_ = std::move(fullName);
    return folder;
}

std::optional<AppDirectoryInfo> AppDirectoryInfo::Parent() const {
    // Without this test, a path that has no "/" would be its own parent, since DirectoryName then
    // returns the whole path.
    if (fullName_.find('/') == std::string::npos) return std::nullopt;
    return AppFileInfo::Of(fullName_).Directory();
}

bool AppDirectoryInfo::Exists() const { return Files::FolderExists(fullName_ + "/"); }

std::vector<AppDirectoryInfo> AppDirectoryInfo::GetDirectories(const std::string& pattern) const {
    if (!Exists()) return {};
    return EntriesLike<AppDirectoryInfo>(pattern, fullName_, Files::ListFolders(fullName_));
}

std::vector<AppFileInfo> AppDirectoryInfo::GetFiles(const std::string& pattern) const {
    if (!Exists()) return {};
    return EntriesLike<AppFileInfo>(pattern, fullName_, Files::List(fullName_));
}

bool AppDirectoryInfo::Create() const {
    if (Exists()) return true;
    if (!Try("Create", [&] { Files::CreateFolder(fullName_); })) return false;
    KeepFromBackup();
    return true;
}

// Marks this folder, and the folders above it inside the game's own folder, so that backups leave them out. The game's
// own folder isn't marked.
void AppDirectoryInfo::KeepFromBackup() const {
    // Both roots end with "/", while fullName_ doesn't. So for "root/a/b" the calls mark
    // "root/a/b" and "root/a", then stop at "root" itself. A path that passes this test contains a
    // "/", so Parent() below has a value.
    const auto isInside = [&](const std::string& root) { return fullName_.starts_with(root); };
    if (!isInside(AppPath::Private()) && !isInside(AppPath::Cache())) return;
    AppPath::SetNoBackupFlag(fullName_);
    Parent()->KeepFromBackup();
}

std::optional<AppDirectoryInfo> AppDirectoryInfo::CreateSubdirectory(std::string_view path) const {
    // An empty result refuses the path before anything is created.
    const auto inside = Files::Inside(fullName_, path);
    if (!inside || !Of(*inside).Create()) return std::nullopt;
    return Of(*inside);
}

bool AppDirectoryInfo::Delete(bool recursive) const {
    // AppFileInfo::Delete removes a folder with all its content, so this test is what protects a
    // folder that isn't empty.
    if (!recursive && !(GetFiles().empty() && GetDirectories().empty())) return false;
    return AppFileInfo::Of(fullName_).Delete();
}

bool AppDirectoryInfo::MoveTo(const std::string& destination) {
    if (!AppFileInfo::Of(fullName_).MoveTo(destination)) return false;
    *this = Of(destination);
    // The new place may lie under other folders, so those are marked too.
    KeepFromBackup();
    return true;
}
