#pragma once
#include "ui/widgets/BaseItemData.h"

class TreeColumn;

// Base class of the cells that show a technology or a talent in its tree, which grows to the right. It draws its own
// lines: a stub to the edge of its column, and the line back to what it requires. Its index is that of its column.
class TreeNode : public BaseItemData {
public:
    void SetHeightDis(const Handle<TreeColumn>& column);
    float GetDistance(int slotA, int slotB) const;
    int GetTechId() const { return techid; }

    // Returns "level/highest level", coloured if the highest level is reached.
    static std::string LevelText(int level, int maxLevel);

protected:
    void Show(const char* prefix, int id, const std::string& name, const std::string& description, bool leadsOn);
    // Draws the line back to the required node, which is `columnsBack` columns to the left. `near` is the length of the
    // line to the neighbouring column.
    void ShowLeftLine(int columnsBack, float near) const;
    // Gives a line the colour of an open way or of a locked one.
    static void Light(Graphic& line, bool isOpen) { Paint(line, isOpen ? "ef_Mat_UI_TechTree" : "EF_Tx_UI_Mask_03"); }
    static void Paint(Graphic& line, const char* material);
    // Stretches the vertical `line` from one slot of a column to another. Slots count from 1.
    void ShowUpright(Graphic& line, int fromSlot, int toSlot) const;

    Handle<Image> Icon;
    Handle<Text> NameText, DescText, TechLevelText;
    Handle<SceneObject> LockedObj;  // the element that takes the taps
    Handle<Graphic> LeftLine, RightLine, ShuLine;
    Handle<TreeColumn> parCellInfo;
    int techid = -1;

private:
    BOUND(TreeNode)
    float durDistance = 0;  // width of the node's column
};

// A column of a technology or talent tree, as a list cell. It reuses its nodes when it shows another column.
class TreeColumn : public BaseItemData {
public:
    void ScrollCellIndex(int index) override { ChangeData(index, Value(info)); }
    Handle<TreeNode> FindNode(int id) const;
    float GetDistance(int slotA, int slotB) const;  // distance of two slots of the column; slots count from 0

protected:
    template <class Row, class SlotOf>
    void ShowNodes(const char* cell, const std::vector<Row>& rows, SlotOf slotOf) {
        for (size_t i = rows.size(); i < ItemManagers.size(); ++i) ItemManagers[i]->Owner().SetActive(false);
        for (size_t i = 0; i < rows.size(); ++i) PlaceNode(cell, i, slotOf(*rows[i])).SetItem(mIndex, rows[i]);
    }

    Value info;

private:
    BOUND(TreeColumn)
    TreeNode& PlaceNode(const char* cell, size_t position, int slot);
    SceneObject& Anchor(int slot) const;

    std::vector<Handle<SceneObject>> PointsTransforms;  // the places for nodes, from top to bottom
    std::vector<Handle<TreeNode>> ItemManagers;
};
