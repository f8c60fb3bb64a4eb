#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A player who is blocked.
class BlackListCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // a Ref<Msg::ChatSender>
    const Ref<Msg::ChatSender>& GetPlayer() const { return chatData; }

private:
    BOUND(BlackListCell)
    Handle<Image> SenderImage;
    Handle<Text> NameText;
    Ref<Msg::ChatSender> chatData;
};
