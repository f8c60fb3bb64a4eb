#pragma once

class RandomEventFollowTarget;

// The people in the streets of the city: walking heroes, of whom one may have a question or a story. Also shows
// incidents at their places.
class RandomEventNPCController : public Component {
public:
    void InitNpc();  // puts one of the player's heroes on each open route that is still empty
    void InitQuestion(int eventId);
    void InitStory(int heroId, int eventId);
    void InitReward(int eventId);
    void ResetTips();

private:
    BOUND(RandomEventNPCController)
    bool IsInIncident(int heroId) const;

    // Places of walking persons, one for each row of NpcPatrol.
    std::vector<Handle<RandomEventFollowTarget>> npcHero;
    std::vector<Handle<RandomEventFollowTarget>> rewardPoint;  // places for incidents; the tables count them from 1
};
