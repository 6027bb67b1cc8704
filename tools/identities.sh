#!/bin/bash
# Gives a lasting number ("$id") to every authored step, tag, trigger and spoken entry that has none yet.
set -e
cd "$(dirname "$(readlink -f "$0")")/.."
. tools/setup.sh
build play identities
build/play/tools/identities content
