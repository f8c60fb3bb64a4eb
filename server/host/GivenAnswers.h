#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace server {

class World;

// The answers to requests that have changed something. If one gets lost on its way, the client asks again, and
// gets the same without anything being done twice.
class GivenAnswers {
public:
    explicit GivenAnswers(World& world);

    void Add(int64_t uid, uint64_t request, const std::string& answer);
    std::optional<std::string> Find(int64_t uid, uint64_t request);
    void ForgetOld();

private:
    World& world_;
};

}  // namespace server
