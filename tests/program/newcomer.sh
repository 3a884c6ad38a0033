#!/usr/bin/env bash
# A newcomer's first minutes in a real window, by mouse and keys from outside. It knows what the picture says, no more:
# every step waits for the text that belongs to it, so a slow machine only takes longer.
#   tests/program/newcomer.sh build/release/brimvale [FOLDER]     FOLDER keeps the last picture and what was said
set -euo pipefail
program=$(realpath "$1")
folder=$(realpath -m "${2:-build/newcomer}")
club=Kingfishers

rm -rf "$folder"
mkdir -p "$folder"
export XDG_DATA_HOME=$folder/data XDG_CONFIG_HOME=$folder LANG=C.UTF-8
export ALSOFT_DRIVERS=null OMP_THREAD_LIMIT=1
unset WAYLAND_DISPLAY SDL_VIDEODRIVER
started=()
leave() { kill "${started[@]}" 2>/dev/null || true; }
trap leave EXIT

fail() {
    printf '%s\nThe screen says:\n' "$*" >&2
    grep -v '^\s*$' "$folder/texts" >&2 || true
    cat "$folder/said" >&2 || true
    convert "$folder/screen.pgm" "$folder/screen.png" && echo "Its picture: $folder/screen.png" >&2
    exit 1
}

# Patience, in seconds, with a step that takes two or three on an idle machine.
patience=180

sees() {
    kill -0 "$game" 2>/dev/null || fail "The game has ended, while \"$1\" was awaited."
    import -window "$window" -colorspace Gray -resize 200% -depth 8 "$folder/screen.pgm"
    tesseract "$folder/screen.pgm" "$folder/texts" --psm 11 2>/dev/null
    mv "$folder/texts.txt" "$folder/texts"
    grep -qiE "$1" "$folder/texts"
}
await() {
    local end=$((SECONDS + patience))
    until sees "$1"; do
        [ $SECONDS -lt $end ] || fail "\"$1\" did not appear."
    done
    echo "  $1"
}
# press X Y [TOX TOY], in pixels of the window
press() {
    xdotool mousemove --window "$window" "$1" "$2" mousedown 1
    sleep 0.2
    [ $# -eq 2 ] || for step in 1 2 3 4 5; do
        xdotool mousemove --window "$window" $(($1 + ($3 - $1) * step / 5)) $(($2 + ($4 - $2) * step / 5))
        sleep 0.03
    done
    xdotool mouseup 1
}
# What a finger does is sometimes lost: while a page is still being built, it takes none. So these two repeat it.
# open_page TEXT X Y...: until the text is there
open_page() {
    local end=$((SECONDS + patience)) look
    while [ $SECONDS -lt $end ]; do
        press "${@:2}"
        for look in 1 2 3 4 5 6; do
            if sees "$1"; then return; fi
        done
    done
    fail "\"$1\" did not appear."
}
# leave_page TEXT X Y...: until the text, which is awaited first, is gone. One misread picture does not count.
leave_page() {
    local end=$((SECONDS + patience)) look
    await "$1"
    while [ $SECONDS -lt $end ]; do
        press "${@:2}"
        for look in 1 2 3 4 5 6; do
            sees "$1" || sees "$1" || return 0
        done
    done
    fail "\"$1\" did not go away."
}
open_game() {
    echo "$1"
    "$program" >>"$folder/said" 2>&1 &
    game=$!
    started+=("$game")
    window=$(timeout $patience xdotool search --sync --onlyvisible --name '^Brimvale$' | tail -1)
}
close_game() {
    xdotool windowfocus "$window" key alt+F4
    timeout $patience tail --pid="$game" -f /dev/null || fail "The closed window did not end the game."
    wait "$game" || fail "The game ended with an error."
}

Xvfb -displayfd 1 -screen 0 600x1000x24 >"$folder/display" 2>/dev/null &
started+=($!)
until [ -s "$folder/display" ]; do sleep 0.1; done
export DISPLAY=:$(<"$folder/display")
openbox >/dev/null 2>&1 &
started+=($!)

open_game "The first start"
leave_page "Your data" 222 910
leave_page "How much time" 222 910
leave_page "How do you want to play" 222 850
leave_page "longer is deeper" 222 895
leave_page "CORNER|MIDDLE" 219 848 175 517
await "BALL 2/3"
open_page "Skip the introduction" 36 33
leave_page "Skip the introduction" 200 846
leave_page "Daily Gift" 116 880
leave_page "Your gift" 222 910

echo "The club gets a name"
leave_page "Win a match" 360 918
leave_page "Team level" 396 92
await "Your club"
press 370 92
xdotool key --repeat 20 --delay 60 BackSpace type --delay 60 "$club"
await "$club"
leave_page "Cancel" 222 855
await "$club"

echo "A point"
leave_page "Team level" 222 918
leave_page "Win a match" 222 650
leave_page "TO ?SERVE" 217 760 217 560
await "POINT|REPLAY|SKIP"

echo "The match waits for whoever leaves it"
xdotool windowminimize "$window"
sleep 2
xdotool windowmap "$window"
await "THE SCORE"
await "[0O][^0-9a-z]{1,5}[1-9]|[1-9][^0-9a-z]{1,5}[0O]"
close_game

open_game "The second start"
await "longer is deeper"
open_page "Leave warm-up" 36 33
leave_page "Leave warm-up" 222 910
await "$club"
close_game

[ ! -s "$folder/said" ] || fail "The game has complained."
