/*
 * Packs a call to a native library into one JSON object; without a native part the call is dropped
 * silently.
 */
#include "platform/NativeService.h"

#include "engine/device/Device.h"

bool NativeService::Exists() const { return bool(Device::Current().nativePart); }

void NativeService::Call(std::string_view operation, const Json::Members& arguments) const {
    if (!Exists()) return;
    Json message;
    message.Set("call", operation);
    for (const auto& [member, value] : arguments) message.Set(member, value);
    Device::Current().CallNative(name, message.ToText());
}
