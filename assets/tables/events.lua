-- Events, offers and gifts, and the people who walk through the city.
local shared = require "shared"
local items = require "items"
local rematches = require "rematches"
require "heroes"
require "titan"
local levels, nice, day = shared.levels, shared.nice, shared.day

-- ---- The centre of events ----

-- The pages of the extras, from the top: free rewards first, then what brings most for its price.
local extras = {}
for place, name in ipairs {
    "DailyReward", "MonthCard", "Fund", "WeekCard", "Subscription", "Thanks", "Share", "Community",
} do extras[name] = place end

-- Events with the picture of another one. An enemy who is back again has that of its first return.
local pictures = {
    Moulting = "Husks",
    Parade = "Horns",
    Fireflies = "Lanterns",
    FullMoon = "Night",
    Mushrooms = "Kitchen",
    OldMaps = "Maps",
    LostNotes = "Books",
    Chalk = "NightSchool",
    Pigeons = "Orders",
    Radio = "Community",
    Picnic = "Colossi",
    ThinIce = "Colossi",
}
-- The events with rematches. They stand above all others, because each has a rule of its own.
local isRematch = {}
for _, week in ipairs(rematches) do
    pictures[week.name] = week.like
    isRematch[week.name] = true
end

-- kind: the panel that shows it. group: 0 the gifts for all, 1 events. days: how long it lasts. first: the world's day
-- on which it begins, for events that never come again the player's. There should always be two to five events with
-- something to do, beside the season. Alliances apply for the wars on the days before. The first week has gifts for every
-- day already, so DailyReward begins with the second one. rewards: shown in the calendar, so the event must give them.
-- icon: the event whose picture it has, if not its own. Each month, at least one event should bring something that others can see: a
-- plating for the titan or a trail for marches.
-- In each month, the plain brings finds of another kind for two days: the same ones come again after three months.
-- In a young world, the events of the first week begin on different days, so that players can learn them one by one. On the day on
-- which the first season begins, nothing else does.
-- Each week of the first eleven months brings an event that the player hasn't seen yet. From the fourth month on, one of
-- the enemies who guarded the campaign's chapters returns each month. In a player's first year, one does so in nearly every week,
-- so that there is a new fight nearly each day.
local firstDays = {}
local function addEvent(event)
    firstDays[event.name] = firstDays[event.name] or event.first
    local rewards = type(event.rewards) == "table" and table.concat(event.rewards, " ") or event.rewards
    local icon = event.icon or pictures[event.name] or event.name
    ActivityCenter {
        event.id,
        Type = event.kind,
        TimeType = event.days > 0 and event.days < 365 and 1 or 0,
        OpenDay = event.first,
        LastDay = event.days,
        IsLoopActivity = event.again > 0,
        LoopIntervalDay = event.again,
        LoopPreviewDay = (event.kind == 1 or event.kind == 7 or event.kind == 8) and 2 or event.kind == 10 and 1 or 0,
        ActivityIcon = "event_" .. icon,
        ActivityTitle = "Event." .. event.name,
        ActivityDesc = "Event." .. event.name .. ".Des",
        ActivityShortDesc = "Event." .. event.name .. ".Short",
        -- Unread pages with an order above 0 get a bubble in the city, the highest first. Only events have such an
        -- order.
        Order = event.group == 1 and event.id + (isRematch[event.name] and 0 or 200)
            or extras[event.name] - 100,
        RewardDisplay = items.list(rewards),
        PromptIcon = "event_mark_" .. icon,
        ActivityClassify = event.group,
        LoopRechargePic = {"elder", "item_lords_box"},
        LoopRechargeReward = items.pairs(rewards),
        EventAwardsDisplay = event.kind == 4 and "event_hero" or nil,
        EventAwardsDesc = event.kind == 4 and "Event.SevenDays.Awards" or nil,
        CalandarPnlPic = "bar_" .. (pictures[event.name] or event.name),
        CalandarLocalReward = items.pairs(rewards),
    }
    RechargeGiftEdit {100 + event.id, Type = 6, Icon = "event_" .. icon}
end
for event in records [[
    id  kind  group  days  name         first  again  rewards
    1   1     1      5     Contest      1      28     golden_ticket,speed_3h,crystals
    90  1     1      5     Caravans     43     84     golden_ticket,speed_8h
    103 1     1      5     Duels        15     84     golden_ticket,speed_8h
    91  1     1      5     Chase        71     84     golden_ticket,speed_8h
    2   13    1      5     Builders     1      336    building_1h,metal_50k
    21  13    1      5     Cleaning     30     336    golden_ticket,shard_5
    32  13    1      5     OpenHouse    59     336    golden_ticket,lords_box
    94  13    1      5     LostFound    85     336    golden_ticket,shard_5
    95  13    1      5     Bridge       113    336    speed_24h,golden_ticket
    96  13    1      5     Quiet        141    336    lords_box,hero_exp_4
    97  13    1      5     Kites        169    336    comet_trail,gear_1506
    98  13    1      5     Moving       197    336    titan_core,golden_ticket
    99  13    1      5     Inventors    225    336    titan_exp_3,research_24h
    100 13    1      5     Fog          253    336    golden_ticket,titan_core
    101 13    1      5     Books        281    336    hero_exp_4,research_24h
    102 13    1      5     Stocktaking  309    336    titan_frost_28d,lords_box
    3   4     1      7     SevenDays    1      0      mission_box,speed_15m
    4   11    0      365   Fund         1      0      crystals
    5   12    0      7     DailyReward  8      14     crystals*200,speed_8h
    6   2     1      3     Shopping     32     28     comet_trail,golden_ticket
    7   10    1      1     Swarms       6      3      golden_ticket,gear_1506,titan_scrap
    8   15    1      3     Hunters      22     28     golden_ticket,speed_3h
    92  15    1      3     Gatherers    14     28     golden_ticket,speed_3h
    9   9     0      0     Share        1      0      crystals,speed_1h
    10  16    1      3     Alliances    10     28     ticket,comet_trail
    93  16    1      3     Granaries    25     28     ticket,comet_trail
    11  17    1      2     Husks        13     84     hero_exp_2,speed_1h
    88  17    1      2     Lanterns     27     84     ticket,titan_scrap
    12  18    1      7     Exchange     7      28     shard_5,golden_ticket
    14  14    1      3     Orders       6      28     speed_1h,shard_5
    89  14    1      3     Kitchen      20     84     shard_5,hero_exp_3
    156 14    1      3     Pigeons      48     84     speed_1h,shard_5
    157 14    1      3     Radio        76     84     speed_1h,shard_5
    15  8     1      2     Capitals     4      14     war_box,lords_box
    16  7     1      1     Crown        7      14     lords_box,war_box
    17  5     0      365   Thanks       12     365    shard_5,speed_3h
    22  9     0      0     Community    1      0      crystals,speed_1h
    23  13    1      5     Scholars     18     84     research_3h,golden_ticket
    154 13    1      5     LostNotes    45     84     research_8h,golden_ticket
    155 13    1      5     Chalk        71     84     research_8h,golden_ticket
    24  13    1      7     Heroes       24     336    hero_exp_4,golden_ticket
    48  13    1      7     Letters      52     336    hero_exp_4,golden_ticket
    49  13    1      7     NightSchool  78     336    research_24h,golden_ticket
    25  17    1      2     Harvest      6      84     shard_5,titan_core
    26  17    1      2     Colossi      17     84     titan_core,golden_ticket
    146 17    1      2     Moulting     41     84     speed_1h,gear_1505
    147 17    1      2     Parade       70     84     ticket,speed_1h
    148 17    1      2     Fireflies    53     84     shard_5,research_3h
    149 17    1      2     FullMoon     83     84     ticket,titan_core
    150 17    1      2     Mushrooms    34     84     hero_exp_3,shard_5
    151 17    1      2     OldMaps      62     84     speed_1h,titan_core
    152 17    1      2     Picnic       48     84     titan_exp_2,golden_ticket
    153 17    1      2     ThinIce      76     84     shard_5,golden_ticket
    74  13    1      4     Explorers    39     84     comet_trail,golden_ticket
    75  13    1      4     Friends      66     84     lords_box,golden_ticket
    76  13    1      4     Relics       95     84     titan_frost_28d,gear_1506
    86  13    1      4     Maps         46     336    shard_5,golden_ticket
    87  13    1      4     Tournament   74     336    comet_trail,golden_ticket
    77  17    1      4     Comets       102    336    gear_1506,titan_exp_3
    78  13    1      4     Feast        130    336    lords_box,golden_ticket
    79  14    1      3     Pack         158    336    golden_ticket,gear_1506
    80  18    1      4     NightMarket  186    336    golden_ticket,titan_exp_3
    81  13    1      4     Trials       214    336    titan_frost_28d,titan_core
    82  13    1      4     Portal       242    336    gear_1506,golden_ticket
    83  17    1      4     Snow         270    336    golden_ticket,hero_exp_4
    84  14    1      3     Horns        298    336    lords_box,titan_core
    85  13    1      4     Landing      326    336    comet_trail,lords_box
    104 13    1      9     Watch        3      0      lords_box,golden_ticket
    107 13    1      7     TestRun      26     0      titan_core,golden_ticket
    106 13    1      7     Window       19     0      titan_exp_3,golden_ticket
    105 13    1      7     Rehearsal    12     0      hero_exp_4,golden_ticket
    110 13    1      7     LostKeys     33     0      titan_exp_3,golden_ticket
    108 13    1      7     NewLock      40     0      titan_core,golden_ticket
    111 13    1      7     Inspection   47     0      speed_8h,golden_ticket
    112 13    1      7     Mirrors      54     0      hero_exp_4,golden_ticket
    113 13    1      7     Choir        61     0      titan_core,golden_ticket
    114 13    1      7     Tent         68     0      speed_8h,golden_ticket
    109 13    1      7     Regatta      75     0      titan_exp_3,golden_ticket
    115 13    1      7     Giants       82     0      titan_core,golden_ticket
    116 13    1      7     Flying       89     0      titan_exp_3,golden_ticket
    117 13    1      7     SnowGlobe    96     0      titan_core,golden_ticket
    122 13    1      7     Torches      113    0      gear_1506,golden_ticket
    118 13    1      7     Talents      120    0      titan_exp_3,golden_ticket
    119 13    1      7     Customs      127    0      hero_exp_4,golden_ticket
    123 13    1      7     Birthday     141    0      speed_8h,golden_ticket
    120 13    1      7     TurningDoor  148    0      gear_1506,golden_ticket
    124 13    1      7     Seedlings    155    0      speed_8h,golden_ticket
    125 13    1      7     Fireworks    169    0      titan_exp_3,golden_ticket
    126 13    1      7     Weeds        176    0      gear_1506,golden_ticket
    127 13    1      7     Bees         197    0      hero_exp_4,golden_ticket
    121 13    1      7     Lighthouse   204    0      speed_8h,golden_ticket
    128 13    1      7     TeaTime      232    0      titan_exp_3,golden_ticket
    129 13    1      7     GuestList    260    0      titan_core,golden_ticket
    130 13    1      7     Ferry        295    0      gear_1506,golden_ticket
    131 13    1      7     Chess        288    0      gear_1506,golden_ticket
    132 13    1      7     Fishing      316    0      titan_exp_3,golden_ticket
    133 13    1      7     GhostBoat    344    0      speed_8h,golden_ticket
    134 13    1      7     Runaway      281    0      speed_8h,golden_ticket
    135 13    1      7     Hiccups      183    0      speed_8h,golden_ticket
    136 13    1      7     Magnifier    225    0      gear_1506,golden_ticket
    137 13    1      7     PowerCut     239    0      titan_exp_3,golden_ticket
    138 13    1      7     DressCode    253    0      titan_exp_3,golden_ticket
    139 13    1      7     Boiler       267    0      gear_1506,golden_ticket
    140 13    1      7     Rafts        337    0      titan_core,golden_ticket
    141 13    1      7     Taxes        309    0      speed_8h,golden_ticket
    142 13    1      7     Scarecrows   323    0      titan_exp_3,golden_ticket
    143 13    1      7     Retirement   211    0      titan_exp_3,golden_ticket
    158 13    1      7     SurpriseParty 351   0      gear_1506,golden_ticket
    144 13    1      7     PartyBoat    358    0      gear_1506,golden_ticket
    145 13    1      14    FirstYear    351    0      lords_box,titan_exp_3
    36  13    1      7     Warden       106    252    lords_box,titan_core
    37  13    1      7     Chanter      134    252    golden_ticket,hero_exp_4
    38  13    1      7     Glasswright  162    252    gear_1505,gear_1506
    39  13    1      7     Foundry      190    252    speed_24h,titan_core
    43  13    1      7     Gatekeeper   218    252    lords_box,golden_ticket
    44  13    1      7     Harbourmaster 246    252    titan_exp_3,golden_ticket
    45  13    1      7     Lamplighter  274    252    hero_exp_4,titan_core
    46  13    1      7     Gardener     302    252    shard_5,speed_24h
    47  13    1      7     Regent       330    252    lords_box,titan_exp_3
    40  40    0      0     WeekCard     1      0      crystals
    41  41    0      0     MonthCard    1      0      crystals
    42  42    0      0     Subscription 1      0      crystals
]] do addEvent(event) end
local greatPrizes = {relics = "gear_1506", cores = "titan_core", fuel = "titan_exp_3", notes = "hero_exp_4", time = "speed_8h"}
for _, week in ipairs(rematches.returning) do
    addEvent {
        id = week.event, kind = 13, group = 1, days = 7, name = week.name, first = week.first, again = 0,
        rewards = greatPrizes[week.prizes] .. " golden_ticket",
    }
end

-- From the second week on there is always a season of four weeks, with tasks and traders of its own. Their great prize is a
-- plating for the titan, which only the traders have. In the season's third week, calls may bring the plating of the season before,
-- at the latest the 400th. The first season has none before it, so there calls may bring its own, but seldom.
-- Twelve seasons make a year. calls, traders, tasks: the ids of the season's three events.
local seasons = {}
for season in records [[
    name     traders        plating       calls  sells  tasks  brings
    Embers   EmberTraders   titan_ember   13     27     28     shard_5
    Frost    FrostTraders   titan_aurora  18     33     29     speed_24h
    Storms   StormTraders   titan_storm   19     34     30     titan_core
    Sun      SunTraders     titan_sun     20     35     31     hero_exp_4
    Night    NightTraders   titan_night   50     51     52     shard_5
    Tides    TideTraders    titan_coral   53     54     55     speed_24h
    Dust     DustTraders    titan_dune    56     57     58     titan_core
    Moss     MossTraders    titan_moss    59     60     61     research_24h
    Gears    GearTraders    titan_brass   62     63     64     titan_exp_3
    Glass    GlassTraders   titan_glass   65     66     67     hero_exp_4
    Banners  BannerTraders  titan_banner  68     69     70     speed_24h
    Kings    KingTraders    titan_king    71     72     73     lords_box
]] do
    local first = shared.firstSeason + #seasons * shared.daysOfSeason
    local called = seasons[#seasons] or season
    local function add(id, kind, days, name, rewards)
        addEvent {
            id = id, kind = kind, group = 1, days = days, name = name, first = kind == 20 and first + 14 or first,
            again = shared.yearOfSeasons, rewards = rewards, icon = name == "TitanSkin" and called.name or nil,
        }
    end
    add(season.calls, 20, 7, "TitanSkin", called.plating)
    add(season.sells, 18, shared.daysOfSeason, season.traders, season.plating)
    add(season.tasks, 13, shared.daysOfSeason, season.name, "amber " .. season.brings)
    ActivityTitanAppearance {
        season.calls, TitanAppearanceId = items.id(called.plating), Probability = called == season and 10 or 30, UpperLimit = 400,
    }
    table.insert(seasons, season)
end
ActivityCenter {
    -1, Type = -1, ActivityIcon = "event_Calendar", ActivityTitle = "ActivityTitle-1",
    ActivityDesc = "Event.Calendar.Des",
    ActivityShortDesc = "Event.Calendar.Des", PromptIcon = "event_Calendar", ActivityClassify = 1,
}

-- ---- The contest: five stages, each with marks to reach and a ranking ----

local lastDetail, lastRank = 0, 0
-- At each of these levels of the ship, a rank brings more relics. They are not for sale, so crystals can't buy them in a contest.
local relicsFrom = {20, 26, 30, 34}
local function ranking(event, stage, prizes)
    for _, prize in ipairs(prizes) do
        lastRank = lastRank + 1
        local best = prize[1]
        local relics = best == 1 and 12 or best <= 3 and 8 or best <= 10 and 6 or best <= 50 and 4 or 3
        ActivityTaskRank {
            lastRank, GroupId = event, TaskId = stage, StartRank = best, EndRank = prize[2],
            Awards = shared.join(items.pairs(prize[3]), levels(#relicsFrom, function(size)
                return {items.id "gear_1506", relics, relicsFrom[size]}
            end)),
        }
    end
end
-- The rewards for ranks in disciplines whose points are not for sale. Where there is room for one item, the first one is
-- shown.
local prizes = {
    {1, 1, "speed_24h golden_ticket*5 crystals*500"}, {2, 3, "golden_ticket*3 speed_8h crystals*300"},
    {4, 10, "crystals*150 golden_ticket*2 speed_3h"}, {11, 50, "ticket*5 speed_1h*2 crystals*50"},
    -- In a young world, one or two hunts are enough for the last of these places.
    {51, 100, "speed_1h ticket"},
}
-- Large cities have plenty of metal, so their marks bring time instead. The largest ones wait for days, so there hours mean little:
-- relics and things for heroes and the titan take their place.
local marks = {
    {ship = 34, "golden_ticket*2 gear_1501*2", "golden_ticket*3 titan_exp_3*2 gear_1502*3",
     "lords_box golden_ticket*5 titan_exp_3*4 gear_1506*25"},
    {ship = 30, "golden_ticket gear_1505*8", "golden_ticket*2 titan_exp_3 gear_1506*10",
     "titan_exp_3*3 golden_ticket*5 gear_1506*20 crystals*150"},
    {ship = 26, "golden_ticket speed_3h", "golden_ticket*2 speed_3h*3", "titan_exp_3*2 golden_ticket*4 speed_8h*4 crystals*100"},
    {ship = 19, "ticket*2 speed_1h*2", "golden_ticket speed_3h*2", "golden_ticket*3 speed_8h*2 crystals*100"},
    {ship = 14, "ticket speed_15m*2", "ticket*2 speed_1h*2", "golden_ticket*2 speed_3h crystals*50"},
    {ship = 1, "metal_10k speed_15m*2", "metal_50k speed_1h ticket", "golden_ticket speed_3h crystals*30"},
}
-- Crystals buy resources and time, and so points for buildings, research and soldiers. Their marks give no more than
-- the cheapest soldiers for them cost, and their ranks little but fame.
local fame = {{1, 1, "comet_trail*4"}, {2, 3, "comet_trail*2"}, {4, 30, "speed_15m"}, {31, 100, "speed_5m"}}
local boughtMarks = {
    -- Relics are not for sale, so they can grow.
    {ship = 34, "gear_1504*3", "gear_1502*4 ticket speed_1h", "golden_ticket gear_1506*25"},
    {ship = 30, "gear_1505*8", "gear_1506*10 ticket speed_1h", "golden_ticket gear_1506*18"},
    {ship = 26, "gear_1505*5", "gear_1506*6 ticket speed_1h", "golden_ticket gear_1506*10"},
    {ship = 19, "speed_15m*2", "ticket speed_1h speed_15m*2", "golden_ticket"},
    {ship = 14, "speed_15m*2", "speed_1h speed_15m*2", "ticket speed_1h"},
    {ship = 10, "speed_5m*2", "speed_15m*2", "speed_1h"},
    {ship = 1, "metal_5k", "speed_15m", "speed_15m metal_10k"},
}
-- Crystals can't buy buildings and technologies without end. So in small cities, their last mark brings a golden call.
local workMarks = shared.join({table.unpack(boughtMarks, 1, 4)}, {
    {ship = 14, "speed_15m*2", "ticket speed_1h", "golden_ticket"}, {ship = 10, "speed_5m*3", "ticket speed_15m*2", "golden_ticket"},
    {ship = 1, "speed_5m*2", "ticket speed_15m", "golden_ticket"},
})
-- Prizes for the ranks of a whole contest. They are high, because crystals buy no points in the contests that give them.
local honours = {
    {1, 1, "golden_ticket*10 speed_24h*2 comet_trail*8"}, {2, 3, "golden_ticket*6 speed_24h comet_trail*4"},
    {4, 10, "golden_ticket*4 speed_8h comet_trail*2"}, {11, 50, "golden_ticket*2 speed_3h comet_trail"},
    {51, 100, "golden_ticket speed_1h"},
}
local function marksAt(ship, tiers)
    for _, tier in ipairs(tiers) do
        if ship >= tier.ship then return tier end
    end
end
-- The marks, as parts of the points that a simulated player gets on a usual day (docs/testing.md). For the last mark, players
-- have to save something up. Soldiers can be bought without end, so their last mark must not bring more than it costs.
local partsOfADay, partsOfTraining = {0.4, 1, 1.6}, {0.4, 1, 2.25}
-- The points of a usual day, by the level of the ship. In large cities, they hardly grow any more.
local disciplines = {
    {"Gathering", function(ship) return math.max(40, math.min(ship ^ 6 / 10000, 10 * ship ^ 2)) end, marks, prizes},
    {"Building", function() return 4000 end, workMarks, fame},
    {"Research", function() return 4000 end, workMarks, fame},
    {"Training", function(ship) return math.max(400, math.min(ship ^ 3, 550 * ship)) end, boughtMarks, fame},
    {"Hunting", function(ship) return math.max(400, math.min(15 * ship ^ 2, 12000)) end, marks, prizes},
    -- Battles by a rule, each for 1,000 points.
    {"Stars", function() return 4000 end, marks, prizes},
    {"Titans", function() return 4000 end, marks, prizes},
    {"Pairs", function() return 4000 end, marks, prizes},
}
local gathering, building, research, training, hunting, stars, titans, twoHeroes = 1, 2, 3, 4, 5, 6, 7, 8
-- The stages of each contest: a discipline, and the number of days.
for _, contest in ipairs {
    {1, {gathering, 1}, {building, 1}, {research, 1}, {training, 1}, {hunting, 1}},
    {90, {gathering, 2}, {hunting, 1}, {gathering, 2}},
    {91, {hunting, 1}, {gathering, 1}, {hunting, 1}, {gathering, 1}, {hunting, 1}},
    {103, {stars, 2}, {titans, 1}, {twoHeroes, 1}, {titans, 1}},
} do
    for stage = 1, #contest - 1 do
        local discipline, days = table.unpack(contest[stage + 1])
        local kind, pointsAt, tiers, ranks = table.unpack(disciplines[discipline])
        local parts = discipline == training and partsOfTraining or partsOfADay
        local id = contest[1] == 1 and stage or 10 * contest[1] + stage
        ActivityTaskData {
            id, GroupId = contest[1], Stage = stage, DurationTime = days, TaskType = discipline, Name = "Contest." .. kind,
        }
        for ship = 1, shared.shipLevels do
            for mark, reward in ipairs(marksAt(ship, tiers)) do
                lastDetail = lastDetail + 1
                ActivityTaskDetail {
                    lastDetail, TaskId = id, UserLevel = ship, Stage = mark,
                    Condition = nice(days * pointsAt(ship) * parts[mark]),
                    Awards = items.pairs(reward),
                }
            end
        end
        ranking(contest[1], stage, ranks)
    end
end
-- Enough soldiers on one day can win the whole contest, so its ranks give no more than they would cost.
ranking(1, 0, {
    {1, 1, "golden_ticket*4 comet_trail*4"}, {2, 3, "golden_ticket*3 comet_trail*2"},
    {4, 10, "golden_ticket speed_3h comet_trail"}, {11, 30, "ticket*2 comet_trail"}, {31, 60, "speed_1h comet_trail"},
    {61, 100, "speed_5m*2"},
})
for _, event in ipairs {90, 91, 103} do ranking(event, 0, honours) end
-- The rankings of the best players and alliances have a single discipline.
for _, event in ipairs {{8, hunting}, {10, hunting}, {92, gathering}, {93, gathering}} do
    ActivityTaskData {
        10 * event[1] + 1, GroupId = event[1], Stage = 1, DurationTime = 3, TaskType = event[2],
        Name = "Contest." .. disciplines[event[2]][1],
    }
end
for _, event in ipairs {8, 92} do ranking(event, 0, prizes) end
-- A member who has beaten a single husk, brought a single load, or joined a single rally, shares in the alliance's prize.
-- So this prize is smaller than that of single players.
for _, event in ipairs {7, 10, 93} do
    ranking(event, 0, {
        {1, 1, "golden_ticket speed_3h gear_1506 comet_trail*4"}, {2, 3, "ticket*2 speed_1h gear_1506 comet_trail*2"},
        {4, 100, "ticket gear_1506*2"},
    })
end

-- ---- Tasks of events ----

-- The first week: five days with two groups of tasks each. What players did before counts, too. So from the second day on, each
-- goal is one that the simulated player (docs/testing.md) reaches on that very day, not earlier.
local firstWeek = {
    {{"City", {1102, {1, 3}}, {1101, {21, 2}}}, {"Troops", {1803, {50}}, {1802, {1, 30}}}},
    {{"Research", {1201, {15}}, {1202, {101, 5}}}, {"Missions", {1502, {60}}, {1501, {208, 1}}}},
    {{"Heroes", {1301, {1, 25}}, {1304, {8}}}, {"Husks", {1491, {10, 25}}, {1492, {1, 1}}}},
    {{"City", {1102, {1, 14}}, {1001, {2, 150000}}}, {"Alliance", {1602, {75}}, {1603, {17}}}},
    {{"Heroes", {1301, {5, 25}}, {1501, {302, 1}}}, {"Troops", {1803, {12000}}, {2101, {110000}}}},
}
for start, groups in ipairs(firstWeek) do
    for group, tasks in ipairs(groups) do
        for place = 2, #tasks do
            local task = tasks[place]
            ActTask {
                30000 + start * 100 + group * 10 + place - 1, ActId = 3, ActType = 4, GroupId = group,
                GroupName = "FirstWeek." .. tasks[1],
                StartTime = start, TaskType = task[1], Parameter = task[2], Describe = shared.taskText(task[1], task[2]),
                Reward = items.pairs("metal_5k*" .. start .. " speed_15m*" .. start),
                BoxReward = {items.id "mission_box", 1},
            }
        end
    end
end
-- Some tasks have a rule: 1493 husks by a single type of troops, and battles of the campaign 1511 with a hero, 1512 without
-- the titan, 1513 with two heroes, 1514 with all stars, 1515 with a combo. Each month has an event about one of them.
local lancers, sages, marksmen, walkers, drones = 1, 2, 3, 4, 5
-- Players don't get tasks for heroes who haven't joined. So the hero should be one whom most players have by then, but not always one
-- of the best three.
local function shardsOf(hero) return items.id("shards_" .. hero) end

-- purses: the prizes for an enemy who is back (rematches.lua). Those of the first weeks grow with the year (`growth`). The monthly
-- events for all players give more.
local purses = {
    chests = {"ticket*3", "golden_ticket", "titan_core*5", "lords_box golden_ticket*2"},
    cores = {"ticket*3", "titan_core*3", "titan_core*5", "titan_core*10 golden_ticket"},
    fuel = {"ticket*3", "titan_exp_2*5", "titan_exp_3", "titan_exp_3*3 golden_ticket"},
    notes = {"ticket*3", "shard_4*5", "shard_5*5", "hero_exp_4*10 golden_ticket"},
    time = {"ticket*3", "speed_3h", "shard_5*5", "speed_8h*2 golden_ticket"},
    -- From the fourth month on, most heroes have their last star, but all can use relics.
    relics = {"ticket*3", "gear_1505*5", "gear_1506*5", "gear_1505*7 gear_1506*7 golden_ticket"},
    Warden = {"titan_core*5", "lords_box", "titan_core*15", "lords_box*3 golden_ticket*3"},
    Chanter = {"hero_exp_4*10", "golden_ticket*2", "hero_exp_4*15", "golden_ticket*8"},
    Glasswright = {"gear_1505*15", "gear_1505*25", "gear_1506*25", "gear_1505*40 gear_1506*40"},
    Foundry = {"titan_core*5", "speed_24h", "titan_core*15", "speed_24h*4"},
    Gatekeeper = {"golden_ticket", "golden_ticket*2", "lords_box", "lords_box*2 golden_ticket*4"},
    Harbourmaster = {"titan_exp_3*2", "golden_ticket*3", "titan_exp_3*5", "titan_exp_3*10 golden_ticket*2"},
    Lamplighter = {"titan_core*10", "hero_exp_4*20", "titan_core*20", "hero_exp_4*40"},
    Gardener = {"shard_5*5", "speed_24h", "shard_5*10", "shard_5*25 speed_24h*2"},
    Regent = {"titan_exp_3*3", "lords_box", "titan_exp_3*10", "lords_box*4"},
}
-- What comes beside a purse takes turns, too. From the third month on, one of these things is for the heroes and the titan in place of
-- an hour.
local littleGifts, lateGifts = {"speed_1h", "hero_exp_4*2", "speed_3h"}, {"gear_1505*2 titan_core", "hero_exp_4*2", "speed_3h"}
local weeksUntilLate = 9
-- Returns how many times as much as in the first weeks a week brings: twice from the seventh week on, and once more after each
-- further 16 weeks.
local function growth(number) return 1 + (number + 9) // 16 end
-- What an enemy's trail asks for before the rematch, and what prepares for a long one. Each of these tasks has a text of its own,
-- and opens on another day. Some also bring equipment, in weeks in which the heroes lack it most.
local metal, energy, velium, aether = 1, 2, 3, 4
local steps = {
    Rehearsal = {
        {1502, {30}, "gear_102*16 gear_104*16"}, {1491, {15, 10}, "gear_106*16"}, {1304, {5}, "gear_501*9"},
        {1512, {2}, "gear_503*9 gear_505*9"},
    },
    LostKeys = {
        {1001, {metal, 1000000}, "gear_102*40 gear_104*40"}, {1491, {25, 12}, "gear_106*40"}, {1304, {6}, "gear_501*24"},
        {1494, {2}, "gear_503*24 gear_505*24"},
    },
    Inspection = {
        {1491, {25, 20}, "gear_1501*12 gear_1502*12"}, {1604, {200000}, "gear_1503*18"}, {1603, {5}, "gear_1504*18"},
        {1492, {6, 2}, "gear_1505*16 gear_1506*16"},
    },
    Regatta = {{1001, {velium, 600000}}, {1493, {drones, 15}}, {1304, {8}}, {1495, {2}}},
    Flying = {{1493, {drones, 20}}, {1502, {60}}, {1494, {3}}, {1492, {8, 2}}},
    Torches = {{1491, {28, 20}}, {1602, {40}}, {1001, {metal, 2000000}}, {1514, {4}}},
    Customs = {{1605, {3}}, {1401, {4000}}, {1702, {3}}, {1494, {3}}},
    Birthday = {{1304, {8}}, {1491, {30, 20}}, {1604, {500000}}, {1492, {9, 2}}},
    Seedlings = {{1001, {aether, 300000}}, {1491, {30, 30}}, {1493, {marksmen, 15}}, {1515, {4}}},
    Weeds = {{1494, {3}}, {1491, {30, 30}}, {1492, {9, 2}}, {1307, {100}}},
    Bees = {{1493, {marksmen, 20}}, {1702, {3}}, {1492, {10, 2}}, {1001, {aether, 400000}}},
    Retirement = {{1491, {31, 25}}, {1606, {2}}, {2202, {4}}, {1513, {4}}},
    TeaTime = {{1307, {100}}, {1803, {20000}}, {1513, {4}}, {1494, {3}}},
    DressCode = {{1493, {lancers, 15}}, {1493, {sages, 15}}, {1493, {marksmen, 15}}, {1495, {2}}},
    Runaway = {{1495, {2}}, {1494, {4}}, {1491, {32, 20}}, {1304, {10}}},
    Ferry = {{1604, {1000000}}, {1702, {3}}, {1492, {10, 2}}, {1304, {10}}},
    Taxes = {{1701, {metal, 30000000}}, {1701, {energy, 15000000}}, {1603, {7}}, {1605, {4}}},
    Scarecrows = {{1494, {4}}, {2202, {3}}, {1493, {drones, 20}}, {1491, {33, 25}}},
    Rafts = {{1001, {energy, 2000000}}, {1304, {10}}, {1803, {30000}}, {1606, {2}}},
    TestRun = {{1803, {4000}}, {1602, {25}}, {1491, {20, 20}}},
    Choir = {{1493, {lancers, 12}}, {1493, {walkers, 12}}, {1401, {1500}}},
    SnowGlobe = {{1605, {2}}, {1494, {2}}, {1701, {energy, 8000000}}},
    Fireworks = {{1304, {8}}, {1491, {30, 25}}, {1602, {40}}},
    Hiccups = {{1001, {metal, 2000000}}, {1702, {3}}, {1492, {9, 2}}},
    Magnifier = {{1491, {1, 60}}, {1492, {10, 2}}, {1307, {100}}},
    PowerCut = {{1702, {3}}, {1701, {energy, 10000000}}, {1494, {3}}},
    Boiler = {{1701, {velium, 3000000}}, {1401, {4000}}, {1605, {4}}},
    Fishing = {{1304, {10}}, {1491, {33, 25}}, {2202, {3}}},
    GhostBoat = {{1602, {40}}, {1803, {30000}}, {1494, {3}}},
    SurpriseParty = {{1494, {3}}, {1001, {metal, 2000000}}, {1605, {4}}},
}
-- The event's days on which the four rematches of a duel open. The first week is longer than the others.
local daysOfDuels = {Watch = {1, 3, 5, 7}}
-- The event's days on which the seven rematches of a climb open: two easy ones a day, then a single hard one.
local daysOfClimbs = {1, 1, 2, 2, 3, 4, 5}
-- In a player's second year, the goals that were made for small cities are at least these. Those with two numbers have a level, a
-- resource or a type of troops first.
local leastGoals = {
    [1001] = {2000000, 2000000, 1000000, 400000}, [1701] = {30000000, 15000000, 3000000, 1000000}, [1304] = 10, [1401] = 4000,
    [1494] = 3, [1502] = 60, [1602] = 40, [1603] = 7, [1604] = 1000000, [1605] = 4, [1702] = 3, [1803] = 30000,
}
local function grownGoal(kind, goal)
    local least, first, amount = leastGoals[kind], table.unpack(goal)
    if kind == 1491 then return {first == 1 and 1 or math.max(first, 33), math.max(amount, 20)} end
    if kind == 1492 then return {math.max(first, 10), amount} end
    if kind == 1493 then return {first, math.max(amount, 20)} end
    if type(least) == "table" then return {first, math.max(amount, least[first])} end
    return least and {math.max(first, least)} or goal
end
for number, week in ipairs(shared.join(rematches, rematches.ofSecondYear, rematches.returning)) do
    local purse, gifts = purses[week.prizes or week.name], number > weeksUntilLate and lateGifts or littleGifts
    local function add(place, day, kind, goal, text, rule, reward)
        ActTask {
            week.event * 10000 + 100 * (week.ship or 0) + place, ActId = week.event, ActType = 13, GroupId = week.ship or 1,
            StartTime = day, GroupName = rule,
            TaskType = kind, Parameter = goal, Describe = text, Reward = reward,
        }
    end
    -- A purse with the name of an enemy is large already, and what comes beside it is larger than in other weeks.
    local function prize(place) return items.pairs(purse[place], week.prizes and growth(number) or 1) end
    local function gift(place) return items.pairs(gifts[(number + place) % #gifts + 1], growth(number) + (week.prizes and 0 or 1)) end
    local rounds = rematches.rounds(week)
    local isClimb, lastDay = week.form == "climb", nil
    local function addRematch(place, day)
        lastDay = day
        local round, isLast = rounds[place], place == #rounds
        local goal = {rematches.fight(week, place), 1}
        -- Players read the rule while they choose heroes. Where it changes, each rematch has a text of its own.
        local rule = isClimb and "Event.Rule." .. week.rules[round]
            or "Event." .. week.name .. (week.rules and week.rules[1] == "courses" and "." .. round or ".Short")
        -- In a climb, every second rematch brings one of the first three prizes.
        local won = isLast and prize(4) or isClimb and (place % 2 == 0 and prize(place // 2) or {}) or prize(place)
        local beside = isLast and items.pairs("crystals*" .. (week.prizes and 100 or 200))
            or isClimb and place % 2 == 0 and {} or gift(place)
        add(20 + round, day, 1501, goal, shared.taskText(1501, goal), rule, shared.join(won, beside))
    end
    if week.form == "duel" then
        local days = not week.first and daysOfDuels[week.name] or {1, 2, 4, 5}
        for place = 1, #rounds do addRematch(place, days[place]) end
    elseif isClimb then
        for place = 1, #rounds do addRematch(place, daysOfClimbs[place]) end
    else
        -- A long fight is open all week. At the beginning of a trail, the enemy soon gets away, and the trail leads to it on the
        -- fifth day.
        local isSiege = week.form == "siege"
        for place, day in ipairs(isSiege and {1} or {1, 5}) do addRematch(place, day) end
        for place, step in ipairs(steps[week.name]) do
            if week.first then step = {step[1], grownGoal(step[1], step[2])} end
            -- The long fight stands above the tasks that prepare for it.
            add(isSiege and 50 + place or place, isSiege and ({2, 3, week.hero and 5 or 4})[place] or place, step[1], step[2], "Event." .. week.name .. ".Step" .. place, nil,
                shared.join(place < 4 and prize(place) or {}, place > 1 and gift(place) or {}, step[3] and items.pairs(step[3]) or {}))
        end
    end
    -- The last fight can be repeated on each of the days that are left.
    add(28, lastDay, 1501, {rematches.fight(week, #rounds), 3}, "Task.1501.Again", nil, shared.join(items.pairs "golden_ticket", gift(3)))
    -- On a day that brings nothing else, a task asks for the hero of the week.
    if week.hero then
        local goal = {shardsOf(week.hero), 3}
        ActTask {
            week.event * 10000 + 40, ActId = week.event, ActType = 13, GroupId = 1,
            StartTime = ({duel = 3, siege = 4, trail = 6, climb = 6})[week.form], TaskType = 1511,
            Parameter = goal, Describe = shared.taskText(1511, goal), Reward = items.pairs "golden_ticket hero_exp_4*5",
        }
    end
end

-- Enemies who visit an event. Their fight exists only there, so it stands above the event's other tasks.
-- From the fourth month on, they bring relics in place of experience, and after half a year those that heroes lack most.
for _, guest in ipairs(rematches.guests) do
    local first = guest.first or firstDays[guest.name]
    ActTask {
        guest.event * 10000 + (guest.isSecond and 99 or 0), ActId = guest.event, ActType = 13, GroupId = 1, StartTime = guest.day,
        GroupName = "Event.Rule." .. guest.rules[1], TaskType = 1501, Parameter = {guest.from, 1}, Describe = "Task.1501.Guest",
        Reward = items.pairs(first > 180 and "gear_1501*5 gear_1504*5 speed_8h"
            or first > 100 and "gear_1505*10 gear_1506*10 speed_8h" or "hero_exp_4*5 speed_3h*2"),
    }
end

-- Tasks of events count only actions during the event. The husk hunt pays each time anew. A reward for purchases or
-- speed-ups is worth no more than the cheapest ones cost, and only one event counts each of them. The same soldiers can count
-- for several events and the contest: together these give no more than the soldiers' resources cost.
local tasksOfEvents = {
    {2, 13, {2402, {1}, "building_5m"}, {2402, {10}, "building_15m*3"}, {1701, {1, 50000}, "building_1h"},
        {2101, {50000}, "building_1h metal_50k"}, {1701, {1, 10000000}, "building_3h*2"},
        {2101, {75000}, "building_1h*2"}, {2101, {100000}, "ticket building_1h"}},
    {6, 2, {2201, {5}, "speed_5m"}, {2201, {10}, "speed_15m"}, {1304, {3}, "speed_15m*2"},
        {1304, {6}, "building_1h"}, {1304, {9}, "speed_1h"}, {1302, {5}, "ticket comet_trail"},
        {1302, {20}, "golden_ticket speed_3h"}, {1302, {50}, "golden_ticket*3 shard_5*5"}},
    {14, 14, {1491, {1, 2}, "speed_15m"}, {1803, {500}, "training_5m"}, {1701, {1, 2000}, "speed_5m"},
        {1491, {15, 3}, "speed_1h"}, {1701, {1, 1000000}, "speed_1h"}, {1304, {2}, "hero_exp_3*2"},
        {1491, {18, 5}, "shard_5 speed_1h"}},
    {8, 15, {1491, {1, 5}, "stamina_10*2"}, {1491, {1, 30}, "ticket speed_1h"}, {1491, {1, 80}, "golden_ticket"},
        {1491, {15, 100}, "golden_ticket*2 speed_8h"}},
    {10, 16, {1602, {10}, "speed_15m*2"}, {1602, {30}, "speed_1h"}, {1491, {1, 5}, "speed_15m"},
        {1491, {15, 30}, "speed_3h*2"}, {1603, {5}, "golden_ticket"}, {1603, {13}, "golden_ticket*2 shard_5*5"}},
    {92, 15, {1001, {1, 100000}, "speed_15m*2"}, {1001, {2, 1000000}, "ticket speed_1h"}, {1001, {1, 3000000}, "golden_ticket"},
        {1001, {3, 500000}, "golden_ticket*2 speed_8h"}},
    {93, 16, {1602, {10}, "speed_15m*2"}, {1001, {2, 100000}, "speed_15m"}, {1602, {30}, "speed_1h"},
        {1001, {1, 2000000}, "speed_3h*2"}, {1603, {5}, "golden_ticket"}, {1603, {13}, "golden_ticket*2 shard_5*5"}},
    {11, 17, {1491, {1, 1}, "hero_exp_2"}, {1492, {1, 1}, "hero_exp_2*3 speed_1h"}, {1001, {1, 50000}, "hero_exp_2"},
        {1491, {20, 2}, "hero_exp_3"}, {1491, {28, 5}, "hero_exp_4*2"}},
    {88, 17, {1491, {1, 5}, "speed_15m"}, {1001, {2, 200000}, "hero_exp_3"}, {1492, {1, 1}, "titan_scrap*10"},
        {1491, {20, 15}, "ticket"}, {1491, {28, 10}, "speed_3h"}},
    {89, 14, {1001, {2, 20000}, "speed_15m"}, {1602, {3}, "speed_5m"}, {1502, {5}, "hero_exp_3"},
        {1001, {2, 1000000}, "speed_1h"}, {1304, {2}, "hero_exp_3*2"}, {1603, {1}, "speed_1h"},
        {1492, {5, 1}, "shard_5 speed_1h"}},
    {23, 13, {1201, {1}, "research_1h"}, {1603, {4}, "research_3h"}, {1201, {5}, "research_8h ticket*2"},
        {1603, {13}, "golden_ticket speed_3h"}, {1201, {12}, "golden_ticket*3 research_24h"}},
    {24, 13, {1302, {5}, "hero_exp_3*3"}, {1304, {5}, "hero_exp_4*2"}, {1514, {5}, "hero_exp_4*3 ticket*2"},
        {1304, {20}, "golden_ticket hero_exp_4*5"}, {1302, {60}, "golden_ticket*2 shard_5*5"},
        {1511, {shardsOf(10), 15}, "shard_5*15"}},
    {25, 17, {1001, {1, 250000}, "shard_5"}, {1001, {2, 250000}, "titan_core"}, {1001, {3, 50000}, "hero_exp_3*3"}},
    {26, 17, {1492, {1, 1}, "titan_core*3 speed_1h"}, {1492, {6, 1}, "golden_ticket"}, {1491, {20, 5}, "titan_core"}},
    {146, 17, {1491, {1, 3}, "speed_15m"}, {1491, {20, 5}, "speed_1h"}, {1491, {28, 10}, "gear_1505*2"},
        {1492, {1, 1}, "hero_exp_3*6"}, {1001, {1, 200000}, "hero_exp_2*2"}},
    {147, 17, {1491, {1, 1}, "hero_exp_2"}, {1491, {20, 10}, "ticket"}, {1491, {28, 60}, "golden_ticket"},
        {1492, {1, 1}, "speed_1h hero_exp_3*4"}},
    {148, 17, {1491, {1, 5}, "speed_15m"}, {1001, {1, 200000}, "hero_exp_3"}, {1492, {1, 1}, "titan_scrap*10"},
        {1491, {20, 15}, "shard_5"}, {1491, {28, 10}, "research_3h"}},
    {149, 17, {1491, {1, 5}, "speed_15m"}, {1001, {2, 200000}, "hero_exp_3"}, {1492, {1, 1}, "titan_core"},
        {1491, {20, 15}, "ticket"}, {1491, {28, 10}, "building_3h"}},
    {150, 17, {1001, {1, 250000}, "hero_exp_3*3"}, {1001, {2, 250000}, "shard_5"}, {1001, {3, 50000}, "titan_core"}},
    {151, 17, {1001, {1, 250000}, "speed_1h"}, {1001, {2, 250000}, "hero_exp_3*3"}, {1001, {3, 50000}, "titan_core"},
        {1001, {4, 20000}, "shard_5"}},
    {152, 17, {1492, {1, 1}, "titan_exp_2*4 speed_1h"}, {1492, {6, 1}, "golden_ticket"}, {1491, {20, 5}, "titan_exp_2"}},
    {153, 17, {1492, {1, 1}, "shard_5*3 speed_1h"}, {1492, {6, 1}, "golden_ticket"}, {1491, {20, 5}, "hero_exp_3*8"}},
    {21, 13, name = "Cleaning", {1493, {lancers, 15}, "speed_3h"}, {1602, {15}, "ticket*3"}, {1001, {1, 2000000}, "speed_8h"},
        {1491, {15, 120}, "golden_ticket*2"}, {1304, {10}, "shard_5*8"}},
    {32, 13, name = "OpenHouse", {1602, {15}, "speed_3h"}, {1001, {2, 2000000}, "ticket*3"}, {1001, {3, 400000}, "speed_24h"},
        {1602, {45}, "golden_ticket*2"}, {1001, {2, 6000000}, "lords_box"}},
    {48, 13, name = "Letters", {1304, {5}, "hero_exp_4*3"}, {1511, {shardsOf(3), 5}, "ticket*4"}, {1304, {16}, "golden_ticket*2"},
        {1511, {shardsOf(16), 12}, "shard_5*15"}, {1304, {26}, "hero_exp_4*15"}},
    {49, 13, {1201, {1}, "research_3h"}, {1603, {5}, "research_8h"}, {1511, {shardsOf(10), 8}, "hero_exp_4*10"},
        {1201, {6}, "research_24h"}, {1603, {17}, "golden_ticket*3"}},
    {94, 13, name = "LostFound", {1304, {6}, "hero_exp_4*5"}, {1001, {1, 3000000}, "speed_8h"}, {1304, {14}, "golden_ticket*2"},
        {1511, {shardsOf(8), 10}, "shard_5*12"}},
    -- These eight begin and end with something that no other event asks for.
    {95, 13, name = "Bridge", {1604, {100000}, "speed_3h"}, {1001, {1, 2000000}, "speed_8h"}, {1602, {40}, "golden_ticket*2"},
        {1604, {1500000}, "speed_24h*2"}},
    {96, 13, name = "Quiet", {1702, {1}, "speed_3h"}, {1304, {8}, "research_8h"}, {1512, {8}, "hero_exp_4*12"},
        {1702, {5}, "lords_box"}},
    {97, 13, name = "Kites", {1494, {1}, "hero_exp_4*5"}, {1701, {2, 10000000}, "gear_1505*15"},
        {1493, {drones, 40}, "golden_ticket*3"},
        {1494, {10}, "comet_trail*4 gear_1506*30"}},
    {98, 13, name = "Moving", {1495, {1}, "speed_3h"}, {1602, {40}, "titan_core*8"}, {1493, {walkers, 30}, "golden_ticket*3"},
        {1495, {5}, "titan_core*15"}},
    {99, 13, name = "Inventors", {1605, {1}, "research_8h"}, {1304, {10}, "titan_exp_3*2"}, {1514, {10}, "titan_exp_3*3"},
        {1605, {20}, "research_24h*2"}},
    {100, 13, name = "Fog", {1606, {1}, "speed_3h"}, {1494, {3}, "golden_ticket"}, {1513, {8}, "titan_core*15"},
        {1606, {6}, "golden_ticket*3"}},
    {101, 13, name = "Books", {1307, {50}, "hero_exp_4*8"}, {1304, {10}, "research_8h"}, {1514, {15}, "hero_exp_4*25"},
        {1307, {1200}, "research_24h*2"}},
    {102, 13, name = "Stocktaking", {2202, {1}, "speed_3h"}, {1605, {8}, "speed_8h"}, {1001, {4, 500000}, "golden_ticket*2"},
        {2202, {10}, "titan_frost_28d lords_box"}},
    -- Events that return each month grow with the ship: from this level on, a run begins with these tasks in place of the ones
    -- above. All give what the calendar shows.
    {14, 14, ship = 12, {1491, {10, 2}, "speed_15m*2"}, {1701, {1, 150000}, "speed_15m*2"}, {1491, {15, 3}, "speed_1h"},
        {1701, {1, 1000000}, "speed_1h"}, {1304, {2}, "hero_exp_3*2"}, {1491, {18, 5}, "shard_5 speed_1h"}},
    {14, 14, ship = 18, {1491, {18, 2}, "speed_1h"}, {1701, {1, 400000}, "speed_15m*2"}, {1304, {1}, "hero_exp_3*4"},
        {1491, {22, 6}, "shard_5 speed_1h"}},
    {14, 14, ship = 25, {1491, {25, 2}, "speed_1h*2"}, {1701, {1, 800000}, "speed_1h"}, {1304, {1}, "hero_exp_4*2"},
        {1491, {27, 6}, "shard_5*2 speed_3h"}},
    {14, 14, ship = 30, {1491, {28, 2}, "speed_3h"}, {1701, {2, 1000000}, "speed_1h"}, {1304, {1}, "hero_exp_4*4"},
        {1491, {30, 6}, "shard_5*3 speed_3h"}},
    {89, 14, ship = 18, {1001, {2, 200000}, "speed_15m*2"}, {1502, {5}, "hero_exp_3*3"}, {1304, {1}, "hero_exp_3*4"},
        {1603, {1}, "speed_1h"}, {1492, {5, 1}, "shard_5*2 speed_1h"}},
    {89, 14, ship = 25, {1001, {2, 400000}, "speed_1h"}, {1502, {10}, "hero_exp_3*6"}, {1304, {1}, "hero_exp_4*2"},
        {1603, {2}, "speed_1h*2"}, {1492, {7, 1}, "shard_5*3 speed_3h"}},
    {89, 14, ship = 30, {1001, {3, 200000}, "speed_1h*2"}, {1502, {15}, "hero_exp_3*10"}, {1304, {1}, "hero_exp_4*4"},
        {1603, {2}, "speed_3h"}, {1492, {8, 1}, "shard_5*4 speed_3h"}},
    {156, 14, {1491, {15, 2}, "speed_15m"}, {1602, {3}, "speed_5m"}, {1001, {1, 500000}, "speed_1h"},
        {1304, {1}, "hero_exp_3*2"}, {1491, {18, 5}, "shard_5 speed_1h"}},
    {156, 14, ship = 18, {1491, {18, 2}, "speed_15m*2"}, {1001, {1, 500000}, "speed_1h"}, {1304, {1}, "hero_exp_3*4"},
        {1603, {1}, "speed_1h"}, {1491, {22, 5}, "shard_5*2 speed_1h"}},
    {156, 14, ship = 25, {1491, {25, 2}, "speed_1h"}, {1001, {1, 800000}, "speed_1h*2"}, {1304, {1}, "hero_exp_4*2"},
        {1603, {2}, "speed_1h*2"}, {1491, {27, 6}, "shard_5*3 speed_3h"}},
    {156, 14, ship = 30, {1491, {28, 2}, "speed_1h*2"}, {1001, {3, 200000}, "speed_3h"}, {1304, {1}, "hero_exp_4*4"},
        {1603, {2}, "speed_1h*2"}, {1491, {30, 6}, "shard_5*4 speed_3h"}},
    {157, 14, {1502, {5}, "hero_exp_3"}, {1001, {2, 100000}, "speed_15m"}, {1701, {1, 2000}, "speed_5m"},
        {1603, {1}, "speed_1h"}, {1492, {1, 1}, "shard_5 speed_1h"}},
    {157, 14, ship = 18, {1502, {5}, "hero_exp_3*3"}, {1701, {1, 400000}, "speed_15m*2"}, {1001, {2, 200000}, "speed_15m*2"},
        {1603, {1}, "speed_1h"}, {1492, {5, 1}, "shard_5*2 speed_1h"}},
    {157, 14, ship = 25, {1502, {10}, "hero_exp_3*6"}, {1701, {1, 800000}, "speed_1h"}, {1001, {2, 400000}, "speed_1h"},
        {1603, {2}, "speed_1h*2"}, {1492, {7, 1}, "shard_5*3 speed_3h"}},
    {157, 14, ship = 30, {1502, {15}, "hero_exp_3*10"}, {1701, {2, 1000000}, "speed_1h"}, {1001, {3, 200000}, "speed_1h*2"},
        {1603, {2}, "speed_3h"}, {1492, {8, 1}, "shard_5*4 speed_3h"}},
    {8, 15, ship = 18, {1491, {20, 5}, "stamina_10*2"}, {1491, {20, 25}, "ticket*3 speed_3h"},
        {1491, {20, 50}, "golden_ticket speed_8h"}, {1491, {23, 70}, "golden_ticket*3 speed_8h*2"}},
    {8, 15, ship = 25, {1491, {25, 5}, "stamina_10*2"}, {1491, {25, 25}, "golden_ticket speed_3h"},
        {1491, {25, 50}, "shard_5*5 speed_8h*2"}, {1491, {27, 70}, "golden_ticket*3 speed_24h"}},
    {8, 15, ship = 30, {1491, {28, 5}, "stamina_10*2"}, {1491, {28, 25}, "golden_ticket speed_8h"},
        {1491, {28, 50}, "titan_core*10 speed_8h*2"}, {1491, {30, 70}, "lords_box golden_ticket*3"}},
    {92, 15, ship = 25, {1001, {1, 500000}, "speed_3h"}, {1001, {2, 2000000}, "golden_ticket speed_3h"},
        {1001, {3, 500000}, "speed_8h*2"}, {1001, {4, 100000}, "golden_ticket*3 speed_24h"}},
    {92, 15, ship = 30, {1001, {1, 1000000}, "speed_8h"}, {1001, {2, 2000000}, "golden_ticket speed_8h"},
        {1001, {3, 800000}, "titan_core*10 speed_8h*2"}, {1001, {4, 200000}, "lords_box golden_ticket*3"}},
    {10, 16, ship = 18, {1602, {15}, "speed_1h"}, {1602, {40}, "speed_3h"}, {1491, {20, 10}, "speed_1h*2"},
        {1491, {22, 50}, "speed_8h"}, {1603, {5}, "golden_ticket"}, {1603, {13}, "golden_ticket*2 shard_5*5"}},
    {10, 16, ship = 25, {1602, {15}, "speed_3h"}, {1602, {40}, "speed_8h"}, {1491, {25, 10}, "speed_3h"},
        {1491, {27, 50}, "speed_8h*2"}, {1603, {5}, "golden_ticket speed_3h"}, {1603, {13}, "golden_ticket*3 shard_5*5"}},
    {10, 16, ship = 30, {1602, {15}, "speed_3h"}, {1602, {40}, "speed_8h"}, {1491, {28, 10}, "titan_core*3"},
        {1491, {30, 50}, "speed_24h"}, {1603, {5}, "golden_ticket hero_exp_4*5"}, {1603, {13}, "golden_ticket*3 titan_core*10"}},
    {93, 16, ship = 25, {1602, {15}, "speed_3h"}, {1001, {2, 500000}, "speed_3h"}, {1602, {40}, "speed_8h"},
        {1001, {1, 2000000}, "speed_8h*2"}, {1603, {5}, "golden_ticket speed_3h"}, {1603, {13}, "golden_ticket*3 shard_5*5"}},
    {93, 16, ship = 30, {1602, {15}, "speed_3h"}, {1001, {3, 200000}, "titan_core*3"}, {1602, {40}, "speed_8h"},
        {1001, {4, 200000}, "speed_24h"}, {1603, {5}, "golden_ticket hero_exp_4*5"},
        {1603, {13}, "golden_ticket*3 titan_core*10"}},
    {23, 13, ship = 22, {1201, {1}, "research_3h*2"}, {1603, {7}, "research_8h"}, {1201, {5}, "research_24h"},
        {1603, {20}, "golden_ticket*3 speed_8h"}},
    {23, 13, ship = 28, {1201, {1}, "research_3h research_8h"}, {1603, {7}, "research_8h*2"}, {1201, {2}, "research_24h*2"},
        {1603, {20}, "golden_ticket*4 speed_24h"}},
    {154, 13, name = "LostNotes", {1304, {3}, "research_1h"}, {1304, {8}, "research_8h ticket*2"},
        {1514, {4}, "golden_ticket speed_3h"},
        {1304, {16}, "golden_ticket*2 research_24h"}},
    {154, 13, name = "LostNotes", ship = 22, {1304, {4}, "research_3h*2"}, {1304, {10}, "research_8h"}, {1514, {5}, "research_24h"},
        {1304, {18}, "golden_ticket*3 speed_8h"}},
    {154, 13, name = "LostNotes", ship = 28, {1304, {4}, "research_3h research_8h"}, {1304, {10}, "research_8h*2"},
        {1514, {6}, "research_24h*2"},
        {1304, {18}, "golden_ticket*4 speed_24h"}},
    {155, 13, name = "Chalk", {1602, {10}, "research_1h"}, {1603, {4}, "research_3h"}, {1602, {30}, "research_8h ticket*2"},
        {1603, {13}, "golden_ticket*2 research_24h"}},
    {155, 13, name = "Chalk", ship = 22, {1602, {15}, "research_3h*2"}, {1603, {7}, "research_8h"}, {1602, {45}, "research_24h"},
        {1603, {20}, "golden_ticket*3 speed_8h"}},
    {155, 13, name = "Chalk", ship = 28, {1602, {15}, "research_3h research_8h"}, {1603, {7}, "research_8h*2"},
        {1602, {50}, "research_24h*2"},
        {1603, {20}, "golden_ticket*4 speed_24h"}},
    {6, 2, ship = 25, {2201, {5}, "comet_trail"}, {1304, {3}, "speed_1h*2"}, {1304, {6}, "speed_3h"}, {1304, {9}, "speed_8h"},
        {1302, {5}, "ticket*2"}, {1302, {20}, "golden_ticket*2 speed_8h"}, {1302, {50}, "golden_ticket*4 titan_exp_3*4"}},
    {6, 2, ship = 30, {2201, {5}, "comet_trail"}, {1304, {3}, "speed_1h*5"}, {1304, {6}, "speed_8h"}, {1304, {9}, "speed_24h"},
        {1302, {5}, "gear_1505*10"}, {1302, {20}, "golden_ticket*2 speed_24h"}, {1302, {50}, "golden_ticket*4 titan_core*15"}},
    {6, 2, ship = 34, {2201, {5}, "comet_trail"}, {1304, {3}, "speed_1h*8"}, {1304, {6}, "titan_core*5"}, {1304, {9}, "metal_500k*10"},
        {1302, {5}, "gear_1506*10"}, {1302, {20}, "golden_ticket*2 hero_exp_4*20"}, {1302, {50}, "golden_ticket*4 lords_box"}},
    -- These three were for young cities. After a year, they come back to large ones.
    {2, 13, ship = 33, {2402, {10}, "comet_trail"}, {1701, {1, 10000000}, "building_1h*8 metal_50k*20"}, {1602, {20}, "building_8h"},
        {1701, {2, 10000000}, "building_8h*2"}, {1602, {50}, "building_24h*2"}},
    {21, 13, name = "Cleaning", ship = 33, {1493, {lancers, 25}, "speed_8h"}, {1602, {20}, "golden_ticket"},
        {1001, {1, 6000000}, "speed_24h"},
        {1491, {31, 100}, "golden_ticket*3 gear_1506*20"}, {1304, {12}, "shard_5*8 hero_exp_4*20"}},
    {32, 13, name = "OpenHouse", ship = 33, {1602, {20}, "speed_8h"}, {1001, {2, 3000000}, "golden_ticket"},
        {1001, {3, 1000000}, "speed_24h*2"},
        {1602, {50}, "golden_ticket*3"}, {1001, {2, 8000000}, "lords_box*3"}},
    -- From the second month on, one of these three comes each month.
    {74, 13, name = "Explorers", {1304, {3}, "new_expeditions"}, {1304, {8}, "hero_exp_4*5 speed_3h"},
        {1304, {15}, "golden_ticket*2"},
        {1304, {24}, "comet_trail*2 shard_5*15 hero_exp_4*10"}},
    {75, 13, name = "Friends", {1602, {20}, "speed_3h"}, {1515, {3}, "research_8h"}, {1602, {60}, "golden_ticket*2"},
        {1603, {10}, "lords_box research_24h"}},
    {76, 13, name = "Relics", {1502, {20}, "gear_1504*10"}, {1492, {6, 2}, "titan_core*5"}, {1514, {6}, "gear_1505*25"},
        {1502, {120}, "titan_frost_28d gear_1506*50"}},
    {74, 13, name = "Explorers", ship = 29, {1304, {5}, "new_expeditions"}, {1304, {10}, "hero_exp_4*10 speed_8h"},
        {1304, {16}, "golden_ticket*4"},
        {1304, {24}, "comet_trail*2 titan_core*20 hero_exp_4*20"}},
    {75, 13, name = "Friends", ship = 29, {1602, {25}, "speed_8h"}, {1515, {5}, "research_24h"}, {1602, {70}, "golden_ticket*4"},
        {1603, {15}, "lords_box*2 research_24h"}},
    {76, 13, name = "Relics", ship = 29, {1502, {50}, "gear_1505*15"}, {1492, {9, 2}, "titan_core*10"}, {1514, {8}, "gear_1506*25"},
        {1502, {140}, "titan_frost_28d gear_1506*60"}},
    -- From the second month on, each month also has an event that comes only once a year.
    {86, 13, name = "Maps", {1001, {1, 500000}, "speed_3h"}, {1491, {20, 20}, "ticket*3"}, {1001, {2, 1000000}, "speed_8h"},
        {1001, {3, 200000}, "golden_ticket*2"}, {1001, {4, 50000}, "shard_5*15"}},
    {87, 13, name = "Tournament", {1514, {4}, "hero_exp_4*5"}, {1513, {4}, "titan_core*5"}, {1512, {6}, "golden_ticket*2"},
        {1515, {6}, "comet_trail*4 shard_5*15 hero_exp_4*10"}},
    {77, 17, {1001, {4, 100000}, "gear_1505*10"}, {1491, {28, 5}, "gear_1506*3"}, {1492, {8, 1}, "titan_exp_3*2"},
        {1001, {1, 250000}, "hero_exp_3"}},
    {78, 13, name = "Feast", {1701, {2, 4000000}, "speed_8h"}, {1511, {shardsOf(4), 8}, "hero_exp_4*15"},
        {1602, {30}, "golden_ticket*2"},
        {1001, {2, 2000000}, "lords_box"}},
    {79, 14, {1491, {28, 3}, "titan_core*2"}, {1493, {marksmen, 3}, "gear_1506*5"}, {1492, {8, 1}, "golden_ticket"}},
    {81, 13, name = "Trials", {1492, {9, 1}, "titan_core*10"}, {1493, {walkers, 30}, "titan_exp_3*3"},
        {1491, {31, 3}, "titan_core*20"},
        {1492, {9, 4}, "titan_frost_28d titan_exp_3*10"}},
    {82, 13, name = "Portal", {1513, {6}, "hero_exp_4*10"}, {1304, {12}, "golden_ticket*2"},
        {1502, {90}, "gear_1505*30 gear_1506*30"},
        {1302, {50}, "hero_exp_4*25"}},
    {83, 17, {1701, {1, 2000000}, "speed_1h"}, {1001, {3, 200000}, "hero_exp_4*2"}, {1491, {30, 15}, "golden_ticket"}},
    {84, 14, {1602, {8}, "speed_1h"}, {1491, {31, 2}, "titan_core*3"}, {1492, {10, 1}, "lords_box"}},
    {85, 13, name = "Landing", {1304, {10}, "speed_24h"}, {1602, {50}, "golden_ticket*5"}, {1001, {1, 3000000}, "hero_exp_4*25"},
        {1511, {shardsOf(1), 8}, "titan_exp_3*5"}, {1492, {10, 3}, "comet_trail*4 lords_box*3"}},
    -- Old enemies return, one a month from the fourth month on. Each has a rule of its own, which also counts in its rematches.
    -- These tasks stand below the rematches, so their numbers begin later. Trails, which have four tasks already, need none.
    {36, 13, from = 30, {1511, {shardsOf(8), 3}, "speed_3h"}, {1511, {shardsOf(13), 4}, "titan_core*5"}},
    {37, 13, from = 30, {1512, {4}, "hero_exp_4*5"}},
    {38, 13, from = 30, {1514, {4}, "gear_1504*15"}},
    {39, 13, from = 30, {1493, {walkers, 20}, "speed_3h"}, {1493, {walkers, 30}, "titan_core*10", day = 2}},
    {43, 13, from = 30, {1513, {4}, "speed_3h"}},
    {44, 13, from = 30, {1493, {drones, 30}, "speed_3h"}},
    {45, 13, from = 30, {1515, {4}, "hero_exp_4*5"}},
    {46, 13, from = 30, {1511, {shardsOf(8), 4}, "speed_3h"}, {1493, {sages, 50}, "speed_24h"}},
    {47, 13, from = 30, {1512, {4}, "hero_exp_4*10"}, {1513, {5}, "titan_exp_3*5", day = 2}, {1515, {6}, "lords_box", day = 3}},
    {104, 13, from = 30, {1511, {shardsOf(7), 5}, "speed_3h"}, {1514, {10}, "golden_ticket", day = 3}},
    {107, 13, from = 30, {1493, {lancers, 10}, "speed_3h"}, {1514, {8}, "metal_500k*2 energy_500k*2", day = 3}},
    {106, 13, from = 30, {1514, {4}, "speed_3h"}, {1513, {8}, "metal_500k*2 energy_500k*4", day = 3}},
    {105, 13, from = 32, {1514, {8}, "shard_5*5 speed_3h"}}, {108, 13, from = 30, {1513, {4}, "speed_3h"}},
    {112, 13, from = 30, {1514, {4}, "speed_3h"}}, {113, 13, from = 30, {1512, {5}, "speed_3h"}},
    {114, 13, from = 30, {1513, {4}, "speed_3h"}}, {115, 13, from = 30, {1515, {4}, "speed_3h"}},
    {117, 13, from = 30, {1514, {4}, "speed_3h"}}, {118, 13, from = 30, {1512, {5}, "speed_8h"}},
    {120, 13, from = 30, {1513, {4}, "speed_8h"}}, {121, 13, from = 30, {1493, {drones, 20}, "speed_8h"}},
    {129, 13, from = 30, {1515, {5}, "speed_8h"}}, {131, 13, from = 30, {1513, {5}, "speed_8h"}},
    {132, 13, from = 30, {1514, {6}, "speed_8h"}}, {133, 13, from = 30, {1515, {6}, "speed_8h"}},
    {135, 13, from = 30, {1512, {5}, "speed_8h"}}, {136, 13, from = 30, {1514, {5}, "speed_8h"}},
    {137, 13, from = 30, {1515, {5}, "speed_8h"}}, {139, 13, from = 30, {1493, {lancers, 20}, "speed_8h"}},
    {144, 13, from = 30, {1512, {6}, "speed_8h"}}, {158, 13, from = 30, {1513, {6}, "speed_8h"}},
    -- The last two weeks of a player's first year ask for a little of all that the year has taught.
    {145, 13, {1702, {5}, "titan_exp_3*3"}, {1495, {5}, "golden_ticket*3"}, {1494, {5}, "speed_24h"},
        {1605, {20}, "hero_exp_4*20"}, {1514, {12}, "gear_1505*40 gear_1506*40", day = 4}, {1606, {4}, "titan_core*20", day = 4},
        {1515, {12}, "golden_ticket*6", day = 8}, {1304, {45}, "lords_box*4 titan_exp_3*10", day = 8}},
    -- The seasons. New tasks open each week, and count from then on. The one that takes longest opens first. In the first three,
    -- the last ones ask for battles by a rule, so that heroes fight in each week.
    {28, 13, {1491, {1, 10}, "speed_1h amber*5"}, {1702, {6}, "ticket amber*10"},
        {1492, {1, 1}, "golden_ticket amber*15", week = 2}, {1304, {20}, "shard_5*5 amber*20", week = 3},
        {1001, {energy, 1500000}, "shard_5*20 amber*25", week = 4}, {1492, {1, 10}, "golden_ticket*2 amber*30", week = 2},
        {1491, {25, 100}, "golden_ticket*5 amber*45"},
        {1513, {12}, "speed_3h ticket*2"}, {1514, {15}, "metal_500k*3 ticket*2", week = 2},
        {1512, {15}, "hero_exp_4*5 golden_ticket", week = 4}},
    {29, 13, {1001, {1, 500000}, "speed_1h*2 amber*5"}, {1001, {2, 2000000}, "speed_8h amber*10"},
        {1001, {1, 6000000}, "speed_24h amber*15", week = 2}, {1493, {walkers, 60}, "golden_ticket*2 amber*20", week = 4},
        {1001, {3, 1500000}, "speed_24h amber*25", week = 3}, {1603, {65}, "shard_5*20 amber*30", week = 2},
        {1001, {1, 30000000}, "speed_24h*3 amber*45"},
        {1514, {15}, "hero_exp_4*5 golden_ticket", week = 2}, {1513, {15}, "speed_8h golden_ticket", week = 4}},
    {30, 13, {1492, {1, 1}, "titan_core*3 amber*5"}, {1492, {5, 2}, "titan_core*5 amber*10"},
        {1493, {drones, 60}, "speed_24h amber*15", week = 4}, {1492, {6, 4}, "titan_core*10 amber*20", week = 2},
        {1492, {8, 6}, "shard_5*20 amber*25", week = 3}, {1491, {28, 150}, "speed_24h*2 amber*30", week = 2},
        {1492, {9, 16}, "titan_core*30 amber*45"},
        {1511, {shardsOf(5), 15}, "gear_1505*20"}, {1514, {15}, "gear_1505*20 gear_1506*20", week = 3}},
    {31, 13, {1304, {10}, "hero_exp_4*3 amber*5"}, {1302, {30}, "golden_ticket amber*10"},
        {1304, {30}, "hero_exp_4*10 amber*15", week = 4}, {1514, {20}, "golden_ticket*2 amber*20", week = 2},
        {1302, {120}, "shard_5*20 amber*25", week = 2}, {1304, {100}, "hero_exp_4*20 amber*30", week = 3},
        {1502, {1000}, "golden_ticket*5 amber*45"}},
    {52, 13, {1304, {10}, "speed_1h*2 amber*5"}, {1491, {25, 30}, "ticket amber*10"},
        {1304, {40}, "shard_5*5 amber*15", week = 2}, {1512, {15}, "research_24h amber*20", week = 4},
        {1491, {28, 150}, "shard_5*20 amber*25", week = 3}, {1304, {100}, "golden_ticket*2 amber*30", week = 2},
        {1491, {28, 300}, "golden_ticket*5 amber*45"}},
    {55, 13, {1001, {3, 300000}, "speed_1h*2 amber*5"}, {1493, {sages, 40}, "ticket amber*10"},
        {1001, {4, 200000}, "speed_24h amber*15", week = 2}, {1001, {3, 1500000}, "golden_ticket*2 amber*20", week = 4},
        {1602, {200}, "shard_5*20 amber*25", week = 3}, {1001, {4, 1000000}, "speed_24h*2 amber*30", week = 2},
        {1001, {3, 8000000}, "golden_ticket*5 amber*45"}},
    -- From here on, the first players have all stars, and get relics and experience for their heroes in place of shards.
    -- Others have just begun in this world, so each season also has tasks for them.
    {58, 13, {1492, {1, 1}, "titan_core*5 amber*5"}, {1513, {8}, "ticket amber*10"},
        {1492, {9, 4}, "titan_core*10 amber*15", week = 2}, {1491, {30, 60}, "speed_24h amber*20", week = 4},
        {1491, {31, 1}, "gear_1505*40 gear_1506*40 amber*25", week = 3}, {1492, {10, 8}, "titan_core*15 amber*30", week = 2},
        {1491, {30, 300}, "hero_exp_4*50 titan_exp_3*5 amber*45"}},
    {61, 13, {1602, {50}, "speed_1h*2 amber*5"}, {1701, {2, 20000000}, "ticket amber*10"},
        {1603, {35}, "research_24h amber*15", week = 2}, {1515, {15}, "speed_24h amber*20", week = 4},
        {1602, {200}, "gear_1505*40 gear_1506*40 amber*25", week = 3}, {1603, {80}, "research_24h*2 amber*30", week = 2},
        {1701, {3, 100000000}, "hero_exp_4*50 titan_exp_3*5 amber*45"}},
    {64, 13, {1514, {10}, "titan_exp_3*2 amber*5"}, {1492, {8, 2}, "titan_core*5 amber*10"},
        {1502, {500}, "titan_exp_3*5 amber*15", week = 2}, {1492, {10, 4}, "titan_core*15 amber*20", week = 4},
        {1304, {50}, "gear_1505*40 gear_1506*40 amber*25", week = 3}, {1502, {900}, "titan_exp_3*10 amber*30", week = 2},
        {1492, {10, 20}, "hero_exp_4*50 titan_exp_3*5 amber*45"}},
    {67, 13, {1001, {4, 200000}, "speed_1h*2 amber*5"}, {1514, {10}, "golden_ticket amber*10"},
        {1304, {50}, "hero_exp_4*10 amber*15", week = 2}, {1001, {4, 1000000}, "speed_24h amber*20", week = 4},
        {1302, {200}, "gear_1505*40 gear_1506*40 amber*25", week = 3}, {1304, {100}, "hero_exp_4*20 amber*30", week = 2},
        {1001, {4, 5000000}, "hero_exp_4*50 titan_exp_3*5 amber*45"}},
    {70, 13, {1602, {60}, "speed_1h*2 amber*5"}, {1491, {32, 1}, "ticket amber*10"},
        {1492, {9, 4}, "titan_core*10 amber*15", week = 2}, {1493, {lancers, 80}, "research_24h amber*20", week = 4},
        {1602, {200}, "gear_1505*40 gear_1506*40 amber*25", week = 3}, {1491, {31, 100}, "speed_24h*2 amber*30", week = 2},
        {1492, {10, 20}, "hero_exp_4*50 titan_exp_3*5 amber*45"}},
    -- The last season of the year asks for a little of everything.
    {73, 13, {1491, {33, 1}, "lords_box amber*5"}, {1304, {20}, "shard_5*5 amber*10"},
        {1001, {1, 15000000}, "speed_24h amber*15", week = 2}, {1603, {27}, "research_24h amber*20", week = 4},
        {1514, {30}, "hero_exp_4*20 amber*25", week = 3}, {1492, {11, 3}, "titan_core*20 amber*30", week = 2},
        {1491, {31, 300}, "lords_box*3 amber*45"}},
    -- When the first season comes back, large cities hunt stronger husks.
    {28, 13, ship = 33, {1491, {30, 10}, "speed_3h amber*5"}, {1702, {15}, "titan_exp_3*2 amber*10"},
        {1492, {9, 2}, "titan_core*10 amber*15", week = 2}, {1304, {40}, "shard_5*10 amber*20", week = 3},
        {1001, {energy, 5000000}, "gear_1505*40 gear_1506*40 amber*25", week = 4}, {1492, {10, 10}, "titan_core*15 amber*30", week = 2},
        {1491, {32, 150}, "hero_exp_4*50 titan_exp_3*5 amber*45"},
        {1513, {12}, "speed_8h golden_ticket"}, {1514, {15}, "hero_exp_4*10 golden_ticket", week = 2},
        {1512, {15}, "hero_exp_4*20", week = 4}},
}
-- The next five seasons bring large cities the tasks of a later season when they come back.
for season, later in pairs {[29] = 61, [30] = 58, [31] = 67, [52] = 73, [55] = 70} do
    for _, event in ipairs(tasksOfEvents) do
        if event[1] == later then
            table.insert(tasksOfEvents, {season, 13, ship = 33, table.unpack(event, 3)})
            break
        end
    end
end
-- The other events that come once a year bring several times as much to the cities of a second year. At the end of a player's first
-- year, the ship is at level 36.
for _, event in ipairs {table.unpack(tasksOfEvents)} do
    local times = ({[24] = 4, [48] = 4, [49] = 4, [86] = 4, [87] = 4, [94] = 3})[event[1]]
        or (event[1] >= 95 and event[1] <= 102 or event[1] >= 77 and event[1] <= 85) and 2
        or event.from and event[1] < 100 and 2  -- beside the enemies who return for all
    if times then
        local ship = event.from and rematches.shipOfSecondYear or 36
        table.insert(tasksOfEvents, {event[1], event[2], ship = ship, times = times, name = event.name, table.unpack(event, 3)})
    end
end
-- The tasks of events with a `name` have texts of their own, except these two kinds.
local call, winWithHero = 1302, 1511
-- The tasks of a season's last week often ask for less than an earlier one, which may be done already. So their texts say that they count
-- only this week.
local textsOfLastWeek = {[1001] = "Task.1001.Week", [1304] = "Task.1304.Week", [1491] = "Task.1491.Week", [1492] = "Task.1492.Week"}
for _, event in ipairs(tasksOfEvents) do
    for place = 3, #event do
        local task = event[place]
        ActTask {
            event[1] * 10000 + (event.from or 100 * (event.ship or 0)) + place - 2, ActId = event[1], ActType = event[2],
            GroupId = event.ship or 1,
            StartTime = task.day or 7 * (task.week or 1) - 6,
            TaskType = task[1], Parameter = task[2],
            Describe = task.week == 4 and textsOfLastWeek[task[1]]
                or event.name and task[1] ~= call and task[1] ~= winWithHero and "Event." .. event.name .. ".Task" .. place - 2
                or shared.taskText(task[1], task[2]),
            Reward = items.pairs(task[3], event.times),
        }
    end
end

-- In the third and fourth week, the builders wait for metal and energy while the bag is full of speed-ups. So players can choose
-- between time and resources.
local forTime = {{"speed_15m*18", "metal_500k", 20, 18}, {"speed_15m*18", "energy_500k", 20, 18}}

-- From the fourth season on, players choose what golden shards are for: another hero's stars, or relics and experience for the
-- best ones. In the eighth one the last heroes get their last stars, and then all golden shards can go that way. There is also
-- velium and aether, of which the last levels of buildings take much.
local function forGrowth(number)
    -- Amber brings the relics that the best heroes would else lack for weeks before each new colour.
    local forAmber = {{"amber*15", "gear_1505*30", 10, 24}, {"amber*15", "gear_1506*30", 10, 24}}
    local forBuilders = number > 6 and {{"shard_5*16", "metal_500k*5", 30, 25}, {"shard_5*16", "energy_500k*5", 30, 25}} or {}
    return shared.join({
        {"shard_5*40", "gear_1502*10", 5, 25}, {"shard_5*40", "gear_1503*10", 5, 25}, {"shard_5*24", "hero_exp_4*50", 10, 25},
        {"shard_5*16", "titan_exp_3*5", 5, 25}, {"speed_15m*18", "velium_500k", 20, 23},
        {"shard_3*13", "aether_500k", 20, 23},
        -- The order differs, because a running event knows its trades by their places. Two of three seasons had no relics for
        -- amber in earlier versions, so these stand at the end there.
    }, number % 3 == 1 and forAmber or forBuilders, number % 3 == 1 and forBuilders or forAmber)
end

-- Returns the trades for two heroes who don't answer calls. From the eleventh and the tenth season on, the traders sell
-- their shards for amber. These trades stand last, because a running event knows its trades by their places.
local function forHeroes(number)
    return shared.join(
        number >= 11 and {{"amber*80", "shards_9*20", 3, 20}} or {}, number >= 10 and {{"amber*30", "shards_17*15", 3, 20}} or {})
end

-- The traders of the season with this number: first its plating, for which players save amber for some weeks, then for more
-- the one of the season before, which some have missed, then goods for war, building, titans or heroes. A city whose ship is
-- at level 18 lacks metal most of all; from the fifth season on, all run short in turns. So the traders take shards then,
-- because common heroes have had all their stars for months.
local function seasonTrades(number, ...)
    local packs = {
        {"energy_50k*10", "metal_500k", 20, 18}, {"energy_50k*10", "velium_500k", 20, 18},
        -- From the fourth season on, `forGrowth` sells velium for time, too.
        number < 4 and {"speed_15m*18", "velium_500k", 20, 18} or {"metal_50k*10", "velium_500k", 20, 23},
    }
    if number >= 5 and number <= 8 then
        packs = {
            {"shard_3*130", "metal_500k*10", 30, 18}, {"shard_3*13", "energy_500k", 20, 18},
            {"shard_3*13", "velium_500k", 20, 23},
        }
    end
    -- In the fourth season, the last levels of the ship and of the buildings take more metal than the mines bring.
    local forMetal = number == 4 and {{"amber*25", "metal_500k", 30, 18}, {"shard_3*130", "metal_500k*10", 30, 18}} or {}
    local before = seasons[number - 1] or seasons[#seasons]
    -- A season brings 430 amber at most. So players who save it can miss some days or tasks and still get each plating within its
    -- season. The first one costs less, because new players begin without amber.
    local price = number == 1 and 300 or 340
    -- When the first three seasons come back, many players own all platings, but can still use relics.
    local forVeterans = number < 4 and {{"amber*15", "gear_1505*30", 40, 33}, {"amber*15", "gear_1506*30", 40, 33}} or {}
    -- The other two relics that only missions bring: for what is left over when the titan's equipment has good effects. Earlier, only
    -- cities of a second year need them.
    local ship = number < 4 and 33 or 25
    local forTitans = {{"titan_core*60", "gear_1501*10", 5, ship}, {"titan_scrap*120", "gear_1504*10", 5, ship}}
    -- By the end of the first year, relics of the last two pieces pile up, while the others decide how fast the best heroes grow.
    local forCrew = {
        {"titan_core*60", "gear_1502*10", 12, 36}, {"gear_1506*90", "gear_1501*30", 12, 36},
        {"gear_1506*90", "gear_1504*30", 12, 36}, {"gear_1505*90", "gear_1503*30", 12, 36},
    }
    -- The buildings of the largest cities lack metal, while hundreds of packs of energy lie in the bag.
    local forLargest = {{"energy_500k*10", "metal_500k*10", 10, 33}, {"energy_100k*48", "metal_500k*10", 10, 33}}
    return shared.join(
        {{"amber*" .. price, seasons[number].plating, 1, 1}, {"amber*400", before.plating, 1, number == 1 and 26 or 1}}, packs, {...},
        forTime, number >= 4 and forGrowth(number) or {}, forHeroes(number), forMetal, forVeterans, forTitans, forCrew, forLargest)
end

-- Exchanges: price, goods, how often, and from which level of the main ship. Price and goods are worth the same in
-- crystals. Only platings have no price.
for event, trades in pairs {
    [12] = {
        {"hero_exp_3*6", "building_1h", 5, 1}, {"ticket*3", "golden_ticket", 2, 1},
        {"golden_ticket*2", "shard_5*8", 3, 8},
        -- Husks bring more packs of velium than a growing city needs, which lacks energy. A complete city has no use for
        -- packs of metal, but its heroes can still grow.
        {"velium_10k*40", "energy_500k", 5, 14}, {"metal_50k*24", "golden_ticket*2", 5, 20},
        {"metal_10k*100", "shard_5*8", 3, 20},
        -- After some months, a large city has more packs of energy than its troops eat, and lacks velium.
        {"energy_10k*100", "velium_50k*23", 5, 20}, {"energy_50k*93", "velium_500k*10", 5, 20},
        {"energy_100k*84", "golden_ticket*14", 3, 20},
        -- Calls bring these heroes' shards long after their last stars.
        {"shards_11*100 shards_12*100 shards_16*100", "hero_exp_4*78", 20, 20},
        forTime[1], forTime[2],
        -- In the fifth month, thousands of shards for heroes with all stars lie in the bag.
        {"shard_2*320", "golden_ticket*10", 20, 20}, {"shard_3*192", "titan_exp_3*15", 2, 20},
        {"shard_4*100", "shard_5*50", 20, 20}, {"shard_3*192", "hero_exp_4*100", 5, 20},
        {"shard_3*130", "metal_500k*10", 10, 25}, {"shard_3*130", "aether_500k*10", 10, 25},
        -- The gifts of large alliances bring more velium and aether than buildings take.
        {"aether_10k*420", "metal_500k*10", 10, 25}, {"velium_50k*93", "energy_500k*10", 10, 25},
        -- So there is a use for what the titan doesn't need.
        {"titan_scrap*630", "metal_500k*10", 3, 25}, {"titan_core*30", "energy_500k*10", 10, 25},
        -- The largest cities have enough of everything, but golden calls bring what their heroes lack.
        {"aether_10k*420", "golden_ticket*8", 10, 33}, {"velium_50k*93", "golden_ticket*8", 10, 33},
        -- What piles up in the bag from the third month on: speed-ups for hospitals, trails for marches, and old parts of equipment.
        {"healing_15m*20", "metal_500k", 10, 20}, {"comet_trail*10", "golden_ticket", 10, 20}, {"gear_602*60", "gear_1502*5", 1, 25},
    },
    -- By then, players have more speed-ups and tickets than they need.
    [80] = {
        {"speed_24h*4", "golden_ticket*14", 5, 20}, {"golden_ticket*5", "titan_exp_3*6", 10, 20},
        {"amber*15", "gear_1505*30", 3, 20}, {"amber*15", "gear_1506*30", 3, 20}, {"titan_scrap*80", "golden_ticket", 10, 20},
    },
    [27] = seasonTrades(1,
        {"amber*15", "training_3h", 10, 1}, {"amber*30", "golden_ticket", 5, 8}, {"amber*75", "shard_5*10", 3, 14},
        {"titan_scrap*80", "golden_ticket", 5, 16}),
    [33] = seasonTrades(2,
        {"amber*15", "building_3h", 10, 1}, {"amber*36", "research_8h", 5, 8}, {"amber*110", "speed_24h", 3, 14},
        {"velium_10k*50", "shard_5*4", 5, 14}),
    [34] = seasonTrades(3,
        {"amber*8", "titan_core", 20, 1}, {"amber*24", "titan_exp_3", 10, 8}, {"amber*40", "titan_scrap*100", 5, 14},
        {"aether_10k*54", "titan_core*4", 5, 20}),
    [35] = seasonTrades(4,
        {"amber*18", "hero_exp_4*5", 10, 1}, {"amber*30", "golden_ticket", 5, 8}, {"amber*75", "shard_5*10", 3, 14},
        {"ticket*3", "hero_exp_4*8", 5, 1}),
    [51] = seasonTrades(5,
        {"amber*36", "research_8h", 10, 8}, {"amber*75", "shard_5*10", 6, 14}, {"ticket*3", "golden_ticket", 5, 1}),
    [54] = seasonTrades(6,
        {"amber*25", "velium_500k", 10, 20}, {"amber*25", "aether_500k", 10, 20}, {"amber*15", "building_3h", 10, 1}),
    [57] = seasonTrades(7,
        {"amber*8", "titan_core", 30, 1}, {"amber*110", "speed_24h", 3, 14}, {"titan_scrap*80", "golden_ticket", 5, 16}),
    [60] = seasonTrades(8,
        {"amber*25", "metal_500k", 10, 18}, {"amber*25", "energy_500k", 10, 18}, {"amber*15", "training_3h", 10, 1}),
    [63] = seasonTrades(9,
        {"amber*24", "titan_exp_3", 20, 8}, {"amber*40", "titan_scrap*100", 10, 14},
        {"aether_10k*54", "titan_core*4", 10, 20}),
    [66] = seasonTrades(10,
        {"amber*30", "golden_ticket", 10, 8}, {"amber*75", "shard_5*10", 6, 14}, {"velium_10k*50", "shard_5*4", 10, 14}),
    [69] = seasonTrades(11,
        {"amber*15", "training_3h", 20, 1}, {"amber*110", "speed_24h", 5, 14}, {"titan_scrap*80", "golden_ticket", 5, 16}),
    [72] = seasonTrades(12,
        {"amber*18", "hero_exp_4*5", 10, 1}, {"amber*30", "golden_ticket", 10, 8}, {"amber*8", "titan_core", 20, 1},
        {"amber*110", "speed_24h", 5, 14}),
} do
    for place, trade in ipairs(trades) do
        -- The trades of seasons are counted from 21. In earlier versions, these events had others, which players may have
        -- made just before the update.
        ActTask {
            event * 10000 + place + (event >= 27 and 20 or 0), ActId = event, ActType = 18,
            ExchangeItems = items.pairs(trade[1]),
            Reward = items.pairs(trade[2]), Parameter = {trade[3], trade[4]},
        }
    end
end
-- The last digit is the day. The last day brings the rewards of the event's row instead.
for number = 1, 7 do
    ActTask {
        50000 + number, ActId = 5, ActType = 12, GroupId = 1, GroupName = "FirstWeek.City", StartTime = number,
        TaskType = 1902, Parameter = {number},
        Describe = shared.taskText(1902, {number}),
        Reward = items.pairs(string.format("crystals*%d speed_15m*%d building_15m*%d", 15 * number, number, number)),
    }
end
-- The last two texts stand only in old mails that players still keep.
for place, name in ipairs {"LeftOver", "Mark", "StageRank", "Rank"} do
    local text = "EventMail." .. name
    SystemMailNew {
        7000 + place, Title = text, Subheading = "SystemMail.Steward", Main = text .. ".Text",
        MailMap = "Mail_bg_System",
    }
end

-- ---- Gifts for every day ----

-- These gifts are for the heroes; time and crystals come with the event DailyReward. The last day of each week also brings
-- shards of a hero, enough to call the hero. In the first week, the third, the fourth and a few later ones, that is a new
-- hero. In other weeks it is one who has usually joined by then, so that only players who have missed this hero get a new
-- one. The last weeks are for the heroes who join last, because the others have all stars by then. Only the last day shows
-- more than one thing. After the last week, the last seven weeks follow again. from: the first week with these gifts.
local giftsOfWeeks = {
    {from = 2, "hero_exp_4*2", "ticket*3", "shard_4*10", "titan_core*5", "shard_5*5", "golden_ticket",
        "golden_ticket crystals*50 lords_box"},
    {from = 5, "hero_exp_4*3", "ticket*4", "shard_4*15", "titan_core*6", "shard_5*6", "golden_ticket*2",
        "golden_ticket crystals*60 lords_box"},
    {from = 9, "hero_exp_4*5", "ticket*6", "shard_4*20", "titan_core*8", "shard_5*8", "golden_ticket*2",
        "golden_ticket*2 crystals*80 lords_box"},
    {from = 16, "hero_exp_4*10", "gear_1504*3", "speed_8h", "titan_core*25", "shard_5*10", "golden_ticket*3",
        "golden_ticket*3 crystals*120 lords_box"},
    {from = 23, "hero_exp_4*15", "gear_1502*5", "speed_24h", "titan_core*40", "building_24h", "golden_ticket*4",
        "golden_ticket*4 crystals*150 lords_box"},
    -- From the tenth month on, each week ends with something to show off.
    {from = 43, "hero_exp_4*25", "gear_1502*8", "speed_24h*2", "titan_core*60", "building_24h*2", "golden_ticket*5",
        "golden_ticket*5 crystals*300 comet_trail*2"},
}
local giftsOfFirstWeek = {
    "metal_10k*2", "hero_exp_2*4", "golden_ticket", "research_1h*2", "speed_1h*2", "building_1h*2",
    "golden_ticket crystals*50 speed_3h",
}
local heroesOfWeeks = {
    15, 2, 24, 22, 13, 3, 4, 5, 14, 2, 21, 4, 13, 20, 1, 4, 21, 18, 3, 5, 20, 13, 23, 18, 2, 18, 20, 6, 15, 6, 13, 17, 3, 6,
    21, 17, 5, 17, 6, 1, 19, 17, 9, 17, 6, 9, 19, 9, 19,
}
for week, hero in ipairs(heroesOfWeeks) do
    local gifts = giftsOfFirstWeek
    for _, later in ipairs(giftsOfWeeks) do gifts = later.from <= week and later or gifts end
    for number, gift in ipairs(gifts) do
        Sign {
            week * 10 + number, SignDay = number, Week = week, MaxDay = 7,
            SignAward = items.rewards(number < 7 and gift or gift .. string.format(" shards_%d*30", hero)),
            Preview = number < 7 and {0, 0} or {2, 20000 + hero},
        }
    end
end

-- Milestones that the whole kingdom works for together. They count 101 main ships of a level, 102 beaten husks, 103
-- alliances of a power; 241 ranks alliances by power, 242 by beaten colossi. `opens` names the changes after a
-- milestone: 1 main ships may grow to that level, the search finds 2 husks and 3 colossi of that level and above, 4
-- only the next milestone. A reward is shown by its name alone, so none is a pack whose size matters. The first ones take
-- two or three days. Later ones without a ranking end as soon as their goal is reached, at the latest after `days`. The goals
-- follow how the bots and the simulated player (docs/testing.md) grow, so that each is reached a few days before its time is over.
-- Their rewards are for all players, even if the goal is missed: an update may have raised it shortly before.
-- Up to level 29, ships may grow before that player could pay for it. From the fourth month on, one level opens a month.
for place, goal in ipairs {
    {"FirstCities", 101, {10, 6}, "ticket", {3}, opens = {1, 16}},
    {"Husks", 102, {50, 1}, "stamina_50", {2}, opens = {2, 26}},
    {"Alliances", 103, {3, 100000}, "war_box", {1}, opens = {1, 19}},
    {"Strongest", 241, {100000}, "golden_ticket", {5, 3, 2, 1, 1}, opens = {4, 0}, days = 2},
    {"Colossi", 242, {5, 1}, "titan_core", {20, 10, 5}, opens = {3, 9}, days = 2},
    {"GreatCities", 101, {5, 16}, "lords_box", {1}, opens = {1, 20}, days = 3},
    {"LongNights", 102, {300, 20}, "lords_box", {2}, opens = {1, 21}, days = 7},
    {"Crowns", 101, {30, 20}, "golden_ticket", {10}, opens = {1, 22}, days = 7},
    {"Giants", 242, {20, 6}, "titan_core", {60, 40, 20}, opens = {1, 23}, days = 5},
    {"Leagues", 103, {3, 4500000}, "golden_ticket", {15}, opens = {1, 24}, days = 5},
    {"Wonders", 101, {30, 23}, "lords_box", {5}, opens = {1, 25}, days = 14},
    {"LongNights", 102, {900, 25}, "lords_box", {8}, opens = {1, 26}, days = 14},
    {"Giants", 242, {40, 8}, "titan_core", {80, 60, 40}, opens = {3, 13}, days = 5},
    {"Wonders", 101, {30, 25}, "golden_ticket", {20}, opens = {1, 27}, days = 14},
    {"Leagues", 103, {3, 16000000}, "lords_box", {10}, opens = {1, 28}, days = 7},
    {"LongNights", 102, {1000, 30}, "golden_ticket", {25}, opens = {1, 29}, days = 42},
    {"Giants", 242, {45, 10}, "titan_core", {120, 90, 60}, opens = {3, 15}, days = 5},
    {"Wonders", 101, {75, 28}, "lords_box", {15}, opens = {1, shared.wholeShip}, days = 28},
    {"Leagues", 103, {3, 50000000}, "golden_ticket", {30}, opens = {2, 31}, days = 16},
    {"Wonders", 101, {85, 30}, "lords_box", {20}, opens = {1, 31}, days = 24},
    {"LongNights", 102, {4000, 30}, "golden_ticket", {35}, opens = {2, 33}, days = 22},
    {"Leagues", 103, {3, 90000000}, "lords_box", {25}, opens = {1, 32}, days = 24},
    {"Giants", 242, {70, 12}, "titan_core", {150, 120, 90}, opens = {2, 35}, days = 16},
    {"Wonders", 101, {106, 32}, "golden_ticket", {40}, opens = {1, 33}, days = 20},
    {"LongNights", 102, {3800, 32}, "lords_box", {30}, opens = {2, 38}, days = 18},
    {"Leagues", 103, {3, 120000000}, "golden_ticket", {45}, opens = {1, 34}, days = 22},
    {"Giants", 242, {40, 13}, "titan_core", {180, 150, 120}, opens = {2, 40}, days = 16},
    {"Wonders", 101, {119, 34}, "lords_box", {35}, opens = {1, 35}, days = 20},
    {"LongNights", 102, {5800, 33}, "golden_ticket", {50}, opens = {1, 36}, days = 34},
    {"Wonders", 101, {130, 35}, "lords_box", {40}, opens = {1, 37}, days = 28},
    {"Leagues", 103, {3, 210000000}, "titan_core", {200}, opens = {1, 38}, days = 34},
    {"Wonders", 101, {129, 37}, "lords_box", {45}, opens = {1, 39}, days = 36},
    {"LongNights", 102, {9000, 35}, "lords_box", {50}, opens = {1, shared.shipLevels}, days = 34},
} do
    local isShared = goal.days ~= nil and #goal[5] == 1
    Milepost {
        place, OpenRank = place, GoalType = goal[2], GoalValue = goal[3], CountDown = (goal.days or 3) * day,
        IsFinishNow = isShared,
        DoneRewardID = items.id(goal[4]), DoneRewardCount = goal[5], IsGetRewardAll = isShared or goal.opens[1] == 1,
        UnlockFunction = goal.opens[1], FunctionValue = {goal.opens[2]}, ShowTitle = "Milepost." .. (place > 11 and place or goal[1]),
        ShowDesc = "Milepost." .. goal[1] .. ".Des", Icon = "milepost_" .. goal[1],
    }
end

-- ---- Offers ----

-- tab: 0 crystals, 1 packs, 3 daily, others have windows of their own. No offer claims a discount, because none has ever cost
-- more. The shop hides an offer with items that the player can't use any more, such as fuel for a titan at the highest level.
-- None contains tickets or titan cores, because what these bring is left to chance. For each dollar, packs bring fewer crystals than
-- crystals alone, so that nobody pays more by choosing the first tab.
-- OpenServiceDay: the world's day on which the shop begins to list the offer, for LastHour hours; again after WaitTime days.
-- Limit: how often a player can buy the offer. More than 1 is the number of times in each month.
local crystalsForADollar, packsInAMonth = 300, 3
local function offer(id, name, tab, price, crystals, gives, more)
    if tab == 0 then
        assert(crystals >= price * crystalsForADollar, "too few crystals in offer " .. id)
    elseif tab < 4 then
        assert(crystals < price * crystalsForADollar or price == 0, "too many crystals in offer " .. id)
    end
    local row = {
        id, GiftType = tab, MoneyType = 1, MoneyLevel = math.ceil(price), MoneyLevelIcon = "offer_" .. name,
        MainShow = tab < 4,
        GooglePlayID = price > 0 and "karnvelde.offer" .. id or nil,
        AppstoreID = price > 0 and "karnvelde.offer" .. id or nil,
        NormalDiamond = crystals,
        NowPriceShow = price > 0 and string.format("$%.2f", price) or nil, NowPrice = price,
        Order = id,
        Backgroup = "offer_" .. name,
        RechargeGiftName = "Offer." .. name, DropShow = gives and items.pairs(gives),
    }
    for column, value in pairs(more or {}) do row[column] = value end
    RechargeGift(row)
end

-- The first purchase of the two smallest amounts is doubled. A doubled large amount would only tempt players to spend more than
-- they want. Orders for one that were given in an earlier version may still arrive, but the shop no longer lists them.
for place, pack in ipairs {{0.99, 300}, {4.99, 1650}, {9.99, 3450}, {19.99, 7200}, {49.99, 18600}, {99.99, 39000}} do
    local picture, isDoubled = "offer_Crystals_" .. place, place <= 2
    offer(1000 + place, "Crystals", 0, pack[1], pack[2], nil, {
        ExtraDiamond = pack[2], IsLimit = true, Limit = 1, MotherShipLevel = isDoubled and 0 or 1, MoneyLevelIcon = picture,
        Backgroup = picture,
    })
    offer(1050 + place, "Crystals", 0, pack[1], pack[2], nil, {
        PreID = isDoubled and 1000 + place or 0, Order = 1000 + place, MoneyLevelIcon = picture, Backgroup = picture,
    })
end
-- A large city has no use for this one.
offer(1011, "Start", 1, 0.99, 60, "speed_1h*3 hero_exp_4*8 metal_500k",
    {IsLimit = true, Limit = 1, SmallIconType = 1, MotherShipLevel = 18})
-- These packs grow with the ship as those of the day do, so that each dollar brings as much. Twice the price brings twice the
-- worth. The shop lists those for heroes and the titan in one week, and those for the city and its soldiers in the next, so that a
-- player sees at a glance what each is for.
local inSecondWeek = {[1012] = true, [1013] = true}
for _, pack in ipairs {
    {1012, "Builder", 1, 4.99, 250, "speed_8h*5 speed_3h*5 speed_1h*5", "speed_3h*2", "speed_8h*2", "speed_24h*2", "speed_24h", "speed_24h"},
    -- Large cities have more metal than they need, so the shop no longer lists this pack. Orders that were given in an earlier version
    -- may still arrive.
    {1014, "Builder", 1, 4.99, 250, "", "", "", "", "", "speed_24h*2 metal_500k*27", ends = 1},
    {1013, "Commander", 1, 9.99, 500, "training_8h*10 war_box*4 shield_24h", "training_8h*2", "training_8h*4", "training_8h*10",
        "training_24h*3", "training_24h*2"},
    -- From the last of these levels on, heroes have all their stars, and the shop lists the next pack in place of this one.
    {1021, "Hero", 1, 4.99, 250, "shard_5*28 hero_exp_4*25", "hero_exp_4*10", "hero_exp_4*20", "hero_exp_4*50",
        ends = items.growsAt[4]},
    -- Events and gifts bring more than enough of the other relics.
    {1024, "Relics", 1, 4.99, 250, "", "", "", "", "hero_exp_4*125 gear_1503*25 gear_1502*25",
        "hero_exp_4*100 gear_1503*75 gear_1502*75"},
    {1022, "Titan", 1, 9.99, 500, "titan_exp_3*28", "titan_exp_3*3", "titan_exp_3*6", "titan_exp_3*15", "titan_exp_3*12", "titan_exp_3*10"},
} do
    offer(pack[1], pack[2], pack[3], pack[4], pack[5], nil,
        {DropShow = items.growing(table.unpack(pack, 6)), MotherShipLevel = pack.ends, IsLimit = true, Limit = packsInAMonth,
         OpenServiceDay = inSecondWeek[pack[1]] and 8 or 1, LastHour = 7 * 24, WaitTime = 14})
end
-- Offers that the operator starts on weekends, one after the other. They stand above the other packs, and each has a picture of its own.
for _, pack in ipairs {
    {1023, "Weekend", "speed_3h*5 hero_exp_4*25 shield_24h"}, {1025, "WeekendOfBuilders", "building_8h*4 building_3h*5"},
    {1026, "WeekendOfTitan", "titan_exp_3*8 speed_1h*5"}, {1027, "WeekendOfResearch", "research_8h*4 research_3h*5"},
} do
    offer(pack[1], pack[2], 1, 2.99, 150, pack[3], {Order = 1010, IsGmtools = true, MainShow = false, IsLimit = true, Limit = 1})
    RechargeGiftEdit {pack[1], Type = 1, Icon = "offer_" .. pack[2]}
end
-- Each season has a pack of its own: time for some work, and goods. No two of them bring the same two kinds. Whoever misses one
-- misses nothing: the other packs bring the same things, and as much for each dollar. On top, it lends the next season's plating for
-- four weeks, which nobody can have yet. In that season, all players can get it for good. The shop hides the pack from players whose
-- titan can wear this plating.
for place, season in ipairs(seasons) do
    local work = ({"training", "building", "speed", "research"})[(place - 1) % 4 + 1]
    local goods = ({
        {"hero_exp_4*42", "hero_exp_4*22", "hero_exp_4*30"}, {"mission_50*8", "mission_50*4", "mission_50*6"},
        {"titan_exp_3*6", "titan_exp_3*3", "titan_exp_3*5"},
    })[(place - 1) % 3 + 1]
    local plating = seasons[place + 1] and seasons[place + 1].plating or "titan_frost"
    offer(1060 + place, season.name, 1, 4.99, 250, nil, {
        Order = 1011, OpenServiceDay = shared.firstSeason + (place - 1) * shared.daysOfSeason,
        LastHour = 24 * shared.daysOfSeason, WaitTime = shared.yearOfSeasons, IsLimit = true, Limit = packsInAMonth,
        DropShow = shared.join(items.pairs(plating .. "_28d"),
            items.growing(work .. "_8h*4 " .. goods[1], work .. "_3h*2", goods[2], work .. "_24h*2", goods[3], work .. "_24h")),
    })
end
-- The packs of the day grow with the ship.
offer(1031, "Free", 3, 0, 0, nil, {
    IsFree = true, Limit = 1,
    DropShow = items.growing("ticket speed_15m", "hero_exp_3*2", "speed_15m*4", "hero_exp_3*10", "gear_1503*3"),
})
-- On each day of a week, there is another one for the same price, and all are worth about the same.
for place, pack in ipairs {
    {"Daily", "speed_3h*2 mission_50", "hero_exp_3*10", "speed_3h*2", "hero_exp_4*10", "gear_1502*10 gear_1503*10",
        "hero_exp_4*12 gear_1502*15 gear_1503*15"},
    {"DayOfBuilders", "building_8h building_3h", "building_1h*2", "building_3h*2", "building_8h", "building_3h*2", "building_3h"},
    {"DayOfHeroes", "hero_exp_4*14", "hero_exp_3*10", "hero_exp_4*9", "hero_exp_4*10", "gear_1502*10 gear_1503*10",
        "hero_exp_4*12 gear_1502*15 gear_1503*15"},
    {"DayOfSoldiers", "training_8h training_3h", "healing_1h*2", "training_3h*2", "training_8h", "training_3h*2", "training_3h"},
    {"DayOfResearch", "research_8h research_3h", "research_1h*2", "research_3h*2", "research_8h", "research_3h*2", "research_3h"},
    {"DayOfTitan", "titan_exp_2*9", "titan_exp_2*2", "titan_exp_3 titan_exp_2", "titan_exp_3 titan_exp_2*2", "titan_exp_3 titan_exp_2", "titan_exp_2"},
    {"DayOfTime", "speed_8h speed_1h*2", "speed_15m*6", "speed_3h*2", "speed_8h", "speed_3h*2", "speed_1h"},
} do
    offer(1031 + place, pack[1], 3, 0.99, 60, nil, {
        Limit = 1, OpenServiceDay = place, LastHour = 24, WaitTime = 7, DropShow = items.growing(table.unpack(pack, 2)),
    })
end
offer(1101, "Pass", 5, 4.99, 0)
offer(1102, "FirstMonth", 6, 1.99, 300)
offer(1103, "Month", 6, 4.99, 300)
offer(1104, "Fund", 7, 9.99, 0)
for plan, price in ipairs {1.99, 6.99, 17.99} do offer(1109 + plan, "Subscription", 11, price, 0) end
-- After a lost defence, once a day. It is a gift, because a bad day is no time to sell something.
offer(1113, "Loss", 8, 0, 0, "healing_3h*3 shield_8h", {IsFree = true, Limit = 1})
for place, price in ipairs {0.99, 1.99, 2.99} do
    local picture = "offer_Week_" .. place
    offer(1120 + place, "Week", 9, price, 100 * place, nil, {
        WeeklyCardId = place, RechargeGiftName = "Buff.WeekCard" .. place, MoneyLevelIcon = picture, Backgroup = picture,
    })
end
-- Each dollar brings as much as in the other packs. Golden shards would be of no use to players whose heroes have all stars, and
-- fuel none to a titan at the highest level.
for vip = 1, 13 do
    local gift = string.format("speed_8h*%d hero_exp_4*%d mission_50*%d", 2 * vip, 10 * vip, 2 * vip)
    offer(1200 + vip, "Vip", 10, vip - 0.01, 60 * vip, gift, {VipLevel = vip, Limit = 1})
end

RechargeGiftEdit {1, Type = 5, Icon = "calendar_bar_1"}
-- The calendar shows what is always there in a quiet colour, and the event of the day in gold.
RechargeGiftEdit {5, Type = 5, Icon = "calendar_bar_quiet"}
RechargeGiftEdit {6, Type = 5, Icon = "calendar_bar_today"}
RechargeGiftEdit {2, Type = 1, Icon = "offer_Start"}
RechargeGiftEdit {4, Type = 2, Icon = "entry_Weekend"}

-- A thank-you for the first purchase. Rewards for larger sums would only tempt players to spend more than they want.
for place, tier in ipairs {{1, "shard_5*8 speed_3h"}} do
    CumulativeRecharge {
        place, ChargePackageName = "Offer.Tier" .. place, ChargePackageDes = "Offer.Tier.Des",
        ChargePackagePic = "offer_tier_" .. place,
        ChargePackageIcon = "btn_tier_" .. place, ChargePrice = tier[1], PropsReward = items.pairs(tier[2]),
    }
end
for card = 1, 3 do
    local time = "speed_15m*" .. 2 * card
    WeeklyCard {
        card, Name = "Buff.WeekCard" .. card, describe = "Buff.WeekCard" .. card .. ".Des", Quality = card + 2,
        Reward = shared.join(items.pairs("crystals*" .. 40 * card), items.growing(time, time, time, time, time)), Time = 7 * day,
        BuffId = 29 + card,
        RechargeGiftId = 1120 + card,
    }
end
for step, ship in ipairs {5, 8, 10, 12, 14, 16, 18, 20} do
    GrowthFund {step, CarrierLv = ship, ReturnDiamonds = 300 * step, Icon = "fund_step"}
end

-- ---- People in the streets ----

for figure, ship in ipairs {1, 2, 3, 5, 7, 9} do
    NpcPatrol {
        figure, ShipLevel = ship, NpcId = levels(4, function(place) return 20000 + figure * 4 - 4 + place end),
        TipsOffset = {0, 40},
    }
end

-- The first twelve questions come at any level of the ship, and one more at each of these.
local laterQuestions = {12, 14, 16, 18, 20, 23}

-- Questions. The first wrong answer stands in the place where the player would expect the right one.
for place = 1, 12 + #laterQuestions do
    EventQA {
        place, ShipLevel = laterQuestions[place - 12] or 1, Question = "Quiz." .. place, AnswerR = "Quiz." .. place .. ".Right",
        AnswerW = {"Quiz." .. place .. ".Wrong1", "Quiz." .. place .. ".Wrong2"}, Explain = "Quiz." .. place .. ".Why",
        -- The hero who asks.
        Reward = items.pairs "hero_exp_2 speed_5m*2", CreatPoint = {20001 + (place - 1) % 4},
        SkeletonName = "elder",
    }
end
-- From ship level 12 on, 5,000 metal would be nothing. From level 18 on, only three events come in a day, and each brings as much as
-- three before.
local thanks = {
    {from = 2, to = 11, "metal_5k speed_5m*2", "energy_5k hero_exp_1*3"},
    {from = 12, to = 17, "speed_15m", "hero_exp_3*2"},
    {from = 18, to = 24, "speed_1h speed_15m*2", "hero_exp_4*2 hero_exp_3*2"},
    {from = 25, to = shared.shipLevels, "speed_1h*2 speed_15m", "hero_exp_4*6"},
}
-- The first six happen in a city of any size, the others in a growing one.
for place, event in ipairs {
    {"Crate"}, {"Lost"}, {"Trader"}, {"Sparks"}, {"Song"}, {"Egg"}, {"Bell", from = 13}, {"Letter", from = 16},
    {"Knock", from = 19}, {"Beans", from = 21}, {"Lamp", from = 23}, {"Parcel", from = 25}, {"Choir", from = 27},
    {"Guest", from = 29},
} do
    for size, thank in ipairs(thanks) do
        local text = "Encounter." .. event[1]
        if (event.from or 1) <= thank.to then EventReward {
            place <= 6 and 10 * size - 10 + place or 100 * size + place,
            ShipMinLevel = math.max(thank.from, event.from or 1), ShipMaxLevel = thank.to, CreateType = 1, EventName = text,
            EventDesc = text .. ".Des",
            OptionA = text .. ".A", OptionB = text .. ".B", RewardA = items.pairs(thank[1]),
            RewardB = items.pairs(thank[2]),
            ResultA = text .. ".EndA", ResultB = text .. ".EndB", CreatPoint = {(place - 1) % 4 + 1},
            CreateModel = "Event_" .. event[1],
            TipsOffset = {0, 40},
        } end
    end
end
-- The first event of each player: one of two heroes joins. It never comes again, so no level of the ship has it.
EventReward {
    7, ShipMinLevel = 1, ShipMaxLevel = 0, CreateType = 1, EventName = "Encounter.Bunk", EventDesc = "Encounter.Bunk.Des",
    OptionA = "Encounter.Bunk.A", OptionB = "Encounter.Bunk.B", RewardA = items.pairs "shards_12*10",
    RewardB = items.pairs "shards_11*10", ResultA = "Encounter.Bunk.EndA", ResultB = "Encounter.Bunk.EndB",
    CreatPoint = {1}, CreateModel = "Event_Bunk", TipsOffset = {0, 40},
}
-- The second event of each player: before the first boss, the heroes train, or the player calls another one.
EventReward {
    8, ShipMinLevel = 1, ShipMaxLevel = 0, CreateType = 1, EventName = "Encounter.Trail", EventDesc = "Encounter.Trail.Des",
    OptionA = "Encounter.Trail.A", OptionB = "Encounter.Trail.B", RewardA = items.pairs "hero_exp_2*8",
    RewardB = items.pairs "golden_ticket", ResultA = "Encounter.Trail.EndA", ResultB = "Encounter.Trail.EndB",
    CreatPoint = {2}, CreateModel = "Event_Trail", TipsOffset = {0, 40},
}
-- On the morning after the first evening's last battle, the school paints the titan.
EventReward {
    9, ShipMinLevel = 1, ShipMaxLevel = 0, CreateType = 1, EventName = "Encounter.Paint", EventDesc = "Encounter.Paint.Des",
    OptionA = "Encounter.Paint.A", OptionB = "Encounter.Paint.B", RewardA = items.pairs "titan_bee",
    RewardB = items.pairs "titan_whale", ResultA = "Encounter.Paint.EndA", ResultB = "Encounter.Paint.EndB",
    CreatPoint = {2}, CreateModel = "Event_Paint", TipsOffset = {0, 40},
}
-- The titan has woken, and asks what he can do.
EventReward {
    10, ShipMinLevel = 1, ShipMaxLevel = 0, CreateType = 1, EventName = "Encounter.Awake", EventDesc = "Encounter.Awake.Des",
    OptionA = "Encounter.Awake.A", OptionB = "Encounter.Awake.B", RewardA = items.pairs "titan_exp_1*6",
    RewardB = items.pairs "speed_15m*4", ResultA = "Encounter.Awake.EndA", ResultB = "Encounter.Awake.EndB",
    CreatPoint = {2}, CreateModel = "Event_Awake", TipsOffset = {0, 40},
}
-- Heroes tell their stories from the level on at which they walk through the city. Later, each new level of the ship brings
-- another story. From the sixth month on, each fortnight counts as a further level, so the last stories stand further apart.
local tales = {{1, 1}, {3, 2}, {5, 3}, {15, 5}, {21, 9}, {7, 6}}
for place, hero in ipairs {2, 12, 20, 13, 8, 16, 14, 11, 23, 4, 18, 22, 6, 9, 10, 17, 24, 19, 15, 21, 1, 7, 10, 16, 15, 9, 18, 17, 23,
                        21, 13, 14, 1, 25} do
    table.insert(tales, {hero, place < 22 and 9 + place or 30 + 7 * (place - 21) // 4})
end
for place, tale in ipairs(tales) do
    EventStory {
        place, ShipLevel = tale[2], HeroId = 20000 + tale[1], StoryCount = 3,
        StoryDesc = levels(3, function(page) return "Tale." .. place .. "." .. page end),
        StoryAnswer = {"Tale.Next", "Tale.Next", "Tale.End"},
    }
end

return {firstDays = firstDays}
