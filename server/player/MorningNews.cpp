#include "server/player/MorningNews.h"

#include "gds/HeroNew.h"
#include "gds/ItemNew.h"
#include "gds/LibiaryTech.h"
#include "rules/BuildType.h"
#include "rules/BuildingRules.h"
#include "rules/GuideId.h"
#include "rules/HeroStatus.h"
#include "rules/OwnNoticeId.h"
#include "rules/Weekday.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/City.h"
#include "server/events/activities/Activities.h"
#include "server/hero/Heroes.h"
#include "server/hero/SecondDay.h"
#include "server/host/Phrases.h"
#include "server/social/BotPhrases.h"

namespace server {

namespace {

using Runs = std::vector<Ref<Msg::ActivityDateInfo>>;

// Level of the main ship, the central building of the city, from which on the greeting is shorter and comes less often.
constexpr int kKnowsMornings = 10;
constexpr int64_t kLongAbsence = 7 * kDay;  // seconds after which the greeting says that the player was missed
constexpr int kDaysWithRemarks = 14;  // days of a player on which each greeting has a remark; later, one a week does

// Returns the text with this key. The parts replace its gaps {0}, {1} and so on.
template <class... Parts>
std::string Fill(const std::string& key, bool isArabic, const Parts&... parts) {
    return fmt::format(fmt::runtime(PhraseFor(key, isArabic)), parts...);
}

// Returns a picture for the beginning of a line, as the client's LinkImageText reads it. The client leaves a gap behind
// it.
std::string Picture(std::string_view sprite, std::string_view atlas) {
    return fmt::format("<quad name={} atlas={} sizeWidth=44 sizeHeight=44 />", sprite, atlas);
}

std::string FirstSentenceOf(const std::string& text) {
    const size_t end = text.find(". ");
    return end == std::string::npos ? text : text.substr(0, end + 1);
}

const char* Comma(bool isArabic) { return isArabic ? "، " : ", "; }

Ref<Ovren::GDS::ActivityCenter> RowOf(const Msg::ActivityDateInfo& run) {
    return ActivityCenterManager::Instance()->GetDataByID(run.id);
}

std::string TitleOf(const Msg::ActivityDateInfo& run, bool isArabic) {
    return PhraseFor(RowOf(run)->GetActivityTitle(), isArabic);
}

// Returns the name of the first item that the activity shows as a prize.
std::string PrizeOf(const Msg::ActivityDateInfo& run, bool isArabic) {
    return PhraseFor(ItemNewManager::Instance()->GetDataByID(RowOf(run)->GetRewardDisplay().at(0))->GetName(),
                     isArabic);
}

// Returns whether the run belongs to a season: each has tasks and traders that stay for four weeks.
bool IsOfSeason(const Msg::ActivityDateInfo& run) {
    constexpr int kDaysOfSeason = 28;
    return RowOf(run)->GetLastDay() == kDaysOfSeason;
}

bool IsSeason(const Msg::ActivityDateInfo& run) {
    return IsOfSeason(run) && RowOf(run)->GetType() == ActivityType::OperatorTasks;
}

// Returns the runs of the next days that the guide may mention. Activities that ask players to buy something or to call
// heroes are missing. Otherwise the guide would also announce their last days, and so put players under pressure.
Runs NewsWithin(Player& player, int days) {
    Runs runs = ActivitiesWithin(player, days);
    std::erase_if(runs, [](const auto& run) {
        const int type = RowOf(*run)->GetType();
        return type == ActivityType::RewardsActivity || type == ActivityType::DrawCardSkin;
    });
    return runs;
}

// Returns the titles of the events that begin on this day, apart from the season.
std::string EventsFrom(const Runs& runs, int64_t midnight, bool isArabic) {
    std::string titles;
    for (const auto& run : runs)
        if (run->startTime == midnight && !IsOfSeason(*run))
            titles += (titles.empty() ? "" : Comma(isArabic)) + TitleOf(*run, isArabic);
    return titles;
}

// Returns the name of the hero who comes with the last gift of the day in this row; empty if the player has that hero.
std::string NextGuest(Player& player, bool isArabic) {
    const int id = HeroOfDailyGifts(player);
    const auto hero = HeroNewManager::Instance()->GetDataByID(id);
    return hero && !Heroes(player).Has(id) ? PhraseFor(hero->GetHeroName(), isArabic) : "";
}

// Returns something to look forward to, or what the player could miss today; empty if there is nothing.
std::string Hint(Player& player, const Runs& runs, bool isArabic) {
    const int titanAppears = BuildingTypeManager::Instance()->GetDataByID(BuildType::Assembly)->GetUnlockLV();
    if (City(player).ShipLevel() < titanAppears) return Fill("Notice.Away.Goal", isArabic, titanAppears);
    std::vector<std::string> hints;
    if (const std::string guest = NextGuest(player, isArabic); !guest.empty())
        hints.push_back(Fill("Notice.Week.Hero", isArabic, guest));
    for (const auto& run : runs)
        if (run->startTime <= player.Now() - kDay && run->endTime <= player.Now() + kDay)
            hints.push_back(Fill("Notice.Away.LastDay", isArabic, TitleOf(*run, isArabic)));
    return hints.empty() ? "" : hints[DayInGame(player) % hints.size()];
}

// Returns whether a greeting is due: each morning, and in the first days whenever the player was away for long.
bool IsGreetingDue(Player& player) {
    constexpr int64_t kLongAway = 5 * 3600;
    const int64_t lastSeen = LastSeen(player.world, player.uid);
    if (lastSeen == 0 || player.Now() - lastSeen < kLongAway) return false;
    return City(player).ShipLevel() < kKnowsMornings || lastSeen / kDay < player.Now() / kDay;
}

}  // namespace

Ref<Msg::Notice> Greet(Player& player, bool isArabic) {
    if (!IsGreetingDue(player)) return nullptr;
    const bool isNew = City(player).ShipLevel() < kKnowsMornings;
    std::string text = HasChosenName(player) ? Fill("Notice.Away.HelloName", isArabic, NameOf(player.world, player.uid))
                                             : PhraseFor("Notice.Away.Hello", isArabic);
    constexpr int kRemarks = 14;
    const auto& night = player.Get<FinishedAlone>();
    const int day = DayInGame(player), remarks = day <= kDaysWithRemarks ? day : day / 7;
    const bool hasRemark = day <= kDaysWithRemarks || WeekOfWorld(player.world, LastSeen(player.world, player.uid)) <
                                                          WeekOfWorld(player.world, player.Now());
    const bool wasLongAway = player.Now() - LastSeen(player.world, player.uid) > kLongAbsence;
    if (wasLongAway)
        text += " " + PhraseFor("Notice.Away.Long", isArabic);
    else if (!isNew && hasRemark && night.raiders.empty())
        text += " " + PhraseFor(fmt::format("Notice.Remark.{}", remarks % kRemarks + 1), isArabic);
    const bool hasNewHero = IsSecondDayGiftReady(player);
    if (hasNewHero) text += " " + PhraseFor("Notice.Away.Hero", isArabic);
    int told = 0;
    const auto tell = [&](const std::string& picture, const char* key, const auto&... parts) {
        // Newcomers read all news of the night in one paragraph: the client puts the plan for the day behind that.
        text += (isNew && told > 0 ? "\n" : "\n\n") + picture + Fill(key, isArabic, parts...);
        ++told;
    };
    const auto name = [&](const char* icon, const char* key, const std::vector<int64_t>& players) {
        constexpr size_t kMaxNames = 3;
        std::string names;
        for (const int64_t uid : players | std::views::take(kMaxNames))
            names += (names.empty() ? "" : Comma(isArabic)) + NameOf(player.world, uid);
        if (players.size() > kMaxNames) names += fmt::format(" +{}", players.size() - kMaxNames);
        if (!names.empty()) tell(Picture(icon, "event_icon"), key, names);
    };

    name("task_1606", "Notice.Away.Raided", night.raiders);
    std::vector<std::string> built;
    for (const int32_t id : night.levels)
        if (const auto type = BuildingTypeManager::Instance()->GetDataByID(BuildingRules::TypeOf(id)))
            built.push_back(Picture(type->GetIcon(), "building_icon") + Fill("Notice.Away.Level", isArabic,
                                                                             PhraseFor(type->GetName(), isArabic),
                                                                             BuildingRules::LevelOf(id)));
    if (!built.empty()) tell("", "Notice.Away.Built", fmt::format("{}", fmt::join(built, isArabic ? "؛ " : "; ")));
    if (const auto tech = isNew ? LibiaryTechManager::Instance()->GetDataByID(night.research) : nullptr)
        tell(Picture("task_1201", "event_icon"), "Notice.Away.Researched",
             PhraseFor(tech->GetLibiaryTechName(), isArabic),
             FirstSentenceOf(PhraseFor(tech->GetLibiaryTechDesc(), isArabic)));
    const auto explored = std::ranges::count(player.Get<Msg::ArchaeologysTaskList>().Tasks,
                                             ArchaeologysTaskState::canGetReward, &Msg::ArchaeologysTask::State);
    if (isNew && explored > 0) tell(Picture("task_1304", "event_icon"), "Notice.Away.Explored", explored);
    if (isNew) {
        name("task_1602", "Notice.Away.Helped", night.helpers);
        City city(player);
        constexpr int kMetal = 1, kEnergy = 2, kThousand = 1000;
        const int64_t metal = city.AmountInMines(kMetal) / kThousand, energy = city.AmountInMines(kEnergy) / kThousand;
        if (metal > 0 && energy > 0) tell(Picture("item_metal", "item_icon"), "Notice.Away.Mined", metal, energy);
    }

    City(player).Resources();  // feeds the troops until now
    constexpr int64_t kMillion = 1'000'000;
    constexpr int kMaxToldBefore = 1;  // leaves room for the events
    constexpr int kMeals = 10;
    // Without the second summand, players who come every ten days, or once a month, would always read the same text.
    const int meal = (day + day / kMeals) % kMeals + 1;
    if (night.eaten >= kMillion && told <= kMaxToldBefore)
        tell(Picture("item_energy", "item_icon"), fmt::format("Notice.Away.Eaten{}", meal).c_str(),
             fmt::format("{:.1f}", static_cast<double>(night.eaten) / kMillion));

    const Runs runs = NewsWithin(player, 1);
    const int64_t today = player.Now() / kDay * kDay, lastSeen = LastSeen(player.world, player.uid);
    const auto season = std::ranges::find_if(
        runs, [&](const auto& run) { return IsSeason(*run) && run->startTime <= today && run->startTime > lastSeen; });
    if (season != runs.end())
        tell("", "Notice.Away.Season", TitleOf(**season, isArabic),
             PhraseFor(RowOf(**season)->GetActivityDesc(), isArabic));
    else if (const std::string events = EventsFrom(runs, today, isArabic); !isNew && !events.empty())
        tell("", "Notice.Away.Events", events);
    // The window has no room for more on the first day of a season, or after three other paragraphs. Beside a new hero,
    // nothing else needs promising.
    constexpr int kMaxTold = 3;
    if (const std::string hint = Hint(player, runs, isArabic);
        season == runs.end() && told < kMaxTold && !hasNewHero && !hint.empty())
        text += "\n\n" + hint;
    // On the second morning, the new hero greets the player herself, and the client opens the news once she has joined.
    const bool isHeroArriving = hasNewHero && City(player).ShipLevel() < GuideId::kArrivalUntilShip &&
                                std::ranges::count(player.Get<Msg::GuidTypeData>().guidType, GuideId::Arrival) == 0;
    return MakeRef(Msg::Notice{
        .id = OwnNoticeId::WhileAway,
        .title = PhraseFor("Notice.Away", isArabic),
        .content = text,
        .eject = isHeroArriving ? Msg::NoticeEjectType::NoticeEjectNone : Msg::NoticeEjectType::NoticeEjectLogin,
        .level = 1});
}

Ref<Msg::Notice> LookAhead(Player& player, bool isArabic) {
    constexpr int kDays = 7, kUntilNextSeason = 29;
    // Newcomers don't know most events yet, so they read only about the next two, and not about seasons.
    constexpr int kForNewcomers = 2;
    const bool isNew = City(player).ShipLevel() < kKnowsMornings;
    const int64_t today = player.Now() / kDay * kDay;
    Runs runs = NewsWithin(player, kUntilNextSeason);
    if (isNew) std::erase_if(runs, [](const auto& run) { return IsOfSeason(*run); });
    std::string text;
    int told = 0;
    for (int64_t midnight = today; midnight < today + kDays * kDay; midnight += kDay)
        for (const auto& run : runs) {
            if (run->startTime != midnight || IsOfSeason(*run) || (isNew && told == kForNewcomers)) continue;
            if (isNew) text += (told > 0 ? "\n" : "") + Picture(RowOf(*run)->GetActivityIcon(), "activity");
            text +=
                Fill("Notice.Week.Day", isArabic,
                     PhraseFor(midnight == today ? "UI.Today" : WeekdayOf(midnight), isArabic), TitleOf(*run, isArabic),
                     PhraseFor(RowOf(*run)->GetActivityShortDesc(), isArabic), PrizeOf(*run, isArabic)) +
                "\n";
            ++told;
        }
    if (const std::string guest = NextGuest(player, isArabic); !guest.empty())
        text += "\n" + Fill("Notice.Week.Hero", isArabic, guest) + "\n";
    for (const bool isNext : {false, true}) {
        const auto season = std::ranges::find_if(
            runs, [&](const auto& run) { return IsSeason(*run) && (run->startTime > today) == isNext; });
        if (season == runs.end()) continue;
        text += "\n" +
                Fill(isNext ? "Notice.Week.Next" : "Notice.Week.Season", isArabic, TitleOf(**season, isArabic),
                     ((*season)->endTime - today) / kDay) +
                "\n";
    }
    return MakeRef(Msg::Notice{.id = OwnNoticeId::ThisWeek + WeekOfWorld(player.world, today),
                               .title = PhraseFor("Notice.Week", isArabic),
                               .content = text,
                               .eject = Msg::NoticeEjectType::NoticeEjectNone});
}

}  // namespace server
