#!/bin/sh
# Makes the sounds of sample/varn-data: `build.sh` what changed, `build.sh WORD...` those whose path holds a word.
# Only needed to change a sound; the finished files are committed. Debian packages only.
set -e
cd "$(dirname "$0")"
command -v oggenc >/dev/null && /usr/bin/python3 -c 'import numpy, scipy' 2>/dev/null ||
    apt-get install -y vorbis-tools python3-numpy python3-scipy
exec /usr/bin/python3 build.py "$@"
