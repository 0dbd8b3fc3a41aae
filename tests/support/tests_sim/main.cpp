#define DOCTEST_CONFIG_IMPLEMENT_WITH_MAIN
#include "support/fresh_services.h"
