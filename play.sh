#!/usr/bin/env bash
# Builds Ombrel, with all that it needs, and starts it: ./play.sh [-- SWITCHES]
set -eu
caller=$PWD
cd "$(dirname "$0")"
home=$PWD
[ "${1-}" != -- ] || shift

given() { # whether some switch begins with this
  local switch
  for switch in "${@:2}"; do [[ $switch != "$1"* ]] || return 0; done
  return 1
}

# Without a screen only pictures can be had.
if [ -z "${DISPLAY-}${WAYLAND_DISPLAY-}${SDL_VIDEODRIVER-}" ]; then
  if ! given --screenshot= "$@"; then
    echo "Ombrel found no display to open its window on." >&2
    exit 1
  fi
  export SDL_VIDEODRIVER=offscreen
fi

cmake/install-packages.sh
[ -f build/release/build.ninja ] || cmake --preset release
cmake --build --preset release --target ombrel # not the programs of developers

cd "$caller" # paths in the switches are the caller's
exec "$home/build/release/ombrel" -- "$@"
