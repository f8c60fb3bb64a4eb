#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/JobModel.h"
#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "core/PlayerPreferenceData.h"
#include "engine/input/TapJudge.h"
#include "rules/ItemId.h"
#include "server/city/Bag.h"
#include "tests/city/WaysToButtons.h"
#include "tests/support/GameTest.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kLaboratory = 4, kBarracks = 20, kHospital = 21, kSoldier = 10101, kSmelting = 101;

// A button that spends something, and the price that the player has read on it.
struct PricedButton {
    std::string name;
    std::function<void(Playthrough& game)> open;  // up to the tap
    std::string button;
    std::string price = "";  // the text that tells it; the others name no price
    // By default, all resources are looted, which makes the order cost more diamonds.
    Playthrough::PlayerChange dearer = [](server::Player& player) {
        player.Get<Msg::ResourceInfo>().resources = {0, 0, 0, 0, 0};
    };
};
void PrintTo(const PricedButton& row, std::ostream* out) { *out << row.name; }

auto Open(std::string_view window, Values parameters = {}) {
    return [=](Playthrough& game) {
        UIManager::OpenMenuUI(window, parameters);
        game.WaitForWindow(window);
    };
}

void OpenRename(Playthrough& game) {
    Open(UIName::UI_ChangeName_win)(game);
    game.Type("FieldText", "AdaOfThePlain");
}

void OpenCityMove(Playthrough& game) {
    OnTheMap::FlyOut(game);
    MarchPlayer player(game);
    player.Visit(player.FreeLand(8));
    player.Choose("MoveHere", UIName::UI_CityMove);
}

// The last of an item that comes before diamonds.
Playthrough::PlayerChange Lose(int item) {
    return [item](server::Player& player) { server::Bag(player).Take(item, 1); };
}

// A player who has switched off the question before diamonds are spent.
class PriceTest : public GameTest, public testing::WithParamInterface<PricedButton> {
protected:
    PriceTest() {
        MarchPlayer(*this).GiveArmy();
        GiveBuilding(kLaboratory, BuildType::Library, 3);
        GiveBuilding(kBarracks, BuildType::Assault, 9);
        GiveBuilding(kHospital, BuildType::Hospital, 3);
        Change([](server::Player& player) {
            player.Get<Msg::BagList>().bagInfo.clear();
            for (const int item : {ItemId::Extinguisher, ItemId::NewName, ItemId::MoveCity, ItemId::SpeedUpMarch25})
                server::Bag(player).Give(item, 1);
            player.Get<Msg::SoldierList>().WoundedSoldiers = {{kSoldier, 500}};
            auto& wall = player.Get<Msg::BridgeInfo>();
            wall.IsBurn = true;
            wall.StartBurnTime = wall.UpdateTime = static_cast<int32_t>(player.Now());
            wall.EndBurnTime = wall.StartBurnTime + 36'000;
        });
    }
    int OpenAndRead(const PricedButton& row) {  // its price
        Start();
        PlayerPreferenceData::IsOpenPaymentTips.Set(true);
        row.open(*this);
        return row.price.empty() ? 0 : Read(row.price);
    }
    int Money() { return OnServer<Msg::ResourceInfo>().money; }
    int Read(const std::string& element) {
        std::string digits = TextOf(element);
        std::erase_if(digits, [](char sign) { return sign < '0' || sign > '9'; });
        return digits.empty() ? 0 : std::stoi(digits);
    }
};

TEST_P(PriceTest, NoTapSpendsMoreThanThePlayerHasRead) {
    const PricedButton& row = GetParam();
    const int read = OpenAndRead(row), before = Money();
    Change(row.dearer);
    Settle();
    const int shown = row.price.empty() ? 0 : Read(row.price);
    Tap(row.button);
    Wait(1);
    EXPECT_GE(Money(), before - read);
    WaitForWindow(UIName::UI_ConfirmPopup);
    const int asked = Read("CostText");
    EXPECT_GT(asked, read);
    if (!row.price.empty()) EXPECT_EQ(shown, asked);
    Tap("costGroup");
    Wait(1);
    EXPECT_EQ(Money(), before - asked);
}

TEST_P(PriceTest, ADoubleTapPaysOnce) {
    const PricedButton& row = GetParam();
    const int read = OpenAndRead(row), before = Money();
    const Vector2 place(Find(row.button)->Position());
    TapTwice(place);
    Wait(2);
    EXPECT_GE(Money(), before - read);
    EXPECT_NE(TopWindow(), UIName::UI_ConfirmPopup);
}

// The button of the window below would train soldiers for diamonds.
TEST_F(GameTest, ATapOnAWindowThatIsNoLongerNeededPaysNothing) {
    MarchPlayer(*this).GiveArmy();
    GiveBuilding(kBarracks, BuildType::Assault, 9);
    Start();
    PlayerPreferenceData::IsOpenPaymentTips.Set(true);
    Visit(kBarracks, "Train", UIName::UI_TrainTroop)(*this);
    Open(UIName::UI_QuickUseResource, {ResourcesType::Metal, int64_t{5'001'000}})(*this);
    const Vector2 place(Find("speedBtn")->Position());
    GiveRiches(10'000'000, 50'000);
    GiveItem(ItemId::SpeedUpMarch25);  // the march has brought an item, too
    Settle();
    Wait(0.5);
    Tap(place);
    Wait(2);
    EXPECT_EQ(TopWindow(), UIName::UI_TrainTroop);
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, 50'000);
}

// The button of the window below would finish another upgrade for diamonds.
TEST_F(GameTest, ATapOnASpeedUpWhoseJobHasJustEndedPaysNothing) {
    MarchPlayer(*this).GiveArmy();
    GiveBuilding(kBarracks, BuildType::Assault, 9);
    GiveBuilding(kHospital, BuildType::Hospital, 9);
    GiveRiches(5'000'000, 50'000);
    Start();
    PlayerPreferenceData::IsOpenPaymentTips.Set(true);
    Visit(kHospital, "Upgrade", UIName::UI_BuildingLevelUp)(*this);
    Tap("startFinishBtn");
    BackToMainScreen();
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(kHospital);
    Visit(kBarracks, "Upgrade", UIName::UI_BuildingLevelUp)(*this);
    const Vector2 place(Find("finishNowBtn")->Position());
    Pass(static_cast<double>(job->TimeLeft()) - 5);
    Open(UIName::UI_QuickUseSpeedUp, {kHospital})(*this);
    WaitUntil([&] { return job->TimeLeft() <= 0; }, "the end of the job");
    Wait(0.5);
    Tap(place);
    Wait(2);
    EXPECT_EQ(TopWindow(), UIName::UI_BuildingLevelUp);
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, 50'000);
}

// The missing metal arrives and is looted again, together with all other metal, before the window closes.
TEST_F(PriceTest, AResourceThatComesAndGoesLeavesTheHigherPriceUnread) {
    const int read = OpenAndRead(
        {"", Open(UIName::UI_QuickUseResource, {ResourcesType::Metal, int64_t{5'001'000}}), "", "moneyTxt"});
    GiveRiches(10'000'000);
    Settle();
    Wait(0.9);
    GiveRiches(0);
    Settle();
    Wait(0.2);
    EXPECT_GT(Read("moneyTxt"), read);
    Tap("moneyTxt");
    WaitForWindow(UIName::UI_ConfirmPopup);
    EXPECT_EQ(Money(), 50'000);
}

TEST_F(GameTest, TheCostsOfNewLandTurnRedWhenResourcesAreLooted) {
    constexpr int kLockedPlot = 24;
    GiveRiches();
    Start();
    Open(UIName::UI_UnlockBlock, {kLockedPlot})(*this);
    EXPECT_FALSE(TextOf("resNums").starts_with("<color"));
    GiveRiches(0);
    Settle();
    EXPECT_TRUE(TextOf("resNums").starts_with("<color"));
}

// The player has paid this price a moment ago, so it needs no question.
TEST_F(GameTest, APriceThatWasJustPaidIsKnown) {
    Start();
    PlayerPreferenceData::IsOpenPaymentTips.Set(true);
    int bought = 0;
    const auto buy = [&] {
        Clock::Advance(0.001);  // as on a device, where the clock goes on meanwhile
        TapJudge::Current().NoteOrder();
        ++bought;
    };
    for (int times = 0; times < 3; ++times) {
        Tap(Vector2(5, 5));
        Purchase{.price = [] { return 1; }, .buy = buy}.Offer(1);
        TapJudge::Current().NoteAnswer();
        Wait(0.5);
    }
    EXPECT_EQ(bought, 3);
}

// Soldiers eat all the time, so a price that includes missing energy rises by a crystal now and then.
TEST_F(GameTest, OnlyARiseByMoreThanOnePerCentInAllIsAskedAbout) {
    GiveRiches();
    Start();
    const struct {
        int rise;   // in crystals
        int times;  // number of such rises, one every 1.1 seconds
        bool isBought;
    } cases[] = {{1, 1, true}, {1, 6, true}, {1, 12, false}, {100, 1, false}};
    for (const auto& [rise, times, isBought] : cases) {
        int price = 660, bought = 0;
        Purchase{.price = [&] { return price; }, .buy = [&] { bought = price; }}.Offer(price);
        Wait(0.5);
        for (int time = 0; time < times; ++time) {
            price += rise;
            Wait(1.1);
        }
        Tap("costGroup");
        Wait(0.5);
        EXPECT_EQ(bought, isBought ? price : 0) << times << " times " << rise << " more";
        if (isBought) continue;
        ++price;  // it goes on rising while the player reads the new question
        Tap("costGroup");
        Wait(0.5);
        EXPECT_EQ(bought, price) << "a price that rises all the time can be paid, too";
        BackToMainScreen();
    }
}

class CheaperTest : public PriceTest {};

TEST_P(CheaperTest, WhatComesInMeanwhileNeedNotBeBought) {
    const PricedButton& row = GetParam();
    GiveRiches(0, 50'000);
    Start();
    PlayerPreferenceData::IsOpenPaymentTips.Set(true);
    row.open(*this);
    const int read = Read(row.price);
    Change([](server::Player& player) {
        player.Get<Msg::ResourceInfo>().resources = {0, 1000000, 1000000, 1000000, 1000000};
    });
    Settle();
    const int now = Read(row.price);
    EXPECT_LT(now, read);
    Tap(row.button);
    Wait(1);
    EXPECT_EQ(Money(), 50'000 - now);
}

TEST_P(CheaperTest, ALossThatIsMadeGoodLeavesThePriceAsItWas) {
    const PricedButton& row = GetParam();
    const int read = OpenAndRead(row);
    for (const int64_t amount : {int64_t{0}, OnServer<Msg::ResourceInfo>().resources.at(1)}) {
        Change([=](server::Player& player) {
            player.Get<Msg::ResourceInfo>().resources = {0, amount, amount, amount, amount};
        });
        Settle();
        EXPECT_EQ(Read(row.price) > read, amount == 0);
    }
    EXPECT_EQ(Read(row.price), read);
}

INSTANTIATE_TEST_SUITE_P(
    Buttons, CheaperTest,
    testing::Values(PricedButton{"TrainNow", Visit(kBarracks, "Train", UIName::UI_TrainTroop), "trainNow", "moneyTxt"},
                    PricedButton{"ResearchNow", OpenResearch(kSmelting), "finishNow", "UpgradeNowTxt"},
                    PricedButton{"UpgradeNow", Visit(kBarracks, "Upgrade", UIName::UI_BuildingLevelUp), "finishNowBtn",
                                 "upgradeNowTxt"},
                    PricedButton{"BuyWhatIsMissing",
                                 Open(UIName::UI_QuickUseResource, {ResourcesType::Metal, int64_t{5'001'000}}),
                                 "moneyTxt", "moneyTxt"}),
    [](const auto& row) { return row.param.name; });

INSTANTIATE_TEST_SUITE_P(
    Buttons, PriceTest,
    testing::Values(
        PricedButton{"Train", Visit(kBarracks, "Train", UIName::UI_TrainTroop), "train"},
        PricedButton{"TrainNow", Visit(kBarracks, "Train", UIName::UI_TrainTroop), "trainNow", "moneyTxt"},
        PricedButton{"Heal", Visit(kHospital, "Heal", UIName::UI_BuildingTreatmentUI), "CommonFinishBtn"},
        PricedButton{"HealNow", Visit(kHospital, "Heal", UIName::UI_BuildingTreatmentUI), "RightFinishBtn",
                     "FastCureText"},
        PricedButton{"HealNowAfterAnAttack", Visit(kHospital, "Heal", UIName::UI_BuildingTreatmentUI), "RightFinishBtn",
                     "FastCureText",
                     [](server::Player& player) {
                         player.Get<Msg::ResourceInfo>().resources = {0, 0, 0, 0, 0};
                         player.Get<Msg::SoldierList>().WoundedSoldiers.Set(kSoldier, 600);
                     }},
        PricedButton{"Research", OpenResearch(kSmelting), "startFinishBtn"},
        PricedButton{"ResearchNow", OpenResearch(kSmelting), "finishNow", "UpgradeNowTxt"},
        PricedButton{"Upgrade", Visit(kBarracks, "Upgrade", UIName::UI_BuildingLevelUp), "startFinishBtn"},
        PricedButton{"UpgradeNow", Visit(kBarracks, "Upgrade", UIName::UI_BuildingLevelUp), "finishNowBtn",
                     "upgradeNowTxt"},
        PricedButton{"BuyWhatIsMissing", Open(UIName::UI_QuickUseResource, {ResourcesType::Metal, int64_t{5'001'000}}),
                     "moneyTxt", "moneyTxt"},
        PricedButton{"PutOutTheFire", Open(UIName::UI_BuildingDefense), "OutFireNode", "", Lose(ItemId::Extinguisher)},
        PricedButton{"Rename", OpenRename, "button_confirm", "", Lose(ItemId::NewName)},
        PricedButton{"MoveTheCity", OpenCityMove, "btnSure", "", Lose(ItemId::MoveCity)},
        PricedButton{"SpeedUpAMarch", OpenMarchSpeedUp, "useBtn", "", Lose(ItemId::SpeedUpMarch25)}),
    [](const auto& row) { return row.param.name; });

}  // namespace
