/*
 * Turns short names into paths below one root folder and loads a mini-game's panels and armatures
 * from there, so that the games needn't know whether their files were packed or downloaded.
 */
#include "Classes/TitleScene/MiniGame/GameFolder.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/storage/Files.h"
#include "net/KamoronExt.h"

GameFolder GameFolder::slicing()
{
	return GameFolder(files::getPackedFolder() + "/copy/minigame/");
}

GameFolder GameFolder::racing()
{
	return GameFolder(downloadWritablePath() + "/ViewerData/eventGame/");
}

Widget* GameFolder::addPanel(LayoutGroup& group, std::string_view layout, std::string_view panel) const
{
	const Ref<Widget> root = UIWidgetUtil::widgetFromJsonFile(getPath(layout) + ".ExportJson");
	const Ref<Widget> found = WidgetTree(root).find(panel);
	if (!found)
		return nullptr;
	// The panel has to leave its layout before the group takes it. The local reference keeps it
	// alive in between; afterwards the group does, so the returned pointer relies on the panel
	// staying there.
	found->removeFromParent();
	found->setTouchable(false);
	group.addWidget(found);
	return found.get();
}

Ref<Armature> GameFolder::createArmature(const std::string& name, const std::string& below) const
{
	// Asked for each time: the end of the title's download forgets all files, also in the middle of a game.
	armatures::load(getPath(below + name + "/" + name + ".ExportJson"));
	return Armature::create(name);
}

Ref<LayoutGroup> addLayoutGroup(Node& parent, int z, int tag)
{
	Ref<LayoutGroup> group = LayoutGroup::create();
	parent.addChild(group, z, tag);
	return group;
}
