#include "battle/field/RTSUnitManager.h"

#include "battle/field/OvrenRTSManager.h"
#include "battle/field/units/BattleBuildingController.h"
#include "battle/field/units/UnitController.h"
#include "battle/field/weapons/BaseWeapon.h"
#include "core/OvrenDebug.h"
#include "engine/render/Camera.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"

namespace {

// The room between the middles of two figures, as a multiple of their units' radii.
constexpr float kElbowRoom = 2.6f;
constexpr float kRoomAtObstacle = 2.2f;  // like kElbowRoom, between a figure and a tower or a fallen hero
// Heroes have more room around them than soldiers, who give way to them. So have enemies who face each other: the front
// is a line that the player can see.
constexpr float kRoomOfHeroes = 1.5f, kRoomAtFront = 1.35f, kWeightOfHeroes = 3;
// Husks have the largest crowds. They hardly give way to soldiers, because they should stand where a skill hits them.
constexpr float kRoomOfHusks = 1.6f, kRoomOfSoldiers = 1.35f, kWeightOfHusks = 2.5f;
constexpr float kRoomOfLeaders = 1.2f;  // leaders are larger than those who follow them
// Figures behind each other need more room than those side by side, because the camera looks from above at an angle,
// and the front one would hide the other one's face.
constexpr Vector3 kSeenFromAbove{1, 1, 0.7f};
// On the march, the player's heroes step aside instead of standing before each other: only this share of their distance
// in depth, as the camera sees it, counts. In a melee, they have to pass each other.
constexpr float kDepthOfHeroes = 0.35f;
// Room between two heroes, as a multiple of what kRoomOfHeroes gives: on the march, and in a melee, where capes and
// weapons take more.
constexpr float kBesideHeroes = 0.85f, kRoomInMelee = 1.35f;
constexpr float kAside = 0.01f;  // decides who steps where if one stands exactly behind the other; world units
// Soldiers and husks leave the ground free that lies between a hero and the camera.
constexpr Vector3 kBeforeHero{1, 1, 0.3f};
// Places of the soldiers' figures beside their units' positions. Soldiers who shoot stand in the last row, where no
// button covers them.
constexpr Vector3 kSecondRow{0, 0, 1.5f}, kLastRow{0, 0, 3};
constexpr float kShoots = 4;  // range from which on a unit counts as one that shoots; world units
// How far the figures of heroes and husks stand beside their units' positions at most; world units.
constexpr float kFarthestAside = 5;
// The player's soldiers never stand between the heroes and the camera, however many they are: their figures stay behind
// this line along the road, and a crowd grows backwards, but not into the landmarks. The heroes' figures tend to the
// other line. World units.
constexpr float kSoldiersFrom = -1.6f, kSoldiersTo = 9, kLineOfHeroes = -3.6f, kFarthestBehind = 16;
constexpr float kLineOfTitan = 3.2f;  // the titan would hide the others
constexpr float kRagged = 0.4f;  // by how much neighbours stand farther behind that line, so that it isn't straight
// Soldiers and husks farther back are darker, so that the ranks of a crowd stand out from each other: brightness that a
// world unit takes away, and the lowest brightness.
constexpr float kDarkening = 0.05f, kDarkest = 0.75f;
// Husks are also darker the farther they are behind the first ranks, which end at this distance from the middle of the
// melee. There, a world unit counts as kByRank units in depth. kDarkestHusks: their lowest brightness.
constexpr float kFirstRanks = 3, kByRank = 1.5f, kDarkestHusks = 0.5f;
// While units fight, the figures of both sides stand in lines that face each other. These are the distances of the
// lines from the middle of the melee, and the greatest distance of a unit that joins them. The line of the husks is
// nearer, because their figures should stay near the units. World units.
constexpr float kLineOfSoldiers = 3, kLineOfHusks = 0.4f, kLineOfShooters = 5, kAtFront = 8;
constexpr float kBetweenHeroes = 2;  // otherwise a hero could hide the next one, who stands in the same line
// Shares of the overlap, and of the way back to the own place, that a second covers. Heroes return faster than others,
// because a crowd that returns fast has no room between its figures.
constexpr float kPush = 8, kReturn = 1, kReturnOfCrowd = 0.1f;
// Like kReturn: towards the own line for figures before it, and for those behind it who strike.
constexpr float kToLine = 3, kUpToLine = 0.4f;
// Like kReturn: towards the enemy's figure for soldiers who storm it. Those who don't reach the enemy yet stay farther
// away by kNextRank, in world units.
constexpr Vector3 kToEnemy{1.5f, 0, 0.8f};
constexpr float kNextRank = 2.5f;
constexpr float kRoomAtTitan = 0.55f;  // lets these soldiers pass between the titan and the heroes
// Speeds at which figures move aside, in world units a second. Units that stand and strike must hardly slide.
constexpr float kFastest = 4, kFastestStanding = 1.5f, kSlowest = 0.6f;
// Seconds. Longer steps would let figures tremble, so a longer frame has several, but not more than kMostSteps.
constexpr float kLongestStep = 0.03f;
constexpr int kMostSteps = 10;

}  // namespace

const RTSUnitManager::Units& RTSUnitManager::GetGroupUnitList(int group) const {
    return group == rtsManager->Attack_Group ? attackUnitList : defenderUnitList;
}

const RTSUnitManager::Units& RTSUnitManager::GetOtherGroupUnitList(int group) const {
    return group == rtsManager->Attack_Group ? defenderUnitList : attackUnitList;
}

RTSUnitManager::Units RTSUnitManager::GetAttackLiveUnit() const {
    Units living;
    std::ranges::copy_if(attackUnitList, std::back_inserter(living),
                         [](const auto& unit) { return unit && unit->IsLive(); });
    return living;
}

void RTSUnitManager::SaveBase(const Handle<BattleBuildingController>& attacker,
                              const Handle<BattleBuildingController>& defender) {
    attackBase = attacker;
    defenderBase = defender;
}

void RTSUnitManager::EndProfiles() const {
    for (const auto& unit : attackUnitList)
        if (unit) unit->EndProfile();
}

void RTSUnitManager::MarkTargets() const {
    std::set<const BaseUnitController*> targets;
    for (const auto& unit : attackUnitList)
        if (unit && unit->isHero && unit->IsLive()) targets.insert(unit->targetController.Get());
    for (const auto& unit : defenderUnitList)
        if (unit && unit->IsLive()) unit->SetTargeted(targets.contains(unit.Get()));
}

void RTSUnitManager::OvrenFixUpdate() {
    EndProfiles();
    const auto act = [](const auto& unit) {
        if (unit && unit->IsLive()) unit->OvrenFixedUpdate();
    };
    std::ranges::for_each(attackUnitList, act);
    std::ranges::for_each(defenderUnitList, act);
    std::ranges::for_each(towerControllers, act);
    act(attackBase);
    act(defenderBase);
}

void RTSUnitManager::SpreadFigures() const {
    const float time = Clock::DeltaTime();
    const int steps = std::clamp(static_cast<int>(std::ceil(time / kLongestStep)), 1, kMostSteps);
    for (int i = 0; i < steps; ++i) PushFigures(std::min(time / static_cast<float>(steps), kLongestStep));
}

void RTSUnitManager::PushFigures(float time) const {
    Units crowd;
    for (const auto* units : {&attackUnitList, &defenderUnitList})
        std::ranges::copy_if(*units, std::back_inserter(crowd),
                             [](const auto& unit) { return unit && unit->IsLive() && unit->Owner().IsActive(); });
    std::vector<Vector3> places;
    for (const auto& unit : crowd) places.push_back(unit->Owner().Position() + unit->aside);
    std::vector<std::pair<Vector3, float>> obstacles;  // places and radii of what the figures keep clear of
    for (const auto& tower : towerControllers)
        if (tower && tower->IsLive()) obstacles.emplace_back(tower->Owner().Position(), tower->GetModelRadius());
    for (const auto& unit : attackUnitList)
        if (unit && unit->isHero && !unit->IsLive())
            if (const auto body = unit->figure->FindInside("body"))
                obstacles.emplace_back(body->Position(), unit->GetModelRadius());
    const auto camera = Camera::Main();
    const Vector3 depth = camera ? glm::normalize(camera->Owner().Forward() * Vector3(1, 0, 1)) : Vector3(0, 0, 1);
    const auto isSoldier = [&](const UnitController& unit) {
        return unit.group == rtsManager->Attack_Group && !unit.isHero && !unit.isTitan;
    };
    // Returns whether a soldier who doesn't shoot is at the enemy. The player has to see such soldiers strike. So their
    // figures stand before those of their enemies, also between the heroes, and the others give way.
    const auto storms = [&](const UnitController& unit) {
        return isSoldier(unit) && unit.weapon->attackRange < kShoots && unit.targetController &&
               glm::distance(unit.Owner().Position(), unit.targetController->Owner().Position()) < kAtFront;
    };
    const auto weightOf = [&](const UnitController& unit) {
        const bool isHeavy = unit.group == rtsManager->Defender_Group || storms(unit);
        return unit.GetModelRadius() * (unit.isHero ? kWeightOfHeroes : isHeavy ? kWeightOfHusks : 1);
    };
    for (size_t i = 0; i < crowd.size(); ++i) {
        const UnitController& own = *crowd[i];
        Vector3 push(0);
        for (size_t k = 0; k < crowd.size(); ++k) {
            const UnitController& other = *crowd[k];
            Vector3 way = places[i] - places[k];
            way.y = 0;
            const bool isBeforeHero = own.isHero != other.isHero && own.isHero == (way.z > 0);
            const bool areHeroes = !rtsManager->Melee() && own.isHero && other.isHero && own.group == other.group;
            if (areHeroes)
                way -= depth * glm::dot(way, depth) * (1 - kDepthOfHeroes);
            else
                way *= isBeforeHero ? kBeforeHero : kSeenFromAbove;
            const float distance = glm::length(way);
            float room = kElbowRoom * (own.GetModelRadius() + other.GetModelRadius());
            for (const UnitController* unit : {&own, &other})
                if (unit->isHero && !storms(own) && !storms(other)) room *= kRoomOfHeroes;
            if (own.group != other.group) room *= kRoomAtFront;
            if (own.group == other.group && !own.isHero && !other.isHero)
                room *= own.group == rtsManager->Defender_Group ? kRoomOfHusks : kRoomOfSoldiers;
            if (own.group == other.group && own.isLeader != other.isLeader) room *= kRoomOfLeaders;
            if (storms(own) && other.isTitan) room *= kRoomAtTitan;
            if (areHeroes) room *= kBesideHeroes;
            if (!areHeroes && own.isHero && other.isHero && own.group == other.group) room *= kRoomInMelee;
            if (distance == 0 || distance >= room) continue;
            if (areHeroes) {
                way -= depth * glm::dot(way, depth);
                way.x += i < k ? kAside : -kAside;
            }
            // The heavier one of two units gives way less.
            const float share = weightOf(other) / (weightOf(own) + weightOf(other));
            push += glm::normalize(way) * (room - distance) * share;
        }
        for (const auto& [place, radius] : obstacles) {
            const Vector3 way = (places[i] - place) * Vector3(1, 0, 1);
            const float distance = glm::length(way), room = kRoomAtObstacle * (own.GetModelRadius() + radius);
            if (distance > 0 && distance < room) push += glm::normalize(way) * (room - distance);
        }
        const Vector3 home = crowd[i]->Owner().Position();
        Vector3 row(0);
        if (own.group == rtsManager->Attack_Group)
            row = own.isTitan                         ? Vector3(0, 0, kLineOfTitan - home.z)
                  : own.isHero                        ? Vector3(0, 0, kLineOfHeroes - home.z)
                  : own.weapon->attackRange < kShoots ? kSecondRow
                                                      : kLastRow;
        Vector3& aside = crowd[i]->aside;
        Vector3 back(own.isHero ? kReturn : kReturnOfCrowd);
        const auto& melee = rtsManager->Melee();
        const float side = own.group == rtsManager->Attack_Group ? -1 : 1;
        const float fromFront = melee ? side * (home.x - melee->x) : kAtFront;
        if (storms(own)) {
            const BaseUnitController& enemy = *own.targetController;
            float distance = kElbowRoom * kRoomAtFront * (own.GetModelRadius() + enemy.GetModelRadius());
            if (!own.IsInReach()) distance += kNextRank;
            row = (enemy.FigurePosition() - Vector3(distance, 0, 0) - home) * Vector3(1, 0, 1);
            back = kToEnemy;
        } else if (std::abs(fromFront) < kAtFront && own.targetController && !own.isTitan && !own.isBoss) {
            const bool shoots = own.weapon->attackRange >= kShoots;
            float line = shoots ? kLineOfShooters : side < 0 ? kLineOfSoldiers : kLineOfHusks;
            if (own.isHero) line += kBetweenHeroes * static_cast<float>(own.saveKey % 3 - 1);
            row.x = side * (own.IsInReach() && !shoots ? line - fromFront : std::max(line - fromFront, 0.f));
            const bool isBehind = side * (aside.x - row.x) > 0;
            back.x = !isBehind ? kToLine : own.IsInReach() ? kUpToLine : kReturnOfCrowd;
        }
        Vector3 step = push * kPush - (aside - row) * back;
        step.y = 0;
        const float speed = glm::length(step);
        float fastest = own.IsInReach() ? kFastestStanding : kFastest;
        if (storms(own)) fastest = std::clamp(glm::distance(aside, row), kFastestStanding, kFastest);
        if (speed > fastest) step *= fastest / speed;
        if (speed < kSlowest) step = Vector3(0);
        const float before = glm::length(aside);  // a hero who gets up comes from farther away
        aside += step * time;
        const float length = glm::length(aside), farthest = isSoldier(own) ? kFarthestBehind
                                                            : own.isHero   ? std::max(kFarthestAside, before)
                                                                           : kFarthestAside;
        if (length > farthest) aside *= farthest / length;
        const float behindLine = kRagged * static_cast<float>(own.saveKey % 4);
        if (isSoldier(own)) aside.z = std::clamp(home.z + aside.z, kSoldiersFrom + behindLine, kSoldiersTo) - home.z;
        if (own.isTitan) aside = row;  // the others give way
        const bool isHusk = own.group == rtsManager->Defender_Group;
        float behind = std::max(home.z + aside.z - kSoldiersFrom, 0.f);
        if (isHusk && melee) behind += kByRank * std::max(home.x + aside.x - melee->x - kFirstRanks, 0.f);
        if (!own.isHero && !own.isTitan && !own.isBoss)
            crowd[i]->SetBrightness(std::max(1 - kDarkening * behind, isHusk ? kDarkestHusks : kDarkest));
        // The figures of drones fly above the others.
        crowd[i]->figure->SetPosition(home + aside + Vector3(0, crowd[i]->figure->Position().y - home.y, 0));
        if (own.isHero && own.group == rtsManager->Attack_Group && camera)
            crowd[i]->ShowProfile(camera->Owner().Forward());
        if (storms(own)) crowd[i]->FaceFigure(*own.targetController);
    }
}

// ---- The end ----

void RTSUnitManager::IsEndBattle() {
    constexpr int kByBases = 1;
    if (rtsManager->EndBattle || Model<ChapterModel>()->GetBattleData()->winType != kByBases) return;
    const auto goal = GetEnemyGoal();
    const bool isWon = goal && !goal->IsLive();
    if (!isWon && attackBase->IsLive()) return;
    const EndBattleType result = isWon ? EndBattleType::Win : EndBattleType::Failure;
    OvrenDebug::Log(fmt::format("end battle result=={}", static_cast<int>(result)));
    rtsManager->EndPVEBattle(result);
}

void RTSUnitManager::NotifyUnitEndBattle() const {
    for (const auto* units : {&defenderUnitList, &attackUnitList})
        for (const auto& unit : *units)
            if (unit && unit->IsLive()) unit->EndBattle();
}

// Adds to the report the ids of the player's heroes who have never fallen, and of those who weren't landed.
void RTSUnitManager::GetEndBattleAttackGroup(Msg::EndPve& endPve) const {
    for (const auto& unit : GetAttackLiveUnit())
        if (unit->isHero && unit->reliveCount == 0) endPve.heros.push_back(unit->id);
    for (const auto& stack : Model<ChapterModel>()->GetMyTroopsData())
        if (stack->isHero && !rtsManager->IsUnitIdUsed(stack->id)) endPve.heros.push_back(stack->id);
}

// ---- Finding units ----

Handle<BaseUnitController> RTSUnitManager::GetEnemyGoal() const {
    if (defenderBase) return defenderBase;
    const auto boss = std::ranges::find_if(defenderUnitList, [](const auto& unit) { return unit && unit->isBoss; });
    return boss == defenderUnitList.end() ? nullptr : Handle<BaseUnitController>(*boss);
}

bool RTSUnitManager::AreDefendersBeaten() const {
    const auto& data = *Model<ChapterModel>()->GetBattleData();
    return data.defenderTroopIndex >= std::ssize(data.defenderTroop) &&
           std::ranges::none_of(defenderUnitList, [](const auto& unit) { return unit && unit->IsLive(); });
}

Handle<UnitController> RTSUnitManager::FindEnemyUnit(int group, Vector3 position) const {
    Handle<UnitController> nearest;
    float least = std::numeric_limits<float>::max();
    for (const auto& unit : GetOtherGroupUnitList(group)) {
        if (!unit || !unit->IsLive()) continue;
        const float distance = glm::distance(position, unit->Owner().Position());
        if (distance >= least) continue;
        least = distance;
        nearest = unit;
    }
    return nearest;
}

Handle<UnitController> RTSUnitManager::GetAttackHeroControllerForId(int heroId) const {
    const auto found = std::ranges::find_if(
        attackUnitList, [&](const auto& unit) { return unit && unit->isHero && unit->id == heroId; });
    return found == attackUnitList.end() ? nullptr : *found;
}

Vector3 RTSUnitManager::CalFistAttackUnitPosition() const {
    Vector3 first(0);
    for (const auto& unit : attackUnitList)
        if (unit && unit->Owner().LocalPosition().x > first.x) first = unit->Owner().LocalPosition();
    return first;
}

void RTSUnitManager::RemoveUnitFresnelMat() const {
    const auto unmark = [](const auto& unit) {
        if (unit) unit->RemoveFresnelMat();
    };
    std::ranges::for_each(attackUnitList, unmark);
    std::ranges::for_each(defenderUnitList, unmark);
    std::ranges::for_each(towerControllers, unmark);
    unmark(attackBase);
    unmark(defenderBase);
}
