#pragma once
#include <memory>

namespace engine {

// What the graphics device keeps of an asset. It goes with the asset; a copy of the asset gets its own.
class DeviceCopy {
public:
    virtual ~DeviceCopy() = default;
};

// The place for it in an asset.
class DeviceCopySlot {
public:
    DeviceCopySlot() = default;
    DeviceCopySlot(const DeviceCopySlot&) {}
    DeviceCopySlot& operator=(const DeviceCopySlot&) {
        copy_ = nullptr;
        return *this;
    }
    DeviceCopy* Get() const { return copy_.get(); }
    void Set(std::unique_ptr<DeviceCopy> copy) const { copy_ = std::move(copy); }

private:
    mutable std::unique_ptr<DeviceCopy> copy_;
};

}  // namespace engine
