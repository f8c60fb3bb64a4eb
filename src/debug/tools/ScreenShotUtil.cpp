#include "debug/tools/ScreenShotUtil.h"

#include "engine/device/Files.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"

BIND(ScreenShotUtil, captureCamera, width, height)

void ScreenShotUtil::OnCreate() {
    mInstance = this;
    mPicturePath = Files::PersistentFolder() + "/screenshot.png";
}

void ScreenShotUtil::OnFrame() {
    if (Input::Current().IsKeyReleased("C")) Shot();
}

void ScreenShotUtil::Shot() {
    LogInfo("path={}", Files::PersistentFolder());
    mInstance->TackCapture();
}

void ScreenShotUtil::TackCapture() { StartRoutine(Capture(captureCamera, width, height, mPicturePath)); }

Routine ScreenShotUtil::Capture(Handle<Camera> camera, int width, int height, std::string path) {
    co_await EndOfFrame();
    camera->target = MakeRef<RenderTexture>(width, height);
    camera->Render();
    co_await EndOfFrame();
    LogInfo("path=={}", Files::PersistentFolder());
    const Ref<Texture> picture = std::exchange(camera->target, nullptr)->Read();
    co_await EndOfFrame();
    Files::Write(path, picture->EncodePng());
}
