#pragma once
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// A list cell that shows a blocked player.
class BlackListCell : public BaseItemData {
public:
    using Entry = std::pair<int64_t, Ref<Msg::ChatSender>>;  // key of the entry on the server, and the blocked player

    void ChangeData(int index, const Value& data) override;
    const Entry& GetChatSender() const { return chat; }
    void ShowPlayerInfo();

private:
    BOUND(BlackListCell)

    Handle<Text> NameText, AllianceName;
    Handle<Image> SenderImage;
    Entry chat;
};

// The window with all blocked players. A tap unblocks a player.
class BlackListUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OpenHelpDetail();

private:
    BOUND(BlackListUi)
    void Refresh(const Ref<Msg::ChatBlackList>& list);
    void OnClickItem(Handle<BaseItemData> cell);

    Handle<LoopScrollRect> Loop;
    Handle<SceneObject> nobody;
    Ref<Msg::ChatBlackList> blackList;
};
