#!/usr/bin/env bash
# Names the includes that run upward. Each argument is a rule: FOLDER=what|it|may|include.
found=false
for rule in "$@"; do
  [ -d "src/${rule%%=*}" ] || continue
  ! grep -rnE '^#include "[a-z_]+/' "src/${rule%%=*}" | grep -vE "#include \"(${rule#*=})/" || found=true
done
! $found || { echo "these folders may not use each other: see the table in README.md"; exit 1; }
