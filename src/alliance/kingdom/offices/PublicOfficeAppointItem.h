#pragma once
#include "ui/widgets/BaseItemData.h"

// A list cell that shows a player whom the king can choose for an office or a gift. Its value is a
// Ref<Msg::AlliancePlayerInfo>.
class PublicOfficeAppointItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void ChangeAppointment();  // shows on the button whether the player already has the office or gift

    Ref<Msg::AlliancePlayerInfo> info;

private:
    BOUND(PublicOfficeAppointItem)
    void SetAppointmentText(bool isMine);

    Handle<Image> icoImage;
    Handle<Text> nameText, levelText, powerText, onlineText, appointText;
    Handle<Text> jobText, languageText;  // the player's rank and language; empty if the window's XML lacks these texts
    Handle<Button> appointButton;
};
