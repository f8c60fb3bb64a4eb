#pragma once
#include "alliance/kingdom/PlanetBattleModel.h"
#include "alliance/kingdom/offices/PublicOfficeAppointItem.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window that lists the members of the king's alliance, from which the king chooses a player for an office or a
// gift.
class PublicOfficeAppointUiInfo : public BaseUI {
public:
    // `parameters`: [id of the office, id of the gift or PlanetBattleModel::kAppointing]
    void InitUIData(const Values& parameters) override;
    void OnToggleCheck(bool isOn);

private:
    BOUND(PublicOfficeAppointUiInfo)
    static int IndexToType(int tab);
    void InitAppointSet(int mode);
    void ShowGiftsLeft();
    void Refresh();
    void ShowScrollViewUi(int tab);
    void OnAppoint(Handle<BaseItemData> cell);
    void Grant(const Msg::AlliancePlayerInfo& member);
    void UpdateOfficeState();

    std::vector<Handle<Toggle>> toggles;
    std::vector<Handle<Text>> toggleTexts;
    Handle<LoopScrollRect> scroll;
    Handle<Text> titleText, giftName, giftCount;
    Handle<SceneObject> giftGo;
    Handle<Image> giftIcon;
    Handle<PublicOfficeAppointItem> CurOfficeItem;  // row of the member whom the king has tapped last
    int officeId = 0, flagType = PlanetBattleModel::kAppointing;
    // Whether the list of members has arrived. Until then, the alliance's model may hold the members of another
    // alliance.
    bool hasMembers_ = false;
};
