#pragma once
#include "msg/all.h"

// The target of a rally, or the place that a garrison holds.
namespace RallyTarget {

enum Kind { Other = 1, Castle = 2, AllianceBuilding = 3, Boss = 13 };  // rows of AllianceRally
Kind KindOf(int nodeType);

std::optional<std::string> NameOf(const Msg::RallyBaseInfo& group);  // nothing if the tables lack the target
void ShowModel(const Msg::RallyBaseInfo& group);

}  // namespace RallyTarget
