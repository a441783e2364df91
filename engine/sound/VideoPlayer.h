#pragma once
#include "engine/core/Component.h"
#include "engine/draw/Texture.h"
#include "engine/sound/AudioSource.h"

namespace kivo {

class VideoReader;

// Plays a film into a texture. Films are opened before they can play, which takes a moment: Prepare and wait for
// Prepared, or just Play. They run in real time, whatever the game's clock does.
class VideoPlayer : public Component {
public:
    VideoPlayer();
    ~VideoPlayer() override;
    void Describe(Fields& f) override;
    void OnEnable() override;
    void Update() override;
    void OnDisable() override;

    // "Videos/Fireworks" of the content folder (MP4 or WebM), the full path of a file, or an http or https address.
    // Another film ends the present one.
    void SetUrl(std::string url);
    const std::string& Url() const { return url; }

    void Prepare();
    bool IsPrepared() const { return prepared; }
    void Play(); // from the beginning, or on from where it was paused
    void Pause();
    void Stop(); // back to the first picture
    bool IsPlaying() const { return state == State::Playing; }
    bool IsPaused() const { return state == State::Paused; }

    Event<> PrepareCompleted;
    Event<std::string> Failed; // the film can't be played
    Event<> LoopPointReached;  // at the end of each pass
    bool loop = false, playOnAwake = false;
    float speed = 1;
    std::shared_ptr<Texture> target; // a render target of any size that shows the film, too

    // --- once prepared
    std::int64_t Frame() const; // the picture shown; after the last one the number of all
    std::int64_t FrameCount() const;
    void SetFrame(std::int64_t frame);
    double PlayTime() const { return time; }
    double Length() const;
    int Width() const;
    int Height() const;
    const std::shared_ptr<Texture>& GetTexture() const { return texture; }

    // The film's sound.
    float volume = 1;
    AudioMixerGroup output;

private:
    enum class State { Stopped, Playing, Paused, Ended };
    void WaitForFilm();
    void GoTo(double seconds);
    void ShowPicture();
    void FollowWithSound(bool again);
    void EndPass();

    std::string url;
    std::unique_ptr<VideoReader> reader;
    std::shared_ptr<Texture> texture;
    PixelImage image; // of the picture shown
    Ref<AudioSource> sound;
    double time = 0, pictureTime = 0, last = 0;
    State state = State::Stopped;
    bool prepared = false;
};

}
