#!/bin/bash
# Tells what is missing, unbound or unknown in the content. With --fields CLASS: what may be written for a class.
set -e
cd "$(dirname "$(readlink -f "$0")")/.."
. tools/setup.sh
preset=${HOLLOWMERE_PRESET:-play} # the one that is built already
build "$preset" templates
build/$preset/tools/templates "$@"
