#pragma once

// Who speaks in the lessons, in the order of their looks in content/lessons/Overlay.yaml.
enum Speaker { TASU, ODDA, ILWEI, ILWEI_PLEASED, BRANNOK, MELIVA };
