#include "ui/effects/SpineAnimationChangePlay.h"

#include "engine/motion/Figure.h"
#include "engine/render/ParticleSystem.h"

BIND(SpineAnimationChangePlay)

void SpineAnimationChangePlay::OnCreate() {
    const auto figure = GetComponent<Figure>();
    if (!figure) return;
    figure->isLoop = true;
    figure->onClipEnd.Add(this, &SpineAnimationChangePlay::ChangeAnimation);
}

void SpineAnimationChangePlay::ChangeAnimation() {
    const auto figure = GetComponent<Figure>();
    const std::vector<std::string> names = figure->ClipNames();
    if (names.empty()) return;
    const auto count = static_cast<float>(names.size());
    figure->Play(names[std::min(static_cast<size_t>(Spread(0, count).Pick()), names.size() - 1)]);
}
