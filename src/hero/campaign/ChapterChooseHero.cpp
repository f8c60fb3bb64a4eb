#include "hero/campaign/ChapterChooseHero.h"

#include "content/AssetManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/canvas/UIRect.h"
#include "engine/controls/Toggle.h"
#include "engine/text/Text.h"
#include "gds/HeroCombo.h"
#include "gds/ServerConfig.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/Enemies.h"
#include "hero/campaign/ExpeditionTroopItem.h"
#include "hero/roster/HeroItemBaseInfoShow.h"
#include "hero/roster/combos/HeroComboTips.h"
#include "hero/titan/TitanModel.h"
#include "msg/titan.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"

BIND(ChapterChooseHero, chooseHeros, scrollView, troopItems, ownTroops, costPower, power, comboName, comboText,
     ovrenBtn, TargetTransForm, titanGo, titanToggle, sliderText, CheckTitanEng, ClickDeploy, OpenHelpUI, OnClickCombo)
TEMPLATES(ChapterChooseHero, "ExpeditionChooseHero")

namespace {

constexpr int kFirstMission = 101;
constexpr int kHelpPage = 58;

std::string KeyOf(int slot) { return PlayerPreferenceData::BattlHeroKey + std::to_string(slot); }

const Ref<Msg::TitanInfo>& Titan() { return Model<TitanModel>()->TitanData(); }

}  // namespace

void ChapterChooseHero::InitUIData(const Values& parameters) {
    mission = ExpeditionMissionManager::Instance()->GetDataByID(parameters[0].As<int>());
    costPower->SetText(std::to_string(mission->GetCostStrength()));
    FillCells(troopItems, Enemies::Of(*mission));
    FillCells(ownTroops, Enemies::Sum(mission->GetPlayerSoldier(), mission->GetPlayerSoldierNum()));
    ovrenBtn->ButtonGrayHandler.Add(this, &ChapterChooseHero::ShowGrayTips);
    for (const auto& slot : chooseHeros) slot->handlerItemData = {this, &ChapterChooseHero::UnSelectHero};
    AddEventHandler(EventName::HeroComboOneKeyGo, &ChapterChooseHero::AddComboHero);
    RegisterHandler();
    InitTitan();

    Model<ChapterModel>()->ClearAllSelectedDatas();
    if (!Model<PlayerInfoModel>()->GetFTE()) ChooseFormerTeam();
    scrollView->RegisterHandler({this, &ChapterChooseHero::ChooseHeroData});
    FillCells(scrollView, SortHeroes());
    Refresh();
}

void ChapterChooseHero::ChooseFormerTeam() {
    for (int slot = 0; slot < kTeam; ++slot) {
        const int hero = PlayerPreferenceData::GetIntFromPref(KeyOf(slot));
        if (Model<HeroModel>()->GetOwnHeroDataForId(hero)) Model<ChapterModel>()->AddSelectHeroId(hero);
    }
}

// The team first, then the strongest.
HeroModel::Heroes ChapterChooseHero::SortHeroes() const {
    HeroModel::Heroes heroes = Model<HeroModel>()->GetOwnHeroDatasByDuty(0);
    std::ranges::stable_sort(heroes, std::greater<>(), [](const auto& hero) { return hero->level; });
    std::ranges::stable_partition(
        heroes, [](const auto& hero) { return Model<ChapterModel>()->IsSelectedForHeroId(hero->heroId); });
    return heroes;
}

// ---- The team ----

void ChapterChooseHero::ChooseHeroData(Handle<BaseItemData> cell) {
    const auto hero = Cast<HeroItemBaseInfoShow>(cell)->GetHeroData();
    const auto chapters = Model<ChapterModel>();
    if (isStartPve || !hero) return;
    const auto& team = chapters->GetSelectHeroList();
    const auto chosen = std::ranges::find(team, hero->heroId);
    const bool isChosen = chosen == team.end();
    if (isChosen && chapters->GetSelectHeroCount() >= kTeam) return;
    ShowFlight(cell->Owner(), static_cast<int>(chosen - team.begin()), isChosen);
    isChosen ? chapters->AddSelectHeroId(hero->heroId) : chapters->UnSelectByHeroId(hero->heroId);
    Refresh();
}

void ChapterChooseHero::UnSelectHero(Handle<BaseItemData> slot) {
    const auto hero = Cast<HeroItemBaseInfoShow>(slot)->GetHeroData();
    if (isStartPve || !hero) return;
    Model<ChapterModel>()->UnSelectByHeroId(hero->heroId);
    Refresh();
}

void ChapterChooseHero::ShowFlight(const SceneObject& cell, int slot, bool isChosen) {
    UIManager::HeroCardFlightEffect(cell, chooseHeros.at(slot)->Owner(), TargetTransForm, isChosen,
                                    cell.GetComponent<HeroItemBaseInfoShow>()->GetHeroData());
}

void ChapterChooseHero::Refresh() {
    const auto& team = Model<ChapterModel>()->GetSelectHeroList();
    for (size_t slot = 0; slot < chooseHeros.size(); ++slot)
        chooseHeros[slot]->ChangeData(
            static_cast<int>(slot),
            slot < team.size() ? Value(Model<HeroModel>()->GetOwnHeroDataForId(team[slot])) : Value());
    scrollView->RefreshCellsInPlaying();
    RefreshCombo();
    ovrenBtn->SetButtonGray(team.empty(), AssetManager::Instance()->LoadGrayMat());

    const bool isEnough = GetPower() >= mission->GetNeedPower();
    power->SetText(LocalizationMgr::GetTextForKey(
        "UI.HeroPowerRecommend",
        {OvrenUtils::GetStringWithSpecialColor(GetPower(), isEnough ? "63CF8D" : "E0604F"), mission->GetNeedPower()}));
}

// Three who belong together, or who is still missing.
void ChapterChooseHero::RefreshCombo() {
    const auto& team = Model<ChapterModel>()->GetSelectHeroList();
    const auto combos = HeroModel::GetHerosPerhapsCombo(team);
    comboName->SetText(combos.empty() ? "" : LocalizationMgr::GetTextForKey(combos.front()->GetComboName()));
    if (combos.empty()) return comboText->SetText(LocalizationMgr::GetTextForKey("UI.NoComboYet"));
    std::string missing;
    for (const int id : combos.front()->GetHeroList()) {
        const auto hero = Model<HeroModel>()->GetHeroDataForId(id);
        if (!hero || std::ranges::count(team, id) > 0) continue;
        missing += (missing.empty() ? "" : ", ") + hero->GetHeroName();
    }
    comboText->SetText(missing.empty() ? HeroModel::DescribeCombo(*combos.front())
                                       : LocalizationMgr::GetTextForKey("UI.ComboNeeds", {missing}));
}

void ChapterChooseHero::OnClickCombo(Handle<SceneObject> button) {
    HeroComboTips::OpenFor(Model<ChapterModel>()->GetSelectHeroList(), HeroComboSource::pve, *button->Rect());
}

void ChapterChooseHero::AddComboHero(const Value& heroId) {
    if (Model<ChapterModel>()->GetSelectHeroCount() < kTeam) Model<ChapterModel>()->AddSelectHeroId(heroId.As<int>());
    Refresh();
}

int ChapterChooseHero::GetPower() const {
    int sum = titanToggle->IsOn() && Titan() ? Titan()->power : 0;
    for (const int id : Model<ChapterModel>()->GetSelectHeroList())
        if (const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(id)) sum += hero->GetCombateValue();
    return sum;
}

// ---- The titan ----

void ChapterChooseHero::InitTitan() {
    const bool isAwake = Titan() && Titan()->level > 0;
    titanGo->SetActive(isAwake && mission->GetTitanInBattle());
    if (isAwake) sliderText->SetText(LocalizationMgr::GetTextForKey("UI.TitanEnergy", {Titan()->energy}));
}

void ChapterChooseHero::CheckTitanEng(bool isOn) {
    if (isOn && Titan()->energy < ServerConfigManager::Instance()->GetTitanEnergyConsumptionPve()) {
        UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey("TitanEditingTips2")});
        titanToggle->SetOn(false);
    }
    Refresh();
}

// ---- Into the battle ----

void ChapterChooseHero::ShowGrayTips() { UIManager::ShowNoticeByLangueKey(ovrenBtn->grayTipTxt); }

void ChapterChooseHero::ClickDeploy() {
    if (GetPower() >= mission->GetNeedPower()) return StartBattle();
    UIManager::OpenConfirmPopupUI(
        {LocalizationMgr::GetTextForKey("Tips.ChallengeHardTips"), 0, LocalizationMgr::GetTextForKey("Btn.Confirm")},
        {this, &ChapterChooseHero::StartBattle});
}

void ChapterChooseHero::StartBattle() {
    if (isStartPve) return;
    const auto chapters = Model<ChapterModel>();
    const auto team = chapters->GetSelectHeroList();
    const auto combo = HeroModel::GetHerosCombo(team);
    chapters->titanInBattle = titanGo->IsActive() && titanToggle->IsOn();
    chapters->comboEffect.clear();
    if (combo)
        for (const auto& effect : combo->GetEffect())
            if (effect.size() > 1) chapters->comboEffect[effect[0]] += effect[1];

    const Msg::StartPve request{
        .expeditionId = mission->GetID(), .heros = team, .titanInBattle = chapters->titanInBattle};
    // The tutorial itself begins the first battle.
    if (const auto player = Model<PlayerInfoModel>(); player->GetFTE() && mission->GetID() == kFirstMission) {
        player->InExpeditionGuide = true;
        chapters->SetGuideData(MakeRef<Msg::StartPve>(request), mission);
        return SaveHeroDataToLocal(team);
    }
    isStartPve = true;
    AskServer(RouteName::StartPve, request, {this, [this, team] { Begin(team); }},
              {this, [this] { isStartPve = false; }});
}

void ChapterChooseHero::Begin(const std::vector<int32_t>& team) {
    SaveHeroDataToLocal(team);
    Model<ChapterModel>()->InitBattleData(mission);
    const std::string scene = mission->GetScene();
    CloseImmediate(true);
    UIManager::LoadSceneForName(scene);
}

void ChapterChooseHero::SaveHeroDataToLocal(const std::vector<int32_t>& team) {
    for (int slot = 0; slot < kTeam; ++slot)
        PlayerPreferenceData::SaveIntToPref(KeyOf(slot), slot < std::ssize(team) ? team[slot] : 0);
}

void ChapterChooseHero::OpenHelpUI() { OpenHelp(kHelpPage); }

Handle<BaseItemData> ChapterChooseHero::GetCellObject(const Value& heroId) {
    const auto& heroes = scrollView->GetCurDataList();
    const auto found = std::ranges::find_if(
        heroes, [&](const Value& hero) { return hero.As<Ref<HeroData>>()->heroId == heroId.As<int>(); });
    const auto cell =
        scrollView->ScrollToShowIndex(found == heroes.end() ? 0 : static_cast<int>(found - heroes.begin()));
    return cell ? cell->GetComponent<BaseItemData>() : nullptr;
}
