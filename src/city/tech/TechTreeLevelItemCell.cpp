#include "city/tech/TechTreeLevelItemCell.h"

#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(TechTreeLabLevelCellInfo, TechLevelText)
BIND(TechTreeLevelItemCell, CdText, needText, TimeSlider, ShuLinePoints, lockGo, openGo, learnedGo, runningGo,
     completeGo, Research)

// ---- A column

void TechTreeLabLevelCellInfo::ChangeData(int, const Value& item) {
    info = item;
    const auto [level, teches] = item.As<TechModel::Column<TechModel::Tech>>();
    libiaryTeches = teches;
    TechLevelText->SetText(Word("UI.Level", {level}));
    UIManager::SetButtonInteractable(Handle(&TechLevelText->Owner()), TechModel::GetLibraryLevel() >= level);
    ShowNodes("Tech_cell", libiaryTeches, [](const auto& tech) { return tech.GetAxisY(); });
}

bool TechTreeLabLevelCellInfo::IsInCenter(const TechModel::Tech& tech) const {
    const auto position = std::ranges::find(libiaryTeches, tech) - libiaryTeches.begin();
    return position > 0 && position < std::ssize(libiaryTeches) - 1;
}

// ---- A technology

void TechTreeLevelItemCell::OnEnable() {
    OvrenEventManager::RegisterMessage(EventName::Refresh_TechItem, this, &TechTreeLevelItemCell::Refresh);
}

void TechTreeLevelItemCell::OnDisable() {
    OvrenEventManager::UnRegisterMessage(EventName::Refresh_TechItem, this, &TechTreeLevelItemCell::Refresh);
}

// Refreshes the cell if its own technology or the required one has changed.
void TechTreeLevelItemCell::Refresh(const Value& technology) {
    const int id = technology.As<int>();
    if (tech && (id == techid || id == tech->GetPreTech())) ChangeData(mIndex, TechModel::Tech(tech));
}

void TechTreeLevelItemCell::ChangeData(int, const Value& item) {
    CancelCall(&TechTreeLevelItemCell::ShowCd);
    if (leftDistance < 0) leftDistance = LeftLine->Owner().Rect()->Width();
    const TechModel::Tech before = std::exchange(tech, item.As<TechModel::Tech>());
    Show("Tech", tech->GetID(), tech->GetLibiaryTechName(), tech->GetLibiaryTechDesc(), tech->GetPostTech());
    Icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(tech->GetIcon(), AssetManager::Atlas_Tech));

    const auto model = Model<TechModel>();
    const int level = model->GetCurrentTechLevelById(techid);
    if (level > std::exchange(level_, level) && before == tech) Celebrate();
    TechLevelText->SetText(LevelText(level, TechModel::GetMaxLevel(*tech)));
    const TechState state = model->GetState(*tech);
    ShowState(state);
    UIManager::SetButtonInteractable(Handle(&Icon->Owner()), state != TechState::Locked);
    LightLines(state != TechState::Locked);
    ShowWayBack();

    if (state != TechState::Running) return;
    times = std::max(1, model->GetNextLevelTime(*tech));
    ShowCd();
    CallEvery(1, &TechTreeLevelItemCell::ShowCd, 1);
}

void TechTreeLevelItemCell::Celebrate() {
    SceneObject& icon = Icon->Owner();
    icon.SetLocalScale(Vector3(1.7f));
    Tweener::Scale(&icon, 1, 0.6f).SetEase(Ease::OutBack);
}

void TechTreeLevelItemCell::ShowState(TechState state) {
    lockGo->SetActive(state == TechState::Locked);
    openGo->SetActive(state == TechState::Open);
    learnedGo->SetActive(state == TechState::Learned);
    runningGo->SetActive(state == TechState::Running);
    completeGo->SetActive(state == TechState::Complete);
    const bool isWaiting = state == TechState::Locked || state == TechState::Learned;
    const int needed = isWaiting ? tech->GetTechLockLevel()[level_] : 0;
    needText->SetText(needed > TechModel::GetLibraryLevel() ? Word("UI.LaboratoryNeeded", {needed}) : "");
}

void TechTreeLevelItemCell::LightLines(bool isOpen) const {
    Light(*LeftLine, isOpen);
    Light(*RightLine, isOpen && Model<TechModel>()->IsNextLibiaryOpen(mIndex));
    Paint(*ShuLine, isOpen ? "ef_Mat_UI_TechTree_V" : "EF_Tx_UI_Mask_01_copy");
    for (const auto& dot : ShuLinePoints) {
        Paint(*dot, "ef_Mat_UI_FlashSpot");
        dot->SetEnabled(isOpen);
    }
}

void TechTreeLevelItemCell::ShowWayBack() const {
    const auto before = LibiaryTechManager::Instance()->GetDataByID(tech->GetPreTech());
    if (!before) return;
    ShowLeftLine(mIndex - Model<TechModel>()->GetPreAxisX(before->GetBibiaryLevel()), leftDistance);
    if (!Cast<TechTreeLabLevelCellInfo>(parCellInfo)->IsInCenter(tech))
        ShowUpright(*ShuLine, tech->GetAxisY(), before->GetAxisY());
}

void TechTreeLevelItemCell::ShowCd() {
    const int left = Model<TechModel>()->GetStudyTimeLeft();
    CdText->SetText(OvrenUtils::GetHoursString(std::max(0, left)));
    TimeSlider->SetValue(1 - static_cast<double>(left) / times);
    if (left > 0) return;
    // The research has ended: stops the countdown and shows the new level, because the server's push with it is still
    // on its way.
    CancelCall(&TechTreeLevelItemCell::ShowCd);
    runningGo->SetActive(false);
    const int last = TechModel::GetMaxLevel(*tech);
    TechLevelText->SetText(OvrenUtils::OutOf(std::min(level_ + 1, last), last));
}

void TechTreeLevelItemCell::Research() {
    parCellInfo->OnClick();
    UIManager::OpenPopupByName(UIName::UI_TechResearch_win, {tech});
}
