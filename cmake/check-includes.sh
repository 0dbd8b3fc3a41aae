#!/usr/bin/env bash
# Lists includes that are not allowed, and fails if there are any. Each argument is a rule: FOLDER=folders|that|it|may|include
found=false
for rule in "$@"; do
  folder=src/${rule%%=*}
  allowed=${rule#*=}
  [ -d "$folder" ] || continue
  if grep -rnE '^#include "[a-z_]+/' "$folder" | grep -vE "#include \"($allowed)/"; then found=true; fi
done
if $found; then
  echo "These includes are not allowed: see the table of folders in README.md"
  exit 1
fi
