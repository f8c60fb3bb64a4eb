#pragma once

// The target of a rally, or the place that a garrison holds.
namespace RallyTarget {

// Kinds of targets; ids in the table AllianceRally.
enum Kind { Other = 1, Castle = 2, AllianceBuilding = 3, Boss = 13 };
Kind KindOf(int nodeType);

// Returns the name of the target; nothing if the tables lack it.
std::optional<std::string> NameOf(const Msg::RallyBaseInfo& group);
void ShowModel(const Msg::RallyBaseInfo& group);

}  // namespace RallyTarget
