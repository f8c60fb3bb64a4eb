#pragma once

// Writes the game's messages to the device's log and to a file. Each of the two has a switch.
class OvrenDebug {
public:
    static inline std::string path = "client.log";
    static inline bool EnableLog = false;
    static inline bool EnableFileLog = false;

    static void Log(const Value& message, const Handle<SceneObject>& context = nullptr);
    static void LogWarning(const Value& message, const Handle<SceneObject>& context = nullptr);
    static void LogError(const Value& message, const Handle<SceneObject>& context = nullptr);
    static void FileWriteLog(const std::string& line);
};
