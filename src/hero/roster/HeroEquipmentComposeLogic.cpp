/*
 * Shows the piece for one slot of a hero, with its effects, level limit, stock and parts, and lets
 * the player put it on. InitUIData stores the hero, slot and piece that all later steps read.
 * Equipping is checked here, then left to HeroModel, which gets Finish as its callback. Finish
 * leaves a record for the hero in the model and closes the window.
 */
#include "hero/roster/HeroEquipmentComposeLogic.h"

#include "city/bag/BagModel.h"
#include "city/scene/BlockButtonModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Button.h"
#include "engine/text/Text.h"
#include "gds/Effect.h"
#include "gds/HeroColourItem.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/UpLevelEffectData.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/Tiptip.h"
#include "ui/windows/UIManager.h"

BIND(HeroEquipmentComposeLogic, EquipImage, EquipQualityImage, EquipName, DescText, HaveText, LimitLevelText, Effects,
     PartsObj, PartImage, PartQualityImage, PartName, PartCount, OnEquipButton, EquipButtonText, WornObj, OnEquip,
     ShowOrigion)
TEMPLATES(HeroEquipmentComposeLogic, "HeroEquipment_win")

namespace {

constexpr const char* kMissing = "#FF6B5E";

void ShowPiece(const Ovren::GDS::HeroColourItem& piece, const Handle<Image>& icon, const Handle<Image>& frame,
               const Handle<Text>& name) {
    const auto assets = AssetManager::Instance();
    icon->SetSprite(assets->LoadSpriteFromAtlas(piece.GetIcon(), AssetManager::Atlas_Eq));
    frame->SetSprite(
        assets->LoadSpriteFromAtlas(BagModel::GetQualityIcon(piece.GetQuality()), AssetManager::Atlas_Item));
    name->SetText(LocalizationMgr::GetTextForKey(piece.GetName()));
}

int CountOfPiece(const Ovren::GDS::HeroColourItem& piece) {
    // Pieces are counted in the bag under their item id, which is separate from the id of their
    // table row.
    return Model<BagModel>()->GetBagInfoForId(piece.GetToItemID())->count;
}

// Only an insufficient value is coloured; a sufficient one stays plain text.
std::string Checked(const Value& value, bool isEnough) {
    return isEnough ? value.ToText() : OvrenUtils::GetStringWithSpecialColor(value, kMissing);
}

}  // namespace

void HeroEquipmentComposeLogic::InitUIData(const Values& parameters) {
    heroData = parameters[0].As<Ref<HeroData>>();
    slotId = parameters[1].As<int>();
    // The result is used without a check, so the window may only be opened for a slot that has a
    // piece.
    itemCompose = HeroModel::GetPieceFor(*heroData, slotId);
    ShowPiece(*itemCompose, EquipImage, EquipQualityImage, EquipName);
    DescText->SetText(LocalizationMgr::GetTextForKey(itemCompose->GetShortDes()));
    const int level = itemCompose->GetNeedHeroLevel();
    LimitLevelText->SetText(
        LocalizationMgr::GetTextForKey("UI.LevelLimits", {Checked(level, heroData->level >= level)}));
    HaveText->SetText(LocalizationMgr::GetTextForKey("UI.HaveCount", {CountOfPiece(*itemCompose)}));
    const auto& effects = itemCompose->GetEffect();
    for (size_t line = 0; line < Effects.size(); ++line) {
        // Each effect is a pair of id and value, so shorter entries are ignored. Lines beyond the
        // piece's effects are hidden, and effects beyond the available lines aren't shown.
        const bool isUsed = line < effects.size() && effects[line].size() > 1;
        Effects[line]->Owner().SetActive(isUsed);
        const auto effect = isUsed ? EffectManager::Instance()->GetDataByID(effects[line][0]) : nullptr;
        if (effect)
            Effects[line]->SetValue(LocalizationMgr::GetTextForKey(effect->GetName()),
                                    fmt::format("+{}", effects[line][1]));
    }
    ShowParts();
    ShowButton();
}

// All pieces are made of one kind of smaller ones.
void HeroEquipmentComposeLogic::ShowParts() {
    const auto& parts = itemCompose->GetNeedItemId();
    const auto part = parts.empty() ? nullptr : HeroColourItemManager::Instance()->GetDataByID(parts[0]);
    // Parts matter only while the piece itself is lacking: one in the bag or anything worn in this
    // slot hides the whole section.
    const bool isNeeded = part && CountOfPiece(*itemCompose) == 0 && heroData->GetEquipmentid(slotId) == 0;
    PartsObj->SetActive(isNeeded);
    if (!isNeeded) return;
    ShowPiece(*part, PartImage, PartQualityImage, PartName);
    const int has = CountOfPiece(*part), need = itemCompose->GetNeedItemNum().at(0);
    // Only the owned number can be coloured: with 3 of 5 parts the text is 3/5 with a highlighted
    // 3.
    PartCount->SetText(fmt::format("{}/{}", Checked(has, has >= need), need));
}

void HeroEquipmentComposeLogic::ShowButton() {
    // Any piece in the slot counts as worn here, whatever its id, and the mark then replaces the
    // button.
    const bool isWorn = heroData->GetEquipmentid(slotId) != 0;
    WornObj->SetActive(isWorn);
    OnEquipButton->Owner().SetActive(!isWorn);
    // A piece in the bag, or one that needs no parts, can be put on directly. With none in the bag
    // and 5 parts needed, the text announces composing as well. The needed number is read only
    // when the bag has none.
    EquipButtonText->SetText(LocalizationMgr::GetTextForKey(
        CountOfPiece(*itemCompose) > 0 || itemCompose->GetNeedItemNum().at(0) < 1 ? "Btn.Equip"
                                                                                  : "Btn.ComposeAndEquip"));
    UIManager::SetButtonInteractable(OnEquipButton, HeroModel::CanEquip(*heroData, slotId));
}

void HeroEquipmentComposeLogic::ShowOrigion() {
    // Takes the first part without a check, so the piece must have at least one.
    const auto part = HeroColourItemManager::Instance()->GetDataByID(itemCompose->GetNeedItemId()[0]);
    BlockButtonModel::OpenOrigionUi({part->GetToItemID()});
}

void HeroEquipmentComposeLogic::OnEquip() {
    // The level is tested first so that a hero who is too low gets a notice of his own; the other
    // refusals share the one below.
    if (heroData->level < itemCompose->GetNeedHeroLevel())
        return UIManager::ShowNoticeByLangueKey("UI.InsufficientGrade");
    if (!HeroModel::CanEquip(*heroData, slotId)) return UIManager::ShowNoticeByLangueKey("Tips.NotObtainedEquip");
    // The window stays open until the model calls Finish. Only ids are passed on, so the model
    // doesn't depend on this window's copy of the hero.
    Model<HeroModel>()->ComposeAndEquip(heroData->heroId, slotId, {this, &HeroEquipmentComposeLogic::Finish});
}

void HeroEquipmentComposeLogic::Finish() {
    // The record is replaced as a whole, so nothing from an earlier one remains, and it is in
    // place before the window closes.
    Model<HeroModel>()->UpLevelEffectDatas = MakeRef<UpLevelEffectData>(UpLevelEffectData{.HeroId = heroData->heroId});
    CloseImmediate(false);
}
