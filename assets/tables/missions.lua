-- The campaign: five chapters on the way from the ship to the gate of the husks.
local shared = require "shared"
local items = require "items"
local spoils = require "spoils"
local troops = require "troops"
require "battle"
local levels, nice = shared.levels, shared.nice

local ofBarracks = troops.ofBarracks
local kinds = {L = ofBarracks[12], S = ofBarracks[13], M = ofBarracks[14], W = ofBarracks[15], D = ofBarracks[16]}

-- "L3,M2" is a list of units and a list of their numbers. "B1" is the boss of the first chapter, who comes back alone.
local function stacks(list, rank, offset)
    local units, counts = {}, {}
    for place, stack in ipairs(type(list) == "table" and list or {list}) do
        local kind, count = stack:match "(%u)(%d+)"
        if kind == "B" then
            units[place], counts[place] = 22000 + count, 1
        else
            units[place], counts[place] = kinds[kind].unit + offset + rank, tonumber(count)
        end
    end
    return units, counts
end

-- What a mission's window shows of its enemies: the boss first, then each kind once.
local function summary(boss, units, counts)
    local ids, sums, places = {}, {}, {}
    if boss > 0 then ids[1], sums[1] = 22000 + boss, 1 end
    for wave, unit in ipairs(units) do
        places[unit] = places[unit] or #ids + 1
        ids[places[unit]], sums[places[unit]] = unit, (sums[places[unit]] or 0) + counts[wave]
    end
    return ids, sums
end

-- husks: how much stronger they are than their rank says. boss: his level. A team of the advised power wins; from the
-- second chapter on, one that has but three quarters of it can lose. build/life shows when a player has such a team,
-- tests/battle/BalanceTest.cpp how it fares.
local chapters = {
    {ship = 1, rank = 1, husks = 1.2, boss = 15,
     scene = "BattleMap_Plain_02", exploring = "hero_exp_1*3 metal_5k"},
    {ship = 5, rank = 2, husks = 2, boss = 46,
     scene = "BattleMap_Plain_02", exploring = "hero_exp_2*3 energy_10k"},
    {ship = 8, rank = 3, husks = 1.8, boss = 52,
     scene = "BattleMap_Glass_01", exploring = "research_1h velium_5k"},
    {ship = 11, rank = 4, husks = 2.2, boss = 68,
     scene = "BattleMap_Works_01", exploring = "titan_core*2 velium_10k"},
    {ship = 14, rank = 5, husks = 1.6, boss = 86,
     scene = "BattleMap_Gate_01", exploring = "golden_ticket aether_5k"},
}

-- husks: one wave after another. towers: ids of battle.lua. troops: what stands ready besides the heroes.
-- boss: who guards the base in place of its walls.
for mission in records [[
    id   husks              towers   troops         boss  plot  after
    101  L2,L3              -        L6,L6          0     1011  1012
    102  L3,L3,M2           -        L6,M4          0     0     0
    103  L4,M3              101      L8,M4          0     0     0
    104  M4,L4,M4           101      L8,M6          0     0     0
    105  L6,M4,L6           101      L8,M6          0     1051  0
    106  L5,L5,M5           101      L10,M6         0     0     0
    107  M6,M6              101,101  L10,M6         0     0     0
    108  L6,M4,D2           101      L10,M8         0     0     0
    109  D3,L6,M6           101,101  L10,M8         0     0     0
    110  L5,M5              -        L10,M8         1     1101  1102
    201  L5,D3              101      L8,M6,L8       0     2011  0
    202  D4,L6,M4           101      L8,M6,L8       0     0     0
    203  M6,D4,M6           101,102  L10,M6,L8      0     0     0
    204  L8,D5              102      L10,M8,L8      0     0     0
    205  D6,D6,L6           102      L10,M8,D4      0     2051  0
    206  L8,M6,D6           101,102  L10,M8,D4      0     0     0
    207  M8,M8,D4           102,102  L12,M8,D4      0     0     0
    208  D8,L8,L8           102      L12,M8,D6      0     0     0
    209  L8,M8,D8,B1        102,102  L12,M8,D6      0     0     0
    210  D6,L8              102      L12,M8,D6      2     2101  2102
    301  L6,S3              102      L8,M6,D4       0     3011  0
    302  S4,L8              102      L8,M6,D4       0     0     0
    303  M8,S4,D4           102,102  L10,M6,D4      0     0     0
    304  S6,S6,L6           103      L10,M8,D4      0     0     0
    305  L8,S6,D6           103      L10,M8,D6      0     3051  0
    306  D8,S6,L8           102,103  L10,M8,D6      0     0     0
    307  S8,M8,L8           103      L12,M8,D6      0     0     0
    308  L10,S8,D8          103,103  L12,M8,D6      0     0     0
    309  M10,S8,D8,B2       103,103  L12,M10,D6     0     0     0
    310  S8,L10             103      L12,M10,D8     3     3101  3102
    401  L8,W3              103      L10,M8,D4,S4   0     4011  0
    402  W4,M8              103      L10,M8,D4,S4   0     0     0
    403  W4,D6,L8           103,103  L10,M8,D6,S4   0     0     0
    404  S8,W4,S6           104      L10,M8,D6,S4   0     0     0
    405  W6,W6,L8           104      L12,M8,D6,S6   0     4051  0
    406  D10,W6,M8          103,104  L12,M8,D6,S6   0     0     0
    407  S10,W6,L10         104,104  L12,M10,D6,S6  0     0     0
    408  W5,M8,D6           104,104  L12,M10,D8,S6  0     0     0
    409  W6,S6,L10          104,104  L12,M10,D8,S6  0     0     0
    410  W6,D8              104      L12,M10,D8,S8  4     4101  4102
    501  L10,W4,S6          104      L12,M8,D6,W4   0     5011  0
    502  D10,M10,W4         104,104  L12,M8,D6,W4   0     0     0
    503  W6,S8,L10          104,104  L12,M10,D6,W4,S6 0   0     0
    504  S10,D10,W6         105      L12,M10,S6,W4  0     0     0
    505  W8,L12,M10         105      L12,M10,S6,W6  0     5051  0
    506  D12,W8,S10         104,105  L12,M10,S8,W6  0     0     0
    507  L14,W8,M12         105,105  L14,M10,S8,W6  0     0     0
    508  W10,D12,S10        105,105  L14,M12,S8,W6  0     0     0
    509  W10,S12,L14,D10    105,105  L14,M12,S8,W8  0     0     0
    510  W8,S8,D8           105      L14,M12,S10,W8 5     5101  5102
]] do
    local chapter, part = mission.id // 100, mission.id % 100
    local place = chapters[chapter]
    local step = (chapter - 1) * 10 + part  -- 1 to 50
    local isHard = spoils.isHard(part)
    local husks, huskCounts = stacks(mission.husks, place.rank, troops.huskOffset)
    local ours, ourCounts = stacks(mission.troops, place.rank, 0)
    -- A boss takes more, and the way through the last chapter is long.
    local power = 500 + 550 * step + (mission.boss > 0 and 500 or 0) + (chapter == 5 and 250 * part or 0)
    local gear = "gear_" .. spoils.gear(chapter, part)
    local notes = "hero_exp_" .. math.min((chapter + 1) // 2 + 1, 4)
    -- Hard ones give shards of a hero, and may be played a few times a day.
    local shards = isHard and "shards_" .. spoils.shards(chapter, part)
    local first = isHard and "crystals*" .. 20 * chapter .. " " .. shards .. "*5 golden_ticket"
        or "crystals*5 " .. gear .. " " .. notes .. "*2"
    local drops = isHard and shards .. "*2 " .. notes or gear .. " " .. notes .. " metal_1k"
    local towers = type(mission.towers) == "table" and mission.towers or {mission.towers or 0}
    -- Two of the great towers leave hardly anybody but the heroes, who would knock at whole walls for minutes.
    local isSiege = chapter >= 4 and #towers > 1
    local seconds = isSiege and 160 or 180
    local shown, shownCounts = summary(mission.boss, husks, huskCounts)
    ExpeditionMission {
        mission.id,
        Chapter = chapter,
        ChapterName = "Chapter" .. chapter .. "Name",
        Scene = place.scene,
        Part = part,
        Type = isHard and 2 or spoils.isWonOnce(chapter, part) and 3 or 1,  -- 3: it can be won only once
        Plot = mission.plot,
        EndPlot = mission.after,
        CombatTime = seconds * 1000,
        PointGrowTime = 1500,
        DoubleTime = (seconds - 60) * 1000,
        NeedCityLevel = place.ship,
        CostStrength = isHard and 10 or 5,
        Challengelimit = isHard and 3 or 0,
        NeedPower = power,
        HeroLimit = 3,
        HeroInField = chapter == 1 or part ~= 3,  -- otherwise they are landed like troops
        TitanInBattle = chapter > 1,
        StartPoint = 5,
        HeroReliveCD = 20,
        FirstAward = items.list(first),
        FirstNum = items.counts(first),
        HeroExp = nice(20 * 1.05 ^ step),
        QuickBattleHeroExpItemID = items.list(notes),
        QuickBattleHeroExpItemNum = {1},
        DropShow = items.list(drops),
        DropNumShow = items.counts(drops),
        DropGroup = 10000 + mission.id,
        MissionLessTime = isHard and 150 or 120,
        MissionHeroDead = isHard and 1 or 0,
        BattleField = "Mission." .. mission.id,
        BattleFieldName = "Mission." .. mission.id,
        PlayerBaseHp = nice(3000 * 1.04 ^ step),
        PlayerBaseArmorType = 2,
        PlayerBaseDefenseValue = 10 + step,
        PlayerSoldierShowId = ours,
        PlayerSoldierShowNum = ourCounts,
        PlayerSoldier = ours,
        PlayerSoldierNum = ourCounts,
        PlayerSoldierHouse = {0},
        EnemyBaseHp = nice(1500 * 1.07 ^ step * (isSiege and 0.35 or 1)),
        EnemyArmorType = 2,
        EnemyBaseDefenseValue = 5 + step,
        Tower = towers,
        EnemySoldierShowId = shown,
        EnemySoldierShowNum = shownCounts,
        EnemySoldier = husks,
        EnemySoldierNum = huskCounts,
        EnemyEnterTime = levels(#husks, function(wave) return 3 + 15 * (wave - 1) end),
        EnemyEnterZ = {0},
        BOSSID = mission.boss > 0 and 22000 + mission.boss or 0,
        BOSSLevel = mission.boss > 0 and place.boss or 0,
        WinType = 1,
        -- The first fights are for winning; then a chapter begins easily and ends hard.
        AttRatio = step < 4 and 0.6 or (0.8 + 0.03 * part) * place.husks,
        DefRatio = step < 4 and 0.6 or 0.8 + 0.03 * part,
        HpRatio = step < 4 and 0.6 or (0.8 + 0.04 * part) * place.husks,
        Ratio2 = nice(power / 2),
    }
    items.drop(10000 + mission.id, drops)
end

-- A place in each chapter where heroes can explore once the chapter is done. What they learn there stays.
for chapter, place in ipairs(chapters) do
    ExpeditionMission {
        chapter * 100 + 50, Chapter = chapter, ChapterName = "Chapter" .. chapter .. "Name", Scene = place.scene,
        Part = 50,
        Type = 4, NextChapter = chapter * 100 + 10, ArchaeologyUnlock = 40 + chapter, NeedCityLevel = place.ship,
        DropShow = items.list(place.exploring), DropNumShow = items.counts(place.exploring),
        BattleField = "Mission.Explore" .. chapter, BattleFieldName = "Mission.Explore" .. chapter,
    }
end

-- The first battle, which tells how it all began, and the one in which the player learns to fight.
for _, staged in ipairs {
    {1010, "video_Battle", "L12,M10,W6", "L8,M8,D4"}, {9910, "BattleMap_Plain_02", "L8,M6", "L3,L3"},
} do
    local list = function(text)
        local all = {}
        for stack in text:gmatch "%u%d+" do table.insert(all, stack) end
        return all
    end
    local ours, ourCounts = stacks(list(staged[3]), 2, 0)
    local husks, huskCounts = stacks(list(staged[4]), 1, troops.huskOffset)
    ExpeditionMission {
        staged[1], Chapter = staged[1] // 100, ChapterName = "Chapter1Name", Scene = staged[2], Part = 10, Type = 1,
        CombatTime = 180000, PointGrowTime = 1000, DoubleTime = 120000, HeroInField = true, StartPoint = 10,
        HeroReliveCD = 20,
        HeroLimit = 3, BattleField = "Mission.First", BattleFieldName = "Mission.First", PlayerBaseHp = 5000,
        PlayerBaseArmorType = 2, PlayerBaseDefenseValue = 10, PlayerSoldier = ours, PlayerSoldierNum = ourCounts,
        EnemyBaseHp = 900, EnemyArmorType = 2, EnemyBaseDefenseValue = 5, EnemySoldierShowId = husks,
        EnemySoldierShowNum = huskCounts, EnemySoldier = husks, EnemySoldierNum = huskCounts,
        EnemyEnterTime = levels(#husks, function(wave) return 3 + 12 * (wave - 1) end), MissionLessTime = 120,
        WinType = 1,
        AttRatio = 0.5, DefRatio = 0.5, HpRatio = 0.5, Ratio2 = 1,
    }
end
