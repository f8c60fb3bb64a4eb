-- Research in the laboratory, and the strategies that players learn with their level.
local shared = require "shared"
local nice, levels = shared.nice, shared.levels

-- ---- Research ----

-- The levels of the laboratory that open each group of technologies.
local groupOpens = {1, 3, 5, 7, 12, 15}

-- column: the level of the laboratory that a technology needs at first. Its later levels need a higher one, by `step`.
-- cost and minutes are those of the first level; each further one costs half as much again, but no research takes longer
-- than two days. So there is something to begin on most days, and the last levels use up what a large city has in store.
-- slot: the row in the tree. Of three technologies in a column, the second one by id has no upright line. So it stands in
-- the slot of the technology that it follows (`before`).
local longest, fullLevels = 2 * shared.day, 12  -- further levels add half as much
local teches, leadsOn = {}, {}
for tech in records [[
    id   group  column  slot  before  name        effect  first  more  top  step  cost    minutes
    101  1      1       2     0       Smelting    1132    300    200   20   1     300     0.5
    102  1      1       3     0       Currents    1131    300    200   20   1     300     0.5
    103  1      3       2     101     Scaffolds   3101    200    200   20   1     1200    3
    104  1      5       1     103     Vaults      1125    500    500   8    1     5000    12
    105  1      5       3     103     Archives    3201    200    200   20   1     5000    15
    106  1      8       2     105     VeliumCuts  1133    500    300   20   1     30000   60
    107  1      11      2     106     SecondShift 1130    300    200   8    1     90000   180
    108  1      13      2     107     AetherTaps  1134    500    300   8    1     160000  300
    201  2      3       2     0       Trails      2401    200    200   20   1     1000    3
    202  2      4       1     201     Packs       2001    400    300   20   1     2500    6
    203  2      4       2     201     Prospecting 1142    500    300   20   1     2500    6
    204  2      6       2     203     Collectors  1141    500    300   20   1     9000    20
    205  2      4       3     201     SecondBanner 3001   1      0     1    1     60000   240
    206  2      10      3     205     Columns     2601    300    200   20   1     70000   120
    207  2      14      3     206     ThirdBanner 3001    1      0     1    1     400000  1440
    301  3      5       1     0       Spears      6601    300    200   20   1     4000    10
    302  3      5       3     0       Sights      6603    300    200   20   1     4000    10
    303  3      7       2     301     Barracks    1201    400    300   20   1     16000   30
    304  3      9       1     303     Servos      6604    300    200   20   1     45000   80
    305  3      9       3     303     Focus       6602    300    200   20   1     45000   80
    306  3      12      3     305     Rotors      6605    300    200   20   1     130000  240
    307  3      15      2     304     Assault     7201    200    200   12   1     400000  600
    401  4      7       2     0       Bandages    1401    400    300   20   1     14000   25
    402  4      7       3     0       Beds        1402    200    150   20   1     14000   25
    403  4      9       1     401     Plating     7202    200    200   20   1     45000   80
    404  4      9       3     402     Endurance   7203    200    200   20   1     45000   80
    405  4      12      2     403     Ramparts    1601    2000   1500  20   1     130000  240
    406  4      15      2     405     Bastion     1503    3000   2000  12   1     400000  600
    501  5      12      2     0       Signals     1502    1000   800   20   1     130000  240
    502  5      14      1     501     Comrades    1505    1      1     4    1     260000  480
    503  5      14      3     501     Convoys     5005    200    200   8    1     260000  480
    601  6      15      2     0       TitanArms   7911    500    300   12   1     400000  600
    602  6      17      2     601     TitanHull   7912    500    300   12   1     900000  1200
]] do
    table.insert(teches, tech)
    leadsOn[tech.before] = true
end
for _, tech in ipairs(teches) do
    -- The last levels of all technologies also need the rarer resources.
    local price = function(share, lateShare)
        return levels(tech.top, function(level)
            return nice((level > fullLevels and lateShare or share) * tech.cost * 1.5 ^ (level - 1))
        end)
    end
    -- After some months, a city has much more velium than energy, of which its soldiers need much. So the dearest levels take
    -- velium in place of half the energy.
    local energy, velium = price(1, 0.4), price(tech.column >= 8 and 0.25 or 0, 0.4)
    for level = 1, tech.top do
        if tech.cost * 1.5 ^ (level - 1) > 8000000 then
            local spared = nice(energy[level] / 2)
            energy[level], velium[level] = spared, nice(velium[level] + spared)
        end
    end
    LibiaryTech {
        tech.id,
        PreTech = tech.before,
        PostTech = leadsOn[tech.id] or false,
        LibiaryTechName = "Tech." .. tech.name,
        LibiaryTechDesc = "Tech." .. tech.name .. ".Des",
        Icon = "tech_" .. tech.name,
        Type = tech.group,
        BibiaryLevel = tech.column,
        AxisY = tech.slot,
        TechLockLevel = levels(tech.top, function(level)
            return math.min(tech.column + tech.step * (level - 1), shared.wholeShip)
        end),
        CostR1 = price(1, 0.6),
        CostR2 = energy,
        CostR3 = velium,
        CostR4 = price(tech.column >= 13 and 0.1 or 0, 0.15),
        ResearchTime = levels(tech.top, function(level)
            return math.min(nice(60 * tech.minutes * 1.6 ^ (level - 1)), longest)
        end),
        Power = levels(tech.top, function(level) return nice((20 + 4 * tech.column ^ 1.6) * level) end),
        EffectId = tech.effect,
        EffectValue = levels(tech.top, function(level)
            return tech.first + tech.more * (math.min(level, fullLevels) - 1)
                + tech.more // 2 * math.max(0, level - fullLevels)
        end),
        MaxLevel = tech.top,
    }
end

-- ---- Strategies ----

-- Trees: 1 growth, 2 war. `skill` is an active skill that the player can use after learning the talent.
for talent in records [[
    id   tree  column  slot  before   name        top  effect  first  more  skill
    101  1     1       2     0        Overseer    5    1130    200    200   0
    102  1     2       1     101      Foreman     5    3101    200    200   0
    103  1     2       3     101      Scholar     5    3201    200    200   0
    104  1     3       2     102,103  Harvest     1    0       0      0     1
    105  1     4       1     104      Carrier     5    2001    400    400   0
    106  1     4       3     104      Forager     5    1142    600    600   0
    107  1     5       2     105,106  Breakthrough 1   0       0      0     2
    108  1     6       1     107      Steward     5    1125    1000   1000  0
    109  1     6       3     107      Miser       5    1146    500    500   0
    110  1     7       2     108,109  SecondWind  1    0       0      0     3
    111  1     8       2     110      HiddenStores 1   0       0      0     4
    201  2     1       2     0        Captain     5    7201    150    150   0
    202  2     2       1     201      Instructor  5    1201    400    400   0
    203  2     2       3     201      Pathfinder  5    2401    300    300   0
    204  2     3       2     202,203  Volunteers  1    0       0      0     5
    205  2     4       1     204      Armourer    5    7202    200    200   0
    206  2     4       3     204      Medic       5    1401    500    500   0
    207  2     5       2     205,206  Emergency   1    0       0      0     6
    208  2     6       1     207      Marshal     5    2601    200    200   0
    209  2     6       3     207      Veteran     5    7203    200    200   0
    210  2     7       2     208,209  Homecoming  1    0       0      0     7
    211  2     8       2     210      Interference 1   0       0      0     8
]] do
    PlayerTech {
        talent.id,
        Type = talent.tree,
        MaxLevel = talent.top,
        PosX = talent.column,
        PosY = talent.slot,
        PlayerActiveSkill = talent.skill,
        PrePlayerTech = type(talent.before) == "table" and talent.before or {talent.before},
        PostTech = talent.column < 8,
        EffectId = talent.effect,
        EffectValue = levels(talent.top, function(level) return talent.first + talent.more * (level - 1) end),
        PlayerTechName = "Talent." .. talent.name,
        PlayerTechDesc = "Talent." .. talent.name .. ".Des",
        Icon = "talent_" .. talent.name,
    }
end

-- The effect decides what is shown after a use. `lasts` and `rests` are hours.
for skill in records [[
    id  talent  name          effect  value  lasts  rests  show
    1   104     Harvest       4607    4      0      20     na
    2   107     Breakthrough  3201    1800   0      22     ef_Skill_Research
    3   110     SecondWind    4106    30     0      23     na
    4   111     HiddenStores  4603    1      4      44     na
    5   204     Volunteers    4606    200    0      20     na
    6   207     Emergency     4608    500    0      22     ef_Skill_Healing
    7   210     Homecoming    4605    1      0      23     ef_Skill_Recall
    8   211     Interference  4604    1      4      44     na
]] do
    PlayerActiveSkill {
        skill.id, CoolDown = skill.rests * shared.hour, PlayerTechId = skill.talent, Icon = "talent_" .. skill.name,
        PlayerActiveSkillName = "Talent." .. skill.name, PlayerActiveSkillDesc = "Talent." .. skill.name .. ".Des",
        LastTime = skill.lasts * shared.hour, Effect = {{skill.effect, skill.value}}, SkillEffect = {skill.show},
    }
end

return {groupOpens = groupOpens}
