// What one campaign shows the captain: events, stores, and the texts with which beacons greet him.
#pragma once

#include "core/hooks.h"

#include <map>
#include <set>
#include <string>

/// Writes for as long as it lives.
class Diary {
  public:
    Diary();

    std::map<std::string, int> events; // how often each was met
    int stores = 0;
    int beacons = 0;     // seen for the first time
    int read_before = 0; // of them: they opened with a text that had come before in the same campaign

  private:
    std::set<std::string> texts_;
    bool arriving_ = false;
    Subscription arrived_;
    Subscription shown_;
    Subscription stocked_;
};
