#pragma once
#include "alliance/kingdom/offices/PublicOfficeUiInfo.h"

class Tiptip;

// An office below the king: who holds it and what it does to him. The king gives and takes it here.
class OfficeDetailUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [Handle<OfficeItem>]
    void GreenButtonOp();                                // the holder's profile, or a member for it
    void OrangeButtonOp();                               // dismisses him, or anybody else for it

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
