// Makes the live wallpaper without a window:
//
//     build/release/wallpaper sample/varn-data FOLDER
#include "gamedata/wallpaper_maker.h"

#include <cstdio>

int main(int count, char** args) {
    if (count != 3) {
        std::fputs("use: wallpaper GAME_DATA FOLDER\n", stderr);
        return 2;
    }
    WallpaperFolders folders = WallpaperFolders::usual(args[1]);
    folders.output = args[2];
    WallpaperMaker maker(folders);
    maker.threaded = false;
    const WallpaperMaker::Answer answer = maker.run();
    maker.poll();
    const char* problem = answer == WallpaperMaker::Answer::NO_TEMPLATE
                              ? "there is no template: tools/web/build.sh makes it"
                          : answer == WallpaperMaker::Answer::NO_DATA ? "there is no game data"
                                                                      : maker.error().c_str();
    if (*problem) std::fprintf(stderr, "%s\n", problem);
    return *problem ? 1 : 0;
}
