#pragma once
#include <fmt/core.h>

#include <functional>
#include <string>
#include <string_view>

namespace engine {

enum class LogLevel { Info, Warning, Error };

// Passes one log line to the function set by SetLogSink. Without one, writes the line to the standard error output.
void WriteLog(LogLevel level, std::string_view line);

using LogSink = std::function<void(LogLevel level, std::string_view line)>;
// Replaces the function that receives all log lines. Returns the previous one.
LogSink SetLogSink(LogSink sink);

template <class... Arguments>
void LogInfo(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    WriteLog(LogLevel::Info, fmt::format(format, std::forward<Arguments>(arguments)...));
}
template <class... Arguments>
void LogWarning(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    WriteLog(LogLevel::Warning, fmt::format(format, std::forward<Arguments>(arguments)...));
}
template <class... Arguments>
void LogError(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    WriteLog(LogLevel::Error, fmt::format(format, std::forward<Arguments>(arguments)...));
}

}  // namespace engine
