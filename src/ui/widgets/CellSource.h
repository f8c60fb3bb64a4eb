#pragma once
#include <string>
#include <vector>

// Copies of one template that come and go and are used again: the cells of a list, or notices. Those that nobody uses
// are hidden beside the object that they were last in, and end with it.
class CellSource {
public:
    // `templateName` as in assets/Prefab2; `size`: how many are made at first.
    explicit CellSource(std::string templateName = "", int size = 5)
        : templateName_(std::move(templateName)), size_(size) {}

    const std::string& TemplateName() const { return templateName_; }
    // Switched on, and the last child of its parent. Nothing when there is no such template.
    Handle<SceneObject> Get(const Handle<SceneObject>& parent);
    void Return(const Handle<SceneObject>& cell);  // one that is back already stays there

private:
    std::string templateName_;
    int size_;
    Handle<SceneObject> store_;  // its children are free
};
