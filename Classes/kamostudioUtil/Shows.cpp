/*
 * Loads armatures by name and hangs nodes on their bones. Text and pictures both go through
 * setNode, so a missing armature or bone leaves them unattached.
 */
#include "Classes/kamostudioUtil/Shows.h"

#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "engine/armature/ArmatureData.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"

namespace shows {

Ref<Armature> create(Folder folder, std::string_view name)
{
	const Ref<AnimeLoader> loader = AnimeLoader::create(folder == anime ? getAnimeFile(name) : getLayoutFile(name));
	const Ref<Armature> armature = loader->createArmatureWithDefaultFrameEvent();
	// This reference is what keeps the file loaded; another user object in its place would let the
	// loader go.
	armature->setUserObject(loader);
	return armature;
}

Ref<Armature> createPlain(const std::string& name)
{
	armatures::load(getAnimeFile(name));
	return Armature::create(name);
}

void setNode(const Armature* armature, std::string_view name, Ref<Node> node)
{
	Bone* const bone = armature ? armature->getBone(name) : nullptr;
	if (!bone)
		return;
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
	// Without a parent the picture found no bone. Only the local reference holds it then, and its
	// pointer would dangle after the return.
	return picture && picture->getParent() ? picture.get() : nullptr;
}

} // namespace shows
