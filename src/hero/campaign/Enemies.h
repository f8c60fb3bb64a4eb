#pragma once
#include <vector>

#include "city/troops/TroopUnit.h"
#include "gds/ExpeditionMission.h"

namespace engine {
class Sprite;
class Template;
}  // namespace engine

// Who waits for the player at a mission: troops by their rows in Army, bosses by theirs in HeroNew.
namespace Enemies {

std::vector<UnitCellData> Of(const Ovren::GDS::ExpeditionMission& mission);  // the boss first
Ref<Template> ModelOf(int id);
Ref<Sprite> PictureOf(int id);  // from the head on; drawn when it is first asked for
std::string NameOf(int id);

}  // namespace Enemies
