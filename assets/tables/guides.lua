-- The guides for new players, and the story that is told on the way.
local shared = require "shared"
require "missions"
require "tasks"

-- ---- Dialogues ----

-- The speakers: picture, name, and side of the screen.
local speakers = {
    M = {"hero_1", "Hero.1", 1}, N = {"hero_5", "Hero.5", 2}, I = {"hero_3", "Hero.3", 2},
    T = {"hero_15", "Hero.15", 2}, H = {"husk", "Speaker.Husk", 2}, S = {"elder", "Speaker.Sage", 2},
    -- These heroes join after a mission.
    E = {"hero_16", "Hero.16", 2},
    V = {"hero_13", "Hero.13", 2}, A = {"hero_21", "Hero.21", 2}, G = {"hero_20", "Hero.20", 2},
    F = {"hero_6", "Hero.6", 2}, L = {"hero_18", "Hero.18", 2}, Q = {"hero_19", "Hero.19", 2},
    -- The others speak in the chapters of the story that are about them.
    X = {"hero_2", "Hero.2", 2}, B = {"hero_4", "Hero.4", 2}, J = {"hero_7", "Hero.7", 2}, W = {"hero_8", "Hero.8", 2},
    K = {"hero_9", "Hero.9", 2}, Y = {"hero_10", "Hero.10", 2}, C = {"hero_11", "Hero.11", 2}, P = {"hero_12", "Hero.12", 2},
    Z = {"hero_14", "Hero.14", 2}, R = {"hero_17", "Hero.17", 2}, D = {"hero_22", "Hero.22", 2}, U = {"hero_23", "Hero.23", 2},
    O = {"hero_24", "Hero.24", 2}, ["1"] = {"hero_25", "Hero.25", 2},
}
-- Signs behind a speaker's letter, for the expression with which the line is said.
local expressions = {["+"] = "_glad", ["-"] = "_worried", ["!"] = "_fierce", [""] = ""}

local lastLine = 0
local function dialogue(group, lines)
    local place = 0
    for letter, sign in lines:gmatch "(%w)([-+!]?)" do
        local speaker = speakers[letter]
        place, lastLine = place + 1, lastLine + 1
        Dialoge {
            lastLine, DialogeGroup = group, GroupID = place, Icon = speaker[1] .. expressions[sign],
            DiaName = speaker[2], Location = speaker[3],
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
    {1011, "MIM!"}, {1012, "I+M"}, {1041, "MI-"}, {1051, "N-M!"}, {1061, "M-I!"}, {1071, "I-M+"}, {1081, "I+M+"},
    {1091, "IM!"}, {1092, "I-M!"}, {1101, "M-IM!"}, {1102, "N+MN-"},
    {2011, "I-MI-"}, {2012, "I-M!"}, {2021, "I-M!"}, {2022, "I+M+"}, {2031, "I-M!"}, {2041, "X-M+"}, {2042, "E-M-E+"}, {2051, "HM-N"},
    {2061, "E-M!"}, {2071, "I-M!"}, {2081, "X+M+"}, {2091, "I+M+"}, {2101, "M-TM"}, {2102, "N+IM-"},
    {3011, "SM-S"}, {3051, "NSN+"}, {3101, "HSM!"}, {3102, "SM+N+"},
    {4011, "N-M-T"}, {4051, "T-NM!"}, {4101, "M-IN!"}, {4102, "N+M+N-"},
    {5011, "MSM-"}, {5051, "HMH"}, {5101, "MTSM!"}, {5102, "HM+SM+"},
    {6511, "M-NI+"}, {6551, "HMH"}, {6552, "V-M+V+"}, {6601, "HI-M!"}, {6602, "N+M-SA-"},
    {7511, "I-TM"}, {7551, "HMH"}, {7552, "G+MG"}, {7601, "HN-M!"}, {7602, "T-M-N+"},
    {8511, "N+MS"}, {8551, "SM-S"}, {8552, "FN+"}, {8601, "HI-M!"}, {8602, "SM+N+"},
    {9511, "NM-S"}, {9551, "HMH"}, {9552, "L-M+L"}, {9601, "HM!H"}, {9602, "HM+SN+M+"},
    {10511, "N+MS"}, {10531, "HMH"}, {10532, "QMQ+"}, {10601, "HMH"}, {10602, "SMSN+M+"},
    {11511, "N+MS"}, {11551, "HMH"}, {11601, "HM!H"}, {11602, "SMN+HM+"},
    {12511, "N-MI+"}, {12551, "HMH"}, {12552, "I+M1M1+"}, {12601, "HM!"}, {12602, "HM+SN+"},
    {7011, "MN+"}, {7012, "N+M-"}, {7021, "I+"}, {7022, "M+I"}, {7031, "T"}, {7032, "M+T+"}, {7041, "N-IM!"},
    {7042, "I+N+"},
    {7051, "SM!"}, {7052, "M+S"}, {7061, "NM+"}, {7062, "M+N+"}, {7071, "I-M!"}, {7072, "T+I"}, {7081, "N-M+"},
    {7082, "MN+"},
    {7091, "SM!"}, {7092, "MS"}, {7101, "N-M+"}, {7102, "NM-N+M+"},
    {7111, "NM+"}, {7112, "N-M+"}, {7121, "HM"}, {7122, "HM+"}, {7131, "SM+"}, {7132, "I+M+"}, {7141, "N-M+"},
    {7142, "N+M+"}, {7151, "T-M!"}, {7152, "NM-N+M+"},
    {7161, "I-M"}, {7162, "N+M+"}, {7171, "TM!"}, {7172, "HM"}, {7181, "SM-"}, {7182, "SM!"}, {7191, "N-M"},
    {7192, "HM+"}, {7201, "I+M!"}, {7202, "MHM+"}, {7211, "N+M"}, {7212, "NM+N+M+"},
    {8071, "J-M"}, {8072, "J+M+J+"}, {8081, "W-M"}, {8082, "W+M+"}, {8101, "N-M"}, {8102, "Y+N+"},
    {8111, "C+MC"}, {8112, "C+MC+"}, {8031, "I-M"}, {8032, "I+M"}, {8131, "V-MV-"}, {8132, "VMV-"},
    {8211, "A-M"}, {8212, "A+M+"}, {8121, "P-M"}, {8122, "P+N+"}, {8201, "GMG+"}, {8202, "G+MG+"},
    {8141, "Z-MZ"}, {8142, "Z+MZ+"}, {8161, "EME"}, {8162, "E+ME"}, {8041, "B-N"}, {8042, "BNB-"},
    {8181, "N-M"}, {8182, "L-ML+"}, {8151, "TMT"}, {8152, "T+MT+"}, {8221, "D-M"}, {8222, "D+MD"},
    {8061, "F-N"}, {8062, "F+N+"}, {8171, "R-MR"}, {8172, "R+MR+"}, {8231, "UMU+"}, {8232, "U+MU"},
    {8241, "O-MO-"}, {8242, "O+MO"}, {8091, "K-M"}, {8092, "K+MK-"}, {8021, "X-MX+"}, {8022, "X+MX"},
    {8191, "Q-M"}, {8192, "Q+N+"}, {8051, "N-MN-"}, {8052, "N+MN+"}, {8011, "N-MN"}, {8012, "N+M1-M+"},
    {8301, "N+MN"}, {8302, "I+M"},
    {8311, "I-M"}, {8312, "HMH"}, {8321, "SM"}, {8322, "HMHN+"}, {8331, "NMN"}, {8332, "N+M+"},
    {8341, "T-MT"}, {8342, "T+MT+"}, {8351, "NM"}, {8352, "N+MN+M+"},
    {10101, "I+M"}, {10102, "N-M!"},
    {903, "N+M+"}, {910, "N+"},
    {1981, "I+MI+"}, {1991, "I-M+"}, {1901, "I+M"},
    {2, "N+M"}, {3, "M-I!"}, {4, "M+N"}, {6, "N-M!"},
    {11, "I-M!"}, {12, "N-M!N+"}, {13, "N+M+"}, {14, "IM!N+"}, {16, "N+M+"},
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
VideoAnimation {
    5, Type = "DialogueImage", FileName = "CityLights", Dialogue = {"Video.5.1", "Video.5.2", "Video.5.3"},
    StartTime = {1, 6, 10}, EndTime = {4, 9, 12},
}
-- After the second night.
VideoAnimation {
    6, Type = "DialogueImage", FileName = "SecondMorning", Dialogue = {"Video.6.1", "Video.6.2", "Video.6.3"},
    StartTime = {1, 5, 8}, EndTime = {4, 7, 10},
}
-- Once the titan's hangar has been opened.
VideoAnimation {
    7, Type = "DialogueImage", FileName = "TitanWakes", Dialogue = {"Video.7.1", "Video.7.2", "Video.7.3"},
    StartTime = {1, 5, 8}, EndTime = {4, 7, 10},
}
-- After a year.
VideoAnimation {
    4, Type = "DialogueImage", FileName = "OneYear", Dialogue = {"Video.4.1", "Video.4.2", "Video.4.3"},
    StartTime = {1, 5, 9}, EndTime = {4, 8, 12},
}
-- The film behind the window that introduces the first soldiers of a barracks.
VideoAnimation {3, Type = "UnitUnlock_win", FileName = "OpeningCG_01"}
