// Says what went wrong, if anything did. Like the pilot it knows only what is shown.
#pragma once

#include <map>
#include <string>
#include <vector>

class Tree;
struct DrawItem;

class Judge {
  public:
    explicit Judge(const Tree& tree)
        : tree_(tree) {}

    /// After each frame.
    void look();
    /// Only the first one counts.
    void blame(const std::string& what) {
        if (fault.empty()) fault = what;
    }
    /// What one picture of the ships shows differently than the other; empty when nothing does.
    static std::string difference(const std::vector<DrawItem>& before, const std::vector<DrawItem>& after);

    std::string fault; // empty while all is well

  private:
    void look_for_lost(const std::vector<DrawItem>& drawn);
    void look_for_twins();

    const Tree& tree_;
    int frame_ = 0;
    std::map<std::string, int> twins_; // how often in a row two people were seen in one place
};
