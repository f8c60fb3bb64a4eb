/*
 * Explains an item, and adds the required level and the effects if it is a piece of hero
 * equipment. InitUIData and the event handler both lead to Refresh, which sets the texts and the
 * position anew. Only InitUIData sets the areas that let a tap through.
 */
#include "hero/roster/gear/HeroColourItemInfoTipsUi.h"

#include "city/bag/BagModel.h"
#include "gds/HeroColourItem.h"
#include "gds/ItemNew.h"
#include "net/ModelManager.h"
#include "rules/EffectId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/CellName.h"

BIND(HeroColourItemInfoTipsUi, NameText, DescText, HaveText, LimitLevelText, LoopScroll)

void HeroColourItemInfoTipsUi::InitUIData(const Values& parameters) {
    AddEventHandler(EventName::UpdataTips, &HeroColourItemInfoTipsUi::RefreshUI);
    clickEvent = parameters[2].Or(Holes());
    Refresh(parameters);
}

void HeroColourItemInfoTipsUi::RefreshUI(const Value& parameters) { Refresh(parameters.As<Values>()); }

void HeroColourItemInfoTipsUi::Refresh(const Values& parameters) {
    const int id = parameters[0].As<int>();
    const auto item = BagModel::FindRow(id);
    // An unknown id leaves the texts and the position as they were.
    if (!item) return;
    // Only an item with ItemEffectId::HeroItem is looked up as a piece. For others, `piece` stays
    // null, which selects the item's own texts and hides the level and the effects.
    const auto piece = BagModel::GetItemEffectId(*item) == ItemEffectId::HeroItem
                           ? HeroColourItemManager::Instance()->GetDataByID(OvrenUtils::GetHeroColorItemIdForItemId(id))
                           : nullptr;
    HaveText->SetText(Word("UI.HaveCount", {Model<BagModel>()->GetBagInfoForId(id)->count}));
    NameText->SetText(Word(piece ? piece->GetName() : item->GetName()));
    DescText->SetText(piece ? Word(piece->GetShortDes()) : BagModel::GetItemTipsDesc(id));
    LimitLevelText->Owner().SetActive(bool(piece));
    LoopScroll->SetActive(piece && !piece->GetEffect().empty());
    if (piece) {
        LimitLevelText->SetText(Word("UI.LevelLimits", {piece->GetNeedHeroLevel()}));
        OvrenUtils::AddItems(piece->GetEffect(), LoopScroll, itemManagers, CellName::EQcomposeEffectCell);
    }
    // The target is a point, so its size is 0.
    PointAt(parameters[1].As<Vector3>(), Vector2(0), /*isBeside=*/false);
}

void HeroColourItemInfoTipsUi::OnPointerUp(const PointerEvent& event) {
    if (!ClickThrough(event.position)) CloseOnlyInCode();
}
