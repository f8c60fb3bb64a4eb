/*
 * Runs the window in which a march gets its heroes, titan and soldiers, and sends it. InitUIData
 * clears the shared draft, reads the target, then gathers effects, heroes and soldiers in that
 * order, because each step sets limits for the next. Later changes arrive as events: they update
 * the draft, recalculate the effects and limits, and refresh the figures in marchDetail. If a new
 * hero or titan changes the maximum size, the soldiers are chosen again. OnClickBattle checks the
 * draft and may ask a question before ConfirmInstantUpgrade closes the window and sends the march.
 */
#include "world/marches/dispatch/MarchUiInfo.h"

#include "city/bag/ShowItemTipsEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/EffectModel.h"
#include "engine/input/TouchRouter.h"
#include "gds/BuildingType.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "hero/roster/combos/HeroComboTips.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "rules/BuildType.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/InfoUiBase.h"
#include "ui/windows/UIManager.h"
#include "world/marches/dispatch/MarchDetail.h"
#include "world/marches/dispatch/MarchTroopEditor.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/marches/heroes/MarchHero.h"
#include "world/model/WorldItemModel.h"

BIND(MarchUiInfo, titleText, soldierScroll, soldierFlag, march, marchHeros, titanMarch, marchDetail, detailGo,
     groundItem, plans, groundToggles, marchDefault, marchDefaultParent, heroAttribute, comboImage, comboEff,
     li_comboPiece, mask, OnClickBattle, OnClickQuickChoose, OnClickTips, OnClickCombo, OpenHelpDetail, OnUiBack,
     OnSelectGroud, OnShowGroudSave)

namespace {

enum MarchHelp { kNoHelp = 0, kReinforceHelp = 18, kGatherHelp = 33, kAttackHelp = 37, kRallyHelp = 38 };

WorldMarchContainer& Draft() { return *WorldMarchContainer::Instance(); }

// isRally matters for Battle alone; a march type without a case gets an empty title.
std::string MarchTitle(Msg::MarchType type, bool isRally) {
    switch (type) {
        case Msg::MarchType::Battle: return LocalizationMgr::GetTextForKey(isRally ? "March.Rally" : "March.attack");
        case Msg::MarchType::Union: return LocalizationMgr::GetTextForKey("March.Union");
        case Msg::MarchType::YuanSolider: return LocalizationMgr::GetTextForKey("March.YuanSolider");
        case Msg::MarchType::Collect: return LocalizationMgr::GetTextForKey("WarInterface.collect");
        default: return "";
    }
}

}  // namespace

// ---- Opening ----

void MarchUiInfo::OnCreate() {
    BaseUI::OnCreate();
    // The part for the titan appears once the ship level reaches the level at which the Assembly
    // building appears. Without data for that building it stays hidden.
    if (titanMarch) {
        const auto hall = BuildingTypeManager::Instance()->GetDataByID(BuildType::Assembly);
        titanMarch->SetActive(hall && Model<BuildingInfoModel>()->GetShipLevel() >= hall->GetAppearShipLevel());
    }
}

void MarchUiInfo::InitUIData(const Values& parameters) {
    if (parameters.empty()) return;
    AddEventHandler(EventName::MarchHero_Select, &MarchUiInfo::OnUpdateHeroSelect);
    AddEventHandler(EventName::MarchHero_Update, &MarchUiInfo::OnUpdateHero);
    AddEventHandler(EventName::MarchSoldier_Update, &MarchUiInfo::OnUpdateSoldier);
    AddEventHandler(EventName::Titan_Select, &MarchUiInfo::OnSelectTitan);
    marchType = parameters[0].As<Msg::MarchType>();
    Model<ChapterModel>()->ClearAllSelectedDatas();
    // The draft is a singleton that outlives this window, so earlier choices are cleared before
    // StartDraft writes the new target into it.
    Draft().Clear();
    Draft().ClearAllAttr();
    // For a Battle march, a third parameter means a rally. A Union march also has a third
    // parameter, but its title ignores it.
    titleText->SetText(MarchTitle(marchType, parameters.size() > 2));
    SortSoldier();
    // If the target has an unexpected type, the window stops here, before it chooses heroes or
    // fills the soldier list.
    if (!StartDraft(parameters)) return;
    // This needs the target from StartDraft, because GetEffectType depends on it. The soldiers
    // come after the heroes, whose skills can change how many may march.
    CollectPlayerAttribute();
    QuickChooseHero();
    Draft().QuickChooseSoldier();
    InitSoldiers();
    marchDetail->UpdateCount(true);
    UpdateGroudToggle();
}

bool MarchUiInfo::StartDraft(const Values& parameters) {
    const Value& target = parameters[1];
    // Both the march type and the type of the target select the branch. A Union march whose target
    // is a plain map node therefore falls through to the last branch.
    if (marchType == Msg::MarchType::Union && target.Is<Ref<Msg::S2CRallyDetail>>()) {
        const auto rally = target.As<Ref<Msg::S2CRallyDetail>>();
        // The march itself goes to the captain's point, but the node fields describe what the
        // rally is aimed at, because GetEffectType chooses the effects by them.
        nodeCid = rally->rallyInfo->toCid;
        nodeType = rally->rallyInfo->toType;
        Draft().SetUnion(parameters[2].As<std::string>());
        Draft().InitMarch(*rally->rallyInfo->captainPoint, marchType, *rally);
        marchDetail->ShowGoal(marchType, *rally);
        return true;
    }
    if (marchType == Msg::MarchType::YuanSolider && target.Is<Ref<Msg::S2CGarrisonDetail>>()) {
        const auto garrison = target.As<Ref<Msg::S2CGarrisonDetail>>();
        Draft().InitMarch(MarchDetail::PlaceOfGarrison(*garrison->rallyInfo), marchType, *garrison);
        marchDetail->ShowGoal(marchType, *garrison);
        return true;
    }
    if (!target.Is<Ref<Msg::WorldNodeData>>()) return false;
    const auto node = target.As<Ref<Msg::WorldNodeData>>();
    const bool isRally = parameters.size() > 2;
    nodeCid = node->cid;
    nodeType = node->type;
    // The rally value must be in the draft before the effects are collected: GetEffectType tests
    // it for zero, and OpenHelpDetail uses it to choose the help page.
    if (marchType == Msg::MarchType::Battle && isRally) Draft().SetRally(parameters[2].As<int>());
    Draft().InitMarch(*node->point, marchType);
    marchDetail->ShowGoal(marchType, *node, isRally);
    return true;
}

// ---- Troops ----

void MarchUiInfo::SortSoldier() {
    // Sorts the model's own list in place. A row finds its kind by its index in this list, so the
    // rows must be shown again after each sort. Gathering marches use a different order from the
    // others.
    std::ranges::sort(Model<WorldItemModel>()->solierList, marchType == Msg::MarchType::Collect
                                                               ? WorldMarchContainer::compareSoldier2
                                                               : WorldMarchContainer::compareSoldier);
}

void MarchUiInfo::InitSoldiers() {
    soldierScroll->RegisterHandler({this, &MarchUiInfo::OnSoldierCount});
    // Sets the number of rows, which the list needs before it is refilled.
    CountKinds();
    soldierScroll->RefillCells();
}

void MarchUiInfo::CountKinds() {
    soldierScroll->totalCount = static_cast<int>(Model<WorldItemModel>()->solierList.size());
    soldierFlag->SetActive(soldierScroll->totalCount == 0);
    // With no kinds of soldiers at home, the march button turns gray and the notice in soldierFlag
    // appears.
    UIManager::SetButtonInteractable(march, soldierScroll->totalCount > 0);
}

void MarchUiInfo::OnSoldierCount(Handle<BaseItemData>) { marchDetail->UpdateCount(false); }

// Follows a change in the soldiers at home. The row count is compared first, while totalCount
// still holds the old number; CountKinds then overwrites it. The draft is checked against the new
// numbers before the rows and totals are shown.
void MarchUiInfo::OnUpdateSoldier() {
    // If the number of rows has changed, ends the player's typing, because the digits could go into another row.
    if (soldierScroll->totalCount != std::ssize(Model<WorldItemModel>()->solierList))
        TouchRouter::Current().Select(nullptr);
    SortSoldier();
    Draft().CheckSoldierCount();
    CountKinds();
    soldierScroll->ShowItems();
    marchDetail->UpdateCount(false);
}

// Replaces the player's own choice of soldiers with an automatic one, for use when the maximum
// size of the march has changed.
void MarchUiInfo::ChooseSoldiersAnew() {
    Draft().ClearSoldier();
    Draft().QuickChooseSoldier();
    marchDetail->UpdateCount(true);
    soldierScroll->ShowItems();
}

// Works as a switch: if quickChooseState is set, the march is left empty, otherwise it is filled.
// Both ways start by removing the soldiers and heroes, so nothing from an earlier choice is mixed
// in.
void MarchUiInfo::OnClickQuickChoose() {
    marchDefault->Hide();
    Draft().ClearSoldier();
    ClerHeros();
    if (marchDetail->quickChooseState) {
        // The effects of the removed heroes must go too. The argument is false because true could
        // choose soldiers again, and the march should stay empty.
        CollectHeroAttribute(false);
    } else {
        QuickChooseHero();  // heroes come first, because they decide how many troops may march
        Draft().QuickChooseSoldier();
    }
    marchDetail->UpdateCount(true);
    soldierScroll->ShowItems();
}

// ---- Heroes ----

void MarchUiInfo::ShowHero(int slot, int heroId) {
    Draft().SetHeroId(slot, heroId);
    marchHeros.at(slot)->SetItem(slot, {});
    marchHeros.at(slot)->SetHero(Model<HeroModel>()->GetOwnHeroDataForId(heroId));
}

Handle<SceneObject> MarchUiInfo::GetFirstSoldierCell() const { return soldierScroll->Content()->Owner().Child(0); }

void MarchUiInfo::ClerHeros() {
    for (int slot = 0; slot < WorldMarchContainer::kHeroSlots; ++slot) ShowHero(slot, 0);
    Model<ChapterModel>()->ClearAllSelectedDatas();
}

void MarchUiInfo::QuickChooseHero() {
    Draft().QuickSelectHero();
    for (int slot = 0; slot < WorldMarchContainer::kHeroSlots; ++slot) ShowHero(slot, Draft().GetHeroId(slot));
    // Collects skills from the hero widgets, not from the draft, so it must follow the loop that
    // fills them. It leaves the soldiers alone; InitUIData and OnClickQuickChoose choose them
    // right afterwards.
    CollectHeroAttribute(false);
}

void MarchUiInfo::OnUpdateHeroSelect(const Value& hero) {
    if (hero.Is<Ref<HeroData>>()) {
        const auto chosen = hero.As<Ref<HeroData>>();
        // The slot is looked up in the draft, so the hero must already be there when the event
        // arrives. A hero who isn't in the march gives a negative slot and is skipped.
        if (const int slot = Draft().GetHeroIndexById(chosen->heroId); slot >= 0) marchHeros.at(slot)->SetHero(chosen);
    }
    // Runs even if the event brings no hero, because a slot may have changed in another way.
    CollectHeroAttribute(true);
    marchDetail->UpdateCount(false);
}

void MarchUiInfo::OnUpdateHero() {
    CollectHeroAttribute(true);
    marchDetail->UpdateMarchAttribute();
}

void MarchUiInfo::OnSelectTitan(const Value& isSelected) {
    Draft().SetIsUseTitan(isSelected.As<bool>());
    CollectTitanAttribute(isSelected.As<bool>());
    marchDetail->UpdateMarchAttribute();
}

void MarchUiInfo::RefreshCombo() {
    const auto heros = Draft().GetMarchHeros();
    const bool isWhole = HeroModel::GetHerosCombo(heros) != nullptr;
    comboEff->SetActive(isWhole);
    UIManager::SetButtonInteractable(comboImage, isWhole);
    // A whole combo lights each piece. Otherwise, if the chosen heroes could still become a combo,
    // there is one piece for each of them: two heroes light two pieces. If no combo is possible,
    // none are lit.
    const size_t begun = HeroModel::GetHerosPerhapsCombo(heros).empty() ? 0 : heros.size();
    ShowFirst(li_comboPiece, static_cast<int>(isWhole ? li_comboPiece.size() : begun));
}

void MarchUiInfo::OnClickCombo(const Handle<SceneObject>& button) {
    HeroComboTips::OpenFor(Draft().GetMarchHeros(), HeroComboSource::pvp, *button->Rect(), MaskClickEvent());
}

UIMaskManager::OvrenUiClickEvent MarchUiInfo::MaskClickEvent() const { return mask->GetClickEvent(); }

// ---- Effects ----

int MarchUiInfo::GetEffectType() const {
    return MarchRules::ShowTypeOf(marchType, nodeType, nodeCid, Draft().GetRally() != 0);
}

void MarchUiInfo::CollectPlayerAttribute() {
    Draft().InitPlayerMarchEffect(Model<EffectModel>()->GetEffectsByShowType(GetEffectType()));
    marchDetail->ResetMarchAttribute();
}

void MarchUiInfo::CollectHeroAttribute(bool isNeedUpdate) {
    std::vector<int32_t> skills;
    for (const auto& slot : marchHeros)
        if (slot->HeroDataInfo) std::ranges::copy(slot->HeroDataInfo->GetPassiveSkillIds(), std::back_inserter(skills));
    Draft().InitHeroMarchEffect(skills, GetEffectType());
    // RecalculateLimits stands first so that it runs even if isNeedUpdate is false; with the
    // operands swapped, the load and the maximum size would stay out of date. Callers that pass
    // false set the soldiers themselves.
    if (RecalculateLimits() && isNeedUpdate) ChooseSoldiersAnew();
    RefreshCombo();
}

void MarchUiInfo::CollectTitanAttribute(bool isSelect) {
    WorldMarchContainer::Effects titan;
    if (isSelect)
        for (const auto& [id, value] : Model<TitanModel>()->GetTitanInfoAttr()) titan.Set(id, value);
    // Without the titan, an empty set of effects and type 0 replace what was there, which takes
    // the titan's bonus away again.
    Draft().InitTitanEffect(titan, isSelect ? GetEffectType() : 0);
    if (RecalculateLimits()) ChooseSoldiersAnew();
}

// Recalculates the load and the maximum size of the march. Returns whether the maximum size has changed.
bool MarchUiInfo::RecalculateLimits() {
    marchDetail->ResetMarchAttribute();
    Draft().CalTroopCarryEffect();
    // CalMarchSoldierCount returns true if the maximum stayed the same, hence the negation.
    return !Draft().CalMarchSoldierCount();
}

void MarchUiInfo::OnClickTips() { Draft().ShowTroopStatisti(); }

// ---- Sending ----

void MarchUiInfo::OnClickBattle() {
    const auto world = Model<WorldItemModel>();
    if (world->solierList.empty()) return UIManager::ShowNoticeByLangueKey("UI.NoUnitCanMarch");
    if (Draft().CurSoldierNum <= 0) return UIManager::ShowNoticeByLangueKey("UI.NoSoldiersSelect");
    const UIManager::Action send(this, &MarchUiInfo::ConfirmInstantUpgrade);
    if (marchType == Msg::MarchType::Union) {
        const auto rally = world->RallyDetail ? world->RallyDetail->rallyInfo : nullptr;
        // Warns if the march would arrive after the rally ends. If it ends at 1000, the time is
        // 700 and the march needs 400, the 300 left are too few. Without details of the rally
        // there is no warning, and the march leaves at once.
        if (rally && rally->endTime - OvrenUtils::GetCurrentSeverTime() < marchDetail->needTime)
            return UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey("Tips.UnionTimeLack"), 0}, send);
    } else if (marchDetail->IsShowLowPowerTips()) {
        return UIManager::OpenConfirmPopupWithTwoButtonUi({LocalizationMgr::GetTextForKey("Tips.FightForecastNoodds")},
                                                          send);
    }
    ConfirmInstantUpgrade();
}

void MarchUiInfo::ConfirmInstantUpgrade() {
    // The answer to a popup can come after the player has left this window; then nothing is sent.
    if (UIManager::GetCurrentUIName() != UIName::UI_March) return;
    CloseOnlyInCode();
    Draft().OnWorldMarch();
    OvrenEventManager::SendMessage(EventName::OnMarch_UI_Close);
}

// ---- Back key, help and taps ----

void MarchUiInfo::OnUiBack() { CloseOnlyInCode(); }

void MarchUiInfo::OpenHelpDetail() {
    marchDefault->Hide();
    switch (marchType) {
        // A rally value below 1 means an ordinary attack.
        case Msg::MarchType::Battle: return OpenHelp(Draft().GetRally() < 1 ? kAttackHelp : kRallyHelp);
        case Msg::MarchType::Collect: return OpenHelp(kGatherHelp);
        case Msg::MarchType::YuanSolider: return OpenHelp(kReinforceHelp);
        default: return OpenHelp(kNoHelp);
    }
}

void MarchUiInfo::OnPointerClick(const PointerEvent& event) {
    // Picks the panel that the tap is measured against; the one about attributes goes first if
    // it's open. A tap inside that panel, or one without a target, changes nothing. A tap
    // elsewhere hides both panels, so one tap is enough if both are open.
    const auto& open = heroAttribute && heroAttribute->Owner().IsActive() ? heroAttribute : marchDefault;
    if (!open->Owner().IsActive() || !event.target || event.target->IsInside(open->Owner())) return;
    if (heroAttribute) heroAttribute->Hide();
    marchDefault->Hide();
}
