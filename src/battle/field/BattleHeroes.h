#pragma once

class HeroData;

// Returns the current data of a hero who has joined the player, otherwise the hero's initial data. If HeroModel doesn't
// know the hero, creates data with `level`.
Ref<HeroData> FindHero(int heroId, int level = 1);
// Creates data of a hero with `level`, without anything that the player's own hero has gained.
Ref<HeroData> MakeStranger(int heroId, int level);

// Returns strength, agility, intelligence and tenacity. If `isPlayers`, adds the bonus that the mission's team gets if
// its heroes form a combo.
std::array<float, 4> AttributesOf(const HeroData& hero, bool isPlayers = true);
