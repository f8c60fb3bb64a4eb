#include "city/buildings/ChooseBuildingUI.h"

#include "city/buildings/ChooseBuildingCell.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/MainChooseState.h"
#include "city/scene/MainPlainLand.h"
#include "city/scene/ZNRtsCameraController.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/input/TouchHold.h"
#include "events/tutorial/GuideManager.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(ChooseBuildingUI, scrollView)

namespace {
// In seconds: interval of the attempts to find the Build button to which a guide points, time in which the hero list
// closes, time until the list of buildings stands still.
constexpr double kAskAgain = 0.2, kHeroListLeaves = 1.5, kListSettles = 1;
constexpr int kMaxAsks = 11;
constexpr float kBelowPlot = 5.8f;  // distance on the ground from the plot to the middle of the screen

// Highlights the plot, and moves the view so that it is seen above this menu, which covers the lower half of the
// screen.
void ShowAboveMenu(int block) {
    const auto plot = CityManager::FindLand(block);
    const auto camera = ZNRtsCameraController::Instance();
    if (!plot || !camera) return;
    Vector3 ahead = camera->Owner().Forward();
    ahead.y = 0;
    MainChooseState::ShowChooseState(*plot);
    plot->GuideClickBlock(plot->GetObjectPosition() - glm::normalize(ahead) * kBelowPlot, nullptr, /*speed=*/1);
}
}  // namespace

void ChooseBuildingUI::InitUIData(const Values& parameters) {
    const auto entity = parameters[0].As<Ref<CreateBuildingUIEntity>>();
    blockId = entity->blockId;
    createPosition = entity->createPosition;
    canBuildList = Model<BuildingInfoModel>()->GetCreateBuildList(blockId, entity->creatBuildType);
    scrollView->RegisterHandler({this, &ChooseBuildingUI::CreateBuild});
    FillCells(scrollView, canBuildList);
    AddEventHandler(EventName::Refresh_CityProgress, &ChooseBuildingUI::FollowPlot);
    ShowAboveMenu(blockId);
    if (entity->creatBuildType > 0) StartRoutine(SelectScrollIndex(entity->creatBuildType));
}

// Closes the menu if the block is occupied: an earlier order may have succeeded although its answer was lost. A
// cancelled building that still stands there for a moment doesn't count.
void ChooseBuildingUI::FollowPlot() {
    if (CityManager::FindBuilding(blockId) && !Model<BuildingInfoModel>()->IsEmptyBlock(blockId)) CloseImmediate(false);
}

Routine ChooseBuildingUI::SelectScrollIndex(int type) {
    const TouchHold hold;
    co_await NextFrame();
    if (!UIManager::GetCurrentUI()) co_await RealSeconds(kAskAgain);
    if (UIManager::GetCurrentUIName() == UIName::UI_HeroList) co_await RealSeconds(kHeroListLeaves);
    Handle<BaseItemData> cell;
    for (int asks = 0; asks < kMaxAsks && !cell; ++asks) {
        if (asks > 0) co_await RealSeconds(kAskAgain);
        if (const auto top = UIManager::GetCurrentUI()) cell = top->GetCellObject(type);
    }
    const auto button = cell ? cell->Owner().FindInside("Build_btn", /*inactiveToo=*/false) : nullptr;
    if (cell && !button) OvrenDebug::LogError(cell->Name() + "not find : Build_btn");
    if (button)
        co_await InitEffectForPos(button);
    else
        OvrenDebug::LogError(fmt::format("{}not find :{}", Name(), type));
}

// Points the tutorial's finger at a button in the list of buildings, and follows the button until the list has come to
// rest. From then on, the finger disappears when the player scrolls the list.
Routine ChooseBuildingUI::InitEffectForPos(Handle<SceneObject> target) {
    UIManager::GetGuideManager()->PointAt(target);
    co_await Seconds(kListSettles);
    scrollView->onChange.Add({this, [](Vector2) { UIManager::GetGuideManager()->HidePoint(); }});
}

void ChooseBuildingUI::OnExit() {
    UIManager::GetGuideManager()->HidePoint();
    MainChooseState::ClearChooseState();
    BaseUI::OnExit();
}

void ChooseBuildingUI::CreateBuild(Handle<BaseItemData> cell) {
    const int type = canBuildList.at(cell->GetMyIndex()).buildingType->GetID();
    CloseImmediate(false);
    UIManager::OpenMenuUI(UIName::UI_BuildingLevelUp,
                          {blockId, OvrenUtils::GetBuldingLevelIdForBuildType(type, 1), createPosition});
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
