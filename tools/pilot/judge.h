// Says what went wrong, if anything did. Unlike the pilot it may look behind the screen: it asks the battle whether its
// people, shots and numbers still make sense.
#pragma once

#include <memory>
#include <optional>
#include <string>

class Combat;
class Tree;
class Witness;

class Judge {
  public:
    explicit Judge(Tree& tree);
    ~Judge();

    /// After each frame.
    void look();
    /// Only the first one counts.
    void blame(const std::string& what) {
        if (fault.empty()) fault = what;
    }

    std::string fault; // empty while all is well

  private:
    Tree& tree_;
    std::weak_ptr<const Combat> watched_;
    std::unique_ptr<Witness> witness_;
};
