#pragma once
#include "gds/ActTask.h"
#include "gds/ActivityCenter.h"
#include "msg/activity.h"
#include "rules/ActivityType.h"
#include "rules/SystemMailId.h"
#include "server/events/shop/Purchases.h"
#include "server/host/Handler.h"

namespace server {

int64_t WorldBirth(World& world);  // the midnight at which its first day began

// One of the times that an activity runs. It begins and ends at midnight.
struct ActivityRun {
    int64_t start = 0, end = 0;
    int season = 0;  // counted from 1

    // What comes again goes by the world's calendar, what comes once by the day on which the player began.
    static ActivityRun Of(Player& player, const Ovren::GDS::ActivityCenter& row, int season);
    static std::optional<ActivityRun> Next(Player& player,
                                           const Ovren::GDS::ActivityCenter& row);  // that has not ended
};

// What the server keeps of a player in a run, beside what his client sees.
struct Standing {
    int id = 0;
    std::vector<int64_t> before;  // for each task, how far he was when it began
    int64_t since = 0;            // when the tasks began, or the last day that was counted
    int64_t measured = 0;         // what his points are counted from
    int count = 0;                // days on which he came, or marks that he has reached
    std::vector<int> trades;      // the offers that he took, once for each time
    BOUND_RECORD(Standing)
};

// A player in the run of an activity.
struct Participation {
    Player& player;
    const Ovren::GDS::ActivityCenter& row;
    Msg::ActivityInfo& info;
    Standing& standing;

    static bool IsListed(Player& player, int id);
    static Participation In(Player& player, int id);  // refuses when it is not listed for him
    bool IsRunning() const { return info.startTime <= player.Now() && player.Now() < info.endTime; }
    std::vector<Ref<Ovren::GDS::ActTask>> TaskRows() const;
    void Tell() const { player.Push(info); }
};

// What a type of activities does. Types that nobody knows are in no list and no calendar:
//     static const ActivityKind drops(ActivityType::Drops, {.progress = [](const Participation& part) { … }});
struct ActivityKind {
    using Step = std::function<void(const Participation& part)>;
    struct Steps {
        Step begin;     // when it is listed
        Step progress;  // while it runs: whenever he has done something, and at midnight
        Step look;      // before he gets the record that he asked for
        Step end;
    };
    ActivityKind(int type, Steps steps);
};

int DrawTitanSkin(Player& player);  // for one call for heroes: the item that it brings besides, or 0

// ---- For kinds with tasks, which are the activity's rows of ActTask

void BeginTasks(const Participation& part);  // only what he does from now on counts
void AdvanceTasks(const Participation& part);
void MailWhatWaits(const Participation& part);

using ItemPairs = std::vector<std::vector<int32_t>>;
std::vector<Ref<Msg::RewardInfo>> AsRewards(const ItemPairs& items);

void MailPairs(Player& player, SystemMailId::Id mail, std::vector<std::string> words, const ItemPairs& items);

}  // namespace server
