-- The world map: its objects, marches, and the actions on them.
local shared = require "shared"
local items = require "items"
local troops = require "troops"
local levels, nice, minute = shared.levels, shared.nice, shared.minute

-- ---- Looks ----

local lastLook = 0
local function look(model, icon, color, zoom)
    lastLook = lastLook + 1
    MapModelConfig {
        lastLook, Model = model, ModelNew = model, WorldCameraX = 0, WorldCameraY = 6 * (zoom or 1),
        WorldCameraZ = -60 * (zoom or 1), WorldCameraPitch = 17, Icon = icon,
        Ring = icon:find "husk" and "ef_Map_Threat" or "ef_Map_Ring", Color = color or "FFFFFF",
    }
    return lastLook
end

-- ---- Husks on the plain ----

local huskKinds = {"Lancer", "Marksman", "Drone", "Walker", "Sage"}
local huskLooks, trioLooks, elderLooks, packLooks = {}, {}, {}, {}
for place, name in ipairs(huskKinds) do
    huskLooks[place] = look("Map_Husk_" .. name, "map_husk_" .. name, "F2564B", 0.92)
    trioLooks[place] = look("Map_Trio_" .. name, "map_husk_" .. name, "F2564B", 0.92)
    packLooks[place] = look("Map_Pack_" .. name, "map_husk_" .. name, "F2564B", 1)
    elderLooks[place] = look("Map_Elder_" .. name, "map_husk_" .. name, "C04BF2", 1.2)
end

-- The rewards of husks, by their strength. Up to level 20 they include ship parts, from then on shards for heroes. The elders
-- above level 30, whom milestones open one by one from the sixth month on, bring what the last buildings lack.
local finds = {
    "metal_1k energy_1k speed_5m hero_exp_1", "metal_5k energy_5k building_15m training_15m hero_exp_1",
    "metal_10k energy_10k speed_15m research_15m hero_exp_2", "metal_10k energy_10k velium_5k speed_1h hero_exp_2 ship_part",
    "metal_50k energy_50k velium_10k speed_1h hero_exp_3 shard_5",
    "energy_100k aether_10k speed_3h hero_exp_3 titan_core shard_5*2",
    "metal_100k velium_10k speed_3h hero_exp_3 titan_core shard_5*2",
    "velium_100k aether_10k speed_3h hero_exp_3 titan_core shard_5*2",
}
-- The three heroes of the first minutes beat all husks below this level. From it on, a player of the first evening wins only with heroes
-- who have been trained, and so learns to compare the powers before a march. Tasks ask for these levels from the 29th minute on.
local firstStrong = 3
for level = 1, 40 do
    local kind, isElder = (level - 1) % #huskKinds + 1, level > 30
    -- From level 11 on, three husks come together, and from level 26 on ten. One march beats them all, and brings as much as so
    -- many hunts. So a day's stamina takes neither fifty marches in the second week nor thirty on each day of the year, but one
    -- a visit. It costs a little less, because more stamina is left over at the end of a visit.
    local together = level > 25 and 10 or level > 10 and 3 or 1
    local found = finds[(level + 4) // 5]
    local first = isElder and "crystals*" .. 10 * level .. " stamina_10 golden_ticket*3" or "crystals*" .. 5 + level .. " stamina_10"
    Monster {
        level,
        Rank = level,
        Exp = nice(20 * level ^ 1.5) * together,
        CostPhysical = ({[10] = 60, [3] = 15 + 2 * (level // 10)})[together] or 5 + level // 10,
        -- A gift for each husk. The server counts and rewards as many husks as there are gifts.
        DropLeagueGiftID = shared.times(together, level > 20 and 4 or level >= 10 and 1 + level // 10 or 0),
        FirstDrop = 20100 + level,
        FirstDropShow = items.list(first),
        DropGroup = 20000 + level,
        DropItemIDShow = items.list(found),
        Power = math.max(nice(25 * level ^ 1.5 * 1.13 ^ (level - 1)), level < firstStrong and 0 or 5000 + 300 * level),
        MapModel = (isElder and elderLooks or together > 3 and packLooks or together > 1 and trioLooks or huskLooks)[kind],
        ModelShowInMail = "monster_" .. huskKinds[kind],
        Run = {"run"},
        Idle = {"idle"},
        Attack = {"fight"},
        Die = {"die"},
        Name = "Monster." .. huskKinds[kind] .. (({[10] = ".Pack", [3] = ".Trio"})[together] or ""),
    }
    items.drop(20000 + level, found, levels(#items.pairs(found), function() return 100 end))
    items.drop(20100 + level, first)
end

-- Monsters that need a rally: alone, or in a pack that only an alliance can beat. finds: the rewards of their first level.
-- Swarms always come with the lowest two levels, so these have to be worth a rally in a large city, too.
for _, family in ipairs {
    {first = 0, kind = 0, name = "Colossus", size = 1, zoom = 2, finds = 2, levels = 15},
    {first = 100, kind = 1, name = "Swarm", size = 1.5, zoom = 1.6, finds = 4, levels = 10},
} do
    local appearance = look("Map_" .. family.name, "map_husk_" .. family.name, "C04BF2", family.zoom)
    for level = 1, family.levels do
        -- Players who can hurt the strong ones own millions of resources.
        local found = finds[math.min(family.finds + level // 2, #finds)]:gsub("%a+_100k %a+_10k", "speed_8h")
            .. " titan_scrap*" .. 2 * level
            .. " titan_exp_2*" .. (level + 1) // 2  -- lets the titan grow on after the campaign is won
        local trophy = "golden_ticket*" .. 1 + level // 3 .. " " .. found
        Boss {
            family.first + level,
            Rank = level,
            Type = family.kind,
            CostPhysical = 10,
            DropGroup = 20200 + family.first + level,
            DropItemIDShow = items.list(found),
            KillDownDrop = 20400 + family.first + level,
            BossAllianceAward = 1 + level // 4,
            KillDownDropItemIDShow = items.list(trophy),
            Power = nice(3000 * family.size ^ 3 * 1.7 ^ (level - 1)),
            MapModel = appearance,
            Run = {"run"},
            Idle = {"idle"},
            Attack = {"fight"},
            Die = {"die"},
            ModelShowInMail = "boss_" .. family.name,
            Name = "Monster." .. family.name,
            UnitDes = "Monster." .. family.name .. ".Des",
            Head = "boss_head_" .. family.name,
            MonsterLv = math.min(2 + 3 * level, 29),  -- a player who has beaten a husk of this level can hurt it
            TitanEquipLv = 1 + level // 3,
        }
        items.drop(20200 + family.first + level, found, levels(#items.pairs(found), function() return 100 end))
        items.drop(20400 + family.first + level, trophy)
    end
end

-- ---- What can be gathered ----

local resource, money = 4, 3  -- kinds of drops

-- row: number of the deposit on the map. opens: the level of the ship that opens it.
for place, deposit in ipairs {
    {name = "Metal", row = 2, amount = 20000, speed = 20000, opens = 1},
    {name = "Energy", row = 3, amount = 20000, speed = 20000, opens = 1},
    {name = "Velium", row = 4, amount = 5000, speed = 5000, opens = 8},
    {name = "Aether", row = 5, amount = 2000, speed = 2000, opens = 13},
    {name = "Crystals", row = 6, amount = 3, speed = 3, opens = 10, kind = money},
    {name = "Alliance", row = 20, amount = 2000000, speed = 30000, opens = 6},
} do
    local appearance = look("Deposit_" .. deposit.name, "map_deposit_" .. deposit.name, "FFFFFF")
    for level = 1, 10 do
        CollectPoint {
            300000 + place * 100 + level,
            Type = deposit.row,
            Name = "Deposit." .. deposit.name,
            Model = "Deposit_" .. deposit.name,
            MapModel = appearance,
            Level = level,
            UserNum = deposit.row == 20 and 50 or 1,
            DropType = deposit.kind or resource,
            DropId = deposit.kind and -1 or (deposit.row == 20 and 1 or place),
            UnlockLevel = deposit.opens,
            -- Great deposits last for half a day, and the greatest ones for a whole day, so that one march is enough for all its visits.
            ResNum = nice(deposit.amount * level ^ 1.4
                * ((level < 8 or deposit.kind == money) and 1 or (level < 9 or deposit.row == 20) and 2 or 4)),
            CollectType = 1,
            RecoveryTime = 4 * shared.hour,
            -- The boost for gathering costs what it brings at the fastest deposits, so great ones are no faster.
            ResSpeed = math.min(nice(deposit.speed * level ^ 0.4), 50000),
            IconId = "deposit_" .. deposit.name,
        }
    end
end

-- ---- Cities ----

local shipLooks = {}
for form = 1, 5 do shipLooks[form] = look("Ship_City_" .. form, "map_city", "FFFFFF", 2) end
for level = 1, shared.shipLevels do
    local form = math.min((level - 1) // 5 + 1, #shipLooks)
    MotherShip {level, Level = level, Model = "Ship_City_" .. form, MapModel = shipLooks[form], Length = 2}
end

-- ---- What stands on the map, and the buttons around it ----

-- What stands in the city, too, sounds as it does there. All else on the map has the sound of a plain touch.
local touchSounds = {
    Husk = "map_husk", Swarm = "map_husk", Colossus = "map_colossus", City = "building_Ship",
    Capital = "building_Monument", King = "building_Monument", Fortress = "building_AllianceHall",
    Tower = "building_Turret", Depot = "building_Storehouse", Mine = "building_MetalMine",
}
for _, name in ipairs {"Metal", "Energy", "Velium", "Aether", "Crystals", "AllianceDeposit"} do
    touchSounds[name] = "building_MetalMine"
end

-- type: the server's number for the object. If several rows share a type, the first one decides about the buttons.
local attackCity = {301, 302, 303, 304, 305, 306, 307, 308}
local alliance = {501, 502, 302, 303, 304, 307}
local deposit = {401, 404, 303, 606, 203}  -- 606 sends an attack; only that drives off another player's march
local castle = {604, 605, 607, 608, 609, 611}
for _, thing in ipairs {
    {1, 1, "Husk", "Map_Husk_Lancer", {401, 304}, 1},
    {2, 2, "Metal", "Deposit_Metal", deposit, 1},
    {3, 4, "Energy", "Deposit_Energy", deposit, 1},
    {4, 2, "Velium", "Deposit_Velium", deposit, 1},
    {5, 2, "Aether", "Deposit_Aether", deposit, 1},
    {6, 2, "Crystals", "Deposit_Crystals", deposit, 1},
    {8, 8, "King", "Castle_King", shared.join({603, 610}, castle), 5},
    {11, 7, "Capital", "Castle_Capital", {705, 712, 706, 707, 708, 709, 710, 711}, 3},
    {12, 12, "Fortress", "Alliance_Fortress", alliance, 3, held = "Alliance_Fortress_held"},
    {13, 9, "City", "Ship_City_1", attackCity, 2},
    {14, 14, "Tower", "Alliance_Tower", alliance, 1},
    {15, 11, "Colossus", "Map_Colossus", {401, 302, 304}, 2},
    {16, 13, "Mine", "Alliance_Mine", alliance, 2},
    {17, 15, "Depot", "Alliance_Depot", alliance, 2},
    {18, 16, "Workshop", "Alliance_Workshop", alliance, 2},
    {19, 17, "Beacon", "Alliance_Beacon", alliance, 1},
    {20, 3, "AllianceDeposit", "Deposit_Alliance", {401, 394, 203}, 2},
    {21, 18, "Barrack", "Castle_Barrack", castle, 3},
    {22, 19, "Swarm", "Map_Swarm", {401, 302}, 2},
    {99, 99, "Empty", "na", {101, 103, 104}, 1},
} do
    MapBuildingType {
        thing[1], Type = thing[2], Key = "Map." .. thing[3], Des = "Map." .. thing[3] .. ".Des",
        Model = thing.held or thing[4],
        MapModel = thing[4] ~= "na" and look(thing[4], "map_" .. thing[3]) or 0, ButtonId = thing[5],
        Length = thing[6],
        TouchSound = touchSounds[thing[3]] or "map_touch", Scaling = thing[6],
    }
end

-- whose: w nobody's, e another player's, s the player's own, a of the player's alliance. with: a only for members of an
-- alliance, - always. open: only while the castle is open for war. place: the lowest rank in the alliance that may use
-- it, 0 to 4.
for button in records [[
    id   name         whose  with  place  open  march  kind
    101  MoveHere     w      -     0      -     -      -
    103  PlaceBeacon  w      a     3      -     -      -
    104  Territory    w      a     0      -     -      -
    201  Troops       wesa   -     0      -     -      -
    202  SpeedUp      s      -     0      -     yes    -
    203  Recall       wesa   -     0      -     yes    -
    204  Disband      s      -     0      -     yes    -
    301  Player       ea     -     0      -     -      -
    302  Rally        we     a     0      -     -      attack
    303  Scout        e      -     0      -     -      scout
    304  Attack       we     -     0      -     -      attack
    305  Buffs        s      -     0      -     -      -
    306  Enter        s      -     0      -     -      -
    307  Reinforce    a      a     0      -     -      -
    308  Transport    a      a     0      -     -      -
    394  Gather       a      a     0      -     -      -
    401  Details      wesa   -     0      -     -      -
    403  Gather       w      -     0      -     -      -
    404  Gather       w      -     0      -     -      -
    501  Details      esa    -     0      -     -      -
    502  Garrison     a      a     0      -     -      -
    602  Nothing      w      -     0      -     -      -
    603  Offices      wesa   -     0      -     -      -
    604  Details      wesa   -     0      -     -      -
    605  Attack       we     a     0      yes   -      attack
    606  Take         e      -     0      -     -      attack
    607  Reinforce    sa     a     0      yes   -      -
    608  Garrison     sa     a     0      yes   -      -
    609  Scout        we     a     0      yes   -      scout
    610  Rights       s      -     0      -     -      -
    611  Rally        we     a     0      yes   -      attack
    705  Details      wesa   -     0      -     -      -
    706  Attack       w      a     0      yes   -      attack
    707  Attack       e      a     0      yes   -      attack
    708  Reinforce    sa     a     0      yes   -      -
    709  Garrison     sa     a     0      yes   -      -
    710  Scout        we     a     0      yes   -      scout
    711  Rally        we     a     0      yes   -      attack
    712  Apply        wesa   a     0      -     -      -
    801  ToStart      wesa   -     0      -     -      -
    802  ToMarch      wesa   -     0      -     -      -
    803  ToEnd        wesa   -     0      -     -      -
]] do
    local is = function(letter) return button.whose:find(letter, 1, true) ~= nil end
    MapButton {
        button.id,
        Icon = "btn_map_" .. button.name,
        Key = "MapButton." .. button.name,
        Garrison = button.march ~= nil,
        Wild = is "w",
        Enemy = is "e",
        Self = is "s",
        Ally = is "a",
        Alone = button.with == nil,
        Union = true,
        UnionOfficials = button.place,
        Unedit = true,
        Server = true,
        AttackDecision = button.kind == "attack",
        InvestigationDecision = button.kind == "scout",
        TownOpen = button.open ~= nil and button.id >= 700,
        CastleOpen = button.open ~= nil and button.id < 700,
    }
end

-- The areas of the map, for each of its sizes. The middle belongs to the king. A search proposes the best deposits
-- everywhere, because it finds them near any city.
for tile, side in ipairs {1200, 800, 500} do
    local add = function(id, inside, outside)
        MapArea {
            (tile - 1) * 100 + id, CenterXY = {side // 2, side // 2},
            InsideRadius = side * inside // 100,
            OutsideRadius = side * outside // 100, DefaultSearchlevel = 10,
        }
    end
    add(1, 0, 3)
    add(2, 3, 12)
    add(3, 12, 20)
    add(4, 20, 30)
    add(5, 30, 40)
    add(6, 40, 75)
end

-- ---- Marches ----

local battle, scout, rallying, reinforcing, gathering, transport, aid = 0, 1, 5, 7, 9, 10, 13
local waits, marches, returns, fights, stays, follows = 0, 1, 2, 3, 4, 6
local recall, details, speedUp = 1, 2, 3

local lastState = 0
local function state(kind, phase, isRally, text, button, icon)
    lastState = lastState + 1
    MarchingState {
        lastState, Type = kind, State = phase, Gather = isRally, Icon = icon or "march_" .. kind, MarchButton = button,
        TextType = text == "Stays" and 2 or 1, TextID = "March." .. text,
    }
end
for _, kind in ipairs {
    {battle, "Attack"}, {scout, "Scout"}, {rallying, "Join"}, {reinforcing, "Reinforce"},
    {gathering, "Gather", "Icon-001"},
    {transport, "Transport"}, {aid, "Aid"},
} do
    for _, isRally in ipairs {false, true} do
        state(kind[1], waits, isRally, "Waits", isRally and details or recall, kind[3])
        state(kind[1], marches, isRally, kind[2], kind[1] == scout and recall or speedUp, kind[3])
        state(kind[1], returns, isRally, "Returns", speedUp, kind[3])
        state(kind[1], fights, isRally, "Fights", 0, kind[3])
        local stay = kind[1] == gathering and "Gathers" or kind[1] == rallying and "Waits" or "Stays"
        state(kind[1], stays, isRally, stay, (kind[1] == reinforcing or kind[1] == rallying) and details or recall, kind[3])
        state(kind[1], follows, isRally, "Follows", details, kind[3])
    end
end

-- The number of ships in the model of a march.
local ships = {March_Small = 1, March_Middle = 3, March_Large = 5, March_Scout = 1, March_Hauler = 1}

-- The models of marches, by kind: 0 any other, 1 a march, 2 a rally, 3 a scout, 4 a transport, 5 help.
local lastMarch = 0
for _, way in ipairs {
    {0, "March_Small"}, {1, "March_Small", "March_Middle", "March_Large"}, {2, "March_Large"}, {3, "March_Scout"},
    {4, "March_Hauler"}, {5, "March_Scout"},
} do
    local limits = {0, 500, 5000, 100000000}
    for size = 2, #way do
        lastMarch = lastMarch + 1
        MarchingUnitNumber {
            lastMarch, Type = way[1], SoldierMin = limits[size - 1],
            SoldierMax = #way == size and limits[4] or limits[size] - 1,
            Quantity = levels(ships[way[size]], function(ship) return ship - 1 end), ModelName = way[size], StandbyAction = "idle", AttackAction = "attack",
        }
    end
end

-- The trails behind marches. The second is for subscribers.
for id, trail in pairs {[0] = "Dust", [1] = "Aurora", [2] = "Comet"} do
    ResourceGroupConfig {
        id, Type = 1, ResourceGroup = "Trail_" .. trail, IsDefaultUnlock = id == 0, Icon = "trail_" .. trail,
        Name = "Trail." .. trail,
    }
end

AssemblingTime {1, Time1 = {5 * minute, 10 * minute, 30 * minute, 60 * minute}}
AssemblingTime {2, Time1 = {10 * minute, 20 * minute, 30 * minute, 60 * minute}}

NpcId {1, NpcName = "Npc.Husks", HeadIcon = 99}
NpcId {2, NpcName = "Npc.Settlers", HeadIcon = 99}
