/*
 * Moves the troop of one march over the map and shows its model, display, texts and fight. A road
 * sets the ends of the leg and the speed; from then on OnFrame works out the position from
 * lastPlace, lastTime and marchSpeed, so these three have to fit together. The exterior comes
 * separately and decides the model. StarBattle puts the troop at one end of its leg, and EndBattle
 * ends the fight and sends the troop on if its next leg is known. The object is pooled, so
 * LateRecycle has to remove what belongs to the march.
 */
#include "world/roads/MarchingQueue.h"

#include "city/buildings/BuildingInfoModel.h"
#include "content/AssetManager.h"
#include "core/OvrenObjectPool.h"
#include "core/OvrenUtils.h"
#include "engine/input/Input.h"
#include "engine/motion/Animator.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/physics/Collider.h"
#include "engine/render/TextMesh.h"
#include "gds/HeroNew.h"
#include "gds/MarchingUnitNumber.h"
#include "gds/ResourceGroupConfig.h"
#include "gds/TitanAppearance.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/MapRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/entities/OvrenEntity.h"
#include "world/map/huds/SimpleHUD.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/OvrenEntityClick.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/menus/MapCityMenuManager.h"
#include "world/roads/MarchRoadData.h"
#include "world/roads/TroopModelControl.h"
#include "world/roads/WorldRoadManager.h"

BIND(MarchingQueue, posdis, posText, nameText)

namespace {

// In seconds: how long before the end of the march its troop reaches the target on the screen, and the shortest time
// that a troop takes for its way.
constexpr float kEarlyArrival = 0.5f, kShortestLeg = 0.01f;
constexpr float kFastMarch = 30, kTutorialBattleDistance = 20;
constexpr float kFlagAngle = 45;        // direction in which the camera sees the whole cloth of a flag, in degrees
constexpr float kSizeAtBeasts = 0.68f;  // size of soldiers who fight a monster, compared with those before a city
constexpr float kNearerToBeasts = 7;    // distance by which soldiers stand nearer to the small monsters than to a city
// In seconds: until one side of a siege begins to lose, and from then until the other side cheers. The clips "won" and
// "lost" of Siege.xml raise the winner's flag at that time.
constexpr float kEvenFight = 1.5f, kToVictory = 4.4f;
constexpr int kUntappableOwner = 1, kWithTitan = 1;

// The types of the table MarchingUnitNumber.
enum TroopLook { kPlainTroop, kArmyTroop, kRallyTroop, kScoutTroop, kHaulerTroop, kAidTroop };

TroopLook LookOf(const Msg::MarchExterior& exterior) {
    switch (exterior.marchType) {
        case Msg::MarchType::Battle:
        case Msg::MarchType::Union:
        // The three types above share this choice: a rallyPlayerCount of 1 or more gives the
        // rally's look.
        case Msg::MarchType::YuanSolider: return exterior.rallyPlayerCount < 1 ? kArmyTroop : kRallyTroop;
        case Msg::MarchType::Scout: return kScoutTroop;
        case Msg::MarchType::Collect:
        case Msg::MarchType::Transport: return kHaulerTroop;
        case Msg::MarchType::AidEvent: return kAidTroop;
        default: return kPlainTroop;
    }
}

}  // namespace

// ---- The march's way ----

void MarchingQueue::InitQueue(const Ref<Msg::MarchRoad>& road) {
    TakeLeg(road);
    PlaceByClock();
}

void MarchingQueue::OnSpeedUp(const Ref<Msg::MarchRoad>& road) {
    Road = road;
    // During a fight only the road is stored, because a new speed would move the troop from its
    // place. EndBattle reads the stored road later.
    if (IsFighting()) return;
    ChangeSpeed(Owner().Position(), OvrenUtils::GetCurrentSeverTime());
    ShowSpeedEffect();
}

void MarchingQueue::UpdateQueueMarchRoad(const Ref<Msg::MarchRoad>& road) {
    TakeLeg(road);
    // The ends of the new leg are stored by now, so EndBattle can start from them when the fight
    // is over.
    if (IsFighting()) return;
    PlaceByClock();
    ChangeState(MarchingModelState_Normal);
    FaceTheEnd();
}

void MarchingQueue::TakeLeg(const Ref<Msg::MarchRoad>& road) {
    Road = road;
    startPoint = MarchRoadData::MiddleOf(*road->fromPoint, road->fromType);
    endPoint = MarchRoadData::MiddleOf(*road->toPoint, road->toType);
    // An attacking troop stops short of the target's middle by `posdis`, on the line back to its
    // start.
    if (road->marchType == Msg::MarchType::Battle) endPoint = MoveTowards(endPoint, startPoint, posdis);
}

// Puts the troop where it should be by now, even in the middle of a leg. The speed comes from the
// whole leg: 41 units from second 1000 to second 1021 are covered in 20.5 s, so the speed is 2,
// and at second 1005 the troop is 10 units from its start.
void MarchingQueue::PlaceByClock() {
    ChangeSpeed(startPoint, Road->startTime);
    ShowSpeedEffect();
    // A start that still lies ahead by the server's clock counts as 0 seconds, which keeps the
    // troop at startPoint.
    const auto underWay = std::max<int64_t>(OvrenUtils::GetCurrentSeverTime() - Road->startTime, 0);
    // Replaces the place that ChangeSpeed has just stored; lastTime is already the present and
    // fits the new place.
    lastPlace = MoveTowards(startPoint, endPoint, marchSpeed * static_cast<float>(underWay));
    Owner().SetPosition(lastPlace);
}

void MarchingQueue::ChangeSpeed(Vector3 from, int64_t start) {
    const float seconds = static_cast<float>(Road->endTime - start) - kEarlyArrival;
    // If no time is left, the troop covers the rest of its way in a hundredth of a second;
    // dividing by zero or a negative time would give no usable speed.
    marchSpeed = glm::distance(from, endPoint) / (seconds > 0 ? seconds : kShortestLeg);
    lastPlace = from;
    lastTime = Clock::RealTime();
}

void MarchingQueue::OnFrame() {
    if (!Road) return;
    const auto seconds = static_cast<float>(Clock::RealTime() - lastTime);
    // Calculated from the last stored place and not from the previous frame, so rounding errors
    // don't add up. MoveTowards stops at endPoint.
    Owner().SetPosition(MoveTowards(lastPlace, endPoint, marchSpeed * seconds));
    if (mModelGo) mModelGo->SetLocalPosition({0, HeightOverCity(), 0});
    // SetGazedByCamera empties this text, which also ends the updates here. In a state without a
    // line, the last text stays.
    if (!posText->text.empty()) posText->text = TimeLine().value_or(posText->text);
    // Skips one frame: LateRecycle sets laterFrame to 0, the next frame only raises it to 1, and
    // the one after that calls LateRecycle again.
    if (bLateRecycle && laterFrame++ > 0) LateRecycle();
}

// Returns how much higher than usual the troop flies over the city where it starts or lands, so that it can be seen.
float MarchingQueue::HeightOverCity() const {
    constexpr float kHeight = 17, kCity = 16, kOutside = 36;
    const bool isReturning = Road->marchState == Msg::MarchState::Return;
    if (IsFighting() || (isReturning ? Road->toType : Road->fromType) != MapRules::City) return 0;
    const float distance = glm::distance(Owner().Position(), isReturning ? endPoint : startPoint);
    // Full height up to a distance of 16 and none from 36 on; halfway, at 26, it is 8.5.
    return kHeight * (1 - glm::smoothstep(kCity, kOutside, distance));
}

Msg::WPoint MarchingQueue::GetCurGrid() const { return MapGridManager::Point2Grid(Owner().Position()); }

Vector3 MarchingQueue::PlaceOfAction() const {
    // A fighting troop may stand short of its target, so the target's own middle is returned then.
    return IsFighting() ? MarchRoadData::MiddleOf(*Road->toPoint, Road->toType) : Owner().Position();
}

// Returns whether the camera moves close to this fight. It does so in the first chapter of the story, unless the player
// is doing something else.
bool MarchingQueue::IsFirstFight() const {
    constexpr int kShipOfSecondChapter = 3;
    const bool isBusy =
        !UIManager::CurrentUI() || MapCityMenuManager::Instance()->IsShowMenu() || !Input::Current().Touches().empty();
    return Road->roadType == Msg::MarchRoadType::MarchSelf && Road->marchState == Msg::MarchState::March &&
           Model<BuildingInfoModel>()->GetShipLevel() < kShipOfSecondChapter && !isBusy;
}

void MarchingQueue::StarBattle(float time) {
    const bool hasArrived = Road->marchState == Msg::MarchState::March;
    // With speed 0, OnFrame holds the troop at the end of its way until the speed is set again.
    if (hasArrived) marchSpeed = 0;
    lastPlace = hasArrived ? endPoint : startPoint;
    lastTime = Clock::RealTime();
    Owner().SetPosition(lastPlace);
    if (Model<PlayerInfoModel>()->GetFTE() || IsFirstFight()) {
        const auto camera = WorldCameraController::Instance();
        SetGazedByCamera(false);
        camera->SetFollowTarget(nullptr);
        const Vector3 fight = hasArrived ? MarchRoadData::MiddleOf(*Road->toPoint, Road->toType) : lastPlace;
        camera->FocusAtLocation(fight, kTutorialBattleDistance, 1, /*interruptCurrentTween=*/true,
                                /*clamped=*/false, {}, /*delayCallback=*/true);
    }
    // This road already leads home from the place of the fight, so the troop just goes on from
    // startPoint and no fight is shown.
    if (Road->marchState == Msg::MarchState::Return) return;

    ChangeState(MarchingModelState_Battle);
    const WorldNodeCacheManager& nodes = *WorldNodeCacheManager::Instance();
    auto enemy = nodes.GetOvrenEntity(*Road->toPoint);
    // A target that is missing from the cache may still be among the delayed nodes.
    if (!enemy) enemy = nodes.GetDelayOvrenEntity(MapGridManager::GridPoint2Key(*Road->toPoint));
    if (enemy) enemy->Battle();
    if (enemy && troopControl) {
        troopControl->SetLookTarget(enemy->Entity() ? enemy->Entity()->GetEntityModel() : nullptr);
        troopControl->ShowFightEffect(true);
        ShowMelee();
    }
    CallAfter(time, &MarchingQueue::EndBattle);
}

void MarchingQueue::EndBattle() {
    // Until its next leg is known, the troop stays at the target. The finished leg would take it back to its start.
    const int64_t now = OvrenUtils::GetCurrentSeverTime();
    if (Road->endTime > now && Road->marchState != Msg::MarchState::Battlle) {
        // The time of the next leg may already have run during the fight, so the speed fits what
        // is left: for a road from second 1000 to 1021 and a fight that ends at 1004, that is 16.5
        // s instead of 20.5 s.
        ChangeSpeed(startPoint, now);
        Owner().SetPosition(startPoint);
    }
    ChangeState(MarchingModelState_Normal);
    FaceTheEnd();
}

void MarchingQueue::ChangeState(MarchingModelState state) {
    animationState = state;
    if (modelData && modelAnimation)
        modelAnimation->Play(IsFighting() ? modelData->GetAttackAction() : modelData->GetStandbyAction());
    if (troopControl && !IsFighting()) {
        troopControl->SetLookTarget(nullptr);
        troopControl->ShowFightEffect(false);
    }
    if (!IsFighting()) {
        // Both methods use `melee` without a check, so their calls have to be cancelled before it
        // is unloaded.
        CancelCall(&MarchingQueue::DecideMelee);
        CancelCall(&MarchingQueue::EndMelee);
        // `melee` becomes null, because ShowMelee loads nothing while it is set.
        MapEffectManager::Instance()->UnLoadMapGameObject(std::exchange(melee, nullptr));
    }
    if (hud) IsFighting() ? hud->Hide() : hud->Show();
    for (const auto& text : {nameText, posText}) text->Owner().SetActive(!IsFighting());  // they would cover the fight
}

// Gives the object back to the pool, but only from the end of its way: a troop that is more than 1
// away jumps there first, and OnFrame calls this method again after a skipped frame.
void MarchingQueue::LateRecycle() {
    bLateRecycle = glm::distance(Owner().Position(), endPoint) > 1;
    if (bLateRecycle) {
        laterFrame = 0;
        lastPlace = endPoint;
        return Owner().SetPosition(endPoint);
    }
    const auto map = WorldMapManager::Instance();  // nothing if the player is leaving the map
    if (map && WorldCameraController::Instance()->GetFollowTarget().Get() == &Owner()) map->CancleFollowTarget();

    // Removes everything that belongs to this march, because the object will be used again for another one.
    CancelCall(&MarchingQueue::EndBattle);
    // Still needs the model's parts, so it comes before they are dropped. It also cancels the
    // calls of the melee and unloads it.
    ChangeState(MarchingModelState_Normal);
    // Does nothing without an Exterior, so the texts have to be emptied before Exterior is.
    SetGazedByCamera(false);
    if (mModelGo) MapEffectManager::Instance()->UnLoadMapGameObject(std::exchange(mModelGo, nullptr));
    troopControl = nullptr;
    modelAnimation = nullptr;
    modelData = nullptr;
    Exterior = nullptr;
    OvrenObjectPool::Recycle(this);
}

void MarchingQueue::OnDisable() {
    // The display hangs under the map's HUD root and not under this object, so it has to be given
    // back separately.
    if (hud) OvrenObjectPool::Recycle(std::exchange(hud, nullptr));
}

void MarchingQueue::OnPointerClick(const PointerEvent&) {
    const auto world = WorldMapManager::Instance();
    if (Exterior && world->EnabledShowButton()) world->ShowQueueMapButton(this, /*Click=*/true);
}

// ---- The march's model ----

void MarchingQueue::InitMarchDetail(const Ref<Msg::MarchExterior>& exterior) {
    Exterior = exterior;
    // Has to come before ChangeModelCount, which needs modelData and troopControl. Only a march
    // with heroes gets a display below; without one, ShowTitan does nothing.
    LoadModel();
    ChangeModelCount();
    if (!exterior->heros.empty()) {
        if (!hud) {
            hud = OvrenObjectPool::Spawn<SimpleHUD>("OvrenHUD", "Prefab2/", WorldMapManager::Instance()->GetHUDRoot());
            hud->Init();
            hud->Owner().SetActive(true);
        }
        hud->target = &Owner();
    }
    ShowTitan();
}

void MarchingQueue::UpdateMarchDetail(const Ref<Msg::MarchExterior>& exterior) {
    Exterior = exterior;
    ChangeModelCount();
    if (troopControl) troopControl->ShowFailureEffect(exterior->isBattleFail);
}

void MarchingQueue::LoadModel() {
    const TroopLook look = LookOf(*Exterior);
    // The look and the number of soldiers choose the row; a march without a fitting row gets no
    // model.
    modelData = WorldRoadManager::GetMarchingUnitNumber(look, Exterior->soldierCount);
    if (!modelData) return;
    if (!mModelGo) MakeModel(look == kHaulerTroop ? "ArtPrefab/Map/MainMap_Maincity/Building/" : "ArtPrefab/Ship/");
    if (troopControl) troopControl->ShowFailureEffect(Exterior->isBattleFail);
    ChangeState(MarchingModelState_Normal);
}

void MarchingQueue::MakeModel(std::string_view folder) {
    const std::string& name = modelData->GetModelName();
    mModelGo = MapEffectManager::Instance()->LoadMapGameObject(name, folder);
    if (!mModelGo) return;
    mModelGo->SetParent(&Owner());
    mModelGo->SetLocalPosition(Vector3(0));
    mModelGo->SetName(name);
    troopControl = mModelGo->GetComponent<TroopModelControl>();
    modelAnimation = mModelGo->GetComponentInChildren<ClipPlayer>();
    if (const auto body = mModelGo->GetComponentInChildren<BoxCollider>()) {
        // Taps reach this queue through the collider's OvrenEntityClick. For an owner of type 1
        // the collider is off, so that troop can't be tapped.
        body->SetEnabled(Exterior->ownerType != kUntappableOwner);
        body->Owner().GetOrAddComponent<OvrenEntityClick>()->queue = this;
    }
    // The model can be made after the road was set, when FaceTheEnd and ShowSpeedEffect had
    // nothing to work on, so both are repeated here.
    FaceTheEnd();
    ShowSpeedEffect();
}

void MarchingQueue::ChangeModelCount() {
    if (!modelData || !troopControl) return;
    troopControl->ShowModels(modelData->GetQuantity());
    // `fire` is the id of a table row; without such a row the trail stays as it is.
    if (const auto trail = ResourceGroupConfigManager::Instance()->GetDataByID(Exterior->fire))
        troopControl->ShowMoveEffect(trail->GetResourceGroup());
}

void MarchingQueue::FaceTheEnd() {
    // Two equal points give no direction to look in; the model then keeps its rotation.
    if (mModelGo && endPoint != startPoint) mModelGo->SetRotation(LookRotation(endPoint - startPoint));
}

void MarchingQueue::ShowSpeedEffect() {
    // Reads marchSpeed, so it has to be called after ChangeSpeed.
    if (troopControl) troopControl->ShowSpeedEffect(marchSpeed > kFastMarch);
}

void MarchingQueue::ShowMelee() {
    if (melee || endPoint == startPoint) return;
    const bool isHunt = MapRules::IsBeast(Road->toType);
    const Vector3 ahead = glm::normalize(endPoint - startPoint);
    melee = MapEffectManager::Instance()->LoadUnder(&Owner(), "ef_March_Melee", "",
                                                    isHunt ? ahead * kNearerToBeasts : Vector3(0));
    if (!melee) return;
    melee->SetRotation(LookRotation(ahead));
    melee->SetLocalScale(Vector3(isHunt ? kSizeAtBeasts : 1));
    melee->FindInside("defenders")->SetActive(!isHunt);
    melee->FindInside("flags")->SetAngles({0, kFlagAngle, 0});
    // A hunt has no defending soldiers, so its melee goes on until ChangeState unloads it. In a
    // siege the outcome starts after 1.5 s and the winners cheer 4.4 s later, 5.9 s after the
    // start; a fight that ends sooner cancels what is still due.
    if (!isHunt) CallAfter(kEvenFight, &MarchingQueue::DecideMelee);
}

void MarchingQueue::DecideMelee() {
    // isBattleFail is seen from the marching side: if it is set, the attackers lose here and
    // EndMelee lets the defenders cheer.
    melee->GetComponent<ClipPlayer>()->Play(Exterior->isBattleFail ? "lost" : "won");
    CallAfter(kToVictory, &MarchingQueue::EndMelee);
}

void MarchingQueue::EndMelee() {
    const auto winners = melee->FindInside(Exterior->isBattleFail ? "defenders" : "attackers");
    for (const auto& soldier : winners->GetComponentsInChildren<Animator>()) soldier->Play("Cheer");
}

void MarchingQueue::ShowTitan() {
    if (!hud) return;
    if (Exterior->titanType != kWithTitan) return hud->HideFlag();
    // The skin's icon comes first; if the table has no row for the skin, the titan's icon from the
    // hero table is used.
    if (const auto skin = TitanAppearanceManager::Instance()->GetDataByID(Exterior->titanSkin))
        hud->SetImage(skin->GetMarchIcon(), "city_tips");
    else if (const auto titan = HeroNewManager::Instance()->GetDataByID(TitanModel::TITANID))
        hud->SetImage(titan->GetTitanExpeditionIcon(), "city_tips");
}

void MarchingQueue::SetGazedByCamera(bool bGaze) {
    if (!Exterior) return;
    if (!bGaze) {
        nameText->text.clear();
        return posText->text.clear();
    }
    nameText->text = OvrenUtils::CovrtToALlName(Exterior->allianceShortName, Exterior->userName);
    // Starts the countdown, because from now on OnFrame finds a text here and renews it.
    if (const auto line = TimeLine()) posText->text = *line;
}

std::optional<std::string> MarchingQueue::TimeLine() const {
    if (IsFighting()) return Word("March.Fights");
    const bool isOutward = Road->marchState == Msg::MarchState::March;
    // The other states have no line, and both callers then leave their text unchanged.
    if (!isOutward && Road->marchState != Msg::MarchState::Return) return std::nullopt;
    const int left = static_cast<int>(Road->endTime - OvrenUtils::GetCurrentSeverTime());
    return Word("March.StateAndTime",
                {OvrenUtils::GetHoursString(left, /*showZero=*/true), Word(isOutward ? "March.war" : "March.return")});
}
