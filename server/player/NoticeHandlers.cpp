// The notices that the game itself writes, in the player's language.
#include "gds/ExpeditionMission.h"
#include "gds/LanguageSet.h"
#include "rules/BuildType.h"
#include "rules/BuildingRules.h"
#include "rules/OwnNoticeId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/City.h"
#include "server/hero/SecondDay.h"
#include "server/host/Phrases.h"
#include "server/social/BotPhrases.h"

namespace server {

namespace {

const Mirror<Msg::NoticeList> notices;

// Creates a notice that doesn't open by itself, because it gives advice and no news.
Ref<Msg::Notice> Write(int32_t id, const std::string& topic, bool isArabic) {
    return MakeRef(Msg::Notice{.id = id,
                               .title = PhraseFor("Notice." + topic, isArabic),
                               .content = PhraseFor("Notice." + topic + ".Des", isArabic),
                               .eject = Msg::NoticeEjectType::NoticeEjectNone});
}

// Returns the last mission of the player's chapter in the campaign: the one with the boss.
Ref<Ovren::GDS::ExpeditionMission> NextBoss(Player& player) {
    const auto missions = ExpeditionMissionManager::Instance();
    int id = player.Get<Msg::ExpeditionList>().curExpeditionId;
    while (missions->GetDataByID(id + 1)) ++id;
    return missions->GetDataByID(id);
}

// Returns a greeting for players who have been away for some hours. It says what has happened in their city meanwhile,
// and opens by itself. Returns nothing if there is no news.
Ref<Msg::Notice> Greet(Player& player, bool isArabic) {
    constexpr int64_t kLongAway = 5 * 3600;
    const int64_t lastSeen = LastSeen(player.world, player.uid);
    if (lastSeen == 0 || player.Now() - lastSeen < kLongAway) return nullptr;
    std::string news;
    const auto tell = [&](const char* key, const auto&... parts) {
        news += "\n\n" + fmt::format(fmt::runtime(PhraseFor(key, isArabic)), parts...);
    };
    const auto name = [&](const char* key, const std::vector<int64_t>& players) {
        constexpr size_t kMaxNames = 3;
        std::string names;
        for (const int64_t uid : players | std::views::take(kMaxNames))
            names += (names.empty() ? "" : ", ") + NameOf(player.world, uid);
        if (players.size() > kMaxNames) names += fmt::format(" +{}", players.size() - kMaxNames);
        if (!names.empty()) tell(key, names);
    };
    name("Notice.Away.Raided", player.Get<FinishedAlone>().raiders);
    City city(player);
    for (const int32_t id : player.Get<FinishedAlone>().levels)
        if (const auto type = BuildingTypeManager::Instance()->GetDataByID(BuildingRules::TypeOf(id)))
            tell("Notice.Away.Built", PhraseFor(type->GetName(), isArabic), BuildingRules::LevelOf(id));
    name("Notice.Away.Helped", player.Get<FinishedAlone>().helpers);
    constexpr int kMetal = 1, kEnergy = 2, kThousand = 1000;
    const int64_t metal = city.AmountInMines(kMetal) / kThousand, energy = city.AmountInMines(kEnergy) / kThousand;
    if (metal > 0 && energy > 0) tell("Notice.Away.Mined", metal, energy);
    if (IsSecondDayGiftReady(player)) {
        tell("Notice.Away.Hero");
        const int titanAppears = BuildingTypeManager::Instance()->GetDataByID(BuildType::Assembly)->GetUnlockLV();
        if (city.ShipLevel() < titanAppears)
            tell("Notice.Away.Goal", titanAppears);
        else if (const auto boss = NextBoss(player))
            tell("Notice.Away.Boss", PhraseFor(boss->GetBattleField(), isArabic));
    }
    if (news.empty()) return nullptr;
    const std::string hello =
        HasChosenName(player)
            ? fmt::format(fmt::runtime(PhraseFor("Notice.Away.HelloName", isArabic)), NameOf(player.world, player.uid))
            : PhraseFor("Notice.Away.Hello", isArabic);
    return MakeRef(Msg::Notice{.id = OwnNoticeId::WhileAway,
                               .title = PhraseFor("Notice.Away", isArabic),
                               .content = hello + news,
                               .eject = Msg::NoticeEjectType::NoticeEjectLogin,
                               .level = 1});
}

void SpeakTo(Player& player, int32_t language) {
    player.Get<Msg::PlayerInfo>().Langue = language;
    const bool isArabic = IsArabic(language);
    auto& notices = player.Get<Msg::NoticeList>().notices;
    notices = {Write(OwnNoticeId::Neighbours, "Neighbours", isArabic)};
    // Until the main ship, the central building of the city, has these levels, players get a notice for beginners and
    // the greeting.
    constexpr int kAtHome = 6, kKnowsMornings = 10;
    const int ship = City(player).ShipLevel();
    if (ship < kAtHome) notices.insert(notices.begin(), Write(OwnNoticeId::Welcome, "Welcome", isArabic));
    if (const auto greeting = ship < kKnowsMornings ? Greet(player, isArabic) : nullptr) notices.push_back(greeting);
}

const OnLogin noticesForHim([](Player& player, const Msg::Login& login) { SpeakTo(player, login.Language); });

// Clears the list of finished work when the player enters the game: the greeting was written before, at the login.
const OnEnter countsAnew([](Player& player) { player.Get<FinishedAlone>() = {}; });

const Handler onSetLanguage([](Player& player, const Msg::SetLanguage& request) {
    Require(bool(LanguageSetManager::Instance()->GetDataByID(request.languageId)), "ErrorCode_NoSuchThing");
    SpeakTo(player, request.languageId);
});

}  // namespace

}  // namespace server
