-- Buffs that help the whole city for a while.
local items = require "items"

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
for season in records [[
    id   name     effects    value  icon
    128  Embers   7201       2000   item_attack
    129  Frost    1140       5000   item_gathering
    130  Storms   2401       5000   item_march
    131  Sun      1201       2500   item_training
    152  Night    7202       2000   item_defence
    155  Tides    1143,1144  10000  item_velium_up
    158  Dust     7203       2000   item_healing
    161  Moss     1130       2500   item_metal_up
    164  Gears    3201       1500   item_research
    167  Glass    2001       5000   item_supplies
    170  Banners  2601       1000   item_march_size
    173  Kings    7201,7202  2000   item_attack
    136  Warden         7202  2000   item_defence
    137  Chanter        2401  5000   item_march
    138  Glasswright    7201  2000   item_attack
    139  Foundry        1201,6604  2500   item_training
    143  Gatekeeper     2601  1000   item_march_size
    144  Harbourmaster  1140,6605  5000   item_gathering
    145  Lamplighter    7203  2000   item_healing
    146  Gardener       1130  2500   item_metal_up
    147  Regent         3201  1500   item_research
    204  Watch          7202  2000   item_defence
    205  Rehearsal      2401  5000   item_march
    206  Window         7201  2000   item_attack
    207  TestRun        1201,6604  2500   item_training
    208  NewLock        2601  1000   item_march_size
    209  Regatta        1140,6605  5000   item_gathering
    210  Watch          7202  2000   item_defence
    211  TestRun        1201,6604  2500   item_training
    212  Window         7201  2000   item_attack
    213  Rehearsal      2401  5000   item_march
    214  NewLock        2601  1000   item_march_size
    215  Watch          7202  2000   item_defence
    216  TestRun        1201,6604  2500   item_training
    217  Window         7201  2000   item_attack
    218  Rehearsal      2401  5000   item_march
    219  Regatta        1140,6605  5000   item_gathering
    220  NewLock        2601  1000   item_march_size
    221  Regatta        1140,6605  5000   item_gathering
    222  Torches        7203  2000   item_healing
    223  Torches        7203  2000   item_healing
    224  Seedlings      1130  2500   item_metal_up
    225  Torches        7203  2000   item_healing
    226  Seedlings      1130  2500   item_metal_up
    227  Seedlings      1130  2500   item_metal_up
    228  TeaTime        3201  1500   item_research
    229  TeaTime        3201  1500   item_research
    230  Ferry          1143,1144  5000   item_velium_up
    231  TeaTime        3201  1500   item_research
    232  Ferry          1143,1144  5000   item_velium_up
    233  Ferry          1143,1144  5000   item_velium_up
    234  Runaway        2401  5000   item_march
    235  Rehearsal      2401  5000   item_march
    236  Window         7201  2000   item_attack
    237  Torches        7203  2000   item_healing
    238  NewLock        2601  1000   item_march_size
    239  TestRun        1201,6604  2500   item_training
    240  Regatta        1140,6605  5000   item_gathering
    241  TeaTime        3201  1500   item_research
    242  Seedlings      1130  2500   item_metal_up
    243  Watch          7202  2000   item_defence
    244  Ferry          1143,1144  5000   item_velium_up
]] do
    local effects = type(season.effects) == "table" and season.effects or {season.effects}
    for place, effect in ipairs(effects) do effects[place] = {tonumber(effect), season.value} end
    BuffState {
        season.id, Icon = season.icon, Name = "Event." .. season.name, BuffType = 4,
        BuffTypeSimpleName = "Event." .. season.name .. ".Buff", Des = "Event." .. season.name .. ".Buff", Effect = effects,
    }
end
