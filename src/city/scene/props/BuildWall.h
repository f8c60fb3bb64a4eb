#pragma once

namespace engine {
class Animator;
class Material;
class MeshRenderer;
}  // namespace engine

// The scaffold around a building that is being built or upgraded.
class BuildWall : public Component {
public:
    void Surround(const SceneObject& building);  // gives the scaffold the size of the building
    // Shows only the part of a new building that is finished, according to the job on this block.
    void Raise(const SceneObject& building, int blockId);

    void ClearAllState();
    void SetAnimatorUp();  // from now on, its builders are heard now and then while it is in view
    void SetAnimatorFall() { Play("fall"); }
    void Celebrate();  // the builders cheer about the finished work before they go
    // Lets the scaffold rise and fall again, for a building that is finished at once.
    void SetAnimatorInstant() { Play("instant"); }

    void OnFrame() override;
    void OnDestroy() override { ShowWhole(); }

private:
    BOUND(BuildWall)
    void Play(const char* flag);
    void AwaitWork();
    void Work();
    float FinishedShare() const;
    void ShowWhole();

    Handle<Animator> animator;
    Handle<SceneObject> frame;     // grows with the building
    Handle<SceneObject> crew;      // people and loads: they only move with the frame
    Handle<SceneObject> confetti;  // flies when the work is done
    Vector3 inside{6, 5, 6};       // size of a building that fits into the frame
    Ref<Material> rising;          // shows the finished part of a new building

    // A part of the new building, and its look when it is finished.
    struct Part {
        Handle<MeshRenderer> renderer;
        std::vector<Ref<Material>> materials;
        bool castsShadow;
    };
    std::vector<Part> parts_;
    Handle<SceneObject> people_;  // come when the new building is finished
    int blockId_ = 0;
    float share_ = 0;  // the share of the new building's height that is shown
    float foot_ = 0, height_ = 0;
};
