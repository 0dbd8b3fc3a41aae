// The first scene that is shown, and the one that every game returns to. It decides at once where to go on; when that
// is nowhere else, it stays and shows its menu.
#pragma once

#include "engine/widget.h"

class TitleScene : public Widget {
  public:
    void entered() override;

  private:
    bool go_elsewhere();
};
