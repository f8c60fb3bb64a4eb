#include "ui/text/InlineText.h"

#include "content/AssetManager.h"
#include "core/OvrenObjectPool.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/content/Template.h"
#include "engine/controls/Button.h"
#include "engine/text/Unicode.h"
#include "ui/text/EmojiInUguiManager.h"

namespace {

constexpr char16_t kFiller = u'\u2001';
constexpr float kLargestPicture = 8;  // times the size of the letters
constexpr size_t kMostPictures = 100;
constexpr const char* kButtons = "Emoji/Button/";  // their pictures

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
        shown_ = ToUtf8(std::exchange(writing_, {}));
        float highest = static_cast<float>(readSize_);
        for (const Picture& picture : pictures_) highest = std::max(highest, picture.size.y);
        if (MakesRoomForPictures()) SetLineSpacing(highest / static_cast<float>(std::max(readSize_, 1)) * 0.5f + 0.5f);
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
        at += key.size();
    }
}

void InlineText::WritePicture(std::string_view name, std::string_view atlas, Vector2 size, Look look) {
    if (pictures_.size() == kMostPictures || !IsPlainName(name) || !IsPlainName(atlas)) return;
    size = glm::clamp(size, Vector2(0), Vector2(kLargestPicture * static_cast<float>(GetFontSize())));
    const int first = Written();
    const auto advance = static_cast<float>(std::max(AdvanceOf(kFiller), 1));
    writing_.append(static_cast<size_t>(std::ceil(size.x / advance)), kFiller);
    pictures_.push_back({first, Written(), size, std::string(name), std::string(atlas), look});
}

void InlineText::AddLink(std::string_view value, int first) {
    links_.push_back({first, Written(), std::string(value)});
}

void InlineText::BuildMesh(UIMesh& mesh) {
    Text::BuildMesh(mesh);
    if (!pictures_.empty() || !views_.empty()) CallAfter(0, &InlineText::PlacePictures);
}

void InlineText::PlacePictures() {
    for (size_t i = pictures_.size(); i < views_.size(); ++i) OvrenObjectPool::Recycle(views_[i].image);
    views_.resize(pictures_.size());
    for (size_t i = 0; i < pictures_.size(); ++i) {
        const Picture& picture = pictures_[i];
        const auto room = Cover(picture.first, picture.last);
        const Handle<Image> image = ImageFor(i);
        image->Owner().SetActive(!room.empty());
        if (room.empty()) continue;
        image->SetSprite(SpriteOf(picture));
        const auto rect = image->GetComponent<UIRect>();
        const Vector2 pivot = GetComponent<UIRect>()->Pivot();
        rect->SetAnchors(pivot, pivot);
        rect->SetSize(picture.size);
        rect->SetAnchoredPosition(room[0].Center());
    }
}

Ref<Sprite> InlineText::SpriteOf(const Picture& picture) {
    if (funLoadSprite) return funLoadSprite(picture.name);
    AssetManager& assets = *AssetManager::Instance();
    return picture.look == Look::Button ? assets.LoadSprite(picture.name, kButtons)
                                        : assets.LoadSpriteFromAtlas(picture.name, picture.atlas);
}

// All texts share their views through the pool.
Handle<Image> InlineText::ImageFor(size_t index) {
    const Picture& picture = pictures_[index];
    std::string name = picture.look == Look::Button ? "EmojiButton" : "EmojiImage";
    if (picture.look == Look::Moving) {  // one that has no motion of its own sways
        name = "EmojiFace_" + picture.name;
        if (!AssetManager::Instance()->LoadPrefab(name)) name = "EmojiFace";
    }
    View& view = views_[index];
    if (view.image && view.templateName == name) return view.image;

    OvrenObjectPool::Recycle(view.image);
    view = {name, OvrenObjectPool::Spawn<Image>(name, AssetManager::NewPrefab_Path, &Owner())};
    view.image->Owner().SetSiblingIndex(static_cast<int>(index));
    if (const auto button = view.image->GetComponent<Button>()) {
        button->onClick.Clear();
        button->onClick.Add(this, [this, index] { OnHrefClick(std::string(pictures_.at(index).name)); });
    }
    return view.image;
}

void InlineText::HrefInfosIndexAdjust(int imgIndex) {
    for (Link& link : links_)
        if (link.first * 4 > imgIndex) link = {link.first - 2, link.last - 2, link.value};
}

void InlineText::OnPointerClick(const PointerEvent& event) {
    const auto point = GetComponent<UIRect>()->ScreenToLocal(event.position);
    if (!point) return;
    for (const Link& link : links_)
        for (const Rect& line : Cover(link.first, link.last))
            if (line.Contains(*point)) return OnHrefClick(std::string(link.value));
}
