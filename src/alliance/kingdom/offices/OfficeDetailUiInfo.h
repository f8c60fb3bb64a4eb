#pragma once
#include "alliance/kingdom/offices/PublicOfficeUiInfo.h"

class Tiptip;

// The window of any office other than the king's own, with its holder and its effects. The king appoints and dismisses
// the holder here.
class OfficeDetailUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Handle<OfficeItem>]
    // Shows the holder's profile; if the office is free, opens the list of members, to appoint one.
    void GreenButtonOp();
    // Dismisses the holder; if the office is free, opens the search, to appoint any other player.
    void OrangeButtonOp();

private:
    BOUND(OfficeDetailUiInfo)
    void SetEffectAttribute(int id);
    void SetButtonState(const Ref<Msg::CastleOffice>& record);
    void ShowChoices(bool isKing, bool isHeld, bool isSelf);
    void ShowHolder();

    Handle<Text> titleText, titleTipsText, playerNameText, allianceText, greenText, orangeText;
    Handle<Image> titleImage, icoImage;
    std::vector<Handle<Tiptip>> bufEffect;
    Handle<Button> greenButton, orangeButton;
    Handle<SceneObject> playerGo, vacantGo, needGo, operateGo;
    int officeId = 0;
    int64_t uid = 0;
    bool IsPlayerAppointmented = false;
};
