#include "city/tech/ActiveStrategyCell.h"

#include "city/screen/City.h"
#include "city/screen/CityEntries.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Canvas.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(ActiveStrategyCell, Icon, BackImage, NameText, CdText, PersistingText, LockedObj, effectGo)

using SkillState = TechModel::SkillState;

void ActiveStrategyCell::OnEnable() {
    OvrenEventManager::RegisterMessage(EventName::Refresh_StrategyItem, this, &ActiveStrategyCell::Refresh);
}

void ActiveStrategyCell::OnDisable() {
    OvrenEventManager::UnRegisterMessage(EventName::Refresh_StrategyItem, this, &ActiveStrategyCell::Refresh);
}

void ActiveStrategyCell::ChangeData(int index, const Value& item) {
    tech = item.As<TechModel::Talent>();
    activeSkill = PlayerActiveSkillManager::Instance()->GetDataByID(tech->GetPlayerActiveSkill());
    NameText->SetText(Word(activeSkill->GetPlayerActiveSkillName()));
    Icon->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(activeSkill->GetIcon(), AssetManager::Atlas_SkillIcon));
    LockedObj->SetActive(!IsLearned());
    ShowState();
    CancelCall(&ActiveStrategyCell::ShowCd);
    if (GetUseState() != SkillState::Ready) CallEvery(1, &ActiveStrategyCell::ShowCd, 1);
    BaseItemDataCanSelect::ChangeData(index, item);
}

SkillState ActiveStrategyCell::GetUseState() const { return Model<TechModel>()->GetActiveSkillCd(tech).state; }

bool ActiveStrategyCell::IsLearned() const { return Model<TechModel>()->GetStrategyLevleById(tech->GetID()) > 0; }

void ActiveStrategyCell::ShowState() {
    const auto [state, left] = Model<TechModel>()->GetActiveSkillCd(tech);
    const bool isReady = state == SkillState::Ready, works = state == SkillState::InEffect;
    effectGo->SetActive(works);
    for (const auto& image : {Icon, BackImage}) UIManager::SetImageGray(image, isReady ? !IsLearned() : !works);
    PersistingText->SetText(isReady ? "" : Word(works ? "Tips.Persisting" : "Tips.Cooling"));
    const std::string time = isReady ? "" : OvrenUtils::GetHoursString(left);
    CdText->SetText(works ? OvrenUtils::GetStringWithSpecialColor(time, Color(0, 1, 0, 1)) : time);
}

void ActiveStrategyCell::ShowCd() {
    ShowState();
    if (GetUseState() != SkillState::Ready) return;
    CancelCall(&ActiveStrategyCell::ShowCd);
    if (IsSelected) HandlerItemData();
}

// ---- The state after the skill has been used

void ActiveStrategyCell::Refresh(const Value& usedTalent) {
    if (!tech || usedTalent.As<int>() != tech->GetID()) return;
    PlayEffectForUseing();
    const bool wasSelected = IsSelected;
    CurSelectIndex = wasSelected ? mIndex : CurSelectIndex;
    ChangeData(mIndex, TechModel::Talent(tech));
}

// Plays the effect of the used skill. If the skill has a duration, its icon flies to the buffs of the main screen, even
// if this window closes.
void ActiveStrategyCell::PlayEffectForUseing() {
    static constexpr int kWar = 2;
    static constexpr float kDelay = 0.2f;
    const char* effect = tech->GetType() == kWar ? "ef_ui_skill_red" : "ef_ui_skill_blue";
    AssetManager::Instance()->LoadPrefab(effect, AssetManager::ActiveSkill_Effect_Path)->Instantiate(&Owner());

    const auto city = OvrenTaskManager::GetCity();
    if (activeSkill->GetLastTime() <= 0 || !city) return;
    const auto copy = Icon->Owner().Clone(&UIManager::GetCanvas()->Owner());
    copy->SetPosition(Icon->Owner().Position());
    Tweener::Scale(copy, 0.5f, 0.9f).SetDelay(kDelay);
    const Vector3 buffs = city->GetComponent<CityEntries>()->GetBuffPosition();
    Tweener::Move(copy, buffs, 1).SetDelay(kDelay).OnComplete([copy, city] {
        copy->Destroy();
        if (city) city->RefreshPopHint();
    });
}
