#include <cstdio>

#include "engine/Application.h"
#include "engine/content/Assets.h"
#include "engine/render/CutOut.h"
#include "engine/render/Window.h"
#include "ui/text/LocalizationMgr.h"

static constexpr const char* kUsage = R"(Plays Karnvelde. It needs its server; ./run starts both.
  --data FOLDER   where the device's files are kept; otherwise ~/.local/share/karnvelde
  --trust FILE    a server's certificate to trust besides those of the system
  --debug         shows the developers' menu
  --help
The log goes to the standard error output.
)";

int main(int argc, char** argv) {
    if (argc > 1 && std::string_view(argv[1]) == "--help") return std::fputs(kUsage, stdout) < 0;
    try {
        Application application(argc, argv);
        Window::Current().SetIcon(*CutOut(*Assets::Current().Get<Sprite>("app/app_icon")));
        LocalizationMgr::StartLoad();  // loads the language's texts, which the first screen needs
        return application.Run("Loading");
    } catch (const std::exception& reason) {
        std::fprintf(stderr, "The game cannot start: %s\n", reason.what());
        return 1;
    }
}
