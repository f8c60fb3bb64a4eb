#pragma once
#include "ui/widgets/BaseItemData.h"

struct NoticeInGame;
namespace engine {
class Text;
class Toggle;
}  // namespace engine

// The title of a notice. Whoever opens it has read it.
class NoticeItemUI : public BaseItemData {
public:
    using Item = Ref<NoticeInGame>;
    void Init(const Item& item, Delegate<void(const Item&)> cb, bool isSelected);
    void OnClickNotice(bool isOn);
    void ChangeData(int, const Value&) override {}  // it is no cell of a list that scrolls by itself

private:
    BOUND(NoticeItemUI)
    Handle<Text> title;
    Handle<SceneObject> icon_red;  // not read yet
    Handle<Toggle> toggle;
    Item itemdata;
    Delegate<void(const Item&)> cb;
};
