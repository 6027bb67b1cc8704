// pictures FOLDER: writes the PNGs there anew that were not written here before. Without filters they open in half the time,
// and take no more room, since what is cut from paper has plain areas. What stands in the world loses its transparent
// edges; the interface keeps them, for its widgets stretch and fill their pictures. A note in each file tells that it is
// done, and where its pixels stand in the whole: width, height, left and top, in two bytes each.

#include <png.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

namespace fs = std::filesystem;

namespace {

constexpr char Note[] = "plEd";

bool IsDone(const fs::path& file)
{
    std::array<char, 41> first{}; // up to the name of the second part
    std::ifstream(file, std::ios::binary).read(first.data(), first.size());
    return std::memcmp(&first[37], Note, 4) == 0;
}

struct Part
{
    int Left, Top, Right, Bottom;
};

// Without the transparent edges. In steps of four pixels and with as many around, it looks the same where it is drawn from
// its smaller copies.
Part FindSeen(const std::vector<uint8_t>& pixels, int width, int height)
{
    constexpr int Step = 4;
    Part seen{width, height, 0, 0};
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (pixels[(static_cast<size_t>(y) * width + x) * 4 + 3] != 0)
                seen = {std::min(seen.Left, x), std::min(seen.Top, y), std::max(seen.Right, x), y};
    auto start = [](int at) { return std::max(at / Step * Step - Step, 0); };
    auto end = [](int at, int size) { return std::min(at / Step * Step + 2 * Step, size); };
    if (seen.Left == width) // nothing
        return {0, 0, 1, 1};
    return {start(seen.Left), start(seen.Top), end(seen.Right, width), end(seen.Bottom, height)};
}

void Write(const fs::path& file, const std::vector<uint8_t>& pixels, int width, int height, Part part)
{
    std::vector<png_byte> place;
    for (int number : {width, height, part.Left, part.Top})
        place.insert(place.end(), {static_cast<png_byte>(number >> 8), static_cast<png_byte>(number)});
    png_unknown_chunk note{};
    std::memcpy(note.name, Note, sizeof note.name);
    note.data = place.data();
    note.size = place.size();
    note.location = PNG_HAVE_IHDR;

    const fs::path unfinished = file.string() + ".part";
    auto* stream = std::fopen(unfinished.c_str(), "wb");
    if (!stream)
        throw std::runtime_error("can't write " + unfinished.string());
    // An error in here ends the program: libpng says what it is.
    auto* png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    auto* info = png_create_info_struct(png);
    png_init_io(png, stream);
    png_set_IHDR(png, info, part.Right - part.Left, part.Bottom - part.Top, 8, PNG_COLOR_TYPE_RGBA, 0, 0, 0);
    png_set_filter(png, 0, PNG_FILTER_NONE);
    png_set_compression_level(png, 7);
    png_set_keep_unknown_chunks(png, PNG_HANDLE_CHUNK_ALWAYS, nullptr, 0);
    png_set_unknown_chunks(png, info, &note, 1);
    png_write_info(png, info);
    for (int y = part.Top; y < part.Bottom; ++y)
        png_write_row(png, &pixels[(static_cast<size_t>(y) * width + part.Left) * 4]);
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    if (std::fclose(stream) != 0)
        throw std::runtime_error("can't write " + unfinished.string());
    fs::rename(unfinished, file);
}

void Rewrite(const fs::path& file, bool hasEdges)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&image, file.c_str()))
        throw std::runtime_error(file.string() + ": " + image.message);
    image.format = PNG_FORMAT_RGBA;
    std::vector<uint8_t> pixels(PNG_IMAGE_SIZE(image));
    if (!png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr))
        throw std::runtime_error(file.string() + ": " + image.message);
    const int width = static_cast<int>(image.width), height = static_cast<int>(image.height);
    Write(file, pixels, width, height, hasEdges ? Part{0, 0, width, height} : FindSeen(pixels, width, height));
}

} // namespace

int main(int count, char** arguments)
{
    const fs::path folder = count > 1 ? arguments[1] : ".";
    std::vector<fs::path> files;
    for (auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".png" && !IsDone(entry.path()))
            files.push_back(entry.path());

    std::atomic<size_t> next = 0;
    std::atomic<bool> hasFailed = false;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(std::thread::hardware_concurrency(), 1u); ++i)
        threads.emplace_back([&] {
            for (size_t at = next++; at < files.size(); at = next++)
                try {
                    Rewrite(files[at], *files[at].lexically_relative(folder).begin() == "UI");
                } catch (const std::exception& failure) {
                    std::cerr << failure.what() << '\n';
                    hasFailed = true;
                }
        });
    threads.clear();
    return hasFailed;
}
