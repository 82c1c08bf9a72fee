/*
 * Plays the sources of a world through OpenAL. Play leads to Start, which opens a device if one
 * can be had, gives the source a voice and lists it in `playing_`; Update then advances the voices
 * with the frames and drops those that have ended. Speakers arrive through a future that is
 * polled, and until then voices run unheard. Without speakers, a loopback device fills `heard_` if
 * somebody listens.
 */
#include "engine/audio/output.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/alc.h>
#include <AL/alext.h>

#include "engine/audio/voice.h"
#include "engine/base/log.h"

namespace engine::audio {

Output::Output(scene::World& world) : world_(world) {
    subscriptions_ += world.On(scene::Phase::Animate).Subscribe([this](const FrameTime& step) { Update(step.real); });
    subscriptions_ += world.FocusChanged.Subscribe([this](bool) { PauseWithTheFrames(); });
    subscriptions_ += world.PauseChanged.Subscribe([this](bool) { PauseWithTheFrames(); });
}

// A sound server that is stuck can take half a minute to answer. Only the very end of the program waits for that.
struct UnwantedSpeakers {
    std::vector<std::future<ALCdevice*>> coming;
    ~UnwantedSpeakers() {
        for (auto& speakers : coming)
            if (ALCdevice* const device = speakers.get()) alcCloseDevice(device);
    }
};

Output::~Output() {
    // The future of std::async waits in its destructor for the thread to end. Moved into this
    // static object, it does so when the program exits and not here.
    static UnwantedSpeakers unwanted;
    if (speakers_.valid()) unwanted.coming.push_back(std::move(speakers_));
    Close();
}

void Output::Close() {
    if (context_) {
        // The order matters: a context is released before it is destroyed, and destroyed before
        // its device is closed.
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(std::exchange(context_, nullptr));
    }
    if (device_) alcCloseDevice(std::exchange(device_, nullptr));
    has_speakers_ = false;
}

bool HasSoundCard() {
    std::error_code ignored;
    return std::filesystem::exists("/dev/snd", ignored);
}

// A sound server may take its time to answer, and the game has other things to start meanwhile.
void Output::UseSpeakers() {
    // The future stays valid until Open takes its result, so a second request meanwhile starts no
    // second thread.
    if (!device_ && !speakers_.valid()) speakers_ = std::async(std::launch::async, alcOpenDevice, nullptr);
}

// A sound server may end, and a card be pulled out. The next one can take a while to come.
void Output::ReplaceLostSpeakers(float seconds) {
    constexpr float seconds_between_tries = 5;
    ALCint are_connected = 1;
    if (has_speakers_) alcGetIntegerv(device_, ALC_CONNECTED, 1, &are_connected);
    if (!are_connected) {
        // Voices of the lost device give way to unheard ones before Close destroys the context.
        for (const Ref<Source>& source : playing_)
            if (source && source->voice_) source->voice_ = std::make_unique<Voice>(source->clip_, Voice::Heard::No);
        Close();
        are_lost_ = true;
        // Lets the first try pass the check below in this same call; later ones are 5 seconds
        // apart.
        seconds_to_next_try_ = 0;
    }
    if (!are_lost_ || (seconds_to_next_try_ -= seconds) > 0) return;
    seconds_to_next_try_ = seconds_between_tries;
    UseSpeakers();
}

bool Output::AreSpeakersComing() const {
    // Waiting for zero seconds only asks whether the result is there.
    return speakers_.valid() && speakers_.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
}

void Output::Open() {
    if (device_ || AreSpeakersComing()) return;
    if (speakers_.valid()) {
        device_ = speakers_.get();
        has_speakers_ = device_ != nullptr;
        // Tries that fail while lost speakers are being replaced are not logged, or there would be
        // a line every few seconds.
        if (!has_speakers_ && !are_lost_) (HasSoundCard() ? LogWarning : Log)("audio.Output", "there are no speakers");
        are_lost_ &= !has_speakers_;
    }
    if (!device_ && is_listened_to_) device_ = alcLoopbackOpenDeviceSOFT(nullptr);
    if (!device_) return;
    // Speakers have a format of their own, and take the list from the limiter on.
    const ALCint mixed_here[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT,
                                 ALC_FLOAT_SOFT,           ALC_FREQUENCY,   rate,
                                 ALC_OUTPUT_LIMITER_SOFT,  ALC_TRUE,        0};
    constexpr std::size_t limiter = 6;
    // Adding 6 skips three pairs, which leaves speakers the limiter and the closing 0.
    context_ = alcCreateContext(device_, has_speakers_ ? mixed_here + limiter : mixed_here);
    alcMakeContextCurrent(context_);
    alListenerf(AL_GAIN, gain);
    alDistanceModel(AL_LINEAR_DISTANCE_CLAMPED);
}

void Output::Start(Source& source) {
    Open();
    source.voice_ = std::make_unique<Voice>(source.clip_, context_ ? Voice::Heard::Yes : Voice::Heard::No);
    // Zero seconds: passes on the present positions without moving time on.
    source.voice_->Update(source, listener_ ? listener_->GetObject().Position() : Vector3(), 0);
    // A source that is played again gets a new voice but no second entry, which would advance it
    // twice a frame.
    if (std::ranges::count(playing_, Ref(source)) == 0) playing_.push_back(source);
}

void Output::Update(float seconds) {
    heard_.clear();
    if (playing_.empty()) return;
    ReplaceLostSpeakers(seconds);
    // True once for each attempt, as the first Start takes the result out of the future. Voices
    // that ran unheard are made anew and begin again.
    if (speakers_.valid() && !AreSpeakersComing())
        for (const Ref<Source>& unheard : std::vector(playing_))
            if (unheard && unheard->voice_) Start(*unheard);
    const Vector3 listener = listener_ ? listener_->GetObject().Position() : Vector3();
    for (const Ref<Source>& source : playing_)
        if (source && source->voice_ && !source->voice_->Update(*source, listener, seconds)) source->voice_ = nullptr;
    std::erase_if(playing_, [](const Ref<Source>& source) { return !source || !source->voice_; });

    if (has_speakers_ || !context_) return;
    // A frame of 1/64 second is 689.0625 sample frames: 689 are rendered and 0.0625 is carried
    // over, so that the sound doesn't fall behind.
    owed_frames_ += seconds * rate;
    const int frames = int(owed_frames_);
    owed_frames_ -= float(frames);
    heard_.resize(std::size_t(frames) * 2);
    alcRenderSamplesSOFT(device_, heard_.data(), frames);
}

void Output::PauseWithTheFrames() {
    heard_.clear();
    // A loopback device needs no pausing: it renders only when Update asks.
    if (!has_speakers_) return;
    if ((world_.HasFocus() && !world_.IsPaused()) || world_.runs_without_focus)
        alcDeviceResumeSOFT(device_);
    else
        alcDevicePauseSOFT(device_);
}

// Defined here, where Voice is a complete type, as unique_ptr needs to destroy one.
Source::Source() = default;
Source::~Source() = default;

void Source::SetClip(std::shared_ptr<Clip> clip) {
    // The voice was made for the old clip, so it goes first.
    Stop();
    clip_ = std::move(clip);
}

void Source::Play() {
    // Length also reads a clip whose reading was put off; one that can't be read has length 0 and
    // is not started.
    if (clip_ && clip_->Length() > 0 && IsActiveAndEnabled()) GetWorld().Part<Output>().Start(*this);
}
// The entry in `playing_` stays until the next Update removes it.
void Source::Stop() { voice_ = nullptr; }
void Source::OnEnable() {
    if (plays_when_enabled) Play();
}

// The listener enabled last is the one that counts.
void Listener::OnEnable() { GetWorld().Part<Output>().listener_ = *this; }

} // namespace engine::audio
