#include "engine/canvas/UIRect.h"
#include "engine/content/BoundCall.h"

namespace engine {

namespace {

// Copies an object with its children, components and bound fields. References within the original then point within the
// copy.
class Copier {
public:
    SceneObject* Copy(const SceneObject& original, SceneObject* parent, const std::string& name) {
        SceneObject* copy = SceneObject::Create(name, parent).Get();
        copies_[&original] = copy;
        if (!original.IsActive()) copy->SetActive(false);
        copy->SetLayer(original.Layer());
        copy->SetTag(original.Tag());
        copy->SetLocalRotation(original.LocalRotation());
        copy->SetLocalScale(original.LocalScale());
        copy->SetLocalPosition(original.LocalPosition());
        for (const Component* component : original.Components()) {
            // Skips components without a default constructor, because only their own code can create them.
            if (!component->GetClass()->create) continue;
            Component* twin = copy->AddComponent(component->GetClass()).Get();
            if (!component->IsEnabled()) twin->SetEnabled(false);
            copies_[component] = twin;
            twins_.emplace_back(component, twin);
            // Rectangles are copied at once, before all other fields, because the places of the children depend on
            // their size.
            if (const auto* rect = dynamic_cast<const UIRect*>(component)) CopyRect(*rect, *static_cast<UIRect*>(twin));
        }
        for (const SceneObject* child : original.Children()) Copy(*child, copy, child->Name());
        return copy;
    }

    void CopyFields() {
        for (const auto& [from, to] : twins_)
            if (!dynamic_cast<const UIRect*>(from))
                Guarded(*to, "its copying", [&] { CopyFields(from->GetClass(), from, to); });
    }

private:
    static void CopyRect(const UIRect& from, UIRect& to) {
        to.SetPlacement(from.AnchorMin(), from.AnchorMax(), from.OffsetMin(), from.OffsetMax(), from.Pivot());
    }

    void CopyFields(const ClassInfo& info, const void* from, void* to) {
        for (const ClassInfo* owner = &info; owner; owner = owner->Base())
            for (const Member& member : owner->Members()) {
                if (!member.IsField() || !member.field->copy) continue;
                void* field = static_cast<char*>(to) + member.offset;
                member.field->copy(field, static_cast<const char*>(from) + member.offset);
                Redirect(*member.field, field);
            }
    }

    // Changes references in a copied field that point to an original, so that they point to its copy.
    void Redirect(const FieldType& type, void* field) {
        if (*type.type == typeid(BoundCalls)) {
            for (BoundCall& call : *static_cast<BoundCalls*>(field)) {
                call.target = Cast<Component>(Counterpart(call.target));
                for (Value& argument : call.arguments)
                    if (argument.Is<Handle<Object>>()) argument = Counterpart(argument.As<Handle<Object>>());
            }
        } else if (type.kind == FieldType::Kind::Object || type.kind == FieldType::Kind::Component) {
            const auto target = type.get(field).As<Handle<Object>>();
            if (const auto counterpart = Counterpart(target); counterpart != target) type.set(field, counterpart);
        } else if (type.kind == FieldType::Kind::List && type.at) {
            for (size_t i = 0; i < type.count(field); ++i) Redirect(*type.element, type.at(field, i));
        } else if (type.kind == FieldType::Kind::Record) {
            for (const ClassInfo* owner = &type.boundClass(); owner; owner = owner->Base())
                for (const Member& member : owner->Members())
                    if (member.IsField()) Redirect(*member.field, static_cast<char*>(field) + member.offset);
        }
    }

    Handle<Object> Counterpart(const Handle<Object>& target) const {
        const auto found = copies_.find(target.Get());
        return found == copies_.end() ? target : Handle<Object>(found->second);
    }

    std::unordered_map<const Object*, Object*> copies_;
    std::vector<std::pair<const Component*, Component*>> twins_;
};

}  // namespace

Handle<SceneObject> SceneObject::Clone(Handle<SceneObject> parent) const {
    const Construction construction;
    Copier copier;
    SceneObject* copy = copier.Copy(*this, parent.Get(), name_ + "(Clone)");
    copier.CopyFields();
    return copy;
}

}  // namespace engine
