#pragma once
#include "city/troops/TroopUnit.h"
#include "gds/ExpeditionMission.h"

// The enemies of a mission. Troops have ids of the table Army, bosses have ids of HeroNew.
namespace Enemies {

// Returns the enemies of the mission, the boss first.
std::vector<UnitCellData> Of(const Ovren::GDS::ExpeditionMission& mission);
Ref<Template> ModelOf(int id);
Ref<Sprite> PictureOf(int id);  // returns a picture of the enemy's upper part; drawn on first use
Ref<Sprite> IconOf(int id);     // returns the enemy's icon, which has a frame
std::string NameOf(int id);

}  // namespace Enemies
