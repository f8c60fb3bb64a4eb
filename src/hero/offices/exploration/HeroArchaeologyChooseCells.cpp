/*
 * Fills the three kinds of cells with which a team is put together: candidates, team slots and
 * conditions. The first two leave drawing to a nested hero widget and add their own state: a
 * candidate takes its mark from the team in `HeroDataSelect`, a slot keeps a flag for being
 * occupied. A condition cell only displays a result that has been worked out before.
 */
#include "hero/offices/exploration/HeroArchaeologyChooseCells.h"

#include "hero/offices/OfficeRecords.h"
#include "hero/roster/HeroData.h"
#include "hero/roster/HeroItemBaseInfoShow.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"

BIND(HeroArchaeologyChooseHeroCellInfo, HeroItemShow)
BIND(HeroArchaeologyHeroSelected, HeroItemShow, emptyGo)
BIND(HeroArchaeologyConditionCell, DescText, metGo, unmetGo)

void HeroArchaeologyChooseHeroCellInfo::ChangeData(int index, const Value& item) {
    HeroItemShow->SetItem(index, item);
    // A cell can be filled again with another hero, so the mark is set or removed explicitly each
    // time.
    std::ranges::count(Model<HeroModel>()->HeroDataSelect, GetHeroData()) > 0 ? SelectItem() : CancleSelectItem();
}

Ref<HeroData> HeroArchaeologyChooseHeroCellInfo::GetHeroData() const { return HeroItemShow->GetHeroData(); }

void HeroArchaeologyHeroSelected::ChangeData(int index, const Value& item) {
    isNotEmpty = true;
    emptyGo->SetActive(false);
    HeroItemShow->Owner().SetActive(true);
    HeroItemShow->SetItem(index, item);
}

void HeroArchaeologyHeroSelected::SetEmety() {
    isNotEmpty = false;
    emptyGo->SetActive(true);
    HeroItemShow->Owner().SetActive(false);
}

void HeroArchaeologyHeroSelected::OnClick() {
    if (isNotEmpty) BaseItemData::OnClick();
}

Ref<HeroData> HeroArchaeologyHeroSelected::GetHeroData() const {
    // The nested widget keeps its last hero after `SetEmety()`, which only hides it, so the flag
    // has to decide.
    return isNotEmpty ? HeroItemShow->GetHeroData() : nullptr;
}

void HeroArchaeologyConditionCell::ChangeData(int, const Value& item) {
    const auto condition = item.As<Ref<HeroArchaeologyConditionData>>();
    DescText->SetText(Word(condition->Key, condition->Objs));
    metGo->SetActive(condition->IsCan);
    unmetGo->SetActive(!condition->IsCan);
}
