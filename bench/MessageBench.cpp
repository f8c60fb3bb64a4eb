// A view of the world map with 500 nodes: our codec beside the C++ code that protoc itself generates.
#include <benchmark/benchmark.h>

#include "msg/world.h"
#include "world.pb.h"

// Builds the same content on each call, so the four benchmarks work on equal data and their times
// can be compared.
static msg::S2CWorldGet MakeView() {
    msg::S2CWorldGet view;
    // Spreads the indexes over rows of 40: index 0 is at (300, 700), and index 500 at (300 + 20,
    // 700 + 12) = (320, 712).
    const auto place = [](msg::WPoint* point, int index) {
        point->set_serverid(12);
        point->set_x(300 + index % 40);
        point->set_y(700 + index / 40);
    };
    place(view.mutable_point(), 500);
    for (int index = 0; index < 500; ++index) {
        msg::WorldNodeData& node = *view.add_nodes();
        place(node.mutable_point(), index);
        node.set_type(index % 20);
        node.set_cid(2000 + index);
        node.set_level(index % 30);
        // Indexes 0, 3, 6 up to 498 go on, which makes 167 cities with texts, lists and a map, and
        // 333 short nodes.
        if (index % 3) continue;  // two of three nodes are monsters or resources; the others are cities
        node.set_userid(90'000'000'000 + index);
        node.set_name("Commander " + std::to_string(index));
        node.set_alliancename("Sons of the Northern Reach");
        node.set_allianceshortname("SNR");
        node.set_allianceflag("3_12_4_7");
        node.set_allianceid(70'000 + index);
        node.set_timeleft(1'700'000'000);
        for (int state : {1, 4, 9}) node.add_shipstates(state);
        // The index operator of a protobuf map inserts the key if it is missing, so each city gets
        // two entries.
        for (int buff : {101, 205}) (*node.mutable_buff())[buff] = 1'700'000'000 + buff;
    }
    for (int index = 0; index < 60; ++index) {
        msg::MarchRoad& road = *view.add_roads();
        road.set_marchid("march-7f3a-" + std::to_string(index));
        place(road.mutable_frompoint(), index);
        // The roads cross the map in opposite order: road 0 leads from place 0 to 500, road 59
        // from 59 to 441.
        place(road.mutable_topoint(), 500 - index);
        road.set_starttime(1'700'000'000);
        road.set_endtime(1'700'000'900);
        for (int block = 0; block < 8; ++block) road.add_passviewblockids(4000 + block);
    }
    return view;
}

static void ReadWorldView_protoc(benchmark::State& state) {
    const std::string bytes = MakeView().SerializeAsString();
    for (auto _ : state) {
        // A fresh message in each iteration, so that allocating and freeing its parts counts, as
        // it does for our codec, which returns a new one each time.
        msg::S2CWorldGet view;
        if (!view.ParseFromString(bytes)) state.SkipWithError("no message");
        benchmark::DoNotOptimize(view);
    }
    state.SetBytesProcessed(state.iterations() * bytes.size());
}
BENCHMARK(ReadWorldView_protoc);

static void ReadWorldView_ours(benchmark::State& state) {
    // The input comes from protoc's writer here too, so both readers get the same kind of bytes
    // and neither is measured on its own output.
    const std::string bytes = MakeView().SerializeAsString();
    for (auto _ : state) benchmark::DoNotOptimize(Msg::ParseFrom<Msg::S2CWorldGet>(bytes));
    state.SetBytesProcessed(state.iterations() * bytes.size());
}
BENCHMARK(ReadWorldView_ours);

static void WriteWorldView_protoc(benchmark::State& state) {
    const msg::S2CWorldGet view = MakeView();
    for (auto _ : state) benchmark::DoNotOptimize(view.SerializeAsString());
    // Turns the time into bytes per second. The size is worked out once, after the loop.
    state.SetBytesProcessed(state.iterations() * view.ByteSizeLong());
}
BENCHMARK(WriteWorldView_protoc);

static void WriteWorldView_ours(benchmark::State& state) {
    // Our own type is filled by parsing what protoc wrote, which saves building the same view a
    // second time by hand.
    const std::string received = MakeView().SerializeAsString();
    const auto view = Msg::ParseFrom<Msg::S2CWorldGet>(received);
    for (auto _ : state) {
        // Starts with an empty string each time, so its growth is part of the cost.
        // SerializeAsString likewise makes a new string for each call.
        std::string bytes;
        Msg::WriteTo(bytes, *view);
        benchmark::DoNotOptimize(bytes);
    }
    // Uses the length of protoc's bytes, so both writers are rated by the same amount of data.
    state.SetBytesProcessed(state.iterations() * received.size());
}
BENCHMARK(WriteWorldView_ours);
