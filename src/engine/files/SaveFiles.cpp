#include "engine/files/SaveFiles.h"

#include "engine/base/Log.h"
#include "engine/data/FieldReader.h"
#include "engine/data/FieldWriter.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

namespace {

constexpr size_t FileLimit = 64 << 20;

enum class EState { Waiting, Failed, Done };
using Progress = std::shared_ptr<std::atomic<EState>>;

// What is being asked for belongs to it, if there is one.
std::shared_ptr<bool> group;

// Does one thing after the other on a thread of its own.
class Worker
{
public:
    ~Worker()
    {
        {
            std::lock_guard lock(_mutex);
            _closing = true;
        }
        _changed.notify_all();
        _thread.join();
    }

    Progress Do(std::string what, std::function<void()> work)
    {
        auto state = std::make_shared<std::atomic<EState>>(EState::Waiting);
        {
            std::lock_guard lock(_mutex);
            _jobs.push_back({std::move(what), std::move(work), state, group});
        }
        _changed.notify_all();
        return state;
    }

    void Flush()
    {
        std::unique_lock lock(_mutex);
        _changed.wait(lock, [this] { return _jobs.empty(); });
    }

private:
    struct Job
    {
        std::string What;
        std::function<void()> Work;
        Progress State;
        std::shared_ptr<bool> HasFailed; // one of its group; only this thread looks
    };

    static void Run(Job& job)
    {
        auto end = EState::Failed;
        try {
            if (!job.HasFailed || !*job.HasFailed) {
                job.Work();
                end = EState::Done;
            }
        } catch (...) {
            Log::CurrentException(job.What);
            if (job.HasFailed)
                *job.HasFailed = true;
        }
        job.Work = nullptr; // what it wrote is freed here, not on the main thread
        *job.State = end;
    }

    void Work()
    {
        std::unique_lock lock(_mutex);
        for (;;) {
            _changed.wait(lock, [this] { return !_jobs.empty() || _closing; });
            if (_jobs.empty())
                return;
            auto& job = _jobs.front(); // stays there, and stays the first, until it is done
            lock.unlock();
            Run(job);
            lock.lock();
            _jobs.pop_front();
            _changed.notify_all();
        }
    }

    std::mutex _mutex; // guards the jobs
    std::condition_variable _changed;
    std::deque<Job> _jobs;
    bool _closing = false;
    std::thread _thread{[this] { Work(); }};
};

std::unique_ptr<Worker> worker;

Progress Do(std::string what, std::function<void()> work)
{
    if (!worker)
        worker = std::make_unique<Worker>();
    return worker->Do(std::move(what), std::move(work));
}

Task<bool> EndOf(Progress state)
{
    co_await Until([state] { return *state != EState::Waiting; });
    co_return *state == EState::Done;
}

std::string Before(const std::string& file) { return file + ".old"; }

// Empty for a missing file; throws for a broken one.
Value Parse(const std::string& file)
{
    auto text = Files::Read(Folders::Player(file), FileLimit);
    if (!text)
        return {};
    auto value = Value::Parse(*text);
    if (value.Kind() != Value::EKind::Map)
        throw Value::Broken("no save");
    return value;
}

// The file, or the one before it where somebody damaged it.
Value Read(const std::string& file, bool& isDamaged)
{
    try {
        return Parse(file);
    } catch (const std::exception& failure) {
        Log::Exception(failure, "reading " + file + ", now the one before it");
        isDamaged = true;
    }
    try {
        return Parse(Before(file));
    } catch (const std::exception& failure) {
        Log::Exception(failure, "reading " + Before(file));
        return {};
    }
}

void Write(const std::string& file, const std::string& key, Value value)
{
    bool isDamaged = false;
    auto all = Read(file, isDamaged);
    const bool isLost = all.IsNone();
    all.Set(key, std::move(value));
    auto text = all.Print();
    if (text.size() > FileLimit)
        throw std::length_error("too large for a save");
    auto path = Folders::Player(file), before = Before(path);
    if (isDamaged) {
        // Perhaps somebody can still mend it by hand. It stays in its place until there is a new one: were it gone and the
        // disk full, the one before would not be looked for.
        for (auto& broken : isLost ? std::vector{path, before} : std::vector{path}) {
            std::error_code ignored;
            std::filesystem::copy_file(broken, broken + ".broken", std::filesystem::copy_options::overwrite_existing,
                                       ignored);
        }
    } else {
        // A copy, not a link: phones forbid those. A full disk leaves the last one, whole, and may still have room for the save.
        try {
            if (auto good = Files::Read(path, FileLimit))
                Files::Write(before, *good);
        } catch (const std::exception& failure) {
            Log::Exception(failure, "the spare copy");
        }
    }
    Files::Write(path, text);
}

Value ReadAll(const std::string& file)
{
    SaveFiles::Flush();
    bool isDamaged = false;
    return Read(file, isDamaged);
}

// Where a file is, or nowhere: what stands in saves and names may lead anywhere.
std::string PathOf(const std::string& file)
{
    try {
        return Folders::Player(file);
    } catch (const std::invalid_argument& refused) {
        Log::Exception(refused);
        return "";
    }
}

// What was refused makes room for the one before it, or it would take that one's place at the next save.
void PutBack(const std::string& file)
{
    const auto path = Folders::Player(file);
    std::error_code ignored;
    std::filesystem::copy_file(path, path + ".broken", std::filesystem::copy_options::overwrite_existing, ignored);
    try {
        Files::Write(path, Files::Read(Before(path), FileLimit).value());
    } catch (const std::exception& failure) {
        Log::Exception(failure, "putting back " + file);
    }
}

} // namespace

namespace SaveFiles {

Together::Together() { group = std::make_shared<bool>(false); }
Together::~Together() { group = nullptr; }

Task<bool> Save(std::string file, std::string key, Value value)
{
    auto held = std::make_shared<Value>(std::move(value));
    return EndOf(Do("saving " + file, [file, key = std::move(key), held] { Write(file, key, std::move(*held)); }));
}

Task<bool> Save(std::string file, std::string key, Tape notes)
{
    auto write = [file, key = std::move(key), notes = std::move(notes)] { Write(file, key, notes.Play()); };
    return EndOf(Do("saving " + file, std::move(write)));
}

Task<bool> Save(std::string file, std::string key, Ref<Object> object)
{
    FieldWriter writer(Saved);
    writer.NoteWhole(object);
    return Save(std::move(file), std::move(key), std::move(writer.Notes()));
}

Task<bool> SavePicture(std::string file, Picture picture)
{
    return EndOf(Do("saving " + file, [file, picture = std::move(picture)] {
        auto bytes = picture.ToPng();
        if (bytes.empty())
            throw std::runtime_error("no picture");
        Files::Write(Folders::Player(file), bytes);
    }));
}

Value Load(const std::string& file, const std::string& key)
{
    auto all = ReadAll(file);
    auto& found = all[key];
    return std::move(const_cast<Value&>(found));
}

EFound Find(const std::string& file, const std::string& key, const std::function<bool(const Value&)>& take)
{
    Flush();
    for (auto& [path, found] : {std::pair(file, EFound::Newest), std::pair(Before(file), EFound::Before)}) {
        try {
            auto all = Parse(path);
            if (all.IsNone() && found == EFound::Newest)
                return EFound::Nothing; // somebody deleted it
            if (all[key].IsNone() || !take(all[key]))
                continue;
            if (found == EFound::Before)
                PutBack(file);
            return found;
        } catch (const std::exception& failure) {
            Log::Exception(failure, "reading " + path);
        }
    }
    return EFound::Nothing;
}

Ref<Object> ToObject(const Value& value, const std::string& file)
{
    if (value.Kind() != Value::EKind::Map)
        return nullptr;
    FieldReader reader(Saved, file);
    auto object = reader.ReadWhole(value);
    reader.Connect();
    return object;
}

Picture LoadPicture(const std::string& file)
{
    Flush();
    return Picture::Load(PathOf(file));
}

bool HasKey(const std::string& file, const std::string& key) { return !ReadAll(file)[key].IsNone(); }

bool Exists(const std::string& file)
{
    Flush();
    std::error_code ignored;
    return std::filesystem::is_regular_file(PathOf(file), ignored);
}

void Delete(const std::string& path)
{
    Do("deleting " + path, [path] {
        const auto full = Folders::Player(path);
        for (auto& kept : {full, Before(full)})
            for (auto* kind : {"", ".broken"})
                Files::Delete(kept + kind);
    });
}

void Flush()
{
    if (worker)
        worker->Flush();
}

void Close() { worker.reset(); }

} // namespace SaveFiles
