#pragma once
#include "net/BaseModel.h"

// Fetches data about others from the server: rankings, players, alliances. Stores nothing.
class RankModel : public BaseModel {
public:
    template <class Message>
    using Answer = Delegate<void(const Ref<Message>&)>;

    static void GetRankC2SData(int rankType, int startRank, int endRank, Answer<Msg::RankS2C> callback);
    static void GetOtherPlayerData(int64_t playerID, Answer<Msg::OtherPlayerInfo> callback);
    // Fetches an alliance. If it no longer exists, the player is told so, and the callback gets nothing.
    static void AskAboutAlliance(int64_t allianceId, Answer<Msg::AllianceInfo> callback);
    // Fetches an alliance to open a window with it. Fails at once without a connection. If another window is on top
    // when the response arrives, the callback isn't called.
    static void GetAllianceData(int64_t allianceId, Answer<Msg::AllianceInfo> callback);
    // OpenAlliance and OpenAllianceAlone are callbacks for GetAllianceData. Without an alliance they open nothing.
    static void OpenAlliance(const Ref<Msg::AllianceInfo>& alliance);  // opens the alliance's window
    // Closes all popups, then opens the alliance's window.
    static void OpenAllianceAlone(const Ref<Msg::AllianceInfo>& alliance);
};
