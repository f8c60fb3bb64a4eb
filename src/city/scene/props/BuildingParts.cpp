#include "city/scene/props/BuildingParts.h"

static constexpr float kSpinSpeed = 40;  // speed of the parts named "spin", in degrees a second
static constexpr int kLevelsWithoutParts = 2;

void BuildingParts::Find(SceneObject& model) {
    model_ = &model;
    const auto search = [this](const auto& self, SceneObject& part) -> void {
        const std::string& name = part.Name();
        auto* parts = name == "spin" ? &spinning_ : name == "hover" ? &hovering_ : name == "sway" ? &swaying_ : nullptr;
        if (parts) parts->push_back({&part, part.LocalPosition()});
        for (SceneObject* child : part.Children()) self(self, *child);
    };
    search(search, model);
    time_ = model.Position().x + model.Position().z;  // each building starts at another point of the movement
}

int BuildingParts::StageAt(int level, int maxLevel) {
    if (maxLevel <= 1) return 3;
    const int thirds = (level * 3 - 1) / maxLevel;
    return thirds > 0 ? thirds + 1 : level > kLevelsWithoutParts;
}

void BuildingParts::ShowStages(int level, int maxLevel) {
    for (const int stage : {1, 2, 3})
        if (const auto part = model_->FindChild("stage" + std::to_string(stage)))
            part->SetActive(stage <= StageAt(level, maxLevel));
}

void BuildingParts::Move(float seconds) {
    time_ += seconds;
    for (const Part& part : spinning_) part.object->SetLocalAngles({0, time_ * kSpinSpeed, 0});
    for (const Part& part : hovering_)
        part.object->SetLocalPosition(part.rest + Vector3(0, 0.25f * std::sin(time_ * 1.7f), 0));
    for (const Part& part : swaying_) part.object->SetLocalAngles({0, 0, 3 * std::sin(time_)});
}
