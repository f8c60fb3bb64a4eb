/*
 * Shows one result in its place in the scene: a hero as a model with a greeting animation, an item
 * as icon, frame and count. InitData first removes what the previous result left, then branches by
 * type. With effects on, Celebrate adds a light from the sky, a platform effect and a sound.
 * Spawned objects are kept in members so that the next InitData can destroy them. Taps are
 * answered by ShowInfo, which needs both InitData and SetMask to have run.
 */
#include "hero/recruit/GachaResultItem.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoTips.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "engine/motion/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TrailRenderer.h"
#include "gds/ItemNew.h"
#include "gds/ModelShowParameter.h"
#include "hero/recruit/GachaModel.h"
#include "hero/roster/HeroData.h"
#include "ui/text/LocalizationMgr.h"

BIND(GachaResultItem, itemName, itemCount, resourceCount, rarity, itemIcon, qualityIcon, tipsBg, SpritIcon, ShowInfo)

namespace {
// Ends of the names of the effects that show a light from the sky, by quality from 1.
constexpr const char* kSkyLights[] = {"White", "Green", "Blue", "Purple", "Oringe"};
constexpr double kLightDelay = 0.02, kGreeting = 0.8;
}  // namespace

// Filling through a list shows the result without light, platform effect or sound.
void GachaResultItem::ChangeData(int, const Value& item) {
    InitData(item.As<Ref<GachaResultInfo>>(), /*IsShowEffect=*/false);
}

void GachaResultItem::InitData(const Ref<GachaResultInfo>& info, bool IsShowEffect) {
    for (const auto& made : {effectObj, modelGo, effectQuilty})
        if (made) made->DestroyNow();
    // Both pictures start hidden and only ShowItem switches them on again, so a hero never stands
    // behind an old icon.
    for (const auto& picture : {itemIcon, qualityIcon}) picture->Owner().SetActive(false);
    for (const auto& text : {itemName, itemCount, resourceCount, rarity})
        if (text) text->SetText("");
    SetTipsBag(false);
    infoResultInfo = info;
    // A result of another type matches neither branch and leaves the place empty.
    if (info->ResultData->type == GachaResultInfo::kHero) ShowHero(IsShowEffect);
    if (info->ResultData->type == GachaResultInfo::kItem) ShowItem(IsShowEffect);
}

// Needs a result with ResultItemNew set; unlike ShowItem, it doesn't check for a missing table
// row.
void GachaResultItem::Init3DData(const GachaResultInfo& info) {
    SpritIcon->sprite =
        AssetManager::Instance()->LoadSpriteFromAtlas(info.ResultItemNew->GetIcon(), AssetManager::Atlas_Item);
    itemName->SetText(Word(info.ResultItemNew->GetName()));
}

void GachaResultItem::ShowHero(bool IsShowEffect) {
    const HeroData& hero = *infoResultInfo->ResulHeroData;
    itemName->SetText(hero.GetHeroName());
    if (rarity) rarity->SetText(hero.GetHeroRareName());
    if (!hero.gdsHero) return OvrenDebug::LogError(fmt::format("{} 不存在 HeroNew", hero.heroId));
    const auto settings = ModelShowParameterManager::Instance()->GetDataByID(hero.GetModel());
    // Without settings or prefab there is no model, and the hero then appears as text alone,
    // without effects.
    modelGo = settings ? Spawn(settings->GetModel(), AssetManager::Lanceguard_Model_Path) : nullptr;
    if (!modelGo) return;
    modelGo->SetLocalAngles({0, 180, 0});
    // Comes before the animation checks, so a model without a usable animator still gets its light
    // and sound.
    if (IsShowEffect) Celebrate(hero.GetRarity(), infoResultInfo->Fanfare());
    for (const auto& trail : modelGo->GetComponentsInChildren<TrailRenderer>()) trail->SetEnabled(false);
    animator = modelGo->GetComponentInChildren<Animator>();
    if (!animator || !animator->controller)
        return OvrenDebug::LogError(modelGo->Name() + ":has no have animation or runtimeAnimatorController");
    // The parameter is looked up first, so a controller without "go" is logged instead of being
    // set blindly.
    if (std::ranges::count(animator->Parameters(), "go", &Animator::Parameter::name) == 0)
        return OvrenDebug::LogError(modelGo->Name() + ":has no animation parameter name - go");
    animator->SetBool("go", true);
    // Ends the greeting by switching "go" off again after 0.8.
    CallAfter(kGreeting, &GachaResultItem::ResetAnimator);
}

void GachaResultItem::ShowItem(bool IsShowEffect) {
    // The count is set before the table row is checked, so an item without a row still shows how
    // many there are.
    if (itemCount) itemCount->SetText(OvrenUtils::CovrtToCountName(infoResultInfo->ResultData->count));
    const auto& item = infoResultInfo->ResultItemNew;
    if (!item) return OvrenDebug::LogError(fmt::format("{} 不存在 ItemNew", infoResultInfo->ItemId));
    BagModel::SetItemIcon(itemIcon, *item);
    BagModel::SetItemFrame(qualityIcon, *item);
    for (const auto& picture : {itemIcon, qualityIcon}) picture->Owner().SetActive(true);
    itemName->SetText(Word(item->GetName()));
    if (IsShowEffect) Celebrate(item->GetQuality(), "reward_pops");
    const std::string label = BagModel::GetItemLabel(*item);
    // Items without a label also lose the label's background.
    SetTipsBag(!label.empty());
    if (resourceCount) resourceCount->SetText(label);
}

void GachaResultItem::Celebrate(int quality, std::string_view sound) {
    // Qualities start at 1 and the array at 0: quality 4 takes index 3, which gives
    // "ef_Scene_waka_SkyLight_Purple". The check keeps other values from reading outside the
    // array.
    if (quality >= 1 && quality <= std::ssize(kSkyLights))
        effectName = std::string("ef_Scene_waka_SkyLight_") + kSkyLights[quality - 1];
    CallAfter(kLightDelay, &GachaResultItem::ShowEffect);
    // The platform follows the quality of the card's table row, not the parameter, and is left out
    // if there is no row.
    if (const auto& card = infoResultInfo->ResultItemNew)
        effectQuilty = Spawn(fmt::format("Ef_mod_plarform_0{}", card->GetQuality()), AssetManager::Art_UIEffect_Path);
    AudioManager::PlaySfx(sound);
}

void GachaResultItem::ShowEffect() {
    if (!effectName.empty()) effectObj = Spawn(effectName, AssetManager::Art_NormalEffect_Path);
}

Handle<SceneObject> GachaResultItem::Spawn(const std::string& name, const char* folder) {
    const auto prefab = AssetManager::Instance()->LoadPrefab(name, folder);
    // Instantiates under the parent, so the new object is a sibling of this item and isn't
    // destroyed or hidden along with it.
    return prefab ? prefab->Instantiate(Owner().Parent()) : nullptr;
}

void GachaResultItem::SetTipsBag(bool isShow) {
    if (tipsBg) tipsBg->SetActive(isShow);
}

void GachaResultItem::ResetAnimator() {
    // This call is delayed, and InitData may have destroyed the model in the meantime.
    if (animator) animator->SetBool("go", false);
}

// The mask must not be empty, since it is used at once to make the icon's area tappable.
void GachaResultItem::SetMask(Handle<UIMaskManager> mask) {
    maskManager = std::move(mask);
    maskManager->AddClickArea(itemIcon->Owner().Rect());
}

void GachaResultItem::ShowInfo() {
    // A tap on a hero does nothing.
    if (infoResultInfo->ResultData->type == GachaResultInfo::kItem)
        ItemInfoTips::Show(infoResultInfo->ItemId, itemIcon->Owner().Rect(), maskManager->GetClickEvent());
}
