#!/usr/bin/python3
"""Writes the net: its white bands, then its cords, as it hangs for men. Every face is a flat rectangle of its own, so
that the game can draw the share of each pixel that it covers."""
import glb
from shapes import Model

TAPE, CORD = "Net tape", "Net cord"
PALETTE = {TAPE: (0.96, 0.96, 0.89), CORD: (0.08, 0.14, 0.18)}

TOP, BOTTOM, HALF_WIDTH, SIDELINE = 2.43, 1.43, 5.3, 4.5
BAND, BAND_DEPTH, SIDE_BAND = 0.07, 0.03, 0.05
MESH, THICKNESS = 0.106, 0.008
# The game hangs a tape of its own round the lower edge. A cord within it would be drawn over it.
LOWER_BAND = 0.035


def cords(part):
    def strip(x, y):
        for side in ("-z", "+z"):
            part.rect(CORD, side, 0, x, y)

    half, lower, upper = THICKNESS / 2, BOTTOM + LOWER_BAND / 2, TOP - BAND
    for i in range(round(2 * HALF_WIDTH / MESH) + 1):
        x = i * MESH - HALF_WIDTH
        strip((x - half, x + half), (lower, upper))
    for i in range(1, 9):
        y = BOTTOM + i * MESH
        strip((-HALF_WIDTH, HALF_WIDTH), (y - half, y + half))


def bands(part):
    part.box(TAPE, (0, TOP - BAND / 2, 0), (2 * HALF_WIDTH, BAND, BAND_DEPTH))
    for x in (-SIDELINE, SIDELINE):
        part.box(TAPE, (x, (TOP - BAND + BOTTOM) / 2, 0), (SIDE_BAND, TOP - BAND - BOTTOM, 0.012), skip="-y+y")


if __name__ == "__main__":
    net = Model()
    bands(net["Net"])
    cords(net["Net"])
    glb.write("DownloadedArt/CourtNet", net, PALETTE)
