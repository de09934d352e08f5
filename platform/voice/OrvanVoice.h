#pragma once

#include <map>
#include <memory>

#include "core/MonoSingleton.h"
#include "platform/voice/VoiceEngine.h"

namespace Orvan {

ORVAN_ENUM(eVoiceState, None, Inited, AfterFirstPool, Start, Stop)

// Voice messages of the chat. Every result goes to a table of the scripts, their voice manager. A recording
// is uploaded as soon as its text is known.
class OrvanVoice : public SingletonBehaviour<OrvanVoice> {
    ORVAN_TYPE(OrvanVoice, SBehaviour)

public:
    static constexpr int MaxMessageLen = 60000;                            // milliseconds
    static constexpr int UpLoadWaitTime = 10000, DownLoadWaitTime = 10000; // likewise

    // Can be called again at any time.
    void Init(const std::string& openID, const std::string& appID, const std::string& appKey,
              const ScriptTable& luaVoiceMgr);

    // Both give the file, which is there later; empty when the player's or the file's id is not fit for a
    // path.
    std::string StartRecording();
    std::string DownloadRecordedFile(const std::string& fileID);

    void StopRecording(const std::string& path);      // the path has no effect
    void UploadRecordedFile(const std::string& path); // stops a recording that is not to be uploaded
    void PlayRecordedFile(const std::string& path);
    void StopPlay();
    void VoiceToChianese(const std::string& fileID); // only for files that this device has uploaded
    int GetFileSecond(const std::string& path);
    float GetVolumnPercent() const; // the microphone's level as a part of the speaker's

    int Volume() const { return volume; }
    void SetVolume(int value);
    void SetSpeakerVolume(int value);

protected:
    void InitMono() override { SingletonOf::InitMono(); }
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;

private:
    Routine _startInit();
    void _addCall();
    void _clear();
    void _setState(eVoiceState state);
    void OnTick(const Value&);
    std::string PathOf(const std::string& name) const; // in the player's folder, which is made; or empty
    std::string OwnFile(const std::string& path) const; // empty for a file outside the client's folder
    void _uploadFile(const std::string& path);
    void LogErrorCode(const std::string& prefix, VoiceCode code);
    template <class... Args> void CallScripts(const std::string& function, const Args&... args) const;

    std::string _appID, _appKey, _openID;
    ScriptTable _luaVoiceMgr;
    std::map<std::string, std::string> _dictID2Path, _dictPath2Text; // of what has been uploaded
    int volume = 600;
    std::string FilePath;
    int _timer = -1;
    std::unique_ptr<VoiceEngine> m_voiceengine;
    bool isNeedSend = false; // the recording, when its text has come
    eVoiceState _state = eVoiceState::None;
};

} // namespace Orvan
