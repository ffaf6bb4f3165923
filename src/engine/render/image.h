#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// A picture in memory: four bytes for each pixel (red, green, blue, alpha), rows from top to bottom.
struct Image {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels;

    Image() = default;
    Image(int width, int height) : width(width), height(height), pixels(size_t(width) * height * 4) {}

    bool empty() const { return pixels.empty(); }
    uint8_t* at(int x, int y) { return &pixels[(size_t(y) * width + x) * 4]; }
    const uint8_t* at(int x, int y) const { return &pixels[(size_t(y) * width + x) * 4]; }
};

// The largest side of a picture that the game takes; phones draw no larger ones either.
inline constexpr int LARGEST_PICTURE_SIDE = 4096;

// Reads a PNG or JPEG file. What cannot be read, or is too large, leaves the image empty and tells why in `error`.
Image readPicture(std::string_view file, std::string* error = nullptr);
// Its size alone, from the head of the file: an image without pixels. 0 by 0 when `readPicture` would refuse it there.
Image readPictureSize(std::string_view file);
std::string writePng(const Image& image);
