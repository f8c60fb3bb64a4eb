#include "alliance/services/AllianceEventHelpUiInfo.h"

#include "alliance/members/AllianceModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueHelpEvent.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(AllianceEventHelpItem, titleText, desText, helpCountText, helpTimeText, itemScroll, OnAskForHelp)
BIND(AllianceEventHelpUiInfo, eventItem, leftGo, rightGo, processText, Left, Right)

// ---- A single event ----

void AllianceEventHelpItem::InitData(const Ref<Msg::AllianceAidEvent>& event) {
    if (!eventInfo || !event || eventInfo->helpId != event->helpId) itemScroll->ClearCells();
    eventInfo = event;
    const auto row = event ? LeagueHelpEventManager::Instance()->GetDataByID(event->cid) : nullptr;
    if (!row) return;
    titleText->SetText(Word(row->GetEventName()));
    desText->SetText(Word(row->GetEventDes()));
    InitItem(*row);
    helpTimeText->SetText(OvrenUtils::GetHoursString(row->GetCd(), /*showZero=*/true));
    helpCountText->SetText(std::to_string(row->GetHelpNum()));
}

void AllianceEventHelpItem::InitItem(const Ovren::GDS::LeagueHelpEvent& row) {
    std::vector<Ref<ItemInfoEntity>> rewards;
    for (const auto& reward : row.GetReward())
        if (reward.at(0) != 0) rewards.push_back(ItemInfoEntity::Of(reward.at(0), reward.at(1)));
    FillCells(itemScroll, rewards);
}

void AllianceEventHelpItem::OnAskForHelp() {
    if (eventInfo) AllianceModel::RequestAidEnvent(eventInfo->helpId);
}

// ---- The window with all events ----

void AllianceEventHelpUiInfo::InitUIData(const Values&) {
    Model<AllianceModel>()->RegisterDataNotify({this, &AllianceEventHelpUiInfo::InitEvent});
    eventItem->InitUIData({});
    InitEvent();
}

void AllianceEventHelpUiInfo::InitEvent() {
    const auto& pushed = Model<AllianceModel>()->AidEventList;
    if (!pushed) return;
    aidEventList = pushed->event;
    std::ranges::stable_sort(aidEventList, {}, [](const auto& event) { return event->time; });
    const auto length = static_cast<int>(aidEventList.size());
    leftGo->SetActive(length > 1);
    rightGo->SetActive(length > 1);
    processText->Owner().SetActive(length > 1);
    if (length == 0) return CloseImmediate(false);
    curIndex = std::min(curIndex, length - 1);
    ShowEvent();
}

void AllianceEventHelpUiInfo::TurnPage(int step) {
    const auto length = static_cast<int>(aidEventList.size());
    if (length == 0) return;
    curIndex = (curIndex + step + length) % length;
    ShowEvent();
}

void AllianceEventHelpUiInfo::ShowEvent() {
    eventItem->InitData(aidEventList[curIndex]);
    processText->SetText(Word("UI.EventSendHelpNumber", {curIndex + 1, static_cast<int>(aidEventList.size())}));
}
