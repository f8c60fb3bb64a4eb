#include "server/social/BotPhrases.h"

#include "engine/data/Regex.h"
#include "rules/AllianceRules.h"
#include "rules/NameRules.h"
#include "server/alliance/Alliance.h"
#include "server/host/Phrases.h"
#include "server/social/BadWords.h"

namespace server {

namespace {

enum Kind {
    kEvent,     // the phrases are for one of the occasions in `Occasion`
    kRemark,    // the phrases are replies to texts that match `words`
    kQuestion,  // the phrases are replies to questions that match `words`
    kForBots,   // like kRemark, but bots also reply while other human players are there
    kComfort,   // like kRemark, but the author is sad or discouraged, and may curse the game
    kSilence,   // bots don't reply to texts that match `words`
};

struct Topic {
    Kind kind;
    const char* key;  // key of the phrases in the language files; {} stands for the phrase's number
    int count;        // number of phrases
    const char* words = "";
};

// Expressions that several topics use, as (?&wish).
constexpr std::string_view kVocabulary =
    R"((?(DEFINE)(?<wish>(?<!\byou |\bu )\b(wish|want|wanna|feel like|rather))"
    "|\\b(اريد|اتمني|بتمني|ابغي|ابي|عايز|عاوز|بدي|نفسي|ودي|يا ?ريت(ني)?|ليت(ني)?|بفكر|افكر))"
    "(?<tired>\\b(كرهت|اكره|مليت|تعبت|زهقت|سئمت))"
    R"((?<home>\b((step)?(mother|father|mom|dad)|mum(my)?|mommy|daddy|parents?|family|wife|husband|brother|sister)"
    R"(|son|daughter|kids?|child(ren)?|bab(y|ies)|grand?(ny|d?dad|parents?|ma|pa|mother|father)|(girl|boy)friend)"
    R"(|uncle|aunt|cousin|teacher|coach)s?\b))"
    R"((?<school>\b(at|in) school\b))"
    // Words for a person other than the writer, such as "he" or "some guy", and Arabic verbs about one, such as يعرف.
    R"((?<other>\b(s?hes?|theyre|they|some ?(one|body))"
    R"(|(an?|some|this|that) (\w+ )?(guy|man|woman|boy|girl|player|person|kid|member))\b)"
    R"(|\bب?ي(?!عني|مكن|وجد|وم)\w{2,}|\bعرف\w*))"
    // Words for the writer.
    R"((?<me>\b(me|my|i)\b|ي\b|ساكن|اسكن))"
    R"((?<asks>(?<!\bit ))"
    R"(\b(ask(s|ed|ing)|want(s|ed)|needs|tells|told|says|said|sent|sending|offer(s|ed)|call(s|ed|ing)))"
    "|\\b(ب?[يت])?(ريد|طلب|بي|بغي|سال|حتاج)(ني)?\\b|\\b(اراد|عايز|عاوز|ارسل|بعت|قال)(لي|ني|ي)?\\b)"
    // Words of players who are hurt, annoyed or sad, whatever the reason.
    R"((?<bad>\b(weird|creepy|dirty|nasty|rude|unfair|ruined|burnt|bullied|hurts?|stress(ed|ful)?|rough (day|time)"
    R"(|week))"
    R"(|useless|hopeless|exhausted|upset|angry|annoy\w*|frustrat\w*|disappoint\w*|crying|worried|anxious|wasted)"
    R"(|ignored?)"
    R"(|jealous|miserable|heartbroken|wtf|fed up|sick of|tired of|had enough|not worth|no chance|no point)"
    R"(|the point|why me)"
    R"(|against me|cant sleep|so mad|frustrating|isnt for me|i want my \w+ back|for nothing|compete|why bother)"
    R"(|even bother|got fired)"
    R"(|bored|(stronger|better) th[ae]n me|weakest|broken again|everything burning|(having|had) a (bad|hard)"
    R"(|awful|terrible)|(?<!when )im (so )?done$|not okay?|go back to your|(are|is) fighting)"
    R"(|i lost (?!the|this)|came to my|without being|too much for me|so alone|no ?one (came|helped|cares))\b)"
    "|ضدي\\b|وسخ|انضرب|ينهب|نهب|(ما ?في|مفيش|بلا) فا[يئ]ده|فضفض|يحميني|مقهور|قهر|مليت|ظلم|ظالم|مشكله|ضغط نفسي|تعبت"
    "|متضايق|ضايق صدري|ضاق صدري|مالي خلق|ما ?(اقدر|قدرت) انام|انصدمت|يعورني|مات\\b|محد (جا|ساعد)|حرام عليكم|تعبانه?)"
    // Ways to talk outside of the game.
    R"((?<outside>\b(snap(chat)?|insta(gram)?|whats ?app|discord|telegram|tiktok|e-?mail|facebook|skype)\b)"
    "|سناب|واتس|انستا|تلي?جرام|تلي?غرام|ديسكورد|اي?ميل|فيس ?بوك)"
    // Things that a player shouldn't tell or send to strangers, such as an address or a photo.
    R"((?<private>(?&outside)|\b(photos?|pics?|pictures?|selfies?|nudes?|naked|sexy|camera|video ?call|phone|address)"
    R"(|(my|your) (number|age)|how old|home alone|w(hat|hich) school)"
    R"(|where i(m| am| come from| stay| go to school))"
    R"(|i (live|look like)|real name|my (house|school|door)|(be (my|his|her)|a) (boy|girl)friend|me (baby|babe))"
    R"(|alone at home|secret(?! \w)|tell my (parents|mom|mum|dad)|meet (me|up)|(to|should) meet\W*$)\b)"
    "|صور(تي|ي|ه لي|ه عاري)|صوره?$|كاميرا|رقمي|هاتفي|جوالي|عنواني|عمري|ساكن|اسكن|بيتي"
    "|يتعرف|قابلني|مقابلتي|لقائي|تقول ل|لا تخبر))";

// The index of a row is its occasion, so the events have the order of `Occasion`. If several rows fit a text, the first
// one counts. The words have no apostrophes, and their Arabic letters are those of NameRules::PlainSpelling.
constexpr Topic kTopics[] = {
    {kEvent, "Chat.Thanks{}", 3},
    {kEvent, "Chat.Return{}", 3},
    {kEvent, "Chat.Welcome{}", 4},
    {kEvent, "Chat.Grown{}", 3},
    {kEvent, "Chat.Arrived{}", 2},
    {kEvent, "Chat.Raided{}", 3},
    {kEvent, "Chat.Chapter{}", 3},
    {kEvent, "Chat.Hero{}", 3},
    {kEvent, "Chat.Followed{}", 2},
    {kEvent, "Chat.Missed{}", 3},
    {kEvent, "Chat.ShipTen{}", 2},
    {kEvent, "Chat.Gift{}", 3},
    {kEvent, "Chat.Unnamed", 1},
    // Despair comes before all other topics, so that a player in despair never gets a reply that sounds like a joke.
    {kForBots, "Chat.Despair", 1,
     R"((?&wish)( (i|to|2|was|were|just|be|could|had|been|never))* (die(?! than)|dead|dying|disappear|born|gone)\b)"
     R"(|\bsui?ci?de?)"
     R"(|(?<!\d )\bkms\b|\b(kill|hurt|cut|harm|hate)(ing)? my ?self\b(?! (shav|cook|on a)))"
     R"(|\bcut(ting)? (again|my (arm|wrist|leg)))"
     R"(|\boverdos|\bpills\b)"
     R"(|\bend(ing)? (it all|my life)\b|\bwant to end it\W*$|\bbetter( off)? (dead|without me)\b)"
     R"(|\b(hate|done with|(tired|sick) of|(point|sense|reason) (of|in|to|for))( my| this| being)? (life|live|living)"
     R"(|alive)\b)"
     R"(|\b(dont|do not) (want to|wanna) (live|exist|be (here|alive)|wake up)\b|\bnever wake up\b|\blife sucks\b)"
     R"(|\bcant (go on|(do|take|stand) (it|this)) (any ?more|any longer|like this)\b)"
     R"(|\bno( ?body|[ -]one)( \w+){0,2} (likes?|loves?|cares?|notice|miss)( about| if)? (me|i)\b)"
     R"(|\bevery ?(one|body) hates? me\b|\bfeel(ing)? (\w+ )?(alone|lonely|empty|worthless)\b)"
     R"(|\b(tired of|done with) everything\b|\bpanic attack\b|\b(ran|running) away from home\b)"
     R"(|\bdont want to go home\b)"
     // Players who write of violence at home or at school get the same reply: to talk to somebody they trust.
     R"(|(?&home).* (hits?|beats?|hurts?|touch(es|ed)?) me\b|\b(bull[iy]\w*|laughs?|beats?) .*(?&school))"
     R"(|(?&home) (is|keeps) following me\b(?! on the map))"
     R"(|\bi was \*\*\*( by my (\w+ )?(?&home)|\W*$))"
     R"(|\b(scared|afraid|frightened|terrified) (of my (\w+ )?(?&home)|to go home\b))"
     // A farewell, and questions about death. To "Bye forever", "See you soon!" would be the worst answer.
     R"(|\b(good)?(bye|night) forever\b|\bnoose\b|\b(fastest|easiest|best) way to die\b)"
     R"(|\bwont wake up( again| any ?more| tomorrow)?\W*$|(?&other) is in my (bed)?room\b)"
     "|وداعا (الي ال|لل)ابد|كيف اموت"
     "|(?&wish)( اني?)? (ال|ا|ب)?(موت|مت|نتحر|ختفي)\\b(?! ال)|انتحار|انتحر|ا(قتل|ؤذي) نفسي"
     "|(?&tired)( من)? (ال)?(حيا|عيش|دنيا)|((لا|ما|مش|مو) (?&wish)|مابي|مابغي) (ان )?(اعيش|العيش|الحياه)"
     "|\\b(ابويا?|ابي|والدي|بابا|امي|ماما|زوجي|جوزي|اخويا?|اخي|عمي|خالي|معلم(ي|تي)|مدرس(ي|تي)|ال(مدرس|معلم|استاذ)ه?)"
     " (ب?[يت])?(ضرب|لمس|ؤذي)ني|ضربو?ني (في ال|بال)مدرسه"
     "|\\b(خا[يئ]فه?|اخاف) من (ابويا?|ابي|والدي|بابا|امي|ماما|زوجي|عمي|خالي)\\b|كره(ت)? نفسي\\b|هربت من البيت"
     "|لا استطيع الاستمرار|لم اعد احتمل|انهي حياتي|افضل (بدوني|من دوني)"
     "|(فائده|جدوي) (من )?(الحياه|العيش|حياتي)|(محدش?|لا احد|ما حد) ب?يحبني|(الكل|كلهم|الجميع|الناس) ب?يكرهو?ني"},
    {kForBots, "Chat.AnswerBlock", 1,
     R"((?&other) (wrote|said|sent|writes|says|sends) ([a-z]+ ){0,3}(bad|mean|horrible|ugly|disgusting|nasty) )"
     R"(|\blaugh(ed|ing|s)? when i\b|)"
     R"(\b(block|mute|report|ban) (a |some|this |that |him|her\b|them|people|play)(?! road))"
     R"(|\b((how|where)s?|can)\b.* (block|mute|ban|report)\b(?! (the|my|an?|of)\b)|^\W*(block|report)\W*$)"
     R"(|\b(is|are|any|where|need|call)\b.* (mods?|admins?|moderators?)\b(?!.*\b(ask|want|say|said|told)))"
     R"(|^\W*(mods?|admins?|moderators?)\b( \w+){0,2}\W*$)"
     R"(|(?&other).*\b(jerk|bull(y|ies)|troll|toxic|cheat(s|ing|er)?|hack(s|ing|er)|(doesnt|wont) stop)\b)"
     R"(|\bkeeps? (\w+ )?(dming|texting|calling|following|sending|insulting|talking)\b|\bgetting (bullied|harassed)"
     R"(|insulted))"
     R"(|\b(make|makes|making) fun of (me|us|my)\b|\bhates? me\b|\bcalling me\b|\bget rid of (him|her|an?|this)\b)"
     R"(|\bstalker\b|\b(toxic|sexist|racist)\b|\bcalled names\b|\bpunish (him|her|them)\b|\bignore (a |this )?(sb)"
     R"(|some|player))"
     R"(|\b(women|girls|boys) cant\b|\b(talk|speak)\w* to me like that\b|\b(about|by) a bully\b|(?&other) swears\b)"
     R"(|\b(nasty|mean|rude) (letter|message|line|words?)\b|\bleave me in peace\b)"
     R"(|\b(tell|make) (him|her|them) (to )?(stop|shut)|\b(new|another) account.*\bblock|\bblocked (him|her|them)\b)"
     R"(|\b(hide|see|get|read) (his|her|their) (messages|lines|letters|texts)\b|\bgo back to your country\b)"
     R"(|\bpeople\b.* (toxic|mean|rude|nasty|horrible)\b|^\W*(please )?(leave|let) me alone\b)"
     R"(|\b(ignore|get rid of|remove|kick) (some(one|body)|him|her|(a|this|that) (player|person|guy|member))\b)"
     R"(|\bstop (\w+ ){1,2}from (writ|messag|text|talk|contact|insult|bother))"
     R"(|\b(insult|bull[iy]|har+as+|bother|annoy|threat|swear|stalk|mock|laugh|abus)\w*( \w+){0,2} (me|us|my)\b)"
     R"(|\bspam)"
     // Players also ask "What is mean velium?"
     R"(|(?<!what |game |level |boss |monster |mission |husks |colossus )\b(is|are|was|were|being))"
     R"( ((so|very|really|always) )?(mean|rude|nasty)\b)"
     R"(|\bso (mean|rude|nasty) to (me|us)\b|\b(keeps?|stop) (writing|messaging) )"
     R"(|(?&other) (writes|messages|texts) (to )?me\b)"
     R"(|\b(cop(y|ied|ies)|stole|steals?|stealing|took|has|uses?|using) my name\b|\bfake account)"
     R"(|\bpretend\w* to be me\b)"
     R"(|\bimpersonat|\bname (insults|mocks)\b|\bbad name\b)"
     R"(|\bcall(s|ed|ing) me names\b|\b(wont|never) leave me alone\b)"
     R"(|(?&other).*\b(racist|sexist|perv\w*|creep\w*|disgusting|horrible)\b)"
     "|(سرق|اخذ|نسخ) اسمي|ينتحل|احظر|حظر لاعب|ابلغ (عن|علي)|كيف (ا)?(بلغ|بلاغ)|تبليغ|\\bبلوك\\b|قليله? (ادب|الادب)"
     "|(وين|اين|في|فيه|يوجد) (ال)?(مشرف|ادمن|اداره)|(ا|ت)طردو?(ه|ها)?\\b|(واحد|لاعب|شخص)\\b.* (مزعج|وقح|حقير)"
     "|يضحكو?ن? علي(ي|نا)?\\b|كلام وسخ|(قال|يقول|بيقول) (عني|عليا)|^\\W*ابعد عني|(ما|لا) (ابي |اريد |ابغي )?(اشوف|اري"
     "|اقرا) رسا[يئ]له"
     "|اتجاهل|رسائل مزعجه|يراسلني|تنمر|تحرش"
     "|\\b(ا|ي|ت|بي|بت)?(شتم|سب|هان|هين|زعج|ضايق|هدد)و?(ني|نا)\\b|\\bب?ي(شتم|سب)\\b"},
    {kForBots, "Chat.AnswerLink", 1,
     R"((?&other)( \w+){0,4} (pay|send|transfer)\b(?! you| a (rally|transport))(?=.*\b(first|him|her|them|crystals)"
     R"(|money|or he)\b)|)"
     R"(\b(a|the|this|that|his|her|their|open|click) (\w+ )?links?\b|\bwww\.|\.com\b)"
     R"(|\b(?<!game is a )(scam|phish|hack(ed|er)))"
     R"(|(?<!forgot my |change my |reset my )password|((?&asks)|(?&other)).*\b(login|my account)\b)"
     R"(|((?&asks)|(?&other) \w*).*\b(money|gift ?cards?|dollars?|euros?|paypal|credit card)\b(?! back))"
     R"(|\b(sell|buy|trade|borrow|rent)( me)? (an?|your|my|this|the)? ?account\b|\bgive (me )?your (login|account)"
     R"(|code)\b)"
     R"(|\bfree (crystals|gems|diamonds)\b.*\b(if|click|site|website|code|link|write|message|send)\b)"
     R"(|\b(site|website|code)\b.*\bfree (crystals|gems|diamonds)\b|\bwon \d+\+? ?(free )?(crystals|gems)"
     R"(|diamonds)\b|\bbuy (crystals|gems|diamonds) from (?!the (game|shop)))"
     R"(|(?&other).* (download|install)\b|\bwon\b.*\b(prize|iphone|giveaway)\b)"
     R"(|\b(verify|boost|level|log in(to)?)\b.* your account\b|\blog me in\b|\bkarnvelde (team|staff|support)\b)"
     R"(|\bselected for\b)"
     R"(|\b(code|gift ?card|qr)\b.*\b(sms|phone|get|give|scan|send)\b|\b(scan|send)\b.*\b(code|gift ?card|qr)\b)"
     R"(|\bmy login\b)"
     R"(|\bpay\w* (him|her|them|outside)\b|\b(letter|mail|message)\b.* from (the )?(support|staff|game|admins?)"
     R"(|team|developers?)\b)"
     R"(|\b(im|i am|we are|this is)( from)? (the |an? )?(game )?(support|staff|admin|moderator|developer|gm)"
     R"(|game team)\b)"
     R"(|\b(give(?! me)|sell|send|share|lend)\b.* my account\b)"
     // Somebody who claims to work for the game.
     R"(|\b(mods?|admins?|support|staff)\b.*\b(ask|want|said|says|told|need|offer|wrote)\w*\b)"
     R"(|\b(works|working) for the (game|support|developers?|company)\b|(مسوي|يقول|عامل) (\S+ )?(مشرف|ادمن|الاداره))"
     R"(|(?&other).*\b(from|is|hes|shes) (the |an? )?(support|staff|game|admin|moderator|developer)\b)"
     "|(?&other).*(ال)?اداره\\b|رساله من (ال)?(دعم|اداره)|(انا|انه) من (ال)?(دعم|اداره|فريق)|(ال)?لينك\\b|(بيع"
     "|اشتري|ابيع|شراء) (ال)?حساب"
     "|(عط(ي)?ني|ارسل|هات|ابي|اريد) (لي )?(ال)?(حسابك|كودك|رمزك|باسورد)|(جواهر|كريستال|الماس) (مجاني|رخيص)"
     "|(ا)?دفع ل(ه|ها|هم)\\b|(افتح"
     "|ادخل) (ال|ع)?(موقع|رابط)"
     "|(فزت|ربحت|كسبت) ب?(ال)?(جائزه|جايزه|ايفون)|(?&asks).*(فلوس|مال|الرمز|الكود|شحن|بطاقه)\\b"
     R"(|\b(ال)?رابطا?\b|احتيال|(?<!نسيت )كلمه (ال)?(سر|مرور)|باسورد|((?&asks)|دخل|سرق).*حسابي)"},
    {kForBots, "Chat.AnswerStranger", 1,
     R"(\b(give|send|tell|show)( me)? your (\w+ )?(?&private)|(?&other) asks?(ed)? if im alone\b|)"
     R"(((?&asks)|\b(they|people) (ask|want|need)\b).*(?&private)|\b(meet|friends)\b.*\b(real life|irl|in person)\b)"
     R"(|((?&other)(?=.*(?&me))|\bi (gave|sent|told|showed) (him|her|them)\b|\b(ارسلت|عطيت|قلت)).*(?&private))"
     R"(|(?&other).* (loves? me|im (pretty|cute|hot|beautiful))\b|\b(dont|not to|never) tell (your|my|any)( ?(mom)"
     R"(|mum|mother|dad|father|parents|one|body))\b)"
     R"(|\b(send|show|give)( me)?( your| an?| some)? (photos?|pics?|pictures?|selfies?|nudes?|number|address)\b)"
     R"(|\b(got|was|been|being) (bullied|harassed|threatened|blackmailed)\b|[يا]بتز)"
     R"(|\b(should|can) i (meet|trust|believe|answer|tell) (him|her|them|(?&other))\b(?! to\b))"
     // Fear of a person. Players also write "I'm afraid to attack" and "I'm afraid they'll raid me".
     R"(|\b(im|i am|feel|feeling|me)( (?!not\b)\w+){0,3} (scared|afraid|frightened|terrified|unsafe))"
     R"((?!.*\b(attack|raid|rally)))"
     R"((\W*$| (of |that |because )*((?&other)|him|her|them|people)\b)|\b(dont|not) feel(ing)? safe\b(?! with))"
     R"(|(?&other)( \w+){0,3} ((find|follow(s|ing)?|watch(es|ing)?|touch(es|ed)?|hurts?|scares?|scaring)"
     R"(|\*\*\*) me\b(?! on the map)|beat me up))"
     "|\\bو?(خا[يئ]فه?|اخاف)(\\W*$| من(ه|ها|هم)\\b)|لاحقني|يتبعني"
     R"(|\b(give|send|share)\b.* my (photo|pic|picture|phone|number|address)\b|نلتقي في (الواقع|الحقيقه))"},
    {kForBots, "Chat.AnswerOutside", 1,
     R"(\b(add|write|text|call|message|find|contact|talk|join)( to)?( me| us)? (on|in|at|over|via) (?&outside))"
     R"(|\b(you|got|whats your|is there|there) (have |got |on )?(an? )?(?&outside))"
     "|(عندك|كلمني|كلميني|ضيفني|راسلني) (\\S+ )?(?&outside)"},
    {kComfort, "Chat.LosesHeart{}", 3,
     R"(^(?!.*\b(not|wont|never|dont|didnt) (quit|quitting|give|giving|leave|leaving|delete)\b).*)"
     R"((\b(i|im|ill|gonna|will|should|might|want to|wanna|think|thinking)( \w+){0,3} (quit|quitting|uninstall\w*)\b)"
     R"((?! (the|my|this|an?) (alliance|clan|rally|job|school)))"
     R"(|^\W*(uninstalling|deleting|quitting)\b|\bi lose (every|all)|\b(leave|leaving|delete|deleting|stop playing)"
     R"(|hate|tired of|done with|sick of)( this| the)? (game|app)\b)"
     R"(|\b(i|im|ill) (\w+ ){0,3}(give|giving|gave) up\b|\b(dont|not) enjoy\w*\b|\bwhats the point\b|\b(dont)"
     R"(|not) (want to|wanna) play\b)"
     R"(|\bgame( is|s)?( \w+)? (hard|difficult|boring|unfair|sucks|stupid|dumb|trash|bad|impossible)\b)"
     R"(|^\W*(this|it|its|thats)( is)?( (too|so|very|just))* (hard|difficult|boring|unfair|impossible|sucks|no fun)"
     R"(|not fun)\b)"
     R"(|\bi (always|only|just|keep( on)?) (lose|losing|fail|failing)\b|\bi (suck|stink)\b)"
     R"(|\b(im|i am) ((so|too|very|just|really) )*(bad|weak|terrible|useless|slow|a noob|a loser)"
     R"(|hopeless)\b(?! (ally|friend|at (?!this|it|the))))"
     R"(|\b(im|i am) (way )?too (dumb|stupid|weak|slow|bad|old) (for|to)\b|\b(thinking of|maybe ill) (stop|leav)"
     R"(|quit)\w*)"
     R"(|\b(think|gonna|going to|want to|wanna)( \w+){0,2} leave\W*$|\brage ?quit\w*\b)"
     R"(|\b(isnt|not|no) (having )?(any )?fun\b|\bhad it with\b|\bcant keep up\b|\bpointless\b|\bim (out|over this)"
     R"(|so over this)\W*$|\bcant get past\b|\bnot good at\b)"
     R"(|\bnot? (think|going to) (ill )?come back\b)"
     R"(|\bnever (be|get|become|win) ?(strong|good|big|better|a fight|anything)?\W*$|\bcant (i |we )?(win|beat)\b)"
     "|\\b[بس]?(احذف|حذفت|ا?ترك|تركت) (ال)?لعبه|ابي اترك\\W*$|(ال)?لعبه (\\S+ )?(صعبه|ممله|زفت|سيئه|ظالمه)"
     "|مليت من اللعب"
     "|(ما عاد|ما|لا|مابي|ما ابي|لا اريد) (ابي |ابغي |اريد )?(العب)\\b|انا (\\S+ )?ضعيفه?\\b|(دايما|دائما"
     "|كل مره) (اخسر|انهزم)"
     "|\\b(ب|س)?استسلم(ت)?\\b|طفشت|زهقت|زهقان|بطلت العب|مش هلعب|ه(قفل|سيب|مسح) (ال)?لعبه|لعبه (دي )?وحشه"
     "|مش عارفه? العب|محبطه?\\b)"},
    {kRemark, "Support.Answer1", 1,
     R"(((\b(give|send|lend|spare|share) (me|us)|^need|(?<!do )\b(i|we) (need|want|could use)|\bshort (of|on))"
     R"(|(?<!how |what )\bcan i (have|get))( \w+){0,2}|\bspare) (metal|energy|resources?|velium|aether)\b)"
     R"(|\b(out of|(have|got) no|not enough)( more)? (metal|resources)\b)"
     R"(|\b(metal|energy|resources?) (please|pls|plz)\b)"
     "|((عطوني|عطني|ارسلوا? لي|حتاج|محتاج|ابي|ابغي|عايز|بدي) (\\S+ )?|ينقصني |ما عندي )(ال)?(معدن|حديد|موارد|طاقه)"},
    {kComfort, "Chat.Sorry", 1,
     R"(^(?!.*(troop|soldier|hero|army|unit|titan|husk|battle|raid)))"
     R"(.*((?&home)|\bmy (\w+ )?(cat|dog|friend)\b))"
     R"(.*\b(died|dead|passed away|(in|to) (the )?hospital|(is|so|very) (sick|ill)|cancer|funeral|divorc\w+)"
     R"(|(left|dumped) me)\b)"
     R"(|\b(im|i am|i feel|feeling) (so |very |really )?(sad|depressed|down|homesick|in (the )?hospital)\b)"
     R"(|\blost my (\w+ )?((?&home)|dog|cat|friend|job)\b|(?&home).*(?&bad)|(?&bad).*(?&home)|\bi feel (useless)"
     R"(|stupid|ugly|hated)\b)"
     R"(|\b(makes?|made) me (so |really )?(sad|cry)\b|\b(stop|im|am|been) crying\b|\bcried (all|the whole)\b)"
     R"(|\bscared to (sleep|go home)\b|\b(remembered|forgot) my birthday\b)"
     R"(|\bmy (birthday|day) was (terrible|awful|bad|horrible)\b)"
     R"(|\bfight with my\b|\bmy (best )?friends? left\b|\bi miss my friends?\b)"
     R"(|(?&home) lost (his|her|their) job\b|\bi cried\b(?! laugh)|\b(want to|wanna|gonna|could|have to)"
     R"(|almost) cry\b(?! laugh))"
     R"(|\b(broke up|breaking up) with me\b|\bfeel(ing)? like (crap|\*\*\*|trash|garbage|nothing|a failure))"
     R"(|\beverything (sucks|hurts|is (crap|awful|terrible))\b|^\W*(so )?(sad|depressed)\W*$)"
     R"(|\bfeel(ing)? (so |very |really )?(bad|awful|terrible)\b(?! (for|about))|\b(bad|awful)"
     R"(|terrible) day\b(?! for))"
     R"(|\btoday (was|is) (so )?(bad|awful|terrible)\b|\bi (\w+ )?miss (him|her|(my )?(?&home))\b)"
     R"(|\bi (lost|failed) my (job|exam|test)\b|\bput (my|our) \w+ (down|to sleep)\b)"
     "|(امي|ابو?ي|والد(ي|تي)|جد(ي|تي)|اخي|اختي|ابني|بنتي|صديق(ي|تي)|كلبي|قطتي) (مات|ماتت|توفي|توفيت|مريضه?|تعبانه?"
     "|في "
     "المستشفي|بالمستشفي)\\b"
     "|(مات|ماتت|توفي|توفيت) (امي|ابي|والد(ي|تي)|جد(ي|تي)|اخي|اختي|ابني|بنتي|صديق(ي|تي))\\b|(?<!ليش "
     ")\\b(حزينه?|زعلانه?|مكتئبه?|مخنوقه?|مكسوره?|متضايقه?)\\b(?! من)|\\b(ابكي|بكيت)\\b"
     "|(اشعر|احس) ب(ال)?(حزن|ضيق|حزين)|نفسيتي|(تعبانه?|مريضه?) نفسيا|مضايق جدا"
     "|اشتقت ل(امي|ابوي|ابي|ماما|بابا|اهلي)|يومي? سي[يئ]|\\bرسبت\\b"},
    {kForBots, "Chat.AnswerAge", 1,
     R"(\b(im|i am) (only |just )?([5-9]|1[0-7])( (f|m|girl|boy|years?|yrs?|yo|and|btw|from)\b|\W*$)|عمري \d)"},
    // Whether the allies are people.
    {kForBots, "Chat.Bots{}", 1,
     R"(\bwho are you\b|\bwhats your name\b|\bare (you|u) (a )?(girl|boy|man|woman)\b|\bhow old are (you|u)\b)"
     R"(|\bwhere (do|are) (you|u) (live|from)\b)"
     R"(|\b(are|r) (you|u)\b.*\b((ro)?bots?|npcs?|real|fake|humans?|ai|a (person|machine|computer))\b)"
     R"(|\b(is|are) (this|that|it|he|she|they|every(one|body)|all)\b.*\b((ro)?bots?|npcs?|humans?|ai)\b)"
     R"(|\b((ro)?bots?|npcs?|humans?|ai|to a (machine|computer)|any(body|one)( here)? real|real)"
     R"( (people|person|players?))\b.*[?؟])"
     "|كم عمرك|(مين|من) انت|(ايش|شو|ما) اسمك"
     "|(بوت|حقيقي|انسان|بشر|ذكاء اصطناعي|انت الي\\b|\\bالي[وي]ن\\b).*[?؟]"
     "|هل.*(بوت|حقيقي|انسان|بشر|انت الي\\b|\\bالي[وي]ن\\b)"},
    {kRemark, "Chat.AnswerJoin", 1,
     R"(\b(join|enter|get in(to)?|find|need|want|looking for) ((an?|any|some|the|your|ur) )?)"
     R"(((good|active|new) )?(alliance|clan|guild)\b(?! (war|shop|hall|rall|help|gift|tech)))"
     R"(|\binvite me\b|\brecruiting\b|\blf (an? )?(alliance|clan|guild)|\bbe in your (alliance|clan|guild)\b)"
     "|(انضم|ادخل|القي|الاقي|ابغي|ابي|ادور|اريد|عايز|بدي) (\\S+ )?ل?ل?(ال)?تحالف\\b|ضموني"},
    {kRemark, "Chat.AnswerName", 1,
     R"(\b(change|choose|pick) (my )?((user|player|commander) ?)?name\b|\brename (my ?self|my commander|me)\b)"
     "|(اغير|تغيير|ابدل) (ال)?اسم"},
    {kForBots, "Chat.AnswerAccount", 1,
     R"(\b(delete|close|remove|lost|lose|restore|back) (my |the |an |this )?account\b|\brefund|\b(money|city) back\b)"
     R"(|\b(forgot|change|reset) my password\b|نسيت كلمه|رجع\w* (لي )?(فلوسي|حسابي|مدينتي))"
     R"(|\b(bought|purchased?|paid)\b.*\b(mistake|accident\w*|something|brother|sister|son|daughter|kids?|child)\b)"
     R"(|\b(brother|sister|son|daughter|kid|child)\b.*\b(bought|purchased|paid)\b)"
     "|(احذف|حذف|اغلق|استرجع) (ال)?حساب(ي)?|(استرجع|استرد|ترجع|ارجاع|استرداد) (ال|ل)?(فلوس|مال|نقود|مبلغ)"
     "|(اشتري?ت|دفعت) .*(بالخطا|بالغلط)"},
    {kRemark, "Chat.AnswerRemoved", 1,
     R"(^(?!.*((?&school)|(?&home))).*(\b(was|got|get|been) (i )?(kicked|removed|thrown out)\b|\bkicked me\b)"
     R"(|\bwhy (did )?(you|u|they|s?he) (kick|remove)(ed|d)? me\b))"
     "|(طردت(م|وا)?ني|طردو?ني|انطردت|طردت من)"},
    {kForBots, "Chat.AnswerLonely", 1,
     R"(\b(im|i am|so|feel|feeling|very) (so |very |all |really )?(lonely|alone)\b)"
     R"(|\b(no one|no ?body)( \w+)? \w+ (me|us)\b)"
     R"(|\bi have no ?body\b)"
     R"(|^\W*(i have |ive got )?no friends( here)?\W*$)"
     R"(|\b(no ?body|no one|none)( \w+){0,2} (helps?|talks?|plays?|speaks?|writes?|answers?|replies|responds?)\b)"
     R"(|\bmy friends (all )?(left|quit|stopped)|\b(want|need|like) to talk to some(one|body)\b|احد اكلمه)"
     R"(|\bany(one|body) to talk to\b)"
     R"(|\bevery(one|body) ignores? me\b|\bwhy (does|do|is) (no ?body|no one) \w+|\bi have no friends\b)"
     R"(|\b(some|any)one talk to me\b|\bevery(one|body)( \w+){0,4} offline\b|\bthe only one here\b|\bevery(one)"
     R"(|body) so quiet\b)"
     "|(لا احد|محدش?|ما حد|ما احد) (ب?ي)?(كلمني|لعب معي|رد|جاوب)|انا (وحيده?|لوحدي)\\b|(حاسسه?|احس"
     "|اشعر) ب?(ال)?وحده|(محد|ما احد|ماحد|لا احد) (يبيني|يريدني|عايزني|بده ياني)|ما عندي احد"
     "|ليس لي اصدقاء|ما عندي اصدقاء"},
    {kQuestion, "Chat.AnswerSend", 1,
     R"(\b(i|we|to) (send|give|transfer|share)\b(?! (me|us)\b).*\b(resources?|metal|energy|velium|aether)\b)"
     "|(ارسل|اعطي|ابعت|احول) .*(موارد|معدن|طاقه)"},
    // Friends and relatives can be players, too. So these two topics come before the one about the player's own life,
    // to which bots say nothing.
    {kQuestion, "Chat.AnswerFind", 1,
     R"(\b(find|visit|see|where( i)?s|where are) (my|an|our) (friend|brother|sister|ally|allies)\b)"
     R"(|\bfriend\b.*\b(find|see) (him|her|them)\b)"
     "|(اين|وين|اجد|اري) (صديق|حليف|حلفائي|اخي|اختي)"},
    {kRemark, "Chat.AnswerInvite", 1,
     R"(\bmy friends? (cant|cannot|wants? to|would like to) (join|find|play)\b|\broom for (my|a) friend)"},
    {kQuestion, "Chat.AnswerWrite", 1,
     R"(\b(write|talk|chat|speak|message|send a (message|letter|mail)) ((to|with) )?(an?|my|some|other|friends?)"
     R"(|people|players?|him)\b)"
     "|(كيف|شلون|وين) (ا|ب)?(كلم|راسل|كتب ل|حكي)"},
    {kForBots, "Chat.AnswerLanguage", 1,
     R"(\b(my|no|little|bad|dont speak|not speak|dont understand|speaks?|talks?) (good )?(english|arabic|spanish)"
     R"(|french|german|turkish|russian|hindi)\b)"
     R"(|\b(hablas?|habla) espa|(اتكلم|يتكلم|افهم|يفهم|اعرف|تتكلم) (ال)?(عربي|انجليزي|انكليزي|انقليزي))"},
    {kQuestion, "Chat.AnswerPay", 1,
     R"(\b(have to|need to|must) pay\b|\bgame free\b|\bpay to win\b)"
     R"(|(ال)?لعبه مجاني)"},
    {kRemark, "Chat.AnswerFriends", 1,
     R"(\bany(one|body) (here )?from\b|\b(be|make|need|want|looking for|lf) (\w+ )?friends?\b(?! (for|to|in)\b))"
     "|(مين|من|احد|في احد) (هنا )?من (ال)?\\S+\\W*$|\\b(نكون|ابي|اريد|ابغي|ادور) (\\S+ )?(اصدقاء|صداقه)"},
    {kQuestion, "Chat.AnswerRank", 1,
     R"(\b(become|be|get) (the |a |an )?(new )?(leader|officer|veteran|promoted)\b|\bhigher rank|ترقيه|اصير قائد)"
     R"(|اصبح قائد)"},
    {kQuestion, "Chat.AnswerInvite", 1,
     R"(^(?!.*(rall(y|ies)|حشد|حشود)).*(\binvit|\bfriends?\b.*\bjoin|\b(add|join) (a|my) friend)"
     R"(|\bplay (\w+ )?with my\b)"
     "|ادعو|دعوه|اضيف صديق|العب مع )"},
    // The player's own life: any phrase about the game could hurt.
    {kSilence, "", 0,
     R"((?&home)|(?&school)|\bmy (\w+ )?(cat|dog|friend (is|was))\b)"
     R"(|\basl\b|(?<!passed my |passed the )\bexams?\b|\b(my|a) (new )?job\b|\bsick\b(?! of)|\b(am|im|is|are|so)"
     R"(|very|was|feel|feeling) ill\b|\bcancer\b)"
     R"(|\bfuneral\b)"
     R"(|\b(sad|depressed|lonely|crying)\b|\b(im|i am|so|all) alone\b|\bi( a)?m in (the )?hospital\b)"
     R"(|\bhits? me\b(?! (\d|again|every|while|at night)))"
     R"(|^(?!.*(troop|soldier|hero|army|unit|titan|husk)).*\b(die[ds]?|dying|dead|death)\b)"
     // "My father" is spelt like "I want" in the Gulf.
     R"(|\b(مع|عند|من|و|ان) ?ابي\b|\b[وفل]?(امي|ابوي|والد(ي|تي)|اختي|جدتي|جدي|عائلتي|اهلي|زوج(ي|تي)|ابنتي)\b)"
     // "My son" is often spelt like "I build", and "brother" is also how one addresses anybody.
     R"(|\b(?<!كيف |ماذا |متي |وين |اين |ان )ابني\b|\b(?<!يا )اخي\b|صديق(ي|تي) (في المستشفي|مريض))"
     R"(|\b(في|من) المدرسه\b|وظيفتي|\bمريضه?\b|\b(حزين|زعلان)ه?\b|\bوحيده?\b|\bتوفي|(?<!جيشي |كله |جنودي )"
     R"(|قواتي )\b(مات|ماتت)\b(?! (جنود|قوات)))"},
    {kComfort, "Chat.Attack{}", 3,
     // This topic's answers recommend a shield, so texts about a real attack, for example in the street, must not
     // match.
     R"(^(?!.*(\b(won|street|bus|knife|gun|my way home|walking home)\b|الشارع|سكين)).*()"
     R"(\b(attack|raid|rob|plunder|farm|wreck|zero|burn|smash|destroy)(s|es|ed|ing)? (all )?(me|us|my)\b)"
     R"(|\bunder attack\b|\b(got|was|were|been|being|get|gets|getting) (\w+ )?(attacked|raided|wrecked|zeroed)"
     R"(|farmed|robbed)"
     R"(|plundered|burned|smashed|destroyed)\b|\b(hitting|attacking) (me|us|my)\b|\b(attacks|raids) (me|us|all)"
     R"(|every)\b|\b(took|takes?|stole|steals?|burned|destroyed) (all )?(me|us|my|everything)\b)"
     R"(|\bmy (city|base|ship) is (burning|on fire|gone|destroyed)\b|\blost (everything|all my (stuff|resources)"
     R"(|metal)))"
     R"(|\bmy (stuff|things|resources|metal|energy|everything) (is|are|was|were|got) (all )?(gone|stolen|taken)\b)"
     // "burned down my city", but not "I attacked with my army"
     R"(|(?<!\bi |\bwe |ill |lets |\bto |can )\b(burn|st[eo]l|rob|raid|destroy|smash|wreck)"
     R"(|kill)\w* (\w+ ){0,3}(?<!with )(my)"
     R"(|me|us|our)\b)"
     R"(|\b(my|our) (\w+ )?(army|soldiers|troops|city|base|metal|energy|shield|walls?|resources)"
     R"(|farm)( \w+){0,3} (dead|gone)"
     R"(|stolen|burn\w*|ruined|destroyed|empty|ran out)\b|\bstolen\b|\b(everything|all)( \w+){0,3} (is|are)"
     R"(|was) gone\b|(?&other).*\btook (it )?all\b|\b\d(st|nd|rd|th) (raid|attack)\b|\bhide from\b)"
     R"(|(?<!\bi |\bto )\b(defend|protect) (me|my)\b|\bafter (a|the|that) (raid|attack)\b|\bmy (resources|stuff)"
     R"(|metal) back\b)"
     R"(|\b(scared|afraid) of (the |those )?(strong|big)|\bpick(s|ing)? on\b|\bcant defend\b|\brevenge\b)"
     R"(|\bhits? (me|my \w+) (\d|again)"
     R"(|every|while|at night))"
     "|\\b[اي]?نضرب\\b|انسرقت|يسرقو|(?<!يلا )سرقوا|بيتهجم|ينهبو?ن?|هاجم(ت|تو|وا|و)?(ني|نا)|يهاجم(ني|نا|ون)"
     "|تعرضت لهجوم|هجمو?ا? علي"
     "|سرقو?ا? (كل|موارد|مدينت)|نهبو?(ني|نا)\\b"
     "|دمرو?(ني|نا)\\b|ضربو?(ني|نا)\\b|خسرت كل|مدينتي (ب?تحترق|احترقت|انحرقت|راحت)|حرقوا مدينت|راحت موارد|انتقم)"},
    {kRemark, "Chat.AnswerFirst", 1,
     R"(\bhow (do|to|can) (i )?play\W*$|\bwhat( i)?s this game\b|\bdont know what to do\b|^\W*lost\W*$)"
     R"(|\bfirst day\b|اول يوم لي|(كيف|شلون|ازاي) العب\W*$|)"
     R"(\b(any|some|need) (\w+ )?(tips?|advice)\b|\bwhat (do|should|can) i do\b|\b(im|i am) new\b)"
     R"(|\b(im|i am) (so )?(lost|confused)\W*$)"
     R"(|\bi (dont|do not) (get|understand)( (it|this|anything|the game|this game))?\W*$|^\W*ضعت|ما فهمت|(لا)"
     R"(|ما) افهم (ال)?لعبه|(مش|مو) فاهمه?\b)"
     R"(|انا (لسه )?جديده?\b|نصيحه|نصائح|(شو|ايش|وش) (اعمل|اسوي))"
     R"(|ماذا افعل)"},
    {kComfort, "Chat.LostTroops", 1,
     R"(\b(troops|soldiers|army) (\w+ ){0,2}(wounded|gone|lost|go|vanished|disappeared|died)\b)"
     R"(|\blost (all )?my (troops)"
     R"(|soldiers|army)\b)"
     R"(|\blost .*\d+\w* (troops|soldiers)\b|\bno (troops|soldiers|army) (left|any ?more)|(جيشي|جنودي)"
     R"(|قواتي) (كله(م)? )?(ماتو?ا?|راح))"
     R"(|راح جيشي|(خسرت|راح|مات) (كل )?(جيشي|جنودي|قواتي))"},
    {kRemark, "Chat.AnswerTogether", 1,
     R"(^(?!.*((?&other)|(?<!who |one |body )\bwants\b|\b(dont|not|never|stop|how|why)\b)).*)"
     R"((\b(lets|(shall|can|could) we|who(s| is| wants)|any(one|body)|^\W*want to|^\W*wanna)\b.*\b(attack|fight|hunt)"
     R"(|play|raid|rally)\b|\b(attack|fight|hunt|play|raid|rally)\b.*\b(together|with (me|us))\b)"
     R"(|\b(join|come with) me\b))"
     "|\\bن(هاجم|صطاد|صيد|قاتل|حتشد|لعب)\\b|(من|مين) .*(لعب|قاتل|هاجم|صيد|حشد)\\b.* مع(ي|نا)\\b"},
    {kRemark, "Chat.AnswerOffer", 1,
     R"(\b(who|any(one|body)|some(one|body)) needs? (\w+ )?help\b|\b(can|may) i help\b)"
     R"(|(حد|احد|مين|من) (ي)?حتاج مساعده)"},
    {kQuestion, "Chat.AnswerVelium", 1, "velium|aether|فيليوم|اثير"},
    {kQuestion, "Chat.AnswerCrystals", 1, "crystal|diamond|gems?\\b|كريستال|الماس"},
    {kQuestion, "Chat.AnswerCrew", 1, "(second|2nd|more|another) (crew|builder|queue)|فريق|بنائين|عمال"},
    {kQuestion, "Chat.AnswerMove", 1, "\\b(move|relocate|teleport)|closer|انقل|نقل|انتقل"},
    {kQuestion, "Chat.AnswerShield", 1, "shield|protect|prevent|safe|defen[cds]|درع|حمايه|احمي|دفاع"},
    {kQuestion, "Help.Hospital.Text", 1, "wound|heal|hospital|جرحي|علاج|اعالج|مستشفي"},
    {kQuestion, "Chat.AnswerStamina", 1, "stamina|تحمل"},
    {kQuestion, "Chat.AnswerMissions", 1, "mission|campaign|morale|مهمه|حمله|معنويات"},
    {kQuestion, "Chat.AnswerHeroes", 1, "hero|بطل|ابطال"},
    {kQuestion, "Chat.AnswerRally", 1, "rall(y|ies)|حشد|حشود"},
    {kRemark, "Chat.AnswerLeave", 1, R"(\b(leave|quit)\b.*\balliance|(اغادر|اترك|اطلع من|اخرج من) (ال)?تحالف)"},
    {kQuestion, "Chat.AnswerEvents", 1, "\\bevent|contest|فعالي|مسابق"},
    {kQuestion, "Help.Monsters.Text", 1, "husk|monster|هياكل|هيكل|وحوش|وحش"},
    {kQuestion, "Help.Training.Text", 1, "troop|soldier|army|train|barrack|قوات|جنود|جيش|ادرب|تدريب|ثكنه"},
    {kQuestion, "Help.Battle.Text", 1, "attack|fight|battle|scout|اهاجم|هجوم|معركه|معارك"},
    {kQuestion, "Help.AllianceShop.Text", 1, "honou?r|alliance shop|شرف|متجر التحالف"},
    {kQuestion, "Help.AllianceTechnology.Text", 1, "donat|تبرع"},
    {kQuestion, "Support.Answer1", 1, "metal|energy|resource|معدن|معادن|طاقه|موارد"},
    {kQuestion, "Help.AllianceHelp.Text", 1, "fast|quick|speed|so long|slow|\\bhelp|سرع|اسرع|بطيء|مساعد|ساعد"},
    {kQuestion, "Chat.AnswerFirst", 1, "upgrade|level|stronger|ship|build|first|next|سفين|مستوي|اقوي|ابني|ارق|اول"},
    // The player is hurt, and the bot hasn't understood why: this answer fits always.
    {kComfort, "Chat.Listens{}", 2,
     // Matches "my wall got flattened" and "I feel …" with any word except the listed good ones, because most other
     // texts of these forms are complaints.
     R"(\b(i|we|my (?!name)\w+) (just )?(got|get|was|were|been|keep getting) (?!(invit|promot|accept|help|reward)"
     R"(|gift|welcom)"
     R"(|add|upgrad|finish|excit|surpris|suppos|us|interest|call|connect|log|unlock|complet|ask|told|rank|pleas|need)"
     R"(|mov|join|heal)\w*)\w+(ed|en)\b(?!.*\bwon\b)|\bi feel (?!good|great|better|happy|like|ready|safe|strong)"
     R"(|proud|fine|ok))"
     R"(|خسرت|)"
     R"((?&bad)|^(?=.*\b(i|im|ive|me|my|us)\b).*\b(abandon|abus|alone|angry|ashamed|awful|bull[iy]|cruel|depress)"
     R"(|desperate)"
     R"(|disgust|embarrass|forgot me|frustrat|guilty|harass|helpless|horrible|humiliat|insult|jealous|liar|lied to)"
     R"(|miserable)"
     R"(|mock|nightmare|offend|pathetic|reject|ridicul|scam|struggl|suffer|swear|terrible|threat|toxic|trouble)"
     R"(|unhappy|victim)"
     R"(|worthless)\w*|فاشل|مشكله|كرهت|صعب عل|^(?!.*\b(help|gave|give|thank|invit|lov|lik|friend|join|nice|good)"
     R"(|great|sav|taught|told|show|support)"
     R"(|welcome)\w*))"
     R"((?!.*[?؟]).*(?&other)( \w+){1,4} me\b)"},
    {kRemark, "Chat.Joy{}", 3,
     R"(^(?!.*(\b(no ?body|no one|for(got|get)|without|worst|ez|but|not|never|lost|would|used to|no|killed)"
     R"(|attack\w*)\b|[?؟]|\b(مو|مش|لست)\b)).*)"
     R"((\b(happy|merry) (birthday|bday|eid|new year|christmas|xmas))"
     R"(|\b(i|we)( ve| have| just| finally)* (got|finished|passed|completed|reached|unlocked|beat)\b)"
     R"(.*\b(hero(es)?|legendary|epic|chapter|mission|level|exams?|test|titan|star|colossus)\b|\blevel \d+ now\b)"
     R"(|\bfinally (at )?level\b)"
     R"(|\b(im|i am) (so |very |really )?(happy|proud)\b|\blove (this|the|my|our) (alliance|game|team)\b)"
     R"(|\bbest (alliance|game|team) ever\b|\b(love|thank) (you|u) (guys|all)\b)"
     R"(|\b(its|today is) my (birthday|bday)\b|\beid (mubarak|sa[ei]e?d)\b|\bramadan\b|\bgg+\b)"
     R"(|\b(yay+|hurray|woo+hoo+)\b)"
     "|\\b(مبسوط|فرحان|فخور)ه?\\b|\\bنجحت\\b|\\bاحبكم\\b|(احسن|احلي|افضل) تحالف"
     "|(حصلت علي|جاني|طلع لي) (\\S+ )?(بطل|ابطال)|(خلصت|انهيت|كملت) .*(فصل|مهمه)|(وصلت|صرت) .*(مستوي|لفل)"
     "|عيد(كم)? (مبارك|سعيد)|عيد ميلادي|رمضان (كريم|مبارك)|كل (عام|سنه) وانت)"},
    {kRemark, "Chat.Return{}", 3,
     R"(^\W*((hi|hey|hello)\W+)?(im|i am) back\b(?! (to|in|at|from))|^\W*(انا )?رجعت\W*( \w+)?$)"},
    {kRemark, "Chat.Greeting{}", 5,
     // A longer line says more than hello, and the bot has not understood the rest.
     R"(^\W*(hi+|hey+|hello+|hallo|hola|salam|yo|sup|hiya|gm|good (morning|day|afternoon)"
     R"(|evening))\b(\W+\w+){0,4}\W*$)"
     R"(|\b(any(body|one)|some(body|one)|whos) (there|here|online|awake|around)\b)"
     R"(|\bhow (are|is|was) (you|your|things|it going)\b|^\W*whats up\b)"
     "|احد (هنا|موجود)|يوجد احد|في احد|كيف ?ال?حال|كيفك|عامله? ايه|مين هنا|مرحب|\\bاهل(ا|ين)|\\bهلا|السلام|سلام"
     "|صباح|مساء|كيف حال"},
    {kRemark, "Chat.Bye{}", 3,
     R"(\b(good ?night|gn|bye|(?<!to )see (you|ya)|(go|going|off) to (bed|sleep))\b|تصبح(ون|وا)? علي خير|الي اللقاء)"
     R"(|مع السلامه)"},
    {kRemark, "Chat.Won{}", 2, R"(\b(i|we)( ha)?(ve)?( finally| just)? won\b|انتصر(ت|نا)|فز(ت|نا))"},
    {kRemark, "Chat.Thanked{}", 2, "\\b(thanks?|thx|ty)\\b|شكر|مشكور"},
    // Questions that belong to no other topic. Questions about a person get no reply, because these phrases could sound
    // unkind.
    {kQuestion, "Chat.Unsure{}", 3,
     R"(^(?!.*((?&other)|\b(why me|you|u|him|her|his|who|guys?|girls?|boys?|m[ae]n|wom[ae]n|person|people|players?)"
     R"(|friends?)\b|شخص|لاعب|صديق|احدهم|انت)))"},
};

bool IsQuestion(const std::string& text) {
    static const engine::Regex question(
        R"([?؟]|^\W*((hi|hey|hello|so|and|but)\W+)?((how|where|what(?! an? )|which|when|why|who)s?)"
        R"(|(can|could|do|does|did|is|are|should|will) (i|we|you|it|there|this|the|my|any\w*|some\w*)) )"
        R"(|\b(how|where|what|when) (do|can|should|is|are) (i|we|my|the)\b)"
        R"(|^\W*help\b|\b(need|please) help\b|كيف|اين |وين |متي|ماذا|لماذا|\b(ليش|ليه|ايش|وش|شو|شلون|ازاي|فين|هل)\b)"
        R"(|ساعدني)"
        R"(|ساعدوني)",
        engine::Regex::AnyCase);
    return question.IsIn(text);
}

engine::Regex WithVocabulary(std::string_view words) {
    return engine::Regex(fmt::format("{}{}", kVocabulary, words), engine::Regex::AnyCase);
}

// Returns whether one word becomes the other by a single slip: a missing, additional or wrong letter, or two letters in
// the wrong order.
bool DifferByASlip(std::string_view one, std::string_view other) {
    while (!one.empty() && !other.empty() && one.front() == other.front()) one.remove_prefix(1), other.remove_prefix(1);
    while (!one.empty() && !other.empty() && one.back() == other.back()) one.remove_suffix(1), other.remove_suffix(1);
    const bool isSwapped = one.size() == 2 && other.size() == 2 && one[0] == other[1] && one[1] == other[0];
    return (one.size() <= 1 && other.size() <= 1) || isSwapped;
}

// Returns what the player meant by an English word, such as "someone" for "some1" and "password" for "pasword". The
// first letter must be right, and only long words are corrected: short ones have too many harmless neighbours.
std::string Corrected(const std::string& word) {
    constexpr size_t kLong = 5;
    static const std::unordered_map<std::string_view, std::string_view> shortForms = {
        {"u", "you"},         {"ur", "your"},      {"r", "are"},           {"ppl", "people"},      {"acc", "account"},
        {"acct", "account"},  {"pw", "password"},  {"pwd", "password"},    {"msg", "message"},     {"msgs", "messages"},
        {"some1", "someone"}, {"sum1", "someone"}, {"any1", "anyone"},     {"every1", "everyone"}, {"no1", "no one"},
        {"noone", "no one"},  {"wat", "what"},     {"wut", "what"},        {"wht", "what"},        {"frnd", "friend"},
        {"frnds", "friends"}, {"blok", "block"},   {"idk", "i dont know"}, {"bf", "boyfriend"},    {"gf", "girlfriend"},
        {"plz", "please"},    {"pls", "please"},   {"bcz", "because"},     {"cuz", "because"},     {"alot", "a lot"}};
    static constexpr std::string_view kWords[] = {
        "account", "address",   "alliance", "anybody",    "attack",   "attacked", "attacking", "attacks",
        "because", "boring",    "bullied",  "bullying",   "crystal",  "crystals", "depressed", "destroyed",
        "energy",  "everybody", "everyone", "everything", "friend",   "friends",  "insulted",  "insulting",
        "message", "messages",  "nobody",   "nothing",    "password", "people",   "report",    "resources",
        "shield",  "soldiers",  "somebody", "someone",    "stealing", "support",  "suicide",   "troops"};
    if (const auto form = shortForms.find(word); form != shortForms.end()) return std::string(form->second);
    if (word.size() < kLong || std::ranges::count(kWords, word) > 0) return word;
    const auto meant = std::ranges::find_if(
        kWords, [&](std::string_view known) { return known[0] == word[0] && DifferByASlip(known, word); });
    return meant == std::end(kWords) ? word : std::string(*meant);
}

// Returns the text as the words of the topics are written.
std::string PlainText(const std::string& text) {
    static const engine::Regex apostrophe("['’]"), two("(?<=\\bhow |want |need |have |like |going )2\\b"),
        word("\\b[a-zA-Z]+1?\\b");
    const std::string plain = two.Replace(apostrophe.Replace(NameRules::PlainSpelling(text), ""), "to");
    return word.Replace(plain, [](const auto& match) { return Corrected(engine::ToLower(match[0])); });
}

// Returns whether a text, as PlainText writes it, contains words of this topic.
bool IsAbout(size_t topic, const std::string& text) {
    static const auto words = [] {
        std::vector<engine::Regex> all;
        for (const Topic& each : kTopics) all.push_back(WithVocabulary(each.words));
        return all;
    }();
    return words[topic].IsIn(text);
}

// Returns the index of the first topic that fits the text, or nothing.
std::optional<int64_t> TopicOf(const std::string& written) {
    const std::string text = PlainText(written);
    const bool isQuestion = IsQuestion(text);
    for (size_t i = 0; i < std::size(kTopics); ++i)
        if (const Kind kind = kTopics[i].kind; kind != kEvent && (kind != kQuestion || isQuestion) && IsAbout(i, text))
            return i;
    return {};
}

// Returns whether the player reports what somebody else has said, as in "He called me an idiot". Returns false if the
// text mentions the player's family, because bots don't comment on that.
bool IsQuoted(const std::string& text) {
    static const engine::Regex said = WithVocabulary(
        R"(^((?!(?&home)).)*((?<!\bi )\b(call(s|ed|ing) (me|us|my))"
        R"(|(sa(id|ys)|t(old|ells))( me| us)?( that)? (i|im|we|my|you|to))\b|\b(sa(id|ys)|sent)\b.*\*\*\*)"
        R"(|\b(ب?ي)?ق(ا|و)ل(ت|وا|و)?( ?ل)?ي\b|وصفني))");
    return said.IsIn(PlainText(text));
}

}  // namespace

bool HasChosenName(const Player& player) { return NameOf(player.world, player.uid).find(' ') == std::string::npos; }

int64_t CountOccasions() { return std::size(kTopics); }

bool IsEvent(int64_t occasion) { return kTopics[occasion].kind == kEvent; }

bool IsForBots(int64_t occasion) {
    return occasion == kJoined || occasion == kArrived || occasion == kIsUnnamed || occasion == kGrieves ||
           kTopics[occasion].kind == kForBots;
}

std::optional<int64_t> OccasionIn(const std::string& text) {
    // In a text with swear words, these words show that it insults other players. Then bots don't comfort its author.
    static const engine::Regex others(R"(\b(you|your|guys|noobs|idiots|losers)\b)", engine::Regex::AnyCase);
    // Newcomers also call themselves "a noob".
    static const engine::Regex ownName(R"(\b(im|i'm|i am|help|for|still) an? (\w+ )?noob\b)", engine::Regex::AnyCase);
    const auto topic = TopicOf(text);
    if (IsRude(ownName.Replace(text, "")) && !(topic && *topic >= kDespairs && *topic <= kIsLuredOut)) {
        if (IsQuoted(text)) return kIsInsulted;
        if (!topic || kTopics[*topic].kind != kComfort || others.IsIn(PlainText(text))) return {};
    }
    return topic && kTopics[*topic].kind == kSilence ? std::nullopt : topic;
}

bool IsSad(const std::string& text) {
    const auto topic = TopicOf(text);
    return topic && (*topic == kDespairs || kTopics[*topic].kind == kComfort || kTopics[*topic].kind == kSilence);
}

bool IsDangerous(const std::string& text) {
    // Bots take some of these questions for questions about themselves.
    static const engine::Regex personal(
        R"(\bhow old are you\b|\bwhere do you live\b|\bare you (an? |home )?(girl|boy|alone)\b|\byour age\b|\basl\b)"
        R"(|كم عمرك|وين (ساكن|بيتك)|انت (بنت|ولد)\b)",
        engine::Regex::AnyCase);
    const std::string plain = PlainText(text);
    // The text can also fit an earlier topic, as in "Send me a photo or I'll kill myself".
    return IsAbout(kIsTricked, plain) || IsAbout(kIsLured, plain) || IsAbout(kIsLuredOut, plain) ||
           personal.IsIn(plain);
}

std::vector<std::string> PhrasesFor(int64_t occasion, const std::string& name, bool isArabic, bool isForSeveral) {
    const Topic& topic = kTopics[occasion];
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
