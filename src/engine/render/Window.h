#pragma once
#include <string>

#include "engine/Engine.h"
#include "engine/render/Texture.h"

namespace engine {

class Framebuffer;

// The window in which the game is shown, and through which the player's hands reach it. Without a display
// the picture is drawn all the same, and can be taken.
class Window : public Module {
public:
    static Window& Current() { return Engine::Get<Window>(); }

    // False when there is no graphics device; the reason is logged, and the game runs without a picture.
    bool Open(const std::string& title, int width, int height);
    bool IsOpen() const { return isOpen_; }
    bool IsSeen() const;  // on a real display, and not minimised
    // Minimised, the game rests; or, where the player waits for something, it goes on without a picture.
    void SetRestsMinimised(bool rests) { restsMinimised_ = rests; }

    // Keeps each picture for whole refreshes of the screen. So the screen sets the beat if its driver supports that;
    // otherwise the engine does.
    void FollowScreen();

    // The picture that stands for the game in the title and the system's bars.
    void SetIcon(const Texture& picture);
    // In place of the system's arrow; nothing brings that back. The hot spot is the pixel that points, from
    // the upper left corner.
    void SetCursor(const Ref<Texture>& picture, Vector2 hotSpot = {0, 0});
    // The screen as it is now; nothing without a device.
    Ref<Texture> TakePicture();

    void OnPhase(Phase phase) override;

private:
    friend class SceneDrawing;

    void Show(const Framebuffer& picture);
    void TakeEvents();
    Vector2 ToScreen(float x, float y) const;  // from the window's own pixels, which begin at the top

    bool isOpen_ = false, isTyping_ = false, isMinimised_ = false;
    bool restsMinimised_ = true, isResting_ = false;
};

}  // namespace engine
