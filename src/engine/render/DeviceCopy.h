#pragma once
#include <memory>

#include "engine/render/gl/GraphicsDevice.h"

namespace engine {

// The graphics device's data of an asset. It is deleted with the asset. A copy of the asset gets its own data.
class DeviceCopy {
public:
    virtual ~DeviceCopy() = default;
    // Returns false if the device has ended or has been reset since the data was created; the data is lost then.
    bool IsOnDevice() const { return GraphicsDevice::IsReady() && resets_ == GraphicsDevice::Resets(); }

private:
    int resets_ = GraphicsDevice::Resets();
};

// Member of an asset that holds its DeviceCopy.
class DeviceCopySlot {
public:
    DeviceCopySlot() = default;
    DeviceCopySlot(const DeviceCopySlot&) {}
    DeviceCopySlot& operator=(const DeviceCopySlot&) {
        copy_ = nullptr;
        return *this;
    }
    DeviceCopy* Get() const {
        if (copy_ && !copy_->IsOnDevice()) copy_ = nullptr;
        return copy_.get();
    }
    void Set(std::unique_ptr<DeviceCopy> copy) const { copy_ = std::move(copy); }

private:
    mutable std::unique_ptr<DeviceCopy> copy_;
};

}  // namespace engine
