/*
 * Draws three pages of the developers' menu, each by a run of gui calls repeated in every frame. A
 * button's action stands in the condition that draws it, and typed text lives in the page's
 * strings, which are passed in and overwritten with the result each time. Grants and mission
 * trials become messages to the server, with items going through GMTools so that the answer also
 * fills the bag. The quality, scene and safe area buttons act on the client itself.
 */
#include "debug/DebugMenuPages.h"

#include "app/App.h"
#include "app/GameLoading.h"
#include "app/SceneName.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/PlayerPreferenceData.h"
#include "debug/LogViewer.h"
#include "engine/data/Json.h"
#include "engine/device/Preferences.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/ImageEffect.h"
#include "engine/render/Quality.h"
#include "hero/recruit/rescue/RescueTouchMove.h"
#include "net/OvrenNetworkManager.h"
#include "platform/OvrenSDKListiner.h"
#include "platform/PluginManager.h"
#include "protocol/RouteName.h"
#include "rules/ItemId.h"
#include "rules/MissionRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"

using enum DebugObjectType;

namespace {

// Step between the item ids of neighbouring resources: the four buttons use ItemId::Energy plus 0,
// 10, 20 and 30.
constexpr int kNextResourceItem = 10;
constexpr Color kRed{1, 0, 0, 1};

// An eighth of the screen each way, so 160 by 90 at 1280 by 720. Each call moves the flow on, so
// call it once per control.
Rect LargePlace(DebugGui& gui) { return gui.Flow(Vector2(Screen::Width() / 8, Screen::Height() / 8)); }
bool LargeButton(DebugGui& gui, const std::string& text) { return gui.Button(LargePlace(gui), text); }

// Does nothing if either number could not be read. Items take the path through GMTools, whose
// handler adds them to the bag; for other types the handler here ignores the answer.
void Grant(std::optional<int> id, std::optional<int> amount, DebugObjectType type) {
    if (!id || !amount) return;
    const Msg::TestAddObjects grant{*id, *amount, static_cast<int>(type)};
    if (type == OBJECT_TYPE_ITEM) return GMTools::GrantIntoBag(grant, /*isBlock=*/false);
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::TestAddObjects, grant, [](const Msg::DataUpdates&) {},
        /*isBlock=*/type == OBJECT_TYPE_EXP);
}

// Answer must be named by the caller, as it cannot be deduced, and needs an errorCode. The request
// is taken by value so that the same three heroes can be filled in for both the start and the end
// of a mission.
template <class Answer, class Request>
void TryMission(std::string_view route, Request request) {
    request.heros = {20001, 20002, 20003};
    const auto report = [](const Answer& answer) {
        if (answer.errorCode > 0) OvrenDebug::LogError(fmt::format("pve error code=={}", answer.errorCode));
    };
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(route, request, report, /*isBlock=*/true);
}

void ChangeSafeArea(float by) {
    // The new offset is set before the event goes out, so that listeners who read it get the new
    // value. The saved copy is a whole number: 12.5 is stored as 12.
    App::safeOffset += by;
    Preferences::SetInt(PlayerPreferenceData::SaveSafeHeightCustom, static_cast<int>(App::safeOffset));
    OvrenEventManager::SendMessage(EventName::SafeHeightRefresh);
}

}  // namespace

// ---- The page that gives the player things

DebugMenuUserInfo::DebugMenuUserInfo()
    : btnWidth(static_cast<float>(Screen::Width() / 10)), btnHeight(static_cast<float>(Screen::Height() / 16)) {}

void DebugMenuUserInfo::OnGUI(DebugGui& gui) {
    Button(gui, "重启游戏");
    gui.BeginRow();
    GrantOf(gui, "Add Exp", ItemId::PlayerExp, _exp_count, OBJECT_TYPE_EXP);
    GrantOf(gui, "Add Money", ItemId::Diamonds, _key_count, OBJECT_TYPE_MONEY);
    gui.EndRow();
    gui.BeginRow();
    // The index picks the label, the item id and the count together: "Add Resource 2" grants
    // ItemId::Energy + 20 in the amount of _resource_counts[2].
    for (int i = 0; i < 4; ++i)
        GrantOf(gui, fmt::format("Add Resource {}", i), ItemId::Energy + i * kNextResourceItem, _resource_counts[i],
                OBJECT_TYPE_RESOURCE);
    gui.EndRow();
    gui.BeginRow();
    GrantAny(gui, "Add Item", _item_id, _item_count, OBJECT_TYPE_ITEM);
    GrantAny(gui, "Add Hero", _hero_id, _hero_count, OBJECT_TYPE_HERO);
    gui.EndRow();
    gui.BeginRow();
    GrantAny(gui, "Add Soldier", _soldier_id, _soldier_count, OBJECT_TYPE_SOLDIER);
    GrantAny(gui, "Add Wound", _wound_id, _wound_count, OBJECT_TYPE_WOUNDED);
    gui.EndRow();
    ShowMission(gui);
    gui.BeginRow();
    command_ = gui.TextField(gui.Flow({620, btnHeight}), command_);
    // UseTools drops the first character, so the command is typed with a leading mark, as in
    // "/notice hello".
    if (Button(gui, "Run")) GMTools::UseTools(command_);
    gui.EndRow();
}

void DebugMenuUserInfo::Field(DebugGui& gui, std::string& text) const {
    text = gui.TextField(gui.Flow({200, btnHeight}), text);
}

bool DebugMenuUserInfo::Button(DebugGui& gui, const std::string& text) const {
    // The size was worked out once in the constructor: a tenth of the screen's width and a
    // sixteenth of its height, 128 by 45 at 1280 by 720.
    return gui.Button(gui.Flow({btnWidth, btnHeight}), text);
}

void DebugMenuUserInfo::GrantOf(DebugGui& gui, const std::string& button, int id, std::string& count,
                                DebugObjectType type) const {
    Field(gui, count);
    // The id is fixed and only the count is typed. It is parsed on the tap, so half-typed text
    // does no harm before that.
    if (Button(gui, button)) Grant(id, GMTools::ReadNumber(count), type);
    gui.Space(30);
}

void DebugMenuUserInfo::GrantAny(DebugGui& gui, const std::string& button, std::string& id, std::string& count,
                                 DebugObjectType type) const {
    Field(gui, id);
    Field(gui, count);
    // Here the id is typed as well, and Grant drops the request if either text is not a number.
    if (Button(gui, button)) Grant(GMTools::ReadNumber(id), GMTools::ReadNumber(count), type);
    gui.Space(50);
}

void DebugMenuUserInfo::ShowMission(DebugGui& gui) {
    gui.BeginRow();
    Field(gui, _expedition_id);
    const auto mission = GMTools::ReadNumber(_expedition_id);
    // The button is asked for before the id is tested. The other way round, it would vanish while
    // the id is unreadable.
    if (Button(gui, "Expedition Start") && mission)
        TryMission<Msg::Result>(RouteName::StartPve, Msg::StartPve{.expeditionId = *mission});
    // Needs no id, and reports a win whatever happened.
    if (Button(gui, "Expedition End"))
        TryMission<Msg::EndPveResult>(RouteName::EndPve,
                                      Msg::EndPve{.result = static_cast<int32_t>(EndBattleType::Win)});
    gui.EndRow();
}

// ---- The page for graphics quality

void DebugMenuQuality::OnGUI(DebugGui& gui) {
    // The camera is tested after the button, so the button is drawn even without one; a camera
    // without the effect is left alone.
    if (LargeButton(gui, "打开/关闭 ImageEffect") && Camera::Main())
        if (const auto effect = Camera::Main()->GetComponent<ImageEffect>()) effect->SetEnabled(!effect->IsEnabled());
    gui.Label(gui.Flow({200, 40}), "Quality Level", 30, kRed);
    // The name on the button, and the text to log on a tap, where null means no log line.
    constexpr std::pair<const char*, const char*> kLevels[] = {
        {"Very Low", "高品质"}, {"Low", "适中"}, {"Medium", "低品质"}, {"High", nullptr}, {"Very High", nullptr}};
    gui.BeginRow();
    // The position in the list is the level passed on, so "Very Low" sets 0 and "Very High" sets
    // 4. Reordering the pairs changes what the buttons do.
    for (int level = 0; const auto& [name, forLog] : kLevels) {
        if (LargeButton(gui, name)) {
            if (forLog) LogInfo("{}", forLog);
            Quality::SetLevel(level);
        }
        ++level;
    }
    gui.EndRow();
    if (LargeButton(gui, "ShowHierarchy") && UIManager::Instance()) UIManager::OpenMenuUI("Debug_ShowHierarchy_win");
}

// ---- The page of functions

void DebugMenuFunction::OnGUI(DebugGui& gui) {
    if (LargeButton(gui, "Open Log")) {
        const auto viewer = App::Instance()->GetComponent<LogViewer>();
        viewer->SetEnabled(!viewer->IsEnabled());
    }
    ShowAccountRow(gui);
    ShowSceneRow(gui);
    gui.BeginRow();
    if (LargeButton(gui, "安全区域+10")) ChangeSafeArea(10);
    if (LargeButton(gui, "安全区域-10")) ChangeSafeArea(-10);
    gui.EndRow();
    gui.BeginRow();
    if (LargeButton(gui, "Boundary")) MapGridManager::SetMapTileType(TileType::TileType_Big);
    if (LargeButton(gui, "Save Boundary")) MapGridManager::SetMapTileType(TileType::TileType_Smaller);
    gui.EndRow();
}

void DebugMenuFunction::ShowAccountRow(DebugGui& gui) {
    gui.BeginRow();
    if (LargeButton(gui, "导量"))
        if (const auto loading = SceneObject::FindComponent<GameLoading>()) loading->CenterServerTest();
    if (LargeButton(gui, "Language")) {
        // The label below shows the new value in the same frame; until the first tap it shows the
        // initial text. The tap also runs the handler for a finished logout, so it does more than
        // display the language.
        _language = PluginManager::GetLanguageAndCountry();
        LogInfo("{}", _language);
        SceneObject::FindComponent<OvrenSDKListiner>()->OnQKLogoutFinished({});
    }
    gui.Label(gui.Flow({400, 40}), _language, 30, kRed);
    gui.EndRow();
}

void DebugMenuFunction::ShowSceneRow(DebugGui& gui) {
    gui.BeginRow();
    // The labels read "tutorial scene" and "back to the main city scene".
    if (LargeButton(gui, "新手引导场景") && UIManager::Instance()) UIManager::LoadSceneForName(SceneName::VIDEO_NAME);
    if (LargeButton(gui, "返回主城场景") && UIManager::Instance()) UIManager::LoadSceneForName(SceneName::MainPlain);
    _speed = gui.TextField(LargePlace(gui), _speed);
    if (LargeButton(gui, "设置抽卡拖拽速度")) {
        float speed = 0;
        const auto sky = SceneObject::FindComponent<RescueTouchMove>();
        // Only the error code is checked, so "0.5x" counts as 0.5, while empty text or "abc"
        // leaves the speeds as they were. All four layers get the same speed.
        if (sky && std::from_chars(_speed.data(), _speed.data() + _speed.size(), speed).ec == std::errc())
            sky->bgSpeed = sky->cloudSpeed = sky->starSpeed = sky->camSpeed = speed;
    }
    // Only stores the choice of Chinese; nothing here reloads the texts on screen.
    if (LargeButton(gui, "设置中文")) Preferences::SetText(LocalizationMgr::Ovren_Language, "zh_hans");
    gui.EndRow();
}
