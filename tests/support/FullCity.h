#pragma once
#include "app/App.h"
#include "msg/dataModel.h"
#include "tests/support/ServerBeside.h"

// A city in which every plot is built on: for pictures and measurements of the most that there is to show.
struct FullCity {
    // Blocks and their rows in BuildingLevel.
    static constexpr std::pair<int, int> kBuildings[] = {
        {1, 112},    {2, 212},    {3, 212},    {4, 410},    {5, 508},    {6, 609},    {7, 707},    {8, 2601},
        {9, 901},    {10, 1006},  {11, 2701},  {12, 2401},  {13, 2508},  {14, 2801},  {15, 806},   {20, 1209},
        {21, 1108},  {22, 1407},  {23, 1504},  {24, 1706},  {25, 1805},  {26, 1902},  {27, 303},   {28, 1309},
        {29, 1601},  {30, 1702},  {31, 1701},  {32, 1205},  {33, 1105},  {34, 1405},  {35, 1505},  {101, 2109},
        {102, 2008}, {103, 2107}, {104, 2005}, {105, 2203}, {106, 2202}, {107, 2108}, {108, 2001}, {109, 2004},
        {110, 2305}, {111, 2103}, {112, 2003}, {113, 2104}, {114, 2006}, {115, 2204}, {116, 2205}, {117, 2105},
        {118, 2002}, {119, 2007}, {120, 2304},
    };

    // Gives it to the player who is in the game. The scene shows it when it is loaded the next time.
    static void Build() {
        server::GameServer& server = *Engine::Get<ServerBeside>().server;
        server.Change(server.GetAccounts().Find(App::accountId)->uid, [](server::Player& player) {
            auto& buildings = player.Get<Msg::BuildingList>().buildings;
            buildings.clear();
            for (const auto& [block, row] : kBuildings)
                buildings.push_back(
                    MakeRef<Msg::BuildingInfo>(Msg::BuildingInfo{.blockId = block, .buildLevelId = row}));
            auto& types = player.Get<Msg::BuildingTypeUnlockList>().BuildTypes;
            types.clear();
            for (int type = 1; type <= 28; ++type) types.push_back(type);
        });
    }
};
