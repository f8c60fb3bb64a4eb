#pragma once
// What several screens of the kingdom show alike.
#include "gds/CastleDefense.h"
#include "msg/world.h"
#include "rules/CastleRules.h"

class DropItemInfoCell;
class Tiptip;

namespace CastleLooks {

std::string NameOfHolder(const std::string& tag, const std::string& name);  // "[ABC]Kay"; "[]Kay" without an alliance
std::string OfficeName(int officeId);                                       // empty for one that the tables lack
Msg::WPoint TileOf(const Ovren::GDS::CastleDefense& castle);

// The phase of a castle with the time that is left of it; empty for a state that the game does not know.
std::string PhaseText(int state, int seconds, bool isBarrack);
std::string PhaseText(const Msg::WorldNodeData& castle);

// One tip for each pair of an effect and its value; the other tips are hidden.
void ShowEffects(const std::vector<Handle<Tiptip>>& tips, const std::vector<std::vector<int32_t>>& effects,
                 bool showColor);
void ShowFirstItem(DropItemInfoCell& cell, const std::vector<int32_t>& items);  // one of it
// What the king gets, and what he has to hand out.
void ShowKingsRewards(const Ovren::GDS::CastleDefense& city, DropItemInfoCell& holdReward,
                      const std::vector<Handle<DropItemInfoCell>>& distributionReward);

}  // namespace CastleLooks
