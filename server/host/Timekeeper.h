#pragma once
#include "server/host/World.h"

namespace server {

// Keeps the world's time. It goes on steadily while the server runs, whatever somebody sets the machine's clock to, and
// never back. For how long the server was off, the machine's clock has to tell.
class Timekeeper {
public:
    explicit Timekeeper(World& world);
    void Look();

private:
    bool GoOn(int64_t known, double latest);
    void Remember();

    World& world_;
    double ahead_ = 0;     // how far the machine's clock has been set while the server ran
    double sureFrom_ = 0;  // until then the machine may still get the right time
    double nextNote_ = 0;
};

}  // namespace server
