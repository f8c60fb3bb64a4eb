#pragma once
#include <optional>
#include <string>

enum class EmojiTextType : int32_t { ImageIcon = 1, AnimationEmoji = 2, ButtonInText = 3, Hyperlink = 4 };

// What a tag <b=…> of a rich text says. InlineText makes room for it, and puts it in its place.
struct EmojiTextData {
    // "1,id,atlas", "2,id", "3,id" or "4,text,colour", among letters of this size. Nothing for anything else.
    static std::optional<EmojiTextData> Parse(std::string_view param, int size);
    bool UseQuad() const { return Type != EmojiTextType::Hyperlink; }  // it is a picture

    EmojiTextType Type = EmojiTextType::ImageIcon;
    std::string Id, Atlas;
    float Width = 0, Height = 0;
    std::string PopulateText;  // of a link
};
