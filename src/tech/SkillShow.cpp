/*
 * Shows the player what an active skill has done, through notices, a rewards window and a camera
 * move to a building. Play names the skill, then shows the soldiers and resources among the
 * result's items, then acts on the kind of effect. That kind is the first number of the skill's
 * first effect, and ValueOf returns the second. Soldiers and two of the kinds end in ShowBuilding,
 * which closes the open UI.
 */
#include "tech/SkillShow.h"

#include "city/BaseBuilding.h"
#include "city/BuildingInfoModel.h"
#include "city/CityManager.h"
#include "city/MainPlainLand.h"
#include "city/ResourceModel.h"
#include "city/ZNRtsCameraController.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/content/Template.h"
#include "gds/Army.h"
#include "gds/PlayerActiveSkill.h"
#include "msg/tech.h"
#include "net/ModelManager.h"
#include "player/ItemInfoEntity.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIManager.h"

namespace {

constexpr int kStaminaItem = 5001090;
constexpr int kSoldier = 1, kResource = 4;  // kinds of things that are given
constexpr float kDistance = 26;             // of the camera
constexpr double kEffectTime = 5;

// The first effect must have two numbers; at() throws otherwise.
int ValueOf(const Ovren::GDS::PlayerActiveSkill& skill) { return skill.GetEffect().at(0).at(1); }

// The camera goes to the highest building of the type, where the skill's effect plays.
void ShowBuilding(int type, const Ovren::GDS::PlayerActiveSkill& skill) {
    const int block = Model<BuildingInfoModel>()->GetBlockIdByType(type);
    const auto city = CityManager::GetInstance();
    const auto land = city ? city->GetMainPlainLandByBlockId(block) : nullptr;
    const auto camera = ZNRtsCameraController::Instance();
    // Without a city, the building's land or a camera, the UI stays open and nothing moves.
    if (!land || !camera) return;
    UIManager::CloseAllUi();
    const std::string effect = skill.GetSkillEffect().empty() ? "na" : skill.GetSkillEffect().front();
    // The callback holds copies of the block and the effect's name, so it doesn't need the skill
    // to exist when it runs. It looks up the building anew. With the effect "na", the camera moves
    // but nothing plays.
    camera->FocusAtLocation(land->GetObjectPosition(), kDistance, [block, effect] {
        const auto building = CityManager::GetInstance()->GetBaseBuildForBlockId(block);
        if (!building || effect == "na") return;
        if (const auto model = AssetManager::Instance()->LoadPrefab(effect, AssetManager::ActiveSkill_Effect_Path))
            model->Instantiate(&building->Owner())->DestroyAfter(kEffectTime);
    });
}

void ShowVolunteers(const Msg::ItemData& soldiers, const Ovren::GDS::PlayerActiveSkill& skill) {
    const auto unit = ArmyManager::Instance()->GetDataByID(soldiers.id);
    // An unknown unit gives neither a notice nor a camera move.
    if (!unit) return;
    UIManager::ShowNoticeByLangueKey("ActiveSkillsPrompt7",
                                     {soldiers.count, LocalizationMgr::GetTextForKey(unit->GetUnitName())});
    ShowBuilding(unit->GetBuildId(), skill);
}

void ShowHarvest(const Msg::ItemData& resource) {
    UIManager::ShowNoticeByLangueKey("Tips.ActiveSkillResources",
                                     {ResourceModel::GetResourceName(kResource, resource.id), resource.count});
}

}  // namespace

// A skill without an effect counts as None, so Play shows no more than its name and the gifts.
int SkillShow::EffectOf(const Ovren::GDS::PlayerActiveSkill& skill) {
    const auto& effects = skill.GetEffect();
    return effects.empty() || effects[0].empty() ? None : effects[0][0];
}

void SkillShow::Play(const Ovren::GDS::PlayerActiveSkill& skill, const Msg::UsePlayerActiveSkillResult& result,
                     int wounded) {
    UIManager::ShowNoticeByLangueKey("Tips.SuccessfulSkillsUse",
                                     {LocalizationMgr::GetTextForKey(skill.GetPlayerActiveSkillName())});
    // Each gift gets its own notice; other types are passed over.
    for (const auto& gift : result.items) {
        if (gift->type == kSoldier) ShowVolunteers(*gift, skill);
        if (gift->type == kResource) ShowHarvest(*gift);
    }
    switch (EffectOf(skill)) {
        case Breakthrough: return ShowBuilding(BuildType::Library, skill);
        case Stamina:
            UIManager::OpenRewardsTips(std::vector{MakeRef<ItemInfoEntity>(kStaminaItem, ValueOf(skill))});
            return;
        case Emergency:
            // Names the smaller number: 30 wounded and a value of 100 give 30.
            UIManager::ShowNoticeByLangueKey("ActiveSkillsPrompt1", {std::min(wounded, ValueOf(skill))});
            return ShowBuilding(BuildType::Hospital, skill);
        default: return;
    }
}
