#include "engine/render/Window.h"

#include <SDL2/SDL.h>
#include <epoxy/gl.h>

#include <cstdlib>

#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/render/SceneDrawing.h"
#include "engine/render/gl/Framebuffer.h"
#include "engine/render/gl/GraphicsDevice.h"

namespace engine {

namespace {

// The window stays open until the program ends, even if a test starts a new engine, because opening it takes longer
// than many tests.
SDL_Window* window = nullptr;
SDL_Cursor* cursor = nullptr;

constexpr int kMouseFinger = 0;
constexpr int kLeastWidth = 640, kLeastHeight = 360;  // smallest size of the window; texts can still be read in it

bool OpenDevice(int width, int height) {
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // a click that activates the window also counts in the game
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    // Without a display only the driver that draws into memory works.
    const bool hasDisplay = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY") || std::getenv("SDL_VIDEODRIVER");
    if (!(hasDisplay && SDL_InitSubSystem(SDL_INIT_VIDEO) == 0)) {
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    }
    SDL_StopTextInput();  // SDL starts with text input on, which would open a touch keyboard
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    window = SDL_CreateWindow("", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN);
    if (!window) return false;
    if (!SDL_GL_CreateContext(window)) {
        SDL_DestroyWindow(std::exchange(window, nullptr));
        return false;
    }
    // Switches off vertical synchronisation until FollowScreen is called, so that tests and benchmarks run faster.
    SDL_GL_SetSwapInterval(0);
    GraphicsDevice::Start();
    return true;
}

// Reduces the size if the window with its frame wouldn't fit between the system's bars, and centres the window.
void FitOnDisplay(int& width, int& height) {
    // Room for the window's frame: twice a title bar's height, because some systems count positions from below that
    // bar.
    constexpr int kFrame = 60;
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room) != 0) return;
    const double part = std::min({1.0, 1.0 * (room.w - kFrame) / width, 1.0 * (room.h - kFrame) / height});
    width = static_cast<int>(width * part);
    height = static_cast<int>(height * part);
    SDL_SetWindowPosition(window, room.x + (room.w - width) / 2, room.y + (room.h - height) / 2);
}

// Returns the picture for SDL. The surface shares the picture's pixels, so it must not outlive the picture.
std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> SurfaceOf(const Texture& picture) {
    return {SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(picture.Pixels().data()), picture.Width(),
                                               picture.Height(), 32, picture.Width() * 4, SDL_PIXELFORMAT_RGBA32),
            &SDL_FreeSurface};
}

// Returns the command for a letter that is pressed with Ctrl, such as "Copy" for C; null for other keys. The
// commands are named like the keys that some keyboards have for them.
const char* CommandOf(const SDL_Keysym& key) {
    if (!(key.mod & KMOD_CTRL)) return nullptr;
    const bool isLatin = key.sym < 0x80;  // on a keyboard without Latin letters, the position of the key counts
    switch (isLatin ? key.sym : SDLK_a + (key.scancode - SDL_SCANCODE_A)) {
        case SDLK_a: return "Select";
        case SDLK_c: return "Copy";
        case SDLK_v: return "Paste";
        case SDLK_x: return "Cut";
        default: return nullptr;
    }
}

}  // namespace

bool Window::Open(const std::string& title, int width, int height) {
    if (!window && !OpenDevice(width, height)) {
        LogWarning("there is no graphics device, so nothing is drawn: {}", SDL_GetError());
        return false;
    }
    Engine::Get<SceneDrawing>();
    SDL_SetWindowTitle(window, title.c_str());
    if (IsSeen()) {
        SDL_SetWindowMinimumSize(window, kLeastWidth, kLeastHeight);
        FitOnDisplay(width, height);
    }
    SDL_SetWindowSize(window, width, height);
    Screen::SetSize(width, height);
    if (IsSeen()) {
        SDL_ShowWindow(window);
        TakeSize();
    }
    isOpen_ = true;
    return true;
}

bool Window::IsSeen() const {
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && std::string_view(driver) != "offscreen" && !isMinimised_;
}

void Window::FollowScreen() {
    SDL_DisplayMode mode{};
    if (!IsSeen() || SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window), &mode) != 0) return;
    const double refreshes = 1.0 * mode.refresh_rate / Engine::Current().TargetFrameRate();
    SDL_GL_SetSwapInterval(std::max(static_cast<int>(std::lround(refreshes)), 1));
}

void Window::SetIcon(const Texture& picture) {
    if (isOpen_) SDL_SetWindowIcon(window, SurfaceOf(picture).get());
}

void Window::SetCursor(const Ref<Texture>& picture, Vector2 hotSpot) {
    if (!isOpen_) return;
    SDL_Cursor* old = std::exchange(cursor, nullptr);
    if (picture)
        cursor =
            SDL_CreateColorCursor(SurfaceOf(*picture).get(), static_cast<int>(hotSpot.x), static_cast<int>(hotSpot.y));
    SDL_SetCursor(cursor ? cursor : SDL_GetDefaultCursor());
    if (old) SDL_FreeCursor(old);
}

Ref<Texture> Window::TakePicture() { return isOpen_ ? Engine::Get<SceneDrawing>().TakePicture() : nullptr; }

void Window::Show(const Framebuffer& picture) {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    picture.ShowInWindow(width, height);
    glFlush();  // starts the drawing, so that the device works while the engine waits
    Engine::Current().AwaitBeat();
    SDL_GL_SwapWindow(window);
}

void Window::OnPhase(Phase phase) {
    if (phase == Phase::Input && isOpen_) TakeEvents();
}

Vector2 Window::ToScreen(float x, float y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    return {x / static_cast<float>(width) * Screen::Size().x, (1 - y / static_cast<float>(height)) * Screen::Size().y};
}

// Sets the screen's size to that of the window in the device's pixels. The window's own size can be smaller: on dense
// displays, each of its pixels consists of several pixels of the device.
void Window::TakeSize() {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    Screen::SetSize(width, height);
}

void Window::FollowEditing() {
    Input& input = Input::Current();
    // Typing ends only while no finger is down: the touch keyboard moves the window when it closes, and a finger would
    // miss its button.
    const bool isTouched = std::ranges::any_of(input.Touches(), &Touch::IsDown);
    if (isTyping_ && !isTouched && (input.TakeCompositionReset() || !input.isEditingText)) {
        SDL_StopTextInput();
        isTyping_ = false;
    }
    if (!input.isEditingText) return;
    if (!std::exchange(isTyping_, true)) SDL_StartTextInput();
    if (input.caret == caret_) return;
    caret_ = input.caret;
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    const Vector2 scale = Vector2(width, height) / Screen::Size();
    const SDL_Rect place{static_cast<int>(caret_.x * scale.x), height - static_cast<int>(caret_.Top() * scale.y),
                         static_cast<int>(caret_.width * scale.x), static_cast<int>(caret_.height * scale.y)};
    SDL_SetTextInputRect(&place);
}

void Window::TakeEvents() {
    FollowEditing();
    Input& input = Input::Current();
    const auto touch = [&](const SDL_TouchFingerEvent& event, TouchPhase phase) {
        // The mouse counts as the first finger, so real fingers are numbered from the next one on.
        const int finger = static_cast<int>(event.fingerId % 1000) + kMouseFinger + 1;
        input.PutTouch(finger, phase, {event.x * Screen::Size().x, (1 - event.y) * Screen::Size().y});
    };
    const auto at = [&](const auto& event) {
        return ToScreen(static_cast<float>(event.x), static_cast<float>(event.y));
    };
    for (SDL_Event event; SDL_PollEvent(&event);) {
        switch (event.type) {
            case SDL_QUIT: Engine::Current().Quit(); break;
            case SDL_WINDOWEVENT:
                isMinimised_ = SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED;
                Engine::Get<SceneDrawing>().DrawAgain();  // the system may have lost the picture
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED && IsSeen()) TakeSize();
                // A restored window counts, too, because its display may have changed while it was minimised.
                if (event.window.event == SDL_WINDOWEVENT_DISPLAY_CHANGED ||
                    event.window.event == SDL_WINDOWEVENT_RESTORED)
                    FollowScreen();
                break;
            case SDL_RENDER_DEVICE_RESET:
                GraphicsDevice::Reset();
                Engine::Get<SceneDrawing>().Reset();
                break;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT)
                    input.PutTouch(kMouseFinger, TouchPhase::Began, at(event.button));
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT)
                    input.PutTouch(kMouseFinger, TouchPhase::Ended, at(event.button));
                break;
            case SDL_MOUSEMOTION:
                if (event.motion.state & SDL_BUTTON_LMASK)
                    input.PutTouch(kMouseFinger, TouchPhase::Moved, at(event.motion));
                else
                    input.PutPointer(at(event.motion));
                break;
            case SDL_MOUSEWHEEL: input.PutWheel(static_cast<float>(event.wheel.y)); break;
            case SDL_FINGERDOWN: touch(event.tfinger, TouchPhase::Began); break;
            case SDL_FINGERMOTION: touch(event.tfinger, TouchPhase::Moved); break;
            case SDL_FINGERUP: touch(event.tfinger, TouchPhase::Ended); break;
            case SDL_KEYDOWN:
                if (const char* command = CommandOf(event.key.keysym)) {
                    input.PutKey(command, true);
                    input.PutKey(command, false);
                } else {
                    input.PutKey(SDL_GetKeyName(event.key.keysym.sym), true);
                }
                break;
            case SDL_KEYUP: input.PutKey(SDL_GetKeyName(event.key.keysym.sym), false); break;
            case SDL_TEXTEDITING: input.PutComposedText(event.edit.text); break;
            case SDL_TEXTEDITING_EXT:
                input.PutComposedText(event.editExt.text);
                SDL_free(event.editExt.text);
                break;
            case SDL_TEXTINPUT: {
                // Text that is typed with Ctrl is ignored, because an Arabic keyboard also sends the letter of a
                // command. Together with Alt it counts: some keyboards need both keys for certain characters.
                const int held = SDL_GetModState();
                if (!(held & KMOD_CTRL) || held & (KMOD_ALT | KMOD_MODE)) input.PutText(event.text.text);
                break;
            }
            default: break;
        }
    }
    if (const bool rests = isMinimised_ && restsMinimised_; std::exchange(isResting_, rests) != rests)
        Engine::Current().Pause(rests);
}

}  // namespace engine
