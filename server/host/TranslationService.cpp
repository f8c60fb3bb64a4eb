#include "server/host/TranslationService.h"

#include "engine/data/Json.h"
#include "server/host/Phrases.h"

namespace server {

namespace {

// Returns the player's name if the text is this phrase of a bot with the name in its gap.
std::optional<std::string> NameIn(const std::string& text, const std::string& phrase) {
    const size_t gap = phrase.find(kNameGap), after = phrase.size() - gap - kNameGap.size();
    if (gap == phrase.npos || text.size() <= gap + after || !text.starts_with(phrase.substr(0, gap)) ||
        !text.ends_with(phrase.substr(phrase.size() - after)))
        return {};
    return text.substr(gap, text.size() - gap - after);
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
