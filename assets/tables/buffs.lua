-- Buffs that help the whole city for a while.
local items = require "items"
local rematches = require "rematches"
local shared = require "shared"

-- Groups in the list: 1 battle, 2 strategy, 3 resources. `window` is the row of ItemQuickUse with the items.
for buff in records [[
    id  name        group  window  effect  value  icon                items
    1   Shield      1      21      3611    1      item_shield         shield_8h,shield_24h,shield_3d
    2   Attack      1      22      7201    2000   item_attack         attack_up
    3   Defence     1      23      7202    2000   item_defence        defence_up
    4   Jammer      2      24      3612    1      item_jammer         jammer
    5   MarchSize   2      25      2601    2000   item_march_size     larger_marches
    7   Gathering   3      26      1140    5000   item_gathering      gathering_8h,gathering_24h
    8   Saving      3      27      1146    1000   item_saving         saving_energy
    9   Energy      3      28      1131    2500   item_energy_up      energy_up
    10  Metal       3      29      1132    2500   item_metal_up       metal_up
    11  Velium      3      30      1133    2500   item_velium_up      velium_up
    12  Aether      3      31      1134    2500   item_aether_up      aether_up
    20  Subscriber  3      0       1130    1000   item_vip            -
    30  WeekCard1   4      0       3101    1000   item_builder        -
    31  WeekCard2   4      0       1201    1000   item_training       -
    32  WeekCard3   4      0       3201    1000   item_research       -
    41  Expedition1 5      0       4502    1      item_expedition     -
    42  Expedition2 5      0       4503    2000   item_expedition     -
    43  Expedition3 5      0       4502    1      item_expedition     -
    44  Expedition4 5      0       3201    300    item_expedition     -
    45  Expedition5 5      0       7201    300    item_expedition     -
    46  Expedition6 5      0       3101    300    item_expedition     -
    47  Expedition7 5      0       7203    300    item_expedition     -
    48  Expedition8 5      0       3201    300    item_expedition     -
    49  Expedition9 5      0       7201    500    item_expedition     -
    50  Expedition10 5     0       2401    500    item_expedition     -
    51  Expedition11 5     0       7202    500    item_expedition     -
    52  Expedition12 5     0       1201    500    item_expedition     -
    99  Beginner    1      0       3611    1      item_shield         -
]] do
    local list = buff.items or {}
    if type(list) == "string" then list = {list} end
    for place, name in ipairs(list) do list[place] = items.id(name) end
    -- The description needs more than one line.
    local describesMore = buff.group == 5 or buff.effect == 3611 or buff.effect == 3612 or buff.group == 3 and #list > 0
    BuffState {
        buff.id,
        Icon = buff.icon,
        Name = "Buff." .. buff.name,
        BuffType = buff.group,
        BuffTypeSimpleName = "Buff." .. buff.name .. (describesMore and ".Short" or ".Des"),
        Des = "Buff." .. buff.name .. ".Des",
        Effect = {{buff.effect, buff.value}},
        CanUseItem = #list > 0 and list or nil,
        ItemQuickUseId = buff.window,
        IsPermanentBuff = buff.group == 5,
    }
end

-- Buffs that all players have in a season, or while an enemy of the campaign is back. The id is BuffId::OfEvent plus the id
-- of the event with the tasks. The events' texts name these values.
local function addBuff(event, name, text, boon)
    local effects = type(boon.effects) == "table" and boon.effects or {boon.effects}
    BuffState {
        100 + event, Icon = boon.icon, Name = "Event." .. name, BuffType = 4,
        BuffTypeSimpleName = "Event." .. text .. ".Buff", Des = "Event." .. text .. ".Buff",
        Effect = shared.levels(#effects, function(place) return {tonumber(effects[place]), boon.value} end),
    }
end
for season in records [[
    event  name     effects    value  icon
    28     Embers   7201       2000   item_attack
    29     Frost    1140       5000   item_gathering
    30     Storms   2401       5000   item_march
    31     Sun      1201       2500   item_training
    52     Night    7202       2000   item_defence
    55     Tides    1143,1144  10000  item_velium_up
    58     Dust     7203       2000   item_healing
    61     Moss     1130       2500   item_metal_up
    64     Gears    3201       1500   item_research
    67     Glass    2001       5000   item_supplies
    70     Banners  2601       1000   item_march_size
    73     Kings    7201,7202  2000   item_attack
]] do addBuff(season.event, season.name, season.name, season) end

-- Each enemy brings a boon of its own at its first return, and another one at each later return.
local boons = {}
for boon in records [[
    name       effects    value  icon
    Watch      7202       2000   item_defence
    Rehearsal  2401       5000   item_march
    Window     7201       2000   item_attack
    TestRun    1201,6604  2500   item_training
    NewLock    2601       1000   item_march_size
    Regatta    1140,6605  5000   item_gathering
    Torches    7203       2000   item_healing
    Seedlings  1130       2500   item_metal_up
    TeaTime    3201       1500   item_research
    Ferry      1143,1144  5000   item_velium_up
]] do boons[boon.name] = boon end
for _, week in ipairs(shared.join(rematches, rematches.returning)) do
    local boon = week.boon or week.name
    addBuff(week.event, week.name, boon, boons[boon])
end
