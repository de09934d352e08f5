#!/bin/sh
# Installs the Debian packages that the build needs. Quick and silent when all are there.
set -eu

packages="
build-essential cmake ninja-build ccache pkg-config
libluajit-5.1-dev lua-lpeg lua-lpeg-dev libfmt-dev libglm-dev
libzip-dev zlib1g-dev liblzma-dev libcurl4-openssl-dev libssl-dev
libprotobuf-dev protobuf-compiler libutf8proc-dev
libfreetype-dev libpng-dev libjpeg-dev libsdl2-dev fonts-wqy-microhei
libvorbis-dev libavformat-dev libavcodec-dev libswscale-dev libswresample-dev
libgtest-dev libgmock-dev libbenchmark-dev rapidjson-dev
"

missing=""
for package in $packages; do
    status=$(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null || true)
    [ "$status" = installed ] || missing="$missing $package"
done
[ -n "$missing" ] || exit 0

as_root="env DEBIAN_FRONTEND=noninteractive"
[ "$(id -u)" -eq 0 ] || as_root="sudo $as_root"

# One installation at a time: the others would fail. Who has waited looks again what is missing.
exec 9</var/lib/dpkg
flock -n 9 || { echo "Waiting for another installation" >&2; flock 9; exec sh "$0"; }

log=$(mktemp)
trap 'rm -f "$log"' EXIT
echo "Installing:$missing" >&2
if ! { $as_root dpkg --configure -a && # ends an installation that was interrupted
    $as_root apt-get update &&
    $as_root apt-get install -y --no-install-recommends $missing; } >"$log" 2>&1 9<&-; then
    cat "$log" >&2
    exit 1
fi
