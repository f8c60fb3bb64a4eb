#include "battle/screen/BattleLander.h"

#include "battle/field/BattleData.h"
#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/screen/DragUnit.h"
#include "battle/screen/SkillItem.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "events/tutorial/GuideManager.h"
#include "gds/Army.h"
#include "gds/FightSkill.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(BattleLander, heroIcon, qualityIcon, mask, armyCount, energy, titanStateTxt, reliveTime, energyObj, HpObj,
     reliveGo, Candown, titanIcon, landedTitan, QulityImages, heroRim, movePnl, heroObjs, titanObjs, armyObjs, hpImg,
     clickBtn, dragUnit, Skill, fearedSign, flyJoinTime, JoinBattle, DestroyBattleLander)

namespace {

// Ways in which a unit comes to the field: by a transport, by Kelvoss (a ship for heavy units) or on foot. Any other
// value means a landing pod.
enum EnterMode { kTransport = 2, kKelvoss = 4, kOnFoot = 5 };
constexpr float kDropTime = 1.2f;
constexpr float kCraftStays = 6;  // seconds until the craft that has brought the unit disappears

// Returns the model of the craft that brings the unit.
const char* CraftOf(int enterMode) {
    if (enterMode == kTransport) return "Unit_mod_transport";
    return enterMode == kKelvoss ? "Unit_mod_Kelvoss" : "ch_m_QX_DropPod_01_1";
}

Ref<Sprite> CardSprite(std::string_view name, const char* atlas = AssetManager::Atlas_BattleCommon) {
    return AssetManager::Instance()->LoadSpriteFromAtlas(name, atlas);
}

// States of the titan's card. The names of its texts and pictures end with these numbers.
enum TitanState { kTitanWaits = 1, kTitanIsReady = 2, kTitanHasCome = 3 };
// Up to this level of the titan, the player is told to tap the titan's card.
constexpr int kNewTitan = 2;

}  // namespace

// ---- The unit on the card ----

void BattleLander::OnCreate() {
    for (const auto& part : {HpObj, reliveGo}) part->SetActive(false);
    mask->Owner().SetActive(false);
    OvrenEventManager::RegisterMessage(EventName::Update_EnergyNum, this, &BattleLander::UpdateEnergyNum);
}

void BattleLander::InitData(const Ref<::BattleUnit>& unit) {
    battleUnit = unit;
    isLanded = false;
    dragUnit->rtsManager = RTSManager;
    dragUnit->DragHandler = {this, &BattleLander::InitBattleLander};
    dragUnit->useTf->SetActive(true);
    energyObj->SetActive(true);
    for (const auto& part : heroObjs) part->SetActive(unit->isHero);
    for (const auto& part : titanObjs) part->SetActive(unit->isTitan);
    for (const auto& part : armyObjs) part->SetActive(!unit->isHero);
    movePnl->SetActive(!unit->isTitan);
    heroRim->SetActive(unit->isHero || unit->isTitan);
    unit->isHero ? ShowHero() : unit->isTitan ? ShowTitan() : ShowTroop();
    energy->SetText(std::to_string(useEnergy));
    DoNotUseLander();
    useEnergyCallBack(0);  // spends nothing, but makes the screen send the current energy to all cards
}

template <class Row>
void BattleLander::ShowRow(const Row& row, const char* atlas) {
    useEnergy = row.GetUnitEnergyConsumption();
    enterMode = row.GetEnterMode();
    dragIcon = row.GetDragEffName();
    heroIcon->SetSprite(CardSprite(row.GetIcon(), atlas));
}

void BattleLander::ShowTroop() {
    const auto row = ArmyManager::Instance()->GetDataByID(battleUnit->id);
    ShowRow(*row, AssetManager::Atlas_Unit);
    ShowFirst(QulityImages, 0);
    qualityIcon->SetSprite(HeroModel::GetHeroQulityIcon(row->GetQuality()));
    armyCount->SetText(OvrenUtils::CovrtToCountName(battleUnit->count));
    playedSound = fmt::format("card_played_{}", row->GetUnitType());
}

void BattleLander::ShowHero() {
    ShowRow(*HeroNewManager::Instance()->GetDataByID(battleUnit->id), AssetManager::Atlas_Hero);
    const auto hero = Model<HeroModel>()->GetHeroDataForId(battleUnit->id);
    qualityIcon->Owner().SetActive(bool(hero));  // a hero of somebody else has no frame
    if (hero) {
        heroIcon->SetSprite(hero->GetIcon());
        qualityIcon->SetSprite(hero->GetHeroQulityIcon());
    }
    ShowQualitySteps(QulityImages, hero.Get());
}

void BattleLander::ShowTitan() {
    ShowRow(*HeroNewManager::Instance()->GetDataByID(battleUnit->id), AssetManager::Atlas_Hero);
    for (const auto& picture : {heroIcon, landedTitan}) Model<TitanModel>()->ShowOwnIcon(picture);
    useEnergy = 0;
    qualityIcon->SetSprite(CardSprite("Hero_rim_BQ5"));
    for (const auto& pip : QulityImages) pip->SetSprite(CardSprite("Hero_deco_Q5", AssetManager::Atlas_Common));
}

// ---- Whether the unit can be landed ----

void BattleLander::CanUseLander() {
    if (isLanded || !isStartBattle) return;
    dragUnit->SetEnabled(true);
    SetClickButton(true);
    Candown->SetActive(true);
}

void BattleLander::DoNotUseLander() {
    dragUnit->SetEnabled(false);
    SetClickButton(isStartBattle && !isLanded && energyNumFlag);  // a tap is answered, too, if only energy is missing
    Candown->SetActive(false);
}

void BattleLander::SetClickButton(bool canClick) { clickBtn->SetActive(canClick); }

void BattleLander::UpdateEnergyNum(const Value& fill) {
    if (!battleUnit || battleUnit->isTitan) return;
    currentEnergyNum = static_cast<int>(fill.As<float>() * 10);
    energyNumFlag = useEnergy > currentEnergyNum;
    mask->SetFillAmount(energyNumFlag ? 1 - static_cast<float>(currentEnergyNum) / static_cast<float>(useEnergy) : 0);
    energyNumFlag ? DoNotUseLander() : CanUseLander();
}

// Shows how much energy is missing for landing the unit, and enables the card when the energy suffices. Growing energy
// sends no event, so each frame checks it.
void BattleLander::OnFrame() {
    const auto screen = energyNumFlag && RTSManager ? RTSManager->GetBattleObject() : nullptr;
    if (!screen || !screen->GetStartBattleFlag()) return;
    if (currentEnergyNum >= useEnergy) {
        mask->SetFillAmount(0);
        energyNumFlag = false;
        return CanUseLander();
    }
    mask->SetFillAmount(mask->FillAmount() -
                        Clock::DeltaTime() / (screen->GetEnergyTime() * static_cast<float>(useEnergy)));
    currentEnergyNum = screen->GetCurrentEnergyNum();
}

void BattleLander::StartUpdateTitanCd() {
    CancelCall(&BattleLander::UpdateTitanCd);
    reliveCD = ServerConfigManager::Instance()->GetTitanDropTime();
    ShowTitanState(kTitanWaits);
    CallEvery(1, &BattleLander::UpdateTitanCd, 1);
    SetBattleStart();
}

void BattleLander::UpdateTitanCd() {
    if (--reliveCD >= 1) return ShowTitanState(kTitanWaits);
    CancelCall(&BattleLander::UpdateTitanCd);
    ShowTitanState(kTitanIsReady);
    AudioManager::PlaySfx("hero_appears");
    const auto& titan = Model<TitanModel>()->TitanData();
    if (titan && titan->level <= kNewTitan) UIManager::ShowNoticeByLangueKey("TitanPVETips0");
    CanUseLander();
}

void BattleLander::ShowTitanState(int state) {
    static constexpr const char* kTexts[] = {"TitanPVETips1", "TitanPVETips2", "TitanPVETips3"};
    static constexpr const char* kPictures[] = {"Battle_titan_bg_01", "Battle_titan_bg_02", "Battle_titan_bg_03"};
    titanStateTxt->SetText(LocalizationMgr::GetTextForKey(kTexts[state - 1], {reliveCD}));
    titanIcon->SetSprite(CardSprite(kPictures[state - 1]));
    reliveTime->SetText(std::to_string(reliveCD));
    reliveGo->SetActive(state == kTitanWaits);
}

// ---- Landing ----

void BattleLander::JoinBattle() {
    // Ends the drag that began with this touch, because the card's button has received the touch as a tap.
    dragUnit->EndGesture();
    if (GuideManager::LeadsBattle()) return;
    if (energyNumFlag) return SkillItem::RefuseTap(energyObj);
    JoinBattleInNewPlay(battleUnit->isTitan ? RTSManager->GetTitanPosition() : RTSManager->GetLanderPosition());
}

void BattleLander::JoinBattleInNewPlay(Vector3 position) {
    InitBattleLander(position);
    RTSManager->StartRoutine(OvrenLocalEventLogManager::RecordFPS("pveFPS"));
}

void BattleLander::InitBattleLander(Vector3 position) {
    if (std::exchange(isLanded, true)) return;
    DoNotUseLander();
    useEnergyCallBack(useEnergy);
    InitEnterMode(position);
    AudioManager::SilenceShots(/*seconds=*/0.25, /*softFor=*/0.5);  // the player's order must be heard in any melee
    // Many cards are played in a fight, so each repetition is a little softer.
    AudioManager::PlayFXSound(
        {.soundName = playedSound, .soundPath = AssetManager::SFX_Sound_Path, .wearsOff = true, .wear = 1});
    initPosition = position;
    battleUnit->isHero ? PutHeroModel() : dragUnit->useTf->SetActive(false);
    if (battleUnit->isTitan) ShowTitanState(kTitanHasCome);
    if (enterMode == kOnFoot) return StartBattle();
    CallAfter(enterMode == kTransport ? flyJoinTime : kDropTime, &BattleLander::StartBattle);
}

void BattleLander::InitEnterMode(Vector3 position) {
    if (enterMode == kOnFoot) return;
    dropPodGo = BattleNames::Create(CraftOf(enterMode), AssetManager::Lanceguard_Model_Path);
    if (!dropPodGo) return;
    dropPodGo->SetPosition({position.x, 0, position.z});
    dropPodGo->DestroyAfter(kCraftStays);
    // The sound of a troop's card includes its craft.
    if (battleUnit->isHero) AudioManager::PlayPVEFXSound(AudioManager::dropSoundName, position);
}

void BattleLander::DestroyBattleLander() {
    if (dropPodGo) dropPodGo->DestroyNow();
}

void BattleLander::StartBattle() {
    RTSManager->LoadAttackTroopsByTeamIndex(battleUnit->teamIndex, initPosition);
    const auto screen = RTSManager->GetBattleObject();
    const auto action = battleUnit->isTitan  ? Msg::PveActionType::CallTitan
                        : battleUnit->isHero ? Msg::PveActionType::CallHero
                                             : Msg::PveActionType::CallSoldier;
    screen->AddBattleAction(action, battleUnit->id);
    if (battleUnit->isHero)
        InitHeroSkill();
    else if (!battleUnit->isTitan && !Model<ChapterModel>()->IsDestoryTroopLander())
        InitData(screen->GetWaitUnitToBattle(battleUnit));
}

// ---- The card of a hero who is on the field ----

void BattleLander::PutHeroModel() {
    isLanded = true;
    energyNumFlag = false;
    DoNotUseLander();
}

void BattleLander::InitHeroSkill() {
    OvrenEventManager::UnRegisterMessage(EventName::Update_EnergyNum, this, &BattleLander::UpdateEnergyNum);
    energyObj->SetActive(false);
    HpObj->SetActive(true);
    Skill->InitSkill(battleUnit->id);
}

void BattleLander::UpdateHPVal(float val) { hpImg->SetFillAmount(val); }

void BattleLander::FreezeHero(float rt) {
    if (battleUnit->isTitan) return;
    CancelCall(&BattleLander::UpdateReliveTxt);
    reliveCD = static_cast<int>(rt);
    reliveTime->SetText(std::to_string(reliveCD));
    reliveGo->SetActive(true);
    CallEvery(1, &BattleLander::UpdateReliveTxt, 1);
    if (!Skill->FightSkill()) return;
    OvrenEventManager::SendMessage(EventName::End_DragSkill, Skill->FightSkill()->GetID());
    Skill->FreezeSkill();
}

void BattleLander::UpdateReliveTxt() {
    if (--reliveCD >= 1) return reliveTime->SetText(std::to_string(reliveCD));
    CancelCall(&BattleLander::UpdateReliveTxt);
    reliveGo->SetActive(false);
}

void BattleLander::ResumeHero() { Skill->ResumeSkill(); }

void BattleLander::HeroDie() {
    UIManager::SetButtonInteractable(&Owner(), false);
    for (const auto& part : {energyObj, HpObj}) part->SetActive(false);
    Skill->HeroDie();
}
