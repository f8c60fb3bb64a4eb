#include "city/buildings/ChooseBuildingUI.h"

#include "city/buildings/ChooseBuildingCell.h"
#include "city/scene/CityManager.h"
#include "core/OvrenUtils.h"
#include "events/tutorial/GuideManager.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(ChooseBuildingUI, scrollView)
TEMPLATES(ChooseBuildingUI, "ChooseBuilding_win")

namespace {
constexpr double kListSettles = 0.7;
}

void ChooseBuildingUI::InitUIData(const Values& parameters) {
    const auto entity = parameters[0].As<Ref<CreateBuildingUIEntity>>();
    blockId = entity->blockId;
    canBuildList = Model<BuildingInfoModel>()->GetCreateBuildList(blockId, entity->creatBuildType);
    scrollView->RegisterHandler({this, &ChooseBuildingUI::CreateBuild});
    FillCells(scrollView, canBuildList);
    if (const auto city = CityManager::GetInstance()) city->SetFoucsBuilding(blockId, CityManager::Beside::LowerWindow);
    if (const int wanted = entity->creatBuildType; wanted > 0) CallAfter(kListSettles, [=, this] { PointAt(wanted); });
}

// Until the player moves the list.
void ChooseBuildingUI::PointAt(int type) {
    const auto cell = GetCellObject(type);
    const auto button = cell ? cell->Owner().FindInside("Build_btn") : nullptr;
    if (!button || !button->IsActiveInScene()) return;
    GuideManager::PointAt(button);
    scrollView->onChange.Add({this, [](Vector2) { GuideManager::HidePoint(); }});
}

void ChooseBuildingUI::OnExit() {
    BaseUI::OnExit();
    GuideManager::HidePoint();
    if (const auto city = CityManager::GetInstance()) city->SetFoucsBuilding(0);
}

void ChooseBuildingUI::CreateBuild(Handle<BaseItemData> cell) {
    const int type = canBuildList.at(cell->GetMyIndex()).buildingType->GetID();
    CloseImmediate(false);
    UIManager::OpenMenuUI(UIName::UI_BuildingLevelUp, {blockId, OvrenUtils::GetBuldingLevelIdForBuildType(type, 1)});
}

int ChooseBuildingUI::GetIndex(const Value& type) const {
    const auto found = std::find_if(canBuildList.begin(), canBuildList.end(), [&](const CreateBuildingEntity& entry) {
        return entry.buildingType->GetID() == type.As<int>();
    });
    return found == canBuildList.end() ? -1 : static_cast<int>(found - canBuildList.begin());
}

Handle<BaseItemData> ChooseBuildingUI::GetCellObject(const Value& key) {
    const int index = GetIndex(key);
    const auto cell = index < 0 ? nullptr : scrollView->ScrollToShowIndex(index);
    return cell ? cell->GetComponent<BaseItemData>() : nullptr;
}

void ChooseBuildingUI::ScrollToCell(const Value& key) { GetCellObject(key); }
