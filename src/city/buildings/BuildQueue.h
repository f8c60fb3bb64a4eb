#pragma once

// Whether there are builders for another job. One crew is always there. A second one comes with a VIP level, or for as
// long as it has been hired.
enum class BuildQueue { Free, Full, SecondNeverHired, SecondLeavesTooEarly };

BuildQueue FindBuildQueue(int seconds);

// Takes the work on a block out of the queue while the server is asked to stop it: its list without that work may come
// first, and would be taken for the end of it. The result puts the work back, for when the server refuses.
Delegate<void()> SetJobAside(int blockId);
