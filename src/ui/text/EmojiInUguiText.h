#pragma once
#include "ui/text/InlineText.h"

// A text of the chat, whose tags name what stands among the letters: <b=1,id,atlas> a picture, <b=2,id> a larger
// emoji that moves, <b=3,id> a button, and <b=4,text,colour> a link.
class EmojiInUguiText : public InlineText {
protected:
    void Read(std::string_view text) override;
    void Tapped(const EmojiTextData& tag) override;
    bool MakesRoomForPictures() const override { return false; }

private:
    BOUND(EmojiInUguiText)
    bool ReadTag(std::string_view parameters);
};
