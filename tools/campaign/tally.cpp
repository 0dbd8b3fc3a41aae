#include "tally.h"

#include "gamedata/event_db.h"

#include <cstdio>

void Tally::add(const VoyageResult& result) {
    ++campaigns_;
    won_ += result.end == "victory";
    faults_ += !result.fault.empty();
    sectors_ += result.sector;
    scrap_ += result.scrap;
    ++ends_[result.fault.empty() ? result.end : "FAULT: " + result.fault];
    for (const auto& [name, times] : result.events) {
        events_[name] += times;
        met_ += times;
        met_again_ += times - 1;
    }
}

void Tally::print() const {
    std::printf("%d campaigns: %d won (%.0f%%), sector %.1f, %.0f scrap\n", campaigns_, won_, 100.0 * won_ / campaigns_,
                sectors_ / campaigns_, scrap_ / campaigns_);
    for (const auto& [end, times] : ends_) std::printf("  %5d %s\n", times, end.c_str());
    std::map<std::string, int> unseen;
    for (const auto& [name, node] : EventDB::shared().events)
        if (!events_.contains(name)) ++unseen[name];
    std::printf("%zu events seen, %.0f in a campaign, %.0f%% of them again; %zu never\n", events_.size(),
                met_ / campaigns_, met_ > 0 ? 100 * met_again_ / met_ : 0, unseen.size());
    for (const auto& [name, times] : unseen) std::printf("  never: %s\n", name.c_str());
}
