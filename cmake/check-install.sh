#!/usr/bin/env bash
# Installs what was built in a folder, moves it away and starts it there: check-install.sh BUILD
set -eu -o pipefail
built=$(realpath "$1")
place=$(mktemp -d) # outside the sources: below them the program would find their files
trap 'rm -rf "$place"' EXIT
cmake --install "$built" --prefix "$place/first" >/dev/null
mv "$place/first" "$place/moved"
cd "$place"
unset VARN_DATA
export ASAN_OPTIONS=detect_leaks=0 # those of graphics libraries
export HOME=$place XDG_DATA_HOME=$place/own SDL_VIDEODRIVER=offscreen
moved/bin/ombrel --menu "--screenshot=$place/menu.png" --wait=0.5 >said 2>&1 || { cat said; exit 1; }
grep screen=menu said || { cat said; exit 1; }
if command -v desktop-file-validate >/dev/null; then
  desktop-file-validate moved/share/applications/ombrel.desktop
fi
