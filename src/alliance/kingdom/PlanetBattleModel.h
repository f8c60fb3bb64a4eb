#pragma once
#include "net/BaseModel.h"
#include "rules/CastleRules.h"

struct RoutedRequest;

struct NewKing {  // given to PlayerInfoModel::AddGuideToStack; announces the king with this name
    std::string name;
};

// The war for the castles, and what the king decides: offices, gifts and the flag. The server pushes none of these
// data, so each window requests them when it opens.
class PlanetBattleModel : public BaseModel {
public:
    using BattleState = CastleRules::BattleState;
    using Action = Delegate<void()>;
    template <class Record>
    using Records = std::vector<Ref<Record>>;
    template <class Record>
    using Answer = Delegate<void(const Records<Record>&)>;

    // ---- Applying for a state capital
    void GetStateApplyInfo();
    void ApplyState(int stateId);
    void ApplyStateSuc(int id);
    bool IsStateApply(int id) const;
    // Fetches the alliances that have applied for this state's capital, the strongest first.
    void GetStateApplyDetail(int stateId, Answer<Msg::AllianceInfo> callBack);

    // ---- The holder and the history of a castle
    void RequestCastleDetailInfo(int id);
    // Returns the castle's details; nothing until they have arrived.
    Ref<Msg::CastleDetailInfo> GetCastleDetail(int id) const;
    void SetCastleDetail(int id, Ref<Msg::CastleDetailInfo> info);
    void GetBattleLog(Answer<Msg::CastleBattle> refresh, int id);
    void GetPlanetKingLog(Answer<Msg::CastleLeader> refresh);

    // Celebrates the new king as soon as the player is free, if that is the player or the leader of the player's
    // alliance.
    static void Celebrate(const std::string& king);

    // ---- Offices
    // Fetches all offices, then sends the event Update_OfficeState for this one. With `officeId` 0, sends
    // Update_OfficeInfo instead.
    void GetCastOfficeInfo(int officeId);
    void CastleOfficeInfos(Ref<Msg::CastleOfficeInfo> info);
    Ref<Msg::CastleOffice> GetCastleOffice(int id) const;  // returns nothing while no player holds the office
    bool IsCastleOffice(int64_t uid) const;
    void AppointCastleOffice(int castleId, int officeId, int64_t uid);
    void CancleCastleOffice(int castleId, int officeId);
    void CancleCastleOffice(int officeId);  // removes the office's holder from this model only; sends no request

    // ---- The king's rights
    void GetCastleProtectorRight(Action action);
    void SetCastleFlag(int id);
    void GrantCastleGift(int id, int64_t uid, Action cb);
    Ref<Msg::CastleGift> GetCastleGift(int id) const;
    bool IsGrantGift(int id, int64_t uid) const;
    // Returns the ids of the players who have received this gift; nothing if the gift is unknown.
    std::optional<std::vector<int64_t>> xxx1(int id) const;

    // ---- AppointIdFlag: what the king is choosing a player for (kAppointing: an office; otherwise the id of a gift)
    static constexpr int kAppointing = -1;
    int AppointIdFlag = 0;
    // While the king is appointing, returns whether the player already holds an office; while the king hands out a
    // gift, whether the player has already received that gift.
    bool IsAppointByUid(int64_t playerUid) const;

    // The server's latest responses about the player's applications for capitals, the offices, and the king's rights;
    // nothing before the first response.
    Ref<Msg::CastleRegInfo> CurCastlRegInfo;
    Ref<Msg::CastleOfficeInfo> CurCastleOfficeInfo;
    Ref<Msg::CastleProtectorRightInfo> CurProtectorRight;

private:
    // Sends an order, and calls `done` after the server has agreed.
    void Demand(const RoutedRequest& request, Action done);

    std::map<int, Ref<Msg::CastleDetailInfo>> CastleDetailInfos;
};
