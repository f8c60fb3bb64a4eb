#include "core/OvrenUtils.h"
#include "core/ZNGameState.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/ImageEffect.h"
#include "ui/tests/WindowTest.h"
#include "ui/windows/Backdrop.h"
#include "ui/windows/WindowTutorial.h"

BIND(TestWindow)

namespace {

class UIManagerTest : public WindowTest {
protected:
    UIManagerTest() {
        WriteWindow("TopBar", "TypeTop");
        WriteWindow("CityUI", "TypeScene");
        WriteWindow("Mail", "TypeMenu");
        WriteWindow("Bag", "TypeMenu");
        WriteWindow("Item_tips", "TypeWindow");
        WriteWindow("Price_tips", "TypeWindow");
    }
    void Open(std::initializer_list<const char*> names) {
        for (const char* name : names) UIManager::OpenMenuUI(name);
        Wait(0.3);
        TestWindow::happened.clear();
    }
};

TEST_F(UIManagerTest, WindowsPauseWhatTheyCoverAndResumeIt) {
    Open({"TopBar", "CityUI"});
    const auto city = UIManager::GetCityUI();
    const auto mail = UIManager::OpenMenuUI(UIName::UI_Mail);
    EXPECT_EQ(Happened(), "CityUI pause, Mail init");
    UIManager::OpenPopupByName("Item_tips");
    EXPECT_EQ(Happened(), "Mail goes on, Item_tips init");
    EXPECT_EQ(mail->Owner().Parent(), UIManager::GetMenuRoot());
    EXPECT_EQ(UIManager::GetCurrentUI()->Owner().Parent(), UIManager::GetWindowRoot());
    EXPECT_FALSE(UIManager::OpenMenuUI("Item_tips"));
    Wait(0.3);

    UIManager::CloseWithOutTime();
    UIManager::CloseWithOutTime();
    EXPECT_EQ(UIManager::GetCurrentUIName(), "CityUI");
    EXPECT_FALSE(city->Owner().IsActive());
    Wait(0.1);
    EXPECT_EQ(Happened(), "Item_tips exit, Mail exit, CityUI resume, Item_tips gone, Mail gone");
    EXPECT_TRUE(city->Owner().IsActive());
    UIManager::CloseWithOutTime(true);
    EXPECT_TRUE(city);
}

TEST_F(UIManagerTest, WindowsOverEachOtherDarkenTheSceneLikeOne) {
    for (const char* name : {"Question", "Answer"})
        Write(name, "<window class='TestWindow' style='popup' size='500 300'/>");
    const auto light = [] {
        float light = 1;
        for (const auto& backdrop : SceneObject::FindComponents<Backdrop>()) {
            const auto color = backdrop->GetComponent<Graphic>();
            light *= 1 - color->GetColor().a * color->Tint().a * CanvasGroup::StateOf(backdrop->Owner()).alpha;
        }
        return light;
    };
    Open({"CityUI", "Question"});
    const float once = light();
    EXPECT_LT(once, 0.5f);
    UIManager::OpenMenuUI("Answer");
    for (int i = 0; i < 30; ++i) {
        if (i == 15) UIManager::CloseWithOutTime();
        Wait(0.05);
        EXPECT_NEAR(light(), once, 0.01) << "also while the second one comes and goes";
    }
    EXPECT_EQ(SceneObject::FindComponents<Backdrop>().size(), 1u);
}

TEST_F(UIManagerTest, TheFirstWindowAndThatOfAChangedCameraAreNotPaused) {
    Open({"CityUI"});
    UIManager::OpenMenuUI("Mail");
    EXPECT_EQ(Happened(), "Mail init");
    UIManager::OpenMenuChangeCM("Bag");
    EXPECT_EQ(Happened(), "Bag init");
}

TEST_F(UIManagerTest, WhoLeavesAtOnceWakesWhatLiesBelow) {
    Open({"TopBar", "CityUI", "Mail"});
    UIManager::CloseWithOutTime(true);
    EXPECT_EQ(Happened(), "Mail exit, Mail gone");
    Wait(0.1);
    EXPECT_EQ(Happened(), "CityUI resume");

    Open({"Mail"});
    UIManager::GetCurrentUI()->Owner().DestroyNow();
    UIManager::OpenMenuUI("Bag");  // in the same frame in which the other window was destroyed
    Wait(0.1);
    EXPECT_EQ(Happened(), "Mail gone, CityUI pause, Bag init");
    UIManager::CloseWithOutTime();
    Wait(0.3);
    Happened();

    // A window that has nothing to show closes itself while it opens.
    TestWindow::onInit = [](TestWindow& window, const Values&) { window.CloseImmediate(true); };
    EXPECT_FALSE(UIManager::OpenMenuUI("Mail"));
    Wait(0.1);
    EXPECT_EQ(Happened(), "CityUI pause, Mail init, Mail exit, Mail gone, CityUI resume");
    EXPECT_TRUE(TakesTouches());
}

TEST_F(UIManagerTest, AWindowLeavesOnce) {
    Write("Mail", R"(<object class="TestWindow" delayBackNotifyTime="0.5"/>)");
    Open({"TopBar", "CityUI", "Bag", "Mail"});
    int calls = 0;
    const auto mail = UIManager::GetCurrentUI();
    mail->AddEventHandler(EventName::OneDayHasPass, OvrenEventHandle([&](const Value&) { ++calls; }));
    for (int times = 0; times < 2; ++times) mail->CloseOnlyInCode();
    OvrenEventManager::SendMessage(EventName::OneDayHasPass);
    EXPECT_EQ(Happened(), "Mail exit");
    EXPECT_EQ(calls, 0);
    EXPECT_EQ(UIManager::GetCurrentUIName(), "Bag");
    mail->CloseImmediate(true);
    Wait(1);
    EXPECT_EQ(Happened(), "Mail gone, Bag resume");
}

TEST_F(UIManagerTest, PopUpsStepAsideForALaterMenu) {
    Open({"TopBar", "CityUI"});
    const auto screen = UIManager::GetCurrentUI();
    Open({"Item_tips", "Price_tips"});
    const auto below = UIManager::GetCurrentUI();
    const auto bag = UIManager::OpenMenuUI("Bag");
    UIManager::OpenPopupByName("Item_tips");
    EXPECT_FALSE(below->Owner().IsActive() || screen->Owner().IsActive());
    EXPECT_TRUE(UIManager::GetCurrentUI()->Owner().IsActive());
    bag->CloseImmediate(false);
    EXPECT_TRUE(below->Owner().IsActive() && screen->Owner().IsActive());
}

TEST_F(UIManagerTest, TouchesRestUntilAWindowHasEntered) {
    const auto tap = [this] {
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            Input::Current().PutTouch(0, phase, {5, 5});
            Wait(0.05);
        }
    };
    tap();
    ASSERT_TRUE(TakesTouches());
    const auto mail = UIManager::OpenMenuUI("Mail");
    EXPECT_FALSE(TakesTouches());
    EXPECT_FALSE(mail->IsDoneInit());
    Clock::SetTimeScale(0);  // windows must open and close even while game time stands still
    Wait(0.3);
    Clock::SetTimeScale(1);
    EXPECT_TRUE(TakesTouches() && mail->IsDoneInit());

    UIManager::OpenMenuUI("Bag");
    UIManager::CloseWithOutTime(true);
    Wait(0.05);
    EXPECT_TRUE(TakesTouches());

    TestWindow::onInit = [](TestWindow&, const Values& parameters) { parameters[0].As<Vector3>(); };
    EXPECT_TRUE(UIManager::OpenMenuUI("Bag", {"no vector"}));
    EXPECT_TRUE(TakesTouches());
    UIManager::CloseWithOutTime(true);

    TestWindow::onInit = nullptr;
    Wait(2);
    UIManager::OpenMenuUI("Bag");
    Wait(0.5);
    EXPECT_FALSE(TakesTouches()) << "the player hasn't asked for this window";
    Wait(0.3);
    EXPECT_TRUE(TakesTouches());
}

TEST_F(UIManagerTest, WhatIsCoveredWhileItEntersOpensWhenItIsSeenAgain) {
    Open({"TopBar", "CityUI"});
    for (const char* name : {"Mail", "Item_tips"}) {
        const auto covered = UIManager::OpenMenuUI(name);
        UIManager::OpenMenuUI("Bag");
        Wait(0.5);
        EXPECT_FALSE(covered->IsDoneInit());
        UIManager::CloseWithOutTime(true);
        Wait(0.5);
        EXPECT_TRUE(covered->IsDoneInit()) << name;
    }
}

TEST_F(UIManagerTest, AWindowKnowsTheTapThatOpenedIt) {
    for (const int finger : {Input::kMouseFinger, 3}) {
        const Vector2 place(100 * (finger + 1), 200);
        Input::Current().PutTouch(finger, TouchPhase::Began, place);
        Input::Current().PutTouch(finger, TouchPhase::Ended, place + Vector2(5));
        Wait(0.1);
        EXPECT_EQ(UIManager::OpenMenuUI("Mail")->uiFromLocalPosition, Vector3(place, 0));
        UIManager::CloseWithOutTime(true);
    }
}

TEST_F(UIManagerTest, ADoubleTapClosesOneWindow) {
    Open({"CityUI", "Mail", "Bag", "Item_tips"});
    UIManager::CloseUI();
    Wait(0.3);
    UIManager::CloseUI();
    EXPECT_EQ(UIManager::GetCurrentUIName(), "Bag");
    Wait(0.3);
    UIManager::CloseUI();
    EXPECT_EQ(UIManager::GetCurrentUIName(), "Mail");
}

TEST_F(UIManagerTest, AllWindowsOverTheCityCanBeClosed) {
    Open({"TopBar", "CityUI", "Mail", "Item_tips", "Price_tips"});
    UIManager::CloseAllUi(UIType::TypeWindow);
    EXPECT_EQ(UIManager::GetCurrentUIName(), "Mail");
    UIManager::OpenMenuUI("Price_tips")->Owner().DestroyNow();  // windows may also destroy themselves
    Happened();
    UIManager::CloseAllUi();
    EXPECT_EQ(Happened(), "Mail exit");
    EXPECT_TRUE(UIManager::CurrentUI());
    EXPECT_TRUE(UIManager::GetCityUI()->Owner().IsActive());
    EXPECT_TRUE(UIManager::IsHasBaseUi("TopBar"));
}

class Tutorial : public Component, public IWindowTutorial {
public:
    bool IsForced() const override { return true; }
    void OnWindowOpened() override { opened.push_back(UIManager::GetCurrentUIName()); }
    std::vector<std::string> opened;

private:
    BOUND(Tutorial)
};
BIND(Tutorial)

TEST_F(UIManagerTest, TheTutorialDecidesWhichWindowsOpen) {
    const auto tutorial = SceneObject::Create("Tutorial")->AddComponent<Tutorial>();
    manager->SetTutorial(tutorial);
    manager->openUIHandle = [](std::string_view name) { return name == "Bag"; };
    EXPECT_FALSE(UIManager::OpenMenuUI("Mail"));
    EXPECT_TRUE(TakesTouches());
    EXPECT_TRUE(UIManager::OpenMenuUI("CityUI"));  // opens, because this window belongs to the scene
    EXPECT_TRUE(UIManager::OpenMenuUI("Bag"));
    EXPECT_EQ(tutorial->opened, (std::vector<std::string>{"CityUI", "Bag"}));
}

TEST_F(UIManagerTest, TheSceneIsNotDrawnBehindAMenu) {
    const auto camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    const auto effect = camera->Owner().AddComponent<ImageEffect>();
    SceneCover::SetCityCamera(camera);
    WriteWindow("BuildingLevelUp", "TypeMenu");

    UIManager::OpenMenuUI("Item_tips");
    EXPECT_TRUE(effect->IsEnabled());
    UIManager::OpenMenuUI("Mail");
    EXPECT_EQ(camera->cullingMask, Layers::kAll) << "as long as the window is coming";
    Wait(1);
    UIManager::OpenMenuUI("Bag");
    Wait(1);
    UIManager::CloseWithOutTime(true);
    EXPECT_EQ(camera->cullingMask, Layers::Mask("UI") << 1);
    EXPECT_FALSE(effect->IsEnabled());
    UIManager::CloseWithOutTime(true);
    EXPECT_EQ(camera->cullingMask, Layers::kAll);
    EXPECT_TRUE(effect->IsEnabled());

    UIManager::OpenMenuUI(UIName::UI_BuildingLevelUp);
    Wait(1);
    EXPECT_EQ(camera->cullingMask, Layers::kAll);
}

TEST_F(UIManagerTest, EventsReachAWindowWhileItExists) {
    int calls = 0;
    TestWindow::onInit = [&](TestWindow& window, const Values&) {
        window.AddEventHandler(EventName::OneDayHasPass, OvrenEventHandle([&](const Value&) { ++calls; }));
        window.AddEventHandler(EventName::OneDayHasPass, OvrenEventHandle([&](const Value&) { calls += 100; }));
        window.RegisterHandler();
    };
    const auto mail = UIManager::OpenMenuUI("Mail");
    mail->Init({});  // some windows call Init again to refresh their content
    OvrenEventManager::SendMessage(EventName::OneDayHasPass);
    EXPECT_EQ(calls, 1);
    UIManager::CloseWithOutTime(true);
    OvrenEventManager::SendMessage(EventName::OneDayHasPass);
    EXPECT_EQ(calls, 1);
}

TEST_F(UIManagerTest, PatchesSwitchTouchesOffAndOn) {
    const auto button = SceneObject::Create("button", UIManager::GetWindowRoot());
    button->AddComponent<Image>();
    const Vector2 middle = Screen::Size() / 2.f;
    const auto isTouchable = [&] { return !Canvas::GraphicsAt(middle).empty(); };
    EXPECT_TRUE(isTouchable());
    OvrenUtils::SetTouchAnything(false);
    EXPECT_FALSE(isTouchable());
    EXPECT_FALSE(ZNGameState::TouchEnable());
    OvrenUtils::SetTouchUi(true);
    EXPECT_TRUE(isTouchable());
    EXPECT_FALSE(ZNGameState::TouchEnable());
    const TouchHold flight(TouchHold::Of::Scene);
    OvrenUtils::SetTouchAnything(true);
    EXPECT_FALSE(ZNGameState::TouchEnable()) << "the game holds them, too";
}

}  // namespace
