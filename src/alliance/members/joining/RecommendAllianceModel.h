#pragma once
#include "net/BaseModel.h"

// Recommends an alliance to a player without one, once the main ship has reached a certain level. RecommendAllianceUI
// shows the recommendation.
class RecommendAllianceModel : public BaseModel {
public:
    static bool IsShowRecommend();
    // Call this when the player enters the city: plans the request for the first recommendation, once after each login.
    void InitTimer();
    // Call this when the player declines a recommendation: removes it, and plans the request for the next one.
    void AddAlarm();
    // Call this when the player may have joined or left an alliance. For a member of an alliance, removes the
    // recommendation; for other players, plans the request for the next one.
    void ChangeAllianceInfo();
    void ClearFindResult() { FindAlliance = nullptr; }

    using Offer = Ref<Msg::FindAllianceCanJoinRes>;
    Offer FindAlliance;  // the recommended alliance; nothing if there is no recommendation
    bool IsNew = false;  // whether the player hasn't seen the recommendation yet

private:
    void AskLater(const char* alarm, int seconds);
    void RequestAlliance();
    void ReceiveOffer(const Offer& offer);

    bool initFlag = false;  // whether the request for the first recommendation has been planned
    // False after the server has refused to recommend an alliance: then no further offer is planned until the player
    // has left an alliance.
    bool isAddAlarm = true;
    int64_t allianceId = 0;
};
