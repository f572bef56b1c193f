# Functions that ./play, ./test and the other scripts share: they install what is missing, build, and provide a display.

# How this script was called, for leave_root.
script=$(cd "$OLDPWD" && readlink -f "$0")
arguments=("$@")

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1

# What the game needs from a Linux system: the kind, the name, and the Debian packages that contain it.
needs=(
    "library libssl.so.3|openssl"
    "file /etc/ssl/certs/*|ca-certificates"
    "library libfontconfig.so.1|fontconfig"
    "font Roboto Condensed|fonts-roboto-unhinted"
    "font Noto Sans Thai|fonts-noto-ui-core fonts-noto-ui-extra"
)

# has KIND NAME: asks the system itself, because each system has its own names for packages.
has() {
    case $1 in
        # The loader complains about a library that it can't load.
        library) [ -z "$(LD_PRELOAD=$2 env true 2>&1)" ] ;;
        program) command -v "$2" >/dev/null ;;
        file) compgen -G "$2" >/dev/null ;;
        font) [[ $(fc-list : family 2>/dev/null) = *"$2"* ]] ;;
    esac
}

# prepare [window] [fonts]: installs what this system lacks, and finds .NET. See install_packages.
prepare() {
    install_packages "$@" && leave_root && require_dotnet
}

# Lists the needs that are not met in $missing, and their packages in $packages. Without fonts the game still runs.
find_missing() {
    missing="" packages="" only_fonts=true
    local need name
    for need in "${needs[@]}"; do
        name=${need%|*}
        ! has "${name%% *}" "${name#* }" || continue
        missing+=$'\n    '$name
        packages+=" ${need#*|}"
        [[ $name = font* ]] || only_fonts=false
    done
}

# install_packages [window] [fonts]: "window" includes what a program with a window needs. With "fonts", missing fonts
# are an error.
install_packages() {
    [ "$(uname)" = Linux ] || return 0
    local oldest="glibc 2.35"
    if [ "$(printf '%s\n' "$oldest" "$(getconf GNU_LIBC_VERSION)" | sort -V | head -n 1)" != "$oldest" ]; then
        echo "This system is too old for the game. It needs $oldest, as in Debian 12, Ubuntu 22.04 and Red Hat 10." >&2
        return 1
    fi

    if [[ " $* " = *" window "* ]]; then
        needs+=("library libGL.so.1|libgl1")
        has_display || needs+=("program xvfb-run|xvfb" "program xauth|xauth")
    fi
    find_missing
    [ -n "$missing" ] || return 0

    local has_apt=false
    local install="apt-get install -y --no-install-recommends"
    ! command -v apt-get >/dev/null || has_apt=true
    if "$has_apt" && [ "$(id -u)" = 0 ]; then
        echo "Installing missing packages:$packages" >&2
        run_apt "$install -o DPkg::Lock::Timeout=300$packages"
        find_missing
        [ -n "$missing" ] || return 0
    fi

    local can_continue=$only_fonts
    [[ " $* " != *" fonts "* ]] || can_continue=false
    if "$only_fonts"; then
        echo "Without these fonts, some texts look wrong or can't be read:$missing" >&2
    else
        echo "The game can't start, because this system lacks:$missing" >&2
    fi
    if "$has_apt"; then
        echo "This command installs them:" >&2
        echo "    sudo apt-get update && sudo $install$packages" >&2
    else
        echo "Install them with your system's package manager." >&2
    fi
    "$can_continue"
}

# run_apt INSTALL: updates the lists of packages and runs the command. Only prints the output if that fails.
run_apt() {
    local log tries=60
    # The system may be installing updates. apt-get can wait for that by itself, but not with this command.
    until log=$(LC_ALL=C apt-get update -q 2>&1) || [[ $log != *"Could not get lock"* ]] || [ $((tries -= 1)) = 0 ]; do
        sleep 5
    done
    log+=$'\n'$(DEBIAN_FRONTEND=noninteractive $1 2>&1) || echo "$log" >&2
}

# Under sudo, starts the script again as the user who owns this folder. Otherwise, only root could change what it builds.
leave_root() {
    local user=${SUDO_UID:-0}
    if [ "$(id -u)" != 0 ] || [ "$user" = 0 ] || [ -z "$(find . -prune -user "$user")" ]; then
        return 0
    fi
    # A container may know neither sudo nor the user.
    sudo -u "#$user" true 2>/dev/null || return 0

    # Sound needs this folder, whose name sudo removes from the environment.
    [ ! -d "/run/user/$user" ] || export XDG_RUNTIME_DIR=/run/user/$user
    # sudo would replace PATH, which may contain .NET. The old bash of macOS treats an empty list as an unknown variable.
    exec sudo -E -H -u "#$user" env "PATH=$PATH" "$script" ${arguments[@]+"${arguments[@]}"}
}

# Finds the .NET SDK. global.json says which versions work.
require_dotnet() {
    # Microsoft's install script puts it into this folder, but not into PATH.
    dotnet --version >/dev/null 2>&1 || PATH=${HOME:-}/.dotnet:$PATH
    if ! dotnet --version >/dev/null 2>&1; then
        echo "The .NET SDK 10 or newer is missing: install it from your system's packages or from dotnet.microsoft.com." >&2
        return 1
    fi

    # The programs that it builds look for .NET in this folder. Without it, they only find an installation by root.
    DOTNET_ROOT=$(dotnet --list-runtimes | sed -n 's|^Microsoft.NETCore.App .* \[\(.*\)/shared/.*|\1|p' | tail -n 1)
    export DOTNET_ROOT
}

# build PROJECT [OPTION...]: only prints the output if the build fails, and known vulnerabilities of packages.
build() {
    # Nobody has changed the code since the owner of this folder built it.
    if [ ! -w . ] && [ -d "$(dirname "$1")/bin/Release" ]; then
        return 0
    fi

    local log foreign=""
    log=$(mktemp)
    if one_at_a_time dotnet build "$@" -c Release -v quiet --nologo >"$log" 2>&1; then
        grep -oE 'warning NU190[1-4]: .*' "$log" | sort -u >&2
        rm -f "$log"
        return 0
    fi

    if grep -q denied "$log"; then
        foreign=$(find . -name .git -prune -o ! -user "$(id -u)" ! -exec test -w {} \; -print 2>/dev/null | head -n 1)
    fi
    if [ -n "$foreign" ]; then
        echo "$PWD${foreign#.} belongs to another user. This command helps: sudo chown -R $(id -un) '$PWD'" >&2
    else
        cat "$log" >&2
    fi
    rm -f "$log"
    return 1
}

# one_at_a_time COMMAND...: waits while another script runs such a command in this folder.
one_at_a_time() {
    # Some systems don't have flock, and some network drives can't lock. This is 0 if the lock is free or taken.
    if flock --nonblock --conflict-exit-code 0 . true 2>/dev/null; then
        # The servers that the compiler leaves behind must not keep the lock.
        flock --close . "$@"
    else
        "$@"
    fi
}

has_display() {
    [ -n "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ] || [ "$(uname)" != Linux ]
}

# on_screen COMMAND: runs it on the display, or on a virtual one if there is none.
on_screen() {
    if has_display; then
        "$@"
    else
        xvfb-run -a -s "-screen 0 1920x1080x24" "$@"
    fi
}

# own_network: prints the first three numbers of the loopback addresses for the servers of this script. Several people
# can test on the same machine, and a game uses any server that already answers at its address.
own_network() {
    local address=${KX_SessionServer:-127.$(($$ / 256 % 90 + 1)).$(($$ % 256)).1}
    echo "${address%.*}"
}
