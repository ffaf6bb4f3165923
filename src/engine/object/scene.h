#pragma once
#include <string>
#include <vector>

class SceneObject;

// The root objects that were opened together and go together.
class Scene {
public:
    explicit Scene(std::string name) : m_Name(std::move(name)) {}

    const std::string& name() const { return m_Name; }
    // Inactive ones too; a copy of the list.
    std::vector<SceneObject*> roots() const { return m_Roots; }

private:
    friend class SceneObject;
    friend class World;
    friend class TreeCopy;
    std::string m_Name;
    std::vector<SceneObject*> m_Roots;
    bool m_Closing = false;
};
