#pragma once

// Whether there are builders for another job. One crew is always there. A second one comes with a VIP level, or for as
// long as it has been hired.
enum class BuildQueue { Free, Full, SecondNeverHired, SecondLeavesTooEarly };

BuildQueue FindBuildQueue(int seconds);

// Removes the job of a block while the server is asked to cancel it. Otherwise the server's next list, which lacks the
// job, would be taken for its end. The returned function puts the job back if the request is refused.
Delegate<void()> SetJobAside(int blockId);
