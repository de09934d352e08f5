/*
 * Records microphone samples into files, plays files back, and keeps uploads as copies in a
 * folder. Calls do their work at once, but the events they cause go into `mNews` until Poll raises
 * them; Poll also collects samples and notices when playing is over. The owner calls Init, then
 * ApplyMessageKey to lift the recording limit from zero, and keeps polling. `mRecording` and
 * `mPlaying` hold a path while that work runs and are empty otherwise.
 */
#include "platform/voice/VoiceEngine.h"

#include <algorithm>

#include "core/log/Logger.h"
#include "core/util/MD5Util.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilPath.h"
#include "engine/EngineTime.h"
#include "engine/device/Microphone.h"
#include "engine/device/SoundOutput.h"

namespace Orvan {
namespace {

// Files are WAV, whatever their names say: a head, then the samples.
struct WavHead {
    char riff[4] = {'R', 'I', 'F', 'F'};
    std::uint32_t rest = 0;
    char format[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
    std::uint32_t formatSize = 16;
    std::uint16_t kind = 1, channels = 1;
    std::uint32_t rate = SoundOutput::Rate, bytesPerSecond = SoundOutput::Rate * 2;
    std::uint16_t bytesPerSample = 2, bits = 16;
    char data[4] = {'d', 'a', 't', 'a'};
    std::uint32_t size = 0;
};

// The struct is copied to the file as it lies in memory, so padding would shift the samples that
// ReadSound expects after 44 bytes.
static_assert(sizeof(WavHead) == 44);

std::string ServicePath(const std::string& fileID) {
    return UtilPath::PersistentDataPath() + "/VoiceService/" + fileID;
}

void WriteSound(const std::string& path, const std::vector<std::int16_t>& samples) {
    WavHead head;
    head.size = static_cast<std::uint32_t>(samples.size() * sizeof(std::int16_t));
    // The count starts after this field, 8 bytes into the file: 3 samples give size 6 and rest 6 +
    // 44 - 8 = 42.
    head.rest = head.size + sizeof(head) - 8;
    Bytes file(sizeof(head) + head.size);
    std::memcpy(file.data(), &head, sizeof(head));
    if (!samples.empty()) std::memcpy(file.data() + sizeof(head), samples.data(), head.size);
    UtilFile::WriteFileContent(path, file);
}

// Empty for what is no recording.
std::vector<std::int16_t> ReadSound(const std::string& path) {
    if (!UtilFile::IsExistFile(path)) return {};
    const Bytes file = UtilFile::ReadFileContent(path);
    // Nothing else of the head is looked at: rate and channels are taken to be those that
    // WriteSound writes.
    if (file.size() < sizeof(WavHead) || !AsText(file).starts_with("RIFF")) return {};
    // A last odd byte is dropped: 49 bytes give (49 - 44) / 2 = 2 samples.
    std::vector<std::int16_t> samples((file.size() - sizeof(WavHead)) / sizeof(std::int16_t));
    if (!samples.empty())
        std::memcpy(samples.data(), file.data() + sizeof(WavHead), samples.size() * sizeof(std::int16_t));
    return samples;
}

float SecondsOf(std::size_t samples) {
    return static_cast<float>(samples) / SoundOutput::Rate;
}

// Whether the file has been copied, or written by `write`.
template <class Write> VoiceCode Try(Write&& write) {
    try {
        write();
        return VoiceCode::Success;
    } catch (const std::exception& failure) {
        Logger::LogError("voice: " + std::string(failure.what()));
        return VoiceCode::CannotWrite;
    }
}

} // namespace

VoiceCode VoiceEngine::SetAppInfo(const std::string&, const std::string&, const std::string&) {
    return VoiceCode::Success; // there is nobody to show them to
}

VoiceCode VoiceEngine::Init() {
    mIsInited = true;
    return VoiceCode::Success;
}

VoiceCode VoiceEngine::SetMode(VoiceMode mode) {
    mMode = mode;
    return mIsInited ? VoiceCode::Success : VoiceCode::NotInited;
}

VoiceCode VoiceEngine::ApplyMessageKey(int maxLength) {
    // Multiplying before dividing keeps parts of a second: 1500 milliseconds are one and a half
    // times Rate. A negative length becomes 0 rather than a huge unsigned number.
    mMaxSamples = static_cast<std::size_t>(std::max(maxLength, 0)) * SoundOutput::Rate / 1000;
    mNews.push_back([this] { onApplyMessageKey(VoiceCode::ApplyKeySucc); });
    return VoiceCode::Success;
}

void VoiceEngine::Poll() {
    if (!mRecording.empty()) Hear();
    if (!mPlaying.empty() && EngineTime::UnscaledTime() >= mPlayEnd)
        mNews.push_back(
            [this, path = std::exchange(mPlaying, "")] { onPlay(VoiceCode::PlayFileSucc, path); });
    // When a handler throws, the rest waits for the next call.
    for (std::size_t count = mNews.size(); count > 0; --count) {
        // The count was taken before the loop, so what a handler adds waits for the next Poll. An
        // upload begun by a text event is thus told one call later.
        const auto tell = std::move(mNews.front());
        mNews.pop_front();
        tell();
    }
}

void VoiceEngine::Hear() {
    const std::vector<std::int16_t> heard = Microphone::take();
    int peak = 0;
    for (const int sample : heard)
        peak = std::max(peak, std::abs(sample));
    // The peak of the newest samples in thousandths: 16384 gives 500. An empty batch leaves the
    // last level standing.
    if (!heard.empty()) mMicLevel = peak * 1000 / 32768;
    mSamples.insert(mSamples.end(), heard.begin(), heard.end());
    mSamples.resize(std::min(mSamples.size(), mMaxSamples));
}

VoiceCode VoiceEngine::StartRecording(const std::string& path) {
    if (!mIsInited) return VoiceCode::NotInited;
    if (!Microphone::start || !Microphone::start()) return VoiceCode::NoMicrophone;
    // Set after the microphone has started, because a path here makes Poll call Hear.
    mRecording = path;
    mSamples.clear();
    return VoiceCode::Success;
}

VoiceCode VoiceEngine::StopRecording() {
    if (mRecording.empty()) return VoiceCode::NotRecording;
    // Fetches what has come in since the last Poll, before the microphone stops.
    Hear();
    Microphone::stop();
    mMicLevel = 0;
    const std::string path = std::exchange(mRecording, "");
    const VoiceCode result = Try([&] { WriteSound(path, mSamples); });
    if (result == VoiceCode::Success && mMode == VoiceMode::RealTimeText)
        mNews.push_back([this, path] { onRealTimeText(VoiceCode::SpeechToTextSucc, 0, "", path); });
    return result;
}

VoiceCode VoiceEngine::UploadRecordedFile(const std::string& path, int) {
    if (!UtilFile::IsExistFile(path)) return VoiceCode::NoFile;
    // The id comes from the content, so uploading equal recordings gives the same id and the same
    // stored file.
    const std::string fileID = MD5Util::GetFileMD5(path).value();
    const VoiceCode result =
        Try([&] { UtilFile::WriteFileContent(ServicePath(fileID), UtilFile::ReadFileContent(path)); });
    if (result == VoiceCode::Success)
        mNews.push_back([this, path, fileID] { onUpload(VoiceCode::UploadSucc, path, fileID); });
    return result;
}

VoiceCode VoiceEngine::DownloadRecordedFile(const std::string& fileID, const std::string& path, int) {
    const std::string source = ServicePath(fileID);
    VoiceCode result = VoiceCode::NoFile;
    if (UtilFile::IsExistFile(source))
        result = Try([&] { UtilFile::WriteFileContent(path, UtilFile::ReadFileContent(source)); });
    // A failed copy is told here with its code, while the call itself returns Success. The lambda
    // holds copies, as it runs after this method has returned.
    mNews.push_back([=, this] {
        onDownload(result == VoiceCode::Success ? VoiceCode::DownloadSucc : result, path, fileID);
    });
    return VoiceCode::Success;
}

VoiceCode VoiceEngine::PlayRecordedFile(const std::string& path) {
    const std::vector<std::int16_t> samples = ReadSound(path);
    // This check precedes StopPlayFile, so a file without samples leaves the current one playing.
    if (samples.empty()) return VoiceCode::NoFile;
    StopPlayFile();
    std::vector<std::int16_t> both; // ears
    both.reserve(samples.size() * 2);
    for (const int sample : samples)
        both.insert(both.end(), 2, static_cast<std::int16_t>(sample * std::clamp(mVolume, 0, 1000) / 1000));
    if (SoundOutput::play) SoundOutput::play(both);
    mPlaying = path;
    // Taken from the one-channel samples; `both` has twice as many and would double the time. Poll
    // finds the end by this clock, even without a sound output.
    mPlayEnd = EngineTime::UnscaledTime() + static_cast<double>(SecondsOf(samples.size()));
    return VoiceCode::Success;
}

VoiceCode VoiceEngine::StopPlayFile() {
    // With `mPlaying` emptied, Poll raises no onPlay for a file that was stopped.
    if (!std::exchange(mPlaying, "").empty() && SoundOutput::clear) SoundOutput::clear();
    return VoiceCode::Success;
}

VoiceCode VoiceEngine::GetFileParam(const std::string& path, int& bytes, float& seconds) const {
    const std::vector<std::int16_t> samples = ReadSound(path);
    bytes = static_cast<int>(samples.size() * sizeof(std::int16_t));
    seconds = SecondsOf(samples.size());
    return samples.empty() ? VoiceCode::NoFile : VoiceCode::Success;
}

} // namespace Orvan
