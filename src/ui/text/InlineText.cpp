/*
 * Turns marked-up text into a shown text with placeholders and lays pooled images over these. When
 * the text or font size changes, MeshChanged lets the derived class's Read fill the shown text and
 * the lists of pictures and links, whose start indices count UTF-16 units of that text. Building
 * the mesh then schedules PlacePictures, which finds the placeholders and moves the images there.
 * Links are located only when a tap arrives.
 */
#include "ui/text/InlineText.h"

#include "content/AssetManager.h"
#include "core/OvrenObjectPool.h"
#include "ui/text/EmojiInUguiManager.h"

void InlineText::MeshChanged() {
    if (read_ != GetText() || readSize_ != GetFontSize()) {
        read_ = GetText();
        readSize_ = GetFontSize();
        pictures_.clear();
        links_.clear();
        Read(read_);
        // Emptying the buffer makes the next reading count its positions from 0 again.
        shown_ = ToUtf8(std::exchange(writing_, {}));
        float highest = static_cast<float>(readSize_);
        for (const EmojiTextData& picture : pictures_) highest = std::max(highest, picture.Height);
        // At font size 20, a picture 40 high gives a spacing of 1.5; without higher pictures it
        // stays 1.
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

void InlineText::WritePicture(std::string_view name, std::string_view atlas, Vector2 size) {
    if (auto picture = EmojiTextData::Picture(EmojiTextType::ImageIcon, name, atlas, size, TagSize(), *this))
        WriteTag(std::move(*picture));
}

void InlineText::WriteTag(EmojiTextData tag) {
    constexpr size_t kMaxPictures = 100;
    // Beyond the limit a picture is dropped together with its placeholder. Links don't count.
    if (tag.UseQuad() && pictures_.size() == kMaxPictures) return;
    // The index must be taken before the placeholder is added, as it marks the placeholder's
    // beginning.
    tag.SetStartIndex(Written());
    writing_ += ToUtf16(tag.PopulateText);
    (tag.UseQuad() ? pictures_ : links_).push_back(std::move(tag));
}

void InlineText::AddLink(std::string_view value, int first) {
    EmojiTextData& link = links_.emplace_back();
    link.Id = value;
    link.SetStartIndex(first);
    link.Length = Written() - first;
}

void InlineText::BuildMesh(UIMesh& mesh) {
    Text::BuildMesh(mesh);
    // Leftover images also need this call, or they would stay after the last picture has gone from
    // the text.
    if (!pictures_.empty() || !views_.empty()) CallAfter(0, &InlineText::PlacePictures);
}

void InlineText::PlacePictures() {
    for (size_t i = pictures_.size(); i < views_.size(); ++i) OvrenObjectPool::Recycle(views_[i].image);
    views_.resize(pictures_.size());
    for (size_t i = 0; i < pictures_.size(); ++i) {
        EmojiTextData& picture = pictures_[i];
        Locate(picture);
        const Handle<Image> image = ImageFor(i);
        image->Owner().SetActive(picture.Valid);
        if (!picture.Valid) continue;
        image->SetSprite(SpriteOf(picture));
        const auto rect = image->GetComponent<UIRect>();
        const Vector2 pivot = GetComponent<UIRect>()->Pivot(), size(picture.Width, picture.Height);
        // Anchors at the text's own pivot make the image's position count from there. Half the
        // size leads from the picture's lower left corner to its centre.
        rect->SetAnchors(pivot, pivot);
        rect->SetSize(size);
        rect->SetAnchoredPosition(Vector2(picture.StartPosition) + size / 2.0f);
    }
}

void InlineText::Locate(EmojiTextData& tag) {
    const std::vector<Rect> lines = Cover(tag.GetStartIndex(), tag.GetEndIndex());
    tag.SetValid(!lines.empty());
    if (!tag.UseQuad()) {
        tag.ClearBound();
        for (const Rect& line : lines) tag.AddBound(line.x, line.y, line.Right(), line.Top());
    } else if (tag.Valid) {
        // Centres a box of the picture's width and the tag's font size on the placeholder: with
        // centre (100, 50), width 40 and size 20, the foot is (80, 40).
        const Vector2 foot = lines[0].Center() - Vector2(tag.Width, static_cast<float>(tag.Size)) / 2.0f;
        tag.SetStartPosition(foot.x, foot.y, 0);
    }
}

Ref<Sprite> InlineText::SpriteOf(const EmojiTextData& picture) {
    if (funLoadSprite) return funLoadSprite(picture.Id);
    if (picture.Type != EmojiTextType::ButtonInText) return picture.GetSprite();
    const std::string path = picture.GetIconPath();
    // Cuts the Id's length off the end of the path, which leaves the folder.
    return AssetManager::Instance()->LoadSprite(picture.Id, path.substr(0, path.size() - picture.Id.size()));
}

Handle<Image> InlineText::ImageFor(size_t index) {
    const EmojiTextData& picture = pictures_[index];
    const std::string name = picture.GetPrefabPath();
    View& view = views_[index];
    if (view.image && view.templateName == name) return view.image;

    OvrenObjectPool::Recycle(view.image);
    view = {name, picture.GetPrefab(Owner())};
    view.image->Owner().SetSiblingIndex(static_cast<int>(index));
    if (const auto button = view.image->GetComponent<Button>()) {
        // The image comes from a shared pool, so listeners of an earlier use must go. The new one
        // keeps the index, not a reference, because reading the text again refills the list.
        button->onClick.Clear();
        button->onClick.Add(this, [this, index] { Tapped(pictures_.at(index)); });
    }
    return view.image;
}

void InlineText::HrefInfosIndexAdjust(int imgIndex) {
    // Counts four vertices per character: a link starting at 10 moves to 8 if `imgIndex` is 36,
    // but stays if it is 40. Its length is kept, so its end moves too.
    for (EmojiTextData& link : links_)
        if (link.GetStartIndex() * 4 > imgIndex) link.SetStartIndex(link.GetStartIndex() - 2);
}

void InlineText::OnPointerClick(const PointerEvent& event) {
    const auto point = GetComponent<UIRect>()->ScreenToLocal(event.position);
    if (!point) return;
    for (EmojiTextData& link : links_) {
        Locate(link);
        // Returns right after the first hit, since a listener may change the text and with it this
        // list.
        for (const Vector4& line : link.boundList())
            if (Rect{line.x, line.y, line.z - line.x, line.w - line.y}.Contains(*point)) return Tapped(link);
    }
}

// Sends the link's value to the listeners, as a copy: a listener may change the text and so delete the tag.
void InlineText::Tapped(const EmojiTextData& tag) { OnHrefClick(std::string(tag.Id)); }
