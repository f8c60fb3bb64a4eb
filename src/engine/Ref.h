#pragma once
#include <concepts>
#include <cstdint>
#include <functional>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace engine {

[[noreturn]] void ThrowNullReference(const char* type);

// Lies in memory before each shared record: the number of references to it, and the function that destroys it.
struct RefBlock {
    uint32_t owners = 1;
    void (*destroy)(RefBlock* block) = nullptr;
};

// Shares a record with other references: a change through one is visible through all. The last reference destroys the
// record. Used only on the main thread, so that counting is cheap.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(const Ref& other) : block_(other.block_), record_(other.record_) { Hold(); }
    Ref(Ref&& other) noexcept
        : block_(std::exchange(other.block_, nullptr)), record_(std::exchange(other.record_, nullptr)) {}
    template <class U>
    requires std::convertible_to<U*, T*> Ref(const Ref<U>& other) : block_(other.block_), record_(other.record_) {
        Hold();
    }
    // Refers to `part`, which lies inside the shared record `whole`, and keeps the whole record alive.
    template <class Whole>
    Ref(const Ref<Whole>& whole, T* part) : block_(part ? whole.block_ : nullptr), record_(part) {
        Hold();
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(block_, other.block_);
        std::swap(record_, other.record_);
        return *this;
    }
    ~Ref() {
        if (block_ && --block_->owners == 0) block_->destroy(block_);
    }

    T* Get() const { return record_; }
    T* operator->() const {
        if (!record_) ThrowNullReference(typeid(Ref).name());
        return record_;
    }
    std::add_lvalue_reference_t<T> operator*() const requires(!std::is_void_v<T>) { return *operator->(); }
    explicit operator bool() const { return record_ != nullptr; }
    bool IsOnlyOwner() const { return block_ && block_->owners == 1; }

    friend bool operator==(const Ref& a, const Ref& b) { return a.record_ == b.record_; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a.record_; }

private:
    template <class U>
    friend class Ref;
    template <class U, class... Arguments>
    friend Ref<U> MakeRef(Arguments&&... arguments);

    Ref(RefBlock* block, T* record) : block_(block), record_(record) {}
    void Hold() {
        if (block_) ++block_->owners;
    }

    RefBlock* block_ = nullptr;
    T* record_ = nullptr;
};

// Creates a record that references can share, and returns the first reference to it.
template <class T, class... Arguments>
Ref<T> MakeRef(Arguments&&... arguments) {
    struct Shared : RefBlock {
        explicit Shared(Arguments&&... inner) : record(std::forward<Arguments>(inner)...) {}
        T record;
    };
    auto* shared = new Shared(std::forward<Arguments>(arguments)...);
    shared->destroy = [](RefBlock* block) { delete static_cast<Shared*>(block); };
    return Ref<T>(shared, &shared->record);
}

// Shares a record that is given: MakeRef(Fruit{.weight = 3}).
template <class T>
Ref<T> MakeRef(T record) {
    return MakeRef<T, T>(std::move(record));
}

// Converts a reference to another class of its record; the result is empty if the record doesn't have that class.
template <class To, class From>
Ref<To> Cast(const Ref<From>& ref) {
    return Ref<To>(ref, dynamic_cast<To*>(ref.Get()));
}

}  // namespace engine
