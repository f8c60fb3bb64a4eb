#pragma once
#include <functional>

#include "ui/text/InlineText.h"

// A text of mails, reports and chats: with links, written <a href=12,40>the mine</a>, pictures, written
// <quad name=coal atlas=item_icon sizeWidth=40 sizeHeight=40 />, emoji, and escapes such as \U0001f600.
class LinkImageText : public InlineText {
protected:
    void Read(std::string_view text) override;

private:
    BOUND(LinkImageText)
    // Takes a tag off the text, if one stands there that it knows.
    using TagReader = std::function<bool(std::string_view& text)>;
    void ReadTags(std::string_view text, const TagReader& reader);
    bool ReadLink(std::string_view& text);
    bool ReadPicture(std::string_view& text);
};
