#include "gds/Army.h"
#include "gds/PlayerActiveSkill.h"
#include "gds/PlayerLevel.h"
#include "gds/PlayerTech.h"
#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "server/city/Bag.h"
#include "server/city/City.h"

namespace server {

namespace {

constexpr int kPages = 3;
using Talents = OrderedMap<int32_t, int32_t>;  // level of each talent, by its id
using Talent = Ref<Ovren::GDS::PlayerTech>;

Msg::TalentPage& PageOf(Player& player, int id) {
    return *Known(FindWith(player.Get<Msg::TalentInfo>().Pages, &Msg::TalentPage::PageId, id));
}

void RequirePage(Player& player, int page) {
    Require(page >= 1 && page <= kPages, "ErrorCode_NoSuchThing");
    const int needed = ServerConfigManager::Instance()->GetTalentUnlockVipLevel();
    Require(page == 1 || player.Get<Msg::VipInfo>().vipLv >= needed, "ErrorCode_VipTooLow");
}

// Returns whether the talent can be learned: at least one of the talents that lead to it must have its highest level.
bool IsOpen(const Ovren::GDS::PlayerTech& talent, const Talents& talents) {
    const auto& before = talent.GetPrePlayerTech();
    return before.empty() || std::ranges::any_of(before, [&](int id) {
               const Talent needed = PlayerTechManager::Instance()->GetDataByID(id);
               return !needed || EntryOf(talents, id) >= needed->GetMaxLevel();
           });
}

void RequirePossible(Player& player, const Talents& talents) {
    int spent = 0;
    for (const auto& [id, level] : talents) {
        const Talent talent = PlayerTechManager::Instance()->GetDataByID(id);
        Require(talent && level > 0 && level <= talent->GetMaxLevel(), "ErrorCode_NoSuchThing");
        Require(IsOpen(*talent, talents), "ErrorCode_NotResearched");
        spent += level;
    }
    const auto row = PlayerLevelManager::Instance()->GetDataByID(player.Get<Msg::PlayerInfo>().level);
    Require(row && spent <= row->GetTotalTalent(), "ErrorCode_LevelTooLow");
}

// Takes the price for lowering learned talents, which frees their points: an item, or diamonds if the player lacks it.
void PayForReset(Player& player) {
    const auto& price = ServerConfigManager::Instance()->GetResetStrategyItemInfo();
    if (Bag(player).Count(price.at(0)) >= price.at(1))
        Bag(player).Take(price[0], price[1]);
    else
        City(player).PayMoney(ShopManager::Instance()->GetDataByID(price[0])->GetDiscountPrice());
}

}  // namespace

static const Mirror<Msg::TalentInfo> plans([](Player&, Msg::TalentInfo& first) {
    first.CurPage = 1;
    for (int page = 1; page <= kPages; ++page) first.Pages.push_back(MakeRef(Msg::TalentPage{.PageId = page}));
});

static const EffectSource ofTalents([](Player& player, EffectSums& sums) {
    for (const auto& [id, level] : PageOf(player, player.Get<Msg::TalentInfo>().CurPage).Points) {
        const Talent talent = PlayerTechManager::Instance()->GetDataByID(id);
        if (talent && talent->GetEffectId() > 0)
            sums.Add(talent->GetEffectId(), talent->GetEffectValue().at(level - 1));
    }
});

static const Handler onTalentPage([](Player& player, const Msg::TalentPage& request) {
    RequirePage(player, request.PageId);
    RequirePossible(player, request.Points);
    auto& page = PageOf(player, request.PageId);
    const bool takesBack = std::ranges::any_of(
        page.Points, [&](const auto& learned) { return EntryOf(request.Points, learned.first) < learned.second; });
    if (takesBack) PayForReset(player);
    City(player).ChangeEffects([&] { page.Points = request.Points; });
});

static const Handler onUseTalentPage([](Player& player, const Msg::UseTalentPage& request) {
    RequirePage(player, request.Page);
    City(player).ChangeEffects([&] { player.Get<Msg::TalentInfo>().CurPage = request.Page; });
});

}  // namespace server
