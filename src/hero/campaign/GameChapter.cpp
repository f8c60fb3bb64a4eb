#include "hero/campaign/GameChapter.h"

#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/ExpeditionDetailUI.h"
#include "hero/offices/exploration/HeroExploreDetailInfo.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(GameChapter, look, partName, icon, starsGo, stars, plate, currentPlate, nowExpGo)

namespace {

constexpr float kFaint = 0.72f;                  // missions that are still ahead
constexpr float kFirstWait = 0.7f, kWay = 1.1f;  // seconds

MissionType TypeOf(int mission) {
    return MissionType(ExpeditionMissionManager::Instance()->GetDataByID(mission)->GetType());
}

}  // namespace

void GameChapter::ChangeData(int index, const Value& item) {
    mIndex = index;
    eid = item.As<int>();
    const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(eid);
    const auto chapters = Model<ChapterModel>();
    const int current = chapters->GetCurrentExpeditionId();
    partName->SetText(LocalizationMgr::GetTextForKey(mission->GetBattleField()));
    icon->Owner().SetActive(TypeOf(eid) == MissionType::Exploration);

    const auto won = chapters->GetStars(eid);
    const bool isWon = chapters->CountStars(eid) > 0, isCurrent = eid == current && !isWon;
    look->SetAlpha(isWon || eid <= current ? 1 : kFaint);
    plate->SetActive(!isCurrent);
    currentPlate->SetActive(isCurrent);
    nowExpGo->SetActive(isCurrent);
    starsGo->SetActive(isWon);
    for (size_t goal = 0; goal < std::min(stars.size(), won.size()); ++goal)
        stars[goal]->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(
            won[goal] ? "Team_ico_Star" : "Team_ico_Star2", AssetManager::Atlas_UI));
}

void GameChapter::ActiveEffect(const Vector3& before) {
    const Vector3 home = nowExpGo->LocalPosition();
    nowExpGo->SetPosition(before);
    Tweener::MoveLocal(nowExpGo, home, kWay)
        .SetEase(Ease::InOutQuad)
        .SetDelay(kFirstWait)
        .OnComplete(this, &GameChapter::Arrive);
}

void GameChapter::Arrive() {
    AudioManager::PlaySfx("Karnvelde_ExpeditionEffect");
    currentPlate->SetLocalScale(Vector3(1.5f));
    Tweener::Scale(currentPlate, 1, 0.5f).SetEase(Ease::OutBack);
}

void GameChapter::OnClick() {
    PlayNormalBtnSFX();
    if (TypeOf(eid) == MissionType::Exploration) {
        if (const auto shown = Cast<HeroExploreDetailInfo>(UIManager::GetCurrentUI()))
            return shown->RefreshDetailUi(this);
        if (const auto other = Cast<ExpeditionDetailUI>(UIManager::GetCurrentUI())) other->CloseImmediate(true);
        const auto holes = GetComponentInParents<UIMaskManager>()->GetClickEvent();
        UIManager::OpenMenuUI(UIName::UI_ExpeditionInfo_HeroExplore_tips, {Owner().Position(), eid, holes});
        return;
    }
    if (const auto other = Cast<HeroExploreDetailInfo>(UIManager::GetCurrentUI())) other->CloseImmediate(true);
    const auto chapters = Model<ChapterModel>();
    if (!chapters->IsShowDetailUI(eid)) return UIManager::ShowNoticeByLangueKey("Tips.MissionComplete");
    chapters->BattleExpeditionId = eid;
    if (const auto detail = Cast<ExpeditionDetailUI>(UIManager::GetCurrentUI())) return detail->RefreshDetailUi(this);
    UIManager::OpenMenuUI(UIName::UI_ExpeditionDetail, {this});
}
