/*
 * Places the cells of a tree's nodes in a column and lets each node draw its own lines. A column
 * hangs each node on one of its anchors, creates cells as they are needed and reuses them
 * afterwards. A node keeps its column, because the lengths of its lines come from the column's
 * width and anchors.
 */
#include "city/tech/TreeCells.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "ui/text/LocalizationMgr.h"

BIND(TreeNode, Icon, NameText, DescText, TechLevelText, LockedObj, LeftLine, RightLine, ShuLine)
BIND(TreeColumn, PointsTransforms)

// ---- A node

void TreeNode::SetHeightDis(const Handle<TreeColumn>& column) {
    parCellInfo = column;
    durDistance = column->Owner().Rect()->Width();
}

float TreeNode::GetDistance(int slotA, int slotB) const { return parCellInfo->GetDistance(slotA, slotB); }

std::string TreeNode::LevelText(int level, int maxLevel) {
    const std::string text = OvrenUtils::OutOf(level, maxLevel);
    return level < maxLevel ? text : OvrenUtils::GetStringWithSpecialColor(text, "#64AAB4");
}

void TreeNode::Show(const char* prefix, int id, const std::string& name, const std::string& description, bool leadsOn) {
    techid = id;
    LockedObj->SetName(fmt::format("{}{}", prefix, id));  // the task guide finds the button by this name
    NameText->SetText(Word(name));
    if (DescText) DescText->SetText(Word(description));
    // A reused cell still has the lines of its former node. They go dark here, so lines back must
    // be drawn after this call.
    LeftLine->Owner().SetActive(false);
    ShuLine->Owner().SetActive(false);
    RightLine->Owner().SetActive(leadsOn);
}

void TreeNode::ShowLeftLine(int columnsBack, float near) const {
    const auto columns = static_cast<float>(columnsBack);
    // With `near` 40 and columns 300 wide, a node three columns back gives 300 * 2 + 40 = 640, and
    // a neighbour gives 40.
    LeftLine->Owner().Rect()->SetWidth(columnsBack < 2 ? near * columns : durDistance * (columns - 1) + near);
    LeftLine->Owner().SetActive(true);
}

void TreeNode::Paint(Graphic& line, const char* material) {
    line.SetMaterial(AssetManager::Instance()->LoadMaterial(material, AssetManager::Art_EffectMaterial_Path));
}

void TreeNode::ShowUpright(Graphic& line, int fromSlot, int toSlot) const {
    if (fromSlot == toSlot) return;
    // The height is a distance and so never negative; the flip alone gives the direction. From
    // slot 2 to 4 the scale is -1.
    line.Owner().SetLocalScale({1, fromSlot < toSlot ? -1 : 1, 1});
    line.Owner().Rect()->SetHeight(GetDistance(toSlot - 1, fromSlot - 1));
    line.Owner().SetActive(true);
}

// ---- A column

SceneObject& TreeColumn::Anchor(int slot) const {
    return *PointsTransforms[std::clamp<int>(slot, 0, static_cast<int>(PointsTransforms.size()) - 1)];
}

float TreeColumn::GetDistance(int slotA, int slotB) const {
    return glm::distance(Vector2(Anchor(slotA).LocalPosition()), Vector2(Anchor(slotB).LocalPosition()));
}

TreeNode& TreeColumn::PlaceNode(const char* cell, size_t position, int slot) {
    SceneObject& anchor = Anchor(slot - 1);
    // ShowNodes counts up from 0, so a missing cell is always the next one to append.
    if (position == ItemManagers.size()) {
        ItemManagers.push_back(
            AssetManager::Instance()->LoadPrefab(cell)->Instantiate(&anchor)->GetComponent<TreeNode>());
        ItemManagers.back()->SetHeightDis(this);
    }
    SceneObject& node = ItemManagers[position]->Owner();
    // A reused cell may hang on another anchor, so it moves before its position is reset.
    node.SetParent(&anchor);
    node.SetActive(true);
    node.SetLocalPosition(Vector3(0));
    return *ItemManagers[position];
}

Handle<TreeNode> TreeColumn::FindNode(int id) const {
    // Hidden cells keep their old ids and must not be found.
    for (const auto& node : ItemManagers)
        if (node->Owner().IsActive() && node->GetTechId() == id) return node;
    return nullptr;
}
