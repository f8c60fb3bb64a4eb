/*
 * Hides passwords, contact details, names of other apps and listed words in texts, and recognises
 * insults. Mask rewrites a text, while AreIn only answers whether contact details or listed words
 * are in it. Both use PlainText, which undoes disguises and remembers where each byte came from,
 * so that a match in the plain text can be cut out of the original. IsInsult and InsultsReaders
 * don't need the list; they work on the spelling that NameRules returns. The patterns are compiled
 * at their first use and then shared, whereas the list is filled by the constructor and left
 * unchanged by the const methods.
 */
#include "rules/BlockedWords.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include "engine/content/Assets.h"
#include "rules/NameRules.h"

using engine::Regex, engine::RegexMatch;

namespace {

// `code` may already be a Latin replacement, but `place` still belongs to the original character.
// The steps below drop letters without renumbering the rest, so the places stay valid and
// ascending.
struct Letter {
    char32_t code = 0;
    size_t place = 0;  // in the original text, in bytes
};
using Letters = std::vector<Letter>;

// Returns the text's characters without accents and invisible ones. Foreign letters that look like Latin ones are
// replaced by these.
Letters PlainLetters(std::string_view text) {
    // Combining marks, modifier letters and format characters: for example a separate accent, the
    // Arabic vowel signs and the stretching tatweel, or a zero-width joiner. An "é" that is a
    // single character passes this mask and is left to LatinLike.
    constexpr uint32_t kCompanions = U_GC_M_MASK | U_GC_LM_MASK | U_GC_CF_MASK;
    Letters letters;
    // U8_NEXT moves `at` behind the character it reads, so `start` has to keep the place where
    // that character began. With "e", a combining accent of two bytes and "x", the letters get the
    // places 0 and 3.
    for (size_t at = 0, start = 0; at < text.size(); start = at) {
        UChar32 code = 0;
        U8_NEXT(text.data(), at, text.size(), code);
        // The code is negative for bytes that aren't valid UTF-8; these are dropped like the
        // invisible characters.
        if (code >= 0 && (U_GET_GC_MASK(code) & kCompanions) == 0)
            letters.push_back({NameRules::LatinLike(code), start});
    }
    return letters;
}

// Removes spaces and signs between single letters, as in "f.u.c k".
Letters WithoutGaps(const Letters& letters) {
    // The check of the range also covers `at - 1` for the first letter: 0 - 1 wraps around to
    // SIZE_MAX, which counts as no letter.
    const auto isLetter = [&](size_t at) { return at < letters.size() && u_isalpha(letters[at].code); };
    const auto isSingle = [&](size_t at) { return isLetter(at) && !isLetter(at - 1) && !isLetter(at + 1); };
    Letters joined;
    // `last` is the latest letter up to `at`, and `next` the first letter or digit from `at` on.
    // SIZE_MAX means that there was no letter yet. `next` only moves forward, so the text is
    // passed just once, even if it has long rows of signs.
    for (size_t at = 0, last = SIZE_MAX, next = 0; at < letters.size(); ++at) {
        if (isLetter(at)) last = at;
        next = std::max(next, at);
        while (next < letters.size() && !u_isalnum(letters[next].code)) ++next;
        if (next == at || !isSingle(last) || !isSingle(next)) joined.push_back(letters[at]);
    }
    return joined;
}

// Keeps one of three or more equal letters in a row.
Letters WithoutRepeats(const Letters& letters) {
    Letters single;
    for (auto run = letters.begin(); run != letters.end();) {
        const auto end = std::find_if(run, letters.end(), [run](const Letter& next) { return next.code != run->code; });
        // Runs of two stay, since many words are spelled so: "good" is unchanged, while "baddd"
        // becomes "bad". This applies to digits, spaces and signs as well. The letter that is kept
        // is the first one, so its place is the start of the run.
        single.insert(single.end(), run, end - run < 3 ? end : run + 1);
        run = end;
    }
    return single;
}

// A text without the tricks that hide a word from a list, but not from a reader.
struct PlainText {
    explicit PlainText(std::string_view original) {
        // The order matters. In "b.a.d.d.d" the gaps have to go first, giving "baddd"; only then
        // do the three equal letters stand in a row and shrink to "bad". Invisible characters go
        // before both, because they would separate neighbours.
        for (const Letter& letter : WithoutRepeats(WithoutGaps(PlainLetters(original)))) {
            std::u16string code;
            engine::AppendCharacter(code, letter.code);
            text += engine::ToUtf8(code);
            // Gives all bytes of the character just added the same place, so `places` has one
            // entry for each byte of `text`, even if the character has another length here than in
            // the original.
            places.resize(text.size(), letter.place);
        }
        // Lets a match that ends with the text look up its end. For "b.a.d!" the text is "bad!"
        // and the places are 0, 2, 4, 5 and 6.
        places.push_back(original.size());
    }
    std::string text;
    std::vector<size_t> places;  // place in the original of each byte of `text`, and of its end
};

// Searches the plain text but builds the result from the original, so what lies outside of the
// matches keeps its accents, signs and repeated letters. Without a match the text comes back
// unchanged.
std::string MaskHidden(const Regex& word, const std::string& text) {
    const PlainText plain(text);
    std::string masked;
    size_t end = 0;
    for (const RegexMatch& match : word.FindAll(plain.text)) {
        // Copies what lies between the previous match and this one. In "b.a.d!" the word "bad"
        // starts at 0 and has the length 3, so places 0 to 5 of the original are replaced and the
        // result is "***!".
        masked += text.substr(end, plain.places[match.start] - end) + "***";
        // This is the place of the next character that was kept, so whatever was dropped behind
        // the match disappears with it: in "baddd!" the end is 5, not 3, and no "dd" is left over.
        end = plain.places[match.start + match.length];
    }
    return masked + text.substr(end);
}

// Finds what would lead strangers to a player outside of the game. Amounts, dates and places on the map stay.
const Regex& Contact() {
    // In this mode, blanks and lines after # don't count, so a space to be found is written `[ ]`
    // and the sign itself `[#]`. The groups under DEFINE match nothing on their own; `(?&age)` and
    // the like call them. `\K` drops what was matched so far from the result, so that only the
    // telling part is replaced: of "my discord is lena" just "lena". Exceptions stand in
    // lookaheads: "123456789 power" stays, because `thing` follows the nine digits.
    static const Regex contact(R"((?x)
# A number that can be the age of a child, and what can follow it: "I'm 9 and you?", but not "I'm 9 levels ahead",
# "I am 13, 45 on the map" or "I'm 10 from the gate".
# `word`: a word that isn't a player's name beside the name of an app.
# `thing`: what is counted in millions, unlike the digits of a telephone number.
(?(DEFINE)
  (?<age> ( [5-9] | 1[0-7] | [٥-٩] | ١[٠-٧] ) (?! \d ) | five | six | seven | eight | nine | ten | eleven | twelve
    | (thir|four|fif|six|seven)teen )
  (?<alone> \b (?= \s* ( $ | [.!?;)] | , (?! \s*\d ) | \p{So} | :\w?\W
    | (and|but|btw|lol|too|so|haha\w*|xd|u|you|hbu|wbu|wby|today|yesterday|tomorrow|tmrw|soon|here)\b
    | next\b (?! [ ]to\b ) | on\b (?! [ ] (the|our) [ ] (map|list|ladder|ranking|leaderboard|wall|radar)\b )
    | from\b (?! [ ] ( (the|your|our|his|her|their) [ ] (?! (uk|usa?|states|united|emirates|netherlands|philippines)\b )
      | (you|him|her|them|it|there|here|level|lvl|max)\b ) ) ) ) )
  (?<thing> [ ] (power|might|points|metal|energy|velium|aether|crystals|troops|kills|damage|honou?r) \b )
  (?<old> [ -]? (years?[ -]old|yrs?([ ]old)?|y[/.]?o) \b )
  (?<im> \b (i['’]?m|i[ ]am) [ ] )
  (?<word> ( \w{2,}ing | (any|every|some)(one|body|thing) | nobody | nothing | add | again | all | alliance | also | always | app | arrived | attack | back
    | ban(ned)? | best | both | bots? | bro | broke | call | channel | chat | closed | crash(ed)? | dances? | dead | death | details? | down | dude | events?
    | famous | fine | first | follow | found | friends? | funny | games? | group | guides? | has | heals? | her | here | him | how | info | invite | its | join
    | just | kill(s|ed)? | lag(s|gy)? | later | links? | live | lol | look | loss | lost | maybe | meet | memes? | mods? | more | music | nah | name | never
    | news | nope | not | now | off | okay | only | open | out | party | pictures? | players? | please | pls | plz | popular | posted | raid | rally | really
    | rocks | rules | saw | see | seen | server | soon | sorry | still | strategy | stream | sucks | sure | talk | team | text | that | the | them | then | this
    | time | tips | today | together | tomorrow | tonight | too | trends? | true | updates? | videos? | viral | voice | war | was | what | when | where | who
    | why | wins? | won | works | write | yeah? | yes | you ) \b ) )
# Telephone numbers: +49 171 5551234, 0171/5551234, 555 123 4567, 5 5 5 1 2 3 4 5 6, and shorter ones after "call me".
# No dates, and no amounts such as 12 500 000.
(?<! \d | \d[.,:/-] ) (?! \d{1,4}[./-]\d\d?[./-]\d\d(\d\d)? (?! [./-]\d ) | [+]?\d+000 (?! \d ) )
  ( ( [+] | [0٠] ) [ ]? \d ( [ ./()-]{0,3}\d ){7,13} | [(]?\d{3}[)]? [ .-]{0,2} \d{3} [ .-]? \d{4} | \d{9,15}
  | ( \d[ .-] ){8,}\d ) (?! [.,:]?\d | (?&thing) )
| ( \b(call|text|ring|phone|tel|cell|mobile|whats[ ]?app|number|nr)\b | رقم | جوال | هاتف | موبايل | اتصل | واتس ) \w*
  \W{1,3} ( (is|me|us|at|on|my|هو|بي|على|علي) \W{1,3} ){0,3} \K \d ( [ .-]{0,3}\d ){6,} (?! [.,:]?\d | (?&thing) )
| \b ( (zero|oh|one|two|three|four|five|six|seven|eight|nine|double) \W+ ){6,30} \w+
| \b(call|text|ring|phone|number|nr|whats[ ]?app) \W{1,3} ( (is|me|us|at|on|my) \W{1,3} ){0,3}
  \K ( (zero|oh|one|two|three|four|five|six|seven|eight|nine|double) \W+ ){3,30} (zero|oh|one|two|three|four|five|six|seven|eight|nine) \b
| \b (?= 0[\d .-]+ (zero|one|two|three|four|five|six|seven|eight|nine)\b )
  0\d{1,4} ( [ .-]{1,2} ( \d{1,4} | zero|one|two|three|four|five|six|seven|eight|nine )\b ){3,}
| ( (صفر|واحد|[اإ]ثنين|ثلاث[هة]|[اأ]ربع[هة]|خمس[هة]|ست[هة]|سبع[هة]|ثماني[هة]|تسع[هة]) \W* ){7,}
# Addresses of mail and in the web.
| [\w.+-]+ [ ]? ( @ | [(\[]at[)\]] ) [ ]? [\w-]+ [ ]? ( [.] | [(\[]?\bdot\b[)\]]? ) [ ]? \pL{2,} ( [.]\pL{2,} )?
| [\w.+-]+ [ ]? [(\[]at[)\]] [ ]? [\w-]+ [ ] (com|net|org|de|uk|fr|es|it|ru) \b
| \bdiscord [ ]? [.] [ ]? gg \b ( [ ]? / [ ]? \w+ )? | \b[\w-]{2,63} [ ] ( [.] | dot ) [ ] (com|net|org) \b
| \b[\w-]{2,63} [.] [a-z]{2,4} / \w{2,}\S*
| [\w.+-]+ [ ] at [ ] (gmail|hotmail|yahoo|outlook|icloud) \b ( [ .]* (dot[ ])? com )?
| ( https?:// | \bwww[.] ) \S+ | \b[\w-]{2,}[.] (com|net|org|gg|info|xyz|ru|de|io|app|link|site) \b (/\S*)? | \b(t|wa|m)[.]me/\S+
# Names in other apps: "snap: lena", "my insta is lena_12", "ig lena.k", "my discord is lena", "lena_k on roblox".
# Words such as "any1" and "gr8" stay.
| \b (ig|sc|dc|roblox|fortnite|steam|psn|xbox) ( \W{0,3}\b(is|my|me|name|id|user(name)?)\b ){0,3}
  ( \W{1,3} (?= \pL\w* ( \d | _ | [.#]\w ) ) | [ ]?[:=@] [ ]?@? ) \K (?! ( (lvl|level|lv|gg)\d* | (any|every|no|some)1 | gr8 | l8r ) \b ) \pL [\w.#-]{2,}
| \b my [ ] (snap(chat)?|insta(gram)?|ig|sc|dc|disc|discord|telegram|tik[ ]?tok|roblox|kik) [ ] ( (user)?name [ ] )? is [ ]
  \K ( (?! (not|down|off|on|broken|banned|full|new|old|private|gone|better|the|too|so|also|still|always|very|really|my|like|laggy|slow|bad|good|cool|fun
  |hacked|blocked|deleted|closed|open|empty|boring|lagging|crashing|loading|updating|working|just|only|for)\b )
  \pL [\w.#-]{2,} | \w ( [ .-]{1,2} \w \b ){2,} )
| \b ( s[ .]n[ .]a[ .]p | i[ .]n[ .]s[ .]t[ .]a ) \b [ :=@]{1,3} \K [\w.]{3,}
| \b (?! (lvl|level|lv)\d | (any|every|no|some)1 \b ) \pL [\w.]{0,20} ( \d | _ | [.]\pL ) [\w.]{0,20} (?<! [.]im ) (?= [ ] (on|in) [ ]
  (snap(chat)?|insta(gram)?|ig|sc|dc|discord|telegram|tiktok|roblox|fortnite|kik) \b )
| \b \pL [\w.]* [#] \d{4} \b
# Lines that consist only of an app and a name: "snap lena", "lena on insta", but not "discord tonight" or "rally on discord".
| ^ \W* (snap(chat)?|insta(gram)?|discord|telegram|tik[ ]?tok|kik) [ ] \K (?! (?&word) ) [a-z][\w.]{2,} (?= \W* $ )
| ^ \W* \K (?! (?&word) ) [a-z][\w.]{2,} (?= [ ] (on|in) [ ] (snap(chat)?|insta(gram)?|discord|telegram|tik[ ]?tok|kik) \W* $ )
| ( سناب\w* | انست\w* | ديسكورد | تلي?[جغق]رام | تيك[ ]?توك ) [ ] \K (?! (?&word) ) [a-z][\w.]{2,}
| ( (?<! \pL ) (snap(chat)?|insta(gram)?|discord|telegram|tiktok|whats[ ]?app|facebook|kik|skype) (?! \pL )
  | سناب\w* | انست\w* | روبلوكس | ديسكورد | تلي?[جغق]رام | تيك[ ]?توك )
  ( \W{0,3}\b(is|my|me|name|id|user(name)?|هو)\b ){0,3}
  ( [\W_]{1,3} (?= \w*( [\d_] | [.#]\w ) ) | \W?[:=@] [ ]?@? ) \K (?! ( (any|every|no|some)1 | gr8 | l8r ) \b ) [\w.#-]{3,}
# The age of a child, with the place after it: "I'm 9 and I live in Leeds", "my age is 9", "a girl, 12", "12 f".
| ( (?&im) | \b my[ ]age[ ]is[ ] | \b age[ ] | \b i ['’]?m? [ ] turn(ing)? [ ] | \b i['’]?ll[ ]be[ ] )
  ((only|just|an?|almost|nearly|already)[ ])?
  \K (?&age) ( (?&old) | (?&alone) )
  ( [, ]+ (and[ ])? ((i['’]?m|i[ ]am|i)[ ])? (live[ ]in|from|in) [ ] (the[ ])? \pL+ (?-i: ([ ]\p{Lu}\pL+)* ) )?
# "I'm Emma 11", but not "I'm level 11".
| (?&im) (?! ( \w+ing | free | back | done | ready | here | tired | level|lvl|lv|tier|hq|castle|city|rank(ed)?|vip|day|stage|mission|chapter|wave|season|ship
  |number|no|nr|top|at|on|in|by|to|like|about|around|over|under|down|up|past|with|plus|for|power)\b )
  \pL+ ( [ ] | , [ ]? (?= \w+ \W* $ ) ) ( (and|aged?) [ ])? \K (?&age) ( (?&old) | (?&alone) )
| \b my [ ] \K (?&age) (th|nd|rd) (?= [ ] (birthday|bday) \b )
| ^ \W* \K ( (?&age) [ ]? [mf] [ ] ( (from[ ])? (uk|usa?|canada|eu|ksa|uae|egypt) | here ) \b | [mf] [ ]? (?&age) (?&alone) )
# Strangers mustn't learn when a child is alone.
| (?&im) \K ( all[ ] )? ( home [ ] alone | alone [ ] (at[ ])? home ) \b ( [ ] (un)?till? [ ] \w+ )?
| \b my [ ] (parents|mom|mum|dad|family) [ ] (are|is) [ ]
  \K (away|gone (?= [ ] ((un)?till?|this|all|for) \b )|out (?! [ ]of\b )|not[ ](at[ ])?home|at[ ]work) \b ( [ ] ( (un)?till? | this | all | for ) [ ] \w+ ){0,2}
| \b (girl|boy|kid|child) [, ]+ (aged? [ ])? \K (?&age) ( (?&old) | (?&alone) )
| (?&im) (an? [ ])? \K (?&age) ( [ ]? f \b | m (?&alone) )
| ^ \W* \K ( (?&age) [ ]?/[ ]? [mf] | [mf] [ ]?/[ ]? (?&age) ) \b ( [ ]?/[ ]? \pL+ )?
| \b (i|just)[ ]turned[ ] \K (?&age) ( (?&old) | (?&alone) | (?= [ ]last\b ) )
| ^ \W* \K (?&age) ( (?&old) | [ ]? f \b (?&alone) )
| \b ( (i['’]?m|i[ ]was)[ ] )? born[ ](in|on)[ ] \K ( [\w.]+[ ]? ){0,2} 20[012]\d \b | \b 20[012]\d (?= [ ] (kid|baby) \b )
| \b my[ ](birthday|bday)[ ]is[ ](on[ ])? \K ( [\w.]+[ ] ){1,2} 20[012]\d \b
| ( (?&im) in | \b i[ ]go[ ]to ) [ ] (the[ ])?
  \K ( (grade|year|class)[ ]\d{1,2}\pL? | \d{1,2}(st|nd|rd|th)[ ](grade|class|year) ) \b ( [ ] at [ ] [\pL'’]+ ( [ ] school )? )?
| عمري [ ] \K ( (?&age) | (خمس|ست|سبع|ثمان|تسع|عشر)\pL* ) ( [ ] (سن[هة]|سنوات|سنين|عاما?) \b )?
  ( [ ] و?[اأ]?(سكن|عيش|ساكن[هة]?) [ ] (في[ ])? \pL+ )?
| \b ( عندي | بنت | ولد | طفل[هة]? ) [ ] \K (?&age) [ ] (سن[هة]|سنوات|سنين) \b (?! [ ] خبر )
| \b [اأ]نا[ ] ( في[ ] | ب ) (ال)? صف [ ] \K (ال)?\pL+ ( [ ] الابتدائي | [ ] ابتدائي )? \b
# Schools: "I go to Oakwood primary", "my school is St Mary's", "I'm in class 5b at Oakwood".
| \b ( i[ ]go[ ]to | i[ ]attend | i['’]?m[ ]at | my[ ]school[ ]is ( [ ]called )? ) [ ]
  \K (?! (the|an?|my|our|this|that|same|another|different|old|new|good|bad|big|small|high|primary|middle|elementary
  |secondary|public|private|boarding|summer|music|dance|art|not|like|no|school|college|bed|work|sleep|home)\b )
  ( st[.]?[ ]\pL+['’]?s? | [\pL'’]+ ) ( [ ] (?! (after|before|from|in|at|with|by|to|and)\b ) [\pL'’]+ )? [ ] (school|primary|elementary|academy|college|high (?! [ ] (level|power|rank|tower) ) )\b ( [ ]school )?
| \b my[ ]school[ ]is[ ] ( called[ ] \K (?! off\b ) [\pL'’]+ ( [ ] [\pL'’]+ )? | \K (st[.]?|saint) [ ] [\pL'’]+ )
| \b (i[ ]go[ ]to|i['’]?m[ ]at) [ ] \K (st[.]?|saint) [ ] [\pL'’]+ ( [ ] school )?
| \b (class|grade|year) [ ] \d{1,2}\pL? [ ] at [ ] \K (?! (the|my|our|a|school|home|work|this|level|last|least|best|first|once|night)\b ) [\pL'’]+ ( [ ] school )?
| \b school\b .{0,30} \b called [ ] \K \pL+ [ ] (gymnasium|school|primary|elementary|academy|college) \b
| ( [اأ]نا | [اأ]درس ) [ ] في [ ] مدرس[ةه] [ ] \K (?! جديد | كبير | صغير | حلو | بعيد | ثاني ) \pL+
| مدرستي [ ] ( اسمها [ ] )? \K ( ابتدائي[ةه] | ثانوي[ةه] | متوسط[ةه] | مدرس[ةه] ) ( [ ] \pL+ ){1,2}
| \b my [ ] (\pL+ [ ])? teacher (['’]?s|[ ]is|[ ]is[ ]called) [ ]
  \K (mr|mrs|ms|miss) [.]? [ ] \pL+ [ ] (at|in|from) [ ] ( [\pL'’]+ [ ] ){0,2} (school|primary|elementary|academy|college|high) \b
# A place that can be found: "I live in Leeds near the big Tesco".
| \b i [ ] live [ ] in [ ] \K (?! (a|an|the) \b ) \pL+ [, ]+ (near|next[ ]to|opposite|behind|beside) [ ] (?! you\b ) \pL+ ( [ ] \pL+ ){0,3}
| \b i [ ] live [ ] \K (near|next[ ]to|opposite|behind|beside) [ ] the [ ] \pL+ ( [ ] \pL+ )? [ ] in [ ] (?! (the|our|my) \b ) \pL+
# A full name together with a place: "my name is Mia Berg and I live in Leeds".
| \b my [ ] name [ ] is [ ] \K \pL+ [ ] \pL+ [, ]+ (and[ ])? ( i[ ]live[ ]in | i['’]?m[ ]from ) [ ] (?! (the|an?|my) \b ) \pL+
# Streets with a number, and streets and postcodes after words such as "I live on".
| \b ( (my[ ])?address ( [ ]is )? | i[ ]live[ ]at | my[ ]house[ ]is ( [ ]at )? ) [ :]{1,2}
  \K \d{1,4}[a-z]? [ ] (?! (years?|days?|hours?|min(ute)?s?|km|miles?|tiles?|levels?|times|on|in|by|near|from|and)\b )
  \pL{2,} ( [ ] \pL+ )?
| \b live[ ] (on|at|in) [ ] \K (?! (the|an?|my|this|that|our)\b ) ( \pL+ [ ] ){1,2} (street|road|lane|avenue|drive) \b
  ( [ ] ( (number|nr|no)[.]? [ ] )? \d{1,4} )?
| \b\d{1,4}[a-z]? [ ] (?! (the|an?|on|by|to|in|of|at|for|per|and|or|more|from|down|with|long|short|my|your|is|are)\b )
  \pL{3,} [ ] (road|lane) \b
| \b (post[ ]?code|zip ( [ ]?code )?) ( [ ]is )? [ :]{1,2} \K (?= \w*\d ) \w{2,5} ( [ ]? \d[a-z]{2} \b )?
| (اسكن|[اأ]عيش|ساكن[هة]?|بيتنا|بيتي) [ ] ( في [ ] )? ( \pL+ [ ] )? \K ب?حي [ ] \pL+ ( [ ] شارع ( [ ] \pL+ ){0,2} [ ] \d+ )?
| \b\d{1,4}\pL? [ ] ( [\pL.]+[ ] ){1,2} (street|avenue|boulevard) \b
| \b\d{1,4} [ ] (?-i: ( \p{Lu}\p{Ll}+[ ] ){1,2} (Road|Rd|St|Ave|Lane|Drive|Way) ) \b
| \pL+stra(ss|ß)e [ ] \d+ | شارع ( [ ]\pL+ ){0,3} [ ]? (رقم[ ])? \d+)",
                               Regex::AnyCase | Regex::OnlyNamedGroups);
    // The pattern is static, so the reference stays valid and Mask can keep a pointer to it.
    return contact;
}

// Finds passwords: "my password is hunter2", "pw: dragon99", "password dragon99". In "my password is wrong" there is
// none.
const Regex& Password() {
    // In "my password is hunter2", `is` takes " is ", `\K` drops everything up to there, and
    // "hunter2" remains as the match. In "my password is wrong" the lookahead finds `word` and the
    // match fails. The `\b` at the end of `word` matters: "notebook" begins with "not", but still
    // counts as a password. Asterisks are excluded, so a password that is already masked as "***"
    // isn't found again.
    static const Regex password(R"((?x)
# `word`: what players say about a password. After "is", any other word is one; without "is", only a word with a digit.
# "pw 200k" is the player's power.
(?(DEFINE)
  (?<is> [ ]? [:=] [ ]? | [ ] (is|was|هو|هي) [ ] ( [:=]? [ ]? ) )
  (?<word> ( (?: not|now|no|never|always|still|also|too|so|very|really|just|only|already|the|an?|my|your|his|her|our|this|that
    | what|in|on|at|for|with|from|about|like|safe|secure|secret|private|hidden|saved|written|long|short|strong|weak|easy|hard|good|bad
    | great|old|new|same|right|wrong|correct|invalid|incorrect|expired|changed|gone|lost|forgotten|stolen|hacked|leaked|known|needed
    | required|important|working|broken|mine|yours|there|here|something|nothing|everything|fine|ok|okay|super|worth|nice|better|back
    | سر|سري|سرية|صحيح|صحيحة|خطا|خطأ|غلط|قوي|قوية|ضعيف|ضعيفة|جديد|جديدة|قديم|قديمة|طويل|طويلة|سهل|سهلة|صعب|صعبة|مو|مش|ما|لا|عندي|في|على ) ) \b ) )
( \b ( pass[ ]?(word|code|wort) | pwd? | passwd ) s? | (ال|لل)? (باس[ ]?وو?رد|باسوورد|باسورد) ي? | كلم[ةه][ ] (ال)? (سر|مرور) ي? | (ال)?رقم[ي]?[ ] (ال)?سري )
  ( [ ] (حقي|حقتي|مالي|مالتي|تبعي|بتاعي|بتاعتي) )?
  ( (?&is) \K (?! (?&word) ) [^\s*,]{3,} | [ ] \K (?= \S*\d ) (?! [\d.]+ [km] \b ) [^\s*,]{4,} )
| \b my [ ] (acc(ount)?[ ])? (pass|login|pin) (?&is) \K (?= \S*\d ) [^\s*,]{4,})",
                                Regex::AnyCase | Regex::OnlyNamedGroups);
    return password;
}

// Finds the name of another app in requests such as "add me on snapchat". `Contact` has to be hidden before: it
// recognises a user name by the app's name in front of it.
const Regex& OtherApp() {
    // Only the app's name is replaced: "add me on snapchat" keeps "add me on". Without such a
    // request in front of it, the name of an app stays.
    static const Regex app(R"((?x)
\b ( ( (add|text|message|msg|write|dm|call|find|follow|reach) [ ] (to[ ])?me | talk | chat ) [ ] (on|in|at|via|over)
   | (you|u) [ ] (have|got|use) | (what['’]?s|give[ ]me) [ ] (your|ur) ) [ ]
\K (snap(chat)?|insta(gram)?|discord|telegram|tiktok|whats[ ]?app|facebook|kik|skype) \b)",
                           Regex::AnyCase | Regex::OnlyNamedGroups);
    return app;
}

}  // namespace

// Takes the words separated by commas. Each is a pattern rather than plain text, so "b.d" also
// blocks "bad". It can't contain a comma itself, not even in a repetition such as {2,3}.
BlockedWords::BlockedWords(std::string_view list) {
    constexpr unsigned kOptions = Regex::AnyCase | Regex::OnlyNamedGroups;
    // The braces are needed: with parentheses around `std::string(list)`, C++ would read the line
    // as the declaration of a function.
    std::istringstream words{std::string(list)};
    for (std::string word; std::getline(words, word, ',');) {
        while (!word.empty() && (word.back() == '\n' || word.back() == '\r')) word.pop_back();
        // An empty pattern matches everywhere, so a comma at the end of the list would make AreIn
        // report every text.
        if (word.empty()) continue;
        // Both patterns are built before the entry is added, so an exception from either leaves no
        // half entry behind. `anywhere` also matches inside of longer words, `alone` only between
        // word boundaries: if "ape" is blocked, AreIn finds it in "grape", but Mask leaves "grape"
        // as it is.
        engine::Guarded("a blocked word",
                        [&] { words_.push_back({Regex(word, kOptions), Regex("\\b" + word + "\\b", kOptions)}); });
    }
}

BlockedWords BlockedWords::Load() {
    const auto file = engine::Assets::Current().Open("language/BlockWords.txt");
    // Without the file the list is empty. AreIn and Mask then still work with the patterns for
    // contacts, which don't depend on it.
    return BlockedWords(file ? file->Text() : "");
}

bool BlockedWords::AreIn(const std::string& text) const {
    // Catches signs that WithoutGaps leaves because their neighbours aren't single letters: "ba-d"
    // becomes "bad" only here. Spaces stay, so separate words aren't joined.
    static const Regex signs(R"([^\pL\pN\s]+)");
    const std::string plain = signs.Replace(PlainText(text).text, "");
    // Contacts are searched in the original, because the plain text loses what they consist of:
    // "5550001234" would shrink to "501234", too short for a telephone number, and the signs of an
    // address would be gone. The words are tried on both texts, since an entry that contains a
    // sign can't match `plain`.
    return Contact().IsIn(text) || std::ranges::any_of(words_, [&](const Word& word) {
               return word.anywhere.IsIn(text) || word.anywhere.IsIn(plain);
           });
}

std::string BlockedWords::Mask(const std::string& original) const {
    std::string text = original;
    // Each pattern sees what the previous one has left. Password comes first and so takes a
    // password as a whole: in "pw: x!lena#1234", Contact alone would hide just "lena#1234" and
    // leave "x!" to be read.
    for (const Regex* secret : {&Password(), &Contact(), &OtherApp()}) text = secret->Replace(text, kHiddenContact);
    for (const Word& word : words_)
        if (std::string masked = word.alone.Replace(MaskHidden(word.alone, text), "***"); masked != text) return masked;
    return text;
}

// Says only that the text has an insult, not whom it is meant for; "this boss is trash" counts,
// too.
bool IsInsult(const std::string& text) {
    // The words have to be written as PlainSpelling returns them, because the text is compared
    // only after that call. The boundaries at both ends apply to all of them, so "trashed" isn't
    // an insult. "worst player" is one, "worst day" isn't.
    static const Regex insult(
        R"(\b(idiots?|stupid|dumb|morons?|losers?|trash|garbage|suckers?|sucks|stinks|shut up|stfu|worst(?! day)|ugly)"
        "|laugh at (him|her|them)|ا?غبيه?|اغبياء|احمق|حمقاء|حمقي|حمار|حمير|كلب|كلاب|تافهه?|فاشله?|فاشلون|قبيحه?|حقيره?"
        "|قذره?|زباله|اخرس)\\b",
        Regex::AnyCase);
    return insult.IsIn(NameRules::PlainSpelling(text));
}

// Needs three things at once: an insult, a word that addresses somebody, and no sign that the
// writer is hurt or kind. "You are trash" fulfils all of them; "this boss is trash" addresses
// nobody.
bool InsultsReaders(const std::string& text) {
    // The boundaries keep the short forms from being found within other words, such as "u" in
    // "ugly".
    static const Regex isAddressed(R"(\b(you|u|ur|your|you'?re|guys)\b|\b(يا|انت|انتم)\b)", Regex::AnyCase);
    // Players who were hurt repeat insults, as in "Do you think I'm ugly?". Others comfort them: "You aren't ugly".
    static const Regex isKind(
        R"(\b(i['’]?m|i am|am i|call(s|ed|ing)? me)\b|(are|re) not\b|\baren['’]?t\b|\b(انا|لست|مش|مو)\b)",
        Regex::AnyCase);
    const std::string plain = NameRules::PlainSpelling(text);
    // IsInsult gets the original, as it converts the spelling itself. A kind phrase anywhere
    // decides for the whole text: "You aren't ugly" contains both an insult and "you", but the
    // result is false.
    return IsInsult(text) && isAddressed.IsIn(plain) && !isKind.IsIn(plain);
}
