#pragma once

struct BuffOrSkillData;
namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// Something that helps the player now, and what is left of its time.
class BuffDescTips : public Component {
public:
    void Init(Ref<BuffOrSkillData> entry);

private:
    BOUND(BuffDescTips)
    void RefreshBuffTime();

    Handle<Image> buffIcon;
    Handle<Text> buffName, buffValue, buffTime;
    Handle<Slider> buffSlider;
    Ref<BuffOrSkillData> buff;
};
