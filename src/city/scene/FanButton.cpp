#include "city/scene/FanButton.h"

#include "city/buildings/JobModel.h"
#include "city/scene/BlockButtonId.h"
#include "city/screen/Purchase.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "gds/BuildingStatus.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(FanButton, btn, contentTF, btnIcon, moneyIcon, btnText, moneyTxt, moneyGo, OnClick)

namespace {

bool IsFreeForAll() {
    const auto player = Model<PlayerInfoModel>();
    return player->GetPlayerInfo() && player->GetFTE();
}

}  // namespace

void FanButton::Init(const Info& info, int blockId) {
    info_ = info;
    btnStr = info.text;
    blockId_ = blockId;
    btnIcon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(info.icon, AssetManager::Atlas_CityButton));
    btnText->SetText(LocalizationMgr::GetTextForKey(info.text));
    shownPrice_ = std::nullopt;
    moneyGo->SetActive(false);
}

void FanButton::SetLocalEulerAngles(float degrees) {
    Owner().SetLocalAngles({0, 0, degrees});
    contentTF->SetLocalAngles({0, 0, -degrees});
}

void FanButton::PlaySFX() {
    const auto row = BuildingStatusManager::Instance()->GetDataByID(info_.id);
    if (row && ToLower(row->GetAudio()) != "na") AudioManager::PlaySfx(row->GetAudio());
}

void FanButton::OnClick() {
    PlaySFX();
    if (info_.id == BlockButtonId::FinishNow)
        MoneySpeedup();
    else if (info_.action)
        info_.action();
}

// ---- Finishing a job at once

int FanButton::GetSpeedMoney() const { return Model<JobModel>()->GetMoneyForJobSpeedUp(blockId_); }

void FanButton::OnFrame() {
    if (info_.id != BlockButtonId::FinishNow) return;
    const int price = IsFreeForAll() ? std::min(0, GetSpeedMoney()) : GetSpeedMoney();
    if (shownPrice_ == price) return;
    shownPrice_ = price;
    moneyGo->SetActive(price >= 0);
    moneyIcon->Owner().SetActive(price > 0);
    moneyTxt->SetText(price > 0 ? OvrenUtils::GetStrForNumber(price) : LocalizationMgr::GetTextForKey("UI.Free"));
}

void FanButton::MoneySpeedup() {
    const int price = GetSpeedMoney();
    if (price < 0) return;
    if (IsFreeForAll()) return info_.action();
    // The price is calculated for this block, because the ring may show another building before the player has
    // confirmed.
    const std::string finish = LocalizationMgr::GetTextForKey("Btn.FinishNow");
    Purchase{
        .price = [block = blockId_] { return Model<JobModel>()->GetMoneyForJobSpeedUp(block); },
        .buy = info_.action,
        .texts = {.Desc = LocalizationMgr::GetTextForKey("Tips.UpgradeNow"), .confirmName = finish, .title = finish}}
        .Offer(shownPrice_.value_or(0));
}
