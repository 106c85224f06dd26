/*
 * Loads armature animations from the download folder and puts the caller's own nodes, texts and
 * pictures on their bones. Texts and pictures both go through setNode, which does nothing for a
 * null armature or an unknown bone. A caller can therefore fill an animation without testing first
 * whether it loaded or has that bone.
 */
#include "Classes/WithFooterScene/Common/Shows.h"

#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "net/KamoronExt.h"

namespace shows {

std::string getFile(Folder folder, std::string_view name)
{
	const std::string own(name);
	// Folder and file share the name: "win" in anime becomes "/anime/win/win.ExportJson" below the
	// download path.
	return downloadWritablePath() + (folder == anime ? "/anime/" : "/systemscenes/") + own + "/" + own + ".ExportJson";
}

Ref<Armature> create(Folder folder, std::string_view name)
{
	const Ref<AnimeLoader> loader = AnimeLoader::create(getFile(folder, name));
	const Ref<Armature> armature = loader->createArmatureWithDefaultFrameEvent();
	// The local reference to the loader ends with this function, so the armature takes it along as
	// its user object.
	armature->setUserObject(loader);
	return armature;
}

void setNode(const Armature* armature, std::string_view name, Ref<Node> node)
{
	Bone* const bone = armature ? armature->getBone(name) : nullptr;
	if (!bone)
		return;
	// With this the bone's fading reaches the node that is put on it.
	bone->setCascadeOpacity(true);
	bone->setDisplay(0, std::move(node));
}

void setText(const Armature* armature, std::string_view bone, std::string_view text, float size, Point anchor)
{
	const Ref<Label> label = Label::create(text, {}, size);
	label->setAnchorPoint(anchor);
	setNode(armature, bone, label);
}

Sprite* setPicture(const Armature* armature, std::string_view bone, const std::string& file)
{
	const Ref<Sprite> picture = Sprite::create(file);
	setNode(armature, bone, picture);
	// A picture without a parent was not put on a bone and dies with the local reference, so null
	// is returned rather than a dangling pointer.
	return picture && picture->getParent() ? picture.get() : nullptr;
}

} // namespace shows
