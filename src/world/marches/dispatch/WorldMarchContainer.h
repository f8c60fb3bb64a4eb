#pragma once
#include "core/Singleton.h"
#include "msg/world.h"

// The march that the player is putting together.
class WorldMarchContainer : public Single<WorldMarchContainer> {
public:
    // ---- Whether he may begin (WorldMarchContainerChecks.cpp); if not, he is told why

    // Opens the dispatch window: [Battle, node], [Battle, node, number of the rally's waiting time], [Collect, node],
    // [Union, rally's detail, rally's id], [YuanSolider, garrison's detail].
    static void OnOpenWorldMarch(const Values& params);
    static void OnRally(const Ref<Msg::WorldNodeData>& node);
    static bool IsRally(bool showTips);
    static bool IsGarrison(bool showTips);
    // True when he may join: none of these is his.
    static bool IsAlreadyInMarchs(const std::vector<Ref<Msg::MarchBaseInfo>>& marchs, bool showTips);
};
