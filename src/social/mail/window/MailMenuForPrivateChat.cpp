#include "social/mail/window/MailMenuForPrivateChat.h"

#include "alliance/members/AllianceModel.h"
#include "engine/controls/InputField.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "protocol/RouteName.h"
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

void MailMenuForPrivateChat::OnInputAddEndValueChange() {
    sendsOnceKnown_ = false;
    SetAddressee({});
}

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
    if (asked != AddresseeInputFieldText->GetText()) return;
    const bool sends = std::exchange(sendsOnceKnown_, false);
    if (result.errorCode != 0) return;
    SetAddressee(result.uid);
    if (sends) SendPrvateChat();
}

void MailMenuForPrivateChat::GetContacts() { UIManager::OpenMenuUI(UIName::UI_MailContacts_win, {Handle(this)}); }

void MailMenuForPrivateChat::SendPrvateChat() {
    const std::string content = InputFieldText->GetText(), name = AddresseeInputFieldText->GetText();
    if (name.empty()) return UIManager::ShowNoticeByLangueKey("Balloon.NotExistContacter");
    if (content.empty()) return UIManager::ShowNoticeByLangueKey("Balloon.CantNoContent");
    if (mToggleType != Addressee::AllMembers) {
        sendsOnceKnown_ = !addressee_ &&
                          OvrenNetworkManager::Instance()->IsAsking(RouteName::NickNameExist, Msg::NickNameExist{name});
        if (sendsOnceKnown_) return;
        if (!addressee_) return UIManager::ShowNoticeByLangueKey("Balloon.NotExistContacter");
    } else if (!Model<AllianceModel>()->IsInAlliance()) {
        return CloseOnlyInCode();
    }
    UIManager::SetButtonInteractable(SendButton, false);
    const auto sent = [this, to = addressee_.value_or(-1)] {
        CloseOnlyInCode();
        Model<MailModel>()->ShowThreadWith(to);
    };
    MailModel::SendMail({mToggleType, addressee_.value_or(-1), "", content}, {this, sent},
                        {this, [this] { UIManager::SetButtonInteractable(SendButton, true); }});
}
