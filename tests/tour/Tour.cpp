#include "Tour.h"

#include "engine/device/Files.h"
#include "engine/render/Window.h"

namespace {

struct NamedStop {
    std::string name;
    Tour::Stop visit;
};

std::multimap<int, NamedStop>& Stops() {
    static std::multimap<int, NamedStop> stops;
    return stops;
}

}  // namespace

bool Tour::Add(int number, const char* name, Stop stop) {
    Stops().emplace(number, NamedStop{name, stop});
    return true;
}

void Tour::TakePicture(const std::string& name) {
    const auto picture = Window::Current().TakePicture();
    if (!picture) throw PlayError("there is no graphics device to take a picture with");
    // The numbers keep the pictures in the order of the tour.
    Files::Write(fmt::format("{}/{:03} {}.png", folder_, ++pictures_, name), picture->EncodePng());
}

int Tour::Play(int first, int last) {
    int failures = 0;
    for (const auto& [number, stop] : Stops()) {
        if (number < first || number > last) continue;
        LogInfo("{}", stop.name);
        if (Guarded(stop.name.c_str(), [&] { stop.visit(*this); })) continue;
        ++failures;
        Guarded("the picture of what went wrong", [&] { TakePicture("went wrong - " + stop.name); });
    }
    LogInfo("{} stops, {} pictures, {} went wrong", Stops().size(), pictures_, failures);
    return failures;
}
