/*
 * Turns hero numbers such as quality, rarity, duty and attribute into what the player sees: colour
 * codes, localized texts and sprites. Texts and sprite names are built by putting the number into
 * a key, so the text tables and atlases must use the same numbering. The functions keep no state.
 */
#include "city/screen/EffectModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/HeroCombo.h"
#include "hero/roster/HeroModel.h"
#include "rules/HeroValues.h"
#include "ui/text/LocalizationMgr.h"

namespace {

constexpr const char* kPlain = "FFFFFF";
constexpr int kFirstWithSteps = 2;  // lowest quality that is divided into steps

// Places count from 1: in a list of five, 2 gives the second colour, while 0 and 6 give kPlain.
// The returned pointers are to string literals, so they outlive the list.
const char* ColorAt(std::initializer_list<const char*> colors, int place) {
    return place >= 1 && place <= static_cast<int>(colors.size()) ? colors.begin()[place - 1] : kPlain;
}

std::string Colored(const std::string& key, const char* color) {
    return OvrenUtils::GetStringWithSpecialColor(LocalizationMgr::GetTextForKey(key), color);
}

Ref<Sprite> SpriteOf(const std::string& name, const char* atlas) {
    return AssetManager::Instance()->LoadSpriteFromAtlas(name, atlas);
}

}  // namespace

const char* HeroModel::GetQualityColor(int qulity) {
    return ColorAt({"FFFFF9", "73b464", "64AAB4", "a664b4", "d17c48"}, qulity);
}

// Agrees with the quality colours except at 3 and 5, so the two lists can't be merged.
const char* HeroModel::GetRareColor(int rarity) {
    return ColorAt({"FFFFF9", "73b464", "6fcee6", "a664b4", "f1d170"}, rarity);
}

// Expects the colour shown, not a hero's quality level; GetHeroQualityNameWithLevel converts one
// into the other.
std::string HeroModel::GetHeroColorName(int qulity) {
    return Colored(fmt::format("UI.QualityColor.{}", qulity), GetQualityColor(qulity));
}

std::string HeroModel::GetHeroRareName(int rarity) {
    return Colored(fmt::format("UI.Rarity.{}", rarity), GetRareColor(rarity));
}

std::string HeroModel::GetHeroDutyName(int duty) {
    return LocalizationMgr::GetTextForKey(fmt::format("Attribute_Base{}", duty));
}

std::string HeroModel::GetHeroQualityNameWithLevel(int heroId, int qulityLevel) {
    const auto row = HeroColourManager::Instance()->GetDataByID(HeroValues::RowOf(heroId, qulityLevel));
    if (!row) return "";
    std::string name = LocalizationMgr::GetTextForKey(fmt::format("UI.QualityColor.{}", row->GetColourShow()));
    // A row with colour 3 and step 1 puts the name of colour 3 and the 1 into the step text; with
    // step 0 the name stands alone. Colouring comes last so that it covers the step too.
    if (row->GetColourAdd() > 0) name = Word("UI.QualityAndStep", {name, row->GetColourAdd()});
    return OvrenUtils::GetStringWithSpecialColor(name, GetQualityColor(row->GetColourShow()));
}

std::string HeroModel::DescribeCombo(const Ovren::GDS::HeroCombo& combo) {
    // Only the first effect fills the description, and at(0) throws if the combo has none.
    return Word(combo.GetComboEffectDesc(), EffectModel::GetEffectTexts({combo.GetEffect().at(0)}));
}

Ref<Sprite> HeroModel::GetIcon(const std::string& name) { return SpriteOf(name, AssetManager::Atlas_Hero); }

Ref<Sprite> HeroModel::GetRareGround(int rarity) {
    return SpriteOf(fmt::format("UI_bg_HeroRare{}", rarity), AssetManager::Atlas_Common);
}

Ref<Sprite> HeroModel::GetAttributeBaseIcon(int attribute) {
    return SpriteOf(fmt::format("Attribute_ico_Base{}", attribute), AssetManager::Atlas_Attr);
}

Ref<Sprite> HeroModel::GetHeroQulityIcon(int qulity, int type) {
    // Type 1 needs both another name and another atlas, so the two must change together.
    if (type == 1) return SpriteOf(fmt::format("Hero_rim_BQ{}", qulity), AssetManager::Atlas_BattleCommon);
    return SpriteOf(fmt::format("Hero_rim_Q{}", qulity), AssetManager::Atlas_Common);
}

// Returns null below the first quality with steps, so callers must be ready to show no decoration.
Ref<Sprite> HeroModel::GetHeroQulityLevelIcon(int qulity) {
    return qulity < kFirstWithSteps ? nullptr
                                    : SpriteOf(fmt::format("Hero_deco_Q{}", qulity), AssetManager::Atlas_Common);
}

Ref<Sprite> HeroModel::GetHeroQulityLevelBackGroundIcon(int qulity) {
    return SpriteOf(fmt::format("UI_pnl_Rank{}", qulity), AssetManager::Atlas_Pannel);
}
