#pragma once
#include <stdexcept>

#include "engine/data/Bytes.h"

namespace engine {

// Thrown when a file can't be read or written; the message says which one and why.
class FileError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The files on the device. All paths must be complete. Unless a function says otherwise, a failure throws a FileError.
//
// Files that were installed with the game are in the package folder, which is never written to. On a phone that folder
// is an archive, so its files also have the names "PACKAGE!assets/NAME" and "jar:file://PACKAGE!/assets/NAME".
class Files {
public:
    // The device's folders, without a "/" at the end.
    static std::string PrivateFolder();     // folder of files that the game downloads and saves
    static std::string CacheFolder();       // folder that the system may empty at any time
    static std::string PersistentFolder();  // folder of databases and preferences
    static std::string PackageFolder();
    // Sets the folder that contains the private, the cache and the persistent folder. If it isn't called, as in tests,
    // these are in a temporary folder, which is deleted when the engine ends.
    static void SetDeviceFolder(std::string folder);
    static void SetPackageFolder(std::string folder);

    static bool Exists(const std::string& path);  // returns whether the file exists; false for a folder
    static bool FolderExists(const std::string& path);
    static int64_t Size(const std::string& path);
    static Bytes Read(const std::string& path);
    static std::string ReadText(const std::string& path);  // returns a file's text without its byte order mark

    // Replaces the whole file. If the game or the device stops meanwhile, the file has either its old or its new
    // content. Missing folders are created.
    static void Write(const std::string& path, std::span<const uint8_t> content);
    static void Write(const std::string& path, std::string_view text) { Write(path, AsBytes(text)); }
    static void Append(const std::string& path, std::span<const uint8_t> content);
    static void Append(const std::string& path, std::string_view text) { Append(path, AsBytes(text)); }

    static void CreateFolder(const std::string& path);
    static void Copy(const std::string& from, const std::string& to);
    static void Move(const std::string& from, const std::string& to);
    // Deletes a file, or a folder with its content. Does nothing if the path doesn't exist.
    static void Delete(const std::string& path);
    // `List`, `ListAll` and `ListFolders` return sorted names. `ListAll` includes the files in subfolders:
    // "maps/world.txt".
    static std::vector<std::string> List(const std::string& folder);
    static std::vector<std::string> ListAll(const std::string& folder);
    static std::vector<std::string> ListFolders(const std::string& folder);
    static int64_t FreeSpace(const std::string& folder);  // returns the free space in bytes; negative if it is unknown

    // Returns the path of a file in the folder. `name` comes from outside, for example from a manifest or an archive.
    // If it would lead out of the folder, returns nothing.
    static std::optional<std::string> Inside(const std::string& folder, std::string_view name);
    // Returns the path on the disk for a name such as "PACKAGE!assets/NAME"; other paths are returned unchanged.
    static std::string Resolve(std::string_view path);
};

}  // namespace engine
