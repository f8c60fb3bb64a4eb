/*
 * Fits a text of several messages, separated by line breaks, into three lines. SetText walks from
 * the last message back to the first and spends the free lines, while BeginningOf wraps one
 * message to the width of the parent and cuts it if needed.
 */
#include "social/chat/ChatStripText.h"

#include "ui/text/KeepEnd.h"

BIND(ChatStripText)

// Always cuts the end of a message, even if it runs in the other direction than the game's language. The name at its
// beginning stays visible.
void ChatStripText::SetText(std::string text) {
    std::ptrdiff_t free = 3;
    shown_.clear();
    for (size_t end = text.size(); free > 0;) {
        const size_t before = end == 0 ? std::string::npos : text.rfind('\n', end - 1);
        const size_t begin = before == std::string::npos ? 0 : before + 1;
        const std::string message = text.substr(begin, end - begin), beginning = BeginningOf(message, free);
        std::string whole = beginning;
        std::erase(whole, '\n');
        // If the newest message takes two lines, one is left. An older message that needs two
        // comes back cut, differs from the original and ends the loop. The added line breaks are
        // erased first, or every wrapped message would seem cut.
        if (!shown_.empty() && whole != message) break;
        free -= 1 + std::ranges::count(beginning, '\n');
        shown_ = beginning + (shown_.empty() ? "" : "\n") + shown_;
        if (begin == 0) break;
        end = before;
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
