/*
 * Measures two basic services: sending an event to a hundred listeners, and taking an object from
 * the pool and giving it back. The second also counts memory requests, through the replaced
 * operator new that CountAllocations reads.
 */
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenObjectPool.h"
#include "engine/Engine.h"
#include "engine/content/Assets.h"
#include "engine/device/Files.h"

namespace {

struct Listener : Object {
    void Hear(const Value&) { ++heard; }
    int heard = 0;
};

void EventWithAHundredListeners(benchmark::State& state) {
    // Created at full size, because registration takes the address of each listener and a growing
    // vector would move them.
    std::vector<Listener> listeners(100);
    for (Listener& listener : listeners)
        OvrenEventManager::RegisterMessage(EventName::Refresh_BagItemData, &listener, &Listener::Hear);
    for (auto _ : state) OvrenEventManager::SendMessage(EventName::Refresh_BagItemData, 5);
    // They must be unregistered before the vector goes, or the event manager would keep pointers
    // to destroyed listeners.
    for (Listener& listener : listeners)
        OvrenEventManager::UnRegisterMessage(EventName::Refresh_BagItemData, &listener, &Listener::Hear);
}
BENCHMARK(EventWithAHundredListeners)->Unit(benchmark::kMicrosecond);

class Bubble : public Component {
    BOUND(Bubble)
};
BIND(Bubble)

void SpawnAndRecycle(benchmark::State& state) {
    Engine engine;
    Clock::SetManual(1000);
    Assets::Current().AddFolder(Files::PrivateFolder());
    Files::Write(Files::PrivateFolder() + "/Prefab2/Bubble.xml", "<object><Bubble/></object>");
    const auto parent = SceneObject::Create("parent");
    const auto spawn = [&] {
        const auto bubble = OvrenObjectPool::Spawn<Bubble>("Bubble", "Prefab2/", parent);
        bubble->Owner().SetActive(true);
        return bubble;
    };
    // A first round outside the timing bears the cost of reading the prefab and leaves an object
    // in the pool for the loop to reuse.
    const auto first = spawn();
    engine.Frame(0.03);
    OvrenObjectPool::Recycle(first);
    const int64_t before = CountAllocations();
    for (auto _ : state) OvrenObjectPool::Recycle(spawn());
    // The total of the whole run, not an average per iteration.
    state.counters["allocations"] = static_cast<double>(CountAllocations() - before);
}
BENCHMARK(SpawnAndRecycle)->Unit(benchmark::kMicrosecond);

}  // namespace
