#pragma once
#include "ui/widgets/BaseItemData.h"

struct NoticeInGame;

// The title of a notice in the list. Opening the notice marks it as read.
class NoticeItemUI : public BaseItemData {
public:
    using Item = Ref<NoticeInGame>;
    void Init(const Item& item, Delegate<void(const Item&)> cb, bool isSelected);
    void OnClickNotice(bool isOn);
    void ChangeData(int, const Value&) override {}  // unused: the list doesn't recycle its cells

private:
    BOUND(NoticeItemUI)
    Handle<Text> title;
    Handle<SceneObject> icon_red;  // red dot that marks an unread notice
    Handle<Toggle> toggle;
    Item itemdata;
    Delegate<void(const Item&)> cb;
};
