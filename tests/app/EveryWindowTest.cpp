#include <regex>

#include "city/buildings/BuildType.h"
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
#include "hero/roster/HeroModel.h"
#include "player/ResourceType.h"
#include "tests/support/GameTest.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kHero = 20010, kBarracks = 20;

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

// What windows are opened with that need to be told. Those that need a record of the server, or a cell that was tapped,
// are opened by the play-throughs of their rooms.
Values ParametersOf(std::string_view name) {
    const auto hero = [] { return Model<HeroModel>()->GetOwnHeroDataForId(kHero); };
    const std::pair<std::string_view, Values> told[] = {
        {UIName::UI_HeroInfo, {hero()}},
        {UIName::UI_HeroDetailInfo, {hero()}},
        {UIName::UI_UpHeroQuality, {hero()}},
        {UIName::UI_AddExp_win, {hero()}},
        {UIName::UI_GetHeroShow, {hero()}},
        {UIName::UI_TrainTroop, {BuildType::Assault, kBarracks}},
        {UIName::UI_BuildingLevelUp, {kBarracks, 1210}},
        {UIName::UI_TechTree, {1}},
        {UIName::UI_Help, {1}},
        {UIName::UI_Shop, {1}},
        {UIName::UI_Mail, {1}},
        {UIName::UI_Chat, {0}},
        {UIName::UI_ConfirmPopup, {"?", 0}},
        {UIName::UI_ConfirmServerTransfer, {"?", 0}},
        {UIName::UI_ConfirmPopupWithTwoButton, {"?"}},
        {UIName::UI_QuickUseResource, {1, int64_t{99'000'000}}},
        {UIName::UI_AddExpeditionEnergy_win, {ResourceType::AddPlayerAction}},
        {UIName::UI_ExpeditionPlot, {1, false, 0}},
        {UIName::UI_UseResItem_win, {101}},
        {UIName::UI_WorldHelp_win, {49}},
        {UIName::UI_VIP, {1}},
        {UIName::UI_ShipLevelUp_fulltips, {12}},
        {UIName::UI_Activity, {0}},
        {UIName::UI_RankingList_win, {1}},
        {UIName::UI_DefenseHeroChoose, {0}},
        {UIName::UI_GachaPackage, {0}},
        {UIName::UI_TroopDetail, {1201}},
    };
    const auto found = std::ranges::find(told, name, [](const auto& each) { return each.first; });
    return found == std::end(told) ? Values() : found->second;
}

// What belongs to a scene, and what cannot even wait for its record.
constexpr std::string_view kNotAlone[] = {UIName::UI_City,
                                          UIName::UI_TopBar,
                                          UIName::UI_FanPopup,
                                          UIName::UI_Battle,
                                          UIName::UI_GetRewards,
                                          "videoBattle",
                                          "WorldMap",
                                          "KingsRight",
                                          "RankingList_bossgroup_win",
                                          "ActivityType1RankingReward_win",
                                          "ActivityType1HistoryRanking_win",
                                          "DialogueImage"};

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
};

TEST_F(EveryWindowTest, LeavesWhatLiesBelowAwakeAndAsItWas) {
    GiveFullCity();
    GiveHero(kHero, 10);
    GiveRiches();
    Start();
    Wait(1);
    const std::string before = Below();
    const std::pair<const char*, Way> ways[] = {
        {"the back key", &EveryWindowTest::BackKey},     {"its cross", &EveryWindowTest::Cross},
        {"a tap beside it", &EveryWindowTest::Beside},   {"code", &EveryWindowTest::Code},
        {"code, at once", &EveryWindowTest::CodeAtOnce}, {"all at the same time", &EveryWindowTest::TwiceAtOnce}};
    AllowError("OpenUI Error");     // one that has to be told more
    AllowError("LeagueGiftLevel");  // he is in no alliance
    for (const std::string& name : Names()) {
        if (std::ranges::count(kNotAlone, name) > 0) continue;
        for (const auto& [way, close] : ways) {
            const auto window = UIManager::OpenMenuUI(name, ParametersOf(name));
            if (window) Wait(0.8);
            const bool isFilled = window && window->IsDoneInit();
            if (isFilled) (this->*close)(*window);
            if (isFilled) Wait(0.8);
            if (window) window->CloseImmediate(false);  // it minds no such tap
            Wait(0.5);
            EXPECT_EQ(Below(), before) << name << " after " << way;
            if (Below() != before) UIManager::CloseAllUi(true), Wait(1);
            if (!isFilled) break;
        }
    }
}

}  // namespace
