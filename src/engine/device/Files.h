#pragma once
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Bytes.h"

namespace engine {

// A file could not be read or written; the message says which and why.
class FileError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The files on the device. Paths are whole ones, and what fails throws a FileError.
//
// Files that came with the game lie in the package folder, which is never written. On a phone that is an
// archive, so its files also go by the names "PACKAGE!assets/NAME" and "jar:file://PACKAGE!/assets/NAME".
class Files {
public:
    // The device's folders, without a "/" at the end.
    static std::string PrivateFolder();     // what the game keeps for itself
    static std::string CacheFolder();       // the system may empty it at any time
    static std::string PersistentFolder();  // databases and preferences
    static std::string PackageFolder();
    // Puts the first three into this folder. Otherwise they are new and go when the engine ends, as tests want it.
    static void SetDeviceFolder(std::string folder);
    static void SetPackageFolder(std::string folder);

    static bool Exists(const std::string& path);  // a file, not a folder
    static bool FolderExists(const std::string& path);
    static int64_t Size(const std::string& path);
    static Bytes Read(const std::string& path);
    static std::string ReadText(const std::string& path);  // without a byte order mark

    // Replaces the file as a whole: whatever happens meanwhile, either the old or the new one is there.
    // Folders that are missing are made.
    static void Write(const std::string& path, std::span<const uint8_t> content);
    static void Write(const std::string& path, std::string_view text) { Write(path, AsBytes(text)); }
    static void Append(const std::string& path, std::span<const uint8_t> content);
    static void Append(const std::string& path, std::string_view text) { Append(path, AsBytes(text)); }

    static void CreateFolder(const std::string& path);
    static void Copy(const std::string& from, const std::string& to);
    static void Move(const std::string& from, const std::string& to);
    static void Delete(const std::string& path);  // a folder with everything in it; nothing when it is missing
    // Names in the folder, sorted; of files in folders below as well: "maps/world.txt".
    static std::vector<std::string> List(const std::string& folder);
    static std::vector<std::string> ListAll(const std::string& folder);
    static std::vector<std::string> ListFolders(const std::string& folder);
    static int64_t FreeSpace(const std::string& folder);  // in bytes; below 0 when the device cannot tell

    // A file of the folder by a name that came from outside, such as a manifest or an archive. Nothing when
    // the name would lead out of the folder.
    static std::optional<std::string> Inside(const std::string& folder, std::string_view name);
    // Where a path of the package really leads; other paths are returned as they are.
    static std::string Resolve(std::string_view path);
};

}  // namespace engine
