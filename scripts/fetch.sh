#!/usr/bin/env bash
# Fetches what fetched.txt lists, each version once, and prints the folder where it lies.
set -euo pipefail
list=$(dirname "$(realpath "$0")")/fetched.txt
folder=${XDG_CACHE_HOME:-$HOME/.cache}/brimvale
mkdir -p "$folder/.have"
exec 9>"$folder/.lock"
flock 9 # several builds may be set up at once

# fetch NAME VERSION SHA256 [FROM TO]...
fetch() {
    local have package
    have="$folder/.have/$(printf '%s\n' "$@" | sha256sum | head -c 24)"
    [ -e "$have" ] && return
    echo "Fetching $1 $2" >&2
    work=$(mktemp -d "$folder/.new-XXXXXX")
    trap 'rm -rf "$work"' EXIT
    npm pack "$1@$2" --loglevel error --cache "$work/npm" --pack-destination "$work" >"$work/log" 2>&1 || {
        cat "$work/log" >&2
        echo "$1 $2 could not be fetched" >&2
        exit 1
    }
    package=$(echo "$work"/*.tgz)
    echo "$3 $package" | sha256sum --check --status || {
        echo "$1 $2 is not the package that is expected: its checksum differs" >&2
        exit 1
    }
    tar -xzf "$package" -C "$work" --no-same-owner
    shift 3
    while [ $# -gt 0 ]; do
        mkdir -p "$(dirname "$folder/$2")"
        rm -rf "${folder:?}/$2"
        mv -f "$work/package/$1" "$folder/$2"
        shift 2
    done
    rm -rf "$work"
    touch "$have"
}

package=()
while read -r -a words; do
    [[ ${words[0]-#} == '#'* ]] && continue
    if [ ${#words[@]} -eq 3 ] && [ ${#package[@]} -gt 0 ]; then
        fetch "${package[@]}" </dev/null
        package=()
    fi
    package+=("${words[@]}")
done <"$list"
fetch "${package[@]}" </dev/null
echo "$folder"
