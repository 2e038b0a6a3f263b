# Sourced by ./start and ./check: installs what is missing, then builds the targets given to it.
set -eu
cd "$(dirname "$0")"

packages="g++ cmake ninja-build qt6-base-dev libgtest-dev libgmock-dev libbenchmark-dev zlib1g-dev libsqlite3-dev fonts-liberation"

install_missing_packages() {
    missing=
    for package in $packages; do
        dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing="$missing $package"
    done
    [ -n "$missing" ] || return 0
    echo "Installing$missing"
    as_root=
    [ "$(id -u)" = 0 ] || as_root=sudo
    $as_root apt-get update -q
    $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends $missing
}

build() {
    install_missing_packages
    mkdir -p build
    cmake -S . -B build/default -G Ninja >build/configure.log 2>&1 || { cat build/configure.log; exit 1; }
    cmake --build build/default --target "$@"
}
