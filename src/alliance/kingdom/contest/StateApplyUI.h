#pragma once
#include "events/activities/centre/ActivityPanel.h"
#include "gds/CastleDefense.h"
#include "ui/widgets/BaseItemData.h"

class AllianceLogoImageGroup;
class LinkImageText;

// The activity centre's panel about the war for the capitals. Alliances can apply until the war begins.
class StateApplyUI : public ActivityPanel {
public:
    void OnStart() override;

private:
    BOUND(StateApplyUI)
    void ShowActivity() override;
    void InitItems();
    void ItemSelect(Handle<BaseItemData> cell);
    void BeginPhase(bool IsSign);
    void InitReadyData();
    void InitDoingData();
    void UpdateTitle(bool IsSign);
    int64_t End() const;

    Handle<Text> title, desc, timeTxt, tipsText;
    Handle<LoopScrollRect> scroll;
};

// A capital with its name and picture, and its place as a link to the map.
struct CapitalLook {
    void Show(const Ovren::GDS::CastleDefense& capital) const;

    Handle<Text> nameText;
    Handle<LinkImageText> posText;
    Handle<Image> icoImage;
};

// A list cell that shows a capital, its bonus and its holder, with a mark if the player's alliance has applied for it.
// Its value is a Ref<Ovren::GDS::CastleDefense>.
class StateApplyCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void OnCreate() override;

    Ref<Ovren::GDS::CastleDefense> CastleData;

private:
    BOUND(StateApplyCell)
    void Refresh(const Value& castleId);
    void RefreshApply();
    void ShowBonus();
    void ShowHolder();

    Handle<Text> nameText, bonusText, holderText;
    Handle<AllianceLogoImageGroup> holderLogo;
    Handle<LinkImageText> posText;
    Handle<Image> icoImage;
    Handle<SceneObject> applyGo;
};
