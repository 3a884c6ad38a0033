#!/usr/bin/env bash
# Prints the folders of presentation/ from the bottom up: each uses only those above it in the list. Fails, and names
# them, when some use each other in a circle.
set -euo pipefail
cd "$(dirname "$0")/../presentation"
folder='(hud/rules|training/rules|[^/]+)'
grep -ro --include='*.h' --include='*.cpp' '#include "presentation/[^"]*/' . |
    sed -nE "s,^\./$folder/.*\"presentation/$folder/.*,\2 \1,p" |
    sort -u | tsort
