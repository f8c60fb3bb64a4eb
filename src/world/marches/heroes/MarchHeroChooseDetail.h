#pragma once
#include "engine/input/PointerEvent.h"
#include "ui/widgets/BaseItemData.h"

class HeroData;
class InfoUiBase;
class MarchHeroChooseItem;
class Tiptip;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The skill of a hero that stands in the slot of its index; the first is the active one.
class MarchSelectHeroSkillItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // Ref<HeroData>
    int GetSkillId() const { return skillId_; }              // 0: he has none there

private:
    BOUND(MarchSelectHeroSkillItem)
    Handle<Image> itemIcon;
    Handle<SceneObject> lockGo;
    int skillId_ = 0;
};

// What there is to know about a hero before he is chosen.
class MarchHeroChooseDetail : public UISounds, public PointerHandler {
public:
    void SelectHero(const Ref<HeroData>& heroData);
    void OnSelectSkill(int index);
    void OnClickHeroDetail();  // what his passive skills add up to
    void OnClickAttribute();   // what his attributes are good for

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
