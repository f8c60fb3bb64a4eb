-- All tasks: main tasks of a new city, story chapters, daily tasks, and the season's pass.
local shared = require "shared"
local items = require "items"
local rematches = require "rematches"
require "heroes"
local guides = require "guidance"
local cityPlan = require "city"
local levels, nice = shared.levels, shared.nice

-- ---- The way of a new city ----

-- Returns the rewards. A hero among them is shown as a card, but joins at once; second builders begin at once, and fuel goes into the
-- tank. Up to four small packs of resources are opened at once: a new city needs them for its next building. More packs stay in the
-- bag, where nobody can plunder them.
local function given(reward)
    local things = items.rewards(reward)
    for _, thing in ipairs(things) do
        if thing[2] // 1000 == 6120 then thing[1], thing[2] = 2, 20000 + thing[2] % 1000 end
        if thing[2] == items.id "second_builder_30h" or thing[2] == items.id "mission_50" then thing[1] = 4 end
        if thing[2] // 1000 == 5002 and thing[2] % 100 <= 3 and thing[3] <= 4 then thing[1] = 4 end
    end
    return things
end

-- All fights by a rule have the same picture, and so have all tasks to beat husks.
local function iconOf(kind) return "task_" .. (kind == 1493 and 1491 or kind // 10 == 151 and 1502 or kind) end

-- Missions of the first two chapters in which a certain hero is of special use. The game proposes this hero for the team, and shows
-- what he or she says about it (the texts Mission.103.Hero.12 and so on). Of two heroes, the first who has joined is proposed.
local guests = {
    [103] = {12, 11}, [105] = {10}, [107] = {8}, [108] = {2}, [110] = {10}, [201] = {12, 11}, [203] = {10}, [204] = {2}, [205] = {8},
    [206] = {16}, [207] = {10}, [208] = {2}, [209] = {12, 11}, [198] = {13, 10}, [199] = {16}, [190] = {10},
}

local function add(id, kind, parameters, reward, next, isBeside, triggers)
    triggers = triggers or {}
    if kind == 1501 then
        parameters = shared.join(parameters, levels(#(guests[parameters[1]] or {}), function(place)
            return 20000 + guests[parameters[1]][place]
        end))
    end
    MainTask {
        id, IsRecommend = not isBeside, NextTaskID = {next or 0, triggers.opens}, IsFinger = id <= 1010, TaskIcon = iconOf(kind),
        ActivationType = triggers.isFresh and {1} or nil,  -- counts only what the player does after the task has begun
        TaskTarget = kind, TaskTargetParameter = parameters,
        Describe = triggers.text or shared.taskText(kind, parameters),
        RewardShow = items.rewards(reward),
        Reward = given(reward),
        ButtonTrigger = triggers.onGo, CompleteTrigger = triggers.onDone, RewardTrigger = triggers.onReward,
    }
end

-- All time that these tasks bring comes as one kind of speed-up. Otherwise a single claim could bring eight kinds of things.
-- In the first hour there is always something to tap: short work, then a fight, then something new. `opens` names a
-- task beside the way that begins after the step. Steps that are `isPast` were only work between two levels of the ship,
-- and the way leads past them. They stay for players of earlier versions who have reached them.
local way = {
    -- The tutorial leads to the first two.
    {1101, {21, 1}, "metal_1k speed_5m"},
    {1102, {1, 2}, "speed_5m*3 crystals*20"},
    {1101, {12, 1}, "energy_1k speed_5m"},
    {1101, {20, 1}, "metal_1k energy_1k"},
    {1802, {1, 10}, "card_1 hero_exp_1*2"},  -- the reward is the captain
    {1501, {101, 1}, "ticket metal_1k*2", opens = 2041},
    {1101, {17, 1}, "metal_1k energy_1k"},
    {1101, {11, 1}, "speed_5m"},
    {1202, {101, 1}, "speed_5m*6", opens = 2031},
    {1102, {21, 2}, "speed_5m*2"},
    {1102, {2, 2}, "speed_5m*2"},
    {1102, {1, 3}, "speed_5m*3 crystals*20 ticket"},
    {1302, {1}, "hero_exp_1*5 metal_5k", opens = 2051},
    {1501, {103, 1}, "hero_exp_1*3 energy_5k metal_5k*2 speed_5m*8", opens = 2201},
    {1102, {12, 3}, "speed_5m*6 metal_5k", isPast = true},
    {1102, {2, 3}, "metal_5k speed_5m*2", isPast = true},
    {1102, {1, 4}, "speed_5m*12 crystals*20", opens = 2091},
    {1601, {1}, "crystals*50 metal_5k"},
    {1101, {14, 1}, "speed_5m*6 energy_5k", opens = 2991},
    {1802, {3, 30}, "metal_5k hero_exp_1*3"},
    {1491, {1, 1}, "stamina_10 speed_5m*15 metal_5k*3"},
    {1102, {4, 4}, "speed_5m*9 metal_5k", isPast = true},
    {1102, {2, 4}, "metal_5k*2 speed_5m*3", isPast = true},
    {1102, {1, 5}, "speed_5m*9 crystals*30 golden_ticket", opens = 2061},
    {1501, {105, 1}, "hero_exp_2*2 metal_5k*4 energy_5k*2 speed_5m*15"},
    {1102, {11, 3}, "speed_5m*9 energy_5k*2", isPast = true},
    {1102, {2, 5}, "metal_5k*2 speed_5m*6", isPast = true},
    {1102, {1, 6}, "speed_1h*2 crystals*50 ticket*3", opens = 2081},
    {1303, {1}, "hero_exp_2*3 energy_5k*2", onGo = guides.offices},
    {1001, {1, 500}, "metal_10k gathering_8h", onGo = guides.gathering},
    {1491, {4, 1}, "golden_ticket stamina_10 speed_5m*6", text = "Task.Find", opens = 2981},
    {1102, {17, 3}, "metal_10k*2 speed_5m*12", opens = 2988},
    {1102, {2, 6}, "metal_10k speed_5m*6", isPast = true},
    {1102, {1, 7}, "speed_1h*2 crystals*50 golden_ticket", opens = 2071},
    {1202, {205, 1}, "hero_exp_2*4 ticket*2", text = "Story.5.Task2"},  -- for the first night
    {1304, {1}, "new_expeditions metal_10k"},
    {1101, {15, 1}, "training_1h metal_10k", onReward = guides.drill},
    {1102, {6, 4}, "metal_10k*2 speed_1h", onDone = guides.rewardWaits},
    {1102, {2, 5}, "energy_10k*2 building_1h"},
    {1102, {1, 8}, "speed_1h*3 crystals*80 golden_ticket"},
}
-- From here on the tasks follow the ship: the building that its next level requires, then the ship itself. Some levels
-- also open a way beside the main one.
local openedWays = {[12] = 2101, [14] = 2111, [16] = 2121, [17] = 2001, [18] = 2131, [19] = 2141, [20] = 2151}
for ship = 9, 20 do
    table.insert(way, {1102, cityPlan.shipNeeds[ship], "metal_50k speed_1h*2"})
    table.insert(way, {1102, {2, ship - 1}, "energy_50k building_1h*2"})
    local forHeroes = ship < 15 and "golden_ticket" or "shard_5*10"
    table.insert(way, {
        1102, {1, ship}, "crystals*" .. 10 * ship .. " speed_3h " .. forHeroes, opens = openedWays[ship],
    })
end
-- Then the other buildings follow, the cheapest first. The simulated player (docs/testing.md) has built them all in the tenth
-- week, and is then strong enough for the largest monsters.
for _, work in ipairs {
    {12, 17}, {10, 17}, {20, 18}, {21, 19}, {12, 18}, {10, 18}, {7, 19}, {2, 20}, {6, 20}, {8, 20},
    {10, 20}, {25, 20}, {7, 20}, {5, 20}, {17, 20}, {3, 20}, {20, 20}, {11, 20}, {21, 20}, {23, 20}, {4, 20}, {12, 20},
    {14, 20}, {15, 20},
} do
    table.insert(way, {1102, work, "crystals*200 speed_8h golden_ticket"})
end
-- Most of them open ways for the second half of the year.
for _, monster in ipairs {{1492, {6, 1}, 2191}, {1491, {28, 1}}, {1492, {8, 1}, 2181}, {1491, {30, 1}, 2161}, {1492, {10, 1}, 2171}} do
    table.insert(way, {monster[1], monster[2], "crystals*500 speed_24h*2 golden_ticket*5", opens = monster[3]})
end
-- Milestones open the ship's last levels one after the other. Then the other buildings can follow it, first the one that the ship's next
-- level requires.
local laboratory, commandPost, allianceHall = 4, 6, 10
local function followShip(first, last)
    for level = first, last do
        local needed = (cityPlan.shipNeeds[level + 1] or {allianceHall})[1]
        if needed == laboratory or needed == commandPost then needed = allianceHall end  -- these two come anyway
        for _, building in ipairs {needed, 2, commandPost, laboratory, 12} do
            table.insert(way, {1102, {building, level}, "crystals*200 speed_8h*2 golden_ticket*2"})
        end
    end
end
local function beatColossi(first, last)
    for level = first, last do table.insert(way, {1492, {level, 1}, "crystals*500 speed_24h*2 golden_ticket*5"}) end
end
followShip(21, 27)
beatColossi(11, 11)
-- Only a rally of strong allies beats the last colossi, so these stand behind everything that a player can do alone.
followShip(28, shared.shipLevels)
beatColossi(12, 15)
for place, step in ipairs(way) do
    local following = place + 1
    while way[following] and way[following].isPast do following = following + 1 end
    add(1000 + place, step[1], step[2], step[3], way[following] and 1000 + following, false, step)
end

-- Tasks beside the main tasks: each asks for a little more than the one before, and gives more. After the fifth step,
-- metal and minutes are worth little to the player, so there are hours and large notes. What only luck brings ends there.
-- `every`: after the listed steps, each further one asks for so much more, up to `last`. The simulated player
-- (docs/testing.md) needs about twelve days for that, and reaches the last steps after a year. `between`: a step for the first three
-- days, on which the next one would be far away. It brings as much as the one before it. `finish`: the buildings that
-- follow the ship to level 30, so that the city still has a goal then. `gift`: what a step brings besides, with a text of its own.
-- On the first evening, one of two heroes has moved in. The other one comes for the second step of the calls.
local crate = items.id "metal_1k"
local hours = "speed_3h*%d shard_5*%d"
local mostWorth = 6  -- from this step on, only the notes grow
-- From this step on, most players have heroes with all stars, but can use the rarest relics.
local firstWithRelics, hoursAndRelics = 22, "speed_3h*%d gear_1503*%d"
local function stepsOf(branch)
    local steps = table.move(branch, 3, #branch, 1, {})
    local parameters = steps[#steps]
    for amount = parameters[#parameters] + (branch.every or 1), branch.last or 0, branch.every or 1 do
        table.insert(steps, #parameters > 1 and {parameters[1], amount} or {amount})
    end
    for _, building in ipairs(branch.finish or {}) do table.insert(steps, {building, shared.wholeShip}) end
    -- The ship's later levels come last, because players of earlier versions are in the middle of the steps before.
    for level = shared.wholeShip + 1, branch.finish and shared.shipLevels or 0 do table.insert(steps, {1, level}) end
    return steps
end
for place, branch in ipairs {
    {1803, "training_15m*%d metal_5k*%d", between = 4, {50}, {200}, {300}, {500}, {2500}, {10000}, {40000}, {150000}, {300000},
        every = 100000, last = 3500000},
    {1701, "speed_5m*%d energy_5k*%d", between = 5, {1, 5000}, {1, 50000}, {1, 250000}, {1, 1000000}, {1, 2500000}, {1, 5000000},
        {1, 30000000}, {1, 120000000}, {1, 300000000}, every = 100000000, last = 2000000000},
    {1201, "research_15m*%d energy_5k*%d", between = 4, {3}, {10}, {25}, {35}, {60}, {120}, {150}, {180}, {210}, every = 10, last = 510},
    {1301, "hero_exp_1*%d hero_exp_2*%d", between = 3, {1, 5}, {3, 10}, {1, 15}, {5, 20}, {5, 30}, {3, 40}, {5, 40}, {5, 50}, {3, 60},
        {1, 70}, {3, 70}, {1, 80}, {3, 80}, {1, 90}, {3, 90}, {1, 100}, {3, 100}, {1, 110}, {3, 110}, {1, 120}, {3, 120},
        {10, 60}, {15, 60}, {20, 60}},
    {1302, "ticket*%d hero_exp_1*%d", between = 4, gift = {[2] = " shards_11*10 shards_12*10"}, {5}, {8}, {60}, {100}, {150}, {400}, {800},
        {1500}, {2500}, every = 300, last = 10000},
    {1305, "golden_ticket*%d hero_exp_2*%d", {3, 3}, {3, 6}, {4, 3}, {4, 6}, {5, 3}, {4, 7}, {4, 8}, {4, 9}, {4, 10},
        {4, 11}, {5, 5}},
    {1306, "titan_core*%d titan_scrap*%d", {1, 1, 1}, {2, 2, 1}, {3, 3, 1}, {4, 4, 1}, {5, 1, 1}},
    -- On the first evening, nobody has as many troops as the command post could send. So two steps only name its level.
    {2102, "training_15m*%d metal_5k*%d", between = 4, {1501, 1000}, {6, 7, kind = 1102}, {6, 8, kind = 1102}, {1501, 6000},
        {1501, 10000}, {1501, 15000}, every = 2000, last = 27000},
    {2403, "speed_5m*%d metal_5k*%d", {crate, 5}, {crate, 20}, {crate, 100}, {crate, 300}, {crate, 1000}},
    {1304, hours, {30}, {80}, {160}, {270}, every = 60, last = 2000},
    {1491, hours, {15, 50}, {15, 250}, {15, 750}, {15, 1500}, {25, 400}, every = 400, last = 12000},
    {1492, hours, {5, 3}, {5, 12}, {5, 25}, {5, 40}, every = 12, last = 400},
    {1602, hours, {300}, {500}, {700}, {900}, every = 200, last = 6500},
    {1001, hours, {1, 15000000}, {1, 40000000}, {1, 70000000}, {1, 100000000}, every = 25000000, last = 800000000},
    {1102, "crystals*%d00 shard_5*%d0", {1, 21}, {1, 22}, {1, 23}, {1, 24}, {1, 25}, every = 1,
        last = shared.wholeShip, finish = {7, 18, 8, 17, 11, 5, 3, 19, 25, 13, 14, 15, 16, 23, 22, 21, 20}},
    {1491, hours, {31, 10}, {31, 50}, {31, 150}, every = 150, last = 5000},
    {1492, hours, {10, 10}, {10, 30}, {10, 60}, every = 40, last = 1500},
    {1502, hours, {5000}, every = 500, last = 20000},
    -- The monument grows on after the last level of the ship. The player reaches the last step in the second year.
    {1102, "crystals*%d00 shard_5*%d0", {28, 2}, every = 1, last = 30},
} do
    local steps = stepsOf(branch)
    local function idOf(step)
        return step < 10 and 2000 + 10 * place + step or step < 20 and 2190 + 10 * place + step or 2350 + 30 * place + step
    end
    for step, parameters in ipairs(steps) do
        local size = step < (branch.between or math.huge) and step or step - 1
        local reward = size > 5 and branch[2] ~= hours and "speed_3h*%d" or branch[2]
        if size >= firstWithRelics and reward == hours then reward = hoursAndRelics end
        if size > 5 then reward = reward .. " hero_exp_4*" .. 3 + size // 2 end
        local worth, gift = math.min(size, mostWorth), branch.gift and branch.gift[step]
        add(idOf(step), parameters.kind or branch[1], {table.unpack(parameters)}, string.format(reward, 2 * worth, worth) .. (gift or ""),
            step < #steps and idOf(step + 1), true, {text = gift and "Task.SecondBunk"})
    end
end

-- The missions of the second and third chapters. The main screen shows them while all other tasks have to wait, as most do from the
-- second day on. A new hero joins after two of them: on the first evening, and on about the fifth day. The task for
-- mission 205 was added later than those before it, so it has a later number. From the tenth on, the ids follow those of the ways above.
-- The fifth chapter of the story asks for mission 206, so only players of earlier versions still have a task for it here.
local missions = {201, 203, 204, 206, 207, 208, 209, 210, 205, 301, 302, 303, 304, 305, 306, 307, 308, 309, 310}
local order = {1, 2, 3, 9, 4, 5, 6, 7, 8, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19}
local ofStory = 4
local newcomers = {
    [204] = {hero = 16, onReward = guides.mapSeller}, [307] = {hero = 14, onReward = guides.archer},
}
local function idOfMission(number) return (number < 10 and 2200 or 2960) + number end
for place, number in ipairs(order) do
    local mission, following = missions[number], order[place + 1]
    if following == ofStory then following = order[place + 2] end
    local newcomer = newcomers[mission] or {}
    local hero = newcomer.hero and " card_" .. newcomer.hero or ""
    add(idOfMission(number), 1501, {mission, 1}, string.format("hero_exp_1*%d metal_5k*%d", 4 + place, place) .. hero,
        following and idOfMission(following), true,
        {text = number < 10 and "Story.Ridge" .. number or "Story.Glass" .. number - 9, onReward = newcomer.onReward})
end

-- Fights outside the campaign for the first evening: one while the ship grows, and the last one just before the good night.
for place, encore in ipairs {
    {198, "golden_ticket crystals*50 hero_exp_2*4"}, {199, "golden_ticket shards_7*30"}, {190, "golden_ticket*2 speed_1h*2"},
} do
    add(2987 + place, 1501, {encore[1], 1}, encore[2], place < 3 and 2988 + place, true, {text = "Task.Encore" .. place})
end

-- Husks for the time after the first evening's missions: one before the good night, two after it, and a larger one for later. The steps
-- between the last two are past: each asked for a single husk. They stay for players of earlier versions who have reached them.
local hunts = {
    {5, 1, "training_15m*4 energy_5k*2"}, {6, 2, "golden_ticket*2 training_1h*2 energy_10k*2"},
    {7, 1, "golden_ticket training_15m*4"}, {8, 1, "training_15m*4 energy_5k*2"}, {9, 1, "training_15m*4 energy_5k*2"},
    {10, 1, "golden_ticket training_15m*4"}, {11, 1, "training_15m*4 energy_5k*2"},
}
for place, hunt in ipairs(hunts) do
    local following = place == 1 and 2982 or place < #hunts and 2980 + #hunts or nil
    add(2980 + place, 1491, {hunt[1], hunt[2]}, hunt[3], following, true)
end

-- Short work for idle builders on the first evening. It lets the marksmen's barracks train more at once.
for level = 2, 5 do
    add(2989 + level, 1102, {14, level}, "training_15m*2 metal_5k", level < 5 and 2990 + level or nil, true)
end

-- The great goals, one after the other, each for a month or two after the gate. They stand at the top of the list, with their prize.
-- The first three ids and texts are those of earlier versions.
local goals = {
    {2001, 510, "golden_ticket*10 crystals*500"}, {2004, 610, "comet_trail*4 golden_ticket*5 crystals*500"},
    {2005, 710, "comet_trail*4 lords_box*3 crystals*500"}, {2002, 810, "titan_garden lords_box*5 crystals*1000"},
    {2006, 910, "gear_1505*40 gear_1506*40 crystals*1000"}, {2007, 1008, "gear_1505*60 gear_1506*60 crystals*1000"},
    {2003, 1110, "lords_box*15 crystals*3000"}, {2008, 1210, "titan_express lords_box*20 crystals*3000"},
    -- Those of the second year.
    {2009, {1102, {1, 38}}, "titan_exp_3*20 crystals*3000"}, {2010, {1102, {1, shared.shipLevels}}, "lords_box*20 crystals*4000"},
    {1998, {1301, {3, 200}}, "lords_box*20 crystals*4000"}, {1999, {1492, {15, 1}}, "lords_box*30 crystals*5000"},
}
for place, goal in ipairs(goals) do
    local following, task = goals[place + 1], goal[2]
    local isMission = type(task) == "number"
    if isMission then task = {1501, {task, 1}} end
    add(goal[1], task[1], task[2], goal[3], following and following[1], true,
        {text = "Task.Goal" .. (isMission and math.min(goal[1] - 2000, 4) or "." .. task[1])})
end

-- ---- Story chapters ----

-- Returns the reward of a task in the first five chapters. It brings less metal and energy than the next levels of the ship
-- cost. Otherwise mines and gifts would mean nothing on the first evening.
local function earlyReward(chapter, place)
    local amount = ({"1k*2", "1k*4", "5k*2", "10k*4", "50k"})[chapter]
    local metal, energy, notes = "metal_" .. amount, "energy_" .. amount, "hero_exp_1*" .. 5 * chapter
    local speed = " speed_5m*" .. chapter
    return ({
        metal .. speed, notes, energy .. speed, energy .. " " .. notes, metal .. " " .. energy, metal .. " " .. notes,
    })[place] or notes
end

-- From the sixth chapter on, a chapter counts only what the player does in it. These kinds of goals are states instead: levels,
-- offices, missions that have been won, and the player's days.
local isState = {[1102] = true, [1301] = true, [1303] = true, [1501] = true, [1902] = true}
local firstThatCountsAfresh = 6
local aboutHeroes, secondYear = 100, 130
-- After this chapter, in the eighth month, most heroes have all stars. Then tasks bring relics in place of golden shards.
local lastWithShards = 33

-- Returns a chapter about a hero, whom the player takes along for some battles. It comes soon after most players have the hero.
-- mission: the one that the simulated player (docs/testing.md) reaches some days before the chapter's end.
local function about(hero, ship, mission, battles, ...)
    return {
        key = aboutHeroes + hero, ship = ship,
        {1511, {items.id("shards_" .. hero), battles}, gift = " golden_ticket*2"}, {1501, {mission, 1}}, ...,
    }
end
-- Returns the reward for the whole chapter.
local function awardOf(chapter)
    return string.format("crystals*%d golden_ticket*%d hero_exp_4*%d", 10 * chapter + 170, chapter // 4, chapter)
end
-- Each chapter has an errand that its neighbours don't have, and a longer one, for about ten days of the simulated player. Some have a
-- fight of their own. None needs an alliance. In a day, this player beats 40 husks and a colossus, finishes five expeditions and meets
-- three people.
local metal, energy, velium, aether = 1, 2, 3, 4
local lancers, marksmen, walkers, drones = 1, 3, 4, 5
local function hunt(level, count) return {1491, {level, count}} end
local function huntWith(troops, count) return {1493, {troops, count}} end
local function topple(level, count) return {1492, {level, count}} end
local function explore(count) return {1304, {count}} end
local function fight(name) return {1501, {rematches.ofHeroes[name].from, 1}} end
local function scout(count) return {1494, {count}} end
local function meet(count) return {1702, {count}} end
local function gather(resource, amount) return {1001, {resource, amount}} end
local function heal(count) return {1401, {count}} end
local function train(count) return {1803, {count}} end
local function call(count) return {1302, {count}} end
local function study(notes) return {1307, {notes}} end
local function hurry(count) return {2402, {count}} end
local function winInPairs(count) return {1513, {count}} end
local function winAllStars(count) return {1514, {count}} end
local function winAsCombo(count) return {1515, {count}} end

-- On the first evening, something else comes between two missions, and the builders have work meanwhile: the main screen shows
-- the first task that isn't under way. Once there is land, second builders come until the second evening, and the player chooses
-- what they build.
for chapter, story in ipairs {
    {ship = 2, award = "crystals*50 ticket*2 speed_1h",
     {1101, {12, 1}}, {1802, {1, 30}}, {1491, {1, 1}, onGo = guides.neighbours}, {1101, {20, 1}}, {1102, {1, 3}}},
    {ship = 3, award = "crystals*80 golden_ticket speed_1h*2",
     {1103, {1}, id = 3022, gift = " second_builder_30h"}, {1903, {1}, id = 3023, gift = " crystals*30"},
     {1501, {103, 1}, id = 3024},  -- with the hero whom the player has just chosen
     {1302, {2}, id = 3021, gift = " metal_1k*4"},
     {1104, {5}, isPast = true}, {1301, {1, 5}}, {1102, {1, 5}}, {1501, {104, 1}}, {1501, {105, 1}}},
    {ship = 5, award = "crystals*100 golden_ticket metal_50k",
     {1601, {1}}, {1102, {1, 6}}, {1501, {106, 1}}, {1201, {1}},
     {1501, {107, 1}, gift = " card_2", onReward = guides.engineer}, {1104, {7}, isPast = true},
     {1301, {3, 5}, gift = " metal_5k*2"}, {1501, {108, 1}},
     {1102, {12, 3}, id = 3070, text = "Story.5.Task7"},  -- trains 90 soldiers at once instead of 30
     {1803, {60}, id = 3050, text = 15},  -- the barracks work during the next battle
     -- The first 50 soldiers can carry as much. They are back after the next two battles, in time for the hunt.
     {1001, {1, 500}, id = 3030, text = 16, onGo = guides.gathering},
     {1501, {109, 1}, id = 3040, text = 10}, {1491, {2, 1}, id = 3039, text = 9},
     {1102, {1, 7}, id = 3047, text = 12},
     {1501, {110, 1}, id = 3048, text = 13},
     {1301, {1, 11}, id = 3049, text = 14}},  -- takes equipment and a promotion
    -- The story of the first evening ends with the mission 202, in which the husks come to the city. The other tasks prepare for it.
    -- The ship's next level ends the chapter: about a quarter of an hour after the good night for players who stay, and in the morning
    -- for the others.
    {ship = 7, award = "crystals*150 golden_ticket*2 velium_10k",
     {1306, {1, 1, 1}, id = 3004}, {1303, {2}, id = 3042}, {1501, {201, 1}, id = 3006, gift = " hero_exp_2*6"},
     {1102, {2, 4}, id = 3007, onReward = guides.gate}, {1301, {3, 10}, id = 3003},
     {1102, {12, 5}, id = 3059, text = "Story.5.Task7"},  -- for larger batches, before a side task asks for 200 troops
     {1491, {3, 1}, id = 3043, onReward = guides.raid}, {1501, {202, 1}, id = 3005, onReward = guides.sunrise, gift = " golden_ticket crystals*50"},
     {1102, {1, 8}, id = 3009, text = 9, gift = " mission_50 hero_exp_2*10"},
     {1102, {21, 5}, id = 3008, text = 12}},  -- while the ship grows
    -- This chapter begins with a film. Its first task is for the hero of the second day.
    {ship = 8, award = "crystals*300 golden_ticket*3 speed_8h", film = 5,
     {1511, {items.id "shards_5", 1}, id = 3001, text = "Story.4.Task10", gift = " crystals*50 speed_1h*2"},
     -- What a second and a third hero lack for a promotion comes with this mission and two of the next tasks. A row of the list has
     -- room for three or four rewards.
     {1501, {205, 1}, id = 3044, text = "Story.4.Task11", gift = " gear_103*2 gear_105*2"},
     -- The mine that this level of the ship has brought.
     {1101, {22, 1}, id = 3058, text = 6, gift = " gear_106*2 gear_104"},
     {1102, {20, 4}, id = 3067, text = 9, gift = " gear_101 gear_102"},  -- for the night's harvest
     {1301, {2, 13}, id = 3066, text = 8, isPast = true},
     {1301, {3, 15}, id = 3068, text = 8, gift = " hero_exp_2*15"},
     {1202, {205, 1}, id = 3052, text = 2, isPast = true},
     {1304, {3}, id = 3041, text = "Story.4.Task8"},
     {1702, {2}, id = 3069, text = 10, isFresh = true},  -- one before the good night, and one for players who are still awake
     {1102, {1, 9}, id = 3045, text = "Story.4.Task9"},  -- grows in the night
     {1501, {206, 1}, id = 3060, text = "Story.Ridge4"},  -- one of the evening's last
     {1492, {1, 1}, id = 3051, text = 1},
     {1001, {1, 10000}, id = 3053, text = 3}, {1102, {1, 11}, id = 3055, text = 5}, {1501, {210, 1}, id = 3054, text = 4}},
    -- The simulated player (docs/testing.md) ends these chapters on about days 6, 10, 15, 19, 27, 34 and 43.
    {ship = 11, award = "crystals*300 golden_ticket*3 titan_core*5",
     {1304, {4}}, {1502, {50}}, {1491, {15, 12}}, {1501, {305, 1}}, {1102, {1, 16}}},
    {ship = 14, award = "crystals*350 golden_ticket*3 speed_8h*2",
     topple(3, 2), {1201, {12}}, call(60), {1501, {310, 1}}, {1102, {1, 17}}},
    {ship = 16, award = "crystals*400 golden_ticket*4 speed_24h",
     {1303, {12}}, hunt(20, 48), meet(15), {1501, {406, 1}}, {1102, {1, 19}}},
    {ship = 18, award = "crystals*450 golden_ticket*4 shard_5*10",
     topple(5, 3), explore(20), {1201, {16}}, {1501, {409, 1}}, {1102, {1, 20}}},
    {ship = 19, award = "crystals*500 golden_ticket*5 shard_5*20",
     hunt(25, 1), {1301, {3, 50}}, call(180), {1501, {502, 1}}, {1102, {1, 22}}},
    {ship = 20, award = "crystals*600 golden_ticket*6 speed_24h*2",
     {1102, {7, 21}}, explore(18), topple(5, 4), {1501, {505, 1}}, {1102, {1, 24}}},
    {ship = 21, award = "crystals*700 golden_ticket*7 speed_24h*3",
     {1102, {3, 21}}, {1201, {8}}, hunt(25, 90), {1501, {510, 1}}, {1102, {1, 25}}},
    -- From here on, a chapter ends about every ten days until the end of the year. Those about heroes lie between the others, which
    -- go on with the story of the campaign.
    about(7, 21, 603, 3, fight "Joric", gather(energy, 20000000)),
    about(8, 22, 605, 4, meet(20), topple(6, 6)),
    about(10, 22, 607, 2, fight "Lysa", scout(11)),  -- one for each of Lysa's words
    {key = 13, ship = 22, award = "crystals*800 golden_ticket*8 titan_core*50",
     {1102, {16, 23}}, explore(12), gather(metal, 15000000), {1501, {701, 1}}, {1102, {1, 27}}},
    about(11, 22, 704, 5, hurry(200), topple(8, 8)),
    about(3, 23, 706, 3, fight "Ilka", huntWith(marksmen, 240)),
    about(13, 23, 708, 4, winAllStars(8), topple(8, 8)),
    {key = 14, ship = 23, award = "crystals*900 golden_ticket*9 speed_24h*5",
     {1102, {13, 22}}, explore(15), {1701, {energy, 80000000}}, {1501, {801, 1}}, {1102, {1, 29}}},
    about(21, 23, 803, 2, heal(12000), hunt(28, 300)),
    about(12, 23, 805, 3, fight "Pia", meet(24)),
    {key = 15, ship = 24, award = "crystals*3000 golden_ticket*20 lords_box*5",
     {1102, {4, 29}}, gather(metal, 24000000), {1501, {808, 1}}, {1301, {1, 104}}, {1102, {1, 29}}},
    about(20, 24, 810, 5, winAsCombo(5), topple(10, 10)),
    about(14, 24, 901, 4, fight "Zora", scout(25)),
    about(16, 24, 902, 2, gather(velium, 1000000), topple(10, 11)),
    about(4, 24, 904, 3, hunt(30, 270), meet(31)),
    about(18, 24, 905, 2, fight "Silas", huntWith(lancers, 320)),
    about(15, 24, 906, 4, gather(metal, 18000000), topple(10, 11)),
    {key = 16, ship = 25, award = "crystals*1000 golden_ticket*10 titan_core*50",
     {1102, {16, 27}}, {1301, {3, 115}}, explore(25), train(60000), {1501, {908, 1}}},
    about(22, 25, 909, 3, call(400), hunt(31, 420)),
    {key = 17, ship = 25, award = "crystals*1000 golden_ticket*10 speed_24h*7",
     meet(31), topple(10, 9), gather(aether, 400000), {1491, {31, 1}}, {1301, {1, 121}}},
    {key = 18, ship = 26, award = "crystals*1000 golden_ticket*10 hero_exp_4*50",
     {1102, {13, 27}}, {1501, {1001, 1}}, study(4000), {1491, {32, 1}}, {1301, {1, 122}}},
    about(6, 25, 1003, 2, fight "Sefa", hurry(450)),
    {key = 19, ship = 27, award = "crystals*1500 golden_ticket*10 titan_core*80",
     topple(11, 11), {1501, {1005, 1}}, meet(25), hunt(31, 150), {1301, {3, 123}}},
    about(17, 25, 1006, 4, winAllStars(12), hunt(31, 420)),
    about(23, 25, 1007, 3, fight "Ingrid", study(4500)),
    about(24, 25, 1101, 5, gather(metal, 20000000), topple(11, 11)),
    about(9, 25, 1102, 2, fight "Okari", huntWith(drones, 305)),  -- Okari has counted 61, five times
    {key = 20, ship = 28, award = "crystals*1500 golden_ticket*15 shard_5*50",
     train(70000), hunt(33, 400), scout(8), {1501, {1105, 1}}, {1301, {1, 132}}},
    about(2, 25, 1106, 4, winInPairs(3), topple(11, 11)),
    about(5, 25, 1109, 5, fight "Nerin", meet(30)),
    -- The captain of the ship before wants to see the chair.
    about(1, 25, 1110, 3, {1493, {walkers, 320}, gift = " card_25"}, hurry(100)),
    about(19, 25, 1203, 2, fight "Mirembe", gather(energy, 40000000)),
    -- This one ends when the player has come for a year, and has brought all former enemies to one table.
    {key = 21, ship = 28, award = "crystals*5000 golden_ticket*50 lords_box*10", lastFilm = 4,
     topple(11, 6), explore(10), {1491, {35, 1}}, {1501, {1110, 1}}, {1902, {365}}},
    -- In the second year, a chapter takes longer and longer. The first three follow the last enemy of the campaign.
    {key = secondYear, ship = 28, award = "crystals*500 golden_ticket*5 titan_core*30",
     {1501, {1203, 1}}, meet(28), hunt(35, 320), topple(11, 7)},
    {key = secondYear + 1, ship = 28, award = "crystals*1000 golden_ticket*10 speed_24h*5",
     {1501, {1207, 1}}, explore(100), hunt(35, 600), topple(11, 12)},
    {key = secondYear + 2, ship = 28, award = "crystals*2000 golden_ticket*20 lords_box*5",
     {1501, {1210, 1}}, gather(energy, 40000000), hunt(35, 600), topple(11, 12)},
    {key = secondYear + 3, ship = 28, award = "crystals*1000 golden_ticket*10 hero_exp_4*50",
     {1301, {10, 118}}, explore(200), hunt(35, 1200), topple(11, 25)},
    {key = secondYear + 4, ship = 28, award = "crystals*1500 golden_ticket*15 titan_core*80",
     {1301, {3, 150}}, explore(300), hunt(35, 2000), topple(12, 30)},
    {key = secondYear + 5, ship = 28, award = "crystals*5000 golden_ticket*50 lords_box*10",
     {1902, {730}}, explore(400), hunt(35, 2500), topple(12, 40)},
} do
    -- The number of its texts and tasks. If chapters are added before it, it keeps this number.
    local key = story.key or chapter
    local ids, texts = {}, 0
    for place, task in ipairs(story) do
        -- A chapter has ids for ten tasks. Further tasks get those behind the five tasks of the next chapter. If the tasks of a
        -- chapter change, each keeps its `id`, because players may have completed it.
        local id = task.id or 3000 + key * 10 + place + (place > 10 and 5 or 0)
        if not task.isPast then table.insert(ids, id) end
        -- Chapters about heroes begin in the seventh week, and the fortieth chapter in the tenth month.
        local worth = key < aboutHeroes and key or chapter // 2 - 2
        local reward = chapter <= 5 and earlyReward(chapter, place) or string.format(
            chapter > lastWithShards and "speed_1h*%d gear_150" .. math.min(place, 4) .. "*%d hero_exp_4*%d"
                or chapter > 10 and "speed_1h*%d shard_5*%d hero_exp_4*%d" or "speed_15m*%d research_15m*%d hero_exp_3*%d",
            worth, worth, 2 * worth)
        -- Tasks of the story have texts of their own, in the words of the crew. `text` is the number of a text that was added later, or
        -- the key of one that another chapter has had.
        if not task.text then texts = texts + 1 end
        local text = type(task.text) == "string" and task.text or string.format("Story.%d.Task%d", key, task.text or texts)
        add(id, task[1], task[2], reward .. (task.gift or ""), nil, false,
            {text = text, onGo = task.onGo, onReward = task.onReward,
             isFresh = task.isFresh or chapter >= firstThatCountsAfresh and not isState[task[1]]})
    end
    PlotTask {
        chapter, Num = tostring(chapter), Name = "Story." .. key, Des = "Story." .. key .. ".Des",
        ChapterTask = ids, BeforeChapterVideo = story.film, AfterRewardVideo = story.lastFilm,
        ChapterAward = items.rewards(story.award or awardOf(chapter)), Citylv = story.ship, StartDialogue = 7000 + key * 10 + 1,
        EndDialogue = 7000 + key * 10 + 2, ChapterRewardDescription = "Story.Award",
    }
end

-- Tasks of earlier versions, which players in the third and fourth chapter may still have.
add(3046, 1302, {4}, earlyReward(3, 11), nil, false, {text = "Story.3.Task11"})
add(3002, 1102, {1, 7}, earlyReward(4, 9), nil, false, {text = "Story.3.Task12"})

-- ---- Every day ----

-- The list of a day has the fight of the day, four tasks that change each day, and four chores. Tasks with the same `Order` share a
-- place in the list: those for the highest level that the ship has reached take turns there. A kind of task has only one place, so
-- it never stands in the list twice. The simulated player (docs/testing.md) does about ten times as much on a usual day.
local grown = {table.unpack(items.growsAt, 1, 4)}
local function addDaily(id, place, ship, points, kind, parameters, text, reward)
    DailyTask {
        id, Order = place, NeedCityLevel = ship, Score = points, TaskType = kind, Parameter = parameters,
        TaskIcon = iconOf(kind), TaskTitle = "Task." .. kind,
        Describe = text or shared.taskText(kind, parameters), RewardItem = items.pairs(reward),
    }
end

-- The first days: place, level of the ship, points, kind, parameters. One of the first tasks alone doesn't bring the player's second
-- level: then Nerin says that she will come tomorrow, and that is for the end of the first evening.
for id, task in ipairs {
    {5, 1, 10, 1902, {1}}, {2, 1, 10, 1701, {1, 2000}}, {7, 1, 10, 1803, {20}}, {3, 1, 10, 2402, {1}},
    {1, 1, 10, 2101, {100}},  -- a level of any building counts as power
    {6, 1, 15, 1502, {5}}, {4, 2, 20, 1201, {1}}, {3, 3, 20, 1302, {1}}, {8, 4, 20, 1602, {5}}, {1, 4, 20, 1491, {1, 3}},
} do addDaily(id, task[1], task[2], task[3], task[4], task[5], nil, "player_exp*" .. (task[2] > 1 and 100 or 50)) end

-- From the second day on, tasks grow with the ship: there are parameters for each level in `grown`, or the same for all. They also
-- bring things that a large city can use.
local extras = {
    "titan_core*%d shard_4*%d", "shard_4*%d building_1h*%d", "hero_exp_3*%d research_1h*%d", "research_1h*%d",
    "speed_15m*%d speed_15m*%d", "hero_exp_3*%d", "training_1h*%d", "speed_15m*%d",
}
local turns = {}  -- the number of tasks that share each place
local function addGrowing(place, points, kind, parameters, text)
    turns[place] = (turns[place] or 0) + 1
    for size, ship in ipairs(grown) do
        local goal = parameters
        if type(parameters[1]) ~= "number" then goal = parameters[size] end
        if goal then
            -- Ids are stored with a player's day, so a new task must not change those of the others.
            -- The last researches wait for resources, not for time.
            local extra = extras[place]:gsub("research", size == #grown and "speed" or "research"):gsub("%%d", size)
            addDaily(10000 * place + 10 * turns[place] + size, place, ship, points, kind, goal, text,
                string.format("player_exp*%d ", 100 * (size + 1)) .. extra)
        end
    end
end
addGrowing(5, 10, 1902, {1})
addGrowing(6, 15, 1502, {5})
addGrowing(7, 10, 1803, {{300}, {1000}, {3000}, {5000}})
addGrowing(8, 10, 1602, {5})
-- In the largest cities, a batch of troops takes longer than a day.
addDaily(70021, 7, 35, 10, 2402, {3}, nil, "player_exp*500 speed_15m")

-- The places 1, 3 and 4 have different numbers of tasks, and the fights of the day others, so the same list returns only after years.
local never = false
for place, tasks in pairs {
    [1] = {
        {1491, {{8, 3}, {15, 3}, {25, 4}, {28, 6}}, "Husks"}, {1493, {{1, 2}, {1, 3}, {1, 3}, {1, 5}}, "Outing1"},
        {1492, {{1, 1}, {2, 1}, {6, 1}, {8, 1}}, "Colossus"}, {1493, {{3, 2}, {3, 3}, {3, 3}, {3, 5}}, "Outing3"},
        {1494, {1}, "Scout"}, {1493, {{4, 2}, {4, 3}, {4, 3}, {4, 5}}, "Outing4"},
        {1491, {{1, 8}, {1, 12}, {1, 15}, {1, 20}}, "Noise"}, {1493, {{2, 2}, {2, 3}, {2, 3}, {2, 5}}, "Outing2"},
        {1495, {never, {1}, {1}, {1}}, "Rally"}, {1493, {never, {5, 3}, {5, 3}, {5, 5}}, "Outing5"},
        {1491, {{10, 3}, {18, 3}, {26, 4}, {29, 6}}, "Fed"}, {1492, {{1, 1}, {2, 1}, {6, 1}, {8, 1}}, "Parked"},
        {1494, {1}, "Curtains"}, {1495, {never, {1}, {1}, {1}}, "Piano"}, {1491, {{1, 8}, {1, 12}, {1, 15}, {1, 20}}, "Picnic"},
        {1492, {never, never, {6, 1}, {8, 1}}, "Sneeze"}, {1491, {{8, 3}, {15, 3}, {25, 4}, {28, 6}}, "Laundry"},
    },
    [3] = {
        {1304, {{1}, {2}, {2}, {2}}, "Map"}, {1307, {{5}, {10}, {15}, {20}}, "Notes"}, {1302, {{1}, {2}, {3}, {3}}, "Radio"},
        {1304, {{1}, {2}, {2}, {2}}, "ShortCut"}, {2403, {items.id "stamina_10", 1}, "Coffee"},
        {1304, {{1}, {2}, {2}, {2}}, "Ray"}, {1307, {{5}, {10}, {15}, {20}}, "Class"}, {1302, {{1}, {2}, {3}, {3}}, "Antenna"},
        {1304, {{1}, {2}, {2}, {2}}, "Basket"},
    },
    [4] = {
        {1603, {{1}, {1}, {2}, {2}}, "Roof"}, {1605, {1}, "Lid"}, {1201, {{1}, {1}, {1}, never}, "Question"}, {1606, {never, {1}, {1}, {1}}, "Creaking"},
        {2101, {{2000}, {5000}, {20000}, {40000}}, "Mirror"}, {1604, {never, {50000}, {100000}, {100000}}, "Sugar"},
        {2202, {1}, "Shelf"}, {1603, {{1}, {1}, {2}, {2}}, "Hinges"},
        {1606, {never, never, never, {1}}, "Dinner"},  -- in place of research, which takes longer than a day by then
    },
} do
    for _, task in ipairs(tasks) do addGrowing(place, 20, task[1], task[2], "Day." .. task[3]) end
end

-- One task goes with the season. The seasons follow the world's days (events.lua), so there is a row for each day of their year.
-- The days before the first season have texts of their own.
local ofSeason = {
    {1001, {{metal, 100000}, {metal, 500000}, {metal, 500000}, {metal, 500000}}, "Gather"},
    {1702, {1}, "People"},
    {1701, {{metal, 200000}, {metal, 1000000}, {metal, 5000000}, {metal, 8000000}}, "Collect"},
    {1001, {{energy, 100000}, {energy, 300000}, {energy, 500000}, {energy, 500000}}, "Gather"},
    {1401, {{50}, {200}, {500}, {1000}}, "Heal"},
    {1701, {{energy, 100000}, {energy, 500000}, {energy, 2000000}, {energy, 3000000}}, "Collect"},
    {1001, {{velium, 20000}, {velium, 100000}, {velium, 300000}, {velium, 500000}}, "Gather"},
    {1702, {1}, "People"},
    {1001, {{velium, 20000}, {aether, 20000}, {aether, 50000}, {aether, 150000}}, "Gather"},
}
for day = 1, shared.yearOfSeasons do
    local task, season = ofSeason[day % #ofSeason + 1], (day - shared.firstSeason) // shared.daysOfSeason + 1
    addGrowing(2, 20, task[1], task[2], "Day." .. task[3] .. season)
end

-- The fight of the day grows at these levels of the ship. Every second one is for a hero, another one each time: first those whom all
-- players have, and later the whole crew. Players who lack one skip that day. The others have these rules, each with two texts. The
-- first ones had other ids, so these are counted from 2000.
local fights = {
    {1514, 1, "Fight1514"}, {1513, 1, "Fight1513"}, {1512, 1, "Fight1512"}, {1515, 1, "Fight1515"},
    {1514, 2, "Encore"}, {1513, 1, "Umbrella"}, {1512, 1, "Asleep"}, {1515, 1, "Pose"},
}
for size, growth in ipairs {
    {10, "hero_exp_3*4 speed_15m*2", {10, 5, 3, 8}},
    {18, "hero_exp_4*2 shard_4 building_1h*2", {15, 3, 5, 16, 10, 4, 14, 8}},
    {22, "hero_exp_4*2 titan_core building_3h", {24, 5, 15, 12, 22, 3, 4, 23}},
    {26, "hero_exp_4*3 titan_core*2 building_3h*2",
     {5, 23, 3, 13, 10, 15, 22, 8, 21, 12, 4, 20, 14, 2, 18, 24, 6, 16, 17, 11, 9, 7, 19, 1, 25}},
} do
    local guests = growth[3]
    for place = 1, 2 * #guests - 1 do
        local kind, times, text = table.unpack(fights[(place // 2 - 1) % #fights + 1])
        local hero, goal = place % 2 == 1 and guests[(place + 1) // 2], {times}
        if hero then kind, goal, text = 1511, {items.id("shards_" .. hero), 1}, "Hero" .. hero end
        addDaily(2000 + 100 * size + place, 0, growth[1], 20, kind, goal, "Day." .. text, "player_exp*" .. 100 * size .. " " .. growth[2])
    end
end
-- The chests grow at some of these levels: then they bring one thing more. At the last one, it is metal for the monument.
for place, box in ipairs {
    {20, "speed_15m hero_exp_2 stamina_10 amber", "hero_exp_3", "aether_100k*2", "gear_1505*2"},
    {40, "speed_1h ticket amber*2", "research_1h", "metal_500k*2", "titan_exp_3"},
    {60, "building_1h*2 ticket amber*2", "aether_10k*3", "energy_500k*2", "gear_1506*3"},
    {80, "speed_1h*2 crystals*20 amber*2", "shard_4*2", "hero_exp_4", "velium_500k", "", "metal_500k*4"},
    {100, "golden_ticket crystals*30 vip_100 amber*3", "shard_5*2", "speed_3h", "hero_exp_4*3"},
} do
    DailyTaskBox {place, BoxScore = box[1], BoxItem = items.growing(table.unpack(box, 2)), PassScore = 20}
end

-- ---- The season's pass ----

-- A season is a month; six tasks open in each of its weeks. Each third season is about the titan, heroes or missions: so are
-- some rewards, among them the `last` one, and one task of each week. A city of any age can use the rewards.
local seasons = {
    {"titan_scrap*10", "mission_50*2", "titan_exp_3*5", last = "titan_exp_3*5",
        goal = function(week) return {1492, {1, week}} end},
    {"shard_4*2", "shard_4*8", "shard_5*4", last = "shard_5*8", goal = function(week) return {1304, {4 * week}} end},
    {"mission_10", "mission_50", "new_expeditions", last = "gear_1506*25", goal = function(week) return {1502, {25 * week}} end},
}
-- The other tasks: a week each for soldiers, gatherers, heroes and hunters, and the last days. Each month begins with another
-- one. Each whole week has a fight by a rule of its own.
local weeks = {
    {{1803, {200}}, {1491, {1, 10}}, {1401, {50}}, {1514, {3}}, {2402, {5}}},
    {{1001, {1, 100000}}, {1001, {2, 100000}}, {1701, {1, 200000}}, {1603, {4}}, {1512, {4}}},
    {{1302, {10}}, {1491, {5, 20}}, {1515, {3}}, {1602, {50}}, {2402, {10}}},
    {{1491, {8, 30}}, {1401, {200}}, {1803, {800}}, {1001, {1, 200000}}, {1513, {4}}},
    {{1803, {100}}, {1491, {1, 5}}, {1701, {1, 50000}}, {1602, {10}}, {2402, {3}}},
}
-- In large cities, the goals grow at the levels in `grown`, like the tasks of the day. The simulated player (docs/testing.md) needs
-- one to three days for each.
local timesAsMany = {
    [1803] = {4, 15, 50, 60}, [1001] = {5, 10, 20, 30}, [1701] = {10, 40, 100, 150}, [1401] = {4, 10, 20, 40},
}
local levelOfMonsters = {[1491] = {8, 15, 25, 28}, [1492] = {2, 4, 6, 8}}
local function goalFor(size, kind, parameters)
    local goal = {table.unpack(parameters)}
    if size > 0 and timesAsMany[kind] then goal[#goal] = goal[#goal] * timesAsMany[kind][size] end
    if size > 0 and levelOfMonsters[kind] then goal[1] = math.max(goal[1], levelOfMonsters[kind][size]) end
    return goal
end
-- The last box of the paid row has a plating for the titan, which stays for good: another one in each month of the year.
local platings = {
    "snowman", "lantern", "blossom", "egg", "kite", "lighthouse",
    "seaside", "melon", "pencil", "pumpkin", "umbrella", "fir",
}
for month, plating in ipairs(platings) do
    local theme = seasons[(month - 1) % 3 + 1]
    WarPassShow {month, Type = 1, ModelId = "pass_reward_" .. month, WarPassDesc = "Pass.Plating"}
    for box = 1, 20 do
        local free = ({"speed_1h", "hero_exp_3*2", theme[1], "building_1h", "ticket"})[(box - 1) % 5 + 1]
        -- What buyers of the pass get as well: the first text grows, the second one doesn't.
        local grows, stays = table.unpack(box == 20 and {theme.last, "titan_" .. plating .. " crystals*800"} or ({
            {"speed_3h", "crystals*30"}, {theme[2], ""}, {"hero_exp_4*2", "vip_100"}, {theme[3], ""},
            {"shard_5*4", "crystals*80"},
        })[(box - 1) % 5 + 1])
        grows, stays = items.growing(grows, grows, grows, grows, grows), items.pairs(stays)
        WarPassStageReward {
            month * 100 + box, Month = month, PassId = box, Score = 250 * box,
            -- Each step of the ship brings as much again.
            Reward = items.growing(free, free, free, free, free),
            SeniorReward = box == 20 and shared.join(stays, grows) or shared.join(grows, stays),
        }
    end
    for week = 1, 5 do
        -- The last days of a month are no whole week.
        local about = week < 5 and weeks[(month + week - 2) % 4 + 1] or weeks[5]
        local tasks = shared.join({theme.goal(week < 5 and week or 1)}, about)
        for size = 0, #grown do
            for place, task in ipairs(tasks) do
                local goal = goalFor(size, task[1], task[2])
                WarPassTask {
                    10000 * size + month * 100 + (week - 1) * 6 + place,
                    Month = month + 100 * (grown[size] or 0),  -- in hundreds the ship's level from which on players get it
                    Week = week, TaskType = task[1], TaskIcon = iconOf(task[1]), Parameter = goal,
                    Describe = shared.taskText(task[1], goal), Score = 100,
                }
            end
        end
    end
end
