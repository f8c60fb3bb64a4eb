#pragma once
#include "core/Singleton.h"
#include "ui/tips/SlideTipControl.h"
#include "ui/widgets/CellSource.h"

enum class SlideTipType : int32_t { Monster = 0, Scout = 1, Battle = 2 };

// Shows the player the result of a march: removes the previous notice, and lets a new one slide in from the side. Each
// kind of notice registers itself:
//
//     static const bool known = SlideTipManager::AddKind<ScoutSlideTips>(SlideTipType::Scout);
class SlideTipManager : public Single<SlideTipManager> {
public:
    // Sets the parent of the notices; without a parent, no notices are shown.
    void SetParent(Handle<SceneObject> parent);
    // Without a parent, as in a mission, the result is kept for ShowMissed.
    void ShowSlideTip(const Ref<Msg::PushWorldMarchBattle>& battle);
    // Shows the last result that came while there was no parent. An attack on the player is preferred.
    void ShowMissed();
    void ShowSlideTip(SlideTipType type, const Values& parameters);

    template <class Control>
    static bool AddKind(SlideTipType type) {
        Kinds()[type] = [] { return std::unique_ptr<SlideTipControl>(std::make_unique<Control>()); };
        return true;
    }

    void Init() override;

private:
    using Maker = std::unique_ptr<SlideTipControl> (*)();
    static std::map<SlideTipType, Maker>& Kinds();

    Handle<SceneObject> trans;
    CellSource loopSource;
    Ref<Msg::PushWorldMarchBattle> missed_;     // result that ShowMissed will show
    std::unique_ptr<SlideTipControl> preSlide;  // the latest notice, even after it has left
};
