/*
 * Binds members of ActivitySqlEntity; there is no other code here.
 */
#include "events/ActivitySqlEntity.h"

BIND(ActivitySqlEntity, AutoId, activityId, unread)
