#include <cstdio>

#include "Tour.h"
#include "engine/render/Window.h"

int main(int argc, char** argv) {
    if (argc < 2)
        return std::fprintf(stderr, "Say where the pictures should go: tour FOLDER [FIRST STOP [LAST STOP]]\n"), 2;
    const auto number = [&](int index, int otherwise) { return argc > index ? std::atoi(argv[index]) : otherwise; };
    Engine engine;
    Clock::SetManual(1'767'225'600);  // the first day of 2026
    Window::Current().Open("Karnvelde", 1920, 1080);
    return Tour(argv[1]).Play(number(2, 0), number(3, 1'000)) == 0 ? 0 : 1;
}
