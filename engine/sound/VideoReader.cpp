/*
 * Decodes a film with FFmpeg on a thread of its own. Run opens the address twice: first to read
 * the whole sound into a clip, then to decode pictures into a short queue. Take removes the
 * pictures that are due and gives used images back for new ones, and Seek empties the queue and
 * leaves a wish that the thread picks up. The queue, the spare images and the wish are shared
 * under one lock, with news to wake the thread.
 */
#include "engine/sound/VideoReader.h"
#include "engine/core/Log.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

namespace kivo {

namespace {

constexpr std::size_t ahead = 4;         // pictures
// A picture of this size takes 4096 * 4096 * 4 bytes, 64 MiB, and up to four of them wait in the
// queue.
constexpr int largestSide = 4096;        // pixels
// In stereo floats this is 52,920,000 samples, about 212 MB.
constexpr double longestSound = 10 * 60; // seconds
constexpr int soundFrequency = 44100;

// FFmpeg's free functions take the address of a pointer and clear it; here that is the deleter's
// own copy.
template <auto free> struct Freeing {
    template <class T> void operator()(T* object) const { free(&object); }
};
using Packet = std::unique_ptr<AVPacket, Freeing<av_packet_free>>;
using Frame = std::unique_ptr<AVFrame, Freeing<av_frame_free>>;
using Decoder = std::unique_ptr<AVCodecContext, Freeing<avcodec_free_context>>;
using OpenFile = std::unique_ptr<AVFormatContext, Freeing<avformat_close_input>>;

// FFmpeg reports failure with negative numbers. The exception ends Run, and the film becomes
// Broken.
void Check(int result, const char* what) {
    if (result >= 0)
        return;
    char reason[AV_ERROR_MAX_STRING_SIZE] = {};
    av_strerror(result, reason, sizeof(reason));
    throw std::runtime_error(std::string(what) + ": " + reason);
}

}

// One pass through one stream of a film.
class VideoReader::Film {
public:
    // Keeps the address of ending, which must outlive the Film. FFmpeg asks the callback while it
    // waits for data, so a slow address doesn't hold up the destructor of VideoReader.
    Film(const std::string& address, AVMediaType kind, const std::atomic<bool>& ending) {
        AVFormatContext* opening = avformat_alloc_context();
        opening->interrupt_callback = {[](void* stop) -> int { return *static_cast<const std::atomic<bool>*>(stop); },
                                       const_cast<std::atomic<bool>*>(&ending)};
        // Addresses come from outside: a film is one film, not a list that opens other things.
        const bool remote = address.find("://") != std::string::npos;
        AVDictionary* options = nullptr;
        av_dict_set(&options, "protocol_whitelist", remote ? "http,https,tcp,tls" : "file", 0);
        av_dict_set(&options, "format_whitelist", "mov,mp4,m4a,3gp,3g2,mj2,matroska,webm", 0);
        av_dict_set(&options, "rw_timeout", "15000000", 0); // microseconds
        const int opened = avformat_open_input(&opening, address.c_str(), nullptr, &options);
        // A failed open frees the context and clears the pointer, so it is taken over only now.
        // Both this and freeing the options come before Check, which may throw.
        context.reset(opening);
        av_dict_free(&options);
        Check(opened, "can't be opened");
        Check(avformat_find_stream_info(context.get(), nullptr), "has no streams");

        const AVCodec* codec = nullptr;
        index = av_find_best_stream(context.get(), kind, -1, -1, &codec, 0);
        // A missing stream is no error here, and Run decides: a film may lack sound but not
        // pictures. Without a stream there is no decoder, and only HasStream may be called.
        if (index < 0)
            return;
        decoder.reset(avcodec_alloc_context3(codec));
        Check(avcodec_parameters_to_context(decoder.get(), Stream().codecpar), "can't be decoded");
        decoder->thread_count = 2;
        Check(avcodec_open2(decoder.get(), codec, nullptr), "can't be decoded");
    }
    ~Film() { sws_freeContext(scaler); }
    Film(const Film&) = delete;

    bool HasStream() const { return index >= 0; }
    AVStream& Stream() const { return *context->streams[index]; }
    AVCodecContext& Codec() const { return *decoder; }
    // The file's duration is in microseconds: 12500000 is 12.5 s. An unknown one is negative and
    // gives 0.
    double Length() const { return context->duration > 0 ? static_cast<double>(context->duration) / AV_TIME_BASE : 0; }
    double FrameRate() const {
        const double rate = av_q2d(av_guess_frame_rate(context.get(), &Stream(), nullptr));
        // Never 0, so callers may divide by it.
        return rate > 0 && rate < 1000 ? rate : 25;
    }

    // Asks the decoder first and reads on only when it wants more, because one packet may give no
    // picture or several. At the end of the file an empty packet makes it hand out what it still
    // holds; after that it reports the end until Seek flushes it.
    bool Next() { // false at the end
        for (;;) {
            const int result = avcodec_receive_frame(decoder.get(), frame.get());
            if (result == 0)
                return true;
            if (result != AVERROR(EAGAIN))
                return false;
            av_packet_unref(packet.get());
            if (av_read_frame(context.get(), packet.get()) < 0)
                avcodec_send_packet(decoder.get(), nullptr); // lets go of the last pictures
            else if (packet->stream_index == index)
                avcodec_send_packet(decoder.get(), packet.get()); // a damaged piece costs a picture, no more
        }
    }
    const AVFrame& Current() const { return *frame; }
    // Counts from the start of the stream, in its own units: with a time base of 1/90000 and a
    // start of 9000, the timestamp 99000 is 1 s.
    double Time() const {
        const std::int64_t start = Stream().start_time == AV_NOPTS_VALUE ? 0 : Stream().start_time;
        return static_cast<double>(frame->best_effort_timestamp - start) * av_q2d(Stream().time_base);
    }

    void Seek(double time) {
        const std::int64_t start = Stream().start_time == AV_NOPTS_VALUE ? 0 : Stream().start_time;
        // Lands on a key picture at or before the time, since decoding can only begin there. Run
        // drops the pictures in between.
        av_seek_frame(context.get(), index, start + static_cast<std::int64_t>(time / av_q2d(Stream().time_base)),
                      AVSEEK_FLAG_BACKWARD);
        // Drops what was decoded from the old place and lets a decoder that had reached its end go
        // on.
        avcodec_flush_buffers(decoder.get());
    }

    void Draw(PixelImage& image, int width, int height) {
        // Keeps the scaler while the kind of picture stays the same. If the size changes midway,
        // pictures are still scaled to the one size that the caller asks for.
        scaler = sws_getCachedContext(scaler, frame->width, frame->height, static_cast<AVPixelFormat>(frame->format),
                                      width, height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
        if (!scaler)
            throw std::runtime_error("has pictures of an unknown kind");
        image.width = width;
        image.height = height;
        image.pixels.resize(static_cast<std::size_t>(width) * height * 4);
        std::uint8_t* rows[] = {image.pixels.data()};
        const int strides[] = {width * 4};
        sws_scale(scaler, frame->data, frame->linesize, 0, frame->height, rows, strides);
    }

private:
    OpenFile context;
    int index = -1;
    Decoder decoder;
    Packet packet{av_packet_alloc()};
    Frame frame{av_frame_alloc()};
    SwsContext* scaler = nullptr;
};

namespace {

// A film's whole sound: these films are short, and so it is played, paused and wound like any other.
template <class Film> std::shared_ptr<AudioClip> ReadSound(Film& film, const std::atomic<bool>& ending) {
    std::vector<float> samples;
    SwrContext* converter = nullptr;
    AVChannelLayout kind{}; // of the sound that the converter takes; joined clips may change it midway
    int format = AV_SAMPLE_FMT_NONE, rate = 0;
    // The length is tested before a piece is added, so the last one may go slightly beyond the
    // limit.
    while (!ending && film.Next() && samples.size() < longestSound * soundFrequency * 2) {
        const AVFrame& frame = film.Current();
        // True for the first piece, too, which creates the converter.
        if (format != frame.format || rate != frame.sample_rate ||
            av_channel_layout_compare(&kind, &frame.ch_layout) != 0) {
            av_channel_layout_copy(&kind, &frame.ch_layout);
            format = frame.format;
            rate = frame.sample_rate;
            AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
            if (swr_alloc_set_opts2(&converter, &stereo, AV_SAMPLE_FMT_FLT, soundFrequency, &kind,
                                    static_cast<AVSampleFormat>(format), rate, 0, nullptr) < 0 ||
                swr_init(converter) < 0)
                break;
        }
        const std::size_t before = samples.size();
        // An upper bound, in frames of two floats. If there is room for 960 and 941 come, 1920 new
        // floats shrink to 1882; a failed conversion adds none.
        const int room = swr_get_out_samples(converter, frame.nb_samples);
        samples.resize(before + static_cast<std::size_t>(room) * 2);
        // Taken after the resize, which may move the samples.
        auto* into = reinterpret_cast<std::uint8_t*>(samples.data() + before);
        const int written = swr_convert(converter, &into, room, const_cast<const std::uint8_t**>(frame.extended_data),
                                        frame.nb_samples);
        samples.resize(before + static_cast<std::size_t>(std::max(written, 0)) * 2);
    }
    swr_free(&converter);
    av_channel_layout_uninit(&kind);
    return samples.empty() ? nullptr : AudioClip::FromSamples("film", std::move(samples), 2, soundFrequency);
}

}

// The thread starts in the initialiser list and uses other members at once, so these must be
// declared before it.
VideoReader::VideoReader(std::string where)
    : address(std::move(where))
    , thread([this] {
        av_log_set_level(AV_LOG_FATAL);
        const auto run = [this] {
            try {
                Run();
            } catch (const std::exception&) {
                if (!ending) // who let go of it while it was opened isn't told of that
                    throw;
            }
        };
        if (!Guard("the film " + address, run))
            state = State::Broken;
    }) {}

VideoReader::~VideoReader() {
    {
        const std::lock_guard guard(lock);
        ending = true;
    }
    news.notify_one();
    thread.join();
}

// Sound, size, rate and length are set before the state leaves Opening, so whoever waits for that
// finds them complete.
void VideoReader::Run() {
    // This Film ends with the if, so the address is closed before it is opened again for the
    // pictures.
    if (Film audio(address, AVMEDIA_TYPE_AUDIO, ending); audio.HasStream())
        sound = ReadSound(audio, ending);

    Film film(address, AVMEDIA_TYPE_VIDEO, ending);
    if (!film.HasStream())
        throw std::runtime_error("has no pictures");
    width = film.Codec().width;
    height = film.Codec().height;
    // Tested before memory for any picture is taken.
    if (width < 1 || height < 1 || width > largestSide || height > largestSide)
        throw std::runtime_error("has pictures of an unreasonable size");
    frameRate = film.FrameRate();
    length = film.Length();

    double from = 0; // earlier pictures only lead up to the wanted one
    double seek = -1;
    while (WaitForRoom(seek)) {
        if (seek >= 0) {
            film.Seek(seek);
            // Half a picture of tolerance: a jump to 2 s at 25 a second gives 1.98, which drops
            // the picture at 1.96 and keeps the one at 2.00.
            from = std::exchange(seek, -1) - 0.5 / frameRate;
        }
        const bool more = film.Next();
        Picture picture;
        if (more && film.Time() >= from) {
            {
                // Only the spare image is fetched under the lock. Decoding and drawing go on
                // without it, so Take needn't wait for them.
                const std::lock_guard guard(lock);
                if (!spare.empty()) {
                    picture = std::move(spare.back());
                    spare.pop_back();
                }
            }
            film.Draw(picture.image, width, height);
            picture.time = film.Time();
        }
        const std::lock_guard guard(lock);
        finished = !more;
        // If a Seek came while this picture was decoded, it belongs to the old place and is
        // dropped.
        if (wantedStart < 0 && !picture.image.IsEmpty() && more && film.Time() >= from)
            ready.push_back(std::move(picture));
        // Ready means that the first picture waits already, or that there is none.
        if (state == State::Opening && (!ready.empty() || finished))
            state = State::Ready;
    }
}

bool VideoReader::WaitForRoom(double& seek) {
    std::unique_lock guard(lock);
    // Sleeps while the queue is full, and after the last picture until a Seek or the end. A seek
    // of -1 means that there is no wish.
    news.wait(guard, [this] { return ending || wantedStart >= 0 || (!finished && ready.size() < ahead); });
    seek = std::exchange(wantedStart, -1);
    return !ending;
}

bool VideoReader::Take(double time, Picture& picture) {
    bool taken = false;
    {
        const std::lock_guard guard(lock);
        // Takes all that are due and keeps the latest, so a slow game skips pictures: of 0.00,
        // 0.04 and 0.08, the time 0.05 gets 0.04, and 0.08 stays.
        while (!ready.empty() && ready.front().time <= time) {
            std::swap(picture, ready.front());
            // After the swap this is the caller's earlier image. It is kept for its memory, if it
            // has any.
            if (ready.front().image.pixels.capacity() > 0)
                spare.push_back(std::move(ready.front()));
            ready.pop_front();
            taken = true;
        }
    }
    if (taken)
        news.notify_one();
    return taken;
}

bool VideoReader::IsAheadOf(double time) {
    const std::lock_guard guard(lock);
    // Tells whether waiting could still bring a picture for this time. An empty queue is an answer
    // only when the film is finished, as otherwise the next picture may still be due.
    return state == State::Broken || (ready.empty() ? finished : ready.front().time > time);
}

bool VideoReader::IsAtEnd() {
    const std::lock_guard guard(lock);
    return finished && ready.empty();
}

void VideoReader::Seek(double time) {
    {
        const std::lock_guard guard(lock);
        // Never negative, since that means no wish. Of several calls before the thread looks, the
        // last one counts.
        wantedStart = std::max(time, 0.0);
        // Otherwise IsAtEnd would still speak of the old place now that the queue is empty.
        finished = false;
        for (Picture& old : ready)
            spare.push_back(std::move(old));
        ready.clear();
    }
    news.notify_one();
}

}
