#pragma once
#include "engine/render/gl/GraphicsDevice.h"

namespace engine {

// Base of all data on the graphics device, such as the device's copy of a texture or a mesh.
class DeviceCopy {
public:
    virtual ~DeviceCopy() = default;
    // Returns whether the data is still on the device. It is lost when the device ends or is reset.
    bool IsOnDevice() const { return GraphicsDevice::IsReady() && resets_ == GraphicsDevice::Resets(); }

private:
    int resets_ = GraphicsDevice::Resets();
};

// Holds the data that the graphics device has of its owner, such as an asset or a camera, and deletes it with the
// owner. If the owner is copied, the copy gets data of its own.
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
