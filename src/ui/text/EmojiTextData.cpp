/*
 * Describes one tag of a text: Parse splits its parameters and yields the characters that stand in
 * for it, along with the names and sizes of what is shown there. A picture is replaced by a run of
 * wide spaces that keeps room among the letters, a link by coloured text. The remaining methods
 * use the result to find the prefab and the sprite and to place the picture.
 */
#include "ui/text/EmojiTextData.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenObjectPool.h"

// Names end up in prefab and icon paths, so one with a slash or a dot makes the tag unreadable.
static bool IsPlainPictureName(std::string_view name) {
    return !name.empty() &&
           std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

std::optional<EmojiTextData> EmojiTextData::Parse(std::string_view param, int size, const Text& meText) {
    constexpr float ICON_SCALE = 1, EMOJI_SCALE = 1.5f, BUTTON_SCALE = 2;
    std::array<std::string, 3> parts;
    // Missing parts stay empty and whatever follows a third comma is dropped. For example, 1,smile
    // has an empty atlas and is refused by Picture.
    for (std::string& part : parts) {
        const size_t comma = std::min(param.find(','), param.size());
        part = param.substr(0, comma);
        param.remove_prefix(std::min(comma + 1, param.size()));
    }
    using enum EmojiTextType;
    const auto& [kind, id, detail] = parts;
    const Vector2 square(static_cast<float>(size));
    if (kind == "1") return Picture(ImageIcon, id, detail, square * ICON_SCALE, size, meText);
    if (kind == "2") return Picture(AnimationEmoji, id, AssetManager::Atlas_Emoji, square * EMOJI_SCALE, size, meText);
    if (kind == "3")
        return Picture(ButtonInText, id, AssetManager::Atlas_Emoji, square * Vector2(BUTTON_SCALE, 1), size, meText);
    if (kind != "4") return {};
    EmojiTextData link;
    link.Id = id;
    link.Size = size;
    link.PopulateText = fmt::format("<color=#{}>{}</color>", detail, id);
    // The length is in UTF-16 units and includes the colour markup.
    link.Length = static_cast<int>(ToUtf16(link.PopulateText).size());
    return link;
}

std::optional<EmojiTextData> EmojiTextData::Picture(EmojiTextType type, std::string_view id, std::string_view atlas,
                                                    Vector2 area, int size, const Text& meText) {
    constexpr char16_t emSpace = u'\u2001';
    constexpr float kLargest = 8;  // largest width and height of a picture, as a multiple of the letters' size
    if (!IsPlainPictureName(id) || !IsPlainPictureName(atlas)) return {};
    // A negative size counts as 0 here, which keeps the upper bound from falling below the lower
    // one.
    area = glm::clamp(area, Vector2(0), Vector2(kLargest * static_cast<float>(std::max(size, 0))));
    // At least 1, because the width is divided by it.
    const auto sizeEmpty = static_cast<float>(std::max(meText.AdvanceOf(emSpace), 1));
    EmojiTextData picture;
    picture.Type = type;
    picture.Id = id;
    picture.Atlas = atlas;
    picture.Size = size;
    picture.Width = area.x;
    picture.Height = area.y;
    // Rounded up so that the spaces aren't narrower than the picture: at size 20 a moving emoji is
    // 30 wide, and with spaces of 20 it takes 2.
    picture.Length = static_cast<int>(std::ceil(area.x / sizeEmpty));
    picture.PopulateText = ToUtf8(std::u16string(picture.Length, emSpace));
    return picture;
}

std::string EmojiTextData::GetIconPath() const {
    if (Type == EmojiTextType::ButtonInText) return fmt::format("Emoji/Button/{0}", Id);
    if (Type == EmojiTextType::ImageIcon) return Id;
    OvrenDebug::LogError(fmt::format("找不到类型:{}", static_cast<int>(Type)));
    return "";
}

std::string EmojiTextData::GetPrefabPath() const {
    switch (Type) {
        case EmojiTextType::ImageIcon: return "EmojiImage";
        case EmojiTextType::AnimationEmoji: return fmt::format("EmojiFace_{0}", Id);
        case EmojiTextType::ButtonInText: return "EmojiButton";
        case EmojiTextType::Hyperlink: return "EmojiDummyImage";
    }
    return "";
}

Handle<Image> EmojiTextData::GetPrefab(SceneObject& parent) const {
    // An emoji without an animation of its own is shown as a picture that sways.
    const bool onlySways =
        Type == EmojiTextType::AnimationEmoji && !AssetManager::Instance()->LoadPrefab(GetPrefabPath());
    return OvrenObjectPool::Spawn<Image>(onlySways ? "EmojiFace" : GetPrefabPath(), AssetManager::NewPrefab_Path,
                                         &parent);
}

Ref<Sprite> EmojiTextData::GetSprite() const {
    const bool isInAtlas = Type == EmojiTextType::ImageIcon || Type == EmojiTextType::AnimationEmoji;
    return isInAtlas ? AssetManager::Instance()->LoadSpriteFromAtlas(Id, Atlas) : nullptr;
}

void EmojiTextData::SetStartPosition(float x, float y, float z) {
    // Lowers the picture by half of its height beyond the letters' size, plus 2: a height of 30 at
    // size 20 gives y - 7.
    StartPosition = {x, y - ((Height - static_cast<float>(Size)) * 0.5f + 2), z};
}

void EmojiTextData::AddBound(float x, float y, float z, float w) { _boundList.emplace_back(x, y, z, w); }
