// Sparks over the box of a hacked weapon or drone: they jump to another place each second.
#pragma once

class Canvas;

class HackSparks {
  public:
    void update(bool hacked, double seconds);
    void draw(Canvas& canvas) const;

  private:
    double time_ = -1; // seconds since they began, -1 without any
    bool mirrored_ = false;
    int x_ = 0;    // px from the left of the box
    int from_ = 0; // px of the picture that are left out at its top
};
