/*
 * Small helpers for the hero windows: they draw a piece of equipment, lift a copy of a picture out
 * of its window, and open tips about the level limit and the attributes.
 */
#include "hero/roster/HeroWidgets.h"

#include "city/bag/BagModel.h"
#include "content/AssetManager.h"
#include "gds/HeroColourItem.h"
#include "hero/roster/HeroModel.h"
#include "rules/HeroValues.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/AttributeDescTips.h"
#include "ui/tips/AttributeTipsMask.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"

static constexpr double kLongestFlight = 5;

void ShowPiece(const Ovren::GDS::HeroColourItem& piece, const Handle<Image>& icon, const Handle<Image>& frame) {
    icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(piece.GetIcon(), AssetManager::Atlas_Eq));
    BagModel::GetQualityIcon(piece.GetQuality(), frame);
}

Handle<SceneObject> LiftPicture(const Image& picture) {
    // The copy starts under the same parent and is then moved with its world placement kept, so it
    // looks the same outside the window.
    const auto copy = picture.Owner().Clone(picture.Owner().Parent());
    copy->SetParent(UIManager::GetGuideRoot(), Keep::World);
    copy->SetPosition(picture.Owner().Position());
    // Removes the copy even if nobody animates it. It stays hidden until the caller activates it.
    copy->DestroyAfter(kLongestFlight);
    copy->SetActive(false);
    return copy;
}

void ExplainLevelCap(const HeroData& hero, const SceneObject& element) {
    const auto mask = element.GetComponent<AttributeTipsMask>();
    if (!mask) return;
    const int quality = hero.qulityLevel + 1;
    // Without a row for the next quality, the hero has reached the last one, and the tip names the
    // present limit instead.
    if (const auto next = HeroColourManager::Instance()->GetDataByID(HeroValues::RowOf(hero.heroId, quality)))
        return mask->UpdateUiDatas(
            {HeroModel::GetHeroQualityNameWithLevel(hero.heroId, quality), next->GetHeroLevelMax()});
    // TipId is 0 only during this update. It is put back so that later calls find the mask
    // unchanged.
    const int tip = std::exchange(mask->TipId, 0);
    mask->UpdateUiDatas({Word("Tips.HeroMaxRank", {hero.GetMaxLevel()})});
    mask->TipId = tip;
}

void OpenAttributeTips(int tipId, const SceneObject& anchor) {
    // Ids of 0 or less open nothing.
    if (tipId > 0)
        AttributeDescTips::Toggle(tipId, anchor.Rect(), anchor.GetComponentInParents<UIMaskManager>()->GetClickEvent());
}
