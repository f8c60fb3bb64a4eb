#include "ui/effects/SpineAnimationChangePlay.h"

#include "engine/Dice.h"
#include "engine/motion/ClipPlayer.h"

BIND(SpineAnimationChangePlay)

void SpineAnimationChangePlay::OnFrame() {
    const auto player = GetComponent<ClipPlayer>();
    if (player && player->NormalisedTime() >= 1) ChangeAnimation();
}

void SpineAnimationChangePlay::ChangeAnimation() {
    const auto player = GetComponent<ClipPlayer>();
    player->Play(Dice::PickFrom(player->clips->All()).name);
}
