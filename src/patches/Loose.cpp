#include "patches/Loose.h"

Value GiveObject(const Object* object) { return const_cast<Object*>(object); }

Object& TakeObject(const Value& value) { return *value.As<Handle<Object>>(); }

void RefuseToTake(const std::type_info& type) {
    throw WrongValue(fmt::format("a patch can't make a {}", engine::ReadableName(type)));
}

std::vector<Ref<void>> TakeAll(std::span<const LooseType* const> types, const Values& arguments) {
    std::vector<Ref<void>> taken;
    for (size_t i = 0; i < types.size(); ++i) taken.push_back(types[i]->take(arguments[i]));
    return taken;
}

#define DEFINE_LOOSE_TYPE(...) template struct LooseTypeOf<__VA_ARGS__>;
COMMON_LOOSE_TYPES(DEFINE_LOOSE_TYPE)
