#include "ui/text/EmojiInUguiText.h"

#include "content/AssetManager.h"
#include "ui/text/EmojiInUguiManager.h"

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
        if (!isRead) Write(kStart);
        text.remove_prefix(isRead ? end + 1 : tag + kStart.size());
    }
}

bool EmojiInUguiText::ReadTag(std::string_view parameters) {
    std::array<std::string_view, 3> parts;  // the kind first
    for (std::string_view& part : parts) {
        const size_t comma = std::min(parameters.find(','), parameters.size());
        part = parameters.substr(0, comma);
        parameters.remove_prefix(std::min(comma + 1, parameters.size()));
    }
    const auto& [kind, id, detail] = parts;
    const float size = static_cast<float>(GetFontSize() - 2);
    const int first = Written();
    if (kind == "1") return WritePicture(id, detail, Vector2(size)), true;
    if (kind == "2") return WritePicture(id, AssetManager::Atlas_Emoji, Vector2(size * 1.5f), Look::Moving), true;
    if (kind == "3") return WritePicture(id, AssetManager::Atlas_Emoji, {size * 2, size}, Look::Button), true;
    if (kind != "4") return false;
    Write(fmt::format("<color=#{}>{}</color>", detail, id));
    AddLink(id, first);
    return true;
}
