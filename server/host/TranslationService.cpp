#include "server/host/TranslationService.h"

#include "engine/data/Json.h"
#include "engine/data/Regex.h"
#include "server/host/Phrases.h"

namespace server {

namespace {

// Returns the name if the text is this phrase of a bot with the name of a player, of several players or of an alliance
// in its gaps. Otherwise, "hi {0}" would be found in "hi can someone help me", and half of that line translated.
std::optional<std::string> NameIn(const std::string& text, const std::string& phrase) {
    // Only the names of alliances can have blanks, and that of new players before its number. Alliances are named in
    // long phrases.
    static const engine::Regex ofPlayers(R"(^\S+( \d+)?(, \S+( \d+)?)*$)");
    const size_t gap = phrase.find(kNameGap);
    if (gap == phrase.npos || text.compare(0, gap, phrase, 0, gap) != 0) return {};
    const size_t around = WithName(phrase, "").size(), gaps = (phrase.size() - around) / kNameGap.size();
    if (text.size() <= around) return {};
    const std::string name = text.substr(gap, (text.size() - around) / gaps);
    if (WithName(phrase, name) != text) return {};
    return ofPlayers.IsIn(name) || name.size() < around ? std::optional(name) : std::nullopt;
}

// Returns the translation of a text of the game, or an empty text if there is none.
std::string Translated(const std::string& text, bool intoArabic) {
    const Phrases& to = PhrasesOf(intoArabic);
    for (const auto& [key, phrase] : PhrasesOf(!intoArabic)) {
        const auto name = key.starts_with("Chat.") ? NameIn(text, phrase) : std::nullopt;
        if (name || phrase == text) return to.contains(key) ? WithName(to.at(key), name.value_or("")) : "";
    }
    return "";
}

}  // namespace

std::optional<std::string> AnswerAsTranslator(const WebRequest& request) {
    // The client first reads a key from the service's start page.
    if (request.path == "/") return "<html><script>var settings = {tkk:'1.0',};</script>Karnvelde</html>";
    if (request.path != "/translate_a/single" || !request.query.contains("q") || !request.query.contains("tl"))
        return {};
    const std::string& text = request.query.at("q");
    Json segments = Json::Array();
    segments.Add(Json::List{Translated(text, request.query.at("tl") == "ar"), text});
    return Json(Json::List{segments, nullptr, "auto"}).ToText();
}

}  // namespace server
