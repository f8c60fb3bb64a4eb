#pragma once
#include "alliance/kingdom/offices/PublicOfficeUiInfo.h"

class Tiptip;

// The window with the king and the effects of the crown. If there is no king, the window says so.
class KingDetailUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Handle<OfficeItem> of the king's office]
    void ShowPlayerDetail();

private:
    BOUND(KingDetailUiInfo)
    void SetEffectAttribute(int id);
    void SetKingDetail(const OfficeItem& cell);

    Handle<Text> titleText, nameText, playerNameText, allianceText;
    Handle<Image> icoImage;
    Handle<AllianceLogoImageGroup> logo;  // flag of the king's alliance; empty if the window's XML has none
    std::vector<Handle<Tiptip>> bufEffect;
    Handle<Button> playerGo;
    Handle<SceneObject> playerDetailGo, appointGo;
    int64_t uid = 0;
};
