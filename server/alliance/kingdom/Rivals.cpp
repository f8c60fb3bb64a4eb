// Alliances that bots lead take part in the wars. Their marches follow the same rules as players' marches.
#include "engine/Dice.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/kingdom/Kingdom.h"
#include "server/world/NeighbourLife.h"

namespace server {

namespace {

constexpr int kMarchesOfAWave = 3;
// Only this many of the bots' alliances, the strongest ones, fight for the king's city and its gates.
constexpr size_t kWantTheCrown = 3;

// Returns the alliances that bots lead, the strongest first.
std::vector<int64_t> Rivals(World& world) {
    std::vector<int64_t> rivals;
    for (const Alliance& alliance : Alliance::All(world))
        if (IsNeighbour(world, alliance.Leader())) rivals.push_back(alliance.Id());
    return rivals;
}

}  // namespace

void EnlistRivals(World& world) {
    std::vector<Castle*> capitals;
    for (Castle& castle : Kingdom::Of(world).castles)
        if (castle.Type() == MapRules::Capital) capitals.push_back(&castle);
    if (capitals.empty()) return;
    for (size_t turn = 0; const int64_t rival : Rivals(world))
        if (std::ranges::none_of(capitals, [rival](const Castle* capital) { return capital->HasApplied(rival); }))
            capitals[turn++ % capitals.size()]->applicants.push_back(rival);
}

void SendRivals(World& world, const Castle& castle) {
    auto rivals = Rivals(world);
    if (castle.Type() == MapRules::Capital)
        std::erase_if(rivals, [&](int64_t rival) { return !castle.HasApplied(rival); });
    else
        rivals.resize(std::min(rivals.size(), kWantTheCrown));
    // Bots help to defend their alliance's castle, even if a player leads the alliance.
    if (castle.alliance != 0 && std::ranges::count(rivals, castle.alliance) == 0) rivals.push_back(castle.alliance);
    if (rivals.empty()) return;
    const int64_t rival = Dice::PickFrom(rivals);
    const auto purpose = rival == castle.alliance ? Msg::MarchType::YuanSolider : Msg::MarchType::Battle;
    int marches = castle.Type() == MapRules::Barrack ? 1 : kMarchesOfAWave;
    for (const int64_t member : Alliance(world, rival).Read().members)
        if (marches > 0 && SendNeighbourToWar(world, member, purpose, castle.Node(world).tile)) --marches;
}

}  // namespace server
