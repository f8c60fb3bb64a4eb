#include "debug/tools/TestPanels.h"

#include "app/SceneName.h"
#include "engine/render/Environment.h"
#include "ui/windows/UIManager.h"

BIND(TestVideo)
BIND(LightmapLoader)

void TestVideo::OnGUI(DebugGui& gui) {
    if (gui.Button({0, 560, 80, 80}, "city")) UIManager::LoadSceneForName(SceneName::MainPlain);
}

void LightmapLoader::OnGUI(DebugGui& gui) {
    constexpr Vector2 kSize{220, 50};
    const auto name = [](const std::vector<std::string>& things) {
        for (const std::string& thing : things) LogInfo("{}", thing);
    };
    if (gui.Button(gui.Flow(kSize), "LoadLightMaps")) name(ligthList);
    if (gui.Button(gui.Flow(kSize), "SetLightMaps")) Environment::Current().lightmaps.assign(++emptyLightmaps_, {});
    if (gui.Button(gui.Flow(kSize), "ListObjects")) name(objects_);
}
