#include "hero/roster/HeroOverViewInfo.h"

#include "battle/field/looks/EffectParts.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/content/Template.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "gds/HeroLevel.h"
#include "gds/ServerConfig.h"
#include "hero/roster/HeroEquipSlotItem.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/UpLevelEffectData.h"
#include "net/ModelManager.h"
#include "rules/HeroValues.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/ModelViewer.h"
#include "ui/windows/UIManager.h"

BIND(HeroOverViewInfo, CombateValue, heroLevel, heroExp, expSlider, Attributes, AttributeSliders, EquipSlots,
     LevelUpButton, UpQualityButton, OneKeyEquipment, RedTips, QualityHint, OpenAddExpUI, UpGragdeQuality,
     EquipInOneKey)
TEMPLATES(HeroOverViewInfo, "HeroOverView_page")

namespace {

constexpr float kCounting = 1;                         // seconds in which numbers grow
constexpr float kSlowLevel = 0.5f, kAllLevels = 1.5f;  // the longest for one level, and for all of them

auto RowOf(int level) { return HeroLevelManager::Instance()->GetDataByID(level); }

int NeedAfter(int level) {
    const auto next = RowOf(level + 1);
    return (next ? next : RowOf(level))->GetNeedExp();
}

double PartOf(const HeroData& hero, int type) {
    const auto row = RowOf(std::max(1, hero.level));
    return static_cast<double>(hero.GetAttrbuteValueByType(type)) / row->GetAttributeRestriction().at(type);
}

}  // namespace

void HeroOverViewInfo::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    StopEffects();
    const Ref<HeroData> before = std::exchange(mHeroData, parameters[0].As<Ref<HeroData>>());
    const auto growth = std::exchange(Model<HeroModel>()->UpLevelEffectDatas, nullptr);
    ShowSlots();
    if (growth && before && before->heroId == mHeroData->heroId && growth->HeroId == mHeroData->heroId)
        return ShowUpLevelEffect(*growth, before);
    CombateValue->SetText(std::to_string(mHeroData->GetCombateValue()));
    for (int type = 0; type < HeroValues::kAttributes; ++type) {
        ShowAttribute(type, mHeroData->GetAttrbuteValueByType(type));
        AttributeSliders[type]->SetValue(PartOf(*mHeroData, type));
    }
    ShowLevel(mHeroData->level, mHeroData->exp);
}

void HeroOverViewInfo::OnDisable() {
    StopEffects();
    mHeroData = nullptr;  // what happens meanwhile is not celebrated later
}

void HeroOverViewInfo::ShowAttribute(int type, int value) { Attributes[type]->SetText(std::to_string(value)); }

void HeroOverViewInfo::ShowLevel(int level, double exp) {
    const int highest = mHeroData->GetMaxLevel(), need = NeedAfter(level);
    const bool isHighest = level >= highest;
    heroLevel->SetText(LocalizationMgr::GetTextForKey("UI.HeroLvLimit", {level, highest}));
    heroExp->SetText(isHighest ? LocalizationMgr::GetTextForKey("UI.VIPFullscale")
                               : fmt::format("{}/{}", static_cast<int>(exp), need));
    expSlider->SetValue(isHighest ? 1 : exp / need);
}

void HeroOverViewInfo::ShowSlots() {
    const auto heroes = Model<HeroModel>();
    for (int slot = 0; const auto& item : EquipSlots) item->Init(mHeroData, slot++);
    OneKeyEquipment->SetActive(heroes->IsCanEquipment(*mHeroData));
    const bool canRise = heroes->CanUpHeroQualityById(mHeroData->heroId);
    const bool isHighest = mHeroData->qulityLevel >= ServerConfigManager::Instance()->GetHeroColourMax();
    UpQualityButton->Owner().SetActive(!isHighest);
    UIManager::SetButtonInteractable(UpQualityButton, canRise);
    RedTips->SetActive(canRise);
    UIManager::SetButtonInteractable(LevelUpButton, mHeroData->level < mHeroData->GetMaxLevel());
    QualityHint->SetText(isHighest ? LocalizationMgr::GetTextForKey("UI.HighestOrder")
                                   : LocalizationMgr::GetTextForKey(
                                         "UI.AdvancedHint", {HeroModel::GetHeroQualityNameWithLevel(
                                                                mHeroData->heroId, mHeroData->qulityLevel + 1)}));
}

// ---- Growing

void HeroOverViewInfo::OpenAddExpUI() {
    if (mHeroData->level >= mHeroData->GetMaxLevel()) return UIManager::ShowNoticeByLangueKey("Balloon.LevelIsMax");
    UIManager::OpenMenuUI(UIName::UI_AddExp_win, {mHeroData});
}

void HeroOverViewInfo::UpGragdeQuality() { UIManager::OpenMenuUI(UIName::UI_UpHeroQuality, {mHeroData}); }

// One piece after the other, because putting one together may use up what another is made of.
void HeroOverViewInfo::EquipInOneKey() {
    for (const auto& item : EquipSlots)
        if (item->IsCanEquipNow()) return item->OneKeyEquip({this, &HeroOverViewInfo::OnEquipped});
}

void HeroOverViewInfo::OnEquipped() {
    const auto heroes = Model<HeroModel>();
    heroes->UpLevelEffectDatas = MakeRef<UpLevelEffectData>(UpLevelEffectData{.HeroId = mHeroData->heroId});
    InitUIData({heroes->GetOwnHeroDataForId(mHeroData->heroId)});
    EquipInOneKey();
}

// ---- Celebrating

void HeroOverViewInfo::ShowUpLevelEffect(const UpLevelEffectData& growth, const Ref<HeroData>& before) {
    const bool isLevel = growth.EffectType == ShowEffectType::UpLevel;
    for (float wait = 0; const auto& icon : growth.Icons) {
        if (!icon) continue;
        icon->SetActive(true);
        Tweener::Move(icon, expSlider->Owner().Position(), 0.6f).SetDelay(wait);
        Tweener::Scale(icon, 0, 0.5f).SetDelay(wait += 0.08f);
    }
    if (growth.EffectType != ShowEffectType::Normal) {
        const auto effect = AssetManager::Instance()->LoadPrefab(
            isLevel ? EffectName::EffectModLevelUp : EffectName::EffectModAdvanced, AssetManager::Art_ModelEffect_Path);
        if (const auto viewer = UIManager::GetDisplayModel()) viewer->PlayEffectOnModel(effect);
        AudioManager::PlaySfx(AudioManager::UpgradePowerSound);
    }

    const auto count = [this](int from, int to, const auto& show) {
        effects.push_back(
            Tweener::Count(from, to, kCounting, this, [show](double value) { show(static_cast<int>(value)); }));
    };
    count(before->GetCombateValue(), mHeroData->GetCombateValue(),
          [this](int value) { CombateValue->SetText(std::to_string(value)); });
    for (int type = 0; type < HeroValues::kAttributes; ++type) {
        count(before->GetAttrbuteValueByType(type), mHeroData->GetAttrbuteValueByType(type),
              [this, type](int value) { ShowAttribute(type, value); });
        effects.push_back(Tweener::Slide(AttributeSliders[type], PartOf(*mHeroData, type), kCounting));
    }
    levels_ = StartRoutine(FillLevels(before));
}

Routine HeroOverViewInfo::FillLevels(Ref<HeroData> before) {
    const int gained = mHeroData->level - before->level;
    const float time = gained > 0 ? std::min(kSlowLevel, kAllLevels / static_cast<float>(gained)) : 0;
    double exp = before->exp;
    for (int level = before->level; level < mHeroData->level; ++level, exp = 0) {
        FillBar(level, exp, NeedAfter(level), time);
        co_await Seconds(time);
    }
    FillBar(mHeroData->level, exp, mHeroData->exp, kCounting);
}

void HeroOverViewInfo::FillBar(int level, double from, double to, float seconds) {
    ShowLevel(level, from);
    const auto show = [this, level](double exp) { ShowLevel(level, exp); };
    effects.push_back(Tweener::Count(from, to, seconds, this, show).SetEase(Ease::Linear));
}

void HeroOverViewInfo::StopEffects() {
    StopRoutine(levels_);
    for (const Tweener& effect : effects) effect.Kill();
    effects.clear();
}
