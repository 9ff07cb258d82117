# For the commands in the root: brings what a fresh machine lacks, and builds. Debian and Ubuntu are helped with apt.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."
mkdir -p out
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1
[ -x ~/.dotnet/dotnet ] && export PATH=~/.dotnet:$PATH DOTNET_ROOT=~/.dotnet

fail() { echo "$1" >&2; exit 2; }

install() {
    command -v apt-get >/dev/null || return 1
    local root=(sudo)
    [ -t 0 ] || root=(sudo -n) # nobody is there to type a password
    [ "$(id -u)" != 0 ] || root=()
    [ ${#root[@]} = 0 ] || command -v sudo >/dev/null || return 1
    echo "Installing $*" >&2
    # A source that can't be read doesn't spoil the others, and the system's own updates may come first.
    flock --close out/lock "${root[@]}" env DEBIAN_FRONTEND=noninteractive sh -c 'apt-get update -qq
        apt-get install -qq -y --no-install-recommends -o DPkg::Lock::Timeout=120 "$@"' install "$@" >/dev/null
}

# Read whole: whoever stops reading early fails the program that still writes.
has_dotnet() { [[ $'\n'$(dotnet --list-sdks 2>/dev/null) = *$'\n10.'* ]]; }

need_dotnet() {
    has_dotnet || { apt-cache show dotnet-sdk-10.0 >/dev/null 2>&1 && install dotnet-sdk-10.0; } || {
        local installer # whole before it runs
        { command -v curl >/dev/null || install curl ca-certificates; } &&
            installer=$(curl -fsSL --proto =https --proto-redir =https https://dot.net/v1/dotnet-install.sh) &&
            bash -s -- --channel 10.0 <<<"$installer" >&2
        export PATH=~/.dotnet:$PATH DOTNET_ROOT=~/.dotnet
    } || true
    has_dotnet || fail "Pax needs the .NET 10 SDK: install it from https://dotnet.microsoft.com/download"
}

# What opens a window, and the packages $@. Systems that don't list their libraries are left alone: the game says what it lacks.
need_window() {
    local missing=("$@") libraries
    libraries=$(PATH=$PATH:/usr/sbin:/sbin ldconfig -p 2>/dev/null) || return 0
    [[ $libraries = *libX11.so.6* ]] || missing+=(libx11-6 libxcursor1 libxi6 libxinerama1 libxrandr2)
    [[ $libraries = *libGL.so.1* ]] || missing+=(libgl1)
    [ ${#missing[@]} = 0 ] || install "${missing[@]}" || fail "Pax can't open a window yet: install ${missing[*]}"
}

# For whatever runs without a person: where this machine has no screen, one that nobody sees, with OpenGL on the processor.
need_virtual_screen() {
    local screen=${DISPLAY:-none}; screen=${screen#:}
    if [ -S "/tmp/.X11-unix/X${screen%.*}" ] || command -v Xvfb >/dev/null; then need_window; else need_window xvfb; fi
}

# Builds the project $1 into $2, unless nothing changed since. It speaks only the first time, and when something is wrong.
# Builds write the same files, so one waits for the other; a machine without flock does without.
build() {
    local log project
    [ -e "$2/built" ] && [ -z "$(find src tests content Directory.* \( -name bin -o -name obj \) -prune -o -newer "$2/built" -print -quit)" ] && return
    [ -e "$2/built" ] || echo "Building for the first time: that takes about a minute." >&2
    for project in src/*/*.csproj tests/*.csproj tests/*/*.csproj; do
        mkdir -p "${project%/*}"/{bin,obj} # made by the build, they would count as a change
    done
    begun=$(mktemp out/begun.XXXX)
    trap 'rm -f "$begun"' EXIT
    log=$(flock --close out/lock dotnet build "$1" -c Release -o "$2" -v q -nologo) || fail "$log"
    mv "$begun" "$2/built" # as old as the files that were read
}
command -v flock >/dev/null || flock() { shift 2; "$@"; }
