#pragma once
#include "engine/controls/InputField.h"
#include "ui/windows/BaseUI.h"
#include "world/map/WorldDataManager.h"

// The button for one kind of target in the search window.
class QucikFindItemCell : public Component {
public:
    void SetSelect(bool selected);

private:
    BOUND(QucikFindItemCell)
    Handle<SceneObject> selectImage;
};

// The window that searches for the nearest monster, boss or deposit of a level. Parameter: a QuickFindType; without it,
// the window shows the kind that was chosen last.
class QuickFindUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnExit() override;

    void OnSelectType(int index);
    void OnValueChange(double value);  // stores and shows the level that the slider has been moved to
    void OnIndexAdd();
    void OnIndexPlus();  // lowers the level by one, in spite of its name
    void OnSelect();     // called when the player begins to type: leaves only the number in the field
    void OnEndEditor(const std::string& text);
    void OnQuickFind();
    // Monsters must be beaten level by level. If `wanted` is too high, returns the next level that the player can
    // attack.
    int AttackableLevel(int wanted) const {
        return curType == QuickFindType_Monster ? std::min(wanted, maxMonster) : wanted;
    }

private:
    BOUND(QuickFindUiInfo)
    void InitFind(QuickFindType findType);
    void SetValue(int level);
    int ChosenLevel() const;

    std::vector<Handle<QucikFindItemCell>> items;
    Handle<Text> desText;
    Handle<Slider> indexSlider;
    Handle<InputField> indexInput;
    QuickFindType curType = QuickFindType_R1;
    int maxMonster = 1;  // lowest level of monsters that the player hasn't beaten yet
};

// The window in which the player types the coordinates of a tile. The camera then flies there.
class InputCoordinateUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnXValueChange(const std::string& text);
    void OnYValueChange(const std::string& text);
    void OnJump();

private:
    BOUND(InputCoordinateUiInfo)
    Handle<InputField> xInpt, yInput;
    int gridX = 0, gridY = 0;
};
