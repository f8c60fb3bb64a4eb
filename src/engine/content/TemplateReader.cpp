#include "engine/content/TemplateReader.h"

#include <pugixml.hpp>

#include "engine/Layers.h"
#include "engine/canvas/UIRect.h"
#include "engine/content/Assets.h"
#include "engine/content/BoundCall.h"
#include "engine/content/PlainWindow.h"
#include "engine/content/TemplateValue.h"
#include "engine/content/Theme.h"
#include "engine/content/XmlFile.h"

namespace engine {

namespace {

constexpr int kMostRepeats = 500;

bool IsClassName(std::string_view name) { return !name.empty() && name[0] >= 'A' && name[0] <= 'Z'; }

std::string ShortName(std::string_view file) {
    file.remove_prefix(file.find_last_of('/') + 1);
    return std::string(file.substr(0, file.find('.')));
}

// A value in braces is one that the user of the template sets: "{label}", or "{label:OK}" with a default.
struct Opening {
    std::string_view name, otherwise;
    explicit Opening(std::string_view value) {
        if (!value.starts_with('{') || !value.ends_with('}')) return;
        value = value.substr(1, value.size() - 2);
        const size_t colon = std::min(value.find(':'), value.size());
        name = value.substr(0, colon);
        otherwise = value.substr(std::min(colon + 1, value.size()));
    }
};

bool IsOwnAttribute(std::string_view name) {  // those that ReadObject handles by itself
    return name == "class" || name == "style" || name == "times" || name == "from" || name == "of" || name == "name";
}

}  // namespace

TemplateReader::TemplateReader(const XmlFile& file)
    : file_(&file), result_(MakeRef<Template>()), parts_(result_->parts_) {}

template <class Step>
void TemplateReader::Try(const pugi::xml_node& node, const Step& step) {
    source_ = node.offset_debug();
    try {
        step();
    } catch (const std::exception& mistake) {
        file_->Report(source_, mistake.what());
    }
}

// ---- Whole templates ----

Ref<Template> TemplateReader::ReadFile() {
    const pugi::xml_node root = file_->Root();
    if (root) ReadElement(root, -1);
    if (parts_.empty()) AddStandIn(-1, ShortName(file_->Name()));
    if (file_->IsBroken()) AddStandIn(0, file_->Name());
    if (!root.attribute("name")) parts_[0].name = ShortName(file_->Name());
    return Finish();
}

Ref<Template> TemplateReader::ReadStandIn() {
    AddStandIn(-1, ShortName(file_->Name()));
    return Finish();
}

Ref<Template> TemplateReader::ReadKind(const pugi::xml_node& element) {
    isKind_ = true;
    TemplatePart& root = parts_.emplace_back();
    root.name = element.name();
    Try(element, [&] {
        const Element whole{0, 1, nullptr};
        for (const pugi::xml_attribute attribute : element.attributes()) {
            if (attribute.name() == std::string_view("style"))
                ApplyStyle(whole, attribute.value());
            else
                SetAt(0, -1, attribute.name(), attribute.value());
        }
        ApplyPlacements();
    });
    ReadChildren(element, 0);
    return Finish();
}

void TemplateReader::AddObject(const pugi::xml_node& element) { ReadElement(element, -1); }

Ref<Template> TemplateReader::Finish() {
    for (TemplatePart& part : parts_) part.hasRect |= part.parent >= 0 && parts_[part.parent].hasRect;
    for (size_t i = 0; i < parts_.size(); ++i)
        for (TemplateComponent& component : parts_[i].components)
            for (TemplateSetting& setting : component.settings) Connect(static_cast<int>(i), *component.info, setting);
    return result_;
}

// ---- Elements ----

void TemplateReader::ReadElement(const pugi::xml_node& node, int parent) {
    const std::string_view name = node.name();
    if (name == "children") {
        result_->inside_ = parent;
    } else if (name == "rest") {
        Try(node, [&] { ReadRest(node, parent); });
    } else if (IsClassName(name) && parent >= 0) {
        Try(node, [&] { ReadComponent(node, parent); });
    } else {
        const int times = std::clamp(node.attribute("times").as_int(1), 0, kMostRepeats);
        const int first = node.attribute("from").as_int(0);
        for (int i = 0; i < times; ++i) {
            if (node.attribute("times")) numbers_.push_back(first + i);
            ReadObject(node, parent);
            if (node.attribute("times")) numbers_.pop_back();
        }
    }
}

void TemplateReader::ReadObject(const pugi::xml_node& node, int parent) {
    Element element;
    Ref<Template> kind;
    Try(node, [&] {
        kind = FindKind(node);
        element = Insert(*kind, parent);
        TemplatePart& part = parts_[element.part];
        if (node.name() != std::string_view("copy")) part.name = node.name();
        if (IsClassName(node.name())) AddComponent(element.part, node.name(), Naming::Attribute);
        if (const char* className = node.attribute("class").value(); *className)
            AddComponent(element.part, className, Naming::Attribute);
    });
    if (!kind) return AddStandIn(parent, node.name());
    if (const auto style = node.attribute("style")) Try(node, [&] { ApplyStyle(element, style.value()); });
    for (const pugi::xml_attribute attribute : node.attributes())
        if (!IsOwnAttribute(attribute.name())) Try(node, [&] { Set(element, attribute.name(), attribute.value()); });
    if (const std::string_view text = Trim(node.child_value()); !text.empty())
        Try(node, [&] { Set(element, "text", text); });
    if (const auto name = node.attribute("name")) Try(node, [&] { SetAt(element.part, -1, "name", name.value()); });
    ApplyPlacements();
    ReadChildren(node, element.part + std::max(kind->inside_, 0));
}

void TemplateReader::ReadChildren(const pugi::xml_node& node, int parent) {
    for (const pugi::xml_node child : node.children())
        if (child.type() == pugi::node_element) ReadElement(child, parent);
}

void TemplateReader::AddStandIn(int parent, const std::string& text) {
    const Ref<Template> kind = Theme::Current().FindKind("missing");
    const Element element = Insert(kind ? *kind : *MakeRef<Template>(), parent);
    parts_[element.part].name = text;
    if (kind) Guarded("a stand-in", [&] { Set(element, "text", text); });
}

Ref<Template> TemplateReader::FindKind(const pugi::xml_node& node) {
    static const Ref<Template> plain = MakeRef<Template>();
    const std::string_view name = node.name();
    if (name == "object" || IsClassName(name)) return plain;
    if (name == "copy") {
        const std::string_view wanted = node.attribute("of").value();
        if (wanted.empty()) throw Mistake("<copy> needs to say of which template: of=\"…\"");
        const std::string folder = file_->Name().substr(0, file_->Name().find_last_of('/') + 1);
        Assets& assets = Assets::Current();
        if (const auto beside = assets.Find<Template>(folder + std::string(wanted))) return beside;
        return assets.Get<Template>(wanted);
    }
    const Ref<Template> kind = Theme::Current().FindKind(name);
    if (!kind) throw Mistake(fmt::format("there is no element <{}>", name));
    return kind;
}

TemplateReader::Element TemplateReader::Insert(const Template& kind, int parent) {
    const int base = static_cast<int>(parts_.size());
    if (kind.parts_.empty()) {
        parts_.emplace_back().parent = parent;
        return {base, base + 1, &kind};
    }
    const std::function<void(TemplateSetting&)> shift = [&](TemplateSetting& setting) {
        if (setting.part >= 0) setting.part += base;
        setting.source = -1;
        for (TemplateSetting& inner : setting.inner) shift(inner);
    };
    for (const TemplatePart& original : kind.parts_) {
        TemplatePart& part = parts_.emplace_back(original);
        part.parent = original.parent < 0 ? parent : original.parent + base;
        for (TemplateComponent& component : part.components) {
            component.isOwn = component.isSpelt = false;
            for (TemplateSetting& setting : component.settings) shift(setting);
        }
    }
    return {base, static_cast<int>(parts_.size()), &kind};
}

int TemplateReader::AddComponent(int part, std::string_view className, Naming naming) {
    const ClassInfo* info = ClassInfo::Find(className);
    if (!info || !(*info)->isComponent || !(*info)->create)
        throw Mistake(fmt::format("there is no component {}", className));
    auto& components = parts_[part].components;
    // A name first speaks of a component that the object has anyway; a special kind of it takes its place.
    auto component = std::find_if(components.begin(), components.end(), [&](const TemplateComponent& known) {
        return !known.isSpelt && info->IsA(*known.info) && (naming == Naming::Element || !known.isOwn);
    });
    if (component == components.end()) component = components.insert(component, {.info = info});
    component->info = info;
    component->isOwn = true;
    component->isSpelt = naming == Naming::Element;
    if ((*info)->canvasRole != CanvasRole::None) parts_[part].hasRect = true;
    return static_cast<int>(component - components.begin());
}

void TemplateReader::ReadComponent(const pugi::xml_node& node, int part) {
    const int index = AddComponent(part, node.name(), Naming::Element);
    for (const pugi::xml_attribute attribute : node.attributes())
        Try(node, [&] { SetAt(part, index, attribute.name(), attribute.value()); });
    TemplateComponent& component = parts_[part].components[index];
    ReadFields(node, *component.info, component.settings);
}

// The elements inside a component or record are its fields: records, and lists of them.
void TemplateReader::ReadFields(const pugi::xml_node& node, const ClassInfo& info,
                                std::vector<TemplateSetting>& settings) {
    for (const pugi::xml_node child : node.children()) {
        if (child.type() != pugi::node_element) continue;
        Try(child, [&] {
            const FieldPlace place = FindField(info, child.name());
            if (!place.type) throw Mistake(fmt::format("{} has no field {}", info.Name(), child.name()));
            const bool isList = place.type->kind == FieldType::Kind::List;
            const FieldType& type = isList ? *place.type->element : *place.type;
            TemplateSetting setting;
            if (type.kind == FieldType::Kind::Record) {
                setting.kind = TemplateSetting::Kind::Record;
                setting.type = &type;
                TemplateComponent record{.info = &type.boundClass()};
                for (const pugi::xml_attribute attribute : child.attributes())
                    if (!SetField(record, attribute.name(), attribute.value()))
                        throw Mistake(fmt::format("{} has no field {}", record.info->Name(), attribute.name()));
                ReadFields(child, *record.info, record.settings);
                setting.inner = std::move(record.settings);
            } else {
                setting = ReadSetting(type, Trim(child.child_value()));
            }
            setting.offset = place.offset;
            setting.source = source_;
            if (isList) setting.list = place.type;
            settings.push_back(std::move(setting));
        });
    }
}

void TemplateReader::ReadRest(const pugi::xml_node& node, int parent) {
    const ClassInfo* info = nullptr;
    for (int part = parent; part >= 0 && !info; part = parts_[part].parent)
        for (const TemplateComponent& component : parts_[part].components)
            if (component.isOwn) info = component.info;
    if (!info) throw Mistake("<rest/> stands inside no class whose fields it could show");
    const XmlFile rest(file_->Name(), PlainWindow::Describe(*info, node.root()));
    const XmlFile* const file = std::exchange(file_, &rest);
    ReadChildren(rest.Root(), parent);
    file_ = file;
}

// ---- Attributes ----

void TemplateReader::Set(const Element& element, std::string_view name, std::string_view value) {
    bool isOpen = false;
    for (const TemplateOpening& opening : element.kind->openings_) {
        if (opening.name != name) continue;
        SetAt(element.part + opening.part, opening.component, opening.attribute, value);
        isOpen = true;
    }
    if (isOpen) return;
    if (const size_t dot = name.find('.'); dot != std::string_view::npos)
        for (int part = element.part + 1; part < element.end; ++part)
            if (parts_[part].name == name.substr(0, dot)) return SetAt(part, -1, name.substr(dot + 1), value);
    SetAt(element.part, -1, name, value);
}

void TemplateReader::SetAt(int part, int component, std::string_view name, std::string_view value) {
    std::string numbered;
    if (!numbers_.empty() && value.find("{n}") != std::string_view::npos) {
        numbered = value;
        for (size_t at = 0; (at = numbered.find("{n}", at)) != std::string::npos;)
            numbered.replace(at, 3, std::to_string(numbers_.back()));
        value = numbered;
    }
    if (const Opening opening(value); !opening.name.empty()) {
        result_->openings_.push_back({std::string(opening.name), part, component, std::string(name)});
        if (opening.otherwise.empty()) return;
        value = opening.otherwise;
    }
    auto& components = parts_[part].components;
    if (component >= 0) {
        if (name == "enabled")
            components[component].isEnabled = ReadBool(value);
        else if (!SetField(components[component], name, value))
            throw Mistake(fmt::format("{} has no field {}", components[component].info->Name(), name));
        return;
    }
    if (SetPlacement(part, name, value) || SetOfObject(part, name, value)) return;
    // What this file says of a class comes before what an element consists of.
    for (const bool own : {true, false})
        for (TemplateComponent& candidate : components)
            if (candidate.isOwn == own && SetField(candidate, name, value)) return;
    throw Mistake(fmt::format("<{}> has no {}", parts_[part].name, name));
}

bool TemplateReader::SetOfObject(int part, std::string_view name, std::string_view value) {
    TemplatePart& object = parts_[part];
    if (name == "name") {
        object.name = value;
    } else if (name == "id") {
        object.name = value;
        BindId(part, value);
    } else if (name == "active") {
        object.isActive = ReadBool(value);
    } else if (name == "tag") {
        object.tag = value;
    } else if (name == "layer") {
        object.layer = Layers::Find(value);
        if (object.layer < 0) throw Mistake(fmt::format("there is no layer {}", value));
    } else if (name == "position") {
        object.position = ReadVector3(value);
    } else if (name == "z") {
        object.position.z = ReadNumber(value);
    } else if (name == "rotation") {
        const std::vector<float> numbers = ReadNumbers(value);
        object.angles = numbers.size() == 1 ? Vector3(0, 0, numbers[0]) : ReadVector3(value);
    } else if (name == "scale") {
        object.scale = ReadVector3(value);
    } else if (name == "style") {
        ApplyStyle({part, part + 1, nullptr}, value);
    } else {
        return false;
    }
    return true;
}

bool TemplateReader::SetPlacement(int part, std::string_view name, std::string_view value) {
    TemplateSpan x, y;
    if (name == "left") {
        x.near = ReadLength(value);
    } else if (name == "right") {
        x.far = ReadLength(value);
    } else if (name == "bottom") {
        y.near = ReadLength(value);
    } else if (name == "top") {
        y.far = ReadLength(value);
    } else if (name == "width") {
        x.size = ReadLength(value);
    } else if (name == "height") {
        y.size = ReadLength(value);
    } else if (name == "x") {
        x.shift = ReadNumber(value);
    } else if (name == "y") {
        y.shift = ReadNumber(value);
    } else if (name == "pivot") {
        const Vector2 pivot = ReadVector2(value);
        x.pivot = pivot.x;
        y.pivot = pivot.y;
    } else if (name == "size") {
        const auto lengths = Split(value, " ,");
        if (lengths.empty()) throw Mistake("size=\"\" says nothing");
        x.size = ReadLength(lengths.front());
        y.size = ReadLength(lengths.back());
    } else if (name == "fill") {
        const std::vector<float> margins = ReadNumbers(value);  // of all sides; or of the sides, then top and bottom
        if (margins.empty()) throw Mistake("fill=\"\" says no margin");
        x.near = x.far = TemplateSpan::Length{0, margins.front()};
        y.near = y.far = TemplateSpan::Length{0, margins.back()};
    } else {
        return false;
    }
    parts_[part].hasRect = true;
    auto found = std::find_if(placements_.begin(), placements_.end(), [&](const auto& p) { return p.part == part; });
    if (found == placements_.end()) found = placements_.insert(found, {part, {}, {}});
    const auto merge = [](TemplateSpan& all, const TemplateSpan& one) {
        if (one.near) all.near = one.near;
        if (one.far) all.far = one.far;
        if (one.size) all.size = one.size;
        if (one.shift) all.shift = one.shift;
        if (one.pivot) all.pivot = one.pivot;
    };
    merge(found->x, x);
    merge(found->y, y);
    return true;
}

// An element's own attributes replace the placement of its kind together, not one by one.
void TemplateReader::ApplyPlacements() {
    for (const Placement& placement : placements_) {
        parts_[placement.part].x.Override(placement.x);
        parts_[placement.part].y.Override(placement.y);
    }
    placements_.clear();
}

bool TemplateReader::SetField(TemplateComponent& component, std::string_view name, std::string_view value) {
    const FieldPlace place = FindField(*component.info, name);
    if (!place.type) return false;
    std::vector<TemplateSetting> settings;
    if (*place.type->type == typeid(BoundCalls)) {
        settings = ReadCalls(value);
        for (TemplateSetting& call : settings) call.type = place.type;
    } else if (place.type->kind == FieldType::Kind::List) {
        settings = ReadList(*place.type, value);
    } else {
        settings.push_back(ReadSetting(*place.type, value));
    }
    // Said again, it replaces what was said before.
    std::erase_if(component.settings, [&](const TemplateSetting& old) {
        return old.offset == place.offset && (old.list ? old.list : old.type) == place.type;
    });
    for (TemplateSetting& setting : settings) {
        setting.offset = place.offset;
        setting.source = source_;
        component.settings.push_back(std::move(setting));
    }
    return true;
}

void TemplateReader::ApplyStyle(const Element& element, std::string_view name) {
    const auto* style = Theme::Current().FindStyle(name);
    if (!style) throw Mistake(fmt::format("there is no style {}", name));
    for (const auto& [attribute, value] : *style) {
        if (element.kind)
            Set(element, attribute, value);
        else
            SetAt(element.part, -1, attribute, value);
    }
    if (element.kind) ApplyPlacements();
}

void TemplateReader::BindId(int part, std::string_view id) {
    for (int owner = parts_[part].parent; owner >= 0; owner = parts_[owner].parent)
        for (TemplateComponent& component : parts_[owner].components) {
            if (!component.isOwn) continue;
            const FieldPlace place = FindField(*component.info, id);
            if (!place.type) continue;
            const bool isList = place.type->kind == FieldType::Kind::List;
            TemplateSetting setting;
            setting.type = isList ? place.type->element : place.type;
            if (setting.type->kind != FieldType::Kind::Object && setting.type->kind != FieldType::Kind::Component)
                throw Mistake(fmt::format("{}.{} holds no object", component.info->Name(), id));
            setting.list = isList ? place.type : nullptr;
            setting.kind = TemplateSetting::Kind::Part;
            setting.offset = place.offset;
            setting.part = part;
            setting.name = id;
            setting.source = source_;
            component.settings.push_back(std::move(setting));
            return;
        }
    if (!isKind_) throw Mistake(fmt::format("no class around it has a field {}; plain names are given by name=", id));
}

// ---- References ----

void TemplateReader::Connect(int part, const ClassInfo& owner, TemplateSetting& setting) {
    if (setting.kind == TemplateSetting::Kind::Call) {
        if (setting.part < 0) ConnectCall(part, setting);
    } else if (setting.kind == TemplateSetting::Kind::Part && !setting.name.empty()) {
        if (setting.part < 0) setting.part = FindPart(part, setting.name);
        const FieldType* type = setting.type;
        if (setting.part < 0) {
            file_->Report(setting.source, fmt::format("{}: there is no object {}", owner.Name(), setting.name));
            setting.kind = TemplateSetting::Kind::Value;
        } else if (type && type->kind == FieldType::Kind::Component && type->boundClass &&
                   !HasComponent(setting.part, type->boundClass())) {
            file_->Report(setting.source, fmt::format("{} needs a {}, and <{}> has none", setting.name,
                                                      type->boundClass().Name(), parts_[setting.part].name));
            setting.kind = TemplateSetting::Kind::Value;
        }
        setting.name.clear();
    }
    if (setting.kind != TemplateSetting::Kind::Call)
        for (TemplateSetting& inner : setting.inner) Connect(part, owner, inner);
}

void TemplateReader::ConnectCall(int part, TemplateSetting& call) {
    for (int above = part; above >= 0 && call.part < 0; above = parts_[above].parent)
        for (const TemplateComponent& component : parts_[above].components) {
            const Member* member = component.info->FindMember(call.name);
            if (!member || member->IsField()) continue;
            if (call.inner.size() > member->parameters.size())
                file_->Report(call.source, fmt::format("{} takes {} values", call.name, member->parameters.size()));
            call.part = above;
            break;
        }
    // What a kind of element calls is known only where it is used.
    if (call.part < 0 && isKind_) return;
    if (call.part < 0) file_->Report(call.source, fmt::format("no class around it has an operation {}", call.name));
    for (TemplateSetting& argument : call.inner) {
        if (argument.kind != TemplateSetting::Kind::Part || argument.part >= 0) continue;
        argument.part = FindPart(part, argument.name);
        if (argument.part >= 0) continue;
        file_->Report(call.source, fmt::format("there is no object {}", argument.name));
        argument.kind = TemplateSetting::Kind::Value;
    }
}

// The object of that name that is nearest: below `from`, then below its parents. "this" is `from` itself.
int TemplateReader::FindPart(int from, std::string_view name) const {
    if (name == "this") return from;
    for (int around = from; around >= 0; around = parts_[around].parent)
        for (size_t i = around; i < parts_.size(); ++i)
            if (parts_[i].name == name && IsInside(static_cast<int>(i), around)) return static_cast<int>(i);
    return -1;
}

bool TemplateReader::IsInside(int part, int ancestor) const {
    while (part > ancestor) part = parts_[part].parent;
    return part == ancestor;
}

bool TemplateReader::HasComponent(int part, const ClassInfo& info) const {
    for (size_t i = part; i < parts_.size(); ++i)
        if (IsInside(static_cast<int>(i), part))
            for (const TemplateComponent& component : parts_[i].components)
                if (component.info->IsA(info)) return true;
    return &info == &UIRect::StaticClass() && parts_[part].hasRect;
}

}  // namespace engine
