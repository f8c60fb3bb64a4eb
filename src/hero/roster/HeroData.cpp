/*
 * Combines a hero's server message with the matching table rows and derives combat values, skills,
 * names and pictures from them. The constructor looks up the rows once, and the later methods read
 * them or pass the message on to HeroValues. A row may be missing, so many getters fall back to
 * zero, an empty text or null, while a few need gdsHero. Attack, defence, health and critical
 * damage share one weighted sum over the attributes.
 */
#include "hero/roster/HeroData.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/content/SpriteAtlas.h"
#include "gds/FightSkill.h"
#include "gds/ServerConfig.h"
#include "gds/UnactiveSkill.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroRegalia.h"
#include "net/ModelManager.h"
#include "rules/EffectId.h"
#include "rules/HeroValues.h"
#include "rules/Shares.h"
#include "ui/text/LocalizationMgr.h"

BIND(HeroData)

namespace {

constexpr int kActiveSkill = 1;

// Treats a place outside the list as 0, which callers read as "none". This covers locked skills,
// empty equipment slots and unknown attribute types.
int At(const std::vector<int32_t>& list, int index) {
    return index >= 0 && index < static_cast<int>(list.size()) ? list[index] : 0;
}

// Returns the table row of the skill in this slot. If the skill is still locked, returns nothing or, with `alsoLocked`,
// the row that it would have if it were unlocked now.
template <class Manager>
auto FindSkill(const HeroData& hero, int slot, bool alsoLocked) {
    // A slot beyond the unlocked skills is looked up as id 0, so this relies on the tables having
    // no row 0.
    auto row = Manager::Instance()->GetDataByID(At(hero.skills, slot));
    const int first = alsoLocked && hero.gdsHero ? At(hero.gdsHero->GetHeroSkillGroup(), slot) : 0;
    // Rows of one skill have consecutive ids, one per star. With 500 as the first id, a hero of
    // star 3 gets row 502, and one of star 1 gets row 500 itself.
    if (!row && first > 0) row = Manager::Instance()->GetDataByID(first + hero.star - 1);
    return row;
}

}  // namespace

// Members are initialised in the order in which the class declares them. Hero must stay first,
// star and qulityLevel must precede the rows looked up with them, and mHeroColourTable must
// precede qulity. A null message is replaced by a default one, so Hero can be read without a
// check.
HeroData::HeroData(Ref<Msg::Hero> hero, bool isOwned)
    : Hero(hero ? std::move(hero) : MakeRef<Msg::Hero>()),
      IsHaveHero(isOwned),
      heroId(Hero->heroId),
      level(Hero->level),
      exp(Hero->exp),
      star(Hero->star),
      qulityLevel(HeroValues::QualityOf(*Hero)),
      gdsHero(HeroNewManager::Instance()->GetDataByID(heroId)),
      heroStar(HeroStarManager::Instance()->GetDataByID(HeroValues::RowOf(heroId, star))),
      mHeroColourTable(HeroColourManager::Instance()->GetDataByID(HeroValues::RowOf(heroId, qulityLevel))),
      qulity(mHeroColourTable ? mHeroColourTable->GetColourShow() : 0),
      teamStatus(static_cast<TeamStatus>(Hero->status)),
      skills(HeroValues::SkillsOf(*Hero)) {
    // A missing row is only logged, and the object remains usable for lists. The second warning is
    // skipped without a hero row, so that one unknown hero doesn't cause two messages.
    if (!gdsHero)
        LogWarning("{} is not in GDS HeroNew!!!", heroId);
    else if (!mHeroColourTable)
        LogWarning("{} is not in GDS HeroColour!!!", HeroValues::RowOf(heroId, qulityLevel));
}

Ref<HeroData> HeroData::With(const std::function<void(Msg::Hero& changed)>& change) const {
    // The message is copied before the change, because this object and its derived fields must
    // keep matching the old one. The constructor then derives everything again from the changed
    // copy.
    const auto hero = MakeRef<Msg::Hero>(*Hero);
    change(*hero);
    return MakeRef<HeroData>(hero, IsHaveHero);
}

int HeroData::CompareTo(const HeroData& other) const {
    const auto place = [](const HeroData& hero) {
        // Numbers are negated so that larger ones sort first: rarity 5 becomes -5 and comes before
        // -4. False sorts before true, so of two otherwise equal heroes the one on the march comes
        // later. The id settles what remains, which keeps the order stable between calls.
        return std::tuple(-hero.GetRarity(), -hero.qulity, -hero.star, -hero.level, hero.teamStatus == TeamStatus_March,
                          hero.heroId);
    };
    const auto order = place(*this) <=> place(other);
    return order < 0 ? -1 : order > 0 ? 1 : 0;
}

// ---- The hero's values

int HeroData::GetAttrbuteValueByType(int type) const {
    // An ordinary hero's value comes from the server message; the table's initial values count
    // only for an NPC, which therefore needs gdsHero.
    if (!IsNpc) return HeroValues::AttributeOf(*Hero, type);
    return At({gdsHero->GetInitStength(), gdsHero->GetInitAgility(), gdsHero->GetInitIntelligence(),
               gdsHero->GetInitTenacity()},
              type);
}

int HeroData::GetHeroComboAttrbuteValueByType(int type) {
    const auto& combo = Model<ChapterModel>()->comboEffect;
    const auto bonus = combo.find(EffectId::HeroAttribute + type);
    // The type is checked as well as the entry, because an id outside the attribute range could
    // belong to a different effect in the same map.
    if (type < 0 || type >= HeroValues::kAttributes || bonus == combo.end()) return 0;
    if (bonus->second > 0) OvrenDebug::Log(fmt::format("combo attribute {}: +{}", type, bonus->second));
    return bonus->second;
}

int HeroData::GetCombateValue() const { return HeroValues::CombatValueOf(*Hero); }

// Returns the weighted sum of the hero's attributes. `shares`: the weight of each attribute, as a multiple of 1 /
// kWholeShare.
float HeroData::SumOf(const std::vector<int32_t>& shares) const {
    // Weights are matched to attributes by position, and those of zero or below are skipped. With
    // weights of a half and a quarter of kWholeShare and attributes of 100 and 40, the sum is 50 +
    // 10 = 60.
    float sum = 0;
    for (size_t type = 0; type < shares.size(); ++type)
        if (shares[type] > 0)
            sum += static_cast<float>(shares[type]) / kWholeShare *
                   static_cast<float>(GetAttrbuteValueByType(static_cast<int>(type)));
    return sum;
}

int HeroData::GetAttackValueOnEquip() const {
    // The growth type counts from 1 and the attributes from 0. Without a table row the index
    // becomes -1, which the check below turns into an attack of 0.
    const int main = gdsHero ? gdsHero->GetGrowthTypeNew() - 1 : -1;
    const auto& shares = ServerConfigManager::Instance()->GetAttFromAttribute();
    if (main < 0 || main >= static_cast<int>(shares.size())) return 0;
    // Only the main attribute makes the base attack; the others can add to it through the ratio. A
    // main attribute of 101 at half of kWholeShare gives 50.5, and a ratio of 0.25 raises that to
    // 63.125, which is rounded up to 64.
    const float attack =
        static_cast<float>(GetAttrbuteValueByType(main)) * (static_cast<float>(shares[main]) / kWholeShare);
    const float ratio = SumOf(ServerConfigManager::Instance()->GetAttDamAttribute()), result = attack * (ratio + 1);
    OvrenDebug::Log(fmt::format("attackDamageValue: {} damRatio: {} result: {}", attack, ratio, result));
    return static_cast<int>(std::ceil(result));
}

int HeroData::GetDeffenceValueOnEquip() const {
    // Rounded up like attack and health, so any positive fraction counts as a whole point.
    return static_cast<int>(std::ceil(SumOf(ServerConfigManager::Instance()->GetDefFromAttribute())));
}

int HeroData::GetHpMaxOnEquip() const {
    return static_cast<int>(std::ceil(SumOf(ServerConfigManager::Instance()->GetHpFromAttribute())));
}
float HeroData::GetCritDam() const { return SumOf(ServerConfigManager::Instance()->GetCritDamAttribute()); }

std::string HeroData::GetCritDamValue() const {
    // The normal hit is added to the bonus before the conversion to per cent: a bonus of 0.5 is
    // shown as 150%.
    return Value(OvrenUtils::GetDoubleValue((1 + GetCritDam()) * 100)).ToText() + "%";
}

double HeroData::GetAttackInterval() const {
    // The table holds thousandths of a second, so 1500 becomes 1.5. The row is read without a
    // check, so the hero must have one.
    return OvrenUtils::GetDoubleValue(static_cast<float>(gdsHero->GetAttackInterval()) / 1000);
}

// Integer division drops the remainder: 2500 gives 2.
int HeroData::GetAttackRange() const { return gdsHero->GetAttackRange() / 1000; }

int HeroData::GetEquipmentid(int slot) const { return At(Hero->equipments, slot); }

// ---- Skills

int HeroData::GetActionSkillId() const {
    for (const int32_t id : skills) {
        const auto row = FightSkillManager::Instance()->GetDataByID(id);
        // Ids that have no row in the fight skill table are passed over, so passive skills may be
        // mixed into the list.
        if (row && row->GetSkillType() == kActiveSkill) return id;
    }
    return 0;
}

Ref<Ovren::GDS::FightSkill> HeroData::GetFightSkill(int slot, bool alsoLocked) const {
    return FindSkill<FightSkillManager>(*this, slot, alsoLocked);
}

Ref<Ovren::GDS::UnactiveSkill> HeroData::GetUnactiveSkill(int slot, bool alsoLocked) const {
    return FindSkill<UnactiveSkillManager>(*this, slot, alsoLocked);
}

std::vector<int32_t> HeroData::GetPassiveSkillIds() const {
    // An NPC's skills come straight from the table row and are not filtered, unlike those of other
    // heroes below.
    if (IsNpc) return gdsHero->GetHeroSkillGroup();
    std::vector<int32_t> passive;
    // The tables decide what is passive: an id counts if UnactiveSkill has a row for it, and the
    // order of `skills` is kept.
    for (const int32_t id : skills)
        if (UnactiveSkillManager::Instance()->GetDataByID(id)) passive.push_back(id);
    return passive;
}

// ---- Looks and texts

std::string HeroData::GetHeroName() const {
    return gdsHero ? LocalizationMgr::GetTextForKey(gdsHero->GetHeroName()) : "";
}

std::string HeroData::GetHeroNameWithQuality() const {
    // Step 0 is the plain quality and gets no suffix. The colour is applied to the whole text,
    // suffix included.
    const int step = GetHeroQulityCurShowLevel();
    return OvrenUtils::GetStringWithSpecialColor(GetHeroName() + (step > 0 ? fmt::format("+{}", step) : ""),
                                                 HeroModel::GetQualityColor(qulity));
}

std::string HeroData::GetHeroQualityName() const { return HeroModel::GetHeroColorName(qulity); }
std::string HeroData::GetHeroRareName() const { return HeroModel::GetHeroRareName(GetRarity()); }

std::string HeroData::GetNewHeroRareTips() const {
    return LocalizationMgr::GetTextForKey(fmt::format("UI.GetRarityHero{}", GetRarity()));
}

std::string HeroData::GetDutyName() const { return gdsHero ? HeroModel::GetHeroDutyName(GetDuty()) : ""; }

std::string HeroData::GetTroopTypeName() const {
    return gdsHero && gdsHero->GetSoldiertype() > 0
               ? LocalizationMgr::GetTextForKey(fmt::format("Arm_{}", gdsHero->GetSoldiertype()))
               : "";
}

Ref<Sprite> HeroData::GetDutyIcon() const { return HeroModel::GetAttributeBaseIcon(GetDuty()); }

Ref<Sprite> HeroData::GetTroopTypeIcon() const {
    return gdsHero ? AssetManager::Instance()->LoadSpriteFromAtlas(fmt::format("Arm_ico_{}", gdsHero->GetSoldiertype()),
                                                                   AssetManager::Atlas_Attr)
                   : nullptr;
}

Ref<Sprite> HeroData::GetIcon() const {
    const auto atlas = AssetManager::Instance()->LoadAtlasForRequest(AssetManager::Atlas_Hero);
    // The first step has no regalia, and so needs no picture of its own.
    return gdsHero && qulityLevel > 1 && atlas
               ? atlas->FindVariant(gdsHero->GetIcon(), &HeroRegalia::Dress, qulityLevel)
               : HeroModel::GetIcon(gdsHero ? gdsHero->GetIcon() : "");
}
Ref<Sprite> HeroData::GetIcon128() const { return gdsHero ? HeroModel::GetIcon(gdsHero->GetIcon() + "_128") : nullptr; }
Ref<Sprite> HeroData::GetIcon256() const { return gdsHero ? HeroModel::GetIcon(gdsHero->GetIcon() + "_256") : nullptr; }
Ref<Sprite> HeroData::GetHeroQulityIcon(int type) const { return HeroModel::GetHeroQulityIcon(qulity, type); }
Ref<Sprite> HeroData::GetHeroQulityLevelIcon() const { return HeroModel::GetHeroQulityLevelIcon(qulity); }

Ref<Sprite> HeroData::GetHeroQulityLevelBackGroundIcon() const {
    return HeroModel::GetHeroQulityLevelBackGroundIcon(qulity);
}

int HeroData::GetHeroQulityCurShowLevel() const { return mHeroColourTable ? mHeroColourTable->GetColourAdd() : 0; }
