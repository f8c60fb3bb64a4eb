-- The guides for new players, and the story that is told on the way.
local shared = require "shared"
require "missions"
require "tasks"

-- ---- Dialogues ----

-- The speakers: picture, name, and side of the screen.
local speakers = {
    M = {"hero_1", "Hero.1", 1}, N = {"hero_5", "Hero.5", 2}, I = {"hero_3", "Hero.3", 2},
    T = {"hero_15", "Hero.15", 2}, H = {"husk", "Speaker.Husk", 2}, S = {"elder", "Speaker.Sage", 2},
}

local lastLine = 0
local function dialogue(group, lines)
    for place = 1, #lines do
        local speaker = speakers[lines:sub(place, place)]
        lastLine = lastLine + 1
        Dialoge {
            lastLine, DialogeGroup = group, GroupID = place, Icon = speaker[1], DiaName = speaker[2],
            Location = speaker[3],
            DiaDesc = "Dialogue." .. group .. "." .. place, InTime = 300, OutTime = 200,
            -- The sage speaks in a vision.
            DialogeBg = speaker == speakers.S and "story_Vision" or nil,
            DialogeEffect = speaker == speakers.S and "wave" or "na",
        }
    end
end

-- Dialogues before and after missions, by their number, at the beginning and end of story chapters, when the plain
-- grows, and when a player comes back after a while.
for _, talk in ipairs {
    {1011, "MIM"}, {1012, "IM"}, {1051, "NM"}, {1101, "MIM"}, {1102, "NMN"},
    {2011, "IMI"}, {2051, "HMN"}, {2101, "MTM"}, {2102, "NIM"},
    {3011, "SMS"}, {3051, "NSN"}, {3101, "HSM"}, {3102, "SMN"},
    {4011, "NMT"}, {4051, "TNM"}, {4101, "MIN"}, {4102, "NMN"},
    {5011, "MSM"}, {5051, "HMH"}, {5101, "MTSM"}, {5102, "HMSM"},
    {7011, "MN"}, {7012, "NM"}, {7021, "IM"}, {7022, "MI"}, {7031, "TM"}, {7032, "MT"}, {7041, "NI"}, {7042, "IN"},
    {7051, "SM"}, {7052, "MS"}, {7061, "NM"}, {7062, "MN"}, {7071, "IM"}, {7072, "TI"}, {7081, "NM"}, {7082, "MN"},
    {7091, "SM"}, {7092, "MS"}, {7101, "NM"}, {7102, "NMNM"},
    {10101, "IM"}, {10102, "NM"},
    {901, "IM"}, {902, "TM"}, {903, "NM"}, {910, "M"},
    {2, "NM"}, {3, "MI"}, {4, "MN"}, {5, "NMN"}, {6, "NM"},
    {11, "IM"}, {12, "NMN"}, {13, "NM"}, {14, "IM"}, {15, "IM"}, {16, "NM"},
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
-- The film behind the window that introduces the first soldiers of a barracks.
VideoAnimation {3, Type = "UnitUnlock_win", FileName = "OpeningCG_01"}
