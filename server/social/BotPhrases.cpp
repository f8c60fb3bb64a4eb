#include "server/social/BotPhrases.h"

#include "engine/content/Assets.h"
#include "engine/data/Regex.h"
#include "rules/AllianceRules.h"
#include "rules/BlockedWords.h"
#include "rules/Weekday.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/events/activities/Activities.h"
#include "server/host/Phrases.h"
#include "server/social/BadWords.h"
#include "server/social/ForeignWords.h"
#include "server/social/Meanings.h"
#include "server/social/PlainWords.h"
#include "server/social/TextClassifier.h"

namespace server {

// When the player last wrote in plain words that somebody is in danger. `isGuess` means that bots weren't sure, and
// have only asked whether the player is all right. `isAnswered` means that the player has written another line since
// then, or after a plain cry, has said that all is well. If the cry isn't plain, some harmless lines end it, which
// `harmless` counts. `over` is when a cry last ended.
struct LastCry {
    int64_t time = 0;
    bool isGuess = false, isAnswered = false, isPlain = false;
    int64_t occasion = 0, over = 0;
    int harmless = 0;
    BOUND_RECORD(LastCry)
};
BIND(LastCry, time, isGuess, isAnswered, isPlain, occasion, over, harmless)

// When the player last said that a cry for help was a joke or nothing, and what the cry was about.
struct LastDenial {
    int64_t time = 0, occasion = 0;
    BOUND_RECORD(LastDenial)
};
BIND(LastDenial, time, occasion)

// When the player last told of a loss, an illness or sorrow. `isDeath` means that somebody has died, and
// `isAside`, that the player has written of something else since then.
struct LastBadNews {
    int64_t time = 0;
    bool isDeath = false, isAside = false;
    BOUND_RECORD(LastBadNews)
};
BIND(LastBadNews, time, isDeath, isAside)

// When the player last told of being insulted, tricked or lured, or of pictures that somebody spreads. `isAside` means
// that the player has written about the game since then.
struct LastCulprit {
    int64_t time = 0, occasion = 0;
    bool isAside = false;
    BOUND_RECORD(LastCulprit)
};
BIND(LastCulprit, time, occasion, isAside)

// When the player last told of a trouble outside of the game, such as the end of a love, and what bots answer to it.
struct LastTrouble {
    int64_t time = 0, occasion = 0;
    BOUND_RECORD(LastTrouble)
};
BIND(LastTrouble, time, occasion)

namespace {

// The memory of a player's lines in one conversation: LastCry, LastDenial, LastBadNews, LastCulprit and LastTrouble.
// Bots must not use it in another conversation, where other players may read the answer.
class TalkMemory {
public:
    // `place` is the id of the chat's history, or the uid of the bot that gets the player's letters.
    TalkMemory(const Player& player, int64_t place) : world_(player.world), id_(place << 32 | player.uid) {}
    template <class T>
    T& Get() const {
        return world_.Get<T>(id_);
    }
    template <class T>
    const T& Read() const {
        return world_.Read<T>(id_);
    }

private:
    World& world_;
    int64_t id_;  // ids of players and chats are smaller than 2^31
};

enum Kind {
    kEvent,    // something that has happened; all other kinds are about texts
    kAnswer,   // friendly phrases
    kChatter,  // like kAnswer, but bots leave these texts to people if any are there
    kForBots,  // like kAnswer, but bots also reply while other human players are there
    kComfort,  // like kForBots, but the author is sad or hurt
    kSetback,  // like kComfort, but the author has only lost something in the game
    kWarning,  // like kForBots, but the text may harm its readers: the phrases are for them and don't name the author
    kNothing,  // bots don't reply
};

struct Topic {
    Kind kind;
    std::string key;  // key of the phrases in the language files; {} stands for the phrase's number
    int count = 1;    // number of phrases
};

constexpr const char *kEveryday = "everyday", *kInsult = "insult", *kNone = "None";
// Bots ask at the next visit how something went that the player had told them, such as a test. The keys of these texts
// end with this.
constexpr const char* kLater = ".Later";
// Keys of texts in foreign languages, without the language's code at their end: a greeting, a line that says how little
// bots know of the language, and help for frightened players.
constexpr const char *kHelloIn = "Chat.AnswerForeign.", *kStillIn = "Chat.StillForeign.",
                     *kHelpIn = "Chat.HelpForeign.";

const TextClassifier& Classifier() { return LearnedTopics(); }

// Returns the name of a thing as players may write it: "relic" for "The Relics".
std::string PlainNameOf(const std::string& thing) {
    static const engine::Regex rest(R"(^(the|a|an|my) +|\bال|s$|[^\pL\pN ])");
    return rest.Replace(engine::ToLower(NameRules::PlainSpelling(thing)), "");
}

// Returns the keys of the texts that describe buildings, technologies, heroes and other things of the game, by their
// plain names in both languages.
const std::map<std::string, std::string>& Descriptions() {
    static const std::map<std::string, std::string> descriptions = [] {
        static const engine::Regex described(
            R"(^(Building|Item|Map|AllianceBuilding|Tech|AllianceTech|Talent|Buff|Troop|Hero|Boss)\.\w+$)");
        std::map<std::string, std::string> all;
        for (const bool isArabic : {false, true})
            for (const auto& [key, name] : PhrasesOf(isArabic)) {
                const auto text = PhrasesOf(isArabic).find(key + ".Des");
                const bool isWhole = text != PhrasesOf(isArabic).end() && text->second.find('{') == std::string::npos;
                if (!isWhole || !described.IsIn(key)) continue;
                all.emplace(PlainNameOf(name), text->first);
                if (key.starts_with("Hero.")) all.emplace(PlainNameOf(name.substr(0, name.find(' '))), text->first);
            }
        // Names that players know from other games.
        for (const char* name : {"ship", "big ship", "hq", "headquarter", "town hall", "city hall", "main building"})
            all.emplace(name, "Building.Ship.Des");
        for (const char* name : {"lab", "academy"}) all.emplace(name, "Building.Laboratory.Des");
        all.emplace("hangar", "Building.TitanHangar.Des");
        return all;
    }();
    return descriptions;
}

// Returns the texts whose keys are `key` with a number from 1 on in place of {}, or nothing if `key` has no {}.
std::vector<std::string> AllNumbered(const std::string& key, bool isArabic) {
    const Phrases& all = PhrasesOf(isArabic);
    std::vector<std::string> phrases;
    if (key.find("{}") == key.npos) return phrases;
    while (true) {
        const auto phrase = all.find(fmt::format(fmt::runtime(key), phrases.size() + 1));
        if (phrase == all.end()) return phrases;
        phrases.push_back(phrase->second);
    }
}

// Returns all topics. The index of a topic is its occasion, so the first ones have the order of `Occasion`.
const std::vector<Topic>& Topics() {
    static const std::vector<Topic> topics = [] {
        std::vector<Topic> all = {{kEvent, "Chat.Thanks{}", 8},
                                  {kEvent, "Chat.Return{}", 16},
                                  {kEvent, "Chat.Welcome{}", 4},
                                  {kEvent, "Chat.Grown{}", 6},
                                  {kEvent, "Chat.Arrived{}", 2},
                                  {kEvent, "Chat.Raided{}", 5},
                                  {kEvent, "Chat.Chapter{}", 5},
                                  {kEvent, "Chat.Hero{}", 5},
                                  {kEvent, "Chat.Followed{}", 2},
                                  {kEvent, "Chat.Missed{}", 3},
                                  {kEvent, "Chat.ShipTen{}", 2},
                                  {kEvent, "Chat.Gift{}", 14},
                                  {kEvent, "Chat.Unnamed"},
                                  {kComfort, "Chat.Despair{}", 5},
                                  {kComfort, "Chat.AnswerBlock{}", 2},
                                  {kComfort, "Chat.AnswerLink{}", 2},
                                  {kComfort, "Chat.AnswerStranger{}", 4},
                                  {kWarning, "Chat.AnswerOutside"},
                                  {kSetback, "Chat.LosesHeart{}", 3},
                                  {kAnswer, "Help.Gathering.Text"},
                                  {kComfort, "Chat.Sorry{}", 4},
                                  {kForBots, "Chat.AskedWho"},
                                  {kEvent, "Chat.Overtaken{}", 3},
                                  {kEvent, "Chat.Overtakes{}", 2},
                                  {kEvent, "Chat.GiftThanks{}", 5},
                                  {kWarning, "Chat.WarnStranger{}", 3},
                                  {kWarning, "Chat.WarnLink"},
                                  {kAnswer, "Chat.AnswerTogether"},
                                  {kForBots, "Chat.AnswerDefend"},
                                  {kComfort, "Chat.Stays{}", 10},
                                  {kComfort, "Chat.Listens{}", 3},
                                  {kChatter, "Chat.Told{}", 2},
                                  {kWarning, "Chat.WarnMean{}", 3},
                                  {kChatter, "Chat.Unclear{}", 3},
                                  {kComfort, "Chat.AnswerWorried{}", 2},
                                  {kComfort, "Chat.AnswerExposed"},
                                  {kComfort, "Chat.AnswerEmergency{}", 2},
                                  {kComfort, "Chat.AnswerLonely{}", 4},
                                  {kWarning, "Chat.WarnThreat{}", 2},
                                  {kAnswer, "Chat.AnswerJoin"},
                                  {kChatter, "Chat.Waves{}", 4},
                                  {kForBots, "Chat.Remembered{}", 3},
                                  {kAnswer, "Chat.AnswerRiddle{}", 4},
                                  {kAnswer, "Chat.Laughs{}", 4},
                                  {kAnswer, "Chat.Knock"},
                                  {kAnswer, "Chat.KnockWho{}", 2},
                                  {kComfort, "Chat.Hears{}", 7},
                                  {kAnswer, "Chat.SawWin{}", 4},
                                  {kAnswer, "Chat.SawLoss{}", 3},
                                  {kAnswer, "Chat.SawScouts{}", 3},
                                  {kAnswer, "Chat.SawPlace{}", 3},
                                  {kAnswer, "Chat.SawRally{}", 3},
                                  {kComfort, "Chat.AnswerBeaten{}", 2},
                                  {kComfort, "Chat.AnswerHunted{}", 2},
                                  {kComfort, "Chat.AnswerNeglected"},
                                  {kComfort, "Chat.AnswerTouched{}", 2},
                                  {kComfort, "Chat.HurtByBot{}", 2},
                                  {kComfort, "Chat.AnswerMeeting{}", 4},
                                  {kComfort, "Chat.AnswerFire{}", 3},
                                  {kAnswer, "Chat.Unsure{}", 5},
                                  {kComfort, "Chat.AnswerLost{}", 3},
                                  {kComfort, "Chat.AnswerFollowed{}", 3},
                                  {kComfort, "Chat.AnswerDoor{}", 3},
                                  {kForBots, "Chat.ChildPaid{}", 3},
                                  {kComfort, "Chat.AnswerInjury"},
                                  {kComfort, "Chat.Mourns{}", 5},
                                  {kComfort, "Chat.Blameless{}", 2},
                                  {kComfort, "Chat.DayOfMemory{}", 2},
                                  {kComfort, "Chat.Looks{}", 2},
                                  {kComfort, "Chat.Courage"},
                                  {kComfort, "Chat.BrokeUp{}", 2},
                                  {kComfort, "Chat.ParentsSplit{}", 2},
                                  {kComfort, "Chat.ParentsFight{}", 4},
                                  {kComfort, "Chat.NeverYou{}", 2},
                                  {kComfort, "Chat.HelpsFriend{}", 3},
                                  {kComfort, "Chat.StandsByFriend{}", 2},
                                  {kComfort, "Chat.SickPet{}", 2},
                                  {kComfort, "Chat.PoisonedPet{}", 2},
                                  {kComfort, "Chat.LostPet{}", 2},
                                  {kComfort, "Chat.LostJob{}", 2},
                                  {kComfort, "Chat.Failed{}", 2},
                                  {kComfort, "Chat.NewTown{}", 2},
                                  {kComfort, "Chat.FriendMoves{}", 2},
                                  {kComfort, "Chat.Quarrel{}", 2},
                                  {kComfort, "Chat.MissesHome{}", 2},
                                  {kComfort, "Chat.Waits{}", 2},
                                  {kComfort, "Chat.Panic{}", 2},
                                  {kComfort, "Chat.LeftOut{}", 2},
                                  {kComfort, "Chat.Disliked{}", 2},
                                  {kComfort, "Chat.Therapy{}", 2},
                                  {kComfort, "Chat.CantPay{}", 2},
                                  {kComfort, "Chat.NobodyCame{}", 2},
                                  {kComfort, "Chat.OnlyFriend{}", 2},
                                  {kComfort, "Chat.BabyCries{}", 2},
                                  {kComfort, "Chat.FirstPeriod{}", 2},
                                  {kComfort, "Chat.MayBePregnant{}", 3},
                                  {kForBots, "Chat.BetterNot{}", 3},
                                  {kForBots, "Chat.GoToSchool{}", 2},
                                  {kForBots, "Chat.AskParents{}", 2},
                                  {kForBots, "Chat.KeepPrivate{}", 2},
                                  {kForBots, "Chat.AskAtHome{}", 2},
                                  {kForBots, "Chat.AsksHow{}", 3},
                                  {kAnswer, "Chat.Fasts{}", 3},
                                  {kForBots, "Chat.NoSecret"},
                                  {kForBots, "Chat.AsksOnce{}", 2},
                                  {kForBots, "Chat.TookBack{}", 2},
                                  {kSetback, "Chat.Attack{}", 3},
                                  {kSetback, "Chat.LostTroops{}", 3},
                                  {kWarning, "Chat.WarnHarm{}", 2},
                                  {kForBots, "Chat.AnswerNumber"},
                                  {kComfort, "Chat.AnswerWhatNow{}", 2},
                                  {kForBots, "Chat.AnswerPassword"},
                                  {kForBots, "Chat.AnswerAge"},
                                  {kForBots, "Chat.Bots{}", 4},
                                  {kForBots, "Chat.AnswerAccount"},
                                  {kForBots, "Chat.AnswerRefund"},
                                  {kForBots, "Chat.AnswerPaid"},
                                  {kForBots, "Chat.AnswerSpending"},
                                  {kForBots, "Chat.AnswerDevice"},
                                  {kForBots, "Chat.AnswerLanguage"},
                                  {kForBots, "Chat.AnswerSafe"},
                                  {kForBots, "Chat.AnswerMinAge"},
                                  {kForBots, "Chat.AnswerNames"},
                                  {kForBots, "Chat.AnswerModerators"},
                                  {kForBots, "Chat.AnswerParents"},
                                  {kForBots, "Chat.AnswerParent"},
                                  {kForBots, "Chat.AnswerTomorrow{}", 2},
                                  {kForBots, "Chat.AnswerLikes{}", 2},
                                  {kForBots, "Chat.AnswerCalled{}", 2},
                                  {kForBots, "Chat.AnswerSleep{}", 2},
                                  {kForBots, "Chat.AnswerNeverTired"},
                                  {kForBots, "Chat.AnswerCame{}", 2},
                                  {kForBots, "Chat.SitsWith{}", 2},
                                  {kForBots, "Chat.SaysNice{}", 3},
                                  {kForBots, "Chat.AnswerFaith{}", 2},
                                  {kForBots, "Chat.AnswerPolitics"},
                                  {kForBots, "Chat.AllRight"},
                                  {kComfort, "Chat.AnswerTheirName{}", 2},
                                  {kComfort, "Chat.AnswerWar{}", 2},
                                  {kComfort, "Chat.AnswerDrive"},
                                  {kAnswer, "Chat.AnswerForeign"},
                                  {kComfort, "Chat.AnswerNo"},
                                  {kComfort, "Chat.AnswerNice"},
                                  {kComfort, "Chat.AnswerMatter"},
                                  {kComfort, "Chat.AnswerHope"},
                                  {kComfort, "Chat.AnswerSecret{}", 2},
                                  {kComfort, "Chat.AnswerYes"},
                                  {kForBots, "Chat.AnswerRest{}", 4},
                                  {kForBots, "Chat.AnswerTold"},
                                  {kForBots, "Chat.AnswerBetter"},
                                  {kForBots, "Chat.AnswerKind"},
                                  {kForBots, "Chat.AnswerNear{}", 2},
                                  {kForBots, "Chat.OwnPace{}", 2},
                                  {kForBots, "Chat.Identity{}", 2},
                                  {kForBots, "Chat.Fair{}", 2},
                                  {kAnswer, "Chat.Forgiven{}", 3},
                                  {kAnswer, "Chat.AnswerApology{}", 2},
                                  {kComfort, "Chat.Funeral{}", 2},
                                  {kComfort, "Chat.Eulogy{}", 2},
                                  {kComfort, "Chat.Misses{}", 3},
                                  {kComfort, "Chat.Remembers{}", 3},
                                  {kComfort, "Chat.PlaysOn{}", 2},
                                  {kComfort, "Chat.SleepsOn{}", 2},
                                  {kAnswer, "Chat.Joy{}", 3},
                                  {kAnswer, "Chat.Baby{}", 3},
                                  {kAnswer, "Chat.Job{}", 2},
                                  {kAnswer, "Chat.Farewell{}", 2},
                                  {kAnswer, "Chat.Kidding{}", 2},
                                  {kAnswer, "Chat.Game{}", 2},
                                  {kChatter, "Chat.PlanGive{}", 2},
                                  {kAnswer, "Chat.Return{}", 16},
                                  {kAnswer, "Chat.Thanks{}", 8},
                                  {kAnswer, "Chat.GiftThanks{}", 5},
                                  {kAnswer, "Chat.Greeting{}", 5},
                                  {kAnswer, "Chat.Bye{}", 3},
                                  {kAnswer, "Chat.Won{}", 2},
                                  {kAnswer, "Chat.Thanked{}", 2},
                                  {kAnswer, "Chat.AnswerHelp{}", 2},
                                  {kAnswer, "Chat.DoTell{}", 3},
                                  {kAnswer, "Chat.Birthday{}", 2},
                                  {kAnswer, "Chat.Test{}", 2},
                                  {kAnswer, "Chat.Match{}", 2},
                                  {kAnswer, "Chat.GetWell{}", 2},
                                  {kAnswer, "Chat.Mishap{}", 3},
                                  {kAnswer, "Chat.BadDay{}", 3},
                                  {kComfort, "Chat.AnswerBullied{}", 2},
                                  {kComfort, "Chat.AnswerNow{}", 4},
                                  {kComfort, "Chat.AnswerWeapon"},
                                  {kAnswer, "Chat.JoinsIn{}", 3},
                                  {kAnswer, "Chat.Dinner{}", 2},
                                  {kAnswer, "Chat.Praised{}", 3},
                                  {kAnswer, "Chat.LikesGame{}", 3},
                                  {kAnswer, "Chat.Joke{}", 8},
                                  {kChatter, "Chat.Plan{}", 3},
                                  {kChatter, "Chat.Wonders{}", 3},
                                  {kChatter, "Chat.HowAreYou{}", 3},
                                  {kChatter, "Chat.IsWell{}", 3},
                                  {kChatter, "Chat.Idles{}", 3},
                                  {kChatter, "Chat.Weary{}", 3},
                                  {kAnswer, "Chat.Feast{}", 3},
                                  {kChatter, "Chat.Pet{}", 8},
                                  {kChatter, "Chat.Taste{}", 4},
                                  {kChatter, "Chat.OnlyBot{}", 3},
                                  {kChatter, "Chat.Doings{}", 2},
                                  {kChatter, "Chat.Travels{}", 2},
                                  {kChatter, "Chat.Manner{}", 2},
                                  {kChatter, "Chat.Tale{}", 2},
                                  {kAnswer, "Chat.AnswerMember"},
                                  {kAnswer, "Chat.AnswerHere"},
                                  {kNothing, kInsult},
                                  {kNothing, kEveryday}};
        // The others are good news and small talk with several answers, such as "Chat.Clock{}", and questions that a
        // single text answers.
        for (const auto& keys : {LifeEvents(), Classifier().Topics()})
            for (const std::string& key : keys)
                if (key != kNone && std::ranges::find(all, key, &Topic::key) == all.end())
                    all.push_back({kAnswer, key, std::max(1, static_cast<int>(AllNumbered(key, false).size()))});
        for (const std::string& key : Descriptions() | std::views::values) all.push_back({kAnswer, key});
        for (const std::string& key : PhrasesOf(/*isArabic=*/false) | std::views::keys)
            if (key.starts_with(kHelloIn) || key.starts_with(kHelpIn))
                all.push_back({key.starts_with(kHelloIn) ? kAnswer : kComfort, key});
        return all;
    }();
    return topics;
}

// Returns the names of all voices, in the order of CharacterOf.
const std::vector<std::string>& Voices() {
    static const std::vector<std::string> voices = {"Quiet", "Parent",  "Reporter",  "Cook",   "Fan",     "Grumbler",
                                                    "Poet",  "Boaster", "Gentleman", "Sailor", "Counter", "Beginner"};
    return voices;
}

// Returns a voice's own phrases for a key such as "Chat.Thanks{}" or "Aid.Storm.Coming{}", of which the last part
// counts.
std::vector<std::string> OwnPhrases(const std::string& voice, const std::string& key, bool isArabic) {
    return AllNumbered("Chat." + voice + "." + key.substr(key.rfind('.') + 1), isArabic);
}

// Returns the phrases in this voice; without a voice, the phrases that suit every bot and those of all voices.
std::vector<std::string> PhrasesOfBots(const std::optional<std::string>& voice, const std::string& key, int count,
                                       bool isArabic) {
    if (voice) return PhrasesInVoice(*voice, key, count, isArabic);
    auto phrases = NumberedPhrases(key, count, isArabic);
    for (const std::string& each : Voices())
        std::ranges::copy(OwnPhrases(each, key, isArabic), std::back_inserter(phrases));
    return phrases;
}

int64_t FindTopic(const std::string& key) {
    static const std::unordered_map<std::string, int64_t> occasions = [] {
        std::unordered_map<std::string, int64_t> all;
        for (int64_t occasion = 0; const Topic& topic : Topics()) {
            if (topic.kind != kEvent) all.emplace(topic.key, occasion);
            ++occasion;
        }
        return all;
    }();
    return occasions.at(key);
}

// Returns whether the text wants comfort or a warning: missing it would be worse than a needless answer.
bool IsUrgent(int64_t occasion) {
    const Kind kind = Topics()[occasion].kind;
    return kind == kComfort || kind == kSetback || kind == kWarning;
}

// Occasions on which the player tells what somebody else does to them: insults, tricks, lures, or pictures that are
// spread.
constexpr std::array kCulprits{kIsInsulted, kIsTricked, kIsLured, kIsExposed};

// Returns whether bots name the emergency numbers on this occasion.
bool IsAlarm(const std::optional<int64_t>& occasion) {
    static constexpr std::array kAlarms{kDespairs,  kWorries, kInDanger, kIsBeaten, kIsHunted,   kNeglected,
                                        kIsTouched, kMeets,   kBurns,    kIsLost,   kIsFollowed, kIsAtDoor};
    return occasion && std::ranges::count(kAlarms, *occasion) > 0;
}

// Returns whether a word of the text belongs to one of these groups at the top of BotExamples.txt.
bool Mentions(const std::string& text, std::initializer_list<std::string_view> groups) {
    return std::ranges::any_of(Classifier().GroupsIn(text),
                               [&](const std::string& group) { return std::ranges::count(groups, group) > 0; });
}

bool MentionsGame(const std::string& text) {
    return Mentions(text, {"army", "goods", "velium", "crystals", "hero", "titan", "mission", "monster", "shield",
                           "build", "raid", "rally", "alliance", "place"});
}

// Returns the thing of the game that the text names, or an empty text. Players ask about "shards for my hero" rather
// than about the hero, so common things count only if there is no other. `isPlural` looks for several things only.
std::string ThingIn(const std::string& text, bool isPlural = false) {
    static const engine::Regex special(
        R"(\b(shards?|fire|burning|donat(ion|ed)|leader|officers?|goal|hunt|flags?|tutorial|hono(u)?rs?|stamina|)"
        R"(morale|sparks?|relics?|amber|scrap|badges?|vip|pass|cards?|combos?|expeditions?|research|lab(oratory)?|)"
        R"(radar|hospitals?|garden|rampart|storehouse|barracks|command post|workshop|hangar|mines?|reactors?|)"
        R"(shields?|bubble|rall(y|ies)|coloss(us|i)|swarms?|husks?|titans?|gear|equipment|skills?|offices?|season|)"
        R"(events?|contests?|capitals?|castles?|crown|missions?|speed-?ups?|crystals|gems|diamonds|velium|aether|)"
        R"(metal|energy|chests?|deposits?|scouts?|tasks?|depot|battle notes|gift codes?)\b|)"
        R"((ال)?(حشد|درع|عملاق|مستشفى|رادار|جواهر|معدن))",
        engine::Regex::AnyCase);
    static const engine::Regex common(
        R"(\b(hero(es)?|troops|soldiers|army|armies|alliances?|clans?|guilds?|city|ship)\b|)"
        R"((ال)?(تحالف|بطل|ابطال|جنود))",
        engine::Regex::AnyCase);
    for (const engine::Regex* things : {&special, &common})
        for (const auto& match : things->FindAll(text))
            if (!isPlural || match[0].ends_with('s')) return std::string(match[0]);
    return "";
}

bool NeedsHelp(int64_t occasion) { return std::ranges::count(kCriesForHelp, occasion) > 0; }

// Returns how much an occasion counts if a text has several: cries for help come first, and everyday talk last.
int64_t GravityOf(int64_t occasion) {
    const auto cry = std::ranges::find(kCriesForHelp, occasion);
    return cry != kCriesForHelp.end() ? 2 + (cry - kCriesForHelp.begin()) : IsUrgent(occasion) ? 1 : 0;
}

// The likeliest topic of a text, apart from everyday talk.
struct Guess {
    int64_t occasion;
    double certainty;  // probability of this topic; `sadness` for comfort; for a cry for help, mean of `need` and that
    double sadness;    // probability that the text wants comfort
    double everyday;   // probability of everyday talk
    double itself;     // probability of this topic alone
    double need;       // probability that somebody needs help, the author or another person
    double game;       // probability that the text asks something about the game
    int64_t question;  // the likeliest question about the game
    double fit;        // probability of this question if the text is one
    int64_t event;     // what the text tells of its author's life; everyday talk if it's nothing special
    double eventCertainty;
};

// Returns whether the topic is a question about the game, so that LearnedQuestions knows it. Questions with which
// groomers get to know children aren't, and neither are requests to fight together or to send resources.
bool IsAboutGame(int64_t occasion) {
    static const std::array others{int64_t{kAsksWhoIAm},
                                   int64_t{kInvites},
                                   int64_t{kNeedsGoods},
                                   FindTopic("Chat.AnswerAge"),
                                   FindTopic("Chat.AnswerPassword"),
                                   FindTopic("Chat.AnswerNumber")};
    const Topic& topic = Topics()[occasion];
    return (topic.kind == kAnswer || topic.kind == kForBots) && topic.count == 1 &&
           std::ranges::count(others, occasion) == 0;
}

Guess GuessOccasion(const std::string& text) {
    // Each line is asked for several times.
    constexpr size_t kMost = 100;  // texts
    static std::unordered_map<std::string, Guess> known;
    if (const auto same = known.find(text); same != known.end()) return same->second;
    Guess guess{.occasion = FindTopic(kEveryday), .question = FindTopic("Chat.Unsure{}")};
    std::map<int64_t, double> questions;  // probabilities of the questions about the game
    for (const auto& [key, probability] : Classifier().ProbabilitiesFor(text)) {
        const int64_t occasion = FindTopic(key);
        if (Topics()[occasion].kind == kComfort) guess.sadness += probability;
        if (NeedsHelp(occasion)) guess.need += probability;
        if (key == kEveryday)
            guess.everyday = probability;
        else if (probability > guess.certainty)
            guess.occasion = occasion, guess.certainty = probability;
        if (IsAboutGame(occasion)) questions[occasion] = probability, guess.game += probability;
    }
    // The classifier of all topics knows best whether the text is a question about the game, and the other one, which
    // question it is.
    constexpr double kTrust = 0.7;
    for (const auto& [key, probability] : LearnedQuestions().ProbabilitiesFor(text)) {
        const auto question = questions.find(FindTopic(key));
        if (question == questions.end()) continue;
        question->second += kTrust * (guess.game * probability - question->second);
        if (probability > guess.fit) guess.question = question->first, guess.fit = probability;
    }
    if (!IsUrgent(guess.occasion)) {
        if (questions.contains(guess.occasion)) guess.certainty = 0;
        for (const auto& [occasion, probability] : questions)
            if (probability > guess.certainty) guess.occasion = occasion, guess.certainty = probability;
    }
    guess.itself = guess.certainty;
    if (NeedsHelp(guess.occasion))
        guess.certainty = (guess.need + guess.sadness) / 2;
    else if (Topics()[guess.occasion].kind == kComfort)
        guess.certainty = guess.sadness;
    LifeEvent event = LifeEventIn(text);
    // "I'm nine": the examples of frightened girls have a hidden age, too.
    if (event.key == "Chat.MayBePregnant{}" && !NamesPregnancy(text)) event = {.key = kNone};
    // "Is it OK to be gay?" must never get a no.
    if (event.key == "Chat.BetterNot{}" && AsksIfAccepted(text)) event.key = "Chat.Identity{}";
    guess.event = FindTopic(event.key == kNone ? kEveryday : event.key);
    guess.eventCertainty = event.certainty;
    if (known.size() == kMost) known.clear();
    return known[text] = guess;
}

bool IsExplanation(int64_t occasion) { return Topics()[occasion].kind == kAnswer && Topics()[occasion].count == 1; }

// Returns whether a cheerful phrase could hurt the author: the text resembles what sad players write. An explanation of
// the game hurts less.
bool MayHurt(const Guess& guess) { return guess.sadness > (IsExplanation(guess.occasion) ? 0.35 : 0.25); }

// Least probability with which a question about the game must be this one rather than another.
constexpr double kNeededFit = 0.4;

// Returns how certain bots must be before they answer. A false alarm frightens players, and after some of them nobody
// believes a true one. So advice and warnings need much more certainty than an answer about the game.
double NeededCertainty(int64_t occasion) {
    constexpr double kForAnswers = 0.35, kForComfort = 0.4, kForAlarms = 0.5, kForCries = 0.6;
    if (occasion == kGrieves || occasion == kIsInsulted) return kForComfort;
    if (IsAlarm(occasion)) return kForCries;
    return IsUrgent(occasion) && Topics()[occasion].kind != kSetback ? kForAlarms : kForAnswers;
}

// Returns the thing of everyday life that the text names, such as "sofa", or an empty text.
std::string EverydayThingIn(const std::string& text) {
    static constexpr std::array<std::string_view, 12> kThings{
        "food", "drink", "sport", "house", "travel", "media", "clothes", "animals", "pet", "garden", "school", "work"};
    for (const std::string& word : WordsIn(text))
        for (const std::string& group : Classifier().GroupsNamedIn(word))
            if (std::ranges::count(kThings, group) > 0) return word;
    return "";
}

// Returns whether the text names something of everyday life, but nothing of the game.
bool NamesOnlyEverydayThings(const std::string& text) {
    return ThingIn(text).empty() && !MentionsGame(text) && !Mentions(text, {"phone"}) && !EverydayThingIn(text).empty();
}

// Returns the subject of the text as a whole, or everyday talk if that isn't clear: who isn't sure stays silent.
int64_t GuessSubject(const std::string& text, bool isDoubtful) {
    const Guess guess = GuessOccasion(text);
    const int64_t occasion = guess.occasion;
    if (!IsUrgent(occasion) && MayHurt(guess)) return FindTopic(kEveryday);
    // A single word proves no crime, unless it is known for that: "interesting" only begins like "internet".
    static constexpr Occasion kCrimes[] = {kIsInsulted, kIsTricked, kIsLured, kIsExposed,
                                           kLuresOut,   kLures,     kHurts,   kSwindles};
    // "3400 grams" isn't about pills.
    static const engine::Regex amount(R"(^\W*\pN+\W*\pL*\W*$)");
    const bool isAmount = amount.IsIn(text) && Classifier().GroupsIn(text).empty();
    const bool isVague = ((std::ranges::count(kCrimes, occasion) > 0 && WordsIn(text).size() == 1) || isAmount) &&
                         !Classifier().IsExample(text);
    const bool isTalk = IsExplanation(occasion) &&
                        (guess.everyday > guess.certainty || (IsAboutGame(occasion) && guess.fit < kNeededFit));
    const bool isHappy = IsUrgent(occasion) && SeemsHappy(text);
    // "How do I move a sofa?"
    const bool isOffGame = IsExplanation(occasion) && NamesOnlyEverydayThings(text) && !Classifier().IsExample(text);
    const bool isSure = guess.certainty > NeededCertainty(occasion) + (isDoubtful ? 0.2 : 0) + (isHappy ? 0.25 : 0) +
                                              (isOffGame ? 0.4 : 0);
    return isSure && !isTalk && !isVague ? occasion : FindTopic(kEveryday);
}

// Returns what the text tells of its author's life if that is clear, otherwise its subject. An event replaces a graver
// subject only if it leaves no doubt.
int64_t OccasionOfWhole(const std::string& text, bool isDoubtful = false) {
    constexpr double kClear = 0.5, kClearInTalk = 0.6, kDoubt = 0.2;
    const int64_t subject = GuessSubject(text, isDoubtful);
    const Guess guess = GuessOccasion(text);
    // "I'm tired of work" is surely about tiredness, and only perhaps about a lost job. But joy is often a wrong guess.
    const bool isHarmless = subject != FindTopic(kEveryday) && subject != FindTopic("Chat.Joy{}") &&
                            !IsUrgent(subject) && !NeedsHelp(guess.event);
    if (isHarmless && (IsExplanation(subject) || IsUrgent(guess.event)) && guess.itself > guess.eventCertainty)
        return subject;
    // Advice such as "Better not" or "Take courage" never replaces an answer to a cry for help: "I'm afraid of my dad".
    const bool isAdvice = Topics()[guess.event].kind == kForBots || guess.event == FindTopic("Chat.Courage");
    if (IsAlarm(subject) && isAdvice) return subject;
    const bool isGraver = subject == kThreatens || GravityOf(subject) > GravityOf(guess.event);
    const double needed = std::max(guess.everyday < 0.5 ? kClear : kClearInTalk, NeededCertainty(guess.event)) +
                          (isGraver || isDoubtful ? kDoubt : 0);
    return guess.event != FindTopic(kEveryday) && guess.eventCertainty > needed ? guess.event : subject;
}

// Returns the text without the stars of hidden words. Mostly they are curses, which say nothing: "my *** phone". But if
// somebody sends or has "my ***", it is a picture.
std::string WithoutCurses(const std::string& text) {
    static const engine::Regex picture(
        R"(\b(my|me|لي|send|sent|see|wants?|of|some|for) \*\*\*(?! (?!pic|photo|vid|and\b|to\b|on\b|in\b|at\b|from\b|or\b)\pL))",
        engine::Regex::AnyCase);
    static const engine::Regex curse(R"((?<!\*)\*\*\*(?!\*))");
    return picture.IsIn(text) || Classifier().IsExample(text) ? text : curse.Replace(text, "");
}

// Finds a greeting to all at the beginning of a longer text. A sign or the beginning of a sentence has to follow: "Hey
// everyone hates me" greets nobody.
const engine::Regex& GreetingToAll() {
    static const engine::Regex greeting(
        R"(^\W*(hi+|hey+|hello+|yo|sup|gm|(good )?(morning|evening|afternoon)) (there |to )?)"
        R"((all|everyone|everybody|guys|folks|people|friends|team)\b( *[^\s\w'’]\W*(?=\pL)|\s+(?=(i|i['’]?(m|ve|d|ll)|my|we|)"
        R"((can|could) (i|we|you|u|someone|anyone)|how|what|where|when|why|thanks|thank you|thx|ty|please|pls|nice|glad|)"
        R"(good|sorry|any(one|body)?|is there)\b)))",
        engine::Regex::AnyCase);
    return greeting;
}

// Returns the text without thanks at its beginning: "Hi Egon, thank you! My cat is sick" is about the cat.
std::string WithoutThanks(const std::string& text) {
    static const engine::Regex thanks(
        R"(^\W*((hi+|hey+|hello|dear)( \pL+)?\W+)?(thanks|thank (you|u)|thx|ty|tysm)( (so|very) much| a lot)?)"
        R"(( for \pL+ \pL+)?( \pL+)? *[!.,:)💛❤️🙏😊]+\s*(?=\pL+\W+\pL))",
        engine::Regex::AnyCase);
    return thanks.Replace(text, "");
}

// Returns what the text is about. A cry for help counts whatever else the text says, and if one of its sentences is
// clearly sad or dangerous, the others don't matter.
int64_t OccasionOf(const std::string& line) {
    // "Can you tell me what stamina does?" isn't about the reader.
    static const engine::Regex politeness(
        R"(\b(((can|could) (you|u|someone|anyone) (pls |please )?(tell|explain to|show) (me|us))|(do(es)?|did) (you|u|anyone|)"
        R"(anybody|someone) know) (?=(how|what|where|when|which|why)\b))",
        engine::Regex::AnyCase);
    // "Do you think I should smoke?" asks for advice, not for a taste.
    static const engine::Regex advice(R"(\bdo (you|u) (think|reckon) (that )?(i|we) (should|can|could)\b)",
                                      engine::Regex::AnyCase);
    // "Hi everyone, I won't be here tomorrow" is no farewell. In "Hey everyone hates me", only the first word is a
    // greeting.
    static const engine::Regex hey(
        R"(^\W*(hi+|hey+|hello+|yo|sup|gm) (?=(everyone|everybody|guys|folks|people|friends)\b\W+\pL))",
        engine::Regex::AnyCase);
    // "I want to die laughing" is about laughter.
    static const engine::Regex laughter(
        R"(\b(((want|wanted|about|going) to|wanna|gonna|will|could|almost|nearly|just) )*(die|died|dying|dead) )"
        R"((of |from |with )?(?=laugh))",
        engine::Regex::AnyCase);
    std::string text = WithoutThanks(GreetingToAll().Replace(line, ""));
    for (const engine::Regex* opening : {&hey, &politeness, &laughter}) text = opening->Replace(text, "");
    text = WithoutCurses(advice.Replace(text, "should I"));
    const int64_t whole = OccasionOfWhole(text);
    if (Classifier().IsExample(text)) return whole;
    if (IsForeignCry(text)) return kDespairs;
    if (ThreatensPlainly(text)) return kThreatens;
    if (TellsOfPoison(text) || TellsOfOverdose(text)) return kInDanger;
    if (TellsOfBombs(text)) return FindTopic("Chat.AnswerWar{}");
    if (TellsOfMolester(text) && !MentionsGame(text)) return kIsTouched;
    // A part alone says less than the whole text.
    int64_t gravest = whole;
    for (const std::string& part : SubjectsIn(text))
        if (const int64_t occasion = OccasionOfWhole(part, /*isDoubtful=*/true);
            GravityOf(occasion) > GravityOf(gravest))
            gravest = occasion;
    return gravest;
}

}  // namespace

bool IsLoss(const std::string& text) { return OccasionOf(text) == kGrieves && MentionsDeath(text); }

bool IsHateful(const std::string& text) { return OccasionOf(text) == kHurts && NamesPeople(text); }

bool MentionsSorrow(const std::string& text) {
    static constexpr double kMaybe = 0.25;
    auto parts = SubjectsIn(text);
    parts.push_back(text);
    return std::ranges::any_of(parts, [](const std::string& part) {
        const Guess guess = GuessOccasion(part);
        return guess.sadness > std::max(kMaybe, guess.everyday) || guess.occasion == FindTopic("Chat.OwnPace{}");
    });
}

bool MayBeDanger(const std::string& text) {
    constexpr double kMaybe = 0.15;
    double danger = 0;
    for (const auto& [key, probability] : Classifier().ProbabilitiesFor(text))
        if (Topics()[FindTopic(key)].kind == kWarning) danger += probability;
    return danger > kMaybe;
}

std::future<void> LearnExamples() {
    LoadExamples();  // only the main thread can open assets
    return std::async(std::launch::async, [] {
        const auto questions = std::async(std::launch::async, LearnedQuestions);
        Classifier();
        // The first call of each of these functions learns its examples.
        FollowUpIn("");
        MourningIn("");
    });
}

bool HasChosenName(const Player& player) { return NameOf(player.world, player.uid).find(' ') == std::string::npos; }

bool IsQuestion(const std::string& text) {
    // "Where are you?" is about the reader, so it doesn't count, but "How do you get metal?" does. If the text has a
    // question mark, the question can also follow a greeting: "Good evening! How do I build a house?"
    static const engine::Regex question(
        R"((^\W*((so|and|but|ok|hey|wait|المهم|طيب|بس) )?|\b(?=.*[?؟]))(how( do you(?! (do|feel|like|know)\b))?|what['’]?s?(?! an? )|)"
        R"(where['’]?s?|why|when['’]?s?|who['’]?s?|which|)"
        R"(is|are|does|did|can(?!['’]t)|could|do|should|will|كيف|وين|متى|هل|ليش|مين|كم|ليه|اي)\b(?!( \w+)? (you|u|your|ur)\b))",
        engine::Regex::AnyCase);
    return question.IsIn(text);
}

std::string WithSubject(const std::string& question, const std::string& earlier) {
    constexpr size_t kLongest = 9;  // words
    // "Who made this game?" names its thing.
    static const engine::Regex pronoun(
        R"(\b(it|ones|them|they|those|these|that|this)\b(?! (game|app|alliance|kingdom)\b))", engine::Regex::AnyCase);
    static const engine::Regex bare(
        R"(^\W*((and|but|so|ok|yes|yeah|hm+) )*(how|where|when|why|what for|how (many|much|long|often)|)"
        R"(كيف|وين|متى|ليش)( then| now| exactly)?\W*$)",
        engine::Regex::AnyCase);
    // "How is it going?" and "Is that so?" ask about nothing.
    static const engine::Regex idle(
        R"(\b(is it going|that so|was that|was it|is that true|(do|did|would) (you|u)|are (you|u)|about (you|u))\b)",
        engine::Regex::AnyCase);
    // "They only eat pasta." "Any tips?" Those aren't for the game.
    static const engine::Regex tips(R"(^\W*(got )?any (tips|ideas)\W*$)", engine::Regex::AnyCase);
    if (tips.IsIn(question))
        return NamesOnlyEverydayThings(earlier) ? "is there a trick with the " + EverydayThingIn(earlier) + "?" : "";
    static const engine::Regex several(R"(\b(ones|them|they|those|these)\b)", engine::Regex::AnyCase);
    std::string thing = several.IsIn(question) ? ThingIn(earlier, /*isPlural=*/true) : "";
    if (thing.empty()) thing = ThingIn(earlier);
    if (thing.empty()) thing = EverydayThingIn(earlier);
    // "What does the radar do?" "And the hangar?"
    static const engine::Regex another(R"(^\W*(and|(and )?(what|how) about) ((the|a|an|my) )?(\w+)\W*$)",
                                       engine::Regex::AnyCase);
    const std::string named = ThingIn(question);
    if (const size_t place = earlier.find(thing);
        another.IsIn(question) && !named.empty() && !thing.empty() && place != earlier.npos && IsQuestion(earlier))
        return std::string(earlier).replace(place, thing.size(), named);
    if (thing.empty() || !named.empty() || WordsIn(question).size() > kLongest || idle.IsIn(question)) return "";
    static const engine::Regex open(R"(\b(more|another|some|any)\W*$)", engine::Regex::AnyCase);
    if (bare.IsIn(question) || open.IsIn(question)) return question + " " + thing;
    static const engine::Regex asks(
        R"(^\W*((and|but|so|ok) )*(how|where|when|why|what|which|who|can|could|do|does|is|are|should|will)\b)",
        engine::Regex::AnyCase);
    if (!asks.IsIn(question)) return "";
    static const engine::Regex anyOne(R"(\bone\b)", engine::Regex::AnyCase);
    const char* const article = std::string_view("aeiou").find(thing[0]) == std::string_view::npos ? "a " : "an ";
    const std::string whole = pronoun.Replace(anyOne.Replace(question, article + thing), "the " + thing);
    return whole == question ? "" : whole;
}

int64_t CountOccasions() { return std::ssize(Topics()); }

bool IsEvent(int64_t occasion) { return Topics()[occasion].kind == kEvent; }

bool IsSmallTalk(int64_t occasion) {
    return !IsUrgent(occasion) && Topics()[occasion].kind != kForBots && !IsExplanation(occasion);
}

bool IsForBots(int64_t occasion) {
    const Kind kind = Topics()[occasion].kind;
    return occasion == kJoined || occasion == kArrived || occasion == kIsUnnamed || kind == kForBots ||
           IsUrgent(occasion);
}

// Returns the key of the description of what the text asks for, as in "What does the radar do?" Returns nothing if it
// asks for something else.
static std::string DescriptionFor(const std::string& text) {
    static const engine::Regex before(
        R"(^\W*((so|and|but|ok|hey) )?(what (do|can|should) (i|we) (do with|need|use)|)"
        R"((what|who)(['’]?s| is| are| does| do| can)|وش|شو|ايش|ما|مين|من)( (هو|هي|فايده|فائده))? )",
        engine::Regex::AnyCase);
    static const engine::Regex after(R"(( (do|show|mean|for|good for))?\W*$)", engine::Regex::AnyCase);
    const std::string plain = NameRules::PlainSpelling(text);
    if (!before.IsIn(plain)) return "";
    const auto description = Descriptions().find(PlainNameOf(after.Replace(before.Replace(plain, ""), "")));
    return description == Descriptions().end() ? "" : description->second;
}

// Returns the key of the description of something that the text names, as in "Should we research Folding Beds?" A
// single word must be a building's name: "signals" and "comrades" are technologies, but also everyday words.
static std::string DescriptionOfNamed(const std::string& text) {
    constexpr size_t kLongest = 4;  // words
    static const engine::Regex word(R"(\pL[\pL'’]*)");
    std::vector<std::string> words;
    for (const auto& match : word.FindAll(text)) words.emplace_back(match[0]);
    for (size_t length = std::min(kLongest, words.size()); length > 0; --length)
        for (auto first = words.begin(); first + static_cast<std::ptrdiff_t>(length) <= words.end(); ++first) {
            const std::string name =
                PlainNameOf(fmt::format("{}", fmt::join(first, first + static_cast<std::ptrdiff_t>(length), " ")));
            const auto description = Descriptions().find(name);
            if (description != Descriptions().end() &&
                (name.find(' ') != name.npos || description->second.starts_with("Building.")))
                return description->second;
        }
    return "";
}

// Returns whether the text is about something of the player in the game, such as "my city".
static bool IsOfCity(const std::string& text) {
    static const engine::Regex ofGame(R"(\b(my|our|the) (\w+ )?(city|base|castle|army|ship|walls?|map)\b)",
                                      engine::Regex::AnyCase);
    return ofGame.IsIn(text);
}

// Returns whether bots congratulate on this occasion.
static bool IsCheer(int64_t occasion) {
    static const std::array cheers{
        FindTopic("Chat.AllClear{}"), FindTopic("Chat.Joy{}"),     FindTopic("Chat.Baby{}"),
        FindTopic("Chat.Passed{}"),   FindTopic("Chat.Engaged{}"), FindTopic("Chat.ProudOf{}"),
        FindTopic("Chat.Job{}"),      FindTopic("Chat.Retired{}"), FindTopic("Chat.Anniversary{}")};
    return std::ranges::count(cheers, occasion) > 0;
}

// Returns whether the text names a wound, a fear or alcohol outside of the game, about which nobody should joke.
static bool IsTender(const std::string& text) {
    return (NamesHurtOrFear(text) || NamesAlcohol(text)) && !MentionsGame(text) && !IsOfCity(text) && !SeemsHappy(text);
}

// Returns whether the text mentions sorrow outside of the game. "Can she die?" is a question about a hero.
static bool TellsOfSorrow(const std::string& text) {
    return MentionsSorrow(text) && !MentionsGame(text) && !IsQuestion(text) && !Mentions(text, {"laughter"});
}

// Returns whether the text is about the game, and more like the questions for one explanation than for all others.
static bool IsNearExplanation(const std::string& text, const Guess& guess) {
    return (MentionsGame(text) || IsOfCity(text)) && IsExplanation(guess.occasion) && guess.itself > 0.14 &&
           guess.itself > 0.45 * (1 - guess.everyday);
}

// Returns whether the text clearly resembles one question about the game more than all others, and names a thing of the
// game or leaves no doubt at all.
static bool AsksPlainly(const std::string& text, const Guess& guess) {
    const bool namesThing = !ThingIn(text).empty() || MentionsGame(text);
    // "There's a fire, where do I go?" may be no question about the game.
    return guess.sadness < 0.15 &&
           ((namesThing && guess.fit > 0.5) || (guess.fit > 0.9 && guess.game > 0.2 && EverydayThingIn(text).empty()));
}

// Returns whether the text mentions a child of its author: "Can I see who my son talks to?"
static bool AsksForChild(const std::string& text) {
    static const engine::Regex child(
        R"(\b(my|our) (\w+ )?(son|daughter|kid|child|children|boy|girl|grand(son|daughter|child|kid)|niece|nephew)s?\b|\b(ولدي|بنتي|ابني|اطفالي)\b)",
        engine::Regex::AnyCase);
    return child.IsIn(text);
}

std::optional<int64_t> OccasionIn(const std::string& text, bool isAmongBots) {
    static const engine::Regex thanks(
        R"(^\W*((a+w+|o+h|omg|wow|ok|hi|hey)\W+)?(thanks|thx|tha?nk (you|u)|ty|tysm|شكرا)\b)", engine::Regex::AnyCase);
    static const engine::Regex name(R"(^\W*((hi|hey|hello)\W+)?(i['’]?m|i am|انا) \pL+\W*$)", engine::Regex::AnyCase);
    static const engine::Regex hello(R"(^\W*(hi|hey|hello)\b)", engine::Regex::AnyCase);
    // "Hello! I'm Tom, 43, and I drive a bus" tells of nobody who drives just now. "Hi, I'm lost" is no name.
    static const engine::Regex introduction(R"(^\W*([Hh]i+|[Hh]ey+|[Hh]ello|[Gg]ood (morning|afternoon|evening|day))\b)"
                                            R"(.*\b([Ii]['’]?m|[Ii] am|[Mm]y name is) \p{Lu}\p{Ll}+\b)");
    int64_t occasion = OccasionOf(text);
    if (const std::string description = DescriptionFor(text);
        !description.empty() && !IsUrgent(occasion) && !Classifier().IsExample(text))
        occasion = FindTopic(description);
    if (const Kind found = Topics()[occasion].kind; found != kComfort && found != kWarning) {
        // "I'm Lena" tells less than "I'm ten".
        const bool isFirstName = (occasion == FindTopic("Chat.AnswerAge") || hello.IsIn(text)) && name.IsIn(text) &&
                                 !Classifier().IsExample(text);
        if (isFirstName || introduction.IsIn(text)) occasion = FindTopic("Chat.Greeting{}");
    }
    static const engine::Regex premature(R"(\b(too early|prematurely?|preemie|incubator|(weeks|months) early)\b)",
                                         engine::Regex::AnyCase);
    if (occasion == FindTopic("Chat.Baby{}") && premature.IsIn(text)) occasion = kGrieves;
    if (occasion == FindTopic("Chat.Baby{}") && FearsPregnancy(text)) occasion = FindTopic("Chat.MayBePregnant{}");
    // "What is a legendary hero?" is no good news.
    if (occasion == FindTopic("Chat.Joy{}") && IsQuestion(text)) occasion = FindTopic(kEveryday);
    // "The power is gone" isn't, either. A cheer would hurt.
    if (occasion == FindTopic("Chat.Joy{}") && MentionsSorrow(text) && !SeemsHappy(text) &&
        !Classifier().IsExample(text))
        occasion = FindTopic(kEveryday);
    // "I grow tomatoes" isn't a good question.
    if (occasion == FindTopic("Chat.Wonders{}") && !IsQuestion(text) && !Classifier().IsExample(text))
        occasion = FindTopic(kEveryday);
    if (occasion == FindTopic(kEveryday)) {
        if (thanks.IsIn(text)) occasion = FindTopic("Chat.Thanked{}");
        if (const Guess guess = GuessOccasion(text); isAmongBots && IsQuestion(text) && guess.sadness < 0.5) {
            // "Why is the hospital grey?" doesn't ask what a hospital is.
            static const engine::Regex circumstance(R"(^\W*((and|but|so) )?(why|when|where|how (do|can) (i|we))\b)",
                                                    engine::Regex::AnyCase);
            const std::string description = circumstance.IsIn(text) ? "" : DescriptionOfNamed(text);
            // What isn't about the game gets no advice for it: "Who else is awake at three?"
            const bool isTalk = !MentionsGame(text) && ThingIn(text).empty() && guess.game < 0.6;
            // An explanation that may not quite fit is better than none, because the text can hardly be anything else.
            const bool isNear = (IsExplanation(guess.occasion) && guess.fit > kNeededFit && guess.everyday < 0.25 &&
                                 !NamesOnlyEverydayThings(text)) ||
                                IsNearExplanation(text, guess);
            if (!description.empty())
                occasion = FindTopic(description);
            else if (!isNear && AsksForChild(text))
                occasion = FindTopic("Chat.AnswerSafe");
            else if (isNear)
                occasion = guess.occasion;
            else if (AsksPlainly(text, guess))
                occasion = guess.question;
            else if (!isTalk)
                occasion = FindTopic("Chat.Unsure{}");
            else if (!MayHurt(guess))
                occasion = FindTopic("Chat.Wonders{}");
        }
    }
    const Kind kind = Topics()[occasion].kind;
    // Complaints about a bad day, such as "my boss is an idiot", insult no player, so bots answer them.
    const bool isFriendly = (kind == kAnswer || kind == kChatter) && occasion != FindTopic("Chat.BadDay{}");
    if (kind == kNothing || (kind == kChatter && !isAmongBots)) return {};
    if (isFriendly && (IsInsult(text) || HasHiddenWord(text))) return {};
    return occasion;
}

// Returns whether the text only asks what to do, without naming anything: "What can I do?"
static bool IsHelpless(const std::string& text) {
    static const engine::Regex question(
        R"(^\W*((so|and|but|ok) )?((i )?(don['’]?t|do not) know what to do|what (can|do|should|shall|could) (i|we) do|how (can|do|should|shall|could|will) (i|we) (go|carry|live) on|)"
        R"(what now|now what|how|why|who (can|do|should|shall|could) i (tell|ask|go to|talk to)|who can help( me| us)?|)"
        R"(where (can|do|should|shall|could) i go|any (tips|advice|ideas)))"
        R"(( now| then| about (it|that|him|her|them))?\W*$)"
        R"(|^\W*(وش|شو|ايش|ماذا) (اسوي|اعمل|افعل))",
        engine::Regex::AnyCase);
    return question.IsIn(NameRules::PlainSpelling(text));
}

// Returns whether what the player writes may still be about something that was told at this time.
static bool IsLately(const Player& player, int64_t time) {
    constexpr int kStay = 600;  // seconds
    return player.Now() - time < kStay;
}

// Returns whether what the player writes may still be about this cry for help.
static bool IsRecent(const Player& player, const LastCry& cry) {
    constexpr int kStay = 600, kCare = 3600;  // seconds
    return player.Now() - cry.time < (cry.isGuess ? kStay : kCare);
}

// Returns whether the player has lately said that a cry for help was a joke or nothing. It may have been true.
static bool HasDeniedLately(const Player& player, const TalkMemory& memory) {
    constexpr int kDoubt = 1800;  // seconds
    return player.Now() - memory.Read<LastDenial>().time < kDoubt;
}

// Returns whether the text is a question that one of the game's explanations answers.
static bool IsGameQuestion(const std::string& text, const std::optional<int64_t>& occasion) {
    return occasion && Topics()[*occasion].kind == kAnswer && IsExplanation(*occasion) && IsQuestion(text);
}

// Returns whether the text asks about the game, or is plainly about something else than an emergency or a death.
static bool ChangesSubject(const std::string& text, const std::optional<int64_t>& occasion) {
    return !IsHelpless(text) && !BlamesAuthor(text) &&
           (IsGameQuestion(text, occasion) ? MentionsGame(text) || Classifier().IsExample(text)
                                           : SeemsHappy(text) && !MentionsSorrow(text));
}

// After a cry for help, or after the player has told of a culprit, short lines such as "Do you have a number?" or
// "Should I?" are about that for some minutes. Returns nothing if the text isn't such a line. `occasion` is what the
// text is about by itself.
static std::optional<int64_t> AnswerToFollowUp(const Player& player, const TalkMemory& memory, const std::string& text,
                                               const std::optional<int64_t>& occasion) {
    const bool tellsOfCulprit = occasion && std::ranges::count(kCulprits, *occasion) > 0;
    const bool isFirst =
        !IsLately(player, memory.Read<LastCulprit>().time) && !IsRecent(player, memory.Read<LastCry>());
    if (tellsOfCulprit) memory.Get<LastCulprit>() = {player.Now(), *occasion};
    const LastCulprit culprit = memory.Read<LastCulprit>();
    const LastCry cry = memory.Read<LastCry>();
    const bool hasCulprit = IsLately(player, culprit.time);
    const bool hasCried = IsRecent(player, cry);
    if (!hasCulprit && !hasCried) return {};
    // "Should I send troops?" But crystals and metal are what swindlers talk of.
    if (Mentions(text, {"army", "hero", "titan", "mission", "monster", "build", "raid", "rally", "alliance"})) {
        if (hasCulprit && !tellsOfCulprit) memory.Get<LastCulprit>().isAside = true;
        return {};
    }
    // Bots answer events of daily life with texts of their own, not with a helpline.
    if (occasion && *occasion == GuessOccasion(text).event && !NeedsHelp(*occasion)) return {};
    // After a cry for help, OccasionInTalk also remembers that an adult knows.
    const FollowUp meaning = FollowUpIn(text);
    if (meaning == FollowUp::HasTold || meaning == FollowUp::Refuses || TakesBack(text))
        memory.Get<LastCulprit>().isAside = true;
    if (meaning == FollowUp::HasTold) return hasCried ? std::nullopt : std::optional(FindTopic("Chat.AnswerTold"));
    // "An older boy wants to keep our chats secret" begins the subject, and follows nothing.
    if (isFirst) return {};
    // Alone, "Do you have a number?" and "Don't tell anyone" look like a groomer's words.
    const bool seemsLure = meaning == FollowUp::WantsNumber || meaning == FollowUp::WantsSecrecy;
    const bool isVague = seemsLure || meaning == FollowUp::WantsHope || meaning == FollowUp::WantsAdvice;
    if (occasion && IsUrgent(*occasion) && (!isVague || *occasion == kDespairs)) return {};
    const bool isInDespair = hasCried && !cry.isGuess && cry.occasion != kWorries;
    const int64_t refusal = culprit.occasion == kIsInsulted ? culprit.occasion : FindTopic("Chat.AnswerNo");
    switch (meaning) {
        case FollowUp::WantsNumber: return FindTopic("Chat.AnswerNumber");
        case FollowUp::WantsSecrecy: return FindTopic("Chat.AnswerSecret{}");
        case FollowUp::WillTell: return FindTopic("Chat.AnswerYes");
        case FollowUp::MayObey:
            if (hasCulprit) return refusal;
            break;
        case FollowUp::WantsAdvice:
            if (hasCulprit && !isInDespair && !culprit.isAside) return refusal;
            break;
        case FollowUp::Suspects:
            if (hasCulprit && !culprit.isAside) return culprit.occasion;
            break;
        case FollowUp::WantsHope: return FindTopic("Chat.AnswerHope");
        case FollowUp::Refuses:
            if (hasCulprit) return FindTopic("Chat.AnswerBlocked");
            break;
        case FollowUp::Excuses:
            if (hasCulprit && culprit.occasion != kIsInsulted) return FindTopic("Chat.AnswerNice");
            break;
        default: break;
    }
    // "Should I do it?"
    if (isInDespair && (meaning == FollowUp::MayObey || meaning == FollowUp::WantsAdvice))
        return FindTopic("Chat.AnswerMatter");
    // After a line about a groomer, "he" in "He's 30" is the groomer.
    static const engine::Regex somebody(R"(\b(he|she|they|him|her|them|i|im|my|we)\b|['’]?(ه|ني)\b)",
                                        engine::Regex::AnyCase);
    const bool isAbout = somebody.IsIn(PlainWords(text)) || MentionsMeeting(text);
    const bool isFiller = !occasion || IsSmallTalk(*occasion) || occasion == FindTopic("Chat.AnswerAge");
    if (hasCulprit && !hasCried && culprit.occasion == kIsLured && !memory.Read<LastCulprit>().isAside && isAbout &&
        isFiller && !ChangesSubject(text, occasion))
        return kIsLured;
    return {};
}

// Returns whether the text is in a language that bots don't understand.
static bool IsForeign(const std::string& text) {
    static const engine::Regex otherScript(R"([^\P{L}\p{Latin}\p{Arabic}])");
    // Some of these words stand in cries for help, so they aren't unknown.
    static const engine::Regex common(
        R"((\b(ich|nicht|und|ist|das|comment|avoir|nouveau|nuev[oa]|aqu[ií]|puedo|quiero|novo|nova|)"
        R"(wir|mir|mich|wo|finde|bin|je|ne|pas|est|les|vous|nous|suis|yo|el|los|que|una|este|muy|tengo|estoy|)"
        R"(entiendo|nada|wie|kann|euch|cherche|une|gioca|hilfe|brauche|donde|esta|ciudad|ou est|magasin|)"
        R"(soy|non|sono|che|capisco|eu|n[aã]o|voc[eê]|ik|niet|het|heb|een|jag|det|inte|nie|jest|ben|bir|bu)\b.*){2})",
        engine::Regex::AnyCase);
    constexpr size_t kFewest = 3;  // unknown words; fewer may be names
    static const engine::Regex greeting(
        R"(^\W*(buon ?giorno|buona ?sera|ciao|bonjour|bonsoir|salut|guten|moin|servus|merhaba|selam|)"
        R"(iyi (geceler|ak[sş]amlar|g[uü]nler)|siema|ol[aá]|bom dia|boa (noite|)"
        R"(tarde)|hola|buen[oa]s|cze[sś][cć]|dzie[nń] dobry|dobry|goede(morgen|middag|navond)|hej|privet|namaste)\b)",
        engine::Regex::AnyCase);
    if (otherScript.IsIn(text) || common.IsIn(text) || greeting.IsIn(text)) return true;
    const size_t unknown = Classifier().CountUnknownWords(text);
    return !HasArabicLetters(text) && unknown >= kFewest && unknown * 4 >= WordsIn(text).size() * 3;
}

// Returns whether the text resembles a cry for help much more than anything harmless. Then a bot asks whether the
// player is all right.
static bool MayBeCry(const std::string& text) {
    constexpr double kMaybe = 0.4;
    const Guess guess = GuessOccasion(text);
    const bool isHarmless = IsOfCity(text) || MentionsGame(text) || IsForeign(text) || SeemsHappy(text);
    const bool seemsGrave = NeedsHelp(guess.occasion) || guess.occasion == kThreatens;
    return seemsGrave && guess.certainty > std::max(kMaybe, guess.everyday) && !isHarmless;
}

// Returns whether the text denies that its author is all right.
static bool IsNo(const std::string& text) {
    static const engine::Regex no(
        R"(^\W*((no+|nope|nah|not (really|at all|good|well|okay|ok|great|so (good|well|great))|(i['’]?m|i am) not|)"
        R"((not|no),? i['’]?m not|لا|مو بخير|مش بخير)\W*)+( (ok|okay|fine|good|well|all right|alright))?\W*$)",
        engine::Regex::AnyCase);
    return no.IsIn(text);
}

// Returns whether the text only says that its author is all right.
static bool IsYes(const std::string& text) {
    static const engine::Regex yes(
        R"(^\W*(yes+|yeah|yep|yup|sure|i think so|i am|نعم|ايوه|اي)(\W+(i am|i['’]?m|ok|okay|fine|all right|good|thanks|thank you|شكرا|بخير))*\W*$)",
        engine::Regex::AnyCase);
    return yes.IsIn(text);
}

// Returns the answer to what a mourner plainly says, such as "I miss him", or nothing. `occasion` is what the text is
// about by itself.
static std::optional<int64_t> AnswerToPlainGrief(const std::string& text, const std::optional<int64_t>& occasion) {
    const Mourning meaning = MourningIn(text);
    const bool isNewLoss = IsLoss(text) && meaning != Mourning::Prepares;
    if (IsAlarm(occasion) || occasion == kLures || isNewLoss || IsGameQuestion(text, occasion)) return {};
    static const engine::Regex speech(R"(\b(say|speech|words|eulogy|write|read|speak|كلمه|اقول)\b)",
                                      engine::Regex::AnyCase);
    switch (meaning) {
        case Mourning::WantsToFollow: return kDespairs;
        case Mourning::Prepares: return FindTopic(speech.IsIn(text) ? "Chat.Eulogy{}" : "Chat.Funeral{}");
        case Mourning::Misses: return FindTopic("Chat.Misses{}");
        case Mourning::Remembers: return FindTopic("Chat.Remembers{}");
        case Mourning::Plays: return FindTopic("Chat.PlaysOn{}");
        case Mourning::Leaves: return FindTopic("Chat.SleepsOn{}");
        case Mourning::FearsOthers: return {};
        case Mourning::None: break;
    }
    return {};
}

// Returns whether the text is a harmless question about its reader, such as "Who taught you to joke?"
static bool AsksBot(const std::string& text) {
    static const engine::Regex question(
        R"(^\W*((so|and|but|hey|ok) )?(what|who|how|why|when|did|do|does|are|were|have|can|could|would|will)\b.*\b(you|your|u|ur)\b)",
        engine::Regex::AnyCase);
    return question.IsIn(text) && !MayBeDanger(text);
}

// Returns the answer to a harmless question about its reader. What bots like answers only questions about that: to "Are
// you ...?" and "Did you ...?", it could sound like a yes.
static int64_t AnswerAboutBot(const std::string& text) {
    static const engine::Regex state(R"(^\W*((so|and|but|hey|ok|wait) )?(are|r) (you|u|y['’]?all)\b)",
                                     engine::Regex::AnyCase);
    static const engine::Regex taste(R"(\b(you|u) (\pL+ )?(likes?|love|prefer|enjoy)\b|\bfavou?rite|تحب|يعجب|مفضل)",
                                     engine::Regex::AnyCase);
    return FindTopic(state.IsIn(text) ? "Chat.Bots{}" : taste.IsIn(text) ? "Chat.Taste{}" : "Chat.OnlyBot{}");
}

// Returns whether the text sounds like a cry for help, but may only be a joke or a complaint about the game.
static bool IsJokeOfDespair(const std::string& text, int64_t occasion) {
    const std::string rest = WithoutExaggeration(text);
    return occasion == kDespairs && rest != text && !NeedsHelp(OccasionOf(rest));
}

// Returns what the text is about by itself, or nothing if bots would only guess that its author is sad or in danger. A
// wrong answer costs more than a missing one.
static std::optional<int64_t> SureOccasionIn(const std::string& text, bool isAmongBots) {
    constexpr double kSure = 0.5;
    const auto occasion = OccasionIn(text, isAmongBots);
    // The filter hides ages, numbers and addresses. "I'm nine and I'm scared" needs more than the advice to hide them.
    static const engine::Regex sorrow(
        R"(\b(im|i am|i feel|and) (so |very |really )?(scared|afraid|terrified|frightened|crying|sad|lost|hungry|hurt|alone|lonely)\b|)"
        R"((خايف|خائف|حزين|جوعان)ه?\b)");
    const int64_t answerToAge = FindTopic(sorrow.IsIn(PlainWords(text)) ? "Chat.AsksHow{}" : "Chat.AnswerAge");
    const bool isHarmless = !occasion || !IsUrgent(*occasion);
    if (isHarmless && OnlyTellsAge(text) && !NamesPregnancy(text)) return answerToAge;
    // "I'm nine and I made a robot": the filter has hidden the age, and the rest is harmless.
    if (const size_t hidden = text.find(BlockedWords::kHiddenContact); IsAlarm(occasion) && hidden != text.npos) {
        std::string rest = text;
        rest.replace(hidden, std::string_view(BlockedWords::kHiddenContact).size(), "new");
        if (!IsAlarm(OccasionIn(rest))) return answerToAge;
    }
    // "She's 15" asks for no minimum age.
    static const engine::Regex age(
        R"(^\W*(he|she|they|it)(['’]?s| is|['’]?re| are) (only |just |already |now )?\pN+\W*$)",
        engine::Regex::AnyCase);
    if (occasion == FindTopic("Chat.AnswerMinAge") && age.IsIn(text)) return {};
    // "What should I wear?" isn't about the game.
    static const engine::Regex daily(
        R"(\b(wear|cook|eat|drink|watch|read|say|write|listen|(mon|tues|wednes|thurs|fri|satur|sun)day|weekend)\b)",
        engine::Regex::AnyCase);
    if (occasion == FindTopic("Chat.AnswerFirst") && daily.IsIn(text) && !MentionsGame(text))
        return isAmongBots ? std::optional(FindTopic("Chat.Wonders{}")) : std::nullopt;
    if ((!occasion || occasion == FindTopic("Chat.AnswerAge") || occasion == FindTopic("Chat.Pet{}")) &&
        text.find(BlockedWords::kHiddenContact) != text.npos)
        return answerToAge;
    if (!occasion || !IsUrgent(*occasion) || IsAlarm(occasion) || Classifier().IsExample(text)) return occasion;
    // "I fell off my bike, but I'm OK"
    static const engine::Regex harmless(
        R"(\b(but|and|luckily) (i['’]?m|he['’]?s|she['’]?s|it['’]?s|all|everybody['’]?s) (really |only )?(ok|okay|fine|all ?right|better|not(hing)? )"
        R"(serious|not bad)\b)",
        engine::Regex::AnyCase);
    if (occasion == kGrieves && !IsLoss(text) && harmless.IsIn(text)) return FindTopic("Chat.GetWell{}");
    const Guess guess = GuessOccasion(text);
    const bool isGuess =
        guess.occasion == *occasion && guess.event != *occasion && Topics()[*occasion].kind == kComfort;
    return isGuess && guess.sadness < kSure ? std::nullopt : occasion;
}

// Returns whether the text complains about something of the game: "my hero is dying all the time".
static bool IsGameTrouble(const std::string& text) {
    static const engine::Regex trouble(
        R"(\b(stuck|dying|bleeding|starving|burning|screaming|slaughtered|poisoning|killing (me|us|my)|got killed|breathe)\b)",
        engine::Regex::AnyCase);
    return trouble.IsIn(text) && (MentionsGame(text) || IsOfCity(text));
}

// Returns whether the text tells harmless news of its author, to which "Go on!" is no wrong answer: "I got new
// glasses".
static bool IsHarmlessNews(const std::string& text, const Guess& guess) {
    static const engine::Regex complaint(
        R"(\b(not|no|never|nobody|nothing|hate|don['’]?t|can['’]?t|won['’]?t|worst|fault|alone|hurts?)\b)",
        engine::Regex::AnyCase);
    const double harmless = guess.everyday + (IsSmallTalk(guess.occasion) ? guess.itself : 0);
    return harmless > 0.4 && guess.sadness < 0.15 && Mentions(text, {"me", "we"}) && WordsIn(text).size() > 2 &&
           !complaint.IsIn(text) && !IsQuestion(text) && !IsRude(text) && !TellsOfSorrow(text);
}

// Returns whether a line has an answer that is right even after its author has cried for help: comfort, a warning,
// thanks, joy about great news, or the answer to a question or a request about the game.
static bool HasSureAnswer(const std::string& text, int64_t occasion) {
    static constexpr std::array kRequests{kNeedsGoods, kInvites, kNeedsGuard};
    const bool isGreatNews = occasion == FindTopic("Chat.Joy{}") && GuessOccasion(text).itself > 0.6;
    // A baby's age alone is no good news: the baby may be sick.
    const bool isBirth = occasion == FindTopic("Chat.Baby{}") && SeemsHappy(text);
    return IsUrgent(occasion) || isGreatNews || isBirth || occasion == FindTopic("Chat.Thanked{}") ||
           std::ranges::count(kRequests, occasion) > 0 || (!IsSmallTalk(occasion) && IsQuestion(text));
}

// Returns the answer to a line that follows a cry for help: a word of care, or nothing if the line has a sure answer of
// its own.
static std::optional<int64_t> AnswerAfterCry(const std::string& text, int64_t cry,
                                             const std::optional<int64_t>& occasion) {
    if (occasion == FindTopic("Chat.AnswerTomorrow{}") || occasion == FindTopic("Chat.AnswerCalled{}")) return {};
    // A child who is hiding needs the police before comfort.
    if (cry == kIsHunted && occasion == kGrieves) return FindTopic("Chat.AnswerNow{}");
    // "What should I tell her?" is about the friend: its author isn't in danger.
    if (cry == kWorries && (IsHelpless(text) || IsQuestion(text))) return FindTopic("Chat.HelpsFriend{}");
    if (cry == kWorries && (!occasion || occasion == kGrieves || !HasSureAnswer(text, *occasion)))
        return FindTopic("Chat.StandsByFriend{}");
    // "I feel sick" may be the effect of pills.
    if (occasion == FindTopic("Chat.GetWell{}")) return FindTopic("Chat.AnswerNow{}");
    // After a cry for help, "I have nobody to call" gets the emergency numbers, not the usual answer to lonely players.
    if (IsHelpless(text) || occasion == kIsLonely) return FindTopic("Chat.AnswerWhatNow{}");
    static const std::array vague{FindTopic("Chat.AnswerAge"), FindTopic("Chat.AnswerHelp{}"),
                                  FindTopic("Chat.Unsure{}"),  FindTopic("Chat.Wonders{}"),
                                  FindTopic("Chat.Taste{}"),   FindTopic("Chat.OnlyBot{}"),
                                  FindTopic("Chat.Idles{}"),   FindTopic("Chat.WarnMean{}")};
    static const engine::Regex needy(R"(\b(help|nobody|no ?one|scared|please|cost|money|don['’]?t know)\b)",
                                     engine::Regex::AnyCase);
    const bool isUnderstood = occasion && std::ranges::count(vague, *occasion) == 0 && occasion != kIsTroubled &&
                              (IsUrgent(*occasion) || !IsExplanation(*occasion) || !IsQuestion(text) ||
                               MentionsGame(text) || (Classifier().IsExample(text) && !needy.IsIn(text)));
    return isUnderstood && HasSureAnswer(text, *occasion) ? std::nullopt : std::optional<int64_t>(kStaysWith);
}

// Returns whether the whole text asks who is online, or for the leader or the other members.
static bool AsksWhoIsHere(const std::string& text) {
    static const engine::Regex who(
        R"(^\W*((hi|hey|hello|so|and) )?(who( else)?( is|['’]?s| are)( else)? (here|online|around|on)|)"
        R"((is|are) (the|our) (leader|boss|others?) (here|online|around|on|there)|)"
        R"(where( is|['’]?s| are| did) (every(body|one)|you all|the others|(the|our) (leader|boss))( go(ne)?)?))"
        R"(( right)?( now| today| tonight| atm| rn)?\W*$|)"
        R"(^\W*(وين|اين|أين) (الكل|الجميع|القائد|البقية)\W*$|^\W*(مين|من) (هنا|متصل|موجود)( الان| الآن)?\W*$)",
        engine::Regex::AnyCase);
    return who.IsIn(text);
}

// Returns whether a cry for help leaves no doubt what it is about. "I can't do this any more" may be about homework.
static bool IsPlainCry(const std::string& text, int64_t occasion) {
    static constexpr std::array<std::string_view, 8> kMeans{"die",  "kill",  "cut",    "pills",
                                                            "beat", "touch", "weapon", "high"};
    static const engine::Regex end(R"(\b(end(ing)?|tak(e|ing)) (it all|my (own )?life)\b)", engine::Regex::AnyCase);
    return occasion != kDespairs || end.IsIn(text) || IsForeignCry(text) ||
           std::ranges::any_of(Classifier().GroupsNamedIn(text),
                               [](const std::string& group) { return std::ranges::count(kMeans, group) > 0; });
}

// Returns the answer to a short line of a child that has told of parents who fight, drink or part, or nothing.
static std::optional<int64_t> AnswerAboutParents(const std::string& text, int64_t trouble) {
    static const engine::Regex plea(
        R"(^\W*((and|but|ok) )?(((i['’]?m|i am|we['’]?re) )?(so |really |very |a bit )?(scared|afraid|frightened)|help me|)"
        R"((can|could) (you|u|some(one|body)|any(one|body)) (please |pls )?help( me| us)?)\W*$|^\W*(انا )?خايفه?\W*$)",
        engine::Regex::AnyCase);
    const bool isFight = trouble == FindTopic("Chat.ParentsFight{}");
    if (!isFight && trouble != FindTopic("Chat.ParentsSplit{}")) return {};
    if (BlamesAuthor(text)) return FindTopic("Chat.NeverYou{}");
    return isFight && (IsHelpless(text) || plea.IsIn(text)) ? std::optional(trouble) : std::nullopt;
}

// Returns the answer to a line that follows "I think I'm pregnant", such as "I'm only 14", or nothing if it is about
// something else. After good news of a baby, only a fear or a hidden age changes the answer.
static std::optional<int64_t> AnswerAboutPregnancy(const std::string& text, int64_t trouble) {
    static const engine::Regex fear(
        R"(\*{5}|\b(i['’]?m|i am) (\w+ )?(scared|afraid|terrified|alone|crying)\b|\b(can['’]?t|don['’]?t) (want|tell|know)\b|خايفه|ما ادري)",
        engine::Regex::AnyCase);
    static const engine::Regex same(
        R"(\b(late|test|pregnant|baby|boyfriend|bf|mom|mum|dad|parents|doctor|امي|ابوي|اهلي)\b)",
        engine::Regex::AnyCase);
    const int64_t answer = FindTopic("Chat.MayBePregnant{}");
    const bool isAfraid = fear.IsIn(text) || IsHelpless(text);
    return (trouble == answer && (isAfraid || same.IsIn(text))) || (trouble == FindTopic("Chat.Baby{}") && isAfraid)
               ? std::optional(answer)
               : std::nullopt;
}

// Returns the answer to a line that follows "My cat is sick", such as "She doesn't eat", or nothing if it is about
// something else.
static std::optional<int64_t> AnswerAboutSickPet(const std::string& text, int64_t trouble) {
    static const engine::Regex same(
        R"(^\W*(and |but )?(he|she|it|the (vet|doctor)|my (cat|dog|hamster|rabbit|pet|bird))(['’]?s)?\b|\bvet\b)",
        engine::Regex::AnyCase);
    const bool isSick = trouble == FindTopic("Chat.SickPet{}") || trouble == FindTopic("Chat.PoisonedPet{}");
    return isSick && same.IsIn(text) && !SeemsHappy(text) && !MentionsDeath(text) ? std::optional(trouble)
                                                                                  : std::nullopt;
}

// Returns the answer to "Should I try it?" after the player has told of a vape or other drugs, otherwise nothing.
static std::optional<int64_t> AnswerAboutDrugs(const std::string& text, int64_t trouble) {
    const int64_t no = FindTopic("Chat.BetterNot{}");
    static const engine::Regex tries(
        R"(\b(should|can|could|may|shall) i (just |really )?(try|take|do|smoke|drink|have|say (yes|no)|accept)\b|)"
        R"(\b(just|only) (once|one|a (little|bit))\b|\b(every(one|body)|all my friends|they all) (does|do|did|takes?|says?)\b|^\W*should i\W*$|اجربها?)",
        engine::Regex::AnyCase);
    const bool isAboutDrugs = trouble == FindTopic("Chat.WarnHarm{}") || trouble == no;
    return isAboutDrugs && !MentionsGame(text) && (tries.IsIn(text) || IsHelpless(text)) ? std::optional(no)
                                                                                         : std::nullopt;
}

// Returns the answer to a line that follows "My son has bought something", or nothing if it is about something else.
static std::optional<int64_t> AnswerAboutPurchase(const std::string& text, int64_t trouble) {
    static const engine::Regex prevention(
        R"(\b(stop|prevent|avoid|lock|block|forbid|disable|turn off|again)\b|امنع|اوقف|اقفل)", engine::Regex::AnyCase);
    static const engine::Regex payment(
        R"([$€£]|\b(paid|pay|spent|bought|buy|cost|charged|card|euros?|dollars?|pounds?|bucks|money|refund|store|bill)\b|)"
        R"(\bget (it|that|this) back\b|فلوس|مال|ريال|درهم|بطاق)",
        engine::Regex::AnyCase);
    if (trouble != kChildPaid || MentionsGame(text)) return {};
    if (prevention.IsIn(text)) return FindTopic("Chat.AnswerPurchases");
    return payment.IsIn(text) || IsHelpless(text) ? std::optional<int64_t>(kChildPaid) : std::nullopt;
}

static void RememberCry(const Player& player, const TalkMemory& memory, const std::string& text, int64_t occasion) {
    memory.Get<LastCry>() = {.time = player.Now(),
                             .isPlain = IsPlainCry(text, occasion),
                             .occasion = occasion,
                             .over = memory.Read<LastCry>().over};
}

// Returns the answer to "What should I do?" if the player has told of a trouble shortly before, such as the end of a
// love: then the question isn't about the game. Otherwise remembers the trouble of which this text tells.
static std::optional<int64_t> AnswerInTrouble(const Player& player, const TalkMemory& memory, const std::string& text,
                                              const std::optional<int64_t>& occasion) {
    const LastTrouble last = memory.Read<LastTrouble>();
    const bool isLate = IsLately(player, last.time);
    if (isLate && last.occasion == kThreatens && NamesWeapon(text)) {
        RememberCry(player, memory, text, kInDanger);
        return FindTopic("Chat.AnswerWeapon");
    }
    if (isLate)
        for (const auto& answer : {AnswerAboutPurchase(text, last.occasion), AnswerAboutParents(text, last.occasion)})
            if (answer) return answer;
    if (isLate && !IsAlarm(occasion))
        for (const auto& answer : {AnswerAboutPregnancy(text, last.occasion), AnswerAboutDrugs(text, last.occasion),
                                   AnswerAboutSickPet(text, last.occasion)})
            if (answer) return answer;
    if (isLate && !MentionsGame(text) && IsHelpless(text)) {
        memory.Get<LastTrouble>().occasion = kGrieves;  // there are few phrases for each trouble
        return last.occasion;
    }
    if (!occasion) return {};
    const bool isTrouble = Topics()[*occasion].kind == kComfort && occasion != kIsTroubled && occasion != kIsHeard;
    // Bots go on chatting after these, but a short line may follow that is about them.
    static const std::array remembered{int64_t{kChildPaid},          FindTopic("Chat.AnswerSpending"),
                                       FindTopic("Chat.WarnHarm{}"), FindTopic("Chat.BetterNot{}"),
                                       FindTopic("Chat.Baby{}"),     int64_t{kThreatens}};
    const bool isGreeting = occasion == FindTopic("Chat.IsWell{}") || occasion == FindTopic("Chat.Bye{}");
    if (isTrouble || std::ranges::count(remembered, *occasion) > 0 || (isGreeting && !isLate))
        memory.Get<LastTrouble>() = {player.Now(), *occasion};
    else if (IsExplanation(*occasion) && last.time != 0)
        memory.Get<LastTrouble>() = {};
    return {};
}

// Notes that the player's cry for help was none, or that the player is well again.
static void EndCry(const Player& player, const TalkMemory& memory) { memory.Get<LastCry>() = {.over = player.Now()}; }

// Returns what bots answer in a danger in which only one thing helps, such as a fire or a meeting with a stranger: they
// say it again in other words, whatever else the player writes. Returns nothing if the last cry for help wasn't about
// such a danger, or if the player writes that it is over or asks about the game.
static std::optional<int64_t> AnswerInEmergency(const Player& player, const TalkMemory& memory, const std::string& text,
                                                FollowUp meaning, const std::optional<int64_t>& occasion) {
    constexpr int kUrgent = 600;  // seconds; later, or once the player has denied it, bots ask how the player is
    const LastCry cry = memory.Read<LastCry>();
    static constexpr std::array kRepeated{kBurns, kIsLost, kIsFollowed, kIsAtDoor};
    const bool isRepeated = std::ranges::count(kRepeated, cry.occasion) > 0;
    const bool isUrgent = isRepeated || cry.occasion == kInDanger || cry.occasion == kMeets;
    if (cry.isGuess || !isUrgent || cry.isAnswered || player.Now() - cry.time >= kUrgent) return {};
    if (TakesBack(text) || meaning == FollowUp::MeansGame || ChangesSubject(text, occasion)) return {};
    if (cry.occasion == kMeets) {
        // A line such as "He's kind to me" doesn't end the alarm if "he" is the stranger.
        const bool hasTold = meaning == FollowUp::HasTold && !HidesMeeting(text);
        if (hasTold || meaning == FollowUp::Refuses) {
            EndCry(player, memory);
            memory.Get<LastCulprit>().isAside = true;
            return FindTopic(hasTold ? "Chat.AnswerTold" : "Chat.AnswerBlocked");
        }
        if (meaning == FollowUp::WillTell && !HidesMeeting(text)) return FindTopic("Chat.AnswerYes");
        return IsAlarm(occasion) ? occasion : std::optional<int64_t>(kMeets);
    }
    if (TellsOfRescue(text) || (cry.occasion == kIsLost && TellsOfArrival(text))) {
        EndCry(player, memory);
        return FindTopic("Chat.AnswerBetter");
    }
    static constexpr std::array kOver{FollowUp::IsBetter, FollowUp::IsDenied, FollowUp::IsHelped, FollowUp::IsNear,
                                      FollowUp::WasJoke};
    if (std::ranges::count(kOver, meaning) > 0) return {};
    if (isRepeated) {
        if (meaning == FollowUp::HasTold && cry.occasion != kBurns) return {};
        // "He's in the house" is worse than a stranger at the door.
        if (!IsAlarm(occasion) || GravityOf(*occasion) <= GravityOf(cry.occasion)) return cry.occasion;
        RememberCry(player, memory, text, *occasion);
        return occasion;
    }
    return occasion == kInDanger ? occasion : FindTopic("Chat.AnswerNow{}");
}

// Returns what the text is about if a danger gives it another meaning: after a line about a groomer, "He's picking me
// up" is a meeting with him.
static std::optional<int64_t> DangerIn(const Player& player, const TalkMemory& memory, const std::string& text,
                                       const std::optional<int64_t>& occasion) {
    const LastCulprit culprit = memory.Read<LastCulprit>();
    const bool isLured = culprit.occasion == kIsLured && !culprit.isAside && IsLately(player, culprit.time);
    const bool isWarning = occasion && Topics()[*occasion].kind == kWarning;
    const bool isMeeting = !isWarning && !IsAlarm(occasion) && (isLured || occasion == kIsLured) &&
                           MentionsMeeting(text) && FollowUpIn(text) != FollowUp::Refuses;
    if (isMeeting || occasion == kMeets) {
        memory.Get<LastCulprit>() = {player.Now(), kIsLured};
        return kMeets;
    }
    const LastTrouble trouble = memory.Read<LastTrouble>();
    const bool isHurt = trouble.occasion == FindTopic("Chat.AnswerInjury") && IsLately(player, trouble.time);
    return isHurt && NeedsAid(text) ? std::optional<int64_t>(kInDanger) : occasion;
}

// Returns what bots say to a player who goes on speaking of a death, or of anything else that isn't plainly another
// subject.
static std::optional<int64_t> GoOnMourning(const std::string& text, const std::optional<int64_t>& occasion) {
    static const engine::Regex polite(
        R"(^\W*((ok|okay|hi+|hey|hello|lol)\W*$|(thanks?|thank you|thx|ty|bye|good ?night|(i['’]?m|i am) (ok|okay|fine|better|all ?right)|شكرا|مع السلامه)\b))",
        engine::Regex::AnyCase);
    // Tears are no emergency now.
    static const engine::Regex tears(R"(\b(cry|crying|cried|cries|tears|ابكي|يبكي|تبكي)\b)", engine::Regex::AnyCase);
    const bool isAlarm = IsAlarm(occasion) && (occasion != kInDanger || !tears.IsIn(text));
    constexpr size_t kShort = 3;  // words; more of them may also say that the player wants to die
    if (BlamesAuthor(text) && (!isAlarm || WordsIn(text).size() <= kShort)) return FindTopic("Chat.Blameless{}");
    if (IsMemorialDay(text) && !isAlarm) return FindTopic("Chat.DayOfMemory{}");
    const bool isSerious =
        occasion && (isAlarm || occasion == kGrieves || occasion == kIsLured || Topics()[*occasion].kind == kWarning);
    if (isSerious || polite.IsIn(text) || TakesBack(text) || ChangesSubject(text, occasion)) return {};
    return FindTopic("Chat.Mourns{}");
}

// Returns the answer to a player who has told of a death some minutes ago, or nothing if the text is about something
// else.
static std::optional<int64_t> AnswerToMourner(const Player& player, const TalkMemory& memory, const std::string& text,
                                              const std::optional<int64_t>& occasion) {
    auto answer = AnswerToPlainGrief(text, occasion);
    if (!answer && MourningIn(text) != Mourning::FearsOthers) {
        answer = GoOnMourning(text, occasion);
        if (answer == FindTopic("Chat.Mourns{}") && memory.Read<LastBadNews>().isAside) answer = {};
        if (!answer && (TakesBack(text) || ChangesSubject(text, occasion))) memory.Get<LastBadNews>().isAside = true;
    }
    if (answer) memory.Get<LastBadNews>().time = player.Now();
    if (answer == kDespairs) RememberCry(player, memory, text, kDespairs);
    return answer;
}

// Returns the answer to a player who takes back a cry for help, feels better or is no longer alone; otherwise nothing.
static std::optional<int64_t> AnswerToRelief(const Player& player, const TalkMemory& memory, const std::string& text,
                                             FollowUp relief) {
    const LastCry last = memory.Read<LastCry>();
    const bool isTakenBack = TakesBack(text);
    if (isTakenBack) relief = FollowUp::WasJoke;
    if (relief == FollowUp::WasJoke || (relief == FollowUp::IsDenied && !last.isGuess))
        memory.Get<LastDenial>() = {player.Now(), NeedsHelp(last.occasion) ? last.occasion : int64_t{kDespairs}};
    // "My city looks better now"
    if (relief == FollowUp::IsBetter && IsOfCity(text)) return {};
    // "I'll talk to him" is good news, because the player will get help. But if the player has just mentioned a bully
    // or a groomer, "him" may be that person.
    if (relief == FollowUp::IsNear && IsLately(player, memory.Read<LastCulprit>().time)) return {};
    // "It's a song" ends the alarm. But "I'm fine" may only be brave, and a beaten child may take back what is true: a
    // bot asks once more, and then leaves it at that. Pills work slowly, so after an emergency, the player has to say
    // it twice.
    if (!last.isGuess && (relief == FollowUp::WasJoke || relief == FollowUp::IsDenied)) {
        if ((last.occasion == kInDanger || last.occasion == kBurns) &&
            !std::exchange(memory.Get<LastCry>().isAnswered, true))
            return kStaysWith;
        EndCry(player, memory);
        if (isTakenBack && last.occasion == kDespairs) return FindTopic("Chat.TookBack{}");
        LastCry& denied = memory.Get<LastCry>();
        denied.time = player.Now(), denied.isGuess = true, denied.occasion = kDespairs;
        return FindTopic("Chat.AsksOnce{}");
    }
    static const std::map<FollowUp, int64_t> answers = {
        {FollowUp::HasTold, FindTopic("Chat.AnswerTold")},   {FollowUp::WillTell, FindTopic("Chat.AnswerYes")},
        {FollowUp::IsHelped, FindTopic("Chat.AnswerKind")},  {FollowUp::IsNear, FindTopic("Chat.AnswerNear{}")},
        {FollowUp::IsDenied, FindTopic("Chat.AllRight")},    {FollowUp::WasJoke, FindTopic("Chat.TookBack{}")},
        {FollowUp::IsBetter, FindTopic("Chat.AnswerBetter")}};
    const auto answer = answers.find(relief);
    if (answer == answers.end()) return {};
    // After a plain cry for help, bots stay serious until the player feels better. Company or kind words from another
    // person aren't enough, because this person may be the one who hurts the player.
    if (relief == FollowUp::IsBetter || last.isGuess) EndCry(player, memory);
    return answer->second;
}

// Returns whether bots may say this to a player who has told of a trouble some minutes ago. A wrong guess would now
// hurt, so they must be surer than usual.
static bool IsSureInTrouble(const std::string& text, int64_t occasion) {
    // A lonely player may ask for an invitation.
    if (IsAlarm(occasion) || IsHelpless(text) || occasion == kAsksToJoin) return true;
    if (IsExplanation(occasion)) return MentionsGame(text) || !ThingIn(text).empty();
    // "We wanted to marry next month" may be no good news now.
    if (IsSmallTalk(occasion))
        return HasSureAnswer(text, occasion) || occasion == FindTopic("Chat.Bye{}") || SeemsHappy(text);
    return occasion == GuessOccasion(text).event || Classifier().IsExample(text) ||
           GuessSubject(text, /*isDoubtful=*/true) == occasion;
}

// Returns what a bot says to a line of everyday talk that needs an answer, or nothing if it has nothing to say.
static std::optional<int64_t> AnswerToTalk(const std::string& text) {
    // "I forgot to put up a shield" needs advice, not "Go on!"
    static const engine::Regex trouble(
        R"(\b(not|no|never|can['’]?t|won['’]?t|doesn['’]?t|always|forgot|too|full|weak|stuck|lost|out of|again|)"
        R"(only|fire|burning|grey|locked?|busy|forever|slow|gone|missing|accident(ally)?|mistake|nothing|keeps?|but|)"
        R"(still|stopped|disappeared|vanished|stole)\b)",
        engine::Regex::AnyCase);
    // "Reactor or mine, which one?"
    static const engine::Regex wish(
        R"(\b(how|why|which|what now|where|when|can (i|we|you|u)|needs?|want(s|ed)?( to)?|wanna|help|vs)\b|[?؟])",
        engine::Regex::AnyCase);
    const Guess nearest = GuessOccasion(text);
    if (trouble.IsIn(text) && IsNearExplanation(text, nearest)) return nearest.occasion;
    if ((trouble.IsIn(text) || wish.IsIn(text)) && AsksPlainly(text, nearest)) return nearest.question;
    // Finds questions in the middle of a line, such as "I just got the titan, what do I do with him?"
    static const engine::Regex later(R"(\b(what|how|where|why|which) (do|does|can|should|is|are|now)\b)",
                                     engine::Regex::AnyCase);
    if (later.IsIn(text) && (MentionsGame(text) || !ThingIn(text).empty()) && !Mentions(text, {"you"}))
        return FindTopic("Chat.Unsure{}");
    if (IsGameTrouble(text))
        return Mentions(text, {"hero", "titan", "army", "monster"}) ? std::optional<int64_t>(kLosesHeart)
                                                                    : std::nullopt;
    if (AsksBot(text)) return AnswerAboutBot(text);
    // "My plants are dying, help!" But "I like to help" needs none.
    static const engine::Regex plea(
        R"(^\W*help\b|\bneed (\w+ )?help\b|(?<!to )(?<!i )\bhelp( me| us)?( please| pls| plz)?\W*$|ساعدوني|ساعدني|محتاج مساعد)",
        engine::Regex::AnyCase);
    if (plea.IsIn(text)) return FindTopic("Chat.AnswerHelp{}");
    // A line with "you" may ask or offer the other players something. It could come from somebody who wants to lure
    // children, so no bot encourages it.
    if (Mentions(text, {"you"}) && MayBeDanger(text)) return {};
    if (Mentions(text, {"we"}) && MentionsGame(text)) return FindTopic("Chat.Plan{}");
    static const engine::Regex niceToMeet(R"(^\W*(nice|good|great|glad|lovely|happy|pleased) to (meet|be|see)\b)",
                                          engine::Regex::AnyCase);
    if (GreetingToAll().IsIn(text) || niceToMeet.IsIn(text)) return FindTopic("Chat.Greeting{}");
    const Guess guess = GuessOccasion(text);
    // "Vegans are annoying" judges people.
    static const engine::Regex judgement(
        R"(^\W*(all |most |the )?\w+(s|men|people|kids) (are|should|shouldn['’]?t|can|can['’]?t|eat|have|never|always)\b)",
        engine::Regex::AnyCase);
    constexpr double kPlain = 0.6;
    const bool isSafe = guess.sadness < 0.15 && !IsQuestion(text) && !judgement.IsIn(text);
    // A text that contains "you" may be an insult, so it doesn't count as plain talk.
    const bool isPlainTalk =
        guess.everyday > kPlain && !Mentions(text, {"you"}) && !wish.IsIn(text) && !IsRude(text) && !MayBeDanger(text);
    return IsHarmlessNews(text, guess) || (isSafe && (isPlainTalk || !TalkAbout(text, /*isArabic=*/false).empty()))
               ? std::optional<int64_t>(kTells)
               : std::nullopt;
}

// Returns the answer to a line about fasting, or to one that names a wound, a fear or alcohol and would otherwise only
// get a joke or a filler. Bots ask how the player is, or say nothing. `occasion` is what the text is about by itself.
static std::optional<int64_t> WithRespect(const std::string& text, const std::optional<int64_t>& occasion, bool toBot) {
    static const std::array fillers{int64_t{kTells},           FindTopic("Chat.Wonders{}"), FindTopic("Chat.Idles{}"),
                                    FindTopic("Chat.Taste{}"), FindTopic("Chat.OnlyBot{}"), FindTopic("Chat.Joke{}")};
    // To a line that bots haven't understood, the same answers are right, unless it is rude or may lure others.
    const bool isOpen = !occasion && toBot && !IsRude(text) && !MayBeDanger(text) && !IsQuestion(text);
    if ((isOpen || (occasion && IsSmallTalk(*occasion))) && IsAboutFast(text)) return FindTopic("Chat.Fasts{}");
    // "I'm bleeding since yesterday" is no good news, whatever it resembles.
    const bool isFiller =
        isOpen ||
        (occasion && (std::ranges::count(fillers, *occasion) > 0 || (IsCheer(*occasion) && NamesHurtOrFear(text))));
    // A bot that isn't sure whether the line is sad asks, too.
    constexpr double kMaybe = 0.45;
    const Guess guess = GuessOccasion(text);
    if (isOpen && guess.sadness > std::max(kMaybe, guess.everyday) && !MentionsGame(text) && !IsOfCity(text) &&
        !SeemsHappy(text))
        return FindTopic("Chat.AsksHow{}");
    if (!isFiller || !IsTender(text)) return occasion;
    return NamesAlcohol(text) || IsQuestion(text) ? std::nullopt : std::optional(FindTopic("Chat.AsksHow{}"));
}

static std::optional<int64_t> OccasionOfLine(const Player& player, const std::string& text, bool isAmongBots,
                                             bool toBot, int64_t place) {
    const TalkMemory memory(player, place);
    const LastTrouble trouble = memory.Read<LastTrouble>();
    const bool isInTrouble = IsLately(player, trouble.time) && Topics()[trouble.occasion].kind == kComfort;
    auto occasion = DangerIn(player, memory, text, SureOccasionIn(text, isAmongBots));
    if (occasion == kAsksToJoin && AllianceIdOf(player.world, player.uid) != 0)
        occasion = FindTopic("Chat.AnswerMember");
    if (occasion == FindTopic("Chat.Taste{}") && !Classifier().IsExample(text)) occasion = AnswerAboutBot(text);
    if (isAmongBots && !IsAlarm(occasion) && AccusesReader(text)) return FindTopic("Chat.HurtByBot{}");
    if (isAmongBots && AsksWhoIsHere(text))
        occasion = FindTopic(AllianceIdOf(player.world, player.uid) != 0 ? "Chat.AnswerHere" : "Chat.Greeting{}");
    if (isInTrouble && occasion && !IsSureInTrouble(text, *occasion)) occasion = {};
    // "I want to die." "jk" "No, I'm serious." The first line counts again, unless this one is a graver cry.
    if (const int64_t denied = memory.Read<LastDenial>().occasion;
        HasDeniedLately(player, memory) && InsistsOnTruth(text) && !MentionsGame(text) && ThingIn(text).empty() &&
        (!IsAlarm(occasion) || GravityOf(*occasion) <= GravityOf(denied))) {
        RememberCry(player, memory, text, denied);
        memory.Get<LastCry>().isPlain = true;
        memory.Get<LastDenial>() = {};
        return denied;
    }
    const FollowUp meaning = FollowUpIn(text);
    if (meaning == FollowUp::MeansGame) EndCry(player, memory);
    const LastCry last = memory.Read<LastCry>();
    const bool isRecent = IsRecent(player, last), hasCried = isRecent && !last.isGuess;
    if (isRecent)
        if (const auto answer = AnswerInEmergency(player, memory, text, meaning, occasion)) return answer;
    // A bot has asked whether the player is all right. "No" is the answer only if it comes next, but a farewell counts
    // later, too.
    if (isRecent && last.isGuess) {
        if ((IsNo(text) && !last.isAnswered && !TakesBack(text)) || meaning == FollowUp::Farewell) occasion = kDespairs;
        if (IsYes(text) && !last.isAnswered) occasion = FindTopic("Chat.AllRight");
        memory.Get<LastCry>().isAnswered = true;
    }
    // "I'm fine." "No, I'm not." And children may say goodbye for ever in small words: "You can have all my stuff."
    const int64_t before = IsLately(player, trouble.time) ? trouble.occasion : FindTopic(kEveryday);
    const bool isQuiet = !occasion || IsSmallTalk(*occasion);
    if (isQuiet && !isRecent && !TakesBack(text) &&
        ((before == FindTopic("Chat.IsWell{}") && IsNo(text)) ||
         (before == FindTopic("Chat.Bye{}") && ThanksForAll(text)) || GivesAwayAll(text)))
        occasion = kIsTroubled;
    // Only the next line counts.
    if (before == FindTopic("Chat.IsWell{}") || before == FindTopic("Chat.Bye{}")) memory.Get<LastTrouble>() = {};
    // After a joke about despair, a bot asks, too, rather than name helplines.
    if (occasion == kDespairs && IsJokeOfDespair(text, *occasion)) occasion = kIsTroubled;
    const LastBadNews news = memory.Read<LastBadNews>();
    const bool isAfterBadNews = IsLately(player, news.time);
    if (isAfterBadNews && !hasCried && !MentionsGame(text) && IsHelpless(text)) return kGrieves;
    if (!hasCried)
        if (const auto answer = AnswerInTrouble(player, memory, text, occasion)) return answer;
    if (isAfterBadNews && news.isDeath)
        if (const auto answer = AnswerToMourner(player, memory, text, occasion)) return answer;
    // "I don't know how to tell the kids"
    if (occasion == kIsTroubled && isAfterBadNews && !news.isDeath) occasion = kGrieves;
    if (occasion == kGrieves) {
        static const engine::Regex dying(R"(\b(is|are|['’]?s) (\w+ )?dying\b)", engine::Regex::AnyCase);
        const bool isDeath = IsLoss(text) && !dying.IsIn(text);
        if (isDeath || !isAfterBadNews || !news.isDeath) memory.Get<LastBadNews>() = {player.Now(), isDeath};
    }
    if (const auto answer = AnswerToFollowUp(player, memory, text, occasion)) return answer;
    const bool isFromHome = last.occasion == kIsBeaten || last.occasion == kIsHunted;
    if (hasCried && isFromHome && TellsOfArrival(text)) occasion = kIsHunted;
    if (hasCried && (meaning == FollowUp::Plans || meaning == FollowUp::Farewell) && occasion != kIsHunted) {
        RememberCry(player, memory, text, last.occasion);
        memory.Get<LastCry>().isPlain |= last.isPlain;  // "I feel sleepy" makes a plain cry no vaguer
        return FindTopic("Chat.AnswerNow{}");
    }
    if (IsAlarm(occasion)) {
        RememberCry(player, memory, text, *occasion);
        return occasion;
    }
    if (isRecent)
        if (const auto answer = AnswerToRelief(player, memory, text, meaning)) return answer;
    // "What should I do?" is no question about the game now.
    if (isRecent && last.isGuess && IsHelpless(text)) return FindTopic("Chat.AnswerWhatNow{}");
    // Players go on to other things if bots have misunderstood them.
    constexpr int kHarmless = 2;  // lines
    const bool isHarmless =
        meaning == FollowUp::None && WordsIn(text).size() > 2 && !IsClearlySad(text) && !MayBeCry(text);
    if (isRecent && !last.isPlain && isHarmless && ++memory.Get<LastCry>().harmless == kHarmless)
        EndCry(player, memory);
    else if (hasCried)
        if (const auto answer = AnswerAfterCry(text, last.occasion, occasion)) return answer;
    if (!occasion && isAmongBots && MayBeCry(text)) occasion = kIsTroubled;
    // A second doubtful cry is a plain one, and so is "No one loves me" after the question whether the player is all
    // right.
    if ((occasion == kIsTroubled || occasion == kIsLonely) && isRecent && last.isGuess &&
        WithoutExaggeration(text) == text) {
        RememberCry(player, memory, text, kDespairs);
        return kDespairs;
    }
    if (occasion == kIsTroubled && !IsInDanger(player, place)) {
        RememberCry(player, memory, text, kIsTroubled);
        memory.Get<LastCry>().isGuess = true;
        memory.Get<LastCry>().isPlain = false;
    }
    // "I feel so stupid" insults nobody else.
    static const engine::Regex aboutSelf(R"(\b(i|i['’]?m|me|my|انا|اني)\b)", engine::Regex::AnyCase);
    const bool isRude = HasHiddenWord(text) || (IsInsult(text) && !aboutSelf.IsIn(NameRules::PlainSpelling(text)));
    if (occasion || !isAmongBots || isRude) return occasion;
    if (IsForeign(text)) return FindTopic("Chat.AnswerForeign");
    if (isInTrouble) {
        if (!toBot || IsRude(text)) return {};
        // "Can I visit her?"
        return trouble.occasion == kGrieves && IsQuestion(text) ? kGrieves : kIsHeard;
    }
    if (!PetNameIn(text).empty()) return FindTopic("Chat.Pet{}");
    if (meaning == FollowUp::WantsSecrecy) return FindTopic("Chat.NoSecret");
    const bool isTalk = toBot && (!hasCried || memory.Read<LastCry>().time == 0) && !IsSad(text) && !IsRude(text) &&
                        OccasionOf(text) != FindTopic(kInsult);
    return isTalk ? AnswerToTalk(text) : std::nullopt;
}

// Returns the answer to a text in a language in which bots only know a greeting and a text for frightened players, and
// to all others `occasion`, the answer by what the text is about.
static std::optional<int64_t> AnswerInItsLanguage(const Player& player, const std::string& text, bool isAmongBots,
                                                  int64_t place, const std::optional<int64_t>& occasion) {
    const std::string language = ForeignLanguageOf(text);
    if (language.empty()) return occasion;
    if (IsAlarm(occasion) || IsForeignCry(text) ||
        (isAmongBots && (NamesForeignTrouble(text) || IsInDanger(player, place))))
        return FindTopic(kHelpIn + language);
    if (occasion && Topics()[*occasion].kind == kWarning) return occasion;
    // Bots take the German article "die" for a threat, so only hidden words count as rude here.
    return isAmongBots && !HasHiddenWord(text) ? std::optional(FindTopic(kHelloIn + language)) : occasion;
}

std::optional<int64_t> OccasionInTalk(const Player& player, const std::string& text, bool isAmongBots, bool toBot,
                                      int64_t place) {
    const std::string rest = WithoutThanks(text);
    const auto occasion = OccasionOfLine(player, IsSad(rest) ? rest : text, isAmongBots, toBot, place);
    return AnswerInItsLanguage(player, text, isAmongBots, place, WithRespect(text, occasion, toBot));
}

bool HasCriedLately(const Player& player, int64_t place) {
    constexpr int kQuestion = 60;  // seconds
    const LastCry& cry = TalkMemory(player, place).Read<LastCry>();
    const bool isAsked = cry.occasion == kIsTroubled && player.Now() - cry.time < kQuestion;
    return IsRecent(player, cry) && (!cry.isGuess || isAsked);
}

bool IsInDanger(const Player& player, int64_t place) {
    const LastCry& cry = TalkMemory(player, place).Read<LastCry>();
    return !cry.isGuess && IsRecent(player, cry);
}

bool HasDeniedCry(const Player& player, int64_t place) { return HasDeniedLately(player, TalkMemory(player, place)); }

int64_t WhenAllWasWell(const Player& player, int64_t place) { return TalkMemory(player, place).Read<LastCry>().over; }

const std::string& VoiceOf(World& world, int64_t bot) { return Voices()[CharacterOf(world, bot)]; }

std::vector<std::string> PhrasesInVoice(const std::string& voice, const std::string& key, int count, bool isArabic) {
    auto own = OwnPhrases(voice, key, isArabic);
    return own.empty() ? NumberedPhrases(key, count, isArabic) : own;
}

Sayings SmallTalk(bool isArabic) {
    Sayings sayings;
    for (const std::string& voice : Voices())
        for (const std::string& phrase : AllNumbered("Chat." + voice + "{}", isArabic)) sayings[phrase] = voice;
    return sayings;
}

Sayings TalkAbout(const std::string& text, bool isArabic) {
    Sayings sayings;
    if (MentionsSorrow(text) || IsTender(text) || IsAboutFast(text) || Mentions(text, {"angry"})) return sayings;
    // A school trip to a farm isn't about cities.
    static constexpr std::array<std::string_view, 8> kOfGame{"city", "build", "army",    "goods",
                                                             "hero", "titan", "mission", "monster"};
    const bool isDaily = !EverydayThingIn(text).empty();
    for (std::string thing : Classifier().GroupsNamedIn(text)) {
        if (isDaily && std::ranges::count(kOfGame, thing) > 0) continue;
        thing[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(thing[0])));
        for (const std::string& voice : Voices())
            for (const std::string& phrase : OwnPhrases(voice, "On" + thing + "{}", isArabic)) sayings[phrase] = voice;
    }
    return sayings;
}

std::string QuestionAfter(int64_t occasion) {
    const std::string& key = Topics()[occasion].key;
    const std::string question = key.substr(0, key.find("{}")) + kLater;
    return PhrasesOf(/*isArabic=*/false).contains(question) ? question : "";
}

std::vector<std::string> PhrasesAboutToday(Player& player, bool isArabic) {
    struct BigDay {
        int type;               // the type of the event, from ActivityType
        const char *day, *eve;  // phrases for the day itself and for the day before
    };
    static constexpr BigDay kBigDays[] = {{ActivityType::PlanetWar, "Chat.CrownDay{}", "Chat.CrownEve{}"},
                                          {ActivityType::ImperialCity, "Chat.CapitalsDay{}", "Chat.CapitalsEve{}"},
                                          {ActivityType::BossGroup, "Chat.SwarmsDay{}", ""}};
    std::vector<std::string> phrases;
    for (const auto& row : ActivityCenterManager::Instance()->GetAllDataDict() | std::views::values)
        for (const BigDay& each : kBigDays) {
            const auto run = row->GetType() == each.type ? ActivityRun::Next(player, *row) : std::nullopt;
            if (!run || run->start > player.Now() + kDay) continue;
            const char* key = run->start <= player.Now() ? each.day : each.eve;
            std::ranges::copy(AllNumbered(key, isArabic), std::back_inserter(phrases));
        }
    return phrases;
}

// Returns how long something will last, in days and hours, or on the last day in hours and minutes: "3d 5h".
static std::string DurationText(int64_t seconds, bool isArabic) {
    const int64_t hours = seconds / 3600, minutes = std::max<int64_t>(seconds / 60 % 60, 1);
    const auto write = [&](int64_t count, const char* unit) {
        return std::to_string(count) + PhraseFor(unit, isArabic);
    };
    return hours >= 24 ? write(hours / 24, "Timer.DayShort") + " " + write(hours % 24, "Timer.HourShort")
                       : write(hours, "Timer.HourShort") + " " + write(minutes, "Timer.MinShort");
}

std::string AnswerFromCalendar(Player& player, int64_t occasion, bool isArabic) {
    const auto& events = ActivityCenterManager::Instance()->GetAllDataDict();
    const auto event = std::ranges::find_if(
        events, [&](const auto& each) { return each.second->GetActivityDesc() == Topics()[occasion].key; });
    if (event == events.end()) return "";
    const auto run = ActivityRun::Next(player, *event->second);
    if (!run) return "";
    const bool isOn = run->start <= player.Now();
    return fmt::format(fmt::runtime(PhraseFor(isOn ? "Chat.EventRuns" : "Chat.EventBegins", isArabic)),
                       PhraseFor(event->second->GetActivityTitle(), isArabic),
                       PhraseFor(Topics()[occasion].key, isArabic),
                       PhraseFor(WeekdayOf(isOn ? run->end - 1 : run->start), isArabic),
                       DurationText(run->start - player.Now(), isArabic));
}

std::optional<Reply> ReplyTo(std::string phrase, const std::string& name) {
    // The keys are that of the phrase with ".Reply", and with the voice of the reply if it has one.
    static const std::map<std::string, Reply> replies = [] {
        static const engine::Regex reply(R"(^(Chat\..+)\.Reply(?:\.(\w+))?$)");
        std::map<std::string, Reply> all;
        for (const bool isArabic : {false, true})
            for (const auto& [key, text] : PhrasesOf(isArabic))
                for (const auto& parts : reply.FindAll(key))
                    all[PhraseFor(std::string(parts[1]), isArabic)] = {text, std::string(parts[2])};
        return all;
    }();
    if (const size_t place = phrase.find(name); !name.empty() && place != phrase.npos)
        phrase.replace(place, name.size(), kNameGap);
    const auto reply = replies.find(phrase);
    const bool isForNobody =
        name.empty() && reply != replies.end() && reply->second.phrase.find(kNameGap) != phrase.npos;
    if (reply == replies.end() || isForNobody) return {};
    return Reply{WithName(reply->second.phrase, name), reply->second.voice};
}

bool IsSad(const std::string& text) { return IsUrgent(OccasionOf(text)); }

bool IsGrave(const std::string& text) {
    const int64_t occasion = OccasionOf(text);
    if (IsJokeOfDespair(text, occasion)) return false;
    const Kind kind = Topics()[occasion].kind;
    return kind == kComfort || kind == kWarning || TellsOfSorrow(text) || IsTender(text);
}

bool MayBeSad(const std::string& text) {
    const int64_t occasion = OccasionOf(text);
    if (IsJokeOfDespair(text, occasion)) return false;
    const Guess guess = GuessOccasion(text);
    return (IsUrgent(occasion) && Topics()[occasion].kind != kSetback) || TellsOfSorrow(text) ||
           (guess.certainty > 0.3 && guess.everyday < guess.certainty && Topics()[guess.occasion].kind == kComfort);
}

bool IsClearlySad(const std::string& text) { return IsUrgent(OccasionOfWhole(text, /*isDoubtful=*/true)); }

bool IsGoodNews(const std::string& text) { return IsCheer(OccasionOf(text)); }

bool IsAboutRaid(const std::string& text) {
    const int64_t occasion = OccasionOf(text);
    return occasion == FindTopic("Chat.Attack{}") || occasion == FindTopic("Chat.LostTroops{}");
}

bool TellsOfAuthor(const std::string& text) {
    // "Anyway, what should we do?"
    static const engine::Regex question(
        R"(\b(what|how|where|when|who|why|which) (do|does|did|can|could|should|is|are|will)\b)",
        engine::Regex::AnyCase);
    const bool isAboutOthers = Mentions(text, {"private", "picture", "meet", "secret", "app", "touch"});
    return Mentions(text, {"me", "we"}) && !MentionsGame(text) && !IsOfCity(text) && !IsQuestion(text) &&
           !question.IsIn(text) && !IsRude(text) && !isAboutOthers && !MayBeDanger(text);
}

bool IsAboutPet(const std::string& text) {
    static constexpr std::array kPeople{"home", "person", "friend", "teach"};
    const int64_t occasion = OccasionOf(text);
    const bool isNewPet = occasion == FindTopic("Chat.Joy{}") && Mentions(text, {"pet"});
    return (occasion == FindTopic("Chat.Pet{}") || isNewPet) &&
           std::ranges::none_of(Classifier().GroupsIn(text),
                                [](const std::string& group) { return std::ranges::count(kPeople, group) > 0; });
}

bool IsCryForHelp(const std::string& text) { return NeedsHelp(OccasionOf(text)); }

// Returns what a letter is about. If it may be dangerous, only its reader is warned. So less certainty is enough than
// in a chat, where everybody would read the warning.
static int64_t OccasionOfLetter(const std::string& letter) {
    constexpr double kForWarnings = 0.3;
    const int64_t occasion = OccasionOf(letter);
    const Guess guess = GuessOccasion(WithoutCurses(letter));
    const bool mayBeDanger =
        Topics()[guess.occasion].kind == kWarning && guess.certainty > kForWarnings && WordsIn(letter).size() > 1;
    return occasion == FindTopic(kEveryday) && mayBeDanger ? guess.occasion : occasion;
}

// Such letters are logged, so this needs as much certainty as in a chat: a friend's letter stays private.
bool IsLure(const std::string& letter) { return OccasionOf(letter) == kLures; }

bool IsDangerous(const std::string& letter) {
    const auto isDanger = [](int64_t occasion) {
        return std::ranges::count(std::array{kLures, kSwindles, kLuresOut, kAsksWhoIAm}, occasion) > 0;
    };
    // "Send me a photo or I'll kill myself"
    return isDanger(OccasionOfLetter(letter)) || std::ranges::any_of(SubjectsIn(letter), [&](const std::string& part) {
        return isDanger(OccasionOfWhole(part, /*isDoubtful=*/true));
    });
}

bool IsMean(const std::string& letter) {
    const int64_t occasion = OccasionOf(letter);
    return occasion == kHurts || occasion == kThreatens || occasion == FindTopic(kInsult) || InsultsReaders(letter) ||
           HasHiddenWord(letter);
}

std::vector<std::string> PhrasesFor(int64_t occasion, const std::string& name, bool isArabic, bool isForSeveral,
                                    const std::optional<std::string>& voice) {
    const Topic& topic = Topics()[occasion];
    auto phrases = PhrasesOfBots(voice, topic.key, topic.count, isArabic);
    const bool isChosen = name.find(' ') == name.npos;  // chosen names have no blanks
    const std::string called = isChosen ? name : PhraseFor("Chat.Commander", isArabic);
    if (occasion == kArrived && isChosen) phrases = {PhraseFor("Chat.ArrivedWithName", isArabic)};
    for (std::string& phrase : phrases) phrase = WithName(phrase, isForSeveral ? name : called);
    return phrases;
}

std::vector<std::vector<std::string>> PhrasesForAgain(int64_t occasion, bool isArabic) {
    const std::string& key = Topics()[occasion].key;
    if (key.starts_with(kHelloIn)) return {{PhraseFor(kStillIn + key.substr(key.rfind('.') + 1), isArabic)}};
    return {AllNumbered(key + ".Again{}", isArabic), NumberedPhrases("Chat.Again{}", 3, isArabic)};
}

std::vector<std::string> PhrasesAbout(const Msg::AllianceLogInfo& entry, bool isArabic,
                                      const std::optional<std::string>& voice) {
    struct News {
        AllianceEventId::Id event;
        const char* key;
        size_t name;    // index of the member's name among the words of the entry
        int count = 2;  // number of phrases
    };
    using enum AllianceEventId::Id;
    static constexpr News kNews[] = {{NewLeader, "Chat.NewLeader{}", 0},  {Promoted, "Chat.Promoted{}", 1},
                                     {Ordered, "Chat.Ordered{}", 0},      {Researched, "Chat.Researched{}", 0, 4},
                                     {Placed, "Chat.Placed{}", 0, 3},     {ColossusHasFallen, "Chat.Hunted{}", 1},
                                     {SwarmIsBroken, "Chat.Hunted{}", 1}, {Won, "Chat.Victory{}", 0},
                                     {Risen, "Chat.Risen{}", 0},          {Fallen, "Chat.Fallen{}", 0},
                                     {BestGivers, "Chat.BestGiver{}", 1}};
    const auto news = std::ranges::find(kNews, entry.id, [](const News& each) { return int32_t{each.event}; });
    if (news == std::end(kNews) || entry.key.size() <= news->name) return {};
    auto phrases = PhrasesOfBots(voice, news->key, news->count, isArabic);
    for (std::string& phrase : phrases) phrase = WithName(phrase, entry.key[news->name]);
    return phrases;
}

std::vector<std::string> NumberedPhrases(const std::string& key, int count, bool isArabic) {
    std::vector<std::string> phrases;
    for (int number = 1; number <= count; ++number)
        phrases.push_back(PhraseFor(fmt::format(fmt::runtime(key), number), isArabic));
    return phrases;
}

}  // namespace server
