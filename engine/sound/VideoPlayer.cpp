/*
 * Shows a film in a texture and keeps an AudioSource in step with it. Prepare creates a
 * VideoReader that opens the film in the background, and Update asks until it is ready. From then
 * on Update moves the film's own time by real seconds, fetches the picture due at that time and
 * notices the end. Play may come before the film is ready: the state is then already Playing, and
 * the film starts once it is open.
 */
#include "engine/sound/VideoPlayer.h"
#include "engine/core/Log.h"
#include "engine/core/Repeatable.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/sound/VideoReader.h"

namespace kivo {

KIVO_COMPONENT(VideoPlayer)

namespace {

// Timestamps and computed times differ slightly: a picture at 0.0334 s is still found when 1 / 30
// s is asked for.
constexpr double rounding = 0.001; // seconds

// Answers nothing for what may not be played.
std::string AddressOf(const std::string& url) {
    if (url.starts_with("https://") || url.starts_with("http://") || url.starts_with('/'))
        return url;
    // Names without a scheme are looked up in the content folder, MP4 first. Any other scheme
    // falls through to the empty answer.
    if (url.find("://") == std::string::npos)
        for (const char* extension : {".mp4", ".webm"})
            if (Content::Exists(url, extension))
                return Content::FileOf(url, extension);
    return {};
}

}

// Defined here, where VideoReader is complete, as its unique_ptr needs that.
VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::Describe(Fields& f) {
    f("url", url)("loop", loop)("playOnAwake", playOnAwake)("speed", speed)("volume", volume)("output", output);
    f("Play", &VideoPlayer::Play)("Pause", &VideoPlayer::Pause)("Stop", &VideoPlayer::Stop);
}

void VideoPlayer::OnEnable() {
    if (playOnAwake && !url.empty())
        Play();
}
void VideoPlayer::OnDisable() {
    if (IsPlaying())
        Pause();
}

void VideoPlayer::SetUrl(std::string value) {
    // First, because rewinding still needs the old reader.
    Stop();
    url = std::move(value);
    reader = nullptr;
    texture = nullptr;
    prepared = false;
}

void VideoPlayer::Prepare() {
    if (reader)
        return;
    const std::string address = AddressOf(url);
    if (address.empty()) {
        Log::Error("there is no film " + url);
        state = State::Stopped;
        Failed.RaiseGuarded("film failed", "there is no such film");
        return;
    }
    reader = std::make_unique<VideoReader>(address);
}

void VideoPlayer::Play() {
    if (state == State::Ended)
        GoTo(0);
    // Set before Prepare, so that the Stopped of a failure stands.
    state = State::Playing;
    last = Time::RealSinceStart();
    Prepare();
    FollowWithSound(false);
}

void VideoPlayer::Pause() {
    if (IsPlaying())
        state = State::Paused;
    if (sound)
        sound->Pause();
}

void VideoPlayer::Stop() {
    state = State::Stopped;
    if (sound)
        sound->Stop();
    if (prepared && time > 0)
        GoTo(0);
}

// Needs a reader, so callers make sure that the film is prepared. An ended film becomes stopped:
// moving in it doesn't start it, and Play sets its own state afterwards.
void VideoPlayer::GoTo(double seconds) {
    time = std::clamp(seconds, 0.0, Length());
    if (state == State::Ended)
        state = State::Stopped;
    reader->Seek(time);
    FollowWithSound(true);
}

// Keeps the film's sound at the film's place.
void VideoPlayer::FollowWithSound(bool again) {
    if (!prepared || !reader->Sound())
        return;
    if (!sound) {
        sound = Owner().AddComponent<AudioSource>();
        sound->clip = reader->Sound();
    }
    sound->volume = volume;
    sound->output = output;
    sound->pitch = speed;
    if (!IsPlaying() || !IsActiveAndEnabled())
        return;
    // A running sound is left alone when only its settings change; after a jump it must start
    // again at the new time.
    if (!sound->IsPlaying() || again) {
        sound->Play();
        sound->SetPlayTime(static_cast<float>(time));
    }
}

void VideoPlayer::Update() {
    if (!reader)
        return;
    if (!prepared) {
        WaitForFilm();
        return;
    }
    const double now = Time::RealSinceStart();
    // Taken in every frame, paused or not, so a pause isn't caught up later. At speed 1.5, 16 ms
    // move the film by 24 ms.
    const double passed = now - std::exchange(last, now);
    if (IsPlaying() && !World::Current().IsPaused())
        time += passed * std::max(speed, 0.0f);
    ShowPicture();
    // The last picture gets its full time, too: at 25 pictures a second, one at 9.96 s stays until
    // 10 s.
    if (IsPlaying() && reader->IsAtEnd() && time >= pictureTime + 1 / reader->FrameRate())
        EndPass();
    else if (sound && (sound->pitch != speed || sound->volume != volume))
        FollowWithSound(false);
}

void VideoPlayer::WaitForFilm() {
    if (!Repeatable::IsDone([this] { return reader->GetState() != VideoReader::State::Opening; }))
        return;
    if (reader->GetState() == VideoReader::State::Broken) {
        // Without the reader, a later Prepare tries again.
        reader = nullptr;
        state = State::Stopped;
        Failed.RaiseGuarded("film failed", "the film can't be played");
        return;
    }
    // Comes before the calls below, since FollowWithSound does nothing until it is set. Listeners
    // are told last and find picture and sound in place.
    prepared = true;
    time = pictureTime = 0;
    last = Time::RealSinceStart();
    texture = Texture::CreateTarget(reader->Width(), reader->Height());
    if (sound)
        sound->clip = reader->Sound();
    ShowPicture();
    FollowWithSound(true);
    PrepareCompleted.RaiseGuarded("film prepared");
}

void VideoPlayer::ShowPicture() {
    // Lends the present image to the reader, which swaps it for a newer one and reuses its memory.
    // If none is due, it comes back unchanged.
    VideoReader::Picture picture{std::move(image), pictureTime};
    bool fresh = false;
    Repeatable::IsDone([&] {
        fresh |= reader->Take(time + rounding, picture);
        return reader->IsAheadOf(time + rounding);
    });
    image = std::move(picture.image);
    pictureTime = picture.time;
    if (!fresh)
        return;
    texture->Update(0, 0, image);
    if (target)
        texture->CopyTo(*target);
}

void VideoPlayer::EndPass() {
    if (loop)
        GoTo(0);
    else {
        state = State::Ended;
        if (sound)
            sound->Stop();
    }
    LoopPointReached.RaiseGuarded("end of the film");
}

std::int64_t VideoPlayer::FrameCount() const {
    // At least 1, even for a film of unknown length: 10.01 s at 29.97 give 300.
    return prepared ? std::max<std::int64_t>(std::llround(reader->Length() * reader->FrameRate()), 1) : 0;
}
std::int64_t VideoPlayer::Frame() const {
    if (!prepared)
        return 0;
    // Of 250 pictures the last is number 249, and 250 means ended. The 0LL gives both arguments of
    // min the same type.
    return state == State::Ended ? FrameCount()
                                 : std::min(std::llround(pictureTime * reader->FrameRate()), 0LL + FrameCount());
}
void VideoPlayer::SetFrame(std::int64_t frame) {
    // Frame 50 at 25 pictures a second is 2 s; GoTo keeps numbers outside the film within it.
    if (prepared)
        GoTo(static_cast<double>(frame) / reader->FrameRate());
}
double VideoPlayer::Length() const {
    return prepared ? reader->Length() : 0;
}
int VideoPlayer::Width() const {
    return prepared ? reader->Width() : 0;
}
int VideoPlayer::Height() const {
    return prepared ? reader->Height() : 0;
}

}
