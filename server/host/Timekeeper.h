#pragma once
#include "server/host/World.h"

namespace server {

// Keeps the world's time. While the server runs, the world's time goes on steadily and never back, even if the
// machine's clock is set. The machine's clock only tells how long the server was off.
// Exception: if the machine has just been switched on, or its clock was set back while the server was off, the clock
// may still be wrong. If it is then set forward in the server's first ten minutes, the world's time jumps forward with
// it.
class Timekeeper {
public:
    explicit Timekeeper(World& world);
    void Look();  // notices if the machine's clock has been set; call it in each round of the server's loop

private:
    bool GoOn(int64_t known, double latest);
    void Remember();

    World& world_;
    double ahead_ = 0;  // seconds by which the machine's clock is ahead of the world's time
    // Real time until which the machine's clock may still be wrong, because the machine has just started or its clock
    // was set back while the server was off.
    double sureFrom_ = 0;
    double nextNote_ = 0;
};

}  // namespace server
