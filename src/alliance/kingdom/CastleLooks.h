#pragma once
// Texts, effects and rewards that several windows about castles show in the same way.
#include "gds/CastleDefense.h"
#include "rules/CastleRules.h"

class DropItemInfoCell;
class Tiptip;

namespace CastleLooks {

// Returns the holder's name with the alliance's tag in front: "[ABC]Kay", or "[]Kay" without an alliance.
std::string NameOfHolder(const std::string& tag, const std::string& name);
std::string OfficeName(int officeId);  // returns the office's name; empty if the tables lack the office
Msg::WPoint TileOf(const Ovren::GDS::CastleDefense& castle);

// Returns the text for a castle's phase in the war, in most phases with the time left. Returns an empty text if the
// state is unknown.
std::string PhaseText(int state, int seconds, bool isBarrack);
std::string PhaseText(const Msg::WorldNodeData& castle);

// Shows a tip for each pair of an effect and its value, and hides the tips that are left over.
void ShowEffects(const std::vector<Handle<Tiptip>>& tips, const std::vector<std::vector<int32_t>>& effects,
                 bool showColor);
// Shows the first of these item ids in the cell, with a count of 1. Hides the cell if the list is empty.
void ShowFirstItem(DropItemInfoCell& cell, const std::vector<int32_t>& items);
// Shows the reward for the members of the alliance that takes the king's city, and the gifts that the king can hand
// out.
void ShowKingsRewards(const Ovren::GDS::CastleDefense& city, DropItemInfoCell& holdReward,
                      const std::vector<Handle<DropItemInfoCell>>& distributionReward);

}  // namespace CastleLooks
