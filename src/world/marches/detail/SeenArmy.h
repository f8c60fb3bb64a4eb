#pragma once
#include "core/OvrenUtils.h"

class CommonHeroItem;

// Shows the parts of another player's march, as far as the player's radar shows them.
namespace SeenArmy {

// Lowest radar levels that reveal the titans of marches towards the player, the titans of all marches, and the effects
// on an army.
inline constexpr int kRadarSeesComingTitans = 15, kRadarSeesAllTitans = 22, kRadarSeesBuffs = 40;

void ShowHeroes(const Msg::MarchDetail& army, const std::vector<Handle<CommonHeroItem>>& heroItems);
// Shows the army's titan. If `army` contains none, `wouldBeSeen` decides the text: the march has no titan, or its titan
// is unknown.
void ShowTitan(const Msg::MarchDetail& army, bool wouldBeSeen, const Handle<BaseItemData>& titanCell, Text& titanText);
// Creates a cell below `content` for each effect on the army. If none can be shown, `note` gives the reason.
void ShowBuffs(const Msg::MarchDetail& army, Text& note, const Handle<SceneObject>& content, OvrenUtils::Cells& cells);

}  // namespace SeenArmy
