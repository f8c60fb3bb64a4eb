/*
 * Flips elements by a negative horizontal scale and keeps a list of them, from which `Holds`
 * counts the mirrors around a rectangle. An even count cancels out.
 */
#include "engine/canvas/Mirror.h"

#include "engine/Engine.h"
#include "engine/canvas/UIRect.h"

namespace engine {

BIND(Mirror)

struct MirroredElements : Module {
    static std::vector<const SceneObject*>& Current() { return Engine::Get<MirroredElements>().elements; }
    std::vector<const SceneObject*> elements;
};

void Mirror::OnCreate() {
    Owner().SetLocalScale({-1, 1, 1});
    MirroredElements::Current().push_back(&Owner());
}

void Mirror::OnDestroy() { std::erase(MirroredElements::Current(), &Owner()); }

bool Mirror::Holds(const UIRect& rect) {
    const auto mirrors = std::ranges::count_if(
        MirroredElements::Current(), [&](const SceneObject* element) { return rect.Owner().IsInside(*element); });
    return mirrors % 2 == 1;
}

Rect Mirror::Reflect(const UIRect& rect, const Rect& place) {
    if (!Holds(rect)) return place;
    const Rect local = rect.LocalRect();
    // In a rectangle from 0 to 100, a place from 10 to 30 moves to 70 to 90.
    return {local.x + local.Right() - place.Right(), place.y, place.width, place.height};
}

Alignment Mirror::Reflect(Alignment alignment) {
    const int index = static_cast<int>(alignment);
    // Swaps the ends of each row of three: 3 becomes 5, 5 becomes 3, 4 stays.
    return static_cast<Alignment>(index + 2 - 2 * (index % 3));
}

}  // namespace engine
