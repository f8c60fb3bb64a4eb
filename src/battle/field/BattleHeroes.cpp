/*
 * Gathers a hero's data and fighting attributes for a battle. FindHero hands on to MakeStranger
 * when HeroModel has no such hero.
 */
#include "battle/field/BattleHeroes.h"

#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"

Ref<HeroData> FindHero(int heroId, int level) {
    const auto known = Model<HeroModel>()->GetHeroDataForId(heroId);
    return known ? known : MakeStranger(heroId, level);
}

Ref<HeroData> MakeStranger(int heroId, int level) {
    return MakeRef<HeroData>(MakeRef(Msg::Hero{.heroId = heroId, .level = level}), false);
}

std::array<float, 4> AttributesOf(const HeroData& hero, bool isPlayers) {
    std::array<float, 4> attributes{};
    // The type numbers 0 to 3 are also the indices of the result, so a caller reads an attribute
    // by its type.
    for (int type = 0; type < std::ssize(attributes); ++type)
        attributes[type] = static_cast<float>(hero.GetAttrbuteValueByType(type) +
                                              (isPlayers ? HeroData::GetHeroComboAttrbuteValueByType(type) : 0));
    return attributes;
}
