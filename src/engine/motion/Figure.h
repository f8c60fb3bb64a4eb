#pragma once
#include "engine/canvas/Graphic.h"
#include "engine/motion/Animations.h"
#include "engine/motion/ClipMixer.h"
#include "engine/motion/FigureModel.h"

namespace engine {

// A flat character on a canvas, moved by its clips. It stands in the middle of its rectangle's lower edge and is
// as large as fits.
class Figure : public Graphic, public Animated {
public:
    std::string clip = "idle";  // name of the last played clip, which starts again when the figure is enabled
    // Whether each clip is repeated until another one is played. If false, even looping clips are played only once.
    bool isLoop = true;
    float speed = 1;
    float blend = 0.2f;  // seconds in which one clip blends into the next

    const Ref<FigureModel>& Model() const { return model_; }
    void SetModel(Ref<FigureModel> model);
    void SetMirrored(bool mirrored);

    // Plays a clip from its start; returns false if the figure has none with this name.
    bool Play(const std::string& name);
    std::vector<std::string> ClipNames() const { return model_ ? model_->ClipNames() : std::vector<std::string>(); }
    // Emitted each time a clip reaches its end, even if it then repeats.
    Signal<> onClipEnd;

    void BuildMesh(UIMesh& mesh) override;
    Vector2 PreferredSize() override { return model_ ? model_->Size() : Vector2(-1); }
    void Animate(float seconds) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(Figure)
    struct Placement {  // where a part is drawn: directions of its x and y axes, position of its joint
        Vector2 right{1, 0}, up{0, 1}, joint{0};
    };
    void FindPoses();
    // Returns the colour of the light or the shade at an edge.
    static Color Shaded(const FigureMesh::Vertex& vertex, const Placement& at);
    Placement PlacementOf(const FigureModel::Part& part, const PartPose& pose, const Placement& parent) const;

    Ref<FigureModel> model_;
    bool isMirrored_ = false;
    ClipMixer mixer_;
    bool isStopped_ = false;       // whether a clip that isn't repeated has ended
    std::vector<PartPose> poses_;  // for each part of the model, how the clips change it in this frame
    std::vector<Placement> places_;
};

}  // namespace engine
