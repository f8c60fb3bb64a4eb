#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/ResourceModel.h"
#include "gds/ItemNew.h"
#include "gds/ServerConfig.h"
#include "hero/recruit/GachaModel.h"
#include "hero/roster/HeroModel.h"
#include "msg/dataModel.h"
#include "protocol/RouteName.h"
#include "server/city/Bag.h"
#include "tests/support/GameTest.h"

namespace {

constexpr int kHero = 2, kItem = 5;
constexpr int kLysa = 20010;  // she hears the first call

class RecruitTest : public GameTest {
protected:
    RecruitTest() { Start(); }

    static Ref<GachaModel> Calls() { return Model<GachaModel>(); }
    void EmptyTheBag() {
        Change([](server::Player& player) {
            player.Get<Msg::BagList>().bagInfo.clear();
            player.Push(player.Get<Msg::BagList>());
        });
    }
    Msg::UpdateItemData Call(int pool, int count, bool isFree = false) {
        return Ask<Msg::UpdateItemData>(RouteName::RecruitHero,
                                        Msg::RecruitHero{.type = pool, .count = count, .free = isFree});
    }
};

TEST_F(RecruitTest, AFreeCallComesAgainAfterAWhile) {
    EXPECT_TRUE(Calls()->GetCall(GachaModel::Common).isFree);
    const auto first = Call(GachaModel::Common, 1, true);
    ASSERT_EQ(first.items.size(), 1);
    EXPECT_EQ(first.items[0]->id, kLysa);
    EXPECT_TRUE(Model<HeroModel>()->GetOwnHeroDataForId(kLysa));
    EXPECT_FALSE(Calls()->GetCall(GachaModel::Common).isFree);
    EXPECT_GT(Call(GachaModel::Common, 1, true).errorCode, 0);

    const int today = Calls()->GetGaChaNorCount();
    Pass(static_cast<double>(Calls()->GetGaChaLastTime(GachaModel::Common)) + 1);
    EXPECT_TRUE(Calls()->GetCall(GachaModel::Common).isFree) << "the server says so by itself";
    EXPECT_EQ(Calls()->GetGaChaNorCount(), today);
}

TEST_F(RecruitTest, OtherCallsCostTicketsOrDiamonds) {
    const auto config = ServerConfigManager::Instance();
    EmptyTheBag();
    EXPECT_GT(Call(GachaModel::Common, 1).errorCode, 0);
    EXPECT_GT(Call(GachaModel::Golden, 11).errorCode, 0);
    EXPECT_GT(Call(GachaModel::Golden, -1).errorCode, 0);
    EXPECT_GT(Call(7, 1).errorCode, 0);
    EXPECT_FALSE(Calls()->GetCalls(GachaModel::Common));

    GiveItem(config->GetGashaponNormalItemId(), 12);
    EXPECT_EQ(Calls()->GetCalls(GachaModel::Common)->count, 10);
    EXPECT_EQ(Call(GachaModel::Common, 10).items.size(), 10);
    EXPECT_EQ(GachaModel::GetTicketCount(GachaModel::Common), 2);

    Change(
        [&](server::Player& player) { player.Get<Msg::ResourceInfo>().money = config->GetGashaponCostDiamond() * 10; });
    EXPECT_EQ(Calls()->GetCalls(GachaModel::Golden)->ticket, 0);
    const auto ten = Call(GachaModel::Golden, 10);
    EXPECT_EQ(ten.items.size(), 10);
    EXPECT_EQ(Model<ResourceModel>()->GameMoney, 0);
    EmptyTheBag();  // there may have been a ticket among the ten
    EXPECT_GT(Call(GachaModel::Golden, 1).errorCode, 0);
}

TEST_F(RecruitTest, AFamousHeroNeverLetsWaitLongerThanPromised) {
    const auto config = ServerConfigManager::Instance();
    GiveItem(config->GetGashaponGoldItemId(), 200);
    int since = 0;
    for (int round = 0; round < 20; ++round) {
        for (const auto& thing : Call(GachaModel::Golden, 10).items) {
            ++since;
            EXPECT_LE(since, config->GetRecruitmentGuarantee());
            const auto hero = thing->type == kHero ? HeroNewManager::Instance()->GetDataByID(thing->id) : nullptr;
            if (hero && hero->GetQuality() >= 4) since = 0;
        }
    }
    EXPECT_EQ(Calls()->GoldRecruitCount(), config->GetRecruitmentGuarantee() - since);
}

// Who is worth a scene of his own: of many results, famous heroes every time, others when they are new.
TEST_F(RecruitTest, NewHeroesStepForwardOnce) {
    constexpr int kRare = 20007, kOther = 20010, kFamous = 20002;
    const auto result = [](int id, bool isOld) {
        return MakeRef<GachaResultInfo>(GachaResultInfo{
            .ResultData = MakeRef<Msg::ItemData>(Msg::ItemData{.type = id > 0 ? kHero : kItem, .id = id, .count = 1}),
            .ResulHeroData = id > 0 ? Model<HeroModel>()->GetHeroDataForId(id) : nullptr,
            .isHadHero = isOld});
    };
    const auto shown = [](const GachaModel::Results& results) {
        std::vector<int> ids;
        for (const auto& hero : GachaModel::GetNewHeroes(results)) ids.push_back(hero->ResultData->id);
        return ids;
    };
    const auto item = result(0, false);
    EXPECT_EQ(
        shown({result(kFamous, true), result(kOther, false), result(kOther, false), result(kRare, true), item, item}),
        (std::vector<int>{kFamous, kOther}));
    EXPECT_EQ(shown({result(kRare, true), item}), std::vector<int>{kRare}) << "of a few, everybody does";
}

}  // namespace
