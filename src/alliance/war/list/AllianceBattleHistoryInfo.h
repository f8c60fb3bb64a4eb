#pragma once
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/BaseUI.h"

// The window that lists the finished wars of the alliance, the latest first.
class AllianceBattleHistoryInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(AllianceBattleHistoryInfo)
    void Ask();
    void OnAllianceBattleList(const Value& type);
    void UpdateData(Handle<BaseItemData> cell);

    Handle<LoopScrollRect> battleListScroll;
    Handle<SceneObject> tipsGo;  // notice that there are no finished wars
    std::vector<Ref<Msg::AllianceBattle>> battles_;
};
