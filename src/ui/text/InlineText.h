#pragma once
#include "engine/input/PointerEvent.h"
#include "engine/text/Text.h"

namespace engine {
class Image;
}

// A text with pictures and links among its letters. Classes with a markup of their own derive from it: they read
// the text and write what is shown.
class InlineText : public Text, public PointerHandler {
public:
    Signal<std::string> OnHrefClick;  // with the value of the link

    void MeshChanged() override;
    void BuildMesh(UIMesh& mesh) override;
    bool HandlesPress() const override { return !links_.empty(); }
    void OnPointerClick(const PointerEvent& event) override;

protected:
    virtual void Read(std::string_view text) = 0;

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
        Look look = Look::Still;
        Handle<Image> image;
    };
    struct Link {
        int first, last;
        std::string value;
    };

    void PlacePictures();
    Handle<Image> ImageFor(size_t index);
    Handle<Image> MakeImage(size_t index, Look look);

    std::string read_, shown_;
    int readSize_ = 0;  // of the font
    std::u16string writing_;
    std::vector<Picture> pictures_;
    std::vector<Link> links_;
    std::vector<View> views_;  // one for each picture, and those that were needed before
};
