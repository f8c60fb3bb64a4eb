#pragma once
#include <iosfwd>

#include "content/AppPath.h"
#include "engine/data/Bytes.h"

class AppDirectoryInfo;

// A file of the game. Failures are logged, and the result is nothing or false. Written files are left out of backups.
class AppFileInfo {
public:
    explicit AppFileInfo(std::string_view path, AppPath::Type folder = AppPath::Type::Private)
        : fullName_(AppPath::GetPath(path, folder)) {}
    static AppFileInfo Of(std::string fullName);

    const std::string& FullName() const { return fullName_; }
    std::string Name() const;
    std::string DirectoryName() const;
    AppDirectoryInfo Directory() const;
    bool Exists() const;
    int64_t Length() const;  // size in bytes; 0 if the file doesn't exist

    std::optional<Bytes> Read() const;
    // Reads the file. `hash` gets its MD5 digest as 32 hexadecimal digits, or is empty after a failure.
    std::optional<Bytes> ReadMD5(std::string& hash) const;
    // Replaces the whole file. The old one stays until the new one is complete.
    bool Write(std::span<const uint8_t> content) const;
    // OpenRead, OpenWrite and Create return a stream that is false after a failure. OpenWrite and Create don't empty an
    // existing file: writing replaces its content from the start, and the rest stays.
    std::ifstream OpenRead() const;
    std::fstream OpenWrite() const;               // creates the file's folder if it is missing
    std::fstream Create() const;                  // fails if the file's folder doesn't exist
    bool Delete() const;                          // deletes the file; a folder is deleted with everything in it
    bool MoveTo(const std::string& destination);  // replaces a file that exists at the destination
    std::optional<AppFileInfo> CopyTo(const std::string& destination, bool overwrite = false) const;

private:
    AppFileInfo() = default;
    std::string fullName_;
};

// A file in the cache folder. The system may delete it at any time.
class AppFileInfoCache : public AppFileInfo {
public:
    explicit AppFileInfoCache(std::string_view path) : AppFileInfo(path, AppPath::Type::Cache) {}
};

// A folder of the game. It reports failures and avoids backups as AppFileInfo does.
class AppDirectoryInfo {
public:
    explicit AppDirectoryInfo(std::string_view path, AppPath::Type folder = AppPath::Type::Private);
    static AppDirectoryInfo Of(std::string fullName);

    const std::string& FullName() const { return fullName_; }  // returns the path without a "/" at its end
    std::string Name() const { return AppFileInfo::Of(fullName_).Name(); }
    std::optional<AppDirectoryInfo> Parent() const;
    bool Exists() const;

    // Returns the entries whose names match `pattern`, which may contain "*" and "?", sorted by name.
    std::vector<AppDirectoryInfo> GetDirectories(const std::string& pattern = "*") const;
    std::vector<AppFileInfo> GetFiles(const std::string& pattern = "*") const;

    bool Create() const;
    std::optional<AppDirectoryInfo> CreateSubdirectory(std::string_view path) const;
    bool Delete(bool recursive = false) const;  // without `recursive`, only an empty folder is deleted
    bool MoveTo(const std::string& destination);

private:
    AppDirectoryInfo() = default;
    void KeepFromBackup() const;
    std::string fullName_;
};
