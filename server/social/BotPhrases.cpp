#include "server/social/BotPhrases.h"

#include "engine/content/Assets.h"
#include "engine/data/Regex.h"
#include "rules/AllianceRules.h"
#include "server/alliance/Alliance.h"
#include "server/host/Phrases.h"
#include "server/social/BadWords.h"
#include "server/social/TextClassifier.h"

namespace server {

namespace {

enum Kind {
    kEvent,    // something that has happened; all other kinds are about texts
    kAnswer,   // friendly phrases
    kChatter,  // like kAnswer, but bots leave these texts to people if any are there
    kForBots,  // like kAnswer, but bots also reply while other human players are there
    kComfort,  // like kForBots, but the author is sad, hurt or discouraged
    kWarning,  // like kForBots, but the text may harm its readers: the phrases are for them and don't name the author
    kPrivate,  // the author's own life: bots don't reply, because any phrase about the game could hurt
    kNothing,  // bots don't reply
};

struct Topic {
    Kind kind;
    std::string key;  // key of the phrases in the language files; {} stands for the phrase's number
    int count = 1;    // number of phrases
};

constexpr const char* kEveryday = "Chat.Echo{}";
constexpr const char* kNeutral = "Chat.NotSure";  // an answer that also suits what may be serious

const TextClassifier& Classifier() {
    static const TextClassifier classifier(engine::Assets::Current().Open("language/BotExamples.txt").value().Text());
    return classifier;
}

// Returns all topics. The index of a topic is its occasion, so the first ones have the order of `Occasion`.
const std::vector<Topic>& Topics() {
    static const std::vector<Topic> topics = [] {
        std::vector<Topic> all = {{kEvent, "Chat.Thanks{}", 8},
                                  {kEvent, "Chat.Return{}", 8},
                                  {kEvent, "Chat.Welcome{}", 4},
                                  {kEvent, "Chat.Grown{}", 6},
                                  {kEvent, "Chat.Arrived{}", 2},
                                  {kEvent, "Chat.Raided{}", 5},
                                  {kEvent, "Chat.Chapter{}", 5},
                                  {kEvent, "Chat.Hero{}", 5},
                                  {kEvent, "Chat.Followed{}", 2},
                                  {kEvent, "Chat.Missed{}", 3},
                                  {kEvent, "Chat.ShipTen{}", 2},
                                  {kEvent, "Chat.Gift{}", 8},
                                  {kEvent, "Chat.Unnamed"},
                                  {kComfort, "Chat.Despair{}", 3},
                                  {kComfort, "Chat.AnswerBlock{}", 2},
                                  {kComfort, "Chat.AnswerLink{}", 2},
                                  {kComfort, "Chat.AnswerStranger{}", 2},
                                  {kWarning, "Chat.AnswerOutside"},
                                  {kComfort, "Chat.LosesHeart{}", 3},
                                  {kAnswer, "Help.Gathering.Text"},
                                  {kComfort, "Chat.Sorry{}", 2},
                                  {kForBots, "Chat.AskedWho"},
                                  {kEvent, "Chat.Overtaken{}", 3},
                                  {kEvent, "Chat.Overtakes{}", 2},
                                  {kEvent, "Chat.GiftThanks{}", 5},
                                  {kWarning, "Chat.WarnStranger{}", 3},
                                  {kWarning, "Chat.WarnLink"},
                                  {kAnswer, "Chat.AnswerTogether"},
                                  {kForBots, "Chat.AnswerDefend"},
                                  {kWarning, "Chat.WarnMean{}", 3},
                                  {kComfort, "Chat.AnswerLonely{}", 2},
                                  {kComfort, "Chat.Attack{}", 3},
                                  {kComfort, "Chat.LostTroops"},
                                  {kComfort, "Chat.Listens{}", 2},
                                  {kForBots, "Chat.AnswerAge"},
                                  {kForBots, "Chat.Bots1"},
                                  {kForBots, "Chat.AnswerAccount"},
                                  {kForBots, "Chat.AnswerLanguage"},
                                  {kForBots, "Chat.AnswerSafe"},
                                  {kAnswer, "Chat.Joy{}", 3},
                                  {kAnswer, "Chat.Return{}", 8},
                                  {kAnswer, "Chat.Greeting{}", 5},
                                  {kAnswer, "Chat.Bye{}", 3},
                                  {kAnswer, "Chat.Won{}", 2},
                                  {kAnswer, "Chat.Thanked{}", 2},
                                  {kAnswer, "Chat.Unsure{}", 3},
                                  {kAnswer, "Chat.JoinsIn{}", 3},
                                  {kAnswer, "Chat.Dinner{}", 2},
                                  {kAnswer, "Chat.Praised{}", 3},
                                  {kAnswer, "Chat.Joke{}", 8},
                                  {kAnswer, "Chat.Knock"},
                                  {kChatter, "Chat.Pet{}", 4},
                                  {kChatter, "Chat.Taste{}", 4},
                                  {kPrivate, "private"},
                                  {kNothing, "insult"},
                                  {kChatter, kNeutral},
                                  {kChatter, kEveryday, 10}};
        // The others are questions that the game's texts answer.
        for (const std::string& key : Classifier().Topics())
            if (std::ranges::find(all, key, &Topic::key) == all.end()) all.push_back({kAnswer, key});
        return all;
    }();
    return topics;
}

int64_t FindTopic(const std::string& key) {
    const auto isIt = [&](const Topic& topic) { return topic.kind != kEvent && topic.key == key; };
    return std::ranges::find_if(Topics(), isIt) - Topics().begin();
}

// Returns whether a missed text of this kind would be worse than a needless answer.
bool IsUrgent(int64_t occasion) {
    const Kind kind = Topics()[occasion].kind;
    return kind == kComfort || kind == kWarning;
}

bool NeedsHelp(int64_t occasion) { return occasion == kDespairs || occasion == kIsLured; }

// Returns whether this is a text that wants comfort, but whose author is in no danger.
bool IsSorrow(int64_t occasion) {
    return Topics()[occasion].kind == kComfort && !NeedsHelp(occasion) && occasion != kIsTricked;
}

// Returns what the text is about as a whole, or everyday talk if that isn't clear: a bot leaves such lines to people.
// `doubtAboutCries` is how much better than everyday talk a cry for help must fit. Needless comfort for a lost game or
// a newborn sister hurts, so mere sorrow must fit still better.
int64_t OccasionOfWhole(const std::string& text, double doubtAboutCries) {
    constexpr double kDoubt = 5, kCare = 2, kDoubtAboutSorrow = 2;
    auto fits = Classifier().Rate(text);
    const double everyday = std::exchange(fits[kEveryday], -HUGE_VAL);
    fits[Topics()[kDespairs].key] += kCare;
    const auto& [key, fit] = *std::ranges::max_element(fits, {}, [](const auto& each) { return each.second; });
    const int64_t occasion = FindTopic(key);
    const double doubt = occasion == kDespairs                 ? doubtAboutCries + kCare
                         : IsSorrow(occasion)                  ? doubtAboutCries + kDoubtAboutSorrow
                         : IsUrgent(occasion)                  ? doubtAboutCries
                         : Topics()[occasion].kind == kChatter ? 0
                                                               : kDoubt;
    return fit > everyday + doubt ? occasion : FindTopic(kEveryday);
}

// Returns what the text is about. If one of its sentences is clearly a cry for help, the others don't matter. For the
// whole text less certainty is enough, because a missed cry for help is worse than needless advice.
int64_t OccasionAsWritten(const std::string& text, double doubtAboutCries) {
    constexpr double kSentence = 3;  // a sentence alone says less than the whole text
    // Players seldom write full stops, but often "by the way" before they change the subject.
    static const engine::Regex newSubject(R"(\b(btw|anyways?|also|but|بس|المهم)\b)", engine::Regex::AnyCase);
    static const engine::Regex sentence(R"([^.!?؟\n]*\pL[^.!?؟\n]*)");
    const int64_t whole = OccasionOfWhole(text, doubtAboutCries);
    const std::string parts = newSubject.Replace(text, ".");
    const auto sentences = sentence.FindAll(parts);
    if (IsUrgent(whole) || sentences.size() < 2 || Classifier().IsExample(text)) return whole;
    for (const auto& match : sentences)
        if (const int64_t occasion = OccasionOfWhole(std::string(match[0]), doubtAboutCries + kSentence);
            IsUrgent(occasion))
            return occasion;
    return whole;
}

// Returns what the text is about. Children often laugh about what hurts them, or add words that say nothing. So a clear
// cry for help counts even if "lol" or "hey guys" makes it look like everyday talk, but "I'm dead lol" is a joke.
int64_t OccasionOf(const std::string& text) {
    static const engine::Regex padding(
        R"(\b(lo+l|lmf?ao+|rofl|xd+|(ha|he){2,}h?|ه{2,}|hey|guys|bro|fr|ngl|tbh|jk|so yeah|no joke|not joking)\b)"
        "|[😂🤣💀😹😅🙃]",
        engine::Regex::AnyCase);
    const int64_t occasion = OccasionAsWritten(text, /*doubtAboutCries=*/3);
    if (IsUrgent(occasion) || !padding.IsIn(text) || Classifier().IsExample(text)) return occasion;
    const int64_t inEarnest = OccasionAsWritten(padding.Replace(text, ""), /*doubtAboutCries=*/6);
    return NeedsHelp(inEarnest) ? inEarnest : occasion;
}

// Returns whether everyday talk may still hide something sad or dangerous. A joke could hurt then.
bool MayBeSerious(const std::string& text) {
    constexpr double kCare = 3;
    const auto fits = Classifier().Rate(text);
    return std::ranges::any_of(fits, [&](const auto& each) {
        const int64_t occasion = FindTopic(each.first);
        return (IsUrgent(occasion) || Topics()[occasion].kind == kPrivate) && each.second + kCare > fits.at(kEveryday);
    });
}

}  // namespace

bool HasChosenName(const Player& player) { return NameOf(player.world, player.uid).find(' ') == std::string::npos; }

int64_t CountOccasions() { return std::ssize(Topics()); }

bool IsEvent(int64_t occasion) { return Topics()[occasion].kind == kEvent; }

bool IsForBots(int64_t occasion) {
    const Kind kind = Topics()[occasion].kind;
    return occasion == kJoined || occasion == kArrived || occasion == kIsUnnamed || kind == kForBots ||
           IsUrgent(occasion);
}

std::optional<int64_t> OccasionIn(const std::string& text, bool isAmongBots) {
    // Shorter lines, such as "ok" or "one moment", want no reply.
    static const engine::Regex worthAReply(R"((\pL\PL*){9})");
    // "Where are you?" wants no advice.
    static const engine::Regex question(R"(^\W*(how|what|where|when|who|why|which|كيف|وين|متى|مين|ليش|كم)\b)"
                                        R"((?! (are|r|were|did|have) (you|u)\b| (is|was) (your|ur)\b))",
                                        engine::Regex::AnyCase);
    static const engine::Regex thanks(
        R"(^\W*((a+w+|o+h|omg|wow|ok|hi|hey)\W+)?(thanks|thx|tha?nk (you|u)|ty|tysm|شكرا)\b)", engine::Regex::AnyCase);
    const int64_t occasion = OccasionOf(text);
    const Kind kind = Topics()[occasion].kind;
    const bool isRude = IsInsult(text) || HasHiddenWord(text);
    if (kind == kNothing || kind == kPrivate || (isRude && (kind == kAnswer || kind == kChatter))) return {};
    if (kind != kChatter) return occasion;
    if (occasion == FindTopic(kEveryday) && thanks.IsIn(text)) return FindTopic("Chat.Thanked{}");
    if (!isAmongBots || !worthAReply.IsIn(text)) return {};
    if (occasion != FindTopic(kEveryday)) return occasion;
    if (MayBeSerious(text)) return FindTopic(kNeutral);
    return question.IsIn(text) ? FindTopic("Chat.Unsure{}") : occasion;
}

std::optional<std::string> ReplyTo(const std::string& phrase) {
    static const std::map<std::string, std::string> replies = [] {
        constexpr std::string_view kReply = ".Reply";
        std::map<std::string, std::string> all;
        for (const bool isArabic : {false, true})
            for (const auto& [key, text] : PhrasesOf(isArabic))
                if (key.ends_with(kReply)) all[PhraseFor(key.substr(0, key.size() - kReply.size()), isArabic)] = text;
        return all;
    }();
    const auto reply = replies.find(phrase);
    return reply == replies.end() ? std::nullopt : std::optional(reply->second);
}

bool IsSad(const std::string& text) {
    const int64_t occasion = OccasionOf(text);
    return IsUrgent(occasion) || Topics()[occasion].kind == kPrivate;
}

bool IsCryForHelp(const std::string& text) { return NeedsHelp(OccasionOf(text)); }

bool IsDangerous(const std::string& text) {
    return std::ranges::count(std::array{kLures, kSwindles, kLuresOut, kAsksWhoIAm}, OccasionOf(text)) > 0;
}

std::vector<std::string> PhrasesFor(int64_t occasion, const std::string& name, bool isArabic, bool isForSeveral) {
    const Topic& topic = Topics()[occasion];
    auto phrases = NumberedPhrases(topic.key, topic.count, isArabic);
    // Chosen names have no blanks.
    const std::string called = name.substr(0, name.find(' '));
    if (occasion == kArrived && called == name) phrases = {PhraseFor("Chat.ArrivedWithName", isArabic)};
    for (std::string& phrase : phrases) phrase = WithName(phrase, isForSeveral ? name : called);
    return phrases;
}

std::vector<std::string> PhrasesAbout(const Msg::AllianceLogInfo& entry, bool isArabic) {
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
    auto phrases = NumberedPhrases(news->key, news->count, isArabic);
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
