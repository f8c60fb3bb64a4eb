-- Alliances: what their members may do, build, research, buy and give each other; and the castles that they fight for.
local shared = require "shared"
local items = require "items"
require "heroes"
local troops = require "troops"
local levels, nice, hour = shared.levels, shared.nice, shared.hour

-- ---- Rights ----

-- Buttons for members with a right. list: 1 on the alliance's own page, 2 on a member. place: the lowest rank that has
-- the right, 0 to 4. on: only on members of a lower rank.
for right in records [[
    id  name            list  place  on   order
    1   ChangeRank      2     3      yes  1
    2   Applications    1     3      -    1
    3   Leave           1     0      -    20
    4   Invite          1     2      -    2
    5   Rights          1     0      -    10
    6   OtherAlliances  1     0      -    11
    7   Relations       1     3      -    5
    8   Notice          1     3      -    4
    9   JoinSettings    1     3      -    3
    10  Disband         1     4      -    21
    11  HandOver        2     4      yes  5
    12  Language        1     3      -    7
    13  Remove          2     3      yes  4
    14  MailToAll       0     1      -    30
    15  Depot           1     0      -    8
    16  Marks           0     3      -    31
    17  Technology      0     3      -    32
    18  Buildings       0     3      -    33
    19  Shop            0     3      -    34
    20  Rally           0     0      -    35
    21  Reinforce       0     0      -    36
    22  Donations       1     0      -    9
    23  Flag            1     4      -    6
    24  Profile         2     0      -    2
]] do
    LeagueAuthority {
        right.id, Name = "Right." .. right.name, IsShowList = right.list, Level = right.place,
        Icon = right.list > 0 and "right_" .. right.name or nil, IsNeedTargetPosition = right.on ~= nil,
        Sequence = right.order, RedPointId = right.name == "Applications" and 1 or 0,
    }
end

-- ---- The flag ----

for place = 1, 8 do LeagueFlag {place, Type = 1, Value = "flag_ground_" .. place} end
for place = 1, 12 do LeagueFlag {100 + place, Type = 2, Value = "flag_sign_" .. place} end
for place, colour in ipairs {"2E4A8C", "8C2E3B", "2E8C58", "6A2E8C", "2F7F9E", "B5762B", "2B8CA3", "555B66"} do
    LeagueColorManager {place, Type = 1, Value = colour}
    LeagueColorManager {
        100 + place, Type = 2,
        Value = ({"FFFFFF", "F4D35E", "F2994B", "9FE8F2", "F28FA3", "B7F28F", "D9B8FF", "101420"})[place],
    }
end
for id, language in ipairs {"All", "English", "Arabic"} do
    LeagueLanguage {id - 1, Name = "AllianceLanguage." .. language, SystemLanguageId = id - 1}
end

-- ---- Buildings ----

-- Effects that members get from a building while it stands.
local benefits = {Workshop = {{3101, 500}}, Depot = {{1125, 2000}}, Mine = {{1141, 1000}, {1142, 1000}}}

-- range: at most 5, because the game looks no further when land is given up.
for building in records [[
    id   name       group  range  width  members  power    row  price  limit  before
    101  Fortress   1      4      3      1        0        12   0      1      0
    102  Fortress2  1      5      3      15       500000   12   0      1      101
    103  Tower      1      4      1      5        20000    14   0      1      101
    104  Workshop   1      0      2      15       100000   18   0      1      101
    105  Depot      1      0      2      10       50000    17   0      1      101
    106  Beacon     2      2      1      0        0        19   500    3      101
    107  Mine       1      0      2      10       75000    16   0      1      105
]] do
    LeagueBuilding {
        building.id, Range = building.range, Width = building.width, Authority = 3, BuildType = building.group,
        Member = building.members, BattleNum = building.power, Durability = 5000 * building.width,
        MapBuidlingType = building.row,
        Limit = building.limit, Restoretime = hour, CanRecycle = building.id ~= 101, DurabilityAdd = 900,
        DurabilityReduce = -1800, EffectId = benefits[building.name],
        PreBuilding = building.before, LeagueBuildingName = "AllianceBuilding." .. building.name,
        LeagueBuildingDes = "AllianceBuilding." .. building.name .. ".Des", Icon = "alliance_" .. building.name,
        NeedScore = building.price,
    }
end
for tier, share in ipairs {0, 5, 10, 20, 40} do
    LeagueLand {
        tier, MinNum = ({0, 1, 5, 15, 40})[tier], MaxNum = ({0, 4, 14, 39, 100000})[tier], TaxRatio = share,
        DropId = 800,
        BossDropId = 800, IntervalTime = hour, AwardMaxNum = tier, AwardDropGroupId = 800, EffectId = {1142},
        DropShow = items.list "honor speed_5m metal_1k",
    }
end
items.drop(800, "honor*10 speed_5m metal_1k", {60, 30, 30})

-- ---- Technology ----

-- Every size of the map has the same technologies; only the numbers of the rows differ.
-- One technology on each page goes on for years, so that tasks which ask for donations can always be done.
for tile, side in ipairs {1200, 800, 500} do
    for tech in records [[
        id   page  name         effect  first  more  top
        101  1     Workers      3101    100    100   15
        102  1     Study        3201    100    100   15
        103  1     Mines        1130    100    100   30
        104  1     Gatherers    1142    300    300   15
        105  1     Help         1801    1      1     10
        201  2     Drums        7201    100    100   15
        202  2     Shields      7202    100    100   15
        203  2     Healers      7203    100    100   30
        204  2     Roads        2401    200    200   15
        205  2     GreatRally   1502    1000   1000  10
        301  3     Walls        1601    2000   2000  30
        302  3     Garrisons    1503    1000   1000  10
        303  3     Convoys      5005    200    200   5
        304  3     Portal       2402    500    500   5
        305  3     Beacons      5001    1      1     10
    ]] do
        LeagueTech {
            (tile - 1) * 1000 + tech.id,
            Table = tech.page,
            PreBuilding = 101,
            BuildingEffect = tech.id % 100 == 4,  -- a technology on each page is weaker without the fortress
            ServerZoneID = side,
            Icon = "tech_alliance_" .. tech.name,
            LeagueTechName = "AllianceTech." .. tech.name,
            LeagueTechDes = "AllianceTech." .. tech.name .. ".Des",
            MaxLevel = tech.top,
            Power = levels(tech.top, function(level) return 100 * level end),
            NeedResearchPoint = levels(tech.top, function(level) return nice(100 * tech.page * level ^ 2.3) end),
            ResType = tech.id % 2 + 1,
            -- A donation costs at least as much as its honour is worth in the alliance's shop, also if the player has bought
            -- the resources. New players can afford the first levels. From the tenth level on, it costs no more.
            ResCost = levels(tech.top, function(level) return nice(4000 * math.min(level, 3) * math.min(level, 10) ^ 2) end),
            DiamondsCost = levels(tech.top, function(level) return nice(2.4 * math.min(level, 3) * math.min(level, 10) ^ 2) end),
            EffectId = tech.effect,
            EffectValue = levels(tech.top, function(level) return tech.first + tech.more * (level - 1) end),
        }
    end
end

-- ---- Shop, gifts, help ----

for place, goods in ipairs {
    {"speed_1h", 600, 300}, {"building_1h", 500, 250}, {"march_50", 1000, 500}, {"shield_8h", 1800, 900},
    {"move_to_alliance", 5400, 2700}, {"ticket", 900, 450}, {"golden_ticket", 4000, 2000}, {"hero_exp_4", 320, 160},
    {"healing_1h", 500, 250}, {"alliance_repair", 900, 450}, {"shard_4", 500, 250}, {"titan_core", 700, 350},
    {"shard_5", 1000, 500},
} do
    LeagueShop {place, Score = goods[2], Honor = goods[3], ItemId = items.id(goods[1])}
end

for gift in records [[
    id  name     gives                                       exp
    1   Small    metal_5k,energy_5k,speed_5m                 10
    2   Fine     metal_10k,energy_10k,speed_15m,shard_2      20
    3   Large    metal_50k,energy_50k,speed_1h               40
    4   Noble    metal_100k,velium_50k,aether_10k*3,hero_exp_3*2,shard_3  80
    11  Task1    speed_15m,metal_10k                         10
    12  Task2    speed_15m*2,energy_10k                      15
    13  Task3    speed_1h,ticket                             20
    14  Task4    speed_1h*2,hero_exp_2                       30
    15  Task5    speed_3h,golden_ticket                      50
    16  Goal     lords_box,golden_ticket*2,hero_exp_4*10     100
]] do
    LeagueGift {
        gift.id, Name = "AllianceGift." .. gift.name, Icon = "gift_" .. gift.name, DropGroupID = 810 + gift.id,
        Exp = gift.exp,
    }
    items.drop(810 + gift.id, table.concat(gift.gives, " "))
end
-- Until level 20, a new gift level brings the same as a gift that an ally has won on a hunt, but its name mustn't speak of one.
-- An alliance reaches that level in its first month or two. The levels after it last for the rest of the year, and each ten of them
-- bring more.
local firstOfLevels, levelsOfFirstGifts = 21, 20
for size, name in ipairs {"Small", "Fine", "Large", "Noble"} do
    LeagueGift {
        firstOfLevels - 1 + size, Name = "LevelGift." .. name, Icon = "gift_" .. name, DropGroupID = 810 + size, Exp = 0,
    }
end
local lateGifts = {
    "golden_ticket*2 shard_5*5 speed_8h", "golden_ticket*2 titan_core*10 gear_1505*15", "golden_ticket*3 titan_exp_3*4 gear_1506*20",
    "lords_box golden_ticket*4 gear_1505*25 gear_1506*25",
}
for size, gives in ipairs(lateGifts) do
    local id = firstOfLevels + 3 + size
    LeagueGift {id, Name = "LevelGift.Noble", Icon = "gift_Noble", DropGroupID = 840 + size, Exp = 0}
    items.drop(840 + size, gives)
end
local total = 0
for level = 1, levelsOfFirstGifts + 10 * #lateGifts do
    local need = nice(1000 * level ^ 1.7)
    local size = level <= levelsOfFirstGifts and (level - 1) // 5 or 4 + (level - levelsOfFirstGifts - 1) // 10
    LeagueGiftLevel {level, NeedExp = need, TotalExp = total, GiftId = firstOfLevels + size}
    total = total + need
end

-- Each kind comes at most every other day, so that players seldom call twice for the same. All rewards are worth the same.
-- A fourth value is the level of the ship from which the event comes, otherwise 5: players must know the titan.
for id, event in ipairs {
    {"Storm", 5, "metal_10k*2 speed_15m"}, {"Lost", 8, "energy_10k*2 speed_15m"},
    {"Feast", 10, "metal_10k energy_10k speed_15m"}, {"Well", 5, "building_15m*2"}, {"Lights", 5, "research_15m*2"},
    {"Stuck", 8, "training_15m healing_15m", 8}, {"Choir", 10, "speed_5m*5"}, {"Bridge", 8, "metal_10k*2 building_15m"},
    {"Race", 5, "energy_10k*2 research_15m"},
} do
    LeagueHelpEvent {
        id, Type = id, EventName = "Aid." .. event[1], EventDes = "Aid." .. event[1] .. ".Des", HelpNum = event[2],
        LvMin = event[4] or 5,
        LvMax = shared.shipLevels, Duration = 4 * hour, Reward = items.pairs(event[3]),
        Cd = 40 * hour,
        DailyTriggerMaxNum = 1, Value = 1,
    }
end

-- Supplies: one at a time can be opened for nothing. Opening another one at once costs as many crystals as its content.
for quality, supply in ipairs {
    {"Crate", "metal_5k speed_5m", 10}, {"Capsule", "hero_exp_2*2 speed_15m", 20},
    {"Container", "hero_exp_3*3 speed_1h", 80}, {"Vault", "titan_scrap ticket speed_1h", 160},
    {"Treasure", "golden_ticket speed_3h titan_scrap*2", 470},
} do
    AllianceSupply {
        quality, Name = "Supply." .. supply[1], Quality = quality, Icon = "item_supplies", Drop = 830 + quality,
        Time = 4 * hour,
        Weight = 6 - quality, NeedDiamonds = supply[3],
    }
    items.drop(830 + quality, supply[2])
end

-- ---- Tasks of the whole alliance ----

-- The third number of an item is the level of the ship from which on the player gets it.
local function forLargeShips(stage)
    return {{items.id "hero_exp_4", stage, 18}, {items.id "speed_1h", stage, 18}, {items.id "shard_5", 2 * stage, 25}}
end

local lastTask = 0
for tile, side in ipairs {1200, 800, 500} do
    for group, task in ipairs {
        {"Husks", 1491, {{1, 50}, {5, 100}, {10, 200}}},
        {"Gathering", 1001, {{1, 500000}, {1, 2000000}, {1, 10000000}}},
        {"Helping", 1602, {{100}, {300}, {700}}}, {"Training", 1803, {{2000}, {10000}, {50000}}},
        {"Research", 1603, {{4}, {13}, {42}}},
    } do
        for stage, parameter in ipairs(task[3]) do
            lastTask = lastTask + 1
            LeagueTask {
                lastTask, GroupId = group, Stage = stage, ServerZoneID = side, GroupName = "AllianceTask." .. task[1],
                Icon = "alliance_task_" .. task[1], TaskType = task[2], Parameter = parameter,
                Describe = "Task." .. task[2],
                Reward = shared.join(items.pairs("honor*" .. 50 * stage .. " speed_15m*" .. stage), forLargeShips(stage)),
            }
        end
    end
end

-- ---- What is written into the alliance's log and chat ----

for id = 1, 26 do LeagueEvent {id, Table = 1, Des = "AllianceLog." .. id} end
for id = 1, 14 do
    local isAttack = id >= 10 and id <= 12
    local title = isAttack and "RallyNews.Attack" or (id <= 6 or id == 13) and "MapButton.Rally" or "RallyNews.Title"
    AllianceRally {id, TitleKey = title, ContentKey = "RallyNews." .. id}
end

-- ---- Castles ----

-- Castle 1 is the king's city, then come the capitals of the states around it, then the barracks that guard the way.
-- Each place is measured from the middle of the map, in per cent.
local places = {{0, 0}, {-22, -22}, {22, -22}, {-22, 22}, {22, 22}, {0, -8}, {8, 0}, {0, 8}, {-8, 0}}
for tile, side in ipairs {1200, 800, 500} do
    for number, place in ipairs(places) do
        local isKing, isCapital = number == 1, number > 1 and number < 6
        local rank = isKing and 3 or 2
        local guards = levels(#troops.kinds, function(kind)
            return troops.kinds[kind].unit + troops.huskOffset + rank
        end)
        CastleDefense {
            (tile - 1) * 100 + number,
            ServerZoneID = side,
            Name = "Castle." .. number,
            Icon = isKing and "castle_king" or isCapital and "castle_capital" or "castle_barrack",
            NpcId = 1,
            DefenseSoldierId = guards,
            DefenseSoldierNum = shared.times(#guards, isKing and 800 or isCapital and 600 or 300),
            OccupationalEffect = isKing and {{7201, 1000}, {1130, 1000}}
                or isCapital and {{1130, 500}}
                or {{7202, 300}},
            Coordinate = {side // 2 + side * place[1] // 100, side // 2 + side * place[2] // 100},
            Length = isKing and 5 or 3,
            Type = {items.id "lords_box"},
            ItemId = items.list "lords_box war_box heroes_box",
            Num = {isKing and 10 or 5, isKing and 20 or 10, isKing and 20 or 10},
            JoinGift = {items.id "war_box"},
            MapBuidlingType = isKing and 8 or isCapital and 11 or 21,
        }
    end
end
for id = 1, 6 do CastleFlag {id, Icon = "castle_flag_" .. id, Name = "CastleFlag." .. id, order = id} end
for id, office in ipairs {
    {"King", {{7201, 1000}, {1130, 1000}}}, {"Marshal", {{7201, 500}}}, {"Steward", {{1130, 1000}}},
    {"Architect", {{3101, 1000}}},
    {"Sage", {{3201, 1000}}}, {"Surgeon", {{1401, 1500}}}, {"Thief", {{7202, -500}}}, {"Fool", {{1130, -500}}},
} do
    CastleOfficial {
        id, OfficalType = id > 6 and 2 or 1, CastleOfficalNameId = "KingOffice." .. office[1],
        OfficalEffect = office[2],
    }
end
for id = 1, 6 do CastleRecord {id, Des = "CastleRecord." .. id} end
