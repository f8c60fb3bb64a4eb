#pragma once
#include <array>

class HeroData;

// Returns the hero's data, for the player's heroes with all that they have gained. If the data is missing, it is made
// up, with this level.
Ref<HeroData> FindHero(int heroId, int level = 1);
// Data of a hero at this level, without anything that the player's own heroes have gained.
Ref<HeroData> MakeStranger(int heroId, int level);

// Returns strength, agility, intelligence and tenacity. For the player's heroes, they include the gains of the whole
// chosen team.
std::array<float, 4> AttributesOf(const HeroData& hero, bool isPlayers = true);
