# Functions that ./play, ./test and the other scripts share: they install missing packages, build, and provide a display.

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1

packages="ca-certificates libssl3 xvfb xauth libfontconfig1 libgl1 fonts-roboto-unhinted fonts-noto-ui-core fonts-noto-ui-extra"

install_packages() {
    command -v dpkg-query >/dev/null 2>&1 || return 0

    local missing="" package
    for package in $packages; do
        dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q "install ok installed" || missing="$missing $package"
    done
    [ -n "$missing" ] || return 0

    local command="apt-get install -y --no-install-recommends$missing"
    if [ "$(id -u)" = 0 ]; then
        echo "Installing missing packages:$missing" >&2
        { apt-get update -q && DEBIAN_FRONTEND=noninteractive $command; } >/dev/null 2>"${TMPDIR:-/tmp}/ironveil-install.log" && return 0
        cat "${TMPDIR:-/tmp}/ironveil-install.log" >&2
    fi

    echo "The game needs some more packages. Run this command once, then try again:" >&2
    echo "    sudo $command" >&2
    return 1
}

require_dotnet() {
    command -v dotnet >/dev/null 2>&1 && return 0
    echo "The .NET SDK 10 is missing: install it from your system's packages or from dotnet.microsoft.com." >&2
    return 1
}

# build PROJECT: only prints the output if the build fails.
build() {
    local log
    log=$(mktemp)
    if dotnet build "$1" -c Release -v quiet --nologo >"$log" 2>&1; then
        rm -f "$log"
        return 0
    fi
    cat "$log" >&2
    rm -f "$log"
    return 1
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
