/*
 * Converts between patches' loose values and C++ objects where no template is needed. `TakeAll`
 * converts a call's arguments through their types' `take`, while pointers and reference results
 * reach `TakeLasting`, whose store lives as long as the program. The conversions that the header
 * declares extern are instantiated at the end.
 */
#include "patches/Loose.h"

Value GiveObject(const Object* object) { return const_cast<Object*>(object); }

Object& TakeObject(const Value& value) { return *value.As<Handle<Object>>(); }

void RefuseToTake(const std::type_info& type) {
    throw WrongValue(fmt::format("a patch can't make a {}", engine::ReadableName(type)));
}

// Compares two values. Lists are compared by their elements, because a patch returns a new list each time.
static bool AreAlike(const Value& one, const Value& other) {
    if (!one.Is<Values>() || !other.Is<Values>()) return one == other;
    return std::ranges::equal(one.As<Values>(), other.As<Values>(), AreAlike);
}

Ref<void> TakeLasting(const ScriptType& type, const Value& value) {
    constexpr size_t kMax = 1000;
    struct Kept {
        Value value;
        Ref<void> taken;
    };
    static std::unordered_map<const ScriptType*, std::vector<Kept>> all;
    std::vector<Kept>& kept = all[&type];
    // Entries are never removed, because C++ code may still point to them. A patch that gives 1,
    // then 2, then 1 again fills two entries, and the third call returns the first object.
    const auto known = std::ranges::find_if(kept, [&](const Kept& each) { return AreAlike(each.value, value); });
    if (known != kept.end()) return known->taken;
    if (kept.size() == kMax) throw WrongValue("a patch gives something new each time where it must last");
    return kept.emplace_back(value, type.take(value)).taken;
}

std::vector<Ref<void>> TakeAll(const ScriptType* const* types, const Values& arguments) {
    std::vector<Ref<void>> taken;
    for (size_t i = 0; types[i]; ++i) taken.push_back(types[i]->take(arguments[i]));
    return taken;
}

#define DEFINE_LOOSE_TYPE(...) template struct LooseTypeOf<__VA_ARGS__>;
COMMON_LOOSE_TYPES(DEFINE_LOOSE_TYPE)
