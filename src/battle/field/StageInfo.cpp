#include "battle/field/StageInfo.h"

// The fields are bound in the order in which the files contain them.
BIND(StagePoint, x, y, z)
BIND(StageRotation, x, y, z, w)
BIND(EnemyInfo, Name, Position, Rotation, SubPrefab, Team)
BIND(StageInfo, EnemyList, MapName)
BIND(FightUnitInfo, group, Id, Image, isHero, Name, num, Rotation, size, SubPrefab, Team)
BIND(FightInfo, FightList)
