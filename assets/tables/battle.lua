-- Fights in missions: how units look and strike, what heroes' skills do, and the towers that they meet.
local shared = require "shared"
local troops = require "troops"
local heroes = require "heroes"
local levels, nice = shared.levels, shared.nice

-- ---- Models ----

-- Places of the camera that shows a model in windows: in front of it, beside a hero, or farther away from soldiers, who
-- have others below them.
local before, besideHero, besideTroops = {0, 2, -8}, {1.2, 2, -8}, {2.1, 2.2, -12}
-- Near the titan's feet: the camera looks up at him, with a wider view.
local belowTitan = {1.1, -1, 0.6, -10}

-- Adds a model. `sound` is heard when it is shown, and `voice` when it poses. In battles, heroes also call with the sounds
-- whose names begin with it (sounds/voices.xml).
local function model(id, name, platform, zoom, sound, camera, voice)
    camera = camera or before
    ModelShowParameter {
        id, Zoom = zoom or 1, CameraX = camera[1], CameraY = camera[2], CameraZ = camera[3],
        CameraPitch = camera[4] or 8, EffectSize = 3,
        InterMusic = sound, InterDelay = sound and 200 or 0, HeroActDelay = voice, Model = name, BattelModel = name,
        ModelShowPlatform = platform, Background = "na",
    }
end

-- The stages of recruitment: for one result, and for several. The stages themselves lean forward. The camera goes
-- straight back on a narrow screen, and must keep them in the middle.
model(1, "Capsule_Common", "Platform_Hero", 1, nil, {0, -0.56, -16.6, 0})
model(2, "Capsule_Golden", "Platform_Hero", 1, nil, {0, 0.4, -18.23, 0})

-- ---- Attacks ----

-- The frames in which a unit strikes, 30 in a second. All hits of an attack share its damage.
local strikes = {}
for way in records [[
    name   frames  hits     effect         speed  hit        fire           sound
    spear  30      12       Attack_Touch   0      Hit_Spark  battle_spear   battle_clash
    rifle  24      8        Attack_Bullet  60     Hit_Spark  battle_rifle   battle_hit
    light  36      16       Attack_Light   40     Hit_Light  battle_light   battle_burn
    claw   30      12       Attack_Claw    0      Hit_Spark  battle_claw    battle_hit
    ray    36      16       Attack_Ray     0      Hit_Light  battle_light   battle_burn
    crush  60      30       Attack_Crush   0      na         battle_stomp   battle_blast_stone
    roar   60      20       Attack_Roar    0      na         battle_roar    na
    grind  60      20       Attack_Roar    0      na         battle_grind   na
    wail   60      20       Attack_Roar    0      na         battle_wail    na
    flail  60      36       Attack_Flail   0      na         na             na
    orb    36      16       Attack_Orb     24     na         battle_orb     battle_burn
    shell  45      20       Attack_Shell   30     Hit_Blast  battle_cannon  battle_blast_steel
    burst  30      6,11,16  Attack_Bullet  70     Hit_Spark  battle_burst   battle_hit
    twice  36      10,22    Attack_Touch   0      Hit_Spark  battle_blade   battle_clash
    stomp  60      30       Attack_Stomp   80     na         battle_stomp   battle_blast_stone
]] do
    if type(way.hits) == "number" then way.hits = {way.hits} end
    strikes[way.name] = way
end

-- These weapons have three sounds. Here are those of each rank of troops, and of the husks that they fight: both sides differ.
strikes.spear.hasRanks, strikes.rifle.hasRanks, strikes.burst.hasRanks = true, true, true
local ofRanks, ofHusks = {"", "_2", "_2", "_3", "_3", "_3", "_3", "_3", "_3"}, {"_2", "", "_3", "_2", "_2", "", "_3", "_2"}

-- Returns the sound with which a unit strikes. Heroes always have the weapon's first one. The last digit of a soldier's or a
-- husk's id is the rank.
local function soundOf(unit, way, isHusk)
    if not way.hasRanks or unit >= heroes.heroes[1].row then return way.fire end
    return way.fire .. (isHusk and ofHusks or ofRanks)[unit % 10]
end

-- Effects of weapons before they strike, and with the shot.
strikes.light.prepare, strikes.ray.prepare, strikes.shell.prepare = "Attack_Glow", "Attack_Hum", "Attack_Click"
strikes.rifle.prepare, strikes.burst.prepare = "Attack_Muzzle", "Attack_Muzzle"

local attack = 0
local effects = "ArtPrefab/Effect/Prefabs/Attack/"
local function strike(unit, action, name, isRaging, isHusk)
    local way = strikes[name]
    for _, frame in ipairs(way.hits) do
        attack = attack + 1
        UnitAttackConfig {
            attack,
            NameID = unit,
            MoveFrame = 20,
            TotalAttackFrame = way.frames,
            AttackAnimationNum = 1,
            AttackActionName = action,
            DieAnimationNum = 1,
            DamageCount = #way.hits,
            AttackPoint = "EffectPoint",
            AttackEffect = isHusk and way.effect == "Attack_Bullet" and "Attack_HuskBullet" or way.effect,
            AttackEffectPath = effects,
            AttChangeState = isRaging and 1 or 0,
            PrepareEffect = way.prepare and {way.prepare} or nil,
            PrepareEffectPath = way.prepare and effects or "na",
            IsFollow = true,
            Coexist = true,
            FireSFX = name == "ray" and "battle_cast" or "na",
            DamagePoint = "DamagePoint",
            DamageEffect = isHusk and way.hit == "Hit_Spark" and "Hit_HuskSpark" or way.hit,
            AttackFrames = way.prepare ~= "Attack_Muzzle" and frame // 3 or frame,
            BulletSpeed = way.speed,
            BulletEffectDelay = frame,
            FlightSFX = soundOf(unit, way, isHusk),
            HitSFX = isHusk and way.hit == "Hit_Spark" and "battle_hurt" or way.sound,
            SingleWeaponType = name == "twice" and 1 or nil,  -- hits only the target, whatever the weapon's area
        }
    end
end

local ofTroops = {Lancer = "spear", Sage = "light", Marksman = "rifle", Walker = "shell", Drone = "burst"}

-- Returns the name of the model for this rank of a kind. The first rank has no number.
local function ofRank(name, rank) return rank > 1 and name .. "_" .. rank or name end

for _, kind in ipairs(troops.kinds) do
    for rank = 1, troops.ranks do
        model(kind.unit + rank, ofRank(kind.name, rank), "Platform_Troop", 0.9 + 0.04 * math.min(rank, 5), nil, besideTroops)
        strike(kind.unit + rank, "Attack", ofTroops[kind.name])
    end
end
for _, kind in ipairs(troops.kinds) do
    for rank = 1, troops.ranksOfHusks do
        local husk = kind.unit + troops.huskOffset + rank
        model(husk, ofRank("Husk_" .. kind.name, rank), "Platform_Troop", 0.9 + 0.05 * math.min(rank, 5))
        strike(husk, "Attack", kind.name == "Lancer" and "claw" or ofTroops[kind.name], false, true)
    end
end

local voices = {
    "warm", "deep", "bright", "proud", "dark", "clear", "merry", "steady", "light", "cool", "sly", "small", "bold",
    "wild", "mighty", "young", "far", "grave", "soft", "jolly", "gentle", "gruff", "keen", "old", "crisp",
}

local dutyStrikes = {{"spear", "twice"}, {"rifle", "burst"}, {"orb", "orb"}, {"spear", "twice"}}
for _, hero in ipairs(heroes.heroes) do
    local platform = hero.quality == 5 and "Platform_Legend" or "Platform_Hero"
    -- Tamsin is a giant. Nerin is short, but a legend has to fill the stage.
    local zoom = ({[5] = 1.32, [15] = 1.05})[hero.id] or 1.15
    local voice = "voice_" .. voices[hero.id]
    model(hero.row, "Hero_" .. hero.id, platform, zoom, voice, besideHero, voice)
    strike(hero.row, "Attack", dutyStrikes[hero.duty][1])
    strike(hero.row, "Attack_Two", dutyStrikes[hero.duty][2])
    if hero.skill == "frenzy" then strike(hero.row, "Attack_Three", "twice", true) end
end
model(heroes.titan, "Titan", "Platform_Titan", 0.7, "titan_appears", belowTitan)
for skin, name in ipairs {
    "Ember", "Frost", "Storm", "Sun", "Aurora", "Night", "Coral", "Dune", "Moss", "Brass", "Glass", "Banner", "King",
    "Guard", "Bee", "Whale", "Garden", "Snowman", "Lantern", "Blossom", "Egg", "Kite", "Lighthouse",
    "Seaside", "Melon", "Pencil", "Pumpkin", "Umbrella", "Fir", "Express",
    "Crossroads", "Shipmate", "Clock", "Postman", "Band", "Home",
} do
    model(heroes.titan + skin, "Titan_" .. name, "Platform_Titan", 0.7, "titan_appears", belowTitan)
end
strike(heroes.titan, "Attack", "stomp")

-- ---- What heroes can do in a fight ----

-- Areas are in thousandths of a step. `rate` is the damage in per cent of the hero's main attribute, with the first
-- star; each further star adds a fifth.
local actives = {}
for skill in records [[
    name    where    radius  reach  angle  rate  times  throws  delay  buff    effect        cost  rests
    quake   self     6000    -      -      260   -      3000    -      -       Skill_Quake   3     14
    meteor  aimed    7000    22000  -      320   -      -       550    -       Skill_Meteor  4     18
    volley  aimed    6000    20000  -      110   3      -       -      -       Skill_Volley  3     15
    storm   aimed    8000    20000  -      90    5      -       -      -       Skill_Storm   4     20
    lance   ahead    14000   -      25     300   -      -       -      -       Skill_Lance   2     12
    freeze  aimed    6000    18000  -      80    -      -       -      stun    Skill_Freeze  3     18
    pots    aimed    6000    16000  -      280   -      -       -      -       Skill_Pots    3     14
    blink   aimed    5000    18000  -      250   -      2000    -      -       Skill_Blink   3     14
    star    aimed    2500    20000  -      620   -      -       550    -       Skill_Star    3     15
    leap    aimed    6000    18000  -      270   -      3000    -      -       Skill_Leap    3     14
    beams   aimed    5000    20000  -      330   -      -       -      -       Skill_Beams   3     14
    sweep   ahead    14000   -      25     320   -      -       -      -       Skill_Sweep   3     15
    strafe  pointed  14000   -      25     110   3      -       -      -       Skill_Strafe  3     15
    gale    lane     14000   24000  -      130   3      -       -      -       Skill_Gale    4     20
    blades  self     5000    -      -      300   -      -       -      -       Skill_Blades  3     14
    ray     aimed    4000    20000  -      80    5      -       -      -       Skill_Ray     3     15
    stakes  target   4000    -      -      200   -      -       -      -       Skill_Stakes  3     16
    curse   target   4000    -      -      260   -      -       -      -       Skill_Curse   3     16
    spring  aimed    6000    18000  -      70    6      -       -      -       Skill_Spring  3     18
    shatter opponent 2000    -      0      400   -      -       -      stun    -             2     14
    frenzy  own      0       -      0      -     -      -       -      frenzy  -             3     20
    veil    own      0       -      0      -     -      -       -      veil    -             2     18
    rally   friends  12000   -      -      -     -      -       -      rage    -             3     20
    shield  friends  10000   -      -      -     -      -       -      shield  -             3     18
    heal    friends  12000   -      -      -     -      -       -      heal    -             3     16
]] do
    actives[skill.name] = skill
end
-- `placed` is an EffectType: the cloud belongs to its hero's side, and a curse has no place before it strikes.
actives.storm.placed, actives.curse.placed = 4, 0
-- Milliseconds after which these skills begin to shoot, with their sound. They hit later, with a blast. Only the sound of
-- the storm has all of its hits.
actives.pots.fires, actives.beams.fires, actives.sweep.fires, actives.storm.fires = 630, 300, 300, 300
-- The sound of this cast, in place of the one of the hero's duty: two of the first heroes are fighters.
actives.pots.cast = "battle_cast_pots"
local circle, fan = "ef_Scene_SkillNotice_Area", "ef_Scene_SkillNotice_Fan_50x50"
local aims = {
    self = {direction = 3, shape = 1, ring = circle, placed = 5},
    aimed = {direction = 1, shape = 1, ring = circle, placed = 3},
    lane = {direction = 1, shape = 4, ring = "ef_Scene_SkillNotice_Lane", placed = 3, length = 14000, width = 5000},
    ahead = {direction = 3, shape = 5, ring = fan, placed = 6},
    pointed = {direction = 2, shape = 5, ring = fan, placed = 6},
    friends = {direction = 4, shape = 1, ring = circle},
    own = {direction = 3, shape = 1, ring = circle},
    -- `target` aims around the hero's opponent, `opponent` at the opponent alone.
    target = {direction = 3, shape = 1, ring = circle, placed = 1},
    opponent = {direction = 3, shape = 1, ring = circle, placed = 2, trigger = 16},
}

-- The value and seconds of buffs with the first star. `more` and `longer` are added by each further star.
local buffs = {
    rage = {column = "AttackRate", first = 30, more = 6, seconds = 8, effect = "Buff_Rage"},
    shield = {column = "Shield", first = 300, more = 150, seconds = 10, effect = "Buff_Shield"},
    heal = {column = "AddBloodRate", first = 150, more = 30, seconds = 3, effect = "Buff_Heal", delay = 400},
    stun = {column = "MoveRate", first = -50, more = 0, seconds = 2.5, effect = "Buff_Stun", action = "Conk"},
    sight = {column = "RangeAdd", first = 3000, more = 0, seconds = 8, effect = "Buff_Rage"},
    frenzy = {
        column = "AttackIntervalRate", first = 20, more = 4, seconds = 8, effect = "Buff_Frenzy", point = "EffectPoint",
        isOwn = true,
    },
    -- The game counts only whole hundreds: 100 halve the damage.
    veil = {
        column = "InjuryReduction", first = 100, more = 0, seconds = 6, longer = 1, effect = "Buff_Veil", isOwn = true,
    },
}

local function addBuff(id, name, attribute, star)
    local buff = buffs[name]
    FightBuff {
        id,
        TargetSelf = buff.isOwn,
        TargetOwn = name ~= "stun" and not buff.isOwn,
        CantLock = name == "veil",
        ChangeState = name == "frenzy" and 1 or 0,
        BuffCrit = name == "rage" and 10 or 0,
        ExtraDam = name == "frenzy" and 100 or 0,
        LifeStealRate = name == "frenzy" and 50 or 0,
        TargetEnemy = name == "stun",
        MainAttribute = attribute,
        [buff.column] = buff.first + buff.more * (star - 1),
        Delay = buff.delay,
        Time = math.floor(1000 * (buff.seconds + (buff.longer or 0) * (star - 1))),
        StackCount = 1,
        EffectName = buff.effect,
        ActionName = buff.action,
        AttackActionName = buff.point,
        SFX = "battle_" .. name,
        SFXDelay = buff.delay,
    }
end

-- Adds a buff that units give themselves, without a skill that is cast for it. `seconds` replaces the usual time.
local function addOwnBuff(id, name, attribute, star, seconds)
    local buff = buffs[name]
    FightBuff {
        id, TargetSelf = true, MainAttribute = attribute, [buff.column] = buff.first + buff.more * (star - 1),
        Time = 1000 * (seconds or buff.seconds), StackCount = 1, EffectName = buff.effect,
    }
end

-- The sound of a cast, by the hero's duty
local casts = {"battle_cast_steel", "battle_cast_gun", "battle_cast", "battle_cast_steel"}

-- Adds a hero's active skill for each number of stars. The skill without a star is shown for heroes who have not joined
-- yet.
local function addSkill(first, text, name, attribute, quality)
    local skill = actives[name]
    local aim = aims[skill.where]
    for star = 0, heroes.stars do
        local id, worth = first + star - 1, math.max(star, 1)
        if skill.rate then
            local placed = skill.placed or aim.placed
            FightAoe {
                id, ActionType = 1, MainAttribute = attribute, AttackType = 3,
                AttackRate = nice(skill.rate * (0.8 + 0.2 * worth)), Delay = skill.delay or 300, Count = skill.times or 1,
                Interval = skill.times and 500 or 0, EffectType = placed, ActionValue = skill.throws or 0,
                EffectsName = skill.effect or "na", ActionName = skill.throws and "Fall" or "na",
                AttackActionName = (placed == 1 or placed == 6 or name == "ray") and "EffectPoint" or "na",
                FireSFX = skill.fires and "battle_" .. name, FireSFXDelay = skill.fires,
                HitSFX = name == "storm" and "na" or skill.fires and "battle_blast" or "battle_" .. name,
            }
        end
        -- The game knows the healer's own buffs by their numbers: they heal by her attributes, whichever unit has them.
        local buffId = name == "heal" and text == "Hero.21" and 3901 + star or id
        if skill.buff then addBuff(buffId, skill.buff, attribute, worth) end
        FightSkill {
            id,
            Group = first,
            Name = text .. ".Skill",
            Desc = "Skill." .. name,
            DescLong = "Skill." .. name .. ".Des",
            SkillType = 1,
            Level = worth,
            NextId = star < heroes.stars and id + 1 or 0,
            Icon = "skill_" .. name,
            FightIcon = "skill_" .. name,
            Power = nice(60 * quality * worth),
            NeedHeroLevel = 1,
            TargetType = 3,
            TriggerRate = 100,
            UseCost = skill.cost,
            SkillCd = skill.rests * 1000,
            SkillValue = {skill.angle or 360, skill.radius, skill.reach or skill.radius, aim.length or 0, aim.width or 0},
            TriggerType = aim.trigger,
            SkillDirection = aim.direction,
            Shape = aim.shape,
            ShapeResourcesId = aim.ring,
            AoeList = {skill.rate and id or 0},
            BuffList = {skill.buff and buffId or 0},
            ActionName = skill.effect and "na" or "Skill_One",  -- an effect includes the caster's movement
            -- The cast sounds before the blow. Without an effect the blow comes at once, and only the blow is heard.
            -- Buffs have sounds of their own.
            Audio = skill.rate and not skill.effect and "battle_" .. name or skill.buff and "na" or skill.cast or casts[attribute],
        }
    end
end

for _, hero in ipairs(heroes.heroes) do
    addSkill(hero.id * 100 + 30001, hero.text, hero.skill, hero.duty, hero.quality)
end
addSkill(40001, "Titan", "quake", 1, 5)

-- ---- Bosses ----

-- Ten guard the ends of the chapters and return in the last chapter. The Runaway has fled from the player's first battle.

local bosses = {
    "Warden", "Chanter", "Glasswright", "Foundry", "Gatekeeper", "Harbourmaster", "Lamplighter", "Gardener", "Regent",
    "Ferryman", "Runaway",
}
-- How they call before their blows, and the sounds with which they wake. Bosses without a line growl.
local calls = {
    Chanter = "wail", Glasswright = "grind", Foundry = "grind", Gatekeeper = "grind", Harbourmaster = "grind",
    Lamplighter = "wail", Regent = "wail",
}
local wakes = {roar = "boss_growls", grind = "boss_grinds", wail = "boss_wails"}
local returning = 20  -- added to a boss's place for its return in the last chapter
local looks = {[29] = "Regent_2"}  -- models of those who have changed until then
for place = 1, 10 do bosses[returning + place] = bosses[place] end
for place = 1, returning + 10 do if bosses[place] then
    local name, id = bosses[place], 22000 + place
    local chapter = name == "Runaway" and 1 or math.min(place, 11)
    HeroNew {
        id, HeroName = "Boss." .. name, Quality = 5, GrowthType = 1, GrowthTypeNew = 1, InitStength = 45,
        InitAgility = 30, InitIntelligence = 20, InitTenacity = 80,
        StengthGrowth = 50, AgilityGrowth = 150, IntelligenceGrowth = 100,
        TenacityGrowth = 900 + 300 * chapter, AttackInterval = 2400, AttackRange = 6000,
        HeroSkillGroup = {40011 + 10 * place},
        HeroSkillUnlockColour = {1}, ModelID = id, Icon = "husk_" .. name, SkeletonName = "husk",
        HeadIcon = "Head_husk",
        Desc = "Boss." .. name .. ".Des", WeaponType = 3, HurtAngle = 180, HurtRudius = 3500, MoveSpeed = 2500,
        MoveType = 1,
        TurnSpeed = 180, Acceleration = 15, ArmorType = 2, AttackType = 3, TargetType = 3, ModelGroup = "Chaos",
        AppearMusic = "unit_engine", ArmsCamp = 2, HeroCombo = {0},
    }
    heroes.grow(id, 1, 5)
    local call = calls[name] or "roar"
    model(id, "Husk_" .. (looks[place] or name), "Platform_Troop", 0.8 + 0.1 * chapter, wakes[call])
    for _, part in ipairs {"crush", call, "flail"} do strike(id, "Attack", part) end
    addSkill(40011 + 10 * place, "Boss." .. name, place % 2 == 1 and "quake" or "curse", 1, 5)
end end

-- ---- What heroes always bring ----

-- The three passive skills: the troops that the hero leads best, his office, and the march.
local marches = {{7201, 200}, {2401, 400}, {7202, 300}, {7203, 300}}  -- by duty
local largerMarches = {[3] = 200}
local officeEffects = {1130, 3101, 3201, 1201, 1401, 2401}
-- The third skill also works by itself in missions, depending on the duty: when the hero is badly hurt, after his
-- active skill, or when he is hit. Such skills stand in the tables UnactiveSkill and FightSkill.
local reflexes = {
    {when = 21, buff = "rage", chance = 101, rests = 30, low = 40},
    [3] = {when = 24, buff = "sight", chance = 101, rests = 10},
    [4] = {when = 23, buff = "shield", chance = 20, rests = 15},
}
local function addReflex(id, skill, duty, star)
    local reflex = reflexes[duty]
    addOwnBuff(id, reflex.buff, duty, star)
    FightSkill {
        id, Name = skill.name, Desc = skill.text, DescLong = skill.text, SkillType = 2, Level = star, Icon = skill.icon,
        SkillValue = {0, 0, 0, 0, 0}, TriggerType = reflex.when, TriggerRate = reflex.chance, TriggerCD = reflex.rests,
        HPLow = reflex.low, BuffList = {id},
    }
end
for _, hero in ipairs(heroes.heroes) do
    local passive = {
        {
            6600 + hero.troops, 400, name = "Skill.Leader", text = "Skill.Leader" .. hero.troops,
            icon = "skill_leader_" .. hero.troops, isFight = true,
        },
        {
            officeEffects[hero.office], 300, name = "Skill.Office" .. hero.office,
            text = "Skill.Office" .. hero.office .. ".Des", icon = "skill_office", office = hero.office,
        },
        {
            marches[hero.duty][1], marches[hero.duty][2], name = "Skill.March" .. hero.duty,
            text = "Skill.March" .. hero.duty .. ".Des", icon = "skill_march_" .. hero.duty, isFight = hero.duty ~= 2,
            isReflex = reflexes[hero.duty] ~= nil, more = largerMarches[hero.duty],
        },
    }
    for place, skill in ipairs(passive) do
        for star = 0, heroes.stars do
            local id, worth = hero.id * 100 + 30000 + place * 10 + star, math.max(star, 1)
            if skill.isReflex then addReflex(id, skill, hero.duty, worth) end
            local effect = function(kind, value)
                return {kind, math.floor(value * (0.6 + 0.1 * hero.quality) * (0.7 + 0.3 * worth))}
            end
            UnactiveSkill {
                id,
                Name = skill.name,
                DesLong = skill.text,
                Des = skill.text .. ".Worth",
                Type = place,
                Level = worth,
                NeedOfficial = skill.office or 0,
                IsFight = skill.isFight,
                Effect = {effect(skill[1], skill[2]), skill.more and effect(2601, skill.more)},
                Icon = skill.icon,
                Power = nice(25 * hero.quality * worth),
            }
        end
    end
end

-- The skills of troops stand in the tables UnactiveSkill and FightSkill, too. Well-drilled troops attack harder for a
-- while when one of their kind is badly hurt, and longer when several are.
local defiance = 5010
FightBuff {
    defiance, TargetSelf = true, TargetTeam = true, AttackRate = 20, Time = 6000, StackCount = 3, EffectName = "Buff_Rage",
}
for _, kind in ipairs(troops.kinds) do
    local place = kind.barracks - 11
    for _, skill in ipairs {
        {100 + place, "TroopSkill.Bane", "TroopSkill.Bane" .. place, "skill_bane_" .. place},
        {110 + place, "TroopSkill.Drill", "TroopSkill.Drill.Des", "skill_drill", when = 21},
    } do
        FightSkill {
            skill[1], Name = skill[2], Desc = skill[3], DescLong = skill[3], SkillType = 2, Level = 1, Icon = skill[4],
            SkillValue = {0, 0, 0, 0, 0}, TriggerType = skill.when, TriggerRate = 101, TriggerCD = 60, HPLow = 30,
            BuffList = {skill.when and defiance or 0},
        }
    end
end

-- ---- Towers ----

-- Skills that towers use by themselves. when: 20 at the start, 21 badly hurt, 22 as they shoot, 23 when hit, 24 after
-- another skill, 25 when they get the buff `after`. A buff is for the tower itself; a blast hits units around the
-- target.
local ofTower = {}
for skill in records [[
    id    tower  when  chance  rests  low  after  buff    blast
    5001  102    20    101     0      -    -      shield  -
    5002  103    21    101     20     40   -      rage    -
    5003  104    22    15      4      -    -      -       2000
    5004  105    23    10      15     -    -      shield  -
    5005  105    25    101     0      -    5004   -       3000
    5006  105    24    101     15     -    -      sight   -
]] do
    if skill.buff then
        addOwnBuff(skill.id, skill.buff, 4, 1, skill.when == 20 and 180 or nil)
    else
        FightAoe {skill.id, ActionType = 1, AttackType = 3, Count = 1, EffectType = 3, EffectsName = "AOE_eff_Empty"}
    end
    FightSkill {
        skill.id, SkillType = 2, Level = 1, TriggerType = skill.when, TriggerRate = skill.chance, TriggerCD = skill.rests,
        HPLow = skill.low, HaveBUFF = skill.after, TargetType = skill.blast and 3 or 0,
        SkillValue = {0, skill.blast or 0, 18, 0, 0}, AoeList = {skill.blast and skill.id or 0},
        BuffList = {skill.buff and skill.id or 0},
    }
    ofTower[skill.tower] = shared.join(ofTower[skill.tower] or {}, {skill.id})
end

for tower in records [[
    id   name    health  attack  defence  range  interval  weapon  strike  quality
    101  Gun     900     25      15       16000  1500      2       rifle   1
    102  Light   1400    40      20       17000  1800      2       ray     2
    103  Cannon  2200    60      30       18000  2500      3       shell   3
    104  Twin    3500    75      45       18000  1200      2       burst   4
    105  Eye     5500    120     60       20000  2200      3       shell   5
]] do
    Tower {
        tower.id, Name = "Tower." .. tower.name, Type = tower.weapon, Quality = tower.quality, Level = 1,
        HP = tower.health,
        ArmorType = 2, DefenseValue = tower.defence, WeaponType = tower.weapon,
        HurtAngle = tower.weapon == 3 and 180 or 0,
        HurtRudius = tower.weapon == 3 and 4000 or 0, AttackValue = tower.attack, AttackInterval = tower.interval,
        AttackRange = tower.range, TurnSpeed = 90, AoeBlastRange = tower.weapon == 3, TargetType = 3,
        ModelGroup = "Chaos", Skill = ofTower[tower.id],
        Model = "Tower_" .. tower.name, Icon = "tower_" .. tower.name,
    }
    strike(tower.id, "Attack", tower.strike)
end

-- Effects of the titan's movements: dust that stays behind his steps, and a light that goes with his blade.
EffectConfig {
    1, CombatantsId = heroes.titan, Type = 1, EffectName = "Step_Dust",
    EffectPath = "ArtPrefab/Effect/Prefabs/Attack/",
    SocketName = "EffectPoint", ActName = "run", Coexist = true,
}
EffectConfig {
    2, CombatantsId = heroes.titan, Type = 1, EffectName = "Strike_Light",
    EffectPath = "ArtPrefab/Effect/Prefabs/Attack/",
    SocketName = "EffectPoint", IfFollow = true, Delay = 300, ActName = "attack",
}

-- ---- The crews that players land ----

-- Crews look like the troops of the city, but they are stronger, and only missions lend them (missions.lua). Each grade is a fifth
-- stronger than the one before.
local firstCrew, gradeStep = 13000, 1.2
local crews = {}

-- Returns the id of the crew that is like these troops, but about so many times as strong.
local function crewOf(unit, times)
    local grade = math.floor(math.log(times, gradeStep) + 0.5)
    local place, rank = unit // 100 % 10, unit % 100
    local id = firstCrew + 100 * grade + 10 * place + rank
    if not crews[id] then
        crews[id] = true
        for _, kind in ipairs(troops.kinds) do
            if kind.unit + rank == unit then
                troops.add(kind, rank, false, id, gradeStep ^ grade)
                strike(id, "Attack", ofTroops[kind.name])
            end
        end
    end
    return id
end

return {bosses = bosses, crewOf = crewOf}
