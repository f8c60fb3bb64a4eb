#pragma once

// The folders that hold the game's files. Each ends with a "/".
class AppPath {
public:
    enum class Type : int32_t {
        Root = 0,       // the installed app
        Local = 1,      // resources that came with the app
        Private = 2,    // files that the game downloads and saves
        Cache = 3,      // files that the game can do without; the system may delete them at any time
        Streaming = 4,  // downloadable content that came with the app
    };
    static std::string GetPath(Type type);  // returns the folder's path; empty for an unknown type
    static std::string GetPath(std::string_view path, Type type) { return GetPath(type).append(path); }
    static std::string Private() { return GetPath(Type::Private); }
    static std::string Cache() { return GetPath(Type::Cache); }
    static std::string Streaming() { return GetPath(Type::Streaming); }

    static bool Exists(std::string_view path, Type type);  // returns whether the file exists; false for a folder
    static bool ExistsRoot(std::string_view path) { return Exists(path, Type::Root); }
    static bool ExistsLocal(std::string_view path) { return Exists(path, Type::Local); }
    static bool ExistsPrivate(std::string_view path) { return Exists(path, Type::Private); }
    static bool ExistsCache(std::string_view path) { return Exists(path, Type::Cache); }
    static bool CreateDirectory(std::string_view path, Type type);
    // Leaves this file or folder out of the device's backups: the game can download or make it again.
    static void SetNoBackupFlag(const std::string& path);
};
