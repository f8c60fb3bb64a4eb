/*
 * Turns an XML tree into the flat list of objects that makes up a template. ReadElement decides
 * what a node is: a component or record of the object around it, or a new object. A new object
 * starts as a copy of its kind's parts, then takes its style, its own attributes and its children,
 * so later steps override earlier ones. Mistakes are thrown and end in Try, which logs them and
 * lets the reading go on. Finish links references between objects and must come last, when the
 * list is complete.
 */
#include "engine/content/TemplateReader.h"

#include <pugixml.hpp>

#include "engine/Layers.h"
#include "engine/content/Assets.h"
#include "engine/content/RecordReader.h"
#include "engine/content/TemplateLinker.h"
#include "engine/content/TemplateValue.h"
#include "engine/content/Theme.h"
#include "engine/content/XmlFile.h"

namespace engine {

namespace {

// Limits far above the needs of a hand-written file, so that a damaged one can't use up the memory.
constexpr int kMaxRepeats = 500;
constexpr size_t kMaxObjects = 50'000;

// The first letter decides what an element means: with a capital it names a component class,
// otherwise a kind of element or record from the theme.
bool IsClassName(std::string_view name) { return !name.empty() && name[0] >= 'A' && name[0] <= 'Z'; }

// Turns "ui/Shop.window.xml" into "Shop". Without a slash, find_last_of returns npos, and npos + 1
// wraps to 0, so nothing is cut off.
std::string ShortName(std::string_view file) {
    file.remove_prefix(file.find_last_of('/') + 1);
    return std::string(file.substr(0, file.find('.')));
}

// A value in braces names an attribute that is set where the template is used: "{label}", or "{label:OK}" with a
// default. Double braces stay unchanged: they are placeholders that a text fills in later.
struct Opening {
    // An empty `name` means that the value is an ordinary one. Both views point into the text
    // given to the constructor, which must outlive them.
    std::string_view name, otherwise;
    explicit Opening(std::string_view value) {
        if (!value.starts_with('{') || value.starts_with("{{") || !value.ends_with('}')) return;
        value = value.substr(1, value.size() - 2);
        // For "{label:OK}" the colon is at 5, which gives "label" and "OK". Without a colon, both
        // minimums stop at the end of the text, so `otherwise` is empty.
        const size_t colon = std::min(value.find(':'), value.size());
        name = value.substr(0, colon);
        otherwise = value.substr(std::min(colon + 1, value.size()));
    }
};

// Returns whether TemplateReader itself uses the attribute, such as `times` or `class`. Such an attribute sets no
// field.
bool IsOwnAttribute(std::string_view name) {
    static const std::set<std::string_view> own = {"class", "style", "times", "step", "turn", "of", "name", "in"};
    return own.contains(name);
}

// Places one of several repeated objects, counted by `number` from 0. Relative to the one before, each is moved by the
// attribute `step`, and turned around the centre by `turn` degrees.
void Repeat(const pugi::xml_node& node, int number, Vector3& position, Vector3& angles) {
    // The turn comes first, so the step itself isn't turned. With number 2, turn="0 0 90" and
    // step="10 0 0", an object at (100, 0, 0) goes to (-100, 0, 0) and then to (-80, 0, 0). Number
    // 0 leaves the object where it is.
    if (const auto turn = node.attribute("turn")) {
        const Quaternion way = FromAngles(ReadVector3(turn.value()) * static_cast<float>(number));
        position = way * position;
        angles = ToAngles(way * FromAngles(angles));
    }
    if (const auto step = node.attribute("step")) position += ReadVector3(step.value()) * static_cast<float>(number);
}

}  // namespace

// `parts_` stands for the list inside `result_`, so objects added to it are already in the
// template that Finish returns.
TemplateReader::TemplateReader(const XmlFile& file)
    : file_(file), result_(MakeRef<Template>()), parts_(result_->parts_) {}

// Runs one step of the reading. If it throws, what it has changed so far stays, and the caller
// goes on with the next step. For this reason, callers wrap each attribute on its own: one wrong
// value doesn't cost the others. `source_` is set first, because SetAt and BindId store it in the
// settings they make.
template <class Step>
void TemplateReader::Try(const pugi::xml_node& node, const Step& step) {
    source_ = node.offset_debug();
    try {
        step();
    } catch (const std::exception& mistake) {
        file_.Report(source_, mistake.what());
    }
}

// ---- Whole templates ----

Ref<Template> TemplateReader::ReadFile() {
    const pugi::xml_node root = file_.Root();
    if (root) ReadElement(root, -1);
    // The root may have created nothing, for example with times="0". The lines below need an
    // object at index 0.
    if (parts_.empty()) AddStandIn(-1, ShortName(file_.Name()));
    if (file_.IsBroken()) AddStandIn(0, file_.Name());
    if (!root.attribute("name")) parts_[0].name = ShortName(file_.Name());
    return Finish();
}

Ref<Template> TemplateReader::ReadStandIn() {
    AddStandIn(-1, ShortName(file_.Name()));
    return Finish();
}

Ref<Template> TemplateReader::ReadKind(const pugi::xml_node& element) {
    // Must be set before anything is read: BindId and Finish treat names that aren't found more
    // leniently in an element's definition.
    isKind_ = true;
    Element whole;
    Ref<Template> base = MakeRef<Template>();
    Try(element, [&] {
        // If `is` is absent or names an unknown kind, `base` stays an empty template, and Insert
        // makes one plain object of it.
        if (const auto is = element.attribute("is")) base = FindKind(is.value());
    });
    whole = Insert(*base, -1);
    parts_[0].name = element.name();
    // The part indices in these can be taken over unchanged, because the base was inserted at
    // index 0. This has to happen before the attributes are read, since those may add openings of
    // their own, which the assignment would wipe out.
    result_->openings_ = base->openings_;
    result_->inside_ = base->inside_;
    for (const pugi::xml_attribute attribute : element.attributes())
        if (attribute.name() != std::string_view("is"))
            Try(element, [&] { Set(whole, attribute.name(), attribute.value()); });
    ApplyPlacements();
    ReadChildren(element, whole);
    return Finish();
}

void TemplateReader::AddObject(const pugi::xml_node& element) { ReadElement(element, -1); }

Ref<Template> TemplateReader::Finish() {
    // An object may refer to one that comes later in the file, so names are resolved only here.
    TemplateLinker(parts_, file_, isKind_ ? TemplateLinker::Use::Element : TemplateLinker::Use::Whole).Link();
    return result_;
}

// ---- Elements ----

void TemplateReader::ReadElement(const pugi::xml_node& node, int parent) {
    const std::string_view name = node.name();
    if (parts_.size() >= kMaxObjects) {
        // The exchange returns the old flag, so the message appears once, however many elements
        // are left out.
        if (!std::exchange(isFull_, true)) file_.Report(node, "too many objects");
    } else if (name == "children") {
        // Creates no object. It marks the object around it as the one that receives the children
        // wherever this template is used as an element.
        result_->inside_ = parent;
    } else if (IsClassName(name) && parent >= 0) {
        Try(node, [&] { ReadComponent(node, parent); });
    } else if (!node.attribute("times")) {
        ReadOnce(node, parent);
    } else {
        const int times = std::clamp(node.attribute("times").as_int(), 0, kMaxRepeats);
        for (int i = 0; i < times; ++i) {
            // The number stays on the stack while the object's children are read, so they can use
            // it as well. In nested repeats, the innermost number counts.
            numbers_.push_back(i);
            ReadOnce(node, parent);
            numbers_.pop_back();
        }
    }
}

void TemplateReader::ReadOnce(const pugi::xml_node& node, int parent) {
    // A record goes into a list of a component of the object around it, so it can't be the root.
    // If the theme has a record and a kind of the same name, the record wins below the root.
    if (parent >= 0 && Theme::Current().FindRecord(node.name()))
        Try(node, [&] { ReadRecord(node, parent); });
    else
        ReadObject(node, parent);
}

void TemplateReader::ReadObject(const pugi::xml_node& node, int parent) {
    Element element;
    Ref<Template> kind;
    Try(node, [&] {
        const bool isCopy = node.name() == std::string_view("copy");
        kind = isCopy ? FindCopied(node) : FindKind(node.name());
        element = Insert(*kind, parent);
        // A copy keeps the name that the first object has in the copied template.
        if (!isCopy) parts_[element.part].name = node.name();
        if (IsClassName(node.name())) AddComponent(element.part, node.name(), Naming::Attribute);
        if (const char* className = node.attribute("class").value(); *className)
            AddComponent(element.part, className, Naming::Attribute);
    });
    // `kind` is null only if the kind or template wasn't found; then the children are left out,
    // too. If just a component class was wrong, the object exists by now and reading continues
    // without that component.
    if (!kind) return AddStandIn(parent, node.name());
    if (const auto style = node.attribute("style")) Try(node, [&] { ApplyStyle(element, style.value()); });
    for (const pugi::xml_attribute attribute : node.attributes())
        if (!IsOwnAttribute(attribute.name())) Try(node, [&] { Set(element, attribute.name(), attribute.value()); });
    // Text between the tags is a short form of the attribute `text`, and it is set after the
    // attributes.
    if (const std::string_view text = Trim(node.child_value()); !text.empty())
        Try(node, [&] { Set(element, "text", text); });
    // Goes straight to the object, past the openings of its kind. It comes after `id` and may
    // replace the name given there; the reference made by BindId holds an index and isn't
    // affected.
    if (const auto name = node.attribute("name")) Try(node, [&] { SetAt(element.part, -1, "name", name.value()); });
    ApplyPlacements();
    // Also runs for objects inside a repeated one, but moves only those that have a `step` or
    // `turn` themselves.
    if (!numbers_.empty())
        Try(node, [&] { Repeat(node, numbers_.back(), parts_[element.part].position, parts_[element.part].angles); });
    ReadChildren(node, element);
}

// Reads the children of an element. Each is placed where the element has room for children, or in the part that the
// child's attribute `in` names.
void TemplateReader::ReadChildren(const pugi::xml_node& node, const Element& element) {
    for (const pugi::xml_node child : node.children()) {
        if (child.type() != pugi::node_element) continue;
        // `inside_` counts from the kind's first object, hence the sum. A kind without a
        // <children/> mark has -1 here, and its first object takes the children. This is also the
        // fallback if `in` names an unknown part.
        int parent = element.part + std::max(element.kind->inside_, 0);
        if (const std::string_view in = child.attribute("in").value(); !in.empty()) {
            const int part = FindPart(element, in);
            if (part < 0)
                file_.Report(child, fmt::format("<{}> has no part {}", parts_[element.part].name, in));
            else
                parent = part;
        }
        ReadElement(child, parent);
    }
}

void TemplateReader::AddStandIn(int parent, const std::string& text) {
    const Ref<Template> missing = Theme::Current().FindKind("missing"), kind = missing ? missing : FindKind("object");
    const Element element = Insert(*kind, parent);
    parts_[element.part].name = text;
    if (missing) Set(element, "text", text);
}

Ref<Template> TemplateReader::FindKind(std::string_view name) {
    // One empty template shared by all plain objects. Insert recognises it by its lack of parts.
    static const Ref<Template> plain = MakeRef<Template>();
    if (name == "object" || IsClassName(name)) return plain;
    const Ref<Template> kind = Theme::Current().FindKind(name);
    if (!kind) throw Mistake(fmt::format("there is no element <{}>", name));
    return kind;
}

Ref<Template> TemplateReader::FindCopied(const pugi::xml_node& node) {
    const std::string_view wanted = node.attribute("of").value();
    if (wanted.empty()) throw Mistake("<copy> needs to say of which template: of=\"…\"");
    // A template in the same folder comes first: in "ui/Shop.xml", of="Item" tries "ui/Item"
    // before "Item".
    const std::string folder = file_.Name().substr(0, file_.Name().find_last_of('/') + 1);
    Assets& assets = Assets::Current();
    if (const auto beside = assets.Find<Template>(folder + std::string(wanted))) return beside;
    return assets.Get<Template>(wanted);
}

TemplateReader::Element TemplateReader::Insert(const Template& kind, int parent) {
    // The copied parts go to the end of the list, so their indices grow by `base`. If it is 10, a
    // part whose parent was 0 gets parent 10, and the kind's first object gets `parent`. The order
    // of parents before children is kept.
    const int base = static_cast<int>(parts_.size());
    if (kind.parts_.empty()) {
        parts_.emplace_back().parent = parent;
        return {base, base + 1, &kind};
    }
    const std::function<void(TemplateSetting&)> shift = [&](TemplateSetting& setting) {
        // A negative index is a name not found in the kind's own file. It must stay negative so
        // that the linker looks for it again among the objects here.
        if (setting.part >= 0) setting.part += base;
        // The offset belongs to the kind's file and would point to a wrong place in this one.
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
    // If the element's definition already contains a component of this class or of a base class, that component gets
    // this class, and none is added. An element such as <Button/> also uses the component that the attribute `class`
    // has named.
    auto component = std::find_if(components.begin(), components.end(), [&](const TemplateComponent& known) {
        // Components that have an element of their own are never reused, so two equal elements
        // such as <Button/> add two components. The attribute `class` takes over only what came
        // with the kind.
        return !known.isSpelt && info->IsA(*known.info) && (naming == Naming::Element || !known.isOwn);
    });
    if (component == components.end()) component = components.insert(component, {.info = info});
    // Only the class changes. The settings that the component already has stay.
    component->info = info;
    component->isOwn = true;
    component->isSpelt = naming == Naming::Element;
    if ((*info)->canvasRole != CanvasRole::None) parts_[part].hasRect = true;
    // An index stays valid if the vector grows and moves its components; a pointer wouldn't.
    return static_cast<int>(component - components.begin());
}

void TemplateReader::ReadComponent(const pugi::xml_node& node, int part) {
    const int index = AddComponent(part, node.name(), Naming::Element);
    // Attributes such as `name` or `step` aren't skipped here as they are for objects: each one is
    // taken as a field of the component, or as its `enabled` switch.
    for (const pugi::xml_attribute attribute : node.attributes())
        Try(node, [&] { SetAt(part, index, attribute.name(), attribute.value()); });
    TemplateComponent& component = parts_[part].components[index];
    RecordReader(file_).ReadElements(node, *component.info, component.settings);
}

void TemplateReader::ReadRecord(const pugi::xml_node& node, int part) {
    const Theme::Record& kind = *Theme::Current().FindRecord(node.name());
    for (TemplateComponent& component : parts_[part].components) {
        const FieldPlace list = FindField(*component.info, kind.list);
        // Takes the first component that has a list of records under this name; the others are
        // passed over.
        if (!list.type || !list.type->element || list.type->element->kind != FieldType::Kind::Record) continue;
        TemplateSetting& setting = component.settings.emplace_back();
        setting.kind = TemplateSetting::Kind::Record;
        setting.type = list.type->element;
        setting.list = list.type;
        setting.offset = list.offset;
        setting.inner = ReadSolid(node, kind.attributes, setting.type->boundClass());
        return;
    }
    throw Mistake(fmt::format("<{}> holds no {}", parts_[part].name, kind.list));
}

// Reads a record that has a position and angles and can be repeated, such as a solid of a model.
std::vector<TemplateSetting> TemplateReader::ReadSolid(const pugi::xml_node& node, const Theme::Style& usual,
                                                       const ClassInfo& info) {
    // Serves only as a holder, so that AddSetting can look up the record's fields by name.
    TemplateComponent solid{.info = &info};
    Vector3 position(0), angles(0);
    const auto set = [&](std::string_view name, std::string_view value) {
        // These two are held back as numbers because Repeat must change them before they become
        // settings.
        if (name == "position")
            position = ReadVector3(value);
        else if (name == "angles")
            angles = ReadVector3(value);
        else if (!AddSetting(solid, name, value))
            throw Mistake(fmt::format("<{}> has no {}", node.name(), name));
    };
    for (const auto& [name, value] : usual) set(name, value);
    for (const pugi::xml_attribute attribute : node.attributes())
        if (!IsOwnAttribute(attribute.name())) set(attribute.name(), Numbered(attribute.value()));
    if (!numbers_.empty()) Repeat(node, numbers_.back(), position, angles);
    // The result isn't checked, so a record without these fields is no mistake.
    AddSetting(solid, "position", fmt::format("{} {} {}", position.x, position.y, position.z));
    AddSetting(solid, "angles", fmt::format("{} {} {}", angles.x, angles.y, angles.z));
    // The settings are a member of a local variable, which a plain return would copy.
    return std::move(solid.settings);
}

// ---- Attributes ----

void TemplateReader::Set(const Element& element, std::string_view name, std::string_view value) {
    bool isOpen = false;
    // One name may open several attributes, for example of a label and its shadow, so the loop
    // doesn't stop at the first.
    for (const TemplateOpening& opening : element.kind->openings_) {
        if (opening.name != name) continue;
        SetAt(element.part + opening.part, opening.component, opening.attribute, value);
        isOpen = true;
    }
    if (isOpen) return;
    // "icon.color" sets `color` of the part "icon". If the element has no such part, the whole
    // name is tried below, where it can mean a field inside a record.
    if (const size_t dot = name.find('.'); dot != std::string_view::npos)
        if (const int part = FindPart(element, name.substr(0, dot)); part >= 0)
            return SetAt(part, -1, name.substr(dot + 1), value);
    SetAt(element.part, -1, name, value);
}

int TemplateReader::FindPart(const Element& element, std::string_view name) const {
    // Searches only what came with the kind, without its first object. Objects that this file adds
    // as children lie at `end` or later.
    for (int part = element.part + 1; part < element.end; ++part)
        if (parts_[part].name == name) return part;
    return -1;
}

void TemplateReader::SetAt(int part, int component, std::string_view name, std::string_view value) {
    const std::string numbered = Numbered(value);
    // `value` now points into the local string, which lives until the method returns.
    value = numbered;
    if (const Opening opening(value); !opening.name.empty()) {
        // The place is noted even if there is a default. With text="{label:OK}", the text becomes
        // "OK" here, and a file that uses the template can still replace it through `label`.
        result_->openings_.push_back({std::string(opening.name), part, component, std::string(name)});
        if (opening.otherwise.empty()) return;
        value = opening.otherwise;
    }
    auto& components = parts_[part].components;
    if (component >= 0) {
        if (name == "enabled")
            components[component].isEnabled = ReadBool(value);
        else if (!AddSetting(components[component], name, value, source_))
            throw Mistake(fmt::format("{} has no field {}", components[component].info->Name(), name));
        return;
    }
    // The object's own attributes come first. A component field with the same name, such as
    // `scale`, can be set only in the component's own element.
    if (SetOfObject(part, name, value)) return;
    // Looks for the field first in the components that this file names, then in those that came with the element.
    for (const bool own : {true, false})
        for (TemplateComponent& candidate : components)
            if (candidate.isOwn == own && AddSetting(candidate, name, value, source_)) return;
    throw Mistake(fmt::format("<{}> has no {}", parts_[part].name, name));
}

std::string TemplateReader::Numbered(std::string_view value) const {
    return numbers_.empty() ? std::string(value) : WithNumber(value, numbers_.back());
}

bool TemplateReader::SetOfObject(int part, std::string_view name, std::string_view value) {
    TemplatePart& object = parts_[part];
    if (IsPlacement(name)) {
        object.hasRect = true;
        // Placements are collected, not applied at once, because TemplateSpan::Override replaces
        // both edges together. Applied one by one, `right` would delete the `left` set just before
        // it.
        auto own = std::find_if(placements_.begin(), placements_.end(), [&](const auto& p) { return p.part == part; });
        if (own == placements_.end()) own = placements_.insert(own, {part, {}, {}});
        ReadPlacement(name, value, own->x, own->y);
    } else if (name == "name") {
        object.name = value;
    } else if (name == "id") {
        // The name is set before BindId can throw, so the object keeps it even if no field is
        // found.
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
    } else if (name == "angles") {
        const std::vector<float> numbers = ReadNumbers(value);
        // A single number turns the object in the plane: angles="90" means (0, 0, 90).
        object.angles = numbers.size() == 1 ? Vector3(0, 0, numbers[0]) : ReadVector3(value);
    } else if (name == "scale") {
        object.scale = ReadVector3(value);
    } else if (name == "style") {
        // Reached by names such as "icon.style" or through an opening. Without a kind, ApplyStyle
        // sets the attributes directly and leaves the placements for the caller to apply.
        ApplyStyle({part, part + 1, nullptr}, value);
    } else {
        return false;
    }
    return true;
}

// Applies the element's own placement attributes together. If they contain `left` or `right`, these replace both usual
// values; `top` and `bottom` do the same.
void TemplateReader::ApplyPlacements() {
    for (const Placement& placement : placements_) {
        parts_[placement.part].x.Override(placement.x);
        parts_[placement.part].y.Override(placement.y);
    }
    // Emptied so that the next group starts afresh. A style's `left` and `right` are thus applied
    // before the element's own `width`, which then replaces both.
    placements_.clear();
}

void TemplateReader::ApplyStyle(const Element& element, std::string_view names) {
    for (const std::string_view name : Split(names, " ")) {
        const auto* style = Theme::Current().FindStyle(name);
        if (!style) throw Mistake(fmt::format("there is no style {}", name));
        for (const auto& [attribute, value] : *style) {
            if (element.kind)
                Set(element, attribute, value);
            else
                SetAt(element.part, -1, attribute, value);
        }
        // Applied after each style, so that a later style overrides the placement of an earlier
        // one instead of mixing with it.
        if (element.kind) ApplyPlacements();
    }
}

void TemplateReader::BindId(int part, std::string_view id) {
    // Starts at the parent: an object's id never fills a field of its own components. The nearest
    // match wins, and only components that this file names are considered.
    for (int owner = parts_[part].parent; owner >= 0; owner = parts_[owner].parent)
        for (TemplateComponent& component : parts_[owner].components) {
            if (!component.isOwn) continue;
            const FieldPlace place = FindField(*component.info, id);
            if (!place.type) continue;
            // For a list, each object with this id adds an element, so repeated objects can share
            // one id.
            const bool isList = place.type->kind == FieldType::Kind::List;
            TemplateSetting setting;
            setting.type = isList ? place.type->element : place.type;
            if (setting.type->kind != FieldType::Kind::Object && setting.type->kind != FieldType::Kind::Component)
                throw Mistake(fmt::format("{}.{} holds no object", component.info->Name(), id));
            setting.list = isList ? place.type : nullptr;
            setting.kind = TemplateSetting::Kind::Part;
            setting.offset = place.offset;
            // The index is known already, so the linker doesn't search by name. It only checks
            // that the object has the component that the field needs.
            setting.part = part;
            setting.name = id;
            setting.source = source_;
            component.settings.push_back(std::move(setting));
            return;
        }
    // In an element's definition, an id that matches no field simply remains the object's name.
    if (!isKind_) throw Mistake(fmt::format("no class around it has a field {}; plain names are given by name=", id));
}

}  // namespace engine
