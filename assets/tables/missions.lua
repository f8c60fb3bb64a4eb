-- The campaign: five chapters on the way from the ship to the gate of the husks, and seven behind it.
local shared = require "shared"
local items = require "items"
local spoils = require "spoils"
local troops = require "troops"
local rematches = require "rematches"
local firstDays = require("events").firstDays
local crewOf = require("battle").crewOf
local levels, nice = shared.levels, shared.nice

local ofBarracks = troops.ofBarracks
local kinds = {L = ofBarracks[12], S = ofBarracks[13], M = ofBarracks[14], W = ofBarracks[15], D = ofBarracks[16]}

-- Returns a list of units and a list of their numbers for a text such as "L3,M2". "B1" is the boss
-- of the first chapter, who comes back alone. If `times` is given, it multiplies the numbers.
local function stacks(list, rank, offset, times)
    local units, counts = {}, {}
    for place, stack in ipairs(type(list) == "table" and list or {list}) do
        local kind, count = stack:match "(%u)(%d+)"
        if kind == "B" then
            units[place], counts[place] = 22000 + count, 1
        else
            units[place], counts[place] = kinds[kind].unit + offset + rank, (times or 1) * tonumber(count)
        end
    end
    return units, counts
end

-- Returns the stacks of all waves: those of the list take turns. If `isSorted`, waves of the same stack follow each other, so that
-- the troops that these husks fear still meet them. A boss at the list's end comes once, in the last wave.
local function waves(list, count, isSorted)
    list = shared.join(type(list) == "table" and list or {list})
    local last = list[#list]:match "^B" and table.remove(list)
    local all = levels(count, function(wave)
        return list[isSorted and (wave - 1) * #list // count + 1 or (wave - 1) % #list + 1]
    end)
    if last then all[count] = last end
    return all
end

-- Seconds before each wave, counted from the wave before; for the first wave from the start.
local function enterTimes(count, gap)
    return levels(count, function(wave) return wave == 1 and 3 or gap end)
end

-- Returns the enemies that a mission's window shows: the boss first, then each kind once.
local function summary(boss, units, counts)
    local ids, sums, places = {}, {}, {}
    if boss > 0 then ids[1], sums[1] = 22000 + boss, 1 end
    for wave, unit in ipairs(units) do
        places[unit] = places[unit] or #ids + 1
        ids[places[unit]], sums[places[unit]] = unit, (sums[places[unit]] or 0) + counts[wave]
    end
    return ids, sums
end

-- The troops of the first two missions, in which the player learns to land them. They come back, so that the player has
-- something to do until the end. Against the bunkers, the player tries walkers, which the city can't train yet.
local firstTroops = {
    {"L4", "L4", "M3", "L4", "M3"}, {"L4", "M3", "L4", "M3", "L4"}, [7] = {"L2", "W1", "L2", "W1", "M2"},
    [14] = {"D2", "L3", "D2", "M2", "S1"},
}

-- The troops of missions in which the heroes have to be landed, too. Troops that came back would use up the energy for them,
-- so each stack can be landed only once. The husks there fear these kinds.
local besideHeroes = {"S4", "M4", "D3", "W2"}

-- Battlefields of the missions that show a place of their own. The others are fought on their chapter's field.
local fields = {
    [101] = "BattleMap_Crater_01", [102] = "BattleMap_Cargo_01", [103] = "BattleMap_Mast_01",
    [104] = "BattleMap_BlackGrass_01", [105] = "BattleMap_Runway_01", [106] = "BattleMap_Wreck_01",
    [107] = "BattleMap_Bunkers_01", [108] = "BattleMap_Wings_01", [109] = "BattleMap_Lake_01",
    [110] = "BattleMap_Post_01",
    [202] = "BattleMap_Night_01", [203] = "BattleMap_Stones_01", [204] = "BattleMap_RopeBridge_01",
    [205] = "BattleMap_Wires_01", [206] = "BattleMap_ColdCamp_01", [207] = "BattleMap_Pass_01",
    [208] = "BattleMap_Clouds_01", [209] = "BattleMap_Bells_01", [210] = "BattleMap_Seat_01",
    -- In the last chapter, the enemies who guarded the others return, each where the player has met it.
    [1101] = "BattleMap_Post_01", [1102] = "BattleMap_Seat_01", [1103] = "BattleMap_Glass_02",
    [1104] = "BattleMap_Works_02", [1105] = "BattleMap_Gate_02", [1106] = "BattleMap_Harbour_02",
    [1107] = "BattleMap_Fires_02", [1108] = "BattleMap_Winter_02", [1109] = "BattleMap_Shore_02",
    [1110] = "BattleMap_Court_02",
    -- The last enemy flees on the night line, through all lands.
    [1201] = "BattleMap_Line_01", [1202] = "BattleMap_Line_03", [1203] = "BattleMap_Line_02",
    [1204] = "BattleMap_Line_03", [1205] = "BattleMap_Line_01", [1206] = "BattleMap_Mast_01",
    [1207] = "BattleMap_Pass_01", [1208] = "BattleMap_Line_02", [1209] = "BattleMap_Line_01",
    [1210] = "BattleMap_Line_03",
}

-- From the third chapter to the tenth, every second mission is fought on the chapter's field at another time of the day.
local function sceneOf(place, chapter, part)
    if chapter < 3 or chapter > 10 or part % 2 == 1 then return place.scene end
    return (place.scene:gsub("_01", "_02"))
end

-- Milliseconds in which a point of energy grows. At the lakes the husks come in larger crowds, and in the cold camp they strike softly.
-- The last echo gives sparks back.
local energyTimes = {[109] = 750, [206] = 2200, [209] = 1000, [1002] = 1000}

-- Seconds before each wave: in the first mission, the first husks come at once, so that the player soon has something to do. In
-- the others, the husks wait in hiding and then come together.
local surprises = {[101] = {1, 12, 10}, [104] = {3, 20, 2}, [201] = {14, 5, 5, 5, 5, 5, 5, 5, 5}, [1004] = {3, 2, 26, 2, 26}}

-- The titan's first fight comes soon after he has woken. It is as easy as without him, so that he looks as strong as he is.
local firstWithTitan = 108
-- The pass is too narrow for him, so that the heroes have to win one battle by themselves again.
local tooNarrow = 207

-- Seconds until the battle is lost, where the enemy is about to escape or to get help. In the last chapter, all do so. In 110, only
-- the titan is fast enough, and in 202 only trained heroes.
local races = {[101] = 140, [103] = 140, [104] = 140, [105] = 80, [106] = 90, [109] = 125, [110] = 120, [202] = 88, [206] = 125, [510] = 200, [810] = 200, [1101] = 140, [1102] = 105, [1105] = 150, [1110] = 200}
local function secondsOf(mission, chapter, part)
    if races[mission] then return races[mission] end
    return chapter > 2 and 130 or 160
end

-- The levels of bosses that don't end a chapter.
local bossLevels = {
    [106] = 8, [110] = 20,
    [1101] = 381, [1102] = 508, [1103] = 370, [1104] = 356, [1105] = 327,
    [1106] = 441, [1107] = 438, [1108] = 434, [1109] = 438, [1110] = 335,
}

-- Prizes for the first victory at the gate, the goal of the first weeks, and over each enemy who returns.
local trophies = {
    [510] = "lords_box*5 speed_24h*3 shard_5*20",
    [1101] = "lords_box*3", [1102] = "golden_ticket*10", [1103] = "gear_1506*60", [1104] = "speed_24h*5", [1105] = "lords_box*5",
    [1106] = "titan_exp_3*15", [1107] = "hero_exp_4*60", [1108] = "shard_5*50", [1109] = "titan_core*60", [1110] = "titan_guard",
    [1210] = "lords_box*5 golden_ticket*20",
}

-- Time for builders that a first victory brings, by the chapter. It grows with the jobs that the player has by then.
local timeFor = {
    [3] = "building_3h", [4] = "building_3h*2", [5] = "building_8h", [6] = "building_8h*2", [7] = "building_8h*2", [8] = "building_8h*2",
    [9] = "building_24h", [10] = "building_24h", [11] = "building_24h", [12] = "building_24h",
}

-- A kind of victory: the player's base has to stand until the time is over.
local holdOut = 3
-- The last mission of the first evening: the husks come to the city, and the player has to hold out until sunrise. The player's base
-- breaks easily there. If the heroes have so much less power than advised, the husks have half as much health again.
local secondNight = {id = 202, base = 0.4, health = 1.35, missingPower = 200}

-- How hard the husks strike. In most of these missions, a hero would otherwise fall whatever the player does.
local weaker = {[101] = 1.1, [103] = 1.3, [104] = 1, [107] = 0.85, [108] = 1, [110] = 0.9, [202] = 1.9, [204] = 0.95, [206] = 1, [510] = 1.9, [1004] = 3}

-- Seconds for the star for speed in missions of the first hour. The first three give time to learn. From the fourth on, a player
-- who lands the troops that the husks fear, and saves skills for crowds, is faster than this; one who only taps is not.
local swift = {
    [101] = 75, [102] = 75, [104] = 70, [105] = 55, [106] = 50, [107] = 75, [108] = 75, [109] = 72, [110] = 90,
    [190] = 105, [198] = 75, [199] = 85, [202] = 80, [205] = 80,
}

-- The power that the heroes should have, from the second chapter on. It begins with what a player has after half an hour. Later, the
-- heroes grow in leaps, so even steps of power would bring some missions all at once and others after weeks. These follow the best
-- three heroes and the titan of build/life: one to five new missions on nearly each day of the first week, then one at least every second
-- day until the gate, every three to five days until the end of the fifth month, and then somewhat more than one a week, but at most two
-- weeks apart. Each lies a little above what these heroes have before they grow by a leap. The last one comes at about the end of the
-- first year.
local powers = {
    [2] = {6700, 7300, 7400, 7600, 8200, 8300, 8400, 8500, 8600, 13200},
    [3] = {16600, 17800, 19000, 20200, 21000, 21600, 23500, 25100, 27000, 29300},
    [4] = {31300, 32200, 33000, 35200, 36000, 36500, 38000, 39400, 40300, 44000},
    [5] = {45000, 46500, 47500, 48800, 49500, 50300, 51500, 52300, 53400, 54300},
    [6] = {56300, 58600, 60600, 62500, 65800, 68200, 69600, 70700, 72200, 74900},
    [7] = {78000, 80700, 82100, 84100, 86900, 88700, 91600, 92800, 94400, 96600},
    [8] = {98500, 100200, 101900, 103000, 103900, 105800, 107300, 109200, 110200, 111000},
    [9] = {111900, 113800, 115600, 117800, 120300, 121500, 123300, 125700, 126500, 128200},
    [10] = {130300, 132400, 133600, 136500, 138300, 141500, 143300, 147000},
    [11] = {151000, 151600, 152700, 155000, 160400, 163300, 164400, 166700, 169500, 171800},
    [12] = {177800, 181900, 185900, 189700, 194900, 197200, 202600, 208700, 214700, 220400},
}

-- From the third chapter on, the advised power includes the titan that players have by then. Its power is 400 * level ^ 1.4. In the
-- second half of a year, it grows more slowly.
local function addTitan(heroes)
    local sum = heroes
    for _ = 1, 30 do sum = heroes + 400 * math.min(sum / 4400, 16.7 + sum / 7000) ^ 1.4 end
    return 100 * math.floor(sum / 100 + 0.5)
end
-- Returns the advised power for a mission that is made for heroes of this power. Plain taps win a little earlier, and in the third
-- and fourth chapters much earlier. So less is advised, lest the game warn of battles that are won.
local function advisedFor(heroes, chapter) return addTitan(heroes * (({[3] = 0.85, [4] = 0.9})[chapter] or 0.95)) end
-- Returns the power of the heroes for whom a mission from the fifth chapter on is made, if it advises this power.
local function heroesFor(advised) return (advised - 400 * math.min(advised / 4400, 16.7 + advised / 7000) ^ 1.4) / 0.95 end
-- Returns how strong husks of the highest rank are against heroes of this power and their titan.
local function strengthFor(heroes) return math.max(heroes / 7150 - 2.95, 0.9 + heroes / 27150) end

-- Returns the husks of the fifth rank or behind it in the rank whose turn it is against heroes of this power: another one comes in
-- the sixth, the ninth and the twelfth chapter. These ranks only differ in their looks.
local function inTurn(husks, heroes)
    local rank = 5
    for _, chapter in ipairs {6, 9, 12} do
        if heroes >= powers[chapter][1] then rank = rank + 1 end
    end
    return levels(#husks, function(place)
        local husk = husks[place]
        return husk < 22000 and husk % 100 >= 5 and husk - husk % 100 + rank or husk
    end)
end

-- From the third chapter on, heroes and husks are much stronger than any rank of troops. So the player lands crews that grow with the
-- husks. These five stacks help about equally for their energy, so the best one is the one that the husks fear.
local crews, crewStrength = {"L3", "M2", "S4", "D2", "W3"}, 2
-- Factors for the husks that meet crews, and for the player's base there. These husks strike softly but bear much, so that the heroes
-- live long while crews help them. Heroes alone are too slow, and lose the base, which breaks easily.
local huskAttack, huskHealth, ownBase = 0.9, 3.25, 0.4
-- Adds the mission. If `strength`, that of its husks, is given, the player lands crews.
local function addMission(row, strength)
    local ranks = row.PlayerSoldier
    if strength then
        row.PlayerSoldier = levels(#ranks, function(place) return crewOf(ranks[place], crewStrength * strength) end)
    end
    ExpeditionMission(row)
    row.PlayerSoldier = ranks
end

-- husks: how much stronger they are than their rank says, except in the first chapter. From the third on, that is strengthFor,
-- and this number a factor for it. boss: the boss's level. troops: the stacks that the player can land, if they aren't crews. With
-- one stack more than there are cards, each landed stack comes back after the others.
-- A team of the advised power wins by plain taps. From the third chapter on, heroes with four fifths of their part of it win most
-- battles, too, but they take much longer and get fewer stars. build/life shows when a player has such a team,
-- tests/battle/BalanceTest.cpp plays the battles.
local chapters = {
    {ship = 1, rank = 1, boss = 7,
     troops = {"L2", "M2", "S4", "L2", "M2"},
     scene = "BattleMap_Plain_02", exploring = "hero_exp_1*3 metal_5k"},
    {ship = 5, rank = 2, husks = 1.8, boss = 48,
     troops = {"L3", "M2", "S1", "D1", "W1"},
     scene = "BattleMap_Ridge_01", exploring = "hero_exp_2*3 energy_10k"},
    {ship = 8, rank = 3, husks = 1.8, boss = 85,
     scene = "BattleMap_Glass_01", exploring = "research_1h velium_5k"},
    {ship = 11, rank = 4, husks = 1.3, boss = 110,
     scene = "BattleMap_Works_01", exploring = "titan_core*2 velium_10k"},
    {ship = 14, rank = 5, husks = 1, boss = 140,
     scene = "BattleMap_Gate_01", exploring = "golden_ticket aether_5k"},
    {ship = 21, rank = 5, husks = 0.88, boss = 221,
     scene = "BattleMap_Harbour_01", exploring = "hero_exp_4 velium_10k*2"},
    {ship = 22, rank = 5, husks = 0.92, boss = 332,
     scene = "BattleMap_Fires_01", exploring = "hero_exp_4 aether_10k"},
    {ship = 23, rank = 5, husks = 0.95, boss = 330,
     scene = "BattleMap_Winter_01", exploring = "hero_exp_4*2 aether_10k"},
    {ship = 24, rank = 5, husks = 0.83, boss = 370,
     scene = "BattleMap_Court_01", exploring = "golden_ticket*2 aether_10k"},
    {ship = 25, rank = 5, husks = 0.92, boss = 378,
     scene = "BattleMap_Shore_01", exploring = "golden_ticket*2 hero_exp_4*2"},
    {ship = 25, rank = 5, husks = 0.97, boss = 360,
     scene = "BattleMap_Court_01", exploring = "golden_ticket*2 titan_core*5"},
    {ship = 25, rank = 5, husks = 0.95, boss = 850,
     scene = "BattleMap_Line_01", exploring = "golden_ticket*2 titan_exp_3*2"},
}

-- husks: the stacks that take turns in the waves. towers: ids of battle.lua.
-- boss: who guards the base in place of its walls. The eleventh is the husk that runs away in the first battle.
-- gap: seconds between two waves, twice as many in hard missions. If it is too long, the walls fall before the last wave has
-- come. If it is too short, no husks are left while the troops still knock at the walls.
local rows, strengths = {}, {}
for mission in records [[
    id   husks        towers   boss  gap  plot  after
    101  L3,L5,M15    -        0     10   1011  1012
    102  L5,L5,M4     -        0     9    0     0
    103  L4,D2,M3     101      0     9    0     0
    104  L3,L3,W1     101      0     9    1041  0
    105  M4,L3,M4     -        0     10   1051  0
    106  L3,S2        -        11    9    1061  0
    107  S4,S4,M3     101,101  0     11   1071  0
    108  D4           101      0     8    1081  0
    109  L9,L7        101,101  0     11    1091  1092
    110  M6,W2        -        1     9    1101  1102
    201  S4,L5        101      0     9    2011  2012
    202  L5,D4,M5,B11 -        0     8    2021  2022
    203  L4,D2,L4     101,102  0     9    2031  0
    204  W2,W1        102      0     6    2041  2042
    205  D5,M4,L5     102      0     9    2051  0
    206  S4,M3,S4     101,102  0     9    2061  0
    207  W2,D4,W2     102,102  0     9    2071  0
    208  D4,L4,L4     102      0     10   2081  0
    209  M4,L4,S4     102,102  0     10   2091  0
    210  D3,L4        102      2     13   2101  2102
    301  L6,S4        102      0     10   3011  0
    302  S4,L5        102      0     9    0     0
    303  L5,S3,D3     102,102  0     9    0     0
    304  S4,D3,L5     103      0     9    0     0
    305  L6,S4,D4     103      0     9    3051  0
    306  D4,S3,L4     102,103  0     9    0     0
    307  S4,M4,L4     103      0     11   0     0
    308  L5,S3,D4     103,103  0     12   0     0
    309  M5,S4,D4,B2  103,103  0     10   0     0
    310  S4,L5        103      3     13   3101  3102
    401  L5,W2        103      0     9    4011  0
    402  W2,M4        103      0     9    0     0
    403  W2,D3,L4     103,103  0     9    0     0
    404  S4,W2,S3     104      0     9    0     0
    405  L5,W2,D4     104      0     12   4051  0
    406  D5,W3,M4     103,104  0     9    0     0
    407  S4,W3,L5     104,104  0     11   0     0
    408  W3,M4,D3     104,104  0     11   0     0
    409  W3,S3,L5     104,104  0     11   0     0
    410  W3,D4        104      4     13   4101  4102
    501  L5,W2,S3     104      0     8    5011  0
    502  D6,M6,W3     104,104  0     9    0     0
    503  W3,S4,L5     104,104  0     8    0     0
    504  S5,D5,W3     105      0     9    0     0
    505  L6,W3,M5     105      0     9    5051  0
    506  D6,W4,S5     104,105  0     9    0     0
    507  L6,W3,M5     105,105  0     13   0     0
    508  W3,D5,S4     105,105  0     10   0     0
    509  W3,S5,L6,D4  105,105  0     12   0     0
    510  W4,S4,D3     105      5     13   5101  5102
    601  L6,M6        105      0     9    6511  0
    602  D6,L6,S4     105      0     9    0     0
    603  M5,D5,L6     104,105  0     9    0     0
    604  L7,W3        105      0     9    0     0
    605  M6,D5        105      0     10   6551  6552
    606  S5,L6,M6     104,105  0     9    0     0
    607  W3,D6        105,105  0     11   0     0
    608  L7,M5,S4     105,105  0     10   0     0
    609  D6,W3,L6,M6  105,105  0     11   0     0
    610  L6,M5,D4     105      6     13   6601  6602
    701  S5,L6        105      0     9    7511  0
    702  S5,D6,M5     105      0     9    0     0
    703  D5,S4,L6     105,105  0     9    0     0
    704  S6,W3        105      0     9    0     0
    705  S5,M6,L6     105      0     10   7551  7552
    706  D6,S5,W3     104,105  0     9    0     0
    707  S5,L7,M5     105,105  0     11   0     0
    708  W4,S5,D5     105,105  0     10   0     0
    709  S5,M6,D6,L6  105,105  0     11   0     0
    710  S5,D5,L5     105      7     13   7601  7602
    801  D6,M6        105      0     9    8511  0
    802  M6,W3,L6     105      0     9    0     0
    803  D5,M5,S4     105,105  0     9    0     0
    804  W4,D6        105      0     9    0     0
    805  M6,S5,D5     105      0     10   8551  8552
    806  L7,D6,W3     104,105  0     9    0     0
    807  M6,S5,W3     105,105  0     11   0     0
    808  D5,L6,M5     105,105  0     11   0     0
    809  W4,M6,S5,D6  105,105  0     12   0     0
    810  M5,D5,W3     105      8     13   8601  8602
    901  W4,L6        105      0     9    9511  0
    902  D7,W4,S6     105      0     9    0     0
    903  W3,M5,L6     105,105  0     9    0     0
    904  S6,D6,W4     105      0     9    0     0
    905  L7,W4,M6     105      0     10   9551  9552
    906  W4,S5,D6     105,105  0     9    0     0
    907  M6,W4,L7     105,105  0     11   0     0
    908  W4,D6,S5     105,105  0     10   0     0
    909  W3,S5,L7,M6  105,105  0     12   0     0
    910  W4,S5,D5     105      9     13   9601  9602
    1001 M6,L7        105      0     9    10511 0
    1002 D7,S6,L8     105      0     9    0     0
    1003 W3,M5,S4     105,105  0     9    10531 0
    1004 L7,D6        105      0     9    0     10532
    1005 S6,W4,M6     105      0     10   0     0
    1006 L7,D5,W3     104,105  0     9    0     0
    1007 M7,W4,D6,B6  105,105  0     11   0     0
    1008 D5,W4,S5     105      10    13   10601 10602
    1101 L6,D5        105      21    13   11511 0
    1102 D5,W3,M5     105      22    13   0     0
    1103 S4,L6        105      23    13   0     0
    1104 W3,D5        105      24    13   0     0
    1105 W4,S4,D4     105      25    13   11551 0
    1106 L6,M5,D4     105      26    13   0     0
    1107 S5,D5,L5     105      27    13   0     0
    1108 M5,D5,W3     105      28    13   0     0
    1109 D5,W4,S4     105      30    13   0     0
    1110 W4,S5,D5     105      29    13   11601 11602
    1201 L7,D6        105      0     9    12511 0
    1202 S6,M6,W3     105      0     9    0     0
    1203 M5,D5,S4     105      0     9    0     0
    1204 W4,L7        105      0     9    0     0
    1205 M6,S5,D6     105      0     10   12551 12552
    1206 L7,W4,D6     104,105  0     9    0     0
    1207 S5,D6,M6     105,105  0     11   0     0
    1208 M6,L7,D5     105,105  0     10   0     0
    1209 D6,S5,W4,L7  105,105  0     12   0     0
    1210 L7,D6,S5     105      11    13   12601 12602
]] do
    local chapter, part = mission.id // 100, mission.id % 100
    local place = chapters[chapter]
    local step = (chapter - 1) * 10 + part  -- 1 to 120
    local behindGate = math.max(step - 50, 0)
    local isHard = spoils.isHard(chapter, part)
    -- Hard missions, and nearly all from the third chapter on, send half as many waves, each twice as large. So they are won fastest by
    -- players who save energy for a skill that hits many husks. Players who land cards blindly seldom get the star for speed. After three
    -- lessons, all missions of the first chapter are like that.
    local isFirstTest = chapter == 1 and part > 3
    local crowd = (isHard or isFirstTest or chapter > 2 and chapter ~= 11) and 2 or 1
    local list = waves(mission.husks, math.ceil(math.min(math.max(step, 2) + 1, 9) / crowd), chapter > 2)
    local husks, huskCounts = stacks(list, place.rank, troops.huskOffset, crowd)
    -- Usually the heroes stand on the field. Here they are landed like troops, for energy.
    local landsHeroes = chapter > 1 and part == 3 and not trophies[mission.id]
    local ours, ourCounts = stacks(firstTroops[step] or landsHeroes and besideHeroes or place.troops or crews, place.rank, 0)
    -- Any three of the first heroes together have a power of 4000, and the best three 4400. Once the tasks have let the
    -- player train one of them, the team has 5200, even with a newly called hero. A boss takes more.
    local steady = 500 + 550 * step + (mission.boss > 0 and 500 or 0)
    local power = chapter == 1 and (({3900, 4000, 4250, [10] = 6600})[part] or 4300 + 90 * part)
        or powers[chapter] and powers[chapter][part] or steady
    husks = inTurn(husks, power)
    local towers = type(mission.towers) == "table" and mission.towers or {mission.towers or 0}
    -- In the first chapter, heroes without help lose, and taps at almost any moment win. From the third mission on, each
    -- mission has one wave more, so its husks strike less hard.
    local attack, health = 1.7 - 0.07 * part, 1.5
    -- The husks beside the enemies who return are as strong as at a chapter's end.
    local late = trophies[mission.id] and 8 + 0.2 * part or part
    if chapter > 1 then
        local strength = place.husks * (chapter > 2 and strengthFor(power) or power / steady)
        attack, health = (0.65 + 0.015 * late) * strength, (1.0 + 0.02 * late) * strength
        if chapter > 2 then
            strengths[mission.id] = health
            -- Heroes who have to be landed leave less energy for troops, and crowds take longer.
            local fewer = landsHeroes and 0.75 or crowd > 1 and mission.boss == 0 and 0.85 or 1
            attack, health = huskAttack * fewer * attack, huskHealth * fewer * health
        end
    elseif part < 3 then
        attack, health = 1.5, part == 1 and 1.4 or 2
    end
    -- Two towers at once would shoot a hero down even if the player takes care.
    if isFirstTest and #towers > 1 then attack = math.min(attack, 0.92) end
    if isHard then attack = attack * 1.15 end
    -- From the fifth chapter on, waves that arrive in close order would overrun the base of a player who only taps.
    if chapter > 4 then attack = attack * 0.74 end
    attack = weaker[mission.id] or attack
    local isSecondNight = mission.id == secondNight.id
    if isSecondNight then health = secondNight.health * health end
    local advised = chapter > 2 and advisedFor(power, chapter) or power
    local gear = "gear_" .. spoils.gear(chapter, part)
    local notes = "hero_exp_" .. (chapter < 3 and 2 or 3)
    local size = math.min(step, 50) + 0.2 * behindGate  -- of the bases, whose health grows by the same share in each step
    -- Hard missions give shards of a hero, and may be played a few times a day. Behind the gate, the first victory in a hard
    -- mission brings enough shards to call the hero. First victories in other missions bring titan fuel, because the titan's
    -- window leads a player without any to the missions.
    local shards = isHard and "shards_" .. spoils.shards(chapter, part)
    -- Until the gate, the first victory in a mission brings a piece of equipment for each of the three heroes, because players have
    -- to wait for the next mission until they have grown. From the fifth chapter on, days pass between two first victories. So crystals and notes grow from there, and all other
    -- rewards behind the gate, which ends that chapter.
    local much = behindGate > 0 and 5 or 1
    local crystals = ({5, 10, 15, 20, 30, 45})[chapter] or 60
    -- In the second half of the year, each victory makes the heroes clearly stronger.
    local isLate = chapter > 8
    local firstNotes = chapter < 5 and notes .. "*2" or "hero_exp_4*" .. (isLate and 50 or 2 * chapter - 6)
    local first = isHard
        and string.format("crystals*%d %s*%d golden_ticket*%d", 20 * chapter * much, shards, much > 1 and 30 or 5, much)
        or string.format("crystals*%d %s*%d %s", crystals, gear, isLate and 60 or chapter > 1 and chapter < 6 and 3 or much, firstNotes)
            .. (chapter > 4 and " titan_exp_2*5" or chapter > 1 and " titan_exp_1*2" or "")
    if timeFor[chapter] then first = first .. " " .. timeFor[chapter] end
    if trophies[mission.id] then first = trophies[mission.id] .. " " .. first end
    -- From the seventh chapter on, the shards are those of the rarest heroes. In the last one, they fit every hero, because most have all
    -- stars by then.
    local found = spoils.fitsAll(chapter) and "shard_5" or shards
    -- From the third chapter on, cities have metal left over, but their builders lack time. In the second half of the year, a single
    -- note doesn't help a hero any more.
    local supplies = isLate and "speed_5m*2" or notes .. (chapter > 2 and " speed_1m*2" or " metal_1k")
    local drops = isHard and found .. (chapter > 6 and " " or "*2 ") .. notes or gear .. " " .. supplies
    -- Two towers cost most of the troops. The heroes alone would need minutes for whole walls.
    local walls = isFirstTest and 1.05 - 0.25 * #towers or #towers > 1 and 0.55 or 1
    if chapter == 2 then walls = walls * power / steady elseif chapter > 2 then walls = walls / 1.2 end
    local seconds = swift[mission.id] or isHard and (behindGate > 0 and 70 or 65 + 2 * part) or chapter > 2 and 65 + 10 * #towers or 120
    local shown, shownCounts = summary(mission.boss, husks, huskCounts)
    rows[mission.id] = {
        mission.id,
        Chapter = chapter,
        ChapterName = "Chapter" .. chapter .. "Name",
        Scene = fields[mission.id] or sceneOf(place, chapter, part),
        Part = part,
        Type = isHard and 2 or spoils.isWonOnce(chapter, part) and 3 or 1,  -- 3: it can be won only once
        Plot = mission.plot,
        EndPlot = mission.after,
        CombatTime = 1000 * secondsOf(mission.id, chapter, part),
        PointGrowTime = energyTimes[mission.id] or 1500,
        DoubleTime = chapter > 2 and chapter ~= 11 and 20000 or 60000,  -- short, so that it doesn't save a team that comes much too early
        NeedCityLevel = place.ship,
        CostStrength = isHard and 10 or 5,
        Challengelimit = isHard and 3 or 0,
        NeedPower = advised,
        HeroLimit = 3,
        HeroInField = not landsHeroes,
        TitanInBattle = mission.id >= firstWithTitan and mission.id ~= tooNarrow,
        StartPoint = landsHeroes and 10 or 5,
        HeroReliveCD = 20,
        FirstAward = items.list(first),
        FirstNum = items.counts(first),
        HeroExp = nice(20 * 1.05 ^ step),
        QuickBattleHeroExpItemID = items.list(notes),
        QuickBattleHeroExpItemNum = {1},
        DropShow = items.list(drops),
        DropNumShow = items.counts(drops),
        DropGroup = 10000 + mission.id,
        MissionLessTime = seconds,
        MissionHeroDead = isHard and 1 or 0,
        BattleField = "Mission." .. mission.id,
        BattleFieldName = "Mission." .. mission.id,
        PlayerBaseHp = nice(3000 * 1.04 ^ size * (isSecondNight and secondNight.base or chapter > 2 and ownBase or 1)),
        PlayerBaseArmorType = 2,
        PlayerBaseDefenseValue = 10 + step,
        PlayerSoldierShowId = ours,
        PlayerSoldierShowNum = ourCounts,
        PlayerSoldier = ours,
        PlayerSoldierNum = ourCounts,
        PlayerSoldierHouse = {0},
        EnemyBaseHp = nice(1500 * 1.04 ^ size * walls * (landsHeroes and 0.7 or 1)),
        EnemyArmorType = 2,
        EnemyBaseDefenseValue = 5 + step,
        Tower = towers,
        EnemySoldierShowId = shown,
        EnemySoldierShowNum = shownCounts,
        EnemySoldier = husks,
        EnemySoldierNum = huskCounts,
        EnemyEnterTime = surprises[mission.id] or enterTimes(#husks, crowd * mission.gap),
        EnemyEnterZ = {0},
        BOSSID = mission.boss > 0 and 22000 + mission.boss or 0,
        BOSSLevel = mission.boss > 0 and (bossLevels[mission.id] or place.boss) or 0,
        WinType = isSecondNight and holdOut or 1,
        AttRatio = attack,
        DefRatio = step < 3 and 0.6 or 0.8 + 0.03 * late,  -- each chapter begins easily and ends hard
        HpRatio = health,
        -- In the first two chapters, only heroes with less than half of their part meet stronger husks, and in the first mission
        -- none do. Later, where crews help, heroes with less than about five sixths of it do. The third and fourth chapters
        -- advise less (advisedFor).
        Ratio2 = isSecondNight and secondNight.missingPower or step == 1 and 10000 or
            nice(advised - power * (chapter > 4 and 0.8 or chapter > 2 and 0.7 or 0.5)),
    }
    addMission(rows[mission.id], strengths[mission.id])
    items.drop(10000 + mission.id, drops)
end

-- Changes the number of husks in each wave. A boss stays alone.
local function multiply(row, times)
    row.EnemySoldierNum = levels(#row.EnemySoldierNum, function(wave)
        local isBoss = row.EnemySoldier[wave] > 22000
        return isBoss and 1 or math.ceil(row.EnemySoldierNum[wave] * times)
    end)
end

-- Returns the list from this place on. What stood before comes at the end.
local function beginningWith(first, list)
    return levels(#list, function(place) return list[(place + first - 2) % #list + 1] end)
end

-- Sets the seconds before each wave by its place in a group of waves that come together.
local function groupWaves(row, size, pause)
    row.EnemyEnterTime = levels(#row.EnemySoldier, function(wave)
        return wave == 1 and 3 or wave % size == 1 and pause or 4 - size
    end)
end

-- The rules of the weeks in which an enemy is back (rematches.lua). The events' texts tell them. Several can apply together.
local rules = {
    -- The titan sleeps.
    sleep = function(row, heroes)
        local share = heroes / addTitan(heroes)
        row.TitanInBattle, row.NeedPower, row.Ratio2 = false, 100 * math.floor(0.95 * heroes / 100 + 0.5), nice(heroes / 2)
        row.AttRatio, row.HpRatio = row.AttRatio * share, row.HpRatio * share
    end,
    -- Two waves come together, then there is a pause. Where the waves are large, both together would be too much.
    pairs = function(row)
        groupWaves(row, 2, 24)
        if #row.EnemySoldier < 6 then row.AttRatio, row.HpRatio = row.AttRatio * 0.65, row.HpRatio * 0.8 end
    end,
    -- Three waves come together, then there is a long pause.
    tide = function(row) groupWaves(row, 3, 32) end,
    -- Energy grows faster, and the husks come in crowds.
    crowds = function(row)
        row.PointGrowTime = 1000
        multiply(row, 1.5)
    end,
    -- Heroes have to be landed, as in the third mission of most chapters.
    landing = function(row)
        local ours, counts = stacks(besideHeroes, chapters[5].rank, 0)
        row.HeroInField, row.StartPoint, row.CombatTime = false, 14, 180000
        row.PlayerSoldier, row.PlayerSoldierNum, row.PlayerSoldierShowId, row.PlayerSoldierShowNum = ours, counts, ours, counts
        row.AttRatio, row.HpRatio = row.AttRatio * 0.9, row.HpRatio * 0.55
    end,
    -- The enemy escapes early.
    escape = function(row) row.CombatTime, row.HpRatio = 120000, row.HpRatio * 0.55 end,
    -- Fallen heroes soon come back, but the husks strike harder.
    fires = function(row) row.HeroReliveCD, row.AttRatio = 5, row.AttRatio * 1.4 end,
    -- Fallen heroes don't come back.
    lasting = function(row)
        row.HeroReliveCD, row.AttRatio, row.HpRatio = 0, row.AttRatio * 0.7, row.HpRatio * 0.85
    end,
    -- Energy grows slowly for half a minute, and then twice as fast.
    thaw = function(row) row.PointGrowTime, row.DoubleTime = 2200, 120000 end,
    -- Energy grows slowly, but the husks strike softly.
    dark = function(row) row.PointGrowTime, row.AttRatio = 2400, row.AttRatio * 0.6 end,
    -- The player begins with all energy that there is room for, and later gets little.
    reserve = function(row)
        row.StartPoint, row.PointGrowTime, row.DoubleTime = 10, 2000, 0
        row.CombatTime, row.HpRatio = 170000, row.HpRatio * 0.65
    end,
    -- Nobody comes for a while, then all come close behind each other, before the heroes have crossed the field.
    speech = function(row)
        row.EnemyEnterTime = levels(#row.EnemySoldier, function(wave) return wave == 1 and 12 or 5 end)
        row.AttRatio, row.HpRatio, row.PlayerBaseHp = row.AttRatio * 0.6, row.HpRatio * 0.5, nice(row.PlayerBaseHp * 3)
        row.MissionLessTime = 50
    end,
    -- Twice as many husks come, but they are half as strong.
    many = function(row)
        multiply(row, 2)
        row.AttRatio, row.HpRatio = row.AttRatio * 0.5, row.HpRatio * 0.5
    end,
    -- Few husks come, but they are strong.
    giants = function(row)
        multiply(row, 0.4)
        row.AttRatio, row.HpRatio = row.AttRatio * (#row.EnemySoldier < 6 and 1.1 or 1.5), row.HpRatio * 1.5
    end,
    -- The husks break easily, but they strike hard.
    glass = function(row) row.AttRatio, row.HpRatio = row.AttRatio * 1.5, row.HpRatio * 0.6 end,
    -- The husks take many blows, but they strike softly.
    armour = function(row) row.AttRatio, row.HpRatio = row.AttRatio * 0.6, row.HpRatio * 1.4 end,
    -- The husks come in small groups, without a pause.
    endless = function(row)
        local husks, counts = row.EnemySoldier, row.EnemySoldierNum
        row.EnemySoldier = levels(2 * #husks, function(wave) return husks[(wave + 1) // 2] end)
        row.EnemySoldierNum = levels(2 * #husks, function(wave) return (counts[(wave + 1) // 2] + 1) // 2 end)
        row.EnemyEnterTime, row.CombatTime, row.HpRatio = enterTimes(2 * #husks, 5), 200000, row.HpRatio * 0.7
    end,
    -- The player's base is easily lost.
    tent = function(row) row.PlayerBaseHp = nice(row.PlayerBaseHp * 0.25) end,
    towers = function(row)
        row.Tower, row.CombatTime = {105, 105}, 180000
        row.AttRatio, row.HpRatio = row.AttRatio * 0.9, row.HpRatio * 0.7
    end,
    -- The enemy of the player's second night, who runs away again soon.
    flight = function(row)
        row.Scene, row.BOSSID, row.BOSSLevel, row.CombatTime = fields[202], 22011, 3 * row.BOSSLevel, 90000
        row.AttRatio, row.HpRatio = row.AttRatio * 0.9, row.HpRatio * 0.8
    end,
}
-- Makes a single long fight: all waves come twice, and the husks take more blows, but strike softer.
local function besiege(row)
    local count = #row.EnemySoldier
    local function twice(list) return levels(2 * count, function(wave) return list[(wave - 1) % count + 1] end) end
    row.EnemySoldier, row.EnemySoldierNum, row.EnemyEnterTime = twice(row.EnemySoldier), twice(row.EnemySoldierNum), twice(row.EnemyEnterTime)
    row.EnemyEnterTime[count + 1] = 15
    row.CombatTime, row.MissionLessTime, row.EnemyBaseHp = 2 * row.CombatTime, 150, nice(2 * row.EnemyBaseHp)
    row.HpRatio, row.AttRatio = row.HpRatio * 2, row.AttRatio * 0.75
end
-- Another rule of the year applies each day. Most were made for smaller waves than this enemy sends.
function rules.courses(row, heroes, round)
    row.AttRatio, row.HpRatio = row.AttRatio * 0.7, row.HpRatio * 0.7
    rules[({"sleep", "pairs", "crowds", "landing", "fires", "thaw", "speech"})[round]](row, heroes)
end

-- Rematches: from the fourth month on, one of the enemies returns each month, for a week (events.lua), and waits on its old
-- field, stronger each day. In a player's first year, others do so in the weeks between.
-- brings: parts of equipment, in weeks in which the heroes lack them most. Trails bring them with their steps (events.lua).
local parts = {"gear_501*3 gear_503*3 gear_505*3", "gear_102*4 gear_104*4 gear_106*4"}
local manyParts = {"gear_501*8 gear_503*8 gear_505*8", "gear_102*10 gear_104*10 gear_106*10"}
-- Returns the text of a list of items with this many times as much of each.
local function times(text, factor)
    return (text:gsub("%*(%d+)", function(count) return "*" .. math.floor(count * factor + 0.5) end))
end
local brings = {Window = parts, NewLock = manyParts}
-- How many times as much the husks bear in the last of seven rematches. They also strike more than twice as hard as elsewhere, and the
-- player's base bears more. If cards are landed blindly, the heroes keep falling until the time is up; players who choose well win
-- (BalanceTest). In the lighthouse, luck can decide instead.
local summits = {Talents = 1.5, TurningDoor = 1.35, Lighthouse = 2.5, GuestList = 2.35, PartyBoat = 3.25}
-- What a further victory brings, by the prizes of the week.
local leftovers = {
    chests = "speed_15m", cores = "titan_scrap*8", fuel = "titan_exp_2", notes = "hero_exp_3*4", time = "speed_15m*2", relics = "gear_1506",
}
for _, week in ipairs(shared.join(rematches, rematches.ofSecondYear, rematches.returning, rematches.guests, rematches.ofHeroes)) do
    local model, power = rows[week.likeThis], powers[11][week.likeThis % 100]
    local chapter, isGuest = week.from // 100, week.form == "guest"
    local isForAll = not isGuest and not week.prizes
    local team = rematches.teamOn((week.first or firstDays[week.name] or 1) + (week.day or 5) - 1)
    -- The share of the team's power that each rematch needs. From the third month on, heroes grow slowly. So the middle of a week
    -- would else be won without care. Players who miss the only great fight of a week miss much, so it is easier than the last of four.
    local isLate = team > 100000
    local shares = isForAll and {0.6, 0.75, 0.87, 0.95} or isLate and {0.75, 0.82, 0.89, 0.95} or {0.55, 0.7, 0.82, 0.92}
    if week.name == "Watch" and not week.first then shares = {0.45, 0.6, 0.75, 0.9} end  -- in the first week, while heroes grow fast
    if week.form == "climb" then
        -- The last ones need all that the best team has, or a player who chooses well.
        shares = {0.5, 0.6, 0.7, 0.8, 0.88, 0.94, 0.99}
    elseif week.form ~= "duel" then
        shares = isLate and {0.75, 0.9} or {0.55, 0.85}
    end
    local rounds = rematches.rounds(week)
    for place, round in ipairs(rounds) do
        local isDuel = week.form == "duel"
        local advised = 100 * math.floor(team / 100 * shares[place == #rounds and #shares or place])
        local heroes = heroesFor(advised)
        local weaker = strengthFor(heroes) / strengthFor(power)
        -- Together, the rematches of each week bring the same, and a guest brings a third of it.
        local size = isDuel and 2 * place + 2 or ({guest = {10}, trail = {8, 20}, siege = {28}, climb = rounds})[week.form][place]
        local first = isForAll and string.format("crystals*%d hero_exp_4*%d", 10 * size, 2 * size)
            or string.format("crystals*%d hero_exp_3*%d", 5 * size, 2 * size * math.max(1, team // 50000))
        local things = not week.first and brings[week.name]
        if things then first = first .. " " .. times(things[place % #things + 1], 7 / #rounds) end
        local id = rematches.fight(week, place)
        local name = string.format("Mission.%s.%d", week.name, week.isSecond and 2 or round)
        -- Fights of an event can be repeated on each of its days. Those of the story are won once.
        local isOfEvent = week.event ~= nil
        local drops = leftovers[week.prizes or "relics"]
        local row = {
            id, Chapter = chapter, ChapterName = "Chapter" .. chapter .. "Name", Part = id % 100,
            Type = isOfEvent and 2 or 3, Challengelimit = isOfEvent and 2 or 0,
            Plot = 0, EndPlot = 0, NeedCityLevel = chapters[chapter].ship, CostStrength = 5,
            NeedPower = advised, Ratio2 = nice(advised - 0.8 * heroes),
            HeroExp = nice(team ^ 2 / 900000),  -- about a fiftieth of the best hero's next level
            CombatTime = 150000, MissionLessTime = 90,
            FirstAward = items.list(first), FirstNum = items.counts(first),
            DropShow = items.list(drops), DropNumShow = items.counts(drops), DropGroup = 10000 + id,
            BattleField = name, BattleFieldName = name,
            AttRatio = model.AttRatio * weaker, HpRatio = model.HpRatio * weaker,
            BOSSLevel = math.floor(math.max(model.BOSSLevel * (heroes / power) ^ 1.57, 33 + heroes / 1300)),
        }
        for column, value in pairs(model) do
            if row[column] == nil then row[column] = value end
        end
        if week.field then row.Scene = "BattleMap_" .. week.field end
        if week.husks then
            -- Half as many waves are twice as large, as in hard missions.
            local count = #model.EnemySoldier
            row.EnemySoldier, row.EnemySoldierNum = stacks(waves(week.husks, count, true), 5, troops.huskOffset, count < 6 and 2 or 1)
        end
        -- Each day, the fight begins with other husks.
        row.EnemySoldier = beginningWith(round, inTurn(row.EnemySoldier, heroesFor(team)))
        row.EnemySoldierNum = beginningWith(round, row.EnemySoldierNum)
        if week.lands then
            row.PlayerSoldier, row.PlayerSoldierNum = stacks(week.lands, 5, 0)
            row.PlayerSoldierShowId, row.PlayerSoldierShowNum = summary(0, row.PlayerSoldier, row.PlayerSoldierNum)
        end
        if week.bosses then row.BOSSID = 22020 + week.bosses[round] end
        for _, rule in ipairs(week.form == "climb" and {week.rules[round]} or week.rules or {}) do rules[rule](row, heroes, round) end
        if week.form == "siege" then besiege(row) end
        if week.form == "climb" and place == #rounds then
            row.AttRatio, row.HpRatio = row.AttRatio * 2.2, row.HpRatio * summits[week.name]
            row.PlayerBaseHp = nice(row.PlayerBaseHp / ownBase)
            -- With more time, blind taps could win. Energy doubles at the same moment, because the haste would help them, too.
            local extra = math.max(row.CombatTime - 150000, 0)
            row.CombatTime, row.DoubleTime = row.CombatTime - extra, math.max(row.DoubleTime - extra, 0)
        end
        row.EnemySoldierShowId, row.EnemySoldierShowNum = summary(row.BOSSID - 22000, row.EnemySoldier, row.EnemySoldierNum)
        addMission(row, weaker * strengths[week.likeThis])
        items.drop(10000 + id, drops)
    end
end

-- Fights outside the campaign for the first evening (tasks.lua), which the team of that time wins: a crowd that breaks easily, and
-- sings until its last verse; the large husk of the second night, who comes back for its pieces; and the Warden with a few strong
-- husks, while the titan sleeps.
for _, encore in ipairs {
    {id = 198, ship = 7, likeThis = 208, name = "Encore1", field = "Crater_01", crowd = 1.6, victory = holdOut, seconds = 80, attack = 3.3, gap = 6},
    {id = 199, ship = 8, likeThis = 205, name = "Encore2", field = "Night_01", crowd = 1, guard = 11, level = 20},
    {id = 190, ship = 8, likeThis = 209, name = "Encore3", field = "Post_01", crowd = 0.8, sleeps = true, boss = 1},
} do
    local row = {}
    for column, value in pairs(rows[encore.likeThis]) do row[column] = value end
    row[1], row.Chapter, row.ChapterName, row.Part, row.Type = encore.id, 1, "Chapter1Name", encore.id % 100, 3
    row.Plot, row.EndPlot, row.Scene = 10 * encore.id + 1, 0, "BattleMap_" .. encore.field
    -- Players may try them as often as they like, though some are like hard missions.
    for _, column in ipairs {"CostStrength", "Challengelimit", "MissionHeroDead", "DropShow", "DropNumShow", "DropGroup"} do
        row[column] = rows[202][column]
    end
    row.BattleField, row.BattleFieldName = "Mission." .. encore.name, "Mission." .. encore.name
    row.NeedCityLevel, row.NeedPower, row.Ratio2, row.PointGrowTime = encore.ship, 7500, 3750, 1000
    row.CombatTime, row.MissionLessTime = 1000 * (encore.seconds or 150), swift[encore.id]
    if encore.gap then row.EnemyEnterTime = enterTimes(#row.EnemySoldier, encore.gap) end
    row.TitanInBattle, row.WinType = not encore.sleeps, encore.victory or 1
    if encore.guard then row.BOSSID, row.BOSSLevel = 22000 + encore.guard, encore.level end
    row.EnemySoldier, row.EnemySoldierNum = {table.unpack(row.EnemySoldier)}, {table.unpack(row.EnemySoldierNum)}
    if encore.boss then row.EnemySoldier[#row.EnemySoldier], row.EnemySoldierNum[#row.EnemySoldier] = 22000 + encore.boss, 1 end
    multiply(row, encore.crowd)
    row.AttRatio, row.HpRatio = (encore.attack or 1) * row.AttRatio / encore.crowd, 1.2 * row.HpRatio / encore.crowd
    row.EnemySoldierShowId, row.EnemySoldierShowNum = summary(row.BOSSID - 22000, row.EnemySoldier, row.EnemySoldierNum)
    ExpeditionMission(row)
end

-- A place in each chapter that heroes can explore after the chapter is done. The effects that they find there are
-- permanent.
for chapter, place in ipairs(chapters) do
    ExpeditionMission {
        chapter * 100 + 50, Chapter = chapter, ChapterName = "Chapter" .. chapter .. "Name", Scene = place.scene,
        Part = 50,
        Type = 4, NextChapter = chapter * 100 + spoils.missionsIn(chapter), ArchaeologyUnlock = 40 + chapter,
        NeedCityLevel = place.ship,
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
        EnemyEnterTime = enterTimes(#husks, 12), MissionLessTime = 120,
        WinType = 1,
        AttRatio = 0.5, DefRatio = 0.5, HpRatio = 0.5, Ratio2 = 1,
    }
end
