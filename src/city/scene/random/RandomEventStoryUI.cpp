/*
 * Shows one part of a hero's story, with the hero's name and picture, and the matching text for
 * the button. The server is told as soon as the window is filled, without waiting for a click.
 */
#include "city/scene/random/RandomEventStoryUI.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/EventStory.h"
#include "gds/HeroNew.h"
#include "net/OvrenNetworkManager.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"

BIND(RandomEventStoryUI, detailTxt, okTxt, heroNameTxt, heroIco)

// Returns a part of the story. If the server's number is beyond the table, returns the last part.
static std::string PartOf(const std::vector<std::string>& texts, int part) {
    // This check has to come before the clamp, whose upper limit would otherwise be 0 and lie
    // below its lower limit of 1.
    if (texts.empty()) return "";
    // Parts count from 1 and the list from 0. With three texts, part 2 gives index 1, part 5 gives
    // index 2, and part 0 gives index 0.
    return LocalizationMgr::GetTextForKey(texts[std::clamp(part, 1, static_cast<int>(texts.size())) - 1]);
}

void RandomEventStoryUI::InitUIData(const Values& parameters) {
    const auto story = EventStoryManager::Instance()->GetDataByID(parameters[0].As<int>());
    const int part = parameters[1].As<int>();
    detailTxt->SetText(PartOf(story->GetStoryDesc(), part));
    okTxt->SetText(PartOf(story->GetStoryAnswer(), part));
    const auto hero = HeroNewManager::Instance()->GetDataByID(story->GetHeroId());
    heroNameTxt->SetText(LocalizationMgr::GetTextForKey(hero->GetHeroName()));
    heroIco->SetSprite(AssetManager::Instance()->LoadSprite(hero->GetIcon(), AssetManager::UISprite_Path_BustPath));
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::TriggerRandEvent, Msg::TriggerRandEvent{},
                                                            [](const Msg::Result& result) {
                                                                // Codes below 1 pass silently. The callback captures
                                                                // nothing from the window, so it doesn't depend on
                                                                // the window still being open.
                                                                if (result.errorCode >= 1)
                                                                    OvrenUtils::ErrorCodeShow(result.errorCode);
                                                            });
}
