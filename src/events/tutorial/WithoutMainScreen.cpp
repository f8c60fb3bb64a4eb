#include "city/screen/TopBar.h"
#include "engine/canvas/CanvasGroup.h"
#include "ui/windows/UIManager.h"

// Hides the main screen and the marks over the city while its object exists, for a scene that they would cover. Repeats
// this in each frame, because the main screen reappears by itself whenever a window over it has faded.
class WithoutMainScreen : public Component {
public:
    void OnEnable() override { Hide(); }
    void OnLateFrame() override { Hide(); }
    void OnDestroy() override {
        for (const auto& part : hidden_)
            if (part) Show(*part, true);
    }

private:
    BOUND(WithoutMainScreen)

    static void Show(CanvasGroup& part, bool isShown) {
        part.SetAlpha(isShown ? 1 : 0);
        part.SetCatchesTouches(isShown);
    }

    void Hide() {
        if (!UIManager::Instance()) return;  // the first scene after the start is still loading
        const auto bar = TopBar::Current();
        for (const auto& part :
             {UIManager::GetCityCurUI(), UIManager::GetHUDRoot(), bar ? Handle(&bar->Owner()) : nullptr}) {
            if (!part) continue;
            const auto group = part->GetOrAddComponent<CanvasGroup>();
            if (std::ranges::count(hidden_, group) == 0) hidden_.push_back(group);
            Show(*group, false);
        }
    }

    std::vector<Handle<CanvasGroup>> hidden_;
};

BIND(WithoutMainScreen)
