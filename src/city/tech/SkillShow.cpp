#include "city/tech/SkillShow.h"

#include "city/bag/ItemInfoEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BarrackBuild.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/MainPlainLand.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/screen/DooberManager.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/content/Template.h"
#include "gds/Army.h"
#include "gds/PlayerActiveSkill.h"
#include "msg/tech.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kStaminaItem = 5001090;
constexpr int kSoldier = 1, kResource = 4;  // kinds of things that are given
constexpr float kDistance = 26;             // of the camera
constexpr double kEffectTime = 5;
constexpr int kFlyingIcons = 10;

int ValueOf(const Ovren::GDS::PlayerActiveSkill& skill) { return skill.GetEffect().at(0).at(1); }

// The camera goes to the building, where `show` begins.
void ShowAt(int block, std::function<void(BaseBuilding& building)> show) {
    const auto city = CityManager::GetInstance();
    const auto land = city ? city->GetMainPlainLandByBlockId(block) : nullptr;
    const auto camera = ZNRtsCameraController::Instance();
    if (!land || !camera) return;
    UIManager::CloseAllUi();
    camera->FocusAtLocation(land->GetObjectPosition(), kDistance, [block, show = std::move(show)] {
        if (const auto building = CityManager::GetInstance()->GetBaseBuildForBlockId(block)) show(*building);
    });
}

void PlayEffectAt(int buildingType, const Ovren::GDS::PlayerActiveSkill& skill) {
    const std::string effect = skill.GetSkillEffect().empty() ? "na" : skill.GetSkillEffect().front();
    ShowAt(Model<BuildingInfoModel>()->GetBlockIdByType(buildingType), [effect](BaseBuilding& building) {
        if (effect == "na") return;
        if (const auto model = AssetManager::Instance()->LoadPrefab(effect, AssetManager::ActiveSkill_Effect_Path))
            model->Instantiate(&building.Owner())->DestroyAfter(kEffectTime);
    });
}

void ShowVolunteers(const Msg::ItemData& soldiers) {
    const auto unit = ArmyManager::Instance()->GetDataByID(soldiers.id);
    if (!unit) return;
    UIManager::ShowNoticeByLangueKey("ActiveSkillsPrompt7",
                                     {soldiers.count, LocalizationMgr::GetTextForKey(unit->GetUnitName())});
    // They march out like those who have been trained.
    ShowAt(Model<BuildingInfoModel>()->GetBlockIdByType(unit->GetBuildId()),
           [](BaseBuilding& barracks) { barracks.GetComponent<BarrackBuild>()->GetNewTroops(/*isFromTips=*/true); });
}

// From the middle of the screen.
void FlyToAmount(int resource) {
    const UIManager& ui = *UIManager::Instance();
    const Vector3 amounts[] = {ui.MoneyPosition, ui.MetalPosition, ui.EnergyPosition, ui.AdamantiumPosition,
                               ui.PsychicPosition};
    DooberManager::CreaterDoober({.startPos = UIManager::GetHUDRoot()->Position(),
                                  .targetPos = amounts[resource],
                                  .iconName = ResourceModel::GetMainUIResourceIconName(resource),
                                  .iconPath = AssetManager::Atlas_Common,
                                  .count = kFlyingIcons});
}

void ShowHarvest(const std::vector<Ref<Msg::ItemData>>& resources) {
    const auto model = Model<ResourceModel>();
    if (resources.empty() || model->GetResProducts().empty()) return;
    for (const auto& resource : resources)
        UIManager::ShowNoticeByLangueKey("Tips.ActiveSkillResources",
                                         {ResourceModel::GetResourceName(kResource, resource->id),
                                          OvrenUtils::GetStrForNumber(int64_t{resource->count})});
    ShowAt(model->GetResProducts().begin()->first, [resources](BaseBuilding&) {
        for (const auto& resource : resources) FlyToAmount(resource->id);
    });
}

}  // namespace

int SkillShow::EffectOf(const Ovren::GDS::PlayerActiveSkill& skill) {
    const auto& effects = skill.GetEffect();
    return effects.empty() || effects[0].empty() ? None : effects[0][0];
}

void SkillShow::Play(const Ovren::GDS::PlayerActiveSkill& skill, const Msg::UsePlayerActiveSkillResult& result,
                     int wounded) {
    UIManager::ShowNoticeByLangueKey("Tips.SuccessfulSkillsUse",
                                     {LocalizationMgr::GetTextForKey(skill.GetPlayerActiveSkillName())});
    std::vector<Ref<Msg::ItemData>> harvest;
    for (const auto& gift : result.items) {
        if (gift->type == kSoldier) ShowVolunteers(*gift);
        if (gift->type == kResource) harvest.push_back(gift);
    }
    ShowHarvest(harvest);
    switch (EffectOf(skill)) {
        case Breakthrough: return PlayEffectAt(BuildType::Library, skill);
        case Stamina:
            UIManager::OpenRewardsTips(std::vector{MakeRef<ItemInfoEntity>(kStaminaItem, ValueOf(skill))});
            return;
        case Emergency:
            UIManager::ShowNoticeByLangueKey("ActiveSkillsPrompt1", {std::min(wounded, ValueOf(skill))});
            return PlayEffectAt(BuildType::Hospital, skill);
        default: return;
    }
}
