#include "hero/recruit/GachaCardPackageList.h"

#include "city/bag/ItemInfoEntity.h"
#include "gds/ItemNew.h"
#include "hero/recruit/GachaModel.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/RedPointToggle.h"

BIND(GachaCardPackageList, ListToggles, scrollItemCard)
TEMPLATES(GachaCardPackageList, "DrawCardPreview_win")

void GachaCardPackageList::InitUIData(const Values& parameters) {
    const int pool = parameters[0].As<int>();
    for (const auto& tab : ListToggles) {
        tab->ShowRedPoint(false);
        tab->OnToggleAction = {this, &GachaCardPackageList::RefreshData};
    }
    ListToggles.at(pool)->IsOn() ? RefreshData(true, pool) : ListToggles.at(pool)->SetOn(true);
}

void GachaCardPackageList::RefreshData(bool /*isOn*/, int pool) {
    std::vector<Ref<ItemInfoEntity>> cards;
    for (const auto& card : GachaModel::GetItemeCards(static_cast<GachaModel::Pool>(pool)))
        cards.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = card->GetId()}));
    FillCells(scrollItemCard, cards);
}
