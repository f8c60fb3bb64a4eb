#pragma once

// The kinds of steps in a guidance run, with their numbers in the table TaskTypeNew. In the forced tutorial some of
// these numbers have other meanings: see GuideStepKind.
enum class GuidanceStep : int32_t {
    None = 0,

    // ---- Steps that change the screen, or show something over it
    ShowScreen = 3999,
    ClearScreen = 4000,
    CloseWindows = 4109,
    Wait = 8999,
    Unlock = 9992,
    Lock = 9993,
    FilmBehind = 9998,
    Dialogue = 9999,
    OpenWindow = 60001,
    Notice = 60002,
    OpenEvent = 60003,  // opens the event that waits in the city, or shows a notice if there is none
    Film = 99988,

    // ---- Steps that lead to the world map or to the city
    PointAtWorldButton = 4001,
    PointAtCityButton = 4002,
    PointAtWayToWorld = 81020999,
    GoToWorld = 81021000,
    GoToCity = 81021999,

    // ---- Steps that point at a control
    PointAtBack = -1,
    FrameArea = 4999,
    PointAtSeat = 14001,
    PointInMapMenu = 50005,
    PointInRing = 81021002,
    PointInList = 81022003,
    PointAtTechnology = 81023003,
    PointOnMainScreen = 81024000,
    PointInWindow = 81024001,
    PointAtResource = 81029003,

    // ---- Steps that point at a plot of the city
    PointAtLockedBuilding = 4106,
    PointAtBuilding = 81021001,
    PointAtWeakest = 81021003,
    PointAtUpgrading = 81021004,
    PointAtLockedLand = 81022000,
    PointAtFreePlot = 81022001,
    PointAtProducer = 81022002,
    PointAtOpenBuilding = 81023001,
    PointAtBarracks = 81026001,
    PointAtMine = 81028001,

    // ---- Steps that act for the player
    NeedResearch = 30006,
    SearchDeposit = 50004,
    SearchMetal = 50006,
    SearchMonster = 50099,
    SearchBoss = 50100,
    SearchLevel = 50200,
    TapForPlayer = 81021005,  // makes the run tap buildings and the buttons around them by itself
    OpenTechnology = 81023004,

    // ---- Steps of a raid on the world map
    Alarm = 4010,
    RaidComes = 4100,
    RaiseShield = 4101,
    RaidEnds = 4102,
    RaidHalts = 4107,
    RaidGoesOn = 4108,

    // ---- Steps of scenes in the city
    FocusBuilding = 4103,
    EndFocus = 4104,
    ShowOneButton = 4105,
    RemoveFight = 8998,
    FightersWalk = 9000,
    StageFightAtGate = 9981,
    StageFight = 9982,
    StageLongFight = 9983,
    HeroGoes = 9984,
    StageShortFight = 9991,
    ShowAtPlot = 9994,
    PrepareAtPlot = 9995,
    UnlockBuilding = 9996,
    Show = 9997,
};
