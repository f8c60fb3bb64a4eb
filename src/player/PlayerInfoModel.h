#pragma once
#include "net/BaseModel.h"
#include "net/LoginArea.h"

namespace Ovren::GDS {
class BuildingLevel;
class GuideType;
}  // namespace Ovren::GDS

// TaskParameterEntity, UpgradeBuildingTipsEntity, UpgradeArmyEntity and RateNoticeEntity are given to
// PlayerInfoModel::AddGuideToStack. They wait until the player is in the city and has nothing else to do.
struct TaskParameterEntity {  // a guide to start: the parameters of OvrenTaskManager::StarGuideTask
    int guideTypeId = 0, id = 0, type = 0;
    std::vector<int> val;
};
struct UpgradeBuildingTipsEntity {  // announces a new level of the main ship or of the player
    int data = 0;  // 1: the main ship has reached `buildingLevel`; 0: the player has reached a new level
    bool isPlayerLevel = false;
    int buildingLevel = 0;
    bool isBaseLevelUp = false;
};
struct UpgradeArmyEntity {  // announces that new soldiers can be trained
    Values obj;             // [type of the barracks, its new level]
};
struct RateNoticeEntity {};  // asks the player to rate the game

// The player's own records, which nearly every part of the game reads, and the guides that are due.
class PlayerInfoModel : public BaseModel, public LoginArea {
public:
    // Directs requests to the server's login service until the login has succeeded.
    PlayerInfoModel() { areaId_ = -1; }

    // ---- The records: nothing until the server has sent them

    const Ref<Msg::PlayerInfo>& GetPlayerInfo() const { return mPlayerInfo; }
    // Returns the record of the player that others see, too.
    const Ref<Msg::PlayerBaseInfo>& GetPlayerBaseInfo() const { return MPlayerBaseInfo; }
    const Ref<Msg::StrengthData>& GetStrengthData() const { return sd; }
    bool IsMe(int64_t uid) const { return mPlayerInfo && mPlayerInfo->uid == uid; }
    bool GetFTE() const { return mPlayerInfo->fteStep != -1; }  // whether the tutorial is unfinished
    int GetStellarId();                                         // id of the star system with the player's world
    Value GetValueForName(const std::string& name) const override;
    void ReceivePlayerInfoMessage(const Ref<Msg::PlayerInfo>& info);
    void ReceivePlayerBaseInfoMessage(const Ref<Msg::PlayerBaseInfo>& info) { MPlayerBaseInfo = info; }

    int64_t OldPower = 0;            // the player's power before the latest record arrived
    bool IsPlayerUpgrade() const;    // returns whether the player has a new level that has not been shown yet
    void UpdatePlayerLevel() const;  // marks the player's new level as shown
    // Whether the next check for a new level of the player is skipped; set when StoryTaskGuide closes, which points at
    // the story's tasks.
    bool playerUpgrade = false;
    bool AihelpShowRed = false;      // whether the server has reported an answer from the support
    bool InOpeningFtue = false;      // whether the game's opening is playing
    bool InExpeditionGuide = false;  // whether the tutorial is about to begin the player's first battle

    static void CheckOtherInfo(int64_t uid);  // opens another player's profile
    void CheckRateNotice();  // call it after a success of the player: asks soon for a rating of the game if one is due
    bool IsRateNoticeDue() const;  // whether the player hasn't been asked for a rating in the last 30 days

    // ---- Guides (PlayerInfoModelGuides.cpp): rows of GuideType. The functions IsStart… begin the first that is due.

    // Reads from the tables which guides begin in which window, and which steps every player must see.
    void InitGuideTypeData();
    void IsStartGuideByOpenUI();  // starts the guide of the top window, if one is due
    void IsStartGuideByPlayerLevel(int curLevel);
    void IsStartGuideByBuilding(int buildType, int level);
    void IsStartGuideByBuilding(const Ovren::GDS::BuildingLevel& row);
    // Call it when the player wants to unlock a type of building. If there is a guide for this type, starts it, or does
    // nothing if the main ship's level is too low. Without a guide, or if it can't start, calls `action` with true.
    void IsStartGuideByUnlockBuild(int build, const Delegate<void(bool)>& action = {}) const;
    void IsStartGuideByUnlockPreBuild() const;

    void CheckGuideInBattle(int missionId);
    // Stores the mission that the player has just won. CheckGuideFinishBattle() then starts the guide that follows it.
    void CheckGuideFinishBattle(int missionId) { LastNeedGuideId = missionId; }
    bool CheckGuideFinishBattle();  // starts the guide that follows the latest won mission
    int LastNeedGuideId = 0;

    void AddGuideTypeData(int id);  // marks the guide as shown, on the server, too
    bool IsHaveGuide(int id) const { return guideTypeIds.contains(id); }
    bool IsWaiting(int guideTypeId) const;  // returns whether this guide is still to begin
    bool IsDoGuide(int id) const;
    // Returns whether the player has seen the guide that the table relates to this one; if the table names several, the
    // first of them counts.
    bool IsDoRelationGuide(const Ref<Ovren::GDS::GuideType>& guide) const;
    // Returns whether the guide begins with a step that every player must see, and that this player has not seen.
    bool IsDoInitialGuide(const Ovren::GDS::GuideType& guide) const;

    // Adds an entry that waits until the player is in the city and has nothing else to do, for example a
    // TaskParameterEntity. LocalPopHintManager shows the newest one first.
    void AddGuideToStack(Value entry);
    // Adds a guide that begins after all other waiting entries. A guide to the same target takes the place of an
    // earlier one.
    void AddGuideBelowStack(const TaskParameterEntity& guide);
    Value StartStackGuide();  // removes and returns the newest waiting entry; nothing if there is none
    void StartGuide(const TaskParameterEntity& guide);

    // Chooses the tutorial's variant, 0 or 1. This is `version`, except for version 2: then the player's uid decides.
    void SetGuideTestType(int version, int64_t uid);
    int GuideTestType() const { return guideTestType; }
    int GuideTestTypePoint() const { return guideTestTypePoint; }  // version of the tutorial, as the server sent it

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

    std::map<std::string, GuideRows> guideTypeDict;  // guides that begin in a window, keyed by the window's name
    std::set<int> InitialGuideIds;
    std::set<int> guideTypeIds;  // guides that have been shown
    Values taskStack;
    int guideTestType = 0, guideTestTypePoint = 0;
};
