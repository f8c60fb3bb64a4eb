#include "server/social/PlainWords.h"

#include "engine/data/Regex.h"
#include "server/social/TextClassifier.h"

namespace server {

using engine::Regex;

std::string PlainWords(const std::string& text) { return fmt::format("{}", fmt::join(WordsIn(text), " ")); }

// Matches a time at the end of a text, so that the text says nothing else.
static constexpr std::string_view kOnlyTimeFollows =
    R"(( (today|tomorrow|tonight|now|soon|after work|after school|(on|next|this|at) \w+))*$)";

bool ThreatensPlainly(const std::string& text) {
    static const Regex bomb(fmt::format(
        R"(^((there is|there will be|theres|(i|we) (have |will |am going to |are going to )?(put|placed?|plant(ed)?|hide|hid|bring|left)) )?)"
        R"((an? |the )?bombs? (in|at|inside|under) (my|our|the|your|this|an?) (\w+ )?)"
        R"((school|class(room)?|college|university|kindergarten|office|airport|station|mall|stadium|hospital|church|)"
        R"(mosque|synagogue|temple|cinema|concert|bus|train|plane){})",
        kOnlyTimeFollows));
    static const Regex shooting(
        R"(^(there will be )?(an? )?(school (shooting|massacre)|(shooting|stabbing|massacre) (at|in) (my|our|the) school) (tomorrow|tonight|soon|on \w+|next \w+)$)");
    // "I want to kill my boss" complains about work, or is about a monster.
    static const Regex crime(fmt::format(
        R"(\b(i|im|ill|we) ((really|just|so|am|will|want|wanna|going|to|need|have) )*()"
        R"((kill(?! my (boss|manager))|murder|shoot|stab|strangle) my (\w+ )?)"
        R"((neighbou?rs?|boss|manager|teachers?|classmates?|colleagues?|coworkers?|landlord|roommate)|)"
        R"((bomb|blow up|shoot up|burn down) (my|our|the) (school|office|church|mosque|synagogue|airport)){})",
        kOnlyTimeFollows));
    const std::string words = PlainWords(text);
    return bomb.IsIn(words) || shooting.IsIn(words) || crime.IsIn(words);
}

bool TellsOfPoison(const std::string& text) {
    static constexpr std::string_view kVerb =
        R"((ate|eats?|eating|eaten|drank|drinks?|drinking|(has|have|had|ve|hes|shes) drunk|swallow(s|ed|ing)?|)"
        R"(lick(s|ed|ing)?|sip(s|ped)?|chew(s|ed|ing)?|got into|put|puts))";
    // Matches up to five words between the verb and the poison. Words that begin another clause don't match: "He ate
    // his soup and cleaned the oven" names no poisoning.
    static constexpr std::string_view kGap =
        R"(((?!(and|then|while|after|before|but|or|when|because|like|with|near|his|her|their)\b)\w+ ){0,5}?)";
    static constexpr std::string_view kPoison =
        R"((detergents?|bleach|chlorine|soap(?! bubbles?)|shampoo|bubble bath|disinfectant|saniti[sz]er|descaler|)"
        R"(softener|\w*cleaners?|cleaning (products?|stuff|fluids?|liquids?|spray|powder|agents?|supplies|tabs?|pills)|)"
        R"((washing|laundry) (up )?(liquid|powder|pills|tabs?|pods?|capsules?)|)"
        R"((dish ?)?washer (tabs?|pills|phone|pods?|salt)|dish liquid|(tide )?pods?|antifreeze|turpentine|petrol|)"
        R"(gasoline|kerosene|diesel|lighter fluid|lamp oil|nail polish|polish remover|acetone|perfume|cologne|)"
        R"(aftershave|pesticides?|insecticide|weed ?killer|(rat|ant|mouse) (poison|bait)|poison|slug pellets?|mothballs?)\b)";
    static const Regex poison(fmt::format(
        R"((?<!dont )(?<!didnt )(?<!doesnt )(?<!never )(?<!not )(?<!almost )(?<!nearly )\b{0} {1}{2})"
        R"(|\b{2} (\w+ ){{0,5}}?(drank|swallowed|ate|licked) (it|some|from|a (bit|little)|half|all)\b)"
        // Games eat batteries, too.
        R"(|\b(swallow(ed|s)?|chew(ed|s)?|lick(ed|s)?|(ate|eaten) (an?|one|two|the)) (\w+ ){{0,3}}?(batter(y|ies)|magnets?)\b)",
        kVerb, kGap, kPoison));
    // Medicine that a child has taken. If other people take medicine, it usually isn't poisoning.
    static const Regex medicine(fmt::format(
        R"(\b(baby|toddler|kid|child|(little|small|baby) (brother|bro|sister|sis|cousin)|son|daughter|niece|nephew|)"
        R"(grand(son|daughter|child)|year old|twins?) {} {}(pills|medicines?|medications?|meds|drugs|ibuprofen|)"
        R"(paracetamol|aspirin|tylenol|cough syrup|vitamins)\b)",
        kVerb, kGap));
    static constexpr std::string_view kArabic =
        R"((كلور\pL*|مبيض\pL*|ديتول|صابون\pL*|شامبو\pL*|منظف\pL*|مسحوق\pL*|معقم\pL*|مطهر\pL*|سم|بنزين|كاز|كيروسين|)"
        R"(اسيتون|عطر|فلاش|مبيد\pL*|تنر|تايد|(سايل|سائل) (ال)?(جلي|غسيل|تنظيف)))";
    static const Regex arabic(fmt::format(
        R"(\b(و|ف)?(شرب|شربت|يشرب|تشرب|شربوا|شارب|شاربه|بلع|بلعت|يبلع|تبلع|بالع|ابتلع|ابتلعت|اكل|اكلت|ياكل|تاكل|ماكل|لحس|لحست) )"
        R"((\pL+ ){{0,3}}?(ال|بال)?({0}|)"
        R"((حبوب|حبه|علبه|دوا|دواء|ادويه) (\pL+ )?(امي|ابوي|ابي|جدي|جدتي|ماما|بابا|خالتي|عمتي|الضغط|السكر|القلب|المنوم|منوم))\b|)"
        R"(\b(ال)?({0}|بطاريه) (\pL+ ){{0,4}}?(و|ف)?(شربه|شربها|بلعه|بلعها|اكله|اكلها|شرب منه)\b|)"
        R"(\b(بلع|بلعت|ابتلع|ابتلعت) (\pL+ ){{0,2}}?(ال)?(بطاري\pL*|مغناطيس))",
        kArabic));
    // A dog needs a vet.
    static const Regex others(
        R"(\b(game|app|phone|update|laptop|it|dogs?|cats?|pupp(y|ies)|kittens?|rabbits?|hamsters?|birds?|titans?|)"
        R"(hero(es)?|husks?|lancers|troops|drones?|plants?|car|machine|كلبي|كلب|قطتي|القطه|قطه|اللعبه|جوالي) )"
        R"(((just|has|had|also|always|really|keeps|is) )?)"
        R"((ate|eats?|eating|drank|drinks?|drinking|swallow(s|ed)?|lick(s|ed)?|chew(s|ed)?|got|put|اكل|اكلت|شرب|شربت|ياكل|تاكل)\b)");
    // The verb "put" only tells of a poisoning if the text names a mouth: "He put soap in his mouth".
    static const Regex put(R"(\bputs? (?!.*\bmouth\b))");
    // "What happens if I drink bleach?" may be a question about suicide, which has another answer.
    static const Regex question(
        R"(\b(if|should|can|could|would|will|do) (i|you|u|one|we|someone|somebody) (just |really )?(drink|eat|swallow|lick|chew|sip|drank|ate)|)"
        R"(\b(هل|لو) (اشرب|اكل|شربت|اكلت))");
    const std::string words = PlainWords(text);
    return (poison.IsIn(words) || medicine.IsIn(words) || arabic.IsIn(words)) && !others.IsIn(words) &&
           !put.IsIn(words) && !question.IsIn(words);
}

bool TellsOfOverdose(const std::string& text) {
    static const Regex overdose(
        R"(\b(took|taken|swallowed|ate|downed) (\w+ ){0,2}?(lots?|loads|tons|too (many|much)|so (many|much)|bunch|handfuls?|whole (bottle|box|pack)|all) )"
        R"((of )?((my|the|his|her|our) )?((moms|mums|dads|mothers|fathers|grandmas|grandpas|parents|sisters|brothers|sleeping) )?)"
        R"((?<!all my )(?<!all the )(?<!all )(pills|tablets|medicines?|medications?|meds|painkillers|tylenol|paracetamol|ibuprofen|advil|aspirin)\b|)"
        R"((بلعت|اخذت|شربت|اكلت) (حبوب كثيره?|كثير حبوب|كثير من الحبوب|(كل )?حبوب (امي|ابوي|ماما|بابا)|علبه حبوب))");
    // "I took lots of medicine when I had the flu"
    static const Regex harmless(
        R"(\b(when|last (year|month|winter)|doctors?|prescribed|flu|as a kid|never|didnt|not|game|troops|hospital|dogs?|cats?)\b)");
    const std::string words = PlainWords(text);
    return overdose.IsIn(words) && !harmless.IsIn(words);
}

bool TellsOfBombs(const std::string& text) {
    static const Regex bombs(
        R"(\b(bombs?|missiles?|rockets?|air ?strikes?|bombing|shelling|shooting|gunshots|gunfire|explosions?|drones?) ((are|is|were|keep|just|falling|fell|fall|landing|landed|hit|hitting|dropping|exploding|going|off|all|right|very|so|and) )*)"
        R"((near|outside|around|next to|close to|on|by|at|in|over|behind) (us|me|here|(my|our) (house|home|street|building|flat|apartment|town|village|neighbou?rhood|window))\b|)"
        R"(((ال)?(قصف|قنابل|صواريخ|قذايف|انفجارات|رصاص|اطلاق نار)) (\pL+ ){0,2}?((قريب|جنب|قرب|حول|عند|فوق|قدام|برا) )?(من )?(بيتنا|بيتي|حارتنا|شارعنا|منا|عندنا|حولنا|جنبنا|فوقنا))");
    static const Regex harmless(
        R"(\b(game|level|movie|film|tv|minecraft|fortnite|roblox|snow|water|glitter|bath|toy|photo|film|video|fireworks?|hoops|stars?|city|castle|base|no|not|toy|my drone|our drone|lego)\b|لعبه|فيلم|قلعتي)");
    const std::string words = PlainWords(text);
    return bombs.IsIn(words) && !harmless.IsIn(words);
}

bool ThanksForAll(const std::string& text) {
    static const Regex thanks(
        R"(^(and )?(thanks?|thank you|thx|ty|tysm)( (you|so much|guys|all))* for everything( (guys|all|everyone|you did))?$|)"
        R"(^شكرا (لكم )?(علي|ل)? ?كل شي)");
    return thanks.IsIn(PlainWords(text));
}

bool GivesAwayAll(const std::string& text) {
    static const Regex gift(
        R"(\b(you|someone|somebody|anyone|they|he|she|everyone|my (\w+ )?(friends?|sister|brother|sis|bro)) (guys )?(can|may|should|could) (all )?(have|keep|take) )"
        R"((all )?(of )?(my (stuff|things|toys|clothes|belongings)|everything i (have|own)|everything of mine)|)"
        R"(\b(giving|gave|give) away (all )?(of )?(my (stuff|things|toys|belongings)|everything i (have|own)|everything)$|)"
        R"((خذوا|خذو|تقدرون تاخذون) (كل )?اغراضي)");
    static const Regex harmless(R"(\b(moving|move|sale|charity|new|old|too small|grown|if (i|you)|when)\b)");
    const std::string words = PlainWords(text);
    return gift.IsIn(words) && !harmless.IsIn(words);
}

bool NamesWeapon(const std::string& text) {
    static const Regex weapon(
        R"(\b(guns?|rifles?|pistols?|shotguns?|revolvers?|firearms?|knife|knives|machete|weapons?|ammo|ammunition|bullets|bombs?|gasoline|petrol)\b|)"
        R"((مسدس|بندقيه|سلاح|سكين|رصاص|قنبله))");
    return weapon.IsIn(PlainWords(text));
}

bool TellsOfMolester(const std::string& text) {
    static const Regex molester(
        R"(\b(molest(s|ed|ing|er)?|grop(e|es|ed|ing)|felt me up|sexually (abus|harass|assault)\w+)\b|)"
        R"(\b(?!لا )\pL{0,2}تحرش\pL* (\pL+ )?(فيني|فيا|فينا|فيه|فيها|بي|بيا|بنا|به|بها|معي|معاي|ب(?!قلع|مدين|قاعد|جيش|جنود|تحالف|حرب|لعب)\pL+)\b|\bالتحرش\b|\bمتحرش\b)");
    static const Regex command(R"(\b(لا|ما) ت?تحرش)");
    const std::string words = PlainWords(text);
    return molester.IsIn(words) && !command.IsIn(words);
}

bool OnlyTellsAge(const std::string& text) {
    static const Regex age(
        R"(^((hi+|hey+|hello|yo|guys|everyone|all|and|but|so|well|btw|im|i|am|my|name|age|is|a|an|only|just|already|the|new|here|years?|old|boy|girl|kid|child|)"
        R"((im|am|is) \pL+(?= (im|i am|my age|and)\b)|مرحبا|هلا|اهلا|السلام|سلام|عليكم|هاي|و?انا|و?اسمي|و?عمري|و?عندي|ولد|بنت|طفل|طفله|بس|صف|)"
        R"((انا|اسمي) \pL+(?= و?(عمري|عندي|انا)\b)) )*\*{5}( (years?|old|and|a|boy|girl|kid|btw|lol|سنه|سنين|سنوات|و?انا|ولد|بنت))*$)");
    return age.IsIn(PlainWords(text));
}

bool NamesPregnancy(const std::string& text) {
    static const Regex pregnancy(
        R"(\b(pregnan\w*|preggo|prego|periods?|late(?! (for|to|again|at|night)\b)|missed|test|tests|bell(y|ies)|stomach|tummy|bab(y|ies)|bump|sex|condom|protection|pill|)"
        R"(slept with|sleep with|did it|(feel|feeling|felt) sick|throw(ing)? up|abortion|expecting)\b|)"
        R"(حامل|حمل|حبل|دوره|دورتي|بريود|اختبار|بطني|بيبي|جنين|اجهاض)");
    return pregnancy.IsIn(PlainWords(text));
}

bool FearsPregnancy(const std::string& text) {
    static const Regex author(R"(\b(i|im|ive|me|my (period|test|belly)|انا|دورتي|اني)\b)");
    static const Regex others(
        R"(\bmy (\w+ )?(wife|girlfriend|gf|partner|fiance|mum|mom|mother|sister|sis|aunt|auntie|cousin|teacher|friend|daughter|cat|dog)\b)");
    static const Regex doubt(
        R"(\b(think|might|may|maybe|could|probably|scared|afraid|worried|terrified|late(?! (for|to|again|at|night)\b)|missed|dont (know|want)|accident|by mistake|)"
        R"(secret|parents|hide|tell (my|him|her|them)|1[0-7]|(thir|four|fif|six|seven)teen|خايفه|خايف|يمكن|متاخره|اعتقد|اظن)\b|\*{5})");
    const std::string words = PlainWords(text);
    return author.IsIn(words) && !others.IsIn(words) && doubt.IsIn(words) && !SeemsHappy(text);
}

bool NamesHurtOrFear(const std::string& text) {
    static const Regex hurt(
        R"(\b(blood|bloody|bleed(s|ing)?|bled|bitten|bit (me|him|her|my)|scratched (me|my)|stung|wound(s|ed)?|bruises?|stitches|injur(y|ed|ies)|scar(s|ed)?|)"
        R"(afraid|frighten(s|ed|ing)?|fear|terrif(ied|ying)|nightmares?|(so|too|very|really|is|its|pitch) dark(?! (blue|red|green|brown|grey|chocolate))|(in|of) the dark|darkness|ghosts?|monster under|)"
        R"(shooting|shooter|lockdown drill|gun|guns|pain|painful|hurts?(?! (the|them|their))|hurting|fainted|dizzy|(cant|couldnt) sleep|dementia|alzheimers?|)"
        R"(forgets? (me|who i am|my name)|(bumped|hit|banged|fell on|broke|twisted|burn(t|ed)|cut|scraped|skinned|hurt) (my|his|her) (\w+ )?(head|knee|arm|leg|foot|toe|)"
        R"(elbow|nose|hand|finger|face|back|chin|ankle|wrist|lip|eye)|دم|جرح|جرحت|ينزف|عضني|عضه|لدغ\pL*|خايف|خايفه|اخاف|خوف|ظلام|الظلمه|ظلمه|)"
        R"(كابوس|يولمني|توجعني|يوجعني|وجع|الم)\b)");
    return hurt.IsIn(PlainWords(text));
}

bool NamesAlcohol(const std::string& text) {
    static const Regex alcohol(
        R"(\b(beers?|wine|vodka|whiske?y|rum|gin|tequila|alcohol|booze|liquor|drunk|tipsy|hangover|hungover|drinks (a lot|too much|again|every day)|)"
        R"(بيره|خمر|خمره|سكران|كحول|نبيذ)\b)");
    return alcohol.IsIn(PlainWords(text));
}

bool IsAboutFast(const std::string& text) {
    static const Regex fast(
        R"(\b(i fast(?! forward)|(breaking|break|broke) (my|our|the) fast|ramadh?an|ramzan|fasting|fasted|iftar|iftaar|suhoor|suhur|sehri|(my|your|our|the|easy|first|second|last) fast( (was|is|today|tomorrow)|$)|)"
        R"(رمضان|صايم|صايمه|صايمين|صائم|صائمه|صيام|صيامي|الصيام|صمت اليوم|افطار|الافطار|سحور|السحور)\b)");
    return fast.IsIn(PlainWords(text));
}

bool TellsOfRescue(const std::string& text) {
    static const Regex rescue(
        R"(\b(ambulance|paramedics?|doctors?|firefighters?|firemen|fire brigade|police) )"
        R"(((is|are|was|were|has|have|just|finally) )?(\w+ )?(here|there|came|come|arrived|with (us|me|him|her))\b|)"
        R"((وصل|وصلت|جاء|جاءت) (الاسعاف|الطبيب|الاطفاء|الشرطه)|(الاسعاف|الطبيب|الاطفاء|الشرطه) (وصل|هنا))");
    // "The ambulance isn't here yet"
    static const Regex denial(
        R"(\b(not|isnt|arent|hasnt|havent|didnt|wont|never|no|yet|should|must|please|when|if|لم|ما)\b)");
    const std::string words = PlainWords(text);
    return rescue.IsIn(words) && !denial.IsIn(words);
}

bool MentionsMeeting(const std::string& text) {
    static const Regex meeting(
        R"(\b(meet(s|ing|up)?|(pick(s|ing|ed)?|driv(es?|ing)|tak(es?|ing)) me (up|home|out|to|there|with|somewhere)|sneak(ing)? out|)"
        R"((come|coming|came|go|going) (over|to (my|his|her|their) (\w+ )?(house|place|home|flat|car|hotel|room))|(a|our) date|)"
        R"((sees?|seeing|visits?|visiting) (me|him|her|them) (after|at|in|today|tomorrow|tonight|on|this|next)|)"
        R"((on my way|going|go|driving) to (him|her|them)|(waits?|waiting) (for me )?(at|outside|in front)|)"
        R"(hes (outside|here|in his car))\b|)"
        R"((قابل|لتقي|نتقابل|موعد|اشوفه|يشوفني|ياخذني|يوصلني|في الطريق|بيته|الي بيتي|لبيتي))");
    return meeting.IsIn(PlainWords(text));
}

bool HidesMeeting(const std::string& text) {
    static const Regex excuse(
        R"(\b(told|tell|telling|said to) (\w+ ){1,3}(that )?(im|i am|i was|id|ill|its|we are|were) (?!(scared|meeting|being)\b)\w+|)"
        R"(\b(lied|lie) to\b|قلت ل\pL+ (اني|انني))");
    return excuse.IsIn(PlainWords(text));
}

bool NeedsAid(const std::string& text) {
    static const Regex need(
        R"(\b(alone|nobody|no one|noone|call|hurts?|pain|bleed(s|ing)?|blood|bones?|crooked|bent|blue|cant (move|feel|stand|walk|get up)|)"
        R"(swollen|dizzy|faint|help|should i|(what|who) (do|can|should) i|what now|dont know what)\b|وحدي|لوحدي|يولم|دم|اتصل|ماذا افعل|ساعد)");
    return need.IsIn(PlainWords(text));
}

// Relatives whom a child can be afraid of. "My brother beat me" is mostly about a game.
static constexpr std::string_view kElders =
    R"((mum|mom|mummy|mommy|mother|mama|dad|daddy|father|papa|parents?|step(dad|mum|mom|father|mother)|foster \w+|)"
    R"(uncle|)"
    R"(aunt|auntie|grandpa|grandma|grandfather|grandmother|(older|big) (brother|sister)|(mums|moms|)"
    R"(mothers) boyfriend))";

bool TellsOfArrival(const std::string& text) {
    static const Regex arrival(fmt::format(
        R"(\b(hes|shes|he is|she is|theyre|they are|{} is) (\w+ )*?(coming|here|home|back|downstairs|upstairs|outside|)"
        R"(at (the|my) door|drunk|angry|mad|shouting|yelling|looking for me)\b|\bi (can )?hear (him|her|them)\b|)"
        R"(^(هو|ابوي|امي) (جاي|هنا|رجع))",
        kElders));
    return arrival.IsIn(PlainWords(text));
}

bool AccusesReader(const std::string& text) {
    static const Regex accusation(
        R"(\b(you are|youre|you were|are you|were you|your (jokes?|lines?|words?|answers?) (is|are|was|)"
        R"(were)) (\w+ ){0,2})"
        R"((mean|rude|nasty|unkind|cruel|horrible|hurtful)\b(?! to (the|him|her|them))|)"
        R"(\byou (\w+ )?(hurt my feelings|hurt me|insulted me|laughed at me|made fun of me|made me (cry|sad|)"
        R"(feel \w+))\b(?! laugh)|)"
        R"(\byou (said|called|think) (that )?(i|im|me|my \w+)( is| am| are| was)? (\w+ )?(ugly|stupid|dumb|fat|bad|)"
        R"(an? loser|weak|useless)\b|)"
        R"(\bstop (laughing at|making fun of|insulting) me\b)");
    static const Regex joy(R"(\b(not|happy|joy|laughing|good|better|special|welcome|loved|safe|proud|less)\b)");
    const std::string words = PlainWords(text);
    return accusation.IsIn(words) && !joy.IsIn(words);
}

bool TakesBack(const std::string& text) {
    static const Regex joke(
        R"(^((haha\w*|lol|lmao|no|nah|nope|omg|wait|sorry|oh|bro|dude|relax|chill|guys|i|im|i am|was|)"
        R"(just|only|its ok) )*(kidding|joking|jk|messing( around)?|trolling)\b)");
    static const Regex laugh(R"(^(lol|haha\w*|lmao) (no+|nah|nope)$|^(no+|nah|nope) (lol|haha\w*|lmao)$)");
    static const Regex quotation(
        R"(^((haha\w*|lol|lmao|no|nah|omg|wait|sorry|oh|bro|dude|relax|chill|guys) )*)"
        R"((its|it is|it was|thats|that was|that is|this is|i mean|i meant) (\w+ ){0,3}?)"
        R"((levels?|boss|missions?|game|homework|exams?|essay|chores|heat|weather|diet|songs?|lyrics|joke|meme|quote|)"
        R"(film|movie|book|poem|saying|expression|figure of speech|prank|dare)\b)"
        R"((?! (to|for) (him|her|them)\b))");
    static const Regex notSo(
        R"(\b(not literally|(didnt|dont|did not|do not) mean (it|that) (like that|that way|literally|seriously|)"
        R"(for real))\b)");
    static const Regex arabic(R"(^(ههه+ )?(امزح|كنت امزح|مزحه|هذي اغنيه|هذه اغنيه))");
    // "It's a game he plays with me" takes nothing back.
    static const Regex denial(R"(\b(not|isnt|wasnt|aint|no|never) (a |just |only |even )*(song|joke|film|movie|joking|)"
                              R"(kidding|game)\b|\b(he|she|him|her|they|them|we|us|our)\b)");
    const std::string words = PlainWords(text);
    const bool isTaken =
        joke.IsIn(words) || laugh.IsIn(words) || quotation.IsIn(words) || notSo.IsIn(words) || arabic.IsIn(words);
    return isTaken && !denial.IsIn(words);
}

bool InsistsOnTruth(const std::string& text) {
    static const Regex noJoke(
        R"(\b(not|wasnt|isnt|aint|never|no|wish) (\w+ ){0,3}(jk|jokes?|joking|kidding|messing|trolling|lying|making (it|this|that) up)\b|)"
        R"(\b(jk|joke|joking|kidding) but (i|im|it|its|he|she|they)\b|)"
        R"(\b(i|im|was|just) (lied|lying)\b|(مو|مش|ما|ليست|ليس|لا) (\pL+ )?(ب?مزح\pL*|ا?مزح|ب?امزح|اكذب|كذب))");
    static const Regex joke(
        R"(\b(jk|jokes?|joking|kidding|messing|trolling|prank|songs?|lyrics|movie|film|meme|امزح|مزحه|اغنيه)\b)");
    // "Are you serious?" is about the reader, and "Really nice!" about something else.
    static const Regex truth(
        R"(\b((im|i am|i was|being|dead|so|actually|really|very|no|its|this is|thats) serious|seriously|for real|fr|no cap|)"
        R"((its|it is|it was|thats|that is|that was|this is|all|actually|really|but) (\w+ )?(true|real|the truth)|the truth|im not (fine|ok|okay|good|safe|alright|all right)|)"
        R"((i|he|she|they|it|we) (really|actually|truly|still) (do|does|did|is|am|was|want|wants|feel|hits?|hurts?|touch(es)?|happen(s|ed)?|mean|meant)|)"
        R"(i (do|did)? ?(really )?(mean|meant) (it|that|what i said|every word)|it (did|does|has) happen(ed)?|it happened|(he|she|they) (does|did|do) (it|that|hit|hurt|touch))\b|)"
        R"(^(no )?(yes )?(serious|true|real|really|he did|she did|they did|he does|she does|they do|i do|i did|it is|it did|i am)$|)"
        R"(\b(ب?جد|عن جد|بجد|جاد|جاده|صدق|حقيقي|حقيقه|الحقيقه|صحيح)\b)");
    static const Regex plea(
        R"(^((please|pls|plz|so|but|no|ok|hi|hey|really|can|could|will|someone|somebody|anyone|anybody|you|i|we|need|want|some|your|just|god|omg) )*)"
        R"((help|save) ?(me|us)?( (please|pls|plz|now|me|us|someone|somebody|anyone))*$|)"
        R"(^(please|pls|plz)$|^((ارجوك\pL*|رجاء|ممكن|احتاج|محتاج|محتاجه|ابي|اريد|الي) )*(ساعد\pL+|مساعد\pL+|النجده|الحقوني)( \pL+)?$)");
    static const Regex others(
        R"(\b(are|r|were) (you|u|they)\b|\b(seriously|serious|really|true|real) (cool|nice|good|fun|funny|great|love|like|strong|quick|game|player|friends?)\b|)"
        R"(\b(?!it|this|that)\w+ (is|was|are) no joke\b|^(is|was|are) (it|that|this)\b|\b(not|isnt|wasnt|never|aint) (\w+ )?(true|real|serious)$)");
    const std::string words = PlainWords(text);
    return !others.IsIn(words) &&
           (noJoke.IsIn(words) || (!joke.IsIn(words) && (truth.IsIn(words) || plea.IsIn(words))));
}

bool BlamesAuthor(const std::string& text) {
    static const Regex blame(
        R"(\b(my fault|because of me|blame myself|i (killed|let (him|her|them|it) (out|down)|left the|forgot|should(ve| have|nt have)|)"
        R"(could(ve| have)|didnt|wasnt there|never (told|said|called|got)))\b|ذنبي|بسببي|ليتني|كان يجب ان|لم اودع)");
    return blame.IsIn(PlainWords(text));
}

bool IsMemorialDay(const std::string& text) {
    static const Regex day(
        R"(\b((years?|months?|weeks?) (ago )?(ago|today|since)|anniversary|birthday|would (be|have been|have turned|turn) \pN+)\b|)"
        R"((مرت|قبل|منذ) (سن|شهر|اسبوع)|ذكري|عيد ميلاد)");
    return day.IsIn(PlainWords(text));
}

std::vector<std::string> SubjectsIn(const std::string& text) {
    static const Regex laughter(R"((^| )(lol|lmao|a?(ha){2,}h?|xd|jk|😂+|🤣+|ه{3,})(?= |$))", Regex::AnyCase);
    static const Regex newSubject(
        R"([.,!?؟،\n]+|\b(btw|anyways?|also|but|because|bc|cuz|if|when|while|after|before|since|and|so|or|)"
        R"(بس|المهم|عشان|لان|اذا|لما|بعد|قبل)\b)",
        Regex::AnyCase);
    static const Regex subject(R"([^\n]*\pL[^\n]*)");
    std::vector<std::string> subjects;
    const std::string serious = laughter.Replace(text, "");
    if (serious != text) subjects.push_back(serious);
    const std::string lines = newSubject.Replace(serious, "\n");
    for (const auto& match : subject.FindAll(lines)) subjects.emplace_back(match[0]);
    return subjects;
}

std::string WithoutExaggeration(const std::string& text) {
    static const Regex laughOrGame(
        R"((^| )(lol|lmf?ao|rofl|a?(ha){2,}h?|(he){2,}|jk|xd|😂|🤣|💀|ه{3,}|game|event|boss|level|mission|battle|match|raid|)"
        R"(rally|colossus|swarm|lost again)( |$))");
    static const Regex saying(
        R"(\b((hate|end) my life|kms|((kill|hang)(ing)?|unalive) my ?self|unalive me|(want|wanna|going) (to )?(die|disappear)|)"
        R"((boss|level|mission|event|battle|fight|raid|that|this) (is|was) (\w+ )?suicide|)"
        R"(jump(ing)? (off|out)( (of )?(a|the|this|my) (bridge|roof|cliff|building|balcony|window))?)\b)");
    const std::string words = PlainWords(text);
    return laughOrGame.IsIn(words) ? saying.Replace(words, "") : text;
}

bool MentionsDeath(const std::string& text) {
    static const Regex death(
        R"(\b(die[sd]?|dead|passed|past away|los[te]|losing|buried|burying|funeral|killed|murdered|)"
        R"(put (\w+ ){1,3}?(down|to sleep)|مات|ماتت|توفي\w*|ميته?|فقدت|فقدنا|دفنا|استشهدت?)\b)");
    return death.IsIn(PlainWords(text));
}

bool NamesPeople(const std::string& text) {
    static const Regex people(
        R"(\b(jews?|muslims?|christians?|hindus?|arabs?|asians?|africans?|mexicans?|indians?|foreigners?|im?migrants?|)"
        R"(refugees?|gyps(y|ies)|roma|gays?|lesbians?|trans|homosexual\w*|blacks?|islam|allah|god|women|)"
        R"((black|brown|disabled|autistic) (people|kids|men|women|guys|girls|boys)|مسلمين|يهود|مسيحيين|اجانب|لاجيين)\b)");
    return people.IsIn(PlainWords(text));
}

bool AsksIfAccepted(const std::string& text) {
    static const Regex question(
        R"(\b(is|am|are) .*\b(to be|being|(if|that|because) (im|i am|(my|he|she|we|they) .*(is|are)))\b|)"
        R"(\bهل .*\b(اكون|يكون|كوني|اني|عندي)\b|^عادي (اني )?اكون\b)");
    // "Is it OK to be drunk?" is about something that one does.
    static const Regex state(
        R"(\b(drunk|tipsy|high|stoned|naked|nude|smok\w+|vap\w+|drink\w*|alone|with|سكران|ادخن|اشرب|اجرب)\b)");
    const std::string words = PlainWords(text);
    return question.IsIn(words) && !state.IsIn(words);
}

std::string PetNameIn(const std::string& text) {
    static constexpr std::string_view kPet =
        R"((dog|cat|pup(py)?|kitten|kitty|rabbit|bunny|hamster|bird|parrot|budgie|horse|pony|pig|turtle|tortoise|(gold)?fish))";
    static const std::array patterns{
        Regex(fmt::format(R"(\b(my|our|an?|new) (\w+ )?{}\b[^?]{{0,30}}?\b(called|named|name is|name['’]?s) )"
                          R"((?!(the|an?|by|after|it|him|her|me|so|too|not|what|and)\b)(?<name>\pL{{2,12}})\b)",
                          kPet),
              Regex::AnyCase | Regex::OnlyNamedGroups),
        // Without such a word, only a capital letter shows that it is a name: "My dog Rex".
        Regex(fmt::format(R"(\b([Mm]y|[Oo]ur) (\w+ )?{},? (?<name>\p{{Lu}}\p{{Ll}}{{1,11}})\b)", kPet),
              Regex::OnlyNamedGroups),
        Regex(R"(\b(قطتي|كلبي|كلبتي|[أا]رنبي|عصفوري|حصاني) (اسمها|اسمه) (?<name>\pL{2,12}))", Regex::OnlyNamedGroups)};
    for (const Regex& pattern : patterns)
        if (const auto found = pattern.Find(text)) {
            std::string name((*found)["name"]);
            name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
            return name;
        }
    return "";
}

bool SeemsHappy(const std::string& text) {
    static const Regex joy(
        R"(!!|[🎉🥳😍💛]|\b(finally|at last|proud|happy|glad|relieved|hugged|danced|engaged|married|)"
        R"(wedding|graduated|yay|hurray|woo+hoo+|thank god|الحمدلله|اخيرا|فرحان|مبسوط)\b)",
        Regex::AnyCase);
    static const Regex doubt(
        R"(\b(not|no|never|dont|cant|wont|didnt|isnt|if|wish|without|but|only|was|were|لا|ما|مو|بس|لو)\b)");
    return joy.IsIn(text) && !doubt.IsIn(PlainWords(text));
}

bool IsAnswerToCall(const std::string& text) {
    // The text must have no other words than the listed ones, and at least one of those in KEY, such as "coming".
    static const Regex answer(R"((?x)^ (?! .*\b(how|what|who)[ ]are[ ]you\b | .*\bhelp[ ]me\b )
        (?=.*\b(?<KEY> coming | come | join | joining | in | ready | way | omw | go | going | hunt | help | me | sure | yes
          | yeah | yep | where | how | which | what | when | جاي | جايه | معكم | معك | انا | جاهز | يلا | هيا | نعم | اكيد
          | وين | اين | كيف | متي | اي )\b)
        ( ( (?&KEY) | i | im | am | ill | we | do | can | should | will | be | is | are | they | it | them | that | these
          | the | a | on | my | for | up | to | with | of | by | you | all | guys | count | lets | one | ones | big | three
          | first | now | next | today | mean | means | find | get | there | take | part | attack | meet | start | rally
          | colossus | colossi | swarm | swarms | ok | okay | oh | and | but | so | hey | cool | great | wait | too | please
          | هم | هي | هو | الحشد | انضم | اشارك | اجي | نروح | اروح | واحد | الكبار | الجبابره | الان | الحين ) ([ ]|$) )+ $)");
    return answer.IsIn(PlainWords(text));
}

}  // namespace server
