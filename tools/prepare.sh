# Read by ./play, ./serve, ./test and ./dev: installs what is missing and builds. The first start takes minutes, the next seconds.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

install_packages() {
    local wanted missing as_root=()
    wanted=$(grep -v '^#' tools/packages.txt)
    missing=$(comm -13 <(dpkg-query -W -f '${binary:Package} ${db:Status-Status}\n' 2>/dev/null |
        awk '$2 == "installed" { sub(/:.*/, "", $1); print $1 }' | sort -u) <(sort -u <<<"$wanted"))
    [ -n "$missing" ] || return 0
    [ "$(id -u)" = 0 ] || as_root=(sudo)
    echo "Installing:" $missing
    "${as_root[@]}" apt-get update -q
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends $missing
}

# build PRESET [TARGET ...]
build() {
    local preset=$1 home
    shift
    # A copied build folder would go on building the place that it comes from.
    home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null || true)
    [ -z "$home" ] || [ "$home" -ef . ] || rm -rf "build/$preset"
    mkdir -p build
    (
        flock 9  # two that are started together build one after the other
        [ -f "build/$preset/build.ninja" ] || cmake --preset "$preset"
        cmake --build --preset "$preset" ${*:+--target "$@"}
    ) 9>"build/$preset.lock"
}

install_packages
