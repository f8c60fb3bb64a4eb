#pragma once
#include "ui/widgets/BaseItemData.h"

struct BuffOrSkillData;
namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// Something that helps the player now, and what is left of its time: a Ref<BuffOrSkillData>.
class BuffDescTips : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(BuffDescTips)
    void RefreshBuffTime();

    Handle<Image> buffIcon;
    Handle<Text> buffName, buffTime;
    Handle<Slider> buffSlider;
    Ref<BuffOrSkillData> buff;
};
