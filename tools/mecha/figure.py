"""The skeleton: the same bones for every unit, in its own proportions."""

# How each school builds, as factors of the common figure.
SCHOOLS = {
    "PAPER": {"legs": 1.06, "arms": 1.05, "broad": 0.86, "limb": 0.74},
    "SHEAR": {"legs": 1.02, "arms": 1.04, "broad": 0.94, "limb": 0.86},
    "ROCK": {"legs": 0.96, "arms": 1.0, "broad": 1.04, "limb": 0.98},
}
HIP = 1.2                             # height of the hip joint in the figure that all movements are made for
THIGH, SHIN, ANKLE = 0.54, 0.53, 0.13 # its lengths


class Figure:
    """Where every bone stands in the pose in which the body is built: upright, arms down. Lengths in metres of the game."""

    def __init__(self, look, school):
        own = SCHOOLS.get(school, SCHOOLS["SHEAR"])
        tall, legs, arms = look["tall"], look["legs"] or 1, look["arms"] or 1
        self.school, self.look = school, look
        self.tall = tall
        self.broad = look["broad"] * own["broad"] * (0.6 + 0.4 * tall)
        self.limb = own["limb"] * (0.5 + 0.5 * look["broad"]) * (0.4 + 0.6 * tall)
        self.leg = HIP * tall * legs * own["legs"]
        self.arm = 0.92 * tall * arms * own["arms"]
        self.grown = self.leg / HIP  # how much larger than the figure of the movements
        self.bones = {}              # name: (parent, place relative to it)
        self._bone("Root_01", None, (0, 0, 0))
        self._bone("Hips", "Root_01", (0, self.leg, 0))
        self._bone("Spine", "Hips", (0, 0.15 * tall, 0))
        self._bone("Chest", "Spine", (0, 0.17 * tall, 0))
        self._bone("Head", "Chest", (0, 0.47 * tall, 0.02 * tall))
        self._bone("Back", "Chest", (0, 0.22 * tall, -0.24 * self.broad))
        for side, sign in (("Left", -1), ("Right", 1)):
            self._bone(side + "Wing", "Back", (sign * 0.12 * self.broad, 0.08 * tall, 0))
            self._bone(side + "Arm", "Chest", (sign * 0.44 * self.broad, 0.31 * tall, 0))
            self._bone(side + "Forearm", side + "Arm", (0, -0.45 * self.arm, 0))
            self._bone(side + "Hand", side + "Forearm", (0, -0.45 * self.arm, 0))
            self._bone(side + "Weapon", side + "Hand", (0, -0.1 * self.arm, 0.02))
            self._bone(side + "Leg", "Hips", (sign * 0.19 * self.broad, 0, 0))
            self._bone(side + "Shin", side + "Leg", (0, -THIGH * self.grown, 0))
            self._bone(side + "Foot", side + "Shin", (0, -SHIN * self.grown, 0))

    def _bone(self, name, parent, place):
        self.bones[name] = (parent, place)

    def add(self, name, parent, place):
        """A point for effects and weapons."""
        self._bone(name, parent, place)

    def place(self, name):
        parent, place = self.bones[name]
        if not parent:
            return place
        return tuple(a + b for a, b in zip(self.place(parent), place))

    def path(self, name):
        parent = self.bones[name][0]
        return (self.path(parent) + "/" if parent else "") + name
