#include "ui/LocalizationMgr.h"

namespace {

std::map<std::string, std::string, std::less<>>& Texts() {
    static std::map<std::string, std::string, std::less<>> texts;
    return texts;
}

}  // namespace

void LocalizationMgr::SetText(const std::string& key, std::string text) { Texts()[key] = std::move(text); }

std::string LocalizationMgr::GetTextForKey(std::string_view key, const Values& parameters) {
    const auto found = Texts().find(key);
    if (found == Texts().end()) return std::string(key);
    std::string text = found->second;
    for (size_t i = 0; i < parameters.size(); ++i) {
        const std::string hole = fmt::format("{{{}}}", i), filling = parameters[i].ToText();
        for (size_t at = text.find(hole); at != std::string::npos; at = text.find(hole, at + filling.size()))
            text.replace(at, hole.size(), filling);
    }
    return text;
}
