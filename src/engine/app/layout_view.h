#pragma once
#include <string>

class Content;
class Engine;
class SceneObject;

// One screen, template or widget alone on a canvas: how every screen is looked at while it is made.
SceneObject& showLayout(Engine& engine, Content& content, const std::string& path);

// The same into a picture of the present screen; `seconds` lets animations come to rest. False when the layout has
// faults, which the log names, or the picture cannot be written.
bool saveLayoutPicture(Engine& engine, Content& content, const std::string& path, const std::string& picture,
                       double seconds = 0.5);
