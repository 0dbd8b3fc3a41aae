// Command-line switches that only print something, without opening a window.
#pragma once

/// Prints what `--help` or `--version` asks for. False if neither was given: then the game starts.
bool answer_on_console();
