#pragma once
#include "gds/ActTask.h"
#include "gds/ActivityCenter.h"
#include "msg/activity.h"
#include "rules/ActivityType.h"
#include "rules/SystemMailId.h"
#include "server/events/shop/Purchases.h"
#include "server/host/Handler.h"

namespace server {

int64_t WorldBirth(World& world);  // returns the midnight at which the world's first day began

// The period in which an activity takes place once, from midnight to midnight. A repeating activity has many of them.
struct ActivityRun {
    int64_t start = 0, end = 0;
    int season = 0;  // counted from 1

    // Returns a season's run. Repeating activities follow the world's calendar. Single ones count from the player's
    // first day.
    static ActivityRun Of(Player& player, const Ovren::GDS::ActivityCenter& row, int season);
    // Returns the current run, or the next one.
    static std::optional<ActivityRun> Next(Player& player, const Ovren::GDS::ActivityCenter& row);
};

// The player's data about one run of an activity that only the server needs.
struct Standing {
    int id = 0;
    std::vector<int64_t> before;  // for each task, the player's progress when the task began
    int64_t since = 0;            // when the tasks began, or the last day that was counted
    int64_t measured = 0;         // the value from which the player's points are counted
    int count = 0;                // days on which the player has logged in, or marks that have been reached
    std::vector<int> trades;      // ids of the offers that the player has taken, one entry for each time
    BOUND_RECORD(Standing)
};

// A player's part in one run of an activity.
struct Participation {
    Player& player;
    const Ovren::GDS::ActivityCenter& row;
    Msg::ActivityInfo& info;
    Standing& standing;

    static bool IsListed(Player& player, int id);
    static Participation In(Player& player, int id);  // refuses if the activity isn't listed for the player
    bool IsRunning() const { return info.startTime <= player.Now() && player.Now() < info.endTime; }
    std::vector<Ref<Ovren::GDS::ActTask>> TaskRows() const;
    void Tell() const { player.Push(info); }
};

// What a type of activity does. Activities of unknown types are in no list and no calendar:
//     static const ActivityKind drops(ActivityType::Drops, {.progress = [](const Participation& part) { … }});
struct ActivityKind {
    using Step = std::function<void(const Participation& part)>;
    struct Steps {
        Step begin;     // when the activity appears in the player's list
        Step progress;  // while the activity runs: after each action of the player, and at midnight
        Step look;      // before the client gets the activity's record that it has requested
        Step end;
    };
    ActivityKind(int type, Steps steps);
};

// Draws whether a call for heroes also brings a titan skin. Returns the skin's id, or 0 for none.
int DrawTitanSkin(Player& player);

// ---- For kinds with tasks, which are the activity's rows of ActTask

void BeginTasks(const Participation& part);  // begins the tasks; only what the player does afterwards counts
void AdvanceTasks(const Participation& part);
void MailWhatWaits(const Participation& part);

using ItemPairs = std::vector<std::vector<int32_t>>;
std::vector<Ref<Msg::RewardInfo>> AsRewards(const ItemPairs& items);

void MailPairs(Player& player, SystemMailId::Id mail, std::vector<std::string> words, const ItemPairs& items);

}  // namespace server
