-- The five kinds of troops with their ranks, and the husks that the player fights.
local shared = require "shared"
local nice = shared.nice

-- The last ranks come with the last levels of the barracks, so there is a better kind every two months or so, to which players
-- can promote the soldiers whom they have. The last ranks of husks have other names and looks, but are as strong as the fifth:
-- behind the gate, husks grow with each mission (missions.lua).
local ranks, ranksOfHusks = 9, 8
-- The strength of each rank, relative to the first one, and the level of the barracks that can train it.
local strength = {1, 1.5, 2.2, 3.2, 4.6, 5.6, 6.8, 8.2, 9.8}
local barracksLevel = {1, 5, 10, 15, 19, 22, 26, 30, 33}
-- The price and the time of the last ranks, relative to the first one. Those of the others follow from their strength.
local prices = {[6] = 6.4, [7] = 8.6, [8] = 11.5, [9] = 15}
local times = {[6] = 25, [7] = 38, [8] = 55, [9] = 75}

-- Weapons: 1 hits at once, 2 shoots, 3 hits an area. Ways: 1 walks, 2 drives, 3 flies. Targets: 1 on the ground,
-- 3 everything. Each kind beats the next one here; the last beats the first.
local kinds, ofBarracks = {}, {}
for kind in records [[
    barracks  name      beats  attack  health  defence  weapon  way  targets  range  interval  speed  load  march  metal  energy  seconds  deploy
    12        Lancer    14     12      120     9        1       1    1        1500   1200      4500   12    11     30     20      3        3
    14        Marksman  16     15      80      5        2       1    3        9500   1500      4000   10    10     25     30      3        3
    16        Drone     15     13      70      6        2       3    3        8000   1000      6500   6     16     40     50      5        4
    15        Walker    13     18      150     12       3       2    1        8500   2500      3000   20    7      60     40      6        5
    13        Sage      12     16      75      5        2       1    3        8500   1800      3800   8     9      30     45      4        4
]] do
    kind.unit = 10000 + (kind.barracks - 11) * 100  -- 10101 is the first rank of the first kind
    kinds[#kinds + 1] = kind
    ofBarracks[kind.barracks] = kind
end

-- The ids of husks are higher by this number than those of the troops that they look and fight like.
local huskOffset = 2000

-- Adds troops or husks. If `id` and `more` are given, adds troops that are so many times as strong as their rank, and that
-- nobody can train.
local function add(kind, rank, isHusk, id, more)
    local offset = isHusk and huskOffset or 0
    local isTrained = not isHusk and not id
    local look, shown = kind.unit + offset + rank, rank
    id, more = id or look, more or 1
    local text = (isHusk and "Husk." or "Troop.") .. kind.name
    if isHusk then rank = math.min(rank, 5) end
    local beaten = ofBarracks[kind.beats]
    local price = prices[rank] or strength[rank]
    -- The kinds that this one beats and loses to, both as troops of players.
    local beats, losesTo = beaten.unit + rank, nil
    for _, other in ipairs(kinds) do
        if other.beats == kind.barracks then losesTo = other.unit + rank end
    end
    local skills = {kind.barracks - 11 + 100}
    if rank >= 3 then table.insert(skills, kind.barracks - 11 + 110) end
    local hasGun = kind.name == "Walker" and not isHusk
    Army {
        id,
        UnitName = text .. shown,
        UnitDes = text .. ".Des",
        UnitDesShort = text .. ".Short",
        Advantage = beats,
        SufferLosses = losesTo,
        UnitType = kind.barracks - 11,
        UnitRank = shown,
        BuildId = isHusk and 0 or kind.barracks,
        ArmyType = kind.barracks,
        BuildLevel = more == 1 and barracksLevel[rank] or 0,
        AttackValue = nice(kind.attack * strength[rank] * more),
        HPMax = nice(kind.health * strength[rank] * more),
        DefenseValue = nice(kind.defence * strength[rank]),
        ArmorType = kind.way == 1 and 1 or 2,
        WeaponType = kind.weapon,
        HurtAngle = kind.weapon == 3 and 180 or 0,
        HurtRudius = kind.weapon == 3 and 3000 or 0,
        AttackType = kind.targets,
        TargetType = kind.targets,
        -- From the fifth rank on, troops fill their bags for half a day, so that players don't have to send them out at each visit.
        Carry = (rank < 5 and 1 or 2) * (kind.load + 2 * (rank - 1)),
        AttackRange = kind.range,
        AttackInterval = kind.interval,
        AttackSpeed = 100,
        MoveSpeed = kind.speed,
        MoveType = kind.way,
        WorldMove = kind.march,
        TurnSpeed = 360,
        Acceleration = 20,
        TankAttackTarget = kind.way == 2,
        Power = nice(150 * strength[rank] ^ 1.4),
        KeepEnergy = 20 * rank,
        CostRSS = {0, nice(kind.metal * price), nice(kind.energy * price),
                   rank < 4 and 0 or kind.metal * (rank - 3), rank < 5 and 0 or kind.energy // 2},
        CostTime_S = nice(kind.seconds * (times[rank] or strength[rank] ^ 1.6)),
        Capacity = 1,
        Skill_1 = skills,
        wounded = true,
        FallTime = 600,
        SubModel = hasGun and {"Gun_Pod"} or nil,
        SubModelCoordinate = hasGun and {0, 2.7, 0} or nil,
        UnitEnergyConsumption = kind.deploy,
        EnterMode = ({1, 4, 2})[kind.way],
        ModelID = look,
        Icon = text:lower():gsub("%.", "_") .. "_" .. shown,
        Quality = shown,
        IsPlayer = isTrained,
        ModelGroup = isHusk and "Chaos" or "Lanceguard",
        IsBaseType = rank == 1 and 1 or 0,
        AppearMusic = "na",
        MoveMusic = "na",
        ArmsCamp = isHusk and 2 or 1,
        DragEffName = "ef_Scene_DropMark",
    }
end

for _, kind in ipairs(kinds) do
    for rank = 1, ranks do add(kind, rank, false) end
    UnitType {kind.barracks - 11, UnitTypeName = "Troop." .. kind.name, RelationBuildingTypeId = kind.barracks}
end
for _, kind in ipairs(kinds) do
    for rank = 1, ranksOfHusks do add(kind, rank, true) end
end

-- ---- What troops are good at ----

-- Troops do more damage to the kind that they beat, and from the third rank on they have more of everything.
for _, kind in ipairs(kinds) do
    local place = kind.barracks - 11
    UnactiveSkill {
        100 + place, Name = "TroopSkill.Bane", DesLong = "TroopSkill.Bane" .. place, Des = "TroopSkill.Bane" .. place,
        Level = 1, IsFight = true, Effect = {{7300 + kind.beats - 11, 2500}}, Icon = "skill_bane_" .. place,
    }
    UnactiveSkill {
        110 + place, Name = "TroopSkill.Drill", DesLong = "TroopSkill.Drill.Des", Des = "TroopSkill.Drill.Des",
        Level = 1,
        IsFight = true, Effect = {{7201, 500}, {7203, 500}}, Icon = "skill_drill",
    }
end

return {
    kinds = kinds, ofBarracks = ofBarracks, ranks = ranks, ranksOfHusks = ranksOfHusks, huskOffset = huskOffset, add = add,
}
