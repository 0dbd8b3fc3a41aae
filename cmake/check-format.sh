#!/usr/bin/env bash
# Names the sources that clang-format would lay out differently; $1 is the program.
find src tests tools mods -name '*.h' -o -name '*.cpp' | xargs -P 4 -n 16 "$1" --dry-run -Werror 2>&1 |
  sed -n 's/^\([^:]*\):.*clang-format-violations.*/not laid out, run clang-format -i on it: \1/p' | sort -u | grep . && exit 1
exit 0
