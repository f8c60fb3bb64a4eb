#pragma once

class HeroData;

// An experience item for heroes: how many the player has, and how many are selected.
struct ExpsItem {
    int ItemId = 0;
    int AddExpValue = 0;  // experience that one item gives
    int count = 0;
    int AddExpNeedCount = 0;

    static std::vector<ExpsItem> Held();  // all experience items of the player, ordered by id
    // Selects items that give at least this much experience, if there are enough. Leaves out items that aren't needed
    // for it.
    static std::vector<ExpsItem> Choose(std::vector<ExpsItem> held, int64_t experience);
    static int64_t SumOf(const std::vector<ExpsItem>& items);  // total experience of the selected items
};

// Returns the level that this hero reaches with all battle notes of the player.
int LevelWithAllNotes(const HeroData& hero);
// Returns whether the player's battle notes suffice for another level of this hero.
bool CanLearnNow(const HeroData& hero);
// Returns whether battle notes may be spent on this hero for a task that demands the level. While a hero of the team is
// below it, other heroes who need a promotion to reach the level aren't trained.
bool IsWorthRaising(const HeroData& hero, int level);
// Returns the hero below this level who is nearest to it and can learn now; nothing if there is none. Heroes of the
// team for the next mission come first.
Ref<HeroData> FindPupil(int level);
