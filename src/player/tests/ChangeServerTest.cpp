/*
 * Plays the move to another server against a test server, from the list of servers to the
 * confirmed transfer. The fixture logs in and opens the window; the tests select cells, press the
 * button and read the question on top. The outcome is checked on the server's side, in the
 * player's record there.
 */
#include <gmock/gmock.h>

#include "engine/content/Assets.h"
#include "engine/content/Template.h"
#include "engine/device/Screen.h"
#include "engine/text/Text.h"
#include "player/ChangeServerItem.h"
#include "player/ChangeServerUI.h"
#include "tests/support/OnlineTest.h"
#include "ui/windows/ConfirmPopup.h"
#include "ui/windows/UIManager.h"

namespace {

class ChangeServerTest : public OnlineTest {
protected:
    ChangeServerTest() {
        Screen::SetSize(1920, 1080);
        Assets::Current().Get<Template>("Prefab2/UIManager")->Instantiate();
        LogIn();
        // The own server and the address of the list are set before the window opens and needs
        // them.
        App::ServerId = "2";
        App::CenterServerUrl = LocalizedString::ServerURL({server->Address()});
        Pass(1, 0.1);
        window = Cast<ChangeServerUI>(UIManager::OpenMenuUI(UIName::UI_ChangeServer));
        // The cells don't exist at once, so the tests start when the first have appeared.
        Wait([&] { return !Cells().empty(); });
        Pass(1, 0.1);
    }
    std::vector<Handle<ChangeServerItem>> Cells() {
        return window->Owner().GetComponentsInChildren<ChangeServerItem>();
    }
    // Presses the button of the transfer and confirms until there is nothing left to confirm.
    void Transfer() {
        window->ClickChangeServer();
        Pass(1, 0.1);
        // Called by name on whatever window is on top, so that no type is needed here.
        UIManager::GetCurrentUI()->Owner().Call("OnConfirm");
        Pass(1, 0.1);
    }
    template <class Change>
    void ChangePlayer(const Change& change) {
        server->Change(uid, [&](server::Player& player) { change(player.Get<Msg::PlayerBaseInfo>()); });
        Pass(1, 0.1);
    }
    std::string Question() {
        const auto popup = Cast<ConfirmPopup>(UIManager::GetCurrentUI());
        // An empty text means that the top window is no ConfirmPopup.
        return popup ? popup->Owner().FindInside("content")->GetComponent<Text>()->GetText() : "";
    }
    int ServerOfPlayer() {
        int id = 0;
        server->Change(uid, [&](server::Player& player) { id = player.Get<Msg::PlayerInfo>().point->serverId; });
        return id;
    }
    Handle<ChangeServerUI> window;
};

TEST_F(ChangeServerTest, TheChosenServerIsTheOneThatIsMovedTo) {
    std::vector<int> ids;
    for (const auto& cell : Cells()) ids.push_back(cell->GetServer()->serverId);
    // Highest id first, and without 2, the server the player is on.
    EXPECT_THAT(ids, testing::ElementsAre(4, 3, 1));
    Cells()[0]->OnClick();
    Cells()[1]->OnClick();
    EXPECT_FALSE(Cells()[0]->IsSelected);
    EXPECT_TRUE(Cells()[1]->IsSelected);
    // The list is scrolled, and the cell shows another server.
    Cells()[1]->ChangeData(0, Cells()[0]->GetServer());
    Transfer();
    EXPECT_EQ(Question(), "Tips.ServerTransfer");
    Cast<ConfirmPopup>(UIManager::GetCurrentUI())->ClickConfirmBtn();
    Pass(1, 0.1);
    EXPECT_EQ(ServerOfPlayer(), 3);
}

TEST_F(ChangeServerTest, WhoeverCannotMoveLearnsWhy) {
    Transfer();
    EXPECT_EQ(UIManager::GetCurrentUI(), window);  // nothing is chosen
    Cells()[0]->OnClick();
    // Closes the question after reading it, so that the next attempt starts from the list again.
    const auto obstacle = [&] {
        Transfer();
        const std::string question = Question();
        UIManager::CloseWithOutTime(true);
        Pass(1, 0.1);
        return question;
    };
    // Nothing is undone between these checks, so they also fix the precedence: the free time hides
    // the level, the level hides the alliance, and the alliance hides the maintenance.
    EXPECT_EQ(obstacle(), "Tips.ServerMaintenance");
    ChangePlayer([](Msg::PlayerBaseInfo& player) { player.allianceId = 7, player.alliancePosition = 4; });
    EXPECT_EQ(obstacle(), "Tips.TransferAllianceLimit");
    ChangePlayer([](Msg::PlayerBaseInfo& player) { player.shipLv = 6; });
    EXPECT_EQ(obstacle(), "Tips.TransferLevelExceed");
    server->Change(uid, [](server::Player& player) { player.Get<Msg::PlayerInfo>().leftFreeMoveServerTimer = 0; });
    EXPECT_EQ(obstacle(), "Tips.TransferTimeLow");
}

}  // namespace
