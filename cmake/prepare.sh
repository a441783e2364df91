# Sourced by run, test, bench, album, hurry and tests/races: installs the missing Debian packages and builds.
# prepare FOLDER TARGET… -- configures build/FOLDER with $KIVO_CMAKE_FLAGS and builds the targets. $KIVO_MORE_PACKAGES
# are wanted beside those of packages.txt. Whoever does the same at the same time waits.

here=$(dirname "$(dirname "$(readlink -f "${BASH_SOURCE[0]}")")")
cd "$here"

give_up() {
    echo "$*" >&2
    exit 1
}

# CMake, ninja and the compile cache stumble over some characters in a path: a checkout that has any but the plainest is
# built through a link.
place=$here
if [[ $here == *[\\$'\n']* ]]; then
    give_up "CMake can't build where a folder's name has a backslash or a line break in it: rename $here"
elif [[ $here == *[!a-zA-Z0-9/._+@-]* ]]; then
    place=$HOME/.cache/kivo/$(cksum <<<"$here" | tr ' ' -)
    mkdir -p "${place%/*}"
    [ "$place" -ef "$here" ] || ln -sfn "$here" "$place"
fi

install_packages() {
    local missing=()
    local installed
    installed=$(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' 2>/dev/null | sed -n 's/^ii //p') || true
    while read -r package; do
        [ -n "$package" ] || continue
        grep -qx "$package" <<<"$installed" || missing+=("$package")
    done < <(cat packages.txt; printf '%s\n' ${KIVO_MORE_PACKAGES:-})
    [ ${#missing[@]} -eq 0 ] && return
    local as_root=env apt="apt-get -q -o Acquire::Retries=5 -o DPkg::Lock::Timeout=600"
    [ "$(id -u)" -eq 0 ] || as_root=sudo
    if command -v $as_root >/dev/null; then
        echo "Installing: ${missing[*]}"
        # The lists may be good enough although one source is dead, or another program is just updating them.
        $as_root sh -c "$apt update
            DEBIAN_FRONTEND=noninteractive $apt install -y --no-install-recommends ${missing[*]}" && return
    fi
    give_up "Some packages are missing; as root: apt-get install --no-install-recommends ${missing[*]}"
}

# hold FILE -- locks it from here on, in place of the one before.
hold() {
    exec 9>>"$1"
    flock --timeout 1 9 || {
        echo "Another start is installing or building: waiting for it." >&2
        flock 9
    }
}

prepare() (
    folder=build/$1
    shift
    [ -z "$(find build content/streaming ! -user "$(id -u)" ! -writable -print -quit 2>/dev/null)" ] ||
        give_up "You can't write everywhere in $here; if it was once started with sudo, this gives it back:" \
            "sudo chown -R $(id -un) ${here@Q}"
    mkdir -p "$folder"
    hold build/lock
    install_packages 9>&-
    hold "$folder/lock"
    # What is built knows where it lies.
    made_for="$place ${KIVO_CMAKE_FLAGS:-}"
    if [ ! -f "$folder/build.ninja" ] || [ "$(cat "$folder/flags" 2>/dev/null)" != "$made_for" ]; then
        rm -f "$folder/flags"
        cmake --fresh -S "$place" -B "$place/$folder" -G Ninja ${KIVO_CMAKE_FLAGS:-}
        echo "$made_for" >"$folder/flags"
    fi
    cd "$place/$folder"
    cmake --build . --target "$@"
)
