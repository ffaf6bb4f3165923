"""The laid-out tables: one tree of objects, one record a component, and the texts that belong to them."""
import json
import os

from source import fault

# The groups of texts that are written beside the records.
texts = {}


class Node:
    """An object of the tables, in the form in which all content is written (docs/content.md)."""

    def __init__(self, name, parts=None):
        self.name, self.parts, self.children = str(name), parts or {}, []
        self.place = None  # position, rotation and scale, if it has any
        self.use = None  # the template that it is a copy of, if any

    def add(self, name, parts=None):
        child = Node(name, parts)
        self.children.append(child)
        return child

    def lines(self):
        """One line for each object, so that an error message with a line number names the object."""
        parts = {part: {name: value for name, value in fields.items() if value is not None} for part, fields in self.parts.items()}
        place = f'"place": {json.dumps(self.place)}, ' if self.place else ""
        use = f'"use": {json.dumps(self.use)}, ' if self.use else ""
        line = f'{{"name": {json.dumps(self.name)}, {use}{place}"with": {json.dumps(parts, ensure_ascii=False)}'
        if not self.children:
            yield line + "}"
            return
        yield line + ', "children": ['
        for child in self.children:
            *most, last = child.lines()
            yield from most
            yield last + ","
        yield "]}"


def is_text(words, place):
    if isinstance(words, list) and len(words) == 2 and all(isinstance(word, str) and word for word in words):
        return True
    fault(f"{place}: a text needs its Chinese and its English, not {words}")
    return False


def text(group, index, words, place, fillings=()):
    """Puts both languages of a text into its group; without an index it takes the next free place."""
    group_texts = texts.setdefault(group, {})
    if index is None:
        for known, (present, _, _) in group_texts.items():
            if present == list(words):
                return known
        index = max(group_texts, default=0) + 1
    if not is_text(words, place):
        return index
    if index in group_texts:
        fault(f"{place}: {group} {index} belongs to {group_texts[index][2]} already")
    group_texts[index] = (list(words), fillings, place)
    return index


def write(root, folder):
    os.makedirs(folder + "/texts", exist_ok=True)
    replace(folder + "/StaticTables.yaml", "\n".join(root.lines()) + "\n")
    for group, entries in texts.items():
        lines = ["# Made from content/tables; change it there."]
        for index, (words, fillings, place) in sorted(entries.items()):
            lines.append(f"{index}{' (' + ', '.join(fillings) + ')' if fillings else ''} {place}")
            for mark, word in zip(("zh", "en"), words):
                quoted = f'"{word}"' if word != word.strip() else word
                lines += [f"{mark} {line}" for line in quoted.split("\n")]
        replace(f"{folder}/texts/{group}.txt", "\n".join(lines) + "\n")


def replace(path, content):
    """Writes a file only if it changes, so that nothing is built again without need."""
    if os.path.exists(path):
        with open(path, encoding="utf-8") as file:
            if file.read() == content:
                return
    with open(path + ".new", "w", encoding="utf-8") as file:
        file.write(content)
    os.replace(path + ".new", path)
