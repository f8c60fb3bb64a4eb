-- All items: their prices in the shop, and the other places where players get them.
local shared = require "shared"
local minute, hour, day = shared.minute, shared.hour, shared.day

local items = {}

-- The effects of using items. The game's code itself knows heroExp, equipment, chest and heroShard.
local effects = {
    energy = 1151, metal = 1152, velium = 1153, aether = 1154, crystals = 1155,
    heroExp = 1156, playerExp = 1157, stamina = 1158, missionStamina = 1159, vipPoints = 1160, equipment = 1161,
    titanExp = 1162, buff = 1163, titanSkin = 1164, secondBuilder = 1165, marchEffect = 1166,
    speedUp = 1170, speedUpBuilding = 1171, speedUpResearch = 1172, speedUpTraining = 1173, speedUpHealing = 1174,
    speedUpMarch = 1175, recall = 1176, moveAnywhere = 1177, moveToAllies = 1178,
    chest = 1180,  -- with the group of its drops
    heroShard = 4203,
}
items.effects = effects

-- Tabs of the bag.
local speedUps, war, resources, other, heroes = 1, 2, 3, 4, 6
-- How the text counts if several items are used at once: {0} each, {1} of them, {2} in all. In the item's own text {0}
-- is the amount or the time, {3} the value of its buff.
local amounts, vipPoints, buffTimes, durations = 3, 4, 5, 7

-- The texts for using several items at once, by effect.
local textsOfMany = {}
for name, effect in pairs(effects) do textsOfMany[effect] = "Item.Many." .. name end
for _, name in ipairs {"energy", "metal", "velium", "aether"} do textsOfMany[effects[name]] = "Item.Many.resource" end

local ids, shopIds, prices = {}, {}, {}

-- Returns the id of an item by its short name.
function items.id(name)
    return ids[name] or error("there is no item " .. name, 2)
end

-- Reads "metal_1k*3 ticket" as a list of pairs: id and count. `times`: multiplies the counts; 1 if missing.
function items.pairs(text, times)
    local list = {}
    for name, count in text:gmatch "([%w_]+)%*?(%d*)" do
        table.insert(list, {items.id(name), (tonumber(count) or 1) * (times or 1)})
    end
    return list
end

-- The levels of the ship at which daily tasks and gifts grow. At the last level, only packs do.
items.growsAt = {12, 18, 25, 28, 31}

-- Returns pairs whose third number is the level of the ship from which on the player gets the item. Each text after the first
-- is for the next level of `growsAt`. Its items stand first, because windows may have room for only three.
function items.growing(first, ...)
    local list = items.pairs(first)
    for size, text in ipairs {...} do
        for _, item in ipairs(items.pairs(text)) do table.insert(list, 1, {item[1], item[2], items.growsAt[size]}) end
    end
    return list
end

-- Reads "metal_1k*3 ticket" as a list of rewards for tasks: kind, id and count.
function items.rewards(text)
    local list = items.pairs(text)
    for place, pair in ipairs(list) do list[place] = {5, pair[1], pair[2]} end
    return list
end

-- Reads "metal_1k ticket" as a list of ids.
function items.list(text)
    local list = items.pairs(text)
    for place, pair in ipairs(list) do list[place] = pair[1] end
    return list
end

-- Returns the counts in "metal_1k*3 ticket" as a list.
function items.counts(text)
    local list = items.pairs(text)
    for place, pair in ipairs(list) do list[place] = pair[2] end
    return list
end

-- Returns the label on the picture of an item that lasts for a time: "15m", "8h", "3d".
local function labelOfTime(seconds)
    local unit, word = minute, "m"
    if seconds >= 2 * day then unit, word = day, "d" elseif seconds >= hour then unit, word = hour, "h" end
    return "Item.Label." .. seconds // unit .. word
end

-- Adds an item. If it is for sale, `price` is its price in crystals.
function items.add(item)
    ids[item.name] = item.id
    local isUsable = item.isUsable or (item.effect ~= nil and item.isUsable ~= false)
    local isTime = item.counting == durations or item.counting == buffTimes
    ItemNew {
        item.id,
        IsShow = item.isShown ~= false,
        PackageUse = isUsable,
        MultiUse = (isUsable or item.tab == speedUps) and item.isSingle ~= true,
        IsShowNum = true,
        MultiUseType = item.counting or 0,
        MultiUseDes = item.counting and textsOfMany[item.effect] or nil,
        MultiUseDefault = item.tab == resources and 0 or 2,
        CanBuy = item.price ~= nil,
        Name = item.title or item.text,
        Des = item.effect == effects.buff and "Item.Buff.Des" or item.text .. ".Des",
        ItemType = item.tab or other,
        Effect = {{item.effect or 0, item.amount or 0, item.lasts}},
        FlyDir = item.flight or 1,
        NumType = isTime and 2 or 0,
        Quality = item.quality or 1,
        ShowOrder = item.order or item.id % 100000,
        HeroShowOrder = item.heroOrder or 0,
        Icon = item.icon,
        AddWord = isTime and labelOfTime(item.amount) or item.label,
        ItemSource = item.sources or item.price and {4, 6} or {4},
        IsRecovery = item.sellsFor ~= nil,
        RecoveryPrice = item.sellsFor and {1, item.sellsFor} or nil,  -- in metal
        RecoveryConditions = item.sellsWhen,
    }
    if item.price then items.sell(item.id, item.price, item.shelf, item.perDay) end
end

-- Returns the price in crystals of all that a text such as "speed_1h*3 lords_box" lists. What the shop doesn't sell counts as
-- nothing, and a chest as its contents.
function items.worth(text)
    local sum = 0
    for _, pair in ipairs(items.pairs(text or "")) do sum = sum + pair[2] * (prices[pair[1]] or 0) end
    return sum
end

-- Offers an item in the shop. Shelves: 1 speed-ups, 2 war, 3 resources, 4 others. perDay: how many a player can buy in
-- a day.
function items.sell(id, price, shelf, perDay)
    shopIds[id] = true
    prices[id] = price
    Shop {
        id, ItemType = shelf or 4, NormalPrice = price, DiscountPrice = price, SelfLimit = perDay or 0, IsShow = true,
    }
end

-- ---- Money, resources and points, as they stand in lists of rewards ----

for thing in records [[
    id       name         flight  quality  icon
    5001010  energy       2       2        item_energy
    5001020  metal        3       2        item_metal
    5001030  velium       4       3        item_velium
    5001040  aether       5       4        item_aether
    5001050  crystals     6       5        item_crystals
    5001060  vip_points   8       4        item_vip
    5001070  honor        1       3        item_honor
    5001080  score        1       3        item_score
    5001090  stamina      7       3        item_stamina
    5001400  player_exp   7       3        item_player_exp
]] do
    items.add {
        id = thing.id, name = thing.name, text = "Item." .. thing.name, isShown = false, tab = 5,
        flight = thing.flight, quality = thing.quality, icon = thing.icon,
    }
end

prices[ids.crystals] = 1

-- ---- Packs of resources ----

-- Sizes, labels and prices. A pack never costs more than the same amount costs where it is missing, and larger packs
-- are cheaper. The smallest packs and speed-ups are not for sale, because events reward purchases by their number.
local packs = {{1000, "1K"}, {5000, "5K"}, {10000, "10K", 6}, {50000, "50K", 26}, {100000, "100K", 50},
               {500000, "500K", 240}}

for place, resource in ipairs {"energy", "metal", "velium", "aether"} do
    for size, pack in ipairs(packs) do
        items.add {
            id = 5002000 + place * 100 + size, name = resource .. "_" .. pack[2]:lower(), text = "Item.Pack",
            title = "Item." .. resource, tab = resources, effect = effects[resource], amount = pack[1],
            counting = amounts, flight = place + 1, quality = math.min(size, 5), icon = "item_" .. resource,
            label = "Item.Label." .. pack[2], price = pack[3], shelf = 3, sources = pack[3] and {1, 4, 6} or {1, 4},
        }
    end
end

-- ---- Speed-ups ----

local spans = {{minute, "1m"}, {5 * minute, "5m", 5}, {15 * minute, "15m", 14}, {hour, "1h", 54},
               {3 * hour, "3h", 160}, {8 * hour, "8h", 400}, {day, "24h", 1100}}

for place, kind in ipairs {"speedUp", "speedUpBuilding", "speedUpResearch", "speedUpTraining", "speedUpHealing"} do
    local name = place == 1 and "speed" or kind:sub(8):lower()
    for size, span in ipairs(spans) do
        local glasses = size > 5 and "_3" or size > 3 and "_2" or ""  -- two hourglasses from an hour on, three from 8 hours on
        items.add {
            id = 5004000 + (place - 1) * 100 + size, name = name .. "_" .. span[2], text = "Item." .. kind,
            tab = speedUps, effect = effects[kind], amount = span[1], counting = durations, isUsable = false,
            quality = math.min((size + 3) // 2 + (place == 1 and 1 or 0), 5), icon = "item_" .. name .. glasses,
            price = place > 1 and span[3] and span[3] * 9 // 10 or span[3], shelf = 1,
            sources = span[3] and {4, 6} or {4},
        }
    end
end

-- ---- Marches and war ----

-- Boosts for mines and gathering, and less food for troops, cost what they bring to the largest city, at the price of
-- the cheapest packs.
for item in records [[
    id       name               effect        amount  quality  price  icon
    5003001  march_25           speedUpMarch  25      2        60     item_march
    5003002  march_50           speedUpMarch  50      3        110    item_march
    5003003  recall             recall        0       3        80     item_recall
    5003004  disband_rally      -             0       3        80     item_disband
    5003010  shield_8h          buff          28800   3        200    item_shield
    5003011  shield_24h         buff          86400   4        500    item_shield
    5003012  shield_3d          buff          259200  5        1300   item_shield
    5003013  attack_up          buff          14400   4        400    item_attack
    5003014  defence_up         buff          14400   4        400    item_defence
    5003015  jammer             buff          28800   3        150    item_jammer
    5003016  larger_marches     buff          14400   5        600    item_march_size
    5003017  gathering_8h       buff          28800   2        480    item_gathering
    5003018  gathering_24h      buff          86400   3        1440   item_gathering
    5003019  saving_energy      buff          28800   3        810    item_saving
    5003021  energy_up          buff          86400   3        1520   item_energy_up
    5003022  metal_up           buff          86400   3        1520   item_metal_up
    5003023  velium_up          buff          86400   4        760    item_velium_up
    5003024  aether_up          buff          86400   4        380    item_aether_up
    5003026  move_city          -             0       4        1000   item_move
    5003027  move_randomly      moveAnywhere  0       3        400    item_move_random
    5003028  move_to_alliance   moveToAllies  0       3        600    item_move_alliance
    5003030  move_beginner      -             0       2        -      item_move_beginner
    5003031  repair_rampart     -             0       2        50     item_repair
    5003032  extinguisher       -             0       2        50     item_extinguisher
    5003033  alliance_repair    -             0       3        100    item_alliance_repair
    5003034  beacon             -             0       4        300    item_beacon
]] do
    items.add {
        id = item.id, name = item.name, text = "Item." .. item.name, tab = war,
        effect = effects[item.effect], amount = item.amount, isSingle = true,
        isUsable = item.effect == "buff" or item.effect == "moveAnywhere" or item.effect == "moveToAllies",
        counting = item.effect == "buff" and buffTimes or nil,
        label = item.effect == "speedUpMarch" and "Item.Label." .. item.amount .. "Percent" or nil,
        quality = item.quality, price = item.price, shelf = 2, icon = item.icon,
        perDay = item.name == "shield_3d" and 2 or nil,
    }
end

-- ---- Everything else ----

local countings = {
    stamina = amounts, missionStamina = amounts, playerExp = amounts, vipPoints = vipPoints,
    secondBuilder = durations, marchEffect = durations,
}
-- When players can sell items that they don't need any more: 1 at the highest VIP level, 2 at the highest level of the
-- player, 3 when the second builders stay for good.
local uselessWhen = {vipPoints = 1, playerExp = 2, secondBuilder = 3}

-- Stamina for marches is never for sale, not even for honour or in a pack: the finds of strong husks are worth more than
-- any price that a player would call fair. New expeditions cost as much as they bring on average, and a second crew as
-- much as speed-ups for the time that it builds.
for item in records [[
    id       name               effect          amount  quality  price  icon
    5003040  new_name           -               0       3        300    item_new_name
    5003041  stamina_10         stamina         10      2        -      item_stamina
    5003042  stamina_50         stamina         50      3        -      item_stamina
    5003043  mission_10         missionStamina  10      2        40     item_mission
    5003044  mission_50         missionStamina  50      3        180    item_mission
    5003045  new_strategy       -               0       4        500    item_new_strategy
    5003046  new_expeditions    -               0       3        310    item_expedition
    5003050  vip_100            vipPoints       100     2        100    item_vip
    5003051  vip_500            vipPoints       500     3        480    item_vip
    5003052  vip_2000           vipPoints       2000    4        1850   item_vip
    5003055  second_builder     secondBuilder   172800  3        1980   item_builder
    5003056  second_builder_6h  secondBuilder   21600   2        250    item_builder
    5003057  second_builder_30h  secondBuilder   108000  3        1240   item_builder
    5003060  experience_100     playerExp       100     2        50     item_player_exp
    5003061  experience_1000    playerExp       1000    3        450    item_player_exp
    5006001  ticket             -               0       2        100    item_ticket
    5006002  golden_ticket      -               0       4        300    item_golden_ticket
    5006025  titan_core         -               0       3        80     item_titan_core
    5006026  titan_scrap        -               0       2        4      item_titan_scrap
    5006027  amber              -               0       4        10     item_amber
    5009101  comet_trail        marchEffect     604800  4        -      item_comet
]] do
    items.add {
        id = item.id, name = item.name, text = "Item." .. item.name:gsub("_%d+h", ""), tab = other,
        effect = effects[item.effect], amount = item.amount, quality = item.quality, price = item.price,
        counting = countings[item.effect], icon = item.icon,
        label = (countings[item.effect] == amounts or item.effect == "vipPoints")
                and "Item.Label." .. (item.amount >= 1000 and item.amount // 1000 .. "K" or item.amount) or nil,
        -- Items that open a window of their own when they are used.
        isUsable = ({new_name = true, ticket = true, golden_ticket = true, titan_core = true, titan_scrap = true})[item.name],
        isSingle = item.name == "titan_core" or item.name == "titan_scrap",
        perDay = item.name == "amber" and 10 or nil,  -- so that the prize of a season takes time
        sellsFor = uselessWhen[item.effect] and item.price * 1000 or nil,
        sellsWhen = uselessWhen[item.effect],
    }
end

-- Two battle notes with 2K cost no more than the 5 stamina for which a repeated mission brings them. The two smallest
-- ones would cost almost nothing, so they are not for sale. A player without any notes is shown the sources of the
-- smallest ones, so these name all ways to notes.
for size, amount in ipairs {100, 500, 2000, 10000} do
    items.add {
        id = 5006010 + size, name = "hero_exp_" .. size, text = "Item.hero_exp", tab = heroes,
        effect = effects.heroExp,
        amount = amount, counting = amounts, isUsable = false, quality = size + 1, icon = "item_hero_exp",
        label = "Item.Label." .. ({"100", "500", "2K", "10K"})[size], price = ({[3] = 8, [4] = 36})[size],
        shelf = 4, sources = ({{2, 4, 6}, {2, 4}, {2, 6}, {6, 7}})[size],
    }
    items.add {
        id = 5006020 + size, name = "titan_exp_" .. size, text = "Item.titan_exp", tab = heroes,
        effect = effects.titanExp, amount = amount, counting = amounts, isUsable = false, quality = size + 1,
        icon = "item_titan_exp", label = "Item.Label." .. ({"100", "500", "2K", "10K"})[size], price = amount * 12 // 100,
        shelf = 4, sources = {2, 6},
    }
end

-- Shards that fit every hero of a quality. There are no heroes of the first quality.
for quality = 2, 5 do
    items.add {
        id = 5006030 + quality, name = "shard_" .. quality, text = "Item.shard_" .. quality, tab = heroes,
        quality = quality, icon = "item_shard", sources = quality > 3 and {1, 7, 8} or {1},
    }
end

-- ---- Chests, with what is in them ----

-- Adds drops to a group. If the items have weights, one of them is drawn at random, otherwise all are given.
local lastDrop = 0
function items.drop(group, text, weights)
    lastDrop = lastDrop + 1
    local pairs = items.pairs(text)
    Drop {
        lastDrop,
        DropGroup = group,
        DropTypeIds = shared.times(#pairs, 5),
        DropIds = items.list(text),
        DropWeight = weights or shared.times(#pairs, 0),
        DropNums = items.counts(text),
    }
end

-- Adds drops that may be heroes, for recruitment: {{kind, id, count, weight}, …}.
function items.dropThings(group, things)
    lastDrop = lastDrop + 1
    local column = function(place)
        return shared.levels(#things, function(index) return things[index][place] end)
    end
    Drop {lastDrop, DropGroup = group, DropTypeIds = column(1), DropIds = column(2), DropNums = column(3),
          DropWeight = column(4)}
end

local chests = {
    {5005001, "mission_box", 4, "metal_10k*5 energy_10k*5 speed_1h*2 golden_ticket"},
    {5005002, "supplies", 2, "metal_5k*2 energy_5k*2"},
    {5005003, "large_supplies", 3, "metal_50k energy_50k velium_10k"},
    {5005004, "builders_box", 3, "building_15m*4 building_1h metal_10k*2"},
    {5005005, "recruits_box", 3, "training_15m*4 training_1h energy_10k*2"},
    {5005006, "heroes_box", 4, "hero_exp_2*5 hero_exp_3*2 ticket*2"},
    {5005007, "war_box", 4, "shield_8h march_50*3 healing_1h*2"},
    {5005008, "lords_box", 5, "crystals*300 speed_8h*2 golden_ticket*2 velium_50k aether_50k"},
    {5005009, "alliance_box", 3, "speed_15m*3 metal_10k energy_10k honor*100"},
}
for _, chest in ipairs(chests) do
    items.add {
        id = chest[1], name = chest[2], text = "Item." .. chest[2], tab = other, effect = effects.chest,
        amount = chest[1], quality = chest[3], flight = 9, icon = "item_" .. chest[2], sources = {4},
    }
end
for _, chest in ipairs(chests) do
    items.drop(chest[1], chest[4])
    prices[chest[1]] = items.worth(chest[4])
end

-- ---- Windows that offer items for one purpose ----

local function family(name, sizes)
    local list = {}
    for size in sizes:gmatch "%S+" do table.insert(list, ids[name .. "_" .. size]) end
    return list
end

-- Fills a window. Items for sale are always listed, others only while the player holds some. The smallest stand first.
local function offer(row, use, sale)
    ItemQuickUse {row, QucikUseItem = use, QuickBuyItem = sale}
end

local function offerForSale(row, text)
    offer(row, nil, items.list(text))
end

local allSpans = "1m 5m 15m 1h 3h 8h 24h"
local anySpeed = family("speed", allSpans)
-- The list must contain all speed-ups, because the game chooses the best of them for use.
local function speedWindow(row, name)
    offer(row, shared.join(family(name, allSpans), anySpeed), family("speed", "5m 1h 8h"))
end

offerForSale(1, "march_25 march_50")
speedWindow(2, "building")
speedWindow(3, "research")
speedWindow(4, "healing")
speedWindow(5, "training")
offerForSale(8, "recall")
offer(11, items.list "stamina_10 stamina_50")
offerForSale(12, "disband_rally")
offerForSale(13, "mission_10 mission_50")
offerForSale(14, "vip_100 vip_500 vip_2000")
offerForSale(15, "second_builder_6h second_builder")
offer(16, items.list "experience_100 experience_1000")
for place, resource in ipairs {"energy", "metal", "velium", "aether"} do
    offer(100 + place, family(resource, "1k 5k 10k 50k 100k 500k"), family(resource, "10k 100k 500k"))
end

-- Items that are used and bought in the windows of the buffs.
for place, list in ipairs {
    "shield_8h shield_24h shield_3d", "attack_up", "defence_up", "jammer", "larger_marches",
    "gathering_8h gathering_24h", "saving_energy", "energy_up", "metal_up", "velium_up", "aether_up",
} do
    offerForSale(20 + place, list)
end

-- ---- Where items come from ----

-- Actions of the button: 0 none, 1 looks for monsters, 2 opens the campaign where the player is, 4 tasks, 5
-- recruitment, 6 shop, 7 alliance shop. spoils.lua adds each mission.
for _, source in ipairs {
    {1, 0, "Map"}, {2, -1, "Missions"}, {4, 0, "Tasks"}, {5, 0, "Recruitment"}, {6, 2, "Shop"}, {7, 3, "AllianceShop"},
} do
    ItemSource {source[1], Type = source[1], Source = source[2], Des = "ItemSource." .. source[3]}
end
ItemSource {8, Type = 0, Source = 0, Des = "ItemSource.Events"}
ItemSource {9, Type = 0, Source = 0, Des = "Event.GlassTraders"}
ItemSource {10, Type = 0, Source = 0, Des = "Event.BannerTraders"}

return items
