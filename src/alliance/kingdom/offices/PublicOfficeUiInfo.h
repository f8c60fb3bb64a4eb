#pragma once
#include "alliance/kingdom/PlanetBattleModel.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"

class AllianceLogoImageGroup;

// A cell that shows an office of the kingdom and the player who holds it. Its index is the id of the office.
class OfficeItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void SetServerData(const Ref<Msg::CastleOffice>& record);
    const Handle<Image>& TitleImage() const { return titleImage; }

    // Shows the holder's alliance in the text, and hides the text if the holder has none.
    static void ShowAllianceOf(const Msg::CastleOffice& holder, Text& text);

    Ref<Msg::CastleOffice> OfficeData;  // the holder of the office; nothing while the office is free

private:
    BOUND(OfficeItem)
    Handle<Text> nameText, playerNameText, allianceText;
    Handle<SceneObject> vacantGo, playerGo;
    Handle<Image> icoImage, titleImage;
    Handle<AllianceLogoImageGroup> logo;  // flag of the holder's alliance; empty if the window's XML has none
};

// The window with all offices of the kingdom. It doesn't fetch their holders: call PlanetBattleModel::GetCastOfficeInfo
// when opening it.
class PublicOfficeUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(PublicOfficeUiInfo)
    void ShowOffices();
    void OnClickKing(Handle<BaseItemData> cell);
    void OnClickNormalOffice(Handle<BaseItemData> cell);

    std::vector<Handle<OfficeItem>> CastleOfficeItems;  // all offices; the king's is the first
};
