/*
 * Shows one deposit in one of two layouts, chosen at each data update by whether the gatherer's
 * name is the player's. The player's own march gets its army and buff, while any other state gets
 * the gather button, with the extra items if the deposit is free. ShowNode registers UpdateData
 * for notifications and calls it at once if details exist. Between updates, OnFrame moves the
 * amounts on with the calculations of DepositWindow. The click handlers start a march or call it
 * back.
 */
#include "world/features/gathering/GatherDetailUiInfo.h"

#include "alliance/members/AllianceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/CollectPoint.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"
#include "world/features/WorldHelpUI.h"
#include "world/map/TaggedName.h"
#include "world/marches/dispatch/WorldMarchContainer.h"

BIND(GatherDetailUiInfo, selfDetail, otherDetail, gatherBuffGo, ownerAllianceGo, dropTitleText, rightOwnNameText,
     fightText, soldierCountText, soldierScroll, heroItem, titan, OnClickGather, OnGatherBack, OnGatherSpeedChange,
     OpenWorldHelp)

void GatherDetailUiInfo::ShowNode() {
    worldModel = Model<WorldItemModel>();
    worldModel->RegisterDataNotify({this, &GatherDetailUiInfo::UpdateData});
    ShowTitle();
    if (const auto deposit = CollectPointManager::Instance()->GetDataByID(nodeData->cid))
        UIManager::ShowWorldModel(deposit->GetModel() + "_rot", AssetManager::Art_WorldResource_Path, 1);
    // The details may be here already; otherwise the notification registered above can bring them
    // later.
    Detail() ? UpdateData() : OvrenDebug::LogWarning("cannot get detail!");
}

void GatherDetailUiInfo::OnResume() {
    DepositWindow::OnResume();
    // Reads the buff again, so one that started after UpdateSelfData is picked up.
    if (IsOwnGathering()) InitOwnerBuff();
}

// Returns whether the player's own march gathers at this deposit. In the details of a deposit, `ownerUid` contains the
// gatherer's name.
bool GatherDetailUiInfo::IsOwnGathering() const {
    return Detail() && AsPlainText(Detail()->ownerUid) == Model<PlayerInfoModel>()->GetPlayerInfo()->name;
}

void GatherDetailUiInfo::UpdateData() {
    const auto* detail = Detail();
    if (!detail) return;
    IsOwnGathering() ? UpdateSelfData(*detail) : UpdateOtherData(*detail);
    // On a free deposit, UpdateOtherData has just cleared this text, and it must stay empty.
    if (!detail->ownerUid.empty()) {
        rightOwnNameText->SetText(TaggedName(nodeData->allianceShortName, nodeData->name));
    }
    ownNameText->SetText(detail->allianceShortName.empty() ? Word("UI.NoBelonged") : detail->allianceShortName.front());
    // Sets the gathered amount back to 0; OnFrame replaces it while somebody gathers.
    ShowFacts(*detail);
}

void GatherDetailUiInfo::UpdateSelfData(const Msg::S2CWorldGetDetail& detail) {
    selfDetail->SetActive(true);
    otherDetail->SetActive(false);
    fightText->SetText(OvrenUtils::GetStrForNumber(detail.power));
    // Soldiers, heroes and titan come in a separate answer, which UpdateDataSelfSoldier handles.
    worldModel->OnGetTroopDetail(detail.marchId, true, {this, &GatherDetailUiInfo::UpdateDataSelfSoldier});
    // ProcessSlider takes the remaining time from this record; if it is null, only the amount is
    // updated.
    record = worldModel->GetSelfWorldMarchRecord(detail.marchId);
    gatherProcessSlider->Owner().SetActive(true);
    gatherBuffGo->SetActive(true);
    InitOwnerBuff();
}

void GatherDetailUiInfo::UpdateDataSelfSoldier(const Ref<Msg::S2CWorldGetMarch>& answer) {
    if (!answer || !answer->detail) return;
    const Msg::MarchDetail& army = *answer->detail;
    FillCells(soldierScroll, army.Soldiers);
    soldierCountText->SetText(OvrenUtils::GetStrForNumber(army.SoldierCount));
    for (size_t slot = 0; slot < heroItem.size(); ++slot) {
        // Cells beyond the army's heroes are hidden: with two heroes, those from slot 2 on. Heroes
        // beyond the last cell aren't shown.
        heroItem[slot]->Owner().SetActive(slot < army.Heros.size());
        if (slot < army.Heros.size()) heroItem[slot]->InitData(army.Heros[slot]->Id);
    }
    if (!titan) return;
    // An id of 0 counts as no titan.
    const bool hasTitan = army.titan && army.titan->id != 0;
    titan->Owner().SetActive(hasTitan);
    if (hasTitan) titan->SetItem(0, army.titan);
}

void GatherDetailUiInfo::UpdateOtherData(const Msg::S2CWorldGetDetail& detail) {
    const bool isFree = detail.ownerUid.empty();
    selfDetail->SetActive(false);
    otherDetail->SetActive(true);
    SetButtonState(isFree);
    itemScroll->Owner().SetActive(isFree);
    dropTitleText->SetText(Word(isFree ? "Title.GatherDrop" : "Title.Gathering"));
    gatherBuffGo->SetActive(isFree);
    const std::string& ownTag = Model<AllianceModel>()->GetAllianceInfo()->shortName;
    // Compares only the end of each tag, so a tag with something in front of the player's own
    // still matches. An empty list has no match, so the object appears on a free deposit without
    // tags.
    ownerAllianceGo->SetActive(isFree && std::ranges::none_of(detail.allianceShortName,
                                                              [&](const auto& tag) { return tag.ends_with(ownTag); }));
    if (!isFree) return;
    rightOwnNameText->SetText("");
    ShowItemList();
}

void GatherDetailUiInfo::SetButtonState(bool state) { UIManager::SetButtonInteractableWithGray(gatherButton, !state); }

void GatherDetailUiInfo::OnFrame() {
    const auto* detail = Detail();
    // Without a gatherer nothing changes over time, and the 0 from ShowFacts stands.
    if (!detail || detail->ownerUid.empty()) return;
    const int64_t gathered = ShowGathered(GatheredIn(CollectTime(), detail->collectSpeed));
    // Adds the amount gathered since the last answer to what the march had by then, up to its
    // capacity: 300 and 50 with a capacity of 320 give 320.
    ProcessSlider(std::min(detail->collectResource + gathered, detail->canCollectResource), detail->canCollectResource);
    UpdateBuffTime();
}

void GatherDetailUiInfo::OnClickGather() {
    CloseImmediate(false);
    WorldMarchContainer::OnOpenWorldMarch({Msg::MarchType::Collect, nodeData});
}

void GatherDetailUiInfo::OnGatherBack() {
    // Without details there is no marchId to call back, so the click only closes the window.
    if (Detail()) worldModel->OnMarchRetreat(Detail()->marchId, 0);
    CloseImmediate(false);
}

void GatherDetailUiInfo::OpenWorldHelp() { UIManager::OpenMenuUI(UIName::UI_WorldHelp_win, {WorldHelpUI::kGathering}); }
