#include "city/tech/ActiveStrategyCell.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(ActiveStrategyCell, Icon, BackImage, NameText, CdText, PersistingText, LockedObj, effectGo)
TEMPLATES(ActiveStrategyCell, "ActiveStrategy_cell")

using SkillState = TechModel::SkillState;

void ActiveStrategyCell::ChangeData(int index, const Value& item) {
    planned_ = item.As<PlannedTalent>();
    const auto skill = PlayerActiveSkillManager::Instance()->GetDataByID(planned_.talent->GetPlayerActiveSkill());
    Icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(skill->GetIcon(), AssetManager::Atlas_SkillIcon));
    NameText->SetText(LocalizationMgr::GetTextForKey(skill->GetPlayerActiveSkillName()));
    LockedObj->SetActive(planned_.GetLevel() < 1);
    isNeedClickEveryTime = true;  // the window follows its state
    ShowCd();
    CancelCall(&ActiveStrategyCell::ShowCd);
    if (GetTime().state != SkillState::Ready) CallEvery(1, &ActiveStrategyCell::ShowCd, 1);
    BaseItemDataCanSelect::ChangeData(index, item);
}

void ActiveStrategyCell::OnClick() {
    if (!IsSelected) BaseItemDataCanSelect::OnClick();
}

TechModel::SkillTime ActiveStrategyCell::GetTime() const {
    return Model<TechModel>()->GetActiveSkillCd(planned_.talent->GetPlayerActiveSkill());
}

void ActiveStrategyCell::ShowCd() {
    const auto time = GetTime();
    const bool isReady = time.state == SkillState::Ready, works = time.state == SkillState::InEffect;
    effectGo->SetActive(works);
    const bool isGray = planned_.GetLevel() < 1 || (!isReady && !works);
    for (const auto& image : {Icon, BackImage}) UIManager::SetImageGray(image, isGray);
    PersistingText->SetText(isReady ? "" : LocalizationMgr::GetTextForKey(works ? "Tips.Persisting" : "Tips.Cooling"));
    CdText->SetText(isReady ? "" : OvrenUtils::GetHoursString(time.left));
    if (!isReady || !IsCallPending(&ActiveStrategyCell::ShowCd)) return;
    CancelCall(&ActiveStrategyCell::ShowCd);
    if (IsSelected) HandlerItemData();
}
