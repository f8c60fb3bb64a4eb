/*
 * Fills list cells with emoji sprites from the atlas that each emoji's row names; the picker's
 * cell gets the row itself, while the big cell looks it up by id and may run it as an animation.
 */
#include "social/chat/window/EmojiCell.h"

#include "content/AssetManager.h"
#include "social/mail/MailArgs.h"
#include "ui/effects/UGUISpriteAnimation.h"

BIND(EmojiCell, icon)
BIND(BigEmojiLogic, EmojiImage)

static Ref<Sprite> SpriteOfEmoji(const Ovren::GDS::Emoji& emoji, const std::string& name) {
    return AssetManager::Instance()->LoadSpriteFromAtlas(name, emoji.GetIconAtlas());
}

void EmojiCell::ChangeData(int, const Value& data) {
    emo = data.As<Ref<Ovren::GDS::Emoji>>();
    icon->SetSprite(SpriteOfEmoji(*emo, emo->GetIcon()));
}

void BigEmojiLogic::ChangeData(int, const Value& data) {
    // A text that isn't a number becomes id 0; if no row has the id, the image is hidden.
    emo = EmojiManager::Instance()->GetDataByID(MailArgs::Parse32(data.ToText()).value_or(0));
    // The animation of the cell's former emoji must not go on over the new picture.
    if (const auto moving = EmojiImage->GetComponent<UGUISpriteAnimation>()) moving->Pause();
    EmojiImage->Owner().SetActive(bool(emo));  // the reused cell may still show another emoji
    if (!emo) return;
    EmojiImage->SetSprite(SpriteOfEmoji(*emo, emo->GetIcon()));
    if (emo->GetAnimationFps() > 0) PlayAnimation();
}

void BigEmojiLogic::PlayAnimation() {
    auto spriteAnimation = EmojiImage->GetComponent<UGUISpriteAnimation>();
    if (!spriteAnimation) spriteAnimation = EmojiImage->Owner().AddComponent<UGUISpriteAnimation>();
    spriteAnimation->FPS = static_cast<float>(emo->GetAnimationFps());
    // The component is reused, so the former emoji's frames must go first.
    spriteAnimation->SpriteFrames.clear();
    for (const std::string& frame : emo->GetEmojiSprites())
        spriteAnimation->SpriteFrames.push_back(SpriteOfEmoji(*emo, frame));
    spriteAnimation->Stop();
    spriteAnimation->Play(/*isLoop=*/true);
}
