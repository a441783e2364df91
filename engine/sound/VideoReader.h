#pragma once
#include "engine/draw/Texture.h"
#include "engine/sound/AudioClip.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <thread>

namespace kivo {

// Opens a film and decodes its pictures a little ahead, on a thread of its own.
class VideoReader {
public:
    struct Picture {
        PixelImage image;
        double time = 0; // seconds from the film's start
    };
    enum class State { Opening, Ready, Broken };

    explicit VideoReader(std::string address); // a file, or http and https
    ~VideoReader();

    State GetState() const { return state; }
    // What is known once it is ready.
    int Width() const { return width; }
    int Height() const { return height; }
    double Length() const { return length; }
    double FrameRate() const { return frameRate; }
    const std::shared_ptr<AudioClip>& Sound() const { return sound; } // none for silent films

    // The picture to be seen at that time, if it is a newer one than the last taken. Give it back by taking the next.
    bool Take(double time, Picture& picture);
    bool IsAheadOf(double time); // every picture up to then was taken
    bool IsAtEnd();              // there are no pictures after the last taken
    void Seek(double time);

private:
    class Film;
    void Run();
    bool WaitForRoom(double& seek); // false at the end of this reader

    const std::string address;
    std::atomic<State> state{State::Opening};
    std::atomic<bool> ending{false};
    int width = 0, height = 0;
    double length = 0, frameRate = 0;
    std::shared_ptr<AudioClip> sound;

    std::mutex lock;
    std::condition_variable news;
    std::deque<Picture> ready;
    std::vector<Picture> spare; // their memory is used again
    double wantedStart = -1;
    bool finished = false; // every picture up to the end is decoded
    std::thread thread;
};

}
