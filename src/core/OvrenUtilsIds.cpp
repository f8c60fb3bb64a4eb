/*
 * Maps ids and types of the game data to one another and does the plane geometry for directions,
 * lines and areas. Ids are sorted by fixed number ranges, with a table for the small ones. For a
 * 2D figure, an angle becomes one of sixteen directions, which is wrapped into range and then
 * picks the name of a clip. The remaining methods choose a line colour by relation and decide
 * which targets an attack type can reach.
 */
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/ItemNew.h"
#include "rules/BuildType.h"
#include "rules/BuildingRules.h"
#include "rules/EffectId.h"
#include "rules/ItemId.h"
#include "rules/ResourceRules.h"
#include "ui/text/LocalizationMgr.h"

namespace {

// Names of the clips of a 2D figure, by its direction: from the front over the right side, the back and the left side.
constexpr std::array<const char*, 16> Spines = {"F", "FR1", "FR", "FR2", "R", "BR2", "BR", "BR1",
                                                "B", "BL1", "BL", "BL2", "L", "FL2", "FL", "FL1"};

// Uses `type` directly as an index without checking it, so the caller must keep it between 0 and
// 20. A new kind needs its entry at exactly its own number, and the range in GetGameDataTypeById
// has to grow with the table.
GameDataType KindOfNode(int type) {
    using enum GameDataType;
    static constexpr GameDataType kinds[] = {None,
                                             World_Monster,
                                             Resource,
                                             World_SuperResource,
                                             Resource,
                                             None,
                                             None,
                                             World_State,
                                             World_King,
                                             Chapter_Main_City,
                                             None,
                                             World_Monster_Boss,
                                             World_Alliance_3,
                                             World_Alliance_2,
                                             World_Alliance_2,
                                             World_Alliance_2,
                                             World_Alliance_2,
                                             World_Alliance_1,
                                             World_Barrack,
                                             World_GroupBoss_Smaller,
                                             None};
    return kinds[type];
}

}  // namespace

std::string OvrenUtils::GetStarName(int starUid) {
    // Keys are one above the star's index: index 0 reads Roma.1.
    return LocalizationMgr::GetTextForKey("Roma." + std::to_string(GetStarIndex(starUid) + 1));
}

// An id up to 20 stands for a kind of world node; higher ids are those of table rows.
GameDataType OvrenUtils::GetGameDataTypeById(int id) {
    if (id >= 0 && id <= 20) return KindOfNode(id);
    // Each range excludes its upper end, so 20,000 is already a hero. Ids in the gaps, such as 21
    // to 9,999, give None.
    if (id >= 10'000 && id < 20'000) return GameDataType::Player_Troop;
    if (id >= 20'000 && id < 30'000) return GameDataType::Hero;
    if (id >= 30'000 && id < 40'000) return GameDataType::Army_Unit;
    if (id >= 5'000'000 && id < 6'300'000) return GameDataType::Item;
    if (id >= 6'300'000 && id < 6'400'000) return GameDataType::Equipment;
    return GameDataType::None;
}

// True exactly for the ids 12 to 17, which the table in KindOfNode assigns to the three alliance
// kinds.
bool OvrenUtils::IsAllianceGameDataType(int id) {
    const GameDataType kind = GetGameDataTypeById(id);
    return kind == GameDataType::World_Alliance_1 || kind == GameDataType::World_Alliance_2 ||
           kind == GameDataType::World_Alliance_3;
}

int OvrenUtils::GetHeroColorItemIdForItemId(int itemId) {
    const auto item = ItemNewManager::Instance()->GetDataByID(itemId);
    // The order matters: each test makes the next access valid. Only the first effect row counts;
    // its first value must be HeroItem, and its second is then the id to return. Otherwise the id
    // is derived from the item's distance to FirstEquipment.
    const bool namesIt = item && !item->GetEffect().empty() && item->GetEffect()[0].size() > 1 &&
                         item->GetEffect()[0][0] == ItemEffectId::HeroItem;
    return namesIt ? item->GetEffect()[0][1] : itemId - ItemId::FirstEquipment;
}

int OvrenUtils::GetBuldingLevelIdForBuildType(int buildType, int level) {
    return BuildingRules::LevelId(buildType, level);
}

int OvrenUtils::ResourcesTypeToBuildType(int type) {
    return type >= 1 && type <= 4 ? ResourceRules::BuildingOf(type) : int{BuildType::Refined};
}

// Results below 1 are raised to 1, so a caller gets a positive type in every case.
int OvrenUtils::BuildTypeToResourcesType(int type) { return std::max(1, ResourceRules::ResourceOf(type)); }

float OvrenUtils::TwoPointDistance3D(Vector3 a, Vector3 b) { return glm::distance(a, b); }

bool OvrenUtils::PointInRect(Vector2 point, const Rect& rect) {
    // All four edges belong to the rectangle, so a point on a border shared by two rectangles is
    // in both.
    return point.x >= rect.x && point.y >= rect.y && point.x <= rect.Right() && point.y <= rect.Top();
}

// Treats both segments as endless lines first. For (0,0)-(4,4) and (0,4)-(4,0), `cross` is -32 and
// `part` is 0.5, so they meet at (2,2). `intersection` stays untouched for None, but for Outside
// it holds the point where the extended lines meet.
OvrenUtils::Crossing OvrenUtils::GetIntersection(Vector2 a, Vector2 b, Vector2 c, Vector2 d, Vector2& intersection) {
    const Vector2 ab = b - a, cd = d - c;
    const float cross = ab.x * cd.y - ab.y * cd.x;
    if (a == b || c == d || cross == 0) return Crossing::None;
    const float part = ((c.x - a.x) * cd.y - (c.y - a.y) * cd.x) / cross;
    intersection = a + ab * part;
    const auto between = [](Vector2 point, Vector2 from, Vector2 to) {
        // The product is negative if the point lies between the ends and zero if it is level with
        // one of them, so touching an end counts as inside.
        return (point.x - from.x) * (point.x - to.x) <= 0 && (point.y - from.y) * (point.y - to.y) <= 0;
    };
    if (!between(intersection, a, b) || !between(intersection, c, d)) return Crossing::Outside;
    OvrenDebug::Log(fmt::format("线段相交于点({},{})！", intersection.x, intersection.y));
    return Crossing::Inside;
}

// Brings the angle into the full turn around `center`, with the upper end included: around 0, 270
// becomes -90 and -180 becomes 180.
float OvrenUtils::CaclAngle(float angle, float center) {
    while (angle > center + 180) angle -= 360;
    while (angle <= center - 180) angle += 360;
    return angle;
}

// One direction covers 22.5 degrees, centred on its own angle: 50 gives 2. The result isn't
// wrapped, so 350 gives 16.
int OvrenUtils::GetDirByAngle(float angle) { return static_cast<int>(std::lrint(angle / 22.5f)); }

std::string OvrenUtils::GetSpineNameByDir(int& direction) {
    const int count = static_cast<int>(Spines.size());
    // The remainder of a negative number is negative in C++, hence the added count: -1 becomes 15,
    // or FL1. The wrapped value also goes back to the caller.
    direction = (direction % count + count) % count;
    return Spines[direction];
}

std::string OvrenUtils::GetSpineNameByAngle(float angle) {
    int direction = GetDirByAngle(angle);
    OvrenDebug::LogError(fmt::format("{},{}", angle, direction));
    return GetSpineNameByDir(direction);
}

Color OvrenUtils::ChangeLineColor(AllianceRelationState state, float alpha) {
    // Channels are given from 0 to 255 and scaled to 0 to 1; `alpha` must already have that scale.
    const auto color = [alpha](int r, int g, int b) { return Color{r / 255.f, g / 255.f, b / 255.f, alpha}; };
    switch (state) {
        case AllianceRelationState::Self: return color(247, 154, 98);
        case AllianceRelationState::Ally: return color(165, 248, 143);
        case AllianceRelationState::Union: return color(111, 206, 230);
        case AllianceRelationState::Enemy: return color(242, 61, 61);
        default: return color(255, 255, 255);
    }
}

bool OvrenUtils::IsAttackTargetType(int enemyMoveType, int selfAttackType) {
    static constexpr int kWalk = 1, kMoter = 2, kFly = 3;
    switch (selfAttackType) {
        case 1: return enemyMoveType == kWalk || enemyMoveType == kMoter;
        case 2: return enemyMoveType == kFly;
        case 3:
        // Types 3 and 4 accept every movement type, even one unknown here.
        case 4: return true;
        default: return false;
    }
}
