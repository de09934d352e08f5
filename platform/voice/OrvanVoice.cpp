/*
 * Connects the scripts' voice manager to one VoiceEngine and carries a recording from the
 * microphone to its upload. Init detaches old handlers and starts a routine that prepares the
 * engine over some frames; ticks then poll the engine, which is when its events arrive. Stopping a
 * recording yields a file, its text event starts the upload, and the upload event stores the id
 * and calls the scripts. `_state` links these parts: polling waits for Inited, the routine waits
 * for the first poll, and cancelling needs Start.
 */
#include "platform/voice/OrvanVoice.h"

#include <cmath>

#include "core/SEntity.h"
#include "core/log/Logger.h"
#include "core/log/UtilLog.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilPath.h"
#include "engine/EngineTime.h"
#include "engine/device/Console.h"
#include "platform/GameSettings.h"

namespace Orvan {

ORVAN_DEFINE(OrvanVoice)

namespace {

std::string NameOf(VoiceCode code) {
    const std::string_view name = EnumName(code);
    return name.empty() ? ToText(static_cast<int>(code)) : std::string(name);
}

// The numbers decide: failures are 1 to 5, so NotRecording (3) is bad, while UploadSucc (12293)
// lies above JoinRoomSucc (8193) and is good. A new failure code must stay below 8193.
bool IsGood(VoiceCode code) {
    return code == VoiceCode::Success || static_cast<int>(code) >= static_cast<int>(VoiceCode::JoinRoomSucc);
}

// Ids come from other players' messages: none may lead out of the folder.
bool IsFileName(std::string_view id) {
    // The length 3 is given so that the zero character is refused too; without it the list would
    // end before that character. Two dots are refused anywhere, so "a..b" fails as well.
    return !id.empty() && id.find_first_of(std::string_view("/\\\0", 3)) == id.npos && !Contains(id, "..");
}

} // namespace

template <class... Args>
void OrvanVoice::CallScripts(const std::string& function, const Args&... args) const {
    // The table goes in as the first argument. A function that the table lacks is skipped without
    // a message.
    if (const ScriptFunction call = _luaVoiceMgr.GetFunction(function)) call(_luaVoiceMgr, args...);
}

void OrvanVoice::OnObjectEnabled() {
    if (_timer < 0) _timer = Gamer::Get<CompTimer>()->EveryFrame(1, {this, &OrvanVoice::OnTick});
}

void OrvanVoice::OnObjectDisabled() {
    if (GameSettings::IsStarter() && _timer > 0)
        Gamer::Get<CompTimer>()->RemoveFrame(std::exchange(_timer, -1));
}

void OrvanVoice::OnTick(const Value&) {
    if (!GameSettings::IsVoice) return UploadRecordedFile({}); // ends a recording, unsent: nobody else can
    if (_state == eVoiceState::None || !m_voiceengine) return;
    m_voiceengine->Poll();
    if (_state == eVoiceState::Inited) _setState(eVoiceState::AfterFirstPool);
}

void OrvanVoice::Init(const std::string& openID, const std::string& appID, const std::string& appKey,
                      const ScriptTable& luaVoiceMgr) {
    // An engine from an earlier call still has its handlers. They must go before _addCall adds
    // them again, or results would reach the scripts twice. State None also halts polling until
    // the routine is ready.
    _clear();
    _openID = openID;
    _appID = appID;
    _appKey = appKey;
    _luaVoiceMgr = luaVoiceMgr;
    StopAllRoutines();
    StartRoutine(_startInit());
    // The routine still has frames to wait for, so this callback doesn't mean that mode, volume
    // and length limit are set.
    CallScripts("InitCallback", openID, appID, appKey);
}

Routine OrvanVoice::_startInit() {
    Logger::LogInfo("_startInit");
    if (!m_voiceengine) m_voiceengine = std::make_unique<VoiceEngine>();
    FilePath = UtilPath::PersistentDataPath();
    LogErrorCode("SetAppInfo", m_voiceengine->SetAppInfo(_appID, _appKey, _openID));
    LogErrorCode("Init", m_voiceengine->Init());
    co_await NextFrame();

    // No wait lies between this state and _addCall, so the first poll finds the handlers in place.
    _setState(eVoiceState::Inited);
    m_voiceengine->EnableLog(false);
    m_voiceengine->EnableBluetoothSCO(true);
    _addCall();
    co_await NextFrame();

    // The first tick that polls moves the state on and so ends this loop. While voice is off no
    // tick does, and the routine keeps waiting.
    while (_state == eVoiceState::Inited) { // a recording may have begun meanwhile
        Logger::LogInfo("while _state != eState.AfterFirstPool");
        co_await NextFrame();
    }
    Logger::LogInfo("SetMode");
    LogErrorCode("SetMode", m_voiceengine->SetMode(VoiceMode::RealTimeText));
    Logger::LogInfo("SetSpeakerVolume");
    SetSpeakerVolume(volume);
    LogErrorCode("ApplyMessageKey", m_voiceengine->ApplyMessageKey(MaxMessageLen));
}

void OrvanVoice::_addCall() {
    VoiceEngine& engine = *m_voiceengine;
    engine.onUpload += [this](VoiceCode, const std::string& path, const std::string& fileID) {
        _dictID2Path[fileID] = path;
        CallScripts("UploadCallback", path, fileID);
    };
    engine.onDownload += [this](VoiceCode, const std::string& path, const std::string& fileID) {
        CallScripts("DownloadCallback", path, fileID);
    };
    engine.onPlay += [this](VoiceCode, const std::string& path) { CallScripts("PlayCallback", path); };
    engine.onSpeechToText += [this](VoiceCode, const std::string& fileID, const std::string& text) {
        Console::Info("SpeechToTextCallBack: " + fileID + ", result: " + text);
        CallScripts("SpeechToTextCallback", fileID, text);
    };
    engine.onRealTimeText += [this](VoiceCode, int, const std::string& text, const std::string& path) {
        if (!isNeedSend) return;
        Console::Info("SpeechToTextCallBackRTTS: " + path + ", result: " + text);
        // Stored before the upload, because VoiceToChianese needs it as soon as UploadCallback has
        // given the scripts the id.
        _dictPath2Text[path] = text;
        _uploadFile(path);
    };
}

void OrvanVoice::_clear() {
    if (m_voiceengine) {
        m_voiceengine->onUpload.Clear();
        m_voiceengine->onDownload.Clear();
        m_voiceengine->onPlay.Clear();
        m_voiceengine->onSpeechToText.Clear();
        m_voiceengine->onRealTimeText.Clear();
    }
    _setState(eVoiceState::None);
}

void OrvanVoice::_setState(eVoiceState state) {
    if (state != _state) UtilLog::LogInfo(fmt::format("{}, set to:{}", EnumName(_state), EnumName(state)));
    _state = state;
}

// With FilePath "/data", player "42" and name "7" the result is "/data/42/7.mp3".
std::string OrvanVoice::PathOf(const std::string& name) const {
    if (!IsFileName(_openID) || !IsFileName(name)) return {};
    const std::string folder = FilePath + "/" + _openID;
    UtilFile::CheckDirExists(folder);
    return folder + "/" + name + ".mp3";
}

std::string OrvanVoice::StartRecording() {
    const std::string path = PathOf(ToText(EngineTime::LocalTicks()));
    if (!m_voiceengine || path.empty()) return {};
    LogErrorCode("StartRecording", m_voiceengine->StartRecording(path));
    _state = eVoiceState::Start;
    isNeedSend = true;
    return path;
}

void OrvanVoice::StopRecording(const std::string&) {
    if (!m_voiceengine) return;
    LogErrorCode("StopRecording", m_voiceengine->StopRecording());
    // `isNeedSend` is left as it is, so after a plain stop the text event leads to the upload.
    _state = eVoiceState::Stop;
}

void OrvanVoice::UploadRecordedFile(const std::string& path) {
    // A recording that is already stopped keeps its flag, so a late call doesn't hold back its
    // upload.
    if (_state != eVoiceState::Start) return;
    isNeedSend = false;
    StopRecording(path);
}

void OrvanVoice::_uploadFile(const std::string& path) {
    LogErrorCode("UploadRecordedFile", m_voiceengine->UploadRecordedFile(path, UpLoadWaitTime));
}

std::string OrvanVoice::DownloadRecordedFile(const std::string& fileID) {
    const std::string path = PathOf(fileID);
    if (!m_voiceengine || path.empty()) return {};
    LogErrorCode("DownloadRecordedFile", m_voiceengine->DownloadRecordedFile(fileID, path, DownLoadWaitTime));
    return path;
}

std::string OrvanVoice::OwnFile(const std::string& path) const {
    // For the root "/data" the file "/data/42/7.mp3" passes, "/database/7.mp3" fails at the slash
    // and "/data/../7.mp3" at the dots. Dots in the root itself don't matter, as the search begins
    // after it.
    return path.starts_with(FilePath + "/") && !Contains(path.substr(FilePath.size()), "..") ? path : "";
}

void OrvanVoice::PlayRecordedFile(const std::string& path) {
    if (m_voiceengine) LogErrorCode("PlayRecordedFile", m_voiceengine->PlayRecordedFile(OwnFile(path)));
}

void OrvanVoice::StopPlay() {
    if (m_voiceengine) m_voiceengine->StopPlayFile();
}

// Answers at once from the two maps, id to path and path to text, without asking the engine. An
// unknown id logs both errors, and the scripts get an empty text.
void OrvanVoice::VoiceToChianese(const std::string& fileID) {
    const auto path = _dictID2Path.find(fileID);
    if (path == _dictID2Path.end()) Console::Error("path is null");
    const auto found = path == _dictID2Path.end() ? _dictPath2Text.end() : _dictPath2Text.find(path->second);
    if (found == _dictPath2Text.end()) Console::Error("txt is null");
    const std::string text = found == _dictPath2Text.end() ? "" : found->second;
    Console::Info("VoiceToChianese:" + text);
    CallScripts("SpeechToTextCallback", fileID, text);
}

int OrvanVoice::GetFileSecond(const std::string& path) {
    if (!m_voiceengine) return 0;
    int bytes = 0;
    float seconds = 0;
    const VoiceCode code = m_voiceengine->GetFileParam(OwnFile(path), bytes, seconds);
    if (code != VoiceCode::Success) Logger::LogError("GetFileSecond is Error! ErrorCode:" + NameOf(code));
    return static_cast<int>(std::floor(seconds));
}

float OrvanVoice::GetVolumnPercent() const {
    // A speaker volume of 0 would divide by zero. The result can exceed 1: level 900 at volume 600
    // gives 1.5.
    if (!m_voiceengine || m_voiceengine->GetSpeakerLevel() == 0) return 0;
    return static_cast<float>(m_voiceengine->GetMicLevel()) /
           static_cast<float>(m_voiceengine->GetSpeakerLevel());
}

void OrvanVoice::SetVolume(int value) {
    // Kept for _startInit, which applies it once the engine is ready. A value given to
    // SetSpeakerVolume alone is lost at the next Init.
    volume = value;
    SetSpeakerVolume(value);
}

void OrvanVoice::SetSpeakerVolume(int value) {
    if (!m_voiceengine) return Logger::LogError("m_voiceengine is null!");
    m_voiceengine->SetSpeakerVolume(value);
}

void OrvanVoice::LogErrorCode(const std::string& prefix, VoiceCode code) {
    const std::string text = prefix + ", " + NameOf(code);
    if (IsGood(code)) {
        Console::Info("Voice is Succ: " + text);
    } else {
        CallScripts("OnVoiceError", text);
    }
}

} // namespace Orvan
