// It asks for the archive of the player's copy of the game, unpacks it and goes on to the title: the first thing that is
// seen without any game data, and the way from the sample game to the player's own. It uses neither pictures nor fonts of
// the game, for there are none yet.
//
// | state | shown | until |
// | --- | --- | --- |
// | choosing | the button, and why the last attempt or the data found earlier is of no use | an archive is taken on |
// | unpacking | how far it is | it is done, or fails |
// | done | "Done." | the end of the frame |
#pragma once

#include "engine/widget.h"

#include <memory>
#include <string>

class DatExtractor;
class FileDialog;
class PlainButton;
class PlainLabel;
class ProgressBar;

class DataSetup : public Widget {
  public:
    DataSetup();
    ~DataSetup() override;

    bool busy() const { return extractor_ != nullptr; }
    /// Nothing while busy.
    void start_extraction(const std::string& archive);

    void entered() override;
    void left() override;
    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void unhandled_key(InputEvent& event) override;

  private:
    void pick();
    void go_back();
    void report(const std::string& message);
    void finish();
    void lay_out();

    std::unique_ptr<DatExtractor> extractor_;
    PlainLabel& heading_;
    PlainLabel& body_;
    PlainLabel& problem_;
    PlainButton& pick_button_;
    PlainButton& back_button_; // to the game that was played before
    ProgressBar& bar_;
    PlainLabel& status_;
    FileDialog& dialog_;
};
