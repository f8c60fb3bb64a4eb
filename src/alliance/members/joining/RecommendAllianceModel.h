#pragma once
#include "net/BaseModel.h"

// Recommends an alliance to a player without one, once the main ship has reached a certain level. RecommendAllianceUI
// shows the recommendation.
class RecommendAllianceModel : public BaseModel {
public:
    static bool IsShowRecommend();
    void InitTimer();  // call this when the player enters the city: plans the first offer, once after each login
    void AddAlarm();   // call this when the player declines an offer: plans the next one
    // Call this when the player may have joined or left an alliance: removes the offer, or plans the next one.
    void ChangeAllianceInfo();
    void ClearFindResult() { FindAlliance = nullptr; }

    using Offer = Ref<Msg::FindAllianceCanJoinRes>;
    Offer FindAlliance;  // the recommended alliance; nothing if there is no recommendation
    bool IsNew = false;  // whether the player hasn't seen the recommendation yet

    void InitAddServerMsgHandler() override {}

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
