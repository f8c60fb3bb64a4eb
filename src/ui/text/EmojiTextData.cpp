#include "ui/text/EmojiTextData.h"

#include "content/AssetManager.h"

std::optional<EmojiTextData> EmojiTextData::Parse(std::string_view param, int size) {
    constexpr float EMOJI_SCALE = 1.5f, BUTTON_SCALE = 2;
    std::array<std::string, 3> parts;
    for (std::string& part : parts) {
        const size_t comma = std::min(param.find(','), param.size());
        part = param.substr(0, comma);
        param.remove_prefix(std::min(comma + 1, param.size()));
    }
    using enum EmojiTextType;
    const auto& [kind, id, detail] = parts;
    const auto side = static_cast<float>(size);
    if (kind == "1") return EmojiTextData{ImageIcon, id, detail, side, side};
    if (kind == "2")
        return EmojiTextData{AnimationEmoji, id, AssetManager::Atlas_Emoji, side * EMOJI_SCALE, side * EMOJI_SCALE};
    if (kind == "3") return EmojiTextData{ButtonInText, id, AssetManager::Atlas_Emoji, side * BUTTON_SCALE, side};
    if (kind == "4")
        return EmojiTextData{
            .Type = Hyperlink, .Id = id, .PopulateText = fmt::format("<color=#{}>{}</color>", detail, id)};
    return {};
}
