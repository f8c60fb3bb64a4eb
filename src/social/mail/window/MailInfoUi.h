#pragma once
#include "social/mail/MailModel.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
class MailInfoItem;
class MailInfomationShowBase;
namespace engine {
class InputField;
}  // namespace engine

// The window of the mailbox, with a tab for each type of mail. A tab lists its mails, and the open mail stands beside
// the list.
class MailInfoUi : public BaseUI {
public:
    // `list`: [MailType]. Without it, the first tab with unread mails opens; if there are none, the first tab with any
    // mail.
    void InitUIData(const Values& list) override;
    void OnExit() override;

    void ChangePrivateMailToggle(bool check);
    void ChangeAllianceMailToggle(bool check);
    void ChangeSystemMailToggle(bool check);
    // Shows the tab with reports of battles and scouts if `check` is true, otherwise hides the tab's mail.
    void ChangeLogoMailToggle(bool check);
    void ChangeCollectToggle(bool check);
    void ChangeMonsterToggle(bool check);

    void ReadAll();
    void GetAllMailItems();
    void GetItemS();  // collects the attachments of the open mail
    void Reply();
    void OpenSendWindow();
    void OpenHelpDetail();

    // ---- Choosing mails to delete
    void ShowOptionInfos();
    void SelectAll();
    void DeleteMails();
    void Cancle();
    void ShowOptionBtns();  // hides the buttons for selected mails, and shows the usual ones of the list

private:
    BOUND(MailInfoUi)
    static constexpr double kPatience = 9;  // seconds to wait for the server's mails; then the stored mails are shown

    MailType TabWithNews() const;
    Routine WaitForAnimation();
    void ChangeTab(MailType type, bool check);
    void ShowScrollViewUI(MailType itemType);
    void ShowWithoutAnswer();
    void Resfresh(MailType type);
    void RefreshTalk();
    int ShiftOf(const MailModel::Mails& rows, int first) const;
    void ShowMailDetail(Handle<BaseItemData> select);
    void ShowMail(int index);
    void ShowListButtons();
    void CheckRedTips();
    void EndWaiting() { WaitingObj->SetActive(false); }

    std::vector<Handle<Toggle>> Toggles;
    std::vector<Handle<SceneObject>> RedObjects;
    std::vector<Handle<MailInfomationShowBase>> Views;
    Handle<LoopScrollRect> scrollView;
    Handle<SceneObject> NoMailObj, WaitingObj, SetBtns, SetInfoObjs, ColleatsBtn, ReadAllBtn, HelpBtn;
    Handle<InputField> ReplyInputField;

    Ref<MailModel> mailModel;
    MailType mToggleType = MailTypePrivate;
    Handle<MailInfoItem> item;  // the list row of the open mail
    Ref<MailData> mailData;     // the open mail
};
