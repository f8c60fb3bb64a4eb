#pragma once
#include "server/world/marches/March.h"

namespace server {

// Says what marches with a certain purpose do, such as scouting or gathering. Each kind has a file of its own with one
// static object. Marches are stored with the name of their kind.
class MarchKind {
public:
    // How the march appears on the radar of the player at whom it is aimed.
    enum Warning { None, Attack, Scouting, Transport, Support, Rally };

    static const MarchKind& Named(const std::string& name);
    // Returns the kind of march that the player requests. Throws a Refusal if there is none for this target.
    static const MarchKind& For(const Msg::C2SWorldMarch& request, const MapNode& target);
    virtual ~MarchKind() = default;

    const std::string name;
    const Msg::MarchType type;  // type of the requests for such marches
    const Warning warning;

    // ---- When the march leaves

    // Returns whether the march is of this kind, and not of another one for the same type of request.
    virtual bool Fits(const Msg::C2SWorldMarch&, const MapNode& /*target*/) const { return true; }
    // Returns the speed of a march that needs no troops; 0 means that it needs some.
    virtual int SpeedWithoutTroops() const { return 0; }
    // Returns the node that the march is finally aimed at. A march that joins a rally first goes to the leader's city,
    // `target`, but is aimed at the rally's target. This node decides which effects count for the march, for example
    // those for hunts.
    virtual MapNode AimOf(World&, const Msg::C2SWorldMarch&, const MapNode& target) const { return target; }
    // Sets those fields of a new march that only this kind uses; the others are set already. May throw a Refusal, but
    // only before it takes anything from the player.
    virtual void Prepare(Player& player, const Msg::C2SWorldMarch& request, March& march) const = 0;

    // ---- While the march is on its way

    // Called just before a march leaves that had to wait in the city, such as a rally. Adapts the march, for example
    // the speed of a rally to its slowest soldiers. If this function throws a Refusal, the march stays at home.
    virtual void Depart(Player& /*owner*/, March&) const {}
    // Called when a march that had to wait has set off, and when a march has been sped up or has begun to fight.
    // Updates what depends on the march's times; for example, a rally's members get the new times, too.
    virtual void Changed(World&, const March&) const {}
    // Throws a Refusal if the player may not call the march back now. Otherwise does what else the recall requires,
    // such as sending a mail.
    virtual void Recall(Player& /*owner*/, const March&) const {}
    // Undoes what this kind of march has changed elsewhere, before the march goes home.
    virtual void TurnRound(World&, March&) const {}

    // Carries out the march's purpose at its target, if that is still there. Unless this function makes the march fight
    // or stay, the march turns round. It also turns round after a refusal, which must come before any change.
    virtual void Arrive(Player& owner, March& march, MapNode target) const = 0;
    // Returns the amounts that reach the target, for transports and for the details of a march. By default this is the
    // whole cargo; a transport loses its tax.
    virtual std::vector<int64_t> Delivers(Player& /*owner*/, const March& march) const { return march.cargo; }
    // Ends what this kind of march does at its target, such as gathering, when the march leaves the place where it has
    // stayed.
    virtual void Leave(Player& /*owner*/, March&) const {}
    // Rewards the owner or reports to them when the march has come home, after its troops and cargo have been added to
    // the city.
    virtual void Unload(Player& /*owner*/, const March&) const {}

protected:
    MarchKind(std::string name, Msg::MarchType type, Warning warning);
};

}  // namespace server
