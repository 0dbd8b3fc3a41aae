#include "run/run_profile.h"

#include "core/services.h"

RunProfile& run_profile() { return service<RunProfile>(); }
