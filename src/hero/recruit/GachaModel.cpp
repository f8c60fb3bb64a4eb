#include "hero/recruit/GachaModel.h"

#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/Drop.h"
#include "gds/ItemNew.h"
#include "gds/ServerConfig.h"
#include "hero/roster/HeroModel.h"
#include "msg/bag.h"
#include "msg/dataModel.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"

namespace {

enum DropKind { kHero = 2, kItem = 5 };
constexpr int kFamous = 4;  // heroes from this rarity on are always worth a scene
constexpr size_t kFew = 5;  // results of which every hero is

auto Config() { return ServerConfigManager::Instance(); }

int TicketOf(GachaModel::Pool pool) {
    return pool == GachaModel::Golden ? Config()->GetGashaponGoldItemId() : Config()->GetGashaponNormalItemId();
}

Ref<Ovren::GDS::ItemNew> CardOf(int kind, int id) {
    const auto hero = kind == kHero ? HeroNewManager::Instance()->GetDataByID(id) : nullptr;
    return ItemNewManager::Instance()->GetDataByID(hero ? hero->GetHeroCardItemId() : kind == kItem ? id : 0);
}

// Kinds and ids of all that a pool holds.
std::vector<std::pair<int, int>> ContentsOf(GachaModel::Pool pool) {
    const int group =
        pool == GachaModel::Golden ? Config()->GetGashaponGoldlDropGroup() : Config()->GetGashaponNormalDropGroup();
    std::vector<std::pair<int, int>> contents;
    for (const auto& [row, drop] : DropManager::Instance()->GetAllDataDict()) {
        if (drop->GetDropGroup() != group) continue;
        const auto &kinds = drop->GetDropTypeIds(), &ids = drop->GetDropIds();
        for (size_t i = 0; i < std::min(kinds.size(), ids.size()); ++i) contents.emplace_back(kinds[i], ids[i]);
        break;
    }
    return contents;
}

auto Rank(const Ovren::GDS::ItemNew& card) {
    return std::tuple(-card.GetQuality(), card.GetHeroShowOrder(), -card.GetId());
}

// What no table knows is left out.
GachaModel::Results ResultsOf(const Msg::UpdateItemData& answer, const std::vector<int>& heroesBefore) {
    GachaModel::Results results;
    for (const auto& thing : answer.items) {
        const auto card = CardOf(thing->type, thing->id);
        if (!card) continue;
        const bool isHero = thing->type == kHero;
        results.push_back(MakeRef<GachaResultInfo>(
            GachaResultInfo{.ResultData = thing,
                            .ResultItemNew = card,
                            .ResulHeroData = isHero ? Model<HeroModel>()->GetHeroDataForId(thing->id) : nullptr,
                            .isHadHero = isHero && std::ranges::find(heroesBefore, thing->id) != heroesBefore.end()}));
    }
    std::ranges::stable_sort(results, {}, [](const auto& result) { return Rank(*result->ResultItemNew); });
    return results;
}

bool HasFamousHero(const GachaModel::Results& results) {
    return std::ranges::any_of(results, [](const auto& result) {
        return result->ResulHeroData && result->ResulHeroData->GetRarity() >= kFamous;
    });
}

}  // namespace

void GachaModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&GachaModel::ReceiveRecuitInfoMsg); }

void GachaModel::ReceiveRecuitInfoMsg(const Msg::RecuitInfo& info) {
    const int64_t now = OvrenUtils::GetCurrentSeverTime();
    norCount = info.recruitCount;
    goldCount = info.goldRecruitCount;
    stored[Common] = info.storedCommon;
    stored[Golden] = info.storedGold;
    lastTimes[Common] = now + info.recruitCD;
    lastTimes[Golden] = now + info.goldRecuitCD;
    NotifyUI();
    if (const auto city = Model<BuildingInfoModel>())
        OvrenEventManager::SendMessage(EventName::RefreshBuildTips, city->GetBlockIdByType(BuildType::AdventurerBase));
}

int64_t GachaModel::GetGaChaLastTime(Pool pool) const { return lastTimes[pool] - OvrenUtils::GetCurrentSeverTime(); }

bool GachaModel::IsCanDrawCardTips() const { return IsFree(Common) || IsFree(Golden); }

// ---- Calling

int GachaModel::GetTicketCount(Pool pool) { return Model<BagModel>()->GetBagInfoForId(TicketOf(pool))->count; }

GachaModel::Call GachaModel::GetCall(Pool pool) const {
    if (IsFree(pool)) return {.isFree = true};
    if (pool == Golden && GetTicketCount(pool) < 1) return {.price = Config()->GetGashaponCostDiamond()};
    return {.ticket = TicketOf(pool), .price = 1};
}

std::optional<GachaModel::Call> GachaModel::GetCalls(Pool pool) const {
    const int tickets = GetTicketCount(pool);
    if (tickets >= std::max(2, Config()->GetItemRecruitmentLimit())) {
        const int count = std::min(tickets, Config()->GetRecruitmentCeiling());
        return Call{.count = count, .ticket = TicketOf(pool), .price = count};
    }
    const int count = Config()->GetGashaponGetNum(), price = count * Config()->GetGashaponCostDiamond();
    if (pool != Golden || tickets > 0 || !Model<ResourceModel>()->IsEnoughMoney(price)) return std::nullopt;
    return Call{.count = count, .price = price};
}

void GachaModel::Recruit(Pool pool, const Call& call, const Delegate<void(const Results&)>& arrived) {
    AskServerFor<Msg::UpdateItemData>(
        RouteName::RecruitHero, Msg::RecruitHero{.type = pool, .count = call.count, .free = call.isFree},
        [arrived, isFree = call.isFree,
         before = Model<HeroModel>()->GetOwnHeroIds()](const Ref<Msg::UpdateItemData>& answer) {
            if (answer->errorCode != 0) OvrenUtils::ErrorCodeShow(answer->errorCode);
            const Results results = ResultsOf(*answer, before);
            arrived(results);
            if (isFree && HasFamousHero(results)) Model<PlayerInfoModel>()->CheckRateNotice();
        });
}

GachaModel::Results GachaModel::GetNewHeroes(const Results& results) {
    Results heroes;
    for (const Result& result : results) {
        const auto& hero = result->ResulHeroData;
        if (!hero) continue;
        const bool isShown = std::ranges::any_of(
            heroes, [&](const Result& other) { return other->ResultData->id == result->ResultData->id; });
        if (results.size() <= kFew || hero->GetRarity() >= kFamous || (!result->isHadHero && !isShown))
            heroes.push_back(result);
    }
    return heroes;
}

std::vector<Ref<Ovren::GDS::ItemNew>> GachaModel::GetItemeCards(Pool pool) {
    std::vector<Ref<Ovren::GDS::ItemNew>> cards;
    for (const auto& [kind, id] : ContentsOf(pool))
        if (const auto card = CardOf(kind, id); card && std::ranges::find(cards, card) == cards.end())
            cards.push_back(card);
    std::ranges::stable_sort(cards, {}, [](const auto& card) { return Rank(*card); });
    return cards;
}

std::vector<Ref<HeroData>> GachaModel::GetHeroes(Pool pool) {
    std::vector<Ref<HeroData>> heroes;
    for (const auto& [kind, id] : ContentsOf(pool))
        if (const auto hero = kind == kHero ? Model<HeroModel>()->GetHeroDataForId(id) : nullptr)
            heroes.push_back(hero);
    std::ranges::stable_sort(heroes, std::greater(), &HeroData::GetRarity);
    return heroes;
}
