-- Tables that belong to the game's data but that the client never asks for. One row each keeps their form.
local items = require "items"

AIPlayerInfo {
    1, ServerTimeMin = 0, ServerTimeMax = 30, NeedCityLevel = 3, CityLeveMaxNum = 10, CityUpgradeCd = 3600,
    CityUpgradeProbability = 50, PlayerLevelMax = 20, PlayerLevelMaxNum = 10, PlayerUpgradeCd = 3600,
    PlayerUpgradeProbability = 50, GetResources1 = 1000, GetResources2 = 1000, AddPower = 500, SoldierNum = 100,
    SoldierIncrease = 20, SoldierLevelMin = 1, SoldierLevelMax = 2, RatioMin = 0.8, RatioMax = 1.2,
    TransportResourcesMin = 1000, TransportResourcesMax = 5000, JoinLegionRatio = 50, ReplyMailRatio = 50,
    ReplyMailTime = 60, AttackMonsterRatio = 30, LegionTransportRatio = 10, LegionTransportCd = 3600,
}
AIReply {1, Type = 1, Key = "hello", Text = "Hello!"}
AiHelpVip {1, Level = 1, RechargeAmountMin = 0, RechargeAmountMax = 10}
ActivityChaosInvasion {
    1, Difficulty = 1, Batch = 1, ArmyId = {12101}, ArmyNum = {50}, AttRatio = {100}, DefRatio = {100},
    HpRatio = {100}, DefensePoint = 100, KillPoint = 10, Name = "Invasion", Icon = "event_Husks",
}
ActivityChaosInvasionRank {1, StartRank = 1, EndRank = 10, Awards = items.pairs "golden_ticket"}
ActivityChaosInvasionReward {1, Difficulty = 1, NeedPoint = 100, Reward = items.pairs "speed_1h"}
ActivityScore {1, TaskType = 1102, StartLv = 1}
CastleExpedition {1, OpenNum = 1, SoldierId = {12101}, SoldierNum = {1000}}
DefenseTower {
    1, DefenseTowerName = "Turret", UnlockEffectId = 7202, Attack = 25, AttackInterval = 1500, UnitType = 1,
    Advantage = 1, Model = "city_turret", BuildTime = 60, TouchSound = "building_Turret", Icon = "building_Turret",
}
ForceGuide {1, RoleID = 20001, Language = "Guide.BuildMine", RolePhoto = "hero_1", RolePhotoPosition = 1, SaveState = true}
UnForceGuide {1, GuideGroup = 1, GuideType = 1, GuideLanguage = "Guide.BuildMine"}
SkipGuideReward {1, Type = 5, Reward = items.id "metal_1k", Num = 5}
HeroExploreType {1, ExploreType = 1, Des = "Expedition.Wreck", TypeDes = "Expedition.Wreck", ExploreValue = 1}
HomeIconUnlock {1, UnlockButton = {1}, UnlockType = 1, UnlockCondition = {1}, Scene = 1}
LossCompensation {
    1, DefenseTriggerTiming = 1, OtherTriggerTiming = 1, OtherTriggerTimingNum = 3, MinLevel = 5, MaxLevel = 20,
    LossStatisticsTime = 86400, ResourceConversionRatio = 10, TreatmentConversionRatio = 10, CompensateNum = 1,
    CompensateItem = items.pairs "healing_1h*5", Resources1 = {1000}, Resources2 = {1000}, Resources3 = {0},
    Resources4 = {0}, TreatmentTime = {3600},
}
Mail {1, Type = 2, SubType = 401}
MapCreate {1, Type = 1, Model = 1}
MapOrnament {1, Width = 1, Height = 1, Grid = true, Radius = 1}
MapOrnamentGroup {
    1, Width = 3, Height = 3, MainModelid = 1, Type1Num = 1, Type1List = 1, Type2Num = 1, Type2List = {1},
}
MonsterType {
    1, Type = 1, Key = "Map.Husk", Des = "Map.Husk.Des", Model = "Map_Husk_Lancer", ButtonId = {401}, Length = 1,
    Scaling = 1,
}
MonsterUnlock {1, ServerTimeMin = 0, ServerTimeMax = 86400, LV = 10, BossUnlockId = {1}}
OpvideoAnimation {1, FileName = "OpeningCG_01", Dialogue = {"Video.1.1"}, StartTime = {1}, EndTime = {5}}
PlayerDelete {1}
PushNotification {
    1, Type = 1, PushNotificationTitle = "Building done", PushNotificationDes = "A building in your city is ready.",
}
ServerPushNotification {"under_attack", Zh_CN = "na", En = "Your city is under attack!", Ar = "مدينتك تتعرض للهجوم!"}
RechargeGiftIcon {1, MoneyLevelIcon = "price_level", Backgroup = "offer_Start"}
TaskStepType {1}
TestTable {1, Name = "Test", HP = 1, AP_Name = "na"}
VipLogin {1, LoginDay = 1, VipPoint = 10}
WarPassOpenTime {1, OpenTime = 1}
