// The rows of a file dialog. They scroll with the wheel, or with a finger that drags them.
#pragma once

#include "engine/signal.h"
#include "engine/widget.h"
#include "title/folder_listing.h"

#include <vector>

class FileList : public Widget {
  public:
    void show_entries(std::vector<FolderEntry> entries);
    /// None when nothing is chosen.
    const FolderEntry* chosen() const;
    /// Moves the choice by so many rows.
    void choose_next(int rows);

    Signal<const FolderEntry&> opened; // a folder that was clicked, a file that was double-clicked

    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;
    void resized() override { scroll_to(scroll_); }

  private:
    int first_row() const;
    int rows_seen() const;
    void scroll_to(double top);
    void press(const InputEvent& event);
    void release(const InputEvent& event);

    std::vector<FolderEntry> entries_;
    int chosen_ = -1;
    double scroll_ = 0; // pixels; rows are shown whole, from the nearest one on
    bool pressed_ = false;
    bool dragged_ = false;
    bool double_click_ = false;
    double press_y_ = 0;
    double press_scroll_ = 0;
};
