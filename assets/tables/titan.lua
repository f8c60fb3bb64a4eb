-- The titan of the city: levels, skins and equipment.
local shared = require "shared"
local items = require "items"
local heroes = require "heroes"
local nice = shared.nice

local total = 0
-- The titan's window knows 50 levels. From level 37 on, each takes half as much again and is worth as much more. The last three take
-- about four weeks each, so that the last one comes at the end of a year.
local topLevel, lastShort, lastOfTenMonths = 50, 36, 47
for id = 1, topLevel do
    local level = id + math.max(id - lastShort, 0) / 2
    local need = id > 1 and nice(120 * (level - 1) ^ 1.8 * (id > lastOfTenMonths and 3 or id > lastShort and 1.5 or 1)) or 0  -- experience from the level before
    -- The sum is a multiple of the smallest titan fuel. Otherwise "Use all" would stop just before the highest level.
    if id == topLevel then need = need + -(total + need) % 100 end
    total = total + need
    TitanLevelUp {
        id, NeedExp = need, AllNeedExp = total, Att = nice(60 * level ^ 1.2), Hp = nice(4000 * level ^ 1.2),
        -- His energy lasts for the five missions that he can fight in on the first evening, and for another try.
        Effect = {{9301, 30 + id // 5}, {7201, math.floor(20 * level)}, {7203, math.floor(20 * level)}},
        PveAtt = nice(70 + 10 * level ^ 1.2),
        PveHp = nice(2500 + 300 * level ^ 1.2), Power = nice(400 * level ^ 1.4),
    }
end

-- ---- Skins ----

-- month: a second item that lends the skin for four weeks. Events or the packs of the seasons bring it, and a player can always use
-- another one. The packs lend the skins of all seasons but the first.
local firstOfPacks, lastOfPacks = 4, 14
for id, skin in ipairs {{"Plain"}, {"Ember"}, {"Frost", month = 5009050, lasts = 72 * shared.hour, price = 1500}, {"Storm"}, {"Sun"}, {"Aurora"},
                     {"Night"}, {"Coral"}, {"Dune"}, {"Moss"}, {"Brass"}, {"Glass"}, {"Banner"}, {"King"}, {"Guard", mission = 1110},
                     {"Bee", isPaint = true}, {"Whale", isPaint = true},
                     {"Garden", mission = 810, isGoal = true},
                     -- The prizes of the pass, by month.
                     {"Snowman", isPrize = true}, {"Lantern", isPrize = true}, {"Blossom", isPrize = true}, {"Egg", isPrize = true},
                     {"Kite", isPrize = true}, {"Lighthouse", isPrize = true}, {"Seaside", isPrize = true}, {"Melon", isPrize = true},
                     {"Pencil", isPrize = true}, {"Pumpkin", isPrize = true}, {"Umbrella", isPrize = true}, {"Fir", isPrize = true},
                     {"Express", mission = 1210, isGoal = true},
                     -- The gifts for the ship's levels 35 to 40 (city.lua).
                     {"Crossroads", isOfShip = true}, {"Shipmate", isOfShip = true}, {"Clock", isOfShip = true},
                     {"Postman", isOfShip = true}, {"Band", isOfShip = true}, {"Home", isOfShip = true}} do
    local name = skin[1]
    local month = skin.month or id >= firstOfPacks and id <= lastOfPacks and 5009050 + id or nil
    if id > 1 then
        items.add {
            id = 5009000 + id, name = "titan_" .. name:lower(), text = "TitanSkin." .. name,
            effect = items.effects.titanSkin,
            isUsable = false,  -- it is put on in the titan's own window
            amount = id, isSingle = true, quality = 5, icon = "titan_skin_" .. name, sources = {skin.mission or skin.price and 6 or 8},
            lasts = skin.lasts, price = skin.price,
        }
        if month then
            items.add {
                id = month, name = "titan_" .. name:lower() .. "_28d", title = "TitanSkin." .. name .. "Month",
                text = "TitanSkin.Month",
                effect = items.effects.titanSkin, isUsable = false, amount = id, isSingle = true, quality = 5,
                icon = "titan_skin_" .. name, label = "Item.Label.28d", sources = {skin.month and 8 or 6}, lasts = 28 * shared.day,
            }
        end
        ItemQuickUse {200 + id, QucikUseItem = {5009000 + id, month}, QuickBuyItem = {0}}
    end
    TitanAppearance {
        id, Name = "TitanSkin." .. name, Icon = "titan_" .. name, MarchIcon = "titan_march",
        Model = heroes.titan + id - 1,
        QuickUseId = id > 1 and 200 + id or 0, IsDefault = id == 1,
        GetWay = id == 1 and "TitanSkin.Own" or skin.lasts and "TitanSkin.Loan" or skin.isGoal and "TitanSkin.Goal"
            or skin.isOfShip and "TitanSkin.Ship"
            or skin.mission and "TitanSkin.Missions"
            or skin.isPaint and "TitanSkin.School" or skin.isPrize and "TitanSkin.Pass" or "TitanSkin.Events",
        CityModel = id == 1 and "city_titan" or "city_titan_" .. name:lower(),
    }
end

-- ---- Equipment ----

-- Four parts, each in five qualities for twelve levels of the titan. The titan reaches the last one in about the eleventh month.
local neededLevel = {1, 5, 10, 15, 20, 25, 30, 35, 39, 42, 45, 49}
-- The ending of a piece's picture, by the same steps.
local form = {"", "_2", "_2", "_2", "_2", "_3", "_3", "_3", "_3", "_3", "_3", "_3"}
for part, name in ipairs {"Blade", "Banner", "Shield", "Furnace"} do
    for step, level in ipairs(neededLevel) do
        for quality = 1, 5 do
            TitanEquipment {
                part * 1000 + step * 10 + quality,
                TatinEquipName = "TitanGear." .. name .. step,
                TatinEquipDesc = "TitanGear." .. name,
                Part = part,
                Icon = "titan_gear_" .. name .. form[step],
                Level = level,
                Quality = quality,
                EffectNem = math.min(quality, 4),
                EquipEffectGroup = {{part, quality}},
                -- On average the first find is worth no more than the titan's second level costs. New effects cost what players get in
                -- the time until the next better piece.
                PulverizeResidual = {{items.id "titan_scrap", quality * step}},
                EffectQualityMin = math.max(quality - 2, 1),
                EffectQualityMax = quality,
                RefreshDemandMaterials = {{items.id "titan_core", quality * step}, {items.id "titan_scrap", 5 * step}},
            }
        end
    end
end

-- The attributes that a piece can have, by its level and quality.
for step, level in ipairs(neededLevel) do
    for quality = 1, 5 do
        for kind, effect in ipairs {7201, 7202, 7203, 2401, 7911, 7912, 2601} do
            local least = 20 * (step + 1) * quality
            TitanEffect {
                step * 100 + quality * 10 + kind, Level = level, Quality = quality, Effect = effect,
                Weight = 120 // quality, RandomMin = least, RandomMax = least * 3 // 2, Power = least,
            }
        end
    end
end
