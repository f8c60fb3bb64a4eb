#include "rules/BlockedWords.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include "engine/content/Assets.h"
#include "rules/NameRules.h"

using engine::Regex, engine::RegexMatch;

namespace {

struct Letter {
    char32_t code = 0;
    size_t place = 0;  // in the original text, in bytes
};
using Letters = std::vector<Letter>;

// Returns the text's characters without accents and invisible ones. Foreign letters that look like Latin ones are
// replaced by these.
Letters PlainLetters(std::string_view text) {
    constexpr uint32_t kCompanions = U_GC_M_MASK | U_GC_LM_MASK | U_GC_CF_MASK;
    Letters letters;
    for (size_t at = 0, start = 0; at < text.size(); start = at) {
        UChar32 code = 0;
        U8_NEXT(text.data(), at, text.size(), code);
        if (code >= 0 && (U_GET_GC_MASK(code) & kCompanions) == 0)
            letters.push_back({NameRules::LatinLike(code), start});
    }
    return letters;
}

// Removes spaces and signs between single letters, as in "f.u.c k".
Letters WithoutGaps(const Letters& letters) {
    const auto isLetter = [&](size_t at) { return at < letters.size() && u_isalpha(letters[at].code); };
    const auto isSingle = [&](size_t at) { return isLetter(at) && !isLetter(at - 1) && !isLetter(at + 1); };
    Letters joined;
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
        single.insert(single.end(), run, end - run < 3 ? end : run + 1);
        run = end;
    }
    return single;
}

// A text without the tricks that hide a word from a list, but not from a reader.
struct PlainText {
    explicit PlainText(std::string_view original) {
        for (const Letter& letter : WithoutRepeats(WithoutGaps(PlainLetters(original)))) {
            std::u16string code;
            engine::AppendCharacter(code, letter.code);
            text += engine::ToUtf8(code);
            places.resize(text.size(), letter.place);
        }
        places.push_back(original.size());
    }
    std::string text;
    std::vector<size_t> places;  // place in the original of each byte of `text`, and of its end
};

std::string MaskHidden(const Regex& word, const std::string& text) {
    const PlainText plain(text);
    std::string masked;
    size_t end = 0;
    for (const RegexMatch& match : word.FindAll(plain.text)) {
        masked += text.substr(end, plain.places[match.start] - end) + "***";
        end = plain.places[match.start + match.length];
    }
    return masked + text.substr(end);
}

}  // namespace

BlockedWords::BlockedWords(std::string_view list) {
    constexpr unsigned kOptions = Regex::AnyCase | Regex::OnlyNamedGroups;
    std::istringstream words{std::string(list)};
    for (std::string word; std::getline(words, word, ',');) {
        while (!word.empty() && (word.back() == '\n' || word.back() == '\r')) word.pop_back();
        if (word.empty()) continue;
        engine::Guarded("a blocked word",
                        [&] { words_.push_back({Regex(word, kOptions), Regex("\\b" + word + "\\b", kOptions)}); });
    }
}

BlockedWords BlockedWords::Load() {
    const auto file = engine::Assets::Current().Open("language/BlockWords.txt");
    return BlockedWords(file ? file->Text() : "");
}

bool BlockedWords::AreIn(const std::string& text) const {
    static const Regex signs(R"([^\pL\pN\s]+)");
    const std::string plain = signs.Replace(PlainText(text).text, "");
    return std::ranges::any_of(words_,
                               [&](const Word& word) { return word.anywhere.IsIn(text) || word.anywhere.IsIn(plain); });
}

std::string BlockedWords::Mask(const std::string& text) const {
    for (const Word& word : words_)
        if (std::string masked = MaskHidden(word.alone, word.alone.Replace(text, "***")); masked != text) return masked;
    return text;
}

bool IsInsult(const std::string& text) {
    static const Regex insult(
        R"(\b(idiots?|stupid|dumb|morons?|losers?|trash|garbage|suckers?|sucks|stinks|shut up|stfu|worst|ugly)"
        "|laugh at (him|her|them)|ا?غبيه?|اغبياء|احمق|حمقاء|حمقي|حمار|حمير|كلب|كلاب|تافهه?|فاشله?|فاشلون|قبيحه?|حقيره?"
        "|قذره?|زباله|اخرس)\\b",
        Regex::AnyCase);
    return insult.IsIn(NameRules::PlainSpelling(text));
}

bool InsultsReaders(const std::string& text) {
    static const Regex isAddressed(R"(\b(you|u|ur|your|you'?re|guys)\b|\b(يا|انت|انتم)\b)", Regex::AnyCase);
    // Players who were hurt repeat insults, as in "Do you think I'm ugly?". Others comfort them: "You aren't ugly".
    static const Regex isKind(
        R"(\b(i['’]?m|i am|am i|call(s|ed|ing)? me)\b|(are|re) not\b|\baren['’]?t\b|\b(انا|لست|مش|مو)\b)",
        Regex::AnyCase);
    const std::string plain = NameRules::PlainSpelling(text);
    return IsInsult(text) && isAddressed.IsIn(plain) && !isKind.IsIn(plain);
}
