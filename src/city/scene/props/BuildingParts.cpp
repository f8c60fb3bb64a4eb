/*
 * Sorts the parts of a model by name in one walk, and then works on the resulting lists: the level
 * switches some parts on and off, and passing time moves others. Find therefore has to come before
 * ShowLevel and Move. Paint walks the model anew and remembers the last material.
 */
#include "city/scene/props/BuildingParts.h"

#include "engine/render/MeshRenderer.h"

static constexpr float kSpinSpeed = 40;  // speed of the parts named "spin", in degrees a second

// Returns the level after the prefix in a part's name, or 0 if the name has another form.
static int LevelAfter(std::string_view prefix, std::string_view name) {
    // Stays 0 if no digits follow the prefix. Text after the digits is ignored: "level3b" gives 3.
    int level = 0;
    if (name.starts_with(prefix)) std::from_chars(name.data() + prefix.size(), name.data() + name.size(), level);
    return level;
}

void BuildingParts::Find(SceneObject& model) {
    const auto search = [this](const auto& self, SceneObject& part) -> void {
        const std::string& name = part.Name();
        auto* parts = name == "spin" ? &spinning_ : name == "hover" ? &hovering_ : name == "sway" ? &swaying_ : nullptr;
        if (parts) parts->push_back({&part, part.LocalPosition()});
        // A level of 0 means no match, so a part called "level0" isn't listed.
        if (const int level = LevelAfter("level", name)) additions_.emplace_back(level, &part);
        if (const int level = LevelAfter("below", name)) replaced_.emplace_back(level, &part);
        for (SceneObject* child : part.Children()) self(self, *child);
    };
    search(search, model);
    time_ = model.Position().x + model.Position().z;  // each building starts at another point of the movement
}

void BuildingParts::ShowLevel(int level) {
    // "below3" and "level3" swap without a gap: level 2 shows the first, level 3 the second.
    for (const auto& [first, part] : additions_) part->SetActive(level >= first);
    for (const auto& [end, part] : replaced_) part->SetActive(level < end);
}

void BuildingParts::Paint(SceneObject& model, const Ref<Material>& material) {
    const Ref<Material> before = std::exchange(paint_, material);
    // At first, paint_ is empty, so the parts without a material are the ones that match.
    if (before == material) return;
    const auto paint = [&](const auto& self, SceneObject& part) -> void {
        if (part.Name() == "people") return;
        if (const auto renderer = part.GetComponent<MeshRenderer>(); renderer && renderer->GetMaterial() == before)
            renderer->SetMaterial(material);  // keeps the highlight of a chosen building
        for (SceneObject* child : part.Children()) self(self, *child);
    };
    paint(paint, model);
}

void BuildingParts::Move(float seconds) {
    time_ += seconds;
    for (const Part& part : spinning_) part.object->SetLocalAngles({0, time_ * kSpinSpeed, 0});
    // The offset is added to the resting place, not to the current one, so the part can't drift
    // away.
    for (const Part& part : hovering_)
        part.object->SetLocalPosition(part.rest + Vector3(0, 0.25f * std::sin(time_ * 1.7f), 0));
    for (const Part& part : swaying_) part.object->SetLocalAngles({0, 0, 3 * std::sin(time_)});
}
