#!/bin/sh
# Configures the build of a preset. A build folder that was copied or moved with its checkout would go on
# using the files of the old place, so it is made anew.
set -eu
cd "$(dirname "$0")/.."
build=build/$1

# Whether an entry of the build's cache names the folder.
names() {
    [ "$(sed -n "s/^$1:INTERNAL=//p" "$build/CMakeCache.txt" 2>/dev/null)" -ef "$2" ]
}

fresh=--fresh
if names CMAKE_HOME_DIRECTORY . && names CMAKE_CACHEFILE_DIR "$build"; then fresh=; fi
exec cmake $fresh --preset "$1" --log-level=WARNING
