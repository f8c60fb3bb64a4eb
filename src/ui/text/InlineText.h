#pragma once
#include "engine/input/PointerEvent.h"
#include "engine/text/Text.h"
#include "ui/text/EmojiTextData.h"

// A text with pictures and links among its letters. Classes with a markup of their own derive from it: they read
// the text and write what is shown.
class InlineText : public Text, public PointerHandler {
public:
    Signal<std::string> OnHrefClick;  // with the value of the link
    // Where it is set, it finds the pictures by their names, in place of the atlases.
    static inline Delegate<Ref<Sprite>(const std::string& name)> funLoadSprite;

    void HrefInfosIndexAdjust(int imgIndex);  // links that begin after this vertex move back by two characters

    void MeshChanged() override;
    void BuildMesh(UIMesh& mesh) override;
    bool HandlesPress() const override { return !links_.empty(); }
    void OnPointerClick(const PointerEvent& event) override;

protected:
    virtual void Read(std::string_view text) = 0;
    virtual void Tapped(const EmojiTextData& tag);              // a link or a button
    virtual bool MakesRoomForPictures() const { return true; }  // its lines move apart for high ones

    void Write(std::string_view text);  // emoji become pictures
    void WritePicture(std::string_view name, std::string_view atlas, Vector2 size);
    void WriteTag(EmojiTextData tag);  // a tapped button tells its name, as a link does
    int TagSize() const { return GetFontSize() - 2; }
    int Written() const { return static_cast<int>(writing_.size()); }
    void AddLink(std::string_view value, int first);  // it ends where the text now ends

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
    int readSize_ = 0;  // of the font
    std::u16string writing_;
    std::vector<EmojiTextData> pictures_, links_;
    std::vector<View> views_;  // one for each picture; the pool has those that were needed before
};
