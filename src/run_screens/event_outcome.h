// What an event has brought, summed up in the box below its text.
#pragma once

#include "hud/resource_box.h"
#include "run/events/dialog_record.h"

#include <vector>

struct EventRecord;

using EventAlerts = std::vector<ResourceBox::Alert>;

/// Things and people show as icons, all else as a few words.
ResourceBox event_outcome(const EventRecord& event, const std::vector<RewardRow>& rewards);
/// The words, in their fixed order.
EventAlerts event_alerts(const EventRecord& event, const std::vector<RewardRow>& rewards);
