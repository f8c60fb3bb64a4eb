#pragma once
#include "ui/widgets/BaseItemData.h"

class HeroData;
class InfoUiBase;
class MarchHeroChooseItem;
class Tiptip;

// Shows the skill in one skill slot of a hero. This cell's index is the slot: 0 is the active skill, the others are
// passive.
class MarchSelectHeroSkillItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: Ref<HeroData>
    int GetSkillId() const { return skillId_; }  // returns the skill's id; 0 if the hero has no skill in this slot

private:
    BOUND(MarchSelectHeroSkillItem)
    Handle<Image> itemIcon;
    Handle<SceneObject> lockGo;
    int skillId_ = 0;
};

// The details of the hero who is selected in MarchHeroChoose.
class MarchHeroChooseDetail : public UISounds, public PointerHandler {
public:
    void SelectHero(const Ref<HeroData>& heroData);
    void OnSelectSkill(int index);
    void OnClickHeroDetail();  // shows the sum of the effects of the hero's passive skills
    void OnClickAttribute();   // explains the hero's attributes

    bool HandlesPress() const override { return true; }
    void OnPointerClick(const PointerEvent& event) override;

    Ref<HeroData> HeroDataInfo;

private:
    BOUND(MarchHeroChooseDetail)
    Handle<MarchHeroChooseItem> item;
    Handle<Text> nameText, powerText;
    Handle<Tiptip> heroCareer, heroRace, heroStength, heroAgility, heroIntelligence, heroTenacity;
    Handle<InfoUiBase> heroAttribute;
    std::vector<Handle<MarchSelectHeroSkillItem>> skillItems;
};
