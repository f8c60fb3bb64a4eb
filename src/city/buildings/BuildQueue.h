#pragma once

// Whether a crew of builders is free for another job. The city always has one crew. A second crew comes with a VIP
// level, or for the time for which the player has hired it.
enum class BuildQueue { Free, Full, SecondNeverHired, SecondLeavesTooEarly };

BuildQueue FindBuildQueue(int seconds);  // returns whether a crew is free for a job that takes so many seconds

// Removes the block's job before the server is asked to cancel it. Otherwise the client would take the job for finished
// when the server's next list lacks it. If the request is refused, call the returned function, which puts the job back.
Delegate<void()> SetJobAside(int blockId);
