#include "judge.h"

#include "engine/frame_host.h"
#include "game_screen/game_screen.h"
#include "witness.h"

Judge::Judge(Tree& tree)
    : tree_(tree) {}
Judge::~Judge() = default;

void Judge::look() {
    const auto* screen = dynamic_cast<const GameScreen*>(FrameHost::top_scene(tree_));
    if (!screen || !screen->combat) return;
    if (watched_.lock() != screen->combat) {
        watched_ = screen->combat;
        witness_ = std::make_unique<Witness>(*screen->combat);
    }
    if (const std::string seen = witness_->look(); !seen.empty()) blame(seen);
}
