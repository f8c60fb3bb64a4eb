#pragma once
#include "core/OvrenUtils.h"
#include "msg/all.h"

class CommonHeroItem;

// Shows the parts of somebody's march, as far as the player's radar makes them out.
namespace SeenArmy {

inline constexpr int kRadarSeesComingTitans = 15, kRadarSeesAllTitans = 22, kRadarSeesBuffs = 40;  // its levels

void ShowHeroes(const Msg::MarchDetail& army, const std::vector<Handle<CommonHeroItem>>& heroItems);
// `wouldBeSeen`: if none is told of, there is none.
void ShowTitan(const Msg::MarchDetail& army, bool wouldBeSeen, const Handle<BaseItemData>& titanCell, Text& titanText);
// A cell for each below `content`; otherwise `note` says why there are none.
void ShowBuffs(const Msg::MarchDetail& army, Text& note, const Handle<SceneObject>& content, OvrenUtils::Cells& cells);

}  // namespace SeenArmy
