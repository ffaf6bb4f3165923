/*
 * Gives each picture a mark, a hash of its sources and the drawing code, and draws it only if the
 * mark has changed or the file is gone. Once sharing is on, the first such picture forks the
 * helpers, and a hash of the name decides which process draws what.
 */
#include "album.h"

#include "engine/device/files.h"

#include <cstdio>
#include <sstream>
#include <stdexcept>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <utility>

static std::string markOf(const std::string& text)
{
    char mark[20];
    std::snprintf(mark, sizeof mark, "%zx", std::hash<std::string>()(text));
    return mark;
}

// The list is no .txt, because the packer would put that into the game.
Album::Album(const std::string& made) : m_Folder(made + "/Pictures/"), m_List(made + "/pictures.list")
{
    // Read by white space, so names must hold none. Without a list no mark matches and all is
    // drawn.
    std::istringstream lines(readFile(m_List).value_or(""));
    for (std::string name, from; lines >> name >> from;) m_Before[name] = from;
    for (const char* file : {"drawing", "people", "studio", "cards", "icons"})
        m_Code += readFile(std::string("tools/pictures/") + file + ".cpp").value_or("");
}

void Album::make(const std::string& name, const std::string& from, const std::function<Image()>& draw)
{
    const std::string mark = markOf(from + m_Code), path = m_Folder + name + ".png";
    // Noted before any return, so the first process also lists what helpers draw.
    m_Now[name] = mark;
    if (m_Before[name] == mark && readFile(path)) return;
    ++m_Made;
    if (std::exchange(m_IsShared, false)) startHelpers();
    const std::string thing = name.substr(0, name.find('_')); // its card and its face by the same one
    // With one painter the remainder is 0, which is m_Me, so everything is drawn here.
    if (std::hash<std::string>()(thing) % m_Painters != m_Me) return;
    makeFolder(path.substr(0, path.rfind('/')));
    if (!writeFile(path, writePng(draw()))) throw std::runtime_error(path + " cannot be written");
}

void Album::startHelpers()
{
    m_Painters = std::max(1u, std::thread::hardware_concurrency());
    for (size_t i = 1; i < m_Painters; ++i) {
        const pid_t helper = fork();
        if (helper < 0) throw std::runtime_error("there is no room for another painter");
        if (helper == 0) {
            prctl(PR_SET_PDEATHSIG, SIGTERM); // nobody would wait for it
            m_Me = i;
            // A helper leaves the loop, so it starts no helpers itself.
            return;
        }
        m_Helpers.push_back(helper);
    }
}

void Album::close()
{
    if (m_Me) std::_Exit(0);
    for (int helper : m_Helpers) {
        int status = 0;
        waitpid(helper, &status, 0);
        // Thrown before the list is written, so the old marks stay.
        if (status) throw std::runtime_error("not all pictures could be made");
    }
    std::string text;
    for (const auto& [name, from] : m_Now) text += name + " " + from + "\n";
    writeFile(m_List, text);
}
