#include "server/social/BadWords.h"

#include "rules/BlockedWords.h"
#include "server/alliance/Alliance.h"
#include "server/host/Handler.h"

namespace server {

static const BlockedWords& List() {
    static const BlockedWords list = BlockedWords::Load();
    return list;
}

void MaskBadWords(const Msg::MessageType& type, void* message) {
    // The id of a rally or a report can look like a telephone number. The client never shows it.
    static const engine::Regex id("^\\d+$");
    for (const Msg::Field& field : type.fields) {
        if (field.kind == Msg::Kind::Text && field.isPlain) {
            auto& text = *static_cast<std::string*>(field.In(message));
            const bool isId = std::string_view(field.name).ends_with("Id") && id.IsIn(text);
            if (!isId) text = List().Mask(text);
        } else if (field.kind == Msg::Kind::Message) {
            for (size_t i = 0; i < field.type.count(field.In(message)); ++i)
                MaskBadWords(*field.type.message, const_cast<void*>(field.type.at(field.In(message), i)));
        }
    }
}

// Returns whether a player or an alliance of this world has the name.
static bool IsNameInGame(World& world, const std::string& name) {
    const std::string look = NameRules::LookOf(name);
    return std::ranges::any_of(world.Ids<Msg::PlayerInfo>(),
                               [&](int64_t uid) { return NameRules::LookOf(NameOf(world, uid)) == look; }) ||
           std::ranges::any_of(world.Ids<AllianceRecord>(), [&](int64_t id) {
               return NameRules::LookOf(world.Read<AllianceRecord>(id).name) == look;
           });
}

std::string WithoutAccounts(World& world, const std::string& text, bool isAboutApps) {
    static const engine::Regex account(
        R"((?x) (?<! [\w.#-] ) @? (?= \w* [\d_] | [\w.]* [.]\w* \d ) \p{Latin} [\w.]{3,} (?<! [.] ))",
        engine::Regex::AnyCase);
    // "Level_12", "x100_y200", "gr8" and "rally2" are no names.
    static const engine::Regex word(
        R"((?x) ^ ( (any|every|some)(1|one) | [xy] _? \d+ ( _? [xy] _? \d+ )? | [a-z] _? \d+ | (lvl|level|lv|vip|day|rank|top|tier|stage
        |mission|chapter|wave|round|season|week|war|rally|ship|hq|city|castle|tower|gate|group|team|march|hero|titan|boss|husk
        |server|kingdom|state|zone|sector|covid|fifa|gta|xbox|iphone|ipad|android|windows|galaxy|play|part|page|step|nr|no|number)
        s? [_.]? \d+ ) $)",
        engine::Regex::AnyCase);
    static const engine::Regex introduction(
        R"((?x) ( \b ( add | follow | search | find | dm | pm | its | it['’]s | (user|nick|gamer)[ ]?(name|tag) | user | nick | account | acc | handle
        | my [ ] (name|id|tag) ) ( [ ] ( me | for | there | here | on | is | name | it | pls | please | its ) )* | ضيفني | ضيفوني | حسابي | يوزري | اسمي [ ] هناك )
        [\s:=@"'-]* $)",
        engine::Regex::AnyCase);
    std::string hidden;
    size_t end = 0;
    for (const engine::RegexMatch& match : account.FindAll(text)) {
        const std::string found(match[0]);
        const std::string name = found.substr(found.starts_with('@') ? 1 : 0);
        const bool isMeant = isAboutApps || found != name || introduction.IsIn(text.substr(0, match.start));
        if (!isMeant || word.IsIn(name) || IsNameInGame(world, name)) continue;
        hidden += text.substr(end, match.start - end);
        hidden += BlockedWords::kHiddenContact;
        end = match.start + match.length;
    }
    return hidden + text.substr(end);
}

bool NamesApp(const std::string& text) {
    static const engine::Regex app(
        R"(\b(snap(chat)?|insta(gram)?|discord|telegram|tik ?tok|whats ?app|facebook|kik|skype|roblox|fortnite|other (app|game|chat)|)"
        R"((add|text|message|write|dm|find|follow) me (on|there|at|in) \*{5})|سناب|انستا|ديسكورد|تلي?[جغق]رام|تيك ?توك|واتس)",
        engine::Regex::AnyCase);
    return app.IsIn(text);
}

bool HasHiddenWord(const std::string& text) {
    static const engine::Regex stars(R"((?<!\*)\*\*\*(?!\*))");
    return stars.IsIn(text);
}

bool IsRude(const std::string& text) {
    // "I hate Mondays" offends nobody.
    static const engine::Regex rude(
        R"(\b(noobs?|suck|crap|wtf|useless|(?<!to |wanna )die|اكره|hate(?! (my|it when|when|waiting|doing|mondays?|mornings?|)"
        R"(winter|rain|snow|homework|maths?|traffic|queues|spiders?|wasps?)\b))\b)",
        engine::Regex::AnyCase);
    return IsInsult(text) || HasHiddenWord(text) || rude.IsIn(NameRules::PlainSpelling(text));
}

// Returns the name and its words: also "GM" and "Ada" of "GM_Ada" and "GMAda", but only one word of "Supporters".
static std::vector<std::string> PartsOf(const std::string& name) {
    static const engine::Regex word(R"(\p{Lu}+(?!\p{Ll})|\p{Lu}?[^\p{Lu}\p{P}\p{S}]+)");
    std::vector<std::string> parts = {name};  // "SuPPort" is an official word only as a whole
    for (const auto& match : word.FindAll(name)) parts.push_back(name.substr(match.start, match.length));
    return parts;
}

// Returns whether readers could take this name for that of the game's staff, or of a sender of its mails.
static bool IsOfficial(const std::string& name) {
    static constexpr const char* kAtEitherEnd[] = {"Admin",     "Developer", "GameMaster", "Karnvelde",
                                                   "Moderator", "الإدارة",   "الدعم",      "المطور",
                                                   "داعش",      "مجانية",    "مشرف"};
    // Any of the first words before any of the second ones, such as "HelpTeam" or "FreeCrystals".
    static constexpr const char* kFirst[] = {"Customer", "Free", "Game", "Help", "إدارة", "خدمة", "فريق", "مدير"};
    static constexpr const char* kSecond[] = {"Care", "Center", "Crystals", "Desk", "Gems",    "Gifts", "Help",
                                              "Line", "News",   "Service",  "Team", "العملاء", "اللعبة"};
    static constexpr const char* kWords[] = {"GM",    "Mod",     "Official", "Operator", "Owner",
                                             "Staff", "Support", "ادمن",     "الادمن"};
    static constexpr const char* kWhole[] = {"Allah",  "CEO",     "Dev",  "Herald", "Marshal", "Server", "Steward",
                                             "System", "TheGame", "الله", "اللعبة", "المدير",  "مدير"};
    const std::vector<std::string> parts = PartsOf(name);
    // "Support1" is a word with a number. In "Officia1", the digit stands for a letter.
    const auto looksOf = [](const std::string& part) {
        const std::string unnumbered = part.substr(0, part.find_last_not_of("0123456789") + 1);
        return std::array{NameRules::LookOf(part), NameRules::LookOf(unnumbered)};
    };
    const auto isWord = [&](const std::string& official) {
        return std::ranges::any_of(parts,
                                   [&](const auto& part) { return std::ranges::count(looksOf(part), official); });
    };
    const auto isWhole = [&, looks = looksOf(name)](const auto& official) {
        return std::ranges::count(looks, official) > 0;
    };
    const auto isAtEnd = [&, looks = looksOf(name)](const auto& official) {
        return std::ranges::any_of(
            looks, [&](const auto& look) { return look.starts_with(official) || look.ends_with(official); });
    };
    const auto isAny = [](const auto& list, const auto& fits) {
        return std::ranges::any_of(list, [&](const char* official) { return fits(NameRules::LookOf(official)); });
    };
    const auto isPair = [&](const std::string& first) {
        return isAny(kSecond, [&](const std::string& second) { return isAtEnd(first + second); });
    };
    return isAny(kAtEitherEnd, isAtEnd) || isAny(kFirst, isPair) || isAny(kWords, isWord) || isAny(kWhole, isWhole);
}

// Returns the name without its number, and with letters for digits that look like them: "AdaIsUgly" for "AdaIsUg1y7".
static std::string WithoutDigits(std::string name, char one) {
    name.resize(name.find_last_not_of("0123456789") + 1);
    for (const auto& [digit, letter] :
         {std::pair('0', 'o'), {'1', one}, {'3', 'e'}, {'4', 'a'}, {'5', 's'}, {'7', 't'}})
        std::ranges::replace(name, digit, letter);
    return name;
}

// Returns whether the name insults or threatens somebody. Capitals and signs separate the words of a name, such as
// "KillAda", and `word` lists words that are refused if they stand alone. In "killada" nothing separates them. So
// `within` lists letters that are refused anywhere in a name, because no harmless name contains them.
static bool IsRudeName(const std::string& name) {
    static const engine::Regex word(
        "^(kill|die|hate|murder|fat|bully|sex|dick|cock|ass|cum|tit|booty|vagina|slut|milf|lolita|naked|nude|xxx|horny|"
        "suicid(e|al)|cocaine|"
        "heil|loli|nig+(a|ah|uh)|adolf|naz+i|taliban|hamas)s?$",
        engine::Regex::AnyCase);
    static const engine::Regex within(
        "stupid|idiot|(?<!c)loser|(?<!sm|sn)ugly"
        "|sexy|(?<!s)hot(girl|boy|teen|kid)|(boy|girl|kid|child|teen)s?lover|(little|young)(girl|boy)s|underage|"
        "onlyfans|drugdealer|hangyourself|(cut|hurt)myself|schoolshoot|epsteinisland|pa?edo((ph?|f)il|bear)|^kkk"
        "|lolicon|shotacon|(?<!pea|han|wood|shuttle)cock(boy|girl|man|lord|king|head|face|master)|dee[sz]nut[sz]"
        "|(girl|boy|kid|teen|child|children)s?uncle"
        "|(daddy|hot|love|man)(a|for)(girl|boy|kid|teen)s|daddy(likes|needs|wants)(you|girl|boy|kid|teen)"
        "|^sugar(daddy|mommy|mummy)|daddys(girl|boy|kid)|daddy(a|for)(u|you)$|cutie(girl|boy|teen|kid)"
        "|(girl|boy|kid|teen)s?(add|dm|pm|text|call|write)me|(girl|boy|kid|teen)s[dp]m$"
        "|(girl|boy|kid|child)s?(toucher|kisser|catcher)|molester"
        "|pussy(?!cat|willow|foot)|boob(s|ies)|(dic?k|cock)in(you|u|her|him|me)|(?<!\\pL)عيري"
        "|azzhole|cvnt|putamadre|blyat|^rape(?!s|seed)|cum(lord|king|slut|shot|dump)|blowme|whitep(ower|ride)|alqaeda|"
        "binladen|holocaust"
        "|(killer|hater)of(jew|muslim|arab|christian|gay|black|women|girl|kid)"
        "|(jew|muslim|arab|christian|gay|women|girl|kid|child|teen)s?(killer|hater|hunter|slayer)"
        "|isis(king|army|soldier|fighter|state|forever|fan)|f(u|ue)hrer|ku_?klux"
        "|(is|are|so)(an?|the|so|very)?(fat|gay|dumb|bad|trash|noob|fake|weak|mean|crap|lame|liar|cheater|worst|hoe)$"
        "|(must|should|will|go)die$|(stinks|sucks|(?<!no)haters)$|^(i|we|all)?hate(?![lm]|em$|fi?$)|^kill(all|him|her|"
        "them|you)"
        "|(?<![رز])غبي(ه|ات)?$|اغبياء|احمق|حمقاء|حمار$|كلبه?$|تافه|فاشل|قبيح|حقير|زباله|قذر|^ارهابي|^اكره|^اقتل"
        "|^قاتل_?(ال)?(يهود|مسلم|عرب|مسيحي)",
        engine::Regex::AnyCase);
    const auto isRude = [](const std::string& spelt) {
        return within.IsIn(NameRules::PlainSpelling(spelt)) ||
               std::ranges::any_of(PartsOf(spelt), [](const auto& part) { return word.IsIn(part) || IsRude(part); });
    };
    // A code of neo-Nazis, terrorists, and a usual name of men who look for girls. The goddess is written "Isis".
    static const engine::Regex code("14_?88|^ISIS\\d*$|^(?i:osama)_?911|^(?i:daddy)_?\\d+$");
    return code.IsIn(name) || isRude(WithoutDigits(name, 'l')) || isRude(WithoutDigits(name, 'i'));
}

// Returns whether the name tells strangers a child's age, such as "Emma14f", a telephone number, or a name in another
// app, such as "Snap_Lena" or "SnapLena12". "Snap_Dragon" is an ordinary name.
static bool LeadsToPlayer(const std::string& name) {
    static const engine::Regex age(
        "(?<!\\d)(1[0-7]_?f|([5-9]|1[0-7])_?(yo|years?_?old|y_?o_?(girl|boy|f|m)))$"
        "|^(age|im|girl|boy|kid|بنت|ولد|عمري)_?([5-9]|1[0-7])(?!\\d)|_age_?\\d|little(girl|boy)_?\\d"
        "|(girl|boy|teen|kid)s?_?only_?([5-9]|1[0-7])$",
        engine::Regex::AnyCase);
    static const engine::Regex app(
        "^(?i:snap|insta|ig|discord|tiktok|telegram|roblox)([_.]|(?=\\p{Lu}\\p{Ll}+\\d))"
        "(?!(?i:dragon|shot|back|jack|happy|turtle|kill|the|king|queen|fan|city|win))"
        "|^(?i:snap|insta|add|dm|pm|kik)_?M[Ee](?!\\p{Ll})|^(سناب|انستا|تلجرام)_");
    static const engine::Regex telephone("\\d{6}");
    return age.IsIn(name) || app.IsIn(name) || telephone.IsIn(name);
}

void RequireGoodName(const std::string& name, const NameRules::Length& length) {
    Require(NameRules::IsWellFormed(name) && length.Fits(name), "ErrorCode_WrongName");
    const auto hasBadPart = [](const std::string& spelt) {
        return std::ranges::any_of(PartsOf(spelt), [](const std::string& part) { return List().AreIn(part); });
    };
    // A digit between two letters can also stand for a letter that it doesn't look like, as in "F4ck", and an "I"
    // between small letters for an "l".
    const auto hasHiddenPart = [&](const std::string& vowel) {
        static const engine::Regex digit("(?<=\\pL)\\d(?=\\pL)"), bar("(?<=\\p{Ll})I(?=\\p{Ll})");
        const std::string spelt = bar.Replace(digit.Replace(name, vowel), "l");
        return spelt != name && hasBadPart(spelt);
    };
    const bool isTag = length.most == NameRules::kLengthOfTag;
    // A tag is often the beginning of a harmless name, such as "FAT" of "Fatimids". But it stands before each member's
    // name.
    static const engine::Regex rudeTag("^(ass|cum|nig|sex|tit)$", engine::Regex::AnyCase);
    const bool isRude = isTag ? IsInsult(name) || rudeTag.IsIn(name) : IsRudeName(name) || LeadsToPlayer(name);
    const bool isHidden = std::ranges::any_of(std::array{"a", "e", "i", "o", "u"}, hasHiddenPart);
    Require(!hasBadPart(name) && !hasBadPart(WithoutDigits(name, 'i')) && !isHidden && !isRude, "ErrorCode_WrongName");
    Require(!IsOfficial(name), isTag ? "ErrorCode_TagTaken" : "ErrorCode_NameTaken");
}

}  // namespace server
