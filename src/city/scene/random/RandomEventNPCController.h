#pragma once
#include <vector>

class RandomEventFollowTarget;

// The people in the streets of the city: heroes on their walks, and whoever has something to ask, to tell or to offer.
class RandomEventNPCController : public Component {
public:
    void InitNpc();  // the player's heroes walk where nobody walks yet
    void InitQuestion(int eventId);
    void InitStory(int heroId, int eventId);
    void InitReward(int eventId);
    void ResetTips();

private:
    BOUND(RandomEventNPCController)
    std::vector<Handle<RandomEventFollowTarget>> npcHero;      // one for each row of the table NpcPatrol
    std::vector<Handle<RandomEventFollowTarget>> rewardPoint;  // as events number them, from 1
};
