#include "city/bag/BagItem.h"
#include "city/bag/ItemCells.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ItemModel.h"
#include "city/bag/ShowItemInfoTips.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "events/shop/ShopModel.h"
#include "gds/ItemQuickUse.h"
#include "gds/ServerConfig.h"
#include "protocol/RouteName.h"
#include "rules/ItemId.h"
#include "tests/city/EitherOrderTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

class BagPlayTest : public EitherOrderTest {
protected:
    void OpenBag() {
        Tap("bag button");
        WaitForWindow(UIName::UI_BagView);
    }
};
IN_EITHER_ORDER(BagPlayTest);

TEST_P(BagPlayTest, TheLastOfAnItemIsToldByItsOwnName) {
    EmptyBag();
    GiveItem(ItemId::Energy1K, 5);
    GiveItem(ItemId::Metal1K, 2);
    GiveItem(ItemId::Adamantium1K, 5);
    Start();
    OpenBag();
    Tap("Bag_cell(Clone)#2");
    TapTwice("useBtnGo");
    WaitFor("Used: 2 × Metal");
    ExpectSameBag();
    EXPECT_EQ(TextOf("itemName"), "Energy") << "the first is chosen";
    EXPECT_EQ(Held(ItemId::Energy1K), 5) << "the second half of a double tap uses nothing";
}

TEST_P(BagPlayTest, WhatIsUsedFromFarDownTheListStillCounts) {
    EmptyBag();
    for (const auto& [id, row] : ItemNewManager::Instance()->GetAllDataDict())
        if (row->GetIsShow() && row->GetItemType() != static_cast<int>(BagType::Hero)) GiveItem(id, 3);
    Start();
    OpenBag();
    ASSERT_EQ(TextOf("itemName"), "Energy");
    Type("itemSelectCount", "1\n");
    for (int pull = 0; pull < 3; ++pull) Drag(Vector2(500, 250), Vector2(500, 900));
    Wait(1);
    Tap("useBtnGo");
    Wait(1);
    EXPECT_EQ(TextOf("itemCount"), "You have 2");
}

TEST_P(BagPlayTest, TheChosenNumberStaysWhileOtherItemsComeIn) {
    EmptyBag();
    GiveItem(ItemId::Energy1K, 100);
    Start();
    OpenBag();
    for (const char* typed : {"1\n", "1"}) {  // entered, and still being typed
        Type("itemSelectCount", typed);
        GiveItem(ItemId::Metal1K, 3);
        Wait(0.5);
        Tap("useBtnGo");
        Wait(1);
    }
    EXPECT_EQ(TextOf("itemCount"), "You have 98");
}

TEST_P(BagPlayTest, AnOfferToBuyAnItemEndsUnderThePlayersEyes) {
    EmptyBag();
    GiveItem(ItemId::Energy1K, 2);
    Start();
    const auto end = static_cast<int>(OvrenUtils::GetCurrentSeverTime()) + 5;
    Push(Msg::ItemSellingList{
        .items = {MakeRef<Msg::ItemSellingInfo>(Msg::ItemSellingInfo{ItemId::Energy1K, end, 1, 5})}});
    OpenBag();
    WaitFor(Word("UI.BtnRecovery"));
    WaitFor(Word("UI.BtnUse"));
}

TEST_P(BagPlayTest, ADoubleTapOpensOneChest) {
    EmptyBag();
    GiveItem(ItemId::Supplies, 2);
    Start();
    OpenBag();
    DelayServer(0.2);
    TapTwice("useBtnGo");
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::UseItems), 1);
}

TEST_P(BagPlayTest, ADoubleTapBoostsAndSellsOnce) {
    EmptyBag();
    GiveItem(ItemId::Shield8H, 2);
    GiveItem(ItemId::VipPoints500, 3);
    Start();
    // At the highest level, the player needs no more points.
    Change([](server::Player& player) { player.Get<Msg::VipInfo>().vipLv = 13; });
    const auto tapTwice = [this](const char* button) {
        const Vector2 place(Find(button)->Position());
        Tap(place);
        Tap(place);
        Wait(2);
    };
    DelayServer(0.5);
    Tap("boosts");
    Tap("OpenaBuffBtn");
    WaitForWindow(UIName::UI_UseBuffItem);
    tapTwice("canUse");
    EXPECT_EQ(Held(ItemId::Shield8H), 1);
    BackToMainScreen();
    OpenBag();
    Tap("Others");
    tapTwice("useBtnGo");
    EXPECT_EQ(CountSent(RouteName::SellItem), 1);
}

TEST_P(BagPlayTest, WhatAChestGivesIsCountedOnce) {
    EmptyBag();
    GiveItem(ItemId::Metal5K, 10);
    GiveItem(ItemId::Supplies);
    Start();
    OpenBag();
    Tap("Others");
    Tap("useBtnGo");
    WaitForWindow(UIName::UI_DropItem);
    EXPECT_EQ(Held(ItemId::Metal5K), 12);
    EXPECT_TRUE(Model<BagModel>()->IsShowNewItemTips(BagType::Resource, ItemId::Metal5K));

    const auto first = Find("Item5_cell(Clone)")->Position(), second = Find("Item5_cell(Clone)#2")->Position();
    Tap(Vector2(first));
    WaitForWindow(UIName::UI_ItemTips);
    Tap(Vector2(second));
    EXPECT_EQ(TextOf("NameText"), "Energy") << "the tip has moved on";
    Tap(Vector2(second));
    WaitForWindow(UIName::UI_DropItem);
    Tap("take");
    ExpectSameBag();
}

TEST_P(BagPlayTest, EachKindOfItemThatTheBagOffersCanBeUsed) {
    EmptyBag();
    std::set<int> effects;
    for (const auto& [id, row] : ItemNewManager::Instance()->GetAllDataDict()) {
        const int effect = BagModel::GetItemEffectId(*row);
        if (row->GetPackageUse() && effect != 0 && id != ItemId::MoveToAlliance && effects.insert(effect).second)
            GiveItem(id);
    }
    Start();
    OpenBag();
    for (size_t used = 0; used < effects.size(); ++used) {
        Wait(1.2);
        while (TopWindow() != UIName::UI_BagView) Back();
        Tap("Bag_cell(Clone)");  // what came out of a chest stands behind them
        Tap("useBtnGo");
        if (TopWindow() == UIName::UI_ConfirmPopup) Tap("normalGroup");
        Wait(0.5);
    }
    EXPECT_EQ(CountSent(RouteName::UseItems), std::ssize(effects));
    ExpectSameBag();
    EXPECT_EQ(Model<ResourceModel>()->GetResourceForType(ResourcesType::Metal),
              OnServer<Msg::ResourceInfo>().resources[ResourcesType::Metal]);
}

TEST_P(BagPlayTest, ABuffIsBoughtAndExplainedOnTheMainScreen) {
    EmptyBag();
    GiveRiches();
    Start();
    Tap("boosts");
    Tap("buff shop");
    WaitFor("Shield, 8 hours");
    Back();
    Tap("OpenaBuffBtn");
    WaitForWindow(UIName::UI_UseBuffItem);
    EXPECT_EQ(TextOf("count"), "You have 0");
    Tap("canBuy");
    Tap("costGroup");
    WaitForWindow(UIName::UI_CityBuff);
    WaitUntil([this] { return !TextOf("OverTime").empty(); }, "the time of the buff");
    BackToMainScreen();
    Tap("buffBg");
    WaitFor("buffValue");
    Wait(0.3);
    Tap(Vector2(900, 100));
    WaitForWindow(UIName::UI_City);
}

using BagModelTest = GameTest;

TEST_F(BagModelTest, ChangesAheadOfThePushKeepTheTabsRight) {
    GiveItem(ItemId::Metal5K, 3);
    Start();
    const auto bag = Model<BagModel>();
    const int held = bag->GetBagInfoForId(ItemId::Metal5K)->count;
    const size_t kinds = bag->GetResourceItemCount().size();
    EXPECT_EQ(bag->AddOwnItem(ItemId::Metal5K, 2), held + 2);
    EXPECT_EQ(bag->ReduceOwnItem(ItemId::Metal5K, held + 2), 0);
    EXPECT_EQ(bag->GetResourceItemCount().size(), kinds - 1);
    const int newName = ServerConfigManager::Instance()->GetChangeNameItemID();
    Push(Msg::BagInfo{.id = newName, .count = 7});
    Push(Msg::BagInfo{.id = 4242, .count = 1});
    Settle();
    EXPECT_EQ(bag->GetValueForName("GetChangeNameItemID").As<int>(), 7);
    EXPECT_EQ(bag->GetBagInfoForId(4242)->count, 0) << "the tables do not know it";
}

TEST_F(BagModelTest, TextsTellTheNumbersOfTheTables) {
    Start();
    EXPECT_EQ(BagModel::GetItemTipsDesc(ItemId::VipPoints2K), "2000 VIP points. Heavy, but worth it.");
    EXPECT_EQ(BagModel::GetItemTipsDesc(ItemId::Gathering8H),
              "Troops gather 50% faster. Best with many marches. Lasts 08:00:00.");
    EXPECT_EQ(ShopModel::GetShopBuyDesc(ItemId::Gathering8H, nullptr, 2),
              "Troops gather 50% faster. Best with many marches. Lasts 16:00:00.");
    EXPECT_EQ(BagModel::GetItemDesc(ItemId::Gathering8H, 1),
              "Troops gather 50% faster. Best with many marches. Lasts 08:00:00.");
    EXPECT_EQ(BagModel::GetItemDesc(ItemId::Metal5K, 3), "Adds 15,000 to your stores.");
}

TEST_F(BagModelTest, AnItemThatIsHeldAndForSaleIsOfferedOnce) {
    Start();
    for (const auto& [kind, row] : ItemQuickUseManager::Instance()->GetAllDataDict()) {
        for (const int id : row->GetQuickBuyItem()) Push(Msg::BagInfo{.id = id, .count = 1});
        Settle();
        std::vector<int> offers = Model<BagModel>()->GetQuickUseOffers(kind);
        std::ranges::sort(offers);
        EXPECT_TRUE(std::ranges::adjacent_find(offers) == offers.end()) << kind;
    }
}

TEST_F(BagModelTest, TheFewestSpeedUpsAreChosen) {
    Start();
    Push(Msg::BagList{.bagInfo = {MakeRef<Msg::BagInfo>(Msg::BagInfo{.id = ItemId::SpeedUp5M, .count = 10}),
                                  MakeRef<Msg::BagInfo>(Msg::BagInfo{.id = ItemId::SpeedUp1H, .count = 2})}});
    Settle();
    using Pick = std::map<int, int>;
    const auto countsOf = [](const BagModel::Items& items) {
        Pick pick;
        for (const auto& item : items) pick[item->id] += item->count;
        return pick;
    };
    const auto choose = [](int need) {
        return Model<BagModel>()->GetOneClickUse(need, {ItemId::SpeedUp5M, ItemId::SpeedUp1H}, {ItemId::SpeedUp1H});
    };
    for (const auto& [need, expected] : std::map<int, Pick>{{3600, {{ItemId::SpeedUp1H, 1}}},
                                                            {3700, {{ItemId::SpeedUp1H, 1}, {ItemId::SpeedUp5M, 1}}},
                                                            {3300, {{ItemId::SpeedUp1H, 1}, {ItemId::SpeedUp5M, 10}}},
                                                            {0, {{ItemId::SpeedUp5M, 1}}}})
        EXPECT_EQ(countsOf(choose(need)), expected) << need;
    EXPECT_EQ(countsOf(BagModel::LeaveOutNeedless(choose(3300), 3300)), (Pick{{ItemId::SpeedUp1H, 1}}));
}

TEST_F(BagModelTest, OneTipShowsChestsItemsAndSoldiersInTurn) {
    Start();
    const auto chest =
        AssetManager::Instance()->LoadPrefab("DropItemInfo_cell")->Instantiate(UIManager::GetWindowRoot());
    chest->GetComponent<DropItemInfoCell>()->ChangeData(0, ItemInfoEntity::Of(ItemId::LordsBox, 1));
    Tap(chest);
    WaitFor("ShowItemIcon_TipsCell(Clone)#5");
    const auto tip = UIManager::GetCurrentUI();

    const auto soldiers = ShowItemTipsEntity::At(*chest->Rect(), {ItemInfoEntity::Of(10101, 0)}, "none");
    soldiers->tipsType = TipsType::ArmyDesc;
    soldiers->direction = TipsDirection::Horizontal;
    ShowItemInfoTips::Show(soldiers);
    WaitFor("ArmyTips(Clone)");
    EXPECT_FALSE(Sees("ShowItemIcon_TipsCell(Clone)") || Sees("none"));

    const int piece = HeroColourItemManager::Instance()->GetAllDataDict().begin()->second->GetToItemID();
    const auto icon = AssetManager::Instance()->LoadPrefab("ItemIcon_cell")->Instantiate(UIManager::GetWindowRoot());
    icon->SetActive(false);
    icon->GetComponent<ItemIconShow>()->ChangeData(0, piece);
    const auto worn = ShowItemTipsEntity::At(*icon->Rect(), {ItemInfoEntity::Of(piece, 3)});
    worn->ShowType = ShowType::NoItemIcon;
    ShowItemInfoTips::Show(worn);
    WaitFor("You have 3");
    EXPECT_EQ(UIManager::GetCurrentUI(), tip);
}

TEST_F(BagModelTest, UnknownRewardsKeepNothingOpen) {
    Start();
    ExpectError("itemNew");
    UIManager::OpenRewardsTips({ItemInfoEntity::Of(ItemId::Metal1K, 1), ItemInfoEntity::Of(4242, 1)});
    UIManager::OpenRewardsTips({ItemInfoEntity::Of(4242, 1)});
    WaitUntil([] { return !UIManager::IsShowingRewards(); }, "the end of the rewards");
}

TEST_F(BagModelTest, LinesOfNothingAreLeftOut) {
    Start();
    EXPECT_EQ(ItemModel::GetStringBuilder("UI.LeagueMembersTips", {0, 0}), "");
    EXPECT_EQ(ItemModel::GetStringBuilder("UI.LeagueMembersTips", {Value(std::vector<int>{1, 2})}), "1/2\n");
    EXPECT_EQ(ItemData({ItemId::Metal1K, 7}).GetName(), "Item.metal");
    EXPECT_FALSE(ItemData({0, 7}).mItem);
}

}  // namespace
