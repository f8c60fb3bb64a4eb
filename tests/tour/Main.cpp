#include <cstdio>

#include "Tour.h"
#include "engine/render/Window.h"

int main(int argc, char** argv) {
    if (argc < 2)
        return std::fprintf(stderr, "Say where the pictures should go: tour FOLDER [FIRST LAST [FIRST LAST ...]]\n"), 2;
    const auto number = [&](int index, int otherwise) { return argc > index ? std::atoi(argv[index]) : otherwise; };
    Engine engine;
    Clock::SetManual(1'767'225'600);  // the first day of 2026
    Window::Current().Open("Karnvelde", 1920, 1080);
    Tour tour(argv[1]);
    int failures = 0;
    for (int part = 2; part == 2 || part < argc; part += 2)
        failures += tour.Play(number(part, 0), number(part + 1, 1'000));
    return failures == 0 ? 0 : 1;
}
