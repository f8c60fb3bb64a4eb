#pragma once
#include "alliance/kingdom/PlanetBattleModel.h"
#include "core/OvrenTimeManager.h"
#include "gds/CastleDefense.h"
#include "gds/MapBuildingType.h"
#include "ui/windows/BaseUI.h"

// Base class of the windows about one castle. Shows the castle's holder or, without one, its garrison, and the time
// left in the present phase of the war.
class CastleDetailUi : public BaseUI, public IOvrenTimeListener {
public:
    void OnBattleLog();
    void OnShowPlayerDetail();
    void OvrenUpdate(float delta) override;
    void OnDestroy() override;

protected:
    void Follow(int id);  // fetches the details of the castle with this id, and shows them whenever they arrive
    Ref<Ovren::GDS::CastleDefense> Row() const;
    static void ShowModel(const Ref<Ovren::GDS::MapBuildingType>& kind);

    // ---- Parts of the window that differ by kind of castle
    virtual void ShowHolder() = 0;
    // Returns the text for the time left in the castle's current phase.
    virtual std::string TitleFor(int seconds) const;

    void ShowGarrison();
    void ShowLeader();
    void ShowLeaderAlone();  // shows the castle's holder, without the size and the power of a garrison

    Ref<Msg::CastleDetailInfo> castleDetail;
    Handle<Text> stateText;

private:
    BOUND(CastleDetailUi)
    Ref<Msg::WorldNodeData> Node() const;
    void FollowNode();
    void CastleDetail();
    void ShowProtect();
    void ShowRule(bool IsUpdate);

    Handle<Text> titleText, armyCountText, armyPowerText;
    Handle<Image> icoImage;
    int castleId = 0;
    // The castle's record on the map, as it was when the castle's details were last fetched.
    Ref<Msg::WorldNodeData> node_;
};
