/*
 * Plays the orders of the game through OpenAL on a thread of its own. Send copies changed orders
 * under a lock and wakes Run, which copies them out and lets Device compare each with what its
 * speaker last played. Short clips are uploaded whole and shared between speakers, while long ones
 * are read piece by piece as they play. OpenAL is used on that thread alone, so slow files and
 * drivers don't hold up Send.
 */
#include "engine/sound/Speakers.h"
#include "engine/core/Log.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <cstdlib>
#include <dlfcn.h>

namespace kivo {

namespace {

using namespace std::chrono_literals;

constexpr float longestWhole = 6; // seconds; what is longer is read while it plays
// Four pieces of 0.25 s hold one second of sound at normal pitch. At the highest pitch of 8 that
// is 0.125 s, still more than two rounds of feeding.
constexpr int chunks = 4;
constexpr float chunkSeconds = 0.25f;
constexpr auto feeding = 50ms;
constexpr auto lookAgain = 5s; // for a lost device

void SayNothing(const char*, int, const char*, int, const char*, ...) {}

// The libraries below write a page to the terminal when there is no sound card; the game says it in a line.
void QuietLibraries() {
    // The last 0 keeps a value that the environment already has.
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    using Handler = decltype(&SayNothing);
    // Looked up while running, so the game also starts where this library is missing. It isn't
    // closed again, which keeps it loaded with the handler set.
    void* library = dlopen("libasound.so.2", RTLD_NOW);
    if (auto* setHandler =
            library ? reinterpret_cast<int (*)(Handler)>(dlsym(library, "snd_lib_error_set_handler")) : nullptr)
        setHandler(SayNothing);
}

ALenum FormatOf(const AudioClip& clip) {
    return clip.Channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16;
}

}

// Owns the OpenAL device and context with their sources and buffers. Open and Close may alternate,
// as they do when a device is lost and found again.
class Speakers::Device {
public:
    ~Device() { Close(); }

    bool Open() {
        device = alcOpenDevice(nullptr);
        if (device) {
            // The library's own stand-in for a missing card would only waste time.
            const char* name = alcGetString(device, ALC_ALL_DEVICES_SPECIFIER);
            context = name && std::string_view(name) == "No Output" ? nullptr : alcCreateContext(device, nullptr);
        }
        if (!context || !alcMakeContextCurrent(context)) {
            Close();
            return false;
        }
        // Orders carry the finished gain and a direction from the listener's view. So OpenAL must
        // not weaken sounds by distance, and positions count relative to the listener.
        alDistanceModel(AL_NONE);
        for (Speaker& speaker : speakers) {
            alGenSources(1, &speaker.source);
            alSourcei(speaker.source, AL_SOURCE_RELATIVE, AL_TRUE);
            // The limit is 1 by default and would cut off louder orders.
            alSourcef(speaker.source, AL_MAX_GAIN, loudest);
        }
        return true;
    }

    // Also cleans up after an Open that failed halfway. Sources go before buffers, because OpenAL
    // doesn't delete a buffer that a source still uses, and the context goes last, because both
    // need it. Emptying a speaker sets its play number to 0, so an order with another number
    // counts as new after the next Open.
    void Close() {
        for (Speaker& speaker : speakers) {
            if (context) {
                Stop(speaker);
                alDeleteSources(1, &speaker.source);
                if (speaker.pieces[0])
                    alDeleteBuffers(chunks, speaker.pieces.data());
            }
            speaker = {};
        }
        for (const auto& [clip, whole] : wholes)
            alDeleteBuffers(1, &whole.buffer);
        wholes.clear();
        alcMakeContextCurrent(nullptr);
        if (context)
            alcDestroyContext(context);
        if (device)
            alcCloseDevice(device);
        context = nullptr;
        device = nullptr;
    }

    bool IsConnected() const {
        // Without the extension nothing can be learned, and the device counts as connected.
        ALCint connected = 1;
        if (alcIsExtensionPresent(device, "ALC_EXT_disconnect"))
            alcGetIntegerv(device, ALC_CONNECTED, 1, &connected);
        return connected;
    }

    // Answers whether anything sounds.
    bool Follow(const Orders& orders) {
        bool busy = false;
        // The |= calls Follow for every speaker, even when an earlier one is already busy.
        for (int i = 0; i < count; ++i)
            busy |= Follow(speakers[i], orders[i]);
        return busy;
    }

private:
    struct Speaker {
        ALuint source = 0;
        std::uint64_t play = 0;
        std::shared_ptr<AudioClip> clip; // while it sounds
        std::unique_ptr<ClipReader> reader;
        std::array<ALuint, chunks> pieces{};
        SpeakerOrder heard; // as the source was last told
    };
    // The weak pointer lets a clip die while its buffer is cached. It also tells a dead clip from
    // a new one that happens to have the same address.
    struct Whole {
        std::weak_ptr<AudioClip> clip;
        ALuint buffer;
    };
    static constexpr float loudest = 8;

    // Brings one speaker in line with its order: stop the old sound, begin the new one, adjust,
    // feed. The play number is remembered even if nothing began. So when play 7 has ended, the
    // same order 7 doesn't start it again.
    bool Follow(Speaker& speaker, const SpeakerOrder& order) {
        if (speaker.clip && (speaker.play != order.play || !order.clip))
            Stop(speaker);
        if (order.clip && speaker.play != order.play)
            Begin(speaker, order);
        speaker.play = order.play;
        if (!speaker.clip)
            return false;

        Adjust(speaker, order);
        bool more = false;
        if (speaker.reader)
            more = Feed(speaker, order.loop);
        ALint state = 0;
        alGetSourcei(speaker.source, AL_SOURCE_STATE, &state);
        // A source also stops when its queue ran dry before new pieces came. If Feed has queued
        // some, it goes on; otherwise the sound is over and the speaker becomes free.
        if (state != AL_PLAYING && more)
            alSourcePlay(speaker.source);
        else if (state != AL_PLAYING)
            Stop(speaker);
        return speaker.clip != nullptr;
    }

    void Begin(Speaker& speaker, const SpeakerOrder& order) {
        const double start = StartOf(order);
        if (start >= order.clip->Length())
            return;
        speaker.clip = order.clip;
        // An empty order differs from one with a clip, so Adjust is sure to set everything.
        speaker.heard = {};
        Adjust(speaker, order);
        const auto frame = static_cast<std::int64_t>(start * order.clip->Frequency());
        if (order.clip->Length() <= longestWhole) {
            alSourcei(speaker.source, AL_BUFFER, static_cast<ALint>(BufferOf(order.clip)));
            alSourcei(speaker.source, AL_SAMPLE_OFFSET, static_cast<ALint>(frame));
        } else {
            speaker.reader = std::make_unique<ClipReader>(order.clip);
            speaker.reader->Seek(frame);
            if (!speaker.pieces[0])
                alGenBuffers(chunks, speaker.pieces.data());
            // Near the end fewer pieces are needed: with 0.6 s left and no loop, three are queued
            // with 0.25, 0.25 and 0.1 s, and the fourth stays out.
            for (const ALuint piece : speaker.pieces)
                if (!Fill(speaker, piece, order.loop))
                    break;
        }
        alSourcePlay(speaker.source);
    }

    // A sound that had to wait for the device to open is still played whole; after a longer silence it goes on where it
    // would be by now.
    static double StartOf(const SpeakerOrder& order) {
        const double late = std::chrono::duration<double>(std::chrono::steady_clock::now() - order.begun).count();
        if (late < 1)
            return order.start;
        // With a start of 2 s, 3 s of delay and pitch 1.5 this gives 6.5 s. A looping clip of 4 s
        // goes on at 2.5 s; one that doesn't loop is past its end, and Begin leaves it out.
        const double start = order.start + late * order.pitch;
        return order.loop && order.clip->Length() > 0 ? std::fmod(start, order.clip->Length()) : start;
    }

    // The source has to be stopped before its buffers can be taken away. Keeps the play number,
    // which Follow still needs.
    void Stop(Speaker& speaker) {
        alSourceStop(speaker.source);
        alSourcei(speaker.source, AL_BUFFER, 0); // empties the queue, too
        speaker.clip = nullptr;
        speaker.reader = nullptr;
    }

    void Adjust(Speaker& speaker, const SpeakerOrder& order) {
        SpeakerOrder& heard = speaker.heard;
        if (heard == order)
            return;
        heard = order;
        alSourcef(speaker.source, AL_GAIN, std::min(order.gain, loudest));
        alSourcef(speaker.source, AL_PITCH, std::clamp(order.pitch, 0.01f, 8.0f));
        // Streamed sounds loop in Fill instead, as a looping source would never give its pieces
        // back. Begin calls this before the reader exists, hence the test of the length as well.
        alSourcei(speaker.source, AL_LOOPING, order.loop && !speaker.reader && order.clip->Length() <= longestWhole);
        if (order.clip->Channels() == 1)
            alSource3f(speaker.source, AL_POSITION, order.direction.x, order.direction.y, order.direction.z);
        else { // both sides of a stereo sound move over
            // OpenAL places only mono sounds, so stereo is turned by its two angles, in radians
            // and counter-clockwise. Straight ahead they are 0.5236 and -0.5236; with x = 1 they
            // become -0.5236 and -1.5708, both to the right.
            constexpr float side = 0.5236f;
            const float turn = -std::clamp(order.direction.x, -1.0f, 1.0f) * 2 * side;
            const float angles[] = {side + turn, -side + turn};
            alSourcefv(speaker.source, AL_STEREO_ANGLES, angles);
        }
    }

    // Gives the finished pieces back filled. Answers whether anything is left to play.
    bool Feed(Speaker& speaker, bool loop) {
        ALint done = 0, queued = 0;
        alGetSourcei(speaker.source, AL_BUFFERS_PROCESSED, &done);
        // Finished pieces are at the front of the queue and return to its back in order. One that
        // Fill can't fill stays out, so at the end of the sound the queue shrinks to nothing.
        for (; done > 0; --done) {
            ALuint chunk = 0;
            alSourceUnqueueBuffers(speaker.source, 1, &chunk);
            Fill(speaker, chunk, loop);
        }
        alGetSourcei(speaker.source, AL_BUFFERS_QUEUED, &queued);
        return queued > 0;
    }

    // Reads up to a quarter of a second, 11025 frames at 44100 Hz, and queues it. A loop goes on
    // within the piece: if 4000 frames are left, the other 7025 come from the beginning. Two empty
    // reads in a row end it, or a clip that yields nothing would keep a loop here forever.
    bool Fill(Speaker& speaker, ALuint chunk, bool loop) {
        const AudioClip& clip = *speaker.clip;
        const auto wanted = static_cast<std::int64_t>(clip.Frequency() * chunkSeconds);
        scratch.resize(wanted * clip.Channels());
        std::int64_t got = 0;
        bool rewound = false;
        while (got < wanted) {
            const std::int64_t read = speaker.reader->Read(scratch.data() + got * clip.Channels(), wanted - got);
            got += std::max<std::int64_t>(read, 0);
            if (read > 0)
                rewound = false;
            else if (!loop || std::exchange(rewound, true))
                break;
            else
                speaker.reader->Seek(0);
        }
        if (got == 0)
            return false;
        Upload(chunk, clip, got);
        alSourceQueueBuffers(speaker.source, 1, &chunk);
        return true;
    }

    ALuint BufferOf(const std::shared_ptr<AudioClip>& clip) {
        if (const auto known = wholes.find(clip.get()); known != wholes.end() && !known->second.clip.expired())
            return known->second.buffer;
        // A speaker holds its clip while it sounds, so the buffer of an expired clip is on no
        // source and can be deleted.
        for (auto old = wholes.begin(); old != wholes.end();) // nobody has these clips any more
            if (old->second.clip.expired()) {
                alDeleteBuffers(1, &old->second.buffer);
                old = wholes.erase(old);
            } else
                ++old;

        scratch.resize(clip->Frames() * clip->Channels());
        ClipReader reader(clip);
        const std::int64_t got = reader.Read(scratch.data(), clip->Frames());
        Whole whole{clip, 0};
        alGenBuffers(1, &whole.buffer);
        Upload(whole.buffer, *clip, std::max<std::int64_t>(got, 0));
        wholes[clip.get()] = whole;
        return whole.buffer;
    }

    // A frame has one sample per channel: 11025 stereo frames are 44100 bytes. OpenAL copies them,
    // so scratch is free again at once.
    void Upload(ALuint buffer, const AudioClip& clip, std::int64_t frames) {
        const auto bytes = static_cast<ALsizei>(frames * clip.Channels() * sizeof(std::int16_t));
        alBufferData(buffer, FormatOf(clip), scratch.data(), bytes, clip.Frequency());
    }

    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    std::array<Speaker, count> speakers;
    std::unordered_map<const AudioClip*, Whole> wholes;
    std::vector<std::int16_t> scratch;
};

Speakers::Speakers() {
    // Once per process, and before the thread starts that opens the device.
    [[maybe_unused]] static const bool quiet = (QuietLibraries(), true);
    thread = std::thread([this] { Run(); });
}

Speakers::~Speakers() {
    {
        const std::lock_guard guard(lock);
        // Set under the lock, so that Run can't miss it between its test and its sleep.
        ending = true;
    }
    news.notify_one();
    thread.join();
}

void Speakers::Send(const Orders& next) {
    bool differs = false;
    {
        const std::lock_guard guard(lock);
        for (int i = 0; i < count; ++i)
            if (orders[i] != next[i]) {
                orders[i] = next[i];
                differs = true;
            }
        // Equal orders must not clear a change that Run hasn't fetched yet.
        changed |= differs;
    }
    if (differs)
        news.notify_one();
}

void Speakers::Run() {
    using Clock = std::chrono::steady_clock;
    Device device;
    bool open = device.Open(), lost = false;
    if (!open)
        Log::Info("There is no sound device: sounds play in silence.");

    Orders now;
    bool busy = false;
    Clock::time_point checked = Clock::now();
    for (;;) {
        {
            std::unique_lock guard(lock);
            const auto told = [this] { return changed || ending; };
            // Sleeps 50 ms while something sounds, 5 s while a device is lost, and otherwise until
            // there is news. A machine without a device at the start doesn't count as lost and
            // isn't looked at again.
            if (busy || lost)
                news.wait_for(guard, busy ? feeding : lookAgain, told);
            else
                news.wait(guard, told);
            if (ending)
                return;
            if (std::exchange(changed, false))
                now = orders;
        }
        if (open)
            busy = device.Follow(now);
        // Early wake-ups don't make the check more frequent: at most once a second with a device,
        // every 5 s without.
        if (Clock::now() - checked < (open ? 1s : lookAgain))
            continue;
        checked = Clock::now();
        if (open && !device.IsConnected()) {
            Log::Info("The sound device is gone: sounds play in silence until it is back.");
            device.Close();
            open = busy = false;
            lost = true;
        } else if (lost && device.Open()) {
            open = true;
            lost = false;
        }
    }
}

}
