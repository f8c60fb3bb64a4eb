// Simulates a sensible player who pays nothing and plays an hour a day. Prints the player's progress:
//
//     life [DAYS [DICE [FOLDER]]]
//
// If a folder is given, the player's world is kept there, so that a developer can go on with it. If it has a world
// already, that player lives on until day DAYS.
#include "Marches.h"
#include "battle/screen/UseSkill.h"
#include "gds/ActTask.h"
#include "gds/ActivityCenter.h"
#include "gds/DailyTaskBox.h"
#include "gds/Milepost.h"
#include "gds/PlayerLevel.h"
#include "gds/PlayerTech.h"
#include "gds/Vip.h"
#include "rules/ActivityType.h"
#include "rules/EffectId.h"
#include "rules/ItemId.h"
#include "server/hero/Titan.h"

namespace {

class SensiblePlayer : public Marches {
public:
    using Marches::Marches;

    void Live(int lastDay) {
        fmt::print(
            "day  ship  power  heroes  best hero       team  titan  mission  goals  taps  battles  in the city  with "
            "titan  "
            "{:<19} "
            " "
            "{}\n",
            "stores", "new buildings lacked");
        if (daysBefore > 0) {
            day_ = lastTold_ = daysBefore;
            calendar_.resize(daysBefore - 1);
            Note(daysBefore);  // so that nothing of this counts as new
            calendar_.back() = "";
        }
        for (day_ = daysBefore + 1; day_ <= lastDay; ++day_) {
            if (day_ == 1) {
                Do("ReNameC2S", Msg::ReNameC2S{.NewName = "Sensible"});
                Play(45);
            } else {
                PlayAt(7.5, 12);
            }
            PlayAt(12.5, day_ == 1 ? 20 : 12);
            PlayAt(18, 18);
            PlayAt(22, 15);
            Note(lastDay);
        }
        std::vector<std::string> waits;
        for (const auto& [reason, sessions] : longest_)
            if (sessions >= kSessions) waits.push_back(fmt::format("{} ({} days)", reason, sessions / kSessions));
        fmt::print("New buildings lacked for the longest time in a row: {}.\n", fmt::join(waits, ", "));
        for (size_t day = std::max(2, daysBefore + 1); day <= calendar_.size(); ++day) {
            std::string news = calendar_[day - 1];
            const size_t first = day;
            for (; day > kFirstWeeks && day % 7 != 0 && day < calendar_.size(); ++day) news += calendar_[day];
            fmt::print("{:>7}:{}\n", first == day ? fmt::to_string(day) : fmt::format("{}-{}", first, day), news);
        }
        std::vector<std::string> open;
        for (const auto& [text, days] : openTasks_) open.push_back(fmt::format("{} ({})", text, fmt::join(days, " ")));
        fmt::print("Tasks that were still open at the end of the day: {}.\n", fmt::join(open, ", "));
        fmt::print("Nothing new came on days {}.\n", fmt::join(quietDays_, ", "));
        fmt::print("Chapters of the story ended on days {}.\n", fmt::join(chapters_, ", "));
        fmt::print("Heroes joined on days {}.\n", fmt::join(joined_, ", "));
        for (const auto& [quality, days] : lastStars_)
            fmt::print("Heroes of quality {} had their last star on days {}.\n", quality, fmt::join(days, ", "));
        std::vector<std::string> crew;
        for (const auto& hero : Best(6))
            crew.push_back(fmt::format("{} ({}, quality {})", hero->heroId % 100, hero->level, hero->qualityLevel));
        fmt::print("Best heroes: {}.\n", fmt::join(crew, ", "));
        // A reward that lies there unused is worth nothing to players any more.
        constexpr int kMany = 50;
        std::vector<std::string> bag;
        for (const auto& item : Of<Msg::BagList>().bagInfo)
            if (item->count >= kMany)
                bag.push_back(
                    fmt::format("{} {}", item->count, ItemNewManager::Instance()->GetDataByID(item->id)->GetIcon()));
        fmt::print("In the bag: {}.\n", fmt::join(bag, ", "));
    }

private:
    static constexpr int kSessions = 4;  // a day

    struct Stand {
        int ship = 0, hero = 0, quality = 0, team = 0, titan = 0, mission = 0;
        int withTitan = 0;  // power of the best team for missions
        int64_t power = 0;
        // How many times each store could pay the highest price of its resource.
        std::vector<double> piles;
    };

    void PlayAt(double hour, int minutes) {
        PassUntil(hour);
        Play(minutes);
    }
    void Play(int minutes) {
        Enter();
        LookAtMap();
        const int64_t end = Now() + minutes * 60;
        for (bool isFirst = true; Now() < end; isFirst = false) {
            isLeaving = Now() > end - 200;
            TendCity(isFirst ? 0.15 : 0.3);
            if (isFirst) {
                Raise();
                Learn();
                RaiseTitan();
                Ally();
                Appoint();
                Explore();
            }
            Fight(2);
            GatherForTask();
            Hunt();
            TakeRewards();
            Build();
            Pass(30);
        }
        isLeaving = true;
        Raise();
        Fight(5);
        FightRematches();
        FightByRules(2);
        Sweep();
        Raise();
        TendCity(0.4);
        Ally();
        VisitCities();
        Gather();
        Leave();

        ++waits_[waitsFor];
        inARow_ = waitsFor == waitedFor_ ? inARow_ + 1 : 1;
        waitedFor_ = waitsFor;
        longest_[waitsFor] = std::max(longest_[waitsFor], inARow_);
    }
    void TendCity(double shareForSoldiers) {
        Collect();
        TakeRewards();
        UseThings();
        Build();
        Study();
        Heal();
        Train(shareForSoldiers);
    }

    // ---- Rewards that the player collects

    void TakeRewards() {
        if (const auto gift = Of<Msg::OnlineRewardInfo>(); !gift.rewardData.empty() && gift.rewardTS <= Now())
            Do("GetOnlineReward", Msg::GetOnlineReward{});
        if (Of<Msg::RandEventInfo>().eventId > 0) Do("TriggerRandEvent", Msg::TriggerRandEvent{.ans = 1});
        if (!Of<Msg::VipInfo>().dailyReward) Do("GetVipDailyReward", Msg::GetVipDailyReward{});
        if (!Of<Msg::DailySignInfo>().sign) Do("GetSignReward", Msg::GetSignReward{});
        Do("GetSecondDayLoginReward", Msg::GetSecondDayLoginReward{});
        while (TakeTask()) continue;

        const auto today = Of<Msg::DailyTasks>();
        for (const auto& task : today.Tasks)
            if (task->State == TaskState::Done) Do("GetDailyTaskReward", Msg::GetDailyTaskReward{task->TaskId});
        for (const auto& [id, box] : DailyTaskBoxManager::Instance()->GetAllDataDict())
            if (box->GetBoxScore() <= today.Score && std::ranges::count(today.ScoreRewardIds, id) == 0)
                Do("GetDailyScoreReward", Msg::GetDailyScoreReward{id});
        for (int level = 1; level <= Ship(); ++level)
            if (std::ranges::count(Of<Msg::GrowthRoadInfo>().gotIds, level) == 0)
                Do("GetGrowthRoadReward", Msg::GetGrowthRoadReward{level});
        const auto pass = Of<Msg::PlayerWarPassInfo>();
        if (std::ranges::any_of(pass.Box, [&](const auto& box) { return !box->Got && pass.CurScore >= box->Score; }))
            Do("WarPassGetAllBox", Msg::WarPassGetAllBox{});
        for (const auto& activity : Of<Msg::ActivityCenterData>().activity) {
            for (const auto& task : activity->Tasks)
                if (task->State == TaskState::Done)
                    Do("GetActivityTaskReward", Msg::GetActivityTaskReward{task->TaskId, activity->id});
            if (activity->type == ActivityType::SevenDaysActivity && activity->boxCount > 0 &&
                Now() >= activity->startTime + 5 * server::kDay)
                Do("GetActivityTaskBox", Msg::GetActivityTaskBox{activity->id});
            if (activity->type == ActivityType::Share && !activity->isFinish)
                Do("GetShareReward", Msg::GetShareReward{activity->id});
        }
        TradePacks();
        if (std::exchange(milestonesSeen_, day_) != day_) {
            Do("GetMilestoneList", Msg::GetMilestoneList{});
            for (const auto& [id, row] : MilepostManager::Instance()->GetAllDataDict())
                Do("MilestoneGetReward", Msg::MilestoneGetReward{id});
        }
        Msg::RecvItem mails;
        for (const auto& mail : Of<Msg::MailList>().Mails)
            if (mail->AttachmentState == 1) mails.id.push_back(mail->Id);
        if (!mails.id.empty()) Do("RecvItem", mails);
    }
    // While an exchange is open, trades for new heroes, for resources that the builders lack and for relics, and trades
    // away what the player has in plenty, and shards once all heroes have their last stars. Amber is for the
    // titan's platings first.
    void TradePacks() {
        static constexpr int kOfAColour = 100, kRelics = 63'015;                 // items of equipment, by colour
        static constexpr int kCometTrail = 5'009'101, kFirstPart = 6'300'000;
        static constexpr int kTooMany = 1'000;                                   // of these, the player trades any
        static constexpr Resource kInPacks[] = {Energy, Metal, Velium, Aether};  // as the packs are numbered
        const auto stock = Stock(), dearest = Dearest();
        const auto events = Of<Msg::ActivityCenterData>().activity;
        bool savesAmber = false;
        for (const auto& [id, trade] : ActTaskManager::Instance()->GetAllDataDict()) {
            const auto canPay = [&] {
                return std::ranges::all_of(trade->GetExchangeItems(),
                                           [&](const auto& cost) { return Count(cost[0]) >= cost[1]; });
            };
            if (trade->GetExchangeItems().empty() ||
                std::ranges::none_of(events, [&](const auto& event) { return event->id == trade->GetActId(); }))
                continue;
            const int price = trade->GetExchangeItems()[0][0];
            const bool isPlating = IsMissingPlating(trade->GetReward()[0][0]);
            // Skips what the server would refuse: that takes long, because the server then reads all records anew.
            if (refusedTrades_[id] == day_ || !canPay() || (price == ItemId::Amber && savesAmber && !isPlating)) {
                savesAmber |= isPlating;
                continue;
            }
            const bool isPack = price >= ItemId::Energy1K && price < ItemId::SpeedUpMarch25;
            const int goods = trade->GetReward()[0][0];
            const bool isLacking = goods >= ItemId::Energy1K && goods < ItemId::SpeedUpMarch25 &&
                                   waitsFor == kResources[kInPacks[(goods - ItemId::Energy1K) / 100]];
            const auto isPlenty = [&](Resource type) { return stock[type] > dearest[type]; };
            const bool isRelic = goods / kOfAColour == kRelics;
            const bool isForAllHeroes =
                std::ranges::count(ServerConfigManager::Instance()->GetCurrencyHeroFragment(), price) > 0;
            const bool isForHeroes = isForAllHeroes ? HasAllStars(price) : isRelic;
            const bool isNewHero =
                std::ranges::any_of(HeroNewManager::Instance()->GetAllDataDict(), [&](const auto& row) {
                    return row.second->GetIsPlayer() && row.second->GetHeroFragment() == goods && !Find(row.first);
                });
            // Players get more trails than there are weeks, and old parts of equipment have no other use.
            const bool isLeftOver = price == kCometTrail || (price > kFirstPart && price < kRelics * kOfAColour);
            while (canPay() && refusedTrades_[id] != day_ &&
                   (isPlating || isLeftOver || isForHeroes || isLacking ||
                    (!isForAllHeroes && Count(price) > kTooMany) || (isNewHero && Count(goods) == 0) ||
                    (isPack && isPlenty(kInPacks[(price - ItemId::Energy1K) / 100]))))
                if (!Do("DoExchangeItem", Msg::DoExchangeItem{trade->GetActId(), id})) refusedTrades_[id] = day_;
        }
    }
    bool IsMissingPlating(int item) {
        return server::ItemEffect::Of(item).first == ItemEffectId::TitanSkin &&
               !With([=](Player& self) { return server::Titan(self).HasSkin(item); });
    }
    // Claims the reward of a main task or of the story. Returns false if none is done.
    bool TakeTask() {
        for (const auto& task : Of<Msg::MainTasks>().Tasks)
            if (task->State == TaskState::Done && Do("GetMainTaskReward", Msg::GetMainTaskReward{task->TaskId, 1})) {
                ++goals_;
                return true;
            }
        const auto story = Of<Msg::StoryTasks>();
        for (const auto& task : story.Tasks)
            if (task->State == TaskState::Done && Do("GetMainTaskReward", Msg::GetMainTaskReward{task->TaskId, 2}))
                return true;
        const bool isWhole =
            std::ranges::all_of(story.Tasks, [](const auto& task) { return task->State == TaskState::Taken; });
        if (story.Tasks.empty() || !isWhole || story.ChapterRewardGot ||
            !Do("GetChapterReward", Msg::GetChapterReward{}))
            return false;
        chapters_.push_back(day_);
        return true;
    }

    // Uses chests and similar items, and spends crystals on VIP points, then on heroes. Saves some crystals for the
    // ship.
    void UseThings() {
        const int vip = Of<Msg::VipInfo>().vipLv;
        if (day_ % 7 == 0 && std::exchange(trailSince_, day_) != day_ && Count(ItemId::CometTrail) > 0)
            Use(ItemId::CometTrail, 1);
        for (const auto& item : Of<Msg::BagList>().bagInfo) {
            const int effect = ItemNewManager::Instance()->GetDataByID(item->id)->GetEffect()[0][0];
            if (effect == ItemEffectId::Chest || effect == ItemEffectId::PlayerExp || effect == ItemEffectId::VipPoints)
                Use(item->id, item->count);
            if (effect == ItemEffectId::TitanSkin) PutOn(item->id);
            if (item->id == ItemId::SecondBuilder && vip < 5 && FreeBuilders() < 1)
                Do("QuickUseItems", Msg::QuickUseItems{.quickUseId = 15, .items = {{ItemId::SecondBuilder, 1}}});
        }
        const int ship = Ship(), saving = ship < 10 || ship >= kLastWithParts ? 0 : 8'000;
        while (Of<Msg::VipInfo>().vipLv < 5 && Crystals() >= PriceOf(ItemId::VipPoints500) + saving / 5 &&
               Buy(ItemId::VipPoints500))
            Use(ItemId::VipPoints500, 1);
        if (vip < 5) return;
        // Once all heroes have their last stars, calls bring only supplies, and higher VIP levels are worth more.
        const int wanted =
            std::ranges::all_of(
                Of<Msg::HeroInfo>().heros,
                [](const auto& hero) { return hero->star == ServerConfigManager::Instance()->GetHeroStarMax(); })
                ? static_cast<int>(VipManager::Instance()->GetAllDataDict().size())
                : 10;
        while (Of<Msg::VipInfo>().vipLv < wanted && Crystals() >= PriceOf(ItemId::VipPoints2K) + saving &&
               Buy(ItemId::VipPoints2K))
            Use(ItemId::VipPoints2K, 1);
        while (Of<Msg::VipInfo>().vipLv >= wanted && Crystals() >= 3'000 + saving)
            if (!Do<Msg::UpdateItemData>("RecruitHero", Msg::RecruitHero{.type = 1, .count = 10})) break;
    }

    // Puts a plating on the titan.
    void PutOn(int plating) {
        constexpr int kSkins = 200;  // the lists of items for the titan's skins begin behind this one
        const auto skin = static_cast<int32_t>(server::ItemEffect::Of(plating).second);
        if (Do("QuickUseItems", Msg::QuickUseItems{.quickUseId = kSkins + skin, .items = {{plating, 1}}}))
            Do("ChangeTitanSkin", Msg::ChangeTitanSkin{.skinId = skin});
    }

    // Talents in their order, and the skills that they bring.
    void Learn() {
        const auto level = PlayerLevelManager::Instance()->GetDataByID(Of<Msg::PlayerInfo>().level);
        int left = level ? level->GetTotalTalent() : 0;
        Msg::TalentPage page{.PageId = 1};
        for (const auto& each : Of<Msg::TalentInfo>().Pages)
            if (each->PageId == 1) page.Points = each->Points;
        for (const auto& [id, points] : page.Points) left -= points;
        const auto has = [&](int id) { return page.Points.Contains(id) ? page.Points[id] : 0; };
        const auto isFull = [&](int id) {
            const auto talent = PlayerTechManager::Instance()->GetDataByID(id);
            return !talent || has(id) >= talent->GetMaxLevel();
        };
        const bool isNew = left > 0;
        for (const auto& [id, talent] : PlayerTechManager::Instance()->GetAllDataDict()) {
            const auto& before = talent->GetPrePlayerTech();
            const int some = std::min(left, talent->GetMaxLevel() - has(id));
            if (some < 1 || !(before.empty() || std::ranges::any_of(before, isFull))) continue;
            page.Points.Set(id, has(id) + some);
            left -= some;
        }
        if (isNew) Do("TalentPage", page);
        for (const int skill : {1, 2, 3, 5})
            Do<Msg::UsePlayerActiveSkillResult>("UsePlayerActiveSkill", Msg::UsePlayerActiveSkill{skill});
    }

    // ---- The diary

    void Note(int lastDay) {
        Stand stand{.ship = Ship(),
                    .titan = Of<Msg::TitanInfo>().level,
                    .mission = lastWon,
                    .power = Of<Msg::PlayerTgS2C>().FightPower};
        std::string& news = calendar_.emplace_back();
        const auto isNew = [&](auto& known, const auto& thing, std::string_view kind) {
            if (known.insert(thing).second) fmt::format_to(std::back_inserter(news), " {} {}", kind, thing);
        };
        isNew(ships_, stand.ship, "ship");
        for (const auto& [mission, share] : Victories())
            if (victories_.insert(mission).second)
                news += IsRematch(mission) ? fmt::format(" rematch {} ({}%)", mission, share)
                                           : fmt::format(" mission {}", mission);
        for (const auto& hero : Of<Msg::HeroInfo>().heros) {
            if (!known_.contains(hero->heroId % 100)) joined_.push_back(day_);
            isNew(known_, hero->heroId % 100, "hero");
            stand.hero = std::max(stand.hero, hero->level);
            stand.quality = std::max(stand.quality, hero->qualityLevel);
            if (hero->star == ServerConfigManager::Instance()->GetHeroStarMax() &&
                complete_.insert(hero->heroId).second)
                lastStars_[HeroNewManager::Instance()->GetDataByID(hero->heroId)->GetQuality()].push_back(day_);
        }
        for (const auto& event : Of<Msg::ActivityCenterData>().activity) {
            isNew(events_, ActivityCenterManager::Instance()->GetDataByID(event->id)->GetActivityTitle(), "");
            for (const auto& task : event->Tasks)  // what the weeks of old enemies ask for beside battles
                if (const auto row = ActTaskManager::Instance()->GetDataByID(task->TaskId);
                    row && row->GetDescribe().find(".Step") != std::string::npos)
                    isNew(events_, row->GetDescribe(), "");
        }
        if (!chapters_.empty() && chapters_.back() == day_) news += " story";
        for (const auto& task : Of<Msg::DailyTasks>().Tasks)
            if (const auto row = DailyTaskManager::Instance()->GetDataByID(task->TaskId);
                row && task->State == TaskState::Running)
                openTasks_[row->GetDescribe()].push_back(day_);
        if (news.empty() && day_ <= kFirstWeeks) quietDays_.push_back(day_);
        std::set<int> team;
        for (const auto& hero : BestTeam()) team.insert(hero->heroId % 100);
        if (day_ > 1) isNew(teams_, fmt::format("{}", fmt::join(team, "+")), "team");
        for (const auto& hero : Best(3)) stand.team += HeroValues::CombatValueOf(*hero);
        stand.withTitan = Heroes::PowerOf(BestTeam()) + Of<Msg::TitanInfo>().power;
        const auto stock = Stock(), dearest = Dearest();
        for (int type = Metal; type < Resources; ++type)
            stand.piles.push_back(static_cast<double>(stock[type]) / dearest[type]);
        if (day_ <= 3 || day_ == 5 || day_ % 7 == 0 || day_ == lastDay) Tell(stand);
    }
    void Tell(const Stand& stand) {
        std::string reasons;
        int sessions = 0;
        for (const auto& [reason, count] : waits_) sessions += count;
        for (const auto& [reason, count] : waits_)
            reasons += fmt::format("{}{} {}%", reasons.empty() ? "" : ", ", reason, 100 * count / sessions);
        waits_.clear();
        const int days = std::max(1, day_ - std::exchange(lastTold_, day_));
        int taps = 0, inCity = 0;
        for (const auto& [route, count] : orders) {
            taps += count;
            if (kCityWork.contains(route)) inCity += count;
        }
        fmt::print(
            "{:3}  {:4}  {:4}K  {:6}  {:2}, quality {:2}  {:5}  {:5}  {:7}  {:5}  {:4}  {:7.1f}  {:11}  {:10}  {:<19}  "
            "{}\n",
            day_, stand.ship, stand.power / 1000, joined_.size(), stand.hero, stand.quality, stand.team, stand.titan,
            stand.mission, std::exchange(goals_, 0), taps / days, static_cast<double>(orders["EndPve"]) / days,
            inCity / days, stand.withTitan, fmt::format("{:.1f}", fmt::join(stand.piles, " ")), reasons);
        orders.clear();
        std::fflush(stdout);
    }
    // Returns the highest price of any building or technology, for each resource.
    static std::vector<int64_t> Dearest() {
        std::vector<int64_t> most(Resources, 1);
        for (const auto& [id, row] : BuildingLevelManager::Instance()->GetAllDataDict())
            for (size_t type = Metal; type < std::min<size_t>(Resources, row->GetCostRSS().size()); ++type)
                most[type] = std::max<int64_t>(most[type], row->GetCostRSS()[type]);
        for (const auto& [id, tech] : LibiaryTechManager::Instance()->GetAllDataDict()) {
            const auto costs = {&tech->GetCostR1(), &tech->GetCostR2(), &tech->GetCostR3(), &tech->GetCostR4()};
            for (size_t type = Metal; const auto* levels : costs) {
                for (const int64_t cost : *levels) most[type] = std::max(most[type], cost);
                ++type;
            }
        }
        return most;
    }

    // What begins something in the city that takes time.
    inline static const std::set<std::string_view> kCityWork{"CreateBuilding", "InjuredSoldiers", "Research",
                                                             "TrainTroops", "UpgradeBuilding"};
    int day_ = 0, milestonesSeen_ = 0;      // the last day on which the player looked at the milestones
    int trailSince_ = 0;                    // the last day on which the player gave the marches a new trail
    std::map<int, int> refusedTrades_;      // the day on which the server has last refused an exchange, by its id
    std::vector<int> chapters_;             // the days on which the player has ended a chapter of the story
    int lastTold_ = 0;                      // day of the last report
    static constexpr int kFirstWeeks = 70;  // days on which nearly each should bring something new
    std::vector<int> quietDays_;            // those that brought nothing new
    std::map<std::string, std::vector<int>> openTasks_;  // days on which a task of the day was left, by its text
    std::vector<std::string> calendar_;                  // what was new on each day
    std::set<std::string> events_;                       // the titles of all events that the player has seen
    std::set<std::string> teams_;                        // the three heroes of each team that has been the best one
    std::set<int> ships_, victories_;  // levels of the ship, and missions, that the player has reached
    int goals_ = 0;          // tasks completed since the last report, without those of a day, a chapter or an event
    std::string waitedFor_;  // the reason why the builders waited at the end of the last session
    int inARow_ = 0;         // number of sessions in a row that ended with this reason
    // By reason: number of sessions since the last report, and the longest row of them.
    std::map<std::string, int> waits_, longest_;
    std::set<int> known_;                        // heroes who have joined
    std::vector<int> joined_;                    // the days on which heroes joined
    std::set<int> complete_;                     // heroes with all stars
    std::map<int, std::vector<int>> lastStars_;  // the days on which they became so, by quality
};

}  // namespace

int main(int argc, char** argv) {
    // Shows errors, because the result is wrong if a part of the server fails. Only the daily copy of the world always
    // fails: Account locks the world's file.
    engine::SetLogSink([](LogLevel level, std::string_view line) {
        if (level == LogLevel::Error && !line.starts_with("the copy of the world")) fmt::print(stderr, "{}\n", line);
    });
    const auto wish = [&](int place, int usual) { return argc > place ? std::atoi(argv[place]) : usual; };
    const int days = wish(1, 60);
    std::make_unique<SensiblePlayer>(wish(2, 1), days, argc > 3 ? argv[3] : "")->Live(days);
}
