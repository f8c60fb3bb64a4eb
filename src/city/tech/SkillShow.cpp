/*
 * Shows what an active skill does, at the place where it acts. UseActiveSkillSuccess picks the
 * show by the skill's kind: most city shows go through Focus, map shows through OnWorldMap.
 * UseSkillAfterEffect serves three kinds of map skill and opens the map before the request is
 * sent. The map shows share hold_, which OnWorldMap sets and the Play routine resets as its last
 * step, so a new routine for the map must do the same.
 */
#include "city/tech/SkillShow.h"

#include "app/SceneName.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BarrackBuild.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/MainPlainLand.h"
#include "city/scene/ResourceBuild.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/AppState.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/Army.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/DropType.h"
#include "rules/ItemId.h"
#include "ui/effects/DelayDestoryObject.h"
#include "ui/effects/OUIAnimationRewardsTips.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/RewardPopup.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/entities/MainShipEntity.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/model/WorldItemModel.h"

namespace {

using Skill = SkillShow::Skill;
using UseResult = SkillShow::UseResult;

constexpr int kToPortrait = 7;  // target of a flying reward: the player's portrait
constexpr double kAfterArrival = 0.5, kCheckInterval = 0.2, kShieldRises = 2;
// With 0.2 s between looks, FindBase gives up after about 10 s.
constexpr int kMaxLooks = 50;

// The mode alone isn't enough: callers use the camera controller right after this check, so its
// instance has to exist too.
bool IsOnWorldMap() { return AppState::GetGameMode() == GameMode::World && WorldCameraController::Instance(); }

// Takes the second number of the first effect entry: {{7, 500}} gives 500, and {{7}} gives 0.
int ValueOf(const Skill& skill) { return skill->GetEffect()[0].size() > 1 ? skill->GetEffect()[0][1] : 0; }

void PlaceEffect(const Skill& skill, SceneObject& under) {
    const auto& names = skill->GetSkillEffect();
    if (names.empty() || names[0] == "na") return;
    if (const auto effect = AssetManager::Instance()->LoadPrefab(names[0], AssetManager::ActiveSkill_Effect_Path))
        effect->Instantiate(&under)->AddComponent<DelayDestoryObject>();
}

void PlaceEffectOnBlock(const Skill& skill, int block) {
    if (const auto building = CityManager::FindBuilding(block)) PlaceEffect(skill, building->Owner());
}

std::vector<Ref<Msg::ItemData>> GiftsOf(const UseResult& result, int kind) {
    // A copy, because the result is shared: ShowGetResourceTips filters the same one again after
    // PlayResourceEffect. Entries with a count below 1 are dropped, so no notice reports zero
    // pieces.
    auto gifts = result->items;
    std::erase_if(gifts, [kind](const auto& gift) { return gift->type != kind || gift->count < 1; });
    return gifts;
}

int ProducerOf(int resource) {
    return Model<BuildingInfoModel>()->GetBlockIdByType(OvrenUtils::ResourcesTypeToBuildType(resource));
}

void ShowStamina(int amount) {
    const auto tips = UIManager::OpenRewardsTips(std::vector{MakeRef<ItemInfoEntity>(ItemId::Stamina, amount)});
    if (!tips) return;
    for (const auto& flight : tips->Owner().GetComponentsInChildren<OUIAnimationRewardsTips>())
        flight->SetEndPosition(kToPortrait);
}

// Starts no show when the answer arrives, because the callers have begun theirs on the map
// already. The skill is captured by value, since the answer comes after this function has
// returned.
void RequestUse(const Skill& skill) {
    Model<TechModel>()->UseActiveSkill(skill->GetID(), [skill](const UseResult&) {
        UIManager::ShowNoticeByLangueKey("Tips.SuccessfulSkillsUse", {Word(skill->GetPlayerActiveSkillName())});
    });
}

const Msg::WPoint& PlayersTile() { return *Model<PlayerInfoModel>()->GetPlayerInfo()->point; }

// Finds the player's city on the map. Keeps the camera over its tile until the city has loaded or kMaxLooks is reached.
Routine FindBase(Handle<OvrenComponent>* base) {
    // Leaving the map ends the search early. A failed look leaves *base empty, so after the wait
    // callers can tell success by testing it.
    for (int look = 0; look < kMaxLooks && IsOnWorldMap(); ++look) {
        if ((*base = WorldNodeCacheManager::Instance()->GetOvrenEntity(PlayersTile()))) co_return;
        WorldCameraController::Instance()->MoveCameraDirect(PlayersTile());
        co_await Seconds(kCheckInterval);
        const int key = MapGridManager::GridPoint2Key(PlayersTile());
        // The map is checked again because the player may have left it during the wait.
        if (IsOnWorldMap() && (*base = WorldNodeCacheManager::Instance()->GetDelayOvrenEntity(key))) co_return;
    }
}

Routine ShowOnShip(EffectModelType effect) {
    Handle<OvrenComponent> base;
    // The pointer stays valid because `base` lives in this routine's frame, which waits here until
    // FindBase has ended.
    co_await FindBase(&base);
    if (const auto ship = base ? Cast<MainShipEntity>(base->Entity()) : nullptr) ship->ShowShipEffect(effect);
}

}  // namespace

BIND(SkillShow, waitEffectTime)

void SkillShow::OnCreate() {
    Singleton::OnCreate();
    // Allows touches again if the player leaves the map before the show has ended.
    if (IsInstance() && UIManager::Instance())
        UIManager::Instance()->onLeavingScene.Add({this, [this] { hold_.reset(); }});
}

void SkillShow::Stop() {
    if (!Instance()) return;
    Instance()->StopAllRoutines();
    // A stopped routine doesn't reach its own reset of hold_, so touches would stay blocked
    // without this line.
    Instance()->hold_.reset();
}

// The steps copy the skill and the result, because the city or the map may open after this method
// has returned and its reference parameters are gone. A kind without a case shows nothing.
void SkillShow::UseActiveSkillSuccess(const Skill& skill, const UseResult& result) {
    const auto inCity = [](Step play) {
        OvrenTaskManager::Instance()->InCity([play] {
            if (const auto city = CityManager::GetInstance()) {
                city->GetFanPopup()->Hide(/*instant=*/false);
                play();
            }
        });
    };
    switch (KindOf(*skill)) {
        case SkillKind::Breakthrough: return inCity([=, this] { PlayLibraryEffect(skill); });
        case SkillKind::Volunteers: return inCity([=, this] { PlaySendTroopsEffect(result); });
        case SkillKind::Harvest: return inCity([=, this] { PlayResourceEffect(result); });
        case SkillKind::Emergency: return inCity([=, this] { PlayHospoitalEffect(skill); });
        case SkillKind::Stamina: return ShowStamina(ValueOf(skill));
        case SkillKind::HiddenStores: return OnWorldMap([=, this] { StartRoutine(PlayProtectEffect(skill)); });
        case SkillKind::Interference: return OnWorldMap([this] { StartRoutine(PlayDefenceEffect()); });
        case SkillKind::Homecoming:
            UIManager::ShowNoticeByLangueKey("ActiveSkillsPrompt4");
            return OnWorldMap([=, this] { StartRoutine(PlayCallTroopsEffect(skill)); });
        default: break;
    }
}

// ---- In the city

// Moves the camera to the highest building of the type, if there is one. Calls `arrived` a moment after the camera has
// arrived.
void SkillShow::Focus(int buildType, std::function<void(int block)> arrived) {
    const int block = Model<BuildingInfoModel>()->GetBlockIdByType(buildType);
    const auto land = CityManager::FindLand(block);
    // `arrived` isn't called without such a building, so whatever must happen anyway belongs
    // outside it, like the notice in PlayHospoitalEffect.
    if (!land) return;
    const auto begin = [this, block, arrived] {
        UIManager::CloseAllUi();
        StartRoutine(WaitOnBlock(block, arrived));
    };
    land->GuideClickBlock(land->GetObjectPosition(), begin, /*speed=*/1);
}

// Takes its parameters by value: they then live in the routine's frame during the wait, after
// Focus has returned.
Routine SkillShow::WaitOnBlock(int block, std::function<void(int block)> show) {
    co_await Seconds(kAfterArrival);
    show(block);
}

void SkillShow::PlayLibraryEffect(const Skill& skill) {
    Focus(BuildType::Library, [skill](int block) { PlaceEffectOnBlock(skill, block); });
}

void SkillShow::PlayHospoitalEffect(const Skill& skill) {
    Focus(BuildType::Hospital, [skill](int block) { PlaceEffectOnBlock(skill, block); });
    // Reports the smaller number: with useSkillParms at 300 and a skill value of 500, the notice
    // says 300. It doesn't wait for the camera.
    UIManager::ShowNoticeByLangueKey("ActiveSkillsPrompt1",
                                     {std::min(Model<TechModel>()->useSkillParms, ValueOf(skill))});
}

// Shows notices about the soldiers that a skill has given to the player. Those of the first kind march out of their
// barracks, as after a training.
void SkillShow::PlaySendTroopsEffect(const UseResult& result) {
    for (bool isFirst = true; const auto& soldiers : GiftsOf(result, ObjectTypeSoldier)) {
        const auto unit = ArmyManager::Instance()->GetDataByID(soldiers->id);
        if (!unit) continue;
        // The flag is spent on the first kind that has a row in the army data, since unknown ids
        // are skipped above. The camera can go to one barracks only, so later kinds just get their
        // notice.
        if (std::exchange(isFirst, false))
            Focus(unit->GetBuildId(), [](int block) {
                if (const auto barracks = Cast<BarrackBuild>(CityManager::FindBuilding(block)))
                    barracks->GetNewTroops(/*isFromTips=*/true);
            });
        UIManager::ShowNoticeByLangueKey("ActiveSkillsPrompt7", {soldiers->count, Word(unit->GetUnitName())});
    }
}

void SkillShow::PlayResourceEffect(const UseResult& result) {
    Ref<Ovren::GDS::BuildingLevel> highest;
    for (const auto& resource : GiftsOf(result, ObjectTypeResource)) {
        const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(ProducerOf(resource->id));
        // The first of equal levels wins: for levels 5, 8 and 8 the camera goes to the second
        // building. Resources without a producing building have no row and don't count.
        if (row && (!highest || row->GetLevel() > highest->GetLevel())) highest = row;
    }
    if (!highest) return ShowGetResourceTips(result);
    Focus(highest->GetType(), [result](int) { ShowGetResourceTips(result); });
}

void SkillShow::ShowGetResourceTips(const UseResult& result) {
    for (const auto& resource : GiftsOf(result, ObjectTypeResource)) {
        UIManager::ShowNoticeByLangueKey(
            "Tips.ActiveSkillResources",
            {ResourceModel::GetResourceName(ObjectTypeResource, resource->id), resource->count});
        // A resource whose block has no ResourceBuild still gets its notice above.
        if (const auto mine = Cast<ResourceBuild>(CityManager::FindBuilding(ProducerOf(resource->id)))) {
            mine->ClickCollect(/*isFromTips=*/true);
            mine->PlayAnimation(resource->count);
        }
    }
}

// ---- On the world map

void SkillShow::UseSkillAfterEffect(const Skill& skill, const Delegate<void()>& action) {
    const SkillKind kind = KindOf(*skill);
    // Both refusals come before `action`, so a refused use doesn't set off the caller's part.
    if (kind != SkillKind::HiddenStores && kind != SkillKind::Interference && kind != SkillKind::Homecoming) return;
    if (kind == SkillKind::Homecoming && !Model<WorldItemModel>()->IsCanCallBackMarch())
        return UIManager::ShowNoticeByLangueKey("ActiveSkillsPrompt3");
    action();
    if (kind == SkillKind::Homecoming) {
        UIManager::ShowNoticeByLangueKey("ActiveSkillsPrompt4");
        AudioManager::PlayClick();  // otherwise the notice would sound like a refusal
    }

    const auto play = [this, skill, kind] {
        if (kind == SkillKind::HiddenStores) {
            StartRoutine(PlayProtectEffect(skill));  // this routine itself sends the request, once the shield stands
            return;
        }
        // For these two kinds the request follows as soon as the show has started, so the skill is
        // used even if the player's city isn't found on the map.
        StartRoutine(kind == SkillKind::Interference ? PlayDefenceEffect() : PlayCallTroopsEffect(skill));
        RequestUse(skill);
    };
    StartRoutine(WaitForMap(play));
}

void SkillShow::OnWorldMap(Step step) {
    static constexpr float kTimeToLook = 2;
    if (AppState::GetGameMode() == GameMode::World) {
        hold_.emplace();
        return step();
    }
    UIManager::LoadSceneForName(SceneName::StarMap, [this, step] {
        // Set once the map has loaded, not before: the onLeavingScene handler from OnCreate would
        // release a hold that was taken in the scene being left.
        hold_.emplace();
        WorldMapManager::Instance()->EnterWorld({this, step}, kTimeToLook);
    });
}

Routine SkillShow::WaitForMap(Step play) {
    // The default of 1.2 s is longer than the 1 s after which ActiveStrategyUi closes itself in
    // PlayBeforeUseing.
    co_await Seconds(waitEffectTime);
    OnWorldMap(std::move(play));
}

Routine SkillShow::PlayProtectEffect(Skill skill) {
    if (IsOnWorldMap()) {
        co_await ShowOnShip(EffectModelType::EffectType_4);
        co_await Seconds(kShieldRises);
        // Sent even if no ship was found, in that case about 12 s after the start: 10 s of looking
        // and 2 s for the shield. A call of Stop before this point ends the routine without a
        // request.
        RequestUse(skill);
    }
    // Stands outside the condition, so touches come back even if the map was gone when the routine
    // began.
    hold_.reset();
}

Routine SkillShow::PlayDefenceEffect() {
    co_await ShowOnShip(EffectModelType::EffectType_5);
    hold_.reset();
}

Routine SkillShow::PlayCallTroopsEffect(Skill skill) {
    if (IsOnWorldMap()) {
        // Needed although FindBase moves the camera too: it does so only while the city is
        // missing, and returns at once for a city that is loaded.
        WorldCameraController::Instance()->MoveCameraDirect(PlayersTile());
        co_await Seconds(kCheckInterval);
        Handle<OvrenComponent> base;
        co_await FindBase(&base);
        if (base) PlaceEffect(skill, base->Owner());
    }
    hold_.reset();
}
