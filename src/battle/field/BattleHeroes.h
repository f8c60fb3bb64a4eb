#pragma once
#include <array>

class HeroData;

// The hero as the player has or knows him; one whom he does not know at all is made up, with this level.
Ref<HeroData> FindHero(int heroId, int level = 1);
Ref<HeroData> MakeStranger(int heroId, int level);  // he has nothing of what the player has given to his own

// Strength, agility, intelligence and tenacity; of the player's heroes with what the chosen team gains together.
std::array<float, 4> AttributesOf(const HeroData& hero, bool isPlayers = true);
