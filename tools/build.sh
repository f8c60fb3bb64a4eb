# What ./run and ./test have in common: install what is missing, build, and show how far it is.

say() { printf '%s\n' "$*"; }
fail() { say "$*" >&2; exit 1; }
show_help() { sed -n '2,/^[^#]/s/^# \?//p' "$1"; exit 0; }  # the comment at the top of the script

# Prints how many compilers can run at once: one for each core, as long as there is 0.8 GB of memory for each.
count_jobs() {
    local jobs memory
    jobs=$(nproc)
    while read -r memory; do
        ((memory / 800000000 >= jobs)) || jobs=$((memory / 800000000))
    done < <(sed -n 's/^MemAvailable: *\([0-9]*\) kB/\1000/p' /proc/meminfo; memory_limits)
    echo $((jobs > 0 ? jobs : 1))
}

# Prints the memory limits of this container, and of each container around it, in bytes.
memory_limits() {
    local group
    cut -d: -f3 /proc/self/cgroup | sort -u | while read -r group; do
        until
            cat "/sys/fs/cgroup$group/memory.max" "/sys/fs/cgroup/memory$group/memory.limit_in_bytes"
            [ -z "${group%/}" ]
        do
            group=${group%/*}
        done
    done 2> /dev/null | grep '^[0-9]'
}

export JOBS=${JOBS:-$(count_jobs)}
# The game's server runs on this machine, and no proxy can reach it.
export no_proxy=localhost,127.0.0.1,${no_proxy:-${NO_PROXY:-}}

install_packages() {
    if ! command -v apt-get > /dev/null; then
        say "This system has no apt-get. If the build fails, install what tools/packages.txt names by hand."
        return
    fi
    local missing
    mapfile -t missing < <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' 2>/dev/null |
        sed -n 's/^installed //p' | sort -u | comm -13 - <(sort -u tools/packages.txt))
    [ ${#missing[@]} -eq 0 ] && return
    local root=() log=install.log patience="-o DPkg::Lock::Timeout=600"  # waits while a new system installs updates
    if [ "$(id -u)" -ne 0 ]; then
        command -v sudo > /dev/null ||
            fail "Packages are missing, and there is no sudo. As root, run: apt-get install ${missing[*]}"
        root=(sudo)
    fi
    say "Installing ${#missing[@]} packages that the game is built with. This takes a few minutes."
    { "${root[@]}" apt-get update -q $patience &&
        "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -qy $patience --no-install-recommends "${missing[@]}"; } \
        > "$log" 2>&1 || { tail -20 "$log"; fail "The packages could not be installed; see $log."; }
}

# Turns ninja's lines into progress: one line that is rewritten on a terminal, a line for each 5 % elsewhere. Lines that
# begin with "Note: " are for the user, and are printed as they are.
show_progress() {
    local line shown=0 percent
    while read -r line; do
        if [[ $line = "Note: "* ]]; then
            [ ! -t 1 ] || printf '\r'
            say "$line"
        fi
        [[ $line =~ ^\[([0-9]+)/([0-9]+)\] ]] && ((BASH_REMATCH[2] > 10)) || continue
        percent=$((100 * BASH_REMATCH[1] / BASH_REMATCH[2]))
        if [ -t 1 ]; then
            printf '\r  %d %% built' $percent
        elif ((percent / 5 > shown / 5)); then
            say "  $percent % built"
        fi
        shown=$percent
    done
    if [ -t 1 ] && ((shown > 0)); then say; fi
}

# Lists the programs that a process has started, and those that these have started. Each stands before its own ones, so
# that it ends first and can't start others.
list_children() {
    local child
    for child in $(cat "/proc/$1/task/"*/children 2> /dev/null); do
        echo "$child"
        list_children "$child"
    done
}

# Ends the programs that this script has started, and waits until those in the background have saved their files.
stop_children() {
    kill $(list_children $$) 2> /dev/null || true
    wait
}

# build FOLDER "TARGETS" [CMAKE OPTION…]. All that the tools say is kept in FOLDER/build.log. From here on no program
# outlives the script, even if the script is killed: a second build in the same folder would disturb the first.
build() {
    local folder=$1 targets=$2 log=$1/build.log
    shift 2
    trap stop_children EXIT
    trap 'exit 130' INT  # Ctrl-C is no failed build
    mkdir -p "$folder"
    exec 9> "$folder/lock"
    flock -n 9 || { say "Waiting for another build in $folder."; flock 9; }
    # CMake refuses a build folder that was set up at another path, for example before the project was moved.
    grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "$folder/CMakeCache.txt" || set -- --fresh "$@"
    cmake -S . -B "$folder" -G Ninja "$@" > "$log" 2>&1 || { cat "$log"; fail "The build cannot be set up."; }
    # For editors, which should open the sources and not their copies with slots for patches.
    [[ $folder = build-checked* ]] ||
        sed "s# -I$PWD/$folder/src##g" "$folder/compile_commands.json" > compile_commands.json
    ninja -C "$folder" -j"$JOBS" $targets 2>&1 | tee -a "$log" | show_progress
    [ "${PIPESTATUS[0]}" -eq 0 ] && exec 9>&- && return
    sed -n '/^FAILED/,$p' "$log" | grep -v '^\[' | cut -c1-200 | head -40
    fail "The build failed; see $log."
}
