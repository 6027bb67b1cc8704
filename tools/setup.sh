# Sourced by ./play, ./test, .ci/run and the scripts here: gets the machine ready and builds.

llvm= boost=
if grep -qs bookworm /etc/os-release; then # Debian 12's own are too old for the game; it has newer ones beside them
    llvm=-19 boost=1.81
    export ASAN_SYMBOLIZER_PATH=/usr/bin/llvm-symbolizer-19
fi
packages=(
  clang$llvm lld$llvm llvm$llvm libclang-rt$llvm-dev cmake ninja-build ccache pkg-config dpkg-dev file
  libboost$boost-dev nlohmann-json3-dev libcurl4-openssl-dev libssl-dev ca-certificates
  libsdl2-dev libsdl2-image-dev libsdl2-mixer-dev libfreetype-dev libharfbuzz-dev libgles-dev libegl1 libgl1-mesa-dri
  libgtest-dev libgmock-dev libbenchmark-dev
  librsvg2-bin fonts-noto-cjk
)

install_packages() {
    command -v dpkg-query >/dev/null || return 0 # not a Debian: CMake names whatever is missing
    local installed missing as_root=()
    installed=$(dpkg-query -W -f='${db:Status-Status} ${Package}\n' "${packages[@]}" 2>/dev/null | sed -n 's/^installed //p')
    missing=$(printf '%s\n' "${packages[@]}" | grep -vxF "$installed") || return 0

    echo "Installing what the game is built with:" $missing
    if [ "$(id -u)" != 0 ]; then
        as_root=(sudo)
        if ! command -v sudo >/dev/null; then
            echo "That needs root, and there is no sudo here. As root, run: apt-get install" $missing >&2
            return 1
        fi
    fi
    local log
    log=$(mktemp)
    if ! { "${as_root[@]}" apt-get update &&
           "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends $missing; } >"$log" 2>&1 </dev/null; then
        tail -n 20 "$log" >&2
        echo "The packages could not be installed. By hand: apt-get install" $missing >&2
        return 1
    fi
    rm "$log"
}

# build PRESET [TARGET...]. CMAKE_BUILD_PARALLEL_LEVEL=3 leaves cores to other work trees.
build() {
    local folder=build/$1 quiet=() log headers
    # Build files hold absolute paths: a copied checkout would go on building into the first one.
    if [ -f "$folder/CMakeCache.txt" ] &&
       ! [ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt")" -ef . ]; then
        rm -rf "$folder"
    fi
    if [ ! -f "$folder/build.ninja" ] || [ CMakePresets.json -nt "$folder/build.ninja" ]; then
        log=$(cmake --preset "$1" 2>&1) || { echo "$log" >&2; return 1; }
    fi
    # The system's headers have the date of their package: ninja doesn't see that an update brought others.
    if headers=$(grep -hos '/[^ ]*' "$folder"/*.pch.d) &&
       [ -n "$(find $headers -newercm "$folder/standard.pch" -print -quit 2>/dev/null)" ]; then
        rm -f "$folder"/*.pch
    fi
    [ -t 1 ] || quiet=(--quiet)
    NINJA_STATUS='[%f/%t] ' ninja -C "$folder" ${CMAKE_BUILD_PARALLEL_LEVEL:+-j "$CMAKE_BUILD_PARALLEL_LEVEL"} \
        "${quiet[@]}" "${@:2}"
}
