# Sourced by ./start, ./check and their like: installs what is missing, then builds the targets given to it.
set -eu
cd "$(dirname "$0")"
until [ -e tools/build.sh ]; do cd ..; done

packages="g++ cmake ninja-build pkgconf qt6-base-dev zlib1g-dev libjpeg-dev libpng-dev libpoppler-cpp-dev libcups2-dev
    libexpat1-dev libx11-dev fonts-liberation"
test_packages="libgtest-dev libgmock-dev libbenchmark-dev libsqlite3-dev poppler-utils cups-daemon xvfb openbox xdotool"
with_tests=OFF

add_tests() {
    packages="$packages $test_packages"
    with_tests=ON
}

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
    # Once tests were asked for, they stay.
    grep -qs '^STIRPEX_TESTS:BOOL=ON' build/default/CMakeCache.txt && with_tests=ON
    install_missing_packages
    mkdir -p build
    cmake -S . -B build/default -G Ninja -DSTIRPEX_TESTS=$with_tests >build/configure.log 2>&1 ||
        { cat build/configure.log; exit 1; }
    cmake --build build/default --target "$@"
}
