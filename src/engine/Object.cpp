#include "engine/Object.h"

#include <cxxabi.h>

#include <cstdlib>

namespace engine {

namespace {

std::string Readable(const char* type) {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type, nullptr, nullptr, &status), std::free);
    return status == 0 ? name.get() : type;
}

}  // namespace

std::string ReadableName(const std::type_info& type) { return Readable(type.name()); }

// Reads the base class from the type information that the compiler creates for dynamic_cast.
const std::type_info* FirstBaseOf(const std::type_info& type) {
    if (const auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type)) return single->__base_type;
    const auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type);
    return several && several->__base_count > 0 ? several->__base_info[0].__base_type : nullptr;
}

NullReference::NullReference(const char* type) : std::runtime_error("read through an empty " + Readable(type)) {}

void ThrowNullReference(const char* type) { throw NullReference(type); }

Object::~Object() { EndLife(); }

void Object::EndLife() {
    ended_ = true;
    if (!life_) return;
    life_->alive = false;
    if (--life_->holders == 0) delete life_;
    life_ = nullptr;
}

LifeRef::LifeRef(const Object* object) {
    if (!object || object->ended_) return;
    if (!object->life_) object->life_ = new Life;
    life_ = object->life_;
    ++life_->holders;
}

void LifeRef::Forget(Life* life) { delete life; }

}  // namespace engine
