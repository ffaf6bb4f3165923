#pragma once

class SceneObject;

// Letters a button that leads to where a mission is done: "Go there", or from which level on that is possible.
void nameWay(const SceneObject& button, int level);
