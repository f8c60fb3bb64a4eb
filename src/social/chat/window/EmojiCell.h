#pragma once
#include "gds/Emoji.h"
#include "ui/widgets/BaseItemData.h"

// A cell of the emoji picker.
class EmojiCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& data) override;
    const Ref<Ovren::GDS::Emoji>& GetEmoji() const { return emo; }

private:
    BOUND(EmojiCell)

    Handle<Image> icon;
    Ref<Ovren::GDS::Emoji> emo;
};

// A cell that shows an emoji that fills a whole chat line. The cell's data is the emoji's table id as a text.
class BigEmojiLogic : public BaseItemData {
public:
    void ChangeData(int index, const Value& data) override;
    void PlayAnimation();

private:
    BOUND(BigEmojiLogic)

    Handle<Image> EmojiImage;
    Ref<Ovren::GDS::Emoji> emo;
};
