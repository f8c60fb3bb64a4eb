// Starts the guides that are due. Guides and announcements that can't be shown yet wait in `taskStack` until the player
// is in the city and has nothing else to do.
#include "alliance/members/AllianceModel.h"
#include "app/App.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/random/RandomEventModel.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/GuideType.h"
#include "gds/InitialGuide.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/GuideId.h"
#include "ui/windows/UIManager.h"

using Ovren::GDS::GuideType;

namespace {

const std::vector<int> kNoTarget = {0};  // passed as the target of a guide that finds its target by itself

template <class Condition>
std::vector<Ref<GuideType>> GuidesWhere(const Condition& isMeant) {
    std::vector<Ref<GuideType>> guides;
    for (const auto& [id, guide] : GuideTypeManager::Instance()->GetAllDataDict())
        if (isMeant(*guide)) guides.push_back(guide);
    return guides;
}

bool NamesWindow(const GuideType& guide) { return !guide.GetUI().empty() && guide.GetUI() != "na"; }

}  // namespace

// ---- Guides that the player has seen ----

void PlayerInfoModel::ReceiveGuideTypeId(const Msg::GuidTypeData& data) {
    guideTypeIds = {data.guidType.begin(), data.guidType.end()};
}

void PlayerInfoModel::AddGuideTypeData(int id) {
    guideTypeIds.insert(id);
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::FinishGuideType,
                                                            Msg::FinishGuidType{.guidType = {id}});
}

// Returns whether the guide may begin. Always true here, but a patch can replace the function to stop a guide.
bool PlayerInfoModel::IsDoGuide(int /*id*/) const { return true; }

bool PlayerInfoModel::IsDoRelationGuide(const Ref<GuideType>& guide) const {
    if (!guide) return false;
    const auto& related = guide->GetRelationId();
    const auto first = std::find_if(related.begin(), related.end(), [](int id) { return id > 0; });
    return first != related.end() && IsHaveGuide(*first);
}

bool PlayerInfoModel::IsDoInitialGuide(const GuideType& guide) const {
    const auto& steps = guide.GetStepGroup();
    return guide.GetCompulsionType() && !steps.empty() && !IsHaveGuide(steps[0]) && InitialGuideIds.contains(steps[0]);
}

// ---- Events that start a guide ----

void PlayerInfoModel::InitGuideTypeData() {
    guideTypeDict.clear();
    for (const auto& guide : GuidesWhere(&NamesWindow)) guideTypeDict[guide->GetUI()].push_back(guide);
    for (const auto& [id, step] : InitialGuideManager::Instance()->GetAllDataDict()) InitialGuideIds.insert(id);
}

void PlayerInfoModel::IsStartGuideByOpenUI() {
    const auto guides = guideTypeDict.find(UIManager::GetCurrentUIName());
    if (guides != guideTypeDict.end()) IsStartGuide(guides->second);
}

// Starts the guide of the player's new level, but only once: until the level has been announced, each new record of the
// player calls this function again. During the tutorial the guide would be refused, so it waits for a later record.
void PlayerInfoModel::IsStartGuideByPlayerLevel(int curLevel) {
    if (!IsPlayerUpgrade() || GetFTE()) return;
    IsStartGuide(GuidesWhere([=, this](const GuideType& guide) {
        return guide.Getlevel() == curLevel && !IsHaveGuide(guide.GetId()) && !IsWaiting(guide.GetId());
    }));
}

bool PlayerInfoModel::IsWaiting(int guideTypeId) const {
    return std::ranges::any_of(taskStack, [=](const Value& entry) {
        return entry.Is<TaskParameterEntity>() && entry.As<TaskParameterEntity>().guideTypeId == guideTypeId;
    });
}

static auto GuidesOfBuilding(int buildType, int level) {
    return GuidesWhere(
        [=](const GuideType& guide) { return guide.GetBuildID() == buildType && guide.GetBuildLV() == level; });
}

void PlayerInfoModel::IsStartGuideByBuilding(int buildType, int level) {
    const CityManager* city = CityManager::GetInstance();
    if (!city || !city->IsGoPreBuildState) IsStartGuide(GuidesOfBuilding(buildType, level));
}

void PlayerInfoModel::IsStartGuideByBuilding(const Ovren::GDS::BuildingLevel& row) {
    IsStartGuide(GuidesOfBuilding(row.GetType(), row.GetLevel()));
}

bool PlayerInfoModel::IsDue(const GuideType& guide, const std::string& window) const {
    if (!IsDoGuide(guide.GetId()) || guide.GetStepGroup().empty()) return false;
    // If the table names neither a building nor a window nor a level for the guide, other code starts it.
    if (guide.GetBuildID() < 1 && !NamesWindow(guide) && guide.Getlevel() < 1) return false;
    if (guide.GetBuildID() > 0) {
        const auto building = Model<BuildingInfoModel>()->GetBuildingDataForType(guide.GetBuildID());
        if (!building || building->GetLevel() != guide.GetBuildLV()) return false;
    }
    if (NamesWindow(guide) && guide.GetUI() != window) return false;
    return guide.Getlevel() < 1 || guide.Getlevel() == mPlayerInfo->level;
}

void PlayerInfoModel::IsStartGuide(const GuideRows& guides) {
    if (!UIManager::Instance()) return;
    const std::string window = UIManager::GetCurrentUIName();
    const auto due =
        std::find_if(guides.begin(), guides.end(), [&](const auto& guide) { return IsDue(*guide, window); });
    if (due == guides.end()) return;
    const TaskParameterEntity guide{
        .guideTypeId = (*due)->GetId(), .type = (*due)->GetStepGroup()[0], .val = kNoTarget};
    if (window == UIName::UI_City || window == (*due)->GetUI())
        StartGuide(guide);
    else
        AddGuideToStack(guide);
}

void PlayerInfoModel::StartGuide(const TaskParameterEntity& guide) {
    if (guide.guideTypeId > 0) AddGuideTypeData(guide.guideTypeId);
    // The guide to the first alliance is skipped if the player has joined one while it was waiting.
    if (guide.guideTypeId == GuideId::FirstAlliance && Model<AllianceModel>()->IsInAlliance()) return;
    // The gift of the second day brings a hero. Only on the first day she can announce that she will come tomorrow.
    const auto gift = Model<HeroModel>()->SecDayReardInfo();
    if (guide.guideTypeId == GuideId::HeroOfTomorrow && (!gift || gift->lefttime <= 0)) return;
    // The player may have found the event in the city meanwhile. On the second morning, the gift comes first.
    if (GuideId::IsChoice(guide.guideTypeId) &&
        !(Model<RandomEventModel>()->GetGuide() == guide.guideTypeId && Model<HeroModel>()->IsFirstDay()))
        return;
    OvrenTaskManager::Get().StarGuideTask(guide.val, guide.type, guide.id);
}

void PlayerInfoModel::IsStartGuideByUnlockBuild(int build, const Delegate<void(bool)>& action) const {
    const auto guides = GuidesWhere(
        [=](const GuideType& guide) { return guide.GetBuildingUnlock() == build && guide.GetUnlockPreBuild() < 1; });
    if (guides.empty()) return action(true);
    const auto type = BuildingTypeManager::Instance()->GetDataByID(build);
    if (!type || Model<BuildingInfoModel>()->GetShipLevel() < type->GetUnlockLV()) return;
    if (!OvrenTaskManager::Get().StartOpeningGuide(guides[0]->GetId())) action(true);
}

void PlayerInfoModel::IsStartGuideByUnlockPreBuild() const {
    const auto buildings = Model<BuildingInfoModel>();
    const auto isNext = [&](const GuideType& guide) {
        return guide.GetBuildingUnlock() > 0 && guide.GetUnlockPreBuild() > 0 &&
               buildings->GetUnlockStateByBuildType(guide.GetUnlockPreBuild()) &&
               !buildings->GetUnlockStateByBuildType(guide.GetBuildingUnlock());
    };
    for (const auto& guide : GuidesWhere(isNext)) {
        OvrenTaskManager::Get().IsGuideForAnimation = true;
        OvrenTaskManager::Get().StartGuide(kNoTarget, guide->GetId(), 0);
    }
}

// ---- Battles of the campaign ----

// Returns whether every player must see this guide and this player has not.
bool PlayerInfoModel::IsInitialGuideDue(const GuideType& guide) const {
    return !IsHaveGuide(guide.GetId()) && IsDoInitialGuide(guide);
}

void PlayerInfoModel::StartInitialGuide(const GuideType& guide) {
    AddGuideTypeData(guide.GetId());
    UIManager::GetGuideManager()->CheckGuide(guide.GetId(), true, nullptr);
}

void PlayerInfoModel::CheckGuideInBattle(int missionId) {
    const auto due = GuidesWhere(
        [=, this](const GuideType& guide) { return guide.GetCheckPoint() == missionId && IsInitialGuideDue(guide); });
    if (!due.empty()) UIManager::GetGuideManager()->CheckGuide(due[0]->GetId(), true, nullptr);
}

bool PlayerInfoModel::CheckGuideFinishBattle() {
    if (LastNeedGuideId <= 0) return false;
    const auto guides =
        GuidesWhere([this](const GuideType& guide) { return guide.GetFinishBattleTrigger() == LastNeedGuideId; });
    if (guides.empty() || !IsInitialGuideDue(*guides[0])) return false;
    LastNeedGuideId = -1;  // reset first, because the guide that begins now may call this function again
    StartInitialGuide(*guides[0]);
    return true;
}

// ---- Guides that wait for their turn ----

void PlayerInfoModel::AddGuideToStack(Value entry) {
    const auto isSameShipLevel = [&](const Value& held) {
        if (!held.Is<UpgradeBuildingTipsEntity>()) return false;
        const auto old = held.As<UpgradeBuildingTipsEntity>(), added = entry.As<UpgradeBuildingTipsEntity>();
        return old.data == 1 && old.buildingLevel == added.buildingLevel && old.isBaseLevelUp == added.isBaseLevelUp;
    };
    if (entry.Is<UpgradeBuildingTipsEntity>() && std::any_of(taskStack.begin(), taskStack.end(), isSameShipLevel))
        return;
    taskStack.push_back(std::move(entry));
}

void PlayerInfoModel::AddGuideBelowStack(const TaskParameterEntity& guide) {
    std::erase_if(taskStack, [&](const Value& held) {
        if (!held.Is<TaskParameterEntity>()) return false;
        const auto old = held.As<TaskParameterEntity>();
        return old.type == guide.type && old.val == guide.val;
    });
    taskStack.insert(taskStack.begin(), guide);
}

Value PlayerInfoModel::StartStackGuide() {
    // Events in the city wait until the player has come back from the map, to watch the first marches there. The first
    // event also waits until the player has finished the first chapter's work on the main ship.
    constexpr int kShipOfFirstEvent = 3;
    const auto isDue = [](const Value& entry) {
        const int guide = entry.Is<TaskParameterEntity>() ? entry.As<TaskParameterEntity>().guideTypeId : 0;
        if (GuideId::IsChoice(guide) && App::GetGameMode() == GameMode::World) return false;
        return guide != GuideId::FirstChoice || Model<BuildingInfoModel>()->GetShipLevel() >= kShipOfFirstEvent;
    };
    const auto last = std::find_if(taskStack.rbegin(), taskStack.rend(), isDue);
    if (last == taskStack.rend()) return {};
    Value entry = std::move(*last);
    taskStack.erase(std::next(last).base());
    return entry;
}

// ---- Choosing the tutorial ----

void PlayerInfoModel::SetGuideTestType(int version, int64_t uid) {
    static constexpr int kByNumber = 2;
    guideTestTypePoint = version;
    guideTestType = version == kByNumber ? static_cast<int>(uid & 1) : version;
}
