#include "hero/roster/growth/AddExpInfoUI.h"

#include "city/bag/BagModel.h"
#include "city/scene/BlockButtonModel.h"
#include "core/OvrenUtils.h"
#include "engine/controls/InputField.h"
#include "engine/data/WholeNumber.h"
#include "gds/HeroLevel.h"
#include "gds/ItemNew.h"
#include "hero/campaign/ChapterChooseHero.h"
#include "hero/roster/HeroAttributesShowCtrl.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "hero/roster/growth/AddExpItem.h"
#include "hero/roster/growth/UpLevelEffectData.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/EffectId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/SliderHandleOnPress.h"
#include "ui/windows/UIManager.h"

BIND(AddExpInfoUI, heroIcon, SucceUiBase, TipsName, expSlider, scrollView, NoExpItemsObj, LevelUpArea, upButton,
     AddTargetLevel, ReduceTargetLevel, OnSliderChange, LevelUp, heroExp, SliderHandle, inputTargetField, OnValueChange,
     ShowTips, ShowItemOrigion)

namespace {

// Returns the total experience needed for a level.
int64_t ExpOf(int level) {
    const auto row = HeroLevelManager::Instance()->GetDataByID(level);
    return row ? row->GetNeedExpTotal() : INT64_MAX;
}

}  // namespace

void AddExpInfoUI::InitUIData(const Values& parameters) {
    mHeroData = parameters[0].As<Ref<HeroData>>();
    AddEventHandler(EventName::Refresh_BagItemData, &AddExpInfoUI::ShowNotes);
    ShowHero();
}

void AddExpInfoUI::ShowHero() {
    heroIcon->SetSprite(mHeroData->GetIcon());
    ShowCapHint();
    const int64_t totalExp = ExpOf(mHeroData->level + 1) - ExpOf(mHeroData->level);
    heroExp->SetText(OvrenUtils::OutOf(mHeroData->exp, totalExp));
    expSlider->SetValue(static_cast<double>(mHeroData->exp) / static_cast<double>(totalExp));
    useItems.clear();  // the items were selected for another hero
    ShowNotes();
}

// Refreshes the experience items. While they are being used, they stay visible until they fly to the hero. If new items
// arrive, the chosen level is kept.
void AddExpInfoUI::ShowNotes() {
    if (isLearning_) return;
    const int chosen = useItems.empty() ? INT_MAX : currentLevel;
    useItems = ExpsItem::Held();
    NoExpItemsObj->SetActive(useItems.empty());
    LevelUpArea->SetActive(!useItems.empty());
    FillCells(scrollView, useItems);
    minLevel = mHeroData->level + 1;
    int64_t all = 0;
    for (const ExpsItem& item : useItems) all += int64_t{item.AddExpValue} * item.count;
    maxLevel = std::max(minLevel, LevelAfter(all));
    // The slider's lower end must be below its upper end. So if only one level can be chosen, the slider begins one
    // level lower.
    SliderHandle->Init(std::min(minLevel, maxLevel - 1), maxLevel, {this, &AddExpInfoUI::OnSliderChange});
    ChooseLevel(chosen);
}

void AddExpInfoUI::ShowCapHint() {
    if (mHeroData->level >= HeroModel::SetUnownHeroShow(mHeroData->heroId)->level)
        return TipsName->SetText(Word("UI.MaximumLevel"));
    const auto next = mHeroData->With([this](Msg::Hero& hero) { hero.qualityLevel = mHeroData->qulityLevel + 1; });
    if (!next->mHeroColourTable) return TipsName->SetText("");
    TipsName->SetText(
        Word(mHeroData->level < mHeroData->GetMaxLevel() ? "UI.UpdateHints" : "UI.LimitOfExperience",
             {HeroModel::GetHeroQualityNameWithLevel(next->heroId, next->qulityLevel), next->GetMaxLevel()}));
}

void AddExpInfoUI::ShowTips(Handle<SceneObject> element) { ExplainLevelCap(*mHeroData, *element); }

void AddExpInfoUI::ShowItemOrigion() {
    if (const auto notes = BagModel::InitEmtyEffectItems({ItemEffectId::HeroExp}))
        BlockButtonModel::OpenOrigionUi({notes->GetId()});
}

void AddExpInfoUI::OnValueChange(std::string text) { ChooseLevel(ParseWhole(text).value_or(maxLevel)); }

int AddExpInfoUI::LevelAfter(int64_t experience) const {
    const int64_t sum = ExpOf(mHeroData->level) + mHeroData->exp + experience;
    int level = mHeroData->level;
    while (level < mHeroData->GetMaxLevel() && ExpOf(level + 1) <= sum) ++level;
    return level;
}

void AddExpInfoUI::ChooseLevel(int level) {
    if (!mHeroData) return;  // the controls call this function before the window has a hero
    currentLevel = std::clamp(level, minLevel, maxLevel);
    SliderHandle->OnInputFieldChange(std::to_string(currentLevel));
    if (!inputTargetField->IsFocused()) inputTargetField->SetText(std::to_string(currentLevel));
    useItems = ExpsItem::Choose(useItems, ExpOf(currentLevel) - ExpOf(mHeroData->level) - mHeroData->exp);
    Model<BagModel>()->InitUseItems(useItems);  // the cells show the selection that is stored in BagModel
    scrollView->RefreshCellsInPlaying();
    // Previews the level that the hero will really reach. The items may not suffice for the chosen level, or a large
    // item may lead beyond it.
    const int64_t gained = ExpsItem::SumOf(useItems);
    const auto grow = [&](Msg::Hero& hero) {
        hero.level = LevelAfter(gained);
        hero.exp += static_cast<int32_t>(gained);
    };
    SucceUiBase->InitUIData({mHeroData->With(grow), mHeroData});
    UIManager::SetButtonInteractable(upButton, gained > 0);
}

// Returns whether experience would be lost. At the highest level, a hero keeps at most as much as the last level
// needed. Large items may lead there even if a lower level was chosen.
bool AddExpInfoUI::IsWasteful() const {
    const int highest = mHeroData->GetMaxLevel();
    const int64_t rest = ExpOf(mHeroData->level) + mHeroData->exp + ExpsItem::SumOf(useItems) - ExpOf(highest);
    return rest >= HeroLevelManager::Instance()->GetDataByID(highest)->GetNeedExp();
}

void AddExpInfoUI::LevelUp() {
    if (ExpsItem::SumOf(useItems) < 1) return UIManager::ShowNoticeByLangueKey("Balloon.NoEXPItem");
    if (!IsWasteful()) return UpNow();
    UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey("Tips.SomeEXPItemWillBeInvalid")},
                                  {this, &AddExpInfoUI::UpNow});
}

void AddExpInfoUI::UpNow() {
    Msg::HeroUseExpItems request{.heroId = mHeroData->heroId};
    auto largestFirst = useItems;
    std::ranges::stable_sort(largestFirst, std::greater(), &ExpsItem::AddExpValue);
    for (const ExpsItem& item : largestFirst)
        if (item.AddExpNeedCount > 0)
            request.useItems.push_back(MakeRef(Msg::UseItem{.id = item.ItemId, .count = item.AddExpNeedCount}));
    isLearning_ = true;
    const auto answered = [self = Handle(this)](const Msg::DataUpdates& answer) {
        if (self) self->isLearning_ = false;
        if (answer.errorCode != 0) OvrenUtils::ErrorCodeShow(answer.errorCode);
        if (self) answer.errorCode == 0 ? self->OnLearnt() : self->ShowNotes();
    };
    SendUnlessPending<Msg::DataUpdates>(request, answered);
}

// Called when the hero has got the experience. Copies the icons of the used items, which fly to the hero when the
// hero's page is visible again, and closes this window.
void AddExpInfoUI::OnLearnt() {
    const auto growth = MakeRef(UpLevelEffectData{.EffectType = ShowEffectType::UpLevel, .HeroId = mHeroData->heroId});
    for (const auto& cell : scrollView->Owner().GetComponentsInChildren<AddExpItem>())
        if (cell->GetAddExpCount() > 0) growth->Icons.push_back(cell->LiftIcon());
    Model<HeroModel>()->UpLevelEffectDatas = growth;
    ChapterChooseHero::Invite(mHeroData->heroId, /*isNew=*/false);
    CloseImmediate(false);
}
