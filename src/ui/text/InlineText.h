#pragma once
#include "engine/input/PointerEvent.h"
#include "engine/text/Text.h"
#include "ui/text/EmojiTextData.h"

// A text that contains pictures and links. Derived classes have their own markup: they read the text, and write the
// shown text.
class InlineText : public Text, public PointerHandler {
public:
    Signal<std::string> OnHrefClick;  // gets the value of the link
    // If set, it loads the pictures by their names instead of the atlases.
    static inline Delegate<Ref<Sprite>(const std::string& name)> funLoadSprite;

    void HrefInfosIndexAdjust(int imgIndex);  // moves links that begin after this vertex back by two characters

    void MeshChanged() override;
    void BuildMesh(UIMesh& mesh) override;
    bool HandlesPress() const override { return !links_.empty(); }
    void OnPointerClick(const PointerEvent& event) override;

protected:
    virtual void Read(std::string_view text) = 0;
    virtual void Tapped(const EmojiTextData& tag);              // for a link or a button
    virtual bool MakesRoomForPictures() const { return true; }  // moves lines apart for high pictures

    void Write(std::string_view text);  // replaces emoji by pictures
    void WritePicture(std::string_view name, std::string_view atlas, Vector2 size);
    void WriteTag(EmojiTextData tag);  // a tapped button sends its name, as a link does
    int TagSize() const { return GetFontSize() - 2; }
    int Written() const { return static_cast<int>(writing_.size()); }
    void AddLink(std::string_view value, int first);  // from `first` to the end of the written text

    const std::string& ShownText() const override { return shown_; }

private:
    struct View {  // shows a picture
        std::string templateName;
        Handle<Image> image;
    };

    void PlacePictures();
    void Locate(EmojiTextData& tag);
    Handle<Image> ImageFor(size_t index);
    static Ref<Sprite> SpriteOf(const EmojiTextData& picture);

    std::string read_, shown_;
    int readSize_ = 0;  // font size when the text was read
    std::u16string writing_;
    std::vector<EmojiTextData> pictures_, links_;
    std::vector<View> views_;  // one for each picture; views that are no longer needed return to the pool
};
