#include "server/world/map/Wilds.h"

#include "gds/Boss.h"
#include "gds/CollectPoint.h"
#include "gds/MapArea.h"
#include "gds/Monster.h"
#include "rules/Terrain.h"

namespace server {

namespace {

// Stronger husks grow only around the cities of players who have beaten them. Others call them up by searching.
constexpr int kHighestOnPlain = 30;
constexpr int kHighestDeposit = 10;

constexpr uint64_t kWorldSeed = 0x4B61726E76656C64;
constexpr int kLoneBoss = 0;         // value of the column Type in the table Boss for bosses that need no rally
constexpr int kFirstDepositRow = 2;  // id of metal deposits in the table MapBuildingType; the other kinds follow
constexpr int kGreatDepositRow = 20;

// Per cent of the map's patches on which each kind of node grows. The other patches stay empty.
constexpr std::pair<Wilds::Kind, int> kShares[] = {{Wilds::Monster, 30}, {Wilds::Metal, 14},      {Wilds::Energy, 14},
                                                   {Wilds::Velium, 6},   {Wilds::Aether, 4},      {Wilds::Crystals, 1},
                                                   {Wilds::Boss, 2},     {Wilds::GreatDeposit, 2}};

// A generator of numbers that look random but are the same on every machine.
class Lots {
public:
    explicit Lots(uint64_t number) : state_(kWorldSeed ^ number * 0xD1B54A32D192ED03) {}
    int Below(int limit) {
        uint64_t bits = state_ += 0x9E3779B97F4A7C15;
        bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
        bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
        return static_cast<int>((bits ^ bits >> 31) % limit);
    }

private:
    uint64_t state_;
};

std::optional<Wilds::Kind> KindOfPatch(int patch) {
    int lot = Lots(patch).Below(100);
    for (const auto& [kind, share] : kShares)
        if ((lot -= share) < 0) return kind;
    return std::nullopt;
}

}  // namespace

Wilds::Wilds() {
    for (const auto& [id, row] : MonsterManager::Instance()->GetAllDataDict())
        samples_.try_emplace({Monster, row->GetRank()}, MapNode::Make(MapRules::Monster, id, row->GetRank()));
    for (const auto& [id, row] : BossManager::Instance()->GetAllDataDict()) {
        const bool isLone = row->GetType() == kLoneBoss;
        samples_.try_emplace({isLone ? Boss : GroupBoss, row->GetRank()},
                             MapNode::Make(isLone ? MapRules::Boss : MapRules::GroupBoss, id, row->GetRank(),
                                           row->GetPower() * kHealthOfAPower));
    }
    for (const auto& [id, row] : CollectPointManager::Instance()->GetAllDataDict())
        if (const int kind = Metal + row->GetType() - kFirstDepositRow; kind >= Metal && kind <= Crystals)
            samples_.try_emplace({kind, row->GetLevel()},
                                 MapNode::Make(MapRules::Deposit, id, row->GetLevel(), row->GetResNum()));
        else if (row->GetType() == kGreatDepositRow)
            samples_.try_emplace({GreatDeposit, row->GetLevel()},
                                 MapNode::Make(MapRules::SuperDeposit, id, row->GetLevel(), row->GetResNum()));
    for (int number = MapRules::kKingsArea; const auto square = MapRules::SquareOf(kMapSize, number); ++number)
        areas_.emplace_back(*square, number == MapRules::kKingsArea ? 0 : std::max(1, 13 - 2 * number));
}

MapRules::Square Wilds::SquareOf(MapTile tile) {
    const int left = tile.x / kPatchSide * kPatchSide, bottom = tile.y / kPatchSide * kPatchSide;
    return {left, bottom, left + kPatchSide - 1, bottom + kPatchSide - 1};
}

std::optional<MapNode> Wilds::Make(int kind, int level) const {
    const auto sample = samples_.find({kind, level});
    return sample == samples_.end() ? std::nullopt : std::optional(sample->second);
}

int Wilds::HighestLevel(int kind) const {
    const auto after = samples_.lower_bound({kind + 1, 0});
    return after != samples_.begin() && std::prev(after)->first.first == kind ? std::prev(after)->first.second : 1;
}

int Wilds::RichnessAt(MapTile tile) const {
    for (const auto& [square, richness] : areas_)
        if (square.Meets(SquareOf(tile))) return richness;
    return 1;
}

int Wilds::HighestNear(int kind, int strength) const {
    if (kind == Monster) return strength;
    int level = std::min(strength * kHighestDeposit / kHighestOnPlain, kHighestDeposit);
    const auto isTooStrong = [&] {
        return BossManager::Instance()->GetDataByID(Make(Boss, level)->cid)->GetMonsterLv() > strength;
    };
    while (kind == Boss && level > 0 && isTooStrong()) --level;
    return level;
}

std::optional<MapNode> Wilds::Grow(MapTile tile, int generation, int strength) const {
    const auto kind = KindOfPatch(PatchOf(tile));
    const int richness = kind ? RichnessAt(tile) : 0;
    if (richness == 0) return std::nullopt;
    Lots lots(PatchOf(tile) + (uint64_t{1} + generation) * kMapSize * kMapSize);
    int level = kind == Monster ? 3 * richness - 3 + lots.Below(6) : richness + lots.Below(3) / 2;
    // About one husk or deposit in three gets a random higher level. Otherwise players with large cities would find
    // only weak husks and poor deposits near a city at the edge of the map.
    const int highest = std::min(HighestLevel(*kind), kHighestOnPlain);
    if (lots.Below(3) == 0) level += lots.Below(highest);
    level = std::clamp(level, 1, highest);
    // Near a player's city, the levels that only the place gives merely make the nodes differ a little.
    const int most = HighestNear(*kind, strength);
    level = std::max(level, most - level % (1 + most / 8));
    auto node = Make(*kind, level);
    if (!node) return std::nullopt;
    // The node has to fit into its patch, whose bottom row stays free. A node of width 2 also covers the column to the
    // left of its tile and the row above.
    const MapRules::Square patch = SquareOf(tile);
    const int columns = kPatchSide - 1, rows = kPatchSide - node->width;
    int wanted = lots.Below(columns);
    wanted += lots.Below(rows) * columns;
    std::optional<MapTile> best;
    for (int i = 0; i < columns * rows; ++i) {
        const int site = (wanted + i) % (columns * rows);
        node->tile = {patch.left + 1 + site % columns, patch.bottom + 1 + site / columns};
        const Terrain::Ground ground = Terrain::GroundOf(node->Footprint());
        if (ground == Terrain::Ground::Level || (ground == Terrain::Ground::Cliff && !best)) best = node->tile;
        if (ground == Terrain::Ground::Level) break;
    }
    if (!best) return std::nullopt;
    node->tile = *best;
    node->isWild = true;
    return node;
}

int HusksOn(const MapNode& monster) {
    // The table lists one gift for the alliance per husk, so their number is that of the husks.
    return static_cast<int>(MonsterManager::Instance()->GetDataByID(monster.cid)->GetDropLeagueGiftID().size());
}

}  // namespace server
