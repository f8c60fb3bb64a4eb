#pragma once
#include "core/OvrenUtils.h"
#include "ui/widgets/BaseItemData.h"

class CommonHeroItem;

// A widget that shows a member of a rally.
class RallyNumberDetailInfoCell : public Component {
public:
    void SetMarchData(const Msg::MarchDetail& march, int64_t leaderId);

private:
    BOUND(RallyNumberDetailInfoCell)
    Handle<Image> Icon;
    Handle<Text> Name, Fight;
};

// A cell that shows the army of a member of a rally, as far as the player's radar shows it. The cell's data is a
// Ref<Msg::MarchDetail>.
class RallyArmyDetailInfoCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void SetArmyData(const Msg::MarchDetail& detail);
    void MassTroopDetail(const Msg::MarchDetail& detail);
    void ShowEffectGo(bool isShown);

    // Whether the rally was opened from the map instead of the radar; this decides which radar level shows titans.
    bool IsShowRallyInfo = false;

private:
    BOUND(RallyArmyDetailInfoCell)
    bool WouldSeeTitan(const Msg::MarchDetail& detail) const;

    Handle<Text> Name, Power_var, Population_var, titanText, effectInfo;
    std::vector<Handle<CommonHeroItem>> heroItem;
    Handle<BaseItemData> titan;
    Handle<SceneObject> troopUnit, BuffDetail, effectGo;
    OvrenUtils::Cells soldierCells_, effectCells_;
};
