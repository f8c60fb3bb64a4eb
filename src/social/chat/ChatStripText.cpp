#include "social/chat/ChatStripText.h"

#include "ui/text/KeepEnd.h"

BIND(ChatStripText)

// Always cuts the end of a message, even if it runs in the other direction than the game's language. The name at its
// beginning stays visible.
void ChatStripText::SetText(std::string text) {
    constexpr size_t kLines = 3;
    shown_.clear();
    const auto older = static_cast<size_t>(std::ranges::count(text, '\n'));
    size_t place = 0;
    for (const auto message : std::views::split(text, '\n')) {
        const size_t lines = place++ < older ? 1 : std::max(kLines, older + 1) - older;
        shown_ += (shown_.empty() ? "" : "\n") + BeginningOf({message.begin(), message.end()}, lines);
    }
    Text::SetText(std::move(text));
}

std::string ChatStripText::BeginningOf(const std::string& message, size_t lines) const {
    engine::TextSettings settings = SettingsFor({Owner().Parent()->Rect()->Width(), 0});
    settings.bestFit = false;
    const std::u16string whole = engine::ToUtf16(message);
    const auto fitting = [&] {
        const engine::TextLayout layout(message, settings);
        return layout.Lines().size() > 1 ? static_cast<size_t>(layout.Lines()[1].first) : whole.size();
    };
    const size_t first = fitting();
    if (first == whole.size()) return message;
    if (lines > 1)
        return engine::ToUtf8(whole.substr(0, first)) + "\n" +
               BeginningOf(engine::ToUtf8(whole.substr(first)), lines - 1);
    settings.extent.x -= 1.2f * static_cast<float>(settings.fontSize);  // room for the ellipsis
    return KeepEnd(engine::ToUtf8(whole.substr(0, fitting())) + "…");
}
