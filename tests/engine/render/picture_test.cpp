/*
 * Encodes pictures in memory, reads them back and compares pixels, sizes and failures. PNG files
 * come from writePng and JPEG files from a helper on top of libjpeg, both fed with a gradient that
 * tells rows and columns apart. The second test goes through PictureLoad, which has no result
 * until the device is polled.
 */
#include "engine/device/memory_device.h"
#include "engine/render/picture_load.h"

#include <cstdio>
#include <gtest/gtest.h>
#include <jpeglib.h>

static Image pattern(int width, int height)
{
    Image image(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            uint8_t* pixel = image.at(x, y);
            // Whole numbers, so column 30 of 60 gives 127 and the last one 250, never 255.
            pixel[0] = uint8_t(x * 255 / width);
            pixel[1] = uint8_t(y * 255 / height);
            pixel[2] = 90;
            pixel[3] = 255;
        }
    return image;
}

static std::string writeJpeg(const Image& image)
{
    jpeg_compress_struct jpeg;
    jpeg_error_mgr errors;
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    // With a null buffer libjpeg allocates one itself. It belongs to the caller, who copies it
    // after jpeg_finish_compress and then has to free it.
    jpeg_mem_dest(&jpeg, &bytes, &size);
    jpeg.image_width = image.width;
    jpeg.image_height = image.height;
    jpeg.input_components = 4;
    // Has to be set before jpeg_set_defaults, which chooses its settings by the colour space of
    // the input. The fourth byte of a pixel is skipped.
    jpeg.in_color_space = JCS_EXT_RGBA;
    jpeg_set_defaults(&jpeg);
    jpeg_start_compress(&jpeg, TRUE);
    while (jpeg.next_scanline < jpeg.image_height) {
        JSAMPROW row = const_cast<uint8_t*>(image.at(0, jpeg.next_scanline));
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    std::string file(reinterpret_cast<char*>(bytes), size);
    jpeg_destroy_compress(&jpeg);
    free(bytes);
    return file;
}

TEST(Picture, PngAndJpegBecomeTheirPixelsAndAnythingElseAFailure)
{
    Image image = pattern(60, 40);
    // PNG must give this transparency back exactly; JPEG has no place for it.
    image.at(5, 5)[3] = 7;
    std::string png = writePng(image);
    EXPECT_EQ(readPicture(png).pixels, image.pixels);

    std::string jpeg = writeJpeg(image);
    Image read = readPicture(jpeg);
    ASSERT_EQ(read.width, 60);
    EXPECT_NEAR(read.at(30, 20)[0], image.at(30, 20)[0], 6);
    EXPECT_NEAR(read.at(30, 20)[1], image.at(30, 20)[1], 6);

    // The head of the file tells the size.
    for (const std::string& head : {png.substr(0, png.size() / 2), jpeg.substr(0, jpeg.size() - 20)}) {
        // The same half of the PNG is refused below when its pixels are wanted.
        const Image size = readPictureSize(head);
        EXPECT_EQ(std::pair(size.width, size.height), std::pair(60, 40));
    }

    std::string tooWide = writePng(Image(LARGEST_PICTURE_SIDE + 1, 1));
    for (std::string file : {std::string(), std::string("<html>404</html>"), png.substr(0, png.size() / 2),
                             png.substr(0, 9), jpeg.substr(0, jpeg.size() / 2), jpeg.substr(0, 30), tooWide}) {
        std::string error;
        EXPECT_TRUE(readPicture(file, &error).empty());
        EXPECT_FALSE(error.empty());
        EXPECT_FALSE(Texture::fromFile(file));
    }
    // A picture over the limit has no size either, so it is already turned down by its head.
    EXPECT_EQ(readPictureSize(tooWide).width, 0);
}

TEST(Picture, DownloadedOnesAreDecodedBesideTheFrames)
{
    MemoryDevice device;
    PictureLoad good(writePng(pattern(64, 32))), bad("no picture"), never;
    EXPECT_FALSE(good.done());
    EXPECT_FALSE(good.texture());
    device.poll();
    ASSERT_TRUE(good.done() && good.texture());
    EXPECT_EQ(good.texture()->width(), 64);
    // Asking again gives the same texture, not a second one.
    EXPECT_EQ(good.texture(), good.texture());
    EXPECT_EQ(good.error(), "");
    EXPECT_FALSE(bad.texture());
    EXPECT_NE(bad.error(), "");
    // A load that was given nothing counts as done, so waiting for it ends.
    EXPECT_TRUE(never.done() && !never.texture());
}
