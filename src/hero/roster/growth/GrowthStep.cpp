/*
 * Finds the most rewarding step by trying out star, promotion, equipment and training for each
 * owned hero. Each change is applied through With, and the combat value of the result is compared
 * with the hero's present one.
 */
#include "hero/roster/growth/GrowthStep.h"

#include "gds/HeroColourItem.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/growth/ExpsItem.h"
#include "net/ModelManager.h"
#include "rules/HeroValues.h"
#include "ui/text/LocalizationMgr.h"

GrowthStep GrowthStep::FindBest(const std::vector<int>& heroes) {
    const auto model = Model<HeroModel>();
    GrowthStep best;
    for (const int id : heroes) {
        const auto hero = model->GetOwnHeroDataForId(id);
        if (!hero) continue;
        const auto offer = [&](bool isPossible, std::string_view key, const std::function<void(Msg::Hero&)>& change) {
            const int gain = isPossible ? hero->With(change)->GetCombateValue() - hero->GetCombateValue() : 0;
            // Only a larger gain replaces the best one, so a tie keeps the earlier offer, and a
            // step without gain leaves `hero` empty.
            if (gain > best.power) best = {hero, gain, Word(key, {hero->GetHeroName()})};
        };
        offer(model->IsCanUpStar(*hero), "UI.Growth.Star", [](Msg::Hero& changed) { ++changed.star; });
        // The preview drops the worn pieces, so the gain is what remains after losing their power.
        offer(model->IsCanUpColor(*hero), "UI.Growth.Promote", [](Msg::Hero& changed) {
            ++changed.qualityLevel;
            changed.equipments.clear();
        });
        offer(model->IsCanEquipment(*hero), "UI.Growth.Equip", [&](Msg::Hero& changed) {
            // Gives each slot an entry before the loop writes by slot number.
            changed.equipments.resize(HeroValues::kSlots);
            for (int slot = 0; slot < HeroValues::kSlots; ++slot)
                if (HeroModel::CanEquip(*hero, slot))
                    changed.equipments[slot] = HeroModel::GetPieceFor(*hero, slot)->GetID();
        });
        const int level = LevelWithAllNotes(*hero);
        offer(level > hero->level, "UI.Growth.Train", [&](Msg::Hero& changed) { changed.level = level; });
    }
    return best;
}
