#include "platform/video/OrvanVideoPlayer.h"

#include "core/SceneRoot.h"
#include "core/util/UtilGameObject.h"

namespace Orvan {

ORVAN_DEFINE(OrvanVideoCom)
ORVAN_DEFINE(OrvanVideoPlayer)

void OrvanVideoCom::InitBody() {
    GetTransform().SetAnchors({0, 0}, {1, 1});
    GetTransform().SetOffsets({0, 0}, {0, 0});
    _comUI = UtilGameObject::FindChild<RawImage>(_goMain.get(), "rect_ui");
    _comPlayer = UtilGameObject::FindChild<VideoPlayer>(_goMain.get(), "rect_player");
    _comUI->texture = &_comPlayer->GetTexture();
    _comPlayer->events += {this, &OrvanVideoCom::Callback};
    Park();
}

void OrvanVideoCom::Park() { // its placement stays that of a view
    GetTransform().SetParent(&SceneRoot::Instance().GetRoot(RootTag::Event)->GetTransform(), false);
}

void OrvanVideoCom::OnRefresh() {
    if (_data) {
        GetTransform().SetParent(_data->Parent.get(), false);
        _Video->SetData(_data->Path, *_comPlayer);
        _Video->Load();
    } else {
        Park();
        _Video->UnLoad();
    }
}

void OrvanVideoCom::Callback(VideoPlayer&, VideoEvent event, VideoError error) {
    if (event == VideoEvent::FirstFrameReady) Fit();
    const std::shared_ptr<OrvanVideoData> data = _data; // the call may replace it
    if (data && data->Callback) data->Callback(static_cast<int>(event), static_cast<int>(error));
}

void OrvanVideoCom::Fit() {
    const Texture& picture = _comPlayer->GetTexture();
    const Vec2 size{static_cast<float>(picture.Width()), static_cast<float>(picture.Height())};
    const Vec2 room = GetTransform().RectSize();
    const Vec2 margin = (room - size * std::min(room.x / size.x, room.y / size.y)) * 0.5f;
    _comUI->GetTransform().SetOffsets(margin, margin * -1);
}

void OrvanVideoPlayer::Play(std::shared_ptr<OrvanVideoData> data) {
    if (_com) {
        _com->GetSceneObject().SetActive(true);
        _com->Set(std::move(data));
    } else {
        _com = UIPoolableFactory::Get<OrvanVideoCom>(std::move(data), {}, false);
    }
}

void OrvanVideoPlayer::Close() {
    if (_com) Play(nullptr);
}

} // namespace Orvan
