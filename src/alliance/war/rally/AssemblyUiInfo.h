#pragma once
#include "alliance/war/rally/AssemblyMemOperate.h"
#include "alliance/war/rally/AssemblyOperate.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/BaseUI.h"

// The window of a rally or a garrison with all its members. It shows the latest details from WorldItemModel, and
// fetches new ones every five seconds.
class AssemblyUiInfo : public BaseUI, public IOvrenTimeListener, public PointerHandler {
public:
    // `parameters`: [MarchType::Union, id of the rally], or [MarchType::YuanSolider, ""] for a garrison.
    void InitUIData(const Values& parameters) override;

    void OnMoveTo();
    void ShareMsg();
    void OnDisband();
    void OnSpeedUp();
    void OpenHelpDetail();

    void OvrenUpdate(float delta) override;
    bool HandlesPress() const override { return true; }
    void OnPointerClick(const PointerEvent& event) override;
    void OnDestroy() override;

private:
    BOUND(AssemblyUiInfo)
    void InitUiInfo();
    void InitDataInfo();
    void InitView();
    void InitPlayerState();
    void InitShowDetail();
    // Returns roughly how many seconds a march from the player's city to the tile takes.
    int GetTime(const Msg::WPoint& tile) const;
    void ShowItemData(Handle<BaseItemData> cell);
    void ShowMemOperate(const Value& row);
    void FollowRow();

    void LateRequestDetail();
    void RalyDetailUpdate();

    void SureToRallyDisband();

    Handle<AssemblyOperate> assemblyOperate;
    Handle<AssemblyMemOperate> memOperate;
    Handle<LoopScrollRect> playerScrollRect;
    Handle<Text> titleText;

    Ref<Msg::RallyBaseInfo> rallyInfo;
    // Rows of the list: the members' marches; if the player may join, the first row offers that.
    AssemblyOperate::Marches marchs;
    int lastRequestTime = 0;  // seconds since the details of the rally or garrison were last requested
};
