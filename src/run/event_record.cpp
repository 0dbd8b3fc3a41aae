#include "run/event_record.h"

#include "core/fields.h"

Value ValueForm<EventPtr>::save(const EventPtr& event, const FieldScope& scope) {
    return event ? save_fields(*event, scope) : Value();
}

bool ValueForm<EventPtr>::load(const Value& value, EventPtr& event, const FieldScope& scope) {
    if (value.is_null()) return event = nullptr, true;
    auto loaded = std::make_shared<EventRecord>();
    if (!load_fields(value, *loaded, scope)) return false;
    event = std::move(loaded);
    return true;
}
