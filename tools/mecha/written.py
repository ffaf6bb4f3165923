"""Writes the YAML files that the engine reads, in a compact form, and only when the content has changed."""
import os


def text(value):
    """In one line."""
    if isinstance(value, bool):
        return "true" if value else "false"
    if isinstance(value, str):
        return quoted(value)
    if isinstance(value, float):
        return f"{value:.4f}".rstrip("0").rstrip(".")
    if isinstance(value, dict):
        return "{" + ", ".join(f"{key}: {field(item)}" for key, item in value.items()) + "}"
    if isinstance(value, (list, tuple)):
        return "[" + ", ".join(text(item) for item in value) + "]"
    return str(value)


def field(value):
    """Like text(), but 1.0 keeps its ".0": by that a state machine tells its kinds of parameters apart."""
    return text(value) + (".0" if isinstance(value, float) and value == int(value) else "")


def quoted(value):
    plain = value and all(letter.isalnum() or letter in "_/." for letter in value) and not value[0].isdigit()
    return value if plain else "'" + value + "'"


def block(value, indent=0):
    """A map or list over several lines; lists of lists and small maps stay in one."""
    lines = []
    pad = " " * indent
    for key, item in value.items():
        if isinstance(item, dict) and item and key in ("with", "children") or isinstance(item, dict) and len(text(item)) > 140:
            lines += [f"{pad}{key}:"] + block(item, indent + 2)
        elif isinstance(item, list) and item and isinstance(item[0], dict):
            lines.append(f"{pad}{key}:")
            for entry in item:
                if len(text(entry)) < 140 or "keys" in entry:
                    lines.append(f"{pad}  - {text(entry)}")
                else:
                    first, *rest = block(entry, indent + 4)
                    lines += [f"{pad}  - {first.strip()}"] + rest
        else:
            lines.append(f"{pad}{key}: {field(item)}")
    return lines


def write(path, value):
    content = "\n".join(block(value)) + "\n"
    if os.path.exists(path):
        with open(path, encoding="utf-8") as file:
            if file.read() == content:
                return
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with open(path, "w", encoding="utf-8") as file:
        file.write(content)
