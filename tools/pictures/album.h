#pragma once
#include "engine/render/image.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

// The finished pictures. Remembers what each was made from, so that only those are made anew that would look different.
// All cores draw: this process starts helpers that run through the same pictures, and each draws its share.
class Album {
public:
    // `made` is the folder that holds everything that the build makes of the content.
    explicit Album(const std::string& made);

    // `from` holds all that the picture depends on, besides the code of this program.
    void make(const std::string& name, const std::string& from, const std::function<Image()>& draw);
    // From now on the cores share the work. What is made before is there for all of them to draw with.
    void share() { m_IsShared = true; }
    // Waits for the helpers, which end here, and writes down what was made from what.
    void close();
    int made() const { return m_Made; }

private:
    void startHelpers();

    std::string m_Folder, m_List, m_Code;
    std::map<std::string, std::string> m_Before, m_Now;
    int m_Made = 0;
    bool m_IsShared = false;
    size_t m_Painters = 1, m_Me = 0; // 0 is the process that was there first
    std::vector<int> m_Helpers;
};
