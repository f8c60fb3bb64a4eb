#pragma once

// Whether a crew of builders is free for another job. The city always has one crew. A second crew comes with a VIP
// level, or for the time for which the player has hired it.
enum class BuildQueue { Free, Full, SecondNeverHired, SecondLeavesTooEarly };

BuildQueue FindBuildQueue(int seconds);  // returns whether a crew is free for a job that takes so many seconds

// Removes the job of a block while the server is asked to cancel it. Otherwise the server's next list, which lacks the
// job, would be taken for its end. The returned function puts the job back if the request is refused.
Delegate<void()> SetJobAside(int blockId);
