#pragma once
#include "net/BaseModel.h"

// Finds an alliance for a player who has grown out of the first days and still has none. RecommendAllianceUI shows it.
class RecommendAllianceModel : public BaseModel {
public:
    static bool IsShowRecommend();
    void InitTimer();           // the player is in his city: the first offer comes soon
    void AddAlarm();            // he does not want this one; another one comes later
    void ChangeAllianceInfo();  // he may have joined an alliance, or left his
    void ClearFindResult() { FindAlliance = nullptr; }

    using Offer = Ref<Msg::FindAllianceCanJoinRes>;
    Offer FindAlliance;  // may be nothing
    bool IsNew = false;  // he has not been told of it yet

    void InitAddServerMsgHandler() override {}

private:
    void AskLater(const char* alarm, int seconds);
    void RequestAlliance();
    void ReceiveOffer(const Offer& offer);

    bool initFlag = false;   // the first request has been planned
    bool isAddAlarm = true;  // the server has not refused
    int64_t allianceId = 0;
};
