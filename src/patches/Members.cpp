/*
 * Resolves the names that patches use on the game's values. Reading a name yields a field's value
 * or a function, which takes its owner as first argument if it was made by `Bind`; writing works
 * for fields only. Owners are either records, which carry a type and a pointer, or objects, whose
 * record type is null, and most helpers branch on that. Names that can't be resolved end in
 * WrongValue.
 */
#include "patches/Members.h"

#include "net/ModelManager.h"
#include "patches/PatchSlot.h"
#include "protocol/LooseFields.h"

namespace {

[[noreturn]] void Refuse(const Value& owner, std::string_view name) {
    throw WrongValue(fmt::format("{} has no {}", owner.ToText(), name));
}

// ---- Scene objects ----

const ClassInfo& ClassOf(const Value& name) {
    // An unknown class name throws, whereas a known class that the object lacks gives an empty
    // value in `FindComponent`. Patches can thus tell a misspelled name from an absent component.
    const ClassInfo* info = ClassInfo::Find(name.As<std::string>());
    return info ? *info : throw WrongValue("there is no component " + name.ToText());
}

Value FindComponent(const SceneObject& object, const ClassInfo& info) {
    for (Component* component : object.Components())
        if (component->GetClass().IsA(info)) return component;
    return {};
}

// Operations of scene objects. For a component, they apply to its object.
using ObjectOperation = Value (*)(SceneObject& object, const Value& argument);
const std::map<std::string_view, ObjectOperation> kObjectOperations{
    {"Find", [](SceneObject& object, const Value& name) -> Value { return object.FindInside(name.As<std::string>()); }},
    {"GetComponent", [](SceneObject& object, const Value& name) { return FindComponent(object, ClassOf(name)); }},
    {"SetActive",
     [](SceneObject& object, const Value& isActive) { return object.SetActive(isActive.As<bool>()), Value(); }},
};

Value Bind(ObjectOperation operation) {
    return LooseFunction{[operation](const Values& arguments) {
        // The owner may be a component or the scene object itself; both lead to the scene object
        // here.
        const auto component = Cast<Component>(arguments[0].As<Handle<Object>>());
        return operation(component ? component->Owner() : *arguments[0].As<Handle<SceneObject>>(), arguments[1]);
    }};
}

// ---- Fields and operations in BIND ----

struct BoundField {
    void* place;
    const FieldType& type;
};

const Member* FindBound(const Value& owner, std::string_view name) {
    const auto record = owner.AsRecord();
    if (const ClassInfo* info = record.type ? ClassInfo::Find(*record.type) : nullptr) return info->FindMember(name);
    const auto component = record.type ? nullptr : Cast<Component>(owner.As<Handle<Object>>());
    return component ? component->GetClass().FindMember(name) : nullptr;
}

void* PlaceOf(const Value& owner, const Member& field) {
    void* start = owner.AsRecord().record.Get();
    // Objects have no record pointer, so the offset is applied to the Component pointer. It must
    // therefore be counted from there.
    if (!start) start = owner.As<Handle<Component>>().operator->();
    return static_cast<char*>(start) + field.offset;
}

Value Get(const void* place, const engine::FieldType& type) {
    // Lists are copied element by element, also when nested, so adding to the result doesn't
    // change the field.
    if (type.kind != engine::FieldType::Kind::List || !type.at) return type.get ? type.get(place) : Value();
    Values list;
    for (size_t i = 0; i < type.count(place); ++i)
        list.push_back(Get(type.at(const_cast<void*>(place), i), *type.element));
    return list;
}

Value Bind(const Member& member) {
    return LooseFunction{[&member](const Values& arguments) {
        const auto component = arguments[0].As<Handle<Component>>();
        // A patch can pass a different component than the one it got the function from. Without
        // this check, the operation could run on an object of an unrelated class.
        if (component->GetClass().FindMember(member.name) != &member) Refuse(arguments[0], member.name);
        // The owner is split off: for (component, 5), the operation gets only (5).
        const Values others(arguments.begin() + 1, arguments.end());
        return member.call(*component, member.operation, others);
    }};
}

}  // namespace

Value GetMember(const Value& owner, std::string_view name) {
    const Value::Record record = owner.AsRecord();
    if (const Msg::Field* field = Msg::FindField(record, name)) return Msg::GetField(*field, record.record.Get());
    const Member* member = FindBound(owner, name);
    if (member && member->IsField()) return Get(PlaceOf(owner, *member), *member->field);
    const Object* object = record.type ? nullptr : owner.As<Handle<Object>>().operator->();
    // Starts at the object's actual class and goes up through its bases, so the slot of the most
    // derived class wins. Slots come before bound operations, which would otherwise hide them.
    for (const std::type_info* type = object ? &typeid(*object) : record.type; type; type = engine::FirstBaseOf(*type))
        if (const PatchSlot* slot = PatchSlot::Find(engine::ReadableName(*type), name))
            return slot->operation->AsFunction();
    if (object && member) return Bind(*member);
    // Comes last, so that a class's own member named Find, for example, takes precedence over the
    // general one.
    if (const auto known = kObjectOperations.find(name); object && known != kObjectOperations.end())
        return Bind(known->second);
    Refuse(owner, name);
}

void SetMember(const Value& owner, std::string_view name, const Value& value) {
    const Value::Record record = owner.AsRecord();
    if (const Msg::Field* field = Msg::FindField(record, name))
        return Msg::SetField(*field, record.record.Get(), value);
    const Member* member = FindBound(owner, name);
    // Operations are refused here, even though `GetMember` finds them.
    if (!member || !member->IsField()) Refuse(owner, name);
    member->field->set(PlaceOf(owner, *member), value);
}

Value FindInstance(const std::string& name) {
    if (const auto model = ModelManager::GetInstance().GetModelForName(name)) return Handle<Object>(model.Get());
    // Reached only if no model has this name. The name must then be a class, or `ClassOf` throws;
    // a class without an instance in the scene gives an empty value. Otherwise the first match
    // counts, which may be of a derived class.
    const ClassInfo& info = ClassOf(name);
    for (const SceneObject* root : engine::SceneRoots())
        for (const auto& component : root->GetComponentsInChildren<Component>(true))
            if (component->GetClass().IsA(info)) return component;
    return {};
}
