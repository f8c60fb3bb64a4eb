#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/looks/DamageEffect.h"
#include "battle/field/looks/HpController.h"
#include "battle/field/units/BattleBuildingController.h"
#include "battle/field/units/UnitController.h"
#include "battle/screen/BattlePace.h"
#include "battle/screen/CameraController.h"
#include "core/AudioManager.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/TextMesh.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/UIManager.h"

namespace {

// Seconds after the player's finger has left the field until the camera moves by itself.
constexpr double kIdle = 2;
// Seconds: for this time the camera shows the player's base when enemies begin to hit it; after a calm of this length,
// the next hit is a new attack.
constexpr double kAlarm = 4, kCalm = 10;
constexpr double kHitShows = 2;      // seconds for which the player's base counts as attacked after a hit
constexpr double kTitanShows = 2;    // seconds for which the camera shows the titan's arrival
constexpr double kSkillShows = 1.6;  // seconds for which the camera shows the place that a skill of the player hits
constexpr double kLull = 4;          // seconds without a fight after which the camera shows the road ahead
// The part of the picture for the fighters: above the cards and skills, below the clock and the names.
constexpr CameraController::Room kRoom{{0.04f, 0.36f, 0.92f, 0.54f}, /*corner=*/0.28f, /*lowest=*/0.24f};
// Fighters who are no farther than kFighters from the middle of the melee have to be in the picture; while nobody
// fights, the player's heroes who are no farther than that behind the foremost one. If all heroes are farther than
// kFarFromFront behind the player's foremost unit, that unit replaces the foremost hero. World units.
constexpr float kFighters = 15, kFarFromFront = 40;
// Soldiers and husks who stand farther behind the middle of the melee needn't be in the picture; nor soldiers who march
// farther behind the foremost one without a hero. World units.
constexpr float kSoldiers = 11;
// Radius of the ring below the player's heroes, as a multiple of the heroes' own.
constexpr float kHeroMark = 2.4f;
constexpr float kHalfMelee = 7;   // blows that are no farther than this from the middle of a melee belong to it
constexpr float kHeroCounts = 1;  // a hero who fights counts as many blows
constexpr float kStays = 1.5f;    // how much larger another melee has to be before the camera turns to it
constexpr double kPause = 0.5;    // seconds without a blow after which the camera turns to another melee
constexpr float kClash = 10;      // units this near to each other are about to fight; in world units
constexpr float kRoadAhead = 16;  // how much of the road before the heroes the camera shows; in world units
constexpr float kSeenAhead = 24;  // distance at which the next enemies have to be in the picture; world units
// While the next enemies are nearer than kExpected, the camera shows more and more of the road, up to kRoadToEnemies.
// Otherwise, they would come into a picture that is too narrow for them. World units.
constexpr float kExpected = 38, kRoadToEnemies = 20;
// Width of the player's base and the length of the road before it that the camera shows; world units.
constexpr float kHalfBase = 3, kBeforeBase = 22;
constexpr float kAboveBar = 0.4f;           // room above the middle of a health bar; world units
constexpr float kSeenOfGiants = 9.2f;       // the heads of giants may reach into the upper row; world units
constexpr float kSeenBesideHusks = 5.5f;    // the same for a boss while husks fight beside it; world units
constexpr float kMostNearness = 0.82f;      // beyond it, heroes would fill a third of the picture's height
constexpr float kLastBlowNearness = 0.86f;  // when a base or boss has fallen, it fills the picture
constexpr float kAimNearness = 0.28f;       // while the player aims: everything that a skill reaches is in the picture
// Values of CameraController::SetNearness, in game time. This time passes at half speed while the player aims.
constexpr float kGently = 0.9f, kCloser = 1.1f, kToSkill = 0.8f, kToBase = 0.5f, kToWinners = 0.15f, kForAim = 0.2f;
constexpr float kFrontTime = 0.5f;  // delay with which the camera follows the fight, so that it starts gently; seconds
// Values of CameraController::rtsMoveSpeed: kToFront usually, kInGuide in the tutorial, kAtOnce when the player's base
// falls. A higher value moves the camera more slowly.
constexpr float kToFront = 15, kInGuide = 5, kAtOnce = 4;
// Room of a number that shows what a hero has dealt, as multiples of its letters' height. It is a little more than the
// number fills, so that numbers never touch each other.
constexpr float kNumberWidth = 3.1f, kNumberHeight = 1.35f;
// Offset that brings a fallen base to the middle of the screen, but above the texts of a conversation.
constexpr Vector3 kToMiddle{0, 0, 1};
// The part of the picture for the winners and the fallen base or boss. The cards and the clock disappear by then.
constexpr CameraController::Room kWinners{{0.05f, 0.12f, 0.9f, 0.84f}, /*corner=*/0, /*lowest=*/0.12f};
// How far the enemy's base falls to the side, and how high the cheering titan reaches above the middle of his health
// bar; world units.
constexpr float kFallsAside = 6.5f, kTitanArms = 1;

// Returns the value of rtsMoveSpeed with which the camera moves as it does with `speed` at 60 frames a second. With few
// frames it would otherwise fall behind the fight.
float AtThisFrameRate(float speed) {
    const float frames = std::clamp(60 * Clock::RealDeltaTime(), 0.25f, 15.f);
    return 1 / (1 - std::pow(1 - 1 / speed, frames));
}

}  // namespace

// Moves the camera to the fight. If the player has looked around, it waits for some seconds. Touches of cards and
// skills don't make it wait: who plays a card every other second wants to see its effect.
void OvrenRTSManager::LeadCamera() {
    const auto& camera = CameraController::Instance();
    if (!camera || !battle) return;  // the screen closes before its battlefield
    if (EndBattle) {
        camera->rtsMoveSpeed = AtThisFrameRate(kAtOnce);
        if (!isFallenShown) return;
        // A finger that was about to cast a skill must not move the fallen base out of the picture.
        camera->StopFingerCtrl = true;
        return camera->SetFollowTarget(nullptr);
    }
    WatchBase();
    const View view = FindView();
    const Input& input = Input::Current();
    const auto touches = input.Touches();
    const bool isOverField = !touches.empty() && !UIManager::IsPointerOverUIObject();
    // A finger that comes from a card doesn't hold the camera. Otherwise players who pull at cards before the energy
    // suffices would lose the fight from view.
    if (!touches.empty() && touches[0].phase == TouchPhase::Began) isFieldTouched = isOverField;
    const bool isTouched = isOverField && isFieldTouched;
    const auto isHeld = [&] { return isTouched || Clock::GameTime() - lastClickTime <= kIdle; };
    // While a skill is aimed, the camera moves away, so that the finger reaches whatever the skill can hit.
    if (isOverField && BattlePace::IsSlow())
        camera->SetNearness(kAimNearness, kForAim);
    else if (isHeld())
        camera->HoldNearness();
    else
        ZoomTo(view, *camera);
    if (GuideManager::LeadsBattle()) return;
    // The player drags a card or aims a skill. Aiming may go on after the finger has returned to the skill's icon.
    const bool isBusy = camera->PauseUpdateFlag || camera->IsFollowTarget() || BattlePace::IsSlow();
    // If the finger lifts over a card or a button, the drag doesn't end until the next touch of the field.
    const bool isDragged = isTouched && camera->IsAutoMove();
    if (!isBusy && (isDragged || input.Wheel() != 0)) lastClickTime = Clock::GameTime();
    if (isBusy || isHeld()) {
        camera->LetCamera();
        shownPlace.reset();
    } else {
        SetCameraAttackCenterPoint(view);
    }
}

bool OvrenRTSManager::IsBaseUnderAttack() const { return Clock::GameTime() - lastBaseHit < kHitShows; }

int OvrenRTSManager::CountFighters() const {
    const auto fights = [](const auto& unit) { return unit && unit->IsLive() && unit->IsInReach(); };
    return static_cast<int>(std::ranges::count_if(unitManager->AttackUnitList(), fights) +
                            std::ranges::count_if(unitManager->DefenderUnitList(), fights));
}

// Returns whether the unit fights, or is about to.
static bool Fights(const UnitController& unit) {
    const auto& target = unit.targetController;
    if (!target || !target->IsLive()) return false;
    return unit.IsInReach() || glm::distance(unit.Owner().Position(), target->Owner().Position()) <= kClash;
}

// Notices hits on the player's base.
void OvrenRTSManager::WatchBase() {
    if (attackBase->health >= std::exchange(baseHealth, attackBase->health)) return;
    if (Clock::GameTime() - lastBaseHit > kCalm) {
        alarmTime = Clock::GameTime();
        AudioManager::PlaySfx(AudioManager::Alarm);
    }
    lastBaseHit = Clock::GameTime();
}

// Returns whether the titan has just arrived, so that the camera shows him.
bool OvrenRTSManager::IsTitanNew() const { return titan_ && Clock::GameTime() - titanTime < kTitanShows; }

// Returns the player's foremost unit, which the camera follows, or the titan who has just arrived. Returns nothing
// while the camera shows the player's base: when enemies begin to hit the base, and without units. There the player
// lands the next ones, too.
Handle<UnitController> OvrenRTSManager::FindFighter() const {
    if (IsTitanNew()) return titan_;
    const bool isAlarm = Clock::GameTime() - alarmTime < kAlarm;
    return isAlarm ? nullptr : unitManager->FindEnemyUnit(Defender_Group, {GetMaxXSize(), 0, 0});
}

// Returns what the camera has to show: the melee with all who fight there, or the player's heroes and the next enemies;
// and the place that a skill has just hit.
OvrenRTSManager::View OvrenRTSManager::FindView() {
    View view;
    const auto goal = unitManager->GetEnemyGoal();
    bool isHuskNear = false;  // whether a husk other than the boss fights
    const auto include = [&](const BaseUnitController& unit) {
        const Vector3 feet = unit.FigurePosition();
        const float mark = unit.isHero && unit.group == Attack_Group ? kHeroMark : 1;
        view.points.push_back(feet - Vector3(0, 0, mark * unit.GetModelRadius()));
        view.points.push_back(feet + Vector3(unit.GetModelRadius(), 0, 0));
        Vector3 top = unit.hpController->Owner().Position() + Vector3(0, kAboveBar, 0);
        const bool isBesideHusks = isHuskNear && !unit.isBase && &unit == goal.Get();
        top.y = std::min(top.y, isBesideHusks ? kSeenBesideHusks : kSeenOfGiants);
        view.points.push_back(top);
    };
    const auto fighter = FindFighter();
    if (!fighter || !startCalPosition) {
        include(*attackBase);
        view.points.push_back(attackBase->Owner().Position() - Vector3(kHalfBase, 0, 0));
    }
    if (!fighter) {
        view.isBase = true;
        view.points.push_back(attackBase->Owner().Position() + Vector3(kBeforeBase, 0, 0));
        return view;
    }
    const float front = FindFront(*fighter);
    view.middle = IsTitanNew() ? fighter->Owner().Position() : melee;
    view.isFight = bool(view.middle);
    const auto isWithin = [&](const BaseUnitController& unit, float farthest) {
        const float ahead = unit.Owner().Position().x - (view.middle ? view.middle->x : front);
        return ahead >= -kFighters && ahead <= farthest;
    };
    isHuskNear = std::ranges::any_of(unitManager->DefenderUnitList(), [&](const auto& unit) {
        return unit && unit->IsLive() && !unit->isBoss && isWithin(*unit, kFighters) && Fights(*unit);
    });
    const float farthest = view.isFight ? kFighters : kSeenAhead;
    // On the march, the soldiers around the foremost hero are in the picture, too, or they would walk below the
    // buttons. Soldiers who have lost their hero march farther apart.
    const bool isWithoutHero = !fighter->isHero && front == fighter->Owner().Position().x;
    const float farthestBeside = isWithoutHero ? kSoldiers : kHalfMelee;
    const auto isShown = [&](const UnitController& unit) {
        const bool isRear = view.middle && std::abs(unit.figure->Position().x - view.middle->x) > kSoldiers;
        if (isRear && !unit.isHero && !unit.isTitan && !unit.isBoss) return false;
        if (Fights(unit)) return true;
        const bool isBeside = !view.isFight && std::abs(unit.Owner().Position().x - front) <= farthestBeside;
        return unit.group == Attack_Group && (unit.isHero || isBeside);
    };
    for (const auto* units : {&unitManager->AttackUnitList(), &unitManager->DefenderUnitList()})
        for (const auto& unit : *units)
            if (unit && unit->IsLive() && isWithin(*unit, farthest) && isShown(*unit)) include(*unit);
    // Fallen heroes lie before the others, but not below the cards and skills. Their heads point to the left.
    for (const auto& unit : unitManager->AttackUnitList())
        if (unit && unit->IsWaitingToRelive() && isWithin(*unit, farthest))
            view.points.push_back(unit->FigurePosition() - kHeroMark * unit->GetModelRadius() * Vector3(1, 0, 1));
    if (view.points.empty()) include(*fighter);  // soldiers march on without a hero
    // The enemy's base or boss is whole in the picture even before the army attacks it. If it is far ahead, the melee
    // leaves the middle of the picture, so that both have room.
    if (goal && goal->IsLive() && isWithin(*goal, kSeenAhead)) {
        include(*goal);
        if (!isWithin(*goal, kFighters)) view.middle.reset();
    }
    if (view.isFight) lastFightTime = Clock::GameTime();
    view.isLull = Clock::GameTime() - lastFightTime > kLull;
    if (view.isLull && startCalPosition) view.points.push_back({std::min(front, GetMaxXSize()) + kRoadAhead, 0, 0});
    const auto next = view.isFight ? nullptr : unitManager->FindEnemyUnit(Attack_Group, {front, 0, 0});
    const float ahead = next ? next->Owner().Position().x - front : kExpected;
    if (ahead < kSeenAhead)
        include(*next);
    else if (ahead < kExpected)
        view.points.push_back(
            {front + std::lerp(kRoadToEnemies, kRoadAhead, (ahead - kSeenAhead) / (kExpected - kSeenAhead)), 0, 0});
    if (Clock::GameTime() - skillTime < kSkillShows)
        view.points.push_back({std::clamp(skillPlace, front - kFighters, front + kSeenAhead), 0, 0});
    return view;
}

// Returns where most blows fall; nothing if nobody fights. Of two fights of nearly the same size, the camera stays with
// the one that it shows.
std::optional<Vector3> OvrenRTSManager::FindMelee() {
    struct Blow {
        Vector3 place;
        float weight;
    };
    std::vector<Blow> blows;
    for (const auto* units : {&unitManager->AttackUnitList(), &unitManager->DefenderUnitList()})
        for (const auto& unit : *units) {
            if (!unit || !unit->IsLive() || !Fights(*unit)) continue;
            // A siege of the player's base is shown by the alarm. It must not keep the camera from the heroes.
            if (unit->targetController == attackBase) continue;
            blows.push_back({unit->targetController->Owner().Position(), 1});
            if (unit->isHero) blows.push_back({unit->Owner().Position(), kHeroCounts});
        }
    std::optional<Vector3> found;
    float most = 0;
    for (const Blow& middle : blows) {
        Vector3 sum(0);
        float weight = 0;
        for (const Blow& blow : blows)
            if (std::abs(blow.place.x - middle.place.x) <= kHalfMelee)
                sum += blow.place * blow.weight, weight += blow.weight;
        const bool isShown = melee && std::abs(middle.place.x - melee->x) <= kHalfMelee;
        if (weight * (isShown ? kStays : 1) <= most) continue;
        most = weight * (isShown ? kStays : 1);
        found = sum / weight;
    }
    // Between two blows, nobody seems to fight for a moment.
    const bool isSame = found && (!melee || std::abs(found->x - melee->x) <= kHalfMelee);
    if (isSame) meleeTime = Clock::GameTime();
    return isSame || Clock::GameTime() - meleeTime > kPause ? found : melee;
}

// Returns the place along the road around which the camera shows the fight: that of the foremost hero, unless all
// heroes are far behind the foremost unit.
float OvrenRTSManager::FindFront(const UnitController& fighter) const {
    const float first = fighter.Owner().Position().x;
    if (&fighter == titan_.Get()) return first;
    float front = first - kFarFromFront;
    for (const auto& unit : unitManager->AttackUnitList())
        if (unit && unit->isHero && unit->IsLive()) front = std::max(front, unit->Owner().Position().x);
    return front > first - kFarFromFront ? front : first;
}

// Moves the camera as near as all places of the view stay in the picture. When a fight is over, the camera keeps its
// distance for kLull seconds: often the next enemies are there by then.
void OvrenRTSManager::ZoomTo(const View& view, CameraController& camera) const {
    const float most = view.isFight || view.isLull ? kMostNearness : camera.Nearness();
    const float wanted = std::min(camera.FindNearness(view, kRoom), most);
    const bool isSkill = Clock::GameTime() - skillTime < kSkillShows;
    const float back = view.isBase ? kToBase : kGently;
    camera.SetNearness(wanted, wanted <= camera.Nearness() ? back : isSkill ? kToSkill : kCloser);
}

void OvrenRTSManager::SetCameraAttackCenterPoint(const View& view) {
    const auto& camera = CameraController::Instance();
    const auto player = Model<PlayerInfoModel>();
    const bool isGuided = (player && player->GetFTE()) || OvrenTaskManager::IsInGuide();
    camera->rtsMoveSpeed = isGuided ? kInGuide : AtThisFrameRate(kToFront);
    if (isGuided) return shownPlace.reset();
    if (!shownPlace) shownPlace = camera->CameraPosition(), shownSpeed = Vector3(0);
    const Vector3 place = camera->Frame(view, kRoom, camera->Nearness()).place;
    shownPlace = SmoothDamp(*shownPlace, place, shownSpeed, kFrontTime, Clock::DeltaTime());
    // Without this lead, the heroes would march out of the picture, and the next enemies would be cut off.
    camera->MoveCamera(*shownPlace + shownSpeed * kFrontTime);
}

// Shows the base or the boss whose end has decided the battle. After a victory, the player's titan and the heroes who
// cheer near it are whole in the picture, too.
void OvrenRTSManager::ShowFallen(const BaseUnitController& goal) {
    isFallenShown = true;
    const auto& camera = CameraController::Instance();
    camera->LetCamera();
    CameraController::Subject view;
    const auto include = [&](const BaseUnitController& unit, float above) {
        const Vector3 feet = unit.FigurePosition();
        const float radius = unit.GetModelRadius();
        for (const Vector3 edge : {Vector3(-radius, 0, 0), Vector3(radius, 0, 0), Vector3(0, 0, -radius)})
            view.points.push_back(feet + edge);
        view.points.push_back(unit.hpController->Owner().Position() + Vector3(0, above, 0));
    };
    const Vector3 place = goal.Owner().Position();
    if (&goal != attackBase.Get())
        for (const auto& unit : unitManager->GetAttackLiveUnit())
            if ((unit->isHero || unit->isTitan) && glm::distance(unit->Owner().Position(), place) < kSeenAhead)
                include(*unit, unit->isTitan ? kTitanArms : kAboveBar);
    if (view.points.empty()) {
        camera->SetNearness(kLastBlowNearness, kToBase);
        return camera->MoveCamera(place + kToMiddle);
    }
    include(goal, 0);
    view.points.push_back(place + Vector3(kFallsAside, 0, 0));
    const float nearness = std::min(camera->FindNearness(view, kWinners), kLastBlowNearness);
    camera->SetNearness(nearness, nearness < camera->Nearness() ? kToWinners : kToBase);
    camera->MoveCamera(camera->Frame(view, kWinners, nearness).place);
}

// A number appears at `place`, or at the nearest free place above and beside it, as the camera sees them.
void OvrenRTSManager::ShowNumber(const Handle<DamageEffect>& number, Vector3 place) {
    const Quaternion turn = Camera::Main()->Owner().Rotation();
    const Vector3 right = turn * Vector3(1, 0, 0), up = turn * Vector3(0, 1, 0);
    std::erase_if(numbers, [&](const auto& shown) { return !shown || shown == number || !shown->Owner().IsActive(); });
    // The text rises inside its parent, as all others do.
    const auto textOf = [](const DamageEffect& shown) { return shown.GetComponentInChildren<TextMesh>(true); };
    const auto middleOf = [&](const DamageEffect& shown) { return textOf(shown)->Owner().Parent()->Position(); };
    number->Owner().SetPosition(place);
    const float height = textOf(*number)->height;
    const Vector3 middle = middleOf(*number);
    const auto isFree = [&](Vector3 aside) {
        return std::ranges::none_of(numbers, [&](const auto& shown) {
            const Vector3 way = middleOf(*shown) - middle - aside;
            const float both = (textOf(*shown)->height + height) / 2;
            return std::abs(glm::dot(way, right)) < kNumberWidth * both &&
                   std::abs(glm::dot(way, up)) < kNumberHeight * both;
        });
    };
    const Vector3 above = kNumberHeight * height * up, beside = kNumberWidth * height * right;
    for (const Vector3 aside : {Vector3(0), above, beside, -beside, beside + above, above - beside, 2.f * above}) {
        if (!isFree(aside)) continue;
        number->Owner().SetPosition(place + aside);
        break;
    }
    number->PlayeEffect();
    numbers.push_back(number);
}
