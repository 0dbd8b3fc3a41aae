// What many campaigns come to: how they ended, and what they showed of the events.
#pragma once

#include "voyage.h"

#include <map>
#include <string>

class Tally {
  public:
    void add(const VoyageResult& result);
    void print() const;
    int faults() const { return faults_; }

  private:
    int campaigns_ = 0;
    int won_ = 0;
    int faults_ = 0;
    double sectors_ = 0;
    double scrap_ = 0;
    double met_ = 0;       // events of all campaigns
    double met_again_ = 0; // that had come before in the same campaign
    std::map<std::string, int> ends_;
    std::map<std::string, int> events_;
};
