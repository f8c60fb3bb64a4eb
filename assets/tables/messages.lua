-- Messages to the player: mail, reports, news that run over the screen, refusals, and faces for the chat.
local items = require "items"

-- ---- Mail of the game itself ----

-- The server attaches a `gift` only to the mail 1001; for other mails, give it to SendSystemMail.
local function mail(id, gift)
    local text = "SystemMail." .. id
    local sender = ({[2] = "SystemMail.Marshal", [3] = "SystemMail.Herald"})[id // 1000] or "SystemMail.Steward"
    SystemMailNew {
        id, Title = text, Subheading = sender, Main = text .. ".Text", EnclosureId = gift and items.list(gift),
        EnclosureNum = gift and items.counts(gift), ImmediateUse = gift ~= nil, MailMap = "Mail_bg_System",
    }
end
mail(1001, "crystals*100")
for id in ([[
    1002 1003 1004 1005 1006 1007 1008 1009 1010 1011 1101 1102 1106 1111 1112 1113 1114 1120 1121 2101 2102 2103 2104 2105 2201 2202 2203 2204 2301
    2302 2303 2401 2403 2501 2502 2503 2601 2602 3001 3002 3003 3004 3005 3006 3008 4001 4005 4007 4010 9999
]]):gmatch "%d+" do
    mail(tonumber(id))
end

-- ---- Reports ----

-- Kinds of reports: 101 to 114 battles, 201 to 207 husks, 301 to 306 the alliance; 1 and 6 to 9 are lines of a battle
-- report.
for _, range in ipairs {{1, 1}, {6, 9}, {101, 114}, {201, 207}, {301, 306}} do
    for id = range[1], range[2] do
        Wildcard {id, ContentKey = "Report." .. id, MsgKey = id > 100 and "Report." .. id .. ".Text" or nil}
    end
end

-- ---- News over the screen ----

for _, notice in ipairs {{101, 3}, {102, 3}, {201, 2}, {202, 2}, {203, 2}, {204, 1}, {205, 2}, {301, 1}, {302, 2}, {303, 1}, {304, 1}, {305, 1},
                          {311, 1}, {312, 1}, {313, 1}, {314, 1}, {315, 1}, {320, 1}} do
    NoticeInfo {
        notice[1], priority = notice[2], Channel = {1}, Num = 1, Interval = 10, Contents = "News." .. notice[1],
    }
end

-- ---- Refusals of the server ----

-- Adds refusals with numbers from `first` on. The server finds the number by the text. kind: 1 shows a notice, 2 a
-- popup.
local function prompts(first, kind, names)
    local code = first
    for name in names:gmatch "%S+" do
        ServerPrompt {code, Type = kind, Desc = "ErrorCode_" .. name}
        code = code + 1
    end
end
-- Refusals of any request: no reason given, out of order, unknown to the server, a fault of the server.
for code, name in ipairs {"UnknownError", "Busy", "NotOpen", "UnknownError"} do
    ServerPrompt {code, Type = 1, Desc = "ErrorCode_" .. name}
end
prompts(1001, 1, [[
    UnknownError Busy TooEarly NoMoney NoResource NoItem NoSuchThing AlreadyDone LimitReached NotOpen WrongName
    NameTaken BadWords NoStamina LevelTooLow VipTooLow TooMany WasLongAgo
]])
prompts(1101, 1, [[
    NeedsBuilding NoJob PlotTaken QueueFull TypeLocked WrongPlot TopLevel NotEnoughTroops NothingWounded
    NotResearched
]])
prompts(1201, 1, [[
    NoMarch MarchIsFull TargetGone TargetProtected TooFar AlreadyThere MonsterTooStrong PlaceTaken
    NothingFound TargetIsFriend GarrisonIsFull NeedsRally LeadsRally InRally AtWar
]])
prompts(1301, 1, [[
    NoHero HeroIsBusy NoShards HeroAtTop MissionLocked NoAttempts TitanIsTired
]])
prompts(1401, 1, "NoSuchPlayer ReportIsGone Silenced NoAnswerYet TooNew SaidAlready WritesMuch")
prompts(1501, 1, [[
    AllianceNotExsit AllianceIsFull NotInAlliance AlreadyInAlliance NoRight TagTaken NotEnoughFunds
    NotEnoughHonor AlreadyHelped RallyIsFull RallyIsGone NobodyAlone HasAlliance HasLeft HasDeclined
]])
ServerPrompt {1601, Type = 1, Desc = "ErrorCode_NotApplied"}
prompts(1581, 1, "ForeignLand NotOwnLand")
ServerPrompt {1563, Type = 1, Desc = "ErrorCode_JoinLater"}
for code, name in pairs {[1701] = "NoCode", [1702] = "CodeUsed", [1703] = "CodeOld", [1704] = "ActCodeLimit"} do
    ServerPrompt {code, Type = 1, Desc = "ErrorCode_" .. name}
end
ServerPrompt {1801, Type = 2, Desc = "Tips.ServerMaintenance"}
ServerPrompt {1802, Type = 1, Desc = "Tips.TransferLevelExceed"}
ServerPrompt {1803, Type = 1, Desc = "Tips.TransferTimeLow"}
ServerPrompt {1804, Type = 1, Desc = "Tips.TransferAllianceLimit"}
ServerPrompt {1805, Type = 2, Desc = "ErrorCode_ServerIsFull"}
ServerPrompt {1806, Type = 2, Desc = "Tips.NewTables"}
ServerPrompt {1807, Type = 2, Desc = "ErrorCode_PlayerIsDamaged"}
-- Used by the client itself if the connection breaks before the response.
ServerPrompt {100001, Type = 1, Desc = "Tips.ErrorTypeWeb"}

-- ---- Faces ----

local faces = {
    "Smile", "Laugh", "Wink", "Sad", "Angry", "Surprised", "Sleepy", "Heart", "Thumb", "Husk", "Star", "Fire",
}
for id, name in ipairs(faces) do
    Emoji {
        id, Name = "Emoji." .. name, Icon = "emoji_" .. name, IconAtlas = "emoji", Wide = 48, High = 48,
        Emojikey = "[" .. name:lower() .. "]", AnimationFps = name == "Wink" and 2 or 0,
        EmojiSprites = name == "Wink" and {"emoji_Wink", "emoji_Smile"} or {"emoji_" .. name},
    }
end
