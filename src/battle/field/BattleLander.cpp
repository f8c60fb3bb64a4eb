/*
 * Carries one card through its readiness: Waiting, Ready, Landed. InitData fills the card from the
 * unit's table row, OnFrame weighs the screen's energy against the price, and InitBattleLander
 * pays, sends the craft and leaves it to StartBattle to put the unit on the field. After that a
 * stack's card goes back to Waiting with the next stack, a hero's card turns into a display of his
 * state, and the titan's card stays Landed. Join has to come before a landing, because energy,
 * position and field are all reached through screen_.
 */
#include "battle/field/BattleLander.h"

#include "battle/field/Battle.h"
#include "battle/field/BattleData.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/screen/DragUnit.h"
#include "battle/screen/SkillItem.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/canvas/Image.h"
#include "engine/content/Template.h"
#include "engine/controls/Button.h"
#include "engine/text/Text.h"
#include "gds/Army.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(BattleLander, heroIcon, qualityIcon, mask, armyCount, energy, titanStateTxt, reliveTime, energyObj, HpObj,
     reliveGo, Candown, card, hpImg, clickBtn, dragUnit, Skill, flyJoinTime, JoinBattle)

namespace {

// How a unit comes to the field: the craft that brings it, and when it is there.
enum EnterMode { kTransport = 2, kKelvoss = 4, kOnFoot = 5 };
constexpr float kDropTime = 1.2f;
constexpr float kCraftStays = 6;  // seconds

// Modes without a name here get the drop pod. kOnFoot doesn't come this far, since
// InitBattleLander starts the battle before it asks for a craft.
const char* CraftOf(int enterMode) {
    if (enterMode == kTransport) return "Unit_mod_transport";
    return enterMode == kKelvoss ? "Unit_mod_Kelvoss" : "ch_m_QX_DropPod_01_1";
}

std::string TextOf(const char* key, const Values& parameters = {}) {
    return LocalizationMgr::GetTextForKey(key, parameters);
}

}  // namespace

// ---- Who it is ----

void BattleLander::OnCreate() {
    for (const auto& part : {Candown, HpObj, reliveGo}) part->SetActive(false);
    Skill->Owner().SetActive(false);
}

void BattleLander::Join(Battle& screen) {
    screen_ = &screen;
    dragUnit->Join(*this, screen.RTSManager);
}

int BattleLander::HeroId() const { return battleUnit && battleUnit->isHero ? battleUnit->id : 0; }

void BattleLander::InitData(const Ref<BattleUnit>& unit) {
    battleUnit = unit;
    armyCount->Owner().SetActive(!unit->isHero && !unit->isTitan);
    titanStateTxt->Owner().SetActive(unit->isTitan);
    energyObj->SetActive(!unit->isTitan);
    if (unit->isHero || unit->isTitan) {
        // Heroes and the titan share the table HeroNew, while troops have their row in Army; both
        // rows offer the getters that ShowRow needs.
        if (const auto row = HeroNewManager::Instance()->GetDataByID(unit->id)) ShowRow(*row);
        ShowHero();
    } else if (const auto row = ArmyManager::Instance()->GetDataByID(unit->id)) {
        ShowRow(*row);
        heroIcon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(row->GetIcon(), AssetManager::Atlas_Unit));
        qualityIcon->SetSprite(HeroModel::GetHeroQulityIcon(row->GetQuality()));
        armyCount->SetText(fmt::format("x{}", unit->count));
    }
    // Has to follow ShowRow, which has just set the price of the row. The titan costs no energy;
    // his countdown alone decides when he is ready.
    if (unit->isTitan) useEnergy = 0;
    energy->SetText(std::to_string(useEnergy));
    SetReadiness(Readiness::Waiting);
}

template <class Row>
void BattleLander::ShowRow(const Row& row) {
    useEnergy = row.GetUnitEnergyConsumption();
    enterMode = row.GetEnterMode();
    dragIcon = row.GetDragEffName();
}

void BattleLander::ShowHero() {
    // The pictures come from the player's own hero data, not from the table. If HeroModel doesn't
    // know the hero, the card keeps the pictures it has.
    const auto hero = Model<HeroModel>()->GetHeroDataForId(battleUnit->id);
    if (!hero) return;
    heroIcon->SetSprite(hero->GetIcon());
    qualityIcon->SetSprite(hero->GetHeroQulityIcon());
}

// ---- Whether it can be landed ----

void BattleLander::SetReadiness(Readiness readiness) {
    readiness_ = readiness;
    const bool isReady = readiness == Readiness::Ready;
    dragUnit->SetEnabled(isReady);
    clickBtn->SetInteractable(isReady);
    Candown->SetActive(isReady);
    // OnFrame leaves a landed card alone, so a shade that is still on it has to be removed here.
    if (readiness == Readiness::Landed) mask->SetFillAmount(0);
}

void BattleLander::SetBattleStart() { isStartBattle = true; }

// Energy grows all the time, so the card looks for itself.
void BattleLander::OnFrame() {
    // The titan is left out because UpdateTitanCd makes him ready. With his price of 0, this
    // method would otherwise offer him as soon as the battle starts.
    if (readiness_ == Readiness::Landed || !isStartBattle || !battleUnit || battleUnit->isTitan || !screen_) return;
    const auto has = static_cast<float>(screen_->GetCurrentEnergyNum());
    const auto needs = static_cast<float>(useEnergy);
    // The shade covers the share of the price that is still missing: with 2 of 8 energy it is 1 -
    // 2 / 8 = 0.75. A price of 0 is met at once, so the division isn't reached.
    mask->SetFillAmount(has >= needs ? 0 : 1 - has / needs);
    const Readiness now = has >= needs && screen_->GetStartBattleFlag() ? Readiness::Ready : Readiness::Waiting;
    // Energy can also drop when another card is landed, so a card may go from Ready back to
    // Waiting. Acting on changes alone spares the controls an update in each frame.
    if (now != readiness_) SetReadiness(now);
}

void BattleLander::StartUpdateTitanCd() {
    reliveCD = ServerConfigManager::Instance()->GetTitanDropTime();
    titanStateTxt->SetText(TextOf("TitanPVETips1", {reliveCD}));
    CallEvery(1, &BattleLander::UpdateTitanCd, 1);
}

void BattleLander::UpdateTitanCd() {
    // From a start of 3, the calls show 2 and 1, and the third one ends the countdown and makes
    // the card ready.
    if (--reliveCD >= 1) return titanStateTxt->SetText(TextOf("TitanPVETips1", {reliveCD}));
    CancelCall(&BattleLander::UpdateTitanCd);
    titanStateTxt->SetText(TextOf("TitanPVETips2"));
    SetReadiness(Readiness::Ready);
}

// ---- Landing ----

void BattleLander::JoinBattle() {
    if (readiness_ == Readiness::Ready) InitBattleLander(screen_->RTSManager->GetLanderPosition());
}

void BattleLander::InitBattleLander(Vector3 position) {
    // Checked here as well as in JoinBattle, because this method is public and can be called with
    // a position of the caller's choice.
    if (readiness_ != Readiness::Ready) return;
    screen_->ReduceEnergy(useEnergy);
    // Set before the craft arrives, not after: a second tap during the flight finds the card
    // Landed and can't pay or land again.
    SetReadiness(Readiness::Landed);
    initPosition = position;
    AudioManager::PlayPVEFXSound(AudioManager::dropSoundName, position);
    if (battleUnit->isTitan) titanStateTxt->SetText(TextOf("TitanPVETips3"));
    // A unit on foot needs no craft and no wait, so it is on the field within this call.
    if (enterMode == kOnFoot) return StartBattle();
    InitEnterMode(position);
    // StartBattle runs even if InitEnterMode found no craft to show, so a missing model doesn't
    // cost the player the unit.
    CallAfter(enterMode == kTransport ? flyJoinTime : kDropTime, &BattleLander::StartBattle);
}

void BattleLander::InitEnterMode(Vector3 position) {
    const auto craft = AssetManager::Instance()->LoadPrefab(CraftOf(enterMode), AssetManager::Lanceguard_Model_Path,
                                                            AssetManager::PveResourceTag);
    if (!craft) return;
    dropPodGo = craft->Instantiate();
    dropPodGo->SetPosition(position);
    // Counted from its creation: a pod that needs 1.2 seconds to land stands for another 4.8
    // seconds beside its unit.
    dropPodGo->DestroyAfter(kCraftStays);
}

void BattleLander::StartBattle() {
    // This may run some time after the tap, so the field is looked up again and may be gone by
    // now.
    if (!screen_->RTSManager) return;
    screen_->RTSManager->LoadAttackTroopsByTeamIndex(battleUnit->teamIndex, initPosition);
    const auto action = battleUnit->isTitan  ? Msg::PveActionType::CallTitan
                        : battleUnit->isHero ? Msg::PveActionType::CallHero
                                             : Msg::PveActionType::CallSoldier;
    screen_->AddBattleAction(action, battleUnit->id);
    if (battleUnit->isTitan) return;
    battleUnit->isHero ? StandInField() : TakeNextStack();
}

void BattleLander::TakeNextStack() {
    if (Model<ChapterModel>()->IsDestoryTroopLander()) return card->SetActive(false);
    // InitData sets the card back to Waiting, and OnFrame then measures the energy against the new
    // stack's price. If no stack is left, the card stays Landed and can't be used again.
    if (const auto next = screen_->GetWaitUnitToBattle(battleUnit)) InitData(next);
}

void BattleLander::StandInField() {
    // StartBattle comes here with a card that is Landed already, but a hero who is on the field
    // from the beginning hasn't gone through InitBattleLander.
    SetReadiness(Readiness::Landed);
    energyObj->SetActive(false);
    HpObj->SetActive(true);
    hpImg->SetFillAmount(1);
    Skill->InitSkill(*screen_, battleUnit->id);
}

// ---- What has become of the hero ----

void BattleLander::UpdateHPVal(float part) { hpImg->SetFillAmount(part); }

void BattleLander::FreezeHero(float time) {
    // Ends a count that is still running, so that two of them don't both take seconds off
    // reliveCD.
    CancelCall(&BattleLander::UpdateReliveTxt);
    // Fractions are cut off: 9.7 seconds start the count at 9.
    reliveCD = static_cast<int>(time);
    reliveTime->SetText(std::to_string(reliveCD));
    reliveGo->SetActive(true);
    mask->SetFillAmount(1);
    CallEvery(1, &BattleLander::UpdateReliveTxt, 1);
    Skill->FreezeSkill();
}

void BattleLander::UpdateReliveTxt() {
    if (--reliveCD >= 1) return reliveTime->SetText(std::to_string(reliveCD));
    CancelCall(&BattleLander::UpdateReliveTxt);
    // Only the number goes away here. The shade and the frozen skill stay until ResumeHero is
    // called, so the count is for show and doesn't revive the hero.
    reliveGo->SetActive(false);
}

void BattleLander::ResumeHero() {
    reliveGo->SetActive(false);
    mask->SetFillAmount(0);
    Skill->ResumeSkill();
}

void BattleLander::HeroDie() {
    mask->SetFillAmount(1);
    for (const auto& part : {energyObj, HpObj, reliveGo}) part->SetActive(false);
    Skill->HeroDie();
}
