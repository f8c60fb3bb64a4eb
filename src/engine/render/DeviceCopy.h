#pragma once
#include <memory>

#include "engine/render/gl/GraphicsDevice.h"

namespace engine {

// What the graphics device keeps of an asset. It goes with the asset; a copy of the asset gets its own.
class DeviceCopy {
public:
    virtual ~DeviceCopy() = default;
    // False when the device has gone, or has been reset since: it knows nothing of the copy any more.
    bool IsOnDevice() const { return GraphicsDevice::IsReady() && resets_ == GraphicsDevice::Resets(); }

private:
    int resets_ = GraphicsDevice::Resets();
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
    DeviceCopy* Get() const {
        if (copy_ && !copy_->IsOnDevice()) copy_ = nullptr;
        return copy_.get();
    }
    void Set(std::unique_ptr<DeviceCopy> copy) const { copy_ = std::move(copy); }

private:
    mutable std::unique_ptr<DeviceCopy> copy_;
};

}  // namespace engine
