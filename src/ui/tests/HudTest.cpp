/*
 * Checks the screen furniture of the game: the top bar, main buttons, running notices, flying
 * rewards, gray buttons and queued popups. The fixture serves one table row and two small windows;
 * the tests then open windows through UIManager or send messages through OvrenEventManager and
 * look at the objects that result. Hooks such as TopBar::GetShipLevel and
 * MarQueesUI::GetMarQueesEntity belong to classes and outlive a test, so a test that sets one to a
 * lambda over its own variables must set it back to nullptr at its end.
 */
#include "city/screen/TopBar.h"
#include "tables/TableSource.h"
#include "ui/effects/OUIAnimationRewardsTips.h"
#include "ui/tests/WindowTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/AutomaticPopupManager.h"
#include "ui/windows/MainUiButton.h"
#include "ui/windows/MarQueesUI.h"
#include "ui/windows/VisibleButtonManager.h"

namespace {

class HudTest : public WindowTest {
protected:
    HudTest() {
        // Counted from 0, the numbers with index 3 and 4 are the levels for R3 and R4: 5 and 9.
        // ThePlayerMeetsMoreResourcesLater depends on them.
        SetTableSource([](const std::string& name) {
            return name == "ServerConfig" ? "1\tResOpenLevel\tInt[]\t1,1,1,5,9\n" : "";
        });
        WriteWindow("Mail", "TypeMenu");
        WriteWindow("Bag", "TypeWindow");
    }
    Handle<SceneObject> Make(const std::string& xml) {
        return Template::Parse(xml, "hud.xml")->Instantiate(UIManager::GetMenuRoot());
    }
};

TEST_F(HudTest, WindowsSayWhatTheyWantOfTheTopBar) {
    App::SetGameMode(GameMode::City);
    Write("Mail", "<object class='TestWindow' isShowResourceHud='TypeHide' isShowBackButton='TypeNone'/>");
    Write("Bag", "<object class='TestWindow'/>");
    const auto topBar = Cast<TopBar>(UIManager::OpenMenuUI(UIName::UI_TopBar));
    const auto resources = topBar->Owner().FindInside("resourcesGo");
    // Hidden by hand first, so that a visible button afterwards proves that opening `Bag` has
    // switched it on.
    topBar->HideBackButton();
    UIManager::OpenMenuUI("Bag");
    EXPECT_TRUE(topBar->BackBtn()->Owner().IsActive());
    topBar->HideBackButton();
    UIManager::OpenMenuUI("Mail");
    EXPECT_FALSE(resources->IsActive() || topBar->BackBtn()->Owner().IsActive());
    Wait(0.3);
    // Closing `Mail` uncovers `Bag`, and the bar has to go back to what `Bag` wants, resources
    // included.
    UIManager::CloseWithOutTime();
    Wait(0.1);
    EXPECT_TRUE(resources->IsActive());

    // The window Item_tips shows and hides nothing on the top bar. So when it is on top again, the bar looks as `Mail`
    // has set it, although `Bag` has changed it meanwhile.
    Write("Item_tips", "<object class='TestWindow' isShowResourceHud='TypeNone' isShowBackButton='TypeNone'/>");
    for (const char* name : {"Mail", "Item_tips", "Bag"}) UIManager::OpenMenuUI(name);
    EXPECT_TRUE(resources->IsActive());
    UIManager::CloseWithOutTime(true);
    Wait(0.1);
    EXPECT_FALSE(resources->IsActive());
}

TEST_F(HudTest, ThePlayerMeetsMoreResourcesLater) {
    int level = 4;
    TopBar::GetShipLevel = [&] { return level; };
    const auto topBar = UIManager::OpenMenuUI(UIName::UI_TopBar);
    const auto third = topBar->Owner().FindInside("R3"), fourth = topBar->Owner().FindInside("R4");
    EXPECT_FALSE(third->IsActive());
    // Level 5 reaches the limit of R3 but not the 9 of R4. The message makes the bar look at the
    // level again.
    level = 5;
    OvrenEventManager::SendMessage(EventName::RefreshResourceButton);
    EXPECT_TRUE(third->IsActive());
    EXPECT_FALSE(fourth->IsActive());
    TopBar::GetShipLevel = nullptr;
}

TEST_F(HudTest, MainButtonsOpenWindowsAndCount) {
    const auto mail = Make("<hud-button mButtonType='Mail'/>");
    const auto bag = Make("<hud-button mButtonType='Bag'/>");
    bag->GetComponent<MainUiButton>()->UpdateRedTips(7);
    EXPECT_EQ(bag->FindInside("count")->GetComponent<Text>()->GetText(), "7");
    // With a counter set, the message makes the button ask it, whatever text is sent along. A
    // count of 0 hides the whole tip, which showed 7 before.
    MainUiButton::SetCounter(MainButtonType::Bag, [] { return 0; });
    OvrenEventManager::SendMessage(EventName::Refresh_ItemAwardSum, "no number");
    EXPECT_FALSE(bag->FindInside("tip")->IsActive());
    MainUiButton::SetCounter(MainButtonType::Bag, nullptr);

    mail->GetComponent<Button>()->Click();
    EXPECT_EQ(UIManager::GetCurrentUIName(), "Mail");
    bool isAsked = false;
    MainUiButton::SetAction(MainButtonType::Mail, [&] { isAsked = true; });
    mail->GetComponent<Button>()->Click();
    EXPECT_TRUE(isAsked);
    MainUiButton::SetAction(MainButtonType::Mail, nullptr);
}

TEST_F(HudTest, NoticesRunOneAfterTheOther) {
    std::vector<std::string> queue = {"first", "second"};
    // Hands out each notice once, and nullptr when the queue is empty. A notice that appears again
    // later must have been kept by the notice bar itself.
    MarQueesUI::GetMarQueesEntity = [&]() -> Ref<MarQueesEntity> {
        if (queue.empty()) return nullptr;
        const auto notice = MakeRef<MarQueesEntity>(MarQueesEntity{0, queue.front()});
        queue.erase(queue.begin());
        return notice;
    };
    // The text is hidden before the first notice, so `true` is needed to find inactive objects
    // too.
    const auto text = manager->GetMarQuees()->GetComponentInChildren<Text>(true);
    EXPECT_FALSE(text->IsActive());
    OvrenEventManager::SendMessage(EventName::ShowMarQuees);
    Wait(0.8);
    EXPECT_EQ(text->GetText(), "first");
    OvrenEventManager::SendMessage(EventName::ShowMarQuees);  // the running notice isn't disturbed
    Wait(7);
    EXPECT_EQ(text->GetText(), "second");

    // No notice runs during a battle. The interrupted notice runs on afterwards.
    manager->onLeavingScene();
    App::SetGameMode(GameMode::PVEBattle);
    OvrenEventManager::SendMessage(EventName::ChangeScenes);
    Wait(1);
    EXPECT_FALSE(text->IsActive());
    App::SetGameMode(GameMode::City);
    OvrenEventManager::SendMessage(EventName::ChangeScenes);
    Wait(1);
    EXPECT_TRUE(text->IsActive());
    // The queue has been empty since `second` was fetched, so this can't be a newly fetched
    // notice.
    EXPECT_EQ(text->GetText(), "second");
    Wait(7.5);
    EXPECT_FALSE(text->IsActive());

    // Players who never stay for long don't see the same notice all evening.
    queue = {"third"};
    for (int visit = 0; visit < 5; ++visit) {
        OvrenEventManager::SendMessage(EventName::ShowMarQuees);
        Wait(1.2);
        // Visits 0, 1 and 2 show the notice and cut it off after 1.2 seconds. On visits 3 and 4 it
        // stays away, although it has never run to its end.
        EXPECT_EQ(text->IsActive(), visit < 3) << visit;
        manager->onLeavingScene();
    }
    MarQueesUI::GetMarQueesEntity = nullptr;
}

TEST_F(HudTest, ARewardFliesToItsPlace) {
    manager->BagPosition = {100, 50, 0};
    manager->VipPosition = {500, 900, 0};
    const auto icon = Make("<object size='50'><OUIAnimationRewardsTips/></object>");
    const auto reward = icon->GetComponent<OUIAnimationRewardsTips>();
    const Vector3 home = icon->Position();
    int arrived = 0;
    reward->callback = [&] { ++arrived; };
    for (const int target : {8, 0}) {  // 8: the icon for VIP; 0 has no icon of its own, so the reward flies to the bag
        reward->SetEndPosition(target);
        reward->OnPlayEnter();
        Wait(1.9);
        const Vector3 goal = target == 8 ? manager->VipPosition : manager->BagPosition;
        // The two goals lie about 940 apart, so an icon that flies to the wrong one can't pass.
        EXPECT_LT(glm::distance(icon->Position(), goal), 100);
        Wait(0.4);
        EXPECT_EQ(icon->Position(), home);
    }
    EXPECT_EQ(arrived, 2);
}

TEST_F(HudTest, AGrayButtonExplainsItself) {
    const auto button = Make("<button class='OvrenButton' text='Buy'/>")->GetComponent<OvrenButton>();
    // Both handlers write to one string, so it shows which of them ran and in which order.
    std::string done;
    button->onClick.Add([&] { done += "bought "; });
    button->ButtonGrayHandler.Add([&] { done += "too poor "; });
    button->SetButtonGray(true);
    button->OnPointerClick({});
    button->SetButtonGray(false);
    button->OnPointerClick({});
    EXPECT_EQ(done, "too poor bought ");
}

TEST_F(HudTest, WindowsThatOpenByThemselvesTakeTurns) {
    const auto popups = SceneObject::Create("popups")->AddComponent<AutomaticPopupManager>();
    // Added in the opposite order to the one expected below: the layer decides, and Notice goes
    // before DamageGift.
    popups->AddPopup(AutomaticPopupManager::PopupLayer::DamageGift, "Bag");
    popups->AddPopup(AutomaticPopupManager::PopupLayer::Notice, "Mail");
    // Ignored, because a window is already waiting in the layer Notice.
    popups->AddPopup(AutomaticPopupManager::PopupLayer::Notice, "Bag");
    popups->ShowPopup();
    EXPECT_EQ(UIManager::GetCurrentUIName(), "Mail");
    popups->ShowPopup();
    EXPECT_EQ(UIManager::GetCurrentUIName(), "Bag");
    // Both windows have had their turn, so nothing is waiting, and the call has to cope with that.
    popups->ShowPopup();
}

}  // namespace
