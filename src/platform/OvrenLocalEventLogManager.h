#pragma once
#include "engine/data/Json.h"

// The types of events in the game server's own statistics.
struct GameEventType {
    static constexpr const char *login = "login", *newstages = "newstages", *logout = "logout", *recharge = "recharge",
                                *levelup = "levelup", *shoptrade = "shoptrade", *money = "money", *heart = "heart",
                                *item = "item", *gettask = "gettask", *finishtask = "finishtask",
                                *pvefight = "pvefight", *vip = "vip", *rank = "rank", *power = "power",
                                *alliance = "alliance", *rankalliance = "rankalliance", *tech = "tech",
                                *train = "train", *heal = "heal", *activity = "activity", *recruithero = "recruithero",
                                *fight = "fight", *scout = "scout", *garrison = "garrison", *build = "build",
                                *speedup = "speedup", *royalcity = "royalcity", *herodevelop = "herodevelop",
                                *collection = "collection", *transport = "transport", *serverevent = "serverevent",
                                *rolelogin = "rolelogin", *rolebuild = "rolebuild", *ratenotice = "ratenotice";
};

// The advertisement that has brought the player to the game, according to an attribution service. No service of this
// build reports it.
struct Attribution {
    std::string network, adgroup, campaign, creative, trackerName, trackerToken;
};

// Records which steps of the launch and the tutorial players reach, to show where they give up. The native part of the
// app forwards the records. Each step is recorded once while the app runs.
class OvrenLocalEventLogManager : public Component {
public:
    static const Handle<OvrenLocalEventLogManager>& Instance() { return instance_; }

    static void RecordEvent(const std::string& key);  // records a check point of the launch
    // Records an event with parameters, which are texts by name.
    static void RecordEvent(const std::string& key, const Json& parameters);
    static bool HasRecorded(const std::string& key);
    static void SendFteToDDNA(const std::string& stepId);  // records a step of the tutorial
    static Routine RecordFPS(std::string key);             // records the current frame rate and the device
    void SendAdjustAtt(const Attribution& changed);

    // Records an event in the game server's own statistics.
    static void RecordEventByGameServer(const std::string& eventType, const Json& value);

    static std::string GetCurrentDateTime();  // returns the current server time as a text, in the device's time zone

    void Init();
    void OnCreate() override;

private:
    BOUND(OvrenLocalEventLogManager)
    bool IsNew(const std::string& key) { return li_key.insert(key).second; }

    static inline Handle<OvrenLocalEventLogManager> instance_;
    std::set<std::string> li_key;
    std::optional<Attribution> attribution;
};
