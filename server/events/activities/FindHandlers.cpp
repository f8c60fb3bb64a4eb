// Activities in which the player finds items, exchanges them, or can get a skin for the titan.
#include "engine/Dice.h"
#include "gds/ActivityTitanAppearance.h"
#include "gds/Boss.h"
#include "gds/Monster.h"
#include "rules/ActivityType.h"
#include "rules/Shares.h"
#include "rules/TaskKindId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"
#include "server/hero/Titan.h"

namespace server {

namespace {

// ---- Drops: a row of the table ActTask names an amount, for example of gathered metal. Each time that the player
// reaches it again, the row's reward drops.

// Begins to count for all rows that aren't counted yet. An update can add rows to a running activity.
void BeginDrops(const Participation& part) {
    const auto rows = part.TaskRows();
    for (size_t i = part.standing.before.size(); i < rows.size(); ++i)
        part.standing.before.push_back(
            TaskKind::Reached(part.player, {rows[i]->GetTaskType(), rows[i]->GetParameter()}));
}

void LetDrop(const Participation& part) {
    BeginDrops(part);
    const auto rows = part.TaskRows();
    for (size_t i = 0; i < rows.size(); ++i) {
        const TaskGoal goal(rows[i]->GetTaskType(), rows[i]->GetParameter());
        const auto times =
            static_cast<int>((TaskKind::Reached(part.player, goal) - part.standing.before[i]) / goal.Amount());
        if (times < 1) continue;
        part.standing.before[i] += times * goal.Amount();
        for (const auto& item : rows[i]->GetReward()) Bag(part.player).Give(item.at(0), item.at(1) * times);
    }
}

std::vector<int32_t> IdsFromLevel(const auto& rows, int level) {
    std::vector<int32_t> ids;
    for (const auto& [id, row] : rows)
        if (row->GetRank() >= level) ids.push_back(id);
    return ids;
}

Msg::ActDropData DescribeDrop(const Ovren::GDS::ActTask& row) {
    const int subject = row.GetParameter().at(0);
    switch (row.GetTaskType()) {
        case TaskKindId::Gather: return {.type = DropSource::Gathering, .collectVal = {subject}};
        case TaskKindId::Collect: return {.type = DropSource::Collecting, .buildVal = {subject}};
        case TaskKindId::BeatBosses:
            return {.type = DropSource::Fighting,
                    .bossIds = IdsFromLevel(BossManager::Instance()->GetAllDataDict(), subject)};
        default:
            return {.type = DropSource::Fighting,
                    .monsterIds = IdsFromLevel(MonsterManager::Instance()->GetAllDataDict(), subject)};
    }
}

// ---- Exchanges of items. A row of the table ActTask has two parameters: how often a player can make the exchange, and
// the level of the main ship, the city's central building, that this needs.

Ref<Msg::ActExchangeItem> AsExchangeItem(const std::vector<int32_t>& pair) {
    return MakeRef(Msg::ActExchangeItem{.id = pair.at(0), .count = pair.at(1)});
}

int TradesLeft(const Participation& part, const Ovren::GDS::ActTask& offer) {
    const int goods = offer.GetReward().at(0).at(0);
    if (ItemEffect::Of(goods).first == ItemEffectId::TitanSkin && Titan(part.player).HasSkin(goods)) return 0;
    return offer.GetParameter().at(0) - static_cast<int>(std::ranges::count(part.standing.trades, offer.GetID()));
}

// Shortens the list of an exchange to the trades that matter most to the player. Skins for the titan come first, with
// all trades that cost the same item, because that item has no other use. The other trades are sorted by how often the
// player can pay for them. Without this, a large city would see dozens of trades.
void ChooseTrades(Player& player, std::vector<Ref<Msg::ExchangeData>>& offers) {
    constexpr size_t kMostTrades = 12;
    if (offers.size() <= kMostTrades) return;
    const int ship = City(player).ShipLevel();
    const auto isSkin = [](const Ref<Msg::ExchangeData>& offer) {
        return ItemEffect::Of(offer->targetItem->id).first == ItemEffectId::TitanSkin;
    };
    const auto skin = std::ranges::find_if(offers, isSkin);
    const int currency = skin == offers.end() ? 0 : (*skin)->items.at(0)->id;
    enum Rank { kImpossible, kForPlenty, kForCurrency, kSkin };
    const auto worth = [&](const Ref<Msg::ExchangeData>& offer) -> std::pair<Rank, double> {
        if (offer->exchangeCount < 1 || ship < offer->needShipLv) return {kImpossible, 0};
        if (isSkin(offer)) return {kSkin, 0};
        if (offer->items.at(0)->id == currency) return {kForCurrency, 0};
        double times = INT32_MAX;  // how often the player can pay the price
        for (const auto& cost : offer->items)
            times = std::min(times, static_cast<double>(Bag(player).Count(cost->id)) / cost->count);
        return {kForPlenty, times};
    };
    std::ranges::stable_sort(offers, std::greater(), worth);
    offers.resize(kMostTrades);
    // Clients sort the offers by these two numbers.
    for (size_t place = 0; place < offers.size(); ++place) {
        offers[place]->index = static_cast<int32_t>(place);
        if (offers[place]->needShipLv <= ship) offers[place]->needShipLv = 1;
    }
}

void TellExchanges(Player& player) {
    Msg::ActExchangeList list;
    for (const auto& info : player.Get<Msg::ActivityCenterData>().activity) {
        if (info->type != ActivityType::ExChangeActivity) continue;
        const auto part = Participation::In(player, info->id);
        const auto offers = list.actExchangeList.emplace_back(MakeRef(Msg::ActExchangeData{.actId = info->id}));
        for (const auto& row : part.TaskRows()) {
            Msg::ExchangeData offer{.id = row->GetID(),
                                    .index = row->GetID(),
                                    .targetItem = AsExchangeItem(row->GetReward().at(0)),
                                    .exchangeCount = TradesLeft(part, *row),
                                    .needShipLv = row->GetParameter().at(1)};
            for (const auto& cost : row->GetExchangeItems()) offer.items.push_back(AsExchangeItem(cost));
            offers->exchangeList.push_back(MakeRef<Msg::ExchangeData>(std::move(offer)));
        }
        ChooseTrades(player, offers->exchangeList);
    }
    if (!list.actExchangeList.empty()) player.Push(list);
}

}  // namespace

static const ActivityKind drops(ActivityType::Drops, {.begin = BeginDrops, .progress = LetDrop});
static const ActivityKind exchanges(ActivityType::ExChangeActivity,
                                    {.begin = [](const Participation& part) { TellExchanges(part.player); }});

// Counts the player's calls since one has last brought a skin. Each season's event goes on with this count.
struct CallsForSkin {
    int count = 0;
    BOUND_RECORD(CallsForSkin)
};
BIND(CallsForSkin, count)

static bool HasSkinOf(Player& player, int activity) {
    const auto skin = ActivityTitanAppearanceManager::Instance()->GetDataByID(activity);
    return !skin || Titan(player).HasSkin(skin->GetTitanAppearanceId());
}

// Stores the number of the recruitment that brings the skin at the latest.
static void PromiseSkin(const Participation& part) {
    if (const auto skin = ActivityTitanAppearanceManager::Instance()->GetDataByID(part.row.GetID()))
        part.standing.count = skin->GetUpperLimit();
}

static void BeginSkin(const Participation& part) {
    PromiseSkin(part);
    part.info.cuRewardCount = part.player.Get<CallsForSkin>().count;
}

static void AdvanceSkin(const Participation& part) {
    // Activities that began before the server stored the promised number had promised this one.
    constexpr int kFormerLimit = 200;
    // If the table's number has changed since the activity began, the player needs just as many recruitments as before.
    // The count moves instead, because clients show it beside the table's number. If that number has fallen so far that
    // the count would be negative, the player needs fewer.
    const int promised = part.standing.count > 0 ? part.standing.count : kFormerLimit;
    PromiseSkin(part);
    part.info.cuRewardCount = std::max(0, part.info.cuRewardCount + part.standing.count - promised);
    // Stores the count for the next skin. Earlier versions stored it only in the activity, where it would be lost if an
    // update gives the activity a skin that the player already has.
    if (!part.info.isFinish) part.player.Get<CallsForSkin>().count = part.info.cuRewardCount;
    // A player can also get the skin from the traders of a season. Then more recruitments would bring nothing.
    if (HasSkinOf(part.player, part.row.GetID())) part.info.isFinish = true;
}

static const ActivityKind skins(ActivityType::DrawCardSkin,
                                {.begin = BeginSkin, .progress = AdvanceSkin, .isUseless = HasSkinOf});

// Draws whether a player who has just recruited a hero also gets a skin for the titan.
int DrawTitanSkin(Player& player) {
    for (const auto& [id, skin] : ActivityTitanAppearanceManager::Instance()->GetAllDataDict()) {
        if (!Participation::IsListed(player, id)) continue;
        const auto part = Participation::In(player, id);
        if (!part.IsRunning() || part.info.isFinish || Titan(player).HasSkin(skin->GetTitanAppearanceId())) continue;
        part.info.isFinish =
            ++part.info.cuRewardCount >= skin->GetUpperLimit() || Dice::Roll(1, kWholeShare) <= skin->GetProbability();
        player.Get<CallsForSkin>().count = part.info.isFinish ? 0 : part.info.cuRewardCount;
        part.Tell();
        if (part.info.isFinish) return skin->GetTitanAppearanceId();
    }
    return 0;
}

static const OnEnter showExchanges(TellExchanges);

static const Handler onLoadActDropInfo([](Player& player, const Msg::LoadActDropInfo& request) {
    Msg::ActDropInfo answer;
    for (const auto& row : Participation::In(player, request.id).TaskRows()) {
        const auto drop = answer.actDropList.emplace_back(MakeRef<Msg::ActDropData>(DescribeDrop(*row)));
        for (const auto& item : row->GetReward())
            drop->dropItems.push_back(MakeRef(Msg::ActDropItem{.id = item.at(0), .count = item.at(1)}));
    }
    return answer;
});

static const ActionCounter trading(TaskKindId::Shop);

static const Handler onDoExchangeItem([](Player& player, const Msg::DoExchangeItem& request) {
    const auto part = Participation::In(player, request.actId);
    const auto offer = ActTaskManager::Instance()->GetDataByID(request.exchangeId);
    Require(part.IsRunning() && part.info.type == ActivityType::ExChangeActivity, "ErrorCode_NotOpen");
    Require(offer && offer->GetActId() == request.actId, "ErrorCode_NoSuchThing");
    Require(TradesLeft(part, *offer) > 0, "ErrorCode_AlreadyDone");
    Require(City(player).ShipLevel() >= offer->GetParameter().at(1), "ErrorCode_LevelTooLow");
    for (const auto& cost : offer->GetExchangeItems()) Bag(player).Take(cost.at(0), cost.at(1));
    part.standing.trades.push_back(offer->GetID());
    Bag(player).Give(offer->GetReward());
    trading.Count(player);
});

}  // namespace server
