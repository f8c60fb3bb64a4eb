#include <benchmark/benchmark.h>

#include <atomic>
#include <cstdlib>
#include <new>

#include "core/OvrenEventManager.h"
#include "core/OvrenObjectPool.h"
#include "engine/Engine.h"
#include "engine/media/AudioSource.h"

namespace {
std::atomic<int64_t> allocations = 0;
}

void* operator new(size_t size) {
    allocations.fetch_add(1, std::memory_order_relaxed);
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

struct Listener : Object {
    void Hear(const Value&) { ++heard; }
    int heard = 0;
};

void EventWithAHundredListeners(benchmark::State& state) {
    std::vector<Listener> listeners(100);
    for (Listener& listener : listeners)
        OvrenEventManager::RegisterMessage(EventName::Refresh_BagItemData, &listener, &Listener::Hear);
    for (auto _ : state) OvrenEventManager::SendMessage(EventName::Refresh_BagItemData, 5);
    for (Listener& listener : listeners)
        OvrenEventManager::UnRegisterMessage(EventName::Refresh_BagItemData, &listener, &Listener::Hear);
}
BENCHMARK(EventWithAHundredListeners)->Unit(benchmark::kMicrosecond);

void SpawnAndRecycle(benchmark::State& state) {
    Engine engine;
    const auto parent = SceneObject::Create("parent");
    const auto use = [&] {
        const auto object = OvrenObjectPool::Spawn<AudioSource>("NormalSound", "Prefab2/", parent);
        object->Owner().SetActive(true);
        OvrenObjectPool::Recycle(object);
    };
    use();
    engine.Frame(0.03);
    use();
    const int64_t before = allocations;
    for (auto _ : state) use();
    state.counters["allocations"] = static_cast<double>(allocations - before);
}
BENCHMARK(SpawnAndRecycle)->Unit(benchmark::kMicrosecond);

}  // namespace
