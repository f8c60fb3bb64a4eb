-- The effects of buildings, technologies, heroes, items and offices. Ratios are in ten-thousandths.

-- How a value is written.
local number, short, percent, word, duration = 0, 1, 2, 3, 4

-- Lists of marches in which an effect counts and is shown: 1 attacks, 2 rallies, 3 defence of a city, 4 to 8 gathering
-- by the kind of deposit, 9 hunts. 0 is the list of all.
local march, gathering, garrison = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}, {4, 5, 6, 7, 8}, {3}

-- group: the heading in the statistics; none for effects without a value. Ratios that raise the output of a mine or the
-- room of a store have to be in `city`. Effects in `growth` are shown on no building. unit: the barracks whose troops
-- get the effect.
local war, city, growth = 1, 2, 3
local function effect(id, group, form, places, unit)
    Effect {
        id,
        EffectType = group,
        Sequence = id,
        ObjectVaule = unit or 0,
        EffectShow = places or {-1},
        EffectShowType = places and (unit and 2 or 1) or 0,
        Type = form,
        Name = "Effect." .. id,
    }
end

-- Resources
for id = 1101, 1104 do effect(id, city, short) end  -- output of a mine in an hour: energy, metal, velium, aether
effect(1110, city, short)                           -- what a mine stores
for id = 1121, 1124 do effect(id, city, short) end  -- safe in the storehouse
effect(1125, city, percent)                         -- bonus for the amounts that are safe in the storehouse
for id = 1130, 1134 do effect(id, city, percent) end  -- output of all mines, of each kind
for id = 1140, 1144 do effect(id, city, percent, gathering) end  -- speed of gathering on the map, of all and of each kind
effect(1146, war, percent, march)                  -- troops need less energy
for id = 1181, 1182 do effect(id, city, short, gathering) end

-- Troops
effect(1201, war, percent)
effect(1202, war, number)
for id = 1203, 1207 do effect(id, war, percent, nil, id - 1191) end  -- speed of training, by barracks
for id = 1208, 1212 do effect(id, war, number, nil, id - 1196) end   -- size of a batch, by barracks
effect(1401, war, percent)
effect(1402, war, short)
effect(1501, war, short, march)
effect(1502, war, short, march)
effect(1503, war, short, garrison)
effect(1505, war, number)
for id = 6601, 6605 do effect(id, war, percent, march, id - 6589) end  -- attack, by barracks
for id = 6701, 6705 do effect(id, war, percent, march, id - 6689) end  -- defence
for id = 6801, 6805 do effect(id, war, percent, march, id - 6789) end  -- health
for id = 7201, 7203 do effect(id, war, percent, march) end                          -- all troops: attack, defence, health
for id = 7301, 7305 do effect(id, war, percent, nil, id - 7289) end           -- damage to the troops of a barracks
for id = 7901, 7903 do effect(id, war, number) end                            -- attack, defence and health of all troops as plain numbers
for id = 7911, 7912 do effect(id, war, percent) end                           -- the titan in missions

-- City and marches
effect(1601, war, short, garrison)
effect(1602, war, number, garrison)
effect(1801, city, number)
effect(1802, city, duration)
effect(2001, war, percent, march)
effect(2002, war, short)
for _, id in ipairs {2401, 2402, 2501, 2601} do effect(id, war, percent, march) end
effect(3001, war, number)
effect(3002, nil, number)  -- crews of builders; for show only, because ActivationSecondQueueLv brings the second one
effect(3101, city, percent)
effect(3201, city, percent)
for _, id in ipairs {3611, 3612} do effect(id, nil, number) end  -- shield and jammer
effect(4301, city, duration)
effect(4502, growth, number)
effect(4503, growth, percent)
effect(4801, growth, number)
effect(4802, growth, number)
effect(5001, growth, number)
effect(5005, growth, percent)

-- Effects of the strategies' active skills.
for _, id in ipairs {4106, 4603, 4604, 4605, 4606, 4607, 4608} do effect(id, nil, number) end

-- Heroes: strength, agility, intelligence, tenacity
for id = 8001, 8004 do effect(id, growth, number) end

effect(9201, nil, word)       -- the value is the number of a text
effect(9301, growth, number)  -- the titan's energy
