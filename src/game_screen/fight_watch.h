// Tells mods when the fight begins and how it ends.
#pragma once

class GameScreen;
enum class CombatEnd;

/// The enemy is there, seen, hostile and able to fight, and not on its way out.
bool enemy_fights(const GameScreen& screen);

class FightWatch {
  public:
    /// Each frame. A fight does not begin behind a window.
    void look(GameScreen& screen, bool behind_window);
    /// The player's ship leaves while a fight is on.
    void leave(GameScreen& screen);

  private:
    static void begin(GameScreen& screen);
    void end(GameScreen& screen, CombatEnd how);

    bool live_ = false;
};
