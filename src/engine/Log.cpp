#include "engine/Log.h"

#include <cstdio>

namespace engine {

namespace {
LogSink& Sink() {
    static LogSink sink;
    return sink;
}
}  // namespace

LogSink SetLogSink(LogSink sink) { return std::exchange(Sink(), std::move(sink)); }

void WriteLog(LogLevel level, std::string_view line) {
    if (const LogSink sink = Sink()) return sink(level, line);
    static constexpr const char* names[] = {"", "warning: ", "error: "};
    std::fprintf(stderr, "%s%.*s\n", names[static_cast<int>(level)], static_cast<int>(line.size()), line.data());
}

}  // namespace engine
