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
    std::string clip = "idle";  // begins when the figure is switched on
    bool isLoop = true;         // plays its clip again and again
    float speed = 1;
    float blend = 0.2f;  // seconds in which a clip flows into the next

    const Ref<FigureModel>& Model() const { return model_; }
    void SetModel(Ref<FigureModel> model);
    void SetMirrored(bool mirrored);

    // From its beginning; false when the figure has no such clip.
    bool Play(const std::string& name);
    std::vector<std::string> ClipNames() const { return model_ ? model_->ClipNames() : std::vector<std::string>(); }
    // Each time a clip is through, also when it begins again.
    Signal<> onClipEnd;

    void BuildMesh(UIMesh& mesh) override;
    Vector2 PreferredSize() override { return model_ ? model_->Size() : Vector2(-1); }
    void Animate(float seconds) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(Figure)
    struct Placement {  // of a part: x and y of its own axes, and its joint
        Vector2 right{1, 0}, up{0, 1}, joint{0};
    };
    void FindPoses();
    Placement PlacementOf(const FigureModel::Part& part, const PartPose& pose, const Placement& parent) const;

    Ref<FigureModel> model_;
    bool isMirrored_ = false;
    ClipMixer mixer_;
    bool isStopped_ = false;       // a clip that is not to be played again has ended
    std::vector<PartPose> poses_;  // of all parts
    std::vector<Placement> places_;
};

}  // namespace engine
