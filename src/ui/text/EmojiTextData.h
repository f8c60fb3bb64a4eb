#pragma once

enum class EmojiTextType : int32_t { ImageIcon = 1, AnimationEmoji = 2, ButtonInText = 3, Hyperlink = 4 };

// A picture or a link within a text: its placeholder in the text, and the placeholder's position on the screen.
class EmojiTextData {
public:
    // Reads the value of a tag <b=…>: "1,id,atlas", "2,id", "3,id" or "4,text,colour". Returns nothing for any other
    // value.
    static std::optional<EmojiTextData> Parse(std::string_view param, int size, const Text& meText);
    // Returns the data of a picture tag. Returns nothing if the name of the picture or atlas contains anything but
    // letters, digits, "_" and "-". Players can write such tags, too, so the picture's size is limited to a few times
    // that of the letters.
    static std::optional<EmojiTextData> Picture(EmojiTextType type, std::string_view id, std::string_view atlas,
                                                Vector2 area, int size, const Text& meText);

    // Returns whether the tag is a picture or a button, which take room in the text, and not a link.
    bool UseQuad() const { return Type != EmojiTextType::Hyperlink; }
    std::string GetIconPath() const;
    std::string GetPrefabPath() const;
    Handle<Image> GetPrefab(SceneObject& parent) const;  // takes an image from the pool that all texts share
    Ref<Sprite> GetSprite() const;                       // the picture's sprite; nothing for buttons and links

    // ---- Positions in the shown text, in UTF-16 units
    void SetStartIndex(int index) { _startIndex = index; }
    int GetStartIndex() const { return _startIndex; }
    int GetEndIndex() const { return _startIndex + Length; }

    // ---- Positions in the text's own space, after it has been laid out
    void SetValid(bool valid) { Valid = valid; }
    // Calculates the picture's position from the lower left corner of its first placeholder character.
    void SetStartPosition(float x, float y, float z);
    // Adds the area that a link takes in one line: its lower left and upper right corner.
    void AddBound(float x, float y, float z, float w);
    void ClearBound() { _boundList.clear(); }
    const std::vector<Vector4>& boundList() const { return _boundList; }

    EmojiTextType Type = EmojiTextType::Hyperlink;
    // Id: name of the picture, or the value that a tapped link sends; Atlas: the atlas with the picture.
    std::string Id, Atlas;
    int Size = 0;  // font size of the surrounding text
    float Width = 0, Height = 0;
    std::string PopulateText;  // text that stands in place of the tag in the shown text
    int Length = 0;
    bool Valid = false;        // whether the tag's place is visible and not cut off
    Vector3 StartPosition{0};  // the picture's lower left corner

private:
    int _startIndex = 0;
    std::vector<Vector4> _boundList;
};
