#pragma once

// The target of a rally or another march, or the place that a garrison holds.
namespace RallyTarget {

// Kinds of targets; ids in the table AllianceRally.
enum Kind { Other = 1, Castle = 2, AllianceBuilding = 3, Boss = 13 };
Kind KindOf(int nodeType);

// Returns the name of the target; nothing if the tables lack it.
std::optional<std::string> NameOf(const Msg::RallyBaseInfo& group);
struct Model {
    std::string name, folder;  // as AssetManager::LoadPrefab expects them; the name may be empty
};
Model ModelOf(int nodeType, int cid);
void ShowModel(const Msg::RallyBaseInfo& group);

}  // namespace RallyTarget
