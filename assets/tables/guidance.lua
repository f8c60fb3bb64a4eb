-- The kinds of tasks with the ways that "Go" shows for them, and the guides that do not force the player.
-- docs/guidance.md explains the steps; their numbers are those of src/events/tutorial/GuidanceStep.h.
local shared = require "shared"

-- A step is its number, or a table that also names a `building`, a `button`, or the `window` in which it takes place.
local city, map, lock, unlock, closeAll = 81021999, 81021000, 9993, 9992, 4109
-- With this step, a run taps the building and the button of its ring by itself. So "Go" opens the window with the button that the
-- task needs.
local byItself = 81021005
local function plot(building) return {81021001, building = building} end
local function ring(button) return {81021002, button = "City." .. button} end
local function tap(window, button) return {81024001, window = window, button = button} end
local function cell(window, button) return {81022003, window = window, button = button} end
local function onScreen(button) return {81024000, button = button} end
local function open(window, page) return {60001, button = window, building = page} end
local function say(text) return {60002, button = text} end
local function talk(group) return {9999, button = group} end
local function film(id) return {99988, button = id} end

local function kind(id, name, meanings, goal, steps)
    local function column(field)
        return shared.levels(#steps, function(place)
            local step = type(steps[place]) == "table" and steps[place] or {steps[place]}
            return field == 1 and step[1] or tostring(step[field] or "na")
        end)
    end
    TaskTypeNew {
        id, TypeDesc = name, IsShow = id < 4000, TypeGroup = column(1), ParameterPosition = goal,
        NeedBuildingType = column "building", NeedBtn = column "button", FollowUpUi = column "window",
        TastTypeId = id < 4000 and "Task." .. id or nil, DescriptionType = meanings,
    }
end

-- ---- Kinds of tasks ----

-- What the parameters of a task mean in its text: 1 resource, 2 building, 3 technology, 4 mission, 5 quality of a hero,
-- 6 kind of troops, 7 unit, 8 item, 9 and 10 quality and part of the titan's equipment, 99 effect, 0 a plain number.
-- The number after them is the place of the amount to reach. If the building is missing to which a way leads, the way
-- of "Build" is shown instead.
local begin, train, find = tap("BuildingLevelUp", "startFinishBtn"), tap("TrainUnit", "train"), tap("MapQuickFind", "find")
local search = onScreen "search"
kind(1001, "Gather", {1, 0}, 2, {
    map, search, 50004, find, 8999, {50005, button = "MapButton.Gather"}, tap("March_win", "march"),
})
kind(1101, "Build", {2, 0}, 2, {city, 81022001, cell "ChooseBuilding_win", begin})
kind(1102, "Upgrade", {2, 0}, 2, {city, byItself, plot(), ring "Upgrade", begin})
kind(1103, "OpenLand", {0}, 1, {city, 81022000, tap("UnlockBlock_win", "Unlock_btn")})
kind(1104, "FillPlots", {0}, 1, {city, 81022001})
kind(1201, "Research", {0}, 1, {
    city, byItself, plot(4), ring "Research", tap("TechlabResearching", "TechRecommendInfos"),
    tap("TechResearch_win", "startFinishBtn"),
})
kind(1202, "Technology", {3, 0}, 2, {
    city, byItself, plot(4), ring "Research", {81023003, window = "TechlabResearching"}, cell("TechTree", "ico"),
    tap("TechResearch_win", "startFinishBtn"),
})
kind(1301, "HeroLevel", {0, 0}, 1, {
    open "HeroView", cell "HeroView", tap("HeroInfo", "LevelUpButton"), tap("AddHeroExp_win", "upButton"),
})
local recruit = {city, byItself, plot(27), ring "Recruit", cell("DrawCard", "OneButton")}
kind(1302, "Recruit", {0}, 1, recruit)
local function seat(office) return {14001, window = "HeroAppointment", button = office} end
local appoint = tap("HeroAppoint_win", "appoint")
-- A task can ask for two heroes. The run ends earlier if one was enough, or if no other office is free.
local offices = {city, byItself, plot(27), ring "Offices", seat(0), appoint, seat(-1), appoint}
kind(1303, "Office", {0}, 1, offices)
kind(1304, "Expedition", {0}, 1, {
    city, byItself, plot(27), ring "Expeditions", cell("HeroExplore", "CheckBtn"), tap("HeroExploreChoose", "autoTeam"),
    tap("HeroExploreChoose", "ArchaeologyButton"),
})
kind(1305, "Quality", {5, 0}, 2, recruit)
kind(1306, "TitanGear", {9, 10, 0}, 3, {city, byItself, plot(26), ring "Titan", tap("TitanInfo", "levelUp")})
kind(1307, "Notes", {0}, 1, {open "HeroView"})
kind(1401, "Heal", {0}, 1, {city, byItself, plot(11), ring "Heal"})
kind(1491, "Husk", {0, 0}, 2, {
    map, search, 50099, 50200, find, 8999, {50005, button = "MapButton.Attack"}, tap("March_win", "march"),
})
kind(1492, "Colossus", {0, 0}, 2, {map, search, 50100, 50200, find})
kind(1493, "HuskByOneType", {6, 0}, 2, {
    map, search, 50099, find, 8999, {50005, button = "MapButton.Attack"}, tap("March_win", "march"),
})
kind(1494, "Scout", {0}, 1, {map, say "Guide.Scout"})
kind(1495, "Rally", {0}, 1, {map, search, 50100, find, say "Guide.Rally"})
kind(1501, "Mission", {4, 0}, 2, {open "Expedition_newC", cell "Expedition_newC"})
kind(1502, "Missions", {0}, 1, {open "Expedition_newC"})
-- Victories by a rule. The first one names a hero by the item with the hero's shards.
kind(1511, "WithHero", {8, 0}, 2, {open "Expedition_newC", cell "Expedition_newC"})
for place, name in ipairs {"WithoutTitan", "InPairs", "AllStars", "AsCombo"} do
    kind(1511 + place, name, {0}, 1, {open "Expedition_newC"})
end
kind(1601, "Alliance", {0}, 1, {onScreen "AllianceBtn"})
kind(1602, "Help", {0}, 1, {onScreen "AllianceBtn", tap("Alliance", "toHelp")})
kind(1603, "Donate", {0}, 1, {onScreen "AllianceBtn", tap("Alliance", "toTechnology")})
kind(1604, "Goods", {0}, 1, {map, say "Guide.VisitAllies"})
kind(1605, "Supplies", {0}, 1, {onScreen "AllianceBtn", tap("Alliance", "toSupplies")})
kind(1606, "Reinforce", {0}, 1, {map, say "Guide.VisitAllies"})
kind(1701, "Collect", {1, 0}, 2, {city, 81022002})
kind(1702, "People", {0}, 1, {city, {60003, button = "Guide.People"}})
kind(1802, "Train", {6, 0}, 2, {city, byItself, 81026001, ring "Train", train})
kind(1803, "TrainAny", {0}, 1, {city, byItself, plot(12), ring "Train", train})
kind(1804, "Muster", {6, 0}, 2, {city, byItself, 81026001, ring "Train", train})
kind(1901, "Gift", {0}, 1, {city, {81023001, building = 9}})
kind(1902, "Login", {0}, 1, {city})
kind(1903, "Name", {0}, 1, {open "ChangeName_win"})
kind(2002, "Mine", {1}, 1, {city, 81022002})  -- leads to a mine, because collecting there can bring items of an event
kind(2101, "Power", {0}, 1, {city, byItself, 81021003, ring "Upgrade", begin})
-- Leads to the building that makes marches larger, the only effect that tasks ask for.
kind(2102, "Effect", {99, 0}, 2, {city, byItself, plot(6), ring "Upgrade", begin})
kind(2201, "Buy", {0}, 1, {open("Shop", 3)})  -- the shelf with goods for crystals
kind(2202, "Honour", {0}, 1, {onScreen "AllianceBtn", tap("Alliance", "toShop")})
kind(2402, "SpeedUp", {0}, 1, {city, 81021004})
kind(2403, "UseItem", {8, 0}, 2, {open "BagView"})
kind(4000, "Hurry", {0}, 1, {byItself, ring "SpeedUp"})  -- follows the tap on a building that is busy

-- ---- Guides. A step that points at a plot or a toggle ends the lock.

local function guide(id, name, steps, row)
    kind(9000 + id, name, {0}, 1, steps)
    row = row or {}
    row[1], row.StepGroup = id, {9000 + id}
    GuideType(row)
    return id
end

-- `lines` are the speakers: the number of a hero, who may have an expression. The figure of a speaker in brackets isn't shown, because
-- the hero already stands in the street.
local function dialogue(group, lines)
    for place, speaker in ipairs(lines) do
        local hero = tonumber(speaker:match "%d+")
        local figure = speaker:match "^%d.*"
        Dialoge {
            group * 10 + place, DialogeGroup = group, GroupID = place, Icon = figure and "hero_" .. figure,
            DiaName = "Hero." .. hero, Location = hero == 1 and 1 or 2,
            DiaDesc = "Dialogue." .. group .. "." .. place, InTime = 300, OutTime = 200, DialogeEffect = "na",
        }
    end
    return talk(group)
end

guide(6, "Story", {unlock})  -- the window of the story does the rest

-- Shows a building that has just been opened. Without a lock, the main screen stays visible.
for _, building in ipairs {4, 5, 6, 7, 8, 10, 25, 26, 27, 28} do
    local steps = {city, {4103, building = building}, {9996, building = building}, 4104}
    -- The titan wakes in a film, and introduces himself. Nobody should miss that because of a hasty tap.
    if building == 26 then steps = {city, lock, steps[2], steps[3], 4104, film(7), unlock, open("GetHeroShow", 23001)} end
    guide(100 + building, "Opened", steps, {BuildingUnlock = building})
end
-- Shows a building that can be opened next, because its conditions are met.
guide(199, "Opened", {city, {9996, building = 4}, unlock}, {BuildingUnlock = 4, UnlockPreBuild = 1})

local function set(id, building, model, ends, stays)
    TaskAnimationShow {
        id, AnimationTemplate = {model}, TemplateParentBuild = {building}, Path = {"Npc"},
        TemplateToHideInScene = {"na"}, CreateTime = {200}, EndTime = ends, IsDestoryWhenCompleting = not stays,
    }
    return id
end
local salute = set(1, 1, "Salute", 2500)
local function fight(step) return {step, button = "GateFight"} end

-- The hero of the second day comes out of the ship, and stands before it until the guide removes her.
local arrives, leaves = set(2, 1, "Arrival", 3200, true), set(3, 1, "Arrival", 0)

local guides = {
    -- The husks answer the first blow, and turn away from the shield.
    raid = guide(601, "Raid", {
        closeAll, lock, map, 4010, 4100, 4107,
        dialogue(9001, {"3_worried", "1_fierce"}), 4108, 4101, 4108, 4102, dialogue(9002, {"1_glad"}), 4002, unlock,
    }),
    -- The stronger rampart holds.
    gate = guide(602, "Gate", {
        city, closeAll, lock, 4000, fight(9981), fight(9984), fight(8998), {9995, building = 1, button = salute}, 3999,
        dialogue(9003, {"5_glad", "1_fierce"}), unlock,
    }),
    drill = guide(603, "Drill", {
        city, closeAll, lock, {4103, building = 9}, fight(9991), fight(9000), fight(8998), 4104, {9997, button = salute},
        unlock,
    }),
    offices = guide(604, "Offices", {city, byItself, plot(27), ring "Offices", say "Guide.Offices", offices[5]}),
    gathering = guide(605, "Gathering", {
        city, 4001, say "Guide.Gathering", search, 50006, find, 8999, {50005, button = "MapButton.Gather"},
        tap("March_win", "march"),
    }),
    -- The player's first look at the world map, on the way to the first hunt. Because the guide names itself in RelationId, it comes
    -- once; later, "Go" shows the usual way.
    neighbours = guide(613, "Neighbours", {
        map, dialogue(9023, {"3_glad", "3", "1_glad"}), say "Guide.Search", search, 50099, 50200, find, 8999,
        {50005, button = "MapButton.Attack"}, tap("March_win", "march"),
    }, {RelationId = {0, 613}}),
    -- The morning after the first evening's last battle.
    sunrise = guide(608, "Sunrise", {city, closeAll, lock, film(6), closeAll, dialogue(9021, {"5_glad", "1_glad"}), unlock}),
    -- Heroes who join after a mission introduce themselves.
    mapSeller = guide(609, "MapSeller", {city, closeAll, open("GetHeroShow", 20016)}),
    archer = guide(612, "Archer", {city, closeAll, open("GetHeroShow", 20014)}),
    engineer = guide(610, "Engineer", {city, closeAll, dialogue(9022, {"3_glad"}), open("GetHeroShow", 20002)}),
    rewardWaits = guide(606, "RewardWaits", {say "Guide.RewardWaits", onScreen "task button"}),
}

-- Guides that begin by themselves: when the ship has grown, at a level of the player, or in a window.
local firstAlliance = {city, dialogue(9011, {"5", "1_glad"}), say "Guide.Alliance", plot(10), onScreen "AllianceBtn"}
guide(701, "FirstAlliance", firstAlliance, {BuildID = 1, BuildLV = 4})
guide(702, "Titan", {city, dialogue(9012, {"5_worried", "1_glad"}), plot(26)}, {BuildID = 1, BuildLV = 7})
guide(703, "TrainHeroes", {say "Guide.TrainHeroes", onScreen "HeroBtn"}, {level = 6})
guide(704, "FirstReport", {say "Guide.Reports"}, {UI = "Mail", BuildID = 1, BuildLV = 2})
-- Late in the first evening, the hero of the second day says that she will come.
guide(706, "Tomorrow", {city, dialogue(9013, {"5_glad", "1_glad"}), open "SecDaySendHero_win"}, {level = 2})

-- Opens the first event in the city, in which the player chooses a hero. It begins when the server has sent the event.
guide(707, "FirstChoice", {city, open("EventReward_win", 7)})
guide(709, "SecondChoice", {city, open("EventReward_win", 8)})  -- opens the second event in the same way
guide(710, "PaintChoice", {city, open("EventReward_win", 9)})
guide(712, "TitanChoice", {city, open("EventReward_win", 10)})

-- The end of the first evening. It begins when all tasks that the main screen could show have to wait. It reminds the player of the
-- hero who comes on the next day.
guide(708, "GoodNight", {city, dialogue(9014, {"5_glad", "1_glad"}), open "SecDaySendHero_win"})

-- The second morning begins in the street: the new hero greets the player, and then shows her gift.
guide(711, "Arrival", {
    city, lock, 4000, {4103, building = 1}, {9997, button = arrives}, dialogue(9015, {"(5)", "(5)"}),
    {9997, button = leaves}, 4104, 3999, unlock, open "SecDaySendHero_win",
})

-- No trigger begins this guide yet. It is not for players who have seen the guide about the titan.
guide(705, "Hangar", {city, lock, plot(26)}, {RelationId = {0, 702}})

-- Kinds without tasks. Only the way to the alliance hall is in use.
kind(4001, "Back", {0}, 1, {open "HeroView", -1})
kind(4002, "Resource", {1}, 1, {city, 81028001})
kind(4003, "StraightToResearch", {3}, 1, {city, 81023004, tap("TechResearch_win", "startFinishBtn")})
kind(4004, "HurryResearch", {0}, 1, {city, 30006, plot(4)})
kind(4005, "Open", {2}, 1, {city, 4106, 4105, ring "Open", {9994, button = salute}})
kind(4006, "Films", {7}, 1, {film(2), {9998, button = 2}, 8999})
kind(4007, "Fights", {0}, 1, {city, fight(9982), fight(8998), fight(9983), fight(8998)})
-- Replaces the way of "HeroLevel" if a hero has to be promoted first.
kind(4008, "Promotion", {0, 0}, 1, {
    open "HeroView", cell "HeroView", tap("HeroInfo", "OneKeyEquipment"), tap("HeroInfo", "UpQualityButton"),
    tap("HeroRankUp_win", "UpButton"),
})
kind(4009, "Supplies", {1}, 1, {lock, 81029003})  -- while the window of the resources is open
kind(4011, "AllianceHall", {0}, 1, {city, plot(10), onScreen "AllianceBtn"})
kind(4012, "Frame", {0}, 1, {{4999, button = "bag button"}})
kind(4010, "OfALaterVersion", {0}, 1, {lock, 4000, 123456, unlock})

return guides
