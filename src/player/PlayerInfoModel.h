#pragma once
#include <map>
#include <set>
#include <vector>

#include "net/BaseModel.h"
#include "net/LoginArea.h"

namespace Ovren::GDS {
class BuildingLevel;
class GuideType;
}  // namespace Ovren::GDS

// What waits until the player is in his city and has nothing else to do; see PlayerInfoModel::AddGuideToStack.
struct TaskParameterEntity {  // a guide, see OvrenTaskManager::StarGuideTask
    int guideTypeId = 0, id = 0, type = 0;
    std::vector<int> val;
};
struct UpgradeBuildingTipsEntity {  // a new level
    int data = 0;                   // 1: of the main ship
    bool isPlayerLevel = false;
    int buildingLevel = 0;
    bool isBaseLevelUp = false;
};
struct UpgradeArmyEntity {  // new soldiers can be trained
    Values obj;             // [type of the barracks, its new level]
};
struct RateNoticeEntity {};  // asks how he likes the game

// The player's own records, read by nearly every part of the game, and which guides are due for him.
class PlayerInfoModel : public BaseModel, public LoginArea {
public:
    PlayerInfoModel() { areaId_ = -1; }

    // Requests go to the login service until the login has succeeded, then to the player's area.

    // ---- His records: nothing until the server has sent them

    const Ref<Msg::PlayerInfo>& GetPlayerInfo() const { return mPlayerInfo; }
    const Ref<Msg::PlayerBaseInfo>& GetPlayerBaseInfo() const { return MPlayerBaseInfo; }  // how others see him
    const Ref<Msg::StrengthData>& GetStrengthData() const { return sd; }
    bool IsMe(int64_t uid) const { return mPlayerInfo && mPlayerInfo->uid == uid; }
    bool GetFTE() const { return mPlayerInfo->fteStep != -1; }  // the tutorial goes on
    int GetStellarId();  // of the star system that was his when it was first asked for
    Value GetValueForName(const std::string& name) const override;
    void ReceivePlayerInfoMessage(const Ref<Msg::PlayerInfo>& info);
    void ReceivePlayerBaseInfoMessage(const Ref<Msg::PlayerBaseInfo>& info) { MPlayerBaseInfo = info; }

    int64_t OldPower = 0;            // before the latest record came
    bool IsPlayerUpgrade() const;    // he has a level that he has not been told of yet
    void UpdatePlayerLevel() const;  // now he has
    bool playerUpgrade = false;      // he has just seen it, and needs no further hint
    bool AihelpShowRed = false;      // the support has an answer for him
    bool InOpeningFtue = false;      // the opening plays
    bool InExpeditionGuide = false;  // his first battle begins

    static void CheckOtherInfo(int64_t uid);  // opens another player's profile
    void CheckRateNotice();                   // after something nice: perhaps he wants to say how he likes the game
    bool IsRateNoticeDue() const;             // he has not been asked for a month

    // ---- Guides (PlayerInfoModelGuides.cpp): rows of GuideType. These begin the first that is due.

    void InitGuideTypeData();     // sorts those of windows, and finds the steps that every player must see
    void IsStartGuideByOpenUI();  // for the window on top
    void IsStartGuideByPlayerLevel(int curLevel);
    void IsStartGuideByBuilding(int buildType, int level);
    void IsStartGuideByBuilding(const Ovren::GDS::BuildingLevel& row);
    // The player wants to unlock a type of building. `action` gets true unless a guide does it with him.
    void IsStartGuideByUnlockBuild(int build, const Delegate<void(bool)>& action = {}) const;
    void IsStartGuideByUnlockPreBuild() const;

    void CheckGuideInBattle(int missionId);
    void CheckGuideFinishBattle(int missionId) { LastNeedGuideId = missionId; }  // he has won it
    bool CheckGuideFinishBattle();                                               // what follows from the last one
    int LastNeedGuideId = 0;

    void AddGuideTypeData(int id);  // it has been shown
    bool IsHaveGuide(int id) const { return guideTypeIds.contains(id); }
    bool IsDoGuide(int id) const;
    bool IsDoRelationGuide(const Ref<Ovren::GDS::GuideType>& guide) const;  // one that belongs to it has been shown
    bool IsDoInitialGuide(const Ovren::GDS::GuideType& guide) const;        // it is one that every player must see

    // What can wait, as one of the records above. The newest entry comes first; LocalPopHintManager shows them.
    void AddGuideToStack(Value entry);
    Value StartStackGuide();  // takes one out; nothing when there is none
    void StartGuide(const TaskParameterEntity& guide);

    // Which of two tutorials he gets: 0 or 1. A version of 2 decides by his number.
    void SetGuideTestType(int version, int64_t uid);
    int GuideTestType() const { return guideTestType; }
    int GuideTestTypePoint() const { return guideTestTypePoint; }  // as the server said it

    void InitAddServerMsgHandler() override;

private:
    using GuideRows = std::vector<Ref<Ovren::GDS::GuideType>>;

    void UpdateStrengthData(const Ref<Msg::StrengthData>& data);
    void ReceiveGuideTypeId(const Msg::GuidTypeData& data);
    void ReceiveAihelpRead(const Msg::AihelpShowRedPoint& push) { AihelpShowRed = push.show; }
    void ReceiveServerEvent(const Msg::AfServerEvent& event);
    void ShowPowerChange() const;
    void TellPlatform() const;
    void IsStartGuide(const GuideRows& guides);
    bool IsDue(const Ovren::GDS::GuideType& guide, const std::string& window) const;
    bool IsInitialGuideDue(const Ovren::GDS::GuideType& guide) const;
    void StartInitialGuide(const Ovren::GDS::GuideType& guide);

    Ref<Msg::PlayerInfo> mPlayerInfo;
    Ref<Msg::PlayerBaseInfo> MPlayerBaseInfo;
    Ref<Msg::StrengthData> sd;
    int stellarId = -1;

    std::map<std::string, GuideRows> guideTypeDict;  // by the window that begins them
    std::set<int> InitialGuideIds;
    std::set<int> guideTypeIds;  // that have been shown
    Values taskStack;
    int guideTestType = 0, guideTestTypePoint = 0;
};
