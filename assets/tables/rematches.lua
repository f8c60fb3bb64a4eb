-- The weeks in which an enemy of the campaign is back (missions.lua, events.lua). No two weeks of a year are alike: each has a
-- story, husks and rules of its own, and so asks for other heroes and troops.
local shared = require "shared"
local rematches = {}

-- The rules of the weeks with seven rematches, one for each.
local rulesOfClimbs = {
    Talents = {"many", "pairs", "glass", "fires", "speech", "dark", "crowds"},
    TurningDoor = {"fires", "landing", "thaw", "pairs", "many", "lasting", "crowds"},
    Lighthouse = {"tent", "giants", "crowds", "armour", "tide", "towers", "many"},
    GuestList = {"many", "sleep", "glass", "landing", "tide", "giants", "endless"},
    PartyBoat = {"pairs", "fires", "dark", "landing", "escape", "speech", "crowds"},
}

-- event, name: the event with the tasks. It has the picture of the event `like`, and for all players the boon of the event `boon`.
-- from: the first of seven ids for rematches. likeThis: the mission of the last chapter in which this enemy returns, too.
-- form: `duel` for four rematches that get harder; `trail` for a short rematch, four tasks on the map and in the city, and a hard
-- rematch; `siege` for a single long one, and tasks that prepare for it; `climb` for seven, each harder and with a rule of its
-- own (`rulesOfClimbs`). prizes: a row of `purses` in events.lua. hero: one whom a task asks for. It is another one in each week, who
-- has joined most players by then, and whose skill suits the rules: one who hits an area against crowds, a healer where fallen heroes
-- don't come back, a cheap one where heroes are landed for energy.
-- field, husks: the battlefield and the stacks that take turns; else those of the enemy's return in the last chapter.
-- rules: functions of missions.lua. bosses: one for each of seven rematches, if they aren't all the same.
-- lands: the troops that players can land, if they aren't the usual ones.
for week in records [[
    event  from  form   name           likeThis  like       boon       prizes     hero  field          husks     rules           bosses          lands
    104    171   duel   Watch          1101      -          -          chests     -     -              -         -               -               -
    107    471   siege  TestRun        1104      -          -          cores      -     -              -         crowds          -               -
    106    371   duel   Window         1103      -          -          fuel       -     -              -         pairs           -               -
    105    271   trail  Rehearsal      1102      -          -          notes      -     -              -         sleep           -               -
    110    181   trail  LostKeys       1101      Watch      Seedlings  fuel       5     Runway_01      L4,M3,D3  many            -               -
    108    571   duel   NewLock        1105      -          -          cores      11    -              -         landing         -               -
    111    481   trail  Inspection     1104      TestRun    Torches    time       10    Bunkers_01     W3,L6     armour          -               -
    112    381   duel   Mirrors        1103      Window     Rehearsal  notes      14    Clouds_01      S5,M5,L6  glass           -               -
    113    281   siege  Choir          1102      Rehearsal  Window     cores      3     Bells_01       L6,D5,M6  endless         -               -
    114    581   duel   Tent           1105      NewLock    Watch      time       8     ColdCamp_01    L6,D5,W3  tent            -               -
    109    671   trail  Regatta        1106      -          -          fuel       16    -              -         escape          -               -
    115    191   duel   Giants         1101      Watch      Window     cores      4     Wings_01       W3,L6,M6  giants          -               -
    116    491   trail  Flying         1104      TestRun    Regatta    fuel       22    Mast_01        D6,D5     -               -               -
    117    391   siege  SnowGlobe      1103      Window     TeaTime    cores      13    Winter_01      L6,S5,D5  reserve         -               -
    36     161   duel   Warden         1101      -          Watch      -          -     -              -         towers          -               -
    122    771   trail  Torches        1107      -          -          relics     24    -              -         fires           -               -
    118    291   climb  Talents        1102      Rehearsal  Regatta    fuel       21    Seat_01        M5,L6,W3  -               1,4,5,8,9,7,2   -
    119    681   trail  Customs        1106      Regatta    Ferry      notes      15    Cargo_01       L6,W3,S5  -               -               M3,D3,M3,D3,M3
    37     261   duel   Chanter        1102      -          Rehearsal  -          -     -              -         sleep,crowds    -               -
    123    781   trail  Birthday       1107      Torches    NewLock    time       12    -              S5,D5,L6  lasting         -               -
    120    591   climb  TurningDoor    1105      NewLock    Rehearsal  relics     3     -              W3,M6,L6  -               -               -
    124    871   trail  Seedlings      1108      -          -          time       20    -              -         thaw            -               -
    38     361   duel   Glasswright    1103      -          Window     -          -     -              -         giants          -               -
    125    791   siege  Fireworks      1107      Torches    Window     fuel       14    Night_01       D6,D7     glass           -               -
    126    881   trail  Weeds          1108      Seedlings  NewLock    relics     18    BlackGrass_01  L4,S3     many,thaw       -               -
    135    268   siege  Hiccups        1102      Rehearsal  Seedlings  time       21    Pass_01        D5,M6,L6  sleep,tide      -               -
    39     461   duel   Foundry        1104      -          TestRun    -          -     -              -         endless         -               -
    127    891   trail  Bees           1108      Seedlings  Ferry      notes      5     Plain_02       D4,D3     many            -               -
    121    691   climb  Lighthouse     1106      Regatta    Watch      time       13    Shore_01       L6,M5,W3  -               6,2,1,4,3,8,6   -
    128    971   trail  TeaTime        1110      -          -          fuel       6     -              -         speech          -               -
    43     561   duel   Gatekeeper     1105      -          NewLock    -          -     -              -         pairs           -               -
    136    368   siege  Magnifier      1103      Window     Regatta    relics     10    Crater_01      W3,L6,S5  giants,reserve  -               -
    129    981   climb  GuestList      1110      TeaTime    Torches    cores      16    -              M6,S5,L6  -               1,2,3,4,5,10,9  -
    137    768   siege  PowerCut       1107      Torches    TeaTime    fuel       22    -              L6,M6,D5  dark            -               -
    44     661   duel   Harbourmaster  1106      -          Regatta    -          -     -              -         crowds          -               -
    138    568   trail  DressCode      1105      NewLock    TestRun    fuel       11    Post_01        D5,W3,M5  -               -               L3,M3,S2,L3,M3
    130    1071  trail  Ferry          1109      -          -          relics     23    -              -         tide            -               -
    139    468   siege  Boiler         1104      TestRun    NewLock    relics     4     Lake_01        W3,D6,L6  crowds,escape   -               -
    45     761   duel   Lamplighter    1107      -          Torches    -          -     -              -         speech          -               -
    134    1061  trail  Runaway        1102      -          Rehearsal  time       8     -              -         flight          -               -
    131    991   duel   Chess          1110      TeaTime    Window     relics     24    Stones_01      L6,W3,S5  giants,lasting  -               -
    140    668   trail  Rafts          1106      Regatta    Torches    cores      19    -              M6,D5,L6  tent,escape     -               -
    46     861   duel   Gardener       1108      -          Seedlings  -          -     -              -         giants,thaw     -               -
    141    968   trail  Taxes          1110      TeaTime    Seedlings  time       9     Ridge_01       S5,M6,L6  reserve,armour  -               -
    132    1081  siege  Fishing        1109      Ferry      Rehearsal  fuel       15    RopeBridge_01  D6,M6,S4  sleep,pairs     -               -
    142    868   trail  Scarecrows     1108      Seedlings  Watch      fuel       17    Wings_01       L6,M6     armour,endless  -               -
    47     961   duel   Regent         1110      -          TeaTime    -          -     -              M6,D5,S4  courses         -               -
    143    168   trail  Retirement     1101      Watch      Rehearsal  fuel       3     -              L4,M4     many,towers     -               -
    133    1091  siege  GhostBoat      1109      Ferry      Torches    time       12    Harbour_01     S5,L7,D5  glass,lasting   -               -
    158    1161  siege  SurpriseParty  1101      Watch      NewLock    relics     14    Court_02       L7,M6,D5  crowds,fires   -               -
    144    1068  climb  PartyBoat      1109      Ferry      Window     relics     18    -              L4,D4,M4  -               1,2,4,8,9,6,10  -
]] do
    for _, column in ipairs {"husks", "rules", "bosses", "lands"} do
        if type(week[column]) == "string" then week[column] = {week[column]} end
    end
    week.rules = rulesOfClimbs[week.name] or week.rules
    rematches[#rematches + 1], rematches[week.name] = week, week
end

-- From the end of a player's first year on, the enemies who return for all are as strong as the player is by then. At this level of the
-- ship, the event has other tasks for these fights, which have ids of their own. The rest is the same.
rematches.ofSecondYear, rematches.shipOfSecondYear = {}, 37
for _, week in ipairs(rematches) do
    if not week.prizes then
        local again = {}
        for column, value in pairs(week) do again[column] = value end
        again.from, again.ship, again.day = week.from + 8, rematches.shipOfSecondYear, 252 + 5
        table.insert(rematches.ofSecondYear, again)
    end
end

-- In a player's second year, the other enemies return in the weeks between, most of them in the order of the first year. The campaign is
-- won by then, so the first weeks have four fights or more. The enemies are as strong as the player is by then, and have other prizes.
-- event: the event with the tasks, which this week has for itself. first: the player's day on which it begins. fights: the ids of the
-- rematches. guest: the id of the fight against the event's guest, if there is one.
rematches.returning = {}
for week in records [[
    event  name         first  prizes  guest  fights
    159    Watch        365    relics  -      162,164,166,176
    174    Talents      372    time    -      280,281,283,284,285,286,289
    161    Window       379    cores   -      364,380,384,386
    168    Tent         393    fuel    -      589,590,598,599
    170    Giants       400    relics  -      1168,1169,1170,1171
    164    NewLock      407    time    -      576,580,582,586
    165    Inspection   421    notes   1186   475,480
    166    Mirrors      428    relics  -      389,390,391,392
    167    Choir        435    time    -      276
    162    TestRun      449    cores   1184   474
    169    Regatta      456    relics  -      672,674
    163    LostKeys     463    time    1185   181,185
    171    Flying       477    notes   -      481,482
    172    SnowGlobe    484    relics  -      393
    173    Torches      491    time    -      770,771
    160    Rehearsal    505    cores   1183   271,275
    175    Customs      512    fuel    -      675,676
    176    Birthday     519    relics  -      772,775
    177    TurningDoor  533    time    -      1172,1173,1174,1175,1176,1177,1178
    178    Seedlings    540    notes   1187   872,875
    179    Fireworks    547    relics  1188   776
    180    Weeds        561    time    1189   876,880
    181    Hiccups      568    cores   1190   290
    182    Bees         575    fuel    -      881,882
    183    Lighthouse   589    relics  -      680,681,682,685,686,689,690
    184    Retirement   596    time    -      1061,1064
    185    Magnifier    603    notes   -      394
    186    TeaTime      617    relics  1191   972,975
    187    PowerCut     624    time    -      780
    188    DressCode    631    cores   -      1065,1066
    189    GuestList    645    fuel    -      976,980,989,990,992,994,996
    190    Boiler       652    time    1192   485
    191    Runaway      659    notes   -      1071,1072
    192    Chess        673    time    -      1179,1180,1181,1182
    193    Ferry        680    cores   1193   1075,1076
    194    Taxes        687    fuel    -      998,999
    195    Fishing      701    relics  1194   1081
    196    Scarecrows   708    time    -      884,885
    197    Rafts        715    notes   1195   698,699
]] do
    for column, value in pairs(rematches[week.name]) do
        if week[column] == nil then week[column] = value end
    end
    if type(week.fights) == "number" then week.fights = {week.fights} end
    week.from = week.fights[1]
    table.insert(rematches.returning, week)
end

-- Enemies who visit another event for a single fight, which exists only there. So each week in which the enemy who is back has only
-- one rematch brings a second one, with another foe, place and rule, and so does each season. event, day: the event with the task, and
-- its day on which the task opens. from: the id of the fight, in the chapter of this enemy.
rematches.guests = {}
for guest in records [[
    event  name           day  from  likeThis  field          rules
    105    Rehearsal      6    186   1101      Post_01        many
    24     Heroes         2    282   1102      Seat_01        crowds
    107    TestRun        4    382   1103      Bunkers_01     glass
    21     Cleaning       1    172   1101      Plain_02       many
    110    LostKeys       6    184   1101      BlackGrass_01  glass
    86     Maps           2    362   1103      Lake_01        thaw
    48     Letters        1    262   1102      Mast_01        escape
    32     OpenHouse      2    562   1105      Bunkers_01     crowds
    75     Friends        2    372   1103      ColdCamp_01    fires
    87     Tournament     1    462   1104      Stones_01      giants
    49     NightSchool    1    174   1101      Night_01       dark
    94     LostFound      1    662   1106      Cargo_01       pairs
    95     Bridge         2    564   1105      RopeBridge_01  landing
    78     Feast          3    464   1104      ColdCamp_01    many
    96     Quiet          2    264   1102      Clouds_01      sleep
    124    Seedlings      2    664   1106      Lake_01        tide
    97     Kites          3    762   1107      Wings_01       escape
    126    Weeds          2    466   1104      Plain_02       endless
    135    Hiccups        6    764   1107      Night_01       speech
    98     Moving         2    566   1105      Stones_01      giants
    81     Trials         3    862   1108      Seat_01        crowds
    99     Inventors      3    472   1104      Wires_01       towers
    128    TeaTime        2    266   1102      Bells_01       pairs
    82     Portal         3    572   1105      Glass_02       thaw
    100    Fog            2    666   1106      Harbour_02     dark
    139    Boiler         6    864   1108      Works_02       fires
    101    Books          2    962   1110      Court_02       lasting
    130    Ferry          2    766   1107      Harbour_01     reserve
    102    Stocktaking    2    366   1103      Cargo_01       endless
    132    Fishing        6    866   1108      Lake_01        many
    85     Landing        3    182   1101      Crater_01      tent
    140    Rafts          2    1062  1109      Shore_01       escape
    133    GhostBoat      6    272   1102      Bells_01       endless
    158    SurpriseParty  6    964   1110      Court_01       armour
    28     Embers         24   180   1101      Fires_01       fires
    29     Frost          15   270   1102      Winter_01      thaw
    30     Storms         3    370   1103      Clouds_01      dark
    31     Sun            17   470   1104      Plain_02       crowds
    52     Night          17   574   1105      Night_01       sleep
    55     Tides          17   671   1106      Shore_01       tide
    58     Dust           17   471   1104      Ridge_01       glass
    61     Moss           17   871   1108      BlackGrass_01  lasting
    64     Gears          17   473   1104      Works_01       endless
    67     Glass          17   374   1103      Glass_01       armour
    70     Banners        17   966   1110      Gate_01        towers
    73     Kings          17   971   1110      Court_01       reserve
]] do
    guest.form, guest.rules = "guest", {guest.rules}
    table.insert(rematches.guests, guest)
end
-- In weeks that would else have hardly a fight on every second day, an event has a second guest.
for guest in records [[
    event  name           day  from  likeThis  field          rules
    21     Cleaning       3    486   1104      Stones_01      endless
    110    LostKeys       3    395   1103      Post_01        pairs
    86     Maps           3    489   1104      Wings_01       crowds
    111    Inspection     3    492   1104      Cargo_01       glass
    97     Kites          4    886   1108      Ridge_01       dark
    125    Fireworks      6    782   1107      Works_01       thaw
    44     Harbourmaster  6    889   1108      Harbour_02     fires
    140    Rafts          4    1082  1110      Court_02       lasting
    73     Kings          27   784   1107      Night_01       many
]] do
    guest.form, guest.rules, guest.isSecond = "guest", {guest.rules}, true
    table.insert(rematches.guests, guest)
end
-- In the second year, guests come again with their event.
local guestOf = {}
for _, guest in ipairs(rematches.guests) do guestOf[guest.name] = guestOf[guest.name] or guest end
for _, week in ipairs(rematches.returning) do
    if week.guest then
        local again = {event = week.event, from = week.guest, first = week.first}
        for column, value in pairs(guestOf[week.name]) do again[column] = again[column] or value end
        table.insert(rematches.guests, again)
    end
end

-- Fights that exist only in a hero's chapter of the story (tasks.lua). day: on which the simulated player (docs/testing.md) is in this
-- chapter. The rules need no explanation, because no event tells them.
rematches.ofHeroes = {}
for fight in records [[
    name     day  from  likeThis  field          rules
    Joric    45   484   1104      Plain_02       glass
    Lysa     59   584   1105      ColdCamp_01    crowds
    Ilka     82   376   1103      RopeBridge_01  pairs
    Pia      110  684   1106      BlackGrass_01  many
    Zora     136  194   1101      Post_01        towers
    Silas    166  274   1102      Night_01       endless
    Sefa     228  774   1107      Clouds_01      giants
    Ingrid   261  974   1110      Seat_01        speech
    Okari    281  476   1104      Wires_01       many
    Nerin    312  1074  1109      Cargo_01       landing
    Mirembe  325  874   1108      Wings_01       tide
]] do
    fight.form, fight.rules = "guest", {fight.rules}
    rematches.ofHeroes[#rematches.ofHeroes + 1], rematches.ofHeroes[fight.name] = fight, fight
end

-- The numbers of a week's rematches. The great one is the last of seven, because bosses have their own music there.
local roundsOf = {duel = {1, 3, 5, 7}, trail = {3, 7}, siege = {7}, climb = {1, 2, 3, 4, 5, 6, 7}, guest = {1}}
function rematches.rounds(week) return roundsOf[week.form] end

-- Returns the id of the rematch at this place among those of the week.
function rematches.fight(week, place)
    return week.fights and week.fights[place] or shared.rematch(week.from, roundsOf[week.form][place])
end

-- The power of the best team of build/life, with the titan, at the end of each week. If players grow faster after a change, this list
-- has to follow: the calendar of `life` shows which share of its power each rematch advises.
local teams = {
    33700, 46200, 53800, 63900, 73700, 80700, 89400, 97000, 104700, 112100, 117900, 127900, 138200,
    151700, 158400, 163800, 168900, 179700, 184600, 189300, 193200, 200000, 201100, 206800, 209900, 217200,
    220200, 228400, 228900, 236900, 245700, 246100, 250800, 254600, 265400, 268500, 278200, 288700, 297700,
    300700, 315700, 315700, 316500, 317700, 337900, 338500, 340800, 345400, 348300, 357600, 358200, 358200,
}
local growthOfSecondYear = 4000  -- a week
function rematches.teamOn(day)
    if day > 7 * #teams then return teams[#teams] + growthOfSecondYear * (day - 7 * #teams) // 7 end
    local week = math.min(day // 7, #teams - 1)
    return math.floor(teams[week] + (teams[week + 1] - teams[week]) * (day / 7 - week))
end

return rematches
