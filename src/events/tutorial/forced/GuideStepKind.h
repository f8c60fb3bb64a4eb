#pragma once

// The kinds of steps in the forced tutorial: the values of the column TypeGroup of InitialGuide. docs/tutorial.md
// explains the other columns.
enum class GuideStepKind : int32_t {
    // ---- Steps that play by themselves
    OpeningBattle = 8000,
    Opening = 8001,
    Film = 9998,
    Wait = 10000,
    LiftDialogue = 10001,
    FadeIn = 30000,
    FadeOut = 30001,
    Blink = 30002,
    OpenWindow = 60001,
    Notice = 60002,
    Pause = 81024007,
    FallingBuilding = 81029004,

    // ---- Steps that point at a control
    TopBarButton = -1,
    Area = 4999,
    AreaInBattle = 50004,
    MoveArea = 50007,
    Cell = 81022003,
    MainScreenButton = 81024000,
    WindowButton = 81024001,
    BuildButton = 81024002,
    RescueButton = 81024003,
    ShowPools = 81024005,
    SearchSky = 81024006,

    // ---- Steps in the city
    Building = 81021001,
    RingButton = 81021002,
    LowestBuilding = 81021003,
    ToCity = 81021999,
    LockedLand = 81022000,
    FreePlot = 81022001,
    Collect = 81028001,
    FinishForFree = 81028002,
    FetchTroops = 81028003,

    // ---- Steps on the world map
    ToMap = 81020999,
    ToMapForMonster = 81021000,
    Monster = 50001,
    HeroForMarch = 50002,
    ArmyForMarch = 50003,
    MapMenuButton = 50005,

    // ---- Steps on the way into the first mission, and in battles
    ShipComes = 81025000,
    ShipLeaves = 81025001,
    StartMission = 81025002,
    ShowMissions = 81025003,
    ChooseTeam = 81025004,
    WaitForTroops = 50006,
    WaitForSkill = 500012,
    TapTroops = 50008,
    LandingArea = 50009,
    DragTroops = 50010,
    DragSkill = 50011,
    EnemyWave = 50012,
    SpecialTroops = 50013,
};
