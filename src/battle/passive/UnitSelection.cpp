/*
 * Sorts the units of a battle by side and team, answers queries about them, and ends a battle once
 * a side has no bases left. Units enter through AddUnit, and the queries then read the two maps of
 * teams, mostly handing out copies. The fall of a base and the death of a unit lead to the same
 * check, which stops the units before it tells RTSManager the result. Apart from that, each frame
 * turns a tap into a ray, directly or by way of the small map, and marks the place it hits if
 * units are selected.
 */
#include "battle/passive/UnitSelection.h"

#include "battle/field/BattleData.h"
#include "battle/field/units/BattleBuildingController.h"
#include "battle/field/units/UnitController.h"
#include "battle/passive/RTSManager.h"
#include "battle/screen/CameraController.h"
#include "engine/input/Input.h"
#include "engine/motion/Animator.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(UnitSelection, clickEffect)

namespace {

// The ray from the small map starts at height kAboveMap and goes down, so ground higher than this
// would be missed.
constexpr float kSelectionRay = 10000, kAboveMap = 100;

// Heroes are listed one by one, while troops with the same id share one entry. Three units with id
// 5 give a single troop with count 3.
void Report(Msg::EndPve& endPve, bool isHero, int id) {
    if (isHero) return endPve.heros.push_back(id);
    const auto known = std::ranges::find_if(endPve.troops, [&](const auto& troop) { return troop->troopId == id; });
    if (known != endPve.troops.end())
        ++(*known)->count;
    else
        endPve.troops.push_back(MakeRef(Msg::Troop{.troopId = id, .count = 1}));
}

}  // namespace

// ---- Lists of units ----

const UnitSelection::Teams& UnitSelection::TeamsOf(int group) const {
    // Every group other than Defender_Group counts as the player's own side.
    return group == RTSManager::Defender_Group ? enemyTeamUnitList : selfTeamUnitList;
}

void UnitSelection::AddUnit(const Handle<UnitController>& unit) {
    Teams& teams = unit->group == RTSManager::Defender_Group ? enemyTeamUnitList : selfTeamUnitList;
    // The team needs an entry before operator[] is used on it below.
    if (!teams.Contains(unit->saveKey)) teams.Set(unit->saveKey, {});
    teams[unit->saveKey].push_back(unit);
}

UnitSelection::Units UnitSelection::GetUnitListForGroup(int group) const {
    Units all;
    for (const auto& [key, team] : TeamsOf(group)) all.insert(all.end(), team.begin(), team.end());
    return all;
}

const UnitSelection::Units* UnitSelection::GetUnitControllersByTeam(int group, int saveKey) const {
    // Other groups get nothing here, whereas TeamsOf would give them the player's own teams. The
    // pointer leads into the stored map, not to a copy.
    return std::abs(group) == 1 ? TeamsOf(group).Find(saveKey) : nullptr;
}

UnitSelection::Units UnitSelection::GetSelfGroupListWithoutTeamId(int group, int saveKey) const {
    Units others;
    for (const auto& [key, team] : TeamsOf(group))
        if (key != saveKey) others.insert(others.end(), team.begin(), team.end());
    return others;
}

UnitSelection::Units UnitSelection::GetEnemysList(int group) const {
    const Teams& teams = group == RTSManager::Defender_Group ? selfTeamUnitList : enemyTeamUnitList;
    // Without this check, begin() would be dereferenced on an empty map.
    return teams.empty() ? Units() : teams.begin()->second;
}

Handle<UnitController> UnitSelection::FindEnemyUnit(int group, Vector3 position) const {
    // This is a copy, so erasing the dead from it leaves the stored team as it is.
    Units living = GetEnemysList(group);
    std::erase_if(living, [](const auto& unit) { return !unit || !unit->IsLive(); });
    const auto distance = [&](const auto& unit) { return glm::distance(position, unit->Owner().Position()); };
    // std::ranges::min must not be called on an empty range.
    return living.empty() ? nullptr : std::ranges::min(living, {}, distance);
}

Handle<UnitController> UnitSelection::GetUnitControllerForId(int group, int saveKey, int unitId) const {
    // Units of a team can share an id. The search doesn't stop at the first match, so the one
    // added last is returned.
    Handle<UnitController> last;
    if (const Units* team = GetUnitControllersByTeam(group, saveKey))
        for (const auto& unit : *team)
            if (unit && unit->id == unitId) last = unit;
    return last;
}

// ---- The end ----

void UnitSelection::DestroyBase(const Handle<BattleBuildingController>& building) {
    std::erase(building->group == RTSManager::Defender_Group ? enemyBuilds : selfBuilds, building);
    IsEndBattle();
}

void UnitSelection::IsEndBattle() {
    // Only battles with winType 1 are decided by bases. An empty list counts as a lost side, and
    // if both are empty, the result is a failure.
    if (Model<ChapterModel>()->GetBattleData()->winType != 1 || (!selfBuilds.empty() && !enemyBuilds.empty())) return;
    NotifyUnitEndBattle();
    RTSManager::GetInstance()->NotifyEndBattle(selfBuilds.empty() ? EndBattleType::Failure : EndBattleType::Win);
}

void UnitSelection::NotifyUnitEndBattle() const {
    for (const int group : {RTSManager::Defender_Group, RTSManager::Attack_Group})
        for (const auto& unit : GetUnitListForGroup(group))
            if (unit) unit->EndBattle();
}

void UnitSelection::GetEndBattleAttackGroup(Msg::EndPve& endPve) const {
    for (const auto& unit : GetUnitListForGroup(RTSManager::Attack_Group))
        if (unit) Report(endPve, unit->isHero, unit->id);
    // Stacks whose teamIndex is in use are skipped, because the loop above reports landed units.
    // Two landed units with id 5 and a waiting stack with id 5 give a count of 3.
    for (const auto& stack : Model<ChapterModel>()->GetMyTroopsData())
        if (!RTSManager::GetInstance()->IsTeamIdUsed(stack->teamIndex)) Report(endPve, stack->isHero, stack->id);
}

// ---- Selecting ----

void UnitSelection::OnFrame() {
    const auto touches = Input::Current().Touches();
    if (touches.empty() || touches[0].phase != TouchPhase::Ended || UIManager::IsPointerOverUIObject()) return;
    const auto& rig = CameraController::Instance();
    // Lifting the finger after moving the camera is not a tap.
    if (!rig || rig->IsDragging()) return;
    // The small map counts y from the top, but the camera's ray needs the finger's own y. On a
    // screen 1000 high, y = 100 becomes 900.
    const Vector2 finger = touches[0].position, fromTop(finger.x, static_cast<float>(Screen::Height()) - finger.y);
    const Ray ray =
        mapLocalBounds.Contains(fromTop) ? Ray{Determine3dLoc(fromTop), {0, -1, 0}} : rig->camera->ScreenRay(finger);
    if (const RayHit hit = Physics::RayCast(ray, kSelectionRay)) SetTarget(hit.Object(), hit.point);
}

void UnitSelection::SetTarget(const SceneObject& object, Vector3 point) {
    const auto tapped = object.GetComponent<UnitController>();
    // A tap on a selected unit sets no mark. The test of `tapped` keeps a tap on bare ground from
    // matching an empty handle in the selection.
    if (curSelected.empty() || !clickEffect || (tapped && std::ranges::count(curSelected, tapped) > 0)) return;
    clickEffect->Owner().SetPosition(point);
    clickEffect->SetBool("effect_2", true);
}

void UnitSelection::Select() {
    // If the ray misses the terrain, the corner keeps its value from the previous call.
    const auto findGround = [](Vector2 corner, Vector3& ground) {
        if (const RayHit hit =
                Physics::RayCast(Camera::Main()->ScreenRay(corner), kSelectionRay, Layers::Mask("Terrain")))
            ground = hit.point;
    };
    findGround(startLoc, startLocV3);
    findGround(endLoc, endLocV3);
    // The box can be drawn in any direction, so the corners are sorted for each axis. Ground
    // corners with x and z of (8, 2) and (3, 6) give {3, 2, 8, 6}.
    const Vector3 least = glm::min(startLocV3, endLocV3), most = glm::max(startLocV3, endLocV3);
    selectionRect = {least.x, least.z, most.x, most.z};
}

void UnitSelection::RemoveBuilding(const Handle<SceneObject>& object) {
    if (const auto found = std::ranges::find(buildingList, object); found != buildingList.end())
        buildingList.erase(found);
}

void UnitSelection::AddSelectedBuilding(const Handle<SceneObject>& object) {
    Deselect();
    // Objects that weren't registered with AddBuilding are ignored, but the units are deselected
    // even then.
    if (std::ranges::count(buildingList, object) > 0) selectedBuildings_.push_back(object);
}

void UnitSelection::ResizeSelectionWindow(Vector2 ratio) {
    // Scales from windowRect each time, so repeated calls don't add up. WithinScreen depends on
    // this result.
    localWindow = {windowRect.x * ratio.x, windowRect.y * ratio.y, windowRect.width * ratio.x,
                   windowRect.height * ratio.y};
}

Vector2 UnitSelection::WithinScreen(Vector2 loc) const {
    const auto height = static_cast<float>(Screen::Height());
    // The window counts y from the top, so y is flipped, clamped and flipped back. With a height
    // of 1000 and a window starting at 100, y = 950 becomes 50, then 100, and finally 900.
    return {std::clamp(loc.x, localWindow.x, localWindow.Right()),
            height - std::clamp(height - loc.y, localWindow.y, localWindow.Top())};
}

// ---- Between the screen, the map and the ground ----

Vector3 UnitSelection::Determine3dLoc(Vector2 loc) const {
    const Rect &world = mapWorldBounds, &map = mapLocalBounds;
    // The map's upper edge is the highest z. If a world of 200 by 100 at (0, 0) is shown on a map
    // of 100 by 50 at (10, 20), the point (60, 20) becomes x = 100, z = 100. The map's width and
    // height must not be zero.
    return {world.x + (loc.x - map.x) * (world.width / map.width), kAboveMap,
            world.Top() - (loc.y - map.y) * (world.height / map.height)};
}

Vector2 UnitSelection::Determine2dLoc(Vector3 point) const {
    const Rect &world = mapWorldBounds, &map = mapLocalBounds;
    // Reverses Determine3dLoc and ignores the point's height. In the same example, x = 100, z =
    // 100 leads back to (60, 20).
    return {(point.x - world.x) * (map.width / world.width) + map.x,
            map.Top() - (point.z - world.y) * (map.height / world.height)};
}

Vector3 UnitSelection::FocusAtLocation(Vector3 position) {
    const auto camera = Camera::Main();
    // Moves the camera by the distance between `position` and the point now in the middle. Both
    // are at the same height, so the camera keeps its own. If the middle shows (10, 0, 5), the
    // target (30, 0, 5) moves it by 20 along x.
    return position - GroundPositionFromScreenAndYOffGround(camera->PixelSize() / 2.f, position.y) +
           camera->Owner().Position();
}

Vector3 UnitSelection::GroundPositionFromScreenAndYOffGround(Vector2 screen, float y) {
    // If the ray doesn't meet the horizontal plane at height y, the result is the origin, which
    // callers can't tell from a real hit there.
    return Camera::Main()->ScreenRay(screen).MeetPlane({0, y, 0}, {0, 1, 0}).value_or(Vector3(0));
}
