#pragma once
#include "engine/sound/AudioSource.h"
#include "engine/sound/Speakers.h"

namespace kivo {

// Everything that sounds now. The clock alone decides how far a sound is and when it ends; the loudspeakers follow, as
// many as there are for the most important voices. So nothing changes for the game on a silent machine.
class AudioVoices : public Mortal {
public:
    static AudioVoices& Current(); // lives as long as the World
    AudioVoices();

    void Play(AudioSource& source);
    void PlayOneShot(AudioSource& source, const std::shared_ptr<AudioClip>& clip, float volumeScale);
    void Pause(const AudioSource& source);
    void Stop(const AudioSource& source);
    bool IsPlaying(const AudioSource& source) const;
    float PlayTime(const AudioSource& source) const;
    void SetPlayTime(AudioSource& source, float seconds);

    AudioMixerGroup defaultOutput; // of sources without a group of their own
    float volume = 1;              // of everything

    int AudibleCount() const { return static_cast<int>(audible.size()); }

private:
    struct Voice {
        AudioSource* source;
        std::shared_ptr<AudioClip> clip;
        float scale = 1;
        bool oneShot = false, paused = false;
        double position = 0, since = 0; // seconds into the clip, and the real time at which that was true
        std::uint64_t born = 0;
        int speaker = -1;
        float gain = 0, distance = -1, doppler = 1; // as of this frame
        Vec3 direction{0, 0, -1};
    };

    void Step();
    bool Advance(Voice& voice, double now); // false at its end
    void Hear(Voice& voice, float seconds);
    void ChooseAudible();
    void Silence(Voice& voice, bool ringOut);
    int FreeSpeaker() const;
    Voice* Main(const AudioSource& source);
    void Add(Voice voice);

    std::vector<Voice> voices;
    std::vector<Voice*> audible;
    SpeakerOrders orders;
    std::array<bool, Speakers::count> taken{};
    std::unique_ptr<Speakers> speakers; // opened by the first sound
    std::uint64_t born = 0, plays = 0;
    double last = 0;
    bool paused = false;
};

}
