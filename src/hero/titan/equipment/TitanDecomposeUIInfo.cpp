#include "hero/titan/equipment/TitanDecomposeUIInfo.h"

#include "city/bag/ItemInfoDataCell.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"

BIND(TitanDecomposeUIInfo, desText, itemCells, comfirmGo, OnDecompose, CancleDecompose)

void TitanDecomposeUIInfo::InitUIData(const Values&) {
    const auto titan = Model<TitanModel>();
    comfirmGo->SetOn(titan->NotComfirDecompose);
    desText->SetText(Word("UI.DecomposingGetItem", {static_cast<int>(titan->GetChosen().size())}));
    FillCells(itemCells, titan->GetResidue(titan->GetChosen()));
}

void TitanDecomposeUIInfo::OnDecompose() {
    const auto titan = Model<TitanModel>();
    if (!titan->CheckHightQuality(titan->GetChosen())) return SureDecompose();
    TitanModel::ShowDecompseEquipTips({this, &TitanDecomposeUIInfo::SureDecompose},
                                      {this, &TitanDecomposeUIInfo::CancleDecompose});
}

void TitanDecomposeUIInfo::SureDecompose() {
    const auto titan = Model<TitanModel>();
    titan->NotComfirDecompose = comfirmGo->IsOn();
    titan->SureToDecomposeTitanEquipment(titan->GetChosen());
    CancleDecompose();
}

void TitanDecomposeUIInfo::CancleDecompose() {
    TitanModel::EndChoosing();
    CloseImmediate(false);
}
