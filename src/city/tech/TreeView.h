#pragma once
#include "core/OvrenUtils.h"

class TreeLines;
namespace engine {
class ScrollView;
}

// Something to learn, and where it stands in its tree.
struct TreeNode {
    int id = 0;
    int column = 0, row = 0;  // from the left and from the top, both from 0
    std::vector<int> needs;   // what has to be learned before
    std::vector<int> met;     // those of them that have been: their lines are lit
    Value item;               // for its cell
};

// Shows a tree that grows to the right, with lines between what builds on each other. The template says which cells it
// has, and how far apart they stand.
class TreeView : public Component {
public:
    void Show(const std::vector<TreeNode>& nodes);  // again: what has changed, where the tree stands
    Handle<BaseItemData> FindCell(int id) const;
    void ScrollTo(int id);

private:
    BOUND(TreeView)
    Vector2 PlaceOf(const TreeNode& node) const;
    const TreeNode* Find(int id) const;
    void ShowLines();

    std::string cell;
    Vector2 cellSize{200}, distance{300};  // between the middles of two cells
    Handle<ScrollView> scroll;
    Handle<SceneObject> content;
    Handle<TreeLines> lines;

    std::vector<TreeNode> nodes_;
    Vector2 margin_{0};  // puts a small tree into the middle
    OvrenUtils::Cells cells_;
};
