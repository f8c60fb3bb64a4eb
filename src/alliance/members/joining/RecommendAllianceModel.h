#pragma once
#include "net/BaseModel.h"

// Finds an alliance for a player who has grown out of the first days and still has none. RecommendAllianceUI shows it.
class RecommendAllianceModel : public BaseModel {
public:
    static bool IsShowRecommend();
    void InitTimer();           // call this when the player enters the city: plans the first offer
    void AddAlarm();            // call this when the player declines an offer: plans the next one
    void ChangeAllianceInfo();  // call this when the player may have joined or left an alliance
    void ClearFindResult() { FindAlliance = nullptr; }

    using Offer = Ref<Msg::FindAllianceCanJoinRes>;
    Offer FindAlliance;  // the recommended alliance; may be nothing
    bool IsNew = false;  // the player hasn't seen the offer yet

    void InitAddServerMsgHandler() override {}

private:
    void AskLater(const char* alarm, int seconds);
    void RequestAlliance();
    void ReceiveOffer(const Offer& offer);

    bool initFlag = false;   // the first request has been planned
    bool isAddAlarm = true;  // false after the server has refused an offer: then no other one is planned
    int64_t allianceId = 0;
};
