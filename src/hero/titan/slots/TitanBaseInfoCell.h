#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// The titan of some army, as far as the player can see him: a Ref<Msg::SpyTitan>, or nothing.
class TitanBaseInfoCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(TitanBaseInfoCell)
    Handle<Image> icoImage;
    Handle<Text> levText;
    Handle<SceneObject> levEnoughGo;  // his radar is too weak
};
