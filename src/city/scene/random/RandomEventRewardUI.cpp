#include "city/scene/random/RandomEventRewardUI.h"

#include "ui/text/LocalizationMgr.h"

BIND(RandomEventRewardUI, nameTxt, descTxt, chooseATxt, chooseBTxt, resultTxt, eventPnl, resultPnl, ClickChoose)

void RandomEventRewardUI::InitUIData(const Values& parameters) {
    eventReward = EventRewardManager::Instance()->GetDataByID(parameters[0].As<int>());
    eventPnl->SetActive(true);
    resultPnl->SetActive(false);
    nameTxt->SetText(LocalizationMgr::GetTextForKey(eventReward->GetEventName()));
    descTxt->SetText(LocalizationMgr::GetTextForKey(eventReward->GetEventDesc()));
    chooseATxt->SetText(LocalizationMgr::GetTextForKey(eventReward->GetOptionA()));
    chooseBTxt->SetText(LocalizationMgr::GetTextForKey(eventReward->GetOptionB()));
}

void RandomEventRewardUI::ClickChoose(int choose) {
    const bool isFirst = choose < 1;
    eventPnl->SetActive(false);
    resultPnl->SetActive(true);
    resultTxt->SetText(LocalizationMgr::GetTextForKey(isFirst ? eventReward->GetResultA() : eventReward->GetResultB()));
    ShowRewards(isFirst ? eventReward->GetRewardA() : eventReward->GetRewardB());
    SendAnswer(choose);
}
