#pragma once
#include "gds/HeroArchaeology.h"
#include "ui/windows/BaseUI.h"

class BaseItemData;
class HeroArchaeologyChooseHeroCellInfo;
class HeroArchaeologyConditionCell;
class HeroArchaeologyHeroSelected;
class HeroData;
class LoopScrollRect;

// The window that picks the team for an exploration and starts it. Parameter: Ref<Msg::ArchaeologysTask>.
class HeroArchaeologyChooseUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void AutoSelect();
    void Archaeology();
    void OnExit() override;

private:
    BOUND(HeroArchaeologyChooseUi)
    using Candidate = Handle<HeroArchaeologyChooseHeroCellInfo>;
    void Refrsh(Handle<BaseItemData> cell);
    void Click(const Candidate& cell);
    void CancleClick(Handle<BaseItemData> slot);
    void AutoSelectItems(std::vector<Ref<HeroData>> team);
    void SetCondition();
    void OnStarted();
    std::vector<Candidate> CellsInSight() const;
    // Returns the hero's slot; without a hero, the first free slot.
    Handle<HeroArchaeologyHeroSelected> SlotOf(const Ref<HeroData>& hero) const;
    // Adds the hero to the team, and returns the hero's slot.
    const SceneObject& Pick(const Ref<HeroData>& hero, int placeInList);
    void Drop(const Ref<HeroData>& hero, const SceneObject& flyTo);

    Handle<Button> ArchaeologyButton;
    std::vector<Handle<HeroArchaeologyConditionCell>> ConditionCells;
    Handle<SceneObject> FlightPosition;
    std::vector<Handle<HeroArchaeologyHeroSelected>> HeroSelects;
    Handle<Image> IconImage;
    Handle<Text> TaskName;
    Handle<LoopScrollRect> LoopScroll;
    std::vector<Handle<Image>> StarObjs;
    Ref<Ovren::GDS::HeroArchaeology> heroArchaeology;
    std::vector<Ref<HeroData>> allDatas;
    bool isCan = false;  // whether the team meets all conditions
};
