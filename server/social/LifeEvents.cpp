/*
 * Finds out whether a text tells of something from the writer's own life, such as a sick pet or a
 * passed exam, by trying regular expressions in a fixed order. LifeEventIn turns the text into
 * plain words, gives up if they speak of the game, and otherwise answers with the key of the first
 * rule whose pattern is found and whose exception is not. LifeEvents lists the events of the same
 * rules for callers that need them without a text. Both read one table in LifeRules, which is
 * built on first use and then stays unchanged.
 */
#include "server/social/LifeEvents.h"

#include "engine/data/Regex.h"
#include "server/social/PlainWords.h"

namespace server {

using engine::Regex;

// Things that players often tell of their lives. A text has to match `pattern`, and must not match `exception`.
struct LifeRule {
    // What a match reports. The key is passed on exactly as the table spells it, so nothing here
    // fills in the "{}" at the end of many keys. Several rules may share a key.
    LifeEvent event;
    // Both are searched for anywhere in the text, so a rule that needs the whole line has to say
    // so with ^ and $. An exception word blocks its rule even when it stands far from the matched
    // phrase: "my cat is sick and my uncle died" fits a Chat.SickPet{} pattern, but "died" stops
    // it.
    Regex pattern, exception;
};

// Happy news has none of these words.
static constexpr std::string_view kDoubt =
    R"(\b(not|no|didnt|dont|never|nobody|if|wish|wished|would|almost|nearly|hope|until|but|drunk|angry|scared|died|)"
    R"(dead|late|alone|hurts?|sad|lost|ill|sick)\b)";
// Default exception of the sad rules: it silences a rule when the text also speaks of death or
// violence. Chat.Weary{} is made with happy but takes this one too, because its own phrase "baby
// didnt let me sleep" contains "didnt", which kDoubt would block.
static constexpr std::string_view kWorse =
    R"(\b(died|dead|dying|hits?|beats?|kill\w*|put (him|her|it) (down|to sleep))\b)";

// Holds the rules in a local static, so the expressions are compiled once, on the first call, and
// C++ makes that first call safe between threads. The string pieces below are shared by several
// patterns or kept apart for reading. Each piece that goes into a larger pattern has its own outer
// parentheses; without them its "|" would split the whole pattern into unrelated halves.
static const std::vector<LifeRule>& LifeRules() {
    // Goes into the patterns through fmt::format, often twice in one pattern, which is why those
    // write {0} and not {}. The animals are in the singular, and the \b or space after the group
    // keeps "cat" from matching the start of a longer word.
    static constexpr std::string_view kPet =
        R"((dog|doggo|puppy|pup|cat|kitten|kitty|rabbit|bunny|hamster|guinea pig|bird|parrot|budgie|tortoise|horse|)"
        R"(pony))";
    // Used for pride in a child. A brother or sister counts only together with "little": "my
    // little sister learned to swim" gives Chat.ProudOf{}, while "my sister learned to swim" does
    // not fit that rule.
    static constexpr std::string_view kChild =
        R"((son|daughter|kid|kids|child|children|boy|girl|grandson|granddaughter|niece|nephew|little (brother|)"
        R"(sister)))";
    // A wider circle than kChild, with plurals, parents, grandparents and friends, used for visits
    // and for teaching one another. "nana?" stands for both "nan" and "nana", so "i taught my nan"
    // gives Chat.Visited{}.
    static constexpr std::string_view kDear =
        R"((grandsons?|granddaughters?|grandkids|grandchildren|sons?|daughters?|kids|children|sisters?|brothers?|mum|)"
        R"(mom|dad|parents|grandma|grandpa|grandad|granddad|nana?|niece|nephew|cousins?|best friend|friends?))";
    // Needs both parents, as one word or as a pair in either order, so that a quarrel with a
    // single parent does not count as one between them. In "my mum and my dad are arguing" this
    // piece takes "mum and my dad", the pattern then skips "are", and "arguing" completes
    // Chat.ParentsFight{}.
    static constexpr std::string_view kParents =
        R"((parents|(mum|mom|mother) and (my )?(dad|father)|(dad|father) and (my )?(mum|mom|mother)))";
    // Makes a rule whose event has false as its second value. That covers small troubles such as
    // Chat.BadDay{} and Chat.Mishap{} as well as glad news. An exception given here replaces
    // kDoubt and is not added to it, which is why Chat.PartyTonight{} names "not" and "dont"
    // again. Chat.WeLost{} must replace it, since kDoubt contains "lost" and would block each of
    // its matches with that word. The pattern is a std::string so that literals and fmt::format
    // results both fit.
    const auto happy = [](std::string_view key, const std::string& pattern, std::string_view exception = kDoubt) {
        return LifeRule{{key, false}, Regex(pattern), Regex(exception)};
    };
    // Makes a rule whose event has true as its second value. The default cannot be kDoubt, because
    // sad news is often told in those very words: "nobody came to my birthday" has to reach
    // Chat.NobodyCame{}, and "nobody" is in kDoubt.
    const auto sad = [](std::string_view key, const std::string& pattern, std::string_view exception = kWorse) {
        return LifeRule{{key, true}, Regex(pattern), Regex(exception)};
    };
    // What people are, in lines that say nothing else, such as "I'm black btw".
    static constexpr std::string_view kIdentity =
        R"((black|brown|white|asian|african|arab|latin[ao]|hispanic|indian|chinese|mixed race|roma|muslim|jewish|jew|)"
        R"(christian|catholic|hindu|sikh|buddhist|atheist|palestinian|israeli|gay|lesbian|bi|bisexual|trans|queer|)"
        R"(non ?binary|deaf|blind|disabled|autistic|in a wheelchair))";
    // Order matters, as the first rule that fits wins: "im bored i hate mondays" fits both
    // Chat.BadDay{} and Chat.Idles{}, and gives the former because it stands higher. Put a narrow
    // rule above a broad one. Neighbouring literals are joined with nothing between them, so a "|"
    // at the end of a line belongs to the pattern. Counts such as {0,4} may stand only in literals
    // that do not pass through fmt::format, which would read them as fields; there they need
    // doubled braces. An exception of "^$" matches only an empty text and so blocks nothing.
    static const std::vector<LifeRule> rules = {
        happy("Chat.Fair{}",
              R"(^(\w+ )?(are|r) (you|u|yall|any of you) (\w+ )?(an? )?(racists?|sexists?|homophobic|homophobes?|)"
              R"(transphobic|islamophobic|antisemitic|ableist|nazis?)\b|)"
              R"(^(do|would) (you|u|yall) (\w+ )?(hate|like|mind|accept|dislike) (\w+ )?)" +
                  fmt::format(R"({}s?( people| players| kids)?$)", kIdentity),
              "^$"),
        happy("Chat.Identity{}",
              fmt::format(
                  R"(^((hi|hey|hello|btw|so|and|well|yes) )*(im|i am|my skin is) ((also|actually|an?) )*{}()"
                  R"(( person| girl| boy| man| woman| guy| kid| player| btw| by the way| too| lol| and new here))*$|)"
                  R"(^i (have|use|sit in|am in|got) (an? )?(wheelchair|autism|adhd|down syndrome)( btw)?$|)"
                  R"(^انا (مسلمه?|مسيحيه?|يهوديه?|هندوسيه?|اسود|سودا|سمرا|اسمر|اصم|صما|اعمي|مثليه?)$)",
                  kIdentity),
              "^$"),
        happy("Chat.WeLost{}",
              R"(^(oh |and |ok )?(we|our team|my team) (\w+ )?(lost|got beaten)( (again|today|the (game|match|final)|)"
              R"(our (game|match)|lol|\d+))*$)",
              "^$"),
        happy("Chat.Becomes{}",
              R"(\b(im|i am) (\w+ )?(going to|gonna) (be|become) an? (\w+ )?(nurse|doctor|teacher|vet|pilot|baker|)"
              R"(chef|cook|engineer|lawyer|farmer|scientist|artist|dentist|plumber|electrician|midwife|paramedic|)"
              R"(fire ?fighter|police officer|carpenter|mechanic|hairdresser|programmer|astronaut|actor|actress|)"
              R"(singer|writer|footballer)\b|\bساصير (ممرضه?|دكتوره?|معلمه?|مهندسه?)\b)"),
        happy("Chat.WetBed{}", R"(\bi (\w+ )?(wet|peed|pee) (in )?(my|the) (bed|pants)\b)",
              R"(\b(hits?|beats?|laughing)\b)"),
        happy("Chat.Moves{}",
              R"(\b(were|we are|im|i am) moving (house|in|out|flats?|to (a|our|my|the) new \w+)\b|)"
              R"(^moving (in|house|to \w+) (today|tomorrow|next week|soon)$)",
              R"(\b(away|dont|not|have to|friends?|alone|sad|divorce|him|hes)\b)"),
        happy("Chat.PartyTonight{}",
              R"(^(big |birthday )?party (tonight|tomorrow|today|later)$|\b(im|were|we are|i am) going to a (\w+ )?)"
              R"((party|wedding|concert|festival) (tonight|tomorrow|today|later|on \w+)\b)",
              R"(\b(alone|older|adult|man|scared|not|dont|stranger|him)\b)"),
        sad("Chat.Courage",
            R"(\b(scared|afraid|frightened|terrified) (of|by) (the |my |a )?(\w+ )?(dark|storm|thunder\w*|lightning|)"
            R"(spiders?|monsters?|nightmares?|ghosts?|dogs?|needles?|dentist|flight|flying|wasps?|bees?)\b)",
            R"(\b(husks?|titans?|died|dad|man|bombs?)\b)"),
        sad("Chat.FirstPeriod{}", R"(\b(got|started|have) my (first )?period\b)"),
        sad("Chat.SickPet{}", R"(\b(the|our|my) vet (says|said|thinks|told|found|called|has|wants|will|cant)\b)",
            R"(\b(died|dead|put (him|her|it) (down|to sleep)|healthy|fine|ok|okay|better)\b)"),
        happy("Chat.GetWell{}",
              R"(\b(i( have|ve)? (\w+ )?|^i .* and )(broke|broken|sprained|twisted) my (\w+ )?(arm|leg|foot|wrist|)"
              R"(ankle|finger|toe|hand|nose|collarbone|rib|elbow)\b|\b(got|have|new) (my )?braces\b(?! (off|out|)"
              R"(removed))|\blost my voice\b|\bstuck in bed with\b)",
              R"(\b(dad|mum|mom|he|she|they|husband|brother|purpose|myself)\b)"),
        happy("Chat.BadDay{}",
              R"(\bmakes? me want to scream\b|\bi hate (mondays?|school|homework|my job)\b|)"
              R"(\b(my|the) (boss|manager|colleagues?|customers?) (is|are|was|were) (so )?annoying\b|)"
              R"(\b(took|taken|takes) (away )?my (phone|switch|console|xbox|playstation|laptop|bike)\b|)"
              R"(\b(im|got|am) grounded\b|\b(got|gave me|have) (a )?detention\b)",
              R"(\b(thie(f|ves)|stole|robbed|hits?|beats?|husband|boyfriend|someone|somebody|they|kids?|boys?|girls?|)"
              R"(guy|man)\b)"),
        happy("Chat.Mishap{}",
              R"(\bi (\w+ )?(dropped|drowned|broke|lost|spilled|cracked|forgot) my (\w+ )?(phone|keys?|wallet|glasses|)"
              R"(ring|bag|passport|umbrella|coffee|tea|laptop|charger|headphones)\b)",
              R"(\b(dad|mum|mom|kill|hit|found)\b)"),
        happy(
            "Chat.Weary{}",
            R"(\b(up|awake) (\w+ )*with (the|my|our) (baby|newborn|twins)\b|\bbaby (wont|doesnt|didnt) (let me )?sleep\b)",
            kWorse),
        happy(
            "Chat.Joy{}",
            R"(\bi (\w+ )?learne?[dt] (how )?to\b|\b(teacher|boss|coach|trainer) (said|says|told me) (that )?(im|i am|)"
            R"(my \w+ (is|was)) (\w+ )?(good|great|best|talented|brilliant|amazing)\b)"),
        happy("Chat.Joy{}",
              R"(\bi got (a|the|my) (\w+ )?(solo|lead|role|part|medal|trophy|black belt|scholarship)\b|)"
              R"(\bi won (a|the|my) (\w+ )?(race|match|medal|prize|cup|contest|competition|tournament|bee)\b)"),
        happy("Chat.Idles{}", R"(\b(im|i am) (so |really |a bit |just )?bored\b)",
              R"(\b(of|with) (this|the|life|living|every\w*)\b)"),
        happy("Chat.AnswerKind", R"(\b(hugged|cuddled|comforted) me\b)",
              R"(\b(weird|too long|dont like|uncle|coach|teacher|strangers?|man|nobody|never|happy|proud)\b)"),
        happy(
            "Chat.Bots{}",
            R"(\byou( are|re)? (not real|arent real|fake|only a (bot|machine|program)|just a (bot|machine|program))\b)",
            R"(\b(friends?|news)\b)"),
        sad("Chat.OnlyFriend{}", R"(\b(youre|you are) (all )?my (only|best|real) friends?\b|)"
                                 R"(\bi (only )?have (only )?you (guys )?(to talk to|as friends?)\b|)"
                                 R"(\bi (love|like) you more than (people|my friends|real)\b)"),
        happy("Chat.AnswerTold",
              R"(\bi told (my|a|the) (\w+ )?(teacher|mum|mom|dad|counsell?or|doctor|aunt|grandma|)"
              R"(grandpa) about (\w+ )+(help\w*|listen\w*|believe\w*)\b)",
              R"(\b(didnt|doesnt|wont|not|nobody|game)\b)"),
        happy("Chat.Company{}",
              R"(\b(nice|good|great|lovely|happy|glad) (to have|having|that i have|i have) (someone|somebody|you( all|)"
              R"( guys)?|people) (to (talk|chat|write)|here)\b)"),
        happy("Chat.Baby{}",
              R"(\b(im|we are|were|my (wife|sister|daughter) is) (having (twins|a baby|a boy|a girl)|pregnant)\b)",
              R"(\b(not|scared|afraid|dont|what|ex|1[0-7]|alone)\b)"),
        sad("Chat.BabyCries{}",
            R"(\b(baby|newborn|twins|toddler)\b.*\b((wont|doesnt|never) stops? (crying|screaming)|(cries|crying|)"
            R"(screams|screaming) (all|every|for hours|non ?stop|the whole))\b)"),
        sad("Chat.NobodyCame{}",
            R"(^(?=.*\b(birthday|bday)\b).*\b((nobody|no one|noone|none of my friends) (\w+ )?(came|showed up|)"
            R"(turned up|remembered|wished|congratulated|called)|(everybody|everyone) forgot)\b)"),
        sad("Chat.ParentsSplit{}",
            fmt::format(R"(\b{0} (\w+ )*(divorc\w*|splitt?(ing)? up|separat\w*|break(ing)? up|broke up)\b|)"
                        R"(\bmy (dad|mum|mom|father|mother) (moved out|is moving out)\b|\bاهلي (ب|را?ح )?يتطلقون\b)",
                        kParents)),
        sad("Chat.ParentsFight{}",
            fmt::format(
                R"(\b{0} (\w+ )*?(fight|fighting|fought|argue|arguing|argued|shout|shouting|yelling|screaming)\b)",
                kParents) +
                R"(|\bmy (mum|mom|dad|mother|father|stepdad|stepmum|stepmom) (\w+ )*(drunk|drinks (again|too much|)"
                R"(a lot|every))\b)",
            R"(\b(about|over|died|dead|hits?|beats?|kill\w*|husks?|game|lol)\b)"),
        sad("Chat.BrokeUp{}",
            R"(\b(boyfriend|girlfriend|bf|gf|husband|wife|partner|fiancee?|he|she|we|ex)\b.*\b(broke up|split up|)"
            R"(dumped me|left me(?! (a|an|the|his|her|some|with|alone|on)\b)|broken up|wants? (a )?divorce)\b|)"
            R"(\bi (got|was) dumped\b|\bmy (marriage|relationship) is over\b|)"
            R"(\b(انفصلت عن|انفصلنا|تركتني حبيبتي|تركني حبيبي)\b)"),
        sad("Chat.LostPet{}",
            fmt::format(
                R"(\b(my|our) (\w+ )?{0} (\w+ )?(is|has|went|hasnt|didnt|ran) (\w+ )*?(missing|away|come (home|back)|)"
                R"(run away)\b|\bcant find (my|our) (\w+ )?{0}\b)",
                kPet)),
        sad("Chat.SickPet{}",
            fmt::format(
                R"(\b(my|our) (\w+ )?{0}( \w+)? (is|has|got|needs|was|isnt|wont|keeps|broke|had|hurt)\b.*\b(sick|ill|)"
                R"(hurt|injured|vet|operation|surgery|limping|fever|vomiting|in pain|throwing up|leg|paw|eating)\b|)"
                R"(\b(قطتي|كلبي|كلبتي|ارنبي|عصفوري) (مريضه?|تعبانه?)\b)",
                kPet),
            R"(\b(died|dead|dying|my (homework|shoes?|food|lunch)|is eating|better|again fine|put (him|her|it) (down|)"
            R"(to sleep))\b)"),
        sad("Chat.SickPet{}",
            fmt::format(
                R"(\b(my|our) (\w+ )?{0}\b.*\b(limping|limps|vomiting|vomited|throwing up|hit by a car|cant walk|)"
                R"(fell (from|off|out))\b)",
                kPet)),
        sad("Chat.LostJob{}",
            R"(\bi( just|m| have| ve)* (got|was|been|am|getting) (fired(?! up)|laid off|sacked|made redundant)\b|)"
            R"(\bcut my (hours|pay|salary|wages)\b|\blost (my|his|her) job\b|)"
            R"(\b(طردوني من (ال)?(شغل|عمل)|فقدت (وظيفتي|عملي))\b)"),
        sad("Chat.Failed{}",
            R"(\bi (\w+ )?(failed|flunked|didnt pass) (\w+ ){0,4}(exams?|tests?|class|course|year|driving|finals|)"
            R"(interview|maths?|school|university|college)\b|\bi (came|was|finished) (dead )?last in\b|)"
            R"(\b(got|was|been) (rejected|turned down) (by|from|for)\b|\bdidnt get (into|the job|accepted)\b|)"
            R"(\bgot an? (\w+ )?(bad|worst) (grade|mark)\b|\b(exams?|tests?|interview|presentation|concert|)"
            R"(match) went (\w+ )?(bad|badly|wrong|terribl[ey]|horribl[ey]|awful)\b|\bرسبت\b)"),
        sad("Chat.NewTown{}",
            R"(\b(moved|moving|new (here )?(in|at)) (\w+ )*(town|city|country|state|school|)"
            R"(village)\b.*\b(dont know (anyone|anybody|a soul)|no friends|know (nobody|no one)|lonely|alone)\b)"),
        sad("Chat.FriendMoves{}",
            R"(\bmy (\w+ )?(best friend|friend|bestie) (\w+ )?(is moving|moves|moved|has moved|is leaving) (away|to|)"
            R"(abroad)\b)"),
        sad("Chat.Quarrel{}",
            R"(\b(had|have|got into) an? (\w+ )?(fight|argument|row|quarrel) with my (\w+ )?(friend|bestie|sister|)"
            R"(brother|boyfriend|girlfriend|husband|wife|son|daughter|mum|mom)\b)"),
        sad("Chat.MissesHome{}",
            R"(\bhomesick\b|\b(husband|wife|son|daughter|dad|mum|mom|boyfriend|girlfriend|partner|brother|sister) (is|)"
            R"(was|got) deployed\b|\b(kids|children|son|daughter) (have |has |just )?moved out\b|)"
            R"(\bi (\w+ )?miss (my|our) (old )?(school|home|country|friends|town|village|kids|children|grandchildren|)"
            R"(grandkids)\b|\b(مشتاقه?|اشتقت) لاهلي\b)"),
        sad("Chat.Waits{}",
            R"(\b(is|are|was) (in|having) surgery\b|\bin the waiting room\b|)"
            R"(\b(starts?|started|starting|first) chemo\b|\bwaiting for (\w+ ){0,2}(biopsy|scan|diagnosis|)"
            R"(blood test)\b)"),
        sad("Chat.Panic{}", R"(\b(panic|anxiety) attacks?\b)"),
        sad("Chat.LeftOut{}",
            R"(\b(went|are going|met|meeting|party|hanging out|hung out|cinema|movies) (\w+ )*without me\b|)"
            R"(\b(didnt|dont|never) invite me\b|\bwasnt invited\b|\bleft me out\b|\bfeel left out\b)"),
        sad("Chat.CantPay{}",
            R"(\b(cant|cannot) (afford|pay) (\w+ ){0,3}(rent|bills?|heating|mortgage|medicine|groceries)\b|)"
            R"(\b(getting|got|being) evicted\b)"),
        happy("Chat.Passed{}",
              R"(\bi (\w+ )?(passed|aced) (\w+ ){0,4}(exams?|tests?|finals?|quiz|course|class|theory|year|degree)\b|)"
              R"(\bgot (my|a|the) (\w+ )?(licen[cs]e|diploma|degree)\b|\bi (\w+ )?graduated\b|)"
              R"(\blast day (at|of) (high )?school\b|\bgot (an a( plus)?|straight as|top marks|full marks|)"
              R"(good grades) (in|on|for|today)\b|\bنجحت (في |ب)(ال)?(امتحان|اختبار)|\bتخرجت\b)"),
        happy("Chat.Engaged{}",
              R"(\b((im|were|we are|i am|we) (\w+ )?(getting married|got married|engaged|got engaged)|proposed to me|)"
              R"((girlfriend|boyfriend|gf|bf) said yes|asked me to marry)\b|\b(انخطبت|خطوبتي)\b)"),
        happy("Chat.Anniversary{}",
              R"(\b(married|together) (for )?(\w+ ){1,2}years today\b|\b(were|we are|weve been) married (for )?)"
              R"(\d+ years\b|\b(our|my) (\w+ )?wedding anniversary\b)"),
        happy("Chat.StaysSober{}",
              R"(\b(sober|clean|smoke free) (for|since)\b|\b(days|weeks|months|years?) (\w+ )?(sober|smoke free|)"
              R"(without (a )?(drink|drinking|smoking|cigarettes?|alcohol))\b|)"
              R"(\bi( have|ve)? (\w+ )?(quit|stopped|gave up|given up) (smoking|drinking|vaping|alcohol|gambling)\b)",
              R"(\b(mum|mom|dad|he|she|wish|cant|want to|started again|relapsed)\b)"),
        happy("Chat.AllClear{}",
              R"(\b(isnt|not|no) (a )?(cancer|tumou?r)\b|\bbenign\b|\bcancer free\b|\bin remission\b|)"
              R"(\b(scan|biopsy)( results?)? (is|was|were|are|came back) (clear|clean|fine|good|negative|ok)\b|)"
              R"(\b(surgery|operation) (went|was) (\w+ )?(well|fine|good|great|ok|okay|successful)\b|)"
              R"(\b(he|she|they) made it( (through|hes|shes|theyre)\b|$))",
              R"(\b(if|hope|wish|died|still|again|but)\b)"),
        happy("Chat.PetFound{}",
              fmt::format(R"(\b(my|our|the) (\w+ )?{0} (\w+ )?(came|is|has come) (back|home)(?! alone)\b|)"
                          R"(\bfound (my|our) (\w+ )?{0}\b)",
                          kPet)),
        happy("Chat.Retired{}", R"(\bi( have|ve)? (just |finally )?retired (yesterday|today|last|this|now|after)\b|)"
                                R"(\bmy last day (at|of) work\b|\bfirst day of (my )?retirement\b|\bتقاعدت\b)"),
        happy("Chat.ProudOf{}",
              fmt::format(R"(\bproud of (my|our) (\w+ )?{0}\b|\b(my|our) (\w+ )?{0} (\w+ )?(passed|graduated|got into|)"
                          R"(got accepted|said (his|her|their) first|took (his|her|their) first|learne?[dt] to|swam|)"
                          R"(can (walk|swim|read|ride)|(starts?|started) (\w+ )?school)\b)",
                          kChild)),
        happy("Chat.Visited{}",
              fmt::format(
                  R"(\b(cried|crying|cry|tears)\b.*\b(happy|happiness|joy|proud)\b|\bmy (\w+ )?{0} taught me\b|)"
                  R"(\bi taught my (\w+ )?{0}\b|\bmy (\w+ )?{0} (\w+ )?(visited (me|us)|came (to visit|to see (me|us)|)"
                  R"(home from)|(is|are) visiting)\b)",
                  kDear)),
        happy(
            "Chat.NewHome{}",
            R"(\b(we|i) (\w+ )?(bought|got the keys (to|for|of)|moved into) (\w+ ){0,3}(house|flat|apartment|home)\b)"),
        happy("Chat.MadeUp{}",
              R"(\b(friend|bestie|sister|brother|we|she|he)\b.*\b(made up (again|with|today)|friends again|)"
              R"(talking again|speaking again|made peace)\b|\bwe should make peace\b)"),
        happy("Chat.InLove{}",
              R"(\b(im|i am) (\w+ )?in love\b|\bi (\w+ )*(have|got) a (\w+ )?crush on\b|\basked (her|him) out\b)",
              R"(\b(not|no|never|online|game|chat|met|older|adult|man|woman|teacher|coach|boss|said no|rejected|)"
              R"(married)\b)")};
    // A reference to the static table, so callers may keep references to its rules for as long as
    // the program runs.
    return rules;
}

// Takes the text as written and does its own cleaning. It reports at most one event, even if the
// text tells of several. The cost grows with the number of rules, since a text that fits none is
// searched once for each pattern.
std::string_view LifeEventIn(const std::string& text) {
    // Words that mark talk about the game, where losing or being hurt is no news from life. "game"
    // itself is not among them: "we lost the game" goes on to the rules and gives Chat.WeLost{},
    // while "we lost the rally" ends here. A word added here silences every rule for texts that
    // contain it, so everyday words are costly.
    static const Regex game(
        R"(\b(titans?|hero(es)?|husks?|rally|troops?|alliance|missions?|colossus|castle|shield|arena|crystals|metal|)"
        R"(velium|levels?)\b)");
    const std::string words = PlainWords(text);
    // Comes before the loop so that it also holds for rules whose own exception blocks nothing,
    // and so that game talk costs a single search.
    if (game.IsIn(words)) return "";
    // A blocked rule does not end the search; later rules still get their turn. "my dog got better
    // but is limping" fits the Chat.SickPet{} rule that looks for "got", whose exception contains
    // "better", but the next rule with that key looks only for the limping and has kWorse as its
    // exception, so the key is returned after all. An exception that must hold for a key therefore
    // has to be in each rule that shares it.
    for (const LifeRule& rule : LifeRules())
        if (rule.pattern.IsIn(words) && !rule.exception.IsIn(words)) return rule.event.key;
    // The same answer as for game talk, so a caller cannot tell the two cases apart.
    return "";
}

// Gives one entry for each rule, in table order, and not one for each key: Chat.SickPet{} appears
// three times and Chat.Joy{} twice. A caller that needs distinct keys has to drop the repeats
// itself. The span points into a static vector and stays valid after the call.
std::span<const LifeEvent> LifeEvents() {
    // Filled by a lambda that is called on the spot, so the vector can be const and is built only
    // once. If LifeRules has not run yet, this also compiles its expressions, which makes the
    // first call the slow one.
    static const std::vector<LifeEvent> events = [] {
        std::vector<LifeEvent> all;
        // The events are copied out because a span needs them side by side, while in the table
        // each one is followed by its two expressions.
        for (const LifeRule& rule : LifeRules()) all.push_back(rule.event);
        return all;
    }();
    // Converts to a span without copying. Nothing changes the vector after it is built, so its
    // elements never move.
    return events;
}

}  // namespace server
