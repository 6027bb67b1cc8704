#include "engine/draw/FileTexture.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/Device.h"
#include "engine/task/Time.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <limits>
#include <mutex>
#include <thread>
#include <utility>

namespace {

constexpr uint64_t RestFrames = 600;      // that an unseen texture stays at most
constexpr uint64_t PreparedFrames = 120;  // until whoever prepares one shows it
constexpr size_t ReserveBytes = 32 << 20; // for all that are unseen
constexpr size_t UploadedInAFrame = 4 << 20;

// Shared by a part and a reader thread. The pixels belong to the reader until IsDone is set; only
// then does Upload touch them.
struct Reading
{
    FileTexture::Piece Piece;
    std::vector<uint8_t> Pixels; // ready for the card
    std::atomic<bool> IsDone = false;

    void Run()
    {
        try {
            auto picture = Picture::Load(Piece.File);
            if (Piece.Margin != 0 || picture.Width != Piece.Width || picture.Height != Piece.Height)
                picture = picture.Framed(Piece.Width, Piece.Height, Piece.Margin);
            Premultiply(picture.Pixels.data(), picture.Pixels.data(), picture.Pixels.size() / 4);
            Pixels = std::move(picture.Pixels);
        } catch (const std::exception& failure) {
            Log::Exception(failure, Piece.File);
        }
        // Set after a failure too, or Finish would wait forever. The pixels are then empty, and
        // Upload counts the rows without copying any.
        IsDone = true;
        IsDone.notify_all();
    }
};

class Readers
{
public:
    Readers()
    {
        // Gives one to four threads: 8 cores give 4, and 0, which means unknown, gives 1.
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 5u) - 1; // one is the game's
        for (unsigned i = 0; i < count; ++i)
            _threads.emplace_back([this](const std::stop_token& end) { Work(end); });
    }
    void Add(std::shared_ptr<Reading> reading)
    {
        std::lock_guard lock(_mutex);
        _queue.push_back(std::move(reading));
        _news.notify_one();
    }

private:
    void Work(const std::stop_token& end)
    {
        // After a stop is asked for, the loop still empties the queue before it ends. The lock is
        // let go while a file is read, so that others can add and take.
        for (std::unique_lock lock(_mutex); _news.wait(lock, end, [this] { return !_queue.empty(); });) {
            auto reading = std::move(_queue.front());
            _queue.pop_front();
            lock.unlock();
            // The other holder is the part's Coming. Forget or the end of the texture drops it,
            // and the file is then not read at all.
            if (reading.use_count() > 1) // somebody still wants it
                reading->Run();
            reading = nullptr;
            lock.lock();
        }
    }

    std::mutex _mutex;
    std::condition_variable_any _news;
    std::deque<std::shared_ptr<Reading>> _queue;
    std::vector<std::jthread> _threads; // the last member: they use the others until they end
};

std::vector<FileTexture*> living;
bool isGathering = false, isCovered = false;
double waitedSeconds = 0;

uint32_t Nothing()
{
    // Made anew after a change of device, since its number is gone with the old one.
    static Ref<Texture> nothing;
    if (!nothing || !Device::Current().Has(nothing->Number()))
        nothing = Make<Texture>(1, 1);
    return nothing->Number();
}

} // namespace

struct FileTexture::Part
{
    Piece Piece;
    std::shared_ptr<Reading> Coming{};
    int Rows = 0; // of it that are on the card

    bool IsThere() const { return Rows == Piece.Height; }
};

FileTexture::FileTexture(int width, int height, bool isKept) : Texture(width, height, Later{}), _isKept(isKept)
{
    living.push_back(this);
}

FileTexture::~FileTexture() { std::erase(living, this); }

void FileTexture::Add(Piece piece)
{
    // Cuts off what would stand over the edge: at X 1000 on a page 1024 wide, a width of 50
    // becomes 24.
    piece.Width = std::min(piece.Width, Width() - piece.X);
    piece.Height = std::min(piece.Height, Height() - piece.Y);
    _parts.push_back({std::move(piece)});
    ++_missing;
    if (_isKept || _isWanted) // somebody already waits for the whole page
        Request();
}

uint32_t FileTexture::Number() const
{
    auto& device = Device::Current();
    // The greater one stays, so that a call now doesn't shorten the time that Prepare granted.
    _lastNeeded = std::max(_lastNeeded, Time::Frame());
    if (Texture::Number() && !device.Has(Texture::Number()))
        Forget(); // gone with its device
    if (_missing == 0 && Texture::Number())
        return Texture::Number();
    Request();
    if (isGathering && device.TakesPixels()) {
        _isWanted = true;
        return Nothing();
    }
    Finish();
    return Texture::Number();
}

void FileTexture::Prepare() const
{
    _lastNeeded = Time::Frame() + PreparedFrames;
    Request();
}

bool FileTexture::IsThere() const
{
    return _missing == 0 || !Device::Current().TakesPixels(); // there it takes no time
}

void FileTexture::Forget() const
{
    Release();
    for (auto& part : _parts)
        part = {std::move(part.Piece)};
    _missing = _parts.size();
    _isWanted = false;
}

void FileTexture::Request() const
{
    if (_missing == 0)
        return;
    static Readers readers;
    for (auto& part : _parts) {
        if (part.IsThere() || part.Coming)
            continue;
        part.Coming = std::make_shared<Reading>();
        // A copy, so that the reader needs nothing of the texture, which may be gone before the
        // file is read.
        part.Coming->Piece = part.Piece;
        if (Device::Current().TakesPixels())
            readers.Add(part.Coming);
        else
            part.Coming->IsDone = true;
    }
}

// What was read, as far as so many bytes go.
void FileTexture::Upload(size_t& budget) const
{
    for (auto& part : _parts) {
        if (budget == 0)
            return;
        if (!part.Coming || !part.Coming->IsDone)
            continue;
        if (!Texture::Number())
            Create();
        auto& piece = part.Piece;
        auto& pixels = part.Coming->Pixels;
        const size_t row = static_cast<size_t>(piece.Width) * 4;
        // At least one row goes up even if the budget is smaller than that, so a wide piece always
        // gets on. With rows of 4096 bytes, a budget of 4 MiB allows 1025 rows and is then used
        // up.
        const int rows = static_cast<int>(std::min<size_t>(piece.Height - part.Rows, budget / row + 1));
        if (!pixels.empty())
            Device::Current().UpdateTexture(Texture::Number(), EPixels::Color, piece.X, piece.Y + part.Rows, piece.Width,
                                            rows, pixels.data() + row * part.Rows);
        part.Rows += rows;
        budget -= std::min(budget, row * rows);
        if (part.IsThere()) {
            part.Coming = nullptr;
            --_missing;
        }
    }
    _isWanted = _isWanted && _missing > 0;
}

// Needs Request before it: a part that is neither there nor coming would stay missing.
void FileTexture::Finish() const
{
    const double start = Clock::Seconds();
    for (auto& part : _parts)
        if (part.Coming)
            part.Coming->IsDone.wait(false);
    size_t everything = std::numeric_limits<size_t>::max();
    Upload(everything);
    waitedSeconds += Clock::Seconds() - start;
}

void FileTexture::Gather() { isGathering = true; }

bool FileTexture::Fetch()
{
    isGathering = false;
    if (isCovered || AreAllThere())
        return false;
    for (auto* texture : living)
        if (texture->_isWanted)
            texture->Finish();
    return true;
}

double FileTexture::TakeWaitedSeconds() { return std::exchange(waitedSeconds, 0); }

void FileTexture::SetCovered(bool covered) { isCovered = covered; }

bool FileTexture::AreAllThere()
{
    return std::none_of(living.begin(), living.end(), [](auto* texture) { return texture->_isWanted; });
}

void FileTexture::Step()
{
    size_t budget = UploadedInAFrame, unseen = 0;
    std::vector<FileTexture*> leaving;
    for (auto* texture : living) {
        texture->Upload(budget);
        // Asks Texture's own Number, because the one of this class would mark the texture as
        // needed and load it again. In frame 100, one last needed in 98 counts as unseen, one from
        // 99 doesn't.
        if (!texture->_isKept && texture->Texture::Number() && texture->_lastNeeded + 1 < Time::Frame())
            leaving.push_back(texture);
    }
    // Those seen last stay, as far as the reserve goes.
    std::ranges::sort(leaving, std::greater(), &FileTexture::_lastNeeded);
    for (auto* texture : leaving) {
        // Forgotten ones stay in the sum, so once the reserve is passed, all that were seen
        // earlier go too. Two of 2048 by 2048 fill the 32 MiB exactly and may stay; a third goes.
        unseen += static_cast<size_t>(texture->Width()) * texture->Height() * 4;
        if (unseen > ReserveBytes || texture->_lastNeeded + RestFrames < Time::Frame())
            texture->Forget();
    }
}
