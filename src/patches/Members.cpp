#include "patches/Members.h"

#include <typeindex>

#include "net/ModelManager.h"
#include "patches/PatchSlot.h"
#include "protocol/MessageType.h"

namespace {

[[noreturn]] void Refuse(const Value& owner, std::string_view name) {
    throw WrongValue(fmt::format("{} has no {}", owner.ToText(), name));
}

// ---- Scene objects ----

const ClassInfo& ClassOf(const Value& name) {
    const ClassInfo* info = ClassInfo::Find(name.As<std::string>());
    return info ? *info : throw WrongValue("there is no component " + name.ToText());
}

Value FindComponent(const SceneObject& object, const ClassInfo& info) {
    for (Component* component : object.Components())
        if (component->GetClass().IsA(info)) return component;
    return {};
}

// With a component, its object is meant.
using ObjectOperation = Value (*)(SceneObject& object, const Value& argument);
const std::map<std::string_view, ObjectOperation> kObjectOperations{
    {"Find", [](SceneObject& object, const Value& name) -> Value { return object.FindInside(name.As<std::string>()); }},
    {"GetComponent", [](SceneObject& object, const Value& name) { return FindComponent(object, ClassOf(name)); }},
    {"SetActive",
     [](SceneObject& object, const Value& isActive) { return object.SetActive(isActive.As<bool>()), Value(); }},
};

Value Bind(ObjectOperation operation) {
    return LooseFunction{[operation](const Values& arguments) {
        const auto component = Cast<Component>(arguments[0].As<Handle<Object>>());
        return operation(component ? component->Owner() : *arguments[0].As<Handle<SceneObject>>(), arguments[1]);
    }};
}

// ---- What a class binds ----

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
    if (!start) start = owner.As<Handle<Component>>().operator->();
    return static_cast<char*>(start) + field.offset;
}

Value Get(const void* place, const engine::FieldType& type) {
    if (type.kind != engine::FieldType::Kind::List || !type.at) return type.get ? type.get(place) : Value();
    Values list;
    for (size_t i = 0; i < type.count(place); ++i)
        list.push_back(Get(type.at(const_cast<void*>(place), i), *type.element));
    return list;
}

Value Bind(const Member& member) {
    return LooseFunction{[&member](const Values& arguments) {
        const auto component = arguments[0].As<Handle<Component>>();
        if (component->GetClass().FindMember(member.name) != &member) Refuse(arguments[0], member.name);
        const Values others(arguments.begin() + 1, arguments.end());
        return member.call(*component, member.operation, others);
    }};
}

// ---- Messages ----

const Msg::Field* FindField(const Value::Record& message, std::string_view name) {
    static const auto types = [] {
        std::unordered_map<std::type_index, const Msg::MessageType*> byStruct;
        for (const Msg::MessageType* type : Msg::AllTypes()) byStruct.emplace(*type->type, type);
        return byStruct;
    }();
    const auto type = message.type ? types.find(*message.type) : types.end();
    if (type == types.end()) return nullptr;
    const auto field = std::ranges::find(type->second->fields, name, &Msg::Field::name);
    return field == type->second->fields.end() ? nullptr : &*field;
}

Value GetPlain(Msg::Kind kind, const void* place) {
    switch (kind) {
        case Msg::Kind::Int32: return *static_cast<const int32_t*>(place);
        case Msg::Kind::Int64: return *static_cast<const int64_t*>(place);
        case Msg::Kind::Bool: return *static_cast<const bool*>(place);
        case Msg::Kind::Float: return *static_cast<const float*>(place);
        default: return *static_cast<const std::string*>(place);
    }
}

// A map is a list of pairs.
Value Get(const Msg::Field& field, const void* message) {
    const void* place = field.In(message);
    const Msg::FieldType& type = field.type;
    if (type.shape == Msg::Shape::Plain) return GetPlain(type.kind, place);
    const auto element = [&](size_t index) -> Value {
        if (type.shape == Msg::Shape::Map) {
            const void* entry = type.at(place, index);
            return Values{Get(type.message->fields[0], entry), Get(type.message->fields[1], entry)};
        }
        if (type.kind != Msg::Kind::Message) return GetPlain(type.kind, type.at(place, index));
        return Value::Record{type.share(place, index), type.message->type};
    };
    const size_t count = type.count(place);
    if (type.shape == Msg::Shape::Single) return count ? element(0) : Value();
    Values list;
    for (size_t index = 0; index < count; ++index) list.push_back(element(index));
    return list;
}

void Set(const Msg::Field& field, void* message, const Value& value) {
    void* place = field.In(message);
    if (!field.isPlain) throw WrongValue(fmt::format("{} can't be replaced as a whole", field.name));
    switch (field.kind) {
        case Msg::Kind::Int32: *static_cast<int32_t*>(place) = value.As<int32_t>(); break;
        case Msg::Kind::Int64: *static_cast<int64_t*>(place) = value.As<int64_t>(); break;
        case Msg::Kind::Bool: *static_cast<bool*>(place) = value.As<bool>(); break;
        case Msg::Kind::Float: *static_cast<float*>(place) = value.As<float>(); break;
        default: *static_cast<std::string*>(place) = value.As<std::string>();
    }
}

}  // namespace

Value GetMember(const Value& owner, std::string_view name) {
    const Value::Record record = owner.AsRecord();
    if (const Msg::Field* field = FindField(record, name)) return Get(*field, record.record.Get());
    if (const Member* member = FindBound(owner, name); member && member->IsField())
        return Get(PlaceOf(owner, *member), *member->field);
    else if (!record.type) {
        const Object& object = *owner.As<Handle<Object>>();
        for (const std::type_info* type = &typeid(object); type; type = engine::FirstBaseOf(*type))
            if (const PatchSlot* slot = PatchSlot::Find(engine::ReadableName(*type), name))
                return slot->operation->AsFunction();
        if (member) return Bind(*member);
        if (const auto known = kObjectOperations.find(name); known != kObjectOperations.end())
            return Bind(known->second);
    }
    Refuse(owner, name);
}

void SetMember(const Value& owner, std::string_view name, const Value& value) {
    const Value::Record record = owner.AsRecord();
    if (const Msg::Field* field = FindField(record, name)) return Set(*field, record.record.Get(), value);
    const Member* member = FindBound(owner, name);
    if (!member || !member->IsField()) Refuse(owner, name);
    member->field->set(PlaceOf(owner, *member), value);
}

Value FindInstance(const std::string& name) {
    if (const auto model = ModelManager::GetInstance().GetModelForName(name)) return Handle<Object>(model.Get());
    const ClassInfo& info = ClassOf(name);
    for (const SceneObject* root : engine::SceneRoots())
        for (const auto& component : root->GetComponentsInChildren<Component>(true))
            if (component->GetClass().IsA(info)) return component;
    return {};
}
