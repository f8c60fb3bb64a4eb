#pragma once

class HeroData;

// The pictures of all skills that a hero can learn, in a row. A tap explains one.
class HeroSkillIcons : public Component {
public:
    void Show(const HeroData& hero);
    void ClickSkillInfo(int index);

private:
    BOUND(HeroSkillIcons)
    std::vector<Handle<Image>> Skills;
    std::vector<int32_t> skillIds_;
};
