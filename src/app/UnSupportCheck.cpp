#include "app/UnSupportCheck.h"

#include "engine/content/Assets.h"
#include "engine/device/Device.h"

static constexpr int kLeastMemory = 1024;  // in MB; devices with less memory are refused

// Returns whether the device's model is in the file of models on which the game is known to fail.
static bool IsListed(const std::string& model) {
    const auto file = Assets::Current().Open("UnSupport.txt");
    std::istringstream lines(file ? std::string(file->Text()) : "");
    for (std::string line; std::getline(lines, line);)
        if (!line.empty() && line == model) return true;
    return false;
}

bool UnSupportCheck::CheckSupport() {
    const DeviceFacts& device = Device::Current().facts;
    return device.memory >= kLeastMemory && !IsListed(device.model);
}
