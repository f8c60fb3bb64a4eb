# What ./run and ./test have in common: install what is missing, build, and say what takes long.

say() { printf '%s\n' "$*"; }
fail() { say "$*" >&2; exit 1; }

install_packages() {
    local missing
    mapfile -t missing < <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' 2>/dev/null |
        sed -n 's/^installed //p' | sort -u | comm -13 - <(sort -u tools/packages.txt))
    [ ${#missing[@]} -eq 0 ] && return
    say "Installing ${#missing[@]} packages that the game is built with. This takes a few minutes."
    local root=() log=/tmp/karnvelde-install.log
    [ "$(id -u)" -eq 0 ] || root=(sudo)
    { "${root[@]}" apt-get update -q &&
        "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -qy --no-install-recommends "${missing[@]}"; } \
        > "$log" 2>&1 || { tail -20 "$log"; fail "The packages could not be installed; see $log."; }
}

# build FOLDER "TARGETS" [CMAKE OPTION…]
build() {
    local folder=$1 targets=$2
    shift 2
    cmake -S . -B "$folder" -G Ninja "$@" > "$folder.log" 2>&1 || { cat "$folder.log"; fail "The build cannot be set up."; }
    # Of the many lines of progress, one in ten percent is enough; everything else is shown.
    ninja -C "$folder" -j"${JOBS:-$(nproc)}" $targets | awk '
        /^\[[0-9]+\/[0-9]+\]/ {
            split(substr($1, 2), count, "/")
            tenth = int(10 * count[1] / count[2])
            if (count[2] > 20 && tenth > shown) { shown = tenth; print "  " 10 * tenth " % built"; fflush() }
            next
        }
        !/^ninja: / { print }'
    [ "${PIPESTATUS[0]}" -eq 0 ] || fail "The build failed."
}
