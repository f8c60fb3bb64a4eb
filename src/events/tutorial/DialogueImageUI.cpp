/*
 * Hides the start of a film behind an image: the image fades in, the film starts 0.9 seconds after
 * Play, and the image fades out.
 */
#include "events/tutorial/DialogueImageUI.h"

#include "engine/canvas/Image.h"
#include "engine/motion/Tweener.h"

BIND(DialogueImageUI, BackImage)
TEMPLATES(DialogueImageUI, "DialogueImage")

void DialogueImageUI::Play() {
    constexpr float kClosing = 0.7f, kClosed = 0.2f, kOpening = 0.3f;
    BackImage->SetAlpha(0);
    TweenSequence()
        .Then(Tweener::Fade(BackImage, 1, kClosing))
        .ThenWait(kClosed)
        .ThenCall(this, [this] { VideoViewBase::Play(); })
        .Then(Tweener::Fade(BackImage, 0, kOpening));
}
