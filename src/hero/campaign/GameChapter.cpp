#include "hero/campaign/GameChapter.h"

#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/device/Screen.h"
#include "hero/campaign/Enemies.h"
#include "hero/campaign/ExpeditionDetailUI.h"
#include "hero/offices/exploration/HeroExploreDetailInfo.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(GameChapter, chapterId, partId, closed, partName, icon, lockGo, stars, plate, currentPlate, beforeLine, afterLine)

namespace {

constexpr float kSmallName = 0.93f;  // scale of names, except for the current mission and for bosses
// Seconds until the line to a new mission begins to grow, and for which it then grows.
constexpr float kFirstWait = 0.7f, kWay = 1;
constexpr float kGrowingLine = 25;   // width of the line that grows towards a new mission
constexpr float kRoomForFlag = 300;  // height that the flag of the current mission needs above the mission, in pixels

Handle<SceneObject> MakeEffect(const char* name, SceneObject& under) {
    return AssetManager::Instance()->LoadPrefab(name, AssetManager::Art_UIEffect_Path)->Instantiate(&under);
}

}  // namespace

int GameChapter::Eid() const { return OvrenUtils::GetExpeditionIdForChapter(chapterId, partId); }

ChapterModel::Mission GameChapter::GetMission() const {
    return Model<ChapterModel>()->GetPartForChapterId(chapterId, partId);
}

void GameChapter::ComeFrom(GameChapter& before) {
    const Vector2 way(Owner().LocalPosition() - before.Owner().LocalPosition());
    beforeLine->Owner().SetLocalPosition(Vector3(-way, 0));
    beforeLine->Owner().SetLocalAngles({0, 0, std::atan2(way.y, way.x) / kDegrees});
    beforeLine->Owner().Rect()->SetWidth(glm::length(way));
}

// ---- State

void GameChapter::ChangeData(int, const Value&) {
    StopGrowing();  // this object may have shown another mission before, whose line is still growing
    const auto chapters = Model<ChapterModel>();
    const int eid = Eid(), currentId = chapters->GetCurrentExpeditionId();
    const int opensAt = GetType() == ExpeditionMissionType::HeroArchaeology ? GetMission()->GetNextChapter() : -1;
    Owner().SetActive(eid < currentId || currentId >= opensAt);
    if (!Owner().IsActive()) return;
    isShowGray = eid >= currentId && chapters->CountStars(eid) == 0;
    if (IsRematch(eid)) return InitState(/*isCurrent=*/chapters->CountStars(eid) == 0);
    if (currentId != eid && currentId != opensAt) return InitState(/*isCurrent=*/false);
    if (!isShowGray || !PlayerPreferenceData::IsShowHeroArchaeologyEffect(eid)) return InitState(/*isCurrent=*/true);
    PlayerPreferenceData::SetShowHeroArchaeologyEffect(eid);
    ActiveEffect();
}

void GameChapter::InitState(bool isCurrent) {
    const int type = GetType();
    const bool isReached = isCurrent || !isShowGray,
               isFight = type == ExpeditionMissionType::Normal || type == ExpeditionMissionType::Limited;
    if (!isFight && type != ExpeditionMissionType::Once && type != ExpeditionMissionType::HeroArchaeology) return;
    SetName();
    ShowReached(isReached);
    lockGo->SetActive(isFight && !isShowGray);
    const auto won = Model<ChapterModel>()->GetStars(Eid());
    for (size_t goal = 0; goal < stars.size(); ++goal) stars[goal]->SetActive(goal < won.size() && won[goal]);
    if (type == ExpeditionMissionType::HeroArchaeology) return ShowHeroArchaeology();
    if (BringsGift() && isReached) {
        ShowIcon("Expediton_ico_SmallCustom3");
        plate->SetActive(isCurrent);
    }
    if (isCurrent) ShowCurrentFlag();
}

void GameChapter::SetName() {
    partName->SetText(Word(GetMission()->GetBattleField()));
    plate->SetActive(true);
}

bool GameChapter::HasBoss() const {
    const auto enemies = Enemies::Of(*GetMission());
    return !enemies.empty() && OvrenUtils::GetGameDataTypeById(enemies[0].id) == GameDataType::Hero;
}

void GameChapter::ShowHeroArchaeology() { ShowIcon("Expediton_ico_HeroArchaeology"); }

void GameChapter::ShowIcon(const char* sprite) {
    icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(sprite, AssetManager::Atlas_UI));
    icon->Owner().SetActive(true);
}

void GameChapter::ShowReached(bool isReached) {
    const auto assets = AssetManager::Instance();
    const char* line = !isReached                                            ? "ef_Tex_UI_NoticeLine_01_Grey_Blend"
                       : GetType() == ExpeditionMissionType::HeroArchaeology ? "ef_Tex_UI_NoticeLine_02_Add"
                                                                             : "ef_Tex_UI_NoticeLine_01_Add";
    SetMaterial(isReached ? nullptr : assets->LoadGrayMat(),
                assets->LoadMaterial(line, AssetManager::Prefab_PortalLine));
    plate->SetLocalScale(Vector3(HasBoss() ? 1 : kSmallName));
    if (closed) closed->SetActive(!isReached);
    icon->Owner().SetActive(false);
    currentPlate->SetActive(false);
    if (nowExpGo) nowExpGo->SetActive(false);
}

void GameChapter::SetMaterial(const Ref<Material>& iconMaterial, const Ref<Material>& lineMaterial) {
    icon->SetMaterial(iconMaterial);
    for (const auto& line : {beforeLine, afterLine})
        if (line) line->SetMaterial(lineMaterial);
    if (beforeLine) beforeLine->Owner().SetActive(true);
}

// Shows the flag of the current mission. Near the top of the screen, the flag hangs below the mission.
void GameChapter::ShowCurrentFlag() {
    currentPlate->SetActive(true);
    plate->SetLocalScale(Vector3(1));
    if (!nowExpGo) nowExpGo = AssetManager::Instance()->LoadPrefab("NowCustom_tips")->Instantiate(&Owner());
    nowExpGo->SetActive(true);
    nowExpGo->SetLocalPosition(Vector3(0));
    const float room = kRoomForFlag * static_cast<float>(Screen::Height()) / UIManager::DesignResolution.y;
    const bool isHigh = nowExpGo->Position().y > static_cast<float>(Screen::Height()) - room;
    nowExpGo->SetLocalAngles({0, 0, isHigh ? 180 : 0});
    nowExpGo->SetLocalPosition({0, isHigh ? -100 : BringsGift() ? 0 : 80, 0});
}

// ---- The line to a newly reached mission grows

void GameChapter::ActiveEffect() {
    const float length = beforeLine ? beforeLine->Owner().Rect()->Width() : 0;
    if (length <= 0) return Arrive();
    SetName();
    lockGo->SetActive(false);
    ShowReached(false);
    const bool isExplored = GetType() == ExpeditionMissionType::HeroArchaeology;
    growingLine_ = MakeEffect(isExplored ? "Ef_ui_ChapterLineArchaeology" : "Ef_ui_ChapterLine", beforeLine->Owner());
    growingLine_->Rect()->SetSize({0, kGrowingLine});
    growing_ = Tweener::Resize(growingLine_, {length, kGrowingLine}, kWay);
    growing_.SetDelay(kFirstWait).OnComplete(this, [this] {
        growingLine_->Destroy();
        Arrive();
    });
}

void GameChapter::StopGrowing() {
    growing_.Kill();
    if (growingLine_) growingLine_->Destroy();
}

void GameChapter::Arrive() {
    AudioManager::PlaySfx("Karnvelde_ExpeditionEffect");
    const bool isExplored = GetType() == ExpeditionMissionType::HeroArchaeology;
    MakeEffect(isExplored ? "Ef_ui_ChapterLine_unlock_Final" : "Ef_ui_ChapterLine_unlock", Owner());
    InitState(/*isCurrent=*/true);
}

// ---- A tap

// Opens the window with the details of this mission. Battles and explorations have a window each. If the right one is
// already open, it moves to this mission; if the other one is open, it is closed first. A mission without details only
// shows a notice.
void GameChapter::OnClickChapterLevel(const UIMaskManager::OvrenUiClickEvent& clickEvent) {
    const auto detail = Cast<ExpeditionDetailUI>(UIManager::GetCurrentUI());
    const auto exploration = Cast<HeroExploreDetailInfo>(UIManager::GetCurrentUI());
    const Values here{Owner().Position(), Eid(), clickEvent};
    const auto chapters = Model<ChapterModel>();
    switch (GetType()) {
        case ExpeditionMissionType::HeroArchaeology:
            if (exploration) return exploration->RefreshDetailUi(this);
            if (detail) UIManager::CloseWithOutTime();
            UIManager::OpenMenuUI(UIName::UI_ExpeditionInfo_HeroExplore_tips, here);
            return;
        case ExpeditionMissionType::Normal:
        case ExpeditionMissionType::Limited:
        case ExpeditionMissionType::Once:
            if (exploration) UIManager::CloseWithOutTime();
            if (!chapters->IsShowDetailUI(chapterId, partId))
                return UIManager::ShowNoticeByLangueKey("Tips.MissionComplete");
            chapters->BattleExpeditionId = Eid();
            if (detail) return detail->RefreshDetailUi(this);
            UIManager::OpenMenuUI(UIName::UI_ExpeditionDetail, here);
    }
}
