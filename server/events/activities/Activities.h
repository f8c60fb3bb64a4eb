#pragma once
#include "gds/ActTask.h"
#include "gds/ActivityCenter.h"
#include "rules/ActivityType.h"
#include "rules/SystemMailId.h"
#include "server/events/shop/Purchases.h"
#include "server/host/Handler.h"

namespace server {

int64_t WorldBirth(World& world);  // returns the midnight at which the world's first day began
int WeekOfWorld(World& world, int64_t time);  // returns the number of weeks before this time; seasons begin with a week
int DayInGame(Player& player);  // returns the number of the player's day, counted from 1
// Returns the new hero whose shards the player gets with the last gift of the day of the current seven; 0 for none.
int HeroOfDailyGifts(Player& player);

// Activities are events that run for some days, such as contests. A run is the period in which an activity takes place
// once, from midnight to midnight. A repeating activity has many runs.
struct ActivityRun {
    int64_t start = 0, end = 0;
    int season = 0;  // number of the run, counted from 1

    // Returns the run with the number `season`. A repeating activity runs at the same time for all players. An activity
    // with a single run begins a number of days after the player's first day.
    static ActivityRun Of(Player& player, const Ovren::GDS::ActivityCenter& row, int season);
    // Returns the activity's current run, or its next one if none is going on. Returns nothing if the activity won't
    // run again.
    static std::optional<ActivityRun> Next(Player& player, const Ovren::GDS::ActivityCenter& row);
};

// Returns the runs that are open to the player today or begin within this number of days, today included.
std::vector<Ref<Msg::ActivityDateInfo>> ActivitiesWithin(Player& player, int days);

// The server's own data about a player's part in one run of an activity. Clients don't get it.
struct Standing {
    int id = 0;
    // The part of the player's totals that doesn't count for the activity, one number for each of its tasks. For
    // example, monsters don't count that were beaten before the activity began, or that were rewarded already.
    std::vector<int64_t> before;
    // If `count` counts days: the last day that was counted. If the activity gives new tasks every few hours: the start
    // of the period to which the current tasks belong. If new tasks open each week: the last day on which it was
    // checked.
    int64_t since = 0;
    // Only for contests that give points when one of the player's statistics grows, such as the levels of beaten
    // husks: the statistic's value when the player last got points for it.
    int64_t measured = 0;
    // Depends on the activity: the number of days on which the player has played, the number of the last reward that
    // was mailed for the player's score, 1 once the player has been told that the last day has begun, or the number of
    // the recruitment that brings a skin for the titan at the latest.
    int count = 0;
    std::vector<int> trades;  // ids of the exchanges that the player has made, one entry for each time
    BOUND_RECORD(Standing)
};

// A player's part in one run of an activity.
struct Participation {
    Player& player;
    const Ovren::GDS::ActivityCenter& row;
    Msg::ActivityInfo& info;
    Standing& standing;

    static bool IsListed(Player& player, int id);
    // Returns the player's part in the activity. Throws a Refusal if the activity isn't in the player's list.
    static Participation In(Player& player, int id);
    bool IsRunning() const { return info.startTime <= player.Now() && player.Now() < info.endTime; }
    std::vector<Ref<Ovren::GDS::ActTask>> TaskRows() const;
    void Tell() const { player.Push(info); }
};

// Says what activities of one type do. Players don't see activities of a type that has no ActivityKind:
//     static const ActivityKind drops(ActivityType::Drops, {.progress = [](const Participation& part) { … }});
struct ActivityKind {
    using Step = std::function<void(const Participation& part)>;
    struct Steps {
        Step begin;  // prepares the activity when it appears in the player's list
        // Updates what the player has reached in a running activity. Called when the player enters the game, when a day
        // begins, and after each change of the player's progress.
        Step progress;
        // Computes values that only the client shows, such as the player's rank. Called when a client requests the
        // record of a running activity.
        Step look;
        Step end;
        // Returns whether a run would bring the player nothing new. Then it isn't listed for the player.
        std::function<bool(Player& player, int activity)> isUseless;
    };
    ActivityKind(int type, Steps steps);
};

// Draws whether a player who has just recruited a hero also gets a skin for the titan. Returns the item that brings the
// skin; 0 means none.
int DrawTitanSkin(Player& player);

// ---- For activities whose tasks are in the table ActTask

void BeginTasks(const Participation& part);  // gives the player the activity's tasks; only progress from now on counts
void AdvanceTasks(const Participation& part);
void MailWhatWaits(const Participation& part);

using ItemPairs = std::vector<std::vector<int32_t>>;
std::vector<Ref<Msg::RewardInfo>> AsRewards(const ItemPairs& items);

void MailPairs(Player& player, SystemMailId::Id mail, std::vector<std::string> words, const ItemPairs& items);

}  // namespace server
