#include "social/mail/window/MailMenuForPrivateChat.h"

#include "alliance/members/AllianceModel.h"
#include "engine/controls/Button.h"
#include "engine/controls/InputField.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(MailMenuForPrivateChat, AddresseeInputFieldText, InputFieldText, SendButton, OnInputAddEndValueChange,
     CheckIsContacter, GetContacts, SendPrvateChat)

void MailMenuForPrivateChat::InitUIData(const Values& list) {
    AddresseeInputFieldText->SetText("");
    if (list[1]) mToggleType = list[1].As<Addressee::Id>();
    std::optional<int64_t> chosen;
    if (list[0].Is<Ref<Msg::PlayerBaseInfo>>()) {
        const auto playerBaseInfo = list[0].As<Ref<Msg::PlayerBaseInfo>>();
        LockAddressee(playerBaseInfo->name);
        chosen = playerBaseInfo->uid;
    } else if (list[0].Is<Ref<Msg::AllianceInfo>>()) {
        LockAddressee(Word("User.SandToAllAllianceMember"));
        mToggleType = Addressee::AllMembers;
    }
    SetAddressee(chosen);
}

void MailMenuForPrivateChat::LockAddressee(const std::string& name) {
    AddresseeInputFieldText->SetText(name);
    AddresseeInputFieldText->SetInteractable(false);
}

void MailMenuForPrivateChat::SetAddressee(std::optional<int64_t> uid) {
    addressee_ = uid;
    UIManager::SetButtonInteractable(SendButton, uid || mToggleType == Addressee::AllMembers);
}

void MailMenuForPrivateChat::OnInputAddEndValueChange() { SetAddressee({}); }

void MailMenuForPrivateChat::CheckIsContacter(const std::string& str) {
    if (mToggleType == Addressee::AllMembers || addressee_ || !IsDoneInit()) return;
    if (str.empty()) return UIManager::ShowNoticeByLangueKey("Balloon.NotExistContacter");
    MailModel::NickNameExist(
        [self = Handle(this), str](const Msg::NickNameExistResult& result) {
            if (self) self->CheckResult(str, result);
        },
        str);
}

void MailMenuForPrivateChat::CheckResult(const std::string& asked, const Msg::NickNameExistResult& result) {
    if (result.errorCode == 0 && asked == AddresseeInputFieldText->GetText()) SetAddressee(result.uid);
}

void MailMenuForPrivateChat::GetContacts() { UIManager::OpenMenuUI(UIName::UI_MailContacts_win, {Handle(this)}); }

void MailMenuForPrivateChat::SendPrvateChat() {
    const std::string content = InputFieldText->GetText();
    if (AddresseeInputFieldText->GetText().empty())
        return UIManager::ShowNoticeByLangueKey("Balloon.NotExistContacter");
    if (content.empty()) return UIManager::ShowNoticeByLangueKey("Balloon.CantNoContent");
    if (mToggleType != Addressee::AllMembers) {
        if (!addressee_) return UIManager::ShowNoticeByLangueKey("Balloon.NotExistContacter");
    } else if (!Model<AllianceModel>()->IsInAlliance()) {
        return CloseOnlyInCode();
    }
    UIManager::SetButtonInteractable(SendButton, false);
    MailModel::SendMail({mToggleType, addressee_.value_or(-1), "", content}, {this, [this] { CloseOnlyInCode(); }},
                        {this, [this] { UIManager::SetButtonInteractable(SendButton, true); }});
}
