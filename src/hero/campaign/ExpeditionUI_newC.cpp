#include "hero/campaign/ExpeditionUI_newC.h"

#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/GridLayout.h"
#include "engine/canvas/UIRect.h"
#include "engine/text/Text.h"
#include "hero/campaign/AddExpeditionEnergyInfoUI.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/ExpeditionUIChapterMap.h"
#include "hero/campaign/GameChapter.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/widgets/ReuseGridLayoutGroup.h"
#include "ui/windows/HasWindow.h"
#include "ui/windows/UIManager.h"

BIND(ExpeditionUI_newC, GridMiddleWithData, ButtonLeft, ButtonRight, ButtonRightLock, HeroExploreObj, HeroExploreRed,
     strength, OpenAddOLDetail, OpenHeroExplore, ClickLock, TurnLeft, TurnRight)

static constexpr float kGlide = 1000;       // so fast that the map opens on its chapter
static constexpr double kBesideWait = 0.1;  // seconds

void ExpeditionUI_newC::InitUIData(const Values& parameters) {
    LimitScrolling();
    missionToShow_ = parameters[0].Or(0);
    if (missionToShow_ > Model<ChapterModel>()->GetCurrentExpeditionId()) missionToShow_ = 0;
    HeroExploreObj->SetActive(Model<ChapterModel>()->IsOpenHeroExploreObj());
    RefreshStrength();

    // A page is as large as the screen, whatever its shape.
    const UIRect& view = *GridMiddleWithData->Owner().Parent()->Rect();
    GridMiddleWithData->GetComponent<GridLayout>()->SetCellSize(view.Size());
    GridMiddleWithData->updateChildrenCallback = {this, &ExpeditionUI_newC::UpdateChapter};
    GridMiddleWithData->Init(lastChapter_);
    firstChapter_ = ChooseChapter(missionToShow_);
    GridMiddleWithData->SetStartIndex(firstChapter_ - 1, kGlide, /*anim=*/true,
                                      {this, &ExpeditionUI_newC::ShowTipsCallback}, 0, lastChapter_ - 1);
}

// Chapters open with the main ship.
void ExpeditionUI_newC::LimitScrolling() {
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    const auto first = [](int chapter) {
        return ExpeditionMissionManager::Instance()->GetDataByID(OvrenUtils::GetExpeditionIdForChapter(chapter, 1));
    };
    lastChapter_ = 1;
    for (auto next = first(2); next && next->GetNeedCityLevel() <= ship; next = first(lastChapter_ + 1)) ++lastChapter_;
    const auto locked = first(lastChapter_ + 1);
    shipLimit = locked ? locked->GetNeedCityLevel() : 0;
}

int ExpeditionUI_newC::ChooseChapter(int mission) const {
    const int seen = UIManager::Instance()->LastExpedtion;
    const int current = Model<ChapterModel>()->GetCurrentExpeditionId();
    const bool isBack = mission == 0 && seen >= 0 && !Model<PlayerInfoModel>()->GetFTE();
    const int chapter = isBack ? seen + 1 : OvrenUtils::GetExpeditionChapterId(mission > 0 ? mission : current);
    return std::clamp(chapter, 1, lastChapter_);
}

void ExpeditionUI_newC::UpdateChapter(int index, Handle<SceneObject> cell) {
    const auto map = cell->GetComponent<ExpeditionUIChapterMap>();
    const int chapter = index + 1;
    // To draw a land takes a moment. So those beside the first one wait until that can be seen.
    if (IsDoneInit() || chapter == firstChapter_) return map->Init(chapter);
    map->CallAfter(kBesideWait * chapter, [map, chapter] { map->Init(chapter); });
}

void ExpeditionUI_newC::ShowTipsCallback(Handle<SceneObject>) {
    const auto map = GetMap();
    const auto player = Model<PlayerInfoModel>();
    if (missionToShow_ > 0)
        map->ShowTips(std::exchange(missionToShow_, 0));
    else
        map->ShowNews();
    if (player->LastNeedGuideId / 100 == map->Chapter()) player->CheckGuideFinishBattle();
}

Handle<ExpeditionUIChapterMap> ExpeditionUI_newC::GetMap() const {
    const auto cell = GridMiddleWithData->GetCenterObject();
    return cell ? cell->GetComponent<ExpeditionUIChapterMap>() : nullptr;
}

Handle<BaseItemData> ExpeditionUI_newC::GetCellObject(const Value& missionId) {
    const auto map = GetMap();
    return map ? map->GetGameChapter(missionId.As<int>()) : nullptr;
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

void ExpeditionUI_newC::OpenAddOLDetail() {
    UIManager::OpenMenuUI(UIName::UI_AddExpeditionEnergy_win, {AddExpeditionEnergyInfoUI::Missions});
}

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
