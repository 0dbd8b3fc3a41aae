#include "core/fields.h"

#include "core/log.h"

void SaveFields::report_nameless(const char* field) {
    log_error("a save does not hold what its field %s refers to", field);
}
