// Makes the pictures that the game shows of its people, machines and things:
//
//     painter OUTPUT                                       makes what is missing or has changed since
//     painter sheet FILE.png COLUMNS WIDTH PICTURE ...     puts finished ones side by side, to look at them
#include "album.h"
#include "banners.h"
#include "cards.h"
#include "drawing.h"
#include "effects.h"
#include "icons.h"

#include "engine/device/files.h"

#include <cstdio>
#include <stdexcept>

static void make(const std::string& output)
{
    Sketches drawings;
    // Read before anything is painted, since the functions below look up their sketches by name.
    for (const char* name : {"heads", "clothes", "things", "grounds", "icons", "marks", "places"})
        drawings.read(std::string("content/pictures/") + name + ".drawing");
    Album album(output);
    makeEffects(album); // machines wear some of them
    album.share();
    makePeople(album, drawings);
    makeSpeakers(album, drawings);
    makeIcons(album, drawings);
    makeMarks(album, drawings);
    makeStorePictures(album, drawings);
    makePlaces(album, drawings);
    makeMachines(album, drawings, output);
    makeBanners(album, drawings, output);
    album.close();
    std::printf("%d pictures made\n", album.made());
}

// Lays the pictures out in rows of equal tiles. Each picture is scaled to the same width, and the
// tallest of them sets the height of the rows.
static void saveSheet(const std::string& path, int columns, int width, const std::vector<std::string>& names)
{
    static constexpr int GAP = 6;
    int high = 0;
    std::vector<Image> pictures;
    for (const std::string& name : names) {
        pictures.push_back(readPicture(readFile(name).value_or("")));
        // Has to be checked here, since the next line divides by the picture's width.
        if (pictures.back().empty()) throw std::runtime_error(name + " is no picture");
        high = std::max(high, width * pictures.back().height / pictures.back().width);
    }
    // Rounds up, so that a last row that isn't full still counts: 7 pictures in 3 columns give (7
    // + 2) / 3 = 3 rows.
    const int rows = (int(names.size()) + columns - 1) / columns;
    const int wide = columns * (width + GAP) + GAP, tall = rows * (high + GAP) + GAP;
    // With its middle at half of its size, the paper has 0 0 in the lower left corner and one unit
    // for each pixel.
    Paper paper(wide, tall, wide / 2.0, tall / 2.0, wide);
    paper.mark("#0E1420 M 0 0 L 9999 0 L 9999 9999 L 0 9999 Z", {});
    for (int i = 0; i < int(names.size()); ++i) {
        const Image& picture = pictures[size_t(i)];
        // Heights grow upwards, so the first row is reckoned down from the top. The pictures of a
        // row stand on the same line, however tall they are.
        paper.put(picture, GAP + width / 2.0 + i % columns * (width + GAP), tall - (i / columns + 1) * (high + GAP),
                  double(width) * picture.height / picture.width);
    }
    if (!writeFile(path, writePng(paper.image()))) throw std::runtime_error(path + " cannot be written");
}

int main(int argc, char** argv)
{
    // More than 5 arguments means that at least one picture is named after the width.
    const bool sheet = argc > 5 && std::string(argv[1]) == "sheet";
    if (!sheet && argc != 2)
        return std::puts("painter OUTPUT   or   painter sheet FILE.png COLUMNS WIDTH PICTURE ..."), 2;
    // Numbers that std::stoi can't read end up here as well. The program returns 1 for a failure
    // and 2 for a wrong call.
    try {
        if (sheet)
            saveSheet(argv[2], std::stoi(argv[3]), std::stoi(argv[4]), {argv + 5, argv + argc});
        else
            make(argv[1]);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
