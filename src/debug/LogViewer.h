#pragma once
#include "debug/menu/DebugGui.h"

// Shows the last lines of the log over the game, while it is enabled. It collects the lines all the time.
class LogViewer : public DebugScreen {
public:
    void OnCreate() override;
    void OnDestroy() override;
    void OnGUI(DebugGui& gui) override;

private:
    BOUND(LogViewer)

    LogSink usualLog_;
    std::deque<std::pair<LogLevel, std::string>> lines_;
};
