/*
 * Shows one buff, chosen by Init, and counts its remaining time down every second. The name, icon
 * and description are set once from the table row, while BuffTime asks BuffModel anew on each
 * call.
 */
#include "city/screen/CityBuffInfoCell.h"

#include "city/bag/BuffModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(CityBuffInfoCell, icon, name, desc, OverTime, PropOpenButton)

void CityBuffInfoCell::Init(int buffId) {
    buffstate = BuffStateManager::Instance()->GetDataByID(buffId);
    icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(buffstate->GetIcon(), AssetManager::Atlas_Item));
    name->SetText(Word(buffstate->GetName()));
    desc->SetText(BuffModel::TextOf(*buffstate, buffstate->GetDes()));
    BuffTime();
    // Without this, a second Init would leave the earlier timer running beside the new one.
    CancelCall(&CityBuffInfoCell::BuffTime);
    CallEvery(1, &CityBuffInfoCell::BuffTime, 1);
}

void CityBuffInfoCell::BuffTime() {
    const auto buff = Model<BuffModel>()->GetBuffForId(buffstate->GetID());
    OverTime->Owner().SetActive(bool(buff));
    const int64_t left = buff ? buff->endTime - OvrenUtils::GetCurrentSeverTime() : 0;
    // 3725 seconds give 01:02:05. Hours aren't split into days, so 90000 seconds give 25:00:00.
    OverTime->SetText(left > 0 ? fmt::format("{:02}:{:02}:{:02}", left / 3600, left / 60 % 60, left % 60) : "");
}

void CityBuffInfoCell::PropOpenButton() {
    UIManager::OpenMenuUI(UIName::UI_UseBuffItem, {buffstate->GetID(), buffstate->GetItemQuickUseId()});
}
