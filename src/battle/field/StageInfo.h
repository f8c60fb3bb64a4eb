#pragma once
#include "battle/field/PackagedRecord.h"

// The contents of stage files, which list the units of a battle. The game itself doesn't read them. A StageInfo and a
// FightInfo with the same id share one file.

struct StagePoint {
    float x = 0, y = 0, z = 0;
    BOUND_RECORD(StagePoint)
};

struct StageRotation {
    float x = 0, y = 0, z = 0, w = 1;
    BOUND_RECORD(StageRotation)
};

struct EnemyInfo {
    std::string Name, SubPrefab;
    StagePoint Position;
    StageRotation Rotation;
    int Team = 0;
    BOUND_RECORD(EnemyInfo)
};

struct StageInfo {
    static constexpr const char* mConfigPath = "data/rts/stage/";
    static StageInfo LoadFromConfig(int id) { return LoadPackagedRecord<StageInfo>(id); }
    void SaveToConfig(int id) const { SavePackagedRecord(*this, id); }

    std::vector<EnemyInfo> EnemyList;
    std::string MapName;
    BOUND_RECORD(StageInfo)
};

struct FightUnitInfo {
    int group = 0, Id = 0, num = 0, size = 0, Team = 0;
    bool isHero = false;
    std::string Image, Name, SubPrefab;
    StageRotation Rotation;
    BOUND_RECORD(FightUnitInfo)
};

struct FightInfo {
    static constexpr const char* mConfigPath = StageInfo::mConfigPath;
    static FightInfo LoadFromConfig(int id) { return LoadPackagedRecord<FightInfo>(id); }
    void SaveToConfig(int id) const { SavePackagedRecord(*this, id); }

    std::vector<FightUnitInfo> FightList;
    BOUND_RECORD(FightInfo)
};
