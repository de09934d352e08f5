#pragma once

#include <memory>
#include <optional>

#include "core/MonoSingleton.h"
#include "engine/scene/AudioSource.h"
#include "io/assets/Resource.h"

namespace Orvan {

enum class EAudioType { Null, Add, IsReplace }; // only `Add` lets a file play several times at once

// A sound that plays, or a track of music.
struct AudioItem {
    int Id = 0;       // the play id
    int ConfigId = 0; // row of a track in the audio table
    std::string Path;
    int Priority = 0;
    Ref<Resource> Res; // held until the end
    Ref<AudioSource> Source;
    double EndTime = 0;             // of a sound, on the clock that sounds play by: the real one
    std::function<void()> Callback; // then
};

// Plays the game's sounds by their rows in the audio table, and one track of music, which fades into the
// next. A sound stops those of lower priority and is refused while one of higher priority plays; 0 stands
// apart.
class AudioMgr : public SingletonBehaviour<AudioMgr> {
    ORVAN_TYPE(AudioMgr, SBehaviour)

public:
    static constexpr float BG_FADE_DURATION = 2; // seconds
    static constexpr float PLAY_TIME_OFFSET = 1; // seconds from a sound's end to its callback

    using AudioCallBack = std::function<void(const Value& data)>;

    bool IsCloseSound = false; // sounds are switched off
    bool IsCloseBg = false;    // music is

    // Sounds. Those who start one get its play id; -1 when it is refused. With `isCheck` the switch counts.
    // The callback comes once, and only for a sound that plays to its end.
    virtual int PlayAudio(int id) { return _playAudio(id, true); }
    int _playAudio(int id, bool isCheck, std::function<void()> callback = {});
    int PlayAudioWithCallback(int id, const ScriptFunction& callback, bool isCheck);
    int PlayAudioWithCallback(int id, const AudioCallBack& callback, bool isCheck);
    int PlaySound(const std::string& path, EAudioType type, int priority, bool isCheckClose,
                  std::function<void()> callback = {});
    virtual void PlayBySpriteName(const std::string& name); // nothing for a sprite without a sound
    void CloseByAutoID(int id) { DestoryItem(id); }         // by the play id; it may still be loading
    void FadeByAutoID(int id);                              // likewise
    void CloseAudioId(int id);                              // by the number of the file
    void CloseSound() { IsCloseSound = true; }              // what plays goes on
    void OpenSound() { IsCloseSound = false; }

    // Music
    void PlayBgById(int id, bool isClearStack);
    void PlayPrevAudio(); // the track below the current one on the stack
    void PlayPrevBg();    // the one that faded out last
    void ClearBgStack() { mBgIdStack.clear(); }
    void CloseBgAudio(); // fades out
    void CloseBg();
    void OpenBg();
    void SetBgVolume(float volume);       // of the current track
    void SetFadeInSeconds(float seconds); // raises the current track to its row's volume
    void BgFadeRecoverLogic();            // one frame of that

protected:
    void InitMono() override;

private:
    // A sound on its way. It ends with its load, also with one that fails.
    struct Request {
        int id;
        std::string path;
        int priority;
        bool isCheckClose;
        std::function<void()> callback;
        bool isFading = false;
        bool isOver = false;
    };

    void OnLoaded(Request& request, Resource& res);
    void EndSounds(); // those that have played to their end
    void OnFrameLogic(const Value&);

    bool CheckPlayByPriority(int priority) const;
    void CloseAudioByPriority(int priority);
    bool IsBusy(const std::string& path) const; // loading or playing
    std::shared_ptr<Request> FindRequest(int id) const;
    std::optional<AudioItem> CreateItem(Resource& res, int id, int priority);
    void DestoryItem(int id);
    static void Release(const AudioItem& item);

    void PlayBg(const std::string& path, int priority, int configId, float volume);
    bool IsBgAlready(const std::string& path, int configId); // then it goes on the stack once more
    void ChangeBg(AudioItem item);
    void ClosePrevBg();

    int mAutoId = 1;
    SlotMap<int, AudioItem> mSounds;
    std::vector<std::weak_ptr<Request>> mLoading;
    std::vector<int> _listFadeOut; // play ids

    std::optional<AudioItem> Bg, PrevBg; // the current track, and the one that fades out
    std::vector<int> mBgIdStack;         // rows, the newest last
    std::string mCurBgPath;              // asked for last
    int mCurrentBgId = 0, mprevBgId = 0;
    double BgFadeOutStartTime = 0;
    float BgFadeOutStartVolume = 0;
    float FadeInSeconds = 0, FadeInSecondsTemp = 0; // a rise's length, and what is left of it
};

} // namespace Orvan
