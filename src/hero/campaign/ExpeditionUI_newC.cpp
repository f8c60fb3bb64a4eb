#include "hero/campaign/ExpeditionUI_newC.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/CityTask.h"
#include "city/screen/TopBar.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/GridLayout.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/GuideType.h"
#include "hero/campaign/AddExpeditionEnergyInfoUI.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/ExpeditionUIChapterMap.h"
#include "hero/campaign/GameChapter.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/MissionRules.h"
#include "ui/widgets/RedTipShow.h"
#include "ui/widgets/ReuseGridLayoutGroup.h"
#include "ui/windows/OvrenUIAdaptationForSafeArea.h"
#include "ui/windows/UIManager.h"
#include "world/features/RaderModel.h"

BIND(ExpeditionUI_newC, ChapterMapsBack, ChapterMapsMiddle, ChapterMapsFront, GridBack, GridMiddleWithData, GridFront,
     GridTop, Scroll, StartFactor, WithStartAnimation, ButtonLeft, ButtonRight, ButtonRightLock, HeroExploreObj,
     BgTween, HeroExploreRed, strength, task, OpenAddOLDetail, OpenHeroExplore, ClickLock, TurnLeft, TurnRight)

// Number of pages to each side of the first one if the chapters repeat without end.
static constexpr int kEndless = 99999;
static constexpr float kBeforeEdge = 10;  // distance from the end of the map at which its arrow disappears
// Seconds after the window opens until the lands beside the visible one are drawn.
static constexpr double kBesideWait = 0.3;
static constexpr int kCampaignGuide = 1403;
// Seconds after the window opens until its music begins. Most players leave for a mission sooner: they hear the city's
// music go on, or a victory's fanfare ring out, instead of the first bars of another piece.
static constexpr double kMusicWaits = 7;
// The calm voices of each chapter's fights
static constexpr std::string_view kMusic[] = {
    "bgm_war_2_calm", "bgm_war_3_calm",     "bgm_war_4_calm",      "bgm_war_works_calm", "bgm_war_gate_calm",
    "bgm_war_5_calm", "bgm_war_fires_calm", "bgm_war_winter_calm", "bgm_war_court_calm", "bgm_war_5_calm"};

void ExpeditionUI_newC::InitUIData(const Values& parameters) {
    // The pages get the size of this view. So the view is fitted into the screen's safe area before the pages are
    // created.
    Scroll->GetComponent<OvrenUIAdaptationForSafeArea>()->Adaptate();
    const int current = Model<ChapterModel>()->GetCurrentExpeditionId();
    _needShowDetial = parameters[0].Or(-1);
    if (_needShowDetial > current) _needShowDetial = -1;
    // If the game was closed after a victory, the guide that follows the victory is still due.
    if (const auto player = Model<PlayerInfoModel>(); player->LastNeedGuideId == 0)
        player->CheckGuideFinishBattle(current - 1);
    ChapterMaps.assign(ChapterMapsMiddle.size(), nullptr);
    HeroExploreObj->SetActive(false);
    ShowReward();
    RefreshStrength();
    CallEvery(1, &ExpeditionUI_newC::RefreshStrength, 1);  // stamina regenerates by itself

    InitLayer(*GridBack, ChapterMapsBack.size(), &ExpeditionUI_newC::UpdateChildrenCallback_back);
    InitLayer(*GridMiddleWithData, ChapterMaps.size(), &ExpeditionUI_newC::UpdateChildrenCallback_middle);
    InitLayer(*GridFront, ChapterMapsFront.size(), &ExpeditionUI_newC::UpdateChildrenCallback_front);
    InitLayer(*GridTop, ChapterMaps.size(), &ExpeditionUI_newC::UpdateChildrenCallback_top);
    LimitScrolling();
    CheckFirstVisit();
    CallAfter(kMusicWaits, &ExpeditionUI_newC::PlayMusic);
}

void ExpeditionUI_newC::PlayMusic() {
    if (Model<RaderModel>()->IsPlayerAttack()) return;  // the music of an attack goes on
    const int chapter = OvrenUtils::GetExpeditionChapterId(Model<ChapterModel>()->GetCurrentExpeditionId());
    AudioManager::SetHigherBgm(kMusic[(chapter - 1) % std::size(kMusic)]);
}

void ExpeditionUI_newC::OnExit() {
    const bool isMusicDue = IsCallPending(&ExpeditionUI_newC::PlayMusic);
    BaseUI::OnExit();
    if (!isMusicDue) AudioManager::ClearHigherBgm();
}

// If the last victory has completed the current task, the player can take its reward here, and go on to the next task.
void ExpeditionUI_newC::ShowReward() {
    const auto current = Model<TaskModel>()->GetCityTaskTips();
    const bool isLed = Model<PlayerInfoModel>()->GetFTE() || GuideManager::IsInNewPlayerGuide();
    if (!isLed && current && current->state == TaskState::Done)
        task->InitTaskTips();
    else
        task->Owner().DestroyNow();
}

void ExpeditionUI_newC::CheckFirstVisit() {
    const int current = Model<ChapterModel>()->GetCurrentExpeditionId();
    const bool isFirstVisit = !Model<PlayerInfoModel>()->IsHaveGuide(kCampaignGuide) && current == kFirstMission;
    BgTween->Owner().SetActive(isFirstVisit);
    if (isFirstVisit) firstVisit_ = StartRoutine(PlayFirstVisit());
}

// Fades in the land. If the tutorial leads the player, the missions and the back button stay hidden until the tutorial
// shows them.
Routine ExpeditionUI_newC::PlayFirstVisit() {
    const auto guide = GuideTypeManager::Instance()->GetDataByID(kCampaignGuide);
    const bool isLed = guide && Model<PlayerInfoModel>()->IsDoInitialGuide(*guide);
    if (isLed && TopBar::Current()) TopBar::Current()->HideBackButton();
    co_await Seconds(0.5);
    Tweener::Fade(BgTween, 0, 2);
    if (isLed)
        for (const auto& map : GetMaps()) map->HideDetail();
    co_await Seconds(1);
    // Waits until no other guide is running and no mission's window is open.
    co_await Until([this] { return !GuideManager::IsInNewPlayerGuide() && UIManager::GetCurrentUI().Get() == this; });
    OvrenTaskManager::Instance()->StartGuide({0}, kCampaignGuide, 0);
    co_await Seconds(1);
    BgTween->Owner().SetActive(false);
}

// ---- First page and limits

// Sets how far the map can be scrolled. It ends before the chapter of the first mission that the main ship's level
// doesn't allow. If there is no such mission, the first chapter follows the last.
void ExpeditionUI_newC::LimitScrolling() {
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    const auto& missions = ExpeditionMissionManager::Instance()->GetAllDataDict();
    const auto locked =
        std::ranges::find_if(missions, [=](const auto& row) { return row.second->GetNeedCityLevel() > ship; });
    int minIndex = -kEndless, maxIndex = kEndless;
    currentIndex_ = CurrentIndex();
    StartIndex = ChooseStartIndex();
    if (locked != missions.end()) {
        const int lastIndex = std::max(locked->second->GetChapter() - 2, 0);
        shipLimit = locked->second->GetNeedCityLevel();
        StartIndex = std::min(StartIndex, lastIndex);
        minIndex = -StartIndex;
        maxIndex = lastIndex - StartIndex;
    }
    OvrenDebug::Log(fmt::format("StartIndex :{}", StartIndex));
    OvrenDebug::Log(fmt::format("minIndex: {}  maxIndex: {}", minIndex, maxIndex));
    GridBack->SetStartIndex(0, StartFactor, WithStartAnimation, {this, &ExpeditionUI_newC::ShowTipsCallback}, minIndex,
                            maxIndex);
    BackMin = Scroll->Width() * static_cast<float>(minIndex);
    BackMax = Scroll->Width() * static_cast<float>(maxIndex);
}

int ExpeditionUI_newC::ChooseStartIndex() const {
    const auto isOnMap = [this](int index) { return index < std::ssize(ChapterMaps); };
    if (_needShowDetial >= 0) {
        const int wanted = std::max(1, OvrenUtils::GetExpeditionChapterId(_needShowDetial)) - 1;
        return isOnMap(wanted) ? wanted : StartIndex;
    }
    if (const int seen = UIManager::Instance()->LastExpedtion; seen >= 0 && !Model<PlayerInfoModel>()->GetFTE())
        return seen;
    return currentIndex_;
}

// Returns the index of the current mission's chapter, or of the one before if the main ship's level doesn't allow it
// yet.
int ExpeditionUI_newC::CurrentIndex() {
    const auto current =
        ExpeditionMissionManager::Instance()->GetDataByID(Model<ChapterModel>()->GetCurrentExpeditionId());
    if (!current) return 0;
    const bool needsShip = Model<BuildingInfoModel>()->GetShipLevel() < current->GetNeedCityLevel();
    return std::max(current->GetChapter() - (needsShip ? 2 : 1), 0);
}

void ExpeditionUI_newC::OnLateFrame() {
    const float x = GridBack->Owner().Rect()->AnchoredPosition().x;
    const bool isAtLock = x < kBeforeEdge - BackMax;
    ButtonLeft->SetActive(x <= -kBeforeEdge - BackMin);
    ButtonRight->SetActive(!isAtLock);
    ButtonRightLock->SetActive(isAtLock);
}

// ---- The layers

// Creates the pages of one of the map's layers. In a layer that moves faster than the chapters' lands, each page is
// wider than the screen by the same factor, so that it stays with its chapter.
void ExpeditionUI_newC::InitLayer(ReuseGridLayoutGroup& grid, size_t count, FillCell fill) {
    grid.GetComponent<GridLayout>()->SetCellSize(Scroll->Size() * Vector2(grid.Factor, 1));
    grid.updateChildrenCallback = {this, fill};
    grid.Init(static_cast<int>(count));
}

// Returns the index of the chapter that a page shows. The map opens with page 0, which shows the chapter StartIndex.
size_t ExpeditionUI_newC::ChapterIndexOf(int page) const { return (page + StartIndex) % ChapterMaps.size(); }

// Fills a page with a copy of the template `name`. If the page is wider than the view, the copy is moved, so that it is
// in the middle of the view when the page's chapter is.
Handle<SceneObject> ExpeditionUI_newC::FillPage(const Handle<SceneObject>& cell, const std::string& name) const {
    while (!cell->Children().empty()) cell->Child(0)->DestroyNow();
    const auto page = AssetManager::Instance()->LoadPrefab(name)->Instantiate(cell);
    const Vector2 toMiddle((Scroll->Width() - cell->Rect()->Width()) / 2, 0);
    page->Rect()->SetAnchoredPosition(page->Rect()->AnchoredPosition() + toMiddle);
    return page;
}

void ExpeditionUI_newC::UpdateChildrenCallback_back(int index, Handle<SceneObject> cell) {
    cell->GetComponent<Image>()->SetOverrideSprite(AssetManager::Instance()->LoadSprite(
        ChapterMapsBack.at(ChapterIndexOf(index)), AssetManager::UISprite_Path_Expedition));
}

void ExpeditionUI_newC::UpdateChildrenCallback_middle(int index, Handle<SceneObject> cell) {
    const size_t slot = ChapterIndexOf(index);
    const auto map = FillPage(cell, ChapterMapsMiddle[slot])->GetComponent<ExpeditionUIChapterMap>();
    ChapterMaps[slot] = map;
    // Drawing a chapter's land takes a moment. So only the visible land is drawn when the window opens, and the lands
    // beside it follow a little later.
    if (index == 0 || IsDoneInit())
        InitChapter(*map);
    else
        map->CallAfter(kBesideWait, [this, map] { InitChapter(*map); });
}

void ExpeditionUI_newC::InitChapter(ExpeditionUIChapterMap& map) {
    map.Init(_needShowDetial);
    const auto player = Model<PlayerInfoModel>();
    if (OvrenUtils::GetExpeditionChapterId(player->LastNeedGuideId) == map.Chapter()) player->CheckGuideFinishBattle();
    RefreehHeroExploreBtnState();
}

void ExpeditionUI_newC::UpdateChildrenCallback_front(int index, Handle<SceneObject> cell) {
    FillPage(cell, ChapterMapsFront.at(ChapterIndexOf(index)));
}

void ExpeditionUI_newC::UpdateChildrenCallback_top(int index, Handle<SceneObject> cell) {
    const auto title = FillPage(cell, "ExpeditionChapterName")->FindInside("ChapterName")->GetComponent<Text>();
    title->SetText(Word(fmt::format("Chapter{}Name", ChapterIndexOf(index) + 1)));
}

void ExpeditionUI_newC::ShowTipsCallback(Handle<SceneObject> cell) {
    _needShowDetial = -1;
    if (const auto map = ChapterMaps.at(StartIndex); cell && map) map->ShowTips();
}

std::vector<Handle<ExpeditionUIChapterMap>> ExpeditionUI_newC::GetMaps() const {
    return GridMiddleWithData->Owner().GetComponentsInChildren<ExpeditionUIChapterMap>();
}

Handle<BaseItemData> ExpeditionUI_newC::GetCellObject(const Value& missionId) {
    const auto slot = static_cast<size_t>(OvrenUtils::GetExpeditionChapterId(missionId.As<int>()) - 1);
    if (slot >= ChapterMaps.size() || !ChapterMaps[slot]) return nullptr;
    return ChapterMaps[slot]->GetGameChapter(missionId.As<int>());
}

void ExpeditionUI_newC::ScrollToCell(const Value& missionId) {
    GridBack->GlideToLine(OvrenUtils::GetExpeditionChapterId(missionId.As<int>()) - 1 - StartIndex);
}

// ---- The window's buttons

void ExpeditionUI_newC::TurnLeft() { GridBack->OnLeft(); }
void ExpeditionUI_newC::TurnRight() { GridBack->OnRight(); }
void ExpeditionUI_newC::ClickLock() { UIManager::ShowNoticeByLangueKey("UI.MissionUnlockShipLevel", {shipLimit}); }

void ExpeditionUI_newC::OpenAddOLDetail() { AddExpeditionEnergyInfoUI::OpenForMissions(); }

void ExpeditionUI_newC::OpenHeroExplore() { UIManager::OpenMenuUI(UIName::UI_HeroExplore); }

void ExpeditionUI_newC::OnResume() {
    BaseUI::OnResume();
    RefreehHeroExploreBtnState();
    RefreshStrength();
    // If another window interrupts the animation of the first visit, the animation starts again.
    if (BgTween->Owner().IsActive() && !IsRoutineRunning(firstVisit_)) CheckFirstVisit();
}

void ExpeditionUI_newC::RefreehHeroExploreBtnState() {
    HeroExploreObj->SetActive(Model<ChapterModel>()->IsOpenHeroExploreObj());
    HeroExploreRed->ShowTips(Model<HeroModel>()->IsShowCanHeroArchaeology());
}

void ExpeditionUI_newC::RefreshStrength() {
    const auto& points = Model<PlayerInfoModel>()->GetStrengthData();
    strength->SetText(points ? OvrenUtils::OutOf(points->curStrength, points->maxStrength) : "");
}

void ExpeditionUI_newC::OnDestroy() {
    const auto cell = GridMiddleWithData->GetCenterObject();
    const auto map = cell ? cell->GetComponentInChildren<ExpeditionUIChapterMap>(true) : nullptr;
    // A player who has stayed with the current mission's land also follows the campaign into the next land.
    const int seen = map && map->Chapter() - 1 != currentIndex_ ? map->Chapter() - 1 : -1;
    if (map && UIManager::Instance()) UIManager::Instance()->LastExpedtion = seen;
    // A change of scene destroys the window without closing it. A battle goes on with the music.
    const bool isLeft = UIManager::Instance() && !IsLeaving() && !Model<ChapterModel>()->StarBattleFlag;
    if (isLeft && AudioManager::Instance()) AudioManager::ClearHigherBgm();
    BaseUI::OnDestroy();
}
