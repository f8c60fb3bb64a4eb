#include "city/tech/TechTreeLevelItemCell.h"

#include "city/buildings/JobModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Slider.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(TechTreeLevelItemCell, Icon, NameText, TechLevelText, CdText, needText, TimeSlider, LockedObj, openGo, learnedGo,
     runningGo, completeGo, Research)
TEMPLATES(TechTreeLevelItemCell, "Tech_cell")

void TechTreeLevelItemCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    const TechModel::Tech before = std::exchange(tech, item.As<TechModel::Tech>());
    Owner().SetName(fmt::format("Tech{}", tech->GetID()));  // the task guide presses it
    const auto model = Model<TechModel>();
    const TechState state = model->GetState(*tech);
    const int level = model->GetCurrentTechLevelById(tech->GetID());
    if (level > std::exchange(shownLevel_, level) && before == tech) Celebrate();
    Icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(tech->GetIcon(), AssetManager::Atlas_Tech));
    UIManager::SetImageGray(Icon, state == TechState::Locked);
    NameText->SetText(LocalizationMgr::GetTextForKey(tech->GetLibiaryTechName()));
    TechLevelText->SetText(fmt::format("{}/{}", level, TechModel::GetMaxLevel(*tech)));
    ShowNeeds(state, level);
    LockedObj->SetActive(state == TechState::Locked);
    openGo->SetActive(state == TechState::Open);
    learnedGo->SetActive(state == TechState::Learned);
    runningGo->SetActive(state == TechState::Running);
    completeGo->SetActive(state == TechState::Complete);

    CancelCall(&TechTreeLevelItemCell::ShowCd);
    if (state != TechState::Running) return;
    const auto studies = Model<JobModel>()->GetJobOperationByType(JobType::Upgrading_Tech);
    times = studies.empty() ? 1 : std::max({1, studies.front()->preNeedTime, studies.front()->needTime});
    ShowCd();
    CallEvery(1, &TechTreeLevelItemCell::ShowCd, 1);
}

void TechTreeLevelItemCell::Celebrate() {
    SceneObject& icon = Icon->Owner();
    icon.SetLocalScale(Vector3(1.7f));
    Tweener::Scale(&icon, 1, 0.6f).SetEase(Ease::OutBack);
}

void TechTreeLevelItemCell::ShowNeeds(TechState state, int level) {
    const bool isWaiting = state == TechState::Locked || state == TechState::Learned;
    const int needed = isWaiting ? tech->GetTechLockLevel()[level] : 0;
    needText->SetText(
        needed > TechModel::GetLibraryLevel() ? LocalizationMgr::GetTextForKey("UI.LaboratoryNeeded", {needed}) : "");
}

void TechTreeLevelItemCell::ShowCd() {
    const int64_t left = Model<TechModel>()->CurrentStudyStudyEndSec() - OvrenUtils::GetCurrentSeverTime();
    if (left <= 0) return CancelCall(&TechTreeLevelItemCell::ShowCd);
    CdText->SetText(OvrenUtils::GetHoursString(static_cast<int>(left)));
    TimeSlider->SetValue(1 - static_cast<double>(left) / times);
}

void TechTreeLevelItemCell::Research() { UIManager::OpenPopupByName(UIName::UI_TechResearch_win, {tech}); }
