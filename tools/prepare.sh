# Read by ./play, ./serve, ./test and ./dev: installs what is missing and builds. The first start takes minutes, the next seconds.
set -euo pipefail
cd "$(dirname "$(realpath "${BASH_SOURCE[0]}")")/.."
[ "$(locale charmap)" = UTF-8 ] || export LC_CTYPE=C.UTF-8  # else each tool that the build starts complains

install_packages() {
    local wanted missing as_root=()
    wanted=$(grep -v '^#' tools/packages.txt)
    missing=$(comm -13 <(dpkg-query -W -f '${binary:Package} ${db:Status-Status}\n' 2>/dev/null |
        awk '$2 == "installed" { sub(/:.*/, "", $1); print $1 }' | sort -u) <(sort -u <<<"$wanted"))
    [ -n "$missing" ] || return 0
    if [ "$(id -u)" != 0 ]; then
        as_root=(sudo)
        if ! command -v sudo >/dev/null; then
            echo "Packages are missing, and there is no sudo. Let root run:" >&2
            echo "apt-get update && apt-get install --no-install-recommends" $missing >&2
            exit 1
        fi
    fi
    echo "Installing:" $missing
    "${as_root[@]}" apt-get update -q
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends $missing
}

# A folder of another user can't be built in.
check_owner() {
    local place
    for place in "$@"; do
        [ ! -e "$place" ] || [ -w "$place" ] || {
            echo "$PWD/$place belongs to $(stat -c %U "$place"): build as that user, or let root give it to you:" >&2
            echo "chown -R $(id -un) '$PWD/build'" >&2
            exit 1
        }
    done
}

# configure PRESET: runs again when presets or cached flags may have changed, to which $CI belongs. Files that
# were compiled with the same flags aren't compiled again.
configure() {
    local done=build/$1/configured
    [ -f "build/$1/build.ninja" ] && [ "$done" -nt CMakePresets.json ] && [ "$done" -nt CMakeLists.txt ] &&
        [ "$(<"$done")" = "CI=${CI:-}" ] && return
    rm -f "build/$1/CMakeCache.txt"
    cmake --preset "$1"
    echo "CI=${CI:-}" >"$done"
}

# build PRESET [TARGET ...]
build() {
    local preset=$1 home
    shift
    check_owner build "build/$preset" "build/$preset.lock" "build/$preset/CMakeCache.txt"
    # A copied build folder would go on building the clone from which it comes.
    home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null || true)
    [ -z "$home" ] || [ "$home" -ef . ] || rm -rf "build/$preset"
    mkdir -p build
    (
        flock 9  # two builds that are started together run one after the other
        configure "$preset"
        cmake --build --preset "$preset" ${*:+--target "$@"}
    ) 9>"build/$preset.lock"
}

install_packages
