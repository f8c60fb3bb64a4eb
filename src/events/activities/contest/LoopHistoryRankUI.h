#pragma once
#include "events/activities/ActivityEntities.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"

namespace engine {
class LayoutElement;
}  // namespace engine
class LoopScrollRect;
class RankBadge;

// The window with the winners of past seasons of a contest.
class LoopHistoryRankUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<Msg::ActHistoryRankInfo>]

private:
    BOUND(LoopHistoryRankUI)
    void ProcessRankData();

    Handle<LoopScrollRect> scrollRect;
    Ref<Msg::ActHistoryRankInfo> rankInfos;
};

// A list cell that shows the heading of a contest's season, or one rank of that season. Its value is an
// ActivityHistoryRankEntity.
class LoopHistoryRankCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(LoopHistoryRankCell)
    Handle<SceneObject> titleGo, infoGo;
    Handle<LayoutElement> layoutElement;
    Handle<RankBadge> badge;
    Handle<Image> pic;
    Handle<Text> title, name, allianceName, score;
};
