/*
 * Sets pictures into a text by writing filler characters as wide as the picture and laying an
 * Image over them. MeshChanged reads the text again when it or the font size has changed; Write,
 * WritePicture and AddLink add to writing_, pictures_ and links_. The latter two hold ranges of
 * the written text, which Cover turns into rectangles for placing pictures and finding the link
 * under a click.
 */
#include "ui/InlineText.h"

#include "content/AssetManager.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/text/Unicode.h"
#include "ui/EmojiInUguiManager.h"

namespace {

constexpr char16_t kFiller = u'\u2001';
constexpr float kLargestPicture = 8;  // times the size of the letters
constexpr size_t kMostPictures = 100;

// Letters, digits, "_" and "-" pass; an empty name or one such as "a/b" does not. The parameter is
// unsigned because isalnum must not get a negative value.
bool IsPlainName(std::string_view name) {
    return !name.empty() &&
           std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

}  // namespace

void InlineText::MeshChanged() {
    if (read_ != GetText() || readSize_ != GetFontSize()) {
        read_ = GetText();
        readSize_ = GetFontSize();
        pictures_.clear();
        links_.clear();
        Read(read_);
        // The exchange also empties writing_, so that the next reading starts from nothing.
        shown_ = ToUtf8(std::exchange(writing_, {}));
        float highest = static_cast<float>(readSize_);
        for (const Picture& picture : pictures_) highest = std::max(highest, picture.size.y);
        // Half of the extra height goes into the spacing: letters of 20 with a picture of 40 give
        // 1.5, and without larger pictures it is 1.
        SetLineSpacing(highest / static_cast<float>(std::max(readSize_, 1)) * 0.5f + 0.5f);
    }
    Text::MeshChanged();
}

void InlineText::Write(std::string_view text) {
    const std::u16string units = ToUtf16(text);
    const auto& emoji = EmojiInUguiManager::Instance();
    const float size = static_cast<float>(GetFontSize());
    for (size_t at = 0; at < units.size();) {
        const std::u16string_view key = emoji.KeyAt(units, at);
        if (key.empty())
            writing_ += units[at++];
        else
            WritePicture(emoji.IsEmojiValue(key), AssetManager::Atlas_Emoji, Vector2(size));
        // After an ordinary character the key is empty and this adds nothing, since that branch
        // has already moved on.
        at += key.size();
    }
}

void InlineText::WritePicture(std::string_view name, std::string_view atlas, Vector2 size) {
    // A refused picture leaves no trace in the text, not even filler.
    if (pictures_.size() == kMostPictures || !IsPlainName(name) || !IsPlainName(atlas)) return;
    size = glm::clamp(size, Vector2(0), Vector2(kLargestPicture * static_cast<float>(GetFontSize())));
    const int first = Written();
    const auto advance = static_cast<float>(std::max(AdvanceOf(kFiller), 1));
    // Rounded up so that the picture fits: a width of 50 with an advance of 20 takes three
    // fillers.
    writing_.append(static_cast<size_t>(std::ceil(size.x / advance)), kFiller);
    pictures_.push_back({first, Written(), size, std::string(name), std::string(atlas)});
}

void InlineText::AddLink(std::string_view value, int first) {
    links_.push_back({first, Written(), std::string(value)});
}

void InlineText::BuildMesh(UIMesh& mesh) {
    Text::BuildMesh(mesh);
    // Images left from an earlier text count too, as PlacePictures has to hide them.
    if (!pictures_.empty() || !images_.empty()) CallAfter(0, &InlineText::PlacePictures);
}

void InlineText::PlacePictures() {
    // Images are kept and used again. Those beyond the last picture get no room and are switched
    // off.
    for (size_t i = 0; i < std::max(pictures_.size(), images_.size()); ++i) {
        const Handle<Image> image = ImageFor(i);
        const auto room = i < pictures_.size() ? Cover(pictures_[i].first, pictures_[i].last) : std::vector<Rect>();
        image->Owner().SetActive(!room.empty());
        if (room.empty()) continue;
        image->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(pictures_[i].name, pictures_[i].atlas));
        const auto rect = image->GetComponent<UIRect>();
        const Vector2 pivot = GetComponent<UIRect>()->Pivot();
        rect->SetAnchors(pivot, pivot);
        rect->SetSize(pictures_[i].size);
        // If the filler is broken over several lines, the picture goes to its first part.
        rect->SetAnchoredPosition(room[0].Center());
    }
}

Handle<Image> InlineText::ImageFor(size_t index) {
    // Adds one image at most, so the indexes must be asked for in order, as PlacePictures does.
    if (index == images_.size()) {
        images_.push_back(SceneObject::Create("picture", &Owner())->AddComponent<Image>());
        images_.back()->SetCatchesTouches(false);
    }
    return images_[index];
}

// A link that runs over several lines has a rectangle for each. The first link that contains the
// point wins, and its value is copied, so it outlives links_ if the handler changes the text.
void InlineText::OnPointerClick(const PointerEvent& event) {
    const auto point = GetComponent<UIRect>()->ScreenToLocal(event.position);
    if (!point) return;
    for (const Link& link : links_)
        for (const Rect& line : Cover(link.first, link.last))
            if (line.Contains(*point)) return OnHrefClick(std::string(link.value));
}
