#include <cstdio>

#include "Tour.h"
#include "engine/render/Window.h"

int main(int argc, char** argv) {
    if (argc < 2) return std::fprintf(stderr, "Say where the pictures should go: tour FOLDER [FIRST STOP]\n"), 2;
    Engine engine;
    Clock::SetManual(1'767'225'600);  // the first day of 2026
    Window::Current().Open("Karnvelde", 1920, 1080);
    return Tour(argv[1]).Play(argc > 2 ? std::atoi(argv[2]) : 0) == 0 ? 0 : 1;
}
