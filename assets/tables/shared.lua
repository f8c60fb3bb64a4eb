-- What several scripts use.
local shared = {}

-- A number that looks as if somebody had chosen it: 1273 becomes 1250, 48120 becomes 48000.
function shared.nice(number)
    if number < 20 then return math.floor(number + 0.5) end
    local step = 10 ^ (math.floor(math.log(number, 10)) - 1)
    if number / step < 50 then step = step / 2 end
    return math.floor(math.floor(number / step + 0.5) * step)
end

-- A value for each level from 1 to `count`.
function shared.levels(count, value)
    local list = {}
    for level = 1, count do list[level] = value(level) end
    return list
end

-- The same value `count` times.
function shared.times(count, value)
    return shared.levels(count, function() return value end)
end

function shared.join(...)
    local all = {}
    for _, list in ipairs {...} do table.move(list, 1, #list, #all + 1, all) end
    return all
end

shared.minute, shared.hour, shared.day = 60, 3600, 86400
shared.shipLevels = 20

return shared
