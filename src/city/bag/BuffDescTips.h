#pragma once

struct BuffOrSkillData;

// A running buff or skill in a tip, with the time that is left.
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
