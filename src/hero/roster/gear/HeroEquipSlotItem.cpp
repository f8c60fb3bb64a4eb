/*
 * Shows one equipment slot of a hero and starts what the player can do with it. Init tells a worn
 * piece from one that is only suggested and keeps the answer in isCanCLick, on which the look, the
 * tap and the tick depend. It must run before the other methods, because they use the hero, slot
 * and piece that it stores.
 */
#include "hero/roster/gear/HeroEquipSlotItem.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoTips.h"
#include "city/scene/BlockButtonModel.h"
#include "engine/render/ParticleSystem.h"
#include "gds/HeroColourItem.h"
#include "gds/ItemSource.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroOverViewInfo.h"
#include "hero/roster/HeroWidgets.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

static constexpr float kOpacityOfEmpty = 0.35f;

BIND(HeroEquipSlotItem, iconImage, iconBackImage, HadEquipObject, EqEffect, LockObject, CanGetObject, EffectOn,
     StateObject, Relics, OnClick, ComposeEquip)

void HeroEquipSlotItem::Init(const Ref<HeroData>& hero, int slot) {
    mHeroData = hero;
    slotid = slot;
    equipment = HeroColourItemManager::Instance()->GetDataByID(hero->GetEquipmentid(slot));
    // Must be set before the next line, which puts the suggested piece into `equipment`. After
    // that, the pointer no longer tells whether the hero wears the piece.
    isCanCLick = bool(equipment);
    if (!equipment) equipment = HeroModel::GetPieceFor(*hero, slot);
    Owner().SetActive(bool(equipment));
    if (!equipment) return;
    ShowPiece(*equipment, iconImage, iconBackImage);
    UIManager::SetImageRed(iconImage, false);
    // What the hero lacks keeps its colours before a gray slot, so that the player recognises it.
    UIManager::SetImageGray(iconBackImage, !isCanCLick);
    iconBackImage->SetColor({1, 1, 1, isCanCLick ? 1 : kOpacityOfEmpty});
    // Clears the marks of an earlier hero, because ShowEmpty only switches marks on, except for
    // CanGetObject.
    for (const auto& mark : {HadEquipObject, CanGetObject, LockObject}) mark->SetActive(false);
    EqEffect->SetActive(isCanCLick);
    Relics->SetText(isCanCLick ? "" : RelicsFor(*equipment));
    if (!isCanCLick) return ShowEmpty(*equipment);
    if (const auto mask = GetComponentInParents<UIMaskManager>()) mask->AddClickArea(Owner().Rect());
}

// Only the first material is considered, and an id of 0 means that there is none. A first effect
// with an id above 0 belongs to a piece that heroes wear, so it gives no text.
std::string HeroEquipSlotItem::RelicsFor(const Ovren::GDS::HeroColourItem& piece) {
    const int relic = piece.GetNeedItemId().at(0);
    const auto row = relic > 0 ? HeroColourItemManager::Instance()->GetDataByID(relic) : nullptr;
    if (!row || row->GetEffect().at(0).at(0) > 0) return "";
    return fmt::format("{}/{}", Model<BagModel>()->GetBagInfoForId(row->GetToItemID())->count,
                       piece.GetNeedItemNum().at(0));
}

// The first condition that applies decides, so at most one mark is shown. A level that is too low
// shows the lock even if the piece is in the bag or its source is open.
void HeroEquipSlotItem::ShowEmpty(const Ovren::GDS::HeroColourItem& piece) {
    if (mHeroData->level < piece.GetNeedHeroLevel()) {
        UIManager::SetImageRed(iconImage, true);
        return LockObject->SetActive(true);
    }
    if (IsCanEquipNow()) return HadEquipObject->SetActive(true);
    const auto& sources = piece.GetItemSource();
    const auto source = sources.empty() ? nullptr : ItemSourceManager::Instance()->GetDataByID(sources[0]);
    BlockButtonModel::Action way;
    CanGetObject->SetActive(source && BlockButtonModel::OpenItemSource(*source, way));
}

bool HeroEquipSlotItem::IsCanEquipNow() const { return HeroModel::CanEquip(*mHeroData, slotid); }
void HeroEquipSlotItem::SetSureCanUpStae() { StateObject->SetActive(isCanCLick); }

void HeroEquipSlotItem::OnClick() {
    if (!isCanCLick) return ShowOrigion();
    // Closes an open attribute tip first, so that it doesn't stay open together with the tip of
    // the piece.
    if (UIManager::GetCurrentUIName() == UIName::UI_AttributeDesc_tips)
        UIManager::GetCurrentUI()->CloseOnlyInCode(true);
    const auto mask = GetComponentInParents<UIMaskManager>();
    ItemInfoTips::Show(equipment->GetToItemID(), Owner().Rect(), mask ? mask->GetClickEvent() : nullptr);
}

void HeroEquipSlotItem::ComposeEquip() {
    const auto page = GetComponentInParents<HeroOverViewInfo>();
    // Outside a hero's page, there is no animation to wait for.
    if (!page || !page->GetInTween()) ShowOrigion();
}

void HeroEquipSlotItem::ShowOrigion() { UIManager::OpenMenuUI(UIName::UI_EQcompose_win, {mHeroData, slotid}); }

void HeroEquipSlotItem::OneKeyEquip(Delegate<void()> action) {
    // The slot may be gone when the response arrives. Then the effect is skipped, but the caller's
    // action still runs.
    Model<HeroModel>()->ComposeAndEquip(mHeroData->heroId, slotid, [self = Handle(this), action] {
        if (self) self->PlayEffectImate();
        action();
    });
}

void HeroEquipSlotItem::PlayEffectImate() {
    EffectOn->SetActive(true);
    const auto particle = EffectOn->GetComponent<ParticleSystem>();
    // Waits until the last particles have faded. With a duration of 1 s and a longest lifetime of
    // 0.5 s, the effect is switched off after 1 + 2 * 0.5 = 2 s.
    CallAfter(particle->duration + 2 * particle->lifetime.most, &HeroEquipSlotItem::CloseEffect);
}

void HeroEquipSlotItem::CloseEffect() { EffectOn->SetActive(false); }
