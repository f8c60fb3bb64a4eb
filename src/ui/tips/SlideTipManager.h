#pragma once
#include "core/Singleton.h"
#include "ui/tips/SlideTipControl.h"
#include "ui/widgets/CellSource.h"

enum class SlideTipType : int32_t { Monster = 0, Scout = 1, Battle = 2 };

// Tells the player what came of a march: a notice slides in from the side, and the one before it goes. Each kind of
// notice says so itself:
//
//     static const bool known = SlideTipManager::AddKind<ScoutSlideTips>(SlideTipType::Scout);
class SlideTipManager : public Single<SlideTipManager> {
public:
    void SetParent(Handle<SceneObject> parent);  // where notices stand; without it there are none
    void ShowSlideTip(const Ref<Msg::PushWorldMarchBattle>& battle);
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
    std::unique_ptr<SlideTipControl> preSlide;  // the last one, also when it has gone
};
