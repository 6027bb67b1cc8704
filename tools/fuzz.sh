#!/bin/bash
# fuzz.sh SECONDS [NAME...]: feeds made-up input to the programs of tests/fuzz/, all at once, for that long. What they
# find interesting stays in build/fuzz/NAME/ for the next time; an input that does harm is printed with its trace.
cd "$(dirname "$(readlink -f "$0")")/.." || exit
. tools/setup.sh
build test fuzz || exit

export SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy
names=("${@:2}")
[ $# -gt 1 ] || names=($(cd tests/fuzz && ls *.cpp | sed 's/\.cpp$//'))

fuzz() {
    local folder=build/fuzz/$1 seeds=tests/fuzz/seeds/$1
    mkdir -p "$folder"
    [ -d "$seeds" ] || seeds=
    # The limits say what a file may cost: ten seconds, 1 GB.
    build/test/tests/fuzz_"$1" -max_total_time="$2" -timeout=10 -rss_limit_mb=1024 -close_fd_mask=1 \
        -artifact_prefix="$folder.harmful-" "$folder" $seeds >"$folder.log" 2>&1 </dev/null && return
    echo "[  FAILED  ] fuzz_$1"
    grep -vE '^(#[0-9]+|INFO:|\s+NEW_FUNC)' "$folder.log" | head -n 60
    return 1
}

running=() failed=0
for name in "${names[@]}"; do
    fuzz "$name" "$1" &
    running+=($!)
done
for process in "${running[@]}"; do wait "$process" || failed=1; done
exit $failed
