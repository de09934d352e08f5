#pragma once

#include "ui/binder/UIComWithLoaderBase.h"

namespace Orvan {

class Buff;
class CanvasGroup;
class PVPEntity;

// Which hero a bar stands for.
struct PVPHPBarData {
    int OwerId = 0;
    float HPPercent = 1; // when a loss was shown last
    int BuffCount = 3;   // icons on a page
    bool IsUI = false;   // shows the buffs of both sides

    PVPEntity* Owner() const; // null when the hero is not on the field
};

// The HP of a hero, with the part that was lost last, and the hero's buffs page by page.
class PVPHPBarComBase : public UIComWithLoaderBase<std::shared_ptr<PVPHPBarData>> {
    ORVAN_TYPE(PVPHPBarComBase, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    void Play(); // shows that the HP has changed

protected:
    void OnAddNames() override;
    void OnInitFinish() override;
    void OnRefresh() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnFrameUpdate() override { FrameUpdate(); }
    void FrameUpdate();
    virtual void OnUpdate() {}

    PVPEntity* Owner() const { return _data ? _data->Owner() : nullptr; }

private:
    void _onPlay(int key, int ID);
    void PlayHightLight();
    void _playAnim();
    void _updateAnim();
    void _onAnimFinish(); // called by the template's animation
    void _updateBuff(const Value&);
    bool IsOwnerShown() const;

    float _curHandlePercent = 1; // of the HP: the loss that is still marked
    float _percentChangePerFrame = 0;
    bool _isPlaying = false;
    bool mIsDead = false;       // shown last
    int _curRoundIndex = -1;    // page of buffs
    std::vector<int> _listBuff; // their rows, the oldest first
    Ref<CanvasGroup> _canvasGroup;
    ComTimer _timer;
};

// The same over the hero in the battle, with level, element and shield.
class PVPHPBarCom : public PVPHPBarComBase {
    ORVAN_TYPE(PVPHPBarCom, PVPHPBarComBase)

protected:
    void OnAddNames() override;
    void OnRefresh() override;
    void OnUpdate() override;

private:
    void _updateShield(const PVPEntity& owner);
};

// The icon of a buff, by the id of its row.
class BuffInfoCom : public UIComWithLoaderBase<int> {
    ORVAN_TYPE(BuffInfoCom, SBehaviour)

protected:
    void OnAddNames() override;
    void OnInitFinish() override {}
    void OnRefresh() override;
};

} // namespace Orvan
