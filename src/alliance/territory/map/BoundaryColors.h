#pragma once

// Colours of an alliance's border, by AllianceRelationType: neutral, friendly, hostile, the player's own.
inline constexpr Color kBoundaryColors[] = {{1, 1, 1, 1},
                                            {111 / 255.f, 206 / 255.f, 230 / 255.f, 1},
                                            {242 / 255.f, 61 / 255.f, 61 / 255.f, 1},
                                            {165 / 255.f, 248 / 255.f, 143 / 255.f, 1}};
