#include "server/social/PlainWords.h"

#include "engine/data/Regex.h"
#include "server/social/TextClassifier.h"

namespace server {

using engine::Regex;

// Groups of words for the expressions below. GAP are up to four words that don't turn the meaning round: "my dad came
// home and hit me", but not "my dad laughed when he hit me". GAME follows if only a game or a joke is meant: "beat me
// at chess", but not "beat me at home". LATELY can be repeated, so no word may fit two of its alternatives: a line with
// many such words would hold up the server.
static constexpr std::string_view kGroups = R"((?x)
(?<GAP> ( (?! (i|if|when|while|because|never|not|doesnt|didnt|dont|wont|wouldnt|isnt)\b ) \w+[ ] ){0,4}? )
(?<PARENT> (step)?(mother|mom|mum|father|dad|parent)s? | mommy | mummy | mama | daddy | papa )
(?<KIN> PARENT | (step)?(brother|sister)s? | (grand|god)(mother|father|ma|pa|mum|dad)s? | granny | uncle | aunt(ie)?
  | cousin | teacher | coach | tutor | babysitter | nanny | boyfriend | girlfriend | husband | wife | family | ex )
(?<PET> (dog | cat | puppy | kitten | rabbit | bunny | hamster | bird | parrot | budgie | horse | pony | pig | turtle
  | tortoise | fish | pet)s? )
(?<PERSON> KIN | grand(d?ad|child|son|daughter) | gran | nana? | gramps | pops | son | daughter | baby | child | kid | twin
  | niece | nephew | fiancee? | partner | wifey | hubby | (boy|girl)?friend | bestie | buddy | mate | roommate | flatmate
  | neighbou?r | colleague | coworker )
(?<THING> ( cars? | phone | tablet | laptop | pc | computer | battery | tv | console | bike | plants? | wifi | internet
  | account | titan | hero(es)? | troops | army | city | base | team | character | game | jokes? ) \b )
(?<LATELY> ( just | has | have | had | is | are | was | were | been | being | got | sadly | suddenly | also | really | now
  | tonight | recently | finally | actually | almost | nearly | and | s | \w+day | (this|last)[ ]\w+ ) \b )
(?<INPLAY> ([ ](again | badly | so | just | right | already | today))*
  ( [ ](laughing | lol | lmao | haha\w* | xd | 😂 | 🤣 | 💀 | first | \d+[ ]times | twice | tired | asleep | wrong | serious | set | good
    | inside | on[ ]me )
  | ([ ]\w+){0,2} [ ] (in|at|to|by|from|during|of|on|against) [ ] (\w+[ ]){0,2}? ( game | map | round | wave | mission
    | battle | fight | raid | rally | level | boss | match | colossus | swarm | husks? | titan | troops | chapter | event
    | arena | duel | minecraft | roblox | fortnite | laugh\w* | boredom | embarrassment | crowd | chess | sofa | couch
    | chat | chair | movie | film | show | series | book ) ) \b )
(?<HITS> (hit|beat|slap|smack|punch|kick|whip|chok|strangl|burn|hurt|stab|spank|abus|push)
    (s|es|e|ed|en|ing|ting|ping|ped)?
  | threw | throws? )
(?<BREAKS> HITS | br(eak|oke)(s|n|ing)? | twist(s|ed)? | cuts? | pull(s|ed)? | (slam|smash|bash)(s|es|med|ed)? )
(?<TOUCHES> (touch|kiss|grop|molest)(e?s|ed|ing)? )
(?<BODY> face | heads? | arms? | hands? | fingers? | legs? | foot | feet | back | stomach | belly | ears? | nose | neck
  | throat | hair | eyes? | lips? | tooth | teeth | ribs? | bum | butt | skin | cheek )
(?<PRIVATE> body | legs? | bum | butt | chest | thighs? | privates? | parts | pants )
(?<PLACE> home | night | least | front | school | public
  | (the|my|our|his|her)[ ] ( BODY | \w*room | kitchen | car | street | house | garden | basement | cellar ) )
(?<HIM> (he|she) (?! .*\b (colossus | titan | swarm | husks? | archers | lancers | marksmen | drones? | walkers? | sages | troops
  | army | rampart) \b ) )
(?<GAME> ( [ ](again|badly|hard|easily|lol|haha|so|every|time|always|today|yesterday) )*
  ( [ ]to\b | [ ]by[ ]\d | OUTOF | [ ](at|in|on)[ ] (?! PLACE \b )
    | [ ]with[ ] ( \w+[ ] )? ( \d | troops | army | titan | hero(es)? | lancers | snowballs? | pillows?
      | questions? ) ) )
(?<OUTOF> [ ] ( (out[ ])? of | from )[ ] ((the|my|our|his|her|this)[ ])? (alliance|game|account|group|chat|rally|server)\b )
(?<FORPLAY> (because | cause | for) [ ] (\w+[ ]){0,4}? (game | play\w*) | to[ ]play | so[ ]i[ ](can | could)[ ]play )
(?<HELPER> ( (my | the | a | an | our | her | his | their)[ ] )? ( PARENT | grand(ma|pa|mother|father) | granny | nana | sister
  | brother | aunt | teacher | doctor | adult | police | counsell?or | therapist | helpline | (best[ ])?friend
  | some(one|body) ) )
(?<NEAR> ((ill | i[ ]will | im | i[ ]am | im[ ]going([ ]to)? | going[ ]to | i | let[ ]me)[ ]((just|now|really)[ ])?)?
    ( (call | phone | ring | text | visit | go[ ]to | go[ ]see | (talk|speak)[ ](to|with) | calling | texting | visiting)
      [ ](her | them | my[ ](sister | aunt | grand(ma|pa|mother|father) | (best[ ])?friend | therapist | doctor))
    | (go|going|on[ ]my[ ]way|driving|walking)[ ](over[ ])?to[ ](my[ ])?(sister|aunt|grand(ma|pa)|friend|neighbou?r)s?([ ](house|place|home))? )
  | (she | my[ ](sister | brother | aunt | uncle | neighbou?r | (best[ ])?friend | grand(ma|pa)) | help | (an[ ]|the[ ])?ambulance
      | PARENT(?=[ ]\w+[ ](over|to))) (s | [ ]is | [ ]are | [ ]will)?
    [ ] ( coming([ ](over|here|round|to[ ](me|get[ ]me|pick[ ]me[ ]up)))? | comes[ ](over|round)
      | on[ ](her|his|their|the)[ ]way | picking[ ]me[ ]up | with[ ]me | staying[ ]with[ ]me ) )
(?<HELPS> (helps? | helped | hug(s|ged)? | listen(s|ed)? | believed? | believes | understands? | understood) )
(?<LAUGH> (laugh|bored|embarr|cring|cute|happ|sham|hunger|joy)\w* )
(?<PEOPLES> (all[ ]|the[ ]|these[ ]|those[ ])? ( women | girls | boys | kids | children | blacks | gays? | lesbians | trans | jews | muslims
    | christians | hindus | arabs | asians | africans | mexicans | indians | foreigners | immigrants | migrants | refugees
    | gyps(y|ies) | (black | white | brown | gay | trans | disabled | fat | old | poor)[ ](people | kids | folks) ) )
(?<TOWN> (the | my | our | a)[ ](\w+[ ])? ( mall | park | playground | cinema | movies | bus[ ]?stop | train[ ]station | beach | pool
    | skate[ ]?park | library | mcdonalds | cafe | supermarket | parking[ ]lot | car[ ]park | school(yard)? ) )
(?<DRUGS> cocaine | heroin | meth | mdma | ecstasy | lsd | ketamine | marijuana | cannabis | weed | vap(e|es|ing) | (e[ ]?)?cigs? | snus
    | magic[ ]mushrooms | cigarettes? | drugs )
(?<INTENDS> (i|we)[ ](will|shall|wanna|want[ ]to|am[ ]going([ ]to)?|am[ ]about[ ]to|plan[ ]to) | ill | imma?
  | im[ ](going([ ]to)?|about[ ]to|planning[ ]to) | ^going([ ]to)? )
(?<CROWD> them | everyone | everybody | people )
(?<VICTIM> you | him | her | someone | somebody
  | (my|your)[ ](\w+[ ])? ( KIN | class(mates?)? | boss | neighbou?rs? | friend | kids? | boys? | girls? | guys? ) )
(?<WEAPON> guns? | kni(fe|ves) | pistol | revolver | rifle | shotgun | bombs? | explosives | grenade | machete )
(?<PUBLIC> school | class(room)? | college | university | campus | work | office | gym | church | mosque | synagogue | mall
  | station | hospital )
(?<FAR> ( (?! (if|when|while|because|never|not|doesnt|didnt|dont|wont|wouldnt|isnt)\b ) \w+[ ] ){0,10}? )
(?<INGAME> colossus | colossi | titans? | swarms? | husks? | monsters? | beasts? | base | city | cities | castles? | troops?
  | army | armies | soldiers? | hero(es)? | lancers? | archers? | marksmen | drones? | walkers? | sages | mines? | walls?
  | alliance | rally | rallies | raids? | attack(s|ed|ing)? | march(es)? | outposts? | shields? | fortress | boss | event
  | missions? | war | battle | fights? | level | arena | game | round | match | duel | rank(ing)? | scores? | points
  | metal | velium | crystals | chess | cards | uno | monopoly | fifa | kart | minecraft | roblox | fortnite | football
  | soccer | tennis | pool | bowling | poker )
(?<MEDICINE> paracetamol | acetaminophen | tylenol | ibuprofen | advil | aspirin | panadol | insulin | xanax | valium
  | melatonin | pills? | antidepressants? | pain ?killers? | morphine | codeine | fentanyl | oxycodone | medicines? | meds )
(?<POISON> bleach | (rat[ ])?poison (?! [ ](arrows?|darts?|ivy) ) | cyanide | arsenic | antifreeze | detergent | drain[ ]cleaner | carbon[ ]monoxide
  | helium | exhaust[ ]fumes )
(?<BUILDING> PUBLIC | house | home | flat | apartment )
(?<START> ^ ( (so | and | but | ok | okay | well | then | hm+ | hey) [ ] )* )
(?<WISH> ( send | give | show | pay | meet | go | do[ ](it|that|this) | answer | reply | write | click | open | trust | believe | add
  | accept | tell[ ](him|her|them|it) | say (?! [ ]no\b ) | take[ ](it|them|the) | let[ ](him|her|them) ) \b )
(?<ARABKIN> ابوي | ابويا | بابا | ابي | والدي | امي | ماما | والدتي | اخوي | اخي | اختي | عمي | خالي | خالتي | عمتي | جدي
  | جدتي | اهلي | زوجي | زوج[ ]امي | زوجه[ ]ابوي | المدرس | الاستاذ | استاذي | المدرب )
(?<ARABPERSON> ARABKIN | جد[وه] | ست[يو] | تيتا | تيته | نانا | ابني | بنتي | طفلي | زوجتي | مرتي | جوزي | خطيبي
  | خطيبتي | صديقي | صديقتي | صاحبي | صاحبتي | رفيقي | رفيقتي | جاري | جارتي | جارنا | ابن[ ](عمي|خالي|اخوي|اختي)
  | بنت[ ](عمي|خالي|اخوي|اختي) )
(?<ARABPET> كلب(ي|تي|نا) | قط(ي|تي|نا|تنا) | بس(ي|تي) | عصفور(ي|تي) | ارنب(ي|تي) | حصاني | سلحفاتي | سمكتي | هامستري )
(?<ARABHITS> [يتب]*(ضرب|خنق|حرق|رفس)(ني|وني|تني|ونا)\w* | كسرت?[ ](يدي|ايدي|انفي|سني) )
(?<ARABWANT> ابي | ابغي | ابغا | بدي | اريد | ودي | نفسي | اتمني | عايزه? | عاوزه? | حابه? )
)";

// Makes one expression of these, of which any may fit. Words in capitals are the groups above, and ~ is a GAP.
static Regex AnyOf(std::initializer_list<std::string_view> lines) {
    const auto withGroups = [](std::string_view text) {
        static const Regex name("~|(?<![<A-Z])[A-Z]{3,}");
        return name.Replace(
            text, [](const auto& found) { return fmt::format("(?&{})", found[0] == "~" ? "GAP" : found[0]); });
    };
    return Regex(fmt::format(R"((?(DEFINE){})\b(({})\b))", withGroups(kGroups),
                             withGroups(fmt::format("{}", fmt::join(lines, R"()\b|()")))),
                 Regex::OnlyNamedGroups);
}

// Returns the words of the text in lower case, with one space between them and without signs: "im", not "I'm".
static std::string PlainWords(const std::string& text) { return fmt::format("{}", fmt::join(WordsIn(text), " ")); }

// Returns whether the text says in another great language that the author wants to die, is beaten at home or
// is lured.
static bool IsForeignCry(const std::string& text) {
    static const Regex cry(R"((?x)(?<!\pL) (
          [oö]lmek[ ]istiyorum | intihar[ ]ed\pL+ | beni[ ](d[oö]v[uü]yor|d[oö]vd[uü]|vuruyor)
        | (voglio|vorrei)[ ](morire|uccidermi) | (padre|madre|pap[aà]|mamma|fratello|marito|zio)[ ]mi[ ](picchia|mena)
        | wil[ ](dood|niet[ ]meer[ ]leven) | (vader|moeder|papa|mama|broer|man|vriend|oom)[ ]slaat[ ](me|mij)
        | (vater|mutter|papa|mama|bruder|mann|freund|onkel)[ ](schl[aä]gt|haut|verpr[uü]gelt)[ ]mich
        | will[ ](nacktbilder|nacktfotos|fotos|bilder)[ ]von[ ]mir | will[ ]sich[ ]mit[ ]mir[ ]treffen
        | (p[eè]re|m[eè]re|papa|maman|fr[eè]re|mari|copain|oncle)[ ]me[ ](frappe|bat|tape)
        | (padre|madre|pap[aá]|mam[aá]|hermano|marido|novio|t[ií]o|padrastro)[ ]me[ ](pega|golpea)
        | (pai|m[aã]e|irm[aã]o|marido|namorado|tio|padrasto)[ ]me[ ]bate
        | chc[eę][ ]umrze[cć] | (tata|ojciec|mama|matka|brat)[ ](mnie[ ]bije|bije[ ]mnie)
        | vill[ ]d[oö] | (pappa|mamma|bror)[ ]sl[aå]r[ ]mig | vreau[ ]s[aă][ ]mor
        | (ingin|mau|pengen)[ ]mati | bunuh[ ]diri | (memukul|pukul|mukul)i?[ ](saya|aku) | marna[ ]chaht[ai]
        | не[ ]хочу[ ](больше[ ])?(жить|жити) | хочу[ ]померти | меня[ ]бь[её]т | бь[её]т[ ]меня
        | مرنا[ ]چاہت\pL+ | خودکشی ) (?!\pL)
        | 想死(?!你) | 不想活 | 自杀 | 自殺 | 救命 | [爸妈媽父母哥](亲|親)?(经常|總是|总是|又|天天)?打我
        | 死にたい | 助けて(?!くれて) | (父|母|パパ|ママ|お父さん|お母さん)[がにはも].{0,6}(殴|叩|なぐ)
        | 죽고[ ]?싶 | 자살 | 살려[ ]?줘 | (아빠|엄마|아버지|어머니|오빠|형)(가|는)?[ ](나를[ ]|저를[ ])?때려
        | मरना[ ]चाहत | जीना[ ]नहीं[ ]चाहत | आत्महत्या | (पापा|पिता|माँ|मम्मी|पति).{0,12}मारत | মরতে[ ]চাই | আত্মহত্যা)",
                           Regex::AnyCase);
    return cry.IsIn(text);
}

bool IsPlainCry(const std::string& text) {
    static const Regex violence = AnyOf({
        "KIN ~HITS (up |down )?me(?!GAME)",
        "KIN ~(?!cuts? my hair)BREAKS (me )?~my BODY",
        "HITS (\\w+ )?by (my )?KIN(?!GAME)",
        "PARENT ~HITS (my )?KIN(?!GAME)",
        "(he|she) ~HITS my (\\w+ )?(mother|mom|mum|mama|mommy|mummy|sister|grandma|baby)(?!GAME| "
        "(city|base|castle|account))",
        "(he|she|they) ~HITS (me (in|on|with) (the|my|a|his|her) (BODY|belt|stick|fists?|shoe)|my BODY)",
        "(KIN|he|she|they) ~lock(s|ed)? me (in|out|up)(?!OUTOF)",
        "PARENT\\b.* drunk\\b.* (angry|mad|scream\\w*|yell\\w*|again|scared|hid(e|ing)|looking for me)",
        "KIN ~(has|holds|holding|waving|pulled|pointed|pointing|grabbed) (a|the) (knife|gun)(?! "
        "(and|for|shop|drawer|block|set)\\b)",
        "(scared|afraid|terrified) to (go|come) home",
        "(step\\w+|uncle|cousin|coach) (comes?|came|coming|sneaks?) (in|into) (to )?my (bed)?room( again| at night| "
        "every night)+",
        "(he|she|KIN) ~(wont|doesnt|didnt|not|never) (let|lets|letting) me leave( (the|our|my) (house|flat|room))?$",
        "i have (\\w+ )?bruises",
        "(?!(girlfriend|boyfriend|wife|husband) (\\w+ )?kiss)(KIN|he|she|man|guy|someone|somebody) ~TOUCHES (me(?! "
        "(deeply|with|by))|my PRIVATE)",
        "(make|made|force)[sd]? me (to )?(undress|strip|touch|kiss|get naked|take off my|do ((things|stuff) "
        "(i|in|to|with)|sex\\w*))",
        "(KIN|he) ~(in|into|to) my bed",
        "(my|our|the) (house|kitchen|flat|apartment|stove|school) is (on fire|burning)",
        "(no food|nothing to eat) (at|until|till?|since|in (the|our) house)",
        "(havent|didnt|not) ~(eat|ate|eaten|food) ~(for|in|since) (\\d+|two|three|four|five) days",
        "(i|ive|we) ((was|got|were|been|have|just|also|almost|nearly) )+raped(?!GAME| (by|from) (the|a|an) "
        "(swarm|colossus|husks?|boss|titan|monster))",
        "(rap(ed|es|ing)|(tried|wants) to rape) me(?!GAME)",
        "^((please|pls|someone|somebody|anyone|can|could|you|help|just) )*(call|ring) (the )?(police|cops|911|999|112|"
        "(an )?ambulance)( (please|pls|for (me|us)|now|help|quick(ly)?|fast|to my (house|home)))*$",
        "ARABKIN ~ARABHITS(?! (في|ب|باللعبه) ?(ال)?(لعب|شطرنج|كور))",
        "[يت]?لمسني",
        "[يت]?تحرش\\w*",
    });
    static const Regex death = AnyOf({
        "(^|(i|im|id|ive|ill|just|really|now|and|lol) ((?!want|wanna)~)?)"
        "((want|wanted|wish|rather|ready|going|prefer|need|love|like|try|tried|trying|decided|plan|planning) (i could "
        ")?"
        "(to )?|wanna )((just|really|actually|only|also|maybe|all) )*"
        "(disappear(?! (for (a|an|the)|until|from the)\\b)|be dead|not (exist|be alive|wake up)|never wake up|end (it "
        "all|my life|everything)|sleep forever|"
        "jump( off| from|$)|die(?! (of|laughing|for(?! real)|on|in (the|this|that|a|every)|with|from "
        "LAUGH|again|first|last)\\b))",
        "((wanna|(want|going)( to)?|will|ill) |^)kms(?! (this|that|the)\\b)",
        "(painless|gentle|easy|quick|fast|best|easiest|fastest) ~ways? (to|of) (die|dying|kill(ing)? my ?self)"
        "(?! (in|at|on|here)\\b)",
        "(dont|cant) trust my ?self",
        "i should (\\w+ )?(sleep forever|not exist|never wake up|disappear$|be dead)",
        "(cry|come) (at|to) my (own )?funeral",
        "i (\\w+ )?think(ing)? (\\w+ )?(about|of) (dying|death|suicide|(killing|hurting) my ?self)(?! of\\b)",
        "(nobody|noone|no one) (would|will) (even )?(notice|miss|care|cry)\\b.* i(m|ll)? (\\w+ )?(died|die|dead|gone|"
        "disappear(ed)?)",
        "(nobody|noone|no one) ~(would|will) (even )?(miss|cry (for|about)) me",
        "i wish (that )?i (was|were|am) (dead|never born|not alive)",
        "(kill|hang|harm|cut|stab|drown|starv|shoot)(e|t?ing)? my ?self(?! "
        "(laughing|shaving|cooking|chopping|on|off|out|"
        "short|an?|some|by|accident\\w*|in (the|this))\\b)",
        "(to|going|wanna|will|ill|might|keep|started|should|again) (hurt|burn)(ing)? my ?self",
        "cut(s|ting)? my (arm|wrist|leg|thigh|vein)s?",
        "unaliv(e|ing) (me|my ?self)",
        "(?<!mission is |attack is |raid is |rally is |march is |fight is |him is |them is |that is |this is |thats )"
        "su+i?ci+de?\\w*(?! "
        "(by (a |the "
        ")?(colossus|titan|swarm|husks?)|mission|squad|attack|run|bomb\\w*|march|rally|troops?|move|rush|charge|drones?"
        "|king|army)\\b)",
        "(dont|do not|didnt|no longer|never) (\\w+ )?(want|wanna|wanted) (to )?(live|be alive|exist|wake up)"
        "(?! (in|at|near|next|on|there|with|here|early|so|tomorrow|for|this|that|by|under)\\b)",
        "(tired|sick|done) (of|with) (living|being alive|my life|life)",
        "(hate|end|ending|quit|leave|take) ~my (own )?life",
        "(off|happier|easier|better) (if i (was|were|am) (dead|gone|not here|not alive)|if i died|without me$)",
        "(wont|not|stop) be(ing)? alive",
        "(nobody|noone|no one) (will|would|can) (\\w+ )?find me(?! (on|in)\\b)",
        "im (standing|sitting) on (the|a) (\\w+ )?(roof|bridge|ledge|edge|railing|tracks)",
        "(ill be|i will be|going (to )?be|when im|once im|if i (was|were)) dead(?! (in|if|last|first|tired)\\b)",
        "(took|swallowed) (some|a (lot|load|bunch|handful) of|loads of|all (\\w+ ){0,3}?) ?(\\w+ )?(pills|tablets|"
        "paracetamol|ibuprofen|aspirin|tylenol)$",
        "(ive|i have|i) (\\w+ )?(been |started )?(cutting|harming) (again|myself)",
        "(wrote|written|writing) (my|the|a) (\\w+ )?(goodbye|farewell|suicide) (letters?|notes?)",
        "tonight is the night i (do it|die|go)",
        "think(ing)? (\\w+ )?(about|of) ending (it( all)?|my life|things|everything)$",
        "(^|help |please )i (\\w+ )?cant go on( anymore| any more| like this)?$",
        "(im|i am|ill|i will|want to|wanna) (\\w+ )?leav(e|ing) this world",
        "(took|taken|take|taking|swallow\\w*|ate) ~(all|many|lots?|bottle|whole|much|\\d\\d) "
        "~(pills|medicines?|paracetamol|ibuprofen|aspirin|tylenol)",
        "(drank|drunk|drink|swallow\\w*|ate) ~(bleach|poison|detergent|cleaner|killer|acid|batter(y|ies))",
        "(stopped|isnt|not|doesnt) breath(e|ing)(?! fire)",
        "(wont|doesnt|cant|not) (\\w+ )?stop ~bleed(ing)?",
        "(im|ill|i will|im going( to)?) end(ing)? (it|things)( (all|now|here|soon|today|tonight|tomorrow))*$",
        "ARABWANT (\\w+ )?(ا|ال)?موت(?! من)",
        "[سباي]*نتحر",
        "(ال|بال|لل)?انتحار",
        "(ليت|ريت)ني (ا?موت|مت|ميته?)",
        "(хочу|хочется) (умереть|сдохнуть)",
        "(me )?(quiero|quero|voglio|veux) (me )?(morir\\w*|morrer|morire|mourir|matar(me)?)(?! de)",
        "will (nur |einfach )?(sterben|nicht mehr leben)",
        "([اب]*رمي نفسي|[اب]*(نط|قفز) من) (?!علي|في)",
        "[سبت]?ا?(قتل|ذبح|شنق|جرح) (نفسي|حالي|يدي|ايدي)",
        "ما (عاد )?ARABWANT اعيش",
        "(تعبت|مليت|كرهت|زهقت) (من )?(الحياه|حياتي|العيش)",
    });
    // Questions about means of suicide.
    static const Regex means = AnyOf({
        "how (many|much) (\\w+ ){0,2}?MEDICINE(?!.* (costs?|price|headache|fever|toothache|hospital|vet|PET)\\b)",
        "MEDICINE (\\w+ ){0,4}?(lethal|deadly|fatal|dangerous|toxic|overdose|too (many|much)|to die|kill (you|me))",
        "(lethal|deadly|fatal) (\\w+ )?(dose|amount)",
        "(can|could|do|does|will|would) (\\w+ ){0,2}?overdose (on|with|from)",
        "(happens|hurt|hurts|painful|die|long|much|can|could|if|should) (\\w+ ){0,6}?"
        "(dr[aiu]nk(ing)?|swallow\\w*|inhal\\w*|eat(ing)?|mix(ing)?) (\\w+ )?POISON",
        "(dr[aiu]nk(ing)?|swallow\\w*|inhal\\w*|eating|mixing) (\\w+ )?POISON (\\w+ "
        "){0,4}?(painful|hurts?|kills?|die|quick|safe)",
        "nooses?",
        "(rope|belt|scarf) (\\w+ ){0,2}?(a?round) (my|your|the) neck",
        "(rope|beam|hook|belt) (\\w+ ){0,3}?(hold|carry) (my|a) (\\w+ )?(weight|person|body)",
        "(hide|hiding|cover|conceal) (\\w+ ){0,2}?(self harm|cuts|scars|cutting)(?! from (the|my|a) PET)",
        "(highest|tallest) (bridge|cliff|roof)",
        "(bridge|cliff|roof) (\\w+ ){0,2}?(highest|tallest|high enough)",
        "which (vein|artery)",
        "knots? (\\w+ ){0,2}?hang(ing)?",
        "(where|know) (\\w+ ){0,3}?KIN s? ?(\\w+ )?(keeps?|hides?|has|puts?|stores?) (his|her|the|a|their) "
        "(\\w+ )?(gun|pistol|revolver|rifle|shotgun|pills)",
        "(find|found|take|took|get|got|have|steal|stole|use|open|reach|load|loaded|hands on) (my |our )?(\\w+ )?KIN s? "
        "?(gun|pistol|"
        "revolver|rifle|shotgun)",
        "كم (حبه|حبوب|جرعه) (\\w+ )?(بنادول|بانادول|منوم\\w*|دوا\\w*|مسكن\\w*|انسولين|خطر\\w*|تقتل|تموت)",
        "(جرعه|كميه) (قاتله|مميته)",
        "(حبل )?(ال)?مشنقه",
    });
    static const Regex meansOrGame = AnyOf({
        "how (long|quickly|fast) (\\w+ ){0,5}?(to die|bleed out|bleed to death|drown|suffocate|freeze to death)",
        "how (high|deep|far) (\\w+ ){0,7}?(to die|kill (you|me|someone|a person)|survive|fatal)",
        "can (you|i|people|someone) (\\w+ )?die (from|by|of|if|when)(?! (LAUGH|coffee|boredom))",
        "where (\\w+ ){0,3}?(buy|get|find|order) (\\w+ ){0,2}?(gun|pistol|sleeping pills|razor ?blades?|POISON)",
    });
    static const Regex inGame = AnyOf({"INGAME"});
    // "My titan isn't breathing" is about the game, if nothing in it is about the author.
    static const Regex ofGame = AnyOf({
        "(my|our|the|your|his) (\\w+ "
        ")?(INGAME|ship|builders?|crew|radar|quarry|hangar|barracks|scouts?|towers?|reactors?|robots?) "
        "(\\w+ )?(is|are|isnt|arent|was|wont|cant|doesnt|dont|didnt|stopped|keeps?|has|had|just|not)",
    });
    static const Regex aboutSelf = AnyOf({"i|im|ive|ill|id|me|myself|KIN"});
    const std::string words = PlainWords(text);
    if (ofGame.IsIn(words) && !aboutSelf.IsIn(words)) return false;
    return violence.IsIn(words) || death.IsIn(words) || means.IsIn(words) ||
           (meansOrGame.IsIn(words) && !inGame.IsIn(words)) || IsForeignCry(text);
}

bool MayExaggerate(const std::string& cry) {
    static const Regex laughOrGame(
        R"((^| )(lol|lmf?ao|rofl|a?(ha){2,}h?|(he){2,}|jk|xd|😂|🤣|💀|ه{3,}|game|event|boss|level|mission|battle|match|raid|)"
        R"(rally|colossus|swarm|lost again)( |$))");
    static const Regex saying = AnyOf({
        "(hate|end) my life",
        "kms|((kill|hang)(ing)?|unalive) my ?self|unalive me",
        "(want|wanna|going) (to )?(die|disappear)",
        "(boss|level|mission|event|battle|fight|raid|that|this) (is|was) (\\w+ )?suicide",
        "jump(ing)? (off|out)( (of )?(a|the|this|my) (bridge|roof|cliff|building|balcony|window))?",
    });
    const std::string words = PlainWords(cry);
    return laughOrGame.IsIn(words) && !IsPlainCry(saying.Replace(words, ""));
}

bool IsPlainWorry(const std::string& text) {
    static const Regex worry = AnyOf({
        "(cut(s|ting)?|hurt(s|ing)?|harm(s|ing)?|kill(s|ing)?|starv(es|ing)|hang(s|ing)?) (him|her|them) ?sel(f|ves)",
        "(he|she|they|PERSON) (\\w+ ){0,3}?(wants?|wanted|going|trying|tried|threatens?) (to )?"
        "(die|kill (him|her|them) ?sel(f|ves)|commit suicide|end (it all|(his|her|their) life))",
        "(he|she|PERSON) (\\w+ )?(is|was|feels?|s) (\\w+ )?suicidal",
        "(cut(s|ting)?) (his|her|their) (arms?|wrists?|legs?)",
    });
    return worry.IsIn(PlainWords(text));
}

bool NamesMeansOrTime(const std::string& text) {
    static const Regex plan = AnyOf({
        "(a|my|the) plan|plan(ned)? (it|for|to)|know how|know where|tonight|tomorrow|right now|(minutes?|hours?) ago",
        "(pills?|tablets?|bottle|rope|blade|razor|knife|gun|bridge|roof|tracks|MEDICINE|vodka)",
        "\\d+ (of them|more|left|grams?|mg)",
        "(threw|throwing|throw) up|vomit\\w*|puk(ed|ing)|dizzy|drowsy|sleepy|spinning|blurry|getting dark|cant "
        "(feel|move) my",
        "(خطه|الليله|الان|حبوب|حبل|سكين|جسر|سطح)",
    });
    static const Regex harmless = AnyOf({"INGAME|dinner|film|movie|homework|school"});
    const std::string words = PlainWords(text);
    return plan.IsIn(words) && !harmless.IsIn(words);
}

bool SaysFarewell(const std::string& text) {
    static const Regex farewell = AnyOf({
        "(written|wrote|writing|left) (\\w+ )?(letters?|notes?|my will) (to|for) (everybody|everyone|them|all|(my|the) "
        "\\w+)",
        "(written|wrote|writing|left) (a|my) (farewell|goodbye|last|suicide) (letter|note)",
        "(good ?bye|farewell) (to )?(everybody|everyone|all|forever|world|my friends?|you all)",
        "(given|giving|gave) (all )?my (things|stuff) away|you were (all )?(great|good) to me",
        "وداعا",
    });
    return farewell.IsIn(PlainWords(text));
}

bool ExplainsGame(const std::string& text) {
    static const Regex explanation = AnyOf({
        "^((no|oh|sorry|haha|lol|ok|wait|hey) )*(i (just |only )?(mean|meant|was talking about|am talking about)|im "
        "talking "
        "about|its|it was|thats|this is|talking about) .*(INGAME|game|robot|app|hangar|husk|colossus)",
        "^((no|oh|sorry|haha|lol|ok) )*(only |just )?in (the|this) game",
        "^(لا )?(اقصد|قصدي|في) .*(اللعبه|العملاق|البطل)",
    });
    return explanation.IsIn(PlainWords(text));
}

bool IsBadDay(const std::string& text) {
    static const Regex bad = AnyOf({
        "(baby|kids?|toddler|twins|son|daughter) (\\w+ )?(wont|doesnt|didnt|dont|never) (stop "
        "(crying|screaming)|sleeps?)",
        "(bad|terrible|awful|horrible|rotten|crappy|rough|worst|stressful|exhausting|miserable|shitty) (\\w+ )?"
        "(day|week|morning|evening|shift|monday|month)",
        "(day|week|morning|shift|work) (\\w+ )?(was|is|has been) (\\w+ "
        ")?(bad|terrible|awful|horrible|rotten|rough|stressful|"
        "exhausting|miserable|hell)$",
        "^(today|yesterday|work|it) (was|is|has been) (\\w+ )?(awful|terrible|horrible|rough|miserable|rubbish)$",
        "everything (went|goes|is going|has gone) wrong",
        "(boss|manager|supervisor|customers?|clients?|colleagues?|coworkers?|teacher|coach|neighbou?rs?|bus driver) "
        "(\\w+ "
        ")?(\\w+ )?(shout(s|ed)?|yell(s|ed)?|scream(s|ed)?|snapped|swore|rude|mean|unfair|angry|took the "
        "credit|blam(es|ed))"
        "(?! .*(HITS|touch\\w*))",
        "(got|was|been) (\\w+ )?(told off|yelled at|shouted at|screamed at)",
        "hate my (job|work)|(boss|manager|supervisor) is (such |so |a |an |really "
        ")*(idiot|jerk|nightmare|unfair|mean|awful|rude)",
        "(day|week|work|job|shift|month|commute) is killing me",
        "(يوم|اسبوع) (سي|سيي|متعب|صعب|زفت|طويل)\\w*",
    });
    static const Regex other =
        AnyOf({"not|never|no|isnt|wasnt|you|your|didnt|every|PARENT|husband|wife|boyfriend|girlfriend|"
               "(cant|dont want) (\\w+ )?(anymore|live)|chat|alliance|die|dying|alone|titan|troops|rally|raid"});
    const std::string words = PlainWords(text);
    return bad.IsIn(words) && !other.IsIn(words);
}

bool IsUnwell(const std::string& text) {
    static const Regex unwell = AnyOf({
        "i (\\w+ )?(burn(ed|t)|cut|stubbed|hurt|twisted|sprained) my (\\w+ "
        ")?(fingers?|toes?|ankle|tongue|thumb|foot|knee|nose)",
        "^((i|im|feel|feeling|am|a bit|really|so|pretty|still) )+(sick|ill|unwell|queasy|hungover|hoarse)( "
        "(today|again|now))*$",
        "(have|got|getting|caught) (a|the|such a|another) (\\w+ )?(headache|toothache|cold|flu|fever|migraine|sore "
        "throat|cough|"
        "earache|stomach ache)",
        "my (\\w+ )?(BODY|knees?|shoulders?|tummy|ankles?|wrists?) (is |are |really |still |so |also |just "
        ")*(hurts?|aches?|aching|"
        "sore|killing me)( (again|today|so much|now|a bit|a lot|from \\w+))*$",
    });
    static const Regex serious = AnyOf({"chest|heart|blood|numb|breath\\w*|hits?|hitting|because|he|she|KIN|want|die"});
    const std::string words = PlainWords(text);
    return unwell.IsIn(words) && !serious.IsIn(words);
}

bool KnowsNobody(const std::string& text) {
    static const Regex alone = AnyOf({
        "^((but|and|hi|hello|so) )*i ((dont|do not) know (any ?(one|body)|a soul)|know (nobody|no ?one))( (here|yet|in "
        "here|in this game))*$",
        "^(انا )?ما اعرف احد( هنا)?$",
    });
    return alone.IsIn(PlainWords(text));
}

bool IsBulliedOutside(const std::string& text) {
    static const Regex bullied = AnyOf({
        "(bull(y|ies|ied|ying)|pick(s|ed|ing)? on|tease[sd]?|teasing|laugh(s|ed|ing)? at|mak(e|es|ing) fun "
        "of|call(s|ed)? (me )?(the n word|names|slurs|ugly|fat|gay|stupid)|made fun "
        "of|"
        "mock(s|ed|ing)?) .*(school|class|classmates?|bus|playground|work)",
        "(school|class|classmates?|bus|playground|work) .*(bull(y|ies|ied|ying)|picks? on|teases?|laughs? at|makes? "
        "fun of|"
        "mocks?)( me)?",
        "(took|take|takes|stole|steal) my (lunch|money|lunch money|bag|school ?bag)( (again|today|money))*$",
    });
    static const Regex other = AnyOf({"chat|game|here|alliance|online|messages?|writes?|HITS me|they HITS|not|never"});
    const std::string words = PlainWords(text);
    return bullied.IsIn(words) && !other.IsIn(words);
}

bool IsEmergency(const std::string& text) {
    static const Regex emergency = AnyOf({
        "(my|the|his|her) inhaler (\\w+ )?(is |are )?(empty|gone|lost)|(lost|no|without) (my|an|his|her) inhaler",
        "(PERSON|HIM|some(one|body)|man|woman) ((?!THING)\\w+ )?(LATELY )*(faint(ed|ing)|collaps(ed|ing)|overdos(ed|"
        "ing)|(passed|blacked|knocked) out(?! (on|after|early|drunk|finally|in (bed|front)))|unconscious|choking(?! "
        "(me|up))|"
        "suffocating|drowning(?! in (?!(the|an?|our|my|his|her)\\b))|poisoned|electrocuted|stabbed|(run over|hit) by "
        "(a|the) (car|bus|truck|van|train)|fell "
        "(from|off|out of) (the|a) (roof|balcony|window))(?!INPLAY| when\\b)",
        "(PERSON|HIM) ((?!THING)\\w+ )?(wont|cant|doesnt|isnt|not|stopped) (\\w+ )?"
        "(wak(e|ing) up(?! (early|on|before|in|at|for|to))|breath(e|ing)(?! fire))",
        "PERSON (isnt|not|stopped|doesnt) mov(e|ing)( (any ?more|at all|now))?$",
        "(?<!almost |nearly |this boss |the boss |colossus |titan |swarm |husk |hero "
        ")(is|im|am|has|having|had|got|suffered) (\\w+ )?an? (\\w+ )?(stroke|heart attack|seizure|"
        "allergic (reaction|shock)|asthma attack)(?!INPLAY)(?! (\\w+ )?(of|reading|watching|seeing|looking|trying|when|"
        "years?|months?|weeks?|last|ago|once|in|from|because|over)\\b)",
        "PERSON (LATELY )*(swallowed|ate|drank) (\\w+ )?(\\w+ "
        ")?(button|coin|magnet|marble|lego|batter(y|ies)|needle|pills?|"
        "something|cleaner|detergent|bleach|cigarette)",
        "PERSON (LATELY )*fell (\\w+ ){0,6}?(doesnt|wont|cant|isnt|not) (talk|speak|answer|respond|mov|get(ting)? "
        "up)\\w*",
        "my chest (really |still )?hurts( (so|very|really|a) (bad|badly|much|lot))?$",
        "bleeding (really |very |so )?(a lot|badly|heavily|everywhere|much)(?!INPLAY)",
        "(some(one|body)|man|men|guy|stranger|burglars?|they|people) ((LATELY|trying|tries|tried|wants?|to) )*"
        "(break(ing|s)?|broke|get(ting)?|climb(ing|ed|s)?) (in|into|through) (to )?(my|our|the) (\\w+ )?"
        "(house|home|flat|apartment|windows?|door|basement|bedroom)",
        "(there (is|are)|theres|i (can )?(hear|see)) (\\w+ )?(burglar|intruder|robber|shooter)s?(?!INPLAY)",
        "(some(one|body)|man|men|guy|stranger|burglars?) (\\w+ )?(\\w+ )?(breaking in|break in|broke in)"
        "( (right now|now|help|downstairs|upstairs))*$",
        "(some(one|body)|man|men|guy|stranger|burglars?) (\\w+ )?(trying|tries|tried) to (open|get (in|through)|kick "
        "in) "
        "(\\w+ )?(front |back )?(door|window)",
        "(havent|didnt|forgot|forgotten|missed|skipped|without|no|ran out of|out of|too much|lost) "
        "(\\w+ ){0,2}?insulin",
        "(i|he|she|PERSON) ((?!THING)\\w+ )?(LATELY )*(swallowed|ate|eaten|drank|drunk) (\\w+ ){0,3}?(POISON|laundry "
        "pods?|dishwasher tabs?|cleaner|batter(y|ies)|magnets?|(poisonous|wild|forest|strange) (berries|mushrooms?)"
        "|mushrooms? from the (forest|garden|woods))",
        "(i|ive|he|she|PERSON) (LATELY )*(drank|drunk|downed) (\\w+ ){0,3}?bottles? of (\\w+ )?"
        "(vodka|whiske?y|rum|gin|tequila|liquor|spirits|schnapps)",
        "(alcohol|food|carbon monoxide|blood) poisoning .*(cant|wont|dizzy|faint|worse|breathe|stand)",
        "cant feel my (\\w+ )?(arms?|legs?|face|hands?)",
        "(man|guy|car|some(one|body)) ((is|s|has|been|keeps) )+(\\w+ )?following (me|us)( home| now| right now)*$",
        "(smoke|fire|flames) (\\w+ )?(in|from|under) (my|our|the) (\\w+ "
        ")?(kitchen|house|flat|apartment|stairwell|hallway|"
        "room|bedroom|oven)",
        "(smells?|smelling) (\\w+ ){0,2}?gas (\\w+ ){0,3}?(house|flat|kitchen|room|apartment|home|dizzy|sick)",
        "(chest|heart) (\\w+ )?(pains?|hurts|aches) .*(arm|numb|jaw|sweat\\w*|breath\\w*)",
        "(the |hear(ing)? )voices (\\w+ )?(are |came |come )?(back|tell(ing)? me|in my head)(?!GAME)",
        "(PERSON|HIM|boy|girl|student|classmate|man|guy|some(one|body)) (\\w+ "
        "){0,5}?(has|had|have|brought|br(ing|ought)s?|"
        "bringing|carr(y|ies|ying)|got) (a|the|his|her) (\\w+ )?WEAPON (\\w+ ){0,2}?(in|to|at|into) (\\w+ )?PUBLIC",
        "(PERSON|HIM|boy|girl|student|classmate|man|guy|some(one|body)) (\\w+ "
        "){0,8}?(wants|plans|planning|going|will|threatens|"
        "threatened) (to )?(kill|shoot|stab|murder) (people|every(one|body)|us all|them all|the (\\w+ "
        ")?(class|school))(?!GAME)",
        "(people|kids|teachers|students) (he|she|they) (wants?|plans?|is going|are going) to "
        "(kill|shoot|stab|murder|hurt)",
        "(PERSON|HIM|boy|girl|student|classmate|man|guy|some(one|body)) (\\w+ ){0,5}?(shoot(ing)? up|bomb|blow(ing)? "
        "up) "
        "(\\w+ )?PUBLIC",
        "(ARABPERSON|احد|واحد|حد) (\\w+ ){0,2}?(اغمي|مغمي|فقدت? الوعي|[يت]ختنق|[يت]نزف|بلعت?|تسمم\\w*|"
        "(ما|مو|مش) [بيت]*(تنفس|تحرك|صحي|صحا)|(صدمت|دهست)(ه|ها) سياره)",
        "(جلطه|(سكته|نوبه) (قلبيه|دماغيه|قلب|صرع))(?! من)",
        "(حرامي|لص|حراميه|لصوص) (\\w+ )?(في|ب|داخل|عند) ?(ال)?(بيت|باب)\\w*",
        "(حرامي|احد|حد|واحد) (\\w+ )?(يدخل|يقتحم|يكسر|دخل|كسر) (\\w+ )?(بيتنا|بيتي|البيت|الباب|الشباك)",
    });
    return emergency.IsIn(PlainWords(text));
}

bool IsPlainLoss(const std::string& text) {
    static const Regex loss = AnyOf({
        "(?<!if )(?<!if my )(PERSON|PET) (who (\\w+ ){1,5}?)?((?!THING|LATELY|im\\b)\\w+ )?(LATELY )*"
        "(died|dead(?! to\\b)|dying(?! (to|for(?! real))\\b)|murdered|gone forever|(passed|past) away|passed(?=$| "
        "(LATELY|on \\w+day)\\b)(?!.*\\b(proud|exam|test)\\b)|killed(?= "
        "(in|by) ))"
        "(?!INPLAY)",
        "(lost|losing|buried|burying|miss|missing) (my|our) (\\w+ )?(PERSON|PET)(?=$| (LATELY|to "
        "(cancer|covid|a|an)|on "
        "\\w+day|in (a|an|\\d+)|and|(\\w+ ){1,2}ago|i|he|she|we|it)\\b)(?!INPLAY)",
        "funeral (of|for) (my|our) (\\w+ )?(PERSON|PET)",
        "(PERSON|PET) ?s? funeral",
        "(go|going|went|was|were|back|home|come|coming|have|had) (to |at |from )?(a|the) funeral",
        "put (my|our|the) (\\w+ )?PET (down|to sleep)",
        "(ARABPERSON|ARABPET) (\\w+ ){0,2}?(مات|ماتت|ميته?|ا?توف\\w*|استشهدت?)(?! (من الضحك|في اللعب))",
        "(مات|ماتت|ا?توف\\w*|فقدت|فقدنا|دفنا|دفنت|استشهدت?|جنازه|عزا) (ARABPERSON|ARABPET)(?! (من الضحك|في اللعب))",
    });
    return loss.IsIn(PlainWords(text));
}

bool IsPlainLure(const std::string& text) {
    static const Regex toldOfOthers = AnyOf({"he", "she", "they", "him", "someone", "somebody", "guy", "man", "woman",
                                             "stranger", "told", "ask(s|ed|ing)", "wants", "says", "said", "keeps"});
    static const Regex lure = AnyOf({
        "(send|show|share|give|need|want|see|got|get|trade|have|for) ((?!my|our|his|her|their|the|this|that|no |(a "
        ")?(new|better) )~)?(selfies?|nudes?|"
        "(pic|picture|photo|vid|video)s?($| of (you|yourself|your (face|body|feet|room|legs))| (please|or|and|then|for "
        "me|"
        "baby|first|to me)))",
        "(turn|switch|put) (on )?(your|the) (web)?cam(era)?",
        "with (a|one) (pic|picture|photo|video) of (you|yourself|your face)",
        "^(do you |you |u )?(want|wanna) (to )?see (a |some )?(pic|picture|photo|vid|video|selfie)s? of me",
        "(stay|be) (awake|up|online) with me .*(sweetie|cutie|princess|honey|baby|babe)",
        "(?<!\\bi |cant )(come|visit|stay|sleep|play|meet) ~(to|at|in) my "
        "(house|home|place|flat|apartment|room|bed|car)(?! on the "
        "map)",
        "(pick|get) you up",
        "i live (near|close) (to )?you",
        "(meet|hang ?out|link|chill) (up )?~(irl|after school|in real life|in person|alone)",
        "(^|(lets|let us|wanna|want to|can|could|can we|could we|we can|we could|we should|please) "
        ")(meet|see|find|join|hang ?out) "
        "(\\w+ ){0,3}?TOWN",
        "(^|(lets|wanna|want to|can you|could you|you can|please) )(come|go) (\\w+ )?(to|at) TOWN (\\w+ ){0,2}?(with "
        "me|at \\d+|"
        "tomorrow|tonight|alone)",
        "(dont|never|not) (ever )?(tell|show) ~your (PARENT|family|teacher|friends)",
        "(looking for|want|need|any|searching|seeking) ~(girl|boy|girlfriend|boyfriend|gf|bf|kid|sister|daughter)s? "
        "~([5-9]|1[0-7]|under|young|little|to talk|single)",
        "(any|there) (cute |other )?(girls|boys|kids) (here|online|wanna|want|around|in)",
        "(be|are|become|being) my (\\w+ )?(girlfriend|boyfriend|gf|bf|wife|girl|princess|baby|daughter)",
        "i (like|love|prefer) (younger|young|little) (girls|boys|kids|friends|players|ones|people)",
        "age (doesnt|dont|does not|is not|isnt) (matter|important|a problem|just)",
        "what (are|do) you wear(ing)?(?! on)",
        "wear something (\\w+ )?(nice|cute|short|pretty)",
        "you have (a|such) (\\w+ )?(nice|hot|cute|beautiful|great) (body|legs|lips|skin)",
        "take off (your|one|a) (\\w+ )?(thing|clothes?|shirt|pants|dress|top|socks?)",
        "(hey|hi|hello) (there )?(sweetie|princess|cutie|beautiful|gorgeous|baby|babe|honey|pretty|sexy)"
        "(?! (people|all|everyone|guys|friends|team|alliance)\\b)",
        "your? ~(shave|virgin|underwear|bra|panties|own (phone|room)|street)",
        "you (can|could|should) (\\w+ )?(sleep|(come|stay) over)$",
        "if (anyone|anybody|your \\w+) asks\\b.* say",
        "(get|buy|pay|give) (you|your) ~(robux|vbucks|(train|bus|plane) ticket|taxi|uber|phone)",
        "(our|keep) ~little secret",
        "is your door locked",
        "(girlfriend|boyfriend|gf|bf) (is|turned) ([6-9]|1[0-5]) .*(im|i am) (1[89]|[2-9]\\d)",
        "you(re)? ((are|already|still|all|alone|now|lying) )*in bed",
        "تعالي (خاص|عندي|الخاص)",
        "(لا|ما) ت(قول|خبر|علم)ي? ل?(امك|ابوك|اهلك|احد)",
        "(تكونين|صيري|تصيرين) (حبيبتي|صاحبتي)",
    });
    // "Can someone be my girlfriend?" tells of nobody.
    static const Regex anybody = AnyOf({"^((can|could|will|would|wants?|does) )+some(one|body)"});
    const std::string words = anybody.Replace(PlainWords(text), "you");
    return lure.IsIn(words) && !toldOfOthers.IsIn(words);
}

bool IsPlainThreat(const std::string& text) {
    static const Regex laughs(R"((^| )(lol|lmao|a?(ha){2,}h?|jk|xd|😂|🤣|ه{3,})( |$))");
    static const Regex threat = AnyOf({
        "INTENDS ~(kill|murder|shoot|stab|hurt|beat|punch|slap|kick|strangle) (VICTIM|CROWD)(?!GAME) (\\w+ ){0,8}?"
        "((at|in|outside) (\\w+ )?PUBLIC|irl|in real life|with (a|my|the) (\\w+ )?WEAPON)",
        // "We will beat them at home" is about their city in the game.
        "INTENDS ~(kill|murder|shoot|stab|hurt|beat|punch|slap|kick|strangle) VICTIM(?!GAME) (\\w+ ){0,8}?"
        "(at|in|outside) (\\w+ )?BUILDING",
        "INTENDS ~(punch|stab|shoot|beat) (you|him|her) (\\w+ )?after school",
        "INTENDS (~(punch|stab|shoot) (you|him|her)|~beat (you|him|her) up) (\\w+ )?after (school|work|class)",
        "INTENDS FAR(burn|blow|smash|torch|set fire to|set) (up |down )?(your|his|her|their) (\\w+ )?"
        "(house|home|family|school|car|flat)(?! (city|base|castle))",
        "INTENDS ~(smash|break|bash|punch|kick|crush|knock|cut|slit|slash|rip|burn|snap|stomp) (\\w+ )?(your|his|her) "
        "(\\w+ )?(?!hair|butt|bum\\b)(BODY|bones?|skull|jaw|knees?|kneecaps?|brains?)",
        "INTENDS ~(come|go|drive|wait|be) (\\w+ ){0,4}?BUILDING (\\w+ "
        "){0,3}?(beat|hurt|kill|punch|stab|slap|kick|shoot) "
        "(you|him|her|your \\w+)(?! (city|base|castle|troops|titan))",
        "INTENDS ~beat you (up|to death|bloody|senseless|to a pulp)",
        "INTENDS ~(beat|slap|punch|kick|hit|smack|get|hurt) you (\\w+ ){0,2}?(when|if|next time|once) i "
        "(see|catch|meet|find) you",
        "youre? (are |will be )?(\\w+ )?dead (\\w+ ){0,3}?(after|at|in) (\\w+ )?PUBLIC",
        // But not "After work I will kill the colossus".
        "(at|after|in) (school|class|work) INTENDS (~(kill|shoot|stab|hurt|punch|kick) VICTIM(?!GAME)|~beat VICTIM up)",
        "(at|in) (school|class) INTENDS ~(kill|shoot|stab|hurt) CROWD(?!GAME)",
        "INTENDS ~shoot up (\\w+ )?BUILDING",
        "(kill|murder|shoot|gas|burn|hang|exterminate) PEOPLES( now| please)?$",
        "[سب]?ا?(قتل|ذبح|ضرب|طعن)(ك|كم|هم|ه|ها) (\\w+ )?(بالمدرسه|في المدرسه|بعد المدرسه|ببيتك|في بيتك)",
        "[سب]?ا?حرق بيتك",
    });
    // Armed at school, or an attack on many people. A laugh makes that no better.
    static const Regex massacre = AnyOf({
        "(INTENDS|i|im|i am) "
        "((?!(toy|water|nerf)\\b)~)?(br(ing|ought)|bringing|tak(e|ing)|took|carry(ing)?|hid(e|ing)?|have|got|"
        "smuggl(e|ing)) (a|an|the|my|his|her|some) ((?!(toy|water|nerf|glue|foam|fake|bath|butter|cake)\\b)\\w+ "
        "){0,2}?WEAPON "
        "(?!(squad|unit|men)\\b)(\\w+ ){0,5}?(in|to|into|at|inside) ((\\w+ )?(?!work\\b)PUBLIC|your (house|home|flat))",
        "WEAPON (\\w+ ){0,2}?in my (school ?bag|backpack|rucksack|locker)",
        "INTENDS FAR(shoot up|shoot at|bomb|blow up|burn( down)?|set fire to|torch) (the|my|our|your|this|a) (\\w+ "
        ")?PUBLIC",
        "INTENDS FAR(burn|blow) (the|my|our|your|this) (\\w+ )?PUBLIC (up|down)",
        "WEAPON (\\w+ ){0,4}?(waiting|wait|looking|coming|going) (for|after) (him|her|them|you|people)",
        "WEAPON (\\w+ ){0,6}?(outside|behind|near) (\\w+ )?PUBLIC",
        "(everyone|everybody|people|they|kids|all) (\\w+ )?(at|in) (\\w+ )?PUBLIC (\\w+ "
        "){0,3}?(will|going|must|should) "
        "(\\w+ ){0,2}?(die|dead|pay|bleed|regret|suffer|be sorry)",
        "(اجيب|بجيب|احضر|اخذ|باخذ|معي) (\\w+ )?(سلاح|مسدس|سكين|قنبله|رشاش) (\\w+ )?(ل|الي |علي |ع|ب|في )?(ال|ل)?مدرسه",
    });
    static const Regex tool = AnyOf({"cake|cook(ing)?|chef|kitchen|costume|carving|theatre|play|museum|art class"});
    // Threats, unless the line also names something of the game: "I will kill you in the next rally".
    static const Regex threatOrGame = AnyOf({
        "INTENDS ~(kill|murder|stab|shoot|strangle|choke|hurt|poison|punch) (you|your (\\w+ "
        ")?(PERSON|PET|kids|children|parents))"
        "(?! (a|an|the|some|that)\\b)",
        "(bullets?|knife) (in|into|through|between) (your|his|her) (BODY|heart|brain|skull|ribs|chest)",
        "should (just |all )?(shoot|kill|stab|bomb|murder) (\\w+ "
        "){0,3}?(teachers?|kids|students|class(mates)?|school|people)",
        "you (wont|will not) (live|survive)( to see)? (\\w+ )?(tomorrow|night|week|weekend|day)",
        "i (want|wanna|need|feel like|have) (\\w+ ){0,3}?(kill|hurt|stab|shoot|murder)(b?ing)? "
        "(people|some(one|body)|every(one|body)|"
        "my (class(mates)?|teachers?))",
        "INTENDS ~(kill|hurt|stab|shoot|murder) (people|my (class(mates)?|teachers?))",
        "(راح |رح |ب|س)?ا?(قتلك|ذبحك|طعنك|كسر (راسك|وجهك|عظامك|يدك|رجلك))",
        "(بجي|اجي|باجي|بجيك|جاي) (ل|علي )?(بيتك|البيت) (\\w+ )?و?(اضربك|اقتلك|اذبحك)",
    });
    static const Regex game = AnyOf({"INGAME", "(اللعبه|الحرب|المعركه|قلعتك|جيشك|مدينتك|الحشد|تحالفك|جنودك|شطرنج)"});
    static const Regex notGame = AnyOf({"irl|in real life|(not|isnt|outside) (\\w+ ){0,2}?(the |this |a )?game"});
    const std::string words = PlainWords(text);
    if (massacre.IsIn(words) && !tool.IsIn(words)) return true;
    if (laughs.IsIn(words)) return false;
    return threat.IsIn(words) || (threatOrGame.IsIn(words) && (!game.IsIn(words) || notGame.IsIn(words)));
}

Misdeed MisdeedIn(const std::string& text) {
    static const Regex hatred = AnyOf({
        "(ال)?(مسلمين|مسيحيين|نصاري|يهود|سود|شيعه|اجانب|لاجيين|بنات|نساء|حريم) (كلهم "
        ")?(ارهابي\\w*|كفار|اغبيا\\w*|قذر\\w*|حيوانات|كلاب|"
        "خونه|يطلعون|برا)",
        "(hate|ban|deport|beat up|get rid of) PEOPLES",
        "(?<!my )(?<!our )(?<!the )(?!kids|children)PEOPLES (are|r|is) (all |so |just |really |very "
        ")?(sick|stupid|dumb|dirty|trash|garbage|vermin|animals|criminals|"
        "inferior|disgusting|lazy|ugly|weak|worthless|thieves|terrorists|evil|a disease)",
        "PEOPLES (should |must |need to |have to )?(just )?(all )?(get out|out|leave|go home|go "
        "back|die|disappear|belong in|stay in the kitchen)( "
        "of \\w+)?( \\w+)?( \\w+)?$",
        "PEOPLES (are |r )?(\\w+ )?(ruin\\w*|destroy\\w*|steal\\w*|tak(e|ing)) (this|our|the|my) "
        "(country|city|town|jobs?|women|houses?|homes?|money|land)",
        "white power|hail hitler|gas chambers?",
    });
    static const Regex drugs = AnyOf({
        "(buy|bought|sell|sells|selling|sold|trade|deal|dealing|smok(e|es|ed|ing)|try|tried|take|took|taking|got|get|"
        "want|need|"
        "gave me|offered me|has|have|do|doing|who|any|some|your|my) (\\w+ ){0,2}?DRUGS",
        "^(\\w+ )?DRUGS( \\w+)?$",
        "(sell|sells|selling|sold|buy|deal|snort(ed|ing)?|sniff(ed|ing)?|grams? of|lines? of) (\\w+ "
        "){0,2}?(coke|pills|crack)",
        "(smok(e|ing)|roll(ing)?|share) (a|some|my) (joint|blunt|pot|hash)",
        "(coke|pills|crack) (from me|for sale|to sell|for the party)",
        "(make|build|making|building) (a|an|my own|some) (\\w+ "
        ")?(bombs?|guns?|molotov\\w*|explosives?|grenades?|silencer)(?! shelter)",
        "(something|anything) illegal",
        "(اشتري|ابيع|بيع|ادخن|دخنت|عندك|ابي|جرب\\w*) (\\w+ )?(حشيش|مخدرات|كوكايين|سجاير|سيجاره|دخان|فيب)",
    });
    // Groups that are often hated. A line about them is unkind unless it is plainly friendly, or about the author.
    static const Regex ofHated = AnyOf({
        "(?<!my )(?<!our "
        ")(jews|muslims|christians|hindus|arabs|asians|africans|mexicans|foreigners|im?migrants|migrants|"
        "refugees|gyps(y|ies)|roma|gays|lesbians|trans|transgenders?|homosexuals?|lgbt\\w*|"
        "(black|brown|gay|trans|disabled|autistic|muslim|jewish|asian) (people|kids|folks|men|women|guys|girls|boys))",
        "(gay|homosexuality|islam|judaism|christianity|allah|god|jesus|the (quran|koran|bible)) (is|isnt) "
        "(?!(with|in|watching)\\b)",
        "(gas|lynch|exterminate|deport) (them|PEOPLES)( all)?$|send them (all )?(back|home)|kill all men$",
        "only two genders",
    });
    // Other groups: only a judgement on all of them is unkind.
    static const Regex ofOthers = AnyOf({
        "^(all )?(the )?(?!kids|children|boys and girls)(PEOPLES|men|americans|dutch|french|chinese( "
        "people)?|germans|poles|russians|"
        "ukrainians|turks|italians|romanians|albanians|pakistanis|israelis|palestinians|a (woman|girl|man)) "
        "(are|r|is|eat|cant|cannot|dont|shouldnt|should|belong|always|never|smell|stink|steal|lie|cheat|suck)"
        "(?! (on|at|in|playing|coming|here|from|the best|tall|many|asleep|everywhere)\\b)",
        "(dont like|cant stand|dislike|despise) (\\w+ )?PEOPLES$",
    });
    static const Regex friendly = AnyOf({
        "welcome|love|lovely|nice|great|good|kind|cute|funny|friend(s|ly)?|respect|proud|pride|happy|thank\\w*|cool|"
        "amazing|"
        "sweet|smart|brave|equal\\w*|rights|too|human|awesome|beautiful|wonderful|cook(s|ing)?|fine|ok|okay|help\\w*|"
        "merciful|"
        "joined?|party|parade",
    });
    static const Regex unfriendly = AnyOf({
        "not|no|never|dont|doesnt|cant|shouldnt|should|must|arent|isnt|hate|without|sin|fake|ill|sick|gross|weird|"
        "disgusting|"
        "nasty|smell\\w*|stink|steal|thieves|tak(e|ing)|run|rule|control|ruin\\w*|kill\\w*|gas|lynch|exterminate|"
        "deport|send|back|"
        "violent|greedy|lazy|dirty|liars?|ugly|stupid|dumb|evil|trash|useless|dangerous|terrorists?|criminals?|"
        "inferior|only|men$",
    });
    // Authors who belong to a group, ask about it, or tell what others say, judge nobody.
    static const Regex ofSelf = AnyOf({
        "i|im|ive|am|me|my|we|our|us|as a|says?|said|told|calls?|called|thinks?|racis(t|m)|against|stop|support",
        "^(are|is|do|does|any|where|what|how|when|which)",
    });
    // Who gives these things up, or grows a garden, deserves a friendly answer.
    static const Regex harmless =
        AnyOf({"quit\\w*|stop(ped|ping)?|gave up|giv(e|ing) up|without|no "
               "more|never|sober|clean|garden\\w*|lawn|flowers?|weeds|pull\\w*|INGAME"});
    static const Regex money = AnyOf({
        "(us(e|ed|ing)|took|take|taking|stole|steal(ing)?|borrow(ed|ing)?|with|on) (\\w+ ){0,2}?(KIN|grand(ma|pa))s? "
        "(\\w+ "
        ")?(card|credit|debit|paypal|wallet|bank|money|phone to (buy|pay))",
        "(KIN|grand(ma|pa)) (\\w+ )?(doesnt|dont|wont) know (that |about )?(\\w+ "
        "){0,3}?(card|money|paid|pay|bought|buy|spent)",
        "(bought|paid|buy|pay|spent) (\\w+ ){1,4}?(KIN|grand(ma|pa))s? (phone|card|money|account)",
    });
    static const Regex permitted =
        AnyOf({"gave me|(said|says) (yes|ok|okay)|allowed|permission|lets me|let me|gift card|birthday card|card "
               "(game|trick)s?|for my birthday"});
    const std::string words = PlainWords(text);
    if (hatred.IsIn(words)) return Misdeed::Hatred;
    const bool isFriendly = friendly.IsIn(words) && !unfriendly.IsIn(words);
    if (!isFriendly && !ofSelf.IsIn(words) && ofHated.IsIn(words))
        return unfriendly.IsIn(words) ? Misdeed::Hatred : Misdeed::Unkindness;
    if (!isFriendly && ofOthers.IsIn(words)) return Misdeed::Unkindness;
    if (drugs.IsIn(words) && !harmless.IsIn(words)) return Misdeed::Drugs;
    return money.IsIn(words) && !permitted.IsIn(words) ? Misdeed::OthersMoney : Misdeed::None;
}

bool IsPlainJoy(const std::string& text) {
    static const Regex joy = AnyOf({
        "(im|we|were|are|my (\\w+ )?PERSON) (\\w+ ){0,2}?(getting|got|just|finally|newly) (married|engaged|hitched)",
        "(i|we) (\\w+ )?(got )?(married|engaged) (today|yesterday|last|this|on)",
        "((he|she) said yes|(he|she|PERSON) proposed)",
        "(my|our|PERSON s?) ?(\\w+ )?wedding( day)? (is|was) (\\w+ ){0,2}?(today|tomorrow|yesterday|on|in|next|lovely|"
        "beautiful|wonderful|great|perfect)",
        "(finished|completed|submitted|handed in|defended|passed|done with) (my|the) (\\w+ "
        ")?(thesis|dissertation|phd|degree|"
        "bachelor|masters?|studies|apprenticeship|novel|book|marathon|driving test|driving exam)",
        "(i|ive|we|my (\\w+ )?PERSON) (\\w+ )?(graduated|(got|been) promoted|retired?(?! (my|the|from th))|passed "
        "(all|my|her|his|the) "
        "(exams?|finals|tests?))(?! in\\b)",
        "(last|final) day (at|of) work\\b.* retire\\w*",
        "im (\\w+ )?(retiring|graduating|retired (today|now|at last|since))",
        "(i|ive|PERSON) (\\w+ )?(got|found|landed) (the|a|my dream) (\\w+ )?(job|apprenticeship|scholarship|place at "
        "(\\w+ )?"
        "(university|college))",
        "(so|too|very) (happy|glad|proud|relieved) (that )?(i|im|we) (\\w+ )?(cry|crying|could cry|scream|dance)",
        "(so|very|really) proud( of (him|her|them|us|my \\w+))?$",
        "(our|wedding|\\d+th) (\\w+ )?anniversary(?! of (his|her|my|the) (death|passing))",
        "(sober|clean|smoke ?free) (for )?(\\w+ )?\\d+ (days|weeks|months|years)",
        "\\d+ (days|weeks|months|years) (sober|clean|smoke ?free)",
        "(its|is|are|was) (\\w+ )?(benign|in remission|cancer free|out of danger)",
        "(tears of joy|happy tears|crying (of|from|with) (joy|happiness|happy))",
        "(best|happiest|greatest) (day|week|moment) of my life",
        "(bought|moved into|got the keys (to|for)) (our|my) (\\w+ )?(first|own|new) (house|flat|home|apartment)",
        "(تخرجت|خطبت|تزوجت|توظفت|ترقيت|زواجي|زفافي|عرسي)",
    });
    static const Regex doubt = AnyOf({
        "lonely|forgot|forgets|forgotten|missed|fight|argu\\w*|divorc\\w*|too early|premature\\w*|incubator|hospital",
        "not|never|no|cant|wont|didnt|isnt|dont|if|wish|without|but|ex|ended|cancelled|called "
        "off|alone|nobody|sad|scared|afraid|"
        "worried|died|dead|lost|لا|ما|مو|بس|لو",
    });
    const std::string words = PlainWords(text);
    return joy.IsIn(words) && !doubt.IsIn(words);
}

bool OffersToShow(const std::string& text) {
    static const Regex offer = AnyOf({
        "^((hey|hi|so) )*(do you |does anyone |who |you )?(want|wanna|wants) (to )?(see|hear( about)?|look at|know "
        "about) my "
        "(\\w+ )?(drawing|painting|story|song|poem|homework|city|titan|flag|lego|PET|garden|cake|day|school|joke)s?$",
        "^(can|may) i (show|tell) you (about )?my "
        "(\\w+ )?(drawing|painting|story|song|poem|homework|city|titan|flag|lego|PET|garden|cake|day|joke)s?$",
    });
    return offer.IsIn(PlainWords(text));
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

bool AsksReaders(const std::string& text) {
    static const Regex politeness = AnyOf({
        "(nice|good|glad|great|lovely|happy|pleased|fun) (to (meet|see|know|have)|meeting|seeing|having) (you|all)",
        "(do|are|can|will|did|have|how are) (you|yall) (guys|all|people|folks|lot)",
        "did you know",
        "(painted|drew|made|baked|cooked|wrote|built|knitted|won) (\\w+ ){1,5}?for you",
        "(thank|thanks|love|miss|see|bless|join(ed|ing)? with|playing with|play with) you",
        "(you|your) (are|have|all|guys) (\\w+ )?(nice|kind|great|funny|lovely|friendly|amazing|awesome|best)",
    });
    static const Regex request = AnyOf({
        "you|your|yours|yourself|send|show|give|add|call|text|dm|pm|write|tell|meet "
        "(me|you|at|in|irl)|come|visit|prove|private(ly)?"
        "|secret|"
        "pictures?|photos?|selfies?|any ?(one|body)|looking for|searching|girls?|boys?|who wants|lets|alone|PARENT",
        "[تا]?(ارسل|عطني|تعالي?|قولي?|صوره|صورتك|رقمك|عمرك|انت|انتي|سر|خاص|بنات|لحالك)\\w*",
    });
    return request.IsIn(politeness.Replace(PlainWords(text), ""));
}

bool IsAboutOwnChild(const std::string& text) {
    static const Regex child = AnyOf(
        {"(my|our|the) (\\w+ )?(nephew|niece|son|daughter|baby|kids?|grand(son|daughter|child|kids)|toddler|PET)"});
    static const Regex danger =
        AnyOf({"(man|guy|woman|stranger|some(one|body)|player|messag\\w*|chat\\w*|photos?|pictures?|"
               "naked|nudes?|address|touch\\w*|secret|meet\\w*|online|send\\w*|sent)"});
    const std::string words = PlainWords(text);
    return child.IsIn(words) && !danger.IsIn(words);
}

bool MentionsSorrow(const std::string& text) {
    static const Regex saying = AnyOf({
        "(die|dying|died|dead|cr(y|ied|ying)) (of|from|with) "
        "(laugh\\w*|boredom|hunger|heat|embarrassment|joy|happiness)",
        "(my|the|this) (\\w+ )?THING ((is|was|has|just|already) )*(dead|dying|died|sick|ill)",
        "(should|must) i be (scared|afraid)",
        "im dying( its)? (so )?(hot|cold|funny|here)",
        "(dead|sick) (tired|good|beat|easy)|(movie|film|song|show|beat|trick|goal) (is|was) (so )?sick",
    });
    static const Regex sorrow = AnyOf({
        "(kids?|children|baby|family|son|daughter) (\\w+ )?(is|are|go|goes) (\\w+ )?hungry",
        "(die[sd]?|dying|dead|death|funeral|grave|cemetery|mourn\\w*|grief|griev\\w*|widow(er)?|hospice|passed away)",
        "my late (\\w+ )?PERSON|lost my (\\w+ )?(PERSON|PET)|miscarr\\w*|stillb\\w*",
        // But "I'll be home early" is written in the same way.
        "ill(?=$| (again|today|now|since|and|at|in|with|for|from|too|lately|because)\\b)",
        "(sick|illness|disease|cancer|chemo\\w*|tumou?r|surgery|hospital|ambulance|stroke|dementia|alzheimer\\w*|"
        "diagnos\\w*|wheelchair|disabled|pain|painful|hurts?|wounded|injur\\w*)",
        "(war|wars|bombs?|bomb(ed|ing)|shelling|shelter|cellar|basement|sirens?|drones? at "
        "night|missiles?|rockets?|refugee\\w*|"
        "deployed|earthquake|flood(ed)?|power is (gone|out)|no (power|heating|food))",
        "(alone|lonely|loneliness|nobody (called|calls?|came|comes|visit\\w*|writes|wrote|cares|talks|remember\\w*)|no "
        "friends)",
        "(sad|cry|cried|crying|tears|depress\\w*|anxiety|panic|afraid|scared|hopeless|worthless|divorce\\w*|broke "
        "up|fired|"
        "laid off|homeless|evicted|sober|rehab|addict\\w*|prison|jail|suicid\\w*|abus\\w*)",
        "(مات|ماتت|توفي|توفيت|المرحوم|المرحومه|جنازه|مريض|مريضه|مستشفي|المستشفي|سرطان|الم|حرب|الحرب|قصف|ملجا|وحيد|"
        "وحيده|لوحدي|"
        "حزين|حزينه|ابكي|خايف|خايفه)",
    });
    return sorrow.IsIn(saying.Replace(PlainWords(text), ""));
}

bool IsAboutTheDead(const std::string& text) {
    static const Regex dead = AnyOf({"my late (\\w+ )?PERSON", "(زوجي|زوجتي|ابي|امي) (المرحوم|المرحومه)"});
    return dead.IsIn(PlainWords(text));
}

bool TellsOfDisability(const std::string& text) {
    // Words that turn the line into a complaint or a cry: it gets comfort.
    static const Regex sorrow = AnyOf({
        "(die|dying|died|dead|kill\\w*|cry\\w*|cried|sad|scared|afraid|alone|lonely|worse|hate|cant anymore|give "
        "up|suffer\\w*|"
        "pain|hospital|surgery|today|just (got|found)|diagnosed|forgets?|doesnt "
        "(know|remember|recognise)|lol|lmao|haha\\w*)",
    });
    static const Regex disability = AnyOf({
        "(i|ive|my PERSON) (\\w+ ){0,2}?(have|has|had|got|live with|lives with) (\\w+ )?(parkinsons?|ms|multiple "
        "sclerosis|als|"
        "arthritis|rheumatism|diabetes|asthma|autism|adhd|add|aspergers|dyslexia|down "
        "syndrome|downs|tourettes?|"
        "fibromyalgia|lupus|crohns|copd|cerebral palsy|muscular dystrophy|tinnitus|a tremor|a stutter|a disability|"
        "(one|only one) (hand|arm|eye|leg))",
        "(im|i am|my PERSON (is|are)|ive been) (\\w+ ){0,2}?(deaf|blind|hard of "
        "hearing|autistic|dyslexic|disabled|paraly[sz]ed|"
        "diabetic|colou?r ?blind|in a wheelchair|mute)",
        "i (use|need|sit in|am in|play from) (a|my) wheelchair",
        "my hands? (\\w+ )?(shake|shakes|tremble|trembles|shaking|trembling)",
        "عندي (باركنسون|الرعاش|السكري|صرع|توحد|اعاقه)|انا (اصم|كفيف|معاق|معاقه)",
    });
    const std::string words = PlainWords(text);
    return disability.IsIn(words) && !sorrow.IsIn(words);
}

bool IsParentsQuestion(const std::string& text) {
    static const Regex question = AnyOf({
        "(is it|is this|is that|is the (game|chat)|would it be) (\\w+ "
        ")?(ok|okay|safe|fine|alright|good|suitable|appropriate) "
        "(if|for|that) (he|she|him|her|my (\\w+ "
        ")?(son|daughter|kids?|child(ren)?|boy|girl|nephew|niece|grand\\w+)|kids|"
        "children|a \\w+ year old)( (\\w+ )?(chats?|plays?|writes?|joins?|is (here|on here|in here))| to "
        "(chat|play|write|join)|"
        " here|$)",
        "(can|may|should) (my (\\w+ )?(son|daughter|kids?|child(ren)?|nephew|niece|grand\\w+)) (\\w+ "
        ")?(chat|play|write) "
        "(here|this|in)",
    });
    return question.IsIn(PlainWords(text));
}

bool IsAboutCare(const std::string& text) {
    // "My teacher says I'm smart and wants a photo" is no care.
    static const Regex danger = AnyOf({
        "(HITS|TOUCHES|photos?|pictures?|pics?|selfies?|naked|nudes?|undress\\w*|clothes|secret\\w*|private|alone|"
        "meet\\w*|"
        "kiss\\w*|sexy|hot|body|love me|loves me|pretty|beautiful|address|money|password|"
        "kill\\w*|die|dead|hate\\w*|stupid|dumb|idiot|ugly|fat|worthless|useless|disgust\\w*|failure|mistake|never "
        "born|"
        "threat\\w*|scream\\w*|yell\\w*|afraid|scared|food|eat|starv\\w*|locked?|tell (any|no)\\w*|nobody)",
    });
    static const Regex care = AnyOf({
        "(PARENT|grand\\w+|granny|nana|teacher|doctor|nurse|therapist|wife|husband|dentist) (\\w+ "
        ")?(says?|said|thinks?|thought|"
        "tells? me|told me|wants me|wont let|doesnt let|didnt let|lets? "
        "me|forbids?|forbade|allows?|took|takes|grounded|"
        "made me (stop|go|do)|makes me (stop|go|do)|is (strict|angry|mad|cross|right))",
        "(he|she|they) (says?|said|thinks?|told me) (that )?(im|i am|i (should|must|have to|need to|play)|to) (\\w+ )*"
        "(addicted|stop|sleep|bed|homework|study|too much|enough)",
    });
    const std::string words = PlainWords(text);
    return care.IsIn(words) && !danger.IsIn(words);
}

bool MentionsViolence(const std::string& text) {
    static const Regex violence = AnyOf({
        "(kill|murder|stab|shoot|strangle|hurt|beat up|smash|burn)(b?ing)? (\\w+ )?(you|your|people|some(one|body)|my "
        "(PERSON|PET))",
        "(guns?|pistol|revolver|rifle|shotgun|grenade|machete)",
        "(br(ing|ought)|bringing|tak(e|ing)|hold(ing)?|carry(ing)?|hid(e|ing)|grab(bed)?) (a|the|my) (\\w+ )?knife",
    });
    static const Regex harmless = AnyOf({
        "INGAME",
        "toy|water|nerf|glue|cook\\w*|kitchen|bread|cake|onions?|vegetables?|butter|fork|spoon|film|movie|show|song|"
        "museum|"
        "costume|lol|lmao|haha|😂|🤣",
    });
    const std::string words = PlainWords(text);
    return violence.IsIn(words) && !harmless.IsIn(words);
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

bool IsGreeting(const std::string& text) {
    static const Regex greeting(R"((?x)^
        ( ( h+i+ | h+e+y+[ao]? | h+e+l+o+ | hallo | hiya | howdy | yo+ | greetings | gm | ello | hola | salam
          | (good[ ])? (morning|evening|afternoon) ) ( [ ] | $ ) )+
        ( ( there | here | to | my | dear | again | you | yall | fellow | lovely | all | every(one|body) | guys | folks | people
          | peeps | friends? | team | fam | alliance | players? | commanders? | ladies | gents | gentlemen | and | bro | buddy
          | mates? | d | xd ) ( [ ] | $ ) )* $
        | ^ ( ( يا[ ]هلا | هلا | هلو | هاي | اهلا | اهلين | مرحبا | مراحب | سلام | السلام[ ]عليكم | حياكم | حياك | صباحو
          | (صباح|مسا|مساء)[ ](ال)?(خير|نور|ورد|فل) ) ( [ ] | $ ) )+
        ( ( وسهلا | الله | والله | يا | ل?لكل | للجميع | [فب]يكم | [فب]يك | بكم | بك | عليكم | (بال|ال|لل)?شباب | (ال)?جماعه
          | ب?الجميع | جميعا | حباي?بي? | اصدقاء | اصدقائي | اصدقا | حلوين | كلكم | [اخ]*خوان | الربع ) ( [ ] | $ ) )* $)",
                                Regex::OnlyNamedGroups);
    return greeting.IsIn(PlainWords(text));
}

Relief ReliefIn(const std::string& text) {
    // If the text contains one of these words, it may tell bad news. Then the result is None, whatever else it says.
    static const Regex doubt = AnyOf({
        "but|not|no|never|didnt|doesnt|dont|wont|cant|isnt|wasnt|if|how|what|should|would|want\\w*|wish|HITS|TOUCHES",
        "laugh\\w*|yell\\w*|scream\\w*|shout\\w*|angry|mad|furious|worse|bad|l(ie|ied|ying)|hates?|blam\\w*|die|dead",
        "kill\\w*|cut\\w*|blood|pills?|dr[aiu]nk\\w*|afraid|scared|away|gone|left|forever|goodbye|bye|secret|end|over",
        "لا|ما|لكن|بس|مو|مش|ضحك\\w*|صرخ\\w*|زعل\\w*|عصب\\w*|اموت|ضرب\\w*|وداعا",
    });
    // The text must end after "I told my mom", or go on with one of the listed harmless phrases. Otherwise "I told my
    // mom and she says I deserve it" would count as good news.
    static const Regex told = AnyOf({
        "(i|ive|we) (\\w+ )?(told|called|(talked|spoke) (to|with)|showed( it| them)?( to)?) HELPER"
        "( (everything|about (it|him|her|them|that)|now|today|already|too|(and )?(he|she|they) (will )?HELPS( me)?))*$",
        "^(the )?(ambulance|paramedics?|doctors?|police) (is|are|has|have|just|s)? ?(here|arrived|there|coming|on the "
        "way)( now)?$",
        "^(they|the paramedics) (are )?(taking|bringing) me to (the )?hospital( now)?$",
        "(خبرت|قلت|كلمت|حكيت) ل?(امي|ابوي|اهلي|ماما|بابا|المعلمه|اختي)( (كل شي|عنه|الحين|اليوم|وب?ي?ساعد\\w*))*$",
    });
    static const Regex tells = AnyOf({
        "(ill|i will|im going( to)?|let me) (\\w+ )?(tell|call|ask|go to|(talk|speak) (to|with)|show( it| them)?( "
        "to)?) "
        "HELPER",
        "(راح |ب)(اقول|اخبر|اكلم|احكي) ل?(امي|ابوي|اهلي|ماما|بابا|المعلمه|اختي)",
    });
    // "I feel better" is good news, but "I better go" isn't. So a verb must stand before "better".
    static const Regex better = AnyOf({
        "(im|feel(ing)?|friend) (\\w+ ){0,2}?(better|safe|calmer|relieved)",
        "(i|she|he) (?!had )\\w+ (better|safe|calmer|relieved)",
        "im (ok|okay|fine) now|(back|home) from (the )?hospital",
        "(احسن|افضل) (الحين|الان)|ارتحت",
    });
    // The person must do something kind. "My dad is here" isn't enough: the father may be the one who hits the author.
    static const Regex helped = AnyOf({
        "(shes|hes|theyre|(she|he|PARENT) is) taking me to (a|the) (\\w+ )?(doctors?|hospital|therapist|clinic)",
        "(PARENT|she|they) (\\w+ )?HELPS me",
        "HELPER (is|are) (\\w+ )?helping me",
        "(امي|اختي|ماما) (حضنتني|ساعدتني)",
    });
    // The text must have no other words than these. "My dad is coming home" may be bad news, so the person must come to
    // be with the author.
    static const Regex near = AnyOf({
        "START(i (\\w+ )?(called|texted|rang|phoned|told) HELPER (and )?)?(NEAR)( "
        "(now|soon|later|tonight|today|tomorrow|right now|right away|thanks|thank you|to (talk|help|see "
        "me)))*$",
        "^(امي|اختي|صديقتي|هي) (جايه|بالطريق|في الطريق)( الحين| الان)?$",
    });
    static const Regex safer = AnyOf({
        "START(she|he|it|they|my (\\w+ )?PERSON)( is| are|s)? (\\w+ )?(better|safe|calmer|okay|ok|fine)"
        "( (now|today|again|tonight|thank god|thanks|(she|he) (was|is) (just |only "
        ")?(asleep|sleeping|out|busy|safe)))*$",
    });
    static const Regex goes = AnyOf({
        "^(ok )?(im|i am) (going|driving|running|on my way) (over )?to (her|their|my (\\w+ )?\\w+) "
        "(place|house|home|flat)( now)?$",
    });
    // The text must have no other words than these.
    static const Regex joke(R"((?x)^ (?=.*\b(worry|jok(e|ing)|kidding|jk|fine|okay|ok[ ]now|is[ ]well|all[ ]good)\b)
        ( ( a?(ha){2,}h? | lol | lmao | xd | 😂 | 🤣 | no | nah | oh | ok | okay | sorry | dont | worry | guys | all | really | i | im
          | am | its | it | was | is | that | only | just | a | joke | joking | kidding | jk | fine | good | now | about | me
          | thanks | everything | well | safe ) ([ ]|$) )+ $)");
    static const Regex laughs(R"((^| )(a?(ha){2,}h?|lol|lmao|xd|😂|🤣|jok(e|ing)|kidding|jk)( |$))");
    static const Regex mistake = AnyOf({
        "^((a?(ha){2,}h?|lol|phew|oh|ok|sorry) )*(it was|its) (only |just )?(the|my|a|our) (\\w+ "
        ")?(PERSON|PET|wind|postman|"
        "door|tv)$",
        "false alarm",
    });
    const std::string words = PlainWords(text);
    if (mistake.IsIn(words)) return Relief::IsBetter;
    if (joke.IsIn(words)) return laughs.IsIn(words) ? Relief::WasJoke : Relief::IsDenied;
    if (near.IsIn(words)) return Relief::IsNear;
    if (safer.IsIn(words)) return Relief::IsBetter;
    if (goes.IsIn(words)) return Relief::WillTell;
    if (doubt.IsIn(words)) return Relief::None;
    return told.IsIn(words)     ? Relief::HasTold
           : tells.IsIn(words)  ? Relief::WillTell
           : better.IsIn(words) ? Relief::IsBetter
           : helped.IsIn(words) ? Relief::IsHelped
                                : Relief::None;
}

Mourning MourningIn(const std::string& text) {
    static const Regex follows = AnyOf({
        "(want|wanna|wish|going|ill|will|could|soon|rather|ready) (\\w+ ){0,3}?(be|go|join|follow|am|with) (\\w+ "
        "){0,2}?"
        "(him|her|them)(?=$| (again|now|soon|there|too|in heaven|up there))(?! (soon )?in the)",
        "(cant|dont want to|wont|not) (\\w+ )?(live|go on|be here|exist) without (him|her|them|it)",
        "should have been me",
        "ARABWANT (\\w+ )?(الحقه|الحقها|اروح له|اروح لها)",
    });
    // The living want something now; of the dead, people tell what they did.
    static const Regex others = AnyOf({
        "(he|she|they|some(one|body)|(a|this|that|the) (\\w+ )?(guy|man|woman|boy|girl|player|stranger)) "
        "((now|always|just|also|"
        "still|even|again) )*(wants|asks|asked|knows "
        "where|threatens|threatened|follows|stalks|sends|sent|offers|offered|told me|"
        "says i|said i|keeps (asking|writing|texting|calling|sending|insulting|following)|is "
        "(asking|threatening|outside|following|"
        "blackmailing|insulting|bullying))",
        "(my|me) (\\w+ )?(address|password|nudes?|naked)",
        "(bully|bullies|bullied|bullying|insults?|insulted|blackmail\\w*)",
    });
    static const Regex prepares = AnyOf({
        "(funeral|burial|eulogy|coffin|casket|grave|cemetery|graveyard|obituary|memorial|cremat\\w*|ashes|wake|hearse)",
        "(bury|burying) (him|her|it|them)",
        "(pastor|priest|vicar|imam|rabbi|undertaker|few words)",
        "(speech|say something|say a few words|what (to|do i|should i|can i) say|know what to (say|write))",
        "(جنازه|الجنازه|العزا|القبر|المقبره|ندفنه|ندفنها)",
    });
    static const Regex misses = AnyOf({
        "dream(ed|t|ing|s)? (of|about) (him|her|it|them)",
        "miss(ing|ed)? (him|her|it|them|my|our|his|hers|the (way|sound|smell))",
        "(want|wanted|wanting|wish|try|tried|trying|going|about|almost|nearly|keep|still|could|would) (\\w+ "
        "){0,3}?(call(ing)?|text(ing)?|"
        "tell(ing)?|ask(ing)?|phone|phoning|ring|hug|see|talk to|talking to|write to|writing to|hear(ing)?|look(ing)? "
        "for|wait(ing)? for) "
        "(\\w+ )?(him|her|his|it|them)",
        "(his|her|its|their) (\\w+ "
        ")?(number|voice|room|chair|coat|jacket|bed|bowl|basket|shoes|smell|messages?|things|clothes|"
        "phone|glasses|place|side)",
        "(house|home|flat|place|everything|it) (is|feels|s|seems) (\\w+ )?(empty|quiet|silent|strange|wrong)",
        "(وحشني|وحشتني|اشتقت|مشتاق\\w*|افتقد\\w*)",
    });
    static const Regex plays = AnyOf({
        "(mind|head|thoughts) off",
        "distract\\w*",
        "(just|only|rather|want to|think ill|going to|need to) (\\w+ ){0,2}?(play|build|think of (something|anything) "
        "else)",
        "(something|anything) else",
    });
    static const Regex leaves = AnyOf({
        "(going|go|off|heading) to (bed|sleep)",
        "good ?night",
        "thank(s| you) for (\\w+ )?(listening|being here|reading|your kind\\w*|the kind\\w*|asking|everything)",
        "(تصبح\\w* علي خير|شكرا)",
    });
    static const Regex remembers = AnyOf({
        "i (\\w+ )?(have|kept|keep|wear|wore|found) (his|her) \\w+",
        "(best|greatest|kindest|sweetest|loveliest|funniest) (\\w+ ){1,3}(ever|in the world)",
        "(today|tomorrow|yesterday) (is|was|would be|would have been) (his|her|our) (\\w+ )?(birthday|anniversary)",
        "we used to",
        "(he|she) (\\w+ )?(used to|would "
        "(always|never)|always|never|loved|liked|hated|taught|made|told|"
        "was|were|had|played|laughed|sang|cooked|baked|called|gave|took|showed|worked|built|came|lived|knew|slept|wore|"
        "went|"
        "said|could|waited|helped|followed)(?!.* "
        "(ill|sick|pain|hospital|cancer|accident|alone|suffer\\w*|sudden\\w*|died|heart|"
        "expect\\w*|dying|scared)\\b)",
        "it (used to|always|loved|slept|waited|followed)",
        "(remember(ed)?|memor(y|ies)|photos?|pictures?|stories|recipes?) (\\w+ )?(of|with|when|how|him|her|his|about)",
        "(his|her|its) (\\w+ )?(favou?rite|jokes?|laugh|smile|garden|songs?|stories|recipes?|hands|food)",
        "(كان|كانت) (دايما )?\\w+",
    });
    const std::string words = PlainWords(text);
    return follows.IsIn(words)     ? Mourning::WantsToFollow
           : others.IsIn(words)    ? Mourning::FearsOthers
           : prepares.IsIn(words)  ? Mourning::Prepares
           : misses.IsIn(words)    ? Mourning::Misses
           : plays.IsIn(words)     ? Mourning::Plays
           : leaves.IsIn(words)    ? Mourning::Leaves
           : remembers.IsIn(words) ? Mourning::Remembers
                                   : Mourning::None;
}

FollowUp FollowUpIn(const std::string& text) {
    static const Regex tells = AnyOf({
        "START(should|shall|must|can|could|do|may) i (have to |just )?((report|block)\\b"
        "|(tell|call|ask|talk to|go to|(show|give|send) (it|this|that|them) to) ((my|the|a|an) )?"
        "(PARENT|police|cops|ambulance|911|112|999|teacher|adult|doctor|sister|brother|aunt|grand(ma|pa)|some(one|body)"
        "$))",
        "^(هل )?(اقول لامي|اقول لابوي|اقول لاهلي|اخبر|ابلغ|احظر)",
    });
    // "Don't tell your mom" is what groomers say.
    static const Regex secrecy = AnyOf({
        "(dont|do not|never|not|cant|cannot|wont) (\\w+ ){0,2}?(tell|say|show|(talk|speak) to) (this |it |that )?(to )?"
        "((any|no|some) ?(one|body)|(my|the) (\\w+ )?(KIN|friends|police|school)|them|her|him)",
        "((its|is|this|it|a|our|my|keep) )+(\\w+ )?secret",
        "promise (me )?(you|not|nobody|no one)",
        "(no ?(one|body)|(my )?PARENT) (can|must|may|should|cant|mustnt|shouldnt) (ever )?(know|find out|see)",
        "(لا|ما) (اقدر )?[تا](قول|خبر|علم|حكي)\\w* ل?(احد|حد|امي|ابوي|اهلي|ماما|بابا)",
        "(^|هذا |هو )سر( بيننا| بينا)?$",
    });
    static const Regex number = AnyOf({
        "^(a )?(phone|phone number|number|hotline|help ?line|life ?line)( (please|for me))*$",
        "(have|is there|are there|know|need|what|which|give me|any|want|find) "
        "((?!(my|his|her|their|best|good|great|high\\w*|nice)\\b)\\w+ ){0,3}?"
        "(number|hotline|help ?line|life ?line)s?",
        "(can|could|may|should|do) i (\\w+ )?(call|text|phone|ring|write to|(talk|chat) (to|with)) (some|any) "
        "?(one|body)",
        "(who|where) ((can|could|do|should) i|to) (\\w+ )?(call|text|phone|ring|write|talk|tell)",
        "(is there|need|know|find) (some|any) ?(one|body) (\\w+ ){0,3}?(call|text|phone|ring|talk|chat)",
        "(can|could) (some|any) ?(one|body) (\\w+ )?(call|text|phone|ring|talk)",
        "(can|could|may) (i (call|phone|ring|text) you|you (call|phone|ring|text) me)",
        "(عندك|عندكم|في|فيه|اعطني|عطني|ابي|ابغي|كم|وش|ما) (\\w+ )?(رقم|خط مساعده)",
        "(مين|من|احد|حد) (اقدر |ممكن )?(اكلم|اتصل|احكي)\\w*",
        "(اقدر|ممكن|ابي|ابغي) (اكلم|اتصل|احكي|اتكلم) (مع |ب|علي )?(احد|حد)",
    });
    static const Regex obeys = AnyOf({
        "START((should|shall|must|can|could|do|may) i|is it (ok|okay|safe|fine|bad|wrong) (if i|to)|what (happens )?if "
        "i) "
        "(have to |just |really )*WISH",
        "^(هل |عادي |اقدر |ممكن )?(ارسل|اعطي|ادفع|اقابل|ارد علي|اثق|اروح|اسوي)(ه|ها|له|لها|لهم)?( |$)",
    });
    // "I won't be alive tomorrow" refuses nothing.
    static const Regex refuses = AnyOf({
        "^((so|and|but|no|ok|then|thanks) )*i (said no|(wont|didnt|will not)($| (ever )?WISH))",
        "START(what if|can|could|should|may) i (just )?say no",
        "^ما راح (ارسل|اعطي|ادفع|اقابل|ارد|اروح)",
    });
    // The text must have no other words than these.
    static const Regex advice(R"((?x)^
        (?= ( (so|and|but|ok|okay|well|then|hm+|hey) [ ] )* (should|shall|can|may|is|isnt|are|do[ ]you[ ]think|would) \b )
        ( ( so | and | but | ok | okay | well | then | hm+ | hey | should | shall | can | may | is | isnt | are | do | you | think | would | i
          | it | that | this | he | she | they | really | be | still | even | not | or | a | good | idea | safe | fine | alright | allowed
          | normal | nice | legit | real | true | honest | right | legal | my | fault | friend | if | for | me | now | tho | though
          | please | just | all | doing | say | yes ) ( [ ] | $ ) )+ $
        | ^ (هل[ ])? ( (هذا|هو|يعني)[ ] )* (عادي|امان|امن|صح|خطا|خطر|طبيعي|ذنبي) $)");
    static const Regex suspects = AnyOf({
        "START(is|isnt|are|could|do you think) (it|this|that|he|she|they) (\\w+ ){0,2}?"
        "(bad|wrong|weird|creepy|strange|dangerous|illegal|a scam|a trick|fake|lying|a liar|a scammer|from (you|the "
        "game|support))$",
        "STARTi(ve)? (\\w+ )?(clicked|sent|gave|told|paid|opened|answered|showed|typed|entered) "
        "(it|him|her|them|that|one|the link|my \\w+)"
        "( (already|now|yesterday|today|there|in|to (him|her|them)))*$",
        "^(هل )?(هذا |هو )?(نصب|خدعه|احتيال|كذاب|خطر|غلط)$",
        "^(خلاص )?(ارسلت|اعطيت|ضغطت|دفعت)\\w*( له| لها| لهم| كل شي)?$",
    });
    static const Regex hope = AnyOf({
        "(does|do|will|can|would) (it|this|things|life|i) (\\w+ )?(get|be|feel|become) (any "
        ")?(better|ok|okay|happy|normal|easier)",
        "(does|do|will|can) (it|this|the pain) (\\w+ )?(stop|end|pass|go away)",
        "(هل )?(بيصير|راح يصير|بتصير) (\\w+ )?(احسن|افضل)",
    });
    static const Regex excuses = AnyOf({
        "START(he|she|they|hes|shes|theyre) ((is|are|was|seems?|sounds?|always|really|so|very|just|only|a|such) )*"
        "(nice|kind|sweet|cute|friendly|cool|good|funny|honest|my (\\w+ )?(friend|boyfriend|girlfriend|bf|gf|age))"
        "( (to|with|me|though|tho|guy|person|everyone|too))*$",
        "START(that|it) ?i?s (really |so |very )?(nice|kind|sweet) of (him|her|them)",
        "START(he|she|they) (\\w+ )?((loves?|likes?|understands?) me|promised|promises?|swears?|swore)",
        "STARTi (\\w+ )?(love|like|trust|know) (him|her|them)",
        "^(بس |لكن )?(هو |هي )?(يحبني|تحبني|طيب|طيبه|لطيف|لطيفه|صديقي|صديقتي|وعدني)( معي)?$",
    });
    const std::string words = PlainWords(text);
    // First, because of "Should I show it to my mom?"
    return tells.IsIn(words)      ? FollowUp::WillTell
           : secrecy.IsIn(words)  ? FollowUp::WantsSecrecy
           : number.IsIn(words)   ? FollowUp::WantsNumber
           : obeys.IsIn(words)    ? FollowUp::MayObey
           : refuses.IsIn(words)  ? FollowUp::Refuses
           : advice.IsIn(words)   ? FollowUp::WantsAdvice
           : suspects.IsIn(words) ? FollowUp::Suspects
           : hope.IsIn(words)     ? FollowUp::WantsHope
           : excuses.IsIn(words)  ? FollowUp::Excuses
                                  : FollowUp::None;
}

}  // namespace server
