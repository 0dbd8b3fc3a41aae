// What the program says of itself on the console, without opening a window.
#pragma once

/// Answers `--help` and `--version`. False when neither was asked for: the game begins.
bool answer_on_console();
