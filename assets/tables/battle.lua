-- Fights in missions: how units look and strike, what heroes' skills do, and the towers that they meet.
local shared = require "shared"
local troops = require "troops"
local heroes = require "heroes"
local levels, nice = shared.levels, shared.nice

-- ---- Models ----

-- Where the camera stands that shows a model in windows: before it, beside a hero, or farther from soldiers, who have
-- others below them.
local before, besideHero, besideTroops = {0, 2, -8}, {1.5, 2, -8}, {2.1, 2.2, -12}

-- The same model for all ranks of a kind.
local function model(id, name, platform, zoom, sound, camera)
    camera = camera or before
    ModelShowParameter {
        id, Zoom = zoom or 1, CameraX = camera[1], CameraY = camera[2], CameraZ = camera[3], CameraPitch = 8,
        EffectSize = 3,
        InterMusic = sound, InterDelay = sound and 200 or 0, HeroActDelay = sound, Model = name, BattelModel = name,
        ModelShowPlatform = platform, Background = "na",
    }
end

-- What recruitment brings besides heroes.
model(1, "Capsule_Common", "Platform_Hero")
model(2, "Capsule_Golden", "Platform_Hero")

-- ---- Attacks ----

-- How a unit strikes, frame by frame at 30 in a second. Hits of one attack share its damage.
local strikes = {}
for way in records [[
    name   frames  hits     effect         speed  hit        fire           sound
    spear  30      12       Attack_Touch   0      Hit_Spark  battle_spear   battle_hit
    rifle  24      8        Attack_Bullet  60     Hit_Spark  battle_rifle   battle_hit
    light  36      16       Attack_Light   40     Hit_Light  battle_light   battle_burn
    orb    36      16       Attack_Orb     40     na         battle_light   battle_burn
    shell  45      20       Attack_Shell   30     Hit_Blast  battle_cannon  battle_blast
    burst  30      6,11,16  Attack_Bullet  70     Hit_Spark  battle_rifle   battle_hit
    twice  36      10,22    Attack_Touch   0      Hit_Spark  battle_spear   battle_hit
    stomp  60      30       Attack_Stomp   80     na         battle_stomp   battle_blast
]] do
    if type(way.hits) == "number" then way.hits = {way.hits} end
    strikes[way.name] = way
end

local attack = 0
local function strike(unit, action, name)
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
            AttackEffect = way.effect,
            AttackEffectPath = "ArtPrefab/Effect/Prefabs/Attack/",
            DamagePoint = "DamagePoint",
            DamageEffect = way.hit,
            AttackFrames = frame,
            BulletSpeed = way.speed,
            BulletEffectDelay = frame,
            FlightSFX = way.fire,
            HitSFX = way.sound,
        }
    end
end

local ofTroops = {Lancer = "spear", Sage = "light", Marksman = "rifle", Walker = "shell", Drone = "burst"}
for _, kind in ipairs(troops.kinds) do
    for rank = 1, troops.ranks do
        model(kind.unit + rank, kind.name, "Platform_Troop", 0.9 + 0.04 * rank, nil, besideTroops)
        strike(kind.unit + rank, "Attack", ofTroops[kind.name])
    end
end
for _, kind in ipairs(troops.kinds) do
    for rank = 1, troops.ranks do
        local husk = kind.unit + troops.huskOffset + rank
        model(husk, "Husk_" .. kind.name, "Platform_Troop", 0.9 + 0.05 * rank)
        strike(husk, "Attack", ofTroops[kind.name])
    end
end

local dutyStrikes = {{"spear", "twice"}, {"rifle", "burst"}, {"orb", "orb"}, {"spear", "twice"}}
for _, hero in ipairs(heroes.heroes) do
    model(hero.row, "Hero_" .. hero.id, "Platform_Hero", 1.15, "hero_appears", besideHero)
    strike(hero.row, "Attack", dutyStrikes[hero.duty][1])
    strike(hero.row, "Attack_Two", dutyStrikes[hero.duty][2])
end
model(heroes.titan, "Titan", "Platform_Titan", 0.6, "titan_appears", besideHero)
model(heroes.titan + 1, "Titan_Ember", "Platform_Titan", 0.6, "titan_appears", besideHero)
model(heroes.titan + 2, "Titan_Frost", "Platform_Titan", 0.6, "titan_appears", besideHero)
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
    rally   friends  12000   -      -      -     -      -       -      rage    -             3     20
    shield  friends  10000   -      -      -     -      -       -      shield  -             3     18
    heal    friends  12000   -      -      -     -      -       -      heal    -             3     16
]] do
    actives[skill.name] = skill
end
local aims = {
    self = {direction = 3, shape = 1, ring = "ef_Scene_SkillNotice_Circle_50x50", placed = 5},
    aimed = {direction = 1, shape = 1, ring = "ef_Scene_SkillNotice_Circle_50x50", placed = 3},
    ahead = {direction = 3, shape = 5, ring = "ef_Scene_SkillNotice_Fan_50x50", placed = 6},
    friends = {direction = 3, shape = 1, ring = "ef_Scene_SkillNotice_Circle_50x50"},
}
-- What a buff does with the first star, and what each further one adds.
local buffs = {
    rage = {column = "AttackRate", first = 30, more = 6, seconds = 8, effect = "Buff_Rage"},
    shield = {column = "Shield", first = 300, more = 150, seconds = 10, effect = "Buff_Shield"},
    heal = {column = "AddBloodRate", first = 150, more = 30, seconds = 3, effect = "Buff_Heal"},
    stun = {column = "MoveRate", first = -50, more = 0, seconds = 2.5, effect = "Buff_Stun", action = "Conk"},
}

local function addBuff(id, name, attribute, star)
    local buff = buffs[name]
    FightBuff {
        id,
        TargetOwn = name ~= "stun",
        TargetEnemy = name == "stun",
        MainAttribute = attribute,
        [buff.column] = buff.first + buff.more * (star - 1),
        Time = math.floor(1000 * buff.seconds),
        StackCount = 1,
        EffectName = buff.effect,
        ActionName = buff.action,
        SFX = "battle_" .. name,
    }
end

-- The skill with no star is what a hero would bring who has not joined yet.
local function addSkill(first, text, name, attribute, quality)
    local skill = actives[name]
    local aim = aims[skill.where]
    for star = 0, heroes.stars do
        local id, worth = first + star - 1, math.max(star, 1)
        if skill.rate then
            FightAoe {
                id, ActionType = 1, MainAttribute = attribute, AttackType = 3,
                AttackRate = nice(skill.rate * (0.8 + 0.2 * worth)), Delay = skill.delay or 300, Count = skill.times or 1,
                Interval = skill.times and 500 or 0, EffectType = aim.placed, ActionValue = skill.throws or 0,
                EffectsName = skill.effect, ActionName = skill.throws and "Fall" or "na",
                AttackActionName = aim.placed == 6 and "EffectPoint" or "na", FireSFX = "battle_cast",
                HitSFX = "battle_" .. name,
            }
        end
        -- The healer's own buffs are known by their numbers: they heal by her attributes, whoever wears them.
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
            SkillValue = {skill.angle or 360, skill.radius, skill.reach or skill.radius, 0, 0},
            SkillDirection = aim.direction,
            Shape = aim.shape,
            ShapeResourcesId = aim.ring,
            AoeList = {skill.rate and id or 0},
            BuffList = {skill.buff and buffId or 0},
            Audio = "battle_cast",
        }
    end
end

for _, hero in ipairs(heroes.heroes) do
    addSkill(hero.id * 100 + 30001, hero.text, hero.skill, hero.duty, hero.quality)
end
addSkill(40001, "Titan", "quake", 1, 5)

-- ---- The five that guard the ends of the chapters ----

local bosses = {"Warden", "Chanter", "Glasswright", "Foundry", "Gatekeeper"}
for chapter, name in ipairs(bosses) do
    local id = 22000 + chapter
    HeroNew {
        id, HeroName = "Boss." .. name, Quality = 5, GrowthType = 1, GrowthTypeNew = 1, InitStength = 60,
        InitAgility = 30, InitIntelligence = 20, InitTenacity = 80,
        StengthGrowth = 400 + 60 * chapter, AgilityGrowth = 150, IntelligenceGrowth = 100,
        TenacityGrowth = 900 + 300 * chapter, AttackInterval = 2400, AttackRange = 6000,
        HeroSkillGroup = {40011 + 10 * chapter},
        HeroSkillUnlockColour = {1}, ModelID = id, Icon = "husk_" .. name, SkeletonName = "husk",
        HeadIcon = "Head_husk",
        Desc = "Boss." .. name .. ".Des", WeaponType = 3, HurtAngle = 180, HurtRudius = 3500, MoveSpeed = 2500,
        MoveType = 1,
        TurnSpeed = 180, Acceleration = 15, ArmorType = 2, AttackType = 3, TargetType = 3, ModelGroup = "Chaos",
        AppearMusic = "unit_engine", ArmsCamp = 2, HeroCombo = {0},
    }
    heroes.grow(id, 1, 5)
    model(id, "Husk_Boss", "Platform_Troop", 0.8 + 0.1 * chapter, "titan_appears")
    strike(id, "Attack", "stomp")
    addSkill(40011 + 10 * chapter, "Boss." .. name, chapter % 2 == 1 and "quake" or "meteor", 1, 5)
end

-- ---- What heroes always bring ----

-- The three passive skills: the troops that the hero leads best, his office, and the march.
local marches = {{7201, 200}, {2401, 400}, {7202, 300}, {7203, 300}}  -- by duty
local officeEffects = {1130, 3101, 3201, 1201, 1401, 2401}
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
        },
    }
    for place, skill in ipairs(passive) do
        for star = 0, heroes.stars do
            local worth = math.max(star, 1)
            UnactiveSkill {
                hero.id * 100 + 30000 + place * 10 + star,
                Name = skill.name,
                DesLong = skill.text,
                Des = skill.text,
                Type = place,
                Level = worth,
                NeedOfficial = skill.office or 0,
                IsFight = skill.isFight,
                Effect = {{skill[1], math.floor(skill[2] * (0.6 + 0.1 * hero.quality) * (0.7 + 0.3 * worth))}},
                Icon = skill.icon,
                Power = nice(25 * hero.quality * worth),
            }
        end
    end
end

-- Troops have theirs in both tables; the fight itself only asks that they exist.
for _, kind in ipairs(troops.kinds) do
    local place = kind.barracks - 11
    for _, skill in ipairs {
        {100 + place, "TroopSkill.Bane", "TroopSkill.Bane" .. place, "skill_bane_" .. place},
        {110 + place, "TroopSkill.Drill", "TroopSkill.Drill.Des", "skill_drill"},
    } do
        FightSkill {
            skill[1], Name = skill[2], Desc = skill[3], DescLong = skill[3], SkillType = 2, Level = 1, Icon = skill[4],
            SkillValue = {0, 0, 0, 0, 0},
        }
    end
end

-- ---- Towers ----

for tower in records [[
    id   name    health  attack  defence  range  interval  weapon  strike  quality
    101  Gun     900     25      15       16000  1500      2       rifle   1
    102  Light   1400    40      20       17000  1800      2       light   2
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
        ModelGroup = "Chaos",
        Model = "Tower_" .. tower.name, Icon = "tower_" .. tower.name,
    }
    strike(tower.id, "Attack", tower.strike)
end

-- An effect that a unit's own action shows.
EffectConfig {
    1, CombatantsId = heroes.titan, Type = 1, EffectName = "Step_Dust",
    EffectPath = "ArtPrefab/Effect/Prefabs/Attack/",
    SocketName = "EffectPoint", ActName = "run", Coexist = true,
}

return {bosses = bosses}
