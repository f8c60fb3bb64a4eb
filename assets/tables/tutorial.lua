-- The opening, the first minutes in the city, and the lessons that every player must go through later.
-- docs/tutorial.md tells what the kinds of steps need.
require "guides"

-- ---- How steps are written ----

local function does(kind, row)
    row = row or {}
    row.TypeGroup = kind
    return row
end

-- Returns a step that points at something, with some words, and lets one window open. Where the window itself says enough, a
-- step has no words: they would cover it.
local function points(kind, words, row)
    row = does(kind, row)
    row.PromptText = words and "Guide." .. words
    row.WaitingTime = row.WaitingTime or 300
    return row
end

local function talk(conversation) return {GuideType = 2, DialogGroup = conversation} end
local function wait(milliseconds) return does(10000, {WaitingTime = milliseconds}) end
local function notice(words) return does(60002, {PromptText = "Guide." .. words}) end
local function press(button, words, opens) return points(81024001, words, {UseButton = button, NeedUi = opens}) end
local function mainButton(button, words) return points(81024000, words, {UseButton = button}) end
local function back(words) return points(-1, words, {UseButton = "backBtn"}) end
local function cell(key, button, words) return points(81022003, words, {BuildingId = key, UseButton = button}) end
local function building(kind, words) return points(81021001, words, {BuildingId = kind}) end
local function ring(kind, button, words, opens)
    return points(81021002, words, {BuildingId = kind, UseButton = "City." .. button, NeedUi = opens})
end

-- Marks a step after which the progress is saved, because its action can't be done twice. Players who leave the game
-- come back to their city with no window open. So they go on with the next step, or with the step that has the label
-- `resume`.
local function saved(row, resume)
    row.ArchiveLocation, row.resume = 1, resume
    return row
end
local function labelled(label, row)
    row.label = label
    return row
end

-- Makes the numbers go on with this one.
local function numbered(number, row)
    row.number = number
    return row
end

-- Makes the main screen show this button from the step on.
local function opens(button, row)
    row.opens = button
    return row
end

-- Makes the rows of a guide; its steps are numbered from `first` on. A list among them stands for its steps. Players
-- have the number of the last one they did saved, so a step that comes in later has an `id` of its own.
local function guide(row, first, list)
    local steps, labels, buttons, number = {}, {}, {"task"}, first
    for _, entry in ipairs(list) do
        for _, step in ipairs(entry[1] and entry or {entry}) do table.insert(steps, step) end
    end
    for _, step in ipairs(steps) do
        number, step.number = step.number or number, nil
        if not step.id then step.id, number = number, number + 1 end
        step[1], step.id = step.id, nil
        if step.label then labels[step.label], step.label = step[1], nil end
    end
    row.CompulsionType, row.StepGroup = true, {}
    for place, step in ipairs(steps) do
        if step.opens then buttons = {step.opens, table.unpack(buttons)} end
        step.JumpStepId, step.OpenFunction = step.resume and assert(labels[step.resume]), step.OpenFunction or buttons
        step.resume, step.opens = nil, nil
        row.StepGroup[place] = step[1]
        InitialGuide(step)
    end
    GuideType(row)
end

local ship, radar, barracks, mine = 1, 5, 12, 21
local lancers, goldenCall, sharpshooter = 10101, 1, 20003

-- ---- The opening: the morning after the crash ----

local function on(kind, object, seconds, row)
    row = does(kind, row)
    row.TargetBuildName, row.WaitingTime = object, 1000 * seconds
    return row
end

-- After a saved step, the game always begins in the city. So nothing is saved before the player has heard who is
-- coming.
guide({2}, 2001, {
    does(70001),
    does(70002),
    on(70014, "Shade", 0),
    on(70010, "Ship", 5),
    on(70011, "Camp", 0),
    on(70010, "View", 8, {id = 2020}),  -- The view glides over the plain while the music has the first half of the theme.
    does(70003, {DialogGroup = 2}),
    on(70015, "Camp", 0, {CameraDistance = 34}),
    on(70004, "Radar", 0, {CameraDistance = 26, PromptText = "Guide.RaiseRadar"}),
    on(70013, "Radar", 2),
    on(70005, "Radar", 0, {BuildingId = radar}),
    points(70006, "Listen", {UseButton = "City.Radar"}),
    does(70012, {WaitingTime = 3000}),
    on(70011, "Husks", 0),
    on(70017, "Husks", 2, {CameraDistance = 24}),
    saved(does(70003, {DialogGroup = 3})),
    on(70016, "Shade", 1),
    does(70008),
    does(70007),
    saved(does(70099)),
})

-- ---- The first minutes ----

local function build(kind, words)
    return {
        points(81022001, words, {BuildingId = kind, NeedUi = "ChooseBuilding_win"}),
        cell(kind, "Build_btn"),
        saved(points(81024002, nil, {UseButton = "startFinishBtn", BuildingId = kind})),
    }
end

local toMissions = saved(opens("ExpeditionBtn", mainButton("ExpeditionBtn", "ToMissions")))
toMissions.id = 1  -- the game knows the end of the tutorial by this number
toMissions.OpenFunction = {"ExpeditionBtn", "HeroBtn", "bag button", "task button"}  -- a task would compete with the hand

-- Neither a hand nor words lie over the hero who comes back.
local heroAppears = wait(2000)
heroAppears.id = 210

-- Teaches only how to build, how to upgrade and how to call a hero. The tasks of the first chapter lead to everything else, in
-- the order that the player likes.
guide({1}, 101, {
    wait(500),
    talk(11),
    saved(does(8000)),

    talk(12),
    build(mine, "BuildMine"),
    wait(0),  -- "Claim" can be seen already, and a tap on it must not be lost
    opens("task button", saved(mainButton("taskGo", "TakeReward"))),
    opens("bag button", wait(2000)),

    numbered(123, talk(4)),
    building(ship, "TapShip"),
    ring(ship, "Upgrade", "Upgrade", "BuildingLevelUp"),
    saved(press("startFinishBtn")),
    wait(700),
    points(81028002, "FinishForFree", {BuildingId = ship, WaitingTime = 1500}),

    talk(13),
    does(60001, {NeedUi = "DrawCard"}),
    does(81024005),
    saved(cell(goldenCall, "OneButton"), "recruited"),
    does(81024007),
    heroAppears,
    press("goOn"),  -- leads back to the city
    numbered(136, opens("HeroBtn", wait(800))),

    labelled("recruited", talk(14)),
    toMissions,
})

-- Steps of earlier versions. Players who have saved one of them go on after the step before JumpStepId.
for _, step in ipairs {113, 116, 120, 121, 122, 202, 205} do InitialGuide {step, JumpStepId = 111} end
InitialGuide {142, JumpStepId = 137}

-- ---- The first missions ----

-- Begins at the first visit to the campaign's map.
guide({1403}, 301, {
    does(81025003),
    cell(101, "na", "FirstMission"),
    press("challengeBtn"),
    cell(sharpshooter, "na", "ChooseTeam"),
    does(81025004),  -- the others join, and the player may exchange them
    numbered(308, does(81025000, {WaitingTime = 4000})),
    does(81025001, {WaitingTime = 2000}),
    does(81025002),
})

-- One lesson is enough here: the player has just cast skills in the opening battle, and wants to fight.
guide({1501, CheckPoint = 101}, 322, {
    does(50006),
    does(50010, {PopPromptText = "Guide.DragCard", WaitingTime = 0}),
    numbered(328, notice("OnYourOwn")),
})

-- After the first victory the player goes straight on to the second mission, for which the same team is chosen.
guide({1505, FinishBattleTrigger = 101}, 391, {
    wait(300),
    cell(102, "na", "NextMission"),
})

guide({1502, FinishBattleTrigger = 102}, 341, {
    wait(1500),
    back("TellThem"),
    wait(500),
    talk(16),
    notice("WhatNext"),
})

guide({1503, CheckPoint = 102}, 351, {
    does(500012),
    does(50011, {PopPromptText = "Guide.DragSkill", WaitingTime = 300}),
})

-- Heroes alone lose the second mission, too, but there the guide above teaches skills.
guide({1504, CheckPoint = 103}, 381, {
    does(50006),
    points(50009, "LandingArea", {id = 326, WaitingTime = 0}),
    points(50008, "KeepLanding"),
})

-- In some missions, the heroes have to be landed like troops: here one after the other, as soon as there is energy.
guide({1506, CheckPoint = 203}, 521, {
    does(50006),
    points(50008, "LandHeroes"),
    does(50006),
    points(50008),
    does(50006),
    points(50008),
})

-- ---- Help after a lost mission ----

-- Says that a free call brings a hero. The player chooses between this and another try.
guide({3}, 361, {talk(6)})

guide({4}, 371, {notice("NewHero")})

-- ---- A drill, with the kinds of steps that the others do without. Nothing in the game begins it. ----

guide({1590}, 401, {
    does(30001),
    does(30000),
    does(30002),
    does(9998, {DialogGroup = 1}),
    does(10001),
    points(81021003, "Weakest"),
    on(81029004, "city_ship(Clone)", 5),
    does(60001, {NeedUi = "DrawCard"}),
    points(4999, "LookHere", {UseButton = "LastTimesForHero"}),
    points(50004, "LookHere", {UseButton = "LastTimesForHero"}),
    points(50007, "LookHere", {UseButton = "LastTimesForHero"}),
    press("rescueToggle", "LookHere"),
    back("BackToCity"),
    points(81020999, "LookHere", {UseButton = "StarMapBtn", WaitingTime = 1500}),
    points(50001, "LookHere"),
    press("attack", "LookHere"),
    points(50002, "LookHere", {UseButton = "bonuses"}),
    does(81021999),
    points(81022000, "OpenLand"),
})

-- Guides in recruitment, at an open menu of the map, in the opening, in an open conversation, and at the current task.
guide({1591}, 431, {does(81024006, {WaitingTime = 4000}), points(81024003, "LookHere", {UseButton = "rescue"})})
guide({1592}, 441, {points(50005, "LookHere", {UseButton = "MapButton.Enter"})})
guide({1593}, 451, {does(8001)})
guide({1594}, 461, {does(10001)})
guide({1595}, 471, {mainButton("taskGo", "LookHere")})

-- A first march, and what mines and barracks have ready; training.
guide({1596}, 481, {
    points(81021000, "LookHere", {UseButton = "StarMapBtn", WaitingTime = 1500}),
    points(50001, "LookHere"),
    press("attack", "LookHere", "March_win"),
    does(50003, {PopPromptText = "Guide.LookHere", WaitingTime = 300}),
    press("march", "LookHere"),
})
guide({1597}, 491, {
    points(81028001, "LookHere", {BuildingId = mine, WaitingTime = 1500}),
    saved(points(81028003, "LookHere", {BuildingId = barracks, WaitingTime = 1500})),
})
guide({1598}, 501, {
    building(barracks, "LookHere"),
    ring(barracks, "Train", "LookHere", "TrainUnit"),
    press("train", "LookHere"),
})

-- The battle's lessons that the missions do without.
guide({1599}, 511, {
    does(50013, {BuildingId = lancers, SoldierTextGroup = {"Guide.Sparks"}}),
    does(50012, {WaveTroops = 1, PopPromptText = "Guide.Wave"}),
    does(50006),
    points(50008, "TapCard"),
})
