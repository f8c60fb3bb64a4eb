-- What leads a new player by the hand, and the story that is told on the way.
local shared = require "shared"
require "missions"
require "tasks"

-- ---- Dialogues ----

-- Who speaks, and on which side he stands.
local speakers = {
    M = {"hero_1", "Hero.1", 1}, N = {"hero_5", "Hero.5", 2}, I = {"hero_3", "Hero.3", 2},
    T = {"hero_15", "Hero.15", 2,
},
                  H = {"husk", "Speaker.Husk", 2}, S = {"elder", "Speaker.Sage", 2}}

local lastLine = 0
local function dialogue(group, lines)
    for place = 1, #lines do
        local speaker = speakers[lines:sub(place, place)]
        lastLine = lastLine + 1
        Dialoge {
            lastLine, DialogeGroup = group, GroupID = place, Icon = speaker[1], DiaName = speaker[2],
            Location = speaker[3],
            DiaDesc = "Dialogue." .. group .. "." .. place, InTime = 300, OutTime = 200,
            DialogeEffect = speaker == speakers.S and "wave" or "na",  -- the sage speaks in a vision
        }
    end
end

-- Before and after missions, by their number; story chapters begin and end; the plain grows; somebody comes back.
for _, talk in ipairs {
    {1011, "MIM"}, {1012, "IM"}, {1051, "NM"}, {1101, "MIM"}, {1102, "NMN"},
    {2011, "IMI"}, {2051, "HMN"}, {2101, "MTM"}, {2102, "NIM"},
    {3011, "SMS"}, {3051, "NSN"}, {3101, "HSM"}, {3102, "SMN"},
    {4011, "NMT"}, {4051, "TNM"}, {4101, "MIN"}, {4102, "NMN"},
    {5011, "MSM"}, {5051, "HMH"}, {5101, "MTSM"}, {5102, "HMSM"},
    {7011, "MN"}, {7012, "NM"}, {7021, "IM"}, {7022, "MI"}, {7031, "TM"}, {7032, "MT"}, {7041, "NI"}, {7042, "IN"},
    {7051, "SM"}, {7052, "MS"},
    {10101, "IM"}, {10102, "NM"},
    {901, "IM"}, {902, "TM"}, {903, "NM"}, {910, "M"},
    {1, "MNM"}, {2, "NM"}, {3, "MI"}, {4, "MN"}, {5, "NMN"}, {6, "IM"},
} do
    dialogue(talk[1], talk[2])
end

-- ---- Videos ----

VideoAnimation {
    1, Type = "DialogueImage", FileName = "OpeningCG_01", Dialogue = {"Video.1.1", "Video.1.2", "Video.1.3"},
    StartTime = {1, 5, 9}, EndTime = {4, 8, 12},
}
VideoAnimation {
    2, Type = "DialogueImage", FileName = "NewPlayerGuide_CG_01", Dialogue = {"Video.2.1", "Video.2.2"},
    StartTime = {1, 8}, EndTime = {5, 11},
}
-- Behind the first soldiers of a barracks.
VideoAnimation {3, Type = "UnitUnlock_win", FileName = "OpeningCG_01"}

-- ---- The opening: the ship comes down ----

local function step(id, row)
    row[1] = id
    InitialGuide(row)
end

step(2001, {TypeGroup = 70001, ArchiveLocation = 1})
step(2002, {TypeGroup = 70003, DialogGroup = 1, ArchiveLocation = 1})
step(2003, {TypeGroup = 70099, ArchiveLocation = 1})

-- ---- The first minutes in the city ----

-- What a step does: a number of the guide's own list. Every building step leads to the plot, chooses the building, and
-- lets the player press the button himself.
local build, talk, button = 81022001, 2, 81021002
local steps = {
    {talk = 2},
    {build, BuildingId = 21, PromptText = "Guide.BuildMine", NeedUi = "ChooseBuilding_win"},
    {81024002, UseButton = "Build_btn", PromptText = "Guide.Build", ArchiveLocation = 1},
    {build, BuildingId = 20, PromptText = "Guide.BuildReactor", NeedUi = "ChooseBuilding_win"},
    {81024002, UseButton = "Build_btn", PromptText = "Guide.Build", ArchiveLocation = 1},
    {talk = 3},
    {build, BuildingId = 12, PromptText = "Guide.BuildBarracks", NeedUi = "ChooseBuilding_win"},
    {81024002, UseButton = "Build_btn", PromptText = "Guide.Build", ArchiveLocation = 1},
    {81021001, BuildingId = 12, PromptText = "Guide.TapBarracks"},
    {button, BuildingId = 12, UseButton = "City.Train", PromptText = "Guide.Train"},
    {81024001, UseButton = "Train_btn", PromptText = "Guide.TrainNow", ArchiveLocation = 1},
    {talk = 4},
    {81021001, BuildingId = 1, PromptText = "Guide.TapShip"},
    {button, BuildingId = 1, UseButton = "City.Upgrade", PromptText = "Guide.Upgrade"},
    {81024001, UseButton = "Upgrade_btn", PromptText = "Guide.UpgradeNow", ArchiveLocation = 1},
    {talk = 5, ArchiveLocation = 1},
}
local ids = {}
for place, row in ipairs(steps) do
    ids[place] = 100 + place
    if row.talk then
        row.GuideType, row.DialogGroup, row.talk = talk, row.talk, nil
    else
        row.TypeGroup = row[1]
    end
    row.WaitingTime = 300
    row.OpenFunction = {"na"}
    step(ids[place], row)
end

GuideType {1, CompulsionType = true, StepGroup = ids}
GuideType {2, CompulsionType = true, StepGroup = {2001, 2002, 2003}}

-- ---- Later guides run when something new opens ----

step(301, {GuideType = talk, DialogGroup = 6})
step(302, {TypeGroup = 81024001, UseButton = "Recruit_btn", PromptText = "Guide.Recruit", WaitingTime = 300})
GuideType {3, UI = "DrawCard", StepGroup = {301, 302}}
GuideType {4, UI = "DrawCard", StepGroup = {302}}
GuideType {1403, UI = "Expedition_newC", StepGroup = {1501}}
