-- Functions and values that several scripts use.
local shared = {}

-- Rounds a number, so that it looks hand-picked: 1273 becomes 1250, 48120 becomes 48000.
function shared.nice(number)
    if number < 20 then return math.floor(number + 0.5) end
    local step = 10 ^ (math.floor(math.log(number, 10)) - 1)
    if number / step < 50 then step = step / 2 end
    return math.floor(math.floor(number / step + 0.5) * step)
end

-- Returns a list with a value for each level from 1 to `count`.
function shared.levels(count, value)
    local list = {}
    for level = 1, count do list[level] = value(level) end
    return list
end

-- Returns a list with the same value `count` times.
function shared.times(count, value)
    return shared.levels(count, function() return value end)
end

function shared.join(...)
    local all = {}
    for _, list in ipairs {...} do table.move(list, 1, #list, #all + 1, all) end
    return all
end

-- The place of the amount among the parameters of tasks whose text ends with it, such as "Open new land (2)".
local amountAt = {
    [1101] = 2, [1103] = 1, [1201] = 1, [1302] = 1, [1303] = 1, [1304] = 1, [1306] = 3, [1491] = 2, [1492] = 2,
    [1494] = 1, [1495] = 1, [1501] = 2, [1511] = 2, [1512] = 1, [1513] = 1, [1514] = 1, [1515] = 1, [1601] = 1,
    [1603] = 1, [1605] = 1, [1606] = 1, [1702] = 1, [1902] = 1, [2201] = 1, [2202] = 1, [2402] = 1,
}

-- Returns the key of a task's text. If the task has to be done only once, its text doesn't name the amount. If husks or
-- colossi of any level count, it doesn't name a level.
function shared.taskText(kind, parameters)
    local isAnyLevel = (kind == 1491 or kind == 1492) and parameters[1] == 1
    return "Task." .. kind .. (isAnyLevel and ".Any" or "") .. (parameters[amountAt[kind]] == 1 and ".Once" or "")
end

-- Returns the id of a rematch, by the first one's id and its place among the seven. The first ones of a player's second half-year end
-- with 8: they fill the gaps between the others, so 468 to 470, 478 to 480 and 488 belong together. Those of the second year, whose first
-- one ends with 9, take what is left of these gaps.
function shared.rematch(first, round)
    if first % 10 == 9 then return first + ({[1] = 0, [3] = -1, [5] = 10, [7] = 9})[round] end
    if first % 10 ~= 8 then return first + round - 1 end
    return first + (round - 1) // 3 * 10 + (round - 1) % 3
end

-- The world's day on which the first season begins, the days of a season, and those of a year, which has twelve.
shared.firstSeason, shared.daysOfSeason, shared.yearOfSeasons = 8, 28, 336
shared.minute, shared.hour, shared.day = 60, 3600, 86400
-- The main ship and the buildings that follow it. A player reaches the last level in the fourth month of the second year.
shared.shipLevels = 40
-- At this level, the ship has all buildings and technologies.
shared.wholeShip = 30

return shared
