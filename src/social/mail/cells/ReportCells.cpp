/*
 * Fills the small cells of reports. Some cells get their content as the value passed to
 * ChangeData, while the item cells and the row that compares two sides use only their index and
 * read the entry from ReportModel. For those, the model has to be prepared before the cells are
 * filled, as ReportRewards::Show does. The model's lists are shared, so preparing another report
 * changes what an index means. A tap works on what the last ChangeData left in the cell.
 */
#include "social/mail/cells/ReportCells.h"

#include "city/bag/BagModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/Army.h"
#include "gds/Effect.h"
#include "gds/HeroNew.h"
#include "hero/roster/HeroItemBaseInfoShow.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "player/RoleModel.h"
#include "social/mail/reports/ReportModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/CellName.h"
#include "ui/windows/UIManager.h"

// Each entry names a class and then its own handles, and for GatherExtraItemCell its click method.
// State that the code fills itself, such as `troop` and `cells_`, isn't listed.
BIND(BattleHeroInfoCell, heroInfo, DefaultHeroIcon)
BIND(BattleReportDetailHeroCell, heroInfoShow, KillText, DeadObj)
BIND(BattleReportDetailTitanCell, icoImage, levText, KillText, DeadObj)
BIND(BattleReportTroopInfoItem, attackerIcon, attackerNameText, attackerLevelText, attackerTotal, attackerAlive,
     attackerDead, attackerWounded, attackerKill)
BIND(BattleReportDetailBuffCell, EffectNameText, EffectValueText)
BIND(SpyDetailBuff_cell)
BIND(BattleDetailBuffCell, TroopAttr0, TroopAttr1, TroopAttr2)
BIND(ReportItemInfo)
BIND(GatherExtraItemCell, ClickShowTips)
BIND(ReportRewards, grid)
BIND(ResourceCountShow, ResourImages, ResourCount)
BIND(BossgroupPlayerCell, HeadImage, NameText, CountText)

namespace {

using EffectWithValue = std::pair<int32_t, int32_t>;

// Copies the report's values into a Msg::Hero, the type that the face widget takes. The other
// fields of `hero` keep their defaults.
void ShowReportedHero(HeroItemBaseInfoShow& face, const ReportHeroData& data) {
    Msg::Hero hero;
    hero.heroId = data.HeroId;
    hero.level = data.Level;
    hero.star = data.Star;
    hero.qualityLevel = data.QualityLevel;
    face.InitHeroData(hero);
}

std::string NameOfEffect(int id) {
    const auto effect = EffectManager::Instance()->GetDataByID(id);
    return effect ? Word(effect->GetName()) : "";
}

}  // namespace

// ---- Heroes and the titan

void BattleHeroInfoCell::ChangeData(int, const Value& data) {
    const auto hero = data.Maybe<Ref<ReportHeroData>>();
    // A filler such as the -1 from GetFullCountList isn't a hero, so Maybe gives null for it. A
    // hero whose id is 0 leaves the slot empty too.
    const bool isTaken = hero && hero->HeroId > 0;
    DefaultHeroIcon->SetActive(!isTaken);
    heroInfo->Owner().SetActive(isTaken);
    if (isTaken) ShowReportedHero(*heroInfo, *hero);
}

void BattleReportDetailHeroCell::ChangeData(int, const Value& hero) {
    if (!hero.Is<Ref<Msg::BattleReportHero>>()) return;
    const Msg::BattleReportHero& fighter = *hero.As<Ref<Msg::BattleReportHero>>();
    ShowReportedHero(*heroInfoShow, ReportHeroData(fighter));
    KillText->SetText(std::to_string(fighter.kill));
    DeadObj->SetActive(fighter.isdead);
    // The first image below heroInfoShow is the portrait, which turns red if the hero has died.
    UIManager::SetImageRed(heroInfoShow->GetComponentInChildren<Image>(), fighter.isdead);
    // A living hero keeps the stars and the quality; for a dead one they are hidden after
    // ShowReportedHero has filled the face.
    if (!fighter.isdead) return;
    heroInfoShow->HideStars();
    heroInfoShow->HideQulitys();
}

void BattleReportDetailHeroCell::OnClick() {
    UIManager::OpenPopupByName(UIName::UI_HeroDetailInfo, {heroInfoShow->GetHeroData()});
}

void BattleReportDetailTitanCell::ChangeData(int, const Value& titan) {
    const Msg::BattleReportTitan& fighter = *titan.As<Ref<Msg::BattleReportTitan>>();
    TitanModel::ShowIcon(icoImage);
    UIManager::SetImageRed(icoImage, fighter.isdead);
    levText->SetText(Word("UI.Level", {fighter.level}));
    KillText->SetText(std::to_string(fighter.kill));
    DeadObj->SetActive(fighter.isdead);
}

// ---- Soldiers

void BattleReportTroopInfoItem::ChangeData(int, const Value& item) {
    // The type of the value picks the overload; a value of neither type leaves the row as it was.
    if (item.Is<Ref<Msg::BattleReportSoldier>>()) InitData(*item.As<Ref<Msg::BattleReportSoldier>>());
    if (item.Is<Ref<Msg::BattleReportTitan>>()) InitData(*item.As<Ref<Msg::BattleReportTitan>>());
}

void BattleReportTroopInfoItem::InitData(const Msg::BattleReportSoldier& soldier) {
    const auto kind = ArmyManager::Instance()->GetDataByID(soldier.soldierId);
    if (!kind) return;
    attackerIcon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(kind->GetIcon(), AssetManager::Atlas_Unit));
    attackerNameText->SetText(Word(kind->GetUnitName()));
    ShowCounts(soldier, kind->GetUnitRank());
}

void BattleReportTroopInfoItem::InitData(const Msg::BattleReportTitan& titan) {
    const auto row = HeroNewManager::Instance()->GetDataByID(TitanModel::TITANID);
    if (!row) return Clear();
    attackerIcon->SetSprite(RoleModel::GetHeadIconSprite(row->GetHeadIcon()));
    attackerNameText->SetText(Word(row->GetHeroName()));
    // A titan is counted as a stack of one: alive and with 3 kills, it gives total 1, alive 1,
    // dead 0. `wounded` isn't named here and keeps its default.
    ShowCounts({.total = 1, .kill = titan.kill, .dead = titan.isdead, .alive = !titan.isdead}, titan.level);
}

void BattleReportTroopInfoItem::ShowCounts(const Msg::BattleReportSoldier& counts, int level) {
    attackerLevelText->SetText(Word("UI.Level", {level}));
    attackerTotal->SetText(std::to_string(counts.total));
    attackerAlive->SetText(std::to_string(counts.alive));
    attackerDead->SetText(std::to_string(counts.dead));
    attackerWounded->SetText(std::to_string(counts.wounded));
    attackerKill->SetText(std::to_string(counts.kill));
}

void BattleReportTroopInfoItem::Clear() {
    for (const auto& text : {attackerNameText, attackerLevelText, attackerTotal, attackerAlive, attackerDead,
                             attackerWounded, attackerKill})
        text->SetText("");
}

// ---- Effects

void BattleReportDetailBuffCell::ChangeData(int, const Value& pair) {
    const auto [id, value] = pair.As<EffectWithValue>();
    EffectNameText->SetText(NameOfEffect(id));
    EffectValueText->SetText(Model<EffectModel>()->GetEffectValueForType(id, value));
}

void SpyDetailBuff_cell::ChangeData(int index, const Value& pair) {
    BattleReportDetailBuffCell::ChangeData(index, pair);
    // The base class has already written the name and the value, so an effect of 0 has to be
    // blanked afterwards. The cell itself isn't hidden.
    if (pair.As<EffectWithValue>().second != 0) return;
    EffectNameText->SetText("");
    EffectValueText->SetText("");
}

void BattleDetailBuffCell::ChangeData(int index, const Value&) {
    int id = 0, attack = 0, defence = 0;
    Model<ReportModel>()->GetAttrBuffKeyAndValueByIndex(index, id, attack, defence);
    // Captures `id` by value, so the lambda must be created after the call that sets it. With
    // attack 0 and defence 5, the first text comes from ZeroTextValue and the last one from
    // GetEffectValueForType.
    const auto text = [id](int value) {
        return value < 1 ? OvrenUtils::ZeroTextValue(value, {1, 1, 1, 1})
                         : Model<EffectModel>()->GetEffectValueForType(id, value);
    };
    TroopAttr0->SetText(text(attack));
    TroopAttr1->SetText(NameOfEffect(id));
    TroopAttr2->SetText(text(defence));
}

// ---- Items and resources

void ReportItemInfo::ChangeData(int index, const Value&) {
    const auto entry = Model<ReportModel>()->GetItemIdByIndex(index);
    const bool isKnown = entry && ShowItem(entry->id, entry->count);
    icon->SetEnabled(isKnown);
    if (isKnown) return;
    // A reused cell may still hold an earlier item. Dropping it here also tells
    // GatherExtraItemCell that the item is unknown.
    itemNew = nullptr;
    for (const auto& text : {name, count})
        if (text) text->SetText("");
}

void GatherExtraItemCell::ChangeData(int index, const Value& data) {
    ReportItemInfo::ChangeData(index, data);
    const auto entry = Model<ReportModel>()->GetItemIdByIndex(index);
    if (!entry) return;
    // Replaces the count that the base class has written or blanked, so it must follow that call.
    // An entry whose item is unknown thus still shows its amount, with a white frame.
    count->SetText(OvrenUtils::CovrtToCountName(entry->count));
    if (!itemNew) BagModel::GetQualityIcon(ItemQuality::White, qulityIcon);
}

void GatherExtraItemCell::ClickShowTips() { ShowHeldTips(icon->GetRect()); }

void ReportRewards::Show(const OrderedMap<int32_t, int32_t>& items) {
    Owner().SetActive(!items.empty());
    const auto reportModel = Model<ReportModel>();
    // The cells look up their entry in Items by index, so the list must be ready before AddItems
    // fills them.
    reportModel->InitItemDatas(items);
    OvrenUtils::AddItems(reportModel->Items, grid, cells_, CellName::CollectionReportItemCell);
}

bool ResourceCountShow::InitData(int resourceId, int64_t count) {
    // A negative count hides the object just like 0.
    Owner().SetActive(count > 0);
    if (count > 0) InitData(resourceId, std::to_string(count));
    return count > 0;
}

void ResourceCountShow::InitData(int resourceId, const std::string& countText) {
    ResourImages->SetSprite(ResourceModel::GetResourceSprite(resourceId));
    ResourCount->SetText(countText);
}

// ---- Rallies against a boss

void BossgroupPlayerCell::ChangeData(int, const Value& data) {
    // Kept for ShowTroopDetail. With data of another type it becomes null, so a tap opens no
    // popup.
    troop = data.Maybe<Ref<Msg::BattleReportTroop>>();
    if (!troop) return;
    // The ratio is in hundredths: 250 becomes 2.5, and the cast keeps the fraction. A ratio of 1
    // or less gets the "less than" text with 0.01 instead.
    const double share = OvrenUtils::GetDoubleValue(static_cast<double>(troop->damageRatio) / 100);
    NameText->SetText(ReportModel::GetBattleTroopName(*troop));
    CountText->SetText(troop->damageRatio <= 1 ? Word("UI.PlayerArmyLessThanNumber", {troop->soldierTotal, 0.01})
                                               : Word("UI.PlayerArmyNumber", {troop->soldierTotal, share}));
    RoleModel::SetHeadImage(HeadImage, troop->HeadId);
}

void BossgroupPlayerCell::OnClick() {
    BaseItemData::OnClick();
    ShowTroopDetail();
}

void BossgroupPlayerCell::ShowTroopDetail() {
    if (troop) UIManager::OpenPopupByName(UIName::UI_WorldGetMarch, {troop});
}
