/*
 * Shows a hero's power, level, attributes and equipment, and animates the difference when the same
 * hero comes back stronger. InitUIData decides between refreshing the slots, starting the
 * animation and drawing everything at once, by comparing the new data with oldHeroData. The
 * animation consists of the tweens in `effects` and the routine `levels_`. Both write to the same
 * texts and sliders as the plain drawing, so StopEffects has to end them before another hero is
 * drawn.
 */
#include "hero/roster/HeroOverViewInfo.h"

#include "battle/field/looks/EffectParts.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "engine/Dice.h"
#include "gds/HeroLevel.h"
#include "gds/ServerConfig.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "hero/roster/gear/HeroEquipSlotItem.h"
#include "hero/roster/growth/UpLevelEffectData.h"
#include "net/ModelManager.h"
#include "rules/HeroValues.h"
#include "ui/effects/RotationModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/ScrollNumberTextEffect.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/ModelViewer.h"
#include "ui/windows/UIManager.h"

BIND(HeroOverViewInfo, CombateValue, heroLevel, heroExp, expSlider, Attributes, AttributeSliders, EquipSlots,
     LevelUpButton, UpQualityButton, OneKeyEquipment, RedTips, QualityHint, OpenAddExpUI, UpGragdeQuality,
     EquipInOneKey, ShowTips)

namespace {

constexpr float kCounting = 1;  // seconds in which the numbers of a grown hero count up
// Seconds for one level: when few levels are to come, when many are, and when the level is only
// counted.
constexpr float kSlowLevel = 0.5f, kFastLevel = 0.25f, kCountedLevel = 0.2f;
// If a hero has gained several levels at once, the bar fills up separately only for the first kSingleLevels levels. It
// fills faster if kManyLevels or more are still to come.
constexpr int kSingleLevels = 2, kManyLevels = 4;

void PlayOnHero(const char* effectName) {
    if (const auto viewer = UIManager::GetDisplayModel())
        viewer->PlayEffectOnModel(AssetManager::Instance()->LoadPrefab(effectName, AssetManager::Art_ModelEffect_Path));
}

auto RowOf(int level) { return HeroLevelManager::Instance()->GetDataByID(level); }

// The row of the next level holds the experience that leads to it. The last level has no next row,
// so its own row is used and the result can still serve as a divisor.
int NeedAfter(int level) {
    const auto next = RowOf(level + 1);
    return (next ? next : RowOf(level))->GetNeedExp();
}

// Returns the share of the level's limit that the attribute has reached: 30 of 120 gives 0.25. The
// cast comes before the division, which would otherwise drop the fraction if both are integers. A
// level below 1 uses the row of level 1.
double PartOf(const HeroData& hero, int type) {
    const auto row = RowOf(std::max(1, hero.level));
    return static_cast<double>(hero.GetAttrbuteValueByType(type)) / row->GetAttributeRestriction().at(type);
}

}  // namespace

void HeroOverViewInfo::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    const auto hero = parameters[0].As<Ref<HeroData>>();
    // If the same hero is shown again while its growth is animated, for example because the bag has changed, only the
    // equipment slots are refreshed, so that the animation goes on.
    if (hero == oldHeroData && std::ranges::any_of(effects, &Tweener::IsActive)) return ShowSlots();
    // Running tweens would go on writing the previous numbers over those of the new hero.
    StopEffects();
    mHeroData = hero;
    // The growth is taken out of the model, so it is animated once. oldHeroData isn't replaced
    // here, because ShowUpLevelEffect still needs it for the starting values.
    if (auto& growth = Model<HeroModel>()->UpLevelEffectDatas; growth && HasGrown())
        return ShowUpLevelEffect(*std::exchange(growth, nullptr));
    oldHeroData = mHeroData;
    RefreshData();
}

bool HeroOverViewInfo::HasGrown() const {
    if (!oldHeroData || oldHeroData->heroId != mHeroData->heroId) return false;
    // Pairs compare the level first and the experience only if the levels are equal. Level 5 with
    // 90 is therefore less than level 6 with 10, although the experience has dropped.
    return std::pair(oldHeroData->level, oldHeroData->exp) < std::pair(mHeroData->level, mHeroData->exp) ||
           oldHeroData->qulityLevel < mHeroData->qulityLevel;
}

void HeroOverViewInfo::RefreshData() {
    ShowSlots();
    CombateValue->SetText(OvrenUtils::GetStrForNumber(mHeroData->GetCombateValue()));
    for (int type = 0; type < HeroValues::kAttributes; ++type) {
        ShowAttribute(type, mHeroData->GetAttrbuteValueByType(type));
        AttributeSliders[type]->SetValue(PartOf(*mHeroData, type));
    }
    ShowLevel(mHeroData->level, mHeroData->exp);
}

void HeroOverViewInfo::OnDisable() {
    // Growth that hasn't been animated yet is dropped below as well, so the next InitUIData draws
    // the page at once.
    StopEffects();
    if (const auto heroes = Model<HeroModel>()) heroes->UpLevelEffectDatas = nullptr;
    oldHeroData = nullptr;  // changes while the page is hidden aren't animated later
}

void HeroOverViewInfo::ShowAttribute(int type, int value) { Attributes[type]->SetText(std::to_string(value)); }

void HeroOverViewInfo::ShowLevel(int level, double exp) {
    // An update may have lowered the limit below the hero's level.
    const int highest = std::max(mHeroData->GetMaxLevel(), mHeroData->level), need = NeedAfter(level);
    // At the highest level the experience no longer matters: the bar is full and a word replaces
    // the numbers. Below it, 30 of 120 fills a quarter of the bar.
    const bool isHighest = level >= highest;
    heroLevel->SetText(LocalizationMgr::GetTextForKey("UI.HeroLvLimit", {level, highest}));
    heroExp->SetText(isHighest ? LocalizationMgr::GetTextForKey("UI.VIPFullscale")
                               : OvrenUtils::OutOf(static_cast<int>(exp), need));
    expSlider->SetValue(isHighest ? 1 : exp / need);
}

void HeroOverViewInfo::ShowSlots() {
    const auto heroes = Model<HeroModel>();
    // The position in EquipSlots is also the slot number that HeroModel::CanEquip gets in
    // EquipNext, so the order of the items matters.
    for (int slot = 0; const auto& item : EquipSlots) item->Init(mHeroData, slot++);
    OneKeyEquipment->SetActive(heroes->IsCanEquipment(*mHeroData));
    const bool canRise = heroes->CanUpHeroQualityById(mHeroData->heroId);
    const bool isHighest = mHeroData->qulityLevel >= ServerConfigManager::Instance()->GetHeroColourMax();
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

void HeroOverViewInfo::UpGragdeQuality() {
    if (mHeroData->qulityLevel >= ServerConfigManager::Instance()->GetHeroColourMax())
        return UIManager::ShowNoticeByLangueKey("UI.HighestOrder");
    // The window stays closed while single levels fill the bar, but the notice about the highest
    // quality appears even then.
    if (!inTween) UIManager::OpenMenuUI(UIName::UI_UpHeroQuality, {mHeroData});
}

void HeroOverViewInfo::ShowTips(Handle<SceneObject> element) {
    if (mHeroData->qulityLevel >= ServerConfigManager::Instance()->GetHeroColourMax())
        return UIManager::ShowNoticeByLangueKey("UI.HighestOrder");
    ExplainLevelCap(*mHeroData, *element);
}

void HeroOverViewInfo::EquipInOneKey() {
    if (inTween) return;
    EquipNext(mHeroData->heroId);
}

// Puts on the next piece that the hero can wear, and calls itself again when the server has agreed. All at once isn't
// possible, because composing a piece may use up parts of another one. It goes on even if the player has opened another
// page or hero meanwhile.
void HeroOverViewInfo::EquipNext(int heroId) {
    const auto heroes = Model<HeroModel>();
    // The hero is looked up by id in each round, because the previous round has changed the
    // equipment.
    const auto hero = heroes->GetOwnHeroDataForId(heroId);
    const bool isShown = Owner().IsActiveInScene() && mHeroData->heroId == heroId;
    if (isShown) InitUIData({hero});
    // Holds only the id, so the chain doesn't depend on which hero the page shows later.
    const HeroModel::Action next{this, [this, heroId] { EquipNext(heroId); }};
    // Each round puts on one piece and returns. The chain ends when no slot passes CanEquip.
    for (int slot = 0; slot < std::ssize(EquipSlots); ++slot)
        if (HeroModel::CanEquip(*hero, slot))
            return isShown ? EquipSlots[slot]->OneKeyEquip(next) : heroes->ComposeAndEquip(heroId, slot, next);
}

// ---- Animation of growth

void HeroOverViewInfo::ShowUpLevelEffect(const UpLevelEffectData& growth) {
    // oldHeroData now equals the shown hero, so a refresh during the animation only updates the
    // slots. `before` keeps the earlier data for the starting values.
    const auto before = std::exchange(oldHeroData, mHeroData);
    ShowSlots();
    FlyIcons(growth);
    AudioManager::PlaySfx(AudioManager::UpgradePowerSound);
    CombateValue->Owner().GetOrAddComponent<ScrollNumberTextEffect>()->ShowNumber(mHeroData->GetCombateValue());
    for (int type = 0; type < HeroValues::kAttributes; ++type) {
        effects.push_back(Tweener::Count(before->GetAttrbuteValueByType(type), mHeroData->GetAttrbuteValueByType(type),
                                         kCounting, this,
                                         [this, type](double value) { ShowAttribute(type, static_cast<int>(value)); }));
        effects.push_back(Tweener::Slide(AttributeSliders[type], PartOf(*mHeroData, type), kCounting));
    }
    // If only the quality has risen, there is nothing to fill. The level is still drawn again,
    // because its text contains the highest level, which may have changed.
    if (before->level == mHeroData->level && before->exp == mHeroData->exp)
        return ShowLevel(mHeroData->level, mHeroData->exp);
    levels_ = StartRoutine(ShowEffect(before));
}

// Experience items fly into the bar. Equipment flies to the hero, who glows when the last piece has arrived.
void HeroOverViewInfo::FlyIcons(const UpLevelEffectData& growth) {
    const bool isPromoted = growth.EffectType == ShowEffectType::UpQuality;
    const auto heroArea = GetComponentInParents<BaseUI>()->GetComponentInChildren<RotationModel>();
    // Without a model area in the window, equipment flies to the bar, too.
    const Vector3 target = (isPromoted && heroArea ? heroArea->Owner() : expSlider->Owner()).Position();
    float longest = 0;
    for (const auto& icon : growth.Icons) {
        if (!icon) continue;
        // Each flight takes between half a second and a second, so the icons don't arrive
        // together. The longest one determines when the hero glows.
        const float seconds = 0.5f + Dice::Pick(0, 0.5f);
        longest = std::max(longest, seconds);
        icon->SetActive(true);
        // These tweens aren't kept in `effects`. StopEffects leaves them running, and each icon
        // destroys itself on arrival.
        Tweener::Move(icon, target, seconds).OnComplete([icon] { icon->Destroy(); });
        Tweener::Scale(icon, 0, seconds - 0.1f).SetEase(Ease::InQuad);
    }
    // Without icons, `longest` is 0 and the glow doesn't wait.
    if (isPromoted)
        effects.push_back(
            TweenSequence().ThenWait(longest).ThenCall([] { PlayOnHero(EffectName::EffectModAdvanced); }));
}

// Works in up to three stages: it fills the bar for the first levels one by one, counts quickly
// through the rest, and finally fills in the experience left over. From level 3 to 10, the bar
// fills for levels 3 and 4, the text counts from 5 to 9, and the last fill ends with level 10.
Routine HeroOverViewInfo::ShowEffect(Ref<HeroData> before) {
    const int goal = mHeroData->level;
    int level = before->level;
    double exp = before->exp;
    const auto showLevel = [this](double shown) {
        heroLevel->SetText(Word("UI.HeroLvLimit", {static_cast<int>(shown), mHeroData->GetMaxLevel()}));
    };
    // True only during the single levels. StopEffects resets it as well, because a stopped routine
    // doesn't reach the line that does so below.
    inTween = true;
    // The first level starts from the old experience, each later one from an empty bar.
    for (; level < std::min(goal, before->level + kSingleLevels); exp = 0) {
        PlayOnHero(EffectName::EffectModLevelUp);
        // On the way from 3 to 10, seven levels are still to come at first, so each fill is fast.
        // With three to come it would be slow.
        const float seconds = goal - level < kManyLevels ? kSlowLevel : kFastLevel;
        FillBar(level, exp, NeedAfter(level), seconds);
        co_await Seconds(seconds);
        showLevel(++level);
    }
    PlayOnHero(EffectName::EffectModLevelUp);
    inTween = false;
    if (goal - before->level >= kManyLevels) {
        // Two remaining levels take 0.4 seconds; from five on, the time stays at one second.
        const float seconds = std::min(kCountedLevel * static_cast<float>(goal - level), kCounting);
        FillBar(goal, 0, NeedAfter(goal), kFastLevel, goal - level);
        // Copied now, because the next push_back puts another tween at the end.
        const Tweener run = effects.back();
        effects.push_back(Tweener::Count(level, goal - 1, seconds, this, showLevel));
        co_await Seconds(seconds);
        // The repeated fills may last longer than the counting: two of them take 0.5 seconds, the
        // counting 0.4. Without the kill, they would compete with the last fill for the bar.
        run.Kill();
    }
    // If no experience is left over, the bar stays full for the last level.
    const double rest = mHeroData->exp > 0 ? mHeroData->exp : NeedAfter(goal);
    FillBar(goal, 0, rest, kCounting);
    co_await Seconds(kCounting);
    // Nothing has been added since FillBar, so this is its tween. Killing it keeps a late step
    // from overwriting what ShowLevel writes next.
    effects.back().Kill();
    ShowLevel(goal, rest);
}

// Moves the bar and its text from one amount of experience to another, `times` times in a row. The
// need is that of `level` and is fixed at the start: from 30 to 120 with a need of 120, the bar
// goes from a quarter to full. The text rounds up.
void HeroOverViewInfo::FillBar(int level, double from, double to, float seconds, int times) {
    const auto show = [this, need = NeedAfter(level)](double exp) {
        heroExp->SetText(OvrenUtils::OutOf(static_cast<int>(std::ceil(exp)), need));
        expSlider->SetValue(exp / need);
    };
    effects.push_back(Tweener::Count(from, to, seconds, this, show).SetEase(Ease::Linear).SetLoops(times));
}

void HeroOverViewInfo::StopEffects() {
    // The routine goes first: if it woke up after the list was cleared, it would add new tweens or
    // call back() on an empty list. Whoever calls this has to draw the final values, as the killed
    // tweens no longer do.
    StopRoutine(levels_);
    inTween = false;
    for (const Tweener& effect : effects) effect.Kill();
    effects.clear();
    if (const auto counter = CombateValue->GetComponent<ScrollNumberTextEffect>()) counter->DestroyNow();
}
