#pragma once
#include "engine/canvas/Canvas.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "events/tutorial/pointer/GuideTextDisplayUI.h"
#include "tests/support/Playthrough.h"
#include "ui/windows/UIManager.h"

// A player who does as the guidance says.
namespace Finger {

inline bool IsShown() { return UIManager::GetGuideManager()->IsHaveFingerGuide(); }
inline Vector2 Tip() { return Vector2(UIManager::GetGuideManager()->GetGuideTextDesc()->Owner().Position()); }

// Waits until the finger rests. Returns false if the run has ended instead.
inline bool Await(Playthrough& game) {
    game.WaitUntil([] { return IsShown() || !OvrenTaskManager::IsInGuide(); }, "the finger");
    game.Wait(2.5);
    return OvrenTaskManager::IsInGuide();
}

// The name of the control under it; "plot" over the scene.
inline std::string Target() {
    const auto graphic = Canvas::GraphicAt(Tip());
    const auto control = graphic ? graphic->GetComponentInParents<Control>() : nullptr;
    return control ? control->Name() : graphic ? graphic->Name() : "plot";
}

inline void Tap(Playthrough& game) {
    game.Tap(Tip());
    game.Wait(0.1);
}

// Taps to the end of the run, and tells on what.
inline std::string Follow(Playthrough& game) {
    std::string taps;
    for (int step = 0; step < 10 && Await(game); ++step) {
        taps += (taps.empty() ? "" : " ") + Target();
        Tap(game);
    }
    return taps;
}

}  // namespace Finger
