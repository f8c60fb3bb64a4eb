#include "social/chat/ChatStripText.h"

#include "ui/text/KeepEnd.h"

BIND(ChatStripText)

// Always cuts the end of a message, even if it runs in the other direction than the game's language. The name at its
// beginning stays visible.
void ChatStripText::SetText(std::string text) {
    shown_.clear();
    for (const auto message : std::views::split(text, '\n'))
        shown_ += (shown_.empty() ? "" : "\n") + BeginningOf({message.begin(), message.end()});
    Text::SetText(std::move(text));
}

std::string ChatStripText::BeginningOf(const std::string& message) const {
    engine::TextSettings settings = SettingsFor({Owner().Parent()->Rect()->Width(), 0});
    settings.bestFit = false;
    const std::u16string whole = engine::ToUtf16(message);
    const auto fitting = [&] {
        const engine::TextLayout layout(message, settings);
        return layout.Lines().size() > 1 ? static_cast<size_t>(layout.Lines()[1].first) : whole.size();
    };
    if (fitting() == whole.size()) return message;
    settings.extent.x -= 1.2f * static_cast<float>(settings.fontSize);  // room for the ellipsis
    return KeepEnd(engine::ToUtf8(whole.substr(0, fitting())) + "…");
}
