"""What stands over a place: a dome of colours with stars, clouds that drift along it, and light round lamps."""
import sys
from math import cos, pi, sin

from ground import chance

sys.path.insert(0, "tools/mecha")
from solids import mixed  # noqa: E402

RADIUS, SIDES = 280, 16


def on_sky(angle, height, radius=RADIUS):
    """Both in degrees: 0 is straight ahead, and the horizon."""
    flat = cos(height * pi / 180) * radius
    return [round(sin(angle * pi / 180) * flat, 2), round(sin(height * pi / 180) * radius, 2), round(cos(angle * pi / 180) * flat, 2)]


def is_dark(color):
    return sum(int(color[i:i + 2], 16) for i in (1, 3, 5)) < 300


class Sheet:
    """A mesh of flat pieces; later ones cover earlier ones."""

    def __init__(self):
        self.positions, self.colors, self.triangles = [], [], []

    def fan(self, center, color, rim, rim_colors):
        first = len(self.positions)
        self.positions += [center, *rim]
        self.colors += [color, *rim_colors]
        for i in range(len(rim)):
            self.triangles += [first, first + 1 + i, first + 1 + (i + 1) % len(rim)]

    def written(self):
        return {"asset": "Mesh", "positions": self.positions, "colors": self.colors, "triangles": self.triangles}


def dome(colors, star):
    """The sky from the horizon up; the first colour is that of the haze. A dead star is a dark disc with a rim of light."""
    rings = [(-0.35, 0), (0, 0), (0.05, 1), (0.16, 2), (0.4, 3), (1, 4)]
    colors = [colors[min(number, len(colors) - 1)] for number in range(5)]
    sheet = Sheet()
    for height, color in rings:
        sheet.positions += [on_sky(360 * i / SIDES, height * 90) for i in range(SIDES)]
        sheet.colors += [colors[color]] * SIDES
    for ring in range(len(rings) - 1):
        for i in range(SIDES):
            a, b = ring * SIDES + i, ring * SIDES + (i + 1) % SIDES
            sheet.triangles += [a, b, b + SIDES, a, b + SIDES, a + SIDES]
    if is_dark(colors[2]):
        stars(sheet)
    if star:
        x, y, wide, color = star
        for much, inner, outer in ((1, colors[4], colors[4]), (1.9, color + "c0", color + "00")):
            first = len(sheet.positions)
            for i in range(2 * SIDES + 1):
                angle = pi * i / SIDES
                sheet.positions += [[round(x + sin(angle) * wide * part, 2), round(y + cos(angle) * wide * part, 2), 262] for part in (much > 1, much)]
                sheet.colors += [inner, outer]
            for i in range(first, first + 4 * SIDES, 2):
                sheet.triangles += [i, i + 1, i + 3, i, i + 3, i + 2]
    return sheet.written()


def stars(sheet):
    for i in range(420):
        angle, height, wide = 360 * chance(i, 1), 1.2 + 50 * chance(i, 2) ** 2, 0.07 + 0.13 * chance(i, 3) ** 3
        color = mixed("#9FB8FF", "#FFE9CC", chance(i, 4)) + f"{int(70 + 185 * chance(i, 5)):02x}"
        corners = [on_sky(angle + dx * wide, height + dy * wide, RADIUS - 6) for dx, dy in ((0, 1), (1, 0), (0, -1), (-1, 0))]
        sheet.fan(on_sky(angle, height, RADIUS - 6), color, corners, [color] * 4)


def clouds(colors):
    """Low banks all round, light above and in the colour of the haze below."""
    sheet = Sheet()
    dark = is_dark(colors[2])
    light = mixed(colors[1], "#FFFFFF", 0.08 if dark else 0.75)
    shade = mixed(colors[0], colors[3], 0.4)
    for bank in range(15):
        middle, height = 24 * bank + 14 * chance(bank, 1), 2.4 + 6.5 * chance(bank, 2)
        for puff in range(4):
            wide = (3.4 + 4.5 * chance(bank, puff, 3)) * (1 - 0.16 * puff)
            high = wide * (0.13 + 0.09 * chance(bank, puff, 4))
            x, y = middle + 9 * (chance(bank, puff, 5) - 0.5), height + puff * 0.42
            rim, rim_colors = [], []
            for i in range(9):
                angle = 2 * pi * (i + 0.5 * chance(bank, puff, i)) / 9
                up = cos(angle)
                rim.append(on_sky(x + sin(angle) * wide, y + (up if up > 0 else up * 0.35) * high, RADIUS - 12 - puff))
                rim_colors.append(mixed(shade, light, 0.5 + 0.5 * up) + ("b0" if up > 0 else "38"))
            sheet.fan(on_sky(x, y, RADIUS - 12 - puff), mixed(shade, light, 0.6) + "d0", rim, rim_colors)
    return sheet.written()


def glow(lamps, height, strength):
    """Light around each lamp, made of two crossed discs so that it can be seen from all sides, and on the ground below it."""
    sheet = Sheet()

    def disc(center, color, alpha, rim):
        sheet.fan(center, f"{color}{int(alpha * strength):02x}", rim, [color + "00"] * len(rim))
    for (x, y, z), wide, color in lamps:
        for much, alpha in ((3.2, 42), (1.3, 60)):
            for turn in (pi / 4, -pi / 4):
                across, along = wide * much * cos(turn), wide * much * sin(turn)
                disc([round(x, 2), round(y, 2), round(z, 2)], color, alpha, [
                    [round(x + sin(pi * i / 4) * across, 2), round(y + cos(pi * i / 4) * wide * much, 2), round(z + sin(pi * i / 4) * along, 2)] for i in range(8)])
        if y - height(x, z) < 6:
            reach = 1.5 + 4 * wide
            rim = [(x + sin(pi * i / 8) * reach, z + cos(pi * i / 8) * reach) for i in range(16)]
            disc([round(x, 2), round(height(x, z) + 0.1, 2), round(z, 2)], color, 90,
                 [[round(a, 2), round(height(a, b) + 0.1, 2), round(b, 2)] for a, b in rim])
    return sheet.written()
