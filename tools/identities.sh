#!/bin/bash
# Gives a lasting number ("$id") to every authored step, tag, trigger and spoken entry that has none yet.
set -e
cd "$(dirname "$(readlink -f "$0")")/.."
. tools/setup.sh
preset=${HOLLOWMERE_PRESET:-play} # the one that is built already
build "$preset" identities
build/$preset/tools/identities content tests/weir 2>/dev/null # tools/templates.sh tells what else is wrong
