#pragma once
#include "engine/input/PointerEvent.h"
#include "engine/text/Text.h"

namespace engine {
class Image;
class Sprite;
}  // namespace engine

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
    virtual bool MakesRoomForPictures() const { return true; }  // its lines move apart for high ones

    void Write(std::string_view text);  // emoji become pictures
    // Players write these texts too, so a picture has at most a few times the size of the letters, and only
    // plain names choose one.
    enum class Look { Still, Moving, Button };  // a tapped button tells its name, as a link does
    void WritePicture(std::string_view name, std::string_view atlas, Vector2 size, Look look = Look::Still);
    int Written() const { return static_cast<int>(writing_.size()); }
    void AddLink(std::string_view value, int first);  // it ends where the text now ends

    const std::string& ShownText() const override { return shown_; }

private:
    struct Picture {
        int first, last;
        Vector2 size;
        std::string name, atlas;
        Look look;
    };
    struct View {  // shows one of them
        std::string templateName;
        Handle<Image> image;
    };
    struct Link {
        int first, last;
        std::string value;
    };

    void PlacePictures();
    Handle<Image> ImageFor(size_t index);
    static Ref<Sprite> SpriteOf(const Picture& picture);

    std::string read_, shown_;
    int readSize_ = 0;  // of the font
    std::u16string writing_;
    std::vector<Picture> pictures_;
    std::vector<Link> links_;
    std::vector<View> views_;  // one for each picture; the pool has those that were needed before
};
