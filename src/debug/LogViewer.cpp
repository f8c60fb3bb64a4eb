/*
 * Collects log lines through a sink that is installed on creation and draws the newest twelve in
 * each frame, at the lower right. The sink set before is kept, still gets each line uncut, and is
 * put back on destruction.
 */
#include "debug/LogViewer.h"

#include <cstdio>

#include "engine/device/Screen.h"

BIND(LogViewer)

void LogViewer::OnCreate() {
    static constexpr size_t kShownLines = 12, kLongestLine = 160;
    usualLog_ = SetLogSink([this](LogLevel level, std::string_view line) {
        // Keeps the part before the first line break, and at most 160 characters; without a break,
        // find returns npos and the limit decides.
        lines_.emplace_back(level, line.substr(0, std::min(line.find('\n'), kLongestLine)));
        if (lines_.size() > kShownLines) lines_.pop_front();
        if (usualLog_)
            usualLog_(level, line);
        else
            fmt::print(stderr, "{}\n", line);
    });
}

void LogViewer::OnDestroy() { SetLogSink(std::move(usualLog_)); }

void LogViewer::OnGUI(DebugGui& gui) {
    constexpr float kLineHeight = 22;
    constexpr Color kColors[] = {{1, 1, 1, 1}, {1, 0.85f, 0.4f, 1}, {1, 0.45f, 0.4f, 1}};
    const auto lines = lines_;  // a copy, because showing the lines may log new ones
    const Vector2 screen = Screen::Size();
    // Twelve lines take 12 * 22 = 264 pixels, so the first starts 294 above the bottom edge.
    float y = screen.y - 30 - kLineHeight * static_cast<float>(lines.size());
    gui.Box({screen.x / 3, y - 10, screen.x * 2 / 3 - 10, screen.y - y});
    for (const auto& [level, line] : lines)
        gui.Label({screen.x / 3 + 10, std::exchange(y, y + kLineHeight), screen.x * 2, kLineHeight}, line, 16,
                  kColors[static_cast<int>(level)]);
}
