#include "engine/content/Template.h"

#include "engine/canvas/UIRect.h"
#include "engine/content/Assets.h"
#include "engine/content/BoundCall.h"
#include "engine/content/TemplatePart.h"
#include "engine/content/TemplateReader.h"
#include "engine/content/XmlFile.h"

namespace engine {

namespace {

Template::Translator translator;

std::string Translate(const std::string& key) { return translator ? translator(key) : key; }

// Fills the fields of components and records with the values that their template gives.
class Filler {
public:
    explicit Filler(const std::vector<SceneObject*>& objects) : objects_(objects) {}

    void Fill(void* holder, const TemplateSetting& setting) const {
        void* field = static_cast<char*>(holder) + setting.offset;
        if (setting.list) field = setting.list->append(field);
        if (setting.kind == TemplateSetting::Kind::Call) {
            static_cast<BoundCalls*>(field)->push_back(Call(setting));
        } else if (setting.kind == TemplateSetting::Kind::Record) {
            for (const TemplateSetting& inner : setting.inner) Fill(field, inner);
        } else {
            setting.type->set(field, ValueOf(setting));
        }
    }

private:
    Value ValueOf(const TemplateSetting& setting) const {
        if (setting.kind == TemplateSetting::Kind::Part) return objects_.at(setting.part);
        if (setting.kind == TemplateSetting::Kind::Key) return Translate(setting.value.As<std::string>());
        return setting.value;
    }

    BoundCall Call(const TemplateSetting& setting) const {
        BoundCall call;
        call.operation = setting.name;
        for (const TemplateSetting& argument : setting.inner) call.arguments.push_back(ValueOf(argument));
        return call;
    }

    const std::vector<SceneObject*>& objects_;
};

void Place(const TemplatePart& part, SceneObject& object) {
    if (part.layer >= 0) object.SetLayer(part.layer);
    if (!part.tag.empty()) object.SetTag(part.tag);
    if (part.scale != Vector3(1)) object.SetLocalScale(part.scale);
    if (part.angles != Vector3(0)) object.SetLocalAngles(part.angles);
    if (part.position != Vector3(0)) object.SetLocalPosition(part.position);
    if (!part.hasRect) return;
    const auto rect = object.AddComponent<UIRect>();
    const auto x = part.x.Place(), y = part.y.Place();
    rect->SetPlacement({x.anchorMin, y.anchorMin}, {x.anchorMax, y.anchorMax}, {x.offsetMin, y.offsetMin},
                       {x.offsetMax, y.offsetMax}, {x.pivot, y.pivot});
}

}  // namespace

void FillRecord(void* record, const std::vector<TemplateSetting>& settings) {
    static const std::vector<SceneObject*> noObjects;
    const Filler filler(noObjects);
    for (const TemplateSetting& setting : settings)
        if (setting.kind != TemplateSetting::Kind::Part) filler.Fill(record, setting);
}

static const bool known = Assets::Teach<Template>({
    .word = "template",
    .suffixes = {".xml", ".prefab"},
    .read = [](const AssetFile& file) -> Ref<Asset> { return Template::Parse(file.Text(), file.name); },
    .standIn = [](const std::string& name) -> Ref<Asset> {
        return TemplateReader(XmlFile(name, "<object/>")).ReadStandIn();
    },
});

Template::Template() = default;
Template::~Template() = default;

void Template::SetTranslator(Translator newTranslator) { translator = std::move(newTranslator); }

Ref<Template> Template::Parse(std::string_view xml, const std::string& file) {
    const XmlFile source(file, xml);
    return TemplateReader(source).ReadFile();
}

Handle<SceneObject> Template::Instantiate(Handle<SceneObject> parent) const { return Build(parent.Get(), true); }

SceneObject* Template::Build(SceneObject* parent, bool isCopy) const {
    const Construction construction;
    std::vector<SceneObject*> objects;
    std::vector<Component*> components;
    objects.reserve(parts_.size());
    for (const TemplatePart& part : parts_) {
        const bool isTop = part.parent < 0;
        SceneObject* object = SceneObject::Create(isTop && isCopy ? part.name + "(Clone)" : part.name,
                                                  isTop ? parent : objects[part.parent])
                                  .Get();
        objects.push_back(object);
        if (!part.isActive) object->SetActive(false);
        Place(part, *object);
        for (const TemplateComponent& component : part.components) {
            components.push_back(object->AddComponent(*component.info).Get());
            if (!component.isEnabled) components.back()->SetEnabled(false);
        }
    }
    const Filler filler(objects);
    auto next = components.begin();
    for (const TemplatePart& part : parts_)
        for (const TemplateComponent& component : part.components) {
            for (const TemplateSetting& setting : component.settings)
                Guarded(**next, "its template", [&] { filler.Fill(*next, setting); });
            ++next;
        }
    return objects.empty() ? nullptr : objects.front();
}

Value Template::Read(std::string_view field) const {
    if (parts_.empty()) return {};
    for (const TemplateComponent& component : parts_[0].components) {
        const FieldPlace place = FindField(*component.info, field);
        if (!place.type || !place.type->get) continue;
        const std::unique_ptr<Component> sample(static_cast<Component*>((*component.info)->create()));
        FillRecord(sample.get(), component.settings);
        return place.type->get(reinterpret_cast<char*>(sample.get()) + place.offset);
    }
    return {};
}

const ClassInfo* Template::FindClass(const ClassInfo& base) const {
    if (!parts_.empty())
        for (const TemplateComponent& component : parts_[0].components)
            if (component.info->IsA(base)) return component.info;
    return nullptr;
}

bool Template::Opens(std::string_view attribute) const {
    return std::any_of(openings_.begin(), openings_.end(),
                       [&](const TemplateOpening& opening) { return opening.name == attribute; });
}

}  // namespace engine
