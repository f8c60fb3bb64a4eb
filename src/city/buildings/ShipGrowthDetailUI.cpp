/*
 * Shows one step of the ship's growth road: its title, its texts, what the level opens and the
 * gift. The step comes in as a parameter and stays in shipGrowth for as long as the window needs
 * it. A claim goes out through GrowthRoad, and the reward event then leads to PlayRewardTween,
 * which shows the gift and switches the button.
 */
#include "city/buildings/ShipGrowthDetailUI.h"

#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/ShiplevelUpUnlockUI.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/UIManager.h"

BIND(ShipGrowthDetailUI, shipDetailTitle, title, desc, details, rewards, getBtn, hasGet, OnClickClaim)
TEMPLATES(ShipGrowthDetailUI, "ShipGrowthDetail_win")

namespace {

std::vector<Ref<ItemInfoEntity>> GiftOf(const Ovren::GDS::WarshipGrowthReward& step) {
    std::vector<Ref<ItemInfoEntity>> gift;
    // Each entry holds an item id and then its count; an entry with fewer than two numbers is
    // skipped.
    for (const auto& item : step.GetWarshipGrowthContentReward())
        if (item.size() > 1) gift.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = item[0], .count = item[1]}));
    return gift;
}

const char* TitleFor(int level) {
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    // With the ship at level 7, step 6 is titled as done, step 7 as current and step 8 as still to
    // unlock.
    return level < ship ? "UI.ShipGrowthHasDone" : level == ship ? "UI.ShipGrowthCurLevel" : "UI.ShipGrowthUnlock";
}

std::string Joined(const std::vector<std::string>& keys) {
    std::string text;
    // The line break goes before a text, and only if something precedes it, so the result has no
    // trailing break.
    for (const std::string& key : keys) text += (text.empty() ? "" : "\n") + LocalizationMgr::GetTextForKey(key);
    return text;
}

}  // namespace

void ShipGrowthDetailUI::InitUIData(const Values& parameters) {
    shipGrowth = parameters[0].As<GrowthRoad::Step>();
    AddEventHandler(EventName::ShipGrowthGetReward, &ShipGrowthDetailUI::PlayRewardTween);
    RegisterHandler();
    shipDetailTitle->SetText(
        LocalizationMgr::GetTextForKey(TitleFor(shipGrowth->GetLevel()), {shipGrowth->GetLevel()}));
    title->SetText(Joined(shipGrowth->GetWarshipGrowthContentTitle()));
    desc->SetText(Joined(shipGrowth->GetWarshipGrowthContentDescribe()));
    FillCells(details, ShiplevelUpUnlockUI::OpenedBy(shipGrowth->GetLevel()));
    FillCells(rewards, GiftOf(*shipGrowth));
    RefreshState();
}

void ShipGrowthDetailUI::RefreshState() {
    const GrowthRoad::State state = GrowthRoad::StateOf(*shipGrowth);
    // The button and the mark exclude each other, and a step that is still to come shows neither.
    getBtn->SetActive(state == GrowthRoad::State::Waiting);
    hasGet->SetActive(state == GrowthRoad::State::Taken);
}

// Changes nothing in the window itself; the button goes away when the reward event arrives.
void ShipGrowthDetailUI::OnClickClaim() { GrowthRoad::GetShipGrowthReward(shipGrowth->GetId()); }

void ShipGrowthDetailUI::PlayRewardTween() {
    UIManager::OpenRewardsTips(GiftOf(*shipGrowth));
    RefreshState();
}
