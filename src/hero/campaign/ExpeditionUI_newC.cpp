#include "hero/campaign/ExpeditionUI_newC.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/TopBar.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/GridLayout.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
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
#include "ui/widgets/ReuseGridLayoutGroup.h"
#include "ui/windows/UIManager.h"

BIND(ExpeditionUI_newC, GridMiddleWithData, ButtonLeft, ButtonRight, ButtonRightLock, HeroExploreObj, BgTween,
     HeroExploreRed, strength, OpenAddOLDetail, OpenHeroExplore, ClickLock, TurnLeft, TurnRight)

static constexpr float kGlide = 1000;       // so fast that the map opens on its chapter
static constexpr double kBesideWait = 0.1;  // seconds
static constexpr int kTutorialMission = 101, kCampaignGuide = 1403;

void ExpeditionUI_newC::InitUIData(const Values& parameters) {
    LimitScrolling();
    _needShowDetial = parameters[0].Or(-1);
    if (_needShowDetial > Model<ChapterModel>()->GetCurrentExpeditionId()) _needShowDetial = -1;
    HeroExploreObj->SetActive(Model<ChapterModel>()->IsOpenHeroExploreObj());
    RefreshStrength();

    // A page is as large as the screen, whatever its shape.
    const UIRect& view = *GridMiddleWithData->Owner().Parent()->Rect();
    GridMiddleWithData->GetComponent<GridLayout>()->SetCellSize(view.Size());
    GridMiddleWithData->updateChildrenCallback = {this, &ExpeditionUI_newC::UpdateChapter};
    GridMiddleWithData->Init(lastChapter_);
    firstChapter_ = ChooseChapter(_needShowDetial);
    GridMiddleWithData->SetStartIndex(firstChapter_ - 1, kGlide, /*anim=*/true,
                                      {this, &ExpeditionUI_newC::ShowTipsCallback}, 0, lastChapter_ - 1);

    const bool isFirstVisit = !Model<PlayerInfoModel>()->IsHaveGuide(kCampaignGuide) &&
                              Model<ChapterModel>()->GetCurrentExpeditionId() == kTutorialMission;
    BgTween->Owner().SetActive(isFirstVisit);
    if (isFirstVisit) StartRoutine(PlayFirstVisit());
}

// The land comes out of the dark. Its missions and the way back are left to the tutorial, where there is one.
Routine ExpeditionUI_newC::PlayFirstVisit() {
    const auto guide = GuideTypeManager::Instance()->GetDataByID(kCampaignGuide);
    const bool isLed = guide && Model<PlayerInfoModel>()->IsDoInitialGuide(*guide);
    if (isLed && TopBar::Current()) TopBar::Current()->HideBackButton();
    co_await Seconds(0.5);
    Tweener::Fade(BgTween, 0, 2);
    if (isLed)
        for (const auto& map : GetMaps()) map->HideDetail();
    co_await Seconds(1);
    co_await Until([] { return !GuideManager::IsInNewPlayerGuide(); });  // the one that has led him here
    OvrenTaskManager::Instance()->StartGuide({0}, kCampaignGuide, 0);
    co_await Seconds(1);
    BgTween->Owner().SetActive(false);
}

// The chapter of the first mission for which the main ship is too small cannot be reached.
void ExpeditionUI_newC::LimitScrolling() {
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    for (const auto& [id, mission] : ExpeditionMissionManager::Instance()->GetAllDataDict()) {
        if (mission->GetChapter() > lastChapter_ + 1) continue;  // a battle that stands on no map
        if (mission->GetNeedCityLevel() > ship) {
            shipLimit = mission->GetNeedCityLevel();
            lastChapter_ = std::max(1, mission->GetChapter() - 1);
            return;
        }
        lastChapter_ = std::max(lastChapter_, mission->GetChapter());
    }
}

int ExpeditionUI_newC::ChooseChapter(int mission) const {
    const int seen = UIManager::Instance()->LastExpedtion;
    const int current = Model<ChapterModel>()->GetCurrentExpeditionId();
    const bool isBack = mission < 0 && seen >= 0 && !Model<PlayerInfoModel>()->GetFTE();
    const int chapter = isBack ? seen + 1 : OvrenUtils::GetExpeditionChapterId(mission < 0 ? current : mission);
    return std::clamp(chapter, 1, lastChapter_);
}

void ExpeditionUI_newC::UpdateChapter(int index, Handle<SceneObject> cell) {
    const auto map = cell->GetComponent<ExpeditionUIChapterMap>();
    const int chapter = index + 1;
    map->CancelAllCalls();  // it may still wait to show another one
    const auto show = [map, chapter, mission = _needShowDetial] {
        map->Init(chapter, mission);
        const auto player = Model<PlayerInfoModel>();
        if (OvrenUtils::GetExpeditionChapterId(player->LastNeedGuideId) == chapter) player->CheckGuideFinishBattle();
    };
    // To draw a land takes a moment. So those beside the first one wait until that can be seen.
    if (IsDoneInit() || chapter == firstChapter_) return show();
    map->CallAfter(kBesideWait * chapter, show);
}

void ExpeditionUI_newC::ShowTipsCallback(Handle<SceneObject>) {
    _needShowDetial = -1;
    if (const auto map = GetMap()) map->ShowTips();
}

Handle<ExpeditionUIChapterMap> ExpeditionUI_newC::GetMap() const {
    const auto cell = GridMiddleWithData->GetCenterObject();
    return cell ? cell->GetComponent<ExpeditionUIChapterMap>() : nullptr;
}

std::vector<Handle<ExpeditionUIChapterMap>> ExpeditionUI_newC::GetMaps() const {
    return GridMiddleWithData->Owner().GetComponentsInChildren<ExpeditionUIChapterMap>();
}

Handle<BaseItemData> ExpeditionUI_newC::GetCellObject(const Value& missionId) {
    for (const auto& map : GetMaps())
        if (const auto node = map->GetGameChapter(missionId.As<int>())) return node;
    return nullptr;
}

void ExpeditionUI_newC::OnLateFrame() {
    const auto map = GetMap();
    if (!map) return;
    const bool isLast = map->Chapter() == lastChapter_;
    ButtonLeft->SetActive(map->Chapter() > 1);
    ButtonRight->SetActive(!isLast);
    ButtonRightLock->SetActive(isLast && shipLimit > 0);
}

void ExpeditionUI_newC::TurnLeft() { GridMiddleWithData->OnLeft(); }
void ExpeditionUI_newC::TurnRight() { GridMiddleWithData->OnRight(); }

void ExpeditionUI_newC::ClickLock() { UIManager::ShowNoticeByLangueKey("UI.MissionUnlockShipLevel", {shipLimit}); }

void ExpeditionUI_newC::OpenAddOLDetail() { AddExpeditionEnergyInfoUI::OpenForMissions(); }

void ExpeditionUI_newC::OpenHeroExplore() { UIManager::OpenMenuUI(UIName::UI_HeroExplore); }

void ExpeditionUI_newC::OnResume() {
    BaseUI::OnResume();
    RefreshStrength();
}

void ExpeditionUI_newC::RefreshStrength() {
    HeroExploreRed->SetActive(Model<HeroModel>()->IsShowCanHeroArchaeology() > 0);
    const auto& points = Model<PlayerInfoModel>()->GetStrengthData();
    strength->SetText(points ? fmt::format("{}/{}", points->curStrength, points->maxStrength) : "");
}

void ExpeditionUI_newC::OnDestroy() {
    if (const auto map = GetMap(); map && UIManager::Instance())
        UIManager::Instance()->LastExpedtion = map->Chapter() - 1;
    BaseUI::OnDestroy();
}
