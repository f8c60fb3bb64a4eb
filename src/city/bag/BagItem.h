#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace Msg {
struct BagInfo;
}

// An item in the bag: a Ref<Msg::BagInfo>.
class BagItem : public BaseItemDataCanSelect {
public:
    BagItem() { isNeedClickEveryTime = true; }  // so that the details follow a change of the item

    void ChangeData(int index, const Value& item) override;
    void OnClick() override;
    const Ref<Msg::BagInfo>& GetBagInfo() const { return baginfo; }

private:
    BOUND(BagItem)
    Handle<Image> icon, qulityIcon;
    Handle<Text> count, itemTips;
    Handle<SceneObject> tipsBg;
    Ref<Msg::BagInfo> baginfo;
};
