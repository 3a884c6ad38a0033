# Shared by ./test and ./play: what the project needs on this machine, and how it is built.

say() { printf '\n== %s\n' "$*"; }
fail() {
    printf '\n%s: %s\n' "$(basename "$0")" "$*" >&2
    exit 1
}

packages=(
    g++ cmake ninja-build ccache mold pkg-config clang-format
    libgtest-dev libgmock-dev libbenchmark-dev
    nlohmann-json3-dev libicu-dev libsodium-dev
    libsdl2-dev libgles-dev libegl-dev libgl1-mesa-dri libegl-mesa0 libfreetype-dev libharfbuzz-dev
    libopenal-dev libvorbis-dev libtinygltf-dev libstb-dev
    libcurl4-openssl-dev libcpp-httplib-dev libssl-dev
)
command -v npm >/dev/null || packages+=(npm)
# A display without a screen, a window manager, a hand and eyes: for CI, which plays the game from outside.
window_packages=(xvfb openbox xdotool imagemagick tesseract-ocr tesseract-ocr-eng)

install_missing() {
    local missing=() package
    command -v dpkg-query >/dev/null || fail "this is not a Debian machine; install by hand: ${packages[*]}"
    for package in "${packages[@]}"; do
        [ "$(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null)" = installed ] || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return

    say "Installing ${missing[*]}"
    local as_root=()
    if [ "$(id -u)" -ne 0 ]; then
        command -v sudo >/dev/null || fail "run this as root once, or install sudo, to get: ${missing[*]}"
        as_root=(sudo)
        [ -t 0 ] || as_root+=(-n)
    fi
    "${as_root[@]}" apt-get update -q || fail "the list of packages could not be fetched"
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends "${missing[@]}" ||
        fail "these packages could not be installed: ${missing[*]}"
}

# build PRESET FOLDER [TARGET...]
build() {
    local preset=$1 folder=$2
    shift 2
    scripts/fetch.sh >/dev/null || fail "the fonts could not be fetched"
    say "Building into $folder"
    cmake --preset "$preset" -B "$folder" >"$folder.log" 2>&1 || {
        cat "$folder.log"
        fail "the build could not be configured"
    }
    cmake --build "$folder" ${1:+--target "$@"} || fail "the build failed; its first error stands above"
}
