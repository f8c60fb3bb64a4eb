#pragma once
#include "server/host/Record.h"

namespace server {

// Troops were once numbered by their barracks: those that are 10101 now were 11201. Worlds of that time go on, so
// their records are brought up to date as they are read:
//     static const Renumbered<Msg::TeamInfo> formations([](Msg::TeamInfo& info) { … });
int32_t TroopNow(int32_t number);  // one of today stays as it is

template <class T>
class Renumbered {
public:
    explicit Renumbered(void (*renumber)(T& record)) {
        renumber_ = renumber;
        KindOf<T>().read = [](std::string_view content, void* record) {
            static const auto read = DescribeRecord<T>().read;
            read(content, record);
            renumber_(*static_cast<T*>(record));
        };
    }

private:
    static inline void (*renumber_)(T& record) = nullptr;
};

}  // namespace server
