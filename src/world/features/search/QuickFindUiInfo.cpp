/*
 * Runs two windows of the world map: the search for a target of a chosen kind and level, and the
 * jump to typed coordinates. In the search, the slider holds the level; buttons and text field
 * change it and read back what it has accepted. WorldDataManager remembers the kind and the levels
 * after the window has closed. The jump window stores the coordinates while they are typed, and
 * OnJump reads only these numbers.
 */
#include "world/features/search/QuickFindUiInfo.h"

#include "city/screen/City.h"
#include "engine/data/WholeNumber.h"
#include "gds/MapArea.h"
#include "gds/MapBuildingType.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/model/WorldItemModel.h"

BIND(QucikFindItemCell, selectImage)
BIND(QuickFindUiInfo, items, desText, indexSlider, indexInput, OnSelectType, OnIndexAdd, OnIndexPlus, OnSelect,
     OnEndEditor, OnQuickFind, OnValueChange)
BIND(InputCoordinateUiInfo, xInpt, yInput, OnXValueChange, OnYValueChange, OnJump)

namespace {

// Ids of monsters and of bosses in the table MapBuildingType.
constexpr int kMonsterDescription = 1, kBossDescription = 15;

void ShowPanelsOfMap(bool isShown) {
    if (const auto world = WorldMapManager::Instance(); world && world->CityUI) world->CityUI->BottomTween(isShown);
}

// Returns the default level for the search for deposits, which the table MapArea contains for the area around the
// player's city.
std::optional<int> LevelAroundHome() {
    // The areas are rings around the middle of the map. With 1200 tiles the middle is (600, 600),
    // so a city at (600, 900) is 300 away and matches a ring from 200 to 400. Both radii are
    // exclusive: if no ring matches, the caller chooses the level.
    const int middle = MapGridManager::GetMapSize() / 2;
    const float distance =
        WPoint_Extension::Distance(*Model<PlayerInfoModel>()->GetPlayerInfo()->point, middle, middle);
    for (const auto& [id, area] : MapAreaManager::Instance()->GetAllDataDict()) {
        if (WorldDataManager::Instance()->GetMapArea(id) != area) continue;  // the row is for another map size
        if (area->GetInsideRadius() < distance && distance < area->GetOutsideRadius())
            return area->GetDefaultSearchlevel();
    }
    return std::nullopt;
}

void ReadCoordinate(InputField& input, const std::string& text, int& coordinate) {
    const auto typed = ParseWhole(text);
    // Text that isn't a number leaves the last coordinate in force.
    if (!typed) return;
    coordinate = std::clamp(*typed, 0, MapGridManager::GetMapSize() - 1);
    // The field is only rewritten if the limit has changed the number. On a map with 800 tiles,
    // 950 becomes 799, while 12 stays as typed. If the new text is reported as a change, the
    // second pass finds 799 in range and ends there.
    if (coordinate != *typed) input.SetText(std::to_string(coordinate));
}

}  // namespace

// ---- The search ----

void QucikFindItemCell::SetSelect(bool selected) {
    if (selectImage) selectImage->SetActive(selected);
}

void QuickFindUiInfo::InitUIData(const Values& parameters) {
    ShowPanelsOfMap(false);
    // Must be set before InitFind, which reads it. A player who has beaten level 7 gets 8.
    maxMonster = Model<PlayerInfoModel>()->GetPlayerInfo()->monsterLv + 1;
    curType = parameters[0].Or(WorldDataManager::Instance()->LastSelectType);
    InitFind(curType);
}

void QuickFindUiInfo::OnExit() {
    BaseUI::OnExit();
    ShowPanelsOfMap(true);
}

void QuickFindUiInfo::OnSelectType(int index) {
    // The old mark has to go while curType still names its button; InitFind then marks the new
    // one.
    items.at(curType)->SetSelect(false);
    curType = WorldDataManager::Instance()->LastSelectType = static_cast<QuickFindType>(index);
    InitFind(curType);
}

void QuickFindUiInfo::InitFind(QuickFindType findType) {
    const auto data = WorldDataManager::Instance();
    int top = data->MonsterServerLev, level = maxMonster, description = kMonsterDescription;
    if (findType == QuickFindType_Boss) {
        top = data->BossServerLev;
        // Takes off the 1 that InitUIData has added, so the boss limit depends on the level
        // already beaten.
        level = data->GetMaxBossSelect(maxMonster - 1);
        description = kBossDescription;
    } else if (findType != QuickFindType_Monster) {
        const auto& tops = ServerConfigManager::Instance()->GetQuickFindMaxLevel();
        // A kind beyond the end of the table gets 0, which becomes a range from 1 to 1 below.
        top = findType < std::ssize(tops) ? tops[findType] : 0;
        level = data->GetQuickFindValue(findType, LevelAroundHome().value_or(top));
        description = findType;
    }
    if (const auto kind = MapBuildingTypeManager::Instance()->GetDataByID(description))
        desText->SetText(Word(kind->GetDes()));
    // The range comes before the value, so that the level is held against the limits of the new
    // kind and not of the previous one.
    indexSlider->SetRange(1, std::max(top, 1));
    indexSlider->SetValue(level);
    items.at(curType)->SetSelect(true);
    // Reads the slider instead of `level`, because the slider's range may have changed the number.
    SetValue(ChosenLevel());
}

// Cuts off the fraction: 4.9 counts as level 4.
int QuickFindUiInfo::ChosenLevel() const { return static_cast<int>(indexSlider->GetValue()); }

void QuickFindUiInfo::SetValue(int level) { indexInput->SetText(Word("UI.Level", {level})); }

void QuickFindUiInfo::OnValueChange(double value) {
    indexSlider->SetValue(value);  // moves the slider, too, if the call doesn't come from it
    SetValue(ChosenLevel());
    WorldDataManager::Instance()->SetQuickFindValue(curType, ChosenLevel());
}

// Only moves the slider; OnValueChange, which the slider calls, updates the text and the stored
// level.
void QuickFindUiInfo::OnIndexAdd() { indexSlider->SetValue(ChosenLevel() + 1); }

void QuickFindUiInfo::OnIndexPlus() { indexSlider->SetValue(ChosenLevel() - 1); }

void QuickFindUiInfo::OnSelect() { indexInput->SetText(std::to_string(ChosenLevel())); }

void QuickFindUiInfo::OnEndEditor(const std::string& text) {
    // Text that isn't a number selects level 1. The next line brings back the wording that
    // OnSelect has removed from the field.
    indexSlider->SetValue(ParseWhole(text).value_or(1));
    SetValue(ChosenLevel());
}

void QuickFindUiInfo::OnQuickFind() {
    CloseImmediate(false);
    // curType counts from 0, as the index of a button, but the search gets a number that counts
    // from 1.
    Model<WorldItemModel>()->OnQuickFind(curType + 1, ChosenLevel(), true);
}

// ---- The jump ----

void InputCoordinateUiInfo::InitUIData(const Values&) {
    const auto camera = WorldCameraController::Instance();
    if (!camera || !camera->CurCamerGrid()) return;
    yInput->SetText(std::to_string(camera->CurCamerGrid()->y));
    xInpt->SetText(std::to_string(camera->CurCamerGrid()->x));
}

void InputCoordinateUiInfo::OnXValueChange(const std::string& text) { ReadCoordinate(*xInpt, text, gridX); }

void InputCoordinateUiInfo::OnYValueChange(const std::string& text) { ReadCoordinate(*yInput, text, gridY); }

void InputCoordinateUiInfo::OnJump() {
    if (const auto world = WorldMapManager::Instance()) {
        // The city's screen gets the tile at once, before the camera is sent there.
        if (world->CityUI) world->CityUI->SetPoint({.x = gridX, .y = gridY});
        const auto camera = WorldCameraController::Instance();
        camera->FocusAtLocation(MapGridManager::Grid2Point(gridX, gridY), WorldCameraController::kCloseDistance, 1,
                                true, true, {camera.Get(), &WorldCameraController::SetCameraMove}, true);
    }
    CloseImmediate(false);
}
