#pragma once
#include "server/host/Record.h"

namespace server {

// Earlier versions numbered troops by their barracks: today's 10101 was 11201. Records from those worlds are converted
// when they are read:
//     static const Renumbered<Msg::TeamInfo> formations([](Msg::TeamInfo& info) { … });
int32_t TroopNow(int32_t number);  // returns today's number of these troops; a current number stays as it is

template <class T>
class Renumbered {
public:
    explicit Renumbered(void (*renumber)(T& record)) {
        renumber_ = renumber;
        KindOf<T>().convert = [](void* record) { renumber_(*static_cast<T*>(record)); };
    }

private:
    static inline void (*renumber_)(T& record) = nullptr;
};

}  // namespace server
