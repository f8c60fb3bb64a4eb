#pragma once
#include "net/BaseModel.h"

// Recommends an alliance to a player without one, once the main ship has reached a certain level. RecommendAllianceUI
// shows the recommendation.
class RecommendAllianceModel : public BaseModel {
public:
    static bool IsShowRecommend();
    void InitTimer();           // call this when the player enters the city: plans the first offer
    void AddAlarm();            // call this when the player declines an offer: plans the next one
    void ChangeAllianceInfo();  // call this when the player may have joined or left an alliance
    void ClearFindResult() { FindAlliance = nullptr; }

    using Offer = Ref<Msg::FindAllianceCanJoinRes>;
    Offer FindAlliance;  // the recommended alliance; may be nothing
    bool IsNew = false;  // whether the player hasn't seen the offer yet

    void InitAddServerMsgHandler() override {}

private:
    void AskLater(const char* alarm, int seconds);
    void RequestAlliance();
    void ReceiveOffer(const Offer& offer);

    bool initFlag = false;  // whether the first request has been planned
    // False after the server has refused to recommend an alliance: then no further offer is planned until the player
    // has left an alliance.
    bool isAddAlarm = true;
    int64_t allianceId = 0;
};
