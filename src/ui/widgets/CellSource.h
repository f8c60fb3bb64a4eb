#pragma once

// A pool of copies of one template: the cells of a list, or notices. Unused copies are
// kept in a hidden object beside the first parent, and are destroyed with that object.
class CellSource {
public:
    // `templateName`: a template in assets/Prefab2. `size`: number of copies that are created at first.
    explicit CellSource(std::string templateName = "", int size = 5)
        : templateName_(std::move(templateName)), size_(size) {}

    const std::string& TemplateName() const { return templateName_; }
    // Takes a copy of the template from the pool, or creates one if the pool is empty, and makes it the last child of
    // `parent`. Returns nothing if the template doesn't exist.
    Handle<SceneObject> Get(const Handle<SceneObject>& parent);
    // Puts the copy back into the pool; does nothing if it is already there.
    void Return(const Handle<SceneObject>& cell);

private:
    std::string templateName_;
    int size_;
    Handle<SceneObject> store_;  // parent of the unused copies
};
