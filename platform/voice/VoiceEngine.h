#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "base/Enum.h"
#include "base/Event.h"

namespace Orvan {

// Results of the voice service. The first eight are good.
ORVAN_ENUM(VoiceCode, Success = 0, JoinRoomSucc = 8193, QuitRoomSucc = 8198, ApplyKeySucc = 12289,
           UploadSucc = 12293, DownloadSucc = 12295, PlayFileSucc = 12297, SpeechToTextSucc = 16385,
           NotInited = 1, NoMicrophone = 2, NotRecording = 3, NoFile = 4, CannotWrite = 5)

enum class VoiceMode { Messages, RealTimeText }; // the second one gives each recording's text by itself

// Stands in for a voice service: records and plays files of this device, and keeps what is "uploaded" in the
// device's folder, so that nobody else hears it. It understands no speech: all texts are empty.
class VoiceEngine {
public:
    // Raised by `Poll`.
    Event<VoiceCode> onApplyMessageKey;
    Event<VoiceCode, const std::string& /*path*/, const std::string& /*fileID*/> onUpload, onDownload;
    Event<VoiceCode, const std::string& /*path*/> onPlay;
    Event<VoiceCode, const std::string& /*fileID*/, const std::string& /*text*/> onSpeechToText;
    Event<VoiceCode, int /*error*/, const std::string& /*text*/, const std::string& /*path*/> onRealTimeText;

    VoiceCode SetAppInfo(const std::string& appID, const std::string& appKey, const std::string& openID);
    VoiceCode Init();
    void Poll(); // every frame
    VoiceCode SetMode(VoiceMode mode);
    VoiceCode ApplyMessageKey(int maxLength); // milliseconds of a recording

    VoiceCode StartRecording(const std::string& path);
    VoiceCode StopRecording();
    // Time-outs are milliseconds; a local folder needs none.
    VoiceCode UploadRecordedFile(const std::string& path, int timeout);
    VoiceCode DownloadRecordedFile(const std::string& fileID, const std::string& path, int timeout);
    VoiceCode PlayRecordedFile(const std::string& path);
    VoiceCode StopPlayFile();
    VoiceCode GetFileParam(const std::string& path, int& bytes, float& seconds) const;

    void SetSpeakerVolume(int volume) { mVolume = volume; } // 0 to 1000
    int GetSpeakerLevel() const { return mVolume; }
    int GetMicLevel() const { return mMicLevel; } // likewise; 0 while it does not record
    void EnableLog(bool) {}                       // it has none
    void EnableBluetoothSCO(bool) {}              // the computer chooses the microphone

private:
    void Hear();

    std::deque<std::function<void()>> mNews; // for the next `Poll`
    bool mIsInited = false;
    VoiceMode mMode = VoiceMode::Messages;
    std::size_t mMaxSamples = 0;
    int mVolume = 0, mMicLevel = 0;
    std::string mRecording; // the file; empty: it does not record
    std::vector<std::int16_t> mSamples;
    std::string mPlaying; // likewise
    double mPlayEnd = 0;
};

} // namespace Orvan
