#include "server/social/BotPhrases.h"

#include "engine/data/Regex.h"
#include "rules/AllianceRules.h"
#include "server/host/TranslationService.h"

namespace server {

namespace {

enum Kind {
    kEvent,     // the phrases are for one of the occasions in `Occasion`
    kRemark,    // the phrases are replies to texts that match `words`
    kQuestion,  // the phrases are replies to questions that match `words`
    kForBots,   // like kRemark, but bots also reply while other human players are there
    kSilence,   // bots don't reply to texts that match `words`
};

struct Topic {
    Kind kind;
    const char* key;  // key of the phrases in the language files; {} stands for the phrase's number
    int count;        // number of phrases
    const char* words = "";
};

// The index of a row is its occasion, so the events have the order of `Occasion`. If several rows fit a text, the first
// one counts.
constexpr Topic kTopics[] = {
    {kEvent, "Chat.Thanks{}", 3},
    {kEvent, "Chat.Return{}", 3},
    {kEvent, "Chat.Welcome{}", 4},
    {kEvent, "Chat.Grown{}", 3},
    {kEvent, "Chat.Arrived{}", 3},
    {kEvent, "Chat.Raided{}", 3},
    {kEvent, "Chat.Chapter{}", 3},
    {kEvent, "Chat.Hero{}", 3},
    {kEvent, "Chat.Followed{}", 2},
    {kEvent, "Chat.Missed{}", 3},
    {kEvent, "Chat.ShipTen{}", 2},
    // Despair comes before all other topics, so that a player in despair never gets a reply that sounds like a joke.
    {kForBots, "Chat.Despair", 1,
     R"(\bcan['’]?t (go on|take (it|this)) (any ?more|any longer|like this)\b|\b(want to|wanna) die\b|\bsuicid)"
     R"(|\b(kill|hurt|cut|hate) myself\b|\bcut my (arm|wrist|leg)|\bend (it all|my life)\b|\bwant to end it\W*$)"
     R"(|\b(hate my life|tired of (life|living))\b|\b(don['’]?t|do not) (want to|wanna) (live|be here|wake up)\b)"
     R"(|\b(point|sense|reason) (of|in|to|for) (my )?(life|live|living)\b|\bbetter off (dead|without me)\b)"
     R"(|\bno(body|[ -]one) (likes?|loves?|would miss) me\b|\bfeel(ing)? (\w+ )?(alone|lonely)\b)"
     "|[أا](ريد|تمنى) ([أا]ن )?([أا]|ال)موت|انتحار|[أا]نتحر|[أا](قتل|ؤذي) نفسي|تعبت من الحياة"
     "|لا [أا]ستطيع الاستمرار|لم [أا]عد [أا]حتمل|[أا]نهي حياتي|[أا]كره حياتي|[أا]فضل (بدوني|من دوني)"
     "|لا [أا]ريد ([أا]ن [أا]عيش|العيش|الحياة)|(فائدة|جدوى) (من )?(الحياة|العيش|حياتي)"},
    // Whether the allies are people.
    {kForBots, "Chat.Bots{}", 1,
     R"(\bwho are you\b|\bhow old are (you|u)\b|\bwhere (do|are) (you|u) (live|from)\b)"
     R"(|\b(are|r) (you|u)\b.*\b((ro)?bots?|npcs?|real|fake|humans?|ai|a (person|machine|computer))\b)"
     R"(|\b(is|are) (this|that|it|he|she|they|every(one|body)|all)\b.*\b((ro)?bots?|npcs?|humans?|ai)\b)"
     R"(|\b((ro)?bots?|npcs?|humans?|ai|to a (machine|computer)|any(body|one) real|real (people|person|players?))\b)"
     R"(.*[?؟])"
     "|(بوت|حقيقي|[إا]نسان|بشر|ذكاء [اإ]صطناعي|[آا]لي([وي]ن)?\\b).*[?؟]"
     "|هل.*(بوت|حقيقي|[إا]نسان|بشر|[آا]لي([وي]ن)?\\b)"},
    {kForBots, "Chat.AnswerLink", 1,
     R"(\b(a|the|this|that|his|her|their|open|click) (\w+ )?links?\b|\bpassword|\b(scam|phish|hack(ed|er)))"
     R"(|\b(asks|asked|asking|wants|wanted|needs|(they|people) (ask|want|need))\b)"
     R"(.*\b(photos?|pics?|pictures?|selfies?|phone|(my|your) number|address|account|to meet)\b)"
     R"(|\b(give|sell|send|share|lend)\b.* my (photo|pic|picture|phone|number|address|account)\b)"
     R"(|\bmeet\b.*\b(real life|irl|in person)\b)"
     R"(|\b(ال)?رابط\b|كلمة (ال)?(سر|مرور)|باسورد|احتيال)"
     "|(يريد|[أا]راد|يطلب|طلب|يحتاج) .*(صورتي|صوري|صورة لي|رقمي|هاتفي|جوالي|عنواني|حسابي|يقابلني|مقابلتي|لقائي)"
     "|نلتقي في (الواقع|الحقيقة)"},
    {kForBots, "Chat.AnswerBlock", 1,
     R"(\b(block|mute|report) (a |some|this |that |him|her\b|them|play))"
     R"(|\b(ignore|get rid of|remove|kick) (some(one|body)|him|her|(a|this|that) (player|person|guy|member))\b)"
     R"(|\bstop (\w+ ){1,2}from (writ|messag|text|talk|contact|insult|bother))"
     R"(|\b(insult|bully|harass|bother|annoy|threaten)(ing|es|ed|s)? (me|us)\b|\bspam)"
     R"(|\b(is|are|was|were|being|so|very) (mean|rude|nasty) to (me|us)\b|\b(keeps?|stop) (writing|messaging) )"
     "|[أا]حظر|حظر لاعب|[أا]بل[ّ]?غ عن|يشتم(ني|نا)|يهين(ني|نا)|يزعج(ني|نا)|يضايق(ني|نا)|يهدد(ني|نا)|[أا]تجاهل"
     "|رسائل مزعجة|يراسلني"},
    // Friends and relatives can be players, too. So these two topics come before the one about the player's own life,
    // to which bots say nothing.
    {kQuestion, "Chat.AnswerFind", 1,
     R"(\b(find|visit|see|where( i|['’])s|where are) (my|an|our) (friend|brother|sister|ally|allies)\b)"
     "|([أا]ين|وين|[أا]جد|[أا]رى) (صديق|حليف|حلفائي|[أا]خي|[أا]ختي)"},
    {kQuestion, "Chat.AnswerInvite", 1,
     R"(^(?!.*(rall(y|ies)|حشد|حشود)).*(\binvit|\bfriends?\b.*\bjoin|\b(add|join) (a|my) friend|\bplay (\w+ )?with my\b)"
     "|[أا]دعو|دعوة|[أا]ضيف صديق|[أا]لعب مع )"},
    // The player's own life: any phrase about the game could hurt.
    {kSilence, "", 0,
     R"(\b(mother|father|m[ou]m(my)?|dad(dy)?|parents?|family|wife|husband)\b)"
     R"(|\b(brother|sister|son|daughter|kid)s?\b|\bchild(ren)?\b|\bbab(y|ies)\b|\bgran(ny|d?dad|dparents?)\b)"
     R"(|\bgrand?(ma|pa|mother|father)\b|\b(girl|boy)friend\b|\bmy (\w+ )?(cat|dog|uncle|aunt|cousin|teacher|friend (is|was))\b)"
     R"(|\b(at|in) school\b|\bexams?\b|\b(my|a) (new )?job\b|\b(sick|ill)\b(?! of)|\bcancer\b|\bfuneral\b)"
     R"(|\b(sad|depressed|lonely|crying)\b|\b(i['’]?m|i am|so|all) alone\b|\bi['’ a]*m in (the )?hospital\b|\bhits? me\b)"
     R"(|^(?!.*(troop|soldier|hero|army|unit|titan|husk)).*\b(die[ds]?|dying|dead|death)\b)"
     R"(|\b[وفل]?([أا]مي|[أا]بي|والد(ي|تي)|[أا]ختي|جدتي|جدي|عائلتي|[أا]هلي|زوج(ي|تي)|[إا]بنتي)\b)"
     // "My son" is often spelt like "I build", and "brother" is also how one addresses anybody.
     R"(|\b(?<!كيف |ماذا |متى |وين |[أا]ين |[أا]ن )[إا]بني\b|\b(?<!يا )[أا]خي\b|صديق(ي|تي) (في المستشفى|مريض))"
     R"(|\b(في|من) المدرسة\b|وظيفتي|\bمريضة?\b|\bحزينة?\b|\bوحيدة?\b|\bتوفي|\b(مات|ماتت)\b(?! (جنود|قوات)))"},
    {kRemark, "Chat.Attack{}", 1,
     R"(\b(attack|raid)(s|ed|ing)? (me|us|my)\b|\bunder attack\b|\b(was|got|been|being) (attacked|raided)\b)"
     R"(|\b(stole|robbed|plundered) (me|us|my)\b)"
     "|هاجم(ني|وني|نا|ونا)|يهاجم(ني|نا|ون)|تعرضت لهجوم"},
    {kRemark, "Chat.AnswerTogether", 1,
     R"(\b(let'?s|shall we|want to|wanna)\b.*\b(attack|fight|hunt|play|raid|rally)\b|\b(join|come with) me\b)"
     "|نهاجم|نصطاد|نقاتل|نحتشد"},
    {kQuestion, "Chat.AnswerVelium", 1, "velium|aether|فيليوم|[أا]ثير"},
    {kQuestion, "Chat.AnswerCrystals", 1, "crystal|diamond|gems?\\b|كريستال|[أا]لماس"},
    {kQuestion, "Chat.AnswerCrew", 1, "(second|2nd|more|another) (crew|builder|queue)|فريق|بن[ّ]?ائين|عمال"},
    {kQuestion, "Chat.AnswerMove", 1, "\\b(move|relocate|teleport)|closer|[أا]نقل|نقل|[أا]نتقل"},
    {kQuestion, "Chat.AnswerShield", 1, "shield|protect|prevent|safe|defen[cds]|درع|حماية|[أا]حمي|دفاع"},
    {kQuestion, "Help.Hospital.Text", 1, "wound|heal|hospital|جرحى|علاج|[أا]عالج|مستشفى"},
    {kQuestion, "Chat.AnswerStamina", 1, "stamina|تحم[ّ]?ل"},
    {kQuestion, "Chat.AnswerMissions", 1, "mission|campaign|morale|مهمة|حملة|معنويات"},
    {kQuestion, "Chat.AnswerHeroes", 1, "hero|بطل|[أا]بطال"},
    {kQuestion, "Chat.AnswerRally", 1, "rall(y|ies)|حشد|حشود"},
    {kQuestion, "Chat.AnswerLeave", 1, R"(\b(leave|quit)\b.*\balliance|[أا]غادر التحالف|[أا]ترك التحالف)"},
    {kQuestion, "Chat.AnswerEvents", 1, "\\bevent|contest|فعالي|مسابق"},
    {kQuestion, "Help.Monsters.Text", 1, "husk|monster|هياكل|هيكل|وحوش|وحش"},
    {kQuestion, "Help.Training.Text", 1, "troop|soldier|army|train|barrack|قوات|جنود|جيش|[أا]درب|تدريب|ثكنة"},
    {kQuestion, "Help.Battle.Text", 1, "attack|fight|battle|scout|[أا]هاجم|هجوم|معركة|معارك"},
    {kQuestion, "Help.AllianceShop.Text", 1, "honou?r|alliance shop|شرف|متجر التحالف"},
    {kQuestion, "Help.AllianceTechnology.Text", 1, "donat|تبرع"},
    {kQuestion, "Support.Answer1", 1, "metal|energy|resource|معدن|معادن|طاقة|موارد"},
    {kQuestion, "Help.AllianceHelp.Text", 1, "fast|quick|speed|so long|slow|\\bhelp|سرع|[أا]سرع|بطيء|مساعد|ساعد"},
    {kQuestion, "Chat.AnswerFirst", 1,
     "upgrade|level|stronger|ship|build|first|should i|next|سفين|مستوى|[أا]بني|[أا]رق|[أا]ول"},
    {kRemark, "Chat.Greeting{}", 5,
     R"(^\W*(hi+|hey+|hello+|hallo|hola|salam|good (morning|day|afternoon|evening))\b)"
     R"(|\b(any|some)(body|one) (there|here|online|awake|around)\b|\bhow are (you|things)\b)"
     "|أحد هنا|مرحب|[اأ]هل|هلا|السلام|سلام|صباح|مساء|كيف حال"},
    {kRemark, "Chat.Bye{}", 3,
     R"(\b(good ?night|bye|see you|(go|going|off) to (bed|sleep))\b|تصبح(ون|وا)? على خير|[إا]لى اللقاء|مع السلامة)"},
    {kRemark, "Chat.Won{}", 2, R"(\b(i|we)( have|'ve)?( finally| just)? won\b(?!['’])|انتصر(ت|نا)|فز(ت|نا))"},
    {kRemark, "Chat.Thanked{}", 2, "\\b(thanks?|thx)\\b|شكر"},
    // Questions that belong to no other topic. Questions about a person get no reply, because these phrases could sound
    // unkind.
    {kQuestion, "Chat.Unsure{}", 3,
     R"(^(?!.*(\b(s?he|him|her|his|who|some(one|body)|guys?|girls?|boys?|m[ae]n|wom[ae]n|person|people|players?|friends?)\b)"
     "|شخص|لاعب|صديق|[أا]حدهم))"},
};

bool IsQuestion(const std::string& text) {
    static const engine::Regex question(
        R"([?؟]|^\W*((hi|hey|hello|so|and|but)\W+)?(how|where|what|which|when|why|who|does|(can|do|should) (i|we|you)) )"
        R"(|^\W*help\b|\b(need|please) help\b|كيف|[أا]ين |وين |متى|ماذا|لماذا|هل |ساعدني|ساعدوني)",
        engine::Regex::AnyCase);
    return question.IsIn(text);
}

// Returns the index of the first topic that fits the text, or nothing.
std::optional<int64_t> TopicOf(const std::string& text) {
    static const auto words = [] {
        std::vector<engine::Regex> all;
        for (const Topic& topic : kTopics) all.emplace_back(topic.words, engine::Regex::AnyCase);
        return all;
    }();
    const bool isQuestion = IsQuestion(text);
    for (size_t i = 0; i < std::size(kTopics); ++i)
        if (const Kind kind = kTopics[i].kind;
            kind != kEvent && (kind != kQuestion || isQuestion) && words[i].IsIn(text))
            return i;
    return {};
}

}  // namespace

int64_t CountOccasions() { return std::size(kTopics); }

bool IsEvent(int64_t occasion) { return kTopics[occasion].kind == kEvent; }

bool IsForBots(int64_t occasion) {
    return occasion == kJoined || occasion == kArrived || kTopics[occasion].kind == kForBots;
}

std::optional<int64_t> OccasionIn(const std::string& text) {
    const auto topic = TopicOf(text);
    return topic && kTopics[*topic].kind == kSilence ? std::nullopt : topic;
}

bool IsSad(const std::string& text) {
    const auto topic = TopicOf(text);
    return topic && (*topic == kDespairs || kTopics[*topic].kind == kSilence);
}

std::vector<std::string> PhrasesFor(int64_t occasion, const std::string& name, bool isArabic) {
    const Topic& topic = kTopics[occasion];
    auto phrases = NumberedPhrases(topic.key, topic.count, isArabic);
    // A player who hasn't chosen a name yet, such as "Commander 100002", is called without the number. Chosen names
    // have no blanks.
    const std::string called = name.substr(0, name.find(' '));
    for (std::string& phrase : phrases) phrase = WithName(phrase, called);
    return phrases;
}

std::vector<std::string> PhrasesAbout(const Msg::AllianceLogInfo& entry, bool isArabic) {
    struct News {
        AllianceEventId::Id event;
        const char* key;
        size_t name;  // index of the member's name among the words of the entry
    };
    using enum AllianceEventId::Id;
    static constexpr News kNews[] = {{NewLeader, "Chat.NewLeader{}", 0},
                                     {Promoted, "Chat.Promoted{}", 1},
                                     {Ordered, "Chat.Ordered{}", 0},
                                     {Researched, "Chat.Researched{}", 0},
                                     {Placed, "Chat.Placed{}", 0}};
    const auto news = std::ranges::find(kNews, entry.id, [](const News& each) { return int32_t{each.event}; });
    if (news == std::end(kNews) || entry.key.size() <= news->name) return {};
    auto phrases = NumberedPhrases(news->key, 2, isArabic);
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
