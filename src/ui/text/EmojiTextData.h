#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/canvas/Image.h"

namespace engine {
class Text;
}

enum class EmojiTextType : int32_t { ImageIcon = 1, AnimationEmoji = 2, ButtonInText = 3, Hyperlink = 4 };

// A picture or a link among the letters of a text: what stands for it there, and where that has landed.
class EmojiTextData {
public:
    // Of a tag <b=…>: "1,id,atlas", "2,id", "3,id" or "4,text,colour". Nothing for anything else.
    static std::optional<EmojiTextData> Parse(std::string_view param, int size, const Text& meText);
    // Players write these texts too, so a picture has at most a few times the size of the letters, and only plain
    // names choose one.
    static std::optional<EmojiTextData> Picture(EmojiTextType type, std::string_view id, std::string_view atlas,
                                                Vector2 area, int size, const Text& meText);

    bool UseQuad() const { return Type != EmojiTextType::Hyperlink; }  // it is a picture
    std::string GetIconPath() const;
    std::string GetPrefabPath() const;
    Handle<Image> GetPrefab(SceneObject& parent) const;  // all texts share these views through the pool
    Ref<Sprite> GetSprite() const;                       // of what is no button

    // ---- In the text that is shown, in UTF-16 units
    void SetStartIndex(int index) { _startIndex = index; }
    int GetStartIndex() const { return _startIndex; }
    int GetEndIndex() const { return _startIndex + Length; }

    // ---- Once that is laid out, in its own space
    void SetValid(bool valid) { Valid = valid; }
    void SetStartPosition(float x, float y, float z);   // the foot of its first placeholder
    void AddBound(float x, float y, float z, float w);  // a line of a link, from its lower left to its upper right
    void ClearBound() { _boundList.clear(); }
    const std::vector<Vector4>& boundList() const { return _boundList; }

    EmojiTextType Type = EmojiTextType::Hyperlink;
    std::string Id, Atlas;  // a link's id is what it tells when it is tapped
    int Size = 0;           // of the letters
    float Width = 0, Height = 0;
    std::string PopulateText;  // in place of the tag
    int Length = 0;
    bool Valid = false;        // it is not cut off
    Vector3 StartPosition{0};  // the picture's lower left corner

private:
    int _startIndex = 0;
    std::vector<Vector4> _boundList;
};
