#include <gmock/gmock.h>

#include "app/App.h"
#include "player/ChangeServerItem.h"
#include "player/ChangeServerUI.h"
#include "protocol/RouteName.h"
#include "server/alliance/Alliance.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/ConfirmPopup.h"
#include "ui/windows/UIManager.h"

namespace {

class ChangeServerTest : public GameTest {
protected:
    ChangeServerTest() {
        Start();
        OpenWindow();
    }
    void OpenWindow() {
        App::ServerId = "2";
        Tap("world button");
        Tap("far view");
        Tap("ServerListObj");
        WaitForWindow(UIName::UI_ChangeServer);
        window = Cast<ChangeServerUI>(UIManager::GetCurrentUI());
        WaitUntil([&] { return !Cells().empty(); }, "the servers");
        Wait(1);
    }
    std::vector<Handle<ChangeServerItem>> Cells() {
        return window->Owner().GetComponentsInChildren<ChangeServerItem>();
    }
    // Presses the button of the transfer and confirms until there is nothing left to confirm.
    void Transfer() {
        Tap("btnChange");
        Tap(Said("Btn.Confirm"));
        Wait(1);
    }
    std::string Question() {
        const auto popup = Cast<ConfirmPopup>(UIManager::GetCurrentUI());
        return popup ? popup->Owner().FindInside("content")->GetComponent<Text>()->GetText() : "";
    }
    static std::string Said(const char* key) { return LocalizationMgr::GetTextForKey(key); }
    Handle<ChangeServerUI> window;
};

TEST_F(ChangeServerTest, TheChosenServerIsTheOneThatIsMovedTo) {
    std::vector<int> ids;
    for (const auto& cell : Cells()) ids.push_back(cell->GetServer()->serverId);
    EXPECT_THAT(ids, testing::ElementsAre(4, 3, 1));
    Cells()[0]->OnClick();
    Cells()[1]->OnClick();
    EXPECT_FALSE(Cells()[0]->IsSelected);
    EXPECT_TRUE(Cells()[1]->IsSelected);
    // The list is scrolled, and the cell shows another server.
    Cells()[1]->ChangeData(0, Cells()[0]->GetServer());
    Transfer();
    EXPECT_EQ(Question(), Said("Tips.ServerTransfer"));
    Tap(Said("Btn.Confirm"));
    WaitUntil([] { return App::ServerId == "3"; }, "the login on the new server");
    ReachCity();
    EXPECT_EQ(OnServer<Msg::PlayerInfo>().point->serverId, 3);
}

TEST_F(ChangeServerTest, APlayerWhoCannotMoveLearnsWhy) {
    Transfer();
    EXPECT_EQ(UIManager::GetCurrentUI(), window);  // nothing is chosen
    Cells()[0]->OnClick();
    const auto obstacle = [&] {
        Transfer();
        const std::string question = Question();
        UIManager::CloseWithOutTime(true);
        Wait(1);
        return question;
    };
    EXPECT_EQ(obstacle(), Said("Tips.ServerMaintenance"));
    Change(
        [](server::Player& player) { server::Alliance::Found(player.world, {.name = "Stayers"}, player.uid).Tell(); });
    Wait(1);
    EXPECT_GT(Ask(RouteName::MoveToOtherServer, Msg::MoveToOtherServer{.serverId = 3}).errorCode, 0);
    EXPECT_EQ(obstacle(), Said("Tips.TransferAllianceLimit"));
    GiveShipLevel(6);
    Restart();
    OpenWindow();
    Cells()[0]->OnClick();
    EXPECT_EQ(obstacle(), Said("Tips.TransferLevelExceed"));
    Change([](server::Player& player) { player.Get<Msg::PlayerInfo>().leftFreeMoveServerTimer = 0; });
    EXPECT_EQ(obstacle(), Said("Tips.TransferTimeLow"));
}

}  // namespace
