#pragma once
#include "ui/text/EmojiTextData.h"

// A text that contains pictures and links. Derived classes have their own markup: they read the text, and write the
// shown text.
class InlineText : public Text, public PointerHandler {
public:
    Signal<std::string> OnHrefClick;  // called with the value of a tapped link
    // If set, this function loads the pictures by name. Otherwise they come from the atlases.
    static inline Delegate<Ref<Sprite>(const std::string& name)> funLoadSprite;

    // Moves the beginning of each link behind the vertex `imgIndex` back by two characters. The game doesn't call this.
    void HrefInfosIndexAdjust(int imgIndex);

    void MeshChanged() override;
    void BuildMesh(UIMesh& mesh) override;
    bool HandlesPress() const override { return !links_.empty(); }
    void OnPointerClick(const PointerEvent& event) override;

protected:
    virtual void Read(std::string_view text) = 0;
    // Handles a tap on a link or a button: sends its value to the listeners.
    virtual void Tapped(const EmojiTextData& tag);
    // Returns whether the lines are moved apart for high pictures.
    virtual bool MakesRoomForPictures() const { return true; }

    void Write(std::string_view text);  // adds this text to the shown one, with pictures in place of emoji
    void WritePicture(std::string_view name, std::string_view atlas, Vector2 size);
    void WriteTag(EmojiTextData tag);  // adds a picture, a button or a link
    int TagSize() const { return GetFontSize() - 2; }
    int Written() const { return static_cast<int>(writing_.size()); }
    void AddLink(std::string_view value, int first);  // makes a link of the shown text from the position `first` on

    const std::string& ShownText() const override { return shown_; }

private:
    struct View {  // the image that draws one of the text's pictures
        std::string templateName;
        Handle<Image> image;
    };

    void PlacePictures();
    void Locate(EmojiTextData& tag);
    Handle<Image> ImageFor(size_t index);
    static Ref<Sprite> SpriteOf(const EmojiTextData& picture);

    std::string read_, shown_;
    int readSize_ = 0;  // font size for which the tags in `read_` were read
    std::u16string writing_;
    std::vector<EmojiTextData> pictures_, links_;
    std::vector<View> views_;  // images of the pictures, one for each; unneeded images return to the pool
};
