/*
 * Turns typed text into letters and inline pictures: emoji are first rewritten as tags, then Read
 * writes the text between the tags and hands each tag to EmojiTextData::Parse.
 */
#include "ui/text/EmojiInUguiText.h"

#include "core/OvrenDebug.h"
#include "ui/text/EmojiInUguiManager.h"
#include "ui/text/EmojiTextData.h"

BIND(EmojiInUguiText)

void EmojiInUguiText::Read(std::string_view typed) {
    const std::string filtered = EmojiInUguiManager::FilterEmoji(typed);
    std::string_view text = filtered;
    static constexpr std::string_view kStart = "<b=";
    while (!text.empty()) {
        const size_t tag = std::min(text.find(kStart), text.size()), end = text.find('>', tag);
        Write(text.substr(0, tag));
        if (tag == text.size()) return;
        const bool isRead = end != std::string_view::npos && ReadTag(text.substr(tag + 3, end - tag - 3));
        // Of a tag that can't be read only the opening is written, and reading goes on right
        // behind it. The rest so appears as typed and may still contain a readable tag.
        if (!isRead) Write(kStart);
        text.remove_prefix(isRead ? end + 1 : tag + kStart.size());
    }
}

bool EmojiInUguiText::ReadTag(std::string_view parameters) {
    const auto tag = EmojiTextData::Parse(parameters, TagSize(), *this);
    if (tag) WriteTag(*tag);
    return bool(tag);
}

void EmojiInUguiText::Tapped(const EmojiTextData& tag) {
    OvrenDebug::LogError(tag.UseQuad() ? "OnClick:" + tag.Id : "OnHyperlinkClick:" + tag.PopulateText);
    InlineText::Tapped(tag);
}
