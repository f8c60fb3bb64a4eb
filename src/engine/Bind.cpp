#include "engine/Bind.h"

#include <typeindex>

namespace engine {

namespace {

struct Registry {
    std::unordered_map<std::string_view, const ClassInfo*> byName;
    // For each registered class, its nearest registered base class. `Base` adds the entries when they are needed.
    std::unordered_map<const ClassInfo*, const ClassInfo*> bases;
    std::unordered_map<std::type_index, const ClassInfo*> byType;
    std::vector<std::unique_ptr<ClassInfo>> all;
};

// Returns the registry of all bound classes. It is created at the first call, because classes register themselves
// before main, in any order.
Registry& Known() {
    static Registry registry;
    return registry;
}

Component* FindBelow(const SceneObject& object, bool (*isWanted)(Object& object)) {
    for (Component* component : object.Components())
        if (isWanted(*component)) return component;
    for (const SceneObject* child : object.Children())
        if (Component* found = FindBelow(*child, isWanted)) return found;
    return nullptr;
}

}  // namespace

const ClassInfo& ClassInfo::Register(const Basics& basics, std::initializer_list<Member> members) {
    auto info = std::make_unique<ClassInfo>();
    info->name_ = basics.name;
    info->basics_ = basics;
    info->members_ = members;
    for (Member& member : info->members_)
        if (member.name.ends_with('_')) member.name.remove_suffix(1);
    Registry& known = Known();
    known.bases.clear();
    known.byType[*basics.type] = info.get();
    if (!known.byName.emplace(info->name_, info.get()).second)
        LogError("two classes are bound under the name {}", info->name_);
    return *known.all.emplace_back(std::move(info));
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
    const auto found = Known().byName.find(name);
    return found == Known().byName.end() ? nullptr : found->second;
}

const ClassInfo* ClassInfo::Find(const std::type_info& type) {
    const auto found = Known().byType.find(type);
    return found == Known().byType.end() ? nullptr : found->second;
}

std::vector<const ClassInfo*> ClassInfo::All() {
    std::vector<const ClassInfo*> result;
    for (const auto& info : Known().all) result.push_back(info.get());
    return result;
}

const ClassInfo* ClassInfo::Base() const {
    const auto [known, isNew] = Known().bases.try_emplace(this, nullptr);
    if (isNew)
        for (const std::type_info* base = FirstBaseOf(*basics_.type); base && !known->second; base = FirstBaseOf(*base))
            known->second = Find(*base);
    return known->second;
}

bool ClassInfo::IsA(const ClassInfo& other) const {
    for (const ClassInfo* info = this; info; info = info->Base())
        if (info == &other) return true;
    return false;
}

const Member* ClassInfo::FindMember(std::string_view name) const {
    for (const ClassInfo* info = this; info; info = info->Base())
        for (const Member& member : info->members_)
            if (member.name == name) return &member;
    return nullptr;
}

Handle<Object> FindTarget(const Value& value, bool (*isWanted)(Object& object)) {
    const auto target = value.As<Handle<Object>>();
    if (!target || isWanted(*target)) return target;
    if (const auto object = Cast<SceneObject>(target))
        if (Component* found = FindBelow(*object, isWanted)) return found;
    throw WrongValue("the object has no component of the class that is asked for");
}

}  // namespace engine
