/*
 * Turns rows of the audio table into playing sounds and one looping music track. A sound gets its
 * id at once, while its file loads; then the clip gets an audio source and an end time, and the
 * pass made each frame ends it and runs its callback. Sounds and tracks draw their ids from one
 * counter, so no id means two things. Music has a slot for the current track and one for the track
 * that fades out, with a stack of rows for the way back.
 */
#include "platform/audio/AudioMgr.h"

#include <algorithm>

#include "base/Text.h"
#include "core/SEntity.h"
#include "core/log/Guard.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"
#include "engine/EngineTime.h"
#include "io/assets/GameMgr.h"

namespace Orvan {

ORVAN_DEFINE(AudioMgr)

namespace {

// Taken off once a frame, however long the frame is: a sound at volume 1 is gone after about 90
// frames, 1.5 seconds at 60 frames a second.
constexpr float _audioFadeOutValuePerFrame = 1.0f / 90;

std::string PathOf(int file) {
    return Format("Audio/{0}.ogg", file);
}

// Null, with a line in the log, when there is no such row.
const Config::ConfigItemCfgAudio* FindRow(int id) {
    const auto* row = Config::ConfigMgr::GetAudioConfig().GetItemNoCheck(id);
    if (!row) Logger::LogError("没有txt音效配置" + ToText(id));
    return row;
}

} // namespace

void AudioMgr::InitMono() {
    SingletonOf::InitMono();
    // Drives the fades and the endings; without it no callback would come and no finished sound
    // would give back its source.
    Gamer::Get<CompTimer>()->EveryFrame(1, {this, &AudioMgr::OnFrameLogic});
}

int AudioMgr::_playAudio(int id, bool isCheck, std::function<void()> callback) {
    // Row 0 is refused without a line in the log, unlike a row that the table lacks.
    if (id == 0) return -1;
    const Config::ConfigItemCfgAudio* row = FindRow(id);
    if (!row || row->audio <= 0) return -1;
    return PlaySound(PathOf(row->audio), static_cast<EAudioType>(row->type), row->priority, isCheck,
                     std::move(callback));
}

int AudioMgr::PlayAudioWithCallback(int id, const ScriptFunction& callback, bool isCheck) {
    // The wrapper itself is never empty, so EndSounds can't see that the caller gave no callback;
    // the test has to be here.
    return _playAudio(id, isCheck, [callback] {
        if (callback) callback();
    });
}

int AudioMgr::PlayAudioWithCallback(int id, const AudioCallBack& callback, bool isCheck) {
    return _playAudio(id, isCheck, [callback] {
        if (callback) callback(0);
    });
}

int AudioMgr::PlaySound(const std::string& path, EAudioType type, int priority, bool isCheckClose,
                        std::function<void()> callback) {
    if (!CheckPlayByPriority(priority) || (IsCloseSound && isCheckClose)) return -1;
    const int id = mAutoId++;
    // The caller gets a new id even when the file is busy, but nothing is kept under it: its
    // callback is dropped, and closing it changes nothing.
    if (type != EAudioType::Add && IsBusy(path)) return id;
    const auto request =
        std::make_shared<Request>(Request{id, path, priority, isCheckClose, std::move(callback)});
    // The load's callback owns the request, so an entry expires when the loader lets that callback
    // go. Expired entries are swept out here, at the next sound.
    std::erase_if(mLoading, [](const auto& old) { return old.expired(); });
    mLoading.push_back(request);
    GameMgr::Loader().LoadAsyncAsset(path,
                                     [this, self = Ref(this), request](Resource* res, const Value&) {
                                         if (self && !std::exchange(request->isOver, true))
                                             OnLoaded(*request, *res);
                                     },
                                     {});
    return id;
}

void AudioMgr::OnLoaded(Request& request, Resource& res) {
    // The switch may have changed since PlaySound tested it.
    if (IsCloseSound && request.isCheckClose) return;
    std::optional<AudioItem> item = CreateItem(res, request.id, request.priority);
    if (!item) return;
    item->Callback = std::move(request.callback);
    item->Source->Play();
    // A clip of 3 seconds that starts at 10 ends at 14, as PLAY_TIME_OFFSET adds one.
    item->EndTime = EngineTime::UnscaledTime() + item->Source->clip->Length() + PLAY_TIME_OFFSET;
    mSounds.Set(request.id, *item);
    // The new sound is already in the map, but stays, since only strictly lower priorities are
    // closed.
    CloseAudioByPriority(request.priority);
    if (request.isFading) _listFadeOut.push_back(request.id);
}

void AudioMgr::EndSounds() {
    // Ids are gathered first, because removals and callbacks change the map.
    std::vector<int> ended;
    for (const auto& [id, item] : mSounds)
        if (EngineTime::UnscaledTime() >= item.EndTime) ended.push_back(id);
    for (const int id : ended) {
        const AudioItem* item = mSounds.Find(id);
        if (!item) continue; // another one's callback has closed it
        // Copied out, so that the item can go before the callback runs; the callback may then
        // start the same file again without finding it busy.
        const std::function<void()> callback = item->Callback;
        DestoryItem(id);
        if (callback) RunGuarded(callback);
    }
}

// While a sound of priority 5 plays, 3 is refused, 5 plays beside it, and 7 passes and closes it
// once loaded. Sounds that still load don't count.
bool AudioMgr::CheckPlayByPriority(int priority) const {
    if (priority == 0) return true;
    for (const auto& [id, item] : mSounds)
        if (item.Priority > priority) return false;
    return true;
}

void AudioMgr::CloseAudioByPriority(int priority) {
    std::vector<int> lower;
    for (const auto& [id, item] : mSounds)
        if (item.Priority > 0 && item.Priority < priority) lower.push_back(id);
    for (const int id : lower)
        DestoryItem(id);
}

bool AudioMgr::IsBusy(const std::string& path) const {
    for (const auto& [id, item] : mSounds)
        if (item.Path == path) return true;
    return std::any_of(mLoading.begin(), mLoading.end(), [&](const std::weak_ptr<Request>& one) {
        const std::shared_ptr<Request> request = one.lock();
        return request && !request->isOver && request->path == path;
    });
}

std::shared_ptr<AudioMgr::Request> AudioMgr::FindRequest(int id) const {
    for (const std::weak_ptr<Request>& one : mLoading) {
        std::shared_ptr<Request> request = one.lock();
        if (request && request->id == id) return request;
    }
    return nullptr;
}

std::optional<AudioItem> AudioMgr::CreateItem(Resource& res, int id, int priority) {
    auto* clip = As<AudioClip>(res.Obj());
    if (!clip) {
        const std::string asset = res.Obj() ? std::string(res.Obj()->GetType().FullName()) : "null";
        Logger::LogError("error " + res.Path() + " " + asset);
        return {};
    }
    // Held until Release() gives it back; the failure above returns before this, so it has nothing
    // to give back.
    res.Retain();
    auto* source = GetSceneObject().AddComponent<AudioSource>();
    source->clip = clip;
    return AudioItem{.Id = id, .Path = res.Path(), .Priority = priority, .Res = &res, .Source = source};
}

void AudioMgr::Release(const AudioItem& item) {
    EngineObject::Destroy(item.Source.get());
    if (item.Res) item.Res->Release();
}

// Takes the id of a track, a playing sound or one that still loads; an unknown id does nothing.
// The callback of a sound closed here isn't called.
void AudioMgr::DestoryItem(int id) {
    for (std::optional<AudioItem>* track : {&Bg, &PrevBg})
        if (*track && (*track)->Id == id) return Release(*std::exchange(*track, {}));
    if (const AudioItem* playing = mSounds.Find(id)) {
        // Copied, because Release needs the source and the asset after the map's own entry is
        // gone.
        const AudioItem item = *playing;
        mSounds.Remove(id);
        // Has to go together with the map entry: OnFrameLogic looks up each fading id and expects
        // to find it.
        std::erase(_listFadeOut, id);
        Release(item);
    } else if (const std::shared_ptr<Request> request = FindRequest(id)) {
        request->isOver = true;
    }
}

void AudioMgr::PlayBySpriteName(const std::string& name) {
    if (name.empty()) return;
    if (const auto* row = Config::ConfigMgr::GetConfigCfgSpriteAudio().GetItemNoCheck(name))
        PlayAudio(row->audioID);
}

void AudioMgr::FadeByAutoID(int id) {
    if (mSounds.Contains(id)) {
        // An id listed twice would lose volume twice a frame and be looked up again after its
        // sound is gone.
        if (std::find(_listFadeOut.begin(), _listFadeOut.end(), id) == _listFadeOut.end())
            _listFadeOut.push_back(id);
    } else if (const std::shared_ptr<Request> request = FindRequest(id)) {
        request->isFading = true;
    }
}

void AudioMgr::CloseAudioId(int id) {
    const std::string path = PathOf(id);
    for (const std::weak_ptr<Request>& one : mLoading) {
        const std::shared_ptr<Request> request = one.lock();
        if (request && request->path == path) request->isOver = true;
    }
    // The return leaves the loop along with the removal, as the map can't be walked on once it has
    // changed.
    for (const auto& [key, item] : mSounds)
        if (item.Path == path) return DestoryItem(item.Id);
}

void AudioMgr::PlayBgById(int id, bool isClearStack) {
    if (isClearStack) mBgIdStack.clear();
    const Config::ConfigItemCfgAudio* row = FindRow(id);
    if (!row) return;
    // Set even while music is off, so that OpenBg knows which row to start.
    mCurrentBgId = id;
    PlayBg(PathOf(row->audio), row->priority, id, row->OribgVolume);
}

void AudioMgr::PlayBg(const std::string& path, int priority, int configId, float volume) {
    mCurBgPath = path;
    if (IsCloseBg || IsBgAlready(path, configId)) return;
    const auto play = [=, this, self = Ref(this)](Resource* res, const Value&) {
        if (!self || mCurBgPath != path) return; // another track has been asked for since
        // The same track may have been asked for twice during the load; the second to arrive only
        // adds to the stack.
        if (IsBgAlready(path, configId)) return;
        std::optional<AudioItem> item = CreateItem(*res, mAutoId++, priority);
        if (!item) return;
        item->ConfigId = configId;
        item->Source->volume = volume;
        ChangeBg(std::move(*item));
        // The track takes its place but stays silent until OpenBg plays it.
        if (IsCloseBg) Bg->Source->Pause();
    };
    GameMgr::Loader().LoadAsyncAsset(path, play, {});
}

bool AudioMgr::IsBgAlready(const std::string& path, int configId) {
    if (!Bg || Bg->Path != path || !Bg->Source->IsPlaying()) return false;
    mBgIdStack.push_back(configId);
    return true;
}

void AudioMgr::ChangeBg(AudioItem item) {
    // Comes first, as it moves the old track to the fading slot; the assignment below would
    // otherwise overwrite it unreleased.
    CloseBgAudio();
    Bg = std::move(item);
    Bg->Source->loop = true;
    Bg->Source->Play();
    mBgIdStack.push_back(Bg->ConfigId);
}

// With rows 3 and 7 on the stack, both are taken off and 3 is played, which puts it back once it
// starts: the stack then holds 3.
void AudioMgr::PlayPrevAudio() {
    if (mBgIdStack.size() < 2) return;
    mBgIdStack.pop_back();
    const int id = mBgIdStack.back();
    mBgIdStack.pop_back();
    PlayBgById(id, false);
}

void AudioMgr::PlayPrevBg() {
    if (mprevBgId > 0) PlayBgById(mprevBgId, false);
}

void AudioMgr::CloseBgAudio() {
    if (!Bg) return;
    // A track still fading from the change before is cut off, so that the slot is free.
    ClosePrevBg();
    PrevBg = std::exchange(Bg, {});
    mprevBgId = PrevBg->ConfigId;
    BgFadeOutStartTime = EngineTime::UnscaledTime();
    BgFadeOutStartVolume = PrevBg->Source->volume;
}

void AudioMgr::ClosePrevBg() {
    if (PrevBg) Release(*std::exchange(PrevBg, {}));
}

void AudioMgr::CloseBg() {
    IsCloseBg = true;
    if (Bg) Bg->Source->Stop();
}

void AudioMgr::OpenBg() {
    IsCloseBg = false;
    if (Bg) {
        if (!Bg->Source->IsPlaying()) Bg->Source->Play();
    } else if (mCurrentBgId != 0) {
        PlayBgById(mCurrentBgId, false);
    }
}

void AudioMgr::SetBgVolume(float volume) {
    if (Bg && Bg->Source->IsPlaying()) Bg->Source->volume = volume;
}

void AudioMgr::SetFadeInSeconds(float seconds) {
    FadeInSeconds = FadeInSecondsTemp = seconds;
}

// The rise never lowers the volume, so it shows only on a track that was turned down. With 1.5 of
// 2 seconds left and a row volume of 0.8, the floor is 0.25 * 0.8 = 0.2.
void AudioMgr::BgFadeRecoverLogic() {
    if (!Bg || FadeInSecondsTemp <= 0) return;
    FadeInSecondsTemp = std::max(FadeInSecondsTemp - EngineTime::DeltaTime(), 0.0f);
    const Config::ConfigItemCfgAudio* row = Config::ConfigMgr::GetAudioConfig().GetItemNoCheck(Bg->ConfigId);
    if (!row) return;
    const float risen = (FadeInSeconds - FadeInSecondsTemp) / FadeInSeconds;
    Bg->Source->volume = std::max(Bg->Source->volume, risen * row->OribgVolume);
}

void AudioMgr::OnFrameLogic(const Value&) {
    // Half a second into the fade, a track that began at 0.8 is at 0.8 * (1 - 0.25) = 0.6. The
    // frame after it reaches 0 empties the slot.
    if (PrevBg) {
        float& volume = PrevBg->Source->volume;
        if (volume <= 0) {
            ClosePrevBg();
        } else {
            const auto seconds = static_cast<float>(EngineTime::UnscaledTime() - BgFadeOutStartTime);
            volume = BgFadeOutStartVolume * (1 - Clamp01(seconds / BG_FADE_DURATION));
        }
    }
    BgFadeRecoverLogic();
    // Walks a copy, because DestoryItem erases from the list.
    for (const int id : std::vector(_listFadeOut)) {
        float& volume = mSounds.Find(id)->Source->volume;
        volume -= _audioFadeOutValuePerFrame;
        if (volume <= 0) DestoryItem(id);
    }
    EndSounds();
}

} // namespace Orvan
