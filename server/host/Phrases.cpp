#include "server/host/Phrases.h"

#include <regex>

#include "engine/content/Assets.h"
#include "engine/content/TextAsset.h"
#include "gds/LanguageSet.h"

namespace server {

static Phrases ReadPhrases(std::string_view language) {
    static const std::regex newLine(R"(\\n)");
    Phrases phrases;
    std::istringstream lines(
        std::string(AsText(Assets::Current().Open(fmt::format("language/lang_{}.txt", language)).value().bytes)));
    for (std::string line; std::getline(lines, line);)
        if (const size_t bar = line.find('|'); bar != line.npos)
            phrases[line.substr(0, bar)] = std::regex_replace(line.substr(bar + 1), newLine, "\n");
    return phrases;
}

const Phrases& PhrasesOf(bool isArabic) {
    static const Phrases english = ReadPhrases("en"), arabic = ReadPhrases("ar");
    return isArabic ? arabic : english;
}

std::string WithName(std::string phrase, const std::string& name) {
    for (size_t gap = 0; (gap = phrase.find(kNameGap, gap)) != phrase.npos; gap += name.size())
        phrase.replace(gap, kNameGap.size(), name);
    return phrase;
}

std::string PhraseFor(const std::string& key, bool isArabic) { return PhrasesOf(isArabic).at(key); }

// Most Arabic letters begin with the byte D8 or D9.
bool HasArabicLetters(std::string_view text) { return text.find_first_of("\xD8\xD9") != text.npos; }

bool IsArabic(int32_t language) {
    const auto row = LanguageSetManager::Instance()->GetDataByID(language);
    return row && row->GetCode() == "ar";
}

}  // namespace server
