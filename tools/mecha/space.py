"""Vectors and rotations as the engine has them: x right, y up, z forward; angles in degrees, turned about z, then x, then y."""
from math import acos, asin, atan2, cos, degrees, radians, sin, sqrt


def add(a, b):
    return tuple(x + y for x, y in zip(a, b))


def sub(a, b):
    return tuple(x - y for x, y in zip(a, b))


def scale(a, factor):
    return tuple(x * factor for x in a)


def dot(a, b):
    return sum(x * y for x, y in zip(a, b))


def cross(a, b):
    return (a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0])


def unit(a):
    length = sqrt(dot(a, a))
    return scale(a, 1 / length) if length > 1e-9 else a


# Rotations are (x, y, z, w).
def multiply(a, b):
    ax, ay, az, aw = a
    bx, by, bz, bw = b
    return (aw * bx + ax * bw + ay * bz - az * by, aw * by + ay * bw + az * bx - ax * bz,
            aw * bz + az * bw + ax * by - ay * bx, aw * bw - ax * bx - ay * by - az * bz)


def inverse(a):
    return (-a[0], -a[1], -a[2], a[3])


def about(axis, angle):
    half = radians(angle) / 2
    return tuple(part * sin(half) for part in axis) + (cos(half),)


def turned(angles):
    x, y, z = angles
    return multiply(about((0, 1, 0), y), multiply(about((1, 0, 0), x), about((0, 0, 1), z)))


def angles_of(rotation):
    """Those that `turned` makes this rotation from."""
    x, y, z = rotate(rotation, (0, 0, 1))
    down, aside = degrees(asin(max(-1, min(1, -y)))), degrees(atan2(x, z))
    right, up, _ = rotate(multiply(inverse(turned((down, aside, 0))), rotation), (0, 1, 0))
    return down, aside, degrees(atan2(-right, up))


def rotate(rotation, vector):
    return multiply(multiply(rotation, tuple(vector) + (0,)), inverse(rotation))[:3]


def turn_between(a, b):
    """The shortest turn that brings one direction to the other."""
    x, y, z = cross(a, b)
    made = (x, y, z, 1 + dot(a, b))
    size = sum(part * part for part in made) ** 0.5
    return tuple(part / size for part in made) if size > 1e-6 else (0, 1, 0, 0)


def from_axes(x, y, z):
    """The rotation that brings the three axes to these."""
    trace = x[0] + y[1] + z[2]
    if trace > 0:
        s = sqrt(trace + 1) * 2
        return ((y[2] - z[1]) / s, (z[0] - x[2]) / s, (x[1] - y[0]) / s, s / 4)
    if x[0] > y[1] and x[0] > z[2]:
        s = sqrt(1 + x[0] - y[1] - z[2]) * 2
        return (s / 4, (y[0] + x[1]) / s, (z[0] + x[2]) / s, (y[2] - z[1]) / s)
    if y[1] > z[2]:
        s = sqrt(1 + y[1] - x[0] - z[2]) * 2
        return ((y[0] + x[1]) / s, s / 4, (z[1] + y[2]) / s, (z[0] - x[2]) / s)
    s = sqrt(1 + z[2] - x[0] - y[1]) * 2
    return ((z[0] + x[2]) / s, (z[1] + y[2]) / s, s / 4, (x[1] - y[0]) / s)


def leg(upper, lower, ankle, forward=(0, 0, 1)):
    """Rotations of thigh and shin that bring the ankle there, seen from the hip joint; the knee points forward."""
    distance = min(max(sqrt(dot(ankle, ankle)), abs(upper - lower) + 0.02), (upper + lower) * 0.9995)
    way = unit(ankle)
    ahead = unit(sub(forward, scale(way, dot(forward, way))))
    at_hip = acos(max(-1, min(1, (upper ** 2 + distance ** 2 - lower ** 2) / (2 * upper * distance))))
    at_knee = 180 - acos(max(-1, min(1, (upper ** 2 + lower ** 2 - distance ** 2) / (2 * upper * lower)))) * 57.29577951
    down = add(scale(way, cos(at_hip)), scale(ahead, sin(at_hip)))
    front = sub(scale(ahead, cos(at_hip)), scale(way, sin(at_hip)))
    up = scale(down, -1)
    return from_axes(cross(up, front), up, front), about((1, 0, 0), at_knee)
