#pragma once
#include <set>
#include <string>

#include "engine/data/Json.h"

// Notes how far players get, so that it can be seen where they lose patience. The native part hands it on. Every check
// point counts once in a run.
class OvrenLocalEventLogManager : public Component {
public:
    static const Handle<OvrenLocalEventLogManager>& Instance() { return instance_; }

    static void RecordEvent(const std::string& key);                          // a check point of the launch
    static void RecordEvent(const std::string& key, const Json& parameters);  // with texts by their names
    static bool HasRecorded(const std::string& key);
    static void SendFteToDDNA(const std::string& stepId);  // a step of the tutorial
    static Routine RecordFPS(std::string key);             // how smooth the game is at this moment

    // The game server's own statistics.
    static void RecordEventByGameServer(const std::string& eventType, const Json& value);

    static std::string GetCurrentDateTime();  // the server's time, as clocks here show it

    void OnCreate() override { instance_ = this; }

private:
    BOUND(OvrenLocalEventLogManager)
    bool IsNew(const std::string& key) { return li_key.insert(key).second; }

    static inline Handle<OvrenLocalEventLogManager> instance_;
    std::set<std::string> li_key;
};
