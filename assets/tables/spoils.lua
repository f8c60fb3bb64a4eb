-- The rewards of the campaign's missions, and so the places where an item can be found. Hard missions have shards of a
-- hero, the others have pieces of equipment.
local spoils = {}

-- The later missions of a chapter bring equipment that heroes need to become strong enough for the next.
local chapters = {
    {gear = {101, 102, 103, 104, 105, 106}, shards = {7, 2}},
    {gear = {201, 202, 205, 303, 304, 306}, shards = {10, 11}},
    {gear = {501, 503, 306, 505, 602, 604, 606}, shards = {8, 2}},
    {gear = {501, 503, 505, 602, 604, 606}, shards = {7, 10}},
    {gear = {602, 604, 606}, shards = {11, 2}},
    -- Behind the gate, missions bring relics, of which all better equipment is made. The first hard mission of a chapter often
    -- brings a new hero, weeks before this hero answers calls. The others bring shards for the last stars.
    {gear = {1501, 1502, 1503, 1504, 1505, 1506}, shards = {4, 13}},
    {gear = {1501, 1502, 1503, 1504, 1505, 1506}, shards = {21, 1}},
    {gear = {1501, 1502, 1503, 1504, 1505, 1506}, shards = {20, 3}},
    {gear = {1501, 1502, 1503, 1504, 1505, 1506}, shards = {5, 18}},
    -- Mission 1010 is the opening battle, so this chapter ends before it.
    {gear = {1501, 1502, 1503, 1504, 1505, 1506}, shards = {6, 15}, missions = 8},
    {gear = {1501, 1502, 1503, 1504, 1505, 1506}, shards = {5, 9}},
    {gear = {1501, 1502, 1503, 1504, 1505, 1506}, shards = {19, 25}},
}

function spoils.missionsIn(chapter) return chapters[chapter].missions or 10 end

-- Returns how many of the hard missions the player has reached with this one. There is one in the middle and one at the end.
local function hardOnes(chapter, part) return part // (spoils.missionsIn(chapter) // 2) end

function spoils.isHard(chapter, part) return hardOnes(chapter, part) > hardOnes(chapter, part - 1) end
-- Returns whether hard missions of this chapter bring shards that fit every hero.
function spoils.fitsAll(chapter) return chapter == #chapters end
function spoils.isWonOnce(chapter, part) return chapter == 3 and part == 3 end

function spoils.gear(chapter, part)
    local pieces = chapters[chapter].gear
    return pieces[(part - hardOnes(chapter, part) - 1) % #pieces + 1]
end

function spoils.shards(chapter, part) return chapters[chapter].shards[hardOnes(chapter, part)] end

-- The missions that can be repeated for an item. Each of them has an own row in the list of places where items come
-- from.
local missions = {gear = {}, shards = {}}
for chapter = 1, #chapters do
    for part = 1, spoils.missionsIn(chapter) do
        local mission, kind = chapter * 100 + part, spoils.isHard(chapter, part) and "shards" or "gear"
        local thing = spoils[kind](chapter, part)
        ItemSource {mission, Type = 3, Source = mission, Des = "Mission." .. mission}
        missions[kind][thing] = missions[kind][thing] or {}
        local isForAll = kind == "shards" and spoils.fitsAll(chapter)
        if not spoils.isWonOnce(chapter, part) and not isForAll then table.insert(missions[kind][thing], mission) end
    end
end

function spoils.missionsFor(kind, thing) return missions[kind][thing] or {} end

return spoils
