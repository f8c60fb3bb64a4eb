#pragma once
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

struct ShowHierarchyItem {
    Handle<SceneObject> obj;
    std::string path;
};

// A column of the hierarchy window: objects with the same parent.
struct ShowHierarchyLevel {
    std::vector<Ref<ShowHierarchyItem>> items;
};

// The window in which a developer walks through the scene's objects and switches them on or off. Each level of the
// hierarchy has a column.
class ShowHierarchyManager : public BaseUI {
public:
    static inline Handle<ShowHierarchyManager> Instance;

    void InitUIData(const Values& parameters) override;
    // Selects the object and shows its children in the next column.
    void SetFindId(const std::string& path, const Handle<SceneObject>& object);
    void ShowItem();
    void HideItem();

private:
    BOUND(ShowHierarchyManager)
    void GetAllGameobject();
    void RefreshScrollLevel();
    void SwitchSelected(bool isOn);

    std::vector<ShowHierarchyItem> dic_AllName;  // all objects of the scene at the time when the window opened
    std::vector<Ref<ShowHierarchyLevel>> li_Level;
    std::string find_id;  // path of the selected object
    Handle<LoopScrollRect> loopScrollLevel;
};

// A column of the hierarchy, as a list cell.
class ShowHierarchyCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& level) override;

private:
    BOUND(ShowHierarchyCell)

    Handle<LoopScrollRect> loopScrollRect;
};

// A row in a column of the hierarchy window: one object.
class ShowHierarchyContent : public BaseItemData {
public:
    void ChangeData(int index, const Value& data) override;
    void OnClickBtn();

private:
    BOUND(ShowHierarchyContent)

    Handle<Text> text;
    Handle<Image> icon;
    Ref<ShowHierarchyItem> item;
};
