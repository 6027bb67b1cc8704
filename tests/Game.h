#pragma once

#include "engine/Frame.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/draw/Picture.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"

#include <gmock/gmock.h>

// The test hand: an engine without a window, in a player's folder of its own, stepped by the test.
//
//     class LampTest : public Game {};
//     TEST_F(LampTest, BurnsOut)
//     {
//         ...
//         Seconds(3);
//         EXPECT_THAT(Errors(), IsEmpty());
//     }
class Game : public testing::Test
{
protected:
    Game();
    ~Game() override;

    // The player quits. What he stored is still there for the next start.
    void Close();
    // The test begins again in a new process, where IsNextStart(), and finds what this player stored.
    void StartAgain();
    static bool IsNextStart();

    // At 50 a second, so that every frame has one fixed step.
    void Frames(int count = 1);
    void Seconds(float seconds) { Frames(static_cast<int>(seconds * 50 + 0.5f)); }
    // Until the condition holds; the test fails if it doesn't within so many seconds of the game.
    void Until(const std::function<bool()>& condition, float seconds = 20);
    // Steps frames until the task is done, and gives its result.
    template <class T>
    T Finish(Task<T> task);

    // What a player does, to the object that a path ends in: Tap("UIHallPanel/Button_Start"). Whatever is covered,
    // switched off or out of sight can't be touched, and the test says why. Each takes the frames that it needs.
    void Tap(const std::string& path);
    void Drag(const std::string& path, Vec2 units);
    // Where the last touch was, whatever lies there by now.
    void TapAgain(float pause);
    // For how many seconds something that comes is there, while a finger goes on tapping like that.
    double SeenFor(const std::function<bool()>& isThere, float pause);
    void Press(EKey key);
    void Type(const std::string& text);
    // What a player reads there and below, a line for each text, without markup.
    std::string ReadText(const std::string& path);
    // The whole screen, drawn anew at this size; needs CanDraw() of engine/draw/Pictures.h.
    Picture TakePicture(int width = 1280, int height = 720);

    // By the end of its path; what the player can see comes first. A missing one fails the test.
    Ref<SceneObject> Find(const std::string& path);
    template <class T>
    Ref<T> Get(const std::string& path);
    // A canvas that fills the screen, with these objects on it, written like the children of a template.
    Ref<SceneObject> Show(const std::string& children);

    // How often something asks for memory. The graphics driver does as it likes: not after CanDraw().
    int CountAllocations(const std::function<void()>& action);

    // What was logged since the last call: everything, or the errors alone. A test that leaves errors unread fails.
    std::vector<std::string> Lines();
    std::vector<std::string> Errors();

    // The player's own folder, empty at first. Authored files that only a test needs: Resources::Give.
    const std::string& Folder() const { return _folder; }

private:
    std::string _folder;
    std::vector<LogLine> _log;
    uint32_t _listener;
    uint32_t _unobserved;
};

template <class T>
Ref<T> Game::Get(const std::string& path)
{
    auto object = Find(path);
    auto found = object ? object->Get<T>() : nullptr;
    if (object && !found)
        ADD_FAILURE() << path << " has no such component";
    return found;
}

template <class T>
T Game::Finish(Task<T> task)
{
    Until([&] { return task.IsDone(); });
    auto ask = [](Task<T> task, std::shared_ptr<std::exception_ptr> failure, auto answer) -> Task<> {
        try {
            if constexpr (std::is_void_v<T>)
                co_await task;
            else
                *answer = co_await task;
        } catch (const std::exception&) {
            *failure = std::current_exception();
        }
    };
    auto failure = std::make_shared<std::exception_ptr>();
    auto answer = std::make_shared<std::conditional_t<std::is_void_v<T>, int, T>>();
    Forget(ask(std::move(task), failure, answer));
    if (*failure)
        std::rethrow_exception(*failure);
    if constexpr (!std::is_void_v<T>)
        return std::move(*answer);
}
