/*
 * Turns each message into text, adds the path of the scene object it concerns, and passes it to
 * the device's log and the file, as the switches say.
 */
#include "core/OvrenDebug.h"

#include <fstream>

namespace {

void Write(LogLevel level, const Value& message, const Handle<SceneObject>& context) {
    const std::string text = message.ToText(), place = context ? context->Path() : "";
    if (OvrenDebug::EnableLog) WriteLog(level, place.empty() ? text : text + " (" + place + ")");
    if (OvrenDebug::EnableFileLog) OvrenDebug::FileWriteLog(text + "," + place);
}

}  // namespace

void OvrenDebug::Log(const Value& message, const Handle<SceneObject>& context) {
    Write(LogLevel::Info, message, context);
}
void OvrenDebug::LogWarning(const Value& message, const Handle<SceneObject>& context) {
    Write(LogLevel::Warning, message, context);
}
void OvrenDebug::LogError(const Value& message, const Handle<SceneObject>& context) {
    Write(LogLevel::Error, message, context);
}

void OvrenDebug::FileWriteLog(const std::string& line) {
    // Opens the file for each line, and closes it on return.
    std::ofstream file(path, std::ios::app);
    // A failed opening also ends here, and the exception reaches the code that logs.
    if (!(file << line << '\n')) throw std::runtime_error("cannot write to " + path);
}
