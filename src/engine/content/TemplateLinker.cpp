#include "engine/content/TemplateLinker.h"

#include "engine/canvas/LayoutElement.h"
#include "engine/canvas/LineLayout.h"
#include "engine/canvas/UIRect.h"
#include "engine/content/TemplateValue.h"
#include "engine/content/XmlFile.h"

namespace engine {

void TemplateLinker::Link() {
    for (size_t i = 0; i < parts_.size(); ++i) {
        TemplatePart& part = parts_[i];
        // An object with a position in space takes no part in the layout around it, so that a window can hold a model.
        part.hasRect |= part.parent >= 0 && parts_[part.parent].hasRect && part.position == Vector3(0);
        if (use_ == Use::Whole) AskForRoom(static_cast<int>(i));
    }
    for (size_t i = 0; i < parts_.size(); ++i)
        for (TemplateComponent& component : parts_[i].components)
            for (TemplateSetting& setting : component.settings) Connect(static_cast<int>(i), *component.info, setting);
}

// If the object stands in a line layout and the XML file gives its size, adds a LayoutElement that asks for this size.
// Otherwise the layout would choose another one.
void TemplateLinker::AskForRoom(int part) {
    TemplatePart& object = parts_[part];
    const auto is = [](const TemplatePart& tested, const ClassInfo& info) {
        return std::any_of(tested.components.begin(), tested.components.end(),
                           [&](const TemplateComponent& component) { return component.info->IsA(info); });
    };
    // A list cell has a file of its own, so the layout around it isn't known here. A minimum size such as "240+" shows
    // that it will stand in a line layout.
    const auto isLeast = [](const TemplateSpan& span) { return span.size && span.size->isLeast; };
    const bool isInLine = object.parent < 0 ? isLeast(object.x) || isLeast(object.y)
                                            : is(parts_[object.parent], LineLayout::StaticClass());
    if (!isInLine) return;
    if (is(object, LayoutElement::StaticClass()) || (!object.x.size && !object.y.size)) return;
    TemplateComponent& element =
        object.components.emplace_back(TemplateComponent{.info = &LayoutElement::StaticClass()});
    const auto ask = [&](const TemplateSpan& span, const std::string& direction) {
        if (!span.size) return;
        if (span.size->part > 0) AddSetting(element, "flexible" + direction, fmt::format("{}", span.size->part));
        if (span.size->part <= 0) AddSetting(element, "min" + direction, fmt::format("{}", span.size->units));
        if (span.size->part > 0 || span.size->isLeast) return;
        AddSetting(element, "preferred" + direction, fmt::format("{}", span.size->units));
        // With a flexible size of 0, the object doesn't grow if the layout has more room.
        AddSetting(element, "flexible" + direction, "0");
    };
    ask(object.x, "Width");
    ask(object.y, "Height");
}

void TemplateLinker::Connect(int part, const ClassInfo& owner, TemplateSetting& setting) {
    if (setting.kind == TemplateSetting::Kind::Call) {
        if (setting.part < 0) ConnectCall(part, setting);
    } else if (setting.kind == TemplateSetting::Kind::Part && !setting.name.empty()) {
        const FieldType* type = setting.type;
        if (setting.part < 0) setting.part = FindPart(part, setting.name, type);
        // If this template is an element of others, a missing object is no mistake yet: it may be in the template that
        // uses the element.
        if (setting.part < 0 && use_ == Use::Element) return;
        if (setting.part < 0) {
            file_.Report(setting.source, fmt::format("{}: there is no object {}", owner.Name(), setting.name));
            setting.kind = TemplateSetting::Kind::Value;
        } else if (type && type->kind == FieldType::Kind::Component && type->boundClass &&
                   !HasComponent(setting.part, type->boundClass())) {
            file_.Report(setting.source, fmt::format("{} needs a {}, and <{}> has none", setting.name,
                                                     type->boundClass().Name(), parts_[setting.part].name));
            setting.kind = TemplateSetting::Kind::Value;
        }
        setting.name.clear();
    }
    if (setting.kind != TemplateSetting::Kind::Call)
        for (TemplateSetting& inner : setting.inner) Connect(part, owner, inner);
}

void TemplateLinker::ConnectCall(int part, TemplateSetting& call) {
    for (int above = part; above >= 0 && call.part < 0; above = parts_[above].parent)
        for (const TemplateComponent& component : parts_[above].components) {
            const Member* member = component.info->FindMember(call.name);
            if (!member || member->IsField()) continue;
            if (call.inner.size() > member->parameters.size())
                file_.Report(call.source, fmt::format("{} does not take {} values", call.name, call.inner.size()));
            call.part = above;
            break;
        }
    // An element may call an operation of the template that uses the element, so a missing operation is no mistake yet.
    if (call.part < 0 && use_ == Use::Element) return;
    if (call.part < 0) file_.Report(call.source, fmt::format("no class around it has an operation {}", call.name));
    for (TemplateSetting& argument : call.inner) {
        if (argument.kind != TemplateSetting::Kind::Part || argument.part >= 0) continue;
        argument.part = FindPart(part, argument.name);
        if (argument.part >= 0) continue;
        file_.Report(call.source, fmt::format("there is no object {}", argument.name));
        argument.kind = TemplateSetting::Kind::Value;
    }
}

// Returns the nearest object with this name: searches below `from`, then below each of its parents. "this" means `from`
// itself; "above" means the nearest parent with a component of the field's class. Returns -1 if there is none.
int TemplateLinker::FindPart(int from, std::string_view name, const FieldType* type) const {
    if (name == "this") return from;
    if (name == "above" && type && type->boundClass) {
        for (int around = parts_[from].parent; around >= 0; around = parts_[around].parent)
            for (const TemplateComponent& component : parts_[around].components)
                if (component.info->IsA(type->boundClass())) return around;
        return -1;
    }
    for (int around = from; around >= 0; around = parts_[around].parent)
        for (size_t i = around; i < parts_.size(); ++i)
            if (parts_[i].name == name && IsInside(static_cast<int>(i), around)) return static_cast<int>(i);
    return -1;
}

bool TemplateLinker::IsInside(int part, int ancestor) const {
    while (part > ancestor) part = parts_[part].parent;
    return part == ancestor;
}

bool TemplateLinker::HasComponent(int part, const ClassInfo& info) const {
    for (size_t i = part; i < parts_.size(); ++i)
        if (IsInside(static_cast<int>(i), part))
            for (const TemplateComponent& component : parts_[i].components)
                if (component.info->IsA(info)) return true;
    return &info == &UIRect::StaticClass() && parts_[part].hasRect;
}

}  // namespace engine
