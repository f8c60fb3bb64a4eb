#pragma once
#include <set>
#include <string>

#include "engine/data/Json.h"

// What the game server's own statistics know.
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

// Where a player has come from, as the second attribution service sees it.
struct Attribution {
    std::string network, adgroup, campaign, creative, trackerName, trackerToken;
};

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
    void SendAdjustAtt(const Attribution& changed);

    // The game server's own statistics.
    static void RecordEventByGameServer(const std::string& eventType, const Json& value);

    static std::string GetCurrentDateTime();  // the server's time, as clocks here show it

    void Init();
    void OnCreate() override;

private:
    BOUND(OvrenLocalEventLogManager)
    bool IsNew(const std::string& key) { return li_key.insert(key).second; }

    static inline Handle<OvrenLocalEventLogManager> instance_;
    std::set<std::string> li_key;
    std::optional<Attribution> attribution;
};
