#include "content/AppPath.h"

#include <sys/xattr.h>

#include "engine/device/Files.h"

static const char* const kAppDictionaryName = "/Fenmark/";

std::string AppPath::GetPath(Type type) {
    switch (type) {
        case Type::Root:
        case Type::Local: return Files::PackageFolder() + "/";
        case Type::Private: return Files::PrivateFolder() + kAppDictionaryName;
        case Type::Cache: return Files::CacheFolder() + kAppDictionaryName;
        // On a device the app is a single package file. The "!" separates its path from the path inside it.
        case Type::Streaming: return Files::PackageFolder() + "!assets/AssetBundle/";
    }
    return "";
}

bool AppPath::Exists(std::string_view path, Type type) { return Files::Exists(GetPath(path, type)); }

bool AppPath::CreateDirectory(std::string_view path, Type type) {
    return Exists(path, type) || Guarded("a folder", [&] { Files::CreateFolder(GetPath(path, type)); });
}

// Sets the mark that backup programs on this platform look for. If the disk can't store it, nothing happens.
void AppPath::SetNoBackupFlag(const std::string& path) {
    static constexpr std::string_view no = "false";
    setxattr(path.c_str(), "user.xdg.robots.backup", no.data(), no.size(), 0);
}
