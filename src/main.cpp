#include "engine/Application.h"

int main(int argc, char** argv) {
    return Application(argc, argv).Run();
}
