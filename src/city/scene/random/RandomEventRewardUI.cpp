/*
 * Shows an incident with two options and then swaps the panel for the result of the chosen one.
 * InitUIData loads the row from which ClickChoose later takes the result and rewards, so it has to
 * run first.
 */
#include "city/scene/random/RandomEventRewardUI.h"

#include "content/AssetManager.h"
#include "engine/content/ModelPicture.h"
#include "ui/text/LocalizationMgr.h"

BIND(RandomEventRewardUI, picture, nameTxt, descTxt, chooseATxt, chooseBTxt, resultTxt, eventPnl, resultPnl,
     ClickChoose)

static constexpr Vector3 kView{20, 155, 0};  // angles of the camera that draws the picture, in degrees

void RandomEventRewardUI::InitUIData(const Values& parameters) {
    eventReward = EventRewardManager::Instance()->GetDataByID(parameters[0].As<int>());
    eventPnl->SetActive(true);
    resultPnl->SetActive(false);
    const auto model =
        AssetManager::Instance()->LoadPrefab(eventReward->GetCreateModel(), AssetManager::ArtResMapEvent_Path);
    // The picture is drawn from the same model that stands in the city. If the model can't be
    // loaded, the texts still appear.
    if (model) picture->SetSprite(PictureOfModel(*model, {.angles = kView}));
    nameTxt->SetText(LocalizationMgr::GetTextForKey(eventReward->GetEventName()));
    descTxt->SetText(LocalizationMgr::GetTextForKey(eventReward->GetEventDesc()));
    chooseATxt->SetText(LocalizationMgr::GetTextForKey(eventReward->GetOptionA()));
    chooseBTxt->SetText(LocalizationMgr::GetTextForKey(eventReward->GetOptionB()));
}

void RandomEventRewardUI::ClickChoose(int choose) {
    // With 0, the player gets result A and reward A; with 1, result B and reward B. The server
    // receives the number itself.
    const bool isFirst = choose < 1;
    eventPnl->SetActive(false);
    resultPnl->SetActive(true);
    resultTxt->SetText(LocalizationMgr::GetTextForKey(isFirst ? eventReward->GetResultA() : eventReward->GetResultB()));
    ShowRewards(isFirst ? eventReward->GetRewardA() : eventReward->GetRewardB());
    SendAnswer(choose);
}
