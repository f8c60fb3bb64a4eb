#include "engine/content/Scenes.h"
#include "ui/tests/WindowTest.h"

namespace {

class SceneSwitchTest : public WindowTest {
protected:
    SceneSwitchTest() {
        for (const char* name : {"City", "World"})
            Files::Write(Files::PrivateFolder() + "/scenes/" + name + ".xml",
                         fmt::format("<scene><object name='{} land'/></scene>", name));
        WriteWindow("Mail", "TypeMenu");
        OvrenEventManager::RegisterMessage(EventName::ChangeScenes, changed);
    }
    ~SceneSwitchTest() override { OvrenEventManager::UnRegisterMessage(EventName::ChangeScenes, changed); }
    bool IsCovered() { return bool(SceneObject::Find("KARNVELDE")) || bool(SceneObject::Find("Transitional(Clone)")); }

    std::string done;
    OvrenEventHandle changed{[this](const Value&) { done += "changed "; }};
};

TEST_F(SceneSwitchTest, OneSceneFollowsTheOtherBehindAScreen) {
    const auto mail = UIManager::OpenMenuUI("Mail");
    const auto guest = Template::Parse("<object><DontDestory/></object>", "guest.xml")->Instantiate();
    Wait(0.3);
    manager->onLeavingScene.Add([this] { done += "leaving "; });
    Happened();
    UIManager::LoadSceneForName("City", [this] { done += "loaded "; });
    UIManager::LoadSceneForName("World", [this] { done += "never "; });  // ignored while another switch is running
    // The change of scenes destroys the window Mail, but calls neither its OnPause nor its OnResume.
    EXPECT_EQ(Happened(), "Mail gone");
    EXPECT_TRUE(IsCovered());
    EXPECT_EQ(App::GetGameMode(), GameMode::SwitchLoading);
    Wait(2);
    EXPECT_EQ(done, "leaving loaded changed ");
    EXPECT_FALSE(IsCovered());
    EXPECT_TRUE(UIManager::IsScene("City") && SceneObject::Find("City land"));
    EXPECT_EQ(UIManager::GetCurrentUI(), nullptr);
    EXPECT_TRUE(guest);
}

TEST_F(SceneSwitchTest, ThePlayerSeesTheSceneWhateverItsStartDoes) {
    UIManager::onBrokenScene = [this] { done += "broken "; };
    UIManager::LoadSceneForName("World", [] { throw std::runtime_error("no map"); });
    Wait(2);
    EXPECT_FALSE(IsCovered());
    EXPECT_EQ(done, "broken changed ");
    UIManager::onBrokenScene = nullptr;
}

TEST_F(SceneSwitchTest, WhoeverLeavesTheGameWaitsForNoScene) {
    const auto leave = [this] {
        App::SetGameMode(GameMode::StartLoading);
        UIManager::LoadSceneForName("World", [this] { done += "world "; });
    };
    for (const double soon : {0.0, 0.1, 0.2, 2.0}) {
        // Whether the player leaves the game in the callback of the loaded city, instead of after `soon` seconds.
        const bool isAtOnce = soon == 2;
        UIManager::LoadSceneForName("City", isAtOnce ? UIManager::Action(leave) : UIManager::Action());
        Wait(soon);
        if (!isAtOnce) leave();
        Wait(2);
        EXPECT_EQ(std::exchange(done, ""), "world changed ") << soon;
        EXPECT_FALSE(IsCovered() || SceneObject::Find("City land"));
        App::SetGameMode(GameMode::City);
    }
}

}  // namespace
