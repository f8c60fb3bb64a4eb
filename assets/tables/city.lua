-- The city: what can be built where, what it costs and brings.
local shared = require "shared"
local items = require "items"
require "titan"  -- has the platings that the ship's last levels bring
local nice, levels, minute, hour = shared.nice, shared.levels, shared.minute, shared.hour

-- ---- The main ship sets the pace ----

-- The cost of each level of the ship, in metal and as much energy. Below are the times in seconds. The cost and time of
-- all other buildings are shares of the ship's at the same level. The first levels fit into the free finishing time. On the
-- first evening, each of the next ones takes some minutes more. Level 8 is ready while players are still awake, or in the morning;
-- level 9 is for a night.
local shipCost = {0, 200, 600, 1500, 3500, 8000, 18000, 38000, 75000, 140000, 240000, 400000, 650000, 1000000,
                  1600000, 2300000, 3000000, 3700000, 4200000, 5000000, 8500000, 13000000, 18000000, 23000000, 29000000,
                  31000000, 35000000, 39000000, 44000000, 50000000,
                  52000000, 54000000, 56000000, 58000000, 60000000, 62000000, 64000000, 66000000, 68000000, 70000000}
local shipTime = {0, 15, 60, 150, 400, 660, 900, 960, 10800, 18000, 28800, 43200, 64800, 93600, 129600, 172800,
                  250000, 370000, 540000, 780000, 650000, 700000, 750000, 800000, 850000,
                  900000, 950000, 1000000, 1050000, 1100000,
                  1120000, 1140000, 1160000, 1180000, 1200000, 1220000, 1240000, 1260000, 1280000, 1300000}

-- The building, and its level, that each level of the ship requires. From `rampartFrom` on, the rampart must also have at least
-- the level before. On the first evening, that would be one more errand between two levels.
local rampartFrom = 10
local shipNeeds = {
    [3] = {21, 2}, [4] = {17, 2}, [5] = {4, 4}, [6] = {11, 3}, [7] = {17, 3}, [8] = {6, 3}, [9] = {5, 4},
    [10] = {14, 9},
    [11] = {4, 10}, [12] = {18, 10}, [13] = {15, 12}, [14] = {25, 13}, [15] = {4, 14}, [16] = {6, 15}, [17] = {16, 16},
    [18] = {19, 17}, [19] = {11, 18}, [20] = {4, 19}, [21] = {7, 20}, [22] = {3, 21}, [23] = {25, 22}, [24] = {6, 23},
    [25] = {4, 24}, [26] = {7, 25}, [27] = {3, 26}, [28] = {16, 27}, [29] = {11, 28}, [30] = {4, 29},
    [31] = {4, 30}, [32] = {6, 31}, [33] = {4, 32}, [34] = {6, 33}, [35] = {4, 34}, [36] = {6, 35},
    [37] = {4, 36}, [38] = {6, 37}, [39] = {4, 38}, [40] = {6, 39},
}
-- Some levels of the ship need parts as well.
local shipParts = {[11] = 5, [13] = 10, [15] = 20, [17] = 35, [19] = 60, [20] = 100}
items.add {id = 5003070, name = "ship_part", text = "Item.ship_part", quality = 4, icon = "item_ship_part", price = 80,
           sources = {1, 6}}

-- The levels of the ship that open the resources, in the order coins, metal, energy, velium, aether.
local resourceOpens = {0, 1, 1, 8, 13}

-- ---- The plain ----

-- Plots 1 to 19 have a fixed building, 20 to 99 are free, and from 100 on they are for mines. The plain grows three
-- times.
local expansions = {
    {ship = 3, plots = {5, 6, 10, 11, 12, 26, 27, 28, 29, 107, 108, 109, 110}},
    {ship = 7, plots = {7, 8, 14, 15, 30, 31, 32, 111, 112, 113, 114, 115}},
    {ship = 12, plots = {13, 33, 34, 35, 116, 117, 118, 119, 120}, talk = 903},
}
local cameraTracks = {
    {{-20, 25, -20}, {4, 25, -4}, {-5, 31, -33}},
    {{-18, 26, -4}, {20, 26, -4}, {0, 31, -28}},
    {{24, 26, -2}, {-10, 26, 4}, {0, 31, -28}},
}
for step, expansion in ipairs(expansions) do
    MainPlainExpand {
        step, ShipLevel = expansion.ship, IsOpen = true, CameraTrack = cameraTracks[step],
        CameraTimeline = {1.2, 2, 1.5},
        Effect = "ef_Scene_PlainExpand", GroupId = expansion.talk, UnlockLand = expansion.plots,
    }
end

-- The free plots of the beginning. They are open, so they need no barrier.
UnlockTable {
    14, CostRSS = {0, 0, 0, 0, 0}, UnlockLevel = 1, Model = "city_locked_land", UnlockID = 13,
    IncludeLand = {20, 21, 22, 23, 101, 102, 103, 104}, AppearShipLevel = 1,
}

-- Areas that the player opens for some resources.
for area in records [[
    id  ship  appears  cost     plots
    1   2     1        300      24,25
    2   3     1        800      105,106
    3   4     3        2000     26,27
    4   5     3        4000     107,108
    5   6     3        8000     28,29
    6   7     3        8000     109,110
    7   8     7        30000    30,31
    8   9     7        60000    111,112
    9   10    7        100000   32,113
    10  11    7        180000   114,115
    11  13    12       400000   33,116
    12  15    12       900000   34,117,118
    13  17    12       2000000  35,119,120
]] do
    UnlockTable {
        area.id, CostRSS = {0, area.cost, area.cost, 0, 0}, UnlockLevel = area.ship, Model = "city_locked_land",
        UnlockID = area.id - 1, IncludeLand = area.plots, AppearShipLevel = area.appears,
    }
end

-- ---- Buttons around a building ----

-- states: when the button is shown: normal, being torn down, being built, recruiting, researching, healing.
for button in records [[
    id    name        states
    1001  Details     111111
    1002  Upgrade     100000
    1003  SpeedUp     011111
    1004  Finish      011111
    1011  Output      100000
    1012  Buffs       100000
    1021  Defence     100000
    1022  Garrison    100000
    1041  Research    100010
    1051  Radar       100000
    1081  Output      100000
    1091  TitanGear   100000
    1092  TitanGear   100000
    1101  Allies      100000
    1102  War         100000
    1111  Heal        100001
    1121  Train       100100
    1201  Output      100000
    1251  Events      100000
    1252  SignIn      100000
    1253  MonthCard   100000
    1254  Notices     100000
    1261  Recruit     100000
    1262  Offices     100000
    1263  Expeditions 100000
    1264  Expeditions 100000
    1265  Expeditions 100000
    1266  Troops      100000
    1267  Welfare     100000
    1268  Looks       100000
    1269  Titan       100000
    1270  TitanGear   100000
    1303  Open        000000
    1304  ShipGrowth  100000
    1305  Milestones  100000
]] do
    local states = string.format("%06d", button.states)
    local is = function(place) return states:sub(place, place) == "1" end
    BuildingStatus {
        button.id, Name = "City." .. button.name, Icon = "btn_" .. button.name, IsNormal = is(1), IsRemove = is(2),
        IsUpdating = is(3), IsRecruiting = is(4), IsResearching = is(5), IsHealing = is(6),
        Audio = "Karnvelde_UI_00004",
    }
end

-- ---- The kinds of buildings ----

local outputs = {[20] = 1101, [21] = 1102, [22] = 1103, [23] = 1104}  -- effects: output of each mine in an hour
local output = function(level) return nice(1200 * level ^ 1.25) end
-- The first levels of the barracks bring the most, so that marches fill up on the first evening. The last ranks of soldiers take
-- long, so the levels that bring them have larger batches. Players come for these once or twice a day.
local batch = function(level)
    return math.max(math.min(30 * level, 100 + 6 * level), 20 + 10 * level) + 120 * math.max(0, level - 21)
end

-- cost and time are shares of the ship's. `gives` has the effects with their values by level; the second number of
-- `shows` is the effect whose bonus stands beside the value. `after` is the building that has to be opened first.
-- A building with a `price` of its own takes it for the second level, and `dearer` times as much for each later one up to
-- the level `dearest`.
-- firstShip: the level of the ship that the second level needs; each later one needs one more.
local buildings = {
    {
        id = 1, name = "Ship", model = "city_ship", scaffold = "city_scaffold_large", plots = {1, 1}, cost = 1, time = 1, power = 4,
        buttons = {1001, 1002, 1003, 1004, 1011, 1012, 1304, 1268}, shows = {{1501, 1501}, {2002, 2002}},
        gives = {
            [1501] = function(level) return 100 * level + 20 * level * level end,
            [2002] = function(level) return nice(5000 * level ^ 1.5) end,
        },
    },
    {
        id = 2, name = "Rampart", model = "city_rampart", scaffold = "city_scaffold_wall", plots = {2, 3}, cost = 0.4, time = 0.4, power = 2, count = 2,
        buttons = {1001, 1002, 1003, 1004, 1021, 1022}, shows = {{1601, 1601}, {1503, 0}},
        gives = {
            [1601] = function(level) return 1000 * level end,
            [1503] = function(level) return 200 * level * level end,
        },
    },
    {
        id = 3, name = "Turret", model = "city_turret", plots = {20, 35}, cost = 0.3, time = 0.3, power = 2, swaps = 1,
        counts = {[5] = 1, [10] = 2, [16] = 3}, buttons = {1001, 1002, 1003, 1004}, shows = {{7202, 0}},
        gives = {[7202] = function(level) return 50 * level end},
    },
    {
        id = 4, name = "Laboratory", model = "city_laboratory", plots = {4, 4}, cost = 0.5, time = 0.5, power = 2,
        opens = 2, buttons = {1001, 1002, 1003, 1004, 1041}, shows = {{3201, 3201}},
        gives = {[3201] = function(level) return 100 * level end},
    },
    {
        id = 5, name = "Radar", model = "city_radar", plots = {5, 5}, cost = 0.35, time = 0.35, power = 1, opens = 4,
        buttons = {1001, 1002, 1003, 1004, 1051}, shows = {{2401, 2401}},
        gives = {[2401] = function(level) return 50 * level end},
    },
    {
        id = 6, name = "CommandPost", model = "city_command_post", plots = {6, 6}, cost = 0.5, time = 0.5, power = 2,
        opens = 3, buttons = {1001, 1002, 1003, 1004, 1266}, shows = {{1501, 1501}, {3001, 0}},
        gives = {
            [1501] = function(level) return 60 * level + 15 * level * level end,
            [3001] = function(level) return level < 8 and 0 or 1 end,
        },
    },
    {
        id = 7, name = "Quarters", model = "city_quarters", plots = {7, 7}, cost = 0.25, time = 0.25, power = 1,
        opens = 7,
        buttons = {1001, 1002, 1003, 1004}, shows = {{9201, 0}, {3101, 3101}, {1502, 1502}}, isSpecial = true,
        gives = {
            -- Numbers of texts.
            [9201] = function(level) return level < 7 and 92011 or level < 14 and 92012 or 92013 end,
            [3101] = function(level) return 100 * level end,
            [1502] = function(level) return 1000 + 400 * level end,
        },
    },
    {
        id = 8, name = "Garden", model = "city_garden", plots = {15, 15}, cost = 0.3, time = 0.3, power = 1, opens = 8,
        buttons = {1001, 1002, 1003, 1004, 1012}, shows = {{1130, 0}},
        gives = {[1130] = function(level) return 100 * level end},
    },
    {
        id = 9, name = "SupplyPad", model = "city_supply_pad", plots = {9, 9}, top = 1, buttons = {1001}, power = 1,
    },
    {
        id = 10, name = "AllianceHall", model = "city_alliance_hall", plots = {10, 10}, cost = 0.35, time = 0.35,
        power = 1,
        opens = 3, buttons = {1001, 1002, 1003, 1004, 1101, 1102}, shows = {{1801, 1801}, {1802, 0}},
        gives = {[1801] = function(level) return 5 + level end, [1802] = function(level) return 60 + 15 * level end},
    },
    {
        id = 11, name = "Hospital", model = "city_hospital", plots = {20, 35}, guide = 23, cost = 0.3, time = 0.3,
        power = 1,
        swaps = 1, counts = {[2] = 1, [9] = 2, [14] = 3}, buttons = {1001, 1002, 1003, 1004, 1111},
        shows = {{1402, 1402}},
        gives = {[1402] = function(level) return nice(150 * level ^ 1.6) end},
    },
    {id = 12, name = "Lancers", troops = true, guide = 21, counts = {[1] = 1}},
    {id = 13, name = "Sages", troops = true, counts = {[10] = 1}},
    {id = 14, name = "Marksmen", troops = true, guide = 22, counts = {[4] = 1}},
    {id = 15, name = "Walkers", troops = true, counts = {[7] = 1}},
    {id = 16, name = "Drones", troops = true, counts = {[12] = 1}},
    {
        id = 17, name = "Storehouse", model = "city_storehouse", plots = {20, 35}, guide = 20, cost = 0.3, time = 0.35,
        power = 1, swaps = 1, counts = {[1] = 1, [11] = 2}, buttons = {1001, 1002, 1003, 1004},
        shows = {{1122, 0}, {1121, 0}, {1123, 0}, {1124, 0}},  -- the window adds the bonus by itself
        gives = {
            [1121] = function(level) return nice(5000 * level ^ 1.7) end,
            [1122] = function(level) return nice(5000 * level ^ 1.7) end,
            [1123] = function(level) return level < 8 and 0 or nice(1500 * level ^ 1.7) end,
            [1124] = function(level) return level < 13 and 0 or nice(600 * level ^ 1.7) end,
        },
    },
    {
        id = 18, name = "Clinic", model = "city_clinic", plots = {20, 35}, cost = 0.25, time = 0.25, power = 1,
        swaps = 1,
        isRemovable = true, counts = {[6] = 1}, buttons = {1001, 1002, 1003, 1004},
        -- The beds come first, because the window warns the player when they run out.
        shows = {{1402, 1402}, {1401, 1401}},
        gives = {
            [1402] = function(level) return nice(100 * level ^ 1.6) end,
            -- The last ranks of soldiers take up to six times as long as the fifth one, so the last levels heal much faster.
            [1401] = function(level) return 150 * level + 2500 * math.max(0, level - 20) end,
        },
    },
    {
        id = 19, name = "DrillYard", model = "city_drill_yard", plots = {20, 35}, cost = 0.3, time = 0.3, power = 1,
        swaps = 1,
        counts = {[5] = 1, [13] = 2}, buttons = {1001, 1002, 1003, 1004}, shows = {{1202, 1202}, {1201, 1201}},
        gives = {[1202] = function(level) return 5 * level end, [1201] = function(level) return 100 * level end},
    },
    {id = 20, name = "Reactor", mine = 2, guide = 102, bonus = 1131, counts = {[1] = 2, [3] = 3, [6] = 4, [11] = 5}},
    {id = 21, name = "MetalMine", mine = 1, guide = 103, bonus = 1132, counts = {[1] = 2, [3] = 3, [6] = 4, [11] = 5}},
    {id = 22, name = "VeliumMine", mine = 3, guide = 101, bonus = 1133, counts = {[8] = 2, [10] = 3, [13] = 4, [16] = 5}},
    {id = 23, name = "AetherWell", mine = 4, bonus = 1134, counts = {[13] = 2, [15] = 3, [17] = 4, [19] = 5}},
    {
        id = 24, name = "Plaza", model = "city_plaza", plots = {12, 12}, top = 1, opens = 3, power = 1,
        buttons = {1001, 1251, 1267, 1252, 1253, 1254},
    },
    {
        id = 25, name = "WarRoom", model = "city_war_room", plots = {13, 13}, cost = 0.45, time = 0.45, power = 2,
        opens = 12, after = 10,
        buttons = {1001, 1002, 1003, 1004, 1102}, shows = {{1502, 1502}, {1505, 0}},
        gives = {
            [1502] = function(level) return nice(2000 * level ^ 1.3) end,
            [1505] = function(level) return level // 4 end,
        },
    },
    {
        id = 26, name = "TitanHangar", model = "city_titan", plots = {8, 8}, top = 1, opens = 7, power = 10,
        buttons = {1001, 1269, 1270},
    },
    {
        id = 27, name = "HeroesHall", model = "city_heroes_hall", plots = {11, 11}, top = 1, opens = 3, power = 2,
        buttons = {1001, 1261, 1262, 1263},
    },
    {
        id = 28, name = "Monument", model = "city_monument", plots = {14, 14}, top = 30, opens = 7, power = 10,
        buttons = {1001, 1002, 1003, 1004, 1305}, shows = {{7201, 7201}, {1146, 0}},
        -- The great work of the second half of the year. It takes what a large city has left over, speed-ups and metal, and brings
        -- what such a city lacks: food for its troops. Each level takes so long that there is something to build until the year is
        -- over. From the eleventh level on, the price stays.
        firstShip = 28, price = {26000000, 8000000, 8000000, 3000000}, dearer = 1.2, dearest = 11, days = 20,
        gives = {
            [7201] = function(level) return 100 * (level - 1) end,
            [1146] = function(level) return level > 20 and 1850 + 50 * level or 150 * (level - 1) end,
        },
    },
}

-- Adds what all barracks have in common, and all mines.
for _, building in ipairs(buildings) do
    if building.troops then
        local size = building.id + 1196  -- the effect "troops in a batch" of this barracks
        building.model = "city_barracks_" .. building.name
        building.plots, building.swaps, building.cost, building.time, building.power = {20, 35}, 1, 0.4, 0.4, 2
        building.buttons = {1001, 1002, 1003, 1004, 1121}
        building.shows, building.gives = {{size, size}}, {[size] = batch}
    elseif building.mine then
        local hourly = outputs[building.id]
        building.model, building.scaffold = "city_mine_" .. building.name, "city_scaffold_small"
        building.plots, building.swaps, building.cost, building.time, building.power = {101, 120}, 2, 0.2, 0.25, 1
        building.buttons = {1001, 1002, 1003, 1004, 1011}
        building.isRemovable = true
        building.shows = {{hourly, building.bonus}, {1110, 0}}
        local rarity = ({[22] = 2, [23] = 4})[building.id] or 1  -- mines for rare resources give so many times less
        building.gives = {
            [hourly] = function(level) return output(level) // rarity end,
            [1110] = function(level) return output(level) // rarity * 10 end,
        }
    end
end

-- ---- Their rows ----

local function opensWithShip(building)
    if building.opens then return building.opens end
    local first = shared.shipLevels
    for ship in pairs(building.counts or {[1] = 1}) do first = math.min(first, ship) end
    return first
end

-- Returns how many of this building the city may have at each level of the ship.
local function countLimits(building)
    local count = building.counts and 0 or building.count or 1
    return levels(shared.shipLevels, function(ship)
        count = building.counts and building.counts[ship] or count
        return count
    end)
end

-- Returns the level of the ship at which the plot's land appears. Its buildings are shown only then.
local function appearsWithShip(plot)
    for _, expansion in ipairs(expansions) do
        for _, other in ipairs(expansion.plots) do
            if other == plot then return expansion.ship end
        end
    end
    return 0
end

-- Returns whether the level is one of the last, which keep players busy for weeks after the ship is complete.
local function isLate(building, level) return building.id > 1 and level > 18 end

-- Shares of the ship's cost in metal, energy, velium and aether, for levels above 20. The buildings differ, so that a
-- player who lacks one resource can go on with another building.
local lateShares = {}
for _, need in ipairs {
    {{0.84, 0.44, 0.32, 0.165}, 1, 20, 21, 22, 23},
    {{1.02, 0.35, 0.25, 0.165}, 2, 3, 12, 14, 17},
    {{0.55, 0.75, 0.25, 0.165}, 4, 5, 10, 16, 19},
    {{0.61, 0.37, 0.6, 0.165}, 7, 8, 11, 15, 18},
    {{0.55, 0.35, 0.25, 0.42}, 6, 13, 25},
} do
    for place = 2, #need do lateShares[need[place]] = need[1] end
end

-- How many times as much metal, energy, velium and aether some levels take. At the last ones, builders should lack time rather than
-- resources, so that speed-ups keep their worth. So buildings take less aether until level 28, and less metal than the ship from
-- level 29 on. From then on, each level of the ship is the great goal of a month. From level 33 or 34 on, energy takes the place of some
-- metal, because players have plenty of it by then. The ship's last four levels take less aether, so that they don't wait for it alone.
local function costFactors(building, level)
    -- The ship's level 9 begins at the end of the first evening. It leaves some energy for soldiers and other buildings.
    if building.id == 1 and level == 9 then return {1, 0.4, 1, 1} end
    if building.id > 1 then
        return level < 26 and {1, 1, 1, 1} or level < 29 and {1, 1.2, 1, 0.7}
            or level < 33 and {1.25, 1, 0.95, 1} or {1.1, 1.2, 0.95, 1}
    end
    return level < 29 and {1, 1, 1, 1} or level == 29 and {1, 1, 2, 1} or level < 34 and {1.5, 1, 3, 3}
        or {1.3, 1.2, 3, level < 37 and 3 or 2}
end
-- How many times as long the last levels take. The times rise from level 25 on, because the ship waits for some of these buildings,
-- too: so its levels don't come all at once.
local function lastTimes(building, level)
    if building.id == 1 then return level < 28 and 1 or level < 30 and 2 or 5 end
    return level < 19 and 1 or level < 21 and 1.5 or level < 25 and 2.5
        or level > shared.wholeShip and 9 or math.min(2 * (level - 23), 6)
end

-- Returns the cost of a level. Mines of metal and energy cost only half as much of their own resource. Rarer resources
-- are needed above the level that opens them, and most of all for the last levels. The troops of a large city eat energy,
-- so its buildings need less of it.
local function costs(building, level)
    if building.price then
        local list, steps = {0}, math.min(level, building.dearest) - 2
        for resource, first in ipairs(building.price) do list[resource + 1] = nice(first * building.dearer ^ steps) end
        return list
    end
    local full, more = (building.cost or 0) * shipCost[level], costFactors(building, level)
    local rare = isLate(building, level) and 1.8 or 1
    local most = level > 15 and 0.8 or 1
    local shares = level > 20 and lateShares[building.id] or {most, most, rare / 4, rare / 10}
    local list = {0}
    for resource, share in ipairs(shares) do
        local isOwn = building.id == 21 and resource == 1 or building.id == 20 and resource == 2
        local isOpen = resource < 3 or level > resourceOpens[resource + 1]
        list[resource + 1] = isOpen and nice(full * (isOwn and 0.5 or share) * more[resource]) or 0
    end
    return list
end

local function needs(building, level)
    local types, needed = {}, {}
    local need = function(kind, height)
        if height > 1 then table.insert(types, kind) table.insert(needed, height) end
    end
    if building.id == 1 then
        if level >= rampartFrom then need(2, level - 1) end
        if shipNeeds[level] then need(shipNeeds[level][1], shipNeeds[level][2]) end
    else
        need(1, level > 1 and building.firstShip and math.min(building.firstShip + level - 2, shared.wholeShip) or level)
    end
    if #types == 0 then return {0}, {0} end
    return types, needed
end

-- Returns whether the ship needs this level of the building, or a higher one, for one of its own levels.
local function isAwaited(building, level)
    if building.id <= 2 then return true end
    for _, need in pairs(shipNeeds) do
        if need[1] == building.id and need[2] >= level then return true end
    end
    return false
end

local function timeFor(building, level)
    if level == 1 then return building.plots[1] < 20 and 0 or 5 end
    if building.days then return nice(building.days * shared.day * (1 + 0.2 * level)) end
    local time = (building.time or 0) * shipTime[level] * lastTimes(building, level)
    -- In the second and third month, something is finished every few days, unless it is a step towards the ship's next level.
    if level > 20 and level < 28 and not isAwaited(building, level) then time = math.min(time, 4.5 * shared.day) end
    return math.max(nice(time), 3)
end

local function column(list, place)
    if not list then return nil end
    return levels(#list, function(index) return list[index][place] end)
end

for _, building in ipairs(buildings) do
    local top = building.top or shared.shipLevels
    local isFixed = building.plots[1] < 20
    local text = "Building." .. building.name
    BuildingType {
        building.id,
        CanRemove = building.isRemovable,
        CanMove = building.swaps ~= nil,
        Icon = "building_" .. building.name,
        MaxLevel = top,
        Name = text,
        ShowBuildingLv = top > 1,
        Des = text .. ".Des",
        BuildPos = building.plots,
        ChangeType = building.swaps,
        GuidingPlot = building.guide or (isFixed and building.plots[1]) or 0,
        Upgrade = top > 1 and (building.scaffold or "city_scaffold") or nil,
        Button = building.buttons,
        LockState = building.opens and 1 or 0,
        UnlockLV = opensWithShip(building),
        UnlockPreBuild = building.after or 0,
        EffectShow = column(building.shows, 1),
        AdditionShow = column(building.shows, 2),
        NumLimit = countLimits(building),
        SpecialUI = building.isSpecial and 1 or 0,
        Model = building.model,
        ClickMedia = "building_" .. building.name,
        ClickPopMedia = building.mine and "collect_" .. building.name or "Karnvelde_UI_00006",
        SmallIcon = "small_" .. building.name,
        AppearShipLevel = isFixed and appearsWithShip(building.plots[1]) or 0,
    }
    for level = 1, top do
        local effects = {}
        for _, shown in ipairs(building.shows or {}) do
            table.insert(effects, {shown[1], building.gives[shown[1]](level)})
        end
        local types, needed = needs(building, level)
        local parts = building.id == 1 and shipParts[level]
        BuildingLevel {
            building.id * 100 + level,
            Type = building.id,
            Level = level,
            CostRSS = level > 1 and costs(building, level) or {0, isFixed and 0 or 50, isFixed and 0 or 50, 0, 0},
            ItemDate = parts and items.id "ship_part" or 0,
            ItemCount = parts or 0,
            RemoveTime = 5 * level,
            CostTime_S = timeFor(building, level),
            Effect = #effects > 0 and effects or nil,
            Power = nice(5 * building.power * level ^ 2.2),
            PreBuildingId = types,
            PreBuildingLevel = needed,
        }
    end
end

-- ---- The harbour, and what time and resources cost ----

for ships, troops in ipairs {50, 200, 800, 3000, 10000, 40000} do Displayarea {ships, SoldierMax = troops} end

-- Finishing a job costs as much as speed-ups for the remaining time: 0.9 crystals a minute, and less for whole blocks of eight
-- hours and days. The price rule cuts a time into blocks of these tiers, but charges at most the next tier's price. So there is
-- a tier for every eight hours of the longest jobs; otherwise a job could grow dearer while the player waits.
local priceOfMinute, priceOf8Hours, priceOfDay = 0.9, items.worth "speed_8h", items.worth "speed_24h"
TimeRatio {1, TimeMin = 1, TimeMax = minute, Diamonds = priceOfMinute / minute}
TimeRatio {2, TimeMin = minute, TimeMax = 8 * hour, Diamonds = priceOfMinute}
local blocksOfLongestJob = 3 * 160
for blocks = 1, blocksOfLongestJob do
    TimeRatio {
        2 + blocks, TimeMin = blocks * 8 * hour, TimeMax = blocks < blocksOfLongestJob and (blocks + 1) * 8 * hour or -1,
        Diamonds = blocks // 3 * priceOfDay + blocks % 3 * priceOf8Hours,
    }
end

-- Missing resources are paid for in blocks, the rest in a smaller one.
for tier in records [[
    id  from     to       crystals
    1   1        10000    0.00059
    2   10000    -1       6
]] do
    ResourcesRatio {tier.id, ResourcesMin = tier.from, ResourcesMax = tier.to, Diamonds = tier.crystals}
end

-- ---- Gifts for staying, and for letting the ship grow ----

for step, seconds in ipairs {60, 180, 300, 600, 900, 1800, 2700, 3600} do
    OnlineRewards {step, Time = seconds, Reward = 500 + step}
end
-- These gifts grow with the ship, at the same levels as the tasks of the day. The server knows the levels, and that the larger
-- gifts begin at 511 and 521.
for size, gifts in ipairs {
    {"metal_1k*2 speed_5m", "energy_1k*2 speed_5m", "metal_5k building_15m", "energy_5k ticket", "hero_exp_1*5 speed_15m",
        "metal_10k energy_10k", "stamina_10 speed_1h", "crystals*50 golden_ticket"},
    {"metal_10k*3 speed_15m", "energy_10k*3 speed_15m", "metal_50k building_15m*2", "energy_50k ticket",
        "hero_exp_3*2 speed_15m*2", "metal_50k energy_50k", "stamina_10 speed_1h", "crystals*50 golden_ticket"},
    {"metal_100k speed_15m", "energy_100k speed_15m", "metal_100k*2 building_1h", "ticket*2 shard_4", "hero_exp_4 speed_1h",
        "metal_100k*3 energy_100k*3", "stamina_10 speed_1h*2", "crystals*50 golden_ticket"},
} do
    for step, gift in ipairs(gifts) do items.drop(490 + 10 * size + step, gift) end
end

-- The gifts for the levels of the ship that come with a story. Other levels have a small gift. The last ones, a month apart, each bring
-- a plating for the titan, which others see, too.
local growth = {
    [2] = "speed_5m*3 metal_5k", [4] = "building_15m*3 energy_5k*2", [6] = "crystals*100 speed_1h",
    [8] = "golden_ticket velium_10k", [10] = "crystals*200 speed_3h", [12] = "hero_exp_3*5 speed_8h",
    [14] = "crystals*300 aether_50k*4", [16] = "golden_ticket*3 speed_8h*2", [18] = "crystals*500 ship_part*10",
    [20] = "crystals*1000 speed_24h*3", [21] = "crystals*500 golden_ticket*5", [23] = "crystals*500 speed_24h*3",
    [25] = "crystals*2000 lords_box*3", [27] = "crystals*1000 speed_24h*5", [30] = "crystals*5000 lords_box*10",
    [31] = "crystals*1500 golden_ticket*15", [32] = "crystals*2000 lords_box*5", [33] = "crystals*2000 titan_core*80",
    [34] = "crystals*2500 lords_box*6", [35] = "titan_crossroads crystals*2500 golden_ticket*25", [36] = "titan_shipmate crystals*10000 lords_box*20",
    [37] = "titan_clock crystals*2500 titan_core*120", [38] = "titan_postman crystals*3000 lords_box*8", [39] = "titan_band crystals*3000 speed_24h*15",
    [40] = "titan_home crystals*15000 lords_box*25",
}
for level = 1, shared.shipLevels do
    local text = growth[level] and "ShipGrowth." .. level
    local picture = text and "growth_" .. level or "na"  -- "na": the ship as it looks at this level
    WarshipGrowthReward {
        level, Level = level, WarshipGrowthIcon = picture, WarshipGrowthTitle = text or "na",
        WarshipGrowthContentIcon = text and {picture},
        WarshipGrowthContentTitle = text and {text}, WarshipGrowthContentDescribe = text and {text .. ".Des"},
        WarshipGrowthContentReward = items.pairs(growth[level] or "speed_5m"),
    }
end

-- ---- How a city begins ----

-- The buildings that a new city has, by plot: a building at level 1, or 0 if the plot is open and empty. The buildings
-- of later land stand there already, under the fog.
local start, firstPlots = {}, {}
for _, building in ipairs(buildings) do
    if building.plots[1] < 20 then
        for plot = building.plots[1], building.plots[2] do
            table.insert(start, {plot, building.id * 100 + 1})
            if appearsWithShip(plot) == 0 then table.insert(firstPlots, plot) end
        end
    end
end
for _, plot in ipairs {20, 21, 22, 23, 101, 102, 103, 104} do
    table.insert(start, {plot, 0})
    table.insert(firstPlots, plot)
end
-- The first two areas to open can be seen from the start.
for _, plot in ipairs {24, 25, 105, 106} do table.insert(firstPlots, plot) end

return {resourceOpens = resourceOpens, start = start, firstPlots = firstPlots, shipNeeds = shipNeeds}
