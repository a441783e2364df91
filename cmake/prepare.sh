# Sourced by run, test, bench, album, hurry and tests/races: installs the missing Debian packages and builds.
# prepare FOLDER TARGET… -- configures build/FOLDER with $KIVO_CMAKE_FLAGS and builds the targets. $KIVO_MORE_PACKAGES
# are wanted beside those of packages.txt.

here=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
cd "$here"

install_packages() {
    local missing=()
    local installed
    installed=$(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' 2>/dev/null | sed -n 's/^ii //p')
    while read -r package; do
        [ -n "$package" ] || continue
        grep -qx "$package" <<<"$installed" || missing+=("$package")
    done < <(cat packages.txt; printf '%s\n' ${KIVO_MORE_PACKAGES:-})
    [ ${#missing[@]} -eq 0 ] && return
    echo "Installing: ${missing[*]}"
    local as_root=()
    [ "$(id -u)" -eq 0 ] || as_root=(sudo)
    local patient=(-q -o Acquire::Retries=5 -o DPkg::Lock::Timeout=600)
    "${as_root[@]}" apt-get "${patient[@]}" update
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get "${patient[@]}" install -y --no-install-recommends "${missing[@]}"
}

prepare() {
    local folder=build/$1
    shift
    install_packages
    if [ ! -f "$folder/build.ninja" ] || [ "$(cat "$folder/flags" 2>/dev/null)" != "${KIVO_CMAKE_FLAGS:-}" ]; then
        cmake -S . -B "$folder" -G Ninja ${KIVO_CMAKE_FLAGS:-}
        echo "${KIVO_CMAKE_FLAGS:-}" >"$folder/flags"
    fi
    cmake --build "$folder" --target "$@"
}
