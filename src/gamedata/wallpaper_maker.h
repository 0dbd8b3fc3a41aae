// Makes a live wallpaper out of the autobattle: a folder with a web page, which a wallpaper program shows behind the
// desktop. It is a copy of the template that was built with the program (`tools/web/build.sh`), and one pack with the
// player's own game data.
//
//     WallpaperMaker maker(WallpaperFolders::usual(varn_data().root()));
//     if (maker.run() == WallpaperMaker::Answer::STARTED)
//         while (!maker.poll()) show(maker.progress()); // once a frame
//
// Only a folder whose stamp is that of the template and of the data is taken as ready. It is written last, so that a build
// that failed or was cut short begins anew.
#pragma once

#include <atomic>
#include <functional>
#include <string>
#include <thread>

struct WallpaperFolders {
    std::string page_template; // empty: this copy of the program has none
    std::string output;
    std::string data;

    /// Where the program looks for its template, and where the player finds the wallpaper.
    static WallpaperFolders usual(std::string data);
};

class WallpaperMaker {
  public:
    enum class Answer { OPENED, STARTED, BUSY, NO_TEMPLATE, NO_DATA };

    explicit WallpaperMaker(WallpaperFolders folders);
    /// A build that still runs stops after the file in its hands.
    ~WallpaperMaker();
    WallpaperMaker(const WallpaperMaker&) = delete;

    /// Shows the finished folder to the player.
    std::function<void(const std::string& folder)> opener = [](const std::string&) {};
    /// Else `run` builds all by itself before it returns.
    bool threaded = true;

    const WallpaperFolders& folders() const { return folders_; }
    bool has_template() const;
    /// The folder is there, as new as the template, and made from the same data.
    bool is_ready() const;

    /// Opens a folder that is ready, else begins to build it.
    Answer run();
    /// From a start until `poll` saw the end.
    bool running() const { return running_; }
    /// True once nothing is running. The call that sees the end of a build opens the new folder.
    bool poll();
    /// Of a running build, from 0 to 1.
    double progress() const { return progress_; }
    /// Why the last build failed; empty when it did not. Not while one is running.
    const std::string& error() const { return error_; }

  private:
    std::string build();
    std::string clear_place();
    std::string copy_template();
    std::string pack_data();
    std::string write_page() const;
    std::string write_stamp() const;
    /// Of a wallpaper that would be made now.
    std::string stamp() const;
    std::string output(std::string_view name) const { return folders_.output + "/" + std::string(name); }
    /// The data pack until it is whole.
    std::string part_of_pack() const { return output("varn-data.pck.part"); }

    WallpaperFolders folders_;
    bool running_ = false;
    std::string error_; // the worker's until it is joined
    std::atomic<double> progress_ = 0;
    std::atomic<bool> over_ = false;
    std::atomic<bool> stop_ = false;
    std::thread worker_;
};
