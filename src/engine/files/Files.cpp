/*
 * Reads, replaces and deletes whole files, and turns failures into exceptions with the system's
 * reason. A read checks the kind and size of the opened file before it takes the bytes. A write
 * goes to a second file in the same folder, reaches the disk there and is then renamed over the
 * old one.
 */
#include "engine/files/Files.h"

#include "engine/base/WriteAll.h"

#include <cstdio>
#include <cstring>
#include <filesystem>
#include <mutex>
#include <stdexcept>

#include <fcntl.h>
#include <sys/stat.h>

namespace fs = std::filesystem;

namespace {

struct OpenedFile
{
    int Number;

    OpenedFile(const std::string& path, int how) : Number(open(path.c_str(), how | O_CLOEXEC, 0600)) {}
    // A copy would close the same number twice.
    OpenedFile(const OpenedFile&) = delete;
    ~OpenedFile()
    {
        if (Number >= 0)
            close(Number);
    }
    explicit operator bool() const { return Number >= 0; }
};

[[noreturn]] void Fail(const char* what, const std::string& path, int reason)
{
    throw std::runtime_error(std::string(what) + " " + path + ": " + std::generic_category().message(reason));
}

// Some file systems can't do this for folders; there is nothing better to do then.
void SyncFolder(const fs::path& folder)
{
    if (OpenedFile opened(folder, O_RDONLY | O_DIRECTORY); opened)
        fsync(opened.Number);
}

void MakeFolder(const fs::path& folder)
{
    std::error_code failure;
    if (!fs::create_directories(folder, failure)) {
        // False without a failure means that the folder was there already, so there is nothing new
        // to sync.
        if (failure)
            Fail("can't make the folder", folder, failure.value());
        return;
    }
    // A new folder is an entry in the one above it. For /a/b/c this syncs /a/b, /a and then /,
    // whose parent is itself, which ends the loop.
    for (auto parent = folder; parent != parent.parent_path();) {
        parent = parent.parent_path();
        SyncFolder(parent);
    }
}

// The reason why it failed, or 0.
int WriteAndSync(const std::string& path, std::string_view bytes)
{
    OpenedFile file(path, O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW);
    // errno is read before the destructor closes the file, which could change it.
    return file && WriteAll(file.Number, bytes) && fsync(file.Number) == 0 ? 0 : errno;
}

} // namespace

namespace Files {

std::optional<std::string> Read(const std::string& path, size_t limit)
{
    // Without waiting: a pipe in the place of a file must not stop the game.
    OpenedFile file(path, O_RDONLY | O_NONBLOCK);
    if (!file) {
        if (errno == ENOENT || errno == ENOTDIR)
            return {};
        Fail("can't open", path, errno);
    }
    struct stat facts{};
    if (fstat(file.Number, &facts) != 0)
        Fail("can't read", path, errno);
    // Opening a folder for reading succeeds, so the kind has to be checked here.
    if (!S_ISREG(facts.st_mode))
        Fail("can't read", path, S_ISDIR(facts.st_mode) ? EISDIR : EINVAL);
    if (static_cast<size_t>(facts.st_size) > limit)
        Fail("can't read", path, EFBIG);
    std::string bytes(facts.st_size, 0);
    size_t size = 0;
    while (size < bytes.size()) {
        auto got = read(file.Number, bytes.data() + size, bytes.size() - size);
        // The file became shorter since its size was taken; what was read is returned.
        if (got == 0)
            break;
        if (got > 0)
            size += got;
        else if (errno != EINTR)
            Fail("can't read", path, errno);
    }
    bytes.resize(size);
    return bytes;
}

void Write(const std::string& path, std::string_view bytes)
{
    // Two threads that write one file would share the file beside it.
    static std::mutex oneAtATime;
    std::lock_guard lock(oneAtATime);

    auto folder = fs::path(path).parent_path();
    MakeFolder(folder);
    // In the same folder, since a rename replaces a file in one step only within one file system.
    auto beside = path + ".new";
    int failure = WriteAndSync(beside, bytes);
    if (!failure && std::rename(beside.c_str(), path.c_str()) != 0)
        failure = errno;
    if (failure) {
        unlink(beside.c_str());
        Fail("can't write", path, failure);
    }
    // The rename changes the folder, and is sure to outlast a power cut only once that is synced
    // too.
    SyncFolder(folder);
}

void Delete(const std::string& path)
{
    std::error_code failure;
    fs::remove_all(path, failure);
    if (failure)
        Fail("can't delete", path, failure.value());
}

} // namespace Files
