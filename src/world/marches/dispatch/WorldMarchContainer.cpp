#include "world/marches/dispatch/WorldMarchContainer.h"

#include "city/screen/EffectModel.h"
#include "city/troops/TeamInfoModel.h"
#include "core/OvrenTimeManager.h"
#include "core/OvrenUtils.h"
#include "events/tutorial/forced/NewPlayerGuide.h"
#include "hero/roster/HeroGreeting.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/EffectId.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/model/WorldItemModel.h"

namespace {

// If the server refuses the first march in the tutorial, it is sent again, because the tutorial can't go on without it.
// The interval is in seconds.
constexpr int kTutorialAttempts = 4, kAttemptInterval = 2;
constexpr const char* kRepeatMarchAlarm = "RepeatWorldMarch";

constexpr float kAfterHorn = 0.6f;  // seconds after which the leading hero answers the horn of a new march

int AmountOf(float amount) { return static_cast<int>(std::clamp<double>(amount, 0, INT32_MAX)); }

}  // namespace

void WorldMarchContainer::Init() {
    Clear();
    ClearAllAttr();
    TroopWeightEffect = 1;
    if (const auto& timer = OvrenTimeManager::Instance()) timer->RemoveAlarm(kRepeatMarchAlarm);
}

void WorldMarchContainer::Clear() {
    WorldMarch = {};
    ClearSoldier();
    Heros = {};
    CurSoldierNum = SelfMaxSoldierNum = MaxUnionSoldierNum = CurUnionSoldierNum = 0;
    roomInGroup_.reset();
}

void WorldMarchContainer::SetCurMarchPoint(int x, int y) { WorldMarch.point = TileAt(x, y); }

void WorldMarchContainer::InitMarch(const Msg::WPoint& point, Msg::MarchType type) {
    SetCurMarchPoint(point.x, point.y);
    SetMarchType(type);
    SetIsUseTitan(false);
    CalMarchSoldierCount();
}

void WorldMarchContainer::InitMarch(const Msg::WPoint& point, Msg::MarchType type, const Msg::S2CRallyDetail& rally) {
    JoinGroup(point, type, *rally.rallyInfo);
}

void WorldMarchContainer::InitMarch(const Msg::WPoint& point, Msg::MarchType type,
                                    const Msg::S2CGarrisonDetail& garrison) {
    JoinGroup(point, type, *garrison.rallyInfo);
}

void WorldMarchContainer::JoinGroup(const Msg::WPoint& point, Msg::MarchType type, const Msg::RallyBaseInfo& group) {
    roomInGroup_ = group.totalSolider - group.curSoldier;
    InitMarch(point, type);
    MaxUnionSoldierNum = group.totalSolider;
    CurUnionSoldierNum = group.curSoldier;
}

// ---- Effects ----

void WorldMarchContainer::ClearAllAttr() { attributePlayer = attributeHero = attributeTitan = {}; }

void WorldMarchContainer::InitHeroMarchEffect(const std::vector<int32_t>& passiveSkills, int effectMarchType) {
    attributeHero = {};
    MarchRules::AddSkills(attributeHero, passiveSkills, effectMarchType);
}

void WorldMarchContainer::InitTitanEffect(const Effects& allEffect, int effectMarchType) {
    attributeTitan = {};
    for (const auto& [id, value] : allEffect) MarchRules::AddEffect(attributeTitan, id, value, effectMarchType);
}

int WorldMarchContainer::GetMarchTypeEffectValue(const std::vector<int32_t>& effectIds) const {
    int sum = 0;
    for (const int id : effectIds)
        for (const Effects* source : {&attributePlayer, &attributeHero, &attributeTitan})
            if (const int* value = source->Find(id)) sum += *value;
    return sum;
}

void WorldMarchContainer::CalTroopCarryEffect() {
    TroopWeightEffect =
        GetMarchTypeEffectValue({EffectId::CarryAddition}) / static_cast<double>(EffectModel::MaxPercent) + 1;
}

bool WorldMarchContainer::CalMarchSoldierCount() {
    const auto effects = Model<EffectModel>();
    const int before = SelfMaxSoldierNum;
    SelfMaxSoldierNum = effects->GetMarchSoldierNum(GetMarchTypeEffectValue({EffectId::MarchSoldierScore}),
                                                    GetMarchTypeEffectValue({EffectId::MarchSoldierScoreAdd}));
    if (roomInGroup_) SelfMaxSoldierNum = std::min(SelfMaxSoldierNum, *roomInGroup_);
    if (GetMarchType() != Msg::MarchType::Union && GetMarchType() != Msg::MarchType::YuanSolider)
        MaxUnionSoldierNum = effects->GetRallySoldierScore() + SelfMaxSoldierNum;
    return SelfMaxSoldierNum == before;
}

void WorldMarchContainer::ShowTroopStatisti() const {
    Effects total;
    for (const Effects* source : {&attributePlayer, &attributeHero, &attributeTitan})
        for (const auto& [id, value] : *source) total.Set(id, GetMarchTypeEffectValue({id}));
    Model<EffectModel>()->ShowTroopStatisti(total);
}

// ---- Transport ----

void WorldMarchContainer::InitResouce(const Msg::WPoint& point) {
    SetCurMarchPoint(point.x, point.y);
    SetMarchType(Msg::MarchType::Transport);
    SetIsUseTitan(false);
    resouceCount = {};
    CurResource = CurResourceWithTax = 0;
    const auto effects = Model<EffectModel>();
    curTax = 1 - effects->GetTransportTax();
    ResourceTotalWithTax = effects->GetMaxTransportResource();
    if (curTax <= 0) {
        ResourceTotal = ResourceTotalWithTax = 0;  // the tax would take everything
    } else if (ResourceTotalWithTax != 0) {
        ResourceTotal = AmountOf(std::ceil(static_cast<float>(ResourceTotalWithTax) / curTax));
    } else {
        ResourceTotal = kMaxResources;
        ResourceTotalWithTax = AmountOf(std::ceil(curTax * static_cast<float>(kMaxResources)));
    }
}

int64_t WorldMarchContainer::GetResource(int index, bool tax) const {
    const int64_t count = resouceCount.at(index + 1);
    return tax ? AmountOf(static_cast<float>(count) * curTax) : count;
}

void WorldMarchContainer::SetCurResource() {
    CurResourceWithTax = std::min(AmountOf(std::ceil(curTax * static_cast<float>(CurResource))), ResourceTotalWithTax);
}

// ---- Saving and sending ----

void WorldMarchContainer::SaveGround(int index) {
    if (index != -1) Model<TeamInfoModel>()->SetTeamInfo(index, {Heros.begin(), Heros.end()}, Soldiers);
}

void WorldMarchContainer::OnWorldMarch() {
    WorldMarch.soldiers = MakeRef(Msg::SoldierData{.heroId = GetMarchHeros()});
    for (const auto& [id, count] : Soldiers)
        if (count != 0) WorldMarch.soldiers->troops.push_back(MakeRef(Msg::Troop{.troopId = id, .count = count}));
    // The planned march may still contain the values of a rally that the player has given up. They must not be sent
    // with another kind of march.
    if (GetMarchType() != Msg::MarchType::Battle) WorldMarch.rallyTime = 0;
    if (GetMarchType() != Msg::MarchType::Union) WorldMarch.rallyId.clear();
    WorldMarch.resources.clear();
    if (GetMarchType() == Msg::MarchType::Transport)
        WorldMarch.resources.assign(resouceCount.begin(), resouceCount.end());
    Send(Msg::Clone(WorldMarch), 1);
    Clear();
}

// Returns the running tutorial if the server has already told it where the monster is; otherwise nothing.
static Handle<NewPlayerGuide> TutorialOfFirstMarch() {
    const auto guide = NewPlayerGuide::Running();
    return guide && guide->GetPointResult() && Model<PlayerInfoModel>()->GetFTE() ? guide : nullptr;
}

void WorldMarchContainer::Send(const Ref<Msg::C2SWorldMarch>& request, int attempt) {
    if (const auto guide = TutorialOfFirstMarch()) request->point = Msg::Clone(*guide->GetPointResult()->point);
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::WorldMarch, *request, [this, request, attempt](const Msg::S2CWorldMarch& answer) {
            if (answer.errorCode == 0) {
                if (const auto guide = TutorialOfFirstMarch()) guide->StopCheckMonster();
                const auto& heroes = request->soldiers->heroId;
                const auto leader = heroes.empty() ? nullptr : Model<HeroModel>()->GetOwnHeroDataForId(heroes.front());
                if (leader) PlayGreetingOf(*leader, kAfterHorn);
                // The player sees the troops leave the city, and where they go. If others are on their way already, the
                // player sends one after the other, and the camera stays with their targets. A rally leaves later.
                const auto& camera = WorldCameraController::Instance();
                const bool isFirst = Model<WorldItemModel>()->GetRecords().size() <= 1 && request->rallyTime == 0;
                if (isFirst && camera && !camera->IsDragging() && !camera->IsFollowTarget())
                    camera->ShowTogether(*Model<PlayerInfoModel>()->GetPlayerInfo()->point, *request->point);
                return Model<WorldItemModel>()->OnRequestMarchRecord();
            }
            if (!Model<PlayerInfoModel>()->GetFTE() || attempt == kTutorialAttempts)
                return OvrenUtils::ErrorCodeShow(answer.errorCode);
            OvrenTimeManager::Instance()->AddAlarm(kRepeatMarchAlarm,
                                                   OvrenUtils::GetCurrentSeverTime() + kAttemptInterval,
                                                   [this, request, attempt] { Send(request, attempt + 1); });
        });
}
