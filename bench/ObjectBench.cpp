/*
 * Measures the small operations that game objects rest on: creating and disposing pooled entities,
 * finding keys, calling a method through a handler, and taking down a large scene tree. All but
 * the last run through Measure, whose uncounted first call leaves later ones to find what can be
 * reused.
 */
#include <benchmark/benchmark.h>

#include "Memory.h"
#include "base/Event.h"
#include "core/SEntity.h"
#include "engine/EngineLoop.h"
#include "engine/SceneObject.h"

namespace Orvan {
namespace {

class Part : public SComponent {
    ORVAN_LOCAL_TYPE(Part, SComponent, "Bench.Part")

public:
    void Hear(int what) { heard += what; }
    int heard = 0;

protected:
    void OnDispose() override {}
};

// A type of its own, so that the entity carries two components of different types.
class OtherPart : public Part {
    ORVAN_LOCAL_TYPE(OtherPart, Part, "Bench.OtherPart")
};

class Unit : public SEntity {
    ORVAN_LOCAL_TYPE(Unit, SEntity, "Bench.Unit")

protected:
    void OnDispose() override {}
};

// What a battle does for each monster and bullet.
void TakeAnEntityFromThePool(benchmark::State& state) {
    Measure(state, [] {
        Unit* unit = SEntityFactory::Create<Unit>();
        unit->AddComponent<Part>();
        unit->AddComponent<OtherPart>();
        unit->Dispose();
    });
}

BENCHMARK(TakeAnEntityFromThePool);

void FindInASlotMap(benchmark::State& state) {
    SlotMap<int, int> map;
    // Keys lie 7 apart, from 0 to 6993, and every lookup below hits.
    for (int i = 0; i < 1000; ++i)
        map.Set(i * 7, i);
    Measure(state, [&] {
        for (int i = 0; i < 1000; ++i)
            benchmark::DoNotOptimize(map.Find(i * 7));
    });
}

BENCHMARK(FindInASlotMap);

void CallAMethodThroughAHandler(benchmark::State& state) {
    Part* part = SComponentFactory::Create<Part>();
    Measure(state, [&] {
        // Built inside the measured call, so the cost of binding counts along with the call.
        const Handler<void(int)> handler(part, &Part::Hear);
        handler(1);
    });
    part->Dispose();
}

BENCHMARK(CallAMethodThroughAHandler);

void HideAndDestroyBehaviours(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        SceneObject* top = SceneObject::Create("top");
        for (int i = 0; i < 4000; ++i)
            SceneObject::Create("one", &top->GetTransform())->AddComponent<Behaviour>();
        // Lets the engine take in the new behaviours, with no time passing, before the clock
        // resumes.
        EngineLoop::Step(0);
        state.ResumeTiming();
        // Hiding comes first, so the time covers both the deactivation of 4000 children and their
        // destruction.
        top->SetActive(false);
        EngineObject::DestroyNow(top);
    }
    EngineLoop::Reset();
}

BENCHMARK(HideAndDestroyBehaviours)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Orvan
