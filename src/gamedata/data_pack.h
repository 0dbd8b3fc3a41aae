// The game data that a web page brings with it, in a pack beside it (`wallpaper_maker.h` writes it).
#pragma once

#include <string>

/// The folder with its files, mounted when it is first asked for. Empty outside a page, and when there is no such pack.
std::string data_of_page();
