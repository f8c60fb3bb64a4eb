/*
 * Handles the recruitment side of HeroModel: the free calls, the list of results, the ways to get
 * a hero, the guides around the first call, and the gift of the second day. The server sends
 * remaining seconds, which are stored as points in server time when they arrive and turned back
 * into remaining seconds when someone asks. Therefore nothing here has to count down.
 * GetWayToJoin() builds on the gift's state through IsFirstDay().
 */
#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenUtils.h"
#include "events/tutorial/GuideManager.h"
#include "gds/Drop.h"
#include "gds/ItemNew.h"
#include "gds/ItemSource.h"
#include "gds/ServerConfig.h"
#include "hero/recruit/GachaModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/RecruitRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

void HeroModel::ReceiveRecuitInfoMsg(const Msg::RecuitInfo& info) {
    recruitInfo = info;
    SetGaChaLastTime(GachaModel::Common, info.recruitCD);
    SetGaChaLastTime(GachaModel::Golden, info.goldRecuitCD);
    // Comes last, when the new counts and times are already stored.
    ShowTispOnBuild();
}

int HeroModel::GetGaChaAllCount(int pool) const {
    return pool == GachaModel::Common   ? recruitInfo.comRemainCount
           : pool == GachaModel::Golden ? recruitInfo.goldRemainCount
                                        : 0;
}

int64_t HeroModel::GetGaChaLastTime(int pool) const {
    // The result isn't cut off at 0: with a stored time of 1000, it is 60 at server time 940 and
    // -10 at 1010. An unknown pool gives 0.
    return pool >= 0 && pool < std::ssize(freeCallTimes) ? freeCallTimes[pool] - OvrenUtils::GetCurrentSeverTime() : 0;
}

void HeroModel::SetGaChaLastTime(int pool, int64_t timeCd) {
    if (pool >= 0 && pool < std::ssize(freeCallTimes)) freeCallTimes[pool] = OvrenUtils::GetCurrentSeverTime() + timeCd;
}

// While GetGaChaNorCount() is above 0, only the stored common calls count; the golden ones are
// looked at after that.
bool HeroModel::IsCanDrawCardTips() const { return (GetGaChaNorCount() > 0 ? StoredCommon() : StoredGold()) > 0; }

// The first matching case wins, so the order of the checks matters. An empty text means that there
// is nothing to explain: the player has the hero, or the ship has reached the level from which the
// hero is available.
std::string HeroModel::GetWayToJoin(const HeroData& hero, bool isShort) {
    constexpr int kMission = 3, kCalls = 5;  // types in ItemSource
    if (hero.IsHaveHero) return "";
    if (hero.heroId == ServerConfigManager::Instance()->GetSecondDayLandingShow() && Model<HeroModel>()->IsFirstDay())
        return Word(isShort ? "UI.HeroTomorrow" : "UI.HeroJoinsTomorrow");
    const int level = RecruitRules::FirstLevelOf(hero.heroId);
    // With a first level of 5, a ship of level 5 or 6 ends here, while a ship of level 4 goes on
    // to the source of the shards.
    if (level > 0 && level <= Model<BuildingInfoModel>()->GetShipLevel()) return "";
    const auto shards = ItemNewManager::Instance()->GetDataByID(hero.gdsHero->GetHeroFragment());
    // Only the first source of the shards is described; at() throws if the list is empty.
    const auto source = ItemSourceManager::Instance()->GetDataByID(shards->GetItemSource().at(0));
    if (source->GetType() == kCalls) return Word(isShort ? "UI.MissionUnlockLevel" : "UI.HeroAnswersFrom", {level});
    if (source->GetType() != kMission)
        return isShort ? Word("UI.HeroWithTraders") : Word("UI.HeroComesWith", {Word(source->GetDes())});
    const int chapter = OvrenUtils::GetExpeditionChapterId(source->GetSource());
    return isShort ? Word("UI.MissionMap", {chapter}) : Word("UI.HeroJoinsIn", {chapter, Word(source->GetDes())});
}

int HeroModel::GetNormalFreeGudeId() {
    // Takes the first drop of the guide's group whose first type is a hero. The check for an empty
    // list must precede the access to element 0.
    for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict())
        if (drop->GetDropGroup() == ServerConfigManager::Instance()->GetGuideGashaponNormal() &&
            !drop->GetDropTypeIds().empty() && drop->GetDropTypeIds()[0] == GachaResultInfo::kHero)
            return drop->GetDropIds().at(0);
    return 0;
}

// Returns true only if it has also asked for the welcome guide, so callers can use the result to
// skip other guides.
bool HeroModel::CheckFirstNormalFreeGacha(int id) {
    constexpr int kWelcomeGuide = 4;
    if (id != GetNormalFreeGudeId()) return false;
    UIManager::GetGuideManager()->CheckGuide(kWelcomeGuide, false, nullptr);
    return true;
}

void HeroModel::CheckFirstNormalFreeGacha() const {
    constexpr int kCallGuide = 3;
    const auto player = Model<PlayerInfoModel>();
    if (GetOwnHeroDataForId(GetNormalFreeGudeId()) || player->IsHaveGuide(kCallGuide)) return;
    // Recorded before the guide is opened, so that IsHaveGuide() stops a later call.
    player->AddGuideTypeData(kCallGuide);
    UIManager::GetGuideManager()->CheckGuide(kCallGuide, false, nullptr);
}

bool HeroModel::InitNewHeroInfo(const Ref<GachaResultInfo>& data, bool onlyFirst) {
    // Results count as the same if their ids match. If id 7 is in the list, another 7 is refused
    // with onlyFirst and appended without it.
    const auto isSame = [&](const auto& other) { return other->ResultData->id == data->ResultData->id; };
    if (onlyFirst && std::ranges::any_of(newHeroes, isSame)) return false;
    newHeroes.push_back(data);
    return true;
}

Ref<GachaResultInfo> HeroModel::GetResultInfoByIndex(int index) const {
    return index >= 0 && index < GetResultInfoCount() ? newHeroes[index] : nullptr;
}

void HeroModel::ReceiveASecondDayLoginReward(const Ref<Msg::SecondDayLoginRewardInfo>& info) {
    secDayReardInfo = info;
    // Must be computed here from the original lefttime, because SecDayReardInfo() overwrites that
    // field. If 3600 seconds are left at 10000, the gift is due at 13600, and at 13000 the field
    // becomes 600.
    secondDayTime = OvrenUtils::GetCurrentSeverTime() + info->lefttime;
}

// Returns the gift that a new player can collect once, from the second day on. The remaining time follows the server's
// clock, because time also passes while the game is in the background.
Ref<Msg::SecondDayLoginRewardInfo> HeroModel::SecDayReardInfo() const {
    // Changes the stored message itself, although the method is const; whoever holds the same Ref
    // sees the new value.
    if (secDayReardInfo)
        secDayReardInfo->lefttime =
            static_cast<int32_t>(std::max<int64_t>(0, secondDayTime - OvrenUtils::GetCurrentSeverTime()));
    return secDayReardInfo;
}

bool HeroModel::IsSecondDayGiftReady() const {
    const auto gift = SecDayReardInfo();
    return gift && !gift->got && gift->lefttime <= 0;
}

bool HeroModel::IsFirstDay() const {
    // Null until the server's message has arrived; until then, it doesn't count as the first day.
    const auto tomorrow = SecDayReardInfo();
    return tomorrow && tomorrow->lefttime > 0;
}
