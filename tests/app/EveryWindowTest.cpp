#include <regex>

#include "city/screen/TopBar.h"
#include "core/TouchHold.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/UIRect.h"
#include "engine/content/Assets.h"
#include "engine/content/Template.h"
#include "engine/controls/Button.h"
#include "engine/device/Files.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/TouchRouter.h"
#include "engine/render/Camera.h"
#include "msg/alliance.h"
#include "msg/building.h"
#include "protocol/RouteName.h"
#include "tests/app/WindowParameters.h"
#include "tests/support/GameTest.h"
#include "tests/support/OnTheMap.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kHero = 20010, kSoldiers = 10101, kBusyBlock = 22;

// What the player sees and can do while nothing lies over a window.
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

    // All of the game, by the list of their names.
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
            if (window) window->CloseImmediate(false), Wait(0.5);  // it minds no such tap
            EXPECT_EQ(Below(), before) << name << " after " << way;
            if (Below() != before) UIManager::CloseAllUi(true), Wait(1);
            if (!isFilled) break;
        }
    }
};

TEST_F(EveryWindowTest, LeavesTheCityAwakeAndAsItWas) {
    GiveFullCity();
    GiveHero(kHero, 10);
    GiveTroops(kSoldiers, 100);
    GiveRiches();
    Start();
    Wait(1);
    ASSERT_LT(Ask<Msg::CreateAllianceResult>(RouteName::CreateAlliance,
                                             Msg::CreateAlliance{.name = "AdasCircle", .shortName = "ADA"})
                  .errorCode,
              1);
    ASSERT_LT(Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kBusyBlock}).errorCode, 1);
    AllowError("error code");  // the server knows nothing of what some of them are told
    AllowError("get act rank info data error");
    const auto elsewhere = ParametersOnTheMap();
    const auto parameters = ParametersInTheCity();
    for (const std::string& name : Names())
        if (!elsewhere.contains(name) && WhyLeftOut(name).empty()) CloseInEveryWay(name, parameters);
}

TEST_F(EveryWindowTest, LeavesTheMapAwakeAndAsItWas) {
    GiveTroops(kSoldiers, 100);
    Start();
    OnTheMap::FlyOut(*this);
    const auto parameters = ParametersOnTheMap();
    for (const auto& [name, told] : parameters) CloseInEveryWay(std::string(name), parameters);
}

}  // namespace
