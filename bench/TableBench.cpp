// Every table with 400 rows, 60,000 rows in all.
#include <benchmark/benchmark.h>

#include "engine/OrderedMap.h"
#include "tables/tests/SampleTable.h"

static void ReadAllTables(benchmark::State& state) {
    SampleTable sample(1);
    std::vector<std::string> texts;
    size_t bytes = 0;
    for (const TableInfo* table : AllTables()) bytes += texts.emplace_back(sample.Text(*table, 400)).size();
    for (auto _ : state) {
        std::vector<OrderedMap<int32_t, Ref<void>>> tables(texts.size());
        for (size_t index = 0; index < texts.size(); ++index) {
            const TableInfo& table = *AllTables()[index];
            TableRows rows(table, texts[index]);
            int32_t key = 0;
            for (auto row = table.make(); rows.Next(row.Get()); row = table.make()) tables[index].Set(++key, row);
        }
        state.PauseTiming();  // tables are never given back
        tables.clear();
        state.ResumeTiming();
    }
    state.SetBytesProcessed(state.iterations() * bytes);
}
BENCHMARK(ReadAllTables)->Unit(benchmark::kMillisecond);
