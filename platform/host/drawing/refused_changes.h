// What a command tried to change on locked layers, so that the user is told in one place.
#pragma once

#include "platform/host/drawing/object.h"

// How many entities refused since the last call. Whoever tells it in its own words takes them with it.
int TakeRefusedChanges();
