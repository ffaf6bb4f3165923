#pragma once
#include "engine/render/image.h"

#include <functional>
#include <map>
#include <string>

// The finished pictures. Remembers what each was made from, so that only those are made anew that would look different.
class Album {
public:
    // `made` is the folder that holds everything that the build makes of the content.
    explicit Album(const std::string& made);

    // `from` holds all that the picture depends on, besides the code of this program.
    void make(const std::string& name, const std::string& from, const std::function<Image()>& draw);
    // Writes down what was made from what.
    void close() const;
    int made() const { return m_Made; }

private:
    std::string m_Folder, m_List, m_Code;
    std::map<std::string, std::string> m_Before, m_Now;
    int m_Made = 0;
};
