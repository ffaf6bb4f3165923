#include "album.h"

#include "engine/device/files.h"

#include <cstdio>
#include <sstream>
#include <stdexcept>

static std::string markOf(const std::string& text)
{
    char mark[20];
    std::snprintf(mark, sizeof mark, "%zx", std::hash<std::string>()(text));
    return mark;
}

// The list is no .txt, because the packer would put that into the game.
Album::Album(const std::string& made) : m_Folder(made + "/Pictures/"), m_List(made + "/pictures.list")
{
    std::istringstream lines(readFile(m_List).value_or(""));
    for (std::string name, from; lines >> name >> from;) m_Before[name] = from;
    for (const char* file : {"drawing", "people", "studio", "cards", "icons"})
        m_Code += readFile(std::string("tools/pictures/") + file + ".cpp").value_or("");
}

void Album::make(const std::string& name, const std::string& from, const std::function<Image()>& draw)
{
    const std::string mark = markOf(from + m_Code), path = m_Folder + name + ".png";
    m_Now[name] = mark;
    if (m_Before[name] == mark && readFile(path)) return;
    makeFolder(path.substr(0, path.rfind('/')));
    if (!writeFile(path, writePng(draw()))) throw std::runtime_error(path + " cannot be written");
    ++m_Made;
}

void Album::close() const
{
    std::string text;
    for (const auto& [name, from] : m_Now) text += name + " " + from + "\n";
    writeFile(m_List, text);
}
