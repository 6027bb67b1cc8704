#!/bin/bash
# content.sh SOURCE BUILT: brings the built content folder up to date with the authored one. Runs at every build, so
# it touches only what changed. Pictures become PNGs of the same path, those of the interface at three times their size,
# all others at twice; everything else is copied.
# sheets/ is left out: a program of its own makes tables of it.
set -euo pipefail
mkdir -p "$2"
built=$(realpath "$2")
script=$(realpath "$0")
cd "$1"
touch "$built.started"

list() { find . -type f "$@" -printf '%P\n'; }
pictures=(-name '*.svg' ! -name '_*')
others=(! -name '*.svg' ! -name CMakeLists.txt ! -name '*.md' ! -path './sheets/*')

# What was built here before and has no source any more goes; tables that others put into the folder stay.
{ list "${others[@]}"; list "${pictures[@]}" | sed 's/svg$/png/'; } | LC_ALL=C sort >"$built.files.new"
if [ -f "$built.files" ]; then
    LC_ALL=C comm -23 "$built.files" "$built.files.new" | (cd "$built" && xargs -r -d '\n' rm -f)
fi
mv "$built.files.new" "$built.files"

list "${others[@]}" | xargs -r -d '\n' cp -u --parents -t "$built"

# A picture is stale when it is newer than its PNG, or this script is, or when it borrows from shared parts (_name.svg)
# and one of these has changed since the last time.
{
    list "${pictures[@]}" | while IFS= read -r picture; do
        png=$built/${picture%svg}png
        if [ "$picture" -nt "$png" ] || [ "$script" -nt "$png" ]; then printf '%s\n' "$picture"; fi
    done
    if [ -n "$(find . -name '_*.svg' -newer "$built.parts" 2>/dev/null)" ]; then
        grep -rlE --include='*.svg' --exclude='_*' '"([^"]*/)?_[^"/]*\.svg' . | sed 's|^\./||' || true
    fi
} | sort -u >"$built.stale"

# Each process draws a handful: starting one costs as much as a small picture.
draw() {
    local picture png zoom
    for picture; do
        png=$built/${picture%svg}png
        zoom=2
        [[ $picture == UI/* ]] && zoom=3
        [ -d "${png%/*}" ] || mkdir -p "${png%/*}"
        rsvg-convert --zoom "$zoom" --output "$png.part" "$picture" && mv "$png.part" "$png" || { echo "content/$picture can't be drawn" >&2; return 1; }
    done
}
export built
export -f draw
xargs -r -d '\n' -P "$(nproc)" -n 4 bash -c 'draw "$@"' draw <"$built.stale"
mv "$built.started" "$built.parts"
rm "$built.stale"
