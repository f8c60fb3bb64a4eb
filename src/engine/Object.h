#pragma once
#include <compare>
#include <concepts>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <typeinfo>
#include <utility>

namespace engine {

// Thrown when an empty handle or reference is read.
class NullReference : public std::runtime_error {
public:
    explicit NullReference(const char* type);
};

[[noreturn]] void ThrowNullReference(const char* type);

// Returns a class's name as it stands in the source.
std::string ReadableName(const std::type_info& type);
// Returns the first base class of a class; nothing if it has none.
const std::type_info* FirstBaseOf(const std::type_info& type);

// Whether an object still exists; shared by the object and all its handles.
struct Life {
    uint32_t holders = 1;
    bool alive = true;
};

// The base of everything that a Handle or Delegate can point to: scene objects, components,
// models, services. Used on the main thread only.
class Object {
public:
    Object() = default;
    Object(const Object&) {}
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    bool IsAlive() const { return !ended_; }

protected:
    // Empties all handles to this object, although its memory may be freed only later.
    void EndLife();

private:
    friend class LifeRef;
    mutable Life* life_ = nullptr;
    bool ended_ = false;
};

// A reference to an object's Life record. It doesn't keep the object itself alive.
class LifeRef {
public:
    LifeRef() = default;
    explicit LifeRef(const Object* object);
    LifeRef(const LifeRef& other) : life_(other.life_) {
        if (life_) ++life_->holders;
    }
    LifeRef(LifeRef&& other) noexcept : life_(std::exchange(other.life_, nullptr)) {}
    LifeRef& operator=(LifeRef other) noexcept {
        std::swap(life_, other.life_);
        return *this;
    }
    ~LifeRef() {
        if (life_ && --life_->holders == 0) Forget(life_);
    }
    bool IsAlive() const { return life_ && life_->alive; }
    bool IsEmpty() const { return !life_; }
    bool operator==(const LifeRef& other) const { return life_ == other.life_; }

private:
    static void Forget(Life* life);

    Life* life_ = nullptr;
};

template <class U, class T>
concept RelatedTo = !std::same_as<T, U> && (std::convertible_to<U*, T*> || std::convertible_to<T*, U*>);

// Points to an object without owning it, and is false once the object is destroyed. Destroyed scene objects and
// components stay in memory until the end of the frame, so that their running callbacks can return.
template <class T>
class Handle {
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    Handle(T* object) : life_(object), object_(object) {}
    template <class U>
    requires std::convertible_to<U*, T*> Handle(const Handle<U>& other) : life_(other.life_), object_(other.object_) {}

    T* Get() const { return life_.IsAlive() ? object_ : nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!life_.IsAlive()) ThrowNullReference(typeid(Handle).name());
        return *object_;
    }
    explicit operator bool() const { return life_.IsAlive(); }

    friend bool operator==(const Handle& a, const Handle& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Handle& a, std::nullptr_t) { return !a; }
    template <RelatedTo<T> U>
    friend bool operator==(const Handle& a, const Handle<U>& b) {
        return a.Get() == b.Get();
    }

private:
    template <class U>
    friend class Handle;
    template <class To, class From>
    friend Handle<To> Cast(const Handle<From>& handle);

    LifeRef life_;
    T* object_ = nullptr;
};

template <class T>
Handle(T*) -> Handle<T>;

// Converts a handle to another class or interface of its object; the result is empty if the object doesn't have that
// class.
template <class To, class From>
Handle<To> Cast(const Handle<From>& handle) {
    Handle<To> result;
    if (To* object = dynamic_cast<To*>(handle.Get())) {
        result.life_ = handle.life_;
        result.object_ = object;
    }
    return result;
}

}  // namespace engine
