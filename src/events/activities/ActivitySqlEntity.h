#pragma once

// Whether the player has looked at an activity yet; kept on the device.
struct ActivitySqlEntity {
    int32_t AutoId = 0;  // id of the row, given by the database
    int32_t activityId = 0;
    bool unread = false;

    BOUND_RECORD(ActivitySqlEntity)
};
