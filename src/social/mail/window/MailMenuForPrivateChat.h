#pragma once
#include "social/mail/MailModel.h"
#include "ui/windows/BaseUI.h"

namespace engine {
class InputField;
}  // namespace engine

// The window for writing a letter to one player or to all members of the alliance.
class MailMenuForPrivateChat : public BaseUI {
public:
    // `list` is [Ref<Msg::PlayerBaseInfo>, Addressee::Id] or [Ref<Msg::AllianceInfo>]. If it is empty, the player types
    // the addressee's name.
    void InitUIData(const Values& list) override;
    void OnInputAddEndValueChange();  // forgets the confirmed addressee, because the typed name has changed
    void CheckIsContacter(const std::string& str);
    void GetContacts();
    void SendPrvateChat();

private:
    BOUND(MailMenuForPrivateChat)
    void LockAddressee(const std::string& name);
    void CheckResult(const std::string& asked, const Msg::NickNameExistResult& result);
    void SetAddressee(std::optional<int64_t> uid);

    Handle<InputField> AddresseeInputFieldText, InputFieldText;
    Handle<Button> SendButton;
    Addressee::Id mToggleType = Addressee::OnePlayer;
    // Uid of the player with the typed name; nothing until the server has confirmed it.
    std::optional<int64_t> addressee_;
    bool sendsOnceKnown_ = false;  // the player has tapped "Send" while the server was still looking for the typed name
};
