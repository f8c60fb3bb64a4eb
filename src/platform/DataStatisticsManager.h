#pragma once
#include <string>

// Tells the service that measures how players have found the game what they do in it. The native part of the app has
// that service's library.
class DataStatisticsManager {
public:
    static void SetUid(const std::string& uid);          // whose events these are
    static void LevelUpEvent(const std::string& level);  // of the main ship; this service does not count it
    static void ChangeHeadEvent(int id);
    static void LogServerEvent(const std::string& eventName, const std::string& time);  // one that the server names
};
