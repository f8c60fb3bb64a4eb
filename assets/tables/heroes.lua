-- The heroes: names, growth, equipment, and the offices in which they help.
local shared = require "shared"
local items = require "items"
local spoils = require "spoils"
local levels, nice = shared.levels, shared.nice

-- The first campaign, up to the gate, makes heroes of the tenth colour. The lands behind it bring the others.
local colours, coloursToGate, stars = 25, 10, 6
local topLevel = 200
-- By colour. Heroes reach the tenth weeks before the gate opens, and need all these levels until then.
local levelMax = {10, 15, 20, 25, 30, 35, 41, 49, 57, 67, 75, 82, 97, 105, 118, 130, 138, 145, 152}
for colour = #levelMax + 1, colours do levelMax[colour] = topLevel end
-- The number of the pieces that nobody wears, because others are made of them. Players keep them in their bags, so colours
-- that were added later have their pieces behind them.
local relics = 15
local function piecesOf(colour) return colour < relics and colour or colour + 1 end

-- The shares of strength, agility, intellect and tenacity for each duty: 1 fighter, 2 scout, 3 scholar, 4 guardian. The
-- main attribute has the full start value and growth; the others have a part of it.
local shares = {
    {1, 0.55, 0.35, 0.7},
    {0.5, 1, 0.55, 0.45},
    {0.3, 0.55, 1, 0.5},
    {0.55, 0.35, 0.5, 1},
}
local weapons = {
    {kind = 1, range = 2000, interval = 1300, speed = 4800},
    {kind = 2, range = 9000, interval = 1500, speed = 5200},
    {kind = 3, range = 8500, interval = 1900, speed = 4200},
    {kind = 1, range = 2500, interval = 1600, speed = 4200},
}
-- The office in which the second passive skill works, by duty.
local offices = {4, 1, 3, 5}

-- skill: the active one, a row of `actives` in battle.lua. troops: the kind that the hero leads best. calls: the level of the
-- main ship from which the hero answers calls, if at all. Some heroes come earlier: from missions of the first week (tasks.lua),
-- missions behind the gate (spoils.lua), the traders of a season or the gifts of the day (events.lua). So a new hero comes about
-- every six weeks until the tenth month, and in most months somebody answers calls who still lacks stars.
local heroes = {}
for hero in records [[
    id  name     quality  duty  troops  skill    office  calls
    1   Maren    5        1     1       quake    -       1
    2   Teodric  4        1     4       rally    2       7
    3   Ilka     5        2     3       meteor   -       1
    4   Bram     4        2     4       sweep    -       26
    5   Nerin    5        3     2       storm    -       9
    6   Sefa     4        3     2       lance    2       32
    7   Joric    3        1     1       pots     -       1
    8   Wenna    3        4     1       shield   -       1
    9   Okari    4        2     5       ray      -       35
    10  Lysa     3        3     2       shatter  -       1
    11  Corvan   2        1     1       blades   -       9
    12  Pia      2        4     4       heal     -       18
    13  Halvard  4        1     4       leap     -       27
    14  Zora     3        2     3       strafe   2       19
    15  Tamsin   5        4     1       shield   -       17
    16  Edo      2        2     3       blink    -       17
    17  Runa     3        3     5       star     -       34
    18  Silas    4        4     1       spring   -       31
    19  Mirembe  5        2     5       gale     -       36
    20  Gaspar   3        2     3       stakes   -       30
    21  Amaya    4        4     2       heal     -       29
    22  Dov      2        3     5       beams    -       24
    23  Ingrid   3        1     1       frenzy   2       33
    24  Anselm   2        4     4       veil     -       22
    25  Vesna    5        3     2       freeze   -       -
]] do
    hero.row = 20000 + hero.id
    hero.text = "Hero." .. hero.id
    hero.office = hero.office or offices[hero.duty]
    hero.combos = {}
    heroes[hero.id] = hero
end

-- ---- Combos: three heroes who fight well together ----

-- Most players have Maren, Teodric and Joric as their best three for months. They are no combo, so that tasks for combos ask for others.
-- From the fourth month on, somebody new comes about every five weeks, and forms a combo with two whom all players have. In
-- missions, each of the three then has so much more of all attributes that they are the best team for some weeks, until the next
-- one comes.
local allTroops, attributes = 7201, 8001
local combos = {
    {{1, 2, 8}, allTroops, 500}, {{3, 14, 16}, 6603, 1000}, {{5, 6, 10}, 6602, 1000}, {{15, 18, 21}, 7203, 600},
    {{17, 19, 23}, 6605, 1000}, {{11, 20, 22}, allTroops, 400}, {{8, 12, 24}, 7202, 600}, {{4, 9, 13}, 6604, 1000},
    {{1, 3, 5}, allTroops, 1200}, {{15, 19, 21}, 7203, 1200}, {{1, 3, 7}, allTroops, 300},  -- the last: the tutorial's team
    {{21, 1, 15}, attributes, 110}, {{20, 2, 3}, attributes, 135}, {{18, 1, 4}, attributes, 170}, {{6, 2, 5}, attributes, 235},
    {{17, 2, 13}, attributes, 260}, {{9, 2, 3}, attributes, 230}, {{19, 1, 23}, attributes, 240},
    {{25, 1, 15}, attributes, 250},
}
for id, combo in ipairs(combos) do
    local effects = {{combo[2], combo[3]}}
    if combo[2] == attributes then effects = levels(4, function(place) return {attributes + place - 1, combo[3]} end) end
    for _, hero in ipairs(combo[1]) do table.insert(heroes[hero].combos, id) end
    HeroCombo {
        id, ComboName = "Combo." .. id, HeroList = levels(3, function(place) return 20000 + combo[1][place] end),
        Effect = effects, ComboEffectDesc = "Combo.Effect" .. combo[2],
    }
end

-- ---- What all have in common ----

for quality = 1, 5 do HeroQuality {quality, HeroQualityName = "Hero.Quality" .. quality} end

local total = 0
for level = 1, topLevel do
    -- Experience from the level before to this one. Beyond level 40, a player can't train everybody as far any more, and
    -- the best heroes gain a level every few days. If these levels took less, heroes would reach the highest level of a
    -- colour at once, and then wait for weeks for the next colour. Levels above 110 take still more.
    local steepness = math.min(1 + 0.3 * math.max(level - 40, 0), math.max(4, 1.6 + 0.035 * level), 5.2)
    local steeper = level > 110 and 1.6 or 1
    local need = nice(40 * (level - 1) ^ 1.9 * steepness * steeper)
    local limit = 60 + 7 * level + 12 * math.max(level - 60, 0)  -- value at which the bars of the attributes are full
    total = total + need
    HeroLevel {level, NeedExp = need, NeedExpTotal = total, AttributeRestriction = shared.times(4, limit)}
end

-- ---- Equipment ----

-- Six pieces for each colour. Pieces that no mission brings are made of pieces that a mission does bring: players can
-- only make the piece that a hero puts on next, and so no parts for others.
-- effects: the attribute, its value in the first colour, and its value in each later one. This value is constant before the
-- gate, so that a new colour is always worth more than the six pieces that it takes.
local pieces = {
    {icon = "gear_visor", effects = {{8003, 2, 3}, {8004, 1, 2}}},
    {icon = "gear_coat", effects = {{8004, 3, 6}}},
    {icon = "gear_gloves", effects = {{8001, 2, 4}, {8002, 1, 2}}},
    {icon = "gear_boots", effects = {{8002, 3, 5}}},
    {icon = "gear_scope", effects = {{8003, 3, 4}}},
    {icon = "gear_charm", effects = {{8001, 1, 2}, {8002, 1, 2}, {8003, 1, 2}, {8004, 1, 2}}},
}
local timesBehindGate = {3, 3, 4, 5, 6, 7, 9, 10, 11, 12, 13, 14, 15, 16, 17}

-- Returns what a piece adds to an attribute.
local function worthOf(piece, colour, attribute)
    for _, effect in ipairs(piece.effects) do
        if effect[1] == attribute then
            return colour == 1 and effect[2] or effect[3] * (timesBehindGate[colour - coloursToGate] or 1)
        end
    end
    return 0
end
local function colourShown(colour) return ({1, 2, 2, 3, 3, 3, 4, 4, 4})[colour] or 5 end
local gearItem = 6300000
-- The last colours all reach the highest level, so the levels for their pieces rise from this one.
local firstOfLegends, levelOfLegends = 21, 137

-- Returns the name of a piece's picture. There are eight looks (eq_icon.xml); the last one is that of relics.
local function pictureOf(piece, colour)
    local look = colour == relics and 8 or ({1, 2, 2, 3, 3, 3, 4, 4, 4, 5, 5, 5, 6, 6, 6, 6})[colour] or 7
    return piece.icon .. "_" .. look
end

-- Returns the highest colour, up to this one, of which missions bring this kind of piece.
local function found(colour, place)
    return #spoils.missionsFor("gear", colour * 100 + place) > 0 and colour or found(colour - 1, place)
end

-- By colour behind the gate: the relics that each of the first four pieces takes, and each of the last two. Missions bring all
-- relics. Most events, and calls until the ninth month, bring only those of the last two: relics of the first four decide how fast
-- heroes grow, so with more of them, players would win the year's last mission months too early.
local relicsOfAPiece = {
    {45, 60}, {45, 60}, {60, 120}, {95, 230}, {220, 850}, {220, 850}, {270, 900}, {270, 900}, {270, 900}, {270, 900},
    {330, 1100}, {370, 1250}, {410, 1400}, {450, 1550}, {500, 1700},
}

-- Returns the parts of a piece, if the best that missions bring has the colour `best`: twice as many for each colour that
-- lies between, and plain pieces of the next kind. Behind the gate, each colour takes so many relics that a player has to
-- choose whom to raise, and a hero puts on another piece every few days.
local function partsOf(colour, place, best)
    if best == relics and colour ~= relics then
        return {relics * 100 + place}, {relicsOfAPiece[(colour < relics and colour or colour - 1) - coloursToGate][place > 4 and 2 or 1]}
    end
    -- The ninth colour takes as many pieces as the eighth, so that the best heroes reach the tenth in the fourth week.
    local count = 1 << (colour == 9 and 8 or colour) - best
    if count == 1 then return {0}, {0} end
    if colour == 2 then return {best * 100 + place}, {count} end
    return {best * 100 + place, 100 + place % #pieces + 1}, {count, count - 1}
end

for colour = 1, piecesOf(colours) do
    for place, piece in ipairs(pieces) do
        local id = colour * 100 + place
        local text = "Gear." .. colour .. "." .. place
        local description = colour == relics and "Gear.Relic" or "Gear." .. place
        local best = colour > coloursToGate and relics or found(colour, place)
        local missions = spoils.missionsFor("gear", best * 100 + place)
        local parts, counts = partsOf(colour, place, best)
        items.add {
            id = gearItem + id, name = "gear_" .. id, title = text, text = description, tab = 6,
            effect = items.effects.equipment, amount = id, isUsable = false, quality = colourShown(colour),
            icon = pictureOf(piece, colour), sources = missions,
        }
        HeroColourItem {
            id,
            Name = text,
            Des = description .. ".Des",
            ShortDes = description .. ".Des",
            Icon = pictureOf(piece, colour),
            ToItemID = gearItem + id,
            -- Relics can't be worn. Their level is that of the first pieces that are made of them.
            NeedHeroLevel = colour == 1 and 1
                or colour > firstOfLegends and levelOfLegends + 6 * (colour - firstOfLegends)
                or levelMax[colour == relics and coloursToGate or colour < relics and colour - 1 or colour - 2]
                    - (colour > coloursToGate and 15 or 5),
            Quality = colourShown(colour),
            Effect = colour ~= relics and levels(#piece.effects, function(index)
                local attribute = piece.effects[index][1]
                return {attribute, worthOf(piece, colour < relics and colour or colour - 1, attribute)}
            end) or nil,
            NeedItemId = parts,
            NeedItemNum = counts,
            HeroColourItemFrom = {{colour, place}},
            ItemSource = missions,
        }
    end
end

-- ---- Each hero ----

local traders = {[17] = 9, [9] = 10}  -- by hero: the ItemSource (items.lua) of the traders who sell the shards

local shardsForStar = {1, 2, 4, 8, 14, 36}
local shardsAtFirst = {10, 10, 15, 20, 30}  -- by quality

local function grow(row, duty, quality)
    for colour = 1, colours do
        HeroColour {
            row * 100 + colour,
            HeroId = row,
            HeroColourNum = colour,
            HeroLevelMax = levelMax[colour],
            ColourShow = colourShown(colour),
            ColourAdd = ({0, 0, 1, 0, 1, 2, 0, 1, 2})[colour] or colour - coloursToGate,
            NextHeroColourItemId = levels(#pieces, function(place) return piecesOf(colour) * 100 + place end),
            Effect = levels(4, function(attribute)
                -- Behind the gate, a new colour is worth more than the equipment that it takes.
                local worth = 12 * (colour - 1) + (({70, 140, 240, 370, 520, 690, 920, 1185, 1480, 1800, 2150, 2530, 2940, 3380, 3850})[colour - coloursToGate] or 0)
                -- The hero keeps what the pieces of earlier colours have added.
                local kept = 0
                for _, piece in ipairs(pieces) do
                    kept = kept + worthOf(piece, 1, 8000 + attribute) * math.min(colour, coloursToGate)
                        - worthOf(piece, colour, 8000 + attribute)
                end
                return {8000 + attribute, math.floor(worth * shares[duty][attribute]) + kept}
            end),
        }
    end
    for star = 1, stars do
        HeroStar {
            row * 100 + star,
            HeroId = row,
            HeroStarNum = star,
            NeedNum = shardsAtFirst[quality] * shardsForStar[star],
            Effect = levels(4, function(attribute)
                return {8000 + attribute, math.floor((star - 1) * (10 + 3 * quality) * shares[duty][attribute])}
            end),
        }
    end
end

for _, hero in ipairs(heroes) do
    local weapon, share = weapons[hero.duty], shares[hero.duty]
    items.add {
        id = 5007000 + hero.id, name = "shards_" .. hero.id, title = hero.text, text = "Item.HeroShard", tab = 6,
        effect = items.effects.heroShard, amount = hero.row, isUsable = false, quality = hero.quality,
        icon = "shard_hero_" .. hero.id,
        -- The alliance's shop has shards that fit all heroes of the two highest qualities.
        sources = shared.join(
            spoils.missionsFor("shards", hero.id), {traders[hero.id]}, hero.calls and {5} or {}, hero.quality > 3 and {7} or {}),
        heroOrder = hero.id,
    }
    items.add {
        id = 6120000 + hero.id, name = "card_" .. hero.id, title = hero.text, text = "Item.HeroCard", tab = 6,
        isShown = false, quality = hero.quality, icon = "card_hero_" .. hero.id, sources = {5}, heroOrder = hero.id,
    }
    local first, growth = 30 + 4 * hero.quality, 180 + 30 * hero.quality
    local skill = hero.id * 100 + 30001  -- the first star of the active skill; the passive ones have other tens
    local hasGun = hero.skill == "sweep" or hero.skill == "beams"
    HeroNew {
        hero.row,
        HeroName = hero.text,
        IsPlayer = true,
        HeroCardItemId = 6120000 + hero.id,
        HeroFragment = 5007000 + hero.id,
        Quality = hero.quality,
        GrowthType = hero.duty,
        GrowthTypeNew = hero.duty,
        GrowthTypeTips = 20 + hero.duty,
        InitStength = math.floor(first * share[1]),
        InitAgility = math.floor(first * share[2]),
        InitIntelligence = math.floor(first * share[3]),
        InitTenacity = math.floor(first * share[4]),
        StengthGrowth = math.floor(growth * share[1]),
        AgilityGrowth = math.floor(growth * share[2]),
        IntelligenceGrowth = math.floor(growth * share[3]),
        TenacityGrowth = math.floor(growth * share[4]),
        AttackInterval = weapon.interval,
        AttackRange = weapon.range,
        WorldMove = 12,
        HeroSkillGroup = {skill, skill + 30, skill + 20, skill + 10},
        HeroSkillUnlockColour = {1, 2, 4, 7},
        FallTime = 800,
        ModelID = hero.row,
        Icon = "hero_" .. hero.id,
        SkeletonName = "hero_" .. hero.id,
        HeadIcon = "Head_hero_" .. hero.id,
        Desc = hero.text .. ".Des",
        WeaponType = weapon.kind,
        HurtAngle = weapon.kind == 3 and 180 or 0,
        HurtRudius = weapon.kind == 3 and 3500 or 0,
        Soldiertype = hero.troops,
        SoldiertypeTips = 30 + hero.troops,
        MoveSpeed = weapon.speed,
        MoveType = 1,
        TurnSpeed = 360,
        Acceleration = 30,
        IsJump = hero.skill == "leap",
        SubModel = hasGun and {"Gun_Pod"} or nil,
        SubModelCoordinate = hasGun and {0, 2.2, 1} or nil,
        Duty = hero.duty,
        UnitEnergyConsumption = 3 + hero.quality // 2,
        EnterMode = 1,
        ArmorType = 1,
        AttackType = 3,
        TargetType = 3,
        ModelGroup = "Lanceguard",
        ArmsCamp = 1,
        PatrolModel = "Patrol_" .. hero.id,
        DragEffName = "ef_Scene_DropMark",
        HeroCombo = hero.combos,
    }
    grow(hero.row, hero.duty, hero.quality)
end

-- The titan fights with them, with values of his own.
local titan = 23001
HeroNew {
    titan,
    HeroName = "Titan",
    Quality = 5,
    GrowthType = 1,
    GrowthTypeNew = 1,
    GrowthTypeTips = 21,
    InitStength = 100,
    InitAgility = 40,
    InitIntelligence = 40,
    InitTenacity = 100,
    AttackInterval = 2200,
    AttackRange = 5000,
    WorldMove = 10,
    HeroSkillGroup = {40001},
    HeroSkillUnlockColour = {1},
    FallTime = 1500,
    ModelID = titan,
    Icon = "titan",
    SkeletonName = "titan",
    HeadIcon = "Head_titan",
    Desc = "Titan.Des",
    WeaponType = 3,
    HurtAngle = 180,
    HurtRudius = 6000,
    MoveSpeed = 3500,
    MoveType = 2,
    TurnSpeed = 180,
    Acceleration = 15,
    UnitEnergyConsumption = 8,
    EnterMode = 5,
    ArmorType = 2,
    AttackType = 3,
    TargetType = 3,
    ModelGroup = "Lanceguard",
    AppearMusic = "unit_engine",
    MoveMusic = "unit_walking",
    EffectConfig = {1, 2},
    ArmsCamp = 1,
    IsTitan = true,
    DragEffName = "ef_Scene_DropMark",
    HeroCombo = {0},
    TitanExpeditionIcon = "titan_march",
}
grow(titan, 1, 5)

-- ---- Offices ----

-- posts: levels of the ship that bring a further post. An attribute of 100 adds five per cent.
for _, office in ipairs {
    {id = 1, name = "Quartermaster", effects = {1130, 2001}, attributes = {2, 4}, posts = {3, 10}},
    {id = 2, name = "Builder", effects = {3101, 1125}, attributes = {1, 4}, posts = {4, 12}},
    {id = 3, name = "Scholar", effects = {3201, 1133}, attributes = {3, 2}, posts = {6, 14}},
    {id = 4, name = "Drillmaster", effects = {1201, 7201}, attributes = {1, 2}, posts = {7, 15}},
    {id = 5, name = "Surgeon", effects = {1401, 7203}, attributes = {4, 3}, posts = {9, 17}},
    {id = 6, name = "Pathfinder", effects = {2401, 1140}, attributes = {2, 3}, posts = {11, 18}},
} do
    local ratio = function(place)
        return levels(4, function(attribute) return attribute == office.attributes[place] and 20 or 0 end)
    end
    HeroOfficial {
        office.id,
        Name = "Office." .. office.name,
        Desc = "Office." .. office.name .. ".Des",
        Num = levels(shared.shipLevels, function(ship)
            return (ship >= office.posts[1] and 1 or 0) + (ship >= office.posts[2] and 1 or 0)
        end),
        Effect1Type = office.effects[1],
        Effect2Type = office.effects[2],
        Attribute1Ratio = ratio(1),
        Attribute2Ratio = ratio(2),
        UnappointDesc = "Office.Free",
    }
end

-- ---- Expeditions of heroes ----

-- hours: finishing an expedition at once costs as much as speed-ups. That must be more than its finds are worth.
-- colour, level, star, duty: the value that heroes must have at least, or the duty, and how many of them need it.
for task in records [[
    id  name        stars  hours  heroes  colour  level  star  duty  weight  finds
    1   Wreck       1      0.5    1       -       -      -     -     100     speed_15m,titan_scrap
    2   Stream      1      1      1       -       -      -     2,1   100     speed_15m,hero_exp_3
    3   Caves       2      2      2       -       5,1    -     -     90      speed_15m*2,hero_exp_3
    4   Signal      2      2      2       -       -      -     3,1   90      research_15m*3,titan_scrap*2
    5   Nomads      2      3      2       2,1     -      -     4,1   80      ticket,hero_exp_2*2
    6   Ridge       3      4      3       -       10,2   -     1,1   70      speed_1h,hero_exp_2*3
    7   Ruins       3      4      3       3,1     -      -     3,1   70      research_1h,titan_scrap*5
    8   Crystals    3      6      3       -       15,2   -     2,2   60      velium_10k,hero_exp_3
    9   Gardens     4      6      3       3,2     -      2,1   4,1   40      ticket*2,hero_exp_3*2
    10  Hangar      4      10.5   4       -       20,3   2,1   1,2   40      titan_core*3,titan_exp_2*2
    11  Vault       5      11     4       4,1     25,2   3,1   3,1   20      golden_ticket,crystals*50
    12  Heart       5      19     4       4,2     30,3   3,2   -     10      golden_ticket*2,aether_10k,hero_exp_4
]] do
    local asked = function(pair, place) return {pair and pair[place] or 0} end
    local finds = type(task.finds) == "table" and table.concat(task.finds, " ") or task.finds
    HeroArchaeology {
        task.id,
        UnlockMission = 110,
        HeroExp = nice(100 * task.hours * task.stars),
        Icon = "expedition_" .. task.name,
        ArchaeologyType = 1,
        ArchaeologyQuality = task.stars,
        Weight = task.weight,
        Name = "Expedition." .. task.name,
        Time = math.floor(task.hours * shared.hour),
        HeroNumTotal = task.heroes,
        HeroQuality = asked(task.colour, 1),
        HeroQualityNum = asked(task.colour, 2),
        HeroLevel = asked(task.level, 1),
        HeroLevelNum = asked(task.level, 2),
        HeroStar = asked(task.star, 1),
        HeroStarNum = asked(task.star, 2),
        HeroProfession = asked(task.duty, 1),
        HeroProfessionNum = asked(task.duty, 2),
        DropGroup = 700 + task.id,
    }
    items.drop(700 + task.id, finds)
end

-- ---- Recruitment ----

local hero, thing = 2, 5  -- kinds of drops

-- What a pool can bring, for each level of the main ship: more heroes answer calls as it grows (RecruitRules.h). All weights are
-- hundredths of a per cent. `chances` by quality: all its heroes together, and five shards of any single one of them. At the
-- level at which heroes begin to answer, they come as often as all earlier heroes of their quality together. The rest goes
-- to the items of `others`, lists that begin with the level from which they replace the list before.
local function pool(group, chances, others)
    for ship = 1, shared.shipLevels do
        local things, rest = {}, 10000
        local function add(kind, id, count, chance)
            if chance < 1 then return end
            table.insert(things, {kind, id, count, chance})
            rest = rest - chance
        end
        for quality = 2, 5 do
            local chance = chances[quality] or {0, 0}
            local known, newcomers = {}, {}
            for _, one in ipairs(heroes) do
                if one.quality == quality and one.calls and one.calls <= ship then
                    table.insert(ship > 1 and one.calls == ship and newcomers or known, one)
                end
            end
            for _, some in ipairs {known, newcomers} do
                local share = chance[1] / #some / (#known > 0 and #newcomers > 0 and 2 or 1)
                for _, one in ipairs(some) do
                    add(hero, one.row, 1, math.floor(share))
                    add(thing, 5007000 + one.id, 5, chance[2])
                end
            end
        end
        local list = {}
        for _, other in ipairs(others) do if other[1] <= ship then list = items.pairs(other[2]) end end
        for place, other in ipairs(list) do add(thing, other[1], other[2], rest // (#list + 1 - place)) end
        items.dropThings(100 * group + ship, things)
    end
end

pool(601, {[2] = {500, 400}, [3] = {300, 200}, [4] = {70, 70}}, {
    {1, "hero_exp_1*3 hero_exp_2 speed_5m*2 metal_5k energy_5k gear_101 gear_104"},
    {12, "hero_exp_2*3 hero_exp_3 speed_15m*2 metal_50k energy_50k gear_303 gear_304"},
    {20, "hero_exp_3*3 speed_1h shard_3*5 metal_100k energy_100k velium_100k aether_50k"},
    {25, "hero_exp_4 speed_1h shard_3*5 metal_100k energy_100k velium_500k aether_100k"},
})
pool(602, {[3] = {1800, 350}, [4] = {750, 400}, [5] = {135, 130}}, {
    {1, "hero_exp_3*2 hero_exp_2*6 golden_ticket titan_exp_1*4 titan_scrap*3"},  -- what makes the first heroes and the titan stronger
    {12, "hero_exp_3*4 speed_3h golden_ticket building_3h research_3h titan_core"},
    {20, "hero_exp_4 speed_3h metal_500k building_8h velium_100k titan_core*3"},
    {25, "hero_exp_4*2 speed_8h metal_500k velium_500k titan_core*2 gear_1505*2 gear_1506*2"},
    -- By then, most heroes have all their stars. So calls bring what the best ones need for their next colour.
    {30, "hero_exp_4*9 speed_8h building_8h gear_1505*12 gear_1506*12"},
    -- Of the relics, calls bring only those that the best three heroes lack (RecruitRules.h).
    {34, "hero_exp_4*13 speed_8h*2 building_8h*2 gear_1501*2 gear_1502*2 gear_1503*2 gear_1504*2 gear_1505*18 gear_1506*18"},
})
pool(605, {[4] = {8000, 0}, [5] = {2000, 0}}, {})
items.dropThings(603, {{hero, 20010, 1, 0}})  -- result of the first free call
-- Results of the first golden calls, one after the other. Nobody here joins for another reason in the first weeks, or forms a combo
-- with heroes of that time: such a combo is as strong as three more heroes.
items.dropThings(604, {{hero, 20003, 1, 0}, {hero, 20013, 1, 0}})

-- The effects of recruitment, by the quality of the best result.
for quality = 1, 5 do
    DrawHeroEffect {
        quality, Name = "Hero.Quality" .. quality, Des = "Star." .. quality, EffectName = quality,
        EffectDesType = quality > 3 and 2 or 1,
    }
end

return {heroes = heroes, stars = stars, titan = titan, grow = grow}
