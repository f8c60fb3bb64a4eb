#include "city/screen/UseBuffItemUI.h"

#include "city/bag/BagModel.h"
#include "city/bag/BuffModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(UseBuffItemUI, title, desc, loop)

void UseBuffItemUI::InitUIData(const Values& parameters) {
    const auto buff = BuffStateManager::Instance()->GetDataByID(parameters[0].As<int>());
    title->SetText(LocalizationMgr::GetTextForKey(buff->GetName()));
    desc->SetText(BuffModel::TextOf(*buff, buff->GetDes()));
    FillCells(loop, Model<BagModel>()->GetQuickUseOffers(parameters[1].As<int>()));
}
