#pragma once
#include "ui/text/InlineText.h"

// A text of mails, reports and chats: with links, written <a href=12,40>the mine</a>, pictures, written
// <quad name=coal atlas=item_icon sizeWidth=40 sizeHeight=40 />, emoji, and escapes such as \U0001f600.
class LinkImageText : public InlineText {
protected:
    void Read(std::string_view text) override;

private:
    BOUND(LinkImageText)
    // Reads one kind of tag, such as a link. `text` begins behind the characters that start such a tag. The function
    // removes the rest of the tag from `text`, or returns false if the tag is malformed and must be shown as text.
    using TagReader = std::function<bool(std::string_view& text)>;
    using PlainReader = std::function<void(std::string_view text)>;
    static void ReadTags(std::string_view text, std::string_view start, const TagReader& tag, const PlainReader& plain);
    bool ReadLink(std::string_view& text);
    void ReadPictures(std::string_view text);
    bool ReadPicture(std::string_view& text);
};
