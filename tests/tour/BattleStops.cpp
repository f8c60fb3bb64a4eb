/*
 * Chooses three heroes for mission 101 and enters its battle straight from the campaign's model,
 * without the windows that lead there. The pictures then follow the fight from the talk before it
 * to its middle.
 */
#include "Tour.h"
#include "battle/BattleData.h"
#include "campaign/ChapterModel.h"
#include "net/ModelManager.h"
#include "ui/UIManager.h"

TOUR_STOP(66, Battle) {
    const auto campaign = Model<ChapterModel>();
    const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(101);
    // Heroes left over from an earlier choice would otherwise join these three.
    campaign->ClearAllSelectedDatas();
    for (const int hero : {20001, 20007, 20008}) campaign->AddSelectHeroId(hero);
    campaign->InitBattleData(mission);
    UIManager::LoadSceneForName(mission->GetScene());
    tour.Find("Skip");
    tour.TakePicture("what is said before a battle");
    tour.Tap("Skip");
    tour.WaitFor("Fight!");
    tour.TakePicture("a battle begins");
    tour.Wait(4);
    tour.TakePicture("the first wave");
    tour.Tap("clickBtn");
    tour.Wait(2.5);
    tour.TakePicture("a hero lands");
    tour.Drag("clickBtn#5", Vector2(900, 560));
    tour.Wait(4);
    tour.TakePicture("troops land");
    tour.Wait(12);
    tour.TakePicture("in the middle of a battle");
}
