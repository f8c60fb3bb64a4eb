#include "events/activities/ActivitySqlEntity.h"

BIND(ActivitySqlEntity, AutoId, activityId, unread)
