#pragma once

#include "ui/binder/ComViewLoader.h"

// What views do with lists, where that is more than a call of the list itself. Scripts make those directly:
// script/bindings/Lists.cpp has both.
namespace Orvan::ViewLists {

// Grids; `reposition`: back to the start
void SetGrid(ComViewLoader& view, int hash, const std::string& path, const ScriptFunction& fnInit,
             const ScriptFunction& fnFill, int maxPerLine);
void SetGridCount(ComViewLoader& view, int hash, int count, bool reposition);
void SetGridScollSpeed(ComViewLoader& view, int hash, float speed);
void SetGridMoveCall(ComViewLoader& view, int hash, const ScriptFunction& fn);
void SetGridMoveBeginCall(ComViewLoader& view, int hash, const ScriptFunction& fn);
void SetGridMoveEndCall(ComViewLoader& view, int hash, const ScriptFunction& fn);
void AddCenterComp(ComViewLoader& view, int hash, const ScriptFunction& fn, float speed);

// Pages, loop lists, scrollers
void AddPageViewCenter(ComViewLoader& view, int hash, const ScriptFunction& fn);
void SetLoopRect(ComViewLoader& view, int hash, const std::string& path, const ScriptFunction& fnInit,
                 const ScriptFunction& fnFill, Component* content);
void SetZindleSCVController(ComViewLoader& view, int hash, const std::string& path,
                            const ScriptFunction& fnInit, const ScriptFunction& fnFill);
void SetZindleSCVCount(ComViewLoader& view, int hash, int count);
void SetZindleSCVIndex(ComViewLoader& view, int hash, int index);
void SetAdjustPosCall(ComViewLoader& view, int hash, const ScriptFunction& fn, float min, float max);

} // namespace Orvan::ViewLists
