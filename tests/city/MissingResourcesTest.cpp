#include "city/troops/TrainOrder.h"
#include "engine/input/TouchRouter.h"
#include "gds/ItemQuickUse.h"
#include "protocol/RouteName.h"
#include "rules/ItemId.h"
#include "server/city/Bag.h"
#include "tests/city/CityGame.h"
#include "tests/city/WaysToButtons.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kBarracks = 20, kHospital = 22, kSoldier = 10101, kSmelting = 101;

// An order that lacks resources. Items in the bag can replace them.
struct OrderButton {
    std::string name;
    std::function<void(Playthrough& game)> open;
    std::string button, request;
};
void PrintTo(const OrderButton& row, std::ostream* out) { *out << row.name; }

void OpenHospital(Playthrough& game) {
    Visit(kHospital, "Heal", UIName::UI_BuildingTreatmentUI)(game);
    game.Tap("SelectAllBtn");
}

class MissingResourcesTest : public CityGame, public testing::WithParamInterface<OrderButton> {
protected:
    MissingResourcesTest() {
        GiveRiches(0, 50'000);
        GiveShipLevel(6);
        GiveBuilding(kLaboratory, BuildType::Library, 3);
        GiveBuilding(kBarracks, BuildType::Assault, 4);
        GiveBuilding(kHospital, BuildType::Hospital, 3);
        Change([](server::Player& player) {
            player.Get<Msg::SoldierList>().WoundedSoldiers = {{kSoldier, 50}};
            player.Get<Msg::BagList>().bagInfo.clear();
            for (const int group : {101, 102})
                for (const int item : ItemQuickUseManager::Instance()->GetDataByID(group)->GetQucikUseItem())
                    server::Bag(player).Give(item, 20);
        });
    }
    static bool IsEnergy(const Ref<Msg::BagInfo>& item) { return item->id < ItemId::Metal1K; }
};

// The server needs half a second to answer.
TEST_P(MissingResourcesTest, HastyTapsUseTheItemsAndOrderOnce) {
    const OrderButton& row = GetParam();
    Start();
    row.open(*this);
    WaitUntil([] { return TouchRouter::IsOn(); }, "the window to take touches");
    DelayServer(0.5);
    const Vector2 place(Find(row.button)->Position());
    TapTwice(place);
    WaitForWindow(UIName::UI_ConfirmPopup);
    Wait(1);
    TapTwice(Vector2(Find("normalGroup")->Position()));
    Wait(0.2);
    Tap(place);
    Wait(4);
    EXPECT_NE(TopWindow(), UIName::UI_ConfirmPopup);
    EXPECT_EQ(CountSent(RouteName::QuickUseItem), 2) << "metal and energy";
    EXPECT_EQ(CountSent(row.request), 1);
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, 50'000);
}

TEST_F(MissingResourcesTest, ItemsStayInTheBagIfTheyWouldBeUsedInVain) {
    Start();
    const auto openQuestion = [&] {
        Visit(kBarracks, "Upgrade", UIName::UI_BuildingLevelUp)(*this);
        Tap("startFinishBtn");
        WaitForWindow(UIName::UI_ConfirmPopup);
        Wait(1);
    };
    const auto countUses = [&] { return CountSent(RouteName::QuickUseItem); };

    openQuestion();
    RefuseNext(RouteName::QuickUseItem, 1);
    AllowError("error code");
    Agree();
    EXPECT_EQ(countUses(), 1) << "the second kind isn't used after a refusal";
    EXPECT_FALSE(JobOn(kBarracks));
    BackToMainScreen();

    openQuestion();
    GiveRiches(500, 0);
    Settle();
    Agree();
    EXPECT_EQ(countUses(), 1);
    EXPECT_EQ(TopWindow(), UIName::UI_ConfirmPopup) << "asks anew, because fewer items are needed";
    GiveRiches(1'000'000, 0);
    Settle();
    Agree();
    EXPECT_EQ(countUses(), 1);
    EXPECT_TRUE(JobOn(kBarracks));
}

TEST_F(MissingResourcesTest, ItemsStayInTheBagIfThePlayerCannotPayForTheRest) {
    GiveRiches(0, 0);
    Change([](server::Player& player) { std::erase_if(player.Get<Msg::BagList>().bagInfo, IsEnergy); });
    Start();
    Visit(kBarracks, "Upgrade", UIName::UI_BuildingLevelUp)(*this);
    Tap("startFinishBtn");
    WaitForWindow(UIName::UI_QuickUseResource);
    EXPECT_EQ(CountSent(RouteName::QuickUseItem), 0);
}

TEST_F(MissingResourcesTest, TrainingProposesAFullBatchIfTheBagCanPayForIt) {
    Start();
    Visit(kBarracks, "Train", UIName::UI_TrainTroop)(*this);
    EXPECT_GT(SceneObject::FindComponent<TrainOrder>()->GetCount(), 1);
}

TEST_F(MissingResourcesTest, TheBagIsOfferedBeforeTheShop) {
    GiveRiches(0, 0);
    GiveShipLevel(12);
    GiveBuilding(kBarracks, BuildType::Assault, 11);
    Start();
    Visit(kBarracks, "Upgrade", UIName::UI_BuildingLevelUp)(*this);
    Tap("finishNowBtn");
    WaitForWindow(UIName::UI_ConfirmPopup);
    Wait(1);
    const std::string question = TextOf("content");
    Agree();
    EXPECT_EQ(TopWindow(), UIName::UI_BuildingLevelUp);
    EXPECT_EQ(CountSent(RouteName::QuickUseItem), 2) << "metal and energy";
    EXPECT_TRUE(question.ends_with("The rest then costs " + TextOf("upgradeNowTxt") + " crystals.")) << question;
}

INSTANTIATE_TEST_SUITE_P(Buttons, MissingResourcesTest,
                         testing::Values(OrderButton{"Train", Visit(kBarracks, "Train", UIName::UI_TrainTroop), "train",
                                                     "TrainTroops"},
                                         OrderButton{"Heal", OpenHospital, "CommonFinishBtn", "InjuredSoldiers"},
                                         OrderButton{"Research", OpenResearch(kSmelting), "startFinishBtn", "Research"},
                                         OrderButton{"Upgrade", Visit(kBarracks, "Upgrade", UIName::UI_BuildingLevelUp),
                                                     "startFinishBtn", "UpgradeBuilding"}),
                         [](const auto& row) { return row.param.name; });

}  // namespace
