#pragma once

// Whether there are builders for another job. One crew is always there. A second one comes with a VIP level, or for as
// long as it has been hired.
enum class BuildQueue { Free, Full, SecondNeverHired, SecondLeavesTooEarly };

BuildQueue FindBuildQueue(int seconds);
