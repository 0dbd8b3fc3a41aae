#define DOCTEST_CONFIG_IMPLEMENT_WITH_MAIN
#include "support/fresh_services.h"

/// Graphics libraries stay loaded, or the leak check could not tell what they keep until the end from what we lose.
extern "C" int dlclose(void*) { return 0; }
