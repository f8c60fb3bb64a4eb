#include "tests/tour/Tour.h"

#include <filesystem>

#include "engine/canvas/Canvas.h"
#include "engine/device/Files.h"
#include "engine/render/Window.h"
#include "tests/tour/Looks.h"

// The tour begins where the game does, and so does the folder of its pictures.
static constexpr std::string_view kFirstStop = "FirstMinutes";

std::vector<Tour::Stop>& Tour::Stops() {
    static std::vector<Stop> stops;
    return stops;
}

bool Tour::Add(const char* name, void (*visit)(Tour& tour), std::source_location place) {
    Stops().insert(name == kFirstStop ? Stops().begin() : Stops().end(),
                   {std::filesystem::path(place.file_name()).parent_path().filename(), name, visit});
    return true;
}

Tour::Tour(const Stop& stop, std::string folder) : stop_(stop), folder_(std::move(folder)) {
    if (!folder_.empty()) OpenScreen();
}

bool Tour::Play() {
    Guarded("the stop ends early", [&] { stop_.visit(*this); });
    const std::vector<std::string> complaints = Complaints();
    for (const std::string& complaint : complaints) fmt::print("{}/{}: {}\n", stop_.group, stop_.name, complaint);
    if (!complaints.empty()) TakePicture("went wrong");
    return complaints.empty() && !hasFaults_;
}

void Tour::TakePicture(const std::string& name) {
    for (const SceneObject* root : SceneRoots()) NoteSeen(*root);
    Ref<Texture> picture;
    if (folder_.empty()) {
        Canvas::UpdateAll();
    } else {
        OpenScreen();  // the game may have been started again
        picture = Window::Current().TakePicture();
        const std::string shelf = stop_.name == kFirstStop ? "0" : stop_.group;
        Files::Write(fmt::format("{}/{} {} {:02} {}.png", folder_, shelf, stop_.name, ++pictures_, name),
                     picture->EncodePng());
    }
    for (const std::string& fault : FindFaults(picture)) {
        fmt::print("{}/{}, {}: {}\n", stop_.group, stop_.name, name, fault);
        hasFaults_ = true;
    }
}

void Tour::NoteSeen(const SceneObject& object) {
    if (!object.IsActive()) return;
    seen_.insert(object.Name().substr(0, object.Name().find("(Clone)")));
    for (const SceneObject* child : object.Children()) NoteSeen(*child);
}
