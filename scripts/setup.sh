# For the commands in the root: brings what a fresh machine lacks, and builds. Debian and Ubuntu are helped with apt.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1
[ -x ~/.dotnet/dotnet ] && export PATH=~/.dotnet:$PATH DOTNET_ROOT=~/.dotnet

fail() { echo "$1" >&2; exit 2; }

install() {
    command -v apt-get >/dev/null || return 1
    local root=(); [ "$(id -u)" = 0 ] || root=(sudo)
    echo "Installing $*" >&2
    "${root[@]}" apt-get update -qq >&2 &&
        "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -qq -y --no-install-recommends "$@" >/dev/null
}

# Read whole: whoever stops reading early fails the program that still writes.
has_dotnet() { [[ $'\n'$(dotnet --list-sdks 2>/dev/null) = *$'\n10.'* ]]; }

need_dotnet() {
    has_dotnet || { apt-cache show dotnet-sdk-10.0 >/dev/null 2>&1 && install dotnet-sdk-10.0; } || {
        command -v curl >/dev/null || install curl ca-certificates
        local installer; installer=$(mktemp) # whole before it runs
        curl -fsSL --proto =https --proto-redir =https https://dot.net/v1/dotnet-install.sh -o "$installer" && bash "$installer" --channel 10.0 >&2
        export PATH=~/.dotnet:$PATH DOTNET_ROOT=~/.dotnet
    } || true
    has_dotnet || fail "Pax needs the .NET 10 SDK: install it from https://dotnet.microsoft.com/download"
}

# A screen that nobody sees, with OpenGL on the processor.
need_virtual_screen() {
    local missing=() libraries
    libraries=$(PATH=$PATH:/usr/sbin:/sbin ldconfig -p)
    command -v Xvfb >/dev/null || missing+=(xvfb)
    for library in libGL.so.1:libgl1 libXcursor.so.1:libxcursor1 libXi.so.6:libxi6 libXinerama.so.1:libxinerama1 libXrandr.so.2:libxrandr2; do
        [[ $libraries = *"${library%:*}"* ]] || missing+=("${library#*:}")
    done
    ls /usr/lib/*/dri/swrast_dri.so >/dev/null 2>&1 || missing+=(libgl1-mesa-dri)
    [ ${#missing[@]} = 0 ] || install "${missing[@]}" || fail "Without a screen Pax needs Xvfb and Mesa: install ${missing[*]}"
}

# Builds the project $1 into $2, unless nothing changed since. It speaks only when something is wrong. Builds write the same
# files, so one waits for the other; a machine without flock does without.
build() {
    local log begun
    [ -e "$2/built" ] && [ -z "$(find src tests content Directory.* \( -name bin -o -name obj \) -prune -o -newer "$2/built" -print -quit)" ] && return
    mkdir -p out
    begun=$(mktemp out/begun.XXXX)
    log=$(flock --close out/lock dotnet build "$1" -c Release -o "$2" -v q -nologo) || fail "$log"
    mv "$begun" "$2/built" # as old as the files that were read
}
command -v flock >/dev/null || flock() { shift 2; "$@"; }
