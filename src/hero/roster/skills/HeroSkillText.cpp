/*
 * Finds a skill's row in one of two tables and turns it into localized texts and an icon. FindRow
 * chooses the table by slot, while Of tries one table after the other; OfRow then converts the row
 * according to its type.
 */
#include "hero/roster/skills/HeroSkillText.h"

#include "city/screen/EffectModel.h"
#include "content/AssetManager.h"
#include "gds/FightSkill.h"
#include "gds/UnactiveSkill.h"
#include "ui/text/LocalizationMgr.h"

namespace {

using Ovren::GDS::FightSkill;
using Ovren::GDS::UnactiveSkill;

constexpr int kWorksByItself = 2;  // the type of passive skills in FightSkill

// Fills in what both tables share. The caller passes the long description, because its getter has
// a different name in each row type.
template <class Row>
HeroSkillText Describe(const Row& row, const std::string& description) {
    HeroSkillText text;
    text.name = Word(row.GetName());
    text.description = Word(description);
    text.icon = AssetManager::Instance()->LoadSpriteFromAtlas(row.GetIcon(), AssetManager::Atlas_Unit);
    return text;
}

HeroSkillText OfFight(const FightSkill& skill) {
    HeroSkillText text = Describe(skill, skill.GetDescLong());
    // FightSkill holds passive skills too, so the type decides here, not the table. Rows of
    // UnactiveSkill keep the default, false.
    text.isActive = skill.GetSkillType() != kWorksByItself;
    text.shortDescription = Word(skill.GetDesc());
    return text;
}

HeroSkillText OfPassive(const UnactiveSkill& skill) {
    HeroSkillText text = Describe(skill, skill.GetDesLong());
    text.shortDescription = Word(skill.GetDes(), EffectModel::GetSkillNumbers(skill.GetEffect()));
    return text;
}

template <class Manager>
Value SkillRow(int skillId) {
    const auto row = Manager::Instance()->GetDataByID(skillId);
    // A missing row becomes an empty Value, which OfRow recognizes with IsNothing and answers with
    // empty texts.
    return row ? Value(row) : Value();
}

}  // namespace

Value HeroSkillText::FindRow(int slot, int skillId) {
    return slot == 0 ? SkillRow<FightSkillManager>(skillId) : SkillRow<UnactiveSkillManager>(skillId);
}

HeroSkillText HeroSkillText::OfRow(const Value& row) {
    if (row.IsNothing()) return {};
    return row.Is<Ref<FightSkill>>() ? OfFight(*row.As<Ref<FightSkill>>()) : OfPassive(*row.As<Ref<UnactiveSkill>>());
}

HeroSkillText HeroSkillText::Of(int skillId) {
    const Value inFights = SkillRow<FightSkillManager>(skillId);
    return OfRow(inFights.IsNothing() ? SkillRow<UnactiveSkillManager>(skillId) : inFights);
}
