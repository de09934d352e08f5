/*
 * Builds small scene trees as JSON text and registers them with a test's AssetLoader under prefab
 * paths of the battle's display. Both functions follow one pattern: two lambdas put a node's name,
 * components and children together as strings, and the finished text goes to AddTemplate. Nodes
 * carry names, components and little else, enough for code that finds its children by path. The
 * strings are joined as they are, so commas between siblings and between the fields of one node
 * have to be written by hand.
 */
#pragma once

#include "support/AssetLoader.h"

namespace Orvan {

// Gives the loader what texts and bars are made of.
inline void AddHudTemplates(AssetLoader& loader) {
    const std::string image = R"("components": [{"type": "Orvan.ImageEx"}])";
    const std::string text = R"("components": [{"type": "Orvan.Text"}])";
    // Content must be at least one whole JSON field, as it follows a comma; an empty string would
    // leave a comma before the closing brace. child("text", text) gives {"name": "text", "rect":
    // {}, "components": [{"type": "Orvan.Text"}]}.
    const auto child = [](const std::string& name, const std::string& content) {
        return R"({"name": ")" + name + R"(", "rect": {}, )" + content + "}";
    };
    // Gives a field and not a node, so it can be handed to child alone or behind other fields and
    // a comma. With an empty string it gives "children": [], which rect_buff below relies on.
    const auto with = [](const std::string& children) { return R"("children": [)" + children + "]"; };
    const std::string top = child("top", with(child("turn", with(child("text", text)))));

    for (const char* name :
         {"DamageNormal", "DamageCrit", "DamagePVPNormal", "DamagePVPCrit", "DamagePVPTotal", "DamageBuff",
          "PVPAddHpText", "DodgeText", "GuardText", "InvinsibleText"})
        loader.AddTemplate("Battle/UI/" + std::string(name) + ".prefab", child("text", with(top)));
    // These two trees have one more level, named like the template itself:
    // text/DamageTotal/top/turn/text, where the others have text/top/turn/text.
    for (const char* name : {"DamageTotal", "DamageTotal_02"})
        loader.AddTemplate("Battle/UI/" + std::string(name) + ".prefab",
                           child("text", with(child(name, with(top)))));

    // Components and children are fields of the same node here, so the slider stands on the bar's
    // root and "Fill Area/Fill" is a path from there.
    const std::string bar =
        R"("components": [{"type": "Orvan.Slider"}], )" +
        with(child("Fill_bg", image) + "," + child("Fill Area", with(child("Fill", image))) + "," +
             child("txt_HpCount", text) + "," + child("img_defence", image));
    for (const char* name : {"NormalHp", "EliteHp", "BossHp", "SpecialHp", "ChantBar"})
        loader.AddTemplate("Battle/UI/" + std::string(name) + ".prefab", child(name, bar));

    const std::string slider = R"("components": [{"type": "Orvan.Slider"}])";
    // Unlike the bars above, the root holds no slider; three of its children have one each.
    const std::string heroBar =
        R"("components": [{"type": "Orvan.Animator"}, {"type": "Orvan.CanvasGroup"}], )" +
        with(child("sld_hp", slider) + "," + child("sld_handle", slider) + "," + child("sld_shield", slider) +
             "," + child("rect_buff", with("")) + "," + child("img_tribal", image) + "," +
             child("txt_level", text));
    for (const char* name : {"PVPHPBar", "PVPDefenderHPBar"})
        loader.AddTemplate("Battle/UI/" + std::string(name) + ".prefab", child(name, heroBar));
    loader.AddTemplate("UIParts/Battle/prefab_buff_info.prefab",
                       child("buff", with(child("img_icon", image))));
}

// And of what ranges, notices and lines are made of.
inline void AddItemTemplates(AssetLoader& loader) {
    const std::string text = R"("components": [{"type": "Orvan.Text"}])";
    const std::string image = R"("components": [{"type": "Orvan.ImageEx"}])";
    const std::string line = R"("components": [{"type": "Orvan.LineRenderer"}])";
    // The default keeps a bare node's JSON whole: some field has to follow the comma after "rect".
    const auto child = [](const std::string& name, const std::string& content = R"("active": true)") {
        return R"({"name": ")" + name + R"(", "rect": {}, )" + content + "}";
    };
    const auto with = [](const std::string& children) { return R"("children": [)" + children + "]"; };
    // Adds the extension, so paths are given without it.
    const auto add = [&loader](const std::string& path, const std::string& tree) {
        loader.AddTemplate(path + ".prefab", tree);
    };
    const std::string bubble = child(
        "bubble",
        with(child("root", with(child("txt_root", with(child("txt", text))) + "," + child("img", image)))));
    add("Battle/UI/Bubble", bubble);
    add("Battle/UI/Bubble2", bubble);
    add("Battle/UI/kill",
        child("kill", with(child("img_icon_attack", image) + "," + child("img_icon_defense", image) + "," +
                           child("rect_KillR") + "," + child("rect_KillL"))));
    add("Battle/Role/ActiveSkillInfo",
        child("info", with(child("rect_cd", with(child("img_cd", image) + "," + child("img_cd2", image))) +
                           "," + child("rect_Icon", with(child("rect_icon", with(child("icon", image))))) +
                           "," + child("rect_effectReady") + "," + child("rect_secondFx"))));
    add("Battle/UI/red", child("red"));
    add("Battle/UI/BattleTipText", child("tip", text));
    add("UI/Common/prefab_reward_tip",
        child("tip", with(child("img_icon", image) + "," +
                          child("txt_name", R"("components": [{"type": "Orvan.InlineText"}])"))));
    // The name is the whole path here, so the root's name has slashes in it too.
    for (const char* name : {"Battle/Effect/laser1", "Battle/Effect/laser2", "Battle/Pendant/TargetLink",
                             "Battle/Pendant/TargetLink02", "Battle/Pendant/LightningChain"})
        add(name, child(name, line));
    add("Battle/Pendant/gate_clock",
        child("clock", with(child("sld_clock", R"("components": [{"type": "Orvan.Slider"}])"))));
    add("Battle/Effect/941101",
        child("ring", with(child("dun", with(child("whole") + "," + child("broken"))))));
    add("Battle/Pendant/TowerSkillRange",
        child("range", with(child("NormalRange") + "," +
                            child("RingRange", with(child("OutRange") + "," + child("InnerRange"))))));
    // Of these nodes only range_singleTarget has both a component and children, hence the comma
    // between line and with.
    add("Battle/Pendant/ActiveSkillRange",
        child("range", with(child("Range") + "," +
                            child("AOEArea", with(child("AOECircle") + "," + child("AOEForRect"))) + "," +
                            child("range_singleTarget",
                                  line + "," + with(child("target_dot") + "," + child("SelfRange"))) +
                            "," + child("TargetMarks", with(child("mark"))))));
    add("UIParts/PVP/PVPElfSkillRange",
        child("range",
              with(child("rect_area", with(child("rect_area_enemy") + "," + child("rect_area_self"))) + "," +
                   child("rect_arrow", with(child("rect_arrow_enemy"))) + "," +
                   child("rect_bot", with(child("mark"))))));
}

} // namespace Orvan
