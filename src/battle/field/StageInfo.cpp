#include "battle/field/StageInfo.h"

// The order of the fields is that of the existing files, so that saved files keep it.
BIND(StagePoint, x, y, z)
BIND(StageRotation, x, y, z, w)
BIND(EnemyInfo, Name, Position, Rotation, SubPrefab, Team)
BIND(StageInfo, EnemyList, MapName)
BIND(FightUnitInfo, group, Id, Image, isHero, Name, num, Rotation, size, SubPrefab, Team)
BIND(FightInfo, FightList)
