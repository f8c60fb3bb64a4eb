/*
 * Writes a unit's attributes into the texts that exist and its skills into a fixed row of
 * pictures. Show keeps the displayed ids in skills_, at the same positions as skillImg, and
 * ClickSkillInfo relies on that to find the skill of a tapped picture.
 */
#include "city/troops/TroopTraits.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/Army.h"
#include "gds/FightSkill.h"
#include "gds/UnactiveSkill.h"
#include "ui/windows/UIManager.h"

BIND(TroopTraits, attack, hp, defense, carry, attackRange, cd, speed, cost, skillImg, ClickSkillInfo)

namespace {

void SetShare(const Handle<Text>& text, int number, float whole) {
    if (text) text->SetText(Value(static_cast<float>(number) / whole).ToText());
}

// FightSkill is asked only if `isOfFighting` is set; without a row there, UnactiveSkill decides.
// An id without a row gives an empty name, which hides the picture.
std::string IconOfSkill(int id, bool isOfFighting) {
    if (const auto skill = isOfFighting ? FightSkillManager::Instance()->GetDataByID(id) : nullptr)
        return skill->GetIcon();
    const auto skill = UnactiveSkillManager::Instance()->GetDataByID(id);
    return skill ? skill->GetIcon() : "";
}

}  // namespace

void TroopTraits::Show(const Ovren::GDS::Army& unit, Skills shown, bool hasSeparators) {
    const auto setNumber = [hasSeparators](const Handle<Text>& text, int64_t number) {
        if (text) text->SetText(hasSeparators ? OvrenUtils::GetStrForNumber(number) : std::to_string(number));
    };
    setNumber(attack, unit.GetAttackValue());
    setNumber(hp, unit.GetHPMax());
    setNumber(defense, unit.GetDefenseValue());
    setNumber(carry, unit.GetCarry());
    SetShare(attackRange, unit.GetAttackRange(), 1000);
    // Table values are scaled for display: an interval of 1500 is shown as 1.5.
    SetShare(cd, unit.GetAttackInterval(), 1000);
    SetShare(speed, unit.GetMoveSpeed(), 1000);
    SetShare(cost, unit.GetKeepEnergy(), 100);

    skills_ = unit.GetSkill_1();
    // With three pictures, the ids 12, 0, 15 become 12 here, and the resize below pads them to 12,
    // 0, 0. In the other modes 15 keeps the third place.
    if (shown == Skills::UpToGap)
        skills_.erase(std::ranges::find_if(skills_, [](int id) { return id < 1; }), skills_.end());
    // One id for each picture: surplus skills are dropped and missing ones become 0.
    skills_.resize(skillImg.size());
    for (size_t i = 0; i < skillImg.size(); ++i) {
        const std::string icon = IconOfSkill(skills_[i], shown == Skills::OfFighting);
        skillImg[i]->Owner().SetActive(!icon.empty());
        if (!icon.empty())
            skillImg[i]->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(icon, AssetManager::Atlas_Unit));
    }
}

void TroopTraits::ClickSkillInfo(int index) {
    // Show has to run first; until then skills_ is empty and at() throws.
    UIManager::OpenMenuUI(UIName::UI_TrookSkill, {skills_.at(index), skillImg.at(index)->Owner().Position()});
}
