-- Everything about the player: levels, pictures, privileges, and explanations.
local shared = require "shared"
local items = require "items"
require "heroes"
local nice = shared.nice

-- ---- Levels ----

-- A player who comes each day has level 60 after two months. The levels after it come every one to three weeks until the end of the
-- first year, and bring the last points for talents (technology.lua).
local quick, top = 60, 79
local total = 0
for level = 1, top do
    local need = nice(60 * math.max(level - 1, 1) ^ 2)  -- the first husks bring the second level
    if level > quick then need = 1000000 + 100000 * (level - quick) end
    local pack, count = "1k", level
    if level >= 30 then pack, count = "50k", level // 10 elseif level >= 10 then pack, count = "10k", level // 5 end
    local reward = string.format("metal_%s*%d energy_%s*%d", pack, count, pack, count)
    if level % 5 == 0 then
        reward = reward .. " crystals*" .. level * 4 .. (level < 30 and " speed_1h" or " shard_5*" .. level // 5)
    end
    if level > quick then reward = reward .. " gear_1501*15 gear_1502*15 gear_1503*15 gear_1504*15" end
    PlayerLevel {
        level, NeedExp = need, TotalExp = total, Power = nice(50 * level ^ 1.5), Reward = items.pairs(reward),
        TotalTalent = level - 1,
    }
    total = total + need
end

-- ---- VIP ----

-- For each VIP level: the points that it needs, its privileges, and its daily gift. Each level keeps the privileges of
-- the levels before.
local privileges, points = {}, 0
for level, vip in ipairs {
    {0, {[3101] = 200, [4801] = 2, [4802] = 1}, "speed_5m*2 metal_1k*2"},
    {200, {[1130] = 300, [4801] = 3}, "speed_15m metal_5k"},
    {400, {[4301] = 360, [3201] = 300}, "speed_15m*2 metal_5k energy_5k"},
    {900, {[4801] = 4, [4802] = 2, [2401] = 300}, "speed_15m*2 mission_10 metal_10k"},
    {2000, {[3002] = 2, [3101] = 1000, [4301] = 480}, "speed_1h mission_10 metal_10k energy_10k"},
    {4500, {[3001] = 1, [4801] = 6}, "speed_1h ticket mission_10 metal_10k*2"},
    {8000, {[1130] = 1000, [4802] = 3, [1201] = 1000}, "speed_1h*2 ticket mission_10*2"},
    {14000, {[4301] = 720, [7201] = 500}, "speed_1h*2 ticket*2 crystals*20"},
    {30000, {[3201] = 1500, [4801] = 10, [4802] = 5}, "speed_3h ticket*2 crystals*30"},
    {60000, {[3101] = 2000, [7203] = 1000, [4301] = 1200}, "speed_3h golden_ticket crystals*50"},
    -- For crystals of the second half of the year.
    {70000, {[1130] = 1500, [2401] = 1000}, "speed_3h*2 golden_ticket crystals*60"},
    {90000, {[3101] = 2500, [7201] = 1000}, "speed_3h*2 golden_ticket hero_exp_4*2 crystals*70"},
    {120000, {[3201] = 2500, [7203] = 2000}, "speed_8h golden_ticket*2 hero_exp_4*3 crystals*80"},
} do
    for effect, value in pairs(vip[2]) do privileges[effect] = value end
    local effects = {}
    for _, effect in ipairs {3002, 3001, 3101, 3201, 1130, 1201, 2401, 4301, 4801, 4802, 7201, 7203} do
        if privileges[effect] then table.insert(effects, {effect, privileges[effect]}) end
    end
    points = points + vip[1]
    Vip {
        level, NeedExp = vip[1], TotalExp = points, Effect = effects, RechargeGiftId = 1200 + level,
        VIPDailyGiftBag = items.pairs(vip[3]),
    }
end

-- ---- Pictures ----

for id = 1, 6 do HeadIcon {id, HeadIconName = "Head_" .. id, DefaultUnLock = true, Display = true} end
HeadIcon {7, HeadIconName = "Head_vip", HeadName = "Head.Vip", UnLockVipLevel = 6, Display = true}
HeadIcon {8, HeadIconName = "Head_subscriber", HeadName = "Head.Subscriber", Display = true, SubscribeUse = true}
HeadIcon {99, HeadIconName = "Head_system"}
HeadIcon {4001027, HeadIconName = "Head_husk"}  -- the garrison of a castle
for bot = 1, 24 do HeadIcon {200 + bot, HeadIconName = "Head_bot_" .. bot, HeadName = "Head.Bot"} end  -- nobody can choose these
for hero = 1, 24 do
    HeadIcon {
        100 + hero, HeadIconName = "Head_hero_" .. hero, UnLockHeroIcon = 20000 + hero, HeadName = "Hero." .. hero,
        Display = true,
    }
end

-- ---- Names of simulated neighbours: one of the first two lists, put together; and names of their alliances ----

-- The numbers of first names and alliances share no factor, so that members of an alliance have different first names.
local names = {
    "Ada Brin Cato Dara Egon Faye Gero Hila Ivo Jora Kian Lene Milo Nora Orin Pola Quin Rhea Sten Tova Udo Vera Wim Yara Zeno",
    "Frost Storm Vale Stone Reed Flint Marsh Thorn Dusk Ridge",
    "NovaGuard PolarWatch RedComet OrionPact WolfPack EmberClan TidalOrder ZenithCircle",
}
local nameId = 0
for type, list in ipairs(names) do
    for name in list:gmatch "%a+" do
        nameId = nameId + 1
        AIRandomName {nameId, Type = type, Name = name}
    end
end

-- ---- Languages and settings ----

LanguageSet {1, Type = 1, Name = "Language.en", Code = "en"}
LanguageSet {2, Type = 1, Name = "Language.ar", Code = "ar"}

for _, button in ipairs {{1, "General"}, {2, "Notices"}, {3, "Language"}, {4, "Account"}, {5, "Code"}, {6, "Blocked"},
                         {8, "Pictures"}, {9, "Help"}} do
    SystemSet {button[1], Icon = "settings_" .. button[2], Name = "Settings." .. button[2]}
end

-- ---- Explanations ----

-- Explanations of words in the windows: attributes, duties of heroes, kinds of troops.
for id, topic in ipairs {"Strength", "Agility", "Intellect", "Tenacity", "Attack", "Defence", "Health", "Critical",
                         "CriticalDamage", "Power", "Load", "Speed"} do
    Tips {id, Content = "Explain." .. topic, Title = "Explain." .. topic .. ".Title"}
end
Tips {40, Content = "Explain.LevelCap", Title = "Explain.LevelCap.Title"}
Tips {41, Type = 1, Content = "Explain.Gear", Title = "na"}  -- has no title
for duty = 1, 4 do Tips {20 + duty, Content = "Explain.Duty" .. duty, Title = "Attribute_Base" .. duty} end
for kind, name in ipairs {"Lancer", "Sage", "Marksman", "Walker", "Drone"} do
    Tips {30 + kind, Content = "Troop." .. name .. ".Des", Title = "Troop." .. name}
end

for _, page in ipairs {
    {1, "Hospital"}, {2, "Strategy"}, {3, "AllianceTechnology"}, {4, "AllianceShop"}, {5, "AllianceStock"},
    {7, "Depot"},
    {8, "Territory"}, {10, "AllianceHelp"}, {12, "AllianceGifts"}, {13, "Rights"}, {14, "Flag"}, {15, "Training"},
    {17, "Contests"}, {18, "Reinforcements"}, {19, "Favourites"}, {24, "Contacts"}, {25, "Buffs"}, {27, "Vip"},
    {28, "Rankings"}, {29, "SignIn"}, {31, "Tasks"}, {33, "Gathering"}, {35, "Rampart"}, {36, "Rally"}, {37, "Battle"},
    {38, "RallyBattle"}, {40, "Reports"}, {42, "JoinAlliance"}, {44, "SuperMines"}, {45, "Monsters"}, {46, "Mines"},
    {47, "Scouting"}, {48, "Buildings"}, {49, "RallyTime"}, {52, "Castles"}, {58, "Missions"}, {59, "Stars"},
} do
    Help {page[1], Title = "Help." .. page[2], HelpIcon = "help_" .. page[2], Desc = "Help." .. page[2] .. ".Text"}
end

return {top = top}
