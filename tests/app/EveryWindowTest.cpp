#include <regex>

#include "city/screen/TopBar.h"
#include "core/OvrenConstant.h"
#include "engine/Dice.h"
#include "engine/canvas/Canvas.h"
#include "engine/content/Assets.h"
#include "engine/device/Files.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/TouchHold.h"
#include "engine/input/TouchRouter.h"
#include "engine/render/Camera.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "rules/SystemMailId.h"
#include "server/city/Bag.h"
#include "server/hero/Heroes.h"
#include "server/social/Mail.h"
#include "tests/app/WindowParameters.h"
#include "tests/support/GameTest.h"
#include "tests/support/OnTheMap.h"
#include "tests/support/ShownTexts.h"
#include "tests/support/Talk.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kHero = 20010, kSoldiers = 10101, kBusyBlock = 22;

// Describes the screen below the windows: what it shows, and whether it can be touched.
std::string Below() {
    const auto top = UIManager::GetCurrentUI();
    const auto bar = TopBar::Current();
    const auto say = [](bool isSo, const char* what) { return isSo ? std::string(what) + ", " : ""; };
    return top->uiName + ": " + say(top->Owner().IsActiveInScene(), "awake") +
           say(top->GetComponent<CanvasGroup>()->Alpha() > 0.99f, "seen") +
           say(CanvasGroup::IsInteractable(top->Owner()), "usable") + say(TouchRouter::IsOn(), "touched") +
           say(!TouchHold::IsSceneHeld(), "with its scene") +
           say(Camera::Main()->cullingMask == Layers::kAll, "drawn") +
           say(UIManager::GetHUDRoot()->IsActive(), "names") + say(bar->BackBtn()->Owner().IsActiveInScene(), "back") +
           say(bool(bar->Owner().FindInside("resourcesGo", /*inactiveToo=*/false)), "resources") +
           say(Input::Current().isMultiTouch, "two fingers");
}

Vector2 MiddleOf(const UIRect& rect) { return rect.LocalToScreen(rect.LocalRect().Center()); }

class EveryWindowTest : public GameTest {
public:
    using Way = void (EveryWindowTest::*)(BaseUI& window);

    // Returns the names of all windows of the game.
    static std::vector<std::string> Names() {
        const std::string source = Files::ReadText("src/ui/windows/UIName.h");
        const std::regex quoted("=\\s*\"(\\w+)\"");
        std::vector<std::string> names;
        for (std::sregex_iterator match(source.begin(), source.end(), quoted), end; match != end; ++match) {
            const std::string name = (*match)[1];
            const auto window = Assets::Current().Find<Template>("Prefab2/" + name);
            if (window && window->FindClass(BaseUI::StaticClass())) names.push_back(name);
        }
        return names;
    }

    // Returns the names of the windows that can be opened in the city.
    static std::vector<std::string> NamesInTheCity() {
        auto names = Names();
        std::erase_if(names, [elsewhere = ParametersOnTheMap()](const std::string& name) {
            return elsewhere.contains(name) || !WhyLeftOut(name).empty();
        });
        return names;
    }

    void BackKey(BaseUI&) { Press("Escape"); }
    void Cross(BaseUI& window) {
        for (const auto& button : window.Owner().GetComponentsInChildren<Button>())
            if (std::ranges::count(button->click, "CloseUI", &BoundCall::operation) > 0 && button->IsUsable())
                return Tap(MiddleOf(*button->Owner().Rect()));
        window.CloseUI();
    }
    void Beside(BaseUI& window) {
        const Vector2 place(6, Screen::Height() / 2.f);
        const auto touched = Canvas::GraphicAt(place);
        if (touched && touched->Owner().IsInside(window.Owner())) Tap(place);  // else it is meant for the scene
    }
    void Code(BaseUI& window) { window.CloseImmediate(false); }
    void CodeAtOnce(BaseUI& window) { window.CloseImmediate(true); }
    void TwiceAtOnce(BaseUI& window) {
        window.CloseUI();
        window.CloseOnlyInCode();
        window.CloseImmediate(true);
    }

    void CloseInEveryWay(const std::string& name, const std::map<std::string_view, Values>& parameters) {
        static constexpr std::pair<const char*, Way> kWays[] = {
            {"the back key", &EveryWindowTest::BackKey},     {"its cross", &EveryWindowTest::Cross},
            {"a tap beside it", &EveryWindowTest::Beside},   {"code", &EveryWindowTest::Code},
            {"code, at once", &EveryWindowTest::CodeAtOnce}, {"all at the same time", &EveryWindowTest::TwiceAtOnce}};
        const std::string before = Below();
        const auto told = parameters.find(name);
        for (const auto& [way, close] : kWays) {
            const auto window = UIManager::OpenMenuUI(name, told == parameters.end() ? Values() : told->second);
            for (int steps = 0; steps < 10 && window && !window->IsDoneInit(); ++steps) Wait(0.1);
            const bool isFilled = window && window->IsDoneInit();
            EXPECT_TRUE(isFilled) << name << " does not open";
            if (isFilled) (this->*close)(*window);
            if (isFilled) Wait(0.8);
            if (window) window->CloseImmediate(false), Wait(0.5);  // this window doesn't close by such a tap
            EXPECT_EQ(Below(), before) << name << " after " << way;
            if (Below() != before) UIManager::CloseAllUi(true), Wait(1);
            if (!isFilled) break;
        }
    }

    void StartAsLeader() {
        GiveFullCity();
        GiveBuilding(kBusyBlock, BuildType::Shooting, 8);  // the next level takes longer than the test
        GiveHero(kHero, 10);
        GiveTroops(kSoldiers, 100);
        GiveRiches();
        Start();
        Wait(1);
        const Msg::CreateAlliance request{.name = "AdasCircle", .shortName = "ADA"};
        ASSERT_LT(Ask<Msg::CreateAllianceResult>(RouteName::CreateAlliance, request).errorCode, 1);
        ASSERT_LT(Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kBusyBlock}).errorCode, 1);
        Change([](server::Player& player) {  // else a gift may come between two looks at the same window
            constexpr int64_t kNever = 365 * 86400;
            player.world.StartTimer("AlliesGive", 0, server::Alliance::Of(player).Id(), player.Now() + kNever);
        });
        // The server has no record of the things that some windows are opened for here.
        for (const char* refusal : {"error code", "rank info data error=="}) AllowError(refusal);
    }

    // Opens a window and returns the texts that it shows in the end, without running times. Returns nothing if the
    // window has closed because there is nothing to show.
    ShownTexts Open(const std::string& name, const Values& parameters, const std::function<void()>& meanwhile = {}) {
        static const std::regex time("(\\d+d )?-?\\d+(:\\d\\d)+|\\d+ \\w+ ago");
        const auto window = UIManager::OpenMenuUI(name, parameters);
        Wait(0.5);
        if (meanwhile) meanwhile();
        Pass(2 * OvrenConstant::TimeOutTime + 1);  // a list from the web is asked for again after each
        Wait(0.5);
        ShownTexts texts = window ? TextsOf(window->Owner()) : ShownTexts();
        for (auto& [path, text] : texts) text = std::regex_replace(text, time, "TIME");
        UIManager::CloseAllUi(true);
        Wait(0.5);
        return texts;
    }

    // Between the two openings the world may change by itself, but hardly twice.
    void FillLate(const std::string& name, const Values& parameters) {
        if (!CompareLate(name, parameters).empty()) EXPECT_EQ(CompareLate(name, parameters), "") << name;
    }

    std::string CompareLate(const std::string& name, const Values& parameters) {
        StopServer();
        Wait(0.5);
        UIManager::OpenMenuUI(name, parameters);  // the player gives up and opens the window again
        UIManager::CloseAllUi(true);
        Wait(0.5);
        const auto startServer = [this] {
            StartServer();
            WaitUntilOnline();
        };
        ShownTexts late = Open(name, parameters, startServer), anew = Open(name, parameters);
        std::string difference;
        if (late.empty()) return difference;
        for (const auto& [path, text] : anew)
            if (late[path] != text)
                difference += fmt::format("\"{}\" in place of \"{}\" at {}\n", late[path], text, path);
        return difference;
    }
};

TEST_F(EveryWindowTest, LeavesTheCityAwakeAndAsItWas) {
    StartAsLeader();
    const auto parameters = ParametersInTheCity();
    for (const std::string& name : NamesInTheCity()) CloseInEveryWay(name, parameters);
}

// On a slow connection, too, nothing moves away from the finger.
TEST_F(EveryWindowTest, KeepsItsHeightIfItsListIsLate) {
    Start();
    DelayServer(1);
    const auto window = UIManager::OpenMenuUI(UIName::UI_AllianceList);
    Wait(0.5);
    const UIRect& frame = *window->Owner().FindInside("frame")->Rect();
    const float height = frame.Height();
    Wait(3);
    ASSERT_TRUE(Sees("Join"));
    EXPECT_EQ(frame.Height(), height);
}

// In any order, and while others still come or go.
TEST_F(EveryWindowTest, PilesOfThemLeaveTheCityAwakeAndAsItWas) {
    StartAsLeader();
    auto parameters = ParametersInTheCity();
    const auto names = NamesInTheCity();
    const std::string before = Below();
    for (int piles = 0; piles < 100; ++piles) {
        std::vector<std::string> pile;
        std::vector<Handle<BaseUI>> windows;
        for (int left = Dice::Roll(2, 4); left > 0; --left) {
            const std::string& name = Dice::PickFrom(names);
            pile.push_back(name);
            windows.push_back(UIManager::OpenMenuUI(name, parameters[name]));
            Wait(Dice::Pick(0, 0.4f));
        }
        std::ranges::shuffle(windows, Dice::Source());
        for (const auto& window : windows) {
            if (window) Dice::Roll(0, 1) ? window->CloseUI() : window->CloseImmediate(Dice::Roll(0, 1));
            Wait(Dice::Pick(0, 0.2f));
        }
        BackToMainScreen();
        Wait(1);
        EXPECT_EQ(Below(), before) << fmt::format("{}", fmt::join(pile, ", "));
        if (Below() != before) UIManager::CloseAllUi(true), Wait(1);
    }
}

TEST_F(EveryWindowTest, WhatHappensWhileOneSleepsUnderAnotherDoesNoHarm) {
    StartAsLeader();
    auto parameters = ParametersInTheCity();
    const auto news = [](server::Player& player) {
        for (const auto& item : std::vector(player.Get<Msg::BagList>().bagInfo)) server::Bag(player).Give(item->id, 1);
        player.Get<Msg::ResourceInfo>().resources[1] += 1;
        player.Get<Msg::VipInfo>().vipExp += 1;
        server::Heroes(player).Get(kHero).exp += 1;
        server::SendSystemMail(player, SystemMailId::News, {"", "one"});
    };
    for (const std::string& name : NamesInTheCity()) {
        UIManager::OpenMenuUI(name, parameters[name]);
        Wait(0.3);
        UIManager::OpenMenuUI(UIName::UI_Strategy);
        Change(news);
        NeighbourSays(*this, NumberedLines(0, 1));
        Wait(0.2);
        UIManager::CloseAllUi(true);
        Wait(0.3);
    }
}

TEST_F(EveryWindowTest, OpenedWithoutALineFillsWhenThereIsOne) {
    // A film, a question whose answers are shuffled, advice that dice choose, and a seal that is broken once.
    const std::set<std::string_view> changing = {UIName::UI_DialogueImage, UIName::UI_EventQA, UIName::UI_Gacha,
                                                 UIName::UI_Plot_win};
    StartAsLeader();
    frameTime = 0.1f;  // each frame takes a moment of real time, as the server waits for news
    auto parameters = ParametersInTheCity();
    for (const std::string& name : NamesInTheCity())
        if (!changing.contains(name)) FillLate(name, parameters[name]);
}

// On a slow line, "There is nothing" must not stand there until the list comes.
TEST_F(EveryWindowTest, SaysNothingThatTheAnswerTakesBack) {
    StartAsLeader();
    auto parameters = ParametersInTheCity();
    std::vector<std::pair<std::string, Values>> windows;
    for (const std::string& name : NamesInTheCity())
        // This tip appears and disappears by itself.
        if (name != UIName::UI_Chapter_fulltips) windows.emplace_back(name, parameters[name]);
    for (int page = 1; page < 5; ++page) windows.emplace_back(UIName::UI_Alliance, Values{page});
    DelayServer(1);
    for (const auto& [name, told] : windows) {
        const auto window = UIManager::OpenMenuUI(name, told);
        Wait(0.7);
        const ShownTexts early = window ? TextsOf(window->Owner()) : ShownTexts();
        Wait(4);
        const ShownTexts late = window ? TextsOf(window->Owner()) : ShownTexts();
        for (const auto& [path, text] : early)
            if (!late.empty() && !late.contains(path) && !text.empty() && text != "Loading …")
                ADD_FAILURE() << name << " takes back \"" << text << "\" at " << path;
        UIManager::CloseAllUi(true);
        Wait(1.5);
    }
}

TEST_F(EveryWindowTest, LeavesTheMapAwakeAndAsItWas) {
    GiveTroops(kSoldiers, 100);
    Start();
    OnTheMap::FlyOut(*this);
    const auto parameters = ParametersOnTheMap();
    for (const auto& [name, told] : parameters) CloseInEveryWay(std::string(name), parameters);
}

TEST_F(EveryWindowTest, OpenedOnTheMapWithoutALineFillsWhenThereIsOne) {
    GiveTroops(kSoldiers, 100);
    Start();
    OnTheMap::FlyOut(*this);
    for (const auto& [name, told] : ParametersOnTheMap()) FillLate(std::string(name), told);
}

}  // namespace
