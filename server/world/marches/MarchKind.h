#pragma once
#include "server/world/marches/March.h"

namespace server {

// What marches of one purpose do. Each kind has its file with one static object. Its name is stored with them.
class MarchKind {
public:
    enum Warning { None, Attack, Scouting, Transport, Support, Rally };  // on the radar

    static const MarchKind& Named(const std::string& name);
    static const MarchKind& For(const Msg::C2SWorldMarch& request, const MapNode& target);  // refuses when none fits
    virtual ~MarchKind() = default;

    const std::string name;
    const Warning warning;

    // ---- Leaving

    virtual bool Fits(const Msg::C2SWorldMarch& request, const MapNode& target) const = 0;
    virtual int SpeedWithoutTroops() const { return 0; }  // 0: it needs troops
    // What it will face in the end, by which its effects are chosen.
    virtual MapNode AimOf(World&, const Msg::C2SWorldMarch&, const MapNode& target) const { return target; }
    // The march is ready but for what is special to the kind. Refuses before it takes anything from the player.
    virtual void Prepare(Player& player, const Msg::C2SWorldMarch& request, March& march) const = 0;

    // ---- On the way

    virtual void Depart(Player& /*owner*/, March&) const {}        // its wait is over; it stays home after a refusal
    virtual void Changed(World&, const March&) const {}            // it has set off, been sped up or begun to fight
    virtual void Recall(Player& /*owner*/, const March&) const {}  // he calls it back, unless this refuses
    virtual void TurnRound(World&, March&) const {}                // before it goes home, for whatever reason

    // The target is still there. Unless it makes the march fight or stay, the march turns round; so it does after a
    // refusal, which must come before anything is changed.
    virtual void Arrive(Player& owner, March& march, MapNode target) const = 0;
    // What of its cargo the target will get.
    virtual std::vector<int64_t> Delivers(Player& /*owner*/, const March& march) const { return march.cargo; }
    virtual void Leave(Player& /*owner*/, March&) const {}         // the place where it has stayed
    virtual void Unload(Player& /*owner*/, const March&) const {}  // at home, after troops and cargo are back

protected:
    MarchKind(std::string name, Warning warning);
};

}  // namespace server
