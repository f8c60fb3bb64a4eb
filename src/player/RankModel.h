#pragma once
#include "net/BaseModel.h"

// Asks the server about others: the best of the kingdom, a player, an alliance. Nothing is kept.
class RankModel : public BaseModel {
public:
    template <class Message>
    using Answer = Delegate<void(const Ref<Message>&)>;

    static void GetRankC2SData(int rankType, int startRank, int endRank, Answer<Msg::RankS2C> callback);
    static void GetOtherPlayerData(int64_t playerID, Answer<Msg::OtherPlayerInfo> callback);
    // An alliance that no longer exists is told to the player, and the answer is nothing.
    static void AskAboutAlliance(int64_t allianceId, Answer<Msg::AllianceInfo> callback);
    // The same for a tap that opens a window with the answer: it does not wait for a connection, and
    // comes to nothing once another window is on top.
    static void GetAllianceData(int64_t allianceId, Answer<Msg::AllianceInfo> callback);
    // Two such answers. One that is gone opens nothing.
    static void OpenAlliance(const Ref<Msg::AllianceInfo>& alliance);       // its window
    static void OpenAllianceAlone(const Ref<Msg::AllianceInfo>& alliance);  // in place of all pop-ups

    void InitAddServerMsgHandler() override {}
};
