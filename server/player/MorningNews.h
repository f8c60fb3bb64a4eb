#pragma once
#include "server/host/Handler.h"

namespace server {

// Returns a greeting for players who have been away for some hours. It says what has happened in their city meanwhile
// and what begins today, and opens by itself. The client adds today's plan. Returns nothing if no greeting is due.
Ref<Msg::Notice> Greet(Player& player, bool isArabic);

// Returns a notice about the coming days: the events that begin, the next hero, this season and the following one.
Ref<Msg::Notice> LookAhead(Player& player, bool isArabic);

}  // namespace server
