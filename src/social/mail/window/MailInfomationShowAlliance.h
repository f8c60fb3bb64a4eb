#pragma once
#include "social/mail/window/MailInfomationShowBase.h"

class AllianceLogoImageGroup;

// The view of a mail from an alliance. An invitation shows the inviting alliance, and can be answered here.
class MailInfomationShowAlliance : public MailInfomationShowBase {
public:
    void ChangeData(const Ref<MailData>& data) override;
    void Agree();
    void Refuse();

private:
    BOUND(MailInfomationShowAlliance)
    void ShowNotice(const std::string& text);
    void CheckAllianceInfo();
    void ShowCard(const Ref<Msg::AllianceInfo>& alliance);
    void JoinInAlliance(bool agree);

    Handle<SceneObject> AllianceObj, InviteObj, DescObj, RenoveDescObj;
    Handle<AllianceLogoImageGroup> Logo;
    Handle<Text> AllianceNameText, LeaderNameText, CountText, CombateText, LanguageText, DescText, RenoveDescText;
    int64_t _allianceId = 0;
    Ref<Msg::AllianceInfo> otherInfo;
};
