#include "city/screen/UseBuffItemUI.h"

#include "city/bag/BagModel.h"
#include "engine/text/Text.h"
#include "gds/BuffState.h"
#include "gds/ItemQuickUse.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(UseBuffItemUI, title, desc, loop)
TEMPLATES(UseBuffItemUI, "UseBuffItem_win")

void UseBuffItemUI::InitUIData(const Values& parameters) {
    const auto buff = BuffStateManager::Instance()->GetDataByID(parameters[0].As<int>());
    const auto offer = ItemQuickUseManager::Instance()->GetDataByID(parameters[1].As<int>());
    title->SetText(LocalizationMgr::GetTextForKey(buff->GetName()));
    desc->SetText(LocalizationMgr::GetTextForKey(buff->GetDes()));

    // What the player holds comes first.
    const auto isHeld = [](int item) { return Model<BagModel>()->GetBagInfoForId(item)->count > 0; };
    std::vector<int> items;
    std::ranges::copy_if(offer->GetQucikUseItem(), std::back_inserter(items), isHeld);
    std::ranges::copy_if(offer->GetQuickBuyItem(), std::back_inserter(items), std::not_fn(isHeld));
    FillCells(loop, items);
}
